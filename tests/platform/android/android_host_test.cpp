/*
 * Tests calls into the Android host by class and method name, messages posted back to scene
 * objects, and HTTP requests made through a host class. The fixture puts a Receiver on
 * ClientNetwork under CommonScript, and texts posted there gather in its heard once a frame runs.
 * TearDown clears the engine and resets the system facts, because a test may change the platform.
 */
#include "platform/android_host.h"

#include "engine/requests/fault_server.h"
#include "engine/system_facts.h"
#include "platform/android/fake_host.h"
#include "script.h"

namespace dance {
namespace {

class Receiver : public Component {
  PLAIN_CLASS(Receiver, Component)
 public:
  std::string heard;
  void HttpCallback(std::string text) {
    // This text makes the callback fail, so a test can see that one failing message does not hold
    // up those after it.
    if (text == "bad") throw std::runtime_error("broken");
    heard += text + " ";
  }
};
MEMBERS(Receiver) { return {HIDDEN(HttpCallback)}; }

const std::string httpClients = "com.brova.nativesocket.MHttpClientMgr";

class AndroidHost : public testing::Test {
 protected:
  void SetUp() override {
    network = &SceneObject::create("ClientNetwork", &SceneObject::create("CommonScript")).add<Receiver>();
  }
  void TearDown() override {
    Engine::clear();
    systemFacts = {};
  }
  // Returns the message of what the call throws, or "none", so that a call that unexpectedly
  // succeeds shows up as a mismatch.
  static std::string failure(const std::function<void()>& call) {
    try {
      call();
    } catch (const std::exception& e) {
      return e.what();
    }
    return "none";
  }
  Handle<Receiver> network;
};

TEST_F(AndroidHost, RaisesForWhatItDoesNotHave) {
  FakeHost host;
  host.answer("a.B", "ask", "yes");
  host.answer("a.B", "fail", [](const AnyList&) -> Any { throw std::runtime_error("refused"); });
  EXPECT_EQ(android_host::call("a.B", "ask", {1, "x"}).as<std::string>(), "yes");
  EXPECT_EQ(host.calls, std::vector<std::string>{"ask(1, x)"});
  EXPECT_EQ(failure([] { android_host::call("a.B", "fail"); }), "refused");
  EXPECT_EQ(failure([] { android_host::call("a.B", "none"); }), "no Java method a.B.none");
  EXPECT_EQ(failure([] { android_host::call("a.C", "ask"); }), "no Java class a.C");
  EXPECT_EQ(failure([] { android_host::call(nullptr, "ask"); }), "no Java object for the method ask");
  // The same call answered "yes" above, so the refusal comes from the platform alone.
  systemFacts.platform = RunningPlatform::IPhone;
  EXPECT_EQ(failure([] { android_host::call("a.B", "ask"); }), "no Android host runs here");
}

TEST_F(AndroidHost, ReportsOnTheMainThread) {
  std::thread([] {
    for (auto* text : {"1", "bad", "2"}) android_host::post("ClientNetwork", "HttpCallback", text);
    android_host::post("Nobody", "HttpCallback", "3");
  }).join();
  // The join has ended the posting thread, yet nothing is heard: delivery waits for a frame.
  EXPECT_EQ(network->heard, "");
  Engine::runFrame(0.01);
  EXPECT_EQ(network->heard, "1 2 ");
}

TEST_F(AndroidHost, CarriesHttpRequests) {
  FaultServer server([](const FaultServer::Request& r) -> FaultServer::Reply {
    // Echoes the request, so a POST of "hi" to /x comes back as "POST/xhi".
    return {.body = r.method + r.target + r.body, .status = r.target == "/none" ? 404 : 200};
  });
  const auto manager = android_host::call(httpClients, "GetInstance");
  const auto tell = [&](const char* method, AnyList arguments) {
    return android_host::call(manager.object<android_host::JavaObject>(), method, arguments);
  };
  for (int id : {7, 8, 9}) {
    tell("AddMHttpClient", {id});
    tell("SetUrl", {id, server.address + (id == 8 ? "/none" : "/x")});
  }
  tell("SetMethod", {7, "POST"});
  tell("SetTimeout", {7, 10});
  tell("SetHeaders", {7, "IfModifiedSince", "today"});
  tell("BeginGetResponsePost", {7, Bytes{'h', 'i'}});
  tell("BeginGetResponse", {8});
  tell("BeginGetResponse", {9});
  tell("RemoveMHttpClient", {9});
  // Four characters are two one-character messages with their spaces, as "7 8 " would be; client 9
  // was removed after its request began.
  ASSERT_TRUE(framesUntil([&] { return network->heard.size() == 4; }));
  EXPECT_EQ(tell("GetStatusCode", {7}), Any("OK"));
  EXPECT_EQ(tell("EndGetData", {7}).as<std::string>(), "POST/xhi");
  EXPECT_EQ(tell("GetStatusCode", {8}), Any("NotFound"));
  EXPECT_THROW(tell("GetStatusCode", {9}), std::runtime_error);
  bool named = false;
  // The header was set as IfModifiedSince and must reach the server with its dashes.
  for (auto& request : server.requests()) named |= request.headers.find("If-Modified-Since: today") != std::string::npos;
  EXPECT_TRUE(named);
}

}  // namespace
}  // namespace dance
