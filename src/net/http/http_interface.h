// One HTTP request, on the transport that the manager's switches chose when it was made.
#pragma once
#include "net/http/direct_http_request.h"
#include "net/http/engine_web_request_wrap.h"
#include "net/http/netty_http_android.h"

namespace dance {

class HttpInterface : public Object {
  CLASS(HttpInterface, Object)
 public:
  using MAsyncCallback = dance::MAsyncCallback;

  explicit HttpInterface(std::string url);

  void set_Method(std::string method) { HOTFIX(set_Method, method); transport().set_Method(method); }
  void set_Timeout(int milliseconds) { HOTFIX(set_Timeout, milliseconds); transport().set_Timeout(milliseconds); }
  void set_ContentType(std::string type) { HOTFIX(set_ContentType, type); transport().set_ContentType(type); }
  void set_UserAgent(std::string agent) { HOTFIX(set_UserAgent, agent); transport().set_UserAgent(agent); }
  void set_ContentLength(std::int64_t length) { HOTFIX(set_ContentLength, length); transport().set_ContentLength(length); }
  void set_Proxy(Any proxy) { HOTFIX(set_Proxy, proxy); transport().set_Proxy(proxy); }
  std::string get_RequestUri() { HOTFIX(get_RequestUri); return m_url; }
  void SetHeaders(HttpRequestHeader key, std::string value) {
    HOTFIX(SetHeaders, key, value);
    transport().SetHeaders(key, value);
  }
  /// Returns the stream that takes the body. Null when the request can have none; the log says why.
  Shared<MemoryStream> GetRequestStream();

  void BeginGetResponse(AsyncCallback callback, MAsyncCallback mcallback, Any state);
  /// Tells whoever sent the request that it has ended. For the Android host's requests only.
  void Callback();
  void Update() { HOTFIX(Update); transport().Update(); }
  Shared<HttpResponse> EndGetResponse(Shared<AsyncResult> asyncResult);
  std::string EndGetStatusCode() { HOTFIX(EndGetStatusCode); return transport().GetStatusCode(); }
  std::optional<Bytes> EndGetData() { HOTFIX(EndGetData); return transport().EndGetData(); }
  void Abort();

 private:
  HttpTransport& transport() const;

  Shared<DirectHttpRequest> m_webRequest;
  Shared<NettyHttpAndroid> m_nettyRequest;
  Shared<EngineWebRequestWrap> m_engineWebRequest;
  bool m_isEngine, m_isNetty;
  std::string m_url;
  int m_ID = 0;
  MAsyncCallback m_callback;
  Any m_AsyncState;
};

}  // namespace dance
