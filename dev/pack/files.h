// Reading the game's sources and writing what becomes of them.
#pragma once
#include <stdexcept>

#include "formats.h"

namespace pack {

/// Does a piece of work. What goes wrong in it is thrown with its place in front: a file, a row.
template <class Work>
auto within(const std::string& place, const Work& work) {
  try {
    return work();
  } catch (const std::exception& failure) {
    throw std::runtime_error(place + failure.what());
  }
}

Bytes read(const std::filesystem::path& file);

/// All files of a folder and its subfolders whose names end so, by relative name. None when there is no such folder.
Files readTree(const std::filesystem::path& folder, const std::string& ending = {});

/// Leaves a file alone that is already right; whoever reads it meanwhile sees the old or the new one.
void write(const std::filesystem::path& file, const Bytes& content);

}  // namespace pack
