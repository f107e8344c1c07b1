// A picture that is shown in part: progress rings, cool-downs, partly filled bars.
#pragma once
#include "ui/textures/ui_texture.h"
#include "widgets/sprites/fill.h"

namespace dance {

// The private base lends its fill geometry to this class, but code outside can't use the widget as
// a PartFill.
class UIFilledTexture : public UITexture, private PartFill {
  CLASS(UIFilledTexture, UITexture)
 public:
  // The numbers are cast to FillMethod, so entries can't be moved or inserted here alone.
  NESTED_ENUM(UIFilledTexture, FillDirection, Horizontal, Vertical, Radial90, Radial180, Radial360);

  UIFilledTexture() { HOTFIX_NEW(); }
  FillDirection get_fillDirection();
  void set_fillDirection(FillDirection value);
  float get_fillAmount();
  void set_fillAmount(float value);
  bool get_invert();
  void set_invert(bool value);

  // These are public, and listed in MEMBERS, although the base they forward to is private.
  bool AdjustRadial(TexturePoints xy, TexturePoints uv, float fill, bool invert) override;
  bool AdjustRadialInv(TexturePoints xy, TexturePoints uv, float fill, bool invert) override;
  void Rotate(TexturePoints e, int offset) override;
  void OnFill(Points verts, TexturePoints uvs, Colors cols) override;

 private:
  FillDirection mFillDirection = FillDirection::Horizontal;
  float mFillAmount = 1;
  bool mInvert = false;
};

}  // namespace dance
