#include "engine/animation/animator.h"

#include "engine/log.h"
#include "engine/scene_object.h"

namespace dance {

namespace {
/// Numbers of scripts may be anything; what is not finite counts as 0.
float finite(float value) { return std::isfinite(value) ? value : 0; }
}  // namespace

float Animator::lengthOf(const AnimatorState& state) const {
  const auto clip = controller ? controller->GetClip(state.clip) : nullptr;
  const float length = clip ? clip->get_length() : 0;
  return length > 0 ? length : 1;
}

void Animator::start(NameHash name, int layer, float fadeTime, float time, bool normalized) {
  if (!controller) return;
  begin();
  for (int i = std::max(layer, 0), end = layer < 0 ? int(layers_.size()) : std::min(layer + 1, int(layers_.size())); i < end; ++i) {
    const auto state = controller->state(i, name);
    if (!state) continue;
    Layer& plays = layers_[std::size_t(i)];
    if (normalized && !plays.empty()) fadeTime *= lengthOf(*plays.back().state);
    fadeTime = std::max(0.f, finite(fadeTime));
    const bool same = !plays.empty() && plays.back().state->name == state->name;
    if (time == goOn && same) return;
    Playing next{state, finite(time) * (normalized ? lengthOf(*state) : 1)};
    if (fadeTime > 0 && !plays.empty()) {
      next.share = 0;
      next.fadeTime = fadeTime;
    } else {
      plays.clear();
    }
    plays.push_back(std::move(next));
    return;
  }
  engine_log::warning("There is no such state to play: " + std::to_string(name.value));
}

void Animator::Play(NameHash state, int layer, float normalizedTime) { start(state, layer, 0, normalizedTime, true); }
void Animator::PlayInFixedTime(NameHash state, int layer, float fixedTime) { start(state, layer, 0, fixedTime, false); }
void Animator::CrossFade(NameHash state, float duration, int layer, float offset) { start(state, layer, duration, offset, true); }
void Animator::CrossFadeInFixedTime(NameHash state, float duration, int layer, float offset) {
  start(state, layer, duration, offset, false);
}

double* Animator::value(NameHash parameter) {
  if (const auto known = values_.find(parameter.value); known != values_.end()) return &known->second;
  const auto* const declared = controller ? controller->parameter(parameter) : nullptr;
  return declared ? &(values_[parameter.value] = declared->value) : nullptr;
}
void Animator::set(NameHash parameter, double to) {
  if (double* const at = value(parameter))
    *at = to;
  else
    engine_log::warning("There is no such animator parameter: " + std::to_string(parameter.value));
}
double Animator::get(NameHash parameter) {
  const double* const at = value(parameter);
  return at ? *at : 0;
}
bool Animator::GetBool(NameHash parameter) { return get(parameter) != 0; }
float Animator::GetFloat(NameHash parameter) { return float(get(parameter)); }
int Animator::GetInteger(NameHash parameter) {
  const double whole = get(parameter);
  return std::abs(whole) < 0x1p31 ? int(whole) : 0;
}
void Animator::SetBool(NameHash parameter, bool to) { set(parameter, to); }
void Animator::SetFloat(NameHash parameter, float to) { set(parameter, to); }
void Animator::SetFloatDamped(NameHash parameter, float to, float dampTime, float deltaTime) {
  const double now = get(parameter);
  set(parameter, dampTime > 0 ? now + (to - now) * (1 - std::exp(-std::max(deltaTime, 0.f) / dampTime)) : to);
}
void Animator::SetInteger(NameHash parameter, int to) { set(parameter, to); }
void Animator::SetTrigger(NameHash parameter) { set(parameter, 1); }
void Animator::ResetTrigger(NameHash parameter) { set(parameter, 0); }
bool Animator::IsParameterControlledByCurve(NameHash) const { return false; }

Animator::Clips Animator::infoOf(int layer, bool next) const {
  if (!controller || layer < 0 || std::size_t(layer) >= layers_.size()) return {};
  const Layer& plays = layers_[std::size_t(layer)];
  if (plays.size() < (next ? 2 : 1)) return {};
  const Playing& of = next ? plays.back() : plays[plays.size() > 1 ? plays.size() - 2 : 0];
  const auto clip = controller->GetClip(of.state->clip);
  if (!clip) return {};
  const float share = plays.size() > 1 ? plays.back().share : 1;
  return {make<AnimatorClipInfo>(clip, next || plays.size() == 1 ? share : 1 - share)};
}
Animator::Clips Animator::GetCurrentAnimatorClipInfo(int layer) const { return infoOf(layer, false); }
Animator::Clips Animator::GetNextAnimatorClipInfo(int layer) const { return infoOf(layer, true); }

void Animator::MatchTarget(Vector3, Quaternion, AvatarTarget, MatchTargetWeightMask, float, float, bool) {}
void Animator::InterruptMatchTarget(bool) {}
void Animator::SetLookAtWeight(float, float, float, float, float) {}

void Animator::begin() {
  if (begun_ == controller && layers_.size() == std::size_t(controller->layerCount())) return;
  begun_ = controller;
  layers_.assign(std::size_t(controller->layerCount()), {});
  for (int i = 0; i < int(layers_.size()); ++i) {
    auto first = i == 0 && !playing.empty() ? controller->state(i, playing) : controller->firstState(i);
    if (first) layers_[std::size_t(i)].push_back({std::move(first)});
  }
}

void Animator::OnEnable() {
  Animated::OnEnable();
  pose_.rebind();
}

void Animator::advance(float delta) {
  if (!controller) return;
  begin();
  for (Layer& layer : layers_) {
    for (Playing& each : layer) {
      if (auto clip = controller->GetClip(each.state->clip); clip != each.clip) {
        if (each.clip) each.time = 0;
        each.clip = std::move(clip);
      }
      each.time += double(delta) * speed * each.state->speed;
      if (each.fadeTime > 0) each.share = std::min(1.f, each.share + delta / each.fadeTime);
    }
    if (layer.size() > 1 && layer.back().share >= 1) layer.erase(layer.begin(), layer.end() - 1);
  }
  pose();
}

void Animator::pose() {
  pose_.begin(owner());
  for (std::size_t i = 0; i < layers_.size(); ++i) {
    const auto* const layer = controller->layers.empty() ? nullptr : controller->layers[i].get();
    if (layer) pose_.layer(layer->weight, layer->additive, layer->mask);
    float rest = 1;
    for (std::size_t n = layers_[i].size(); n-- > 0; rest *= 1 - layers_[i][n].share) {
      const Playing& each = layers_[i][n];
      if (each.clip) pose_.add(*each.clip, each.clip->at(each.time), rest * each.share);
    }
  }
  pose_.apply();
}

MEMBERS(AnimatorClipInfo) { return {FIELD(clip), FIELD(weight), CONSTRUCTOR()}; }
FACADE(MatchTargetWeightMask) {
  return {FIELD(positionXYZWeight), FIELD(rotationWeight), CONSTRUCTOR(), CONSTRUCTOR(Vector3, float)};
}
MEMBERS(Animator) { return {FIELD(controller), FIELD(playing), FIELD(speed), FIELD(bodyParts)}; }

}  // namespace dance
