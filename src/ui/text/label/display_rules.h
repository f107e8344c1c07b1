// How the game shows amounts, scores, remaining times and names, and what a character's id says about its server. Scripts find
// these functions among the members of GlobalFunction.
#pragma once
#include "foundation/protocol_enums.h"
#include "foundation/switches/game_enums.h"
#include "ui/text/label/ui_label.h"

namespace dance {

enum class MESSAGE_ID : int;

struct DisplayRules {
  CLASS(DisplayRules, void)
 public:
  using Text = std::optional<std::string>;

  /// The message that names a currency.
  static MESSAGE_ID GetMoneyDisplayMsgId(int moneyType);
  static MESSAGE_ID GetMoneyDisplayMsgId(MusicCodec::NumberType kind);
  static std::string GetPredicateString(int value);
  /// `endTime` is a date written as one number: 2108151230 for 12:30 on 15 August 2021.
  static std::string GetItemRemainTimeInfo(int itemId, EBagItemType itemType, std::int64_t endTime);
  /// Whether the date is at the last second of the server's current day, or later.
  static bool CompareWithToday(std::string date);
  static bool CheckCacheDataValid(int startTime, int cacheTime);

  // Scores and names with a coloured part. The format has {0} in the place of that part.
  static std::string CheckColorText(int score, std::string format);
  static std::string CheckScoreText(int score, int threshold, std::string format);
  static Text CheckScoreText(Text text, Text mark1, Text mark2, Text format1, Text format2);
  static std::string CheckScoreEndText(int score, std::string digit, std::string format);
  static Text CheckHeadEndText(Text text, std::string firstFormat, std::string lastFormat);

  /// Shows a player's name after the tag of the server that the player came from.
  static void SetMergedGameServerLabel(std::int64_t characterId, UILabel* label, Text text);
  static void SetUILabelValue(UILabel* label, Text text);
  static void SetUILabelStyle(UILabel* label, bool full);

  static std::int64_t GetCharLocalHostId(std::int64_t characterId);
  static std::int64_t GetMaskBits(int bits, int shift);
  static int GetHeight8BitByLong(std::int64_t value);
  static int GetRideIndex(int originIndex, int ownerIndex);
  static void PrintLog(std::string text);

  // These do nothing until scripts replace them.
  static std::string GetHostTageStr(std::int64_t characterId);
  static std::string GetMergedServerHostTag(std::int64_t characterId);
  static void CheckMergedGameServerInfo(std::int64_t characterId, UILabel* nameLabel, Text name,
                                        UILabel* guildLabel, Text guildName);
  static bool SelfIsTeacher();
};

}  // namespace dance
