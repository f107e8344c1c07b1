// For the asset downloads that scripts run: keeps the clients and the lists of running and waiting downloads, and stores the
// finished bytes on the device.
#pragma once
#include <functional>
#include <map>

#include "data/downloads/asset_download_info.h"

namespace dance {

class AssetDownloader : public Object {
  CLASS(AssetDownloader, Object)
 public:
  AssetDownloader() { HOTFIX_NEW(); }
  static AssetDownloader* GetInstance();

  /// Creates the download clients.
  void Start();
  void RecreateAllDownTool();

  float GetDownloadSpeedKBS() { HOTFIX(GetDownloadSpeedKBS); return m_DownloadSpeedKBS; }
  int GetIdleDownloadToolCount() { HOTFIX(GetIdleDownloadToolCount); return m_listWebClient->get_Count(); }
  int GetDownloadingCount() { HOTFIX(GetDownloadingCount); return m_listDownloadingInfo->get_Count(); }
  int GetWaitDownloadCount() { HOTFIX(GetWaitDownloadCount); return m_listWaitDownloadInfo->get_Count(); }
  void AddDownloadBytes(int iBytes) { HOTFIX(AddDownloadBytes, iBytes); m_DownloadBytesSecond += iBytes; }

  /// Does nothing until scripts replace it.
  bool DownloadAsset(std::string szName, EAssetType Type, AssetDownloadCallback Callback, AssetDownloadProgress DownProgress,
                     Shared<ParamData> paramData);
  bool DownloadAsset(std::string szName, EAssetType Type, AssetDownloadCallback Callback, Shared<ParamData> paramData);
  bool DownloadAsset(std::string szName, EAssetType Type, Shared<ParamData> paramData);

  /// Returns 0 to 1 while the asset is being downloaded, 0 while it waits for that, and otherwise -1.
  float GetDownloadProgress(std::string szAssetName);
  bool IsAssetDownloading(std::string szAssetName);

  /// For each category of players' own files, such as voices, the function that limits how many are kept. The classes that own
  /// the files add it.
  static std::map<EAssetType, std::function<void()>>& fileLimits();
  /// Applies the category's limit; false when it has none. A failure is only logged.
  static bool limitFiles(EAssetType type);
  bool CheckSelfSaveFileAssetType(Shared<AssetDownloadInfo> DownloadInfo);
  bool SaveAssetToDisk(std::string szName, EAssetType Type, const Bytes& bytes);

 private:
  using InfoList = List<Shared<AssetDownloadInfo>>;
  static AssetDownloadInfo* find(const Shared<InfoList>& list, const std::string& name);

  bool HandleExistsDownload(std::string szName, Shared<AssetDownloadParam> Param);
  void CreateAllDownloadTool(int iCount);
  Shared<WebDownload> CreateOneDownloadTool();
  void OnDownloadProgressChanged(Any sender, Shared<DownloadProgressEvent> Arg);
  void OnDownloadFileCompleted(Any sender, Shared<DownloadCompletedEvent> Arg);

  std::int64_t m_DownloadBytesSecond = 0;
  float m_DownloadTime = 0, m_DownloadSpeedKBS = 0;
  Shared<InfoList> m_listAssetDownload = make<InfoList>(), m_listDownloadingInfo = make<InfoList>(),
                   m_listWaitDownloadInfo = make<InfoList>();
  Shared<List<Shared<WebDownload>>> m_listWebClient = make<List<Shared<WebDownload>>>();
};

}  // namespace dance
