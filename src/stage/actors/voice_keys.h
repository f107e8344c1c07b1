// Makes the keys of new voice messages. The method is not in SpeakerData itself because a key contains the player's id, which
// the layers below the stage can't look up. Scripts find it in SpeakerData all the same.
#pragma once
#include "foundation/paths/speaker_data.h"

namespace dance {

struct VoiceKeys {
  CLASS(VoiceKeys, void)
 public:
  /// The key contains the current time, so make it when the message has been recorded.
  static std::string MakeSoundNameKey(float fTimeLen, CommonHeader::EVOICE_TYPE VoiceType);
};

}  // namespace dance
