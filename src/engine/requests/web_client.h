// Downloads one file at a time. The events come on the main thread, and the file appears once it is complete. Even when nobody
// holds the client, it lives until its download has ended.
#pragma once
#include "engine/requests/async_result.h"
#include "engine/requests/web_request.h"

namespace dance {

/// BytesTotal is 0 while the size is not known.
class DownloadProgressEvent : public Object {
  PLAIN_CLASS(DownloadProgressEvent, Object)
 public:
  std::int64_t BytesReceived = 0, BytesTotal = 0;
  int ProgressPercentage = 0;
  Any UserState;  // as it was given at the start
};

class DownloadCompletedEvent : public Object {
  PLAIN_CLASS(DownloadCompletedEvent, Object)
 public:
  Shared<Failure> Error;
  bool Cancelled = false;
  Any UserState;
};

class WebClient : public Object {
  PLAIN_CLASS(WebClient, Object)
 public:
  ~WebClient() override;

  Event<void(Any sender, Shared<DownloadProgressEvent>)> progressed;
  Event<void(Any sender, Shared<DownloadCompletedEvent>)> completed;

  /// Throws when the address isn't valid, and while another download is running.
  void DownloadFileAsync(std::string address, std::string fileName, Any userToken);
  /// The `completed` event says that the download was cancelled.
  void CancelAsync();
  bool get_IsBusy() const { return request_ && !request_->done(); }

 protected:
  /// Lets derived classes change each request before it is sent.
  virtual void prepare(WebCall&) {}

 private:
  void complete(Shared<Failure> failure, bool cancelled);

  Shared<WebRequest> request_;
  Any token_;
};

}  // namespace dance
