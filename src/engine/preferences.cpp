#include "engine/preferences.h"

#include <charconv>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <future>
#include <map>
#include <set>
#include <system_error>
#include <thread>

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
using Keys = std::set<std::string, std::less<>>;
/// Keys that were set or removed since the last save(), even to the same value. If another client has written the file
/// meanwhile, this client's values win for these keys, so that values that were set together stay together.
Keys given;
bool loaded = false, changed = false;
using Clock = std::chrono::steady_clock;
Clock::time_point nextTry;  // when save() tries again after a failure

/// The file is written on another thread, since a device can take longer than a frame to store it.
Keys written;  // the keys that were given for this file
std::future<void> writing;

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

void write(Values latest) {
  makeFolderFor(file());
  PartFile whole;
  for (int tries = 100;; --tries) try {
      whole.open(file(), true);  // private: scripts keep the player's login here
      break;
    } catch (const std::system_error& failure) {
      if (failure.code() != std::errc::device_or_resource_busy || !tries) throw;
      std::this_thread::sleep_for(std::chrono::milliseconds(20));  // another client is writing the file
    }
  for (auto& [key, value] : stored())  // another client may have changed some meanwhile
    if (!written.contains(key)) latest[key] = value;
  std::string text;
  for (auto& [key, value] : latest) text += escape(key) + '=' + escape(value) + '\n';
  whole.write(text);
  whole.store();
}
void endWriting() {
  try {
    if (writing.valid()) writing.get();
  } catch (const std::exception& failure) {
    given.merge(written);
    changed = true;
    nextTry = Clock::now() + std::chrono::seconds(1);
    engine_log::error("the preferences can not be stored: " + std::string(failure.what()));
  }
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
  const auto [kept, isNew] = all().try_emplace(std::string(key));
  changed |= isNew || kept->second != value;
  given.emplace(key);
  kept->second = value;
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
  if (!last && writing.valid() && writing.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) return;
  endWriting();
  if (!changed) return given.clear();
  if (!last && Clock::now() < nextTry) return;
  changed = false;
  written = std::exchange(given, {});
  writing = std::async(write, all());  // if no thread can be started, the file is written by endWriting()
  if (last) endWriting();
}

void reload() {
  writing = {};  // waits for it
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
