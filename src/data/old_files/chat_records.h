// Chat lines as scripts keep them. Earlier clients stored conversations in files, which can still be read.
#pragma once
#include "data/messages/messages.h"
#include "foundation/switches/game_enums.h"

namespace dance {

// The initial values matter: a field that a file doesn't contain keeps them.
class ChatMsgRecord : public Object {
  CLASS(ChatMsgRecord, Object)
 public:
  using Text = std::optional<std::string>;
  ChatMsgRecord() { HOTFIX_NEW(); }
  // Naming StoredField as a struct declares it on the spot, so this header needs no include for
  // it. The full type is needed only where the function is defined or called.
  static std::vector<struct StoredField> stored();

  std::int64_t counter = 0;
  bool unread = false, reported = false;
  std::uint8_t status = 0;
  Text content, soundNameKey, fromName;
  std::int64_t fromAccountId = 0, fromCharId = 0, TargetCharId = 0;
  std::uint8_t fromSex = 0;
  Text fromHeaderIcon;
  int fromVip = 0;
  ECHAT_CHANNEL msgType = ECHAT_CHANNEL::CHAT_CHANNEL_NONE;
  // Can be null, and fromPlayer_save then stays without a value.
  Shared<MusicCodec::PlayerBaseInfo> fromPlayer;
  std::int64_t guildId = 0;
  bool InRoom = false;
  Shared<List<int>> fromChatFashionIds;
  bool voiceShowMsg = false;
  int callTogetherRoomId = 0;
  bool bBulletScreen = false, bBigHorn = false;
  float Height = 0;
  bool IsShowing = false;
  int SendAutoSpeakerIndex = 0;
  bool isRandomChat = false;
  // For scripts: msgType as a number, and fromPlayer as Base64.
  int msgType_int = 0;
  Text fromPlayer_save;

 private:
  static constexpr std::size_t places = 8;
  bool _isGuildRecruit = false;
  // The three lists start with eight entries of zero or false. The size is given through a copy
  // because a member initializer can't use plain parentheses.
  std::vector<float> ListPosY = std::vector<float>(places);
  // Each record makes its own maps, so none is shared between records.
  Shared<Map> DicPosY = make<Map>();
  std::vector<bool> ListCalcPos = std::vector<bool>(places);
  Shared<Map> DicCalcPos = make<Map>();
  std::vector<bool> ListIsShowing = std::vector<bool>(places);
  Shared<Map> DicIsShowing = make<Map>();
  bool IsUpdateCache = false;
};

struct ChatOffLineCaching {
  CLASS(ChatOffLineCaching, void)
 public:
  // A number that is neither the guild's nor the whisper channel's leads to the shared file.
  static Shared<List<Shared<ChatMsgRecord>>> ReadChatOffLineCachingDataFromConfigDB(int iChannel, std::int64_t iCharId);
  static std::string GetSavePath(ECHAT_CHANNEL channel, std::int64_t iCharId);
  static std::string GetChannelName(ECHAT_CHANNEL channel);
};

}  // namespace dance
