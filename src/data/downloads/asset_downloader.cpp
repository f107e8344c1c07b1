/*
 * Keeps a set of download clients and copies what their events report into the AssetDownloadInfo
 * that a download carries as its UserState. Progress events update the byte counts, and the
 * completion event fixes the outcome and tidies up the file at the save path. Lookups by asset
 * name go through the list of running downloads first and then through the waiting ones. A
 * repeated request is attached to the entry that is already there, so that one download can serve
 * several callers. Start has to run before there are any clients.
 */
#include "data/downloads/asset_downloader.h"

#include <filesystem>

#include "engine/guard_call.h"

namespace dance {

namespace {
// Start and RecreateAllDownTool both ask for this many. It lies below the cap of 64 in
// CreateAllDownloadTool, so all 20 are made.
constexpr int clients = 20;
}

AssetDownloader* AssetDownloader::GetInstance() {
  HOTFIX_STATIC(GetInstance);
  // Made by the first call and kept until the program ends, so callers may hold on to the plain
  // pointer.
  static const auto instance = make<AssetDownloader>();
  return instance;
}

// ---- clients

void AssetDownloader::Start() {
  HOTFIX(Start);
  CreateAllDownloadTool(clients);
}

// Replaces the clients instead of adding to them. The exchange empties the list before the first
// client is released, so code that runs during a release no longer finds the old clients there,
// and afterwards the list holds just the 20 new ones.
void AssetDownloader::RecreateAllDownTool() {
  HOTFIX(RecreateAllDownTool);
  for (auto& client : std::exchange(m_listWebClient->items, {}))
    if (client) client->ReleaseWebClient();
  CreateAllDownloadTool(clients);
}

// Appends to the list without clearing it: two calls with 20 leave 40 clients. A count of 100 is
// cut to 64, and zero or a negative count adds none.
void AssetDownloader::CreateAllDownloadTool(int iCount) {
  HOTFIX(CreateAllDownloadTool, iCount);
  constexpr int most = 64;  // more downloads at a time only slow each other down
  for (int i = 0; i < std::min(iCount, most); ++i) m_listWebClient->Add(CreateOneDownloadTool());
}

/// WebDownload itself handles downloads whose UserState is an asset's name. The handlers added here are for those whose
/// UserState is an AssetDownloadInfo.
Shared<WebDownload> AssetDownloader::CreateOneDownloadTool() {
  HOTFIX(CreateOneDownloadTool);
  auto client = make<WebDownload>();
  client->progressed.add(decltype(client->progressed)::Handler::to<&AssetDownloader::OnDownloadProgressChanged>(this));
  client->completed.add(decltype(client->completed)::Handler::to<&AssetDownloader::OnDownloadFileCompleted>(this));
  return client;
}

// Events without an argument, or whose UserState is something other than an AssetDownloadInfo, are
// ignored.
void AssetDownloader::OnDownloadProgressChanged(Any sender, Shared<DownloadProgressEvent> Arg) {
  HOTFIX(OnDownloadProgressChanged, sender, Arg);
  auto* info = Arg ? Arg->UserState.object<AssetDownloadInfo>() : nullptr;
  if (!info) return;
  // The event carries the total received so far, so only the growth since the last event is
  // counted. If the info stood at 300 bytes and the event says 500, 200 are added. This has to
  // happen before m_BytesReceived is overwritten below.
  m_DownloadBytesSecond += Arg->BytesReceived - info->m_BytesReceived;
  info->m_BytesTotal = Arg->BytesTotal;
  info->m_BytesReceived = Arg->BytesReceived;
  // While the total is unknown or zero, progress stays 0 rather than dividing by it. With 250 of
  // 1000 bytes it is 0.25.
  info->m_fDownProgress = Arg->BytesTotal > 0 ? float(Arg->BytesReceived) / float(Arg->BytesTotal) : 0;
}

// Only the first completion of an info counts. A later one returns early, so it can neither change
// the recorded outcome nor remove the file.
void AssetDownloader::OnDownloadFileCompleted(Any sender, Shared<DownloadCompletedEvent> Arg) {
  HOTFIX(OnDownloadFileCompleted, sender, Arg);
  auto* info = Arg ? Arg->UserState.object<AssetDownloadInfo>() : nullptr;
  if (!info || info->m_bDownloadCompleted) return;
  // Progress becomes 1 after a failure or a cancellation, too. Whether the download worked is told
  // by m_ExceptionError and m_bCancelled.
  info->m_fDownProgress = 1;
  info->m_ExceptionError = Arg->Error;
  info->m_bDownloadCompleted = true;
  info->m_bCancelled = Arg->Cancelled;
  if (!Arg->Cancelled && !Arg->Error) return;
  // The file from before the download is outdated, so it is removed. A download by a script's own client may have written to
  // that path directly, so whatever it has left there is removed, too.
  const auto* client = sender.object<WebDownload>();
  // With an error code, remove reports a problem instead of throwing, so a path without a file
  // does no harm here.
  std::error_code missing;
  if (!client || client->foundThere(info->m_szSavePath)) std::filesystem::remove(info->m_szSavePath, missing);
}

// ---- running and waiting downloads

bool AssetDownloader::DownloadAsset(std::string szName, EAssetType Type, AssetDownloadCallback Callback,
                                    AssetDownloadProgress DownProgress, Shared<ParamData> paramData) {
  HOTFIX(DownloadAsset, szName, Type, Callback, DownProgress, paramData);
  return true;
}
// Both shorter overloads fill in null for the callbacks they lack and end in the longest one, so a
// script that replaces that one also receives these calls.
bool AssetDownloader::DownloadAsset(std::string szName, EAssetType Type, AssetDownloadCallback Callback,
                                    Shared<ParamData> paramData) {
  HOTFIX(DownloadAsset, szName, Type, Callback, paramData);
  return DownloadAsset(szName, Type, Callback, nullptr, paramData);
}
bool AssetDownloader::DownloadAsset(std::string szName, EAssetType Type, Shared<ParamData> paramData) {
  HOTFIX(DownloadAsset, szName, Type, paramData);
  return DownloadAsset(szName, Type, nullptr, nullptr, paramData);
}

// Compares names one by one and skips null entries; the first match wins. The list owns the
// result, so the pointer must not be kept beyond the entry's removal.
AssetDownloadInfo* AssetDownloader::find(const Shared<InfoList>& list, const std::string& name) {
  for (auto& each : list->items)
    if (each && each->m_szAssetName == name) return each;
  return nullptr;
}

// The running list is asked first, so an asset that is in both lists reports its real progress and
// not the 0 of a waiting one.
float AssetDownloader::GetDownloadProgress(std::string szAssetName) {
  HOTFIX(GetDownloadProgress, szAssetName);
  if (auto* info = find(m_listDownloadingInfo, szAssetName)) return info->GetDownProgress();
  return find(m_listWaitDownloadInfo, szAssetName) ? 0 : -1;
}
bool AssetDownloader::IsAssetDownloading(std::string szAssetName) {
  HOTFIX(IsAssetDownloading, szAssetName);
  return find(m_listDownloadingInfo, szAssetName) || find(m_listWaitDownloadInfo, szAssetName);
}

// Adds the new requester to an existing download of the same asset. False means that there is
// none, and the caller has to set one up.
bool AssetDownloader::HandleExistsDownload(std::string szName, Shared<AssetDownloadParam> Param) {
  HOTFIX(HandleExistsDownload, szName, Param);
  if (auto* running = find(m_listDownloadingInfo, szName)) {
    running->m_ParamList->Add(Param);
    return true;
  }
  auto* waiting = find(m_listWaitDownloadInfo, szName);
  if (!waiting) return false;
  waiting->m_ParamList->Add(Param);
  // One requester who wants the asset in the foreground is enough to lift a waiting download out
  // of the background. A later background request doesn't put it back.
  if (Param && Param->Param && !Param->Param->bBackGroundDown) waiting->m_bBackGroundDown = false;
  return true;
}

// ---- files

bool AssetDownloader::CheckSelfSaveFileAssetType(Shared<AssetDownloadInfo> DownloadInfo) {
  // More than a check: for a category with a limit, limitFiles also runs the function that applies
  // it.
  HOTFIX(CheckSelfSaveFileAssetType, DownloadInfo);
  return DownloadInfo && limitFiles(DownloadInfo->m_AssetType);
}
bool AssetDownloader::limitFiles(EAssetType type) {
  const auto limit = fileLimits().find(type);
  if (limit == fileLimits().end()) return false;
  // The result says only that the category has a limit. It is true even if the function failed.
  guardCall(limit->second, "kept files of players");
  return true;
}

std::map<EAssetType, std::function<void()>>& AssetDownloader::fileLimits() {
  // Created on first use, so classes in other source files can add their limits during static
  // initialization, whatever order those files are initialized in.
  static std::map<EAssetType, std::function<void()>> all;
  return all;
}

bool AssetDownloader::SaveAssetToDisk(std::string szName, EAssetType Type, const Bytes& bytes) {
  HOTFIX(SaveAssetToDisk, szName, Type, bytes);
  return saveAsset(szName, Type, bytes);
}

MEMBERS(AssetDownloadParam) { return {FIELD(Callback), FIELD(DownProgress), FIELD(Param), CONSTRUCTOR()}; }
MEMBERS(AssetDownloadInfo) {
  return {METHOD(GetDownProgress), METHOD(GetBytesTotal), METHOD(GetBytesReceived), METHOD(IsCompleted),
          METHOD(GetExceptionError), METHOD(IsCancelled), FIELD(m_AssetType), FIELD(m_szAssetName), FIELD(m_szDownURL),
          FIELD(m_szSavePath), FIELD(m_fDownProgress), FIELD(m_BytesReceived), FIELD(m_BytesTotal), FIELD(m_LastBytesReceived),
          FIELD(m_LastCheckTime), FIELD(m_InitCheckTime), FIELD(m_bDownloadCompleted), FIELD(m_ExceptionError),
          FIELD(m_bCancelled), FIELD(m_bDownloadError), FIELD(m_TimeOutCount), FIELD(m_iRetryCount), FIELD(m_DownloadTool),
          FIELD(m_ParamList), FIELD(m_bBackGroundDown), CONSTRUCTOR()};
}
// DownloadAsset is listed with its parameter types because the name alone doesn't tell the three
// overloads apart.
MEMBERS(AssetDownloader) {
  return {METHOD(GetInstance), METHOD(Start), METHOD(RecreateAllDownTool), METHOD(GetDownloadSpeedKBS),
          METHOD(GetIdleDownloadToolCount), METHOD(GetDownloadingCount), METHOD(GetWaitDownloadCount), METHOD(AddDownloadBytes),
          OVERLOAD(DownloadAsset, std::string, EAssetType, AssetDownloadCallback, AssetDownloadProgress, Shared<ParamData>),
          OVERLOAD(DownloadAsset, std::string, EAssetType, AssetDownloadCallback, Shared<ParamData>),
          OVERLOAD(DownloadAsset, std::string, EAssetType, Shared<ParamData>), METHOD(GetDownloadProgress),
          METHOD(IsAssetDownloading), METHOD(CheckSelfSaveFileAssetType), METHOD(SaveAssetToDisk), HIDDEN(HandleExistsDownload),
          HIDDEN(CreateAllDownloadTool, clients), HIDDEN(CreateOneDownloadTool), HIDDEN(OnDownloadProgressChanged),
          HIDDEN(OnDownloadFileCompleted), HIDDEN_FIELD(m_DownloadBytesSecond), HIDDEN_FIELD(m_DownloadTime),
          HIDDEN_FIELD(m_DownloadSpeedKBS), HIDDEN_FIELD(m_listAssetDownload), HIDDEN_FIELD(m_listDownloadingInfo),
          HIDDEN_FIELD(m_listWaitDownloadInfo), HIDDEN_FIELD(m_listWebClient), HOST_CONSTRUCTOR};
}

}  // namespace dance
