/*
 * Drives a timer manager with made-up time steps and compares the calls it makes, then checks the
 * number it makes of a date.
 */
#include "luahost/time_mgr.h"

#include "script.h"

namespace dance {
namespace {

struct Timers : testing::Test {
  std::string seen;
  Shared<TimeMgr> timer = make<TimeMgr>();
  HandleEvent note(const std::string& name) {
    // Notes the name and the count still left, so "t3" is a call with three more to come.
    return [=, this](const Any& left) { seen += name + left.toText() + " "; };
  }
  std::string steps(std::initializer_list<float> deltas) {
    for (const float delta : deltas) timer->update(delta);
    return std::exchange(seen, {});
  }
};

TEST_F(Timers, CallSoManyTimesAtTheirPeriod) {
  // With true the first call comes inside register_ itself, so a count of 3 gives four calls: t3
  // at once, t2 after 1.2 s, and t1 and t0 out of the single 5 s step.
  const int id = timer->register_(3, 1, note("t"), true);
  EXPECT_EQ(steps({0.6f, 0.6f}), "t3 t2 ");
  EXPECT_EQ(steps({5, 0, 0, 0}), "t1 t0 ");
  timer->unRegister(timer->register_(0, 1, note("gone"), false));
  // The removed timer had id + 1, and its number is not given out again.
  EXPECT_EQ(timer->register_(0, 1, note("once"), false), id + 2);
  EXPECT_EQ(steps({1}), "") << "only past its period";
  EXPECT_EQ(steps({1, 1}), "once0 ");
  setGlobal("timer", timer);
  EXPECT_EQ(lua("timer:register(2, 1.0, function(left) got = left end, true) return got"), "2");
  vm::close();
}

TEST_F(Timers, WriteTheTimeInDigits) {
  timer->set_CurrTime(1'700'000'000'000);
  // A quotient of 23 needs a ten-digit number of at least 2,300,000,000, which is more than a
  // signed 32-bit integer can hold.
  EXPECT_EQ(timer->GetFromatTime() / 100'000'000, 23) << "no digit is lost";
}

}  // namespace
}  // namespace dance
