// The asset downloads that the scripts run: their clients, what is under way and what waits, and the finished bytes on
// their way to the device.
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

  /// Makes the clients.
  void Start();
  void RecreateAllDownTool();

  float GetDownloadSpeedKBS() { HOTFIX(GetDownloadSpeedKBS); return m_DownloadSpeedKBS; }
  int GetIdleDownloadToolCount() { HOTFIX(GetIdleDownloadToolCount); return m_listWebClient->get_Count(); }
  int GetDownloadingCount() { HOTFIX(GetDownloadingCount); return m_listDownloadingInfo->get_Count(); }
  int GetWaitDownloadCount() { HOTFIX(GetWaitDownloadCount); return m_listWaitDownloadInfo->get_Count(); }
  void AddDownloadBytes(int iBytes) { HOTFIX(AddDownloadBytes, iBytes); m_DownloadBytesSecond += iBytes; }

  /// The scripts take this over.
  bool DownloadAsset(std::string szName, EAssetType Type, AssetDownloadCallback Callback, AssetDownloadProgress DownProgress,
                     Shared<ParamData> paramData);
  bool DownloadAsset(std::string szName, EAssetType Type, AssetDownloadCallback Callback, Shared<ParamData> paramData);
  bool DownloadAsset(std::string szName, EAssetType Type, Shared<ParamData> paramData);

  /// 0 for an asset that waits, -1 for one that nobody asked for.
  float GetDownloadProgress(std::string szAssetName);
  bool IsAssetDownloading(std::string szAssetName);

  /// What keeps a category that players fill within its number of files; the classes that own such files say it.
  static std::map<EAssetType, std::function<void()>>& fileLimits();
  /// Applies the limit; false for a category without one. One that can't be applied holds nobody up.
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
