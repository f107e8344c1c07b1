// A folder that lives as long as the test.
#pragma once
#include <stdlib.h>

#include <filesystem>
#include <stdexcept>
#include <string>

namespace dance {

// Makes a folder with a unique name when it is constructed and removes it with all its content
// when it is destroyed. mkdtemp writes the final name over the X's in `path`. Copying is
// forbidden, since two owners would remove the same folder.
struct TempFolder {
  std::string path;
  explicit TempFolder(const std::filesystem::path& under = std::filesystem::temp_directory_path()) : path(under / "dance-XXXXXX") {
    if (!::mkdtemp(path.data())) throw std::runtime_error("no folder under " + under.string());
  }
  TempFolder(const TempFolder&) = delete;
  ~TempFolder() { std::filesystem::remove_all(path); }
  std::string operator/(const std::string& name) const { return path + "/" + name; }
};

}  // namespace dance
