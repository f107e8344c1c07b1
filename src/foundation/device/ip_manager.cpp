#include "foundation/device/ip_manager.h"

#include <arpa/inet.h>
#include <ifaddrs.h>

#include <memory>

namespace dance {

std::string IPManager::GetIP(ADDRESSFAM Addfam) {
  HOTFIX_STATIC(GetIP, Addfam);
  ifaddrs* first = nullptr;
  if (::getifaddrs(&first) != 0) return {};
  const std::unique_ptr<ifaddrs, decltype(&::freeifaddrs)> all(first, ::freeifaddrs);
  char text[INET6_ADDRSTRLEN] = "";
  for (const auto* each = first; each; each = each->ifa_next) {
    if (!each->ifa_addr) continue;
    const int family = each->ifa_addr->sa_family;
    if (family == AF_INET && Addfam == ADDRESSFAM::IPv4)
      ::inet_ntop(family, &reinterpret_cast<sockaddr_in*>(each->ifa_addr)->sin_addr, text, sizeof text);
    else if (family == AF_INET6 && Addfam == ADDRESSFAM::IPv6)
      ::inet_ntop(family, &reinterpret_cast<sockaddr_in6*>(each->ifa_addr)->sin6_addr, text, sizeof text);
  }
  return text;
}

FACADE(IPManager) { return {HOST_CONSTRUCTOR, METHOD(GetIP)}; }

}  // namespace dance
