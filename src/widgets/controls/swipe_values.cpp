/*
 * Adds up a finger's movement, divided by the pixels per value, in `value_`, and lets `smooth_`
 * glide after it in each frame. `follow` does the adding, and both `SetPress` and `Update` call
 * it, so no movement is lost between them. Letting go rounds the target, and the glide carries on
 * to the whole number.
 */
#include "widgets/controls/swipe_values.h"

#include "engine/clock.h"
#include "engine/drawing/input.h"
#include "widgets/events/event_camera.h"
#include "widgets/events/springs.h"

namespace dance {

void SwipeValues::Setup() {
  // At least 1, as `follow` divides by it.
  step_ = {std::max(1.f, pxDistBetweenValues.x), std::max(1.f, pxDistBetweenValues.y)};
  last_ = {std::max(0.f, maxValue.x), std::max(0.f, maxValue.y)};
  value_ = glm::min(value_, last_);
}

void SwipeValues::SetPress(bool pressed) {
  // Counts the movement up to now under the old state, so the last stretch before a release still
  // moves the values.
  follow();
  const auto* touch = EventCamera::get_currentTouch();
  if (pressed && !pressed_ && touch) finger_ = touch->finger, place_ = touch->position;  // input.pointer may be another finger
  pressed_ = pressed;
  if (!pressed) value_ = glm::round(value_);
}

void SwipeValues::follow() {
  if (pressed_ && input.pointedBy != finger_) return;  // another finger would tug the values to and fro
  finger_ = input.pointedBy;
  // While nothing is pressed this just keeps `place_` up to date. With a step of 100, a finger
  // going 50 pixels to the left adds 0.5 to x.
  const glm::vec2 moved = glm::vec2(input.pointer) - std::exchange(place_, input.pointer);
  if (pressed_) value_ = glm::clamp(value_ + glm::vec2(-moved.x, moved.y) / step_, glm::vec2(0), last_);
}

void SwipeValues::Update() {
  follow();
  constexpr float strength = 13;
  // At this strength about 27% of the distance is left after a tenth of a second.
  const Vector3 next = spring::lerp({smooth_.x, smooth_.y}, {value_.x, value_.y}, strength, gameClock.delta);
  smooth_ = {next.x, next.y};
}

MEMBERS(SwipeValues) {
  return {FIELD(pxDistBetweenValues), FIELD(maxValue), READONLY(smoothValue), METHOD(Setup), METHOD(SetPress),
          HIDDEN(OnPress)};
}

}  // namespace dance
