// The device's loudspeakers or headphones, for as long as the object lives. Where there are none it looks for them again
// and again, and takes the next when they go away.
#pragma once
#include <cstdint>

namespace dance {

class AudioOutput {
 public:
  /// Of what the device takes at a time, in samples. A change opens it anew.
  inline static int bufferLength = 1024;

  AudioOutput();
  ~AudioOutput();
  AudioOutput(const AudioOutput&) = delete;
  /// Once a frame.
  void look();
  bool open() const { return device_; }

 private:
  void close();

  std::uint32_t device_ = 0;
  int opened_ = 0;       // the buffer length it was opened with
  double nextLook_ = 0;  // system time
};

}  // namespace dance
