/*
 * Two ways to read the stored packs, both through workAhead: one function does the file work for
 * pack i, and a second takes the results. unpackAll stores modules at once, while readCurrent
 * compares checksums and keeps the modules in current until storeAll is called.
 */
#include "luahost/boot/stored_packs.h"

#include "engine/ahead.h"
#include "foundation/bytes/crc_utility.h"
#include "foundation/log/client_log.h"

namespace dance {

Shared<Routine> unpackAll(LuaCodeLoader& loader, UpdateScreen screen) {
  using Found = std::optional<CodePack>;
  const PackFiles files = codePacks();
  const auto read = [&](std::size_t i) -> Found {
    auto bytes = files[i].stored();
    return bytes ? Found(readCodePack(std::move(*bytes))) : std::nullopt;
  };
  co_await workAhead<Found>(files.size(), read, [&](std::size_t i, Found pack) {
    if (pack)
      loader.store(std::move(*pack), files[i].name);
    else
      ClientLog::Instance->LogError("==> Lua Asset not found (No Update) : " + std::to_string(i));
    // Missing packs count too, so the bar reaches 1 at the end: with 4 packs, the second sets 2 /
    // 4 = 0.5.
    screen.advance(double(i + 1) / double(files.size()));
  });
}

// current and outdated are filled while the routine runs, so the caller must keep them until it
// ends.
Shared<Routine> readCurrent(LuaCodeLoader& loader, UpdateScreen screen, std::vector<CurrentPack>& current,
                            PackFiles& outdated) {
  struct Found {
    bool there = false, current = false;
    CodePack pack = {};
  };
  PackFiles files = codePacks();
  for (auto& file : schemaPacks()) files.push_back(std::move(file));
  std::vector<std::uint32_t> checksums;
  // Asked for before the work starts, so that read needs only this vector and not the loader.
  for (auto& file : files) checksums.push_back(loader.GetLuaAssetServerCRC(file.name));

  const auto read = [&](std::size_t i) {
    auto bytes = files[i].stored();
    Found found{.there = bool(bytes), .current = bytes && crc32Of(*bytes) == checksums[i]};
    if (found.current && files[i].isCode) found.pack = readCodePack(std::move(*bytes));
    return found;
  };
  // Schemas and outdated packs leave the bar where it is: the third current code pack sets 3 /
  // LUA_CODE_ASSET_COUNT.
  int unpacked = 0;
  co_await workAhead<Found>(files.size(), read, [&](std::size_t i, Found found) {
    if (found.current) {
      if (files[i].isCode) screen.advance(double(++unpacked) / LuaCodeLoader::LUA_CODE_ASSET_COUNT);
      current.push_back({files[i], checksums[i], std::move(found.pack)});
    } else {
      if (found.there && !checksums[i])
        ClientLog::Instance->LogError("==> Lua Asset Server CRC is 0 : " + files[i].name);
      outdated.push_back(files[i]);
    }
  });
}

void storeAll(LuaCodeLoader& loader, std::vector<CurrentPack> current) {
  for (auto& pack : current)
    if (pack.file.isCode) loader.store(std::move(pack.content), pack.file.name);
}

}  // namespace dance
