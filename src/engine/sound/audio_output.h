// Plays the mix on the device's loudspeakers or headphones, for as long as the object lives. If there are none, it keeps
// looking for them, and when they go away, it takes the next ones.
#pragma once
#include <cstdint>

namespace dance {

class AudioOutput {
 public:
  /// How many samples the device takes at a time. After a change the device is opened again.
  inline static int bufferLength = 1024;

  AudioOutput();
  ~AudioOutput();
  AudioOutput(const AudioOutput&) = delete;
  /// Opens a device if there is none, or another buffer length is wanted. Call this in every frame.
  void look();
  bool open() const { return device_; }

 private:
  void close();

  std::uint32_t device_ = 0;
  const char* driver_ = nullptr;  // SDL's name for the sound system of the last device
  int opened_ = 0;                // the buffer length it was opened with
  double nextLook_ = 0;           // when to look for a device again, by the system's time
};

}  // namespace dance
