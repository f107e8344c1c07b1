// A settings file of desktop runs.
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

  /// Fails for a file that can not be read, or has a key twice. Without a path there is nothing in it.
  explicit ConfigIni(std::string path);
  bool IsIniPath();
  std::string ReadIniContent(std::string section, std::string key);
  void WriteIniContent(std::string section, std::string key, Text value);

  /// Not 0 once it is written. Without a value the entry goes.
  static std::int64_t WritePrivateProfileString(std::string section, std::string key, Text value,
                                                std::string path);
  /// Answers how much it put into the builder: `deval` where there is no such entry, and never more than
  /// `size` leaves room for.
  static int GetPrivateProfileString(std::string section, std::string key, std::string deval,
                                     StringBuilder* stringBuilder, int size, std::string path);
  /// A failure, since this system has no such boxes.
  static int MessageBox(std::int64_t handle, std::string message, std::string title, int type);
};

}  // namespace dance
