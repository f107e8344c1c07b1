// Fetches packs from the update server, all at the same time, and repeats each request until a good pack has come.
#pragma once
#include "luahost/boot/stored_packs.h"

namespace dance {

/// Fetches and stores the outdated packs, and hands their modules and those of the current packs to the loader. Current packs
/// that turn out to be outdated, because the server got newer ones meanwhile, are fetched as well.
Shared<Routine> downloadPacks(LuaCodeLoader& loader, std::vector<CurrentPack> current,
                              const PackFiles& outdated, UpdateScreen screen);

}  // namespace dance
