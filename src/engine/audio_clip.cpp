/*
 * Lists name as AudioClip's member, and leaves out file.
 */
#include "engine/audio_clip.h"

namespace dance {

MEMBERS(AudioClip) { return {FIELD(name)}; }

}  // namespace dance
