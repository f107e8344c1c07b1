// Reads a number from a text that holds nothing else, whatever the device's language.
#pragma once
#include <charconv>
#include <clocale>
#include <concepts>
#include <cstdlib>
#include <optional>
#include <string>

namespace dance {

/// Only digits, with a "-" in front when negative.
template <std::integral T>
std::optional<T> readNumber(std::string_view text) {
  T value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

/// The number can have a decimal point, an exponent and spaces before it, and becomes infinite when it is too large. The
/// phones' standard library has no std::from_chars for these types.
template <std::floating_point T>
std::optional<T> readNumber(const std::string& text) {
  static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
  constexpr auto read = [] { if constexpr (std::is_same_v<T, float>) return strtof_l; else return strtod_l; }();
  char* end = nullptr;
  const T value = read(text.c_str(), &end, plain);
  return !text.empty() && end == text.c_str() + text.size() ? std::optional(value) : std::nullopt;
}

}  // namespace dance
