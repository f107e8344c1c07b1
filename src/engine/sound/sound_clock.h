// Tells how much of the sound has been heard, even between two requests of the device.
//
// The number of samples that the device has taken is exact over days, but grows by a whole buffer at a time, and the device may
// request the next one late. The system's clock is smooth, but runs a little faster or slower than the device's. So this
// clock takes the system's time and subtracts its lead over the samples, measured when the device is not late. After a short
// dropout, the device stays late with everything that follows, so this clock starts afresh.
#pragma once
#include <algorithm>
#include <array>
#include <cmath>

namespace dance {

class SoundClock {
 public:
  /// The device requests a buffer at the system's time `now`, after `before` seconds of sound.
  void request(double now, double before) {
    constexpr double gap = 0.1, dropout = 0.01;
    constexpr std::size_t smoothed = 200;
    constexpr int noChance = 30;  // this many late requests in a row are no accident
    const double ahead = now - before;
    late_ = ahead - usual_ > dropout ? late_ + 1 : 0;
    if (std::abs(ahead - ahead_) > gap || late_ == noChance) count_ = 0, late_ = 0;  // the device had stopped
    recent_[count_++ % recent_.size()] = ahead;
    const double least = *std::min_element(recent_.begin(), recent_.begin() + std::min(count_, recent_.size()));
    const double share = 1 / double(std::min(count_, smoothed));
    ahead_ += (least - ahead_) * share;
    usual_ += (ahead - usual_) * share;
  }
  /// How many seconds of sound have been heard at that time.
  double at(double now) const { return now - ahead_; }

 private:
  std::array<double, 100> recent_{};
  std::size_t count_ = 0;  // requests since the last gap
  double ahead_ = 0;
  double usual_ = 0;  // how far requests are ahead on average
  int late_ = 0;      // late requests in a row
};

}  // namespace dance
