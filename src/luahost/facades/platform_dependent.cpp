/*
 * Names a method for each SWITCH row of build_symbols.inc, as the header does.
 */
#include "luahost/facades/platform_dependent.h"

namespace dance {

FACADE(PlatformDependent) {
  return {
#define SWITCH(name, value) METHOD(name),
#include "luahost/facades/build_symbols.inc"
#undef SWITCH
      CONSTRUCTOR()};
}

}  // namespace dance
