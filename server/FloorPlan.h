#pragma once
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

// Of the strip before the shop, which has cells of its own.
constexpr int kOutsideColumns = 5, kOutsideRows = 34;

// Which cells of a shop are taken, and where a piece can stand.
class FloorPlan {
 public:
  // As if the piece with that uid were not there.
  FloorPlan(const Player& player, const Rules& rules, int withoutUid = 0);
  bool Fits(const FurnitureConfig& piece, int x, int y, int rotate) const;
  // By their uids, which pieces stand where this one would.
  std::set<int> InTheWayOf(const FurnitureConfig& piece, int x, int y, int rotate) const;

 private:
  struct Cell {
    int layer, x, y;
    auto operator<=>(const Cell&) const = default;
  };
  static std::vector<Cell> CellsOf(const FurnitureConfig& piece, int x, int y, int rotate);

  const Rules& rules_;
  const ExtensionConfig& size_;
  std::map<Cell, int> taken_;  // by whom
};

// A new player's shop: floor, walls, and what is needed to sell the first sword.
void FurnishShop(Player& player, int now, const Rules& rules);
// Tiles and panels for the whole size of the shop; those that there are stay.
void LayFloorAndWalls(Player& player, const Rules& rules);

// The shop was of another size: what touched a wall moves with it. Gives the uids of those pieces.
std::vector<int> FollowWalls(Player& player, const ExtensionConfig& from, const Rules& rules);
// The shopkeeper stands inside the counter. In older shops that may be in a wall, or where other pieces stand.
void MakeRoomForCounter(Player& player, const Rules& rules);

}  // namespace server
