// A sprite that is shown in part: bars and rings. In a scene file:
//
//   {"class": "FilledSprite", "atlas": "@/Atlases/Lobby:Atlas", "spriteName": "ring", "fillDirection":
//   "Radial360", "fillAmount": 0.3}
#pragma once
#include "widgets/sprites/fill.h"
#include "widgets/sprites/sprite.h"

namespace dance {

class FilledSprite : public Sprite, private PartFill {
  PLAIN_CLASS(FilledSprite, Sprite)
 public:
  FillMethod get_fillDirection() const { return mFillDirection; }
  void set_fillDirection(FillMethod direction) { change(mFillDirection, known(direction)); }
  /// How much of the picture is shown, from 0 to 1.
  float get_fillAmount() const { return mFillAmount; }
  void set_fillAmount(float amount) { change(mFillAmount, shown(amount)); }
  /// Whether the picture is filled from the other side.
  bool get_invert() const { return mInvert; }
  void set_invert(bool invert) { change(mInvert, invert); }

  void OnFill(Points points, TexturePoints places, Colors colors) override;

 protected:
  FillMethod mFillDirection = FillMethod::Radial360;
  float mFillAmount = 1;
  bool mInvert = false;
};

}  // namespace dance
