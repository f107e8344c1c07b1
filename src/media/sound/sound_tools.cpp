#include "media/sound/sound_tools.h"

#include "foundation/calls/script_calls.h"

namespace dance {

void SoundTools::StopSound(int ID) {
  HOTFIX_STATIC(StopSound, ID);
  ScriptCalls::CSCallLua("GetSoundTools", "StopSound", true, {ID});
}
void SoundTools::StopSound(std::string szName) {
  HOTFIX_STATIC(StopSound, szName);
  if (!szName.empty()) ScriptCalls::CSCallLua("GetSoundTools", "StopSound2", true, {szName});
}

MEMBERS(SoundTools) { return {OVERLOAD(StopSound, int), OVERLOAD(StopSound, std::string)}; }

}  // namespace dance
