// What scripts do with animators. Each form of an operation has a name of its own, and does nothing without an animator.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct AnimatorHelper {
  CLASS(AnimatorHelper, void)
};

}  // namespace dance
