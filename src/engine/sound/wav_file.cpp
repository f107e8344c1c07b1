/*
 * Decodes a WAV file entirely into 16-bit stereo samples, which all its readers then share.
 * `readWav` checks the chunk lengths first, lets SDL load the data and passes it piece by piece
 * through an audio stream, which converts the sample format and the channels but keeps the rate.
 * `readSound` picks between this path and the MPEG one.
 */
#include <SDL.h>

#include <cstring>

#include "engine/sound/sound_file.h"

namespace dance {

namespace {

using Samples = std::vector<StereoSample>;

class WavReader : public SoundReader {
 public:
  explicit WavReader(std::shared_ptr<const Samples> samples) : samples_(std::move(samples)) {}
  std::size_t read(std::span<StereoSample> buffer) override {
    // At the end this is 0. The subtraction can't wrap, since `seek` keeps `at_` within the
    // samples.
    const auto count = std::min(buffer.size(), samples_->size() - at_);
    std::copy_n(samples_->begin() + std::ptrdiff_t(at_), count, buffer.begin());
    at_ += count;
    return count;
  }
  void seek(std::int64_t sample) override {
    at_ = std::size_t(std::clamp<std::int64_t>(sample, 0, std::int64_t(samples_->size())));
  }

 private:
  const std::shared_ptr<const Samples> samples_;
  std::size_t at_ = 0;
};

[[noreturn]] void fail(const std::string& why) { throw std::runtime_error("the WAV sound can not be read: " + why); }

/// The library allocates whatever length a chunk claims to have, before it checks whether the file is that long.
void checkLengths(const Bytes& file) {
  // The chunks follow the 12 bytes of the RIFF header, each with 8 bytes for its name and length.
  // An odd length is padded: a chunk of 5 bytes moves `at` by 8 + 5 + 1 = 14.
  for (std::size_t at = 12; at + 8 <= file.size();) {
    std::uint32_t length;
    std::memcpy(&length, &file[at + 4], sizeof length);
    if (length > file.size() - at - 8) fail("a part is longer than the file");
    at += 8 + std::size_t(length) + length % 2;
  }
}

}  // namespace

Sound readWav(const Bytes& file) {
  checkLengths(file);
  SDL_AudioSpec format;
  Uint8* data = nullptr;
  Uint32 size = 0;
  if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1, &format, &data, &size)) fail(SDL_GetError());
  const std::unique_ptr<Uint8, decltype(&SDL_FreeWAV)> loaded(data, &SDL_FreeWAV);
  if (format.freq > 384'000) fail("it has too many samples a second");

  const std::unique_ptr<SDL_AudioStream, decltype(&SDL_FreeAudioStream)> turned(
      SDL_NewAudioStream(format.format, format.channels, format.freq, AUDIO_S16SYS, 2, format.freq), &SDL_FreeAudioStream);
  if (!turned) fail(SDL_GetError());
  const auto samples = std::make_shared<Samples>();
  const auto take = [&] {
    const auto before = samples->size(), more = std::size_t(SDL_AudioStreamAvailable(turned.get())) / sizeof(StereoSample);
    samples->resize(before + more);
    SDL_AudioStreamGet(turned.get(), samples->data() + before, int(more * sizeof(StereoSample)));
  };
  // A piece must hold whole frames, or the stream refuses it: 16-bit stereo gives 4096 * 2 * 16 /
  // 8 = 16384 bytes.
  const Uint32 piece = 4096u * format.channels * SDL_AUDIO_BITSIZE(format.format) / 8;
  for (Uint32 at = 0; at < size; at += piece) {
    if (SDL_AudioStreamPut(turned.get(), data + at, int(std::min(piece, size - at)))) fail(SDL_GetError());
    take();
  }
  // The stream may hold back the last samples until it is flushed.
  SDL_AudioStreamFlush(turned.get());
  take();
  if (samples->empty()) fail("it is empty");
  return {format.freq, std::int64_t(samples->size()), [samples] { return std::make_unique<WavReader>(samples); }};
}

Sound readSound(Bytes file) {
  const bool wav = file.size() >= 4 && std::memcmp(file.data(), "RIFF", 4) == 0;
  return wav ? readWav(file) : readMpeg(std::move(file));
}

}  // namespace dance
