#include "engine/requests/web_request.h"

#include "engine/engine.h"
#include "engine/requests/request_thread.h"
#include "engine/requests/url.h"

namespace dance {

/// The requests that are still running, in the order they were sent.
struct Requests {
  inline static std::vector<Handle<WebRequest>> running;

  static void step() {
    for (std::size_t i = 0, count = running.size(); i < count; ++i) {
      const Shared<WebRequest> request = running[i].get();  // the callback may drop the last other reference
      if (!request || request->done_) continue;
      try {
        request->arrive();
      } catch (const std::exception& failure) {
        engine_log::exception(failure, masked(request->url()));
      }
    }
    std::erase_if(running, [](const auto& request) { return !request || request->done_; });
  }
};
static const bool stepped = (Engine::at(Engine::Network, &Requests::step), true);

void WebCall::setHeader(const std::string& name, std::string value) {
  std::erase_if(headers, [&](auto& each) { return each.first == name; });
  headers.emplace_back(name, std::move(value));
}

Shared<WebRequest> WebRequest::send(WebCall call) { return make<WebRequest>(std::move(call)); }

WebRequest::WebRequest(WebCall call)
    : progressed_(std::exchange(call.progressed, nullptr)),
      finished_(std::exchange(call.finished, nullptr)),
      transfer_(std::make_shared<Transfer>(std::move(call))) {
  Requests::running.push_back(this);
  RequestThread::start(transfer_);
}
WebRequest::~WebRequest() { cancel(); }

void WebRequest::arrive() {
  const bool over = transfer_->over;
  if (progressed_ && received() != told_) {
    told_ = received();
    const auto tell = progressed_;  // the callback may cancel the request, which deletes the original
    tell(*this);
    if (done_) return;
  }
  if (!over) return;
  done_ = true;
  error_ = transfer_->error;
  try {
    if (error_.empty()) transfer_->file.keep();
  } catch (const std::exception& failure) {
    error_ = failure.what();
    transfer_->file.discard();
  }
  progressed_ = nullptr;
  if (const auto tell = std::exchange(finished_, nullptr)) tell(*this);
}

void WebRequest::wait() {
  if (done_) return;
  const Shared<WebRequest> kept = this;  // the callbacks may drop the last other reference
  transfer_->over.wait(false);
  arrive();
}

void WebRequest::cancel() {
  if (std::exchange(done_, true)) return;
  error_ = "cancelled";
  transfer_->cancelled = true;
  RequestThread::wake();
  // A new Transfer, as the thread may still be writing into the old one.
  transfer_ = std::make_shared<Transfer>(WebCall{.url = transfer_->call.url});
  progressed_ = finished_ = nullptr;
}

const std::string& WebRequest::url() const { return transfer_->call.url; }
int WebRequest::status() const { return done_ ? transfer_->status : 0; }
std::int64_t WebRequest::received() const { return transfer_->received; }
std::int64_t WebRequest::total() const { return transfer_->total; }
float WebRequest::progress() const {
  if (succeeded()) return 1;
  return total() > 0 ? std::min(1.f, float(received()) / float(total())) : 0;
}
float WebRequest::uploadProgress() const {
  const auto size = transfer_->call.body.size();
  return size ? float(transfer_->sent) / float(size) : 1;
}
const Bytes& WebRequest::bytes() const {
  static const Bytes none;
  return done_ ? transfer_->bytes : none;
}
Bytes WebRequest::takeBytes() { return done_ ? std::exchange(transfer_->bytes, {}) : Bytes(); }
std::string_view WebRequest::text() const { return asText(bytes()); }

MEMBERS(WebRequest) {
  return {METHOD(url),            METHOD(done),  METHOD(succeeded), METHOD(error), METHOD(progress),
          METHOD(uploadProgress), METHOD(bytes), METHOD(text),      METHOD(cancel)};
}

}  // namespace dance
