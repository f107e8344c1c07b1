/*
 * Forwards a request's settings, start and results to a client object on the Android host. The
 * constructor registers the client under its number, the setters fill in the request,
 * BeginGetResponse starts it, and GetStatusCode and EndGetData fetch the outcome. These calls go
 * through `host`, which puts the number in front and does nothing without a manager object. After
 * Abort that object is gone, so later calls have no effect.
 */
#include "net/http/netty_http_android.h"

#include "engine/system_facts.h"

namespace dance {

NettyHttpAndroid::NettyHttpAndroid(std::string url, int id) : m_ID(id) {
  if (systemFacts.platform == RunningPlatform::Android)
    nettyHttp = android_host::call("com.brova.nativesocket.MHttpClientMgr", "GetInstance").object<android_host::JavaObject>();
  // The number must be registered before anything else: the host looks the client up by it and
  // throws when it is unknown.
  host("AddMHttpClient");
  host("SetUrl", {url});
  HOTFIX_NEW(url, id);
}

Any NettyHttpAndroid::host(std::string_view method, AnyList arguments) const {
  if (!nettyHttp || systemFacts.platform != RunningPlatform::Android) return {};
  arguments.insert(arguments.begin(), m_ID);
  return android_host::call(nettyHttp, method, arguments);
}

void NettyHttpAndroid::set_Method(std::string method) {
  HOTFIX(set_Method, method);
  // Kept here as well, because BeginGetResponse chooses the host's method by it.
  m_Method = method;
  host("SetMethod", {method});
}
void NettyHttpAndroid::set_Timeout(int milliseconds) {
  HOTFIX(set_Timeout, milliseconds);
  // The host is given whole seconds: 15000 becomes 15, and a remainder is dropped.
  host("SetTimeout", {milliseconds / 1000});
}
void NettyHttpAndroid::set_ContentType(std::string type) {
  HOTFIX(set_ContentType, type);
  host("SetContentType", {type});
}
void NettyHttpAndroid::set_UserAgent(std::string agent) {
  HOTFIX(set_UserAgent, agent);
  host("SetUserAgent", {agent});
}
void NettyHttpAndroid::set_ContentLength(std::int64_t length) {
  HOTFIX(set_ContentLength, length);
  host("SetContentLength", {length});
}
void NettyHttpAndroid::SetHeaders(HttpRequestHeader key, std::string value) {
  HOTFIX(SetHeaders, key, value);
  if (!value.empty()) host("SetHeaders", {nameOf(key), value});
}

Shared<MemoryStream> NettyHttpAndroid::GetRequestStream() {
  HOTFIX(GetRequestStream);
  // The caller writes the body into this shared stream. It is read in BeginGetResponse, so the
  // writing must be finished by then. A second call starts an empty body.
  return postData = make<MemoryStream>();
}

void NettyHttpAndroid::BeginGetResponse() {
  HOTFIX(BeginGetResponse);
  if (m_Method == "POST")
    host("BeginGetResponsePost", {bodyOf(postData)});
  else
    host("BeginGetResponse");
}

std::string NettyHttpAndroid::GetStatusCode() {
  HOTFIX(GetStatusCode);
  return host("GetStatusCode").as<std::string>();
}
std::optional<Bytes> NettyHttpAndroid::EndGetData() {
  HOTFIX(EndGetData);
  return host("EndGetData").as<std::optional<Bytes>>();
}

void NettyHttpAndroid::Abort() {
  HOTFIX(Abort);
  // This has to come before the manager is dropped, since `host` does nothing without it and the
  // client would stay registered.
  host("RemoveMHttpClient");
  nettyHttp = nullptr;
  postData = nullptr;
}

MEMBERS(NettyHttpAndroid) {
  return {WRITEONLY(Method),      WRITEONLY(Timeout),        WRITEONLY(ContentType),   WRITEONLY(UserAgent),
          WRITEONLY(ContentLength), METHOD(SetHeaders),      METHOD(GetRequestStream), METHOD(BeginGetResponse),
          METHOD(GetStatusCode),  METHOD(EndGetData),        METHOD(Abort),            HIDDEN_FIELD(nettyHttp),
          HIDDEN_FIELD(postData), HIDDEN_FIELD(m_Method),    HIDDEN_FIELD(m_ID),       CONSTRUCTOR(std::string, int)};
}

}  // namespace dance
