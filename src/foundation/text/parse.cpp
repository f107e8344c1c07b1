/*
 * Turns texts into integers, floating-point numbers, booleans and enum values, with no value
 * unless the whole text fits. The readers trim white space first, settle the forms that need
 * special care, and leave the digits to readNumber. parseEnum sends numeric texts to parseInteger
 * and looks up anything else by name.
 */
#include "foundation/text/parse.h"

#include <cmath>

#include "engine/read_number.h"

namespace dance {

bool sameWord(std::string_view a, std::string_view b) {
  // Given both ends of both ranges, std::equal also compares lengths, so "tru" is not "true".
  // Setting bit 0x20 makes 'T' (0x54) into 't' (0x74).
  return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return (x | 0x20) == (y | 0x20); });
}

std::string_view trimmed(std::string_view text) {
  constexpr std::string_view white = "\t\n\v\f\r ";
  const auto from = text.find_first_not_of(white);
  // The test must come first: for a text of white space alone `from` is npos, and substr would
  // throw.
  return from == text.npos ? std::string_view() : text.substr(from, text.find_last_not_of(white) - from + 1);
}

template <std::integral T>
std::optional<T> parseInteger(std::string_view text) {
  text = trimmed(text);
  // In "+-5" the plus stays, since without it the text would pass as -5.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);  // the library doesn't accept a "+"
  // An unsigned type still takes a negative zero, such as "-0" or "-000".
  if constexpr (std::is_unsigned_v<T>)
    if (text.starts_with("-0") && text.find_first_not_of('0', 1) == text.npos) return T(0);
  return readNumber<T>(text);
}
template std::optional<std::int8_t> parseInteger(std::string_view);
template std::optional<std::uint8_t> parseInteger(std::string_view);
template std::optional<std::int16_t> parseInteger(std::string_view);
template std::optional<std::uint16_t> parseInteger(std::string_view);
template std::optional<std::int32_t> parseInteger(std::string_view);
template std::optional<std::uint32_t> parseInteger(std::string_view);
template std::optional<std::int64_t> parseInteger(std::string_view);
template std::optional<std::uint64_t> parseInteger(std::string_view);

template <std::floating_point T>
std::optional<T> parseNumber(std::string_view text) {
  text = trimmed(text);
  if (text == "NaN") return std::numeric_limits<T>::quiet_NaN();
  if (text == "Infinity") return std::numeric_limits<T>::infinity();
  if (text == "-Infinity") return -std::numeric_limits<T>::infinity();
  std::string plain;
  // A comma is dropped only behind a digit and before any point or exponent: "-1,234.5e3" becomes
  // "-1234.5e3", but ",5" and "1.2,3" are refused. Words such as "inf" fail here too.
  for (bool digits = false, fraction = false; const char c : text) {
    if (c == ',' && digits && !fraction) continue;
    if (!isDigit(c) && std::string_view("+-.eE").find(c) == std::string_view::npos) return std::nullopt;
    digits = digits || isDigit(c);
    fraction = fraction || c == '.' || c == 'e' || c == 'E';
    plain += c;
  }
  const auto value = readNumber<T>(plain);
  return value && std::isfinite(*value) ? value : std::nullopt;
}
template std::optional<float> parseNumber(std::string_view);
template std::optional<double> parseNumber(std::string_view);

std::optional<bool> parseBool(std::string_view text) {
  text = trimmed(text);
  if (sameWord(text, "true")) return true;
  if (sameWord(text, "false")) return false;
  return std::nullopt;
}

std::optional<std::int64_t> parseEnum(const EnumInfo& type, std::string_view text) {
  text = trimmed(text);
  if (text.empty()) return std::nullopt;
  // Numbers must fit 32 bits although the result has 64, so "3000000000" gives no value.
  if (isDigit(text[0]) || text[0] == '-' || text[0] == '+') return parseInteger<std::int32_t>(text);
  std::int64_t bits = 0;
  for (;;) {
    // Without a further comma, npos becomes the text's size, which marks the last name. Names
    // worth 1 and 4 give 5, and one unknown name refuses the whole text.
    const auto comma = std::min(text.find(','), text.size());
    const auto value = type.valueOf(trimmed(text.substr(0, comma)));
    if (!value) return std::nullopt;
    bits |= *value;
    if (comma == text.size()) return bits;
    text.remove_prefix(comma + 1);
  }
}

}  // namespace dance
