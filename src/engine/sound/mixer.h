// Everything that sounds, as one stream. The device takes it from a thread of its own. While it doesn't, because there is
// none or it went away, the frames take it by their own time: what sounds goes on, and a test steps it.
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

  /// It sounds for as long as somebody holds it, and then fades.
  void add(std::shared_ptr<Voice> voice);
  /// Where a voice is, in its own samples: the same for all of a frame.
  double placeOf(const Voice& voice);

  /// The device's next buffer, at this time of the system.
  void fill(std::span<MixedSample> buffer, double now);
  /// It was closed: the frames take over at once, and not only when it fails to ask.
  void leaveDevice();
  /// At the beginning of each frame, which comes so many seconds after the last.
  void enterFrame(double now, double passed);

 private:
  static constexpr double never = -1e9;
  void mix(std::span<MixedSample> buffer);

  std::mutex lock_;
  std::vector<std::shared_ptr<Voice>> voices_;
  SoundClock clock_;
  double requested_ = never;  // when the device last asked
  std::int64_t mixed_ = 0;   // samples
  double heard_ = 0;         // of them, when the frame began
};

inline Mixer mixer;

}  // namespace dance
