/*
 * Gathers headers and a body, sends them as one web request, and turns its outcome into a response
 * or an exception. Headers and body must be complete before start, which sends a copy of the call;
 * EndGetResponse reads the request after it has ended.
 */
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
  // The callback set below holds this object. Stored in call_, a member, it would make the object
  // keep itself alive forever.
  WebCall call = call_;
  // Keeps this object alive until the request ends, even if the caller lets go of it.
  call.finished = [self = Shared<DirectHttpRequest>(this), callback,
                   result = make<AsyncResult>(state)](WebRequest&) { if (callback) callback(result); };
  request_ = WebRequest::send(std::move(call));
}

void DirectHttpRequest::Abort() {
  const auto ended = std::exchange(request_, nullptr);  // its callback may be the last to hold this object
}

Shared<HttpResponse> DirectHttpRequest::EndGetResponse(Shared<AsyncResult>) {
  if (!request_) throw WebError(make<WebFailure>("the request was aborted", nullptr));
  const int status = request_->status();
  Shared<HttpResponse> response;
  // Status 0 leaves the response null. So 204 is returned, 404 throws with its response attached,
  // and 0 throws without one.
  if (status) response = make<HttpResponse>(HttpStatusCode(status), request_->bytes(), request_->error());
  const bool accepted = status >= 200 && status < 300;
  if (!accepted) throw WebError(make<WebFailure>(request_->error(), response));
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
