/*
 * Static helpers for what the game displays: they pick message ids, word times, wrap parts of a
 * text in a format, fill labels and unpack numbers. They keep no state of their own, and the times
 * are compared with the server's clock. Text arguments may be null, and null is passed through or
 * shown as an empty label. Formats are applied to whole characters, so one of several bytes isn't
 * cut apart. The member list at the end is attached to GlobalFunction.
 */
#include "ui/text/label/display_rules.h"

#include <span>

#include "foundation/global_function.h"
#include "foundation/log/client_log.h"
#include "foundation/state/global_value.h"
#include "foundation/switches/game_ids.h"
#include "foundation/text/format.h"
#include "foundation/text/string_format.h"

namespace dance {

namespace {

// Searches the table from the front. A key that isn't listed gives NONE.
template <class Key>
MESSAGE_ID nameOfMoney(std::span<const std::pair<Key, MESSAGE_ID>> names, Key money) {
  for (auto& [key, name] : names)
    if (key == money) return name;
  return MESSAGE_ID::NONE;
}

/// A text's characters, each with all of its bytes.
std::vector<std::string> lettersOf(std::string_view text) {
  std::vector<std::string> letters;
  // Steps by the size of the letter just added, so joined() gives back exactly the same text.
  for (std::size_t at = 0; at < text.size(); at += letters.back().size())
    letters.emplace_back(text.substr(at, std::size_t(characterAt(text, at).bytes)));
  return letters;
}
std::string joined(const std::vector<std::string>& letters) {
  std::string text;
  for (auto& letter : letters) text += letter;
  return text;
}
bool has(const DisplayRules::Text& text) { return text && !text->empty(); }

}  // namespace

MESSAGE_ID DisplayRules::GetMoneyDisplayMsgId(int moneyType) {
  HOTFIX_STATIC(GetMoneyDisplayMsgId, moneyType);
  using enum MESSAGE_ID;
  static constexpr std::pair<int, MESSAGE_ID> names[] = {
      {0, COURSE_IB},        {1, COURSE_COUPON},        {2, COURSE_FREEIB},
      {3, Shop_IBPoint_Str}, {4, Shop_BindIBPoint_Str}, {11, COURSE_Dream_IB}};
  return nameOfMoney<int>(names, moneyType);
}
MESSAGE_ID DisplayRules::GetMoneyDisplayMsgId(MusicCodec::NumberType kind) {
  HOTFIX_STATIC(GetMoneyDisplayMsgId, kind);
  using MusicCodec::NumberType;
  static constexpr std::pair<NumberType, MESSAGE_ID> names[] = {
      {NumberType::COUPON, MESSAGE_ID::COURSE_COUPON},
      {NumberType::IB, MESSAGE_ID::COURSE_IB},
      {NumberType::FREE_IB, MESSAGE_ID::COURSE_FREEIB}};
  return nameOfMoney<NumberType>(names, kind);
}

std::string DisplayRules::GetPredicateString(int value) {
  HOTFIX_STATIC(GetPredicateString, value);
  return value == 1 ? "Prefect" : "";
}

// ---- times

std::string DisplayRules::GetItemRemainTimeInfo(int itemId, EBagItemType itemType, std::int64_t endTime) {
  HOTFIX_STATIC(GetItemRemainTimeInfo, itemId, itemType, endTime);
  // The number holds two digits each for year, month, day, hour and minute. 2201010000 arrives as
  // -2093957296, and adding 2^32 restores it.
  if (endTime < 0) endTime += std::int64_t(1) << 32;  // from 2022 on it is too large for a message's 32-bit field
  // Cuts out the two digits at a unit. For 2203151830 the fields are month 3, day 15, hour 18 and
  // minute 30, and the year is 22 + 2000.
  const auto field = [=](int unit) { return int(endTime / unit % 100); };
  const DateTime end(int(endTime / 100'000'000 + 2000), field(1'000'000), field(10'000), field(100), field(1));
  const TimeSpan left = end - GlobalValue::get_ServerSysDateTime();
  // Hours are shown only when not even one whole day is left.
  const bool days = left.days() > 0;
  return StringFormat::Format(
      days ? MESSAGE_ID::FASHIONCENTER_TIMEHAVE : MESSAGE_ID::FASHIONCENTER_TIMEHAVEHOUR,
      Rest{std::to_string(days ? left.days() : left.hours())});
}

bool DisplayRules::CompareWithToday(std::string date) {
  HOTFIX_STATIC(CompareWithToday, date);
  const auto time = DateTime::parse(date);
  constexpr std::int64_t lastSecond = TimeSpan::day - TimeSpan::second;
  // True from 23:59:59 of the server's current day on. Noon today gives false, as does a text that
  // can't be read as a date.
  return time && *time >= GlobalValue::get_ServerSysDateTime().date() + TimeSpan(lastSecond);
}

bool DisplayRules::CheckCacheDataValid(int startTime, int cacheTime) {
  HOTFIX_STATIC(CheckCacheDataValid, startTime, cacheTime);
  // The sum is made in 64 bits so that it can't overflow. The end is exclusive: data from 1000
  // with a cache time of 60 is valid up to 1059.
  return GlobalValue::get_ServerSysTime() < std::int64_t(startTime) + cacheTime;
}

// ---- texts with a coloured part

std::string DisplayRules::CheckColorText(int score, std::string format) {
  HOTFIX_STATIC(CheckColorText, score, format);
  return score <= 0 ? std::to_string(score) : formatText(format, score);
}
std::string DisplayRules::CheckScoreText(int score, int threshold, std::string format) {
  HOTFIX_STATIC(CheckScoreText, score, threshold, format);
  // A score equal to the threshold stays plain; only a higher one gets the format.
  return threshold >= score ? std::to_string(score) : formatText(format, score);
}
std::string DisplayRules::CheckScoreEndText(int score, std::string digit, std::string format) {
  HOTFIX_STATIC(CheckScoreEndText, score, digit, format);
  std::string text = std::to_string(score);
  // Only the last digit gets the format: 127 with digit "7" becomes "12" followed by the formatted
  // "7". A digit text of any other length than one matches nothing.
  if (score <= 0 || digit != text.substr(text.size() - 1)) return text;
  text.pop_back();
  return text + formatText(format, digit);
}

DisplayRules::Text DisplayRules::CheckHeadEndText(Text text, std::string firstFormat, std::string lastFormat) {
  HOTFIX_STATIC(CheckHeadEndText, text, firstFormat, lastFormat);
  if (!text) return text;
  auto letters = lettersOf(*text);
  // In a text of one character the first and the last are the same, and it would be formatted
  // twice.
  if (letters.size() < 2) return text;
  letters.front() = formatText(firstFormat, letters.front());
  letters.back() = formatText(lastFormat, letters.back());
  return joined(letters);
}

DisplayRules::Text DisplayRules::CheckScoreText(Text text, Text mark1, Text mark2, Text format1, Text format2) {
  HOTFIX_STATIC(CheckScoreText, text, mark1, mark2, format1, format2);
  if (!text) return text;
  auto letters = lettersOf(*text);
  if (letters.size() < 2) return text;
  // Only a mark's first character counts. A null or empty mark gives an empty string, which
  // matches no letter.
  const auto firstOf = [](const Text& mark) { return has(mark) ? lettersOf(*mark).front() : std::string(); };
  const std::string first = firstOf(mark1), second = firstOf(mark2);
  for (auto& letter : letters) {
    // A letter that both marks name belongs to the first, even when that has no format.
    const Text& format = letter == first ? format1 : letter == second ? format2 : Text();
    if (has(format)) letter = formatText(*format, letter);
  }
  return joined(letters);
}

// ---- labels

void DisplayRules::SetMergedGameServerLabel(std::int64_t characterId, UILabel* label, Text text) {
  HOTFIX_STATIC(SetMergedGameServerLabel, characterId, label, text);
  // The tag is put only before an actual name, so a missing name leaves the label empty instead of
  // showing a tag alone.
  if (has(text)) text = GetHostTageStr(characterId) + *text;
  SetUILabelValue(label, text);
}
void DisplayRules::SetUILabelValue(UILabel* label, Text text) {
  HOTFIX_STATIC(SetUILabelValue, label, text);
  if (label) label->set_text(toUtf16(text.value_or("")));
}
void DisplayRules::SetUILabelStyle(UILabel* label, bool full) {
  HOTFIX_STATIC(SetUILabelStyle, label, full);
  if (label)
    label->set_ColorStyle(full ? label->get_DefaultColorStyle() : UILabel::LabelColorStyle::C017_RedHighLight);
}

// ---- numbers

std::int64_t DisplayRules::GetMaskBits(int bits, int shift) {
  HOTFIX_STATIC(GetMaskBits, bits, shift);
  constexpr std::uint64_t one = 1, sign = one << 63;
  // Shifting by 64 or more is undefined, so both counts are taken modulo 64, and 64 bits therefore
  // give an empty mask. Clearing the sign bit keeps the mask from being negative: 5 bits at 58
  // cover bits 58 to 62.
  return std::int64_t(((one << (bits & 63)) - 1) << (shift & 63) & ~sign);
}
std::int64_t DisplayRules::GetCharLocalHostId(std::int64_t characterId) {
  HOTFIX_STATIC(GetCharLocalHostId, characterId);
  const auto field = [=](int bits, int shift) { return (characterId & GetMaskBits(bits, shift)) >> shift; };
  // Bits 58 to 62 count thousands and bits 48 to 57 are added to them, so fields of 3 and 25 give
  // 3025.
  return field(5, 58) * 1000 + field(10, 48);
}
int DisplayRules::GetHeight8BitByLong(std::int64_t value) {
  HOTFIX_STATIC(GetHeight8BitByLong, value);
  // The result is the whole upper half, 32 bits, with its sign.
  return int(value >> 32);
}
int DisplayRules::GetRideIndex(int originIndex, int ownerIndex) {
  HOTFIX_STATIC(GetRideIndex, originIndex, ownerIndex);
  if (!ownerIndex) return originIndex;
  if (!originIndex) return ownerIndex;
  // Goes one up when the origin is above the owner, otherwise one down, also when they are equal:
  // 3 and 1 give 4, 2 and 5 give 1, 3 and 3 give 2. Adding ~0u subtracts 1, and unsigned numbers
  // make the overflow well defined.
  return int(unsigned(originIndex) + (originIndex > ownerIndex ? 1u : ~0u));  // wraps around at the limits of int
}
void DisplayRules::PrintLog(std::string text) {
  HOTFIX_STATIC(PrintLog, text);
  ClientLog::Instance->LogErrorEx("<color=#e6ff00ff>" + text + "</color>");
}

// ---- what scripts supply

std::string DisplayRules::GetHostTageStr(std::int64_t characterId) {
  HOTFIX_STATIC(GetHostTageStr, characterId);
  return "";
}
std::string DisplayRules::GetMergedServerHostTag(std::int64_t characterId) {
  HOTFIX_STATIC(GetMergedServerHostTag, characterId);
  return "";
}
void DisplayRules::CheckMergedGameServerInfo(std::int64_t characterId, UILabel* nameLabel, Text name,
                                             UILabel* guildLabel, Text guildName) {
  HOTFIX_STATIC(CheckMergedGameServerInfo, characterId, nameLabel, name, guildLabel, guildName);
}
bool DisplayRules::SelfIsTeacher() {
  HOTFIX_STATIC(SelfIsTeacher);
  return false;
}

MemberList DisplayRules::members() {
  // Functions that share a name are listed with their parameter types, since the name alone
  // doesn't say which one is meant.
  return {OVERLOAD(GetMoneyDisplayMsgId, int),
          OVERLOAD(GetMoneyDisplayMsgId, MusicCodec::NumberType),
          METHOD(GetPredicateString),
          METHOD(GetItemRemainTimeInfo),
          METHOD(CompareWithToday),
          METHOD(CheckCacheDataValid),
          METHOD(CheckColorText),
          OVERLOAD(CheckScoreText, int, int, std::string),
          OVERLOAD(CheckScoreText, Text, Text, Text, Text, Text),
          METHOD(CheckScoreEndText),
          METHOD(CheckHeadEndText),
          METHOD(SetMergedGameServerLabel),
          METHOD(SetUILabelValue),
          METHOD(SetUILabelStyle),
          METHOD(GetCharLocalHostId),
          METHOD(GetMaskBits),
          METHOD(GetHeight8BitByLong),
          METHOD(GetRideIndex),
          METHOD(PrintLog),
          METHOD(GetHostTageStr),
          METHOD(GetMergedServerHostTag),
          METHOD(CheckMergedGameServerInfo),
          METHOD(SelfIsTeacher)};
}

// As a static object this is set up while the program starts, without a call from elsewhere.
static const Extension ofUtilities(classOf<GlobalFunction>(), DisplayRules::members);

}  // namespace dance
