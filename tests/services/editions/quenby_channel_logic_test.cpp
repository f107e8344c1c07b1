/*
 * Drives the channel logic from Lua while a fake Java facade plays the publisher's SDK. The logic
 * asks the facade for its channel and features and decides from them what to show or call; the
 * tests change those two strings and then compare the recorded calls. Game events and timers are
 * fired by hand, so no test waits in real time. The logic is a single instance used by all the
 * tests, so whatever a test changes in it has to be set back.
 */
#include "engine/engine.h"
#include "foundation/events/event_mgr.h"
#include "luahost/time_mgr.h"
#include "platform/android/fake_host.h"
#include "script.h"

namespace dance {
namespace {

/// The publisher's SDK in one of its channels, with some of its features.
struct PublisherEdition : testing::Test {
  FakeHost host;
  std::string channel = "quenby", features = "FEATURE_HAS_LOGOUT";
  void SetUp() override {
    const std::string facade = "com.quenby.pavis.base.SdkEng";
    host.answer(facade, "getInst", make<android_host::JavaObject>(facade));
    // Reads the member at the time of the call, so a test can switch channels halfway by assigning
    // to it. The features work the same way.
    host.answer(facade, "getChannel", [this](auto&) { return Any(channel); });
    // A feature counts as present if its name occurs anywhere in the string, so an empty string
    // turns them all off.
    host.answer(facade, "hasFeature", [this](auto& given) { return Any(features.find(given.at(0).toText()) != features.npos); });
    // These return nothing, but need an answer so that calling them succeeds and is recorded.
    for (auto* method : {"quenbySetFloatBtnVisible", "quenbyOpenManager", "quenbyIsDarenUpdated", "quenbyOpenExitView", "exit"})
      host.answer(facade, method, Any());
    // The replacement collects the reported moments in told, which does not exist until the first
    // report or until a test sets it.
    lua("logic = Host.QuenbyChannelLogic.Instance"
        " Host.replace(Host.QuenbyChannelLogic, 'LoginedSendUserInfoToPlatform', function(_, time) told = (told or '') .. tostring(time) end)"
        " logic.IsChannelLogined = false");
  }
  // Runs script, so it has to precede vm::close.
  void TearDown() override {
    lua("logic.IsChannelLogined = false Host.MessageBox.Instance:ForceHideAll(true)");
    Engine::clear();
    vm::close();
  }
  /// Returns the calls to the SDK since the last time, except for the questions about its channel and features.
  std::string called() {
    std::string all;
    // The bracket belongs to each prefix, so that only these exact methods are dropped and not
    // others whose names begin alike.
    for (auto& each : std::exchange(host.calls, {}))
      if (!each.starts_with("getInst(") && !each.starts_with("getChannel(") && !each.starts_with("hasFeature(")) all += each;
    return all;
  }
};

TEST_F(PublisherEdition, HidesTheFloatingButtonWhileThePlayerIsAway) {
  lua("logic:Start()");
  const auto pause = [](bool away) { EventMgr::get_Instance()->FireEvent(EEventType::AppPause, away); };
  pause(true);
  EXPECT_EQ(called(), "") << "nobody is logged in";
  lua("logic.IsChannelLogined, told = true, ''");
  pause(true);
  pause(false);
  EXPECT_EQ(called(), "quenbySetFloatBtnVisible(False)quenbySetFloatBtnVisible(True)");
  EventMgr::get_Instance()->FireEvent(EEventType::Refresh_LEVEL, 12);
  // Going away reports PauseGame and the new level RoleLvUp. Coming back shows the button again
  // but reports nothing.
  EXPECT_EQ(lua("return told"), "PauseGameRoleLvUp");
}

TEST_F(PublisherEdition, AsksForNewsOnceAfterTheManager) {
  const auto wait = [](float seconds) { TimeMgr::get_Instance()->update(seconds); };
  lua("logic:OpenManager()");
  EXPECT_EQ(called(), "quenbyOpenManager()");
  // The question is still out after 2.9 seconds. The three further waits bring it once, so the
  // timer doesn't repeat.
  wait(2.9f);
  EXPECT_EQ(called(), "");
  for (int i = 0; i < 3; ++i) wait(3);
  EXPECT_EQ(called(), "quenbyIsDarenUpdated()");

  lua("notices = 0 Host.replace(ChannelSdkController, 'quenby_quenbyGetAnnouncementInfo', function() notices = notices + 1 end)");
  for (auto* name : {"quenby", "orlane"}) {
    channel = name;
    lua("logic:Handle_quenbyGetAnnouncementInfo()");
    wait(3);
    wait(3);
  }
  // The count covers both channels, so 1 means that one of them fetched the news a single time and
  // the other not at all.
  EXPECT_EQ(lua("return notices"), "1");

  std::string heard;
  // Reads the flag while the event is being handled, which shows that it is set before the event
  // is fired.
  const HandleEvent hears = [&](const Any& news) { heard += news.toText() + lua("return logic.IsUserRedPoint"); };
  EventMgr::get_Instance()->RegisterEvent(EEventType::SDK_QUENBY_HASUSERMSG, hears);
  lua("logic:OnMsgFromSdk(true) logic:OnMsgFromSdk(false)");
  // The handler holds a reference to a local variable, so it must not stay registered after the
  // test.
  EventMgr::get_Instance()->UnRegisterEvent(EEventType::SDK_QUENBY_HASUSERMSG, hears);
  EXPECT_EQ(heard, "TruetrueFalsefalse");
}

TEST_F(PublisherEdition, LeavesByTheSdkOrAsksItself) {
  features = "FEATURE_EXIT_VIEW";
  lua("logic:OpenExitView()");
  EXPECT_EQ(called(), "quenbyOpenExitView()");
  features = "";
  // Keeps the id of the box and its callback in globals, so that the test can answer in the
  // player's place.
  lua("config, box = Host.ConfigUpdate.Instance, Host.MessageBox.Instance"
      " Host.replace(Host.MessageBox, 'CreateMessageIdBox', function(_, id, answered) asked, answer = id, answered end)");
  // OpenExitMessageBox shows nothing until the configuration is loaded.
  lua("config.bConfigLoadDone = false logic:OpenExitMessageBox()");
  EXPECT_EQ(lua("return asked"), "nil");
  lua("config.bConfigLoadDone = true logic:OpenExitMessageBox() config.bConfigLoadDone = false");
  EXPECT_EQ(lua("return asked"), "ANDROID_BACK");
  // With no exit view in the SDK, OpenExitView brings up the box by itself, although the
  // configuration counts as not loaded here. Answering no calls nothing and reports nothing, hence
  // the blank at the end of the expected text.
  lua("asked = nil logic:OpenExitView() told = '' answer(false)");
  EXPECT_EQ(called() + lua("return asked, told"), "ANDROID_BACK ");
  EXPECT_FALSE(Engine::quitting());
  lua("answer(true)");
  EXPECT_EQ(called() + lua("return told"), "exit()QuitGame");
  EXPECT_TRUE(Engine::quitting());
}

TEST_F(PublisherEdition, ShowsWhatTheChannelHas) {
  // The features stay the same throughout, so the differences come from the channel's name alone.
  // One channel hides the logout even though the SDK has that feature.
  const std::pair<const char*, const char*> channels[] = {{"quenby", "true true false"}, {"kelmar", "false false false"}, {"", "false true false"}};
  for (auto& [name, want] : channels) {
    channel = name;
    EXPECT_EQ(lua("return logic:QRCodeActive(), logic:IsShowLogOut(), logic:IsShowManager()"), want) << name;
  }
}

TEST_F(PublisherEdition, BuildsTheGuidesAddress) {
  // The rows build on each other, as the logic keeps what earlier rows set: the third still has
  // 't' and 'hat' from the second. The query is added only for a parameter that isn't empty, and a
  // nil token counts as an empty one. The last two rows also clear the values again.
  const std::pair<const char*, const char*> cases[] = {
      {"", "http://guide?token="},
      {"logic.CustomToken, logic.ExtraParameter = 't', 'hat'", "http://guide?token=t"},
      {"logic.JumpToGameSprite = true", "http://guide?token=t&refer=/sprite.html?q=hat"},
      {"logic.ExtraParameter = ''", "http://guide?token=t&refer=/sprite.html"},
      {"logic.CustomToken, logic.ExtraParameter = nil, nil", "http://guide?token=&refer=/sprite.html"},
      {"logic.JumpToGameSprite = false", "http://guide?token="},
  };
  const std::string before = lua("return logic.mCustom_URL");
  for (auto& [change, url] : cases)
    EXPECT_EQ(lua("logic.mCustom_URL = 'http://guide?token=' " + std::string(change) + " return logic:GetVerifyTokenUrl()"), url) << change;
  lua("logic.mCustom_URL = '" + before + "'");
}

}  // namespace
}  // namespace dance
