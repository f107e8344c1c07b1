/*
 * Answers the animator's questions by name or hash: which state, clip or parameter is meant, and
 * whether a condition holds. States refer to clips by name only, and GetClip is where a name
 * becomes a clip, so replacements take effect there. Without layers, states are made from the
 * clips on request.
 */
#include "engine/animation/animator_controller.h"

namespace dance {

namespace {
/// Finds the item with that name. Null when there is none.
template <class T>
Shared<T> named(const std::vector<Shared<T>>& all, NameHash name) {
  // The first match wins when names repeat; empty entries are skipped.
  for (auto& each : all)
    if (each && hashOfName(each->name) == name.value) return each;
  return nullptr;
}

// Makes a new object each time, so two results for the same clip are equal in name but not as
// pointers.
Shared<AnimatorState> stateOf(Shared<AnimationClip> clip) {
  if (!clip) return nullptr;
  auto state = make<AnimatorState>();
  state->name = state->clip = clip->name;
  return state;
}
}  // namespace

bool AnimatorCondition::holds(double of) const {
  switch (test) {
    case AnimatorTest::IsTrue: return of != 0;
    case AnimatorTest::IsFalse: return of == 0;
    case AnimatorTest::Greater: return of > value;
    case AnimatorTest::Less: return of < value;
    // Compares exactly, so a damped value may come close without ever being equal.
    case AnimatorTest::Equals: return of == value;
    case AnimatorTest::Differs: return of != value;
  }
  return false;
}

Shared<AnimationClip> OverrideController::GetClip(const std::string& name) const {
  // A null replacement counts as none, so SetClip with null brings back the controller's own clip.
  if (const auto it = instead_.find(name); it != instead_.end() && it->second) return it->second;
  for (auto& each : clips)
    if (each && each->name == name) return each;
  return nullptr;
}

void OverrideController::SetClip(const std::string& name, Shared<AnimationClip> instead) {
  // Names that the controller doesn't have are ignored. The key stays the original name, whatever
  // the new clip is called.
  if (GetClip(name)) instead_[name] = std::move(instead);
}

Shared<AnimatorState> OverrideController::state(int layer, NameHash name) const {
  // Searches the original clips, so state names stay the same when clips are replaced.
  if (layers.empty()) return layer == 0 ? stateOf(named(clips, name)) : nullptr;
  // The layer number must be in range, as `layer` throws otherwise; a null entry in the list just
  // has no states.
  const auto* const of = this->layer(layer);
  return of ? named(of->states, name) : nullptr;
}

Shared<AnimatorState> OverrideController::firstState(int layer) const {
  if (layers.empty()) return clips.empty() ? nullptr : stateOf(clips.front());
  const auto* const of = this->layer(layer);
  return of && !of->states.empty() ? of->states.front() : nullptr;
}

// The parameter still belongs to the controller; the pointer is good while `parameters` holds it.
AnimatorParameter* OverrideController::parameter(NameHash name) const { return named(parameters, name); }

MEMBERS(AnimatorParameter) { return {FIELD(name), FIELD(kind), FIELD(value), CONSTRUCTOR()}; }
MEMBERS(AnimatorCondition) { return {FIELD(parameter), FIELD(test), FIELD(value), CONSTRUCTOR()}; }
MEMBERS(AnimatorState) { return {FIELD(name), FIELD(clip), FIELD(speed), CONSTRUCTOR()}; }
MEMBERS(AnimatorTransition) {
  return {FIELD(from), FIELD(to), FIELD(duration), FIELD(offset), FIELD(exitTime), FIELD(conditions), CONSTRUCTOR()};
}
MEMBERS(AnimatorLayer) {
  return {FIELD(name), FIELD(weight), FIELD(additive), FIELD(mask), FIELD(states), FIELD(transitions), CONSTRUCTOR()};
}
FACADE(OverrideController) {
  return {FIELD(clips), FIELD(parameters), FIELD(layers), METHOD(GetClip), METHOD(SetClip), CONSTRUCTOR()};
}

}  // namespace dance
