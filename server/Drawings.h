#pragma once
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// Its progressLevel once he masters it.
constexpr int kMilestones = 5;

// Null for one that the player does not know of.
inline auto* FindDrawing(auto& player, int drawingId) {
  return FindIn(player.drawings, drawingId, &EquipInfo::equipDrawingId);
}
inline bool IsActive(const Player& player, int drawingId) {
  const EquipInfo* drawing = FindDrawing(player, drawingId);
  return drawing && drawing->equipState == drawing->kActive;
}
// He can make it from now on; false when he could already.
bool Learn(Player& player, int drawingId, const Rules& rules);
// What somebody gets who learns it once more.
int FragmentsFor(int drawingId, const Rules& rules);
// What his workers and what he has made teach the player, and how many drawings he masters.
void ReckonDrawings(Player& player, int now, const Rules& rules);
// As the client wants them: with the time that a making takes.
std::vector<EquipInfo> DrawingsOf(const Player& player, const Rules& rules);
// One of them.
EquipInfo ShowDrawing(const Player& player, int drawingId, const Rules& rules);
// Tells the client of every drawing that is another now.
void TellDrawings(Turn& turn, const Player& before, const Player& after);

}  // namespace server
