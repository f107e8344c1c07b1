/*
 * Reads what a sound's name says about it: the name is a row of fields joined by "_", such as
 * type, date, length and server id. SplitNameKey splits names and remembers recent results, and
 * the other functions pick or replace fields through it. A SpeakerData object takes its length
 * from its name, and is compared by name alone.
 */
#include "foundation/paths/speaker_data.h"

#include <cmath>
#include <deque>

#include "foundation/text/parse.h"

namespace dance {

// Gives one field more than there are separators, and keeps empty ones: "a__b" gives "a", "" and
// "b", and an empty key gives one empty field.
std::vector<std::string> splitKey(std::string_view key) {
  std::vector<std::string> fields;
  for (std::size_t end; (end = key.find('_')) != key.npos; key.remove_prefix(end + 1))
    fields.emplace_back(key.substr(0, end));
  fields.emplace_back(key);
  return fields;
}

SpeakerData::SpeakerData(std::string SndData, ESpeakerType type) {
  // Goes through the setter, so that the length is read from the name as well.
  set_SoundNameKey(SndData);
  speakerType = type;
  HOTFIX_NEW(SndData, type);
}

void SpeakerData::set_SoundNameKey(std::string key) {
  HOTFIX(set_SoundNameKey, key);
  m_szSoundName = std::move(key);
  const auto fields = SplitNameKey(m_szSoundName);
  if (fields->get_Count() < int(SOUND_NAME_KEY::COUNT_MAX)) return;
  const float length = parseNumber<float>(fields->items[std::size_t(SOUND_NAME_KEY::LENGTH)]).value_or(0);
  // The name is free text, so the length may be negative, infinite or not a number. Those become
  // 0, while "2.5" stays 2.5.
  timeLen = std::isfinite(length) && length > 0 ? length : 0;
}

SpeakerData::Fields SpeakerData::SplitNameKey(std::string szName) {
  HOTFIX_STATIC(SplitNameKey, szName);
  if (szName.empty()) return make<List<std::string>>(std::vector<std::string>{""});
  // The lists are shared between callers, so changing one would change later answers for that
  // name. The size is tested before adding, so up to MAX_NAME_KEY + 1 names are held. Finding a
  // name again doesn't make it newer.
  static std::deque<std::pair<std::string, Fields>> known;  // oldest first
  for (auto& [name, fields] : known)
    if (name == szName) return fields;
  if (known.size() > MAX_NAME_KEY) known.pop_front();
  return known.emplace_back(szName, make<List<std::string>>(splitKey(szName))).second;
}

std::string SpeakerData::ParseSoundNameKey(std::string szSoundName, SOUND_NAME_KEY Key) {
  HOTFIX_STATIC(ParseSoundNameKey, szSoundName, Key);
  const auto fields = SplitNameKey(szSoundName);
  // A name without the field is returned whole, so a caller can't tell this case from the result
  // alone.
  return std::size_t(Key) < fields->items.size() ? fields->items[std::size_t(Key)] : szSoundName;
}

CommonHeader::EVOICE_TYPE SpeakerData::GetSoundTypeFromName(std::string szSoundName) {
  HOTFIX_STATIC(GetSoundTypeFromName, szSoundName);
  using enum CommonHeader::EVOICE_TYPE;
  // A missing or unreadable type counts as COMMON.
  return parseInteger<int>(ParseSoundNameKey(szSoundName, SOUND_NAME_KEY::TYPE)) == int(KEEP) ? KEEP : COMMON;
}

std::string SpeakerData::ReplaceSoundNameKey(std::string szSoundName, std::string szReplace,
                                             SOUND_NAME_KEY Key) {
  HOTFIX_STATIC(ReplaceSoundNameKey, szSoundName, szReplace, Key);
  const auto fields = SplitNameKey(szSoundName);
  // Only a name with exactly the expected fields is rebuilt; others come back unchanged. The new
  // key is a separate text, because the split list is shared.
  if (fields->get_Count() != int(SOUND_NAME_KEY::COUNT_MAX)) return szSoundName;
  std::string key;
  for (int i = 0; i < fields->get_Count(); ++i)
    (key += i ? "_" : "") += i == int(Key) ? szReplace : fields->items[i];
  return key;
}

std::string SpeakerData::MakeAudioFileName(std::string soundNameKey) {
  HOTFIX_STATIC(MakeAudioFileName, soundNameKey);
  const auto harmless = [](char c) { return isLetter(c) || isDigit(c) || c == '_' || c == '.' || c == '-'; };
  // Only listed characters pass, so "a/b" gives an empty name. ".." is refused anywhere, even in
  // "a..b".
  const bool inFolder =
      std::ranges::all_of(soundNameKey, harmless) && soundNameKey.find("..") == soundNameKey.npos;
  return inFolder ? soundNameKey + ".bytes" : std::string();
}

bool SpeakerData::Equals(Any other) {
  HOTFIX(Equals, other);
  auto* data = other.object<SpeakerData>();
  return data && data->m_szSoundName == m_szSoundName;
}

int SpeakerData::GetHashCode() {
  HOTFIX(GetHashCode);
  // Uses the same text as Equals, so equal objects have equal hashes. A new name changes the hash.
  // std::hash may differ between runs, so the number isn't fit for storing.
  return int(std::hash<std::string>()(m_szSoundName));
}

MEMBERS(SpeakerData) {
  return {PROPERTY(SoundNameKey), PROPERTY(TimeLen), PROPERTY(SpeakerType), METHOD(SplitNameKey), METHOD(ParseSoundNameKey),
          METHOD(GetSoundTypeFromName), METHOD(ReplaceSoundNameKey), METHOD(MakeAudioFileName), METHOD(Equals),
          METHOD(GetHashCode), FIELD(MAX_NAME_KEY), FIELD(SOUND_FILE_INFO_SPLITTER), HIDDEN_FIELD(m_szSoundName),
          HIDDEN_FIELD(timeLen), HIDDEN_FIELD(speakerType), CONSTRUCTOR(std::string, ESpeakerType)};
}

}  // namespace dance
