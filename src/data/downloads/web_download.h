// The client of the scripts' asset downloads: what happens to a download reaches them through the relay.
#pragma once
#include <filesystem>

#include "engine/requests/web_client.h"

namespace dance {

class WebDownload : public WebClient {
  CLASS(WebDownload, WebClient)
 public:
  WebDownload();
  void InitWebDownload();
  /// A download that can not start is reported as a cancelled one.
  void CallStartDownLoad(std::string address, std::string fileName, std::string assetName);
  void OnDownloadProgressChanged(Any sender, Shared<DownloadProgressEvent> Arg);
  void OnDownloadFileCompleted(Any sender, Shared<DownloadCompletedEvent> Arg);
  void ReleaseWebClient();
  /// Whether this is still the file that stood there when the download began, and none that another one has finished since.
  bool foundThere(const std::string& file) const { return writtenAt(file) == old_; }

 protected:
  void prepare(WebCall& call) override;

 private:
  static std::filesystem::file_time_type writtenAt(const std::string& file);

  std::string m_AssetName;
  std::filesystem::file_time_type old_{};
};

}  // namespace dance
