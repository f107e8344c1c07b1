/*
 * Passes the events of a web client on to LuaDownLoadMgr, under the asset name that an event
 * carries as its UserState. The constructor subscribes both handlers, and CallStartDownLoad begins
 * the transfer. A transfer that fails to begin goes through the same completion handler as one
 * that has ended. prepare notes when the target file was last written, for foundThere to compare
 * later.
 */
#include "data/downloads/web_download.h"

#include "data/downloads/lua_download_mgr.h"

namespace dance {

WebDownload::WebDownload() {
  InitWebDownload();
  HOTFIX_NEW();
}

void WebDownload::InitWebDownload() {
  HOTFIX(InitWebDownload);
  progressed.add(decltype(progressed)::Handler::to<&WebDownload::OnDownloadProgressChanged>(this));
  completed.add(decltype(completed)::Handler::to<&WebDownload::OnDownloadFileCompleted>(this));
}

void WebDownload::prepare(WebCall& call) {
  call.connectLimit = call.stallLimit = 15;
  call.proxy = "";  // a direct connection
  // A file that isn't there yet gets the fixed time that last_write_time returns on an error, so
  // foundThere stays true until something creates the file.
  old_ = writtenAt(call.file);
}

std::filesystem::file_time_type WebDownload::writtenAt(const std::string& file) {
  std::error_code missing;
  return std::filesystem::last_write_time(file, missing);
}

void WebDownload::CallStartDownLoad(std::string address, std::string fileName, std::string assetName) {
  HOTFIX(CallStartDownLoad, address, fileName, assetName);
  m_AssetName = assetName;
  try {
    DownloadFileAsync(address, fileName, assetName);
  } catch (const std::exception& failure) {
    // UserState has to hold the name as a string, because OnDownloadFileCompleted drops an event
    // without one and scripts would never hear of the failure.
    auto event = make<DownloadCompletedEvent>();
    event->Error = make<Failure>(failure.what());
    event->Cancelled = true;
    event->UserState = assetName;
    OnDownloadFileCompleted(this, event);
  }
}

void WebDownload::OnDownloadProgressChanged(Any sender, Shared<DownloadProgressEvent> Arg) {
  HOTFIX(OnDownloadProgressChanged, sender, Arg);
  if (auto* name = Arg ? Arg->UserState.exactly<std::string>() : nullptr)
    LuaDownLoadMgr::GetInstance()->AddDownLoadChangeCB(*name, Arg);
}
void WebDownload::OnDownloadFileCompleted(Any sender, Shared<DownloadCompletedEvent> Arg) {
  HOTFIX(OnDownloadFileCompleted, sender, Arg);
  if (auto* name = Arg ? Arg->UserState.exactly<std::string>() : nullptr)
    LuaDownLoadMgr::GetInstance()->AddDownLoadCompleteCB(*name, Arg);
}

void WebDownload::ReleaseWebClient() {
  HOTFIX(ReleaseWebClient);
  CancelAsync();
}

MEMBERS(WebDownload) {
  return {METHOD(InitWebDownload), METHOD(CallStartDownLoad), METHOD(OnDownloadProgressChanged),
          METHOD(OnDownloadFileCompleted), METHOD(ReleaseWebClient), HIDDEN_FIELD(m_AssetName), CONSTRUCTOR()};
}

}  // namespace dance
