// Sounds from files. An MPEG file is kept as it is, and each reader decodes it as it goes on:
//
//   const Sound song = readMpeg(bytes);
//   const auto reader = song.open();
//   reader->seek(3 * song.rate);
//   reader->read(buffer);
#pragma once
#include <functional>
#include <memory>
#include <span>

#include "engine/binding/marshal.h"

namespace dance {

struct StereoSample {
  std::int16_t left = 0, right = 0;
};

class SoundReader {
 public:
  virtual ~SoundReader() = default;
  /// Returns how many samples it has read: a full buffer, except at the end of the sound.
  virtual std::size_t read(std::span<StereoSample> buffer) = 0;
  virtual void seek(std::int64_t sample) = 0;
};

struct Sound {
  int rate = 44100;         // samples per second
  std::int64_t length = 0;  // in samples
  /// Makes a reader, one for each time that the sound is played. Any thread may use it.
  std::function<std::unique_ptr<SoundReader>()> open = {};

  double seconds() const { return double(length) / rate; }
};

// These throw if they can't read the file.
Sound readWav(const Bytes& file);
Sound readMpeg(Bytes file);
/// WAV files say so in their first bytes; all others are taken for MPEG.
Sound readSound(Bytes file);

}  // namespace dance
