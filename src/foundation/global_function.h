// Static utilities for host code and scripts. Each family of them is a static class in a header of its own; for the
// scripts they are one class. A new family is one more base here, and one more name in global_function.cpp.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct GlobalFunction {
  CLASS(GlobalFunction, void)
};

}  // namespace dance
