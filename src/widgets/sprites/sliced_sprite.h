// A sprite whose edges keep their thickness, whatever its size, for buttons and frames. The atlas sprite's inner rectangle is
// the part that is stretched.
#pragma once
#include "widgets/sprites/sprite.h"

namespace dance {

class SlicedSprite : public Sprite {
  PLAIN_CLASS(SlicedSprite, Sprite)
 public:
  bool OnUpdate() override;
  bool followsFrames() const override { return true; }
  void OnFill(Points points, TexturePoints places, Colors colors) override;

 private:
  Vector3 size_;  // the object's scale in the last frame: when it changes, the edges have to be filled again
};

}  // namespace dance
