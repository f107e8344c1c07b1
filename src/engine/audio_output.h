// How sound leaves the device. The audio device takes these values when it opens.
#pragma once

namespace dance {

struct AudioOutput {
  int bufferLength = 1024;  // samples
  int buffers = 4;
};

inline AudioOutput audioOutput;

}  // namespace dance
