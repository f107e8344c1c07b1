// One sound that is being played: from its own samples to those of the mix.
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
  /// Begins at a sample of the sound, which must not be empty.
  Voice(const Sound& sound, double from);

  // These may be changed at any time, from any thread.
  std::atomic<float> volume = 1, pitch = 1;
  std::atomic<float> pan = 0;  // -1 is left, 1 is right
  std::atomic<bool> loop = false;

  /// Adds itself to a buffer of the mix, before which so many samples were mixed. False when it is over.
  bool mix(std::span<MixedSample> buffer, int rate, double before);
  /// The sample of the sound that is heard when so much of the mix has been heard.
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
  double at_ = 0;          // in `ahead_`
  float loudness_ = -1;    // at the end of the last buffer; below 0 before the first

  // Of the last buffer: what was mixed before it, and the place and speed it began with.
  double before_ = 0, place_, speed_ = 0;
  double begun_ = -1;  // what was mixed before its first
};

}  // namespace dance
