/*
 * Plays clips through voices in the mixer, in two steps that are registered with the engine.
 * hearAll() takes over how far the voices have come, and speakAll() hands them the volume, pitch
 * and place that scripts have set. Play(), Pause() and set_time() only change the source's own
 * state and drop its voice; speak() then makes a new one from place_ if the source is playing.
 * PlayOnce() bypasses this with voices of its own.
 */
#include "engine/sound/audio_source.h"

#include <cmath>

#include "engine/drawing/camera.h"
#include "engine/engine.h"
#include "engine/sound/mixer.h"

namespace dance {

/// Stops, and goes back to the beginning, if `clip` has been replaced.
void AudioSource::settle() {
  // `clip` is a plain field, so a replacement is only noticed here. Methods that change place_ or
  // playing_ call this first, or they would mix two clips.
  if (clip == current_) return;
  current_ = clip;
  place_ = 0;
  playing_ = false;
  voice_ = nullptr;
}

void AudioSource::Play() {
  settle();
  if (!clip || !clip->sound.length) return;
  // Paused at sample 300 of 1000, it goes on from 300; while playing, or at 1000, it starts from
  // 0.
  if (playing_ || place_ >= double(clip->sound.length)) place_ = 0;
  voice_ = nullptr;
  playing_ = true;
  if (std::ranges::find(players, Handle(this)) == players.end()) players.push_back(this);
}
void AudioSource::Pause() {
  settle();
  playing_ = false;
  voice_ = nullptr;
}
void AudioSource::Stop() {
  Pause();
  place_ = 0;
}
bool AudioSource::get_isPlaying() const { return playing_ && hasClip() && running(); }

float AudioSource::get_time() const { return hasClip() ? float(place_ / clip->sound.rate) : 0; }
void AudioSource::set_time(float seconds) {
  settle();
  if (!clip) return;
  // Negative times and not-a-number give 0, and times past the end give the end.
  place_ = seconds > 0 ? std::min(double(seconds) * clip->sound.rate, double(clip->sound.length)) : 0;
  voice_ = nullptr;
}
int AudioSource::get_sample() const { return hasClip() ? int(std::lround(place_)) : 0; }

void AudioSource::hear() {
  if (!voice_) return;
  place_ = mixer.placeOf(*voice_);
  // current_ is the clip the voice was made from; `clip` may have been replaced since.
  if (!loop && place_ >= double(current_->sound.length)) Pause();
}

/// Beyond a distance of 1, a source that is twice as far away is half as loud.
void AudioSource::place(Voice& voice) const {
  voice.volume = volume;
  voice.pan = std::isnan(pan) ? 0 : std::clamp(pan, -1.f, 1.f);
  const Camera* const listener = spatialBlend > 0 ? Camera::get_main() : nullptr;
  if (!listener) return;
  const float blend = std::min(spatialBlend, 1.f);
  const auto& ear = *listener->get_transform();
  const glm::vec3 away = glm::vec3(get_transform()->get_position()) - glm::vec3(ear.get_position());
  const float distance = std::max(glm::length(away), 1.f);
  if (!std::isfinite(distance)) return;  // such a distance would make the whole mix not-a-number, and silence all sounds
  // At distance 4 the factor is 1/4 with a full blend, and 0.625 with a blend of 0.5.
  voice.volume = volume * std::lerp(1.f, 1 / distance, blend);
  voice.pan = std::lerp(voice.pan.load(), glm::dot(away / distance, glm::vec3(ear.get_right())), blend);
}

void AudioSource::speak() {
  settle();
  if (!playing_ || !running()) {
    voice_ = nullptr;
    return;
  }
  const bool begins = !voice_;
  if (begins) voice_ = std::make_shared<Voice>(clip->sound, place_);
  place(*voice_);
  voice_->pitch = pitch;
  voice_->loop = loop;
  // Added only once its values are set, as the mixer is read from the audio callback.
  if (begins) mixer.add(voice_);
}

void AudioSource::hearAll() {
  mixer.enterFrame(Mixer::now(), gameClock.unscaledDelta);
  for (auto& source : players)
    if (source) source->hear();
}
void AudioSource::speakAll() {
  for (auto& source : players)
    if (source) source->speak();
  std::erase_if(players, [](auto& source) { return !source || !source->playing_; });
}
const bool AudioSource::steps = (Engine::at(Engine::Sound, hearAll), Engine::at(Engine::Layout, speakAll), true);

void AudioSource::PlayOnce(AudioClip* sound, float loudness) {
  std::erase_if(once_, [](auto& voice) { return voice.use_count() == 1; });  // the sound is over: the mixer no longer holds it
  if (!sound || !sound->sound.length) return;
  const auto voice = once_.emplace_back(std::make_shared<Voice>(sound->sound, 0));
  // Taken once: later changes to the source don't reach this sound.
  voice->volume = volume * loudness;
  voice->pitch = pitch;
  mixer.add(voice);
}

void AudioSource::Fade(float to, float seconds) {
  StopFade();
  if (!(seconds > 0)) return void(volume = to);
  startRoutine(fade_ = fade(to, seconds));
}
void AudioSource::StopFade() { stopRoutine(std::exchange(fade_, nullptr)); }
Shared<Routine> AudioSource::fade(float to, float seconds) {
  const float from = volume;
  const double start = gameClock.realTime;
  for (float done = 0; done < 1;) {
    co_await nextFrame();
    // Capped at 1, so that the last step lands exactly on `to`.
    done = std::min(float((gameClock.realTime - start) / seconds), 1.f);
    volume = std::lerp(from, to, done);
  }
}

MEMBERS(AudioSource) {
  return {FIELD(clip), FIELD(volume), FIELD(pitch), FIELD(pan), FIELD(spatialBlend), FIELD(loop), METHOD(Play),
          METHOD(Pause), METHOD(Stop), READONLY(isPlaying), PROPERTY(time), READONLY(sample), METHOD(PlayOnce, 1.f), METHOD(Fade), METHOD(StopFade)};
}

}  // namespace dance
