// Unpacking of what the device has. Workers read, check and decode ahead; the modules reach the store in the packs' order.
#pragma once
#include "luahost/boot/pack_files.h"
#include "luahost/boot/update_screen.h"

namespace dance {

/// Without an update every stored pack is taken as it is.
Shared<Routine> unpackAll(LuaCodeLoader& loader, UpdateScreen screen);
/// Unpacks those that the server has as well, and names the others.
Shared<Routine> unpackCurrent(LuaCodeLoader& loader, UpdateScreen screen, PackFiles& outdated);

}  // namespace dance
