/*
 * Turns a category and a file name into a path on the device, a URL in the installed package or an
 * address on a server. A device path grows from the platform's root to the category's folder and
 * then the name, which fileIn checks. The root and the folders are worked out when first asked for
 * and then kept in the single instance, so the platform facts and data folders have to be set
 * before that. Server addresses get their first part from ConfigUpdate. saveAsset uses the same
 * paths to write files.
 */
#include "foundation/paths/asset_path.h"

#include <chrono>

#include "engine/part_file.h"
#include "engine/preferences.h"
#include "engine/system_facts.h"
#include "foundation/bytes/file_io.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/config_update.h"
#include "foundation/paths/installed_assets.h"
#include "foundation/state/global_value.h"
#include "foundation/switches/common_defines.h"
#include "foundation/text/format.h"

namespace dance {

namespace {

// Adding a slash at both ends lets one search find ".." as a whole part anywhere: ".." becomes
// "/../" and is refused, while "a..b" becomes "/a..b/" and passes. Subfolders such as "a/b" are
// allowed. A zero character is refused because C file functions would end the path there and lose
// the ending.
std::string fileIn(const std::string& folder, const std::string& name, std::string_view ending) {
  const std::string inside = "/" + name + "/";
  if (name.starts_with('/') || name.find('\0') != name.npos || inside.find("/../") != inside.npos) {
    ClientLog::Instance->LogError("\"" + name + "\" is no name for a file");
    return {};
  }
  return folder + "/" + name + std::string(ending);
}

std::string url(const std::string& path) { return path.empty() ? path : "file://" + path; }

}  // namespace

AssetPath* AssetPath::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  static const auto instance = make<AssetPath>();
  return instance;
}

// The category's number is the index, so the list of names must keep the order of EAssetType.
// ASSET_LUA and ASSET_DATA_MAX have empty names, and ASSET_TYPE_MAX has no entry.
std::string AssetPath::GetAssetTypeName(EAssetType Type) {
  HOTFIX(GetAssetTypeName, Type);
  return m_AssetTypeName->get_Item(int(Type));
}

bool AssetPath::IsUserAssetType(EAssetType Type) {
  HOTFIX(IsUserAssetType, Type);
  return Type == EAssetType::ASSET_USERSOUND || Type == EAssetType::ASSET_USERPIC || Type == EAssetType::ASSET_EXT;
}

// Unlike IsUserAssetType, this leaves out ASSET_EXT.
bool AssetPath::IsSelfSaveFileAssetType(EAssetType Type) {
  HOTFIX(IsSelfSaveFileAssetType, Type);
  return Type == EAssetType::ASSET_USERSOUND || Type == EAssetType::ASSET_USERPIC;
}

bool AssetPath::IsURLRemote(std::string szName) {
  HOTFIX(IsURLRemote, szName);
  return szName.find("http") != szName.npos || szName.find("ftp") != szName.npos;
}

std::string AssetPath::GetAssetDownloadSaveDirectoryRoot() {
  HOTFIX(GetAssetDownloadSaveDirectoryRoot);
  // Kept once it isn't empty, so a later change of the data folder doesn't move the root.
  // remoteFolder ends with a slash, which lets the category's name follow directly.
  if (m_DownloadSavePathRoot.empty()) m_DownloadSavePathRoot = [&] {
    switch (systemFacts.platform) {
      case RunningPlatform::Android: return getPersistentDataPath() + remoteFolder();
      case RunningPlatform::Editor: return GlobalValue::GetRunDataPath() + remoteFolder();
      case RunningPlatform::Windows:
      case RunningPlatform::Mac:
      case RunningPlatform::Linux: return systemFacts.dataPath + "/StreamingAssets" + remoteFolder();
      default: return systemFacts.persistentPath + remoteFolder();
    }
  }();
  return m_DownloadSavePathRoot;
}

std::string AssetPath::GetAssetDownloadSaveDirectory(EAssetType Type) {
  HOTFIX(GetAssetDownloadSaveDirectory, Type);
  std::string path = m_AssetTypePath->get_Item(int(Type));
  // The stored path has no slash at its end, since fileIn adds one. On an iPhone, ASSET_MUSIC
  // gives the persistent path, then "/AssetBundlesiOS/Music", and the song "x" becomes "/x.bytes"
  // in it.
  if (path.empty()) m_AssetTypePath->set_Item(int(Type), path = GetAssetDownloadSaveDirectoryRoot() + GetAssetTypeName(Type));
  return path;
}

std::string AssetPath::GetAssetDownloadSavePath(std::string szName, EAssetType Type) {
  HOTFIX(GetAssetDownloadSavePath, szName, Type);
  return fileIn(GetAssetDownloadSaveDirectory(Type), szName, ".bytes");
}

std::string AssetPath::GetVideoDownloadSavePath(std::string szName) {
  HOTFIX(GetVideoDownloadSavePath, szName);
  return fileIn(GetAssetDownloadSaveDirectory(EAssetType::ASSET_VIDEO), szName, ".mp4");
}

std::string AssetPath::GetAssetDownloadWWWPath(std::string szName, EAssetType Type) {
  HOTFIX(GetAssetDownloadWWWPath, szName, Type);
  return url(fileIn(GetAssetDownloadSaveDirectory(Type), szName, ".bytes"));
}

std::string AssetPath::GetVideoAssetWWWPath(std::string szName) {
  HOTFIX(GetVideoAssetWWWPath, szName);
  return url(GetVideoDownloadSavePath(szName));
}

std::string AssetPath::GetAssetInstallWWWPath(std::string szName, EAssetType Type) {
  HOTFIX(GetAssetInstallWWWPath, szName, Type);
  // Players' files aren't in the package, so their address is that of the downloaded copy.
  if (IsUserAssetType(Type)) return GetAssetDownloadWWWPath(szName, Type);
  // installedAssets already begins with a scheme, so url isn't needed here.
  return fileIn(installedAssets() + GetAssetTypeName(Type), szName, ".bytes");
}

std::string AssetPath::GetAssetDownloadServer(std::string szName, EAssetType Type) {
  HOTFIX(GetAssetDownloadServer, szName, Type);
  ConfigUpdate* config = ConfigUpdate::get_Instance();
  if (IsUserAssetType(Type)) return config->GetUploadDownURL(Type, szName);
  ClientLog::Instance->LogEx("Download Asset name :" + szName);
  // The data URL has no slash at its end, because remoteFolder begins with one. DataDownURL
  // decides by name and category between base and update data.
  return config->DataDownURL(szName, Type) + remoteFolder() + GetAssetTypeName(Type) + "/" + szName + ".bytes";
}

// Goes straight to the update data, without the choice that GetAssetDownloadServer leaves to
// DataDownURL.
std::string AssetPath::GetAssetDownloadServerUpdate(std::string szName, EAssetType Type) {
  HOTFIX(GetAssetDownloadServerUpdate, szName, Type);
  return ConfigUpdate::get_Instance()->GetUpdateDataDownURL() + remoteFolder() + GetAssetTypeName(Type) + "/" + szName +
         ".bytes";
}

std::string AssetPath::getPersistentDataPath() {
  HOTFIX(getPersistentDataPath);
  constexpr std::string_view key = "TOLV_persistentDataPath";
  if (!m_PersistentDataPath.empty()) return m_PersistentDataPath;
  // Other platforms take the system's path anew at each call, and neither keep nor store it.
  if (systemFacts.platform != RunningPlatform::Android) return systemFacts.persistentPath;
  // The stored path comes before the system's, so that files remain in the same folder if the
  // system later reports another one. The phone is asked only when both are empty.
  m_PersistentDataPath = preferences::text(key);
  if (m_PersistentDataPath.empty()) {
    m_PersistentDataPath = systemFacts.persistentPath;
    if (m_PersistentDataPath.empty()) m_PersistentDataPath = phoneFolder();
    preferences::set(key, std::string_view(m_PersistentDataPath));
  }
  return m_PersistentDataPath;
}

// Begins and ends with a slash in each case; the paths and addresses above rely on both.
std::string AssetPath::remoteFolder() {
  switch (systemFacts.platform) {
    case RunningPlatform::Android: return "/" + GlobalValue::get_AndroidDataFolder().value_or("") + "/";
    case RunningPlatform::IPhone: return "/AssetBundlesiOS/";
    default: return "/AssetBundlesWeb/";
  }
}

bool saveAsset(const std::string& name, EAssetType type, const Bytes& bytes) {
  // A file of exactly FILE_ERROR_SIZE bytes is still accepted.
  if (name.empty() || bytes.empty() || bytes.size() > std::size_t(CommonHeader::FILE_ERROR_SIZE)) return false;
  const auto start = std::chrono::steady_clock::now();
  const std::string path = AssetPath::GetInstance()->GetAssetDownloadSavePath(name, type);
  // The folder may not exist before the first file of its category is saved, so it is made before
  // writing.
  makeFolderFor(path);
  if (!FileIO::get_Instance()->WriteToFile(path, bytes)) return false;
  const std::chrono::duration<float> taken = std::chrono::steady_clock::now() - start;
  ClientLog::Instance->LogEx("SaveAssetToDisk " + name + " time is : " + textOf(taken.count()));
  return true;
}

// The members that the binding knows by name. remoteFolder and saveAsset aren't among them.
MEMBERS(AssetPath) {
  return {METHOD(GetInstance), METHOD(GetAssetTypeName), METHOD(IsUserAssetType), METHOD(IsSelfSaveFileAssetType),
          METHOD(IsURLRemote), METHOD(GetAssetDownloadSaveDirectoryRoot), METHOD(GetAssetDownloadSaveDirectory),
          METHOD(GetAssetDownloadSavePath), METHOD(GetVideoDownloadSavePath), METHOD(GetAssetDownloadWWWPath),
          METHOD(GetVideoAssetWWWPath), METHOD(GetAssetInstallWWWPath), METHOD(GetAssetDownloadServer),
          METHOD(GetAssetDownloadServerUpdate), METHOD(getPersistentDataPath), HIDDEN_FIELD(m_DownloadSavePathRoot),
          HIDDEN_FIELD(m_PersistentDataPath), HIDDEN_FIELD(m_AssetTypeName), HIDDEN_FIELD(m_AssetTypePath), CONSTRUCTOR()};
}

}  // namespace dance
