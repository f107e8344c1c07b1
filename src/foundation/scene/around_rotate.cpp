/*
 * Scales the turn by the time since the last frame, so the speed does not depend on the frame
 * rate: at speed 2, half a second turns the object by 1 degree.
 */
#include "foundation/scene/around_rotate.h"

#include "engine/clock.h"

namespace dance {

void AroundRotate::Update() {
  const float degrees = rotateSpeed * gameClock.delta;
  if (axis)
    get_transform()->RotateAround(axis->get_position(), axis->get_up(), degrees);
  else
    get_transform()->RotateAxis({0, 1, 0}, degrees);
}

MEMBERS(AroundRotate) { return {FIELD(axis), FIELD(rotateSpeed)}; }

}  // namespace dance
