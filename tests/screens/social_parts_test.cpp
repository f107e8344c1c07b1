// What guild, friend and ranking screens do by themselves, as scripts use them.
#include "engine/clock.h"
#include "luahost/lua_mgr.h"
#include "ui/script_side.h"

namespace dance {
namespace {

// Each script component made by object() gets a script table that notes the calls it receives. A
// test acts on a component, then compares take() with the expected names and arguments in the
// order they arrived. take() also empties the notes, so a test calls it first to drop what the
// setup caused.
struct SocialParts : ScriptSide {
  void SetUp() override {
    ScriptSide::SetUp();
    // The flag belongs to a shared instance and not to the fixture, so TearDown has to put it
    // back.
    LuaBehaviourMgr::get_Instance()->m_IsInit = true;
    // Lua asks __index for a name that the table lacks, so handlers need no definitions.
    // OnInitLuaMono and names ending in Update yield nil and leave no note. The returned function
    // drops self and turns the arguments into text, since table.concat rejects booleans: OnSelect
    // with true becomes "OnSelect true".
    lua(R"(local every = {__index = function(_, name)
        if name == 'OnInitLuaMono' or name:find 'Update$' then return end
        return function(_, ...)
          local words = {name, ...}
          for i = 2, #words do words[i] = tostring(words[i]) end
          say(table.concat(words, ' '))
        end
      end}
      function hearing() return setmetatable({}, every) end)");
  }
  void TearDown() override {
    LuaBehaviourMgr::get_Instance()->m_IsInit = false;
    ScriptSide::TearDown();
  }
  /// Creates an object, and a global for its component, or for itself if it has none. Calls to script classes are noted.
  static SceneObject& object(const char* name, SceneObject* parent = nullptr, const char* part = nullptr) {
    auto& made = SceneObject::create(name, parent);
    const auto* type = part ? ClassRegistry::find(part) : nullptr;
    // The script class must be a global before the component is added, because adding it already
    // calls Awake and OnEnable.
    if (type && type->is(classOf<LuaBehaviour>())) lua(std::string(part) + " = hearing");
    // With a component, Lua can write line:InitCtrl() directly. Without one the global is the
    // object itself, which is what activeSelf needs.
    setGlobal(name, type ? Any(made.add(*type)) : Any(&made));
    return made;
  }
};

TEST_F(SocialParts, GuildLinesFindTheirLabelsByName) {
  auto& line = object("line", nullptr, "GuildInfoSummary");
  object("GroupName", &line, "UILabel");
  for (const char* name : {"Level", "MemberCount", "VIPExp"}) {
    // GroupName carries its label itself, while these three hold it in a child called Label.
    // object() has just bound the name to the parent, so the next line binds it again, to the
    // label.
    auto& label = object("Label", &object(name, &line), "UILabel");
    setGlobal(name, label.component(*ClassRegistry::find("UILabel")));
  }
  lua("line:InitCtrl()");
  // Level 12 is set first so that "Lv 1" below proves that ClearInfo resets it.
  line.send("SetGuildLevel", 12);
  EXPECT_EQ(lua("line:ClearInfo() return GroupName.text, Level.text, MemberCount.text, VIPExp.text"), "--- Lv 1 1/1 0")
      << "there is no button to hide";
  // The button comes after the first InitCtrl, so InitCtrl has to run again to find it.
  object("ApplyJoinButton", &object("ButtonGroup", &line));
  take();
  lua("Host.replace(Host.GuildInfoSummary, 'SetNotice', function(_, text) say(text) end) line:InitCtrl() line:ClearInfo()");
  // The three dots are the notice that ClearInfo passed to the replaced SetNotice. They follow
  // "true" without a space because take() is simply appended.
  EXPECT_EQ(lua("return ApplyJoinButton.activeSelf, line:GetNameLabel() == GroupName") + take(), "false true...");
  EXPECT_EQ(lua("line:SetMemberCount(35, 50) line:SetGuildLevel(12) return MemberCount.text, Level.text"), "35/50 Lv 12");
  // The number is 2^33 + 1. Cut to 32 bits it would come back as 1.
  EXPECT_EQ(lua("Host.GuildInfoSummary.LastSelectGuildId = 8589934593 return Host.GuildInfoSummary.LastSelectGuildId"), "8589934593");
}

// CharId is 2^53 + 1, which a double would round to 2^53, the id in the second case. The first two
// cases therefore differ only if ids stay whole integers on their way between Lua and the host.
TEST_F(SocialParts, FriendsShowWhatCanBeDone) {
  object("detail", nullptr, "FriendInfoDetail");
  for (const char* name : {"close", "appoint", "dismiss"}) object(name);
  lua(R"(Host.replace(Host.FriendInfoDetail, 'UpdateFriendDetail', nil)  -- which opens the designer's fields
    detail.btnCloseFriend, detail.m_appointBtn, detail.m_dissmissBtn = close, appoint, dismiss
    detail.CharId = 9007199254740993)");
  // The cases run in order on the same three buttons, so a case also shows what earlier ones left.
  // The second shows the close button again because the id is another one, and the last changes
  // nothing.
  const struct {
    const char *code, *shown;
  } cases[] = {{"detail:OnBecomCloseFriend(9007199254740993)", "false true true"},
               {"detail:OnBecomCloseFriend(9007199254740992)", "true true true"},
               {"detail:OnUpdateDeputyResult(true)", "true false true"},
               {"detail:OnUpdateDeputyResult(false)", "true true false"},
               {"detail:OnBecomLover(1)", "true true false"}};
  for (auto& each : cases)
    EXPECT_EQ(lua(std::string(each.code) + " return close.activeSelf, appoint.activeSelf, dismiss.activeSelf"), each.shown) << each.code;
}

TEST_F(SocialParts, BadgesLookForNews) {
  // The replacement only reports that a look took place, so the test depends on no real count.
  lua("Host.replace(Host.NewFriendDynamicCountTip, 'CheckNewDynamicCount', function() say 'looks' end)");
  auto& badge = object("badge", nullptr, "NewFriendDynamicCountTip");
  wait(1);
  EXPECT_EQ(take(), "Awake OnEnable looks") << "its script does not hear the start";
  // Hiding the badge reaches the script as OnDisable, yet the looks go on.
  lua("badge.Visible = false");
  wait(41);
  EXPECT_EQ(take(), "OnDisable looks") << "one that hides itself may have to come back";
  // Disabling the component does end the looks: a longer wait than the one before brings none.
  badge.component<LuaBehaviour>()->set_enabled(false);
  wait(80);
  EXPECT_EQ(take(), "");

  auto& quiet = object("quiet", nullptr, "NewFriendMsgCountTip");
  quiet.send("OnUpdateNewVoiceMailCount", 3);
  EXPECT_EQ(lua("return quiet.Visible"), "false");
  // Creation and the message may have left notes, so they are dropped before the end is tested.
  take();
  SceneObject::destroyAtOnce(&quiet);
  EXPECT_EQ(take(), "") << "its script does not hear the end";
}

TEST_F(SocialParts, RankingsAnswerAsTheirRecordsSay) {
  // Thumbnail falls back to photoId while thumbnail is nil or empty, and otherwise thumbnail wins,
  // as with 'b'. The last two cases use the globals top and points, which must exist before the
  // loop.
  const struct {
    const char *code, *result;
  } cases[] = {
      {"local p = Host.RankingPlayerInfo() p.photoId = 'a' return p.Thumbnail, p.name", "a nil"},
      {"local p = Host.RankingPlayerInfo() p.photoId, p.thumbnail = 'a', '' return p.Thumbnail", "a"},
      {"local p = Host.RankingPlayerInfo() p.photoId, p.thumbnail = 'a', 'b' return p.Thumbnail", "b"},
      {"local p = Host.RankingTopOnePlayerInfo() p.RankingType = 3 return p.rankingType, p.headIconId, p.listParam.Count", "3 0 0"},
      {"top.MusicName = 'x' return top.enabled", "true"},
      {"return points.rankingType, points.mMode", "PopularityWeek DANCE_MODE_MAX"},
  };
  object("top", nullptr, "RankingPlayerTop");
  auto& points = object("points", nullptr, "RankingTopOneSinglePointsSummary");
  for (auto& each : cases) EXPECT_EQ(lua(each.code), each.result) << each.code;
  take();
  // The replacement calls the method it hides through Host.base, so a click gives "mine" and then
  // the usual script call.
  lua(R"(local class = Host.RankingTopOneSinglePointsSummary
    Host.replace(class, 'OnSummaryClick', function(self) say 'mine' Host.base(class, 'OnSummaryClick')(self) end))");
  points.send("OnSummaryClick");
  // The replacement must not leak into this other class: its click is heard without "mine". Awake
  // and OnEnable are here because it has only just been created.
  object("other", nullptr, "RankingTopOneSummary").send("OnSummaryClick");
  EXPECT_EQ(take(), "mine OnSummaryClick Awake OnEnable OnSummaryClick");
}

/// Some odd messages of social screens, and the calls that they become.
TEST_F(SocialParts, PassOnWhatTheirScriptsTake) {
  // The value that is sent is not always passed on: OnDonateUIClick has none, SelectFriendSummary
  // loses its 42, OnMovePage keeps its 3, and OnKick2 does not reach the script at all.
  const struct {
    const char *screen, *message;
    Any value;
    const char* heard;
  } cases[] = {
      {"AthleticsGameTouchHeartEvent", "OnPress", false, "OnPress"},
      {"ChatMsgInputSelect", "OnSelect", true, "OnSelect true"},
      {"FriendListCtrl", "SelectFriendSummary", 42, "SelectFriendSummary"},
      {"GuildMainEvent", "OnDonateUIClick", {}, "OnDonateUIClick"},
      {"GuildMainEvent", "resumePreClick", "last", "resumePreClick last"},
      {"InviteRoomEvent", "OnKick2", {}, ""},
      {"MailUIEvent", "OnMovePage", 3, "OnMovePage 3"},
      {"QualifyMainUIEvent", "OnMovePage", 3, "OnMovePage 3"},
      {"RankingSinglePlayerListPanel", "OnDragPanelPress", true, "OnDragPanelPress"},
  };
  for (auto& each : cases) {
    auto& screen = object("screen", nullptr, each.screen);
    // This drops the notes of the new screen's creation, and those of the previous screen's
    // destruction.
    take();
    screen.send(each.message, each.value);
    EXPECT_EQ(take(), each.heard) << each.screen;
    SceneObject::destroyAtOnce(&screen);
  }
}

}  // namespace
}  // namespace dance
