// Where files live. Most files that the client downloads, caches or records have a category and a name, which determine their
// place on the device, in the installed package and on the servers.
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
  /// Players' own files, which are on separate servers and never in the installed package.
  bool IsUserAssetType(EAssetType Type);
  bool IsSelfSaveFileAssetType(EAssetType Type);
  bool IsURLRemote(std::string szName);

  std::string GetAssetDownloadSaveDirectoryRoot();
  std::string GetAssetDownloadSaveDirectory(EAssetType Type);
  // Names come from servers and scripts. One that leads out of its folder is logged, and gives an empty path.
  std::string GetAssetDownloadSavePath(std::string szName, EAssetType Type);
  std::string GetVideoDownloadSavePath(std::string szName);
  // Files on the device as URLs, for web requests.
  std::string GetAssetDownloadWWWPath(std::string szName, EAssetType Type);
  std::string GetVideoAssetWWWPath(std::string szName);
  std::string GetAssetInstallWWWPath(std::string szName, EAssetType Type);

  std::string GetAssetDownloadServer(std::string szName, EAssetType Type);
  std::string GetAssetDownloadServerUpdate(std::string szName, EAssetType Type);

  /// On Android the first path that is found is stored and kept; but main.cpp stores its data folder anew at each start.
  std::string getPersistentDataPath();
  /// Asks the phone for the folder where the game keeps its files.
  inline static std::string (*phoneFolder)() = [] { return std::string(); };

  /// What comes between a data URL and a category's folder, such as "/AssetBundlesAndroid/".
  static std::string remoteFolder();

 private:
  std::string m_DownloadSavePathRoot, m_PersistentDataPath;
  // By category: the folder's name, and its path once it has been asked for.
  Shared<List<std::string>> m_AssetTypeName = make<List<std::string>>(std::vector<std::string>{
      "Player", "Stage", "Music", "Sound", "UI", "FUI", "Font", "Particle", "TxtData", "Icon", "MusicInfo", "Scene", "Video",
      "Playable", "", "", "UserSound", "UserPicture", "DownConfig", "ChatRecord", "Ext"});
  Shared<List<std::string>> m_AssetTypePath = make<List<std::string>>(std::vector<std::string>(m_AssetTypeName->items.size()));
};

/// Writes a file to its place on the device. Returns false when it is empty, too large, has no name or can't be written.
bool saveAsset(const std::string& name, EAssetType type, const Bytes& bytes);

}  // namespace dance
