#include "engine/ui/button.h"

#include "engine/drawing/camera.h"
#include "engine/drawing/gui.h"
#include "engine/drawing/input.h"
#include "engine/scene_object.h"

namespace dance {

namespace {

/// The button that a finger meets: what is in front stops the finger, and belongs to the nearest button above it.
Button* buttonAt(Vector2 place) {
  if (guiHoldsPointer()) return nullptr;
  const auto cameras = Camera::all();
  for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
    if ((*camera)->target) continue;
    const glm::vec4 point(glm::vec3((*camera)->ScreenToWorld({place.x, place.y, 1})), 1);
    const auto seen = (*camera)->seen();
    for (auto r = seen.rbegin(); r != seen.rend(); ++r) {
      const glm::vec4 local = glm::inverse((*r)->get_transform()->worldMatrix()) * point;
      if ((*r)->covers({local.x, local.y})) return (*r)->owner().componentAbove<Button>();
    }
  }
  return nullptr;
}

}  // namespace

void Button::Update() {
  bool click = false;
  for (const Touch& touch : input.touches) {
    if (touch.phase == Touch::Began && buttonAt(touch.position) == this) finger_ = touch.finger;
    if (touch.phase != Touch::Ended || finger_ != touch.finger) continue;
    finger_.reset();
    click = buttonAt(touch.position) == this;
  }
  if (click) clicked();
}

void Button::draw(const Camera& camera) {
  const float light = finger_ ? 0.7f : 1;
  drawPart(camera, {-width / 2, -height / 2, width, height}, {color.r * light, color.g * light, color.b * light, color.a}, picture);
}

MEMBERS(Button) { return {EVENT(clicked)}; }

}  // namespace dance
