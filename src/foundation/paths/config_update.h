// Server addresses: that of the version list, and those that the list provides.
#pragma once
#include "engine/binding/map.h"
#include "foundation/paths/asset_path.h"
#include "foundation/paths/version_xml.h"

namespace dance {

class ConfigUpdate : public Object {
  CLASS(ConfigUpdate, Object)
 public:
  static constexpr char PICTURE_FILE_INFO_SPLITTER = '_';
  ConfigUpdate();
  static ConfigUpdate* get_Instance();

#define ANSWER(type, name, field) type name() { HOTFIX(name); return field; }
#define MERGE(name, form, made) \
  std::string name(std::string szServerId) { HOTFIX(name, szServerId); return merged(form, made, szServerId); }
  ANSWER(std::string, GetVersionsTxtFileName, m_szVersionTxtURL)
  ANSWER(std::string, GetActivityTxtURL, m_szActivityTxtURL)
  /// Applies a version list: its entry for this build, or else the first. Returns false if that entry has no servers.
  bool ReadDataURL(VersionXML* pXML);

  // The update data is what has changed since the base data.
  ANSWER(int, GetiUpdateDataVersion, m_iUpdateDataVersion)
  ANSWER(int, GetUpdateDataVersion, m_iUpdateDataVersion)
  ANSWER(int, GetiBaseDataVersion, m_iBaseDataVersion)
  ANSWER(int, GetBaseDataVersion, m_iBaseDataVersion)
  bool get_isUpdateVersion() { HOTFIX(get_isUpdateVersion); return m_iUpdateDataVersion > m_iBaseDataVersion; }
  std::string DataDownURL(bool isUpdateData);
  std::string DataDownURL(std::string resName, EAssetType Type);
  bool isUpdateData(std::optional<std::string> resName, EAssetType Type);
  ANSWER(std::string, GetUpdateDataDownURL, m_szUpdateDataDownURL)
  /// The address of the code packs' checksums.
  std::string GetLuaVersionFile();

  // Services of the publisher.
  ANSWER(std::string, GetNoticeURL, m_szNoticeURL)
  ANSWER(std::string, GetQuenbyUploadVoiceURL, m_szQuenbyUploadVoice)
  ANSWER(std::string, GetQuenbyDownVoiceURL, m_szQuenbyDownVoice)
  ANSWER(std::string, GetQuenbyVoiceTranslateURL, m_szQuenbyVoiceTranslate)
  ANSWER(std::string, GetQuenbyUploadPicURL, m_szQuenbyUploadPic)
  ANSWER(std::string, GetQuenbyDownloadPicURL, m_szQuenbyDownloadPic)

  // Players' own voice and picture files, on servers with ids.
  std::string GetUploadDownURL(EAssetType Type, std::optional<std::string> szName);
  MERGE(MergePictureUploadURL, m_szUploadPicURLTemplate, m_dicUpPicURL)
  MERGE(MergePictureDownloadURL, m_szDownPicURLTemplate, m_dicDownPicURL)
  MERGE(MergeSoundUploadURL, m_szUploadVocURLTemplate, m_dicUpVocURL)
  MERGE(MergeSoundDownloadURL, m_szDownVocURLTemplate, m_dicDownVocURL)
  std::string GetPicUploadURLServer();
  std::string GetUploadURLServer();
  void DelUploadServerSound(std::string szSoundNameKey, int SoundType);
  /// Does nothing until a script replaces it.
  void DelUploadServerPicture(std::string szPictureNameKey) { HOTFIX(DelUploadServerPicture, szPictureNameKey); }

  bool SaveAssetToDisk(std::string szName, EAssetType Type, std::optional<Bytes> bytes);
  Object* LoadLocalMaterialRefTexture() { HOTFIX(LoadLocalMaterialRefTexture); return nullptr; }

  bool get_bConfigLoadDone() { HOTFIX(get_bConfigLoadDone); return m_bConfigLoadDone; }
  void set_bConfigLoadDone(bool done) { HOTFIX(set_bConfigLoadDone, done); m_bConfigLoadDone = done; }
#undef ANSWER
#undef MERGE

 private:
  std::string GetVersionName(bool bCopyUpdateToDebug);
  void chooseVersionList();
  void setData(std::string prefix, int update, int base);
  /// Puts the server's id into the template. The address for an id stays the same, even when a newer list has another template.
  static std::string merged(const std::string& form, const Shared<Map>& made, const std::string& serverId);

  std::string m_szVersionTxtURL, m_szActivityTxtURL;
  std::string m_szDataDownURLBegin, m_szUpdateDataDownURL, m_szBaseDataDownURL;
  int m_iUpdateDataVersion = 0, m_iBaseDataVersion = 0;
  std::uint32_t m_iServerCRCUpdateVersion = 0;
  VersionXML::Texts m_GateWays;
  std::string m_szUploadPicURLTemplate, m_szDownPicURLTemplate, m_szUploadVocURLTemplate, m_szDownVocURLTemplate;
  Shared<Map> m_dicUpPicURL = make<Map>(), m_dicDownPicURL = make<Map>(), m_dicUpVocURL = make<Map>(),
              m_dicDownVocURL = make<Map>();
  std::string m_szNoticeURL, m_szQuenbyUploadVoice, m_szQuenbyDownVoice, m_szQuenbyVoiceTranslate, m_szQuenbyUploadPic,
      m_szQuenbyDownloadPic;
  bool m_bConfigLoadDone = false;
};

}  // namespace dance
