/*
 * Turns the contacts of a frame into gesture messages for the components that sit beside a
 * Gestures component. `followTouches` is installed as the follower of EventCamera during static
 * initialisation. It picks the free contacts, builds a Gesture and passes it to `tell`, which
 * calls the receivers one after the other. Whether a pinch is going on is remembered from one call
 * to the next.
 */
#include "widgets/gestures/gestures.h"

#include "engine/engine.h"
#include "widgets/events/event_camera.h"

namespace dance {

void Gestures::tell(std::string_view message, const Any& value) {
  gesture_ = value.object<Gesture>();
  // Both loops run over copies, because a receiver may enable, disable or add components and so
  // change the lists.
  for (const auto& hearer : std::vector(hearers_)) {
    if (!hearer) continue;
    for (auto* c : std::vector(hearer->owner().components()))
      if (c->alive() && c->running()) guardCallback(*c, [&] { c->receive(message, value); });
  }
  gesture_ = nullptr;
}

namespace {

Shared<Gesture> gestureOf(const Contact& touch) {
  const auto gesture = make<Gesture>();
  gesture->finger = touch.finger;
  gesture->position = touch.position;
  gesture->delta = touch.delta;
  return gesture;
}

void pinch(const Contact& one, const Contact& other) {
  const glm::vec2 now = glm::vec2(one.position) - glm::vec2(other.position);
  // Taking back both deltas gives the previous distance. With fingers at x 100 and 300 and a delta
  // of 10 for the first, it was 210 and is now 200, so `apart` is -10 and On_PinchIn is sent with
  // 10.
  const float apart = glm::length(now) - glm::length(now - glm::vec2(one.delta) + glm::vec2(other.delta));
  if (apart == 0) return;
  const auto gesture = gestureOf(one);
  gesture->pinch = std::abs(apart);
  Gestures::tell(apart < 0 ? "On_PinchIn" : "On_PinchOut", gesture);
}

void followTouches(const std::vector<Shared<Contact>>& touches) {
  static bool pinching = false;
  std::vector<Shared<Contact>> fingers;
  std::ranges::copy_if(touches, std::back_inserter(fingers), [](auto& touch) { return touch->free; });
  for (auto& finger : fingers) {
    if (finger->phase != Touch::Began) continue;
    // This is only set when a finger comes down, so the finger left over from a pinch stays
    // silent.
    pinching = fingers.size() > 1;
    Gestures::tell("On_TouchStart", gestureOf(*finger));
  }
  if (fingers.size() > 1) return pinch(*fingers[0], *fingers[1]);
  if (fingers.empty() || pinching) return;
  const Contact& finger = *fingers[0];
  if (finger.delta != Vector2{}) Gestures::tell("On_Swipe", gestureOf(finger));
  if (finger.phase == Touch::Ended) Gestures::tell("On_TouchUp", gestureOf(finger));
}

[[maybe_unused]] const bool follows = (EventCamera::follower = followTouches, true);

}  // namespace

MEMBERS(Gesture) { return {FIELD(finger), FIELD(position), FIELD(delta), FIELD(pinch)}; }
MEMBERS(Gestures) { return {READONLY(currentGesture)}; }

}  // namespace dance
