/*
 * Computes movements that slow down towards rest, and runs them on objects and panels. `Begin`
 * sets the target and enables the spring; `Update` then goes a part of the remaining way in each
 * frame, until it is near enough to jump to the target. `PanelSpring` changes two steps of this
 * through `go` and `arrive`, to keep the window in place and to let a scrolling component take
 * part.
 */
#include "widgets/events/springs.h"

#include <cmath>

#include "engine/binding/script_event.h"
#include "engine/clock.h"

namespace dance {

namespace {
/// How much of a value is left after `seconds`, if each thousandth of a second takes away the same part of the rest.
struct Decay {
  // Keep this order: members are initialized as declared, and `left` is computed from the other
  // two. Strength 10 over 0.016 seconds gives 0.99 to the power of 16, about 0.85, and two frames
  // of 0.008 seconds give the same.
  float part, steps, left;
  Decay(float strength, float seconds)
      : part(std::clamp(strength * 0.001f, 0.f, 1.f)),
        steps(std::nearbyint(std::max(seconds, 0.f) * 1000)),
        left(std::pow(1 - part, steps)) {}
};
}  // namespace

Vector3 spring::lerp(Vector3 from, Vector3 to, float strength, float seconds) {
  return glm::mix(glm::vec3(to), glm::vec3(from), Decay(strength, seconds).left);
}
Vector3 spring::dampen(Vector3& momentum, float strength, float seconds) {
  constexpr float way = 0.06f;  // each step moves by this part of the momentum
  const Decay decay(strength, seconds);
  const glm::vec3 before = momentum;
  momentum = before * decay.left;
  // The sum of the single steps, each smaller than the last by the same factor. A momentum of 100
  // at strength 10 moves by about 89 in 0.016 seconds and drops to about 85. With no decay the
  // steps are all equal, and the division would be by zero.
  return before * (way * (decay.part > 0 ? (1 - decay.left) / decay.part : decay.steps));
}

ObjectSpring* ObjectSpring::Begin(SceneObject* object, Vector3 target, float strength) {
  return begin<ObjectSpring>(object, target, strength);
}

void ObjectSpring::go(Vector3, Vector3 to) { get_transform()->set_localPosition(to); }

void ObjectSpring::Update() {
  constexpr float least = 0.5f, part = 0.005f;  // this distance, or this part of the way, is near enough
  const Vector3 from = get_transform()->get_localPosition();
  // Measured once per movement, at its first step: a way of 400 ends within 2 of the target, a way
  // of 50 within 0.5.
  if (near_ == 0) near_ = std::max(least, part * glm::distance(glm::vec3(from), glm::vec3(target)));
  const Vector3 next = spring::lerp(from, target, strength, gameClock.delta);
  const bool there = glm::distance(glm::vec3(next), glm::vec3(target)) <= near_,
             first = !std::exchange(moves_, true);
  const Vector3 to = there ? target : next;
  go(from, to);
  moved();
  if (!there) return;
  // Lets the next movement measure its own way.
  near_ = 0;
  if (arrive(first)) return;
  // Disabled before the listeners are called, so one that begins a new movement leaves the spring
  // enabled.
  set_enabled(false);
  finished();
}

PanelSpring* PanelSpring::Begin(SceneObject* panel, Vector3 target, float strength) {
  return begin<PanelSpring>(panel, target, strength);
}
PanelSpring* PanelSpring::Begin(SceneObject* panel, Vector3 target, float strength,
                                Callback<void()> finished) {
  auto* spring = Begin(panel, target, strength);
  // In time, as `Begin` makes no step itself. Listeners of `moved` stay.
  spring->finished.clear();
  spring->finished.add(std::move(finished));
  return spring;
}

ScrollsBySpring* PanelSpring::scrolls() const {
  for (auto* c : owner().components())
    if (auto* found = c->alive() ? dynamic_cast<ScrollsBySpring*>(c) : nullptr) return found;
  return nullptr;
}

void PanelSpring::go(Vector3 from, Vector3 to) {
  ObjectSpring::go(from, to);
  if (auto* panel = owner().component<Panel>()) {
    // The window is given relative to the object: when the object goes 10 to the right, the window
    // goes 10 to the left within it and so stays in place.
    panel->clipRange.x -= to.x - from.x;
    panel->clipRange.y -= to.y - from.y;
  }
  // Last, so that the listener finds both the object and the window moved.
  if (auto* hears = scrolls()) hears->onSpringStep();
}
bool PanelSpring::arrive(bool atOnce) {
  auto* hears = scrolls();
  // With no such component the answer is false, and the spring ends as usual.
  return hears && hears->onSpringEnd(!atOnce);
}

MEMBERS(ObjectSpring) { return {FIELD(target), FIELD(strength), FIELD(moved), FIELD(finished), METHOD(Begin)}; }
MEMBERS(PanelSpring) {
  return {OVERLOAD(Begin, SceneObject*, Vector3, float), OVERLOAD(Begin, SceneObject*, Vector3, float, Callback<void()>)};
}

}  // namespace dance
