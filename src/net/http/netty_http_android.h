// Sends requests through the Android host's HTTP clients, each of which has a number. On other platforms nothing happens.
#pragma once
#include "net/http/http_transport.h"
#include "platform/android_host.h"

namespace dance {

class NettyHttpAndroid : public HttpTransport {
  CLASS(NettyHttpAndroid, HttpTransport)
 public:
  NettyHttpAndroid(std::string url, int id);

  void set_Method(std::string method) override;
  void set_Timeout(int milliseconds) override;
  void set_ContentType(std::string type) override;
  void set_UserAgent(std::string agent) override;
  void set_ContentLength(std::int64_t length) override;
  void SetHeaders(HttpRequestHeader key, std::string value) override;
  Shared<MemoryStream> GetRequestStream() override;
  void BeginGetResponse();
  std::string GetStatusCode() override;
  std::optional<Bytes> EndGetData() override;
  void Abort() override;

  /// The callbacks are not used: the host reports the end with a message.
  void start(AsyncCallback, MAsyncCallback, Any) override { BeginGetResponse(); }

 private:
  /// Calls the host, with the client's number as the first argument.
  Any host(std::string_view method, AnyList arguments = {}) const;

  Shared<android_host::JavaObject> nettyHttp;
  Shared<MemoryStream> postData;
  std::string m_Method;
  int m_ID;
};

}  // namespace dance
