// Plays sounds. In a scene file:
//
//   {"class": "AudioSource", "clip": "@bell.wav", "volume": 0.5}
//
// What a frame asks for is heard when its scripts are done: a source may first be started, then moved and made quieter.
#pragma once
#include "engine/routine.h"
#include "engine/sound/audio_clip.h"
#include "engine/sound/voice.h"

namespace dance {

class AudioSource : public Component {
  PLAIN_CLASS(AudioSource, Component)
 public:
  Shared<AudioClip> clip;  // another one ends what is playing
  float volume = 1, pitch = 1;
  float pan = 0;           // -1 is left, 1 is right
  float spatialBlend = 0;  // 1 is heard from where the object is, by whoever stands at the main camera; 0 is heard everywhere
  bool loop = false;

  /// Goes on where it was paused or set to, and else begins anew. Switched off, a source is silent and waits.
  void Play();
  void Pause();
  void Stop();
  bool get_isPlaying() const;

  /// Where the clip is, in seconds or in its samples. It stays the same for all of a frame, unless it is set; a clip that is
  /// over stays at its end.
  float get_time() const;
  void set_time(float seconds);
  int get_sample() const;

  /// Another sound, beside the clip and any others.
  void PlayOnce(AudioClip* sound, float loudness = 1);

  /// Changes the volume over real seconds. A new fade takes the place of the last.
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
  double place_ = 0;           // in its samples
  bool playing_ = false;
  std::shared_ptr<Voice> voice_;
  std::vector<std::shared_ptr<Voice>> once_;
  Shared<Routine> fade_;

  inline static std::vector<Handle<AudioSource>> players;  // those that play
  static const bool steps;
};

}  // namespace dance
