// Several small files merged into one pack, and apart again: the length of the index, the index, then the contents.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct HostDisposeFile {
  CLASS(HostDisposeFile, void)
 public:
  /// What one pack can hold.
  static constexpr std::size_t most = 1 << 20;

  static void CreatZipFile(std::vector<std::string> filesPath, std::string zipFilePath);
  /// Writes the files beside the pack. False at the first one that is damaged.
  static bool UnZipFile(std::string fileFullPath);
};

}  // namespace dance
