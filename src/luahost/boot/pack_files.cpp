/*
 * Names the script packs, from resource0_txtpkg to resource99_txtpkg plus the schemas, gives each
 * its path on the device, and reads a stored one back.
 */
#include "luahost/boot/pack_files.h"

#include "foundation/bytes/open_file.h"
#include "foundation/paths/asset_path.h"
#include "luahost/boot/lua_code_loader.h"

namespace dance {

namespace {
PackFile fileOf(const std::string& name) {
  return {name, LuaCodeLoader::IsLuaResource(name),
          AssetPath::GetInstance()->GetAssetDownloadSavePath(name, EAssetType::ASSET_TXTDATA)};
}
}  // namespace

PackFiles codePacks() {
  PackFiles files;
  for (int i = 0; i < LuaCodeLoader::LUA_CODE_ASSET_COUNT; ++i) files.push_back(fileOf(LuaCodeLoader::GetLuaAssetName(i)));
  return files;
}
PackFiles schemaPacks() {
  PackFiles files;
  // The second column is the pack's name; the first is a path in the project.
  for (auto& row : LuaCodeLoader::LUA_DEF_FILES) files.push_back(fileOf(row[1]));
  return files;
}

// A failed read becomes an empty optional, so callers need no exception handling of their own.
std::optional<Bytes> PackFile::stored() const {
  try {
    return readFile(path);
  } catch (const std::exception&) {
    return std::nullopt;
  }
}

}  // namespace dance
