// A voice message as chat knows it: its key, its length, and whose voice it is. The key is made of date, time, account, kind,
// upload server and length, with "_" between them: 20240105_213004_100200300_1_3_4.50
#pragma once
#include "engine/binding/class_table.h"
#include "foundation/switches/common_defines.h"

namespace dance {

ENUM(ESpeakerType, Self, Other, OtherNoInv);

class SpeakerData : public Object {
  CLASS(SpeakerData, Object)
 public:
  NESTED_ENUM(SpeakerData, SOUND_NAME_KEY, DATE, TIME, ACCOUNTID_KEY, TYPE, SERVERID, LENGTH, COUNT_MAX)
  using Fields = Shared<List<std::string>>;
  static constexpr int MAX_NAME_KEY = 20;
  inline static const auto SOUND_FILE_INFO_SPLITTER = make<List<char16_t>>(std::vector<char16_t>{u'_'});

  SpeakerData(std::string SndData, ESpeakerType type);

  std::string get_SoundNameKey() {
    HOTFIX(get_SoundNameKey);
    return m_szSoundName;
  }
  /// Also sets the length, if the key has one.
  void set_SoundNameKey(std::string key);
  float get_TimeLen() {
    HOTFIX(get_TimeLen);
    return timeLen;
  }
  void set_TimeLen(float seconds) {
    HOTFIX(set_TimeLen, seconds);
    timeLen = seconds;
  }
  ESpeakerType get_SpeakerType() {
    HOTFIX(get_SpeakerType);
    return speakerType;
  }
  void set_SpeakerType(ESpeakerType type) {
    HOTFIX(set_SpeakerType, type);
    speakerType = type;
  }

  /// An empty key has one field, which is empty. Callers share the list and must not change it.
  static Fields SplitNameKey(std::string szName);
  /// Returns one field, or the whole key when it has no such field.
  static std::string ParseSoundNameKey(std::string szSoundName, SOUND_NAME_KEY Key);
  static CommonHeader::EVOICE_TYPE GetSoundTypeFromName(std::string szSoundName);
  static std::string ReplaceSoundNameKey(std::string szSoundName, std::string szReplace, SOUND_NAME_KEY Key);
  /// Empty for a key that could lead out of the voice folder, as keys come from other players.
  static std::string MakeAudioFileName(std::string soundNameKey);

  bool Equals(Any other);
  int GetHashCode();

 private:
  std::string m_szSoundName;
  float timeLen = 0;
  ESpeakerType speakerType = ESpeakerType::Self;
};

/// Splits a text at each "_".
std::vector<std::string> splitKey(std::string_view key);

}  // namespace dance
