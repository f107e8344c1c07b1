#include "engine/sound/mixer.h"

#include <chrono>

namespace dance {

double Mixer::now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

void Mixer::add(std::shared_ptr<Voice> voice) {
  const std::scoped_lock guard(lock_);
  voices_.push_back(std::move(voice));
}
double Mixer::placeOf(const Voice& voice) {
  const std::scoped_lock guard(lock_);
  return voice.place(heard_);
}

/// A device cuts off whatever is louder than 1, and that crackles. So the loudest samples are bent to stay below it.
static float bent(float sample) {
  constexpr float straight = 0.9f, rest = 1 - straight;
  const float over = std::abs(sample) - straight;
  return over > 0 ? std::copysign(straight + rest * std::tanh(over / rest), sample) : sample;
}

void Mixer::mix(std::span<MixedSample> buffer) {
  std::ranges::fill(buffer, MixedSample());
  std::erase_if(voices_, [&](auto& voice) {
    const bool letGo = voice.use_count() == 1;
    if (letGo) voice->volume = 0;  // it fades out in this buffer: a sudden end would click
    return !voice->mix(buffer, rate, double(mixed_)) || letGo;
  });
  for (auto& sample : buffer) sample = {bent(sample.left), bent(sample.right)};
  mixed_ += std::int64_t(buffer.size());
}

void Mixer::fill(std::span<MixedSample> buffer, double now) {
  const std::scoped_lock guard(lock_);
  clock_.request(now, double(mixed_) / rate);
  requested_ = now;
  mix(buffer);
}

void Mixer::leaveDevice() {
  const std::scoped_lock guard(lock_);
  requested_ = never;
}

void Mixer::enterFrame(double now, double passed) {
  constexpr double patience = 0.25;  // seconds without a request before frames take the sound; longer than any buffer lasts
  constexpr double longestFrame = 5;  // longer ones mean that the phone was put away, and its sounds paused as well
  const std::scoped_lock guard(lock_);
  if (now - requested_ < patience) {
    heard_ = std::max(heard_, clock_.at(now) * rate);
    return;
  }
  if (passed < longestFrame) heard_ += passed * rate;
  for (std::array<MixedSample, 1024> unheard; double(mixed_) < heard_;)
    mix(std::span(unheard).first(std::min(unheard.size(), std::size_t(std::ceil(heard_ - double(mixed_))))));
}

}  // namespace dance
