/*
 * Checks the number, date and countdown helpers of MathUtility, partly through Lua and partly by
 * direct calls, and the address lookup of IPManager. The tests on elapsed time set the server time
 * kept in GlobalValue, which is shared with other tests and is therefore put back to 0.
 */
#include "foundation/math_utility.h"

#include <sched.h>
#include <unistd.h>

#include <numeric>
#include <set>

#include "foundation/device/ip_manager.h"
#include "foundation/state/global_value.h"
#include "script.h"
#include "time_zone.h"

namespace dance {
namespace {

// Closing the script state on both sides keeps globals such as M from passing between tests.
struct MathUtilities : testing::Test {
  void SetUp() override { vm::close(); }
  void TearDown() override { vm::close(); }
};

TEST_F(MathUtilities, AnswerScripts) {
  lua("M = MathUtility");
  // 90061 is one day, hour, minute and second. The flags stand for hours, minutes, seconds and
  // days. Without days the hours run on to 25, but without hours the minutes don't: 3700 is
  // 1:01:40 and gives 01:40. A date that doesn't exist, such as 30 February, gives the first day
  // of year 1. A turn of -270 swaps the sides of the 3 by 2 picture, 45 doesn't.
  for (auto& [code, want] : std::initializer_list<std::pair<const char*, const char*>>{
           {"M.CalculateDistance(1, 2, 1, 2), M.CalculateDistance(0, 7, 1, 7)", "0.0 111319.5"},
           {"M.TimeToLong(2147483647), M.TimeToInt(-1999)", "2147483647000 -1"},
           {"M.Countdown(90061)", "1 1 1 1"},
           {"M.Countdown(90061, true, true, true, true), M.Countdown(90061, true, true, true, false)",
            "01:01:01:01 25:01:01"},
           {"M.Countdown(90061, true, true, false, true), M.Countdown(3700, true, true, false, false), "
            "M.Countdown(3700, false, true, true, false)",
            "01:01:01 01:01 01:40"},
           {"M.ParseDateTimeString('20240107133005'), M.ParseDateTimeString('20240230000000'), "
            "M.ParseDateTimeString(nil)",
            "01/07/2024 13:30:05 01/01/0001 00:00:00 01/01/0001 00:00:00"},
           {"(function(p) return M.GetShowPhotoMinSizeByAspect(p, -270, 0, 0).x, "
            "M.GetShowPhotoMinSizeByAspect(p, 45, 0, 0).x end)(Picture(3, 2))",
            "2.0 3.0"},
           {"M.GetStackFrameInfo():find('GetStackFrameInfo', 1, true) ~= nil", "true"},
       })
    EXPECT_EQ(lua("return " + std::string(code)), want) << code;
}

TEST_F(MathUtilities, TurnStampsIntoLocalTime) {
  const TimeZone zone("Asia/Ho_Chi_Minh");  // an hour further ahead in 1970 than today
  // The stamp is 13:30:05 in UTC, and the zone is seven hours ahead. The next line gives the same
  // moment in milliseconds.
  EXPECT_EQ(lua("return MathUtility.TransSrvTimeStampToLocalTime(1704634205)"), "01/07/2024 20:30:05");
  EXPECT_EQ(lua("return MathUtility.TransSrvTimeStampToLocalTime(1704634205000)"), "01/07/2024 20:30:05");
  // Here the fields count as UTC in spite of the zone, so no seven hours are taken off.
  EXPECT_EQ(MathUtility::TransLocalTimeToSrvTimeStamp({2024, 1, 7, 13, 30, 5}), 1704634205);
}

TEST_F(MathUtilities, TellHowLongAgo) {
  const int now = 1704634205;
  GlobalValue::set_RecvServerTime(now);
  const auto past = [&](int seconds) {
    return MathUtility::TimePastSinceTime(GlobalValue::get_ServerSysTime() - seconds);
  };
  EXPECT_EQ(past(90), "1 min");
  // The sign is dropped, so a moment ahead reads like one in the past.
  EXPECT_EQ(past(-90), "1 min");
  EXPECT_EQ(past(2 * 3600 + 5 * 60 + 5), "2 hour");
  EXPECT_EQ(past(3 * 86400 + 5), "3 day");
  const TimeZone zone("EST5EDT,M3.2.0,M11.1.0");
  GlobalValue::set_RecvServerTime(1710055800);  // half an hour after the clocks went forward
  // The clock on the wall went from 01:50 to 03:30, so a difference of local times would be 1 hour
  // 40 minutes.
  EXPECT_EQ(past(40 * 60), "40 min");
  GlobalValue::set_RecvServerTime(0);
}

TEST_F(MathUtilities, DrawEachNumberOnce) {
  // Both bounds can be drawn, so five numbers from 1 to 5 must be all of them.
  const auto drawn = MathUtility::GetRandomIntWithoutRepeat(1, 5, 5);
  EXPECT_EQ(std::set(drawn.begin(), drawn.end()), (std::set{1, 2, 3, 4, 5}));
  constexpr int least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
  // The size of this range doesn't fit in an int.
  EXPECT_EQ(MathUtility::GetRandomIntWithoutRepeat(least, most, 3).size(), 3u);
  EXPECT_THROW(MathUtility::GetRandomIntWithoutRepeat(1, 2, 3), std::out_of_range);
  EXPECT_EQ(MathUtility::GetRandomIntWithoutRepeat(2, 1, 0).size(), 0u);

  std::vector<int> cards(70'000);
  std::iota(cards.begin(), cards.end(), 0);
  auto order = MathUtility::Shuffle(cards);
  // Shuffle must leave cards itself in order, as both comparisons rely on it. The chance of 70000
  // cards falling back into their old order is negligible.
  EXPECT_NE(order, cards);
  std::ranges::sort(order);
  EXPECT_EQ(order, cards);
}

// The last check runs in a child process, which unshare moves to an empty network where nothing
// may be reachable. If unshare isn't permitted, the condition is false, the exit code 0, and the
// test passes.
TEST_F(MathUtilities, FindTheDevicesAddress) {
  EXPECT_EQ(std::ranges::count(IPManager::GetIP(ADDRESSFAM::IPv4), '.'), 3);
  EXPECT_EQ(IPManager::GetIP(ADDRESSFAM(2)), "");
  // Only checks something on machines where processes may leave the network.
  EXPECT_EXIT(::_exit(::unshare(CLONE_NEWUSER | CLONE_NEWNET) == 0 && reachability() != Reachability::NotReachable),
              testing::ExitedWithCode(0), "");
}

}  // namespace
}  // namespace dance
