#include "widgets/controls/button_sound.h"

namespace dance {

void ButtonSound::hear(ButtonSoundTrigger what) {
  if (what == trigger && running() && audioClip && player) player(audioClip.get(), volume, pitch);
}

MEMBERS(ButtonSound) {
  return {FIELD(audioClip), FIELD(audioClipPKG), FIELD(trigger),  FIELD(volume),  FIELD(pitch),
          FIELD(Group),     HIDDEN(OnClick),     HIDDEN(OnHover), HIDDEN(OnPress)};
}

}  // namespace dance
