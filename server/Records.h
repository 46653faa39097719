#pragma once
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

// What a saved record says that cannot be; nothing when it is sound.
std::string FaultOf(const Player& player, const Rules& rules);

}  // namespace server
