// The client for the scripts' asset downloads. LuaDownLoadMgr tells scripts what happens to a download.
#pragma once
#include <filesystem>

#include "engine/requests/web_client.h"

namespace dance {

class WebDownload : public WebClient {
  CLASS(WebDownload, WebClient)
 public:
  WebDownload();
  void InitWebDownload();
  /// A download that can't be started is reported as cancelled.
  void CallStartDownLoad(std::string address, std::string fileName, std::string assetName);
  void OnDownloadProgressChanged(Any sender, Shared<DownloadProgressEvent> Arg);
  void OnDownloadFileCompleted(Any sender, Shared<DownloadCompletedEvent> Arg);
  void ReleaseWebClient();
  /// Whether `file` is still the one from before the download, and not one that another download has finished since.
  bool foundThere(const std::string& file) const { return writtenAt(file) == old_; }

 protected:
  void prepare(WebCall& call) override;

 private:
  static std::filesystem::file_time_type writtenAt(const std::string& file);

  std::string m_AssetName;
  std::filesystem::file_time_type old_{};
};

}  // namespace dance
