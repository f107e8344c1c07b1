/*
 * Hands out one shared EffectTools, made on the first call and then kept by a static.
 */
#include "stage/effects/effect_tools.h"

namespace dance {

EffectTools* EffectTools::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<EffectTools>();
  return instance;
}

MEMBERS(EffectTools) { return {READONLY(Instance), METHOD(Delete), HOST_CONSTRUCTOR}; }

}  // namespace dance
