/*
 * Checks the publisher SDK's script functions against a fake Java host, first with the SDK absent
 * and then with it present. A snippet calls ChannelSdkController, which finds the Java class and
 * method, passes converted arguments and turns the answer back into a Lua value. The fixture keeps
 * the host's list of calls and the log, and tests compare both. They also cover the fallback
 * answers, what is remembered between calls, records sent as JSON, and keys and ids that must not
 * be logged.
 */
#include "engine/system_facts.h"
#include "heard_log.h"
#include "platform/android/fake_host.h"
#include "platform/phone_calls.h"
#include "platform/sdk/publisher/channel_sdk.h"
#include "script.h"

namespace dance {
namespace {

using android_host::JavaObject;

const std::string facade = "com.quenby.pavis.base.SdkEng", manager = "com.quenby.pavis.base.SdkMgr",
                  plugIn = "com.quenby.pavis.pavis4EnginePlugin.AndroidPlugin", reviewer = "com.quenby.environment.EnvManager";

struct PublisherSdk : testing::Test {
  FakeHost host;
  HeardLog log;
  void TearDown() override {
    vm::close();
    // Device facts are shared by the process, so they are reset for the next test.
    systemFacts = {};
  }
  /// Returns the calls that have reached the host since the last time.
  std::string called() {
    std::string all;
    // Leaves out the calls that fetch the singleton, and puts a space between the others. The
    // exchange empties the host's list, so a call is reported once.
    for (auto& each : std::exchange(host.calls, {}))
      if (!each.starts_with("getInst(")) all += (all.empty() ? "" : " ") + each;
    return all;
  }
  // Each snippet is a Lua chunk of its own, so the local sdk has to be declared again every time.
  static std::string call(const std::string& code) { return lua("local sdk = ChannelSdkController " + code); }
};

TEST_F(PublisherSdk, CarriesEveryKindOfCall) {
  // A row names the Java method, what it answers, the snippet, the call expected at the host, and
  // the script's result with and without the SDK. Without it, getPropInt gives 0 and not the 7
  // that the script passed, and callSingletonApiReturnInt gives -1. Whole numbers for a float
  // parameter arrive as floats, such as 3.0 for the rank.
  const struct {
    std::string javaClass, method;
    Any given;
    std::string code, called, answer, withoutSdk;
  } cases[] = {
      {facade, "quenbyLogin", {}, "sdk.quenby_quenbyLogin()", "quenbyLogin()", "", ""},
      {facade, "hasLogin", true, "return sdk.quenby_hasLogin()", "hasLogin()", "true", "false"},
      {facade, "getAuthType", 2, "return sdk.quenby_getAuthType()", "getAuthType()", "2", "0"},
      {facade, "getChannel", "quenby", "return sdk.quenby_getChannel()", "getChannel()", "quenby", ""},
      {facade, "getPropInt", 12, "return sdk.quenby_getPropInt('level', 7)", "getPropInt(level, 7)", "12", "0"},
      {facade, "quenbyUpdateRank", {}, "sdk.quenby_quenbyUpdateRank('r', 3)", "quenbyUpdateRank(r, 3.0)", "", ""},
      {facade, "quenbySetFloatBtnVisible", {}, "sdk.quenby_quenbySetFloatBtnVisible(true)", "quenbySetFloatBtnVisible(True)", "", ""},
      {facade, "setCallbackModule", {}, "sdk.quenby_setCallbackModule('Receiver')", "setCallbackModule(Receiver)", "", ""},
      {manager, "getPropStr", "v", "return sdk.quenby_getPropStrFromSdkMgr('k')", "getPropStr(k)", "v", ""},
      {plugIn, "getSysInfo", "arm64", "return sdk.quenby_getsysinfo('getCpu')", "getSysInfo(getCpu)", "arm64", ""},
      {plugIn, "quenbyOpenGMView", {}, "sdk.quenby_quenbyOpenGMView('http://x/?token=1')", "quenbyOpenGMView(http://x/?token=1)", "", ""},
      {reviewer, "reviewWordsV2", "clean", "return sdk.quenby_reviewWords('1', 'chat', 'hi')", "reviewWordsV2(1, chat, hi)", "clean", ""},
      {reviewer, "enableLog", true, "sdk.quenby_enableEnvLog(true)", "enableLog(True)", "", ""},
      {"com.brova.music.MainActivity", "getPushRegID", "id", "return sdk.quenby_getPushToken()", "getPushRegID()", "id", ""},
      {"com.brova.music.MainActivity", "showMap", {}, "sdk.quenby_callPublic('showMap')", "showMap()", "", ""},
      {manager, "getCount", 3, "return sdk.callSingletonApiReturnInt('" + manager + "', 'getInst', 'getCount', {'k'})", "getCount(k)", "3", "-1"},
  };
  for (auto& c : cases) {
    log.lines.clear();
    // The first run happens before the handlers exist. The script must get the fallback and no
    // error.
    EXPECT_EQ(call(c.code), c.withoutSdk) << c.code;
    std::size_t failures = 0;
    // Counts the failure messages, since a single failed call has to leave exactly one and not be
    // reported again on its way up.
    for (auto at = log.lines.find("no Java "); at != std::string::npos; at = log.lines.find("no Java ", at + 1)) ++failures;
    EXPECT_EQ(failures, 1u) << c.code << log.lines;

    host.answer(facade, "getInst", make<JavaObject>(facade));
    host.answer(manager, "getInst", make<JavaObject>(manager));
    // Forwards to the player's own activity, so the plug-in and the player agree on which activity
    // is running.
    host.answer(plugIn, "currentActivity", [](auto&) { return android_host::call(android_host::player, "currentActivity"); });
    host.answer(c.javaClass, c.method, c.given);
    log.lines.clear();
    // Drops what the first run and the setup left in the list.
    called();
    EXPECT_EQ(call(c.code), c.answer);
    std::string heard = called();
    // Some calls ask for the activity first. That prefix, 18 characters with its space, isn't what
    // the row is about.
    if (heard.starts_with("currentActivity() ")) heard.erase(0, 18);
    EXPECT_EQ(heard, c.called);
    EXPECT_FALSE(log.has("no Java ") || log.has("token=")) << log.lines;
    // Takes the SDK away again for the next row's first run. The main activity's class stays,
    // which works because its two rows use different methods.
    for (auto* javaClass : {&facade, &manager, &plugIn, &reviewer}) android_host::classes().erase(*javaClass);
  }
}

TEST_F(PublisherSdk, AnswersItsFallbackWhenAReplacementFails) {
  // These defaults differ from those of an absent SDK. When the helper itself raises an error, the
  // caller answers with its own: "channel", the 7 passed by the script, and true. The message ends
  // in 2 because 'level' and 7 were passed as two arguments.
  EXPECT_EQ(call("for _, name in ipairs{'quenby_callSdkApiReturnString', 'quenby_callSdkApiReturnInt', 'quenby_callSdkApiReturnBool'} do"
                 "  Host.replace(sdk, name, function(method, arguments) error('broken ' .. method .. #arguments) end)"
                 " end"
                 " return sdk.quenby_getChannel(), sdk.quenby_getPropInt('level', 7), sdk.quenby_hasLogin()"),
            "channel 7 true");
  EXPECT_TRUE(log.has("broken getPropInt2"));
}

TEST_F(PublisherSdk, AsksForTheNoticeOnceAndForTheDeviceUntilItIsKnown) {
  systemFacts.deviceId = "secret";
  EXPECT_EQ(call("return sdk.IsCalledAnounce(), sdk.GetOrlaneNoticeIsOpen()"), "false false");
  host.answer(facade, "getInst", make<JavaObject>(facade));
  // The request fails, and still counts as made: both flags turn true, and the second round of the
  // loop doesn't ask again.
  host.answer(facade, "quenbyGetAnnouncementInfo", [](auto&) -> Any { throw std::runtime_error("offline"); });
  EXPECT_EQ(call("for i = 1, 2 do sdk.quenby_quenbyGetAnnouncementInfo() end"
                 " return sdk.IsCalledAnounce(), sdk.GetOrlaneNoticeIsOpen()"), "true true");
  EXPECT_EQ(called(), "quenbyGetAnnouncementInfo()");
  // An empty id is returned but not kept, so the next call asks again. "secret2" is kept, and
  // "other" is never fetched, which makes two calls of getUdid for three questions.
  for (auto* id : {"", "secret2", "other"}) {
    host.answer(facade, "getUdid", id);
    EXPECT_EQ(call("return sdk.SDK_GetUdid()"), *id ? "secret2" : "");
  }
  EXPECT_EQ(called(), "getUdid() getUdid()");
  // Covers both the device id from the system facts and the one from the SDK, as "secret2"
  // contains "secret".
  EXPECT_FALSE(log.has("secret")) << log.lines;
}

TEST_F(PublisherSdk, SendsRecordsAsJson) {
  host.answer(facade, "quenbyShare", Any());
  host.answer(facade, "quenbyQueryRank", Any());
  const std::string share = "local s = Host.ShareInfo() s.toUser = 'u' s.shareScope = 'all' s.toUserList:Add('a') sdk.quenby_quenbyShare(s)";
  // The list of users is sent as a text that itself holds JSON, hence the escaped quotes. Texts
  // that were never set go out as null.
  const std::string common = R"("toUser":"u","title":null,"desc":null,"image":null,"text":null,"link":null,"shareChannel":0,)"
                             R"("toUserList":"[\"a\"]","engshareThumb":null)";
  call(share);
  // The script's shareScope is sent under the key "scope".
  EXPECT_EQ(called(), "quenbyShare({" + common + R"(,"engShareBitmap":null,"scope":"all","type":null}))");
  // The scope of a rank query also goes out under another key than its field's name.
  call("local q = Host.QueryRankInfo() q.queryRankType = 'week' q.queryRankScope = 'friends' sdk.quenby_quenbyQueryRank(q)");
  EXPECT_EQ(called(), R"(quenbyQueryRank({"queryRankType":"week","QUERY_RANK_TYPE_SCORE":"friends"}))");
  call("sdk.quenby_quenbyShare(nil)");
  EXPECT_TRUE(log.has("sdkerr:"));

  // The texts "True" and "7" are accepted for a flag and a whole number. Written back, they are a
  // real true and 7, so the output is not a copy of the input.
  setGlobal("json", JsonData::read(R"([{"accountId": "1", "idType": "t", "nickname": "n", "icon": "", "remark": "r", "inGame": "True",
                                        "rankScore": 2.5, "rank": "7"}])"));
  EXPECT_EQ(lua("local a = Host.AccountInfo.ListFromJsonData(json)[0] return a.nickname, a.inGame, a.rank, a:toJsonData():ToJson()"),
            R"(n true 7 {"accountId":"1","idType":"t","nickname":"n","icon":"","inGame":true,"rankScore":2.5,"rank":7})");
  setGlobal("json", JsonData::read("{}"));
  // An absent field raises an error that reaches the script.
  EXPECT_EQ(lua("return pcall(Host.AccountInfo.fromJsonData, json)"), "false there is no accountId");
}

TEST_F(PublisherSdk, HandsTheRunningActivityToTheReview) {
  // The checks run inside the handler, while the call is being made. The activity has to arrive as
  // a Java object in front of the three texts, although the script passes just those texts.
  host.answer(reviewer, "initSDK", [](const AnyList& given) {
    EXPECT_TRUE(given.at(0).object<JavaObject>());
    return Any(given.at(1).toText() + given.at(2).toText() + given.at(3).toText());
  });
  call("sdk.quenby_initEnvSDK('game', 'hiddenKey', 'host')");
  EXPECT_EQ(host.calls.size(), 1u);
  // The key is handed to Java but must not be written to the log.
  EXPECT_FALSE(log.has("hiddenKey"));
}

TEST(PublisherVocabulary, IsOpenToScripts) {
  // A constant's value can differ from its name: UID reads "UIN", while USER_ID reads the same as
  // its name. Assigning to one has to fail, so scripts can't change the vocabulary for each other.
  EXPECT_EQ(lua("local words = Host.Pavis.ConstProp return words.UID, words.USER_ID, words.E_SO_AUTO, words.C_MAX_PRICE, words() ~= nil,"
                " pcall(function() words.UID = 'x' end) == false"),
            "UIN USER_ID 4 10000.0 true true");
  // There is no fixture here, so the test closes the VM itself.
  vm::close();
}

}  // namespace
}  // namespace dance
