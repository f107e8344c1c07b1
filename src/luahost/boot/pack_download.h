// Fetches packs from the update server, all at once, and each until a good one has come.
#pragma once
#include "luahost/boot/pack_files.h"
#include "luahost/boot/update_screen.h"

namespace dance {

/// Then stores them, and unpacks their modules.
Shared<Routine> downloadPacks(LuaCodeLoader& loader, const PackFiles& files, UpdateScreen screen);

}  // namespace dance
