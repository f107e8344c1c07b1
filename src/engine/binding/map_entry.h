// Looks into a dictionary without asking twice.
#pragma once
#include "engine/binding/map.h"

namespace dance {

/// Null when there is no such key.
inline const Any* entryOf(const Map& map, const Any& key) {
  const auto it = map.items.find(Map::keyOf(key));
  return it == map.items.end() ? nullptr : &it->second;
}

}  // namespace dance
