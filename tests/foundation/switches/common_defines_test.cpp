/*
 * Checks the version switches and shared constants as scripts see them, and the rules that C++
 * derives from them. Most cases are expressions run through lua() and compared as text; the rest
 * call the C++ functions directly, once after a script has replaced a switch.
 */
#include "foundation/switches/common_defines.h"

#include "engine/clock.h"
#include "script.h"

namespace dance {
namespace {

// Closing the script state is the whole clean-up, so a test that moves gameClock has to reset it
// itself.
struct Switches : testing::Test {
  void TearDown() override { vm::close(); }
};

TEST_F(Switches, ScriptsReadTheTables) {
  // CalcShowPage takes an item count and a page size and rounds up: 11 items at 10 a page need 2
  // pages, and a page size of 0 gives 0. Bit numbers wrap at 32, so bit 33 is bit 1: setting it in
  // 0 gives 2, and clearing bit 1 in 7 gives 5.
  const struct {
    const char *code, *want;
  } cases[] = {
      {"return CommonDefines.GetVersionBuild(), CommonDefines.GetRuntimeVersionDefinesId()", "10005 5"},
      {"return CommonDefines.EVersionDefines.VERSION_MAX.value", "10022"},
      {"return CommonDefines.IsQuenbyVersion(), CommonDefines.IsTessaryVersion(), CommonDefines.isPC", "true false false"},
      {"return CommonHeader.MAX_CARD_COUNT, CommonHeader.HTTP_REQUEST_TIME_OUT, CommonHeader.CAN_DO_UIALIGN_RECORD", "999999999 10.0 true"},
      {"return CommonHeader.CHECK_ACCOUNT_REGEX, CommonHeader.LoginVersion", "^[a-z0-9_]{6,20}$ 3.3.0"},
      {"return #CommonHeader.LZMA_HEADER_CONTENT, #CommonHeader.ASSET_HEADER_CONTENT", "6 8"},
      {"return CommonHeader.CalcShowPage(0, 10), CommonHeader.CalcShowPage(10, 10), CommonHeader.CalcShowPage(11, 10),"
       " CommonHeader.CalcShowPage(1, 0)", "0 1 2 0"},
      {"return CommonHeader.SetAttri(0, 33, true), CommonHeader.SetAttri(7, 1, false), CommonHeader.IsAtrribute(2, 33)", "2 5 true"},
      {"return CommonHeader.Swap('a', 2)", "2 a"},
      {"return EMusicType.Max.value, ANIM_ID.ANIM_PETTRACK_TRIP.value, EFFECT_ID.EFFECT_ID_MAX.value, MESSAGE_ID.MSG_ID_ERROR.value",
       "11 30247 27005 -1"},
  };
  for (auto& c : cases) EXPECT_EQ(lua(c.code), c.want) << c.code;
}

TEST_F(Switches, TellBuildNamesApart) {
  // Names share their beginnings, so the more specific one has to win: the ORLANE name also
  // contains the names numbered 2 and 5, yet must give 7. Unknown and empty names give 0.
  const std::pair<const char*, int> cases[] = {
      {"VERSION_DEVELOPMENT", 1}, {"VERSION_RELEASE_ANDROID", 2}, {"VERSION_RELEASE_ANDROID_ORIGIN", 5},
      {"VERSION_RELEASE_ANDROID_ORIGIN_END", 5}, {"VERSION_RELEASE_ANDROID_ORIGIN_ORLANE", 7}, {"VERSION_RELEASE_IOS", 0}, {"", 0}};
  for (auto& [name, id] : cases) EXPECT_EQ(CommonDefines::GetVersionDefinesId(name), id) << name;
}

TEST_F(Switches, RulesFollowReplacedSwitches) {
  EXPECT_FALSE(CommonDefines::VersionShowFPS());
  // The replacement is made in Lua but must be seen by the C++ rules, which therefore have to ask
  // the replaceable function and not a fixed value.
  lua("Host.replace(CommonDefines, 'IsDevVersion', function() return true end)");
  EXPECT_TRUE(CommonDefines::VersionShowFPS());
  EXPECT_FALSE(CommonDefines::NeedReportGameInfo());
  EXPECT_FALSE(CommonDefines::UseReleaseResDownURL());
}

TEST_F(Switches, MessagesAreHeldBackPerId) {
  gameClock.realTime = 100;
  EXPECT_TRUE(CommonHeader::CheckSendMsg(7, 1));
  gameClock.realTime = 100.5;
  EXPECT_FALSE(CommonHeader::CheckSendMsg(7, 9)) << "and the refused call moves nothing";
  EXPECT_TRUE(CommonHeader::CheckSendMsg(8, 1));
  gameClock.realTime = 101.1;
  // 1.1 seconds have passed since the accepted call at 100. Had the refused call stored its time
  // of 100.5 or its wait of 9, this one would be refused too.
  EXPECT_TRUE(CommonHeader::CheckSendMsg(7, 1));
  gameClock = {};
}

}  // namespace
}  // namespace dance
