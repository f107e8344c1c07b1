/*
 * Moves a tween between 0 and 1 and hands each step to its class through OnUpdate. mFactor is how
 * far it has got, and the sign of mAmountPerDelta is its direction; playing by hand and Update
 * share both. begin() finds or adds the component, sets it up and enables it. Once the delay is
 * over, Update advances mFactor, lets the style decide what happens at the ends, and shows the
 * result through Sample, which applies the curve.
 */
#include "ui/motion/tweens/ui_tweener.h"

#include "engine/chance.h"
#include "engine/engine.h"

namespace dance {

float UITweener::get_amountPerDelta() {
  HOTFIX(get_amountPerDelta);
  // The rate is worked out again only when `duration` has changed: 0.5 gives 2, and 0 or less
  // gives 1000. The new rate is positive, whatever the direction was.
  if (mDuration != duration) {
    mDuration = duration;
    mAmountPerDelta = duration > 0 ? 1 / duration : 1000;
  }
  return mAmountPerDelta;
}
float UITweener::get_tweenFactor() {
  HOTFIX(get_tweenFactor);
  return mFactor;
}
TweenDirection UITweener::get_direction() {
  HOTFIX(get_direction);
  return mAmountPerDelta < 0 ? TweenDirection::Reverse : TweenDirection::Forward;
}

void UITweener::SetDelayTime(float fDelay) {
  HOTFIX(SetDelayTime, fDelay);
  delay = fDelay;
  // The delay counts from now, so a tween that is already running pauses for that long.
  mStartTime = gameClock.realTime + delay;
}

// ---- by hand

void UITweener::Play(bool forward) {
  HOTFIX(Play, forward);
  // The getter takes in a changed duration before the sign is set; otherwise the next Update would
  // put a positive rate in its place.
  const float speed = std::abs(get_amountPerDelta());
  mAmountPerDelta = forward ? speed : -speed;
  set_enabled(true);
}
void UITweener::Play(bool forward, OnFinished FinishedCall) {
  HOTFIX(Play, forward, FinishedCall);
  Play(forward);
  onFinished = FinishedCall;
}
void UITweener::Reset() {
  HOTFIX(Reset);
  // The start depends on the direction: a tween that plays backwards starts at 1.
  mFactor = mAmountPerDelta < 0 ? 1 : 0;
}
void UITweener::PlayAndReset(bool forward) {
  HOTFIX(PlayAndReset, forward);
  // Play has to come before Reset, which reads the direction that Play sets.
  Play(forward);
  Reset();
  OnUpdate(forward ? 0 : 1, false);
}
void UITweener::PlayAndReset(bool forward, OnFinished FinishedCall) {
  HOTFIX(PlayAndReset, forward, FinishedCall);
  Play(forward, FinishedCall);
  Reset();
  OnUpdate(forward ? 0 : 1, false);
}
void UITweener::ResetToInit(bool forward, bool bParam) {
  HOTFIX(ResetToInit, forward, bParam);
  if (bParam) ResetParam();
  Reset();
  OnUpdate(forward ? 0 : 1, false);
}
void UITweener::Toggle() {
  HOTFIX(Toggle);
  const float speed = get_amountPerDelta();
  // At 0 it can only go forward; anywhere else it turns round.
  mAmountPerDelta = mFactor > 0 ? -speed : std::abs(speed);
  set_enabled(true);
}
void UITweener::Sample(float factor, bool isFinished) {
  HOTFIX(Sample, factor, isFinished);
  // Only the input of the curve is limited. Its result may lie outside 0 to 1, which lets a tween
  // overshoot.
  const float at = std::clamp(factor, 0.f, 1.f);
  OnUpdate(animationCurve ? animationCurve->Evaluate(at) : at, isFinished);
}

// ---- by itself

void UITweener::OnEnable() {
  HOTFIX(OnEnable);
  mStartTime = gameClock.realTime + delay;
}
void UITweener::Start() {
  HOTFIX(Start);
  mStartTime = gameClock.realTime + delay;
  Update();
  mIntervalTick = gameClock.realTime;
}

/// If the tween has run past an end, reflects it there and reverses it. Returns whether that was the far end.
bool UITweener::turnBack() {
  const bool far = mFactor > 1;
  if (!far && !(mFactor < 0)) return false;
  // 1.25 becomes 0.75 and -0.25 becomes 0.25. Whole rounds are dropped, so -2.3 becomes 0.3.
  const float beyond = far ? mFactor : -mFactor, part = beyond - std::floor(beyond);
  mFactor = far ? 1 - part : part;
  mAmountPerDelta = -mAmountPerDelta;
  return far;
}

void UITweener::sendFinished() {
  if (!callWhenFinished.empty()) (eventReceiver ? *eventReceiver : owner()).send(callWhenFinished, this);
}

void UITweener::Update() {
  HOTFIX(Update);
  const double now = gameClock.realTime;
  if (now < mStartTime) return;
  mFactor += get_amountPerDelta() * gameClock.delta;

  bool over = false;
  switch (style) {
    case Style::Once:
      over = mFactor > 1 || mFactor < 0;
      break;
    case Style::Loop:
      if (mFactor > 1) mFactor -= std::floor(mFactor);
      break;
    case Style::PingPong:
      turnBack();
      break;
    case Style::Interval_PingPong:
      // The wait counts from the far end and includes the way back. Until it is over mFactor may
      // fall far below 0, while Sample keeps showing the start; then turnBack() sends it forward
      // again.
      if (now > mIntervalTick && turnBack()) {
        mIntervalTick = now + chance::between(IntervalTimeMin, IntervalTimeMax);
        sendFinished();
      }
      break;
    case Style::LoopTimes:
      // With loopTimes at 3, the first two passes over 1 wrap round and leave 2 and 1. The third
      // leaves 0 and mFactor above 1, which ends the tween.
      if (mFactor > 1 && --loopTimes >= 1) mFactor -= std::floor(mFactor);
      over = loopTimes <= 0 && (mFactor > 1 || mFactor < 0);
      break;
  }
  if (!over) return Sample(mFactor, false);

  mFactor = std::clamp(mFactor, 0.f, 1.f);
  Sample(mFactor, true);
  // It ends even if a listener fails, unless one has started it again.
  if (onFinished) guardCallback(*this, [&] { onFinished(this); });
  sendFinished();
  // The clamp above makes this exact comparison work. If a listener calls Play(false) at 1, the
  // rate is negative and the tween stays enabled.
  if (mFactor == (mAmountPerDelta > 0 ? 1 : 0)) set_enabled(false);
}

// ---- starting one

UITweener* UITweener::find(const SceneObject& object, const ClassInfo& type, int group) {
  for (auto* c : object.components())
    if (c->alive() && c->classInfo().is(type))
      if (auto* tween = static_cast<UITweener*>(c); tween->tweenGroup == group) return tween;
  return nullptr;
}

UITweener& UITweener::begin(SceneObject& object, const ClassInfo& type, const TweenStart& how) {
  // Without a group, tweenGroup plays no part in the lookup. A tween that is found is reused, not
  // joined by a second one.
  auto* found = how.group ? find(object, type, *how.group) : object.component(type);
  auto& tween = static_cast<UITweener&>(found ? *found : *object.add(type));
  // This records the designer's values for ResetParam, so it must run before they are overwritten
  // below.
  tween.prepareOnce();
  if (how.group) tween.tweenGroup = *how.group;
  if (how.reset) tween.Reset();

  tween.duration = how.duration;
  if (how.delay) tween.delay = *how.delay;
  tween.style = how.intervalMin ? Style::Interval_PingPong : Style::Once;
  // The forms that set intervalMin set intervalMax as well, so both can be dereferenced.
  if (how.intervalMin) tween.IntervalTimeMin = *how.intervalMin, tween.IntervalTimeMax = *how.intervalMax;
  tween.mFactor = 0;
  tween.mAmountPerDelta = std::abs(tween.mAmountPerDelta);
  if (!how.keepCurve) tween.animationCurve = AnimationCurve::straight();
  // A reused component must not report to the listeners of its previous run.
  tween.eventReceiver = nullptr;
  tween.callWhenFinished.clear();
  tween.onFinished = how.finished;
  if (how.param) tween.mUserParam = *how.param;
  // Enabling comes last, so that OnEnable works out the start time from the new delay.
  tween.set_enabled(true);
  return tween;
}

/// The copy of a tween that is on its way back goes back from the same point.
void UITweener::goBack(const UITweener& original, const CloneMap&) {
  if (!original.get_enabled() || original.mAmountPerDelta >= 0) return;
  // mDuration has to come along: if it differed from `duration`, get_amountPerDelta() would
  // replace the negative rate with a positive one.
  mDuration = original.mDuration, mAmountPerDelta = original.mAmountPerDelta, mFactor = original.mFactor;
}

MEMBERS(UITweener) {
  return {FIELD(IntervalTimeMin), FIELD(IntervalTimeMax), HIDDEN_FIELD(mIntervalTick), FIELD(onFinished), FIELD(mUserParam),
          FIELD(method), FIELD(style), FIELD(animationCurve), FIELD(ignoreTimeScale), FIELD(delay), FIELD(Param_delay),
          FIELD(duration), FIELD(Param_duration), FIELD(loopTimes), FIELD(steeperCurves), FIELD(tweenGroup),
          FIELD(eventReceiver), FIELD(callWhenFinished), HIDDEN_FIELD(mStartTime), HIDDEN_FIELD(mDuration),
          HIDDEN_FIELD(mAmountPerDelta), HIDDEN_FIELD(mFactor), CLONED(goBack), READONLY(amountPerDelta), READONLY(tweenFactor),
          READONLY(direction), METHOD(SetDelayTime), OVERLOAD(Play, bool), OVERLOAD(Play, bool, OnFinished), METHOD(Reset),
          OVERLOAD(PlayAndReset, bool), OVERLOAD(PlayAndReset, bool, OnFinished), METHOD(ResetToInit, false), METHOD(Toggle),
          METHOD(Sample), HIDDEN(OnEnable), HIDDEN(Start), METHOD(Update), HOST_CONSTRUCTOR};
}

}  // namespace dance
