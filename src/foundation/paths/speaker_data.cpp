#include "foundation/paths/speaker_data.h"

namespace dance {

std::vector<std::string> splitKey(std::string_view key) {
  std::vector<std::string> fields;
  for (std::size_t end; (end = key.find('_')) != key.npos; key.remove_prefix(end + 1)) fields.emplace_back(key.substr(0, end));
  fields.emplace_back(key);
  return fields;
}

std::vector<std::string> SpeakerData::SplitNameKey(std::string szName) {
  HOTFIX_STATIC(SplitNameKey, szName);
  return splitKey(szName);
}

std::string SpeakerData::ParseSoundNameKey(std::string szSoundName, SOUND_NAME_KEY Key) {
  HOTFIX_STATIC(ParseSoundNameKey, szSoundName, Key);
  const auto fields = SplitNameKey(szSoundName);
  return std::size_t(Key) < fields.size() ? fields[std::size_t(Key)] : szSoundName;
}

MEMBERS(SpeakerData) { return {HOST_CONSTRUCTOR, METHOD(SplitNameKey), METHOD(ParseSoundNameKey)}; }

}  // namespace dance
