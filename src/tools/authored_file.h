// Makers write paths as they are on their own machines, such as "d:/Charts/a.txt". Here a drive stands for the data folder.
#pragma once
#include <algorithm>

#include "engine/system_facts.h"

namespace dance {

inline std::string authoredFile(std::string path) {
  std::ranges::replace(path, '\\', '/');
  const bool onDrive = path.size() > 2 && path[1] == ':' && path[2] == '/';
  return onDrive ? systemFacts.persistentPath + path.substr(2) : path;
}

}  // namespace dance
