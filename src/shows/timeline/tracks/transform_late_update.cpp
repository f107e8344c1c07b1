/*
 * Writes the stored position, rotation and scale to the object's transform, each only while its
 * flag is set.
 */
#include "shows/timeline/tracks/transform_late_update.h"

#include "engine/transform.h"

namespace dance {

MEMBERS(TransformLateUpdate) {
  return {FIELD(IsLocal), FIELD(TweenPosition), FIELD(TweenRotation), FIELD(TweenScale), FIELD(Position), FIELD(Rotation),
          FIELD(Scale), HIDDEN(LateUpdate), HOST_CONSTRUCTOR};
}

void TransformLateUpdate::LateUpdate() {
  HOTFIX(LateUpdate);
  Transform& transform = *get_transform();
  if (TweenPosition) IsLocal ? transform.set_localPosition(Position) : transform.set_position(Position);
  if (TweenRotation) IsLocal ? transform.set_localEulerAngles(Rotation) : transform.set_eulerAngles(Rotation);
  // IsLocal has no say here: the scale is relative to the parent in either case.
  if (TweenScale) transform.set_localScale(Scale);
}

}  // namespace dance
