/*
 * Runs the same HTTP cases over three transports, picked by two switches on the shared HttpUtil,
 * against a local server with prepared replies. A request goes out through RequestUrl with a
 * URLParams record or a prepared HttpInterface; its outcome is written to a record, and Update
 * lets the callbacks hear of it. Tests therefore wait with until(), which calls Update, or pair
 * runFrame with Update before they look at the results. Later tests check the calls made to a fake
 * Android host, the numbering of requests and the unescaping of text.
 */
#include "net/http/http_util.h"

#include "engine/requests/fault_server.h"
#include "engine/system_facts.h"
#include "heard_log.h"
#include "net/http/json_reply.h"
#include "platform/android/fake_host.h"
#include "script.h"

namespace dance {
namespace {

/// Takes the place of the network component.
class HostMessages : public Component {
  PLAIN_CLASS(HostMessages, Component)
 public:
  void HttpCallback(std::string id) { HttpUtil::Instance->CallbackHttpInterface(std::stoi(id)); }
};
MEMBERS(HostMessages) { return {METHOD(HttpCallback)}; }

FaultServer::Reply answer(const FaultServer::Request& r) {
  if (r.target == "/object") return {.body = R"({"say": "\"hi\"\n\u6b4c", "n": [1, 2.5, true, null]})"};
  // The quotes carry backslashes, so this is no JSON until it is unescaped to {"valid": "Y"}.
  if (r.target == "/escaped") return {.body = R"({\"valid\": \"Y\"})"};
  // Begins with a UTF-8 byte order mark, which has to be skipped before the bracket.
  if (r.target == "/array") return {.body = "\xEF\xBB\xBF[1, 2]"};
  // Valid JSON, but a string rather than an object or a list, so it counts as unreadable here.
  if (r.target == "/text") return {.body = "\"{}\""};
  if (r.target.starts_with("/silent")) return {.body = "x", .sent = 0, .silent = true};
  // Breaks off after 3 of the 8 bytes.
  if (r.target == "/cut") return {.body = "12345678", .sent = 3};
  if (r.target == "/none") return {.body = "no such page", .status = 404};
  if (r.target == "/echo") return {.body = r.method + " " + r.body};
  return {};
}

class Http : public testing::TestWithParam<const char*> {
 protected:
  void SetUp() override {
    SceneObject::create("ClientNetwork", &SceneObject::create("CommonScript")).add<HostMessages>();
    const std::string transport = GetParam();
    // For "direct" both switches are off, which leaves the third transport.
    HttpUtil::Instance->set_IsUseNativeHttp(transport == "host");
    HttpUtil::Instance->set_IsUseEngineHttp(transport == "engine");
    gameClock = {};
  }
  void TearDown() override {
    // The HttpUtil instance is shared by the tests of this program, so its switches are put back
    // for whichever test runs next.
    HttpUtil::Instance->set_IsUseNativeHttp(true);
    HttpUtil::Instance->set_IsUseEngineHttp(false);
    Engine::clear();
    vm::close();
  }
  /// Lets frames pass until the condition holds.
  static bool until(const std::function<bool()>& so) {
    // Update is called by hand after the frames' own work, because a request's callbacks wait for
    // it.
    return framesUntil([&] {
      HttpUtil::Instance->Update();
      return so();
    });
  }

  HeardLog log;
  FaultServer server{answer};
};

TEST_P(Http, GivesJsonRepliesToBothCallbacks) {
  const struct {
    const char *path, *want;
  } cases[] = {
      {"/object", "OK \"hi\"\n\xE6\xAD\x8C 4 1.0 nil 7"},
      {"/escaped", "OK Y 7"},
      {"/array", "OK nil 2 2.0 7"},
  };
  // Puts what the callback got into one line. For /object that is the status, the text, 4 entries,
  // the first one as 1.0 because numbers arrive as floating point, nil for null, and the param 7.
  lua("function heard(status, map, list, param)"
      "  local parts = {tostring(status)}"
      "  if map and map:ContainsKey('valid') then parts[2] = map:get_Item('valid')"
      "  elseif map then"
      "    local n = map:get_Item('n')"
      "    parts[2] = map:get_Item('say') .. ' ' .. #n .. ' ' .. n[0] .. ' ' .. tostring(n[3])"
      "  else parts[2] = 'nil ' .. #list .. ' ' .. list[1] end"
      "  reply = table.concat(parts, ' ') .. ' ' .. param end");
  for (auto& c : cases) {
    lua("reply = nil params = Host.URLParams() params.Param = 7 params.LuaCallback = heard "
        "Host.HttpUtil.Instance:RequestUrl('" + server.address + c.path + "', params)");
    auto params = make<URLParams>();
    int told = 0;
    params->Callback = URLCallback([&](HttpStatusCode status, Shared<Map> table, Shared<List<Any>> list, Any) {
      // Counts only an OK reply with exactly one of table and list: if both or neither are set,
      // the two negations are equal and nothing is added.
      told += status == HttpStatusCode::OK && !table != !list;
    });
    HttpUtil::Instance->RequestUrl(server.address + c.path, params);
    EXPECT_TRUE(until([&] { return told == 1 && lua("return reply") != "nil"; })) << c.path;
    EXPECT_EQ(lua("return reply"), c.want);
  }
}

TEST_P(Http, TellsNobodyWhereThereIsNoReply) {
  int told = 0;
  const auto ask = [&](const char* path) {
    auto params = make<URLParams>();
    params->Callback = URLCallback([&](auto...) { ++told; });
    HttpUtil::Instance->RequestUrl(server.address + path, params, true);
    // A new record is made for each question, so an OK status in it can only come from this
    // request. A refused page shows up in the log instead.
    return until([&] { return params->StatusCode == HttpStatusCode::OK || log.has("404") || log.has("NotFound"); });
  };
  EXPECT_TRUE(ask("/text"));
  EXPECT_TRUE(until([&] { return log.has("Unable to parse Json!"); }));
  EXPECT_TRUE(ask("/empty"));
  EXPECT_TRUE(ask("/none"));
  // Twenty more frames give a late callback the chance to show itself before the count is checked.
  for (int i = 0; i < 20; ++i) until([] { return true; });
  EXPECT_EQ(told, 0);
  HttpUtil::Instance->RequestUrl("", make<URLParams>());
  auto silent = make<URLParams>();
  log.lines.clear();
  HttpUtil::Instance->RequestUrl(server.address, silent);
  EXPECT_EQ(log.lines, "") << "nobody wants the reply, so nothing is asked";
}

TEST_P(Http, SendsWhatACallerPrepared) {
  auto request = make<HttpInterface>(server.address + "/echo");
  request->set_Method("POST");
  request->set_Timeout(10000);
  request->set_ContentType("text/html");
  request->set_ContentType("text/plain");
  request->SetHeaders(HttpRequestHeader::IfModifiedSince, "today");
  request->GetRequestStream()->Write("h");
  // On the "host" and "engine" transports the second Write replaces the first, so they send "i";
  // "direct" joins the two into "hi".
  request->GetRequestStream()->Write("i");
  Shared<URLParams> answered;
  HttpUtil::Instance->RequestUrl(request, URLCallback2([&](Shared<URLParams> record) { answered = record; }), 5);
  ASSERT_TRUE(until([&] { return bool(answered); }));
  EXPECT_EQ(answered->StatusCode, HttpStatusCode::OK);
  const auto body = answered->ResponseStream->bytes;
  EXPECT_EQ(std::string(body.begin(), body.end()), GetParam() == std::string("direct") ? "POST hi" : "POST i");
  EXPECT_EQ(answered->Param, Any(5));
  const auto headers = server.requests().back().headers;
  EXPECT_NE(headers.find("Content-Type: text/plain"), std::string::npos) << headers;
  EXPECT_EQ(headers.find("text/html"), std::string::npos) << headers;
  EXPECT_NE(headers.find("If-Modified-Since: today"), std::string::npos) << headers;
}

TEST_P(Http, ReportsAReplyThatBrokeOff) {
  lua("Host.HttpUtil.Instance:RequestUrl(Host.HttpInterface('" + server.address + "/cut'), function(r) told = r end, nil)");
  EXPECT_TRUE(until([] { return lua("return told") != "nil"; }));
  // A broken reply is reported as RequestTimeout on each transport, but only "direct" keeps the 3
  // bytes that came; the others have no stream.
  EXPECT_EQ(lua("local s = told.ResponseStream return told.StatusCode, s and s:Read(9)"),
            GetParam() == std::string("direct") ? "RequestTimeout 123" : "RequestTimeout nil");
}

TEST_P(Http, ForgetsTheReplyBefore) {
  lua("told = 0 params = Host.URLParams() params.LuaCallback = function() told = told + 1 end "
      "function ask(path) Host.HttpUtil.Instance:RequestUrl('" + server.address + "' .. path, params) end ask '/array'");
  EXPECT_TRUE(until([] { return lua("return told") == "1"; }));
  lua("ask '/none'");
  EXPECT_TRUE(until([&] { return log.has("404") || log.has("NotFound"); }));
  HttpUtil::Instance->Update();
  // The record held OK and a body from /array. The failed request has wiped both, and the callback
  // was not called again.
  EXPECT_EQ(lua("return told, params.StatusCode, params.ResponseStream"), "1 RequestTimeout nil");
  // Both requests use the same record, and the later one takes it over. When the silent one runs
  // out of time at the long frame below, it must change neither the record nor the count.
  lua("ask '/silent' ask '/array'");
  EXPECT_TRUE(until([] { return lua("return told") == "2"; }));
  Engine::runFrame(20);
  HttpUtil::Instance->Update();
  EXPECT_EQ(lua("return told, params.StatusCode"), "2 OK") << "the first of the two is forgotten";
  EXPECT_TRUE(log.has("The request for " + server.address + "/silent ends without an answer")) << log.lines;
}

TEST_P(Http, ReportsWhatNobodyAnswered) {
  std::string told;
  const auto ask = [&](const char* name, bool fails) {
    auto params = make<URLParams>();
    params->Param = 1;
    params->Callback = URLCallback([=, &told](HttpStatusCode status, auto, auto, Any param) {
      // The "!" would show that the param came along. It is missing from the expected text
      // although Param was set to 1, so a timeout is told without it.
      told += name + nameOf(status) + (param ? "!" : "") + " ";
      // The failing callback is told first, which shows that its exception does not keep the next
      // one from being called.
      if (fails) throw std::runtime_error("broken");
      HttpUtil::Instance->RequestUrl(std::string());  // a callback may send another request
    });
    HttpUtil::Instance->RequestUrl(server.address + "/silent?password=abc", params);
  };
  ask("a", false);
  ask("b", true);
  lua("p = Host.URLParams() p.LuaCallback = function(...) n = select('#', ...) s = (...) end "
      "Host.HttpUtil.Instance:RequestUrl('" + server.address + "/silent', p)");
  // The limit is ten seconds: nothing is told at 9.9, and the 0.1 that follows reaches it.
  Engine::runFrame(9.9);
  HttpUtil::Instance->Update();
  EXPECT_EQ(told, "");
  Engine::runFrame(0.1);
  HttpUtil::Instance->Update();
  // The later request is told first, hence b before a.
  EXPECT_EQ(told, "bRequestTimeout aRequestTimeout ");
  // The callback gets four arguments even where some are nil, which select('#', ...) counts and
  // #{...} might not.
  EXPECT_EQ(lua("return n, s"), "4 RequestTimeout");
  EXPECT_TRUE(log.has("broken"));
  EXPECT_TRUE(log.has("password=***"));
  EXPECT_FALSE(log.has("abc"));
  Engine::runFrame(20);
  HttpUtil::Instance->Update();
  EXPECT_EQ(told, "bRequestTimeout aRequestTimeout ");
}

INSTANTIATE_TEST_SUITE_P(Transports, Http, testing::Values("host", "engine", "direct"),
                         [](auto& info) { return std::string(info.param); });

TEST(HttpTransports, TellTheAndroidHostWhatItExpects) {
  const std::string manager = "com.brova.nativesocket.MHttpClientMgr";
  FakeHost host;
  host.watch(manager);
  {
    auto request = make<HttpInterface>("http://127.0.0.1:1/");
    request->set_Method("post");
    // The host is given whole seconds, so 999 milliseconds become the 0 expected below.
    request->set_Timeout(999);
    request->SetHeaders(HttpRequestHeader::Cookie, "a=1");
    // An empty value makes no call to the host, so just the first cookie is expected.
    request->SetHeaders(HttpRequestHeader::Cookie, "");
    request->set_ContentLength(3);
    request->BeginGetResponse({}, {}, {});
    request->Abort();
    EXPECT_EQ(request->EndGetStatusCode(), "");
    EXPECT_FALSE(request->EndGetData());
  }
  std::string calls;
  for (auto& call : host.calls)  // leaves out the request's number
    calls += call.substr(0, call.find('(') + 1) + call.substr(std::min(call.find(','), call.size() - 1)) + " ";
  EXPECT_EQ(calls, "GetInstance() AddMHttpClient() SetUrl(, http://127.0.0.1:1/) SetMethod(, post) SetTimeout(, 0) "
                   "SetHeaders(, Cookie, a=1) SetContentLength(, 3) BeginGetResponse() RemoveMHttpClient() ");

  systemFacts.platform = RunningPlatform::IPhone;
  host.calls.clear();
  auto elsewhere = make<HttpInterface>("http://127.0.0.1:1/");
  elsewhere->set_Method("GET");
  elsewhere->Abort();
  EXPECT_TRUE(host.calls.empty());
  // The facts are global, so the other platform must not stay set for later tests.
  systemFacts = {};
}

TEST(HttpTransports, OutliveTheirCallerAndALostReply) {
  const std::string manager = "com.brova.nativesocket.MHttpClientMgr";
  FakeHost host;
  host.watch(manager);
  host.answer(manager, "BeginGetResponse", Any());
  // The script keeps no reference to the request, and two collections would free it if nothing
  // else held it until the answer comes.
  lua("Host.HttpInterface('http://127.0.0.1:1/'):BeginGetResponse(nil, function(state) ended = state end, 5) "
      "collectgarbage() collectgarbage()");
  const std::string& begun = host.calls.back();
  // The request's number is the first argument of the host's last call, so it is read from right
  // behind the bracket.
  HttpUtil::Instance->CallbackHttpInterface(std::stoi(begun.substr(begun.find('(') + 1)));
  EXPECT_EQ(lua("return ended"), "5");

  host.answer(manager, "GetStatusCode", "OK");
  // The status says OK but fetching the body throws, so the reply is lost and RequestTimeout must
  // be told instead of OK.
  host.answer(manager, "EndGetData", [](auto&) -> Any { throw std::runtime_error("lost"); });
  Shared<URLParams> told;
  const auto request = make<HttpInterface>("http://127.0.0.1:1/");
  HttpUtil::Instance->RequestUrl(request, URLCallback2([&](auto record) { told = record; }), {});
  request->Callback();
  HttpUtil::Instance->Update();
  ASSERT_TRUE(told);
  EXPECT_EQ(told->StatusCode, HttpStatusCode::RequestTimeout);
  vm::close();
}

TEST(HttpTransports, NumberRequests) {
  HeardLog log;
  auto util = make<HttpUtil>();
  setGlobal("util", util);
  lua("Host.replace(Host.HttpUtil, 'Update') util.m_HttpID = 2147483645");
  EXPECT_EQ(util->GetHttpID(), 2147483646);
  // After 2147483646 the numbers start again at 0, so the counter never overflows an int.
  EXPECT_EQ(util->GetHttpID(), 0);
  EXPECT_EQ(util->GetHttpID(), 1);
  auto request = make<HttpInterface>("http://127.0.0.1:1/");
  util->AddHttpInterface(1, request);
  // The number is taken by now, so this logs an error; so do the second removal and the callback
  // for a number that is gone.
  util->AddHttpInterface(1, request);
  util->RemoveHttpInterface(1);
  util->RemoveHttpInterface(1);
  util->CallbackHttpInterface(1);
  request->Abort();
  EXPECT_EQ(log.lines, "AddHttpInterface error\nRemoveHttpInterface error\nCallbackHttpInterface error\n");
  vm::close();
}

TEST(HttpReplies, AreUnescapedAsPatternsDo) {
  const struct {
    const char *text, *want;
  } cases[] = {
      {R"(a\tb\n\\\"\/)", "a\tb\n\\\"/"}, {R"(\x41\u6b4c\ud83d\ude00\101\7)", "A\xE6\xAD\x8C\xF0\x9F\x98\x80" "A\a"},
      {R"(\cA)", "\x01"},                 {R"(\q)", "fails"},
      {R"(\_)", "fails"},                 {R"(\x4)", "fails"},
      {"end\\", "fails"},
  };
  for (auto& c : cases) {
    std::string got = "fails";
    try {
      got = unescaped(c.text);
    } catch (const std::invalid_argument&) {
    }
    EXPECT_EQ(got, c.want) << c.text;
  }
  // Nesting this deep has to be refused before it uses up the stack.
  EXPECT_FALSE(readJson(std::string(100000, '[')));
  EXPECT_FALSE(readJson("{\"a\": 1} x"));
  EXPECT_FALSE(readJson("12"));
}

}  // namespace
}  // namespace dance
