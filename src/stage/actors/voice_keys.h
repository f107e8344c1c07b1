// New keys for voice messages. They name the player, whom the classes below the stage don't know; scripts
// find this among the methods of SpeakerData.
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
