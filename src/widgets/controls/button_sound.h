// Plays a sound when a finger does something to its object. In a scene file:
//
//   {"class": "ButtonSound", "audioClip": "@click.wav", "trigger": "OnPress", "volume": 0.8}
#pragma once
#include "engine/sound/audio_clip.h"
#include "engine/component.h"

namespace dance {

ENUM(ButtonSoundTrigger, OnClick, OnMouseOver, OnMouseOut, OnPress, OnRelease);

class ButtonSound : public Component {
  PLAIN_CLASS(ButtonSound, Component)
 public:
  Shared<AudioClip> audioClip;
  std::string audioClipPKG;  // when there is no audioClip: the name of a sound that the scripts load
  ButtonSoundTrigger trigger = ButtonSoundTrigger::OnClick;
  float volume = 1, pitch = 1;
  int Group = 0;

  /// These play a clip, or the scripts' sound of that name. ui/tools/widget_tools.cpp sets them.
  inline static Callback<void(AudioClip* clip, float volume, float pitch)> player;
  inline static Callback<void(const std::string& name, float volume)> playerByName;

  void OnClick() { hear(ButtonSoundTrigger::OnClick); }
  void OnHover(bool over) { hear(over ? ButtonSoundTrigger::OnMouseOver : ButtonSoundTrigger::OnMouseOut); }
  void OnPress(bool pressed) { hear(pressed ? ButtonSoundTrigger::OnPress : ButtonSoundTrigger::OnRelease); }

 private:
  void hear(ButtonSoundTrigger what);
};

}  // namespace dance
