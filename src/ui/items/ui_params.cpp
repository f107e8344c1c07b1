/*
 * Draws the random index used by the header's GetRandom methods, and registers the getters of
 * every list for scripts.
 */
#include "ui/items/ui_params.h"

#include <random>

namespace dance {

int UIParams::chosen(std::size_t count) {
  static std::minstd_rand chance{std::random_device()()};
  // The range includes both ends: three entries give 0, 1 or 2.
  return count ? std::uniform_int_distribution<int>(0, int(count) - 1)(chance) : -1;
}

MEMBERS(UIParams) {
#define LIST(all, one, type, list, none) FIELD(list), METHOD(Get##all), METHOD(GetRandom##one), METHOD(Get##all##Length),
  return {PARAM_LISTS(LIST) HIDDEN(Awake), HIDDEN(OnDestroy), HOST_CONSTRUCTOR};
#undef LIST
}

}  // namespace dance
