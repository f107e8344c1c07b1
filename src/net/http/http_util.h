// Sends HTTP requests for host code and scripts, but not downloads and uploads. Every callback runs on the main thread, inside
// Update. A request that still waits after ten seconds is reported there with status RequestTimeout; one that fails earlier may
// only be logged.
#pragma once
#include "engine/binding/map.h"
#include "foundation/singleton.h"
#include "net/http/http_interface.h"

namespace dance {

class URLParams;

using URLCallback = Callback<void(HttpStatusCode statusCode, Shared<Map> tabel, Shared<List<Any>> list, Any objParam)>;
using URLCallback2 = Callback<void(Shared<URLParams> ParamURL)>;

/// One request: its callback, and what came back.
class URLParams : public Object {
  CLASS(URLParams, Object)
 public:
  URLParams() { HOTFIX_NEW(); }

  Any Param;
  Shared<HttpInterface> request;
  URLCallback Callback;
  URLCallback2 Callback2;
  LuaFunctionRef LuaCallback, LuaCallback2;
  int iResponseType = 0;  // see HttpUtil::ResponseType
  int ExceptionTipId = 0;
  std::string ReqURL;
  Shared<MemoryStream> ResponseStream;
  HttpStatusCode StatusCode = HttpStatusCode::RequestTimeout;
};

class HttpUtil : public Object {
  CLASS(HttpUtil, Object)
 public:
  HttpUtil() { HOTFIX_NEW(); }
  static HttpUtil* get_Instance();
  static constexpr InstanceOf<HttpUtil> Instance{};

  /// Which transport new requests use: the Android host's, the engine's, or a direct one if neither is set. The host's wins.
  bool get_IsUseNativeHttp() { HOTFIX(get_IsUseNativeHttp); return m_isNetty; }
  void set_IsUseNativeHttp(bool use) { HOTFIX(set_IsUseNativeHttp, use); m_isNetty = use; }
  bool get_IsUseEngineHttp() { HOTFIX(get_IsUseEngineHttp); return m_isEngine; }
  void set_IsUseEngineHttp(bool use) { HOTFIX(set_IsUseEngineHttp, use); m_isEngine = use; }

  int GetHttpID();
  void AddHttpInterface(int key, HttpInterface* value);
  void RemoveHttpInterface(int key);
  /// Passes on the Android host's report that the request with this id has ended.
  void CallbackHttpInterface(int key);

  /// Sends a GET whose JSON reply goes to the record's callbacks. Without a callback, nothing is sent.
  void RequestUrl(std::string szUrl, Shared<URLParams> Params, bool bLogURLAlways);
  void RequestUrl(std::string szUrl, Shared<URLParams> Params) { RequestUrl(szUrl, Params, false); }
  /// Sends a GET whose reply is ignored.
  void RequestUrl(std::string szUrl);
  void RequestUrl2(std::string szUrl);
  /// Sends a request that the caller has prepared. The callback gets the whole record.
  void RequestUrl(Shared<HttpInterface> WebReq, URLCallback2 Callback, Any objParam);
  void RequestUrl3(Shared<HttpInterface> WebReq, URLCallback2 Callback, Any objParam);

  void Update();

  /// A request that waits for its answer.
  class RequestData : public Object {
    CLASS(RequestData, Object)
   public:
    RequestData() { HOTFIX_NEW(); }
    Shared<URLParams> Param;
    float fTimeOut = 0;  // the deadline, in real seconds since the client started
  };

 private:
  enum ResponseType { Json = 1, None, Record };

  void begin(const Shared<URLParams>& record);
  void sendWithoutReply(const std::string& url, const char* line);
  void sendPrepared(const Shared<HttpInterface>& request, const URLCallback2& callback, const Any& parameter,
                    const char* line);
  void timeOut(const Shared<URLParams>& record);
  void tellRecord(const Shared<URLParams>& record);

  void AddRequest(Shared<URLParams> Param);
  void RemoveRequest(Shared<URLParams> Param);
  void ResponseUrl1(Shared<AsyncResult> ar);
  void ResponseUrl2(Shared<AsyncResult> ar);
  void CallbackUrl1(Any ar);
  void CallbackUrl2(Any ar);
  void DoResponse1(Shared<URLParams> Param);
  void DoResponse3(Shared<URLParams> Param);
  void LogWebException(Shared<WebFailure> TheException, Shared<URLParams> Param);

  Shared<List<Shared<RequestData>>> m_RequestLst = make<List<Shared<RequestData>>>();
  Shared<List<Shared<URLParams>>> m_ResponseList = make<List<Shared<URLParams>>>();
  Shared<Map> m_HttpInterfaceDic = make<Map>();  // requests of the Android host, by their number
  int m_HttpID = 0;
  bool m_isNetty = true, m_isEngine = false;
};

}  // namespace dance
