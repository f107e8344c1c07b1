// Numbers as texts, by the standard formats (a letter and a precision: "D2", "F4", "N0", "X8") or by a pattern of digit places
// ("#,##0.00", "0.0%", "0;(0);none"). Without a format, a float shows up to 7 significant digits, and a double up to 15.
#pragma once
#include <concepts>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

namespace dance {

struct FormatError : std::runtime_error {
  using runtime_error::runtime_error;
};

struct Number {
  Number(float v) : floating(v), significant(7) {}
  Number(double v) : floating(v), significant(15) {}
  template <std::integral T>
  Number(T v) : magnitude(v < 0 ? 0 - std::uint64_t(v) : std::uint64_t(v)), negative(v < 0), bytes(sizeof v) {}

  std::string toText(std::string_view format = {}) const;

 private:
  double floating = 0;
  int significant = 0;  // how many digits are shown without a format; 0 for integers
  std::uint64_t magnitude = 0;
  bool negative = false;
  int bytes = 0;

  struct Digits digits(int count) const;
  std::string general(int precision, char letter) const;
  std::string standard(char letter, int precision) const;
};

}  // namespace dance
