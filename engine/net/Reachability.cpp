/*
 * Goes through the addresses of the network interfaces and keeps the best kind of connection
 * found. An interface counts when it is up, running, not loopback, and has an IPv4 or IPv6
 * address.
 */
#include "engine/net/Reachability.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

#include <algorithm>
#include <string_view>

namespace engine {

Reachability NetworkReachability() {
  ifaddrs* list = nullptr;
  if (getifaddrs(&list)) return Reachability::kNone;
  Reachability best = Reachability::kNone;
  for (ifaddrs* each = list; each; each = each->ifa_next) {
    unsigned flags = each->ifa_flags;
    // An entry may come without an address.
    int family = each->ifa_addr ? each->ifa_addr->sa_family : AF_UNSPEC;
    if (!(flags & IFF_UP) || !(flags & IFF_RUNNING) || flags & IFF_LOOPBACK) continue;
    if (family != AF_INET && family != AF_INET6) continue;
    std::string_view name = each->ifa_name;
    bool isCarrier = name.starts_with("wwan") || name.starts_with("rmnet") || name.starts_with("ppp");
    // The enumerators stand in rising order: after kLocalNetwork, a kCarrier changes nothing.
    best = std::max(best, isCarrier ? Reachability::kCarrier : Reachability::kLocalNetwork);
  }
  freeifaddrs(list);
  return best;
}

}  // namespace engine
