// Makers name their files as on their own machines, "d:/Charts/a.txt". Without such drives these lie in the data folder.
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
