/*
 * Finds baked pictures by number in the list in use; numbers outside it give null.
 */
#include "engine/drawing/lightmaps.h"

namespace dance {

Texture* Lightmaps::find(int number) {
  if (!inUse || number < 0 || std::size_t(number) >= inUse->pictures.size()) return nullptr;
  return inUse->pictures[std::size_t(number)];
}

MEMBERS(Lightmaps) { return {FIELD(pictures)}; }

}  // namespace dance
