/*
 * Marks a free indoor cell in the map's grid flags and wipes the mark when the cell is given up.
 */
#include "client/characters/TakenCell.h"

namespace game {

void TakenCell::Take(const MapCell& cell) {
  // The old cell is given up even if the new one then proves occupied.
  if (cell_ != cell) Free();
  IndoorMap* map = IndoorMap::inst();
  if (!map || map->GetIndoorGridFlags(cell.x, cell.y) != 0) return;
  map->SetGridFlags(true, cell.x, cell.y, mark_, mark_);
  cell_ = cell;
}

void TakenCell::Free() {
  if (!cell_) return;
  MapCell cell = *std::exchange(cell_, {});
  IndoorMap* map = IndoorMap::inst();
  // Something may have been put there since.
  if (map && map->GetIndoorGridFlags(cell.x, cell.y) == mark_) map->SetGridFlags(true, cell.x, cell.y, 0, 0);
}

}  // namespace game
