#pragma once
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// Materials grow in the bins that stand in the shop; what there is of them lies in the bag.

// Adds what has grown by now. Has to be done before bins or counts change, and once more afterwards.
void GrowMaterials(Player& player, int now, const Rules& rules);
// All that has ever grown, as the client wants it. The player's materials have to be up to date.
std::vector<OneProduction> MaterialsOf(const Player& player, int now, const Rules& rules);
// Tells the client of every material that grows in another way now.
void TellMaterials(Turn& turn, const Player& before, const Player& after);

}  // namespace server
