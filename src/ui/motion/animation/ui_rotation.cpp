/*
 * Turns an object about the z axis, either by an angle scaled with the frame time or by a fixed
 * angle whenever a timer has run out.
 */
#include "ui/motion/animation/ui_rotation.h"

#include "engine/clock.h"

namespace dance {

void UIRotation::turn(Transform& object, UIRotationStyle style, float speed, float interval, float& time) {
  if (style == UIRotationStyle::Smooth) {
    object.RotateAxis({0, 0, 1}, speed * gameClock.delta);
  } else if (style == UIRotationStyle::Frame && time >= interval) {
    // The full Speed is one step, whatever the frame time: -90 gives a quarter turn per interval.
    object.RotateAxis({0, 0, 1}, speed);
    time = 0;
  }
}
void UIRotation::Start() {
  HOTFIX(Start);
  mTime = 0;
  mCachedTransfrom = get_transform();
}
void UIRotation::UpdateRota() {
  HOTFIX(UpdateRota);
  // Only the Frame style reads the timer, and turn() sets it back to 0 after a step.
  if (Style == UIRotationStyle::Frame) mTime += gameClock.delta;
  turn(*get_transform(), Style, Speed, Interval, mTime);
}
void UIRotation::Update() {
  HOTFIX(Update);
  UpdateRota();
}

MEMBERS(UIRotation) {
  return {FIELD(Style),  FIELD(Speed),   FIELD(Interval), HIDDEN_FIELD(mTime), HIDDEN_FIELD(mCachedTransfrom),
          METHOD(UpdateRota), HIDDEN(Start), HIDDEN(Update), HOST_CONSTRUCTOR};
}

}  // namespace dance
