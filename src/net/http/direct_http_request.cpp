#include "net/http/direct_http_request.h"

namespace dance {

void DirectHttpRequest::SetHeaders(HttpRequestHeader key, std::string value) {
  call_.setHeader(headerField(nameOf(key)), std::move(value));
}

Shared<MemoryStream> DirectHttpRequest::GetRequestStream() {
  if (!body_) body_ = make<MemoryStream>();
  return body_;
}

void DirectHttpRequest::start(AsyncCallback callback, MAsyncCallback, Any state) {
  if (body_) call_.body = body_->bytes;
  WebCall call = call_;
  // Holds the request until its end, also when the caller does not.
  call.finished = [self = Shared<DirectHttpRequest>(this), callback,
                   result = make<AsyncResult>(state)](WebRequest&) { callback(result); };
  request_ = WebRequest::send(std::move(call));
}

void DirectHttpRequest::Abort() {
  const auto ended = std::exchange(request_, nullptr);  // may be the last that holds this object
}

Shared<HttpResponse> DirectHttpRequest::EndGetResponse(Shared<AsyncResult>) {
  if (!request_) throw WebError(make<WebFailure>("the request was aborted", nullptr));
  Shared<HttpResponse> response;
  if (request_->status()) response = make<HttpResponse>(HttpStatusCode(request_->status()), request_->bytes());
  if (!request_->succeeded()) throw WebError(make<WebFailure>(request_->error(), response));
  return response;
}

MEMBERS(HttpTransport) { return {}; }
MEMBERS(HttpResponse) { return {FIELD(StatusCode), METHOD(GetResponseStream), METHOD(Close)}; }
MEMBERS(WebFailure) { return {FIELD(Response)}; }
MEMBERS(DirectHttpRequest) {
  return {WRITEONLY(Method), WRITEONLY(Timeout),  WRITEONLY(ContentType),   WRITEONLY(UserAgent),
          WRITEONLY(Proxy),  METHOD(SetHeaders), METHOD(GetRequestStream), METHOD(Abort)};
}

}  // namespace dance
