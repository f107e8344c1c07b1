/*
 * Gathers a request's settings, hands them to WebRequest::send, and learns of the end by polling.
 * Method, content type and body enter call_ only in BeginGetResponse, so later changes to these
 * three don't reach the request that was sent. Update then calls the callback, whose receiver
 * reads GetStatusCode and EndGetData. Both must be read before Abort, which drops the request that
 * they read from.
 */
#include "net/http/engine_web_request_wrap.h"

#include "engine/requests/url.h"
#include "foundation/log/client_log.h"

namespace dance {

EngineWebRequestWrap::EngineWebRequestWrap(std::string url) : call_{.url = url, .sizeLimit = longestReply} { HOTFIX_NEW(url); }

void EngineWebRequestWrap::set_Method(std::string method) {
  HOTFIX(set_Method, method);
  // An empty method keeps the previous one, which is GET at first.
  if (!method.empty()) m_Method = method;
}
void EngineWebRequestWrap::set_Timeout(int milliseconds) {
  HOTFIX(set_Timeout, milliseconds);
  call_.wholeLimit = float(milliseconds / 1000);
}
void EngineWebRequestWrap::set_ContentType(std::string type) {
  HOTFIX(set_ContentType, type);
  m_ContentType = type;
}
void EngineWebRequestWrap::set_UserAgent(std::string agent) {
  HOTFIX(set_UserAgent, agent);
  call_.setHeader("User-Agent", agent);
}
void EngineWebRequestWrap::SetHeaders(HttpRequestHeader key, std::string value) {
  HOTFIX(SetHeaders, key, value);
  if (!value.empty()) call_.setHeader(headerField(nameOf(key)), value);
}

Shared<MemoryStream> EngineWebRequestWrap::GetRequestStream() {
  HOTFIX(GetRequestStream);
  // Each call replaces the stream, so bytes written to an earlier one are not sent.
  return postData = make<MemoryStream>();
}

void EngineWebRequestWrap::BeginGetResponse(MAsyncCallback mcallback, Any state) {
  HOTFIX(BeginGetResponse, mcallback, state);
  // Abort is final: after it nothing is sent and no callback comes.
  if (aborted_) return;
  m_callback = mcallback;
  m_AsyncState = state;
  call_.method = m_Method;
  // With another method, postData and m_ContentType are left out even if they were set.
  if (m_Method == "POST") {
    ClientLog::Instance->LogErrorEx("BeginGetResponse:POST");
    if (postData) {
      call_.body = postData->bytes;
      ClientLog::Instance->LogErrorEx("BeginGetResponse:data" + std::to_string(call_.body.size()));
    }
    if (!m_ContentType.empty()) {
      call_.setHeader("Content-Type", m_ContentType);
      ClientLog::Instance->LogErrorEx("BeginGetResponse:contentType" + m_ContentType);
    }
  }
  engineHttp = WebRequest::send(call_);
  isSend = true;
}

void EngineWebRequestWrap::Update() {
  HOTFIX(Update);
  if (!isSend || !engineHttp || !engineHttp->done()) return;
  // Cleared before the callback, so that one send is reported once.
  isSend = false;
  // Calls a copy, since the receiver may call Abort, which empties m_callback during the call.
  if (const auto tell = m_callback) tell(m_AsyncState);
}

std::string EngineWebRequestWrap::GetStatusCode() {
  HOTFIX(GetStatusCode);
  if (!engineHttp) return {};
  if (engineHttp->error().empty()) return "OK";
  ClientLog::Instance->LogError("GetStatusCode:" + engineHttp->error() + "  Url:" + masked(call_.url));
  return {};
}

std::optional<Bytes> EngineWebRequestWrap::EndGetData() {
  HOTFIX(EndGetData);
  // Without a request there is no value at all, while an empty reply is a value of size zero.
  if (!engineHttp) return {};
  const Bytes& bytes = engineHttp->bytes();
  const std::string size = bytes.empty() ? "" : std::to_string(bytes.size());
  ClientLog::Instance->LogErrorEx("EndGetData:" + size + "  Url:" + masked(call_.url));
  return bytes;
}

void EngineWebRequestWrap::Abort() {
  HOTFIX(Abort);
  engineHttp = nullptr;
  postData = nullptr;
  m_callback = nullptr;
  m_AsyncState = {};
  aborted_ = true;
}

std::string EngineWebRequestWrap::getHost(std::string url) {
  HOTFIX_STATIC(getHost, url);
  // With http the separator is at 4, so the search for the slash starts at 7, behind the
  // separator's own slashes. If no slash follows, the whole text is kept.
  const auto scheme = url.find("://");
  return scheme == url.npos ? url : url.substr(0, url.find('/', scheme + 3));
}

MEMBERS(EngineWebRequestWrap) {
  return {WRITEONLY(Method), WRITEONLY(Timeout), WRITEONLY(ContentType), WRITEONLY(UserAgent), WRITEONLY(ContentLength),
          METHOD(SetHeaders), METHOD(GetRequestStream), METHOD(BeginGetResponse), METHOD(Update), METHOD(GetStatusCode),
          METHOD(EndGetData), METHOD(Abort), METHOD(getHost), HIDDEN_FIELD(engineHttp), HIDDEN_FIELD(postData),
          HIDDEN_FIELD(m_Method), HIDDEN_FIELD(m_ContentType), HIDDEN_FIELD(m_callback), HIDDEN_FIELD(m_AsyncState),
          HIDDEN_FIELD(isSend), CONSTRUCTOR(std::string)};
}

}  // namespace dance
