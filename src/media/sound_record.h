// Voice messages of players.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class SoundRecord {
  CLASS(SoundRecord, void)
 public:
  /// Once more than 20 voices are kept, the 10 that were not heard for longest go.
  static void CheckMaxSaveFile();
};

}  // namespace dance
