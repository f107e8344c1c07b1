// Fetches packs from the update server, all at once, and each until a good one has come.
#pragma once
#include "luahost/boot/stored_packs.h"

namespace dance {

/// Then stores them, and hands out the modules of the current packs and of these. Current ones that turn out
/// to be outdated, because the server got newer packs meanwhile, are fetched as well.
Shared<Routine> downloadPacks(LuaCodeLoader& loader, std::vector<CurrentPack> current,
                              const PackFiles& outdated, UpdateScreen screen);

}  // namespace dance
