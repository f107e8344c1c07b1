// Carries an HTTP request. Operations that a transport doesn't have do nothing.
#pragma once
#include "net/http/http_response.h"

namespace dance {

/// Called at the end of a request by transports that have no AsyncResult. It gets the state that was given at the start.
using MAsyncCallback = Callback<void(Any)>;

class HttpTransport : public Object {
  PLAIN_CLASS(HttpTransport, Object)
 public:
  virtual void set_Method(std::string method) = 0;
  virtual void set_Timeout(int milliseconds) = 0;
  virtual void set_ContentType(std::string type) = 0;
  virtual void set_UserAgent(std::string agent) = 0;
  virtual void set_ContentLength(std::int64_t) {}
  virtual void set_Proxy(Any) {}
  virtual void SetHeaders(HttpRequestHeader key, std::string value) = 0;
  /// Returns the stream that takes the body. Some transports begin a new one with each call.
  virtual Shared<MemoryStream> GetRequestStream() = 0;

  virtual void start(AsyncCallback callback, MAsyncCallback mcallback, Any state) = 0;
  virtual void Update() {}
  /// Each transport returns either a response, or a status text and the bytes.
  virtual Shared<HttpResponse> EndGetResponse(Shared<AsyncResult>) { return nullptr; }
  virtual std::string GetStatusCode() { return {}; }
  virtual std::optional<Bytes> EndGetData() { return {}; }
  virtual void Abort() = 0;

 protected:
  /// A longer reply is a failure.
  static constexpr std::int64_t longestReply = 64 << 20;
  static Any bodyOf(const Shared<MemoryStream>& stream) { return stream ? Any(stream->bytes) : Any(); }
};

}  // namespace dance
