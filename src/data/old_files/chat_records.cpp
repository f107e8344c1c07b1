#include "data/old_files/chat_records.h"

#include "data/messages/client_thrift_serialize.h"
#include "data/old_files/stored_objects.h"
#include "foundation/log/client_log.h"
#include "foundation/paths/asset_path.h"

namespace dance {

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
    records = storedList<ChatMsgRecord>(GetSavePath(ECHAT_CHANNEL(iChannel), iCharId));
    for (auto& record : records->items) {
      if (record->fromPlayer)
        record->fromPlayer_save = MusicCodec::ClientThriftSerialize::SerializeToBase64String(record->fromPlayer);
      record->msgType_int = int(record->msgType);
    }
  } catch (const std::exception& failure) {
    ClientLog::Instance->LogError(failure.what());
  }
  return records;
}

std::vector<StoredField> ChatMsgRecord::stored() {
  return {STORED(counter), STORED(unread), STORED(reported), STORED(status), STORED(content), STORED(soundNameKey),
          STORED(fromName), STORED(fromAccountId), STORED(fromCharId), STORED(TargetCharId), STORED(fromSex),
          STORED(fromHeaderIcon), STORED(fromVip), STORED(msgType), STORED(fromPlayer), STORED(guildId),
          STORED(_isGuildRecruit), STORED(InRoom), STORED(fromChatFashionIds), STORED(voiceShowMsg), STORED(callTogetherRoomId),
          STORED(bBulletScreen), STORED(bBigHorn), STORED(Height), STORED(IsShowing), STORED(SendAutoSpeakerIndex),
          STORED(isRandomChat), STORED(ListPosY), STORED(DicPosY), STORED(ListCalcPos), STORED(DicCalcPos),
          STORED(ListIsShowing), STORED(DicIsShowing), STORED(IsUpdateCache)};
}

MEMBERS(ChatMsgRecord) {
  return {FIELD(counter), FIELD(unread), FIELD(reported), FIELD(status), FIELD(content), FIELD(soundNameKey), FIELD(fromName),
          FIELD(fromAccountId), FIELD(fromCharId), FIELD(TargetCharId), FIELD(fromSex), FIELD(fromHeaderIcon), FIELD(fromVip),
          FIELD(msgType), FIELD(fromPlayer), FIELD(guildId), HIDDEN_FIELD(_isGuildRecruit), FIELD(InRoom),
          FIELD(fromChatFashionIds), FIELD(voiceShowMsg), FIELD(callTogetherRoomId), FIELD(bBulletScreen), FIELD(bBigHorn),
          FIELD(Height), FIELD(IsShowing), FIELD(SendAutoSpeakerIndex), FIELD(isRandomChat), FIELD(msgType_int),
          FIELD(fromPlayer_save), HIDDEN_FIELD(ListPosY), HIDDEN_FIELD(DicPosY), HIDDEN_FIELD(ListCalcPos),
          HIDDEN_FIELD(DicCalcPos), HIDDEN_FIELD(ListIsShowing), HIDDEN_FIELD(DicIsShowing), HIDDEN_FIELD(IsUpdateCache),
          CONSTRUCTOR()};
}
MEMBERS(ChatOffLineCaching) {
  return {METHOD(ReadChatOffLineCachingDataFromConfigDB), HIDDEN(GetSavePath), HIDDEN(GetChannelName)};
}

}  // namespace dance
