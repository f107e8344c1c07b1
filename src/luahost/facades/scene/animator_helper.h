// What scripts do with animators. Each form of an operation has a name of its own; without an animator none does anything.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct AnimatorHelper {
  CLASS(AnimatorHelper, void)
};

}  // namespace dance
