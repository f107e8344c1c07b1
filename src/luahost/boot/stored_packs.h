// Unpacks the packs that the device has. Workers read, check and decode ahead; the modules reach the store in the packs' order.
#pragma once
#include "luahost/boot/pack_files.h"
#include "luahost/boot/update_screen.h"

namespace dance {

/// For a start without an update: takes every stored pack as it is.
Shared<Routine> unpackAll(LuaCodeLoader& loader, UpdateScreen screen);

/// A stored pack that is the same on the server. Its modules wait here, since the server's list may change while other packs
/// are fetched.
struct CurrentPack {
  PackFile file;
  std::uint32_t checksum;
  CodePack content;  // empty for a schema
};
/// Reads the current packs, and lists the others as outdated.
Shared<Routine> readCurrent(LuaCodeLoader& loader, UpdateScreen screen, std::vector<CurrentPack>& current,
                            PackFiles& outdated);
void storeAll(LuaCodeLoader& loader, std::vector<CurrentPack> current);

}  // namespace dance
