#pragma once
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// How far the player has come with it since he plays, and whether that is enough.
int64_t ProgressOf(const Player& player, const AcheivementConfigData& goal);
inline bool HasReached(const Player& player, const AcheivementConfigData& goal) {
  return ProgressOf(player, goal) >= goal.Limit();
}

// Tells the client of every achievement that has just been reached.
void TellAchievements(Turn& turn, const Player& before, const Player& after);

}  // namespace server
