/*
 * Joins server time, player id, voice type, upload server and length into the key of a voice
 * message, and registers the method with SpeakerData.
 */
#include "stage/actors/voice_keys.h"

#include "foundation/state/global_value.h"
#include "foundation/text/string_format.h"
#include "stage/actors/player_control.h"

namespace dance {

std::string VoiceKeys::MakeSoundNameKey(float fTimeLen, CommonHeader::EVOICE_TYPE VoiceType) {
  HOTFIX_STATIC(MakeSoundNameKey, fTimeLen, VoiceType);
  const std::string now = GlobalValue::get_ServerSysDateTime().toText("yyyyMMdd_HHmmss");
  const std::int64_t player = PlayerControl::GetInstance()->GetControlPlayerCharId();
  // A length of 3.5 ends the key as 3.50. Without an upload server its place stays empty, which
  // leaves two underscores in a row.
  return StringFormat::Format("{0}_{1}_{2}_{3}_{4:F2}",
                              Rest{now, player, int(std::uint8_t(VoiceType)),
                                   GlobalValue::get_VoiceUploadServerId().value_or(""), fTimeLen});
}

MemberList VoiceKeys::members() { return {METHOD(MakeSoundNameKey)}; }

static const Extension ofSpeakers(classOf<SpeakerData>(), VoiceKeys::members);

}  // namespace dance
