/*
 * Turns a controller's states and rules into a pose. Each call of advance moves the clocks of the
 * playing states, lets a layer follow at most one transition, blends all layers and then moves the
 * object towards a match target. A layer is a stack, oldest state in front and newest at the back;
 * the front one keeps a share of 1, so the shares add up to a whole pose. Play and the cross-fades
 * change these stacks through enter. Code that touches layers_ or values_ relies on begin having
 * run, as it rebuilds both for a new controller.
 */
#include "engine/animation/animator.h"

#include "engine/log.h"

namespace dance {

namespace {
/// Scripts can pass any number as a time.
double finite(double value) { return std::isfinite(value) ? value : 0; }
}  // namespace

// Never returns 0, so callers can divide by it. It also keeps goOn intact in Play, since minus
// infinity times 0 would be NaN. A state without a clip counts as one second long.
float Animator::Playing::length() const {
  const float length = clip ? clip->get_length() : 0;
  return length > 0 ? length : 1;
}

// ---- states

bool Animator::begin() {
  if (!controller) return false;
  // A changed number of layers also starts everything afresh, as layers_ is indexed by the
  // controller's layer numbers.
  if (begun_ == controller && int(layers_.size()) == controller->layerCount()) return true;
  begun_ = controller;
  values_.clear();
  match_.reset();
  layers_.assign(std::size_t(controller->layerCount()), {});
  for (int i = 0; i < controller->layerCount(); ++i) {
    // `playing` only applies to layer 0. If that layer has no such state, it stays empty until
    // something is played in it.
    auto first = i == 0 && !playing.empty() ? controller->state(i, playing) : controller->firstState(i);
    if (first) layers_[std::size_t(i)].push_back({first, controller->GetClip(first->clip)});
  }
  return true;
}

// The pointer leads into layers_, so it is good only until begin rebuilds them. A layer number
// past the end searches nothing and ends in the warning.
std::pair<Animator::Layer*, Animator::Playing> Animator::find(NameHash name, int layer) {
  if (!begin()) return {};
  const int end = int(layers_.size());
  for (int i = std::max(layer, 0); i < (layer < 0 ? end : std::min(layer + 1, end)); ++i)
    if (auto state = controller->state(i, name)) return {&layers_[std::size_t(i)], {state, controller->GetClip(state->clip)}};
  const std::string where = layer < 0 ? "" : " in layer " + std::to_string(layer);
  engine_log::warning(owner().path() + ": the animator has no state " + name.shown() + where);
  return {};
}

void Animator::enter(Layer& layer, Playing next, float fadeTime) {
  // With both times equal, the first frame can't seem to have passed an exit time on the way to
  // the offset. This also turns a leftover goOn into 0, the start of the clip.
  next.before = next.time = finite(next.time);
  if (fadeTime > 0 && !layer.empty()) {
    constexpr std::size_t most = 8;  // a script may start a fade in every frame
    // Drops the second oldest. The front one has to stay, because it fills whatever the fading
    // states leave uncovered.
    if (layer.size() >= most) layer.erase(layer.begin() + 1);
    next.fadeTime = fadeTime;
    next.share = 0;
  } else {
    layer.clear();
  }
  layer.push_back(std::move(next));
}

void Animator::Play(NameHash state, int layer, float normalizedTime) {
  auto [in, next] = find(state, layer);
  // Passes on the layer that was found, so that the second search can't end in another one. goOn
  // is still goOn after the multiplication.
  if (in) PlayInFixedTime(state, int(in - layers_.data()), normalizedTime * next.length());
}
void Animator::PlayInFixedTime(NameHash state, int layer, float fixedTime) {
  auto [in, next] = find(state, layer);
  if (!in) return;
  // Compares names, not pointers: a controller without layers makes a new state object for each
  // search.
  const bool goesOn = fixedTime == goOn && !in->empty() && in->back().state->name == next.state->name;
  next.time = goesOn ? in->back().time : fixedTime;
  enter(*in, std::move(next), 0);
}
void Animator::CrossFade(NameHash state, float duration, int layer, float offset) {
  auto [in, next] = find(state, layer);
  if (!in) return;
  next.time = offset * next.length();
  // The fade is measured by the newest state, even if that one is still fading in itself.
  enter(*in, std::move(next), in->empty() ? 0 : duration * in->back().length());
}
void Animator::CrossFadeInFixedTime(NameHash state, float duration, int layer, float offset) {
  auto [in, next] = find(state, layer);
  if (!in) return;
  next.time = offset;
  enter(*in, std::move(next), duration);
}

void Animator::followTransitions(int layer) {
  Layer& plays = layers_[std::size_t(layer)];
  const auto* const rules = controller->layer(layer);
  // No transition starts during a fade; the rules wait until one state is left.
  if (!rules || plays.size() != 1) return;
  const Playing& now = plays.back();
  const auto mayLeave = [&](const AnimatorTransition& by) {
    // A rule for any state doesn't restart the state it leads to, or it would fire again in each
    // frame.
    if (by.from.empty() ? by.to == now.state->name : by.from != now.state->name) return false;
    if (by.exitTime <= 0) return true;
    const double time = now.time / now.length() - by.exitTime, before = now.before / now.length() - by.exitTime;
    // A looping clip can leave only in the frame that passes the exit time, once per round. With
    // exit time 0.75 and length 2, going from 1.4 to 1.6 seconds gives -0.05 and 0.05, whose
    // floors differ. Other clips can leave at any time from then on.
    return now.clip && now.clip->loops ? std::floor(time) > std::floor(before) : time >= 0;
  };
  const auto holds = [this](const Shared<AnimatorCondition>& each) { return !each || each->holds(get(each->parameter)); };
  for (auto& each : rules->transitions) {
    if (!each || !mayLeave(*each) || !std::all_of(each->conditions.begin(), each->conditions.end(), holds)) continue;
    const auto state = controller->state(layer, each->to);
    if (!state) continue;
    // Triggers are used up only once the rule is sure to be taken. Layers run in order, so a later
    // layer no longer sees a trigger that an earlier one used in this frame.
    for (auto& condition : each->conditions) {
      const auto* const used = condition ? controller->parameter(condition->parameter) : nullptr;
      if (used && used->kind == AnimatorParameterKind::Trigger) ResetTrigger(used->name);
    }
    Playing next{state, controller->GetClip(state->clip)};
    next.time = each->offset * next.length();
    // `now` refers into `plays`, which enter changes, so the loop must not go on after this.
    return enter(plays, std::move(next), each->duration);
  }
}

// ---- parameters

double* Animator::value(NameHash parameter) {
  if (!begin()) return nullptr;
  // The declared value is copied at the first use. From then on the animator has its own, and
  // changes to the controller's parameter don't reach it.
  if (const auto known = values_.find(parameter.value); known != values_.end()) return &known->second;
  const auto* const declared = controller->parameter(parameter);
  return declared ? &(values_[parameter.value] = declared->value) : nullptr;
}
// An unknown parameter reads as 0 without a warning, so a condition that tests it for IsFalse
// holds.
double Animator::get(NameHash parameter) {
  const double* const at = value(parameter);
  return at ? *at : 0;
}
void Animator::set(NameHash parameter, double to) {
  if (double* const at = value(parameter))
    *at = to;
  else
    engine_log::warning(owner().path() + ": the animator has no parameter " + parameter.shown());
}
// The exponential makes the result independent of the frame rate: two steps of 0.1 seconds end
// where one of 0.2 does. From 0 towards 10, with both times 0.5, the value becomes about 6.3.
void Animator::SetFloat(NameHash parameter, float to, float dampTime, float deltaTime) {
  const double now = get(parameter);
  set(parameter, dampTime > 0 ? now + (to - now) * (1 - std::exp(-std::max(deltaTime, 0.f) / dampTime)) : to);
}

// ---- questions and targets

Animator::ClipInfos Animator::infoOf(int layer, bool next) {
  auto infos = make<List<Shared<AnimatorClipInfo>>>();
  if (!begin() || layer < 0 || layer >= int(layers_.size())) return infos;
  const Layer& plays = layers_[std::size_t(layer)];
  if (plays.size() < (next ? 2 : 1)) return infos;
  // During a fade, only the two newest states are reported, even if more are still blending. With
  // a share of 0.3 for the newest, they get 0.7 and 0.3.
  const Playing& of = next || plays.size() == 1 ? plays.back() : plays[plays.size() - 2];
  const float share = plays.back().share;
  if (of.clip) infos->Add(make<AnimatorClipInfo>(of.clip, &of == &plays.back() ? share : 1 - share));
  return infos;
}
Animator::ClipInfos Animator::GetCurrentAnimatorClipInfo(int layer) { return infoOf(layer, false); }
Animator::ClipInfos Animator::GetNextAnimatorClipInfo(int layer) { return infoOf(layer, true); }

void Animator::MatchTarget(Vector3 position, Quaternion rotation, AvatarTarget target, MatchTargetWeightMask weights,
                           float from, float to, bool complete) {
  if (!begin() || layers_[0].empty()) return;
  const Playing& now = layers_[0].back();
  // The clock goes on growing over the loops, so the fractions are moved into the current round.
  // At 5 seconds in a clip of 2, `round` is 2, and 0.2 to 0.8 becomes 4.4 to 5.6 seconds.
  const double length = now.length(), round = now.clip && now.clip->loops ? std::floor(now.time / length) : 0;
  const auto part = std::size_t(target);
  match_ = {position, rotation, part > 0 && part <= bodyParts.size() ? bodyParts[part - 1] : "", weights,
            (round + from) * length, (round + to) * length, complete};
  matched_ = now.state;
}
void Animator::InterruptMatchTarget(bool complete) {
  if (match_ && complete) match_->finish(owner());
  match_.reset();
}
void Animator::match() {
  if (!match_) return;
  // Searches the whole layer, since the state may still be fading out below a newer one.
  const auto now = std::find_if(layers_[0].begin(), layers_[0].end(), [this](auto& each) { return each.state == matched_; });
  if (now == layers_[0].end())
    InterruptMatchTarget(match_->complete);
  else if (match_->advance(owner(), now->time))
    match_.reset();
}

void Animator::SetLookAtWeight(float weight, float body, float head, float eyes, float clamp) {
  lookAt_ = {weight, body, head, eyes, clamp};
}

// ---- the frame

void Animator::OnEnable() {
  Animated::OnEnable();
  pose_.rebind();
}

// The clocks run before the transitions, which compare `before` with `time`. A state entered here
// is therefore posed at its offset first, and moves on in the next frame.
void Animator::advance(float delta) {
  if (!begin()) return;
  for (int i = 0; i < int(layers_.size()); ++i) {
    advance(layers_[std::size_t(i)], delta);
    followTransitions(i);
  }
  pose();
  match();
}

void Animator::advance(Layer& layer, float delta) {
  for (Playing& each : layer) {
    // Looked up by name in every frame, which is how a replaced clip reaches a state that is
    // already playing.
    if (auto clip = controller->GetClip(each.state->clip); clip != each.clip) {
      each.clip = std::move(clip);
      each.time = 0;
    }
    each.before = each.time;
    each.time = finite(each.time + double(delta) * speed * each.state->speed);
    // Fades run on `delta` alone; neither the animator's speed nor the state's changes how long
    // they take.
    if (each.fadeTime > 0) each.share = std::min(1.f, each.share + delta / each.fadeTime);
  }
  // Once the newest state covers everything, it becomes the front one, with its share of 1.
  if (layer.size() > 1 && layer.back().share >= 1) layer.erase(layer.begin(), layer.end() - 1);
}

void Animator::pose() {
  pose_.begin(owner());
  for (int i = 0; i < int(layers_.size()); ++i) {
    if (const auto* rules = controller->layer(i)) pose_.layer(rules->weight, rules->additive, rules->mask);
    const Layer& plays = layers_[std::size_t(i)];
    float left = 1;
    // Goes from newest to oldest, and `left` is what the newer ones don't cover. Shares of 1, 0.5
    // and 0.25, oldest first, give weights of 0.375, 0.375 and 0.25. A state without a clip still
    // takes up its part.
    for (auto each = plays.rbegin(); each != plays.rend(); left *= 1 - each++->share)
      if (each->clip) pose_.add(*each->clip, each->clip->at(each->time), left * each->share);
  }
  pose_.release();
  pose_.apply();
}

MEMBERS(AnimatorClipInfo) { return {FIELD(clip), FIELD(weight), CONSTRUCTOR()}; }
MEMBERS(Animator) {
  // The values after the names equal the default arguments in the header; keep them alike.
  return {FIELD(controller), FIELD(playing), FIELD(speed), FIELD(bodyParts), METHOD(Play, -1, goOn),
          METHOD(CrossFade, -1, 0.f)};
}

}  // namespace dance
