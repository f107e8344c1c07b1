#include "foundation/device/ip_manager.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>

#include <memory>

namespace dance {

/// Visits the machine's addresses in the system's order.
template <class F>
static void eachAddress(const F& visit) {
  ifaddrs* first = nullptr;
  if (::getifaddrs(&first) != 0) return;
  const std::unique_ptr<ifaddrs, decltype(&::freeifaddrs)> all(first, ::freeifaddrs);
  for (const auto* each = first; each; each = each->ifa_next)
    if (each->ifa_addr) visit(*each, each->ifa_addr->sa_family);
}

std::string IPManager::GetIP(ADDRESSFAM Addfam) {
  HOTFIX_STATIC(GetIP, Addfam);
  char text[INET6_ADDRSTRLEN] = "";
  eachAddress([&](const ifaddrs& each, int family) {
    if (family == AF_INET && Addfam == ADDRESSFAM::IPv4)
      ::inet_ntop(family, &reinterpret_cast<sockaddr_in*>(each.ifa_addr)->sin_addr, text, sizeof text);
    else if (family == AF_INET6 && Addfam == ADDRESSFAM::IPv6)
      ::inet_ntop(family, &reinterpret_cast<sockaddr_in6*>(each.ifa_addr)->sin6_addr, text, sizeof text);
  });
  return text;
}

Reachability reachability() {
  if (systemFacts.reachability) return *systemFacts.reachability;
  bool reaches = false;
  eachAddress([&](const ifaddrs& each, int family) {
    const bool used = each.ifa_flags & IFF_RUNNING && !(each.ifa_flags & IFF_LOOPBACK);  // a cable may be unplugged
    reaches |= used && (family == AF_INET || family == AF_INET6);
  });
  return reaches ? Reachability::LocalNetwork : Reachability::NotReachable;
}

FACADE(IPManager) { return {HOST_CONSTRUCTOR, METHOD(GetIP)}; }

}  // namespace dance
