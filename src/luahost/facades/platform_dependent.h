// Tells scripts which kind of build they run in, one query per build symbol.
#pragma once
#include "engine/system_facts.h"

namespace dance {

class PlatformDependent : public Object {
  CLASS(PlatformDependent, Object)
 public:
  PlatformDependent() { HOTFIX_NEW(); }
#define SWITCH(name, value) \
  static bool name() { HOTFIX_STATIC(name); return value; }
#include "luahost/facades/build_symbols.inc"
#undef SWITCH

 private:
  static bool runsAs(auto... platforms) { return ((systemFacts.platform == platforms) || ...); }
};

}  // namespace dance
