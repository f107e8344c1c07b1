// The device's own addresses, and how they reach others.
#pragma once
#include "engine/system_facts.h"

namespace dance {

ENUM(ADDRESSFAM, IPv4, IPv6);

class IPManager {
  CLASS(IPManager, void)
 public:
  /// The last one of the family, in the system's order. Empty without any.
  static std::string GetIP(ADDRESSFAM Addfam);
};

/// Without an address beside the loopback's the device is on its own.
Reachability reachability();

}  // namespace dance
