// Stored preferences: texts and numbers by key, kept from run to run in one file under the persistent path.
#pragma once
#include <string_view>

#include "engine/binding/class_table.h"

namespace dance {

/// For the scripts: texts by key.
struct Preferences {
  PLAIN_CLASS(Preferences, void)
 public:
  static std::string Get(std::string key, std::string otherwise);
  static void Set(std::string key, std::string value);
};

namespace preferences {

std::string text(std::string_view key, std::string_view otherwise = {});
int integer(std::string_view key, int otherwise = 0);
float number(std::string_view key, float otherwise = 0);
bool has(std::string_view key);

void set(std::string_view key, std::string_view value);
void set(std::string_view key, int value);
void set(std::string_view key, float value);
void remove(std::string_view key);

/// Writes the file if something has changed, on another thread; the program calls this at the end of each frame. After a
/// failure it waits a second before it tries again. The `last` call tries at once, and returns when the file is written.
void save(bool last = false);
/// Forgets what was read, so that another persistent path takes effect.
void reload();

}  // namespace preferences

}  // namespace dance
