#include "engine/sound/audio_output.h"

#include <SDL.h>

#include <bit>
#include <string_view>

#include "engine/sound/mixer.h"

namespace dance {

static void fill(void*, Uint8* buffer, int size) {
  mixer.fill({reinterpret_cast<MixedSample*>(buffer), std::size_t(size) / sizeof(MixedSample)}, Mixer::now());
}

AudioOutput::AudioOutput() { SDL_InitSubSystem(SDL_INIT_AUDIO); }
AudioOutput::~AudioOutput() {
  close();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void AudioOutput::close() {
  if (!device_) return;
  SDL_CloseAudioDevice(std::exchange(device_, 0));
  mixer.leaveDevice();
}

void AudioOutput::look() {
  if (device_ && (SDL_GetAudioDeviceStatus(device_) == SDL_AUDIO_STOPPED || opened_ != bufferLength)) close(), nextLook_ = 0;
  const double now = Mixer::now();
  if (device_ || now < nextLook_) return;
  nextLook_ = now + 1;
  // Without a device, trying to open one would only print complaints.
  if (!SDL_WasInit(SDL_INIT_AUDIO) || SDL_GetNumAudioDevices(false) == 0) return;
  SDL_AudioSpec wanted{};
  wanted.freq = Mixer::rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = Uint16(std::bit_ceil(unsigned(std::clamp(opened_ = bufferLength, 64, 8192))));
  wanted.callback = fill;
  device_ = SDL_OpenAudioDevice(nullptr, false, &wanted, nullptr, 0);
  if (device_) {
    driver_ = SDL_GetCurrentAudioDriver();
    SDL_PauseAudioDevice(device_, false);
  } else if (driver_ && std::string_view(driver_) != "alsa") {
    // Newer versions of SDL don't find a sound server that was restarted by themselves. ALSA has none, and this also ends
    // recordings and takes several frames.
    SDL_AudioInit(driver_);
  }
}

}  // namespace dance
