/*
 * Feeds a frame's time to the trails in small steps, then refreshes each once; a trail whose time
 * is 0 or less is cleared instead.
 */
#include "media/effects/weapon_trail_editor_view.h"

#include "engine/clock.h"

namespace dance {

void WeaponTrailEditorView::Start() {
  HOTFIX(Start);
  mCreateWeaponThread = true;
}
void WeaponTrailEditorView::LateUpdate() {
  HOTFIX(LateUpdate);
  if (WeaponTrails.empty()) return;
  // A stalled frame counts as at most 0.066 s, which bounds the loop below: about 22 steps at an
  // increment of 0.003. A frame in which no time passed is skipped.
  TrailDeltaT = std::clamp(gameClock.delta, 0.f, 0.066f);
  if (!(TrailDeltaT > 0)) return;
  const double now = gameClock.time;
  // With a step of 0 the loop would never end.
  const float step = AnimationIncrement > 0.0001f ? AnimationIncrement : TrailDeltaT;
  for (float passed = 0; passed < TrailDeltaT;) {
    passed += step;
    for (const auto& trail : WeaponTrails)
      if (trail) trail->time > 0 ? trail->Advance(now - TrailDeltaT + passed) : trail->Clear();
  }
  for (const auto& trail : WeaponTrails)
    if (trail && trail->time > 0) trail->Refresh(now);
}

MEMBERS(WeaponTrailEditorView) {
  return {FIELD(WeaponTrails), FIELD(TrailDeltaT), FIELD(AnimationIncrement), HIDDEN_FIELD(mCreateWeaponThread), HIDDEN(Start),
          HIDDEN(LateUpdate), HOST_CONSTRUCTOR};
}

}  // namespace dance
