// Strict reading of texts: the whole text or nothing. White space around it is allowed.
#pragma once
#include <optional>
#include <string_view>

#include "engine/binding/enum_info.h"

namespace dance {

constexpr bool isDigit(char c) { return c >= '0' && c <= '9'; }
constexpr bool isLetter(char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; }
/// Whether two words are the same apart from letter case. Only for ASCII letters.
bool sameWord(std::string_view a, std::string_view b);

std::string_view trimmed(std::string_view text);

/// Decimal digits with an optional sign; no decimal point, no "," between thousands, no other base.
template <std::integral T>
std::optional<T> parseInteger(std::string_view text);

/// Also takes a decimal point, an exponent and "," between the digits: "-1,234.5e3". A number that is too large is not valid.
template <std::floating_point T>
std::optional<T> parseNumber(std::string_view text);

/// "True" or "False" in any letter case.
std::optional<bool> parseBool(std::string_view text);

/// A member's name, several names with commas between (their bits combined), or a number.
std::optional<std::int64_t> parseEnum(const EnumInfo& type, std::string_view text);

}  // namespace dance
