// The key that names a voice message: date, time, account, kind, upload server and length, with "_" between them.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class SpeakerData {
  CLASS(SpeakerData, void)
 public:
  NESTED_ENUM(SpeakerData, SOUND_NAME_KEY, DATE, TIME, ACCOUNTID_KEY, TYPE, SERVERID, LENGTH, COUNT_MAX)
  /// An empty key has one field, which is empty.
  static std::vector<std::string> SplitNameKey(std::string szName);
  /// One field; the whole key when it has no such field.
  static std::string ParseSoundNameKey(std::string szSoundName, SOUND_NAME_KEY Key);
};

/// The parts of a text between "_".
std::vector<std::string> splitKey(std::string_view key);

}  // namespace dance
