/*
 * Reads a text of sections and settings into lists and answers lookups from them. Parse fills
 * `sections_` with lower-case names, and GetValue lowers what it is asked for, so the two must use
 * the same conversion. The typed getters go through GetValue and fall back to their default when
 * its text can't be used. SaveIni and data() build their results from the same lists.
 */
#include "foundation/text/ini_reader.h"

#include <unordered_map>
#include <unordered_set>

#include "engine/part_file.h"
#include "foundation/bytes/open_file.h"
#include "foundation/paths/asset_path.h"
#include "foundation/text/culture.h"
#include "foundation/text/parse.h"

namespace dance {

/// The entry of that name, or null.
template <class T>
static T* entry(std::vector<std::pair<std::string, T>>& all, const std::string& name) {
  const auto at = std::ranges::find(all, name, &std::pair<std::string, T>::first);
  return at == all.end() ? nullptr : &at->second;
}

void IniReader::Parse(std::string strInfo) {
  HOTFIX(Parse, strInfo);
  if (strInfo.empty()) return;
  sections_.clear();
  std::unordered_map<std::string, std::size_t> places;  // the sections' places in `sections_`
  std::unordered_set<std::string> keys;  // each with its section in front
  std::string section;
  std::string_view rest = strInfo;
  while (!rest.empty()) {
    const auto line = trimmed(rest.substr(0, rest.find('\n')));
    // In a last line without a break, find gives npos; min then picks size - 1, and adding 1
    // removes the whole rest.
    rest.remove_prefix(std::min(rest.find('\n'), rest.size() - 1) + 1);
    if (line.empty() || line[0] == ';') continue;
    if (line[0] == '[' && line.back() == ']') {
      if (line.size() == 2) continue;
      section = culture::lower(line.substr(1, line.size() - 2));
      // A section that comes again gets no second entry; its settings join the first one.
      if (places.emplace(section, sections_.size()).second) sections_.emplace_back(section, Values());
      continue;
    }
    const auto equals = line.find('=');
    // Settings before the first heading belong to no section and are dropped.
    if (equals == line.npos || equals == 0 || sections_.empty()) continue;
    // Neither part can contain a line break, so two different pairs of section and key can't give
    // the same joined text.
    if (const auto key = culture::lower(line.substr(0, equals)); keys.insert(section + '\n' + key).second)
      sections_[places.at(section)].second.emplace_back(key, line.substr(equals + 1));
  }
}

std::string IniReader::GetValue(std::string strSection, std::string strKey) {
  HOTFIX(GetValue, strSection, strKey);
  auto* const values = entry(sections_, culture::lower(strSection));
  const auto* const value = values ? entry(*values, culture::lower(strKey)) : nullptr;
  // A missing setting and an empty one look the same to callers, so GetString gives its default
  // for both.
  return value ? *value : "";
}
std::string IniReader::GetString(std::string strSection, std::string strKey, std::string strDefault) {
  HOTFIX(GetString, strSection, strKey, strDefault);
  const std::string value = GetValue(strSection, strKey);
  return value.empty() ? strDefault : value;
}
int IniReader::GetInt(std::string strSection, std::string strKey, int nDefaule) {
  HOTFIX(GetInt, strSection, strKey, nDefaule);
  return parseInteger<int>(GetValue(strSection, strKey)).value_or(nDefaule);
}
float IniReader::GetFloat(std::string strSection, std::string strKey, float fDefaule) {
  HOTFIX(GetFloat, strSection, strKey, fDefaule);
  return parseNumber<float>(GetValue(strSection, strKey)).value_or(fDefaule);
}
double IniReader::GetDouble(std::string strSection, std::string strKey, double dDefault) {
  HOTFIX(GetDouble, strSection, strKey, dDefault);
  return parseNumber<double>(GetValue(strSection, strKey)).value_or(dDefault);
}

void IniReader::SaveIni(std::string strPath) {
  HOTFIX(SaveIni, strPath);
  std::string text;
  // Names come out in lower case and comments are gone, since Parse kept neither.
  for (auto& [section, values] : sections_) {
    text += "[" + section + "]\n";
    for (auto& [key, value] : values) text += key + "=" + value + "\n";
    text += "\n";
  }
  const auto file = AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_DOWNCONFIG) + "/defaultini.bytes";
  makeFolderFor(file);
  replaceFile(file, asBytes(text));
}

// The maps are made anew at each call, so changes to them don't reach `sections_`.
Shared<Map> IniReader::data() {
  auto all = make<Map>();
  for (auto& [section, values] : sections_) {
    auto texts = make<Map>();
    for (auto& [key, value] : values) texts->set_Item(key, value);
    all->set_Item(section, texts);
  }
  return all;
}

MEMBERS(IniReader) {
  return {METHOD(Parse), METHOD(GetValue), METHOD(GetString), METHOD(GetInt), METHOD(GetFloat), METHOD(GetDouble),
          METHOD(SaveIni), {.name = "m_dicIniData", .kind = Member::Value, .call = &thunks::call<&Self::data>}, CONSTRUCTOR()};
}

}  // namespace dance
