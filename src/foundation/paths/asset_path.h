// Where files live. Every file that the client downloads, caches or records has a category and a name; from them
// follow its place on the device, in the installed package and on the servers.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

ENUM(EAssetType, ASSET_PLAYER, ASSET_STAGE, ASSET_MUSIC, ASSET_SOUND, ASSET_UI, ASSET_FGUI, ASSET_FONT, ASSET_PARTICLE,
     ASSET_TXTDATA, ASSET_ICON, ASSET_MUSICINFO, ASSET_SCENE, ASSET_VIDEO, ASSET_PLAYABLE, ASSET_LUA, ASSET_DATA_MAX,
     ASSET_USERSOUND, ASSET_USERPIC, ASSET_DOWNCONFIG, ASSET_CHATRECORD, ASSET_EXT, ASSET_TYPE_MAX);

class AssetPath : public Object {
  CLASS(AssetPath, Object)
 public:
  AssetPath() { HOTFIX_NEW(); }
  static AssetPath* GetInstance();

  std::string GetAssetTypeName(EAssetType Type);
  /// Files of players: they are on servers of their own and never in the installed package.
  bool IsUserAssetType(EAssetType Type);
  bool IsSelfSaveFileAssetType(EAssetType Type);
  bool IsURLRemote(std::string szName);

  std::string GetAssetDownloadSaveDirectoryRoot();
  std::string GetAssetDownloadSaveDirectory(EAssetType Type);
  // Names come from servers and scripts: one that leads out of its folder has no path, and is a log line.
  std::string GetAssetDownloadSavePath(std::string szName, EAssetType Type);
  std::string GetVideoDownloadSavePath(std::string szName);
  // The same files, as web requests take them.
  std::string GetAssetDownloadWWWPath(std::string szName, EAssetType Type);
  std::string GetVideoAssetWWWPath(std::string szName);
  std::string GetAssetInstallWWWPath(std::string szName, EAssetType Type);

  std::string GetAssetDownloadServer(std::string szName, EAssetType Type);
  std::string GetAssetDownloadServerUpdate(std::string szName, EAssetType Type);

  /// On Android the path of the first start stays for the life of the installation.
  std::string getPersistentDataPath();
  /// Asks the phone for the folder of its files.
  inline static std::string (*phoneFolder)() = [] { return std::string(); };

  /// Between a data URL and the categories' folders: "/AssetBundlesAndroid/".
  static std::string remoteFolder();

 private:
  std::string m_DownloadSavePathRoot, m_PersistentDataPath;
  // By category: the folder's name, and its place once somebody asked for it.
  Shared<List<std::string>> m_AssetTypeName = make<List<std::string>>(std::vector<std::string>{
      "Player", "Stage", "Music", "Sound", "UI", "FUI", "Font", "Particle", "TxtData", "Icon", "MusicInfo", "Scene", "Video",
      "Playable", "", "", "UserSound", "UserPicture", "DownConfig", "ChatRecord", "Ext"});
  Shared<List<std::string>> m_AssetTypePath = make<List<std::string>>(std::vector<std::string>(m_AssetTypeName->items.size()));
};

/// Writes a file to its place on the device. False for one that is empty, larger than any asset or without a name.
bool saveAsset(const std::string& name, EAssetType type, const Bytes& bytes);

}  // namespace dance
