// A web server's response, and the failure that may carry one.
#pragma once
#include "engine/requests/async_result.h"
#include "engine/requests/http_names.h"
#include "foundation/bytes/streams.h"

namespace dance {

class HttpResponse : public Object {
  PLAIN_CLASS(HttpResponse, Object)
 public:
  HttpResponse(HttpStatusCode status, const Bytes& body, std::string broken)
      : StatusCode(status), broken(std::move(broken)), body_(make<MemoryStream>(body)) {}
  const HttpStatusCode StatusCode;
  const std::string broken;  // with a status of 2xx: why the body ends early, if it does
  Shared<MemoryStream> GetResponseStream() const { return body_; }
  void Close() { body_ = nullptr; }

 private:
  Shared<MemoryStream> body_;
};

/// No connection, a time-out, or a status other than 2xx. Only the last comes with a response.
class WebFailure : public Failure {
  PLAIN_CLASS(WebFailure, Failure)
 public:
  WebFailure(std::string message, Shared<HttpResponse> response) : Failure(std::move(message)), Response(std::move(response)) {}
  Shared<HttpResponse> Response;
};

struct WebError : std::runtime_error {
  explicit WebError(Shared<WebFailure> failure) : runtime_error(failure->Message), failure(std::move(failure)) {}
  Shared<WebFailure> failure;
};

}  // namespace dance
