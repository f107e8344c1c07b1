// The client of the scripts' asset downloads: what happens to a download reaches them through the relay.
#pragma once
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

 protected:
  void prepare(WebCall& call) override;

 private:
  std::string m_AssetName;
};

}  // namespace dance
