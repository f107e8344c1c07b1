// Tells scripts which kind of build they run in, one query per build symbol.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class PlatformDependent : public Object {
  CLASS(PlatformDependent, Object)
 public:
  PlatformDependent() { HOTFIX_NEW(); }
#define SWITCH(name, value) \
  static bool name() { HOTFIX_STATIC(name); return value; }
#include "luahost/facades/build_symbols.inc"
#undef SWITCH
};

}  // namespace dance
