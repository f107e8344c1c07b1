#include "engine/animation/animation.h"

#include "engine/scene_object.h"

namespace dance {

void AnimationState::advance(SceneObject& root, float delta) {
  if (!playing || !clip) return;
  time += delta * speed;
  const float length = clip->get_length();
  if (clip->loops && length > 0)
    time -= std::floor(time / length) * length;
  else if (time > length || time < 0)
    playing = false;
  clip->pose(root, std::clamp(time, 0.f, length));
}

const std::vector<Shared<AnimationState>>& Animation::GetStates() {
  if (std::equal(clips.begin(), clips.end(), states_.begin(), states_.end(), [](auto& c, auto& s) { return c == s->clip; })) return states_;
  std::vector<Shared<AnimationState>> now;
  for (auto& clip : clips) {
    if (!clip) continue;
    const auto known = std::find_if(states_.begin(), states_.end(), [&](auto& s) { return s->clip == clip; });
    now.push_back(known == states_.end() ? make<AnimationState>(clip) : *known);
  }
  states_ = std::move(now);
  return states_;
}

AnimationState* Animation::GetState(std::string_view name) {
  for (auto& each : GetStates())
    if (each->name == name) return each;
  return nullptr;
}

void Animation::Stop() {
  for (auto& each : GetStates()) each->playing = false;
}

bool Animation::Play(const std::string& name) {
  AnimationState* const found = GetState(name);
  if (!found) return false;
  Stop();
  found->time = 0;
  found->playing = true;
  return true;
}

void Animation::advance(float delta) {
  for (auto& each : GetStates()) each->advance(owner(), delta);
}

MEMBERS(AnimationState) { return {FIELD(name), FIELD(clip), FIELD(speed), FIELD(time), FIELD(playing)}; }
MEMBERS(Animation) { return {FIELD(clips), FIELD(playing), METHOD(GetStates), METHOD(GetState), METHOD(Play), METHOD(Stop)}; }

}  // namespace dance
