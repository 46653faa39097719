#pragma once
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// The first slots, workers and iron; nothing for whoever has them.
void BeginMaking(Player& player, const Rules& rules);

}  // namespace server
