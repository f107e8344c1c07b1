// The engine facade's part for numbers, vectors and bytes, where the scripts' own numbers would behave differently.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class EngineNumbers {
  CLASS(EngineNumbers, void)
};

}  // namespace dance
