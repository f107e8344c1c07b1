// The transport whose requests end with an HttpResponse. The others return a status text and bytes.
#pragma once
#include "engine/requests/web_request.h"
#include "net/http/http_transport.h"

namespace dance {

class DirectHttpRequest : public HttpTransport {
  PLAIN_CLASS(DirectHttpRequest, HttpTransport)
 public:
  explicit DirectHttpRequest(std::string url) : call_{.url = std::move(url), .sizeLimit = longestReply} {}

  void set_Method(std::string method) override { call_.method = std::move(method); }
  /// Zero or less means no limit.
  void set_Timeout(int milliseconds) override { call_.wholeLimit = float(std::max(milliseconds, 0)) / 1000; }
  void set_ContentType(std::string type) override { SetHeaders(HttpRequestHeader::ContentType, std::move(type)); }
  void set_UserAgent(std::string agent) override { SetHeaders(HttpRequestHeader::UserAgent, std::move(agent)); }
  /// The address of a proxy. Nothing means a direct connection.
  void set_Proxy(Any proxy) override { call_.proxy = proxy.toText(); }
  void SetHeaders(HttpRequestHeader key, std::string value) override;
  Shared<MemoryStream> GetRequestStream() override;
  void start(AsyncCallback callback, MAsyncCallback, Any state) override;
  /// Throws WebError when the request has failed.
  Shared<HttpResponse> EndGetResponse(Shared<AsyncResult>) override;
  void Abort() override;

 private:
  WebCall call_;
  Shared<MemoryStream> body_;
  Shared<WebRequest> request_;
};

}  // namespace dance
