/*
 * Checks how the Tessary and Vietnam channel functions turn script calls into Java calls, log
 * lines and answers. SetUp registers the Java methods with a fake host and stores both script
 * entry points in Lua globals that the snippets use. A call then runs from Lua through the
 * client's channel code to a handler, which writes it down as a method name with JSON arguments.
 * Tests read these records through called(), which also empties them, and compare the log
 * separately. Other tests cover which failures reach a script, the region's query string and the
 * JSON writer.
 */
#include "engine/system_facts.h"
#include "foundation/text/json_data.h"
#include "heard_log.h"
#include "platform/android/fake_host.h"
#include "script.h"

namespace dance {
namespace {

/// The SDKs of the other editions, which return nothing and write down their calls.
struct Editions : testing::Test {
  FakeHost host;
  HeardLog log;
  void SetUp() override {
    const std::string tessary = "com.brova.music.TessarySdk", activity = "com.brova.music.MainActivity";
    // Registers a method that answers with an empty value and leaves a JSON record of its
    // arguments.
    const auto write = [this](const std::string& javaClass, const char* method) {
      host.answer(javaClass, method, [this, method](const AnyList& given) {
        // Overwrites the entry that the host has already added for this call, so the list must not
        // be empty here. JSON keeps types apart that plain text would blur, such as the number 3
        // and the text "3".
        host.calls.back() = method + JsonData::write(JsonData::from(make<List<Any>>(given)));
        return Any();
      });
    };
    host.answer(tessary, "getInstance", make<android_host::JavaObject>(tessary));
    for (auto* method : {"login", "logout", "userCenter", "facebookShareImage", "facebookShareURL", "pay", "trackEvent",
                         "updateRole", "queryStoreSku"})
      write(tessary, method);
    // OnLogout and ApplicationReview are left out on purpose of the tests below, which need them
    // to fail; adding them here would change those results.
    for (auto* method : {"OnInit", "OnLogin", "OnUpdateGameInfo", "OnPurchaseProduct", "OnShareFacebookByImage",
                         "OnShareFacebookByLink", "OnHitActivityAppsFlyer", "OnHitActivity", "OnCloseShop"})
      write(activity, method);
    // Both names are Lua globals, so they last from one lua() call to the next until the VM
    // closes.
    lua("sdk, regional = ChannelSdkController, Host.VietnamChannelLogic.GetInstance()");
  }
  void TearDown() override {
    vm::close();
    // The facts are shared by the whole process, so a device id set by one test would otherwise
    // show up in the next.
    systemFacts = {};
  }
  /// Returns the calls that have reached the phone's side since the last time.
  std::string called() {
    std::string all;
    // Taking the list leaves an empty one behind, so each check sees the calls since the previous
    // check. Fetching the singleton is skipped, as it would otherwise stand before the calls under
    // test.
    for (auto& each : std::exchange(host.calls, {}))
      if (!each.starts_with("getInstance(")) all += each;
    return all;
  }
};

TEST_F(Editions, PassOnWhatTheirSdksNeed) {
  // The rows pin down conversions and refusals. Init turns 0 into 1, and TrackEvent cuts 2.9 to 2.
  // A Tessary purchase without its third table is logged but not sent. With nil for the
  // parameters, the Tessary event is refused with an error line, while the regional one goes out
  // with null. An empty table is accepted by both. The absent OnLogout is caught and logged, so
  // the script sees no error.
  const struct {
    const char *code, *called, *log;
  } cases[] = {
      {"sdk.Tessary_Init()", "", ""},
      {"sdk.Tessary_Login()", "login[]", ""},
      {"sdk.Tessary_FacebookShareURL('http://x')", R"(facebookShareURL["http://x"])", ""},
      {"sdk.Tessary_FinishPurchase('{}')", "", "Tessary_FinishPurchase\n"},
      {"sdk.Tessary_PurchaseProduct('gem', {goodsId = '7'}, {roleId = 'r'})",
       R"(pay["gem",{"goodsId":"7"},{"roleId":"r"}])", "Tessary_PurchaseProduct : gem\n"},
      {"sdk.Tessary_PurchaseProduct('gem', {goodsId = '7'})", "", "Tessary_PurchaseProduct : gem\n"},
      {"sdk.Tessary_TrackEvent('up', {level = '3'})", R"(trackEvent["up",{"level":"3"}])", "Tessary_TrackEvent\n"},
      {"sdk.Tessary_TrackEvent('', {})", "", "Tessary_TrackEvent\nTessary_TrackEvent error, event is empty...\n"},
      {"sdk.Tessary_SendEventToAnalytic('up', {})", R"(trackEvent["up",{}])", "Tessary_SendEventToAnalytic\n"},
      {"sdk.Tessary_SendEventToAnalytic('up')", "",
       "Tessary_SendEventToAnalytic\nTessary_SendEventToAnalytic error, event is empty...\n"},
      {"sdk.Tessary_LevelAchieved(nil)", "updateRole[null]", "Tessary_LevelAchieved\n"},
      {"sdk.Tessary_QueryStoreSku{'a', 'b'}", R"(queryStoreSku[["a","b"]])", "Tessary_QueryStoreSku\n"},
      {"sdk.Tessary_QueryStoreSku{} sdk.Tessary_QueryStoreSku(nil)", "", ""},

      {"regional:Init(0, 'vi')", R"(OnInit[1,"vi"])", "VietnamSDK_Init\n"},
      {"regional:Login()", "OnLogin[]", "VietnamSDK_Login\n"},
      {"regional:UpdateGameInfo('1', '{}')", R"(OnUpdateGameInfo["1","{}"])", "VietnamSDK_UpdateGameInfo\n"},
      {"regional:PurchaseProduct('gem', {a = 'b'})", R"(OnPurchaseProduct["gem"])",
       "Vietnam PurchaseProduct: productId = gem, serverId = 0\nVietnamSDK_PurchaseProduct\n"},
      {"regional:ApplicationInvite('/a.png')", R"(OnShareFacebookByImage["/a.png"])",
       "VietnamSDK_ApplicationInvite/a.png\n"},
      {"regional:SendInviteLink('http://x')", R"(OnShareFacebookByLink["http://x"])",
       "VietnamSDK_SendInviteLinkhttp://x\n"},
      {"regional:SendEventToAnalytic('up', {level = 3})", R"(OnHitActivityAppsFlyer["up",{"level":"3"}])",
       "VietnamSDK_SendEventToAnalytic\n"},
      {"regional:SendEventToAnalytic('up', {})", R"(OnHitActivityAppsFlyer["up",{}])",
       "VietnamSDK_SendEventToAnalytic\n"},
      {"regional:SendEventToAnalytic('up', nil)", R"(OnHitActivityAppsFlyer["up",null])",
       "VietnamSDK_SendEventToAnalytic\n"},
      {"Host.VietnamChannelLogic.TrackEvent(2.9, 'n', 4, 'more', 5)", R"(OnHitActivity[2,"n",4,"more",5])",
       "VietnamSDK_TrackEvent\n"},
      {"regional:ShowProfile() sdk.VietnamSDK_ShowProfile()", "", "VietnamSDK_ShowProfile\n"},
      {"regional:Logout()", "",
       "VietnamSDK_Logout\nVietnam SDK Exception :no Java method com.brova.music.MainActivity.OnLogout\n"},
  };
  for (auto& c : cases) {
    // The log has to be emptied by hand, whereas called() empties the host's list itself.
    log.lines.clear();
    EXPECT_EQ(lua(c.code), "") << c.code;
    EXPECT_EQ(called(), c.called) << c.code;
    EXPECT_EQ(log.lines, c.log) << c.code;
  }
}

TEST_F(Editions, LetOnlySomeFailuresReachTheScript) {
  // Unlike Logout, this call lets the failure through to the script, where pcall turns it into
  // false and the message.
  EXPECT_EQ(lua("return pcall(regional.AppReview, regional)"),
            "false no Java method com.brova.music.MainActivity.ApplicationReview");
  host.answer("com.brova.music.MainActivity", "ApplicationReview", true);
  EXPECT_EQ(lua("return regional:AppReview()"), "true");
  // Without the class even getInstance can't be found, so the message names the class and not a
  // method.
  android_host::classes().erase("com.brova.music.TessarySdk");
  EXPECT_EQ(lua("return pcall(sdk.Tessary_Logout)"), "false no Java class com.brova.music.TessarySdk");
}

TEST_F(Editions, MeetTheReplacementOfWhatCarriesTheirCalls) {
  // The replacement notes the method, the number of arguments and whether self is the shared
  // instance. "OnInit2true" thus means OnInit with two arguments on the same object as regional.
  // This shows that the functions of sdk also go through CallWithParams of that object, so one
  // replacement catches both ways in.
  EXPECT_EQ(lua("local heard = ''"
                " Host.replace(Host.VietnamChannelLogic, 'CallWithParams', function(self, method, list)"
                "   heard = heard .. method .. #list .. tostring(self == regional)"
                " end)"
                " regional:CloseShop() sdk.VietnamSDK_UpdateGameInfo('1', '2') sdk.VietnamSDK_Init(0, 'vi')"
                " return heard"),
            "OnCloseShop0trueOnUpdateGameInfo2trueOnInit2true");
  // The replacement doesn't call the original, so nothing may arrive at the host.
  EXPECT_EQ(called(), "");
}

TEST_F(Editions, TellTheServersWhoPlaysInTheRegion) {
  const std::string start = "&appChannel=corvel&channelName=corvel&platform=ad&deviceId=unknow";
  EXPECT_EQ(lua("return regional:GetChannelRegionRaram()"), start + "&token=&is_guest=false&provider=");
  // The values are escaped before they join the query: & becomes %26, = becomes %3D and a space
  // %20. Unescaped, 'a&b=' would start a second parameter. Setting nil clears the token to an
  // empty text, not to nil.
  EXPECT_EQ(lua("regional:SetAccessToken('a&b={0}') regional:SetIsGuest(true) regional:SetProvider('face book')"
                " local all = regional:GetChannelRegionRaram()"
                " regional:SetAccessToken(nil) regional:SetIsGuest(false) regional:SetProvider(nil)"
                " return all, regional:GetAccessToken() == ''"),
            start + "&token=a%26b%3D%7B0%7D&is_guest=true&provider=face%20book true");
  // The device id is asked of ClientLogin at each call, so a replacement takes effect at once, and
  // its answer is escaped as well.
  EXPECT_EQ(lua("Host.replace(Host.ClientLogin, 'GetDeviceUniqueId', function() return 'phone 1' end)"
                " return regional:GetChannelRegionRaram():match('deviceId=[^&]*')"), "deviceId=phone%201");
  systemFacts.deviceId = "secret";
  EXPECT_EQ(lua("return sdk.VietnamSDK_GetUdid()"), "secret");
  // The device id goes to the script but must not appear in the log.
  EXPECT_FALSE(log.has("secret"));
}

TEST_F(Editions, WriteWhatScriptsHoldAsJson) {
  // An empty Lua table could be a list or an object, and is written as {}. NaN has no form in JSON
  // and becomes null. ConvertDictionaryToMap makes texts of keys and values, so {[2] = 0.5} gives
  // {"2":"0.5"}.
  const std::pair<const char*, const char*> cases[] = {
      {"{1, {a = true}, 'x'}", R"([1,{"a":true},"x"])"},
      {"{}", "{}"},
      {"nil", "null"},
      {"Host.QueryRankInfo()", R"({"queryRankType":null,"queryRankScope":null})"},
      {"regional:ConvertDictionaryToMap({[2] = 0.5})", R"({"2":"0.5"})"},
      {"filled({1, {a = 0/0}})", R"({"x":[1,{"a":null}]})"},
  };
  // Called without a value, filled() puts the object into itself, which gives the endless case
  // below.
  lua("function filled(value) local json = Host.JsonData() json:set_Item('x', value or json) return json end");
  for (auto& [value, json] : cases) EXPECT_EQ(lua("return regional:GetJSONString(" + std::string(value) + ")"), json);
  // Three kinds of cycle are tried: a Lua table in itself, that table inside a JSON object, and a
  // JSON object in itself. Each has to end in an error that the script can catch, not in endless
  // recursion.
  lua("endless = {} endless.t = endless itself = filled()");
  for (std::string value : {"endless", "filled(endless)", "itself"})
    EXPECT_EQ(lua("return pcall(regional.GetJSONString, regional, " + value + ")"), "false its lists and objects go too deep") << value;
  // Breaks the cycle, so that the object no longer holds itself when the VM closes.
  lua("itself:set_Item('x', nil)");
}

}  // namespace
}  // namespace dance
