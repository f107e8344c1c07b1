/*
 * Follows one finger from the press to the lift and turns its place into an axis. `OnPress` takes
 * hold of the contact and its camera, `Update` pulls the knob in each frame, and `lift` resets
 * everything. Each step reports through `Gestures::tell`, after the axis has been updated.
 */
#include "widgets/gestures/joystick.h"

#include "engine/plane.h"
#include "widgets/gestures/gestures.h"

namespace dance {

void Joystick::OnPress(bool pressed) {
  Contact* const touch = EventCamera::get_currentTouch();
  if (!running() || !touch) return;
  if (!pressed && touch_.get() == touch) return lift();
  // While one finger holds the joystick, further presses are ignored.
  if (!pressed || touch_) return;
  touch_ = touch;
  camera_ = EventCamera::get_currentCamera();
  finger_ = touch->finger;
  pull();
  tell("On_JoystickMoveStart");
}

// This isn't done in OnDrag, which is only called once the finger has moved some way.
void Joystick::Update() {
  if (!touch_) return;
  if (touch_->phase == Touch::Ended) return lift();  // when the last event camera is gone, OnPress doesn't report it
  pull();
  tell("On_JoystickMove");
}

void Joystick::pull() {
  if (!camera_) return;
  const Transform& own = *get_transform();
  const Plane face(own.get_forward(), own.get_position());
  const auto place = face.hit(camera_->ScreenRay({touch_->position.x, touch_->position.y}));
  // If the ray misses the plane, the axis keeps its last value. The check of the radius prevents a
  // division by zero.
  if (!place || !(radius > 0)) return;
  const glm::vec3 local = own.InverseTransformPoint(*place);
  const glm::vec2 way = glm::vec2(local) / radius;
  // Only pulls beyond the radius are shortened. With radius 0.5, (0.3, 0.4) gives (0.6, 0.8), and
  // so does (0.6, 0.8), whose length of 2 is divided out.
  const glm::vec2 held = way / std::max(glm::length(way), 1.f);
  point({held.x, held.y});
}

void Joystick::lift() {
  if (!touch_) return;
  // This is cleared before the message goes out, so a receiver that disables the joystick doesn't
  // cause a second end message.
  touch_ = nullptr;
  finger_ = nobody;
  point({});
  tell("On_JoystickMoveEnd");
}

void Joystick::point(Vector2 to) {
  axis_ = to;
  if (knob) knob->set_position(get_transform()->TransformPoint({to.x * radius, to.y * radius}));
}

void Joystick::tell(std::string_view message) {
  const auto move = make<JoystickMove>();
  move->name = owner().get_name();
  move->axis = axis_;
  Gestures::tell(message, Any(move));
}

MEMBERS(JoystickMove) { return {FIELD(name), FIELD(axis)}; }
MEMBERS(Joystick) {
  return {FIELD(radius), FIELD(knob), FIELD(speed), READONLY(finger), READONLY(axis), FIELD(areaState), FIELD(areaPercent),
          HIDDEN(OnPress)};
}

}  // namespace dance
