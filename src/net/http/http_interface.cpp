/*
 * Puts one request on one of three transports and passes each operation on to it. The constructor
 * copies the manager's switches, so changing them later doesn't move a request that exists. For
 * the Android host's transport it also keeps the callback itself and registers under an id,
 * through which the manager finds it again when the host reports the end.
 */
#include "net/http/http_interface.h"

#include "foundation/log/client_log.h"
#include "net/http/http_util.h"

namespace dance {

HttpInterface::HttpInterface(std::string url)
    : m_isEngine(HttpUtil::Instance->get_IsUseEngineHttp()), m_isNetty(HttpUtil::Instance->get_IsUseNativeHttp()), m_url(url) {
  if (m_isNetty) {
    // The id is drawn first because the transport is made with it and the manager's table uses the
    // same one.
    m_ID = HttpUtil::Instance->GetHttpID();
    m_nettyRequest = make<NettyHttpAndroid>(url, m_ID);
  } else if (m_isEngine) {
    m_engineWebRequest = make<EngineWebRequestWrap>(url);
  } else {
    m_webRequest = make<DirectHttpRequest>(url);
  }
  HOTFIX_NEW(url);
  if (m_isNetty) HttpUtil::Instance->AddHttpInterface(m_ID, this);  // last: the manager must not keep a half-made request
}

HttpTransport& HttpInterface::transport() const {
  // Must test in the constructor's order: with both switches on, only m_nettyRequest was made.
  if (m_isNetty) return *m_nettyRequest;
  if (m_isEngine) return *m_engineWebRequest;
  return *m_webRequest;
}

Shared<MemoryStream> HttpInterface::GetRequestStream() {
  HOTFIX(GetRequestStream);
  try {
    return transport().GetRequestStream();
  } catch (const std::exception& failure) {
    ClientLog::Instance->Log(std::string("Cann`t Connected server:") + failure.what());
    return nullptr;
  }
}

void HttpInterface::BeginGetResponse(AsyncCallback callback, MAsyncCallback mcallback, Any state) {
  HOTFIX(BeginGetResponse, callback, mcallback, state);
  if (m_isNetty) {
    // Stored before the start, so that they are there when the end is reported. The other
    // transports get theirs through start alone.
    m_callback = mcallback;
    m_AsyncState = state;
  }
  transport().start(callback, mcallback, state);
}

void HttpInterface::Callback() {
  HOTFIX(Callback);
  // The copy stays valid when the receiver calls Abort, which empties m_callback.
  if (const auto tell = m_callback) tell(m_AsyncState);
}

Shared<HttpResponse> HttpInterface::EndGetResponse(Shared<AsyncResult> asyncResult) {
  HOTFIX(EndGetResponse, asyncResult);
  return transport().EndGetResponse(asyncResult);
}

void HttpInterface::Abort() {
  HOTFIX(Abort);
  m_callback = nullptr;
  m_AsyncState = {};
  transport().Abort();
  // Ends the id's registration, so a late report from the host finds no request.
  if (m_isNetty) HttpUtil::Instance->RemoveHttpInterface(m_ID);
}

MEMBERS(HttpInterface) {
  return {WRITEONLY(Method), WRITEONLY(Timeout), WRITEONLY(ContentType), WRITEONLY(UserAgent), WRITEONLY(ContentLength),
          WRITEONLY(Proxy), READONLY(RequestUri), METHOD(SetHeaders), METHOD(GetRequestStream), METHOD(BeginGetResponse),
          METHOD(Callback), METHOD(Update), METHOD(EndGetResponse), METHOD(EndGetStatusCode), METHOD(EndGetData),
          METHOD(Abort), HIDDEN_FIELD(m_webRequest), HIDDEN_FIELD(m_nettyRequest), HIDDEN_FIELD(m_engineWebRequest),
          HIDDEN_FIELD(m_isEngine), HIDDEN_FIELD(m_isNetty), HIDDEN_FIELD(m_url), HIDDEN_FIELD(m_ID),
          HIDDEN_FIELD(m_callback), HIDDEN_FIELD(m_AsyncState), CONSTRUCTOR(std::string)};
}

}  // namespace dance
