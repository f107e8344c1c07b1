// Sounds and music. What is played, the scripts decide: their sound tools do the work.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct SoundTools {
  CLASS(SoundTools, void)
 public:
  static void StopSound(int ID);
  static void StopSound(std::string szName);
};

}  // namespace dance
