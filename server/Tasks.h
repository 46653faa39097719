#pragma once
#include "client/config/EquipConfig.h"
#include "server/Player.h"

namespace server {

struct Rules;
class Turn;

// How far the player has come with what he is asked for. Has to be done whenever his record has changed.
void ReckonMainTask(Player& player, const Rules& rules);
void ReckonDailyTasks(Player& player, int now);
void ReckonSevenDays(Player& player, const Rules& rules);
// The best drawings that he can make by now from what grows in his shop.
std::vector<const EquipDrawingsConfig*> BestMakeable(const Player& player, const Rules& rules);
// Tells the client of those on which something has moved.
void TellMainTask(Turn& turn, const Player& before, const Player& after);
void TellDailyTasks(Turn& turn, const Player& before, const Player& after);
void TellSevenDays(Turn& turn, const Player& before, const Player& after);

// With the pass of the first seven days comes its part of all goals that were taken without it.
std::vector<OneRewardItem> GivePass(Player& player, const Rules& rules);

// For developers: he has reached all goals of that day; that task of the main line is his now, if there is one.
void ReachSevenDays(Player& player, int day, const Rules& rules);
bool BeginMainTask(Player& player, int id, const Rules& rules);

// Of his pieces of that kind. A piece changes its row with its level.
std::vector<int> LevelsOf(const Player& player, int furnitureId, const Rules& rules);

}  // namespace server
