// A folder that lives as long as the test.
#pragma once
#include <stdlib.h>

#include <filesystem>
#include <string>

namespace dance {

struct TempFolder {
  std::string path = [] {
    std::string name = std::filesystem::temp_directory_path() / "dance-XXXXXX";
    return std::string(::mkdtemp(name.data()));
  }();
  TempFolder() = default;
  TempFolder(const TempFolder&) = delete;
  ~TempFolder() { std::filesystem::remove_all(path); }
  std::string operator/(const std::string& name) const { return path + "/" + name; }
};

}  // namespace dance
