#pragma once
#include <string>

#include "client/Client.h"

namespace game {

// Whom requests go to.
struct NetworkConfig {
  // Ends in "/": paths follow.
  static inline std::string Host;
  static void SetHost(const std::string& host) { Host = host; }
};

}  // namespace game
