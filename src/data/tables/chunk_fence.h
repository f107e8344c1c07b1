// Data tables bring scripts of their own, which nobody signed.
#pragma once
#include "engine/binding/table_ref.h"

namespace dance {

/// Globals for such a script: it reads those of the game, but for what reaches files, code or the host's classes, and
/// what it writes stays its own. A fence, not a wall: objects of the game that it can read it can also change.
LuaTableRef fencedGlobals();

}  // namespace dance
