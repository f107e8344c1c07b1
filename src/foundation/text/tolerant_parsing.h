// Values from texts of scripts, settings and players, without ever failing.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

class TolerantParsing {
  CLASS(TolerantParsing, void)
 public:
  // What can not be read is 0 or false.
  static int ParseInt(std::string text);
  static std::uint32_t Parseuint(std::string text);
  static float ParseFloat(std::string text);
  static bool ParseBool(std::string text);
  static std::uint8_t ParseByte(std::string text);
  static Any ParseEnum(Any type, std::string text, Any otherwise);

  /// One number that versions can be compared by: "3.10.5" gives 3010005.
  static int BuildVersionToInt(std::string version);
  /// Whether one of the texts begins with the other. A missing text is a failure, here and in the next.
  static bool CustomStartsWith(std::optional<std::string> a, std::optional<std::string> b);
  static bool CheckIphoneNumIsSure(std::optional<std::string> number);
  /// A resident identity number (GB 11643-1999). The birth date in it comes back as yyyy-MM-dd.
  static bool CheckChinaIDCardNumberFormat(std::string number, Ref<std::string> birth);
  /// Whether it was 18 years ago, by the server's clock.
  static bool CheckIsAdult(std::string birth);
  /// In capital hexadecimal digits.
  static std::string CalcStringMd5(std::optional<std::string> text);
  static std::string FloatToString(float value, std::optional<std::string> format);
};

}  // namespace dance
