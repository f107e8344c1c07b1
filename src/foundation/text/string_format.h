// Formatting that never fails: errors go to the log, and the format text comes back as it was.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

enum class MESSAGE_ID : int;

class StringFormat {
  CLASS(StringFormat, void)
 public:
  static bool IsNumberic(std::string szSource);
  /// -1 when there are no placeholders.
  static int GetMaxPlaceHolderValue(std::string szFormat);

  static std::string Format(std::string szFormat, Rest args);
  /// The provider is ignored: numbers and dates look the same everywhere.
  static std::string Format(Object* provider, std::string szFormat, Rest args);
  /// The scripts know the message texts: they replace this method.
  static std::string Format(int msgId, Rest args);
  static std::string Format(MESSAGE_ID msgId, Rest args);

  static std::string StringToBase64(std::optional<std::string> str);
  static std::string Base64ToString(std::optional<std::string> str);
};

}  // namespace dance
