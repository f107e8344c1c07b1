// The game's clock. Whatever moves or waits in the game reads the time here, so that tests can step it. Dates have the
// system's time instead.
#pragma once
#include <cstdint>

namespace dance {

struct Clock {
  std::int64_t frame = 0;
  float delta = 0;          // the length of this frame, in game seconds
  float unscaledDelta = 0;  // in real seconds
  float timeScale = 1;
  double time = 0;      // game seconds since start
  double realTime = 0;  // real seconds since start

  static constexpr float fixedStep = 0.02f;
  static constexpr float longestFrame = 1 / 3.f;  // a hitch slows the game down instead of making it jump

  void advance(double realSeconds) {
    ++frame;
    realTime += realSeconds;
    unscaledDelta = float(realSeconds);
    delta = (unscaledDelta < longestFrame ? unscaledDelta : longestFrame) * timeScale;
    time += delta;
  }
};

inline Clock gameClock;

}  // namespace dance
