// The device's own addresses, and whether it has a network.
#pragma once
#include "engine/system_facts.h"

namespace dance {

ENUM(ADDRESSFAM, IPv4, IPv6);

class IPManager {
  CLASS(IPManager, void)
 public:
  /// The last address of the family, in the system's order. Empty if there is none.
  static std::string GetIP(ADDRESSFAM Addfam);
};

/// A device without any address but the loopback's has no network.
Reachability reachability();

}  // namespace dance
