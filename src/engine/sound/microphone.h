// What the machine's microphone hears, as a sound file:
//
//   Microphone microphone(1, 8000);
//   ...
//   const Bytes file = microphone.finish();
#pragma once
#include <cstdint>

#include "engine/binding/marshal.h"

namespace dance {

class Microphone {
 public:
  /// Starts recording. Throws if there is no microphone.
  Microphone(int channels, int rate);
  ~Microphone();
  Microphone(const Microphone&) = delete;

  /// Ends the recording and returns it as a WAV file with 16 bits per sample.
  Bytes finish();

 private:
  std::uint32_t device_ = 0;
  int channels_, rate_;
};

}  // namespace dance
