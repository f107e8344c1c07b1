/*
 * Passes sounds for click, hover and press events to exchangeable players.
 */
#include "widgets/controls/button_sound.h"

namespace dance {

void ButtonSound::hear(ButtonSoundTrigger what) {
  if (what != trigger || !running()) return;
  // A clip wins over a name; a sound played by name gets no pitch.
  if (audioClip)
    player(audioClip.get(), volume, pitch);
  else if (!audioClipPKG.empty())
    playerByName(audioClipPKG, volume);
}

MEMBERS(ButtonSound) {
  return {FIELD(audioClip), FIELD(audioClipPKG), FIELD(trigger),  FIELD(volume),  FIELD(pitch),
          FIELD(Group),     HIDDEN(OnClick),     HIDDEN(OnHover), HIDDEN(OnPress)};
}

}  // namespace dance
