#pragma once
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// Null for one whom the player has not hired.
inline auto* FindWorker(auto& player, int workerId) {
  return FindIn(player.workers, workerId, &WorkerInfo::workerId);
}
void Hire(Player& player, int workerId);
// All there are: hired ones, those who can be hired, and the others.
std::vector<WorkerInfo> WorkersOf(const Player& player, const Rules& rules);

// Whoever makes such pieces can do it by now.
bool CanMake(const Player& player, const EquipDrawingsConfig& drawing);
// What its makers add to the speed, in per cent.
float SpeedOfMakers(const Player& player, const EquipDrawingsConfig& drawing, const Rules& rules);
// All who made the piece learn by it, as far as their school reaches.
void TeachMakers(Turn& turn, const EquipDrawingsConfig& drawing, int experience);

// Tells the client of every worker who is another now.
void TellWorkers(Turn& turn, const Player& before, const Player& after);

}  // namespace server
