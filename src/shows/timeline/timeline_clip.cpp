/*
 * Computes how strongly a clip counts at a given time and passes the events of its track on to the
 * asset it plays. The two weights come from the same blend function, once rising from 0 to 1 and
 * once falling from 1 to 0, and weightAt multiplies them. Events reach only assets that are a
 * BrovaPlayableAsset; for others they do nothing.
 */
#include "shows/timeline/timeline_clip.h"

#include <cfloat>

#include "shows/timeline/targets/timeline_target.h"
#include "shows/timeline/timeline_track.h"

namespace dance {

namespace {
/// Returns the current weight of a blend that takes `seconds`, of which `since` have passed.
float blend(double since, double seconds, BlendCurveMode mode, const AnimationCurve* curve, float from, float to) {
  // Both callers return early for a duration of FLT_MIN or less, so the divisor is not zero here.
  const float part = float(since) / float(seconds);
  // Easing applies only within the blend. Outside it, or for modes below Linear, the curve decides
  // if it has keys, and otherwise the smooth blend with its ends held: 6 seconds into a blend of
  // 2, part is 3 and is clamped to 1.
  if (part >= 0 && part <= 1 && mode >= BlendCurveMode::Linear) return Easing::GetValue(mode, from, to, part);
  if (curve && !curve->keys.empty()) return std::clamp(curve->Evaluate(part), 0.f, 1.f);
  return hermite(from, to, 0.f, 0.f, std::clamp(part, 0.f, 1.f));
}
}  // namespace

float TimelineClip::EvaluateMixIn(double time) {
  HOTFIX(EvaluateMixIn, time);
  // A clip that has no asset, or whose asset cannot blend, keeps its full weight whatever its
  // blend durations say.
  if (blendInDuration <= FLT_MIN || !asset || !(asset->get_clipCaps() & clip_caps::blending)) return 1;
  return blend(time - start, blendInDuration, blendInCurveMode, mixInCurve, 0, 1);
}
float TimelineClip::EvaluateMixOut(double time) {
  HOTFIX(EvaluateMixOut, time);
  if (blendOutDuration <= FLT_MIN || !asset || !(asset->get_clipCaps() & clip_caps::blending)) return 1;
  // The blend is timed to finish at the clip's end. With start 10, duration 5 and a blend of 2, it
  // begins at 13 and is halfway at 14.
  return blend(time - (start + duration - blendOutDuration), blendOutDuration, blendOutCurveMode, mixOutCurve, 1, 0);
}

BrovaPlayableAsset* TimelineClip::brovaAsset() const { return Any(asset).object<BrovaPlayableAsset>(); }

void TimelineClip::Ex_OnInit() {
  HOTFIX(Ex_OnInit);
  auto* const played = brovaAsset();
  if (!played) return;
  // The asset learns its clip first, so its own Ex_OnInit can already use it.
  played->Ex_SetTimelineClip(this);
  played->Ex_OnInit();
}
void TimelineClip::Ex_OnSerialized() { HOTFIX(Ex_OnSerialized); if (auto* played = brovaAsset()) played->Ex_OnSerialized(); }
void TimelineClip::Ex_OnDeserialized() {
  HOTFIX(Ex_OnDeserialized);
  if (auto* played = brovaAsset()) played->Ex_OnDeserialized();
}
void TimelineClip::Destroy() { HOTFIX(Destroy); if (auto* played = brovaAsset()) played->Ex_OnDestroy(); }
void TimelineClip::Ex_CollectTimelineTarget(Ref<std::vector<Shared<TimelineTarget>>> list, bool flag) {
  HOTFIX(Ex_CollectTimelineTarget, list, flag);
  // The flag is not passed on: the asset is always asked with true.
  if (auto* played = brovaAsset()) played->Ex_CollectTimelineTarget(list, true);
}
void TimelineClip::Ex_OnChangeStartTime(double startTime) {
  HOTFIX(Ex_OnChangeStartTime, startTime);
  if (auto* played = brovaAsset()) played->Ex_OnChangeStartTime(startTime);
}

MEMBERS(TimelineClip) {
  return {FIELD(displayName), FIELD(asset), FIELD(start), FIELD(duration), FIELD(clipIn), FIELD(timeScale),
          FIELD(blendInDuration), FIELD(blendOutDuration), FIELD(blendInCurveMode), FIELD(blendOutCurveMode), FIELD(mixInCurve),
          FIELD(mixOutCurve), FIELD(parentTrack), METHOD(EvaluateMixIn), METHOD(EvaluateMixOut), METHOD(Ex_OnInit),
          METHOD(Ex_OnSerialized), METHOD(Ex_OnDeserialized), METHOD(Destroy), METHOD(Ex_CollectTimelineTarget),
          METHOD(Ex_OnChangeStartTime), CONSTRUCTOR()};
}

}  // namespace dance
