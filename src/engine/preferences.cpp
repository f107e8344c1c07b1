#include "engine/preferences.h"

#include <charconv>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "engine/log.h"
#include "engine/part_file.h"
#include "engine/read_number.h"
#include "engine/system_facts.h"

namespace dance {

namespace preferences {

namespace {

// One "key=value" per line; line breaks, backslashes and equals signs are escaped.
using Values = std::map<std::string, std::string, std::less<>>;
Values values;
/// Keys that were set or removed since the last save(), even to the same value. If another client has written the file
/// meanwhile, this client's values win for these keys, so that values that were set together stay together.
std::set<std::string, std::less<>> given;
bool loaded = false, changed = false;
using Clock = std::chrono::steady_clock;
Clock::time_point nextTry;  // when save() tries again after a failure

std::string file() { return systemFacts.persistentPath + "/preferences.txt"; }

std::string escape(std::string_view text) {
  std::string out;
  for (const char c : text) out += c == '\n' ? "\\n" : c == '\\' ? "\\\\" : c == '=' ? "\\e" : std::string(1, c);
  return out;
}
std::string unescape(std::string_view text) {
  std::string out;
  for (std::size_t i = 0; i < text.size(); ++i)
    if (text[i] == '\\' && i + 1 < text.size())
      ++i, out += text[i] == 'n' ? '\n' : text[i] == 'e' ? '=' : text[i];
    else
      out += text[i];
  return out;
}

Values stored() {
  Values found;
  std::ifstream in(file());
  for (std::string line; std::getline(in, line);)
    if (const auto at = line.find('='); at != line.npos) found[unescape(line.substr(0, at))] = unescape(line.substr(at + 1));
  return found;
}
auto& all() {
  if (!std::exchange(loaded, true)) values = stored();
  return values;
}

template <class T>
T read(std::string_view key, T otherwise) {
  const auto it = all().find(key);
  return it == all().end() ? otherwise : readNumber<T>(it->second).value_or(otherwise);
}

}  // namespace

bool has(std::string_view key) { return all().contains(key); }
std::string text(std::string_view key, std::string_view otherwise) {
  const auto it = all().find(key);
  return it == all().end() ? std::string(otherwise) : it->second;
}
int integer(std::string_view key, int otherwise) { return read(key, otherwise); }
float number(std::string_view key, float otherwise) { return read(key, otherwise); }

void set(std::string_view key, std::string_view value) {
  auto& kept = all()[std::string(key)];
  changed |= kept != value || value.empty();
  given.emplace(key);
  kept = value;
}
void set(std::string_view key, int value) { set(key, std::string_view(std::to_string(value))); }
void set(std::string_view key, float value) {
  char digits[32];
  set(key, std::string_view(digits, std::to_chars(digits, std::end(digits), value).ptr));
}
void remove(std::string_view key) {
  if (const auto it = all().find(key); it != all().end()) values.erase(it), given.emplace(key), changed = true;
}

void save(bool last) {
  if (!changed) return given.clear();
  if (!last && Clock::now() < nextTry) return;
  try {
    makeFolderFor(file());
    PartFile whole;
    whole.open(file(), true);  // private: scripts keep the player's login here
    Values latest = all();
    for (auto& [key, value] : stored())  // another client may have changed some meanwhile
      if (!given.contains(key)) latest[key] = value;
    std::string text;
    for (auto& [key, value] : latest) text += escape(key) + '=' + escape(value) + '\n';
    whole.write(text);
    whole.keep();
    given.clear();
    changed = false;
  } catch (const std::exception& failure) {
    nextTry = Clock::now() + std::chrono::seconds(1);
    engine_log::error("the preferences can not be stored: " + std::string(failure.what()));
  }
}

void reload() {
  values.clear();
  given.clear();
  loaded = changed = false;
  nextTry = {};
}

}  // namespace preferences

std::string Preferences::Get(std::string key, std::string otherwise) { return preferences::text(key, otherwise); }
void Preferences::Set(std::string key, std::string value) { preferences::set(key, std::string_view(value)); }

MEMBERS(Preferences) { return {METHOD(Get, std::string()), METHOD(Set)}; }

}  // namespace dance
