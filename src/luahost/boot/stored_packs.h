// Unpacking of what the device has. Workers read, check and decode ahead; the modules reach the store in the packs' order.
#pragma once
#include "luahost/boot/pack_files.h"
#include "luahost/boot/update_screen.h"

namespace dance {

/// Without an update every stored pack is taken as it is.
Shared<Routine> unpackAll(LuaCodeLoader& loader, UpdateScreen screen);

/// One that the server has as well. Its modules wait here, since the server's list may change while others
/// are fetched.
struct CurrentPack {
  PackFile file;
  std::uint32_t checksum;
  CodePack content;  // nothing for a schema
};
/// Reads these, and names the others.
Shared<Routine> readCurrent(LuaCodeLoader& loader, UpdateScreen screen, std::vector<CurrentPack>& current,
                            PackFiles& outdated);
void storeAll(LuaCodeLoader& loader, std::vector<CurrentPack> current);

}  // namespace dance
