// Numbers for names, and names that no other has.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct BrovaFNVHash {
  CLASS(BrovaFNVHash, void)
 public:
  /// 0 for nothing and for the empty text.
  static int Generate(std::optional<std::string_view> text);
  /// Of up to 8 digits and capital letters.
  static std::string GenerateUniqueID(int count);
  static std::string GuidTo16String();
};

}  // namespace dance
