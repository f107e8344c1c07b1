/*
 * Turns the listed targets about mAxis by the sideways movement of a touch that began on this
 * object's collider.
 */
#include "ui/motion/drag_rotation.h"

#include "engine/clock.h"
#include "engine/drawing/input.h"
#include "engine/physics/queries.h"

namespace dance {

void DragRotation::Start() {
  HOTFIX(Start);
  mSelfCollider = owner().component<Collider>();
  mAxis = {0, 1, 0};
}
void DragRotation::Update() {
  HOTFIX(Update);
  if (!TargetCamera || RotationTargets.empty()) return;
  if (input.touches.empty()) mPressed = false;
  for (const Touch& first : input.touches) {
    if (first.phase == Touch::Began) {
      RayHit hit;
      const Ray ray = TargetCamera->ScreenRay({first.position.x, first.position.y, 0});
      mPressed = mSelfCollider && physics::rayCast(ray, hit) && hit.collider == mSelfCollider;
      // With this as the starting point, the frame in which the press begins turns nothing.
      mPressPosX = first.position.x;
    } else if (first.phase == Touch::Ended) {
      mPressed = false;
    }
    if (!mPressed) break;
    // The exchange stores the new position and yields the old one. Going from x = 110 to 100 in a
    // frame of 0.02 s gives 10 * 0.02 * 100 = 20; a growing x gives a negative angle.
    const float moved = std::exchange(mPressPosX, first.position.x) - first.position.x;
    for (const auto& target : std::vector(RotationTargets))
      if (target) target->get_transform()->RotateAxis(mAxis, moved * gameClock.delta * 100);
    break;  // other fingers don't count
  }
}

MEMBERS(DragRotation) {
  return {FIELD(TargetCamera), FIELD(RotationTargets), HIDDEN_FIELD(mSelfCollider), HIDDEN_FIELD(mPressPosX),
          HIDDEN_FIELD(mPressed), HIDDEN_FIELD(mAxis), HIDDEN(Start), HIDDEN(Update), HOST_CONSTRUCTOR};
}

}  // namespace dance
