#include "engine/sound/voice.h"

#include <algorithm>
#include <cmath>

namespace dance {

Voice::Voice(const Sound& sound, double from)
    : rate_(sound.rate), length_(sound.length), reader_(sound.open()), next_(std::llround(from)), place_(from) {
  if (next_) reader_->seek(next_);
}

/// Reads more samples, and keeps those that are still needed. Returns false when the sound is over.
bool Voice::readAhead() {
  if (next_ >= length_) {
    if (!loop) return false;
    reader_->seek(next_ = 0);
  }
  const auto done = std::min(std::size_t(at_), held_);
  std::copy(ahead_.begin() + done, ahead_.begin() + held_, ahead_.begin());
  held_ -= done;
  at_ -= double(done);
  const auto room = std::span(ahead_).subspan(held_, std::min(ahead_.size() - held_, std::size_t(length_ - next_)));
  // A damaged sound may end early: the rest is silent.
  std::ranges::fill(room.subspan(reader_->read(room)), StereoSample());
  held_ += room.size();
  next_ += std::int64_t(room.size());
  return true;
}

double Voice::nextPlace() const {
  const double place = double(next_) - double(held_) + at_;
  return place < 0 ? std::fmod(place, double(length_)) + double(length_) : place;
}

bool Voice::mix(std::span<MixedSample> buffer, int rate, double before) {
  const float wanted = volume, highness = pitch;
  const float to = wanted > 0 ? std::min(wanted, 1.f) / 32768 : 0;
  speed_ = highness > 0 ? double(std::min(highness, 10.f)) * rate_ / rate : 0;
  before_ = before;
  place_ = nextPlace();
  // A change of the volume is spread over the buffer, since a jump would click. So would starting in the middle of a sound,
  // which fades in instead.
  if (begun_ < 0) begun_ = before, loudness_ = place_ > 0 ? 0 : to;
  const float change = (to - loudness_) / float(buffer.size());
  const float left = std::min(1 - pan, 1.f), right = std::min(1 + pan, 1.f);
  for (auto& mixed : buffer) {
    while (at_ + 1 >= double(held_))
      if (!readAhead()) return false;
    const StereoSample a = ahead_[std::size_t(at_)], b = ahead_[std::size_t(at_) + 1];
    const auto part = float(at_ - std::floor(at_));
    loudness_ += change;
    mixed.left += left * loudness_ * (float(a.left) + part * float(b.left - a.left));
    mixed.right += right * loudness_ * (float(a.right) + part * float(b.right - a.right));
    at_ += speed_;
  }
  return true;
}

double Voice::place(double heard) const {
  if (begun_ < 0) return place_;
  const double place = place_ + (std::max(heard, begun_) - before_) * speed_, length = double(length_);
  if (!loop) return std::clamp(place, 0., length);
  const double round = std::fmod(place, length);
  return round < 0 ? round + length : round;
}

}  // namespace dance
