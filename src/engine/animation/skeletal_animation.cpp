/*
 * Lists durations and materials as the members of SkeletalAnimation.
 */
#include "engine/animation/skeletal_animation.h"

namespace dance {

MEMBERS(SkeletalAnimation) { return {FIELD(durations), FIELD(materials)}; }

}  // namespace dance
