/*
 * Converts texts to numbers, flags and enumeration members, and checks or formats versions, phone
 * and identity numbers, dates and checksums. The basic parsers replace a missing result with the
 * zero of their type, so a caller can't tell an unreadable text from a real zero.
 * BuildVersionToInt is built on ParseInt and inherits this. Otherwise the functions don't depend
 * on each other, and `members` lists them for scripts.
 */
#include "foundation/text/tolerant_parsing.h"

#include <openssl/evp.h>

#include "engine/binding/operation.h"
#include "foundation/math_utility.h"
#include "foundation/state/global_value.h"
#include "foundation/text/number_text.h"
#include "foundation/text/parse.h"
#include "foundation/text/pattern.h"

namespace dance {

#define PARSER(type, name, parse)            \
  type TolerantParsing::name(std::string text) { \
    HOTFIX_STATIC(name, text);               \
    return parse(text).value_or(type());     \
  }
PARSER(int, ParseInt, parseInteger<int>)
PARSER(std::uint32_t, Parseuint, parseInteger<std::uint32_t>)
PARSER(float, ParseFloat, parseNumber<float>)
PARSER(bool, ParseBool, parseBool)
PARSER(std::uint8_t, ParseByte, parseInteger<std::uint8_t>)
#undef PARSER

Any TolerantParsing::ParseEnum(Any type, std::string text, Any otherwise) {
  HOTFIX_STATIC(ParseEnum, type, text, otherwise);
  const auto* known = type.as<const ClassInfo*>();
  // A value that is no class, or a class without an enumeration, gives `otherwise` just as an
  // unknown member does.
  if (!known || !known->enumeration) return otherwise;
  const auto value = parseEnum(*known->enumeration, text);
  return value ? Any(Any::EnumMember{known->enumeration, *value}) : otherwise;
}

int TolerantParsing::BuildVersionToInt(std::string version) {
  HOTFIX_STATIC(BuildVersionToInt, version);
  // Unsigned, so that large or negative parts wrap around instead of overflowing an int. The order
  // of versions holds only while the second and third parts stay below 1000: "1.1000.0" and
  // "2.0.0" both give 2000000.
  std::uint32_t sum = 0;
  std::size_t from = 0;
  for (const std::uint32_t weight : {1'000'000, 1'000, 1}) {
    const auto end = std::min(version.find('.', from), version.size());
    sum += weight * std::uint32_t(ParseInt(version.substr(from, end - from)));
    // Missing parts count as 0, so "3.10" gives 3010000. Anything after a third dot is ignored.
    if (end == version.size()) break;
    from = end + 1;
  }
  return int(sum);
}

bool TolerantParsing::CustomStartsWith(std::optional<std::string> a, std::optional<std::string> b) {
  HOTFIX_STATIC(CustomStartsWith, a, b);
  // `needed` has checked both texts before the right side dereferences them. An empty text matches
  // any other.
  return needed(a, "text").starts_with(needed(b, "text")) || b->starts_with(*a);
}

bool TolerantParsing::CheckIphoneNumIsSure(std::optional<std::string> number) {
  HOTFIX_STATIC(CheckIphoneNumIsSure, number);
  static const Pattern mobile("^1\\d{10}$");
  return mobile.matches(needed(number, "text"));
}

bool TolerantParsing::CheckChinaIDCardNumberFormat(std::string number, Ref<std::string> birth) {
  HOTFIX_STATIC(CheckChinaIDCardNumberFormat, number, birth);
  // The early returns leave `birth` empty. Once it is set below, it keeps the extracted date even
  // if the date or the check character turns out to be wrong.
  birth.value.clear();
  // The x between the region codes prevents matches across two neighbours: without it, "1122"
  // would also contain "12".
  constexpr std::string_view digits = "0123456789",
                             regions =
                                 "11x22x35x44x53x12x23x36x45x54x13x31x37x46x61x14x32x41x50x62x15x33x42x51x63x21x34x43x52x64x"
                                 "65x71x81x82x91";
  // The first 17 characters have to be digits, and only the last may be an x. For digits alone the
  // search returns npos, which is not below 17.
  if (number.size() != 18 || number[0] == '0' || number.find_first_not_of(digits) < 17 ||
      number.find_first_not_of("0123456789xX") != number.npos)
    return false;
  if (regions.find(number.substr(0, 2)) == regions.npos) return false;
  birth.value = number.substr(6, 4) + "-" + number.substr(10, 2) + "-" + number.substr(12, 2);
  if (!DateTime::parse(birth.value)) return false;
  int sum = 0;
  // The weights are powers of two modulo 11: 2^17 gives 7 for the first digit, and 2^1 gives 2 for
  // the seventeenth.
  for (int i = 0; i < 17; ++i) sum += (number[i] - '0') * ((1 << (17 - i)) % 11);
  const char check = number[17] == 'X' ? 'x' : number[17];
  // The remainder picks the expected character: 0 gives '1', 1 gives '0' and 2 gives 'x', which is
  // why a capital X was made small before.
  return check == "10x98765432"[sum % 11];
}

bool TolerantParsing::CheckIsAdult(std::string birth) {
  HOTFIX_STATIC(CheckIsAdult, birth);
  const auto born = DateTime::parse(birth);
  const auto now = MathUtility::TransSrvTimeStampToLocalTime(GlobalValue::get_ServerSysTime());
  // Comparing the parts avoids building a date that may not exist: someone born on 2000-02-29 is
  // an adult from 2018-03-01 on.
  return born && std::tuple(born->year() + 18, born->month(), born->day()) <= std::tuple(now.year(), now.month(), now.day());
}

std::string TolerantParsing::CalcStringMd5(std::optional<std::string> text) {
  HOTFIX_STATIC(CalcStringMd5, text);
  // A missing text has no checksum, while an empty one has.
  if (!text) return {};
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  if (!EVP_Digest(text->data(), text->size(), digest, &size, EVP_md5(), nullptr)) throw std::runtime_error("no MD5 here");
  std::string out;
  for (unsigned i = 0; i < size; ++i) out += Number(digest[i]).toText("X2");
  return out;
}

std::string TolerantParsing::FloatToString(float value, std::optional<std::string> format) {
  HOTFIX_STATIC(FloatToString, value, format);
  // Zero ignores the format, and even a missing one. Any other value without a format gives an
  // empty text.
  if (value == 0) return "0";
  return format ? Number(value).toText(*format) : std::string();
}

MemberList TolerantParsing::members() {
  return {METHOD(ParseInt), METHOD(Parseuint), METHOD(ParseFloat), METHOD(ParseBool), METHOD(ParseByte), METHOD(ParseEnum),
          METHOD(BuildVersionToInt), METHOD(CustomStartsWith), METHOD(CheckIphoneNumIsSure),
          METHOD(CheckChinaIDCardNumberFormat), METHOD(CheckIsAdult), METHOD(CalcStringMd5), METHOD(FloatToString)};
}

}  // namespace dance
