// Mixes everything that sounds into one stream, which the device fetches on a thread of its own. While no device does, each
// frame takes as much sound as it lasted: sounds go on, and tests can step through them.
#pragma once
#include <mutex>

#include "engine/sound/sound_clock.h"
#include "engine/sound/voice.h"

namespace dance {

class Mixer {
 public:
  static constexpr int rate = 44100;
  /// The system's time, in seconds.
  static double now();

  /// The voice sounds for as long as somebody holds it, and then fades out.
  void add(std::shared_ptr<Voice> voice);
  /// How far a voice has been heard, in its own samples. That stays the same throughout a frame.
  double placeOf(const Voice& voice);

  /// Fills the device's next buffer, which it requests at the system's time `now`.
  void fill(std::span<MixedSample> buffer, double now);
  /// Called when the device is closed: frames take the sound from now on, without first waiting for a late request.
  void leaveDevice();
  /// Called at the beginning of each frame, `passed` seconds after the last one.
  void enterFrame(double now, double passed);

 private:
  static constexpr double never = -1e9;
  void mix(std::span<MixedSample> buffer);

  std::mutex lock_;
  std::vector<std::shared_ptr<Voice>> voices_;
  SoundClock clock_;
  double requested_ = never;  // when the device last requested a buffer
  std::int64_t mixed_ = 0;   // how many samples have been mixed
  double heard_ = 0;         // how many of them had been heard when the frame began
};

inline Mixer mixer;

}  // namespace dance
