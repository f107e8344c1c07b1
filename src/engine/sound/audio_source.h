// Plays sounds. In a scene file:
//
//   {"class": "AudioSource", "clip": "@bell.wav", "volume": 0.5}
//
// Changes are heard once all scripts of the frame are done: a source may first be started, and then be moved or made quieter.
#pragma once
#include "engine/routine.h"
#include "engine/sound/audio_clip.h"
#include "engine/sound/voice.h"

namespace dance {

class AudioSource : public Component {
  PLAIN_CLASS(AudioSource, Component)
 public:
  Shared<AudioClip> clip;  // a new one ends what is playing
  float volume = 1, pitch = 1;
  float pan = 0;           // -1 is left, 1 is right
  float spatialBlend = 0;  // 1: heard from the object's place, by a listener at the main camera; 0: the same everywhere
  bool loop = false;

  /// Goes on from where it was paused or set to. A clip that is playing or over starts again. While the source is disabled, it
  /// is silent and waits.
  void Play();
  void Pause();
  void Stop();
  bool get_isPlaying() const;

  /// How far the clip has been played, in seconds or in samples. It stays the same throughout a frame, unless it is set. A clip
  /// that is over stays at its end.
  float get_time() const;
  void set_time(float seconds);
  int get_sample() const;

  /// Plays another sound, in addition to the clip and any others.
  void PlayOnce(AudioClip* sound, float loudness = 1);

  /// Changes the volume gradually, in real seconds. A new fade replaces the last one.
  void Fade(float to, float seconds);
  void StopFade();

 private:
  bool hasClip() const { return clip && clip == current_; }
  void settle();
  void hear();
  void place(Voice& voice) const;
  void speak();
  static void hearAll();
  static void speakAll();
  Shared<Routine> fade(float to, float seconds);

  Shared<AudioClip> current_;  // the clip that the fields below belong to
  double place_ = 0;           // how far it has been played, in samples
  bool playing_ = false;
  std::shared_ptr<Voice> voice_;
  std::vector<std::shared_ptr<Voice>> once_;
  Shared<Routine> fade_;

  inline static std::vector<Handle<AudioSource>> players;  // the sources that play
  static const bool steps;
};

}  // namespace dance
