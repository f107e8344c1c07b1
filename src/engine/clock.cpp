// The clock as scripts know it. Scripts time effects, messages and movements by it, and may slow the game down or stop it:
//
//   effect.fEndTime = Host.GameClock.realTime + 2
//   Host.GameClock.timeScale = 0
#include "engine/clock.h"

#include <algorithm>

#include "engine/binding/class_table.h"

namespace dance {

namespace {

struct GameClock {
  PLAIN_CLASS(GameClock, void)
 public:
  static float get_delta() { return gameClock.delta; }
  static double get_time() { return gameClock.time; }
  static double get_realTime() { return gameClock.realTime; }
  static float get_timeScale() { return gameClock.timeScale; }
  static void set_timeScale(float value) {
    constexpr float fastest = 100;  // limited, as each frame runs all fixed steps of its game time
    gameClock.timeScale = value > 0 ? std::min(value, fastest) : 0;
  }
};
MEMBERS(GameClock) { return {READONLY(delta), READONLY(time), READONLY(realTime), PROPERTY(timeScale)}; }

}  // namespace

}  // namespace dance
