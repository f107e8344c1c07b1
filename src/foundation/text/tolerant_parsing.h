// Reads values from the texts of scripts, settings and players. A text that can't be read is not a failure.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class TolerantParsing {
  CLASS(TolerantParsing, void)
 public:
  // What can't be read becomes 0, false or `otherwise`.
  static int ParseInt(std::string text);
  static std::uint32_t Parseuint(std::string text);
  static float ParseFloat(std::string text);
  static bool ParseBool(std::string text);
  static std::uint8_t ParseByte(std::string text);
  static Any ParseEnum(Any type, std::string text, Any otherwise);

  /// One number that versions can be compared by: "3.10.5" gives 3010005.
  static int BuildVersionToInt(std::string version);
  /// Whether one of the texts begins with the other. A missing text is a failure, here and in the next method.
  static bool CustomStartsWith(std::optional<std::string> a, std::optional<std::string> b);
  static bool CheckIphoneNumIsSure(std::optional<std::string> number);
  /// Checks a resident identity number (GB 11643-1999). `birth` is set to the date of birth in it, as yyyy-MM-dd.
  static bool CheckChinaIDCardNumberFormat(std::string number, Ref<std::string> birth);
  /// Whether `birth` is at least 18 years ago, by the server's clock.
  static bool CheckIsAdult(std::string birth);
  /// Returns the checksum in capital hexadecimal digits.
  static std::string CalcStringMd5(std::optional<std::string> text);
  static std::string FloatToString(float value, std::optional<std::string> format);
};

}  // namespace dance
