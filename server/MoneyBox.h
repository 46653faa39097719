#pragma once
#include "server/Player.h"

namespace server {

struct Rules;

// A share of what a sale has brought is laid in besides.
void LayIn(Player& player, int64_t gold, int now, const Rules& rules);
// All of it, as far as there is room.
void Save(Player& player, int64_t gold, int now, const Rules& rules);

}  // namespace server
