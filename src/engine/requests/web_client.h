// Downloads one file at a time into its place. The events come on the main thread; the file appears when it
// is whole. A client that nobody holds lives until its download has ended.
#pragma once
#include "engine/requests/async_result.h"
#include "engine/requests/web_request.h"

namespace dance {

/// So far, and in all (0 while that is not known).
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

  /// Throws for an address that is none, and while another download runs.
  void DownloadFileAsync(std::string address, std::string fileName, Any userToken);
  /// The event of the end says so.
  void CancelAsync();
  bool get_IsBusy() const { return request_ && !request_->done(); }

 protected:
  /// The last word on every request.
  virtual void prepare(WebCall&) {}

 private:
  void complete(Shared<Failure> failure, bool cancelled);

  Shared<WebRequest> request_;
  Any token_;
};

}  // namespace dance
