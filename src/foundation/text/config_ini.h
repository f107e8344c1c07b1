// A settings file for runs on a desktop.
#pragma once
#include "engine/binding/map.h"
#include "foundation/text/string_builder.h"

namespace dance {

class ConfigIni : public Object {
  CLASS(ConfigIni, Object)
 public:
  using Text = std::optional<std::string>;

  std::string path;
  /// The lines of the form key=value, whatever section they stand in.
  Shared<Map> keyVal;

  /// Fails when the file can't be read or has a key twice. An empty path gives no entries.
  explicit ConfigIni(std::string path);
  bool IsIniPath();
  std::string ReadIniContent(std::string section, std::string key);
  void WriteIniContent(std::string section, std::string key, Text value);

  /// Returns 1 when the entry has been written, 0 when that failed. Without a value the entry is removed.
  static std::int64_t WritePrivateProfileString(std::string section, std::string key, Text value,
                                                std::string path);
  /// Puts the entry's value into the builder, or `deval` when there is no such entry, and returns the length. The text is cut
  /// to what `size` and the builder's capacity leave room for.
  static int GetPrivateProfileString(std::string section, std::string key, std::string deval,
                                     StringBuilder* stringBuilder, int size, std::string path);
  /// Always fails, since this system has no message boxes.
  static int MessageBox(std::int64_t handle, std::string message, std::string title, int type);
};

}  // namespace dance
