/*
 * Sends requests, keeps them in m_RequestLst with a deadline, and delivers what came back. When a
 * transport reports the end, ResponseUrl1 or CallbackUrl1 fills the record and moves it to
 * m_ResponseList; ResponseUrl2 and CallbackUrl2 serve requests whose reply nobody wants, and queue
 * nothing. Update first polls the pending requests or times them out, then hands the queued
 * records to their callbacks. The URLParams record travels through all of this as the state given
 * to the transport.
 */
#include "net/http/http_util.h"

#include "engine/clock.h"
#include "engine/requests/url.h"
#include "foundation/log/client_log.h"
#include "luahost/message_box.h"
#include "net/http/json_reply.h"

namespace dance {

namespace {

constexpr float patience = 10;  // seconds until a request counts as unanswered

/// Makes a call that may fail: a failure is logged and doesn't stop the others.
template <class F>
void guarded(const F& call) {
  try {
    call();
  } catch (const std::exception& failure) {
    // WebError is a runtime_error, so it ends here too when a call lets it through.
    ClientLog::Instance->LogError(failure.what());
  }
}

/// Logs why a reply is incomplete. The part that has arrived is delivered all the same, with the status RequestTimeout.
void logUnreadable(const URLParams& record, const std::string& why) {
  ClientLog::Instance->LogErrorEx("the reply of " + masked(record.ReqURL) + " can not be read: " + why);
}

// The parameter type picks the overload: methods that take an AsyncResult become an AsyncCallback,
// those that take an Any become an MAsyncCallback. The manager is looked up when the callback
// runs.
AsyncCallback whenDone(void (HttpUtil::*method)(Shared<AsyncResult>)) {
  return AsyncCallback([method](Shared<AsyncResult> ar) { (HttpUtil::get_Instance()->*method)(ar); });
}
MAsyncCallback whenDone(void (HttpUtil::*method)(Any)) {
  return MAsyncCallback([method](Any ar) { (HttpUtil::get_Instance()->*method)(ar); });
}

}  // namespace

HttpUtil* HttpUtil::get_Instance() {
  HOTFIX_STATIC(get_Instance);
  static const auto instance = make<HttpUtil>();
  return instance;
}

// ---- ids of the Android host

int HttpUtil::GetHttpID() {
  HOTFIX(GetHttpID);
  // The first id is 1. After 2147483646 the count goes on at 0, so the addition can't overflow.
  return m_HttpID = m_HttpID >= std::numeric_limits<int>::max() - 1 ? 0 : m_HttpID + 1;
}

void HttpUtil::AddHttpInterface(int key, HttpInterface* value) {
  HOTFIX(AddHttpInterface, key, value);
  // An id that is still in use keeps its request; the new one is not entered.
  if (m_HttpInterfaceDic->ContainsKey(key))
    engine_log::error("AddHttpInterface error");
  else
    m_HttpInterfaceDic->set_Item(key, value);
}

void HttpUtil::RemoveHttpInterface(int key) {
  HOTFIX(RemoveHttpInterface, key);
  if (!m_HttpInterfaceDic->Remove(key)) engine_log::error("RemoveHttpInterface error");
}

void HttpUtil::CallbackHttpInterface(int key) {
  HOTFIX(CallbackHttpInterface, key);
  if (!m_HttpInterfaceDic->ContainsKey(key)) return engine_log::error("CallbackHttpInterface error");
  // Holds the request for the length of the call, because its receiver may call Abort, which takes
  // the entry out of the table.
  const Shared<HttpInterface> request = m_HttpInterfaceDic->get_Item(key).object<HttpInterface>();
  if (request) request->Callback();
}

// ---- sending

void HttpUtil::AddRequest(Shared<URLParams> Param) {
  HOTFIX(AddRequest, Param);
  if (!Param) return;
  auto pending = make<RequestData>();
  pending->Param = Param;
  // A request added at 100 seconds is due at 110. The clock is real time, and the deadline isn't
  // extended when data arrives.
  pending->fTimeOut = float(gameClock.realTime) + patience;
  m_RequestLst->Add(pending);
}

void HttpUtil::RemoveRequest(Shared<URLParams> Param) {
  HOTFIX(RemoveRequest, Param);
  auto& all = m_RequestLst->items;
  // The first match is enough: the senders either make a new record or, in RequestUrl, first erase
  // the entries of a record that is used again.
  const auto at = std::ranges::find_if(all, [&](auto& each) { return each->Param == Param; });
  if (at != all.end()) all.erase(at);
}

// Hands over both kinds of callback, since the transport decides which it uses. The record goes
// along as the state, and its iResponseType must be set by now, because it chooses between the
// methods that deliver a reply and those that only finish the request.
void HttpUtil::begin(const Shared<URLParams>& record) {
  const bool reply = record->iResponseType != None;
  record->request->BeginGetResponse(whenDone(reply ? &HttpUtil::ResponseUrl1 : &HttpUtil::ResponseUrl2),
                                    whenDone(reply ? &HttpUtil::CallbackUrl1 : &HttpUtil::CallbackUrl2), record);
}

void HttpUtil::RequestUrl(std::string szUrl, Shared<URLParams> Params, bool bLogURLAlways) {
  HOTFIX(RequestUrl, szUrl, Params, bLogURLAlways);
  // Callback2 and LuaCallback2 don't count here, as a Json reply goes only to the other two.
  if (!Params || !(Params->Callback || Params->LuaCallback) || szUrl.empty()) return;
  // Ends the record's previous request: its answer would be taken for the answer to this one.
  if (std::erase_if(m_RequestLst->items, [&](auto& each) { return each->Param == Params; })) {
    // Logged before ReqURL is overwritten below, so the line names the address of the request that
    // is given up.
    engine_log::warning("The request for " + masked(Params->ReqURL) + " ends without an answer: its URLParams are used again");
    if (Params->request) guarded([&] { Params->request->Abort(); });
  }
  Params->iResponseType = Json;
  Params->ReqURL = szUrl;
  Params->ResponseStream = nullptr;  // may be left from an earlier request with this record
  // Stays like this unless a complete reply comes, so a record that is delivered without one says
  // RequestTimeout.
  Params->StatusCode = HttpStatusCode::RequestTimeout;
  // Entered before the start: if starting fails after the request object was made, the entry
  // remains and Update reports it at the deadline.
  AddRequest(Params);
  guarded([&] {
    Params->request = make<HttpInterface>(szUrl);
    begin(Params);
  });
  const std::string line = "RequestURL URLParams : " + masked(szUrl);
  bLogURLAlways ? ClientLog::Instance->LogError(line) : ClientLog::Instance->LogErrorEx(line);
}

// The new record has no callbacks. If the answer doesn't come in time, the request is aborted and
// nobody is told.
void HttpUtil::sendWithoutReply(const std::string& url, const char* line) {
  auto record = make<URLParams>();
  record->iResponseType = None;
  record->ReqURL = url;
  AddRequest(record);
  guarded([&] {
    record->request = make<HttpInterface>(url);
    begin(record);
    ClientLog::Instance->LogErrorEx(line + masked(url));
  });
}
void HttpUtil::RequestUrl(std::string szUrl) {
  HOTFIX(RequestUrl, szUrl);
  sendWithoutReply(szUrl, "RequestURL string : ");
}
void HttpUtil::RequestUrl2(std::string szUrl) {
  HOTFIX(RequestUrl2, szUrl);
  sendWithoutReply(szUrl, "RequestURL2: ");
}

void HttpUtil::sendPrepared(const Shared<HttpInterface>& request, const URLCallback2& callback, const Any& parameter,
                            const char* line) {
  if (!request) return;
  auto record = make<URLParams>();
  // The caller's request already has its method, headers and body. Its record has only Callback2,
  // so both a reply and a time-out reach the caller through tellRecord.
  record->request = request;
  record->Callback2 = callback;
  record->Param = parameter;
  record->iResponseType = Record;
  record->ReqURL = request->get_RequestUri();
  AddRequest(record);
  guarded([&] {
    begin(record);
    ClientLog::Instance->LogErrorEx(line + masked(record->ReqURL));
  });
}
void HttpUtil::RequestUrl(Shared<HttpInterface> WebReq, URLCallback2 Callback, Any objParam) {
  HOTFIX(RequestUrl, WebReq, Callback, objParam);
  sendPrepared(WebReq, Callback, objParam, "RequestURL URLCallback2 : ");
}
void HttpUtil::RequestUrl3(Shared<HttpInterface> WebReq, URLCallback2 Callback, Any objParam) {
  HOTFIX(RequestUrl3, WebReq, Callback, objParam);
  sendPrepared(WebReq, Callback, objParam, "RequestUrl3: ");
}

// ---- the end of a request, as its transport tells it

void HttpUtil::ResponseUrl1(Shared<AsyncResult> ar) {
  HOTFIX(ResponseUrl1, ar);
  const Shared<URLParams> record = ar ? ar->AsyncState.object<URLParams>() : nullptr;
  if (!record || !record->request) return;
  // Taken off the pending list first, so that Update can't time out a request that has ended.
  RemoveRequest(record);
  try {
    const auto response = record->request->EndGetResponse(ar);
    // Another 2xx status, such as 204, also arrives here as a response. It is logged, and the
    // record is queued without a stream and with the status RequestTimeout: a Record callback
    // still runs, while DoResponse1 stops at the missing stream.
    if (response->StatusCode == HttpStatusCode::OK) {
      record->ResponseStream = response->GetResponseStream();
      if (response->broken.empty())
        record->StatusCode = response->StatusCode;
      else
        logUnreadable(*record, response->broken);
    } else {
      ClientLog::Instance->LogErrorEx("==> ResponseUrl1 error : StatusCode = " + nameOf(response->StatusCode) +
                                      "; URL = " + masked(record->ReqURL));
    }
    // Drops only the response's own reference. The stream lives on in the record.
    response->Close();
    record->request->Abort();
    // Queued instead of delivered here, so that the callbacks run in Update.
    m_ResponseList->Add(record);
  } catch (const WebError& error) {
    // The record is not queued, so after a failure like this its callbacks are not called.
    LogWebException(error.failure, record);
  }
}

void HttpUtil::ResponseUrl2(Shared<AsyncResult> ar) {
  HOTFIX(ResponseUrl2, ar);
  const Shared<URLParams> record = ar ? ar->AsyncState.object<URLParams>() : nullptr;
  if (!record || !record->request) return;
  try {
    const auto response = record->request->EndGetResponse(ar);
    // Nobody is told about this request, so its status is noted, the body is dropped unread and
    // nothing is queued.
    record->StatusCode = response->StatusCode;
    response->Close();
    RemoveRequest(record);
  } catch (const WebError& error) {
    LogWebException(error.failure, record);
  }
  record->request->Abort();
}

// The counterpart of ResponseUrl1 for transports that give a status text and bytes. The text has
// to equal the name of HttpStatusCode::OK; an empty text, as the engine's transport gives after an
// error, counts as a failure. In either case the record is queued, and the callbacks wait for
// Update.
void HttpUtil::CallbackUrl1(Any ar) {
  HOTFIX(CallbackUrl1, ar);
  const Shared<URLParams> record = ar.object<URLParams>();
  if (!record || !record->request) return;
  RemoveRequest(record);
  const std::string status = record->request->EndGetStatusCode();
  if (status == nameOf(HttpStatusCode::OK)) {
    // Made before the bytes are fetched, so that a Record callback finds an empty stream, not
    // null, when fetching fails.
    record->ResponseStream = make<MemoryStream>();
    try {
      const auto bytes = record->request->EndGetData();
      // Takes the same way out as a failed fetch: it is logged, and the status stays as it was.
      if (!bytes) throw std::runtime_error("the host has none");
      record->ResponseStream->bytes = *bytes;
      record->StatusCode = HttpStatusCode::OK;
    } catch (const std::exception& failure) {
      logUnreadable(*record, failure.what());
    }
  } else {
    ClientLog::Instance->LogErrorEx("==> CallbackUrl1 error : StatusCode = " + status + "; URL = " + masked(record->ReqURL));
  }
  // Only after status and bytes have been copied, since Abort may release what they are read from.
  record->request->Abort();
  m_ResponseList->Add(record);
}

void HttpUtil::CallbackUrl2(Any ar) {
  HOTFIX(CallbackUrl2, ar);
  const Shared<URLParams> record = ar.object<URLParams>();
  if (!record || !record->request) return;
  // Read before Abort, after which the engine's transport has no status to give.
  const bool good = record->request->EndGetStatusCode() == nameOf(HttpStatusCode::OK);
  record->StatusCode = good ? HttpStatusCode::OK : HttpStatusCode::RequestTimeout;
  record->request->Abort();
  RemoveRequest(record);
}

void HttpUtil::LogWebException(Shared<WebFailure> TheException, Shared<URLParams> Param) {
  HOTFIX(LogWebException, TheException, Param);
  if (!TheException) return;
  ClientLog::Instance->LogError(TheException->Message);
  // Without a connection or after a time-out there is no response, so the message is logged and no
  // tip appears. The tip needs both an answer from the server and an ExceptionTipId other than
  // zero.
  if (!TheException->Response) return;
  if (const auto body = TheException->Response->GetResponseStream())
    ClientLog::Instance->LogError(std::string(asText(body->bytes)));
  if (Param && Param->ExceptionTipId) MessageBox::Instance->CreateTipIdBox(Param->ExceptionTipId, 2, {});
}

// ---- the step of a frame

void HttpUtil::Update() {
  HOTFIX(Update);
  const auto now = float(gameClock.realTime);
  // Callbacks may send and end requests, so this walks a copy, and skips what is no longer pending.
  const auto pending = m_RequestLst->items;
  // Goes from the newest entry to the oldest. With two entries i is 1, then 0; with none the body
  // doesn't run.
  for (std::size_t i = pending.size(); i-- > 0;) {
    if (!m_RequestLst->Contains(pending[i])) continue;
    const auto record = pending[i]->Param;
    if (!record || !record->request) {
      // Without a request there is nothing to poll or abort, so the entry goes without a callback.
      m_RequestLst->Remove(pending[i]);
    } else if (pending[i]->fTimeOut <= now) {
      // Removed before the callbacks run, so one of them may send the same record again without
      // RequestUrl taking it for pending. The new entry isn't in the copy and is first polled in
      // the next Update.
      m_RequestLst->Remove(pending[i]);
      guarded([&] { record->request->Abort(); });
      timeOut(record);
    } else {
      // The engine's transport may find here that its request has ended. CallbackUrl1 then queues
      // the record, and the loop below delivers it in the same Update.
      guarded([&] { record->request->Update(); });
    }
  }
  // Takes the whole queue and leaves an empty one. Records queued while callbacks run wait for the
  // next Update, and the loop's list doesn't change under it.
  for (const auto& record : std::exchange(m_ResponseList->items, {})) {
    if (!record) continue;
    guarded([&] {
      if (record->iResponseType == Record) DoResponse3(record);
      if (record->iResponseType == Json) DoResponse1(record);
    });
    ClientLog::Instance->LogErrorEx("Do Response, StatusCode = " + nameOf(record->StatusCode) +
                                    "; URL = " + masked(record->ReqURL));
  }
}

// Reports a missed deadline directly, without the queue. Records with Callback or LuaCallback get
// the status and an empty reply; the others carry the status in the record itself. Each call is
// guarded on its own, so a host callback that throws doesn't keep the script's from running.
void HttpUtil::timeOut(const Shared<URLParams>& record) {
  constexpr auto status = HttpStatusCode::RequestTimeout;
  if (record->Callback || record->LuaCallback) {
    if (record->Callback) guarded([&] { record->Callback(status, nullptr, nullptr, {}); });
    if (record->LuaCallback) guarded([&] { record->LuaCallback(status, Any(), Any(), Any()); });
  } else {
    record->StatusCode = status;
    tellRecord(record);
  }
}

void HttpUtil::tellRecord(const Shared<URLParams>& record) {
  if (record->Callback2) guarded([&] { record->Callback2(record); });
  if (record->LuaCallback2) guarded([&] { record->LuaCallback2(record); });
}

void HttpUtil::DoResponse3(Shared<URLParams> Param) {
  HOTFIX(DoResponse3, Param);
  if (Param) tellRecord(Param);
}

// Turns the body into JSON for the callbacks. An empty or unparsable body ends here without a
// callback. An incomplete one that still parses is delivered, and its status RequestTimeout is how
// the receiver can tell.
void HttpUtil::DoResponse1(Shared<URLParams> Param) {
  HOTFIX(DoResponse1, Param);
  if (!Param || !Param->ResponseStream || !(Param->Callback || Param->LuaCallback)) return;
  std::string_view text = asText(Param->ResponseStream->bytes);
  // A UTF-8 byte order mark is three bytes long and not part of the JSON. A body of nothing else
  // becomes empty and stops at the next line.
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  if (text.empty()) return;
  const Any reply = readJson(text);
  if (!reply) return ClientLog::Instance->LogError("Unable to parse Json!");
  // The callbacks have one argument for a table and one for a list, so the reply is asked for as
  // both.
  const Shared<Map> table = reply.object<Map>();
  const Shared<List<Any>> list = reply.object<List<Any>>();
  if (Param->Callback) guarded([&] { Param->Callback(Param->StatusCode, table, list, Param->Param); });
  if (Param->LuaCallback) guarded([&] { Param->LuaCallback(Param->StatusCode, table, list, Param->Param); });
}

MEMBERS(URLParams) {
  return {FIELD(Param), FIELD(request), FIELD(Callback), FIELD(Callback2), FIELD(LuaCallback), FIELD(LuaCallback2),
          FIELD(iResponseType), FIELD(ExceptionTipId), FIELD(ReqURL), FIELD(ResponseStream), FIELD(StatusCode), CONSTRUCTOR()};
}

MEMBERS(HttpUtil::RequestData) { return {FIELD(Param), FIELD(fTimeOut), CONSTRUCTOR()}; }

MEMBERS(HttpUtil) {
  // RequestUrl has four overloads, so each is entered with its argument types.
  return {READONLY(Instance), PROPERTY(IsUseNativeHttp), PROPERTY(IsUseEngineHttp), METHOD(GetHttpID), METHOD(AddHttpInterface),
          METHOD(RemoveHttpInterface), METHOD(CallbackHttpInterface),
          OVERLOAD(RequestUrl, std::string, Shared<URLParams>, bool), OVERLOAD(RequestUrl, std::string, Shared<URLParams>),
          OVERLOAD(RequestUrl, std::string), OVERLOAD(RequestUrl, Shared<HttpInterface>, URLCallback2, Any),
          METHOD(RequestUrl2), METHOD(RequestUrl3), METHOD(Update), HIDDEN(AddRequest), HIDDEN(RemoveRequest),
          HIDDEN(ResponseUrl1), HIDDEN(ResponseUrl2), HIDDEN(CallbackUrl1), HIDDEN(CallbackUrl2), HIDDEN(DoResponse1),
          HIDDEN(DoResponse3), HIDDEN(LogWebException), HIDDEN_FIELD(m_RequestLst), HIDDEN_FIELD(m_ResponseList),
          HIDDEN_FIELD(m_HttpInterfaceDic), HIDDEN_FIELD(m_HttpID), HIDDEN_FIELD(m_isNetty), HIDDEN_FIELD(m_isEngine),
          HOST_CONSTRUCTOR};
}

}  // namespace dance
