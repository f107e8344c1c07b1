/*
 * Awake or Play sets StartTime, and Update calls Fly once that time has come. Fly starts the
 * tweens of all children in one go, each with a longer delay than the one before, and works out
 * CallBackTime from the sum. Update then waits for that time and calls the callback; the tweens
 * themselves report nothing back.
 */
#include "ui/motion/ui_object_fly.h"

#include "engine/clock.h"
#include "media/effects/effect_tools.h"
#include "media/sound/sound_tools.h"
#include "ui/motion/tweens/transform_tweens.h"

namespace dance {

void UIObjectFly::Awake() {
  HOTFIX(Awake);
  // A negative delay counts as 0. Otherwise 0.5 s of game time with a delay of -2 would give -1.5,
  // which Update takes for no flight at all.
  if (PlayAtStart) StartTime = gameClock.time + std::max(0.f, Delay);
}
void UIObjectFly::Play(float fTotalTime, float fDelay, float fSingleMaxFlyTime, AllFinishCallBack CallBack, Any CallParam) {
  HOTFIX(Play, fTotalTime, fDelay, fSingleMaxFlyTime, CallBack, CallParam);
  TotalFlyTime = fTotalTime, Delay = fDelay, SingleMaxFlyTime = fSingleMaxFlyTime;
  StartTime = gameClock.time + std::max(0.f, Delay);
  CallBackTime = -1;  // the callback of the last flight is not called any more
  FinishCallBack = std::move(CallBack);
  CallBackParam = std::move(CallParam);
}

void UIObjectFly::Update() {
  HOTFIX(Update);
  const double now = gameClock.time;
  // Without a target StartTime is kept, so the flight begins as soon as one is set.
  if (FlyTarget && StartTime >= 0 && StartTime <= now) Fly();
  if (!FinishCallBack || !(CallBackTime > 0) || !(CallBackTime < now)) return;
  CallBackTime = -1;
  const auto told = FinishCallBack;  // it may call Play, which replaces the callback
  told(CallBackParam);
}

void UIObjectFly::Fly() {
  HOTFIX(Fly);
  StartTime = -1;
  if (!Sound.empty()) SoundTools::PlaySound(Sound, 1, false);
  std::vector<Handle<SceneObject>> flying;
  // An empty key is found in every name, so without the first check no child would fly.
  for (auto* child : owner().children())
    if (IgnoreChildKey.empty() || child->get_name().find(IgnoreChildKey) == std::string::npos) flying.push_back(child);
  // Returns before the division by the number of children, and leaves CallBackTime unset.
  if (flying.empty()) return;

  // Four children with a total of 1 and a maximum of 0.5 get 0.25 each and start at 0, 0.25, 0.5
  // and 0.75; CallBackTime is then 1 s from now. A single child would take 0.5.
  const float each = std::min(SingleMaxFlyTime, TotalFlyTime / float(flying.size()));
  const Vector3 there = FlyTarget->get_transform()->get_position();
  float delay = 0;
  for (const auto& child : flying) {
    // A child that is gone by its turn takes up no time.
    if (!child) continue;
    TweenPosition::Begin(child, each, delay, there, true, false);
    if (ScaleToZero) TweenScale::Begin(child, each, delay, Vector3());
    // Not quite half a turn, so that it is clear which way round is shorter.
    if (WithRotate) TweenRotation::Begin(child, each, delay, Quaternion(glm::normalize(glm::quat(1, 0, 0, 180))));
    if (!Effect.empty())
      EffectTools::Instance->AutoPlayAndDel(
          Effect, make<EffLoadParam>(10.f, true, child->get_transform(), Vector3(1, 1, 1), Vector3()));
    delay += each;
  }
  CallBackTime = gameClock.time + delay;
}

MEMBERS(UIObjectFly) {
  return {FIELD(TotalFlyTime), FIELD(SingleMaxFlyTime), FIELD(Delay), FIELD(IgnoreChildKey), FIELD(Sound), FIELD(Effect),
          FIELD(PlayAtStart), FIELD(ScaleToZero), FIELD(WithRotate), FIELD(FlyTarget), HIDDEN_FIELD(StartTime),
          HIDDEN_FIELD(CallBackTime), HIDDEN_FIELD(FinishCallBack), HIDDEN_FIELD(CallBackParam),
          METHOD(Play, AllFinishCallBack(), Any()), HIDDEN(Awake), HIDDEN(Update), HIDDEN(Fly), HOST_CONSTRUCTOR};
}

}  // namespace dance
