/*
 * Records from the default microphone into SDL's queue and returns the result as a WAV file in
 * memory. Recording starts in the constructor; finish() stops it, empties the queue and writes a
 * header before the samples.
 */
#include "engine/sound/microphone.h"

#include <SDL.h>

namespace dance {

Microphone::Microphone(int channels, int rate) {
  SDL_InitSubSystem(SDL_INIT_AUDIO);
  SDL_AudioSpec wanted{}, got{};
  wanted.freq = rate;
  wanted.format = AUDIO_S16LSB;
  wanted.channels = Uint8(channels);
  wanted.samples = 1024;
  // Without a callback, the samples wait in a queue. Without a microphone, trying to open one would only print complaints.
  if (SDL_GetNumAudioDevices(true) == 0) SDL_SetError("none is connected");
  else device_ = SDL_OpenAudioDevice(nullptr, true, &wanted, &got, 0);
  if (!device_) {
    // The destructor doesn't run when the constructor throws, so the subsystem is released here.
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    throw std::runtime_error(std::string("there is no microphone: ") + SDL_GetError());
  }
  channels_ = got.channels, rate_ = got.freq;
  SDL_PauseAudioDevice(device_, false);
}

Microphone::~Microphone() {
  SDL_CloseAudioDevice(device_);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

Bytes Microphone::finish() {
  SDL_PauseAudioDevice(device_, true);
  Bytes samples(SDL_GetQueuedAudioSize(device_));
  // Shrinks to the bytes that were really taken from the queue.
  samples.resize(SDL_DequeueAudio(device_, samples.data(), Uint32(samples.size())));

  Bytes file;
  file.reserve(44 + samples.size());
  const auto text = [&](std::string_view t) { file.insert(file.end(), t.begin(), t.end()); };
  const auto number = [&](std::size_t value, int size) {
    // Lowest byte first, as WAV needs it: 300 in two bytes becomes 44, 1.
    for (; size--; value >>= 8) file.push_back(std::uint8_t(value));
  };
  const auto whole = std::size_t(2 * channels_);
  // The size leaves out the first 8 of the 44 header bytes, hence 36.
  text("RIFF"), number(36 + samples.size(), 4), text("WAVEfmt "), number(16, 4), number(1, 2),
      number(std::size_t(channels_), 2);
  number(std::size_t(rate_), 4), number(std::size_t(rate_) * whole, 4), number(whole, 2), number(16, 2);
  text("data"), number(samples.size(), 4);
  file.insert(file.end(), samples.begin(), samples.end());
  return file;
}

}  // namespace dance
