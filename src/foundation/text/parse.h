// Strict reading of texts: the whole text or nothing. White space around it is allowed.
#pragma once
#include <optional>
#include <string_view>

#include "engine/binding/enum_info.h"

namespace dance {

constexpr bool isDigit(char c) { return c >= '0' && c <= '9'; }
constexpr bool isLetter(char c) { return (c | 0x20) >= 'a' && (c | 0x20) <= 'z'; }
/// Whether two words differ in nothing but small and capital letters. For letters of ASCII alone.
bool sameWord(std::string_view a, std::string_view b);

std::string_view trimmed(std::string_view text);

/// Decimal digits with an optional sign; no point, no groups, no other base.
template <std::integral T>
std::optional<T> parseInteger(std::string_view text);

/// Also a decimal point, an exponent and "," between the digits: "-1,234.5e3". A number too large is none.
template <std::floating_point T>
std::optional<T> parseNumber(std::string_view text);

/// "True" or "False" in any letter case.
std::optional<bool> parseBool(std::string_view text);

/// A member's name, several names with commas between (their bits combined), or a number.
std::optional<std::int64_t> parseEnum(const EnumInfo& type, std::string_view text);

}  // namespace dance
