// Hashes of names, and unique ids.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

struct BrovaFNVHash {
  CLASS(BrovaFNVHash, void)
 public:
  /// 0 for a missing text and for an empty one.
  static int Generate(std::optional<std::string_view> text);
  /// An id of `count` digits and capital letters, 8 at most.
  static std::string GenerateUniqueID(int count);
  static std::string GuidTo16String();
};

}  // namespace dance
