#include "engine/requests/web_client.h"

#include "engine/requests/url.h"

namespace dance {

WebClient::~WebClient() = default;

void WebClient::DownloadFileAsync(std::string address, std::string fileName, Any userToken) {
  if (get_IsBusy()) throw std::logic_error("WebClient does not support conccurent I/O operations");
  if (!wellFormed(address)) throw std::invalid_argument("no address: " + masked(address));
  if (fileName.empty()) throw std::invalid_argument("there is no file for " + masked(address));
  token_ = std::move(userToken);
  WebCall call{.url = std::move(address), .file = std::move(fileName), .sizeLimit = std::int64_t(4) << 30};
  call.progressed = [this](WebRequest& request) {
    auto event = make<DownloadProgressEvent>();
    event->BytesReceived = request.received();
    event->BytesTotal = request.total();
    event->ProgressPercentage = int(request.progress() * 100);
    event->UserState = token_;
    progressed(this, event);
  };
  call.finished = [this, self = Shared<WebClient>(this)](WebRequest& request) {  // `self` keeps this client alive
    complete(request.succeeded() ? nullptr : make<Failure>(request.error()), false);
  };
  prepare(call);
  request_ = WebRequest::send(std::move(call));
}

void WebClient::CancelAsync() {
  if (!get_IsBusy()) return;
  const Shared<WebClient> self(this);  // the request may be the last to hold this client
  request_->cancel();
  complete(make<Failure>(request_->error()), true);
}

void WebClient::complete(Shared<Failure> failure, bool cancelled) {
  auto event = make<DownloadCompletedEvent>();
  event->Error = std::move(failure);
  event->Cancelled = cancelled;
  event->UserState = std::exchange(token_, {});
  completed(this, event);
}

MEMBERS(DownloadProgressEvent) {
  return {FIELD(BytesReceived), FIELD(BytesTotal), FIELD(ProgressPercentage), FIELD(UserState)};
}
MEMBERS(DownloadCompletedEvent) { return {FIELD(Error), FIELD(Cancelled), FIELD(UserState)}; }
MEMBERS(WebClient) { return {METHOD(DownloadFileAsync), METHOD(CancelAsync), READONLY(IsBusy)}; }

}  // namespace dance
