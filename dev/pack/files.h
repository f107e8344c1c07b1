// Reads the game's source files, and writes the packed ones.
#pragma once
#include <stdexcept>

#include "formats.h"

namespace pack {

/// Calls `work`. If it throws, the message gets `place` in front: the name of a file, or the number of a row.
template <class Work>
auto within(const std::string& place, const Work& work) {
  try {
    return work();
  } catch (const std::exception& failure) {
    throw std::runtime_error(place + failure.what());
  }
}

Bytes read(const std::filesystem::path& file);

/// Reads the files in a folder and its subfolders whose names end with `ending`, by relative path. The folder may be missing.
Files readTree(const std::filesystem::path& folder, const std::string& ending = {});

/// Writes the file, unless it has this content already. Whoever reads it meanwhile gets the whole old or the whole new content.
/// With `waitsForDisk`, so does whoever reads it after a power cut.
void write(const std::filesystem::path& file, const Bytes& content, bool waitsForDisk = false);

}  // namespace pack
