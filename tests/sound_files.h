// Makes small sound files.
#pragma once
#include <lame/lame.h>

#include "engine/sound/sound_file.h"

namespace dance {

/// Makes samples whose left side counts up and whose right side counts down, so that each tells its position.
inline std::vector<StereoSample> countedSamples(int count) {
  std::vector<StereoSample> samples;
  for (int i = 0; i < count; ++i) samples.push_back({std::int16_t(i), std::int16_t(-i)});
  return samples;
}

/// Makes a WAV file of plain samples with 8 or 16 bits, for one side or two.
inline Bytes wavFile(int rate, int sides, int bits, const Bytes& data) {
  Bytes file;
  const auto text = [&](std::string_view t) { file.insert(file.end(), t.begin(), t.end()); };
  const auto number = [&](std::size_t value, int size) {
    for (; size--; value >>= 8) file.push_back(std::uint8_t(value));
  };
  const int whole = sides * bits / 8;
  text("RIFF"), number(36 + data.size(), 4), text("WAVEfmt "), number(16, 4), number(1, 2), number(std::size_t(sides), 2);
  number(std::size_t(rate), 4), number(std::size_t(rate * whole), 4), number(std::size_t(whole), 2), number(std::size_t(bits), 2);
  text("data"), number(data.size(), 4);
  file.insert(file.end(), data.begin(), data.end());
  return file;
}
inline Bytes wavFile(int rate, const std::vector<StereoSample>& samples) {
  const auto* first = reinterpret_cast<const std::uint8_t*>(samples.data());
  return wavFile(rate, 2, 16, Bytes(first, first + samples.size() * sizeof(StereoSample)));
}

inline Bytes mpegFile(int rate, std::vector<StereoSample> samples) {
  const auto coder = lame_init();
  lame_set_in_samplerate(coder, rate);
  lame_set_out_samplerate(coder, rate);
  lame_set_VBR(coder, vbr_default);
  lame_init_params(coder);
  Bytes file(samples.size() * 2 + 20'000);
  const int room = int(file.size());
  int size = lame_encode_buffer_interleaved(coder, &samples.data()->left, int(samples.size()), file.data(), room);
  size += lame_encode_flush(coder, file.data() + size, room - size);
  lame_get_lametag_frame(coder, file.data(), file.size());  // writes the exact length into the place that was left for it
  lame_close(coder);
  file.resize(std::size_t(size));
  return file;
}

}  // namespace dance
