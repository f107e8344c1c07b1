/*
 * Holds the script modules of the run in a map by name and answers the script host's requests from
 * it. DecodeLuaAsset and store fill the map from unpacked packs, which has to happen before
 * scripts ask for modules. serveModules makes CustomLoader the host's source; this one tries a
 * waiting data chunk first, then either the map, through GetLuaCode, or single files, depending on
 * the platform. A second map has the checksums of the server's list, filled by ReadLuaVersionFile
 * and read by GetLuaAssetServerCRC.
 */
#include "luahost/boot/lua_code_loader.h"

#include "engine/system_facts.h"
#include "foundation/bytes/byte_reader.h"
#include "foundation/bytes/file_io.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/asset_path.h"
#include "foundation/state/global_value.h"
#include "foundation/switches/common_defines.h"
#include "foundation/text/replace.h"
#include "luahost/lua_mgr.h"

namespace dance {

LuaCodeLoader* LuaCodeLoader::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  static const auto instance = make<LuaCodeLoader>();
  return instance;
}

std::string LuaCodeLoader::GetLuaAssetName(int iAssetIndex) {
  HOTFIX_STATIC(GetLuaAssetName, iAssetIndex);
  // Index 7 gives "resource7_txtpkg", made once and then kept. at() throws for an index outside 0
  // to 99; a negative one becomes a huge std::size_t and throws too.
  std::string& name = LuaAssetNames.at(std::size_t(iAssetIndex));
  if (name.empty()) name = "resource" + std::to_string(iAssetIndex) + "_txtpkg";
  return name;
}

bool LuaCodeLoader::IsLuaResource(std::string fileName) {
  HOTFIX_STATIC(IsLuaResource, fileName);
  // Whatever is not a pack name in LUA_DEF_FILES counts as code, even a name that no pack has.
  return std::none_of(LUA_DEF_FILES.begin(), LUA_DEF_FILES.end(), [&](auto& row) { return row[1] == fileName; });
}

// ---- the server's checksums

bool LuaCodeLoader::ReadLuaVersionFile(Bytes bData) {
  HOTFIX(ReadLuaVersionFile, bData);
  const auto list = readChecksums(asText(bData));
  // Cleared first, so that a file missing from the new list gives 0 and not its old checksum. The
  // new entries stay in place even when the result is false.
  m_dicCodeFilesCRC->Clear();
  for (auto& [name, crc] : list.files) m_dicCodeFilesCRC->items[name] = std::int64_t(crc);
  // A full list has 100 code packs and 3 schemas, so 103 names. The count is compared, not the
  // names themselves.
  return !list.doubled && list.files.size() == std::size_t(LUA_CODE_ASSET_COUNT) + LUA_DEF_FILES.size();
}

std::uint32_t LuaCodeLoader::GetLuaAssetServerCRC(std::string fileName) {
  HOTFIX(GetLuaAssetServerCRC, fileName);
  return m_dicCodeFilesCRC->find(fileName).as<std::uint32_t>();
}

// ---- the store

void LuaCodeLoader::DecodeLuaAsset(Bytes bEncodeBytes, std::string fileName) {
  HOTFIX(DecodeLuaAsset, bEncodeBytes, fileName);
  if (bEncodeBytes.empty()) {
    ClientLog::Instance->Log("==> Decode Lua Asset : " + fileName);
    return ClientLog::Instance->Log("==> Decode Lua Asset Data Error: " + fileName);
  }
  store(readCodePack(std::move(bEncodeBytes)), fileName);
}

void LuaCodeLoader::store(CodePack pack, const std::string& fileName) {
  ClientLog::Instance->Log("==> Decode Lua Asset : " + fileName);
  // try_emplace leaves an existing module alone, so the order in which packs are stored decides
  // between doubles. Modules of a damaged pack are entered as well, before the damage is logged.
  for (auto& [name, body] : pack.modules) m_dicAllLuaFiles->items.try_emplace(std::move(name), std::move(body));
  if (!pack.damage.empty()) ClientLog::Instance->LogError("==> Decode Lua Asset Data Error: " + fileName + ": " + pack.damage);
}

int LuaCodeLoader::ReadInt32(const Bytes& pBuf, int iBufLen, Ref<int> iBufPos) {
  HOTFIX(ReadInt32, pBuf, iBufLen, iBufPos);
  // The smaller of the two lengths counts, in 64 bits so that `at + 4` can't overflow. With
  // iBufLen 10, 8 bytes and position 4, the number is read and the position becomes 8; the next
  // call returns 0 and leaves it at 8. Only the unmoved position tells this from a stored 0.
  const std::int64_t end = std::min<std::int64_t>(iBufLen, std::int64_t(pBuf.size())), at = iBufPos.value;
  if (at < 0 || at + 4 > end) return 0;
  iBufPos.value += 4;
  return ByteReader(std::span(pBuf).subspan(std::size_t(at))).number<std::int32_t>();
}

// ---- the scripts' requests

void LuaCodeLoader::serveModules() {
  LuaMgr::CustomLoaderHandle = [](std::string& path) { return GetInstance()->CustomLoader(path); };
}

std::optional<Bytes> LuaCodeLoader::CustomLoader(Ref<std::string> filepath) {
  HOTFIX(CustomLoader, filepath);
  std::string& path = filepath.value;
  // The chunk goes before everything else and is used up by this call. The ending is added to the
  // host's own string, so "a/b" shows up in errors as "a/b_luadata".
  if (auto chunk = GetCurLuaDataFile()) {
    path += dataEnding;
    return chunk;
  }
  if (systemFacts.onPhone() || GlobalValue::IsArtEditorRunGame()) return GetLuaCode(path);
  // Desktops have the modules as single files.
  const std::string file = systemFacts.platform == RunningPlatform::Windows ? systemFacts.streamingAssetsPath + "/" + path
                           : path.find("Packages") != path.npos || path.find("PackageCache") != path.npos
                               ? path
                               : systemFacts.dataPath + "/Scripts/" + path;
  return isFile(file) ? FileIO::get_Instance()->ReadFromFile(file) : std::nullopt;
}

std::optional<Bytes> LuaCodeLoader::GetLuaCode(std::string szLuaName) {
  HOTFIX(GetLuaCode, szLuaName);
  // Looked up before the slashes are replaced, because the single file lies under the path as it
  // was requested.
  if (std::string path; isLuaDebug(szLuaName, path)) return FileIO::get_Instance()->ReadFromFile(path);

  constexpr std::string_view ending = ".lua";
  std::string name = szLuaName;
  std::replace(name.begin(), name.end(), '/', '.');
  // In older packs the names lack every ".lua", not only the one at their end.
  const std::string oldName = replaced(std::string_view(name), ending, "");
  // Only the ending goes here, while oldName has lost each ".lua", including one that came from a
  // slash: "ui/luaview.lua" gives "ui.luaview" as the name and "uiview" as the old name. The newer
  // form is tried first.
  if (name.ends_with(ending)) name.resize(name.size() - ending.size());
  for (auto& each : {name, oldName}) {
    const auto found = m_dicAllLuaFiles->items.find(each);
    if (found == m_dicAllLuaFiles->items.end()) continue;
    auto module = found->second.as<Bytes>();
    // The body has to be taken out before this line, which ends the entry. A second request for
    // the same module finds nothing, unless a pack with it is stored again.
    m_dicAllLuaFiles->items.erase(found);
    return module;
  }
  return std::nullopt;
}

void LuaCodeLoader::SetCurLuaDataFile(std::optional<Bytes> bData) {
  HOTFIX_STATIC(SetCurLuaDataFile, bData);
  // A chunk that is still waiting is replaced, and an empty optional withdraws it.
  m_CurDataLua = std::move(bData);
}
std::optional<Bytes> LuaCodeLoader::GetCurLuaDataFile() {
  HOTFIX_STATIC(GetCurLuaDataFile);
  // The exchange empties the slot while reading it, so that one chunk can't answer two requests.
  return std::exchange(m_CurDataLua, std::nullopt);
}

bool LuaCodeLoader::isLuaDebug(std::string szLuaName, Out<std::string> luaPath) {
  HOTFIX_STATIC(isLuaDebug, szLuaName, luaPath);
  // In other editions this returns before luaPath is set. Past this line luaPath is filled in even
  // when no such file exists and the result is false.
  if (!CommonDefines::IsDevVersion() && !ExDefines::IsOurTestVersion()) return false;
  luaPath.value = AssetPath::GetInstance()->GetAssetDownloadSaveDirectoryRoot() + szLuaName;
  return isFile(luaPath.value);
}
bool LuaCodeLoader::isLuaDebug(std::string szLuaName) {
  std::string path;
  return isLuaDebug(std::move(szLuaName), path);
}

MEMBERS(LuaCodeLoader) {
  return {METHOD(GetInstance), METHOD(LoadLuaAsset), METHOD(ExtractLuaFromInstall), METHOD(DownloadVersionFile),
          METHOD(DownloadLuaVersionFile), METHOD(ReadLuaVersionFile), METHOD(GetLuaAssetServerCRC), METHOD(GetLuaAssetName),
          METHOD(IsLuaResource), METHOD(CreateLuaAssetPath), METHOD(PraseLuaCodeMsg), METHOD(PraseLuaCodeError),
          METHOD(GetVersionsFileData), METHOD(DecodeLuaAsset), METHOD(ReadInt32), METHOD(CustomLoader), METHOD(GetLuaCode),
          METHOD(SetCurLuaDataFile), METHOD(GetCurLuaDataFile), OVERLOAD(isLuaDebug, std::string, Out<std::string>),
          FIELD(LUA_CODE_ASSET_COUNT), FIELD(LUA_CODE_ENCODE_STEP), FIELD(LUA_DATA_ENCODE_STEP), FIELD(LUA_DEF_FILES),
          FIELD(RUNTIME_PATH_NAME), FIELD(m_dicAllLuaFiles), FIELD(m_dicCodeFilesCRC), HIDDEN_FIELD(LuaAssetNames),
          HIDDEN_FIELD(m_szVersionsFileData), HIDDEN_FIELD(m_CurDataLua), CONSTRUCTOR()};
}

}  // namespace dance
