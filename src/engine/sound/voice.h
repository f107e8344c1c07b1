// One sound that is being played. It turns its own samples into those of the mix.
#pragma once
#include <array>
#include <atomic>

#include "engine/sound/sound_file.h"

namespace dance {

struct MixedSample {
  float left = 0, right = 0;  // -1 to 1
};

class Voice {
 public:
  /// Begins at the given sample of the sound, which must not be empty.
  Voice(const Sound& sound, double from);

  // These may be changed at any time, from any thread.
  std::atomic<float> volume = 1, pitch = 1;
  std::atomic<float> pan = 0;  // -1 is left, 1 is right
  std::atomic<bool> loop = false;

  /// Adds the sound to the buffer that follows `before` samples of the mix. Returns false when the sound is over.
  bool mix(std::span<MixedSample> buffer, int rate, double before);
  /// Which sample of the sound is heard once `heard` samples of the mix have been heard.
  double place(double heard) const;

 private:
  bool readAhead();
  double nextPlace() const;

  const int rate_;
  const std::int64_t length_;
  const std::unique_ptr<SoundReader> reader_;

  std::array<StereoSample, 1024> ahead_;
  std::size_t held_ = 0;   // samples in `ahead_`
  std::int64_t next_;      // the sample that is read next
  double at_ = 0;          // the position in `ahead_`
  float loudness_ = -1;    // at the end of the last buffer; below 0 before the first

  // At the start of the last buffer: how many samples the mixer had mixed, the position in this sound, and the speed.
  double before_ = 0, place_, speed_ = 0;
  double begun_ = -1;  // the mixer's sample count when this sound started; -1 before that
};

}  // namespace dance
