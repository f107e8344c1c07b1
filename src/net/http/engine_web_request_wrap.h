// Sends requests with the engine's WebRequest. The manager calls Update, which notices when a request has ended.
#pragma once
#include "engine/requests/web_request.h"
#include "net/http/http_transport.h"

namespace dance {

class EngineWebRequestWrap : public HttpTransport {
  CLASS(EngineWebRequestWrap, HttpTransport)
 public:
  explicit EngineWebRequestWrap(std::string url);

  void set_Method(std::string method) override;
  void set_Timeout(int milliseconds) override;
  void set_ContentType(std::string type) override;
  void set_UserAgent(std::string agent) override;
  void set_ContentLength(std::int64_t length) override { HOTFIX(set_ContentLength, length); }
  void SetHeaders(HttpRequestHeader key, std::string value) override;
  Shared<MemoryStream> GetRequestStream() override;
  void BeginGetResponse(MAsyncCallback mcallback, Any state);
  void Update() override;
  std::string GetStatusCode() override;
  std::optional<Bytes> EndGetData() override;
  void Abort() override;

  /// Returns an address's scheme and host, without the path.
  static std::string getHost(std::string url);

  void start(AsyncCallback, MAsyncCallback mcallback, Any state) override { BeginGetResponse(mcallback, state); }

 private:
  WebCall call_;
  Shared<WebRequest> engineHttp;  // null until the request is sent
  Shared<MemoryStream> postData;
  std::string m_Method = "GET", m_ContentType;
  MAsyncCallback m_callback;
  Any m_AsyncState;
  bool isSend = false, aborted_ = false;
};

}  // namespace dance
