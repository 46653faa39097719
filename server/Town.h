#pragma once
#include "client/messages/CityMessages.h"
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// The town grows with what the player and its residents invest. The residents come by the clock, but they never raise a
// building: that is left to him.

bool IsOpen(const Player& player, int building, const Rules& rules);
// 1 for a locked one too.
int LevelOf(const Player& player, int building);
// What a building gives him on its level; 0 while it is locked.
float EffectOf(const Player& player, int building, const Rules& rules);
// What the guides or the gatherers do for one area or item.
float EffectOfGuild(const Player& player, int guild, int effectId, const Rules& rules);

// A bin grows no further than the building that fills it: whether that allows the next level of such a piece.
bool HasBuildingFor(const Player& player, const OneFurniture& piece, const Rules& rules);

// All there are, as the client wants them.
Response_City_BuildData TownOf(const Player& player, int now, const Rules& rules);
// For developers. False when the building has no such level.
bool Build(Player& player, int building, int level, const Rules& rules);

// How many of the clicks that others of his union have made there their gold would have bought him as well, after those
// that he has had; `gold` becomes what these cost.
int ClicksFor(const Player& player, int building, int clicks, int64_t& gold, const Rules& rules);
// What players of his union have invested.
void AddClicks(Player& player, int building, int clicks, int now, const Rules& rules);

// Newer tables may have added a level to one that had the highest, or ask for less than it has.
void RaiseFullBuildings(Player& player, int now, const Rules& rules);

// Tells the client of every building that has opened.
void TellTown(Turn& turn, const Player& before, const Player& after);

}  // namespace server
