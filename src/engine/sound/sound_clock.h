// Tells how much of the sound has been heard, between the device's buffers too.
//
// The samples that the device took are exact over days, but advance by a buffer at a time, and the device may be late in asking
// for the next. The system's clock is smooth, but a little faster or slower than the device's. So this is the system's clock,
// less what it is ahead of the samples when the device is not late. After a short dropout the device is later with all that
// follows: this clock begins anew.
#pragma once
#include <algorithm>
#include <array>
#include <cmath>

namespace dance {

class SoundClock {
 public:
  /// The device asks for a buffer at this time of the system; so many seconds of sound came before it.
  void request(double now, double before) {
    constexpr double gap = 0.1, dropout = 0.01;
    constexpr std::size_t smoothed = 200;
    constexpr int noChance = 30;  // that so many in a row are later than usual
    const double ahead = now - before;
    late_ = ahead - usual_ > dropout ? late_ + 1 : 0;
    if (std::abs(ahead - ahead_) > gap || late_ == noChance) count_ = 0, late_ = 0;  // the device had stopped
    recent_[count_++ % recent_.size()] = ahead;
    const double least = *std::min_element(recent_.begin(), recent_.begin() + std::min(count_, recent_.size()));
    const double share = 1 / double(std::min(count_, smoothed));
    ahead_ += (least - ahead_) * share;
    usual_ += (ahead - usual_) * share;
  }
  /// Seconds of sound.
  double at(double now) const { return now - ahead_; }

 private:
  std::array<double, 100> recent_{};
  std::size_t count_ = 0;  // requests without a gap
  double ahead_ = 0;
  double usual_ = 0;  // of what the requests are ahead
  int late_ = 0;      // requests in a row
};

}  // namespace dance
