// The engine facade's part for encodings, texts, typed arrays and the clock.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class EngineTexts {
  CLASS(EngineTexts, void)
};

}  // namespace dance
