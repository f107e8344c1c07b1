// The device's own addresses.
#pragma once
#include "engine/binding/class_table.h"

namespace dance {

ENUM(ADDRESSFAM, IPv4, IPv6);

class IPManager {
  CLASS(IPManager, void)
 public:
  /// The last one of the family, in the system's order. Empty without any.
  static std::string GetIP(ADDRESSFAM Addfam);
};

}  // namespace dance
