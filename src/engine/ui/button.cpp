#include "engine/ui/button.h"

#include "engine/drawing/input.h"
#include "engine/scene_object.h"
#include "engine/physics/pointed.h"

namespace dance {

/// Whether the finger is on this button. It only touches the front-most picture, which belongs to the nearest button above it
/// in the tree.
bool Button::under(const Touch& touch) const {
  const auto* picture = pointed::picture(touch.position);
  return picture && picture->owner().componentAbove<Button>() == this;
}

void Button::Update() {
  bool click = false;
  for (const Touch& touch : input.touches) {
    if (touch.phase == Touch::Began && under(touch)) finger_ = touch.finger;
    if (touch.phase != Touch::Ended || finger_ != touch.finger) continue;
    finger_.reset();
    click = under(touch);
  }
  if (click) clicked();
}

void Button::draw(const Camera& camera) {
  const float light = finger_ ? 0.7f : 1;
  drawPart(camera, {-width / 2, -height / 2, width, height}, {color.r * light, color.g * light, color.b * light, color.a},
           picture);
}

MEMBERS(Button) { return {EVENT(clicked)}; }

}  // namespace dance
