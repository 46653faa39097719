#pragma once
#include <random>

#include "server/Player.h"

namespace server {

struct Resident;
struct Rules;
class Turn;

// The board where the members of a union find tasks.

// One more, as hard as the union's renown allows: for everybody, or for a resident who takes it. Null when there is none.
Bounty* Deal(Union& one, const Resident* taker, std::minstd_rand& fate, const Rules& rules);
// So many for everybody hang there each morning.
int TasksADay(const Union& one, const Rules& rules);
// What a finished task brings the union, and the member who did it.
void Reward(Union& one, const Bounty& task, const Rules& rules);
// The same for a player's, with what it brings himself. It hangs there no longer.
OneRewardItem PayTask(Turn& turn, Union& one, Player& player, Bounty done);

// What unions and he have had of each other today.
UnionDay& BeginUnionDay(Player& player, int now);

// How far the player has come with his. Has to be done whenever his record has changed.
void ReckonUnionTask(Turn& turn, Player& player);
void TellUnionTask(Turn& turn, const Player& before, const Player& after);

}  // namespace server
