/*
 * Checks the server time, the activity and beginner's day counts and the script properties of
 * GlobalValue, both from C++ and through the lua() helper. Time does not pass by itself here: a
 * test sets gameClock.realTime with at() and then asks for values derived from it. The received
 * times, role dates and end times are static state, so the order of the calls within a test
 * matters. The Lua loader that supplies the number of beginner's days is stubbed.
 */
#include "foundation/state/global_value.h"

#include "engine/clock.h"
#include "script.h"

namespace dance {
namespace {

// gameClock is a global, so it is put back after each test; otherwise later tests would inherit
// the faked time.
struct GlobalValueTest : testing::Test {
  void TearDown() override {
    vm::close();
    gameClock = {};
  }
  static void at(double seconds) { gameClock.realTime = seconds; }
};

TEST_F(GlobalValueTest, KeepsTheServersClock) {
  at(100.7);
  GlobalValue::set_RecvServerTime(1000);
  at(250.2);
  // The whole seconds of the clock count: 1000 - 100 + 250 = 1150. Using the exact 149.5 elapsed
  // seconds would give 1149.
  EXPECT_EQ(GlobalValue::get_ServerSysTime(), 1150);
  // At clock second 250, neither 0 nor 250 lies after the process start, so both are ignored and
  // the earlier offset of 900 stays.
  GlobalValue::set_RecvServerTime(0);
  GlobalValue::set_RecvServerTime(250);
  EXPECT_EQ(GlobalValue::get_ServerSysTime(), 1150) << "a time before the start of the process is none";
  GlobalValue::set_RecvServerTime(1'700'000'000);
  at(250.75);
  // The fraction is the clock's own .75, not the .55 since the call, because the base was taken
  // from whole second 250.
  EXPECT_DOUBLE_EQ(GlobalValue::get_ServerSysTime_F(), 1'700'000'000.75);
  EXPECT_EQ(GlobalValue::get_ServerSysDateTime().toUtc().toText("yyyy-MM-dd HH:mm:ss"), "2023-11-14 22:13:20");
  EXPECT_EQ(lua("local v = GlobalValue v.RecvServerTime = 2000 "
                "return v.ServerSysTime, (pcall(function() return v.RecvServerTime end))"), "2000 false");
}

TEST_F(GlobalValueTest, CountsActivityAndBeginnersDays) {
  // The stub reads the script global days at call time, so the end of this test can change the
  // answer without a new loader.
  lua("package.preload['Lua.Loader.LuaClassMgr'] = function()"
      "  LuaClassMgr = {GetDataLoader = function() return {GetNewPlayerDays = function() return days end} end} end days = 7");
  at(1);
  // Seven days are 604800 seconds. At exactly 86400 seconds after creation the beginner's day is
  // still 0 while the role's day is already 2. A role made in the future gets more than seven
  // days, and a far end time is capped at the largest int.
  const struct {
    int now, made;
    std::int64_t end;
    const char* want;  // button, activity's time left, beginner's time left and day (from 0), the role's day (from 1)
  } cases[] = {
      {1000, 1000, 0, "false 0 604800 -1 1"},
      {1001, 1000, 5000, "true 3999 604799 0 1"},
      {87400, 1000, 5000, "false -82400 518400 0 2"},
      {1000, 2000, 5'000'000'000, "false 2147483647 605800 -1 1"},
  };
  for (auto& c : cases) {
    GlobalValue::set_RecvServerTime(c.now);
    GlobalValue::set_RoleCreateTime(c.made);
    GlobalValue::set_ActivityEndTime(c.end);
    EXPECT_EQ(lua("local v = GlobalValue "
                  "return v.IsShowButton(), v.GetRemainTime(), v.GetCountDownTime(), v.GetCurDay(), v.GetCurrentDay()"), c.want)
        << c.now;
  }
  EXPECT_EQ(lua("days = 'many' return pcall(GlobalValue.GetCurDay)"),
            "false GetNewPlayerDays answers \"many\", which is no such number");
}

TEST_F(GlobalValueTest, ServesScripts) {
  // An empty or nil Domain leaves the old one in place, whereas GameNotice does accept nil. The
  // rows share one script state.
  const std::pair<const char*, const char*> cases[] = {
      {"return v.GetAccountId() == '', v.AndroidDataFolder, v.VoiceUploadServerId", "true AssetBundlesAndroid 1"},
      {"v.SetGameSession('s') v.GameNotice = nil return v.GetGameSession(), v.GameNotice", "s nil"},
      {"v.Domain = 'd' v.Domain = '' v.Domain = nil return v.Domain", "d"},
      {"v.IsGameStart = true return v.IsGameStart, v.IsGameRunning, v.GetPlatform()", "true false android"},
      {"v.AndroidAspectRatio = 2 return v.m_AndroidAspectRatio", "2.0"},
  };
  for (auto& [code, want] : cases) EXPECT_EQ(lua(std::string("local v = GlobalValue ") + code), want) << code;
}

}  // namespace
}  // namespace dance
