#include "engine/animation/animator.h"

namespace dance {

Shared<AnimationClip> OverrideController::GetClip(const std::string& name) const {
  if (const auto it = instead_.find(name); it != instead_.end() && it->second) return it->second;
  for (auto& each : clips)
    if (each && each->name == name) return each;
  return nullptr;
}

void OverrideController::SetClip(const std::string& name, Shared<AnimationClip> instead) {
  if (GetClip(name)) instead_[name] = std::move(instead);
}

void Animator::Play(std::string name) {
  playing = std::move(name);
  state_ = nullptr;
}

void Animator::advance(float delta) {
  const auto clip = controller ? controller->GetClip(playing) : nullptr;
  if (!clip) return;
  if (!state_ || state_->clip != clip) {
    state_ = make<AnimationState>(clip);
    state_->playing = true;
  }
  state_->speed = speed;
  state_->advance(owner(), delta);
}

FACADE(OverrideController) { return {FIELD(clips), METHOD(GetClip), METHOD(SetClip), CONSTRUCTOR()}; }
MEMBERS(Animator) { return {FIELD(controller), FIELD(playing), FIELD(speed), METHOD(Play)}; }

}  // namespace dance
