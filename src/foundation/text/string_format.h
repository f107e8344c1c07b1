// Formatting that never fails: what is wrong goes to the log, and the format text comes back as it was.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

enum class MESSAGE_ID : int;

class StringFormat {
  CLASS(StringFormat, void)
 public:
  static bool IsNumberic(std::string szSource);
  /// -1 without any place.
  static int GetMaxPlaceHolderValue(std::string szFormat);

  static std::string Format(std::string szFormat, Rest args);
  /// The notation is the same for every provider.
  static std::string Format(Object* provider, std::string szFormat, Rest args);
  /// The scripts know the message texts: they replace this method.
  static std::string Format(int msgId, Rest args);
  static std::string Format(MESSAGE_ID msgId, Rest args);

  static std::string StringToBase64(std::optional<std::string> str);
  static std::string Base64ToString(std::optional<std::string> str);
};

}  // namespace dance
