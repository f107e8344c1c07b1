// Makes the keys of new voice messages. It is separate from SpeakerData because keys name the player, whom the classes below
// the stage don't know. Scripts find the method in SpeakerData all the same.
#pragma once
#include "foundation/paths/speaker_data.h"

namespace dance {

struct VoiceKeys {
  CLASS(VoiceKeys, void)
 public:
  /// For a message recorded now.
  static std::string MakeSoundNameKey(float fTimeLen, CommonHeader::EVOICE_TYPE VoiceType);
};

}  // namespace dance
