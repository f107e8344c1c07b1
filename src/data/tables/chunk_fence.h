// Data tables come with scripts of their own, which nobody has signed.
#pragma once
#include "engine/binding/table_ref.h"

namespace dance {

/// Returns the globals for such a script. It can read the game's globals, except those that give access to files, code or the
/// host's classes, and what it sets stays its own. This is a fence, not a wall: the script can still change objects that it
/// reads from the game.
LuaTableRef fencedGlobals();

}  // namespace dance
