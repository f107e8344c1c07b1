// Merges small files into a pack, and splits it again. A pack has the length of its index, the index, and the contents.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct HostDisposeFile {
  CLASS(HostDisposeFile, void)
 public:
  /// How many bytes of files one pack can hold.
  static constexpr std::size_t most = 1 << 20;

  static void CreatZipFile(std::vector<std::string> filesPath, std::string zipFilePath);
  /// Unpacks the files into the folder in which the pack is. Stops at the first damaged one, and returns false.
  static bool UnZipFile(std::string fileFullPath);
};

}  // namespace dance
