// A sound that can be played, from a WAV or an MPEG file:
//
//   source.clip = make<AudioClip>(readSound(bytes));
//
// In a scene file it is "@bell.wav" or "@song.mp3".
#pragma once
#include "engine/binding/class_table.h"
#include "engine/sound/sound_file.h"

namespace dance {

class AudioClip : public Object {
  PLAIN_CLASS(AudioClip, Object)
 public:
  explicit AudioClip(Sound sound = {}) : sound(std::move(sound)) {}
  std::string name;
  const Sound sound;

  float get_length() const { return float(sound.seconds()); }
  int get_samples() const { return int(sound.length); }
  int get_frequency() const { return sound.rate; }
};

}  // namespace dance
