#include "engine/preferences.h"

#include <charconv>
#include <filesystem>
#include <fstream>
#include <map>

#include "engine/log.h"
#include "engine/part_file.h"
#include "engine/read_number.h"
#include "engine/system_facts.h"

namespace dance {

namespace preferences {

namespace {

// One "key = value" a line; line breaks and backslashes are escaped.
std::map<std::string, std::string, std::less<>> values;
bool loaded = false, changed = false;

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

auto& all() {
  if (!std::exchange(loaded, true)) {
    std::ifstream in(file());
    for (std::string line; std::getline(in, line);)
      if (const auto at = line.find('='); at != line.npos) values[unescape(line.substr(0, at))] = unescape(line.substr(at + 1));
  }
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
  auto& stored = all()[std::string(key)];
  changed |= stored != value || value.empty();
  stored = value;
}
void set(std::string_view key, int value) { set(key, std::string_view(std::to_string(value))); }
void set(std::string_view key, float value) {
  char digits[32];
  set(key, std::string_view(digits, std::to_chars(digits, std::end(digits), value).ptr));
}
void remove(std::string_view key) {
  if (const auto it = all().find(key); it != all().end()) values.erase(it), changed = true;
}

void save() {
  if (!std::exchange(changed, false)) return;
  std::string text;
  for (auto& [key, value] : values) text += escape(key) + '=' + escape(value) + '\n';
  try {
    makeFolderFor(file());
    PartFile whole;
    whole.open(file(), true);  // scripts keep the player's login here
    whole.write(text);
    whole.keep();
  } catch (const std::exception& failure) {
    engine_log::error("the preferences can not be stored: " + std::string(failure.what()));
  }
}

void reload() {
  values.clear();
  loaded = changed = false;
}

}  // namespace preferences

std::string Preferences::Get(std::string key, std::string otherwise) { return preferences::text(key, otherwise); }
void Preferences::Set(std::string key, std::string value) { preferences::set(key, std::string_view(value)); }

MEMBERS(Preferences) { return {METHOD(Get, std::string()), METHOD(Set)}; }

}  // namespace dance
