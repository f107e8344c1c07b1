#include "engine/sound/audio_source.h"

namespace dance {

MEMBERS(AudioSource) { return {FIELD(volume), FIELD(pitch)}; }

}  // namespace dance
