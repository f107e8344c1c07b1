/*
 * Reads the stored conversation of one channel and character into ChatMsgRecord objects.
 * storedList fills the fields that stored() names, and the loop then derives msgType_int and
 * fromPlayer_save from them. A failure is logged, and the caller still gets a list.
 */
#include "data/old_files/chat_records.h"

#include "data/messages/client_thrift_serialize.h"
#include "data/old_files/stored_objects.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/asset_path.h"

namespace dance {

// These strings are part of the names of existing files and mustn't change. For character 42 the
// guild's file is ChatRecord_guild_42.bytes. Channels other than guild and whisper share
// ChatRecord042.bytes.
std::string ChatOffLineCaching::GetChannelName(ECHAT_CHANNEL channel) {
  HOTFIX_STATIC(GetChannelName, channel);
  if (channel == ECHAT_CHANNEL::CHAT_CHANNEL_GUILD) return "_guild_";
  return channel == ECHAT_CHANNEL::CHAT_CHANNEL_WHISPER ? "_whisper_" : "0";
}
std::string ChatOffLineCaching::GetSavePath(ECHAT_CHANNEL channel, std::int64_t iCharId) {
  HOTFIX_STATIC(GetSavePath, channel, iCharId);
  return AssetPath::GetInstance()->GetAssetDownloadSaveDirectory(EAssetType::ASSET_DOWNCONFIG) + "/ChatRecord" +
         GetChannelName(channel) + std::to_string(iCharId) + ".bytes";
}

Shared<List<Shared<ChatMsgRecord>>> ChatOffLineCaching::ReadChatOffLineCachingDataFromConfigDB(int iChannel,
                                                                                               std::int64_t iCharId) {
  HOTFIX_STATIC(ReadChatOffLineCachingDataFromConfigDB, iChannel, iCharId);
  auto records = make<List<Shared<ChatMsgRecord>>>();
  try {
    // The assignment happens only after storedList has returned, so if reading throws, the empty
    // list from above is returned and not half a conversation.
    records = storedList<ChatMsgRecord>(GetSavePath(ECHAT_CHANNEL(iChannel), iCharId));
    for (auto& record : records->items) {
      // Without this check, each record without a player would leave an error in the log, as
      // SerializeToBase64String treats null as a failure.
      if (record->fromPlayer)
        record->fromPlayer_save = MusicCodec::ClientThriftSerialize::SerializeToBase64String(record->fromPlayer);
      record->msgType_int = int(record->msgType);
    }
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(failure.what());
  }
  return records;
}

// One list serves both the reading of files and, through membersOf, the script binding. Fields are
// matched by name, so renaming one here would leave it at its default when an old file is read.
// The two derived fields are not in the list, as they are computed after reading.
std::vector<StoredField> ChatMsgRecord::stored() {
  return {STORED(counter), STORED(unread), STORED(reported), STORED(status), STORED(content), STORED(soundNameKey),
          STORED(fromName), STORED(fromAccountId), STORED(fromCharId), STORED(TargetCharId), STORED(fromSex),
          STORED(fromHeaderIcon), STORED(fromVip), STORED(msgType), STORED(fromPlayer), STORED(guildId),
          HIDDEN_STORED(_isGuildRecruit), STORED(InRoom), STORED(fromChatFashionIds), STORED(voiceShowMsg),
          STORED(callTogetherRoomId), STORED(bBulletScreen), STORED(bBigHorn), STORED(Height), STORED(IsShowing),
          STORED(SendAutoSpeakerIndex), STORED(isRandomChat), HIDDEN_STORED(ListPosY), HIDDEN_STORED(DicPosY),
          HIDDEN_STORED(ListCalcPos), HIDDEN_STORED(DicCalcPos), HIDDEN_STORED(ListIsShowing), HIDDEN_STORED(DicIsShowing),
          HIDDEN_STORED(IsUpdateCache)};
}
MEMBERS(ChatMsgRecord) { return membersOf(stored(), {FIELD(msgType_int), FIELD(fromPlayer_save), CONSTRUCTOR()}); }
MEMBERS(ChatOffLineCaching) {
  return {METHOD(ReadChatOffLineCachingDataFromConfigDB), HIDDEN(GetSavePath), HIDDEN(GetChannelName)};
}

}  // namespace dance
