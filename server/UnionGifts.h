#pragma once
#include "server/Player.h"

namespace server {

struct Rules;
class Turn;

// What a player's record says of his union follows the union's own whenever he comes by: others may have changed it, or
// thrown him out.
bool IsUnionDue(Turn& turn, const Player& player);
// Has to be done too whenever his record has changed.
void FollowUnion(Turn& turn, Player& player);

// What a science of his union, or a skill that is running, adds for him; 0 for nothing.
int GiftOf(const Player& player, EUnionScienceType kind, const Rules& rules);
// He has invested in the town, as much gold as these clicks cost: it works for all players of his union.
void ShareClicks(Turn& turn, Player& player, int building, int clicks, int64_t gold);
// In a union that he leads.
int PlacesOf(const Player& president, const Rules& rules);

}  // namespace server
