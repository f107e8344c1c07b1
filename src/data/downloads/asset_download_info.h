// An asset that is being downloaded or waits for its turn, with the callbacks of everyone who requested it. Scripts keep the
// queue and decide its order; some of these fields are set only by them.
#pragma once
#include "data/downloads/web_download.h"
#include "data/load/load_param.h"
#include "foundation/paths/asset_path.h"

namespace dance {

using AssetDownloadCallback = Callback<void(bool bDownloadError, Shared<ParamData> Param)>;
using AssetDownloadProgress =
    Callback<void(std::string szName, float fProgress, bool bBeginDown, int iTotalSize, int iLoadedSize)>;

class AssetDownloadParam : public Object {
  CLASS(AssetDownloadParam, Object)
 public:
  AssetDownloadParam() { HOTFIX_NEW(); }
  AssetDownloadCallback Callback;
  AssetDownloadProgress DownProgress;
  Shared<ParamData> Param;
};

class AssetDownloadInfo : public Object {
  CLASS(AssetDownloadInfo, Object)
 public:
  AssetDownloadInfo() { HOTFIX_NEW(); }

  float GetDownProgress() { HOTFIX(GetDownProgress); return m_fDownProgress; }
  std::int64_t GetBytesTotal() { HOTFIX(GetBytesTotal); return m_BytesTotal; }
  std::int64_t GetBytesReceived() { HOTFIX(GetBytesReceived); return m_BytesReceived; }
  bool IsCompleted() { HOTFIX(IsCompleted); return m_bDownloadCompleted; }
  Shared<Failure> GetExceptionError() { HOTFIX(GetExceptionError); return m_ExceptionError; }
  bool IsCancelled() { HOTFIX(IsCancelled); return m_bCancelled; }

  EAssetType m_AssetType{};
  std::string m_szAssetName, m_szDownURL, m_szSavePath;
  float m_fDownProgress = 0;
  std::int64_t m_BytesReceived = 0, m_BytesTotal = 0;
  std::int64_t m_LastBytesReceived = 0;  // at the scripts' last check
  float m_LastCheckTime = 0;
  bool m_InitCheckTime = false;
  bool m_bDownloadCompleted = false;
  Shared<Failure> m_ExceptionError;
  bool m_bCancelled = false, m_bDownloadError = false;
  int m_TimeOutCount = 0, m_iRetryCount = 0;
  Shared<WebDownload> m_DownloadTool;
  Shared<List<Shared<AssetDownloadParam>>> m_ParamList = make<List<Shared<AssetDownloadParam>>>();
  bool m_bBackGroundDown = false;
};

}  // namespace dance
