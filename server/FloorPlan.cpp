/*
 * Works out which cells the furniture of a shop covers, and uses that to furnish a new shop and to
 * refit one whose size has changed. A plan is a snapshot of the player's pieces: questions about a
 * place turn the piece into cells and look them up among those taken. The functions below change
 * the player directly and read the size from his shop level, so the level must be set before they
 * are called. Furniture, tiles and panels are all placed by the same cell bounds.
 */
#include "server/FloorPlan.h"

#include "server/Bag.h"
#include "server/Shop.h"

namespace server {
namespace {

constexpr int kFirstFloor = 10001, kFirstWallPaper = 11001;

// Layers that do not get in each other's way.
enum Layer { kIndoors, kCarpets, kLeftWall, kRightWall, kOutdoors };

}  // namespace

// The level of the shop must have a row in the table of sizes. Rules are kept by reference and
// must outlive the plan. Pieces moved afterwards do not show in it.
FloorPlan::FloorPlan(const Player& player, const Rules& rules, int withoutUid)
    : rules_(rules), size_(*rules.shopSizes.Find(player.shop.shopLevel)) {
  for (const OneFurniture& piece : player.furniture) {
    const FurnitureConfig* kind = rules.furniture.Find(piece.furnitureId);
    // Leaving one piece out lets it be tried in a place that overlaps its own.
    if (!kind || piece.state == kStored || piece.furnitureUid == withoutUid) continue;
    for (const Cell& cell : CellsOf(*kind, piece.x, piece.y, piece.rotate)) taken_[cell] = piece.furnitureUid;
  }
}

std::vector<FloorPlan::Cell> FloorPlan::CellsOf(const FurnitureConfig& piece, int x, int y, int rotate) {
  std::vector<Cell> cells;
  // What hangs on a wall takes cells along it by its width alone, and `rotate` chooses the wall.
  // The other coordinate is set to 0, so that two pieces meet whatever was stored there.
  if (piece.type_1 == kWallDecoration) {
    for (int i = 0; i < piece.width; ++i)
      cells.push_back(rotate ? Cell{kRightWall, 0, y + i} : Cell{kLeftWall, x + i, 0});
    return cells;
  }
  int layer = piece.type_1 == kCarpet ? kCarpets : piece.type_1 == kOutdoorDecoration ? kOutdoors : kIndoors;
  // Turning swaps the sides: a piece of 2 by 1 at (4, 5) takes (4, 5) and (5, 5), and turned (4,
  // 5) and (4, 6).
  int width = rotate ? piece.height : piece.width, height = rotate ? piece.width : piece.height;
  for (int i = 0; i < width; ++i)
    for (int j = 0; j < height; ++j) cells.push_back({layer, x + i, y + j});
  return cells;
}

bool FloorPlan::Fits(const FurnitureConfig& piece, int x, int y, int rotate) const {
  constexpr int kFar = 100;
  // Keeps the sums in CellsOf small whatever numbers are asked for, so this comes before any cell
  // is made.
  auto isFar = [](int at) { return at < -kFar || at > kFar; };
  if (isFar(x) || isFar(y) || (rotate != 0 && rotate != 1)) return false;
  return std::ranges::all_of(CellsOf(piece, x, y, rotate), [&](const Cell& cell) {
    bool isAcross = cell.x >= size_.cell_minx && cell.x <= size_.cell_maxx;
    bool isAlong = cell.y >= size_.cell_miny && cell.y <= size_.cell_maxy;
    // A wall is bounded in the one direction in which it runs. The strip outside counts from 0
    // whatever the size of the shop, and has blocked cells of its own.
    bool isInside = cell.layer == kLeftWall    ? isAcross
                    : cell.layer == kRightWall ? isAlong
                    : cell.layer == kOutdoors
                        ? cell.x >= 0 && cell.x < kOutsideColumns && cell.y >= 0 && cell.y < kOutsideRows &&
                              !rules_.blockedOutside.count({cell.x, cell.y})
                        : isAcross && isAlong;
    return isInside && !taken_.count(cell);
  });
}

std::set<int> FloorPlan::InTheWayOf(const FurnitureConfig& piece, int x, int y, int rotate) const {
  // A set, because one piece can be in the way with several cells.
  std::set<int> uids;
  for (const Cell& cell : CellsOf(piece, x, y, rotate))
    if (auto taken = taken_.find(cell); taken != taken_.end()) uids.insert(taken->second);
  return uids;
}

// ---- Making a shop

void FurnishShop(Player& player, int now, const Rules& rules) {
  constexpr int kSword = 201021, kSwords = 4, kOnShelf = 1;  // the first one that he makes has a place
  player.shop.shopLevel = 1;
  player.floor.ownedFloorList = {kFirstFloor};
  player.walls.ownedWallList = {kFirstWallPaper};
  LayFloorAndWalls(player, rules);
  for (const FirstPiece* piece : rules.firstFurniture.All()) {
    OneFurniture& placed = player.furniture.emplace_back();
    placed.furnitureUid = piece->uid;
    placed.furnitureId = piece->id;
    placed.level = 1;
    placed.x = piece->x;
    placed.y = piece->y;
    placed.rotate = piece->rotate;
    if (rules.furniture.Find(piece->id)->type_1 != kShelf) continue;
    GiveEquip(player, kSword, kSwords, now, rules);
    // Relies on GiveEquip having put the swords at the end of the list. One of the four is marked
    // as on the shelf, in step with the place filled below.
    BagEquip& swords = player.equips.back();
    swords.onShelfCount = kOnShelf;
    for (int place = 1; place <= kOnShelf; ++place)
      placed.equipList.push_back({place, swords.equipUid, kSword, rules.pieces.Find(kSword)->quality});
  }
  ReckonShop(player, rules);
  // With all of it the first talks would bring nothing.
  player.data.energy = player.data.energyLimit / 2;
}

void LayFloorAndWalls(Player& player, const Rules& rules) {
  const ExtensionConfig& size = *rules.shopSizes.Find(player.shop.shopLevel);
  // Remembered by place before the list is cleared. Tiles at places outside the new size are
  // dropped.
  std::map<std::pair<int, int>, int> floor;
  for (const OneFloor& tile : player.floor.floorList) floor[{tile.x, tile.y}] = tile.furnitureId;
  player.floor.floorList.clear();
  // Steps of two, as a tile covers two cells each way: cells 0 to 9 get tiles at 0, 2, 4, 6 and 8.
  for (int x = size.cell_minx; x < size.cell_maxx; x += 2)
    for (int y = size.cell_miny; y < size.cell_maxy; y += 2) {
      auto tile = floor.find({x, y});
      player.floor.floorList.push_back({x, y, tile == floor.end() ? kFirstFloor : tile->second});
    }

  // A panel keeps its paper, wherever its wall stands now; a new one takes that of its neighbour.
  std::vector<OneWall>& walls = player.walls.wallList;
  // The old size is not known here, so the right wall is told by its panels: they all stand one
  // past cell_maxx, further than any of the left wall. With cells up to 9 that is 10 against at
  // most 8.
  int rightWall = 0;
  for (const OneWall& panel : walls) rightWall = std::max(rightWall, panel.x);
  std::map<int, int> left, right;  // by their places along the wall
  for (const OneWall& panel : walls)
    (panel.x == rightWall ? right[panel.y] : left[panel.x]) = panel.furnitureId;
  walls.clear();
  auto put = [&](const std::map<int, int>& papers, int place, int x, int y) {
    // Takes the paper at this place or the next one after it, and past the end the last. With
    // papers at 0, 2 and 4, a panel at 6 gets that of 4. Without any it gets the first wallpaper.
    auto next = papers.lower_bound(place);
    if (next == papers.end() && next != papers.begin()) --next;
    walls.push_back({x, y, next == papers.end() ? kFirstWallPaper : next->second, int(walls.size())});
  };
  for (int x = size.cell_minx; x < size.cell_maxx; x += 2) put(left, x, x, size.cell_maxy + 1);
  for (int y = size.cell_miny; y < size.cell_maxy; y += 2) put(right, y, size.cell_maxx + 1, y);
}

// `from` is the old size, and the player's level must already be the new one.
std::vector<int> FollowWalls(Player& player, const ExtensionConfig& from, const Rules& rules) {
  const ExtensionConfig& to = *rules.shopSizes.Find(player.shop.shopLevel);
  std::vector<int> moved;
  for (OneFurniture& piece : player.furniture) {
    const FurnitureConfig* kind = rules.furniture.Find(piece.furnitureId);
    // The range from kShelf to kResourceBin rests on the order of those numbers; a kind put
    // between them would follow as well.
    bool follows = kind && piece.state != kStored &&
                   (kind->type_1 == kDecoration || (kind->type_1 >= kShelf && kind->type_1 <= kResourceBin));
    if (!follows) continue;
    int width = piece.rotate ? kind->height : kind->width, height = piece.rotate ? kind->width : kind->height;
    // With cells up to 9, a piece 2 wide at 8 touches the wall, and at 7 it does not. If the new
    // limit is 13, the first goes to 12. Each direction is judged by itself.
    int x = piece.x + (piece.x + width > from.cell_maxx ? to.cell_maxx - from.cell_maxx : 0);
    int y = piece.y + (piece.y + height > from.cell_maxy ? to.cell_maxy - from.cell_maxy : 0);
    if (x == piece.x && y == piece.y) continue;
    piece.x = x;
    piece.y = y;
    moved.push_back(piece.furnitureUid);
  }
  return moved;
}

void MakeRoomForCounter(Player& player, const Rules& rules) {
  auto kindOf = [&](const OneFurniture& piece) { return rules.furniture.Find(piece.furnitureId); };
  auto counter = std::ranges::find_if(player.furniture, [&](const OneFurniture& piece) {
    return kindOf(piece) && kindOf(piece)->type_1 == kCounter;
  });
  if (counter == player.furniture.end()) return;
  // Without the counter itself, or it would stand in its own way.
  FloorPlan others(player, rules, counter->furnitureUid);
  const FurnitureConfig& kind = *kindOf(*counter);
  if (others.Fits(kind, counter->x, counter->y, counter->rotate)) return;
  // He comes in from behind.
  const ExtensionConfig& size = *rules.shopSizes.Find(player.shop.shopLevel);
  int &place = counter->rotate ? counter->y : counter->x,
      last = counter->rotate ? size.cell_maxy : size.cell_maxx;
  // Leaves the last cell before the wall free: with a limit of 9 and a width of 2 the counter goes
  // to 7 at most and covers 7 and 8. Turned, its width runs along y, so the same sum serves.
  place = std::min(place, last - kind.width);
  for (int uid : others.InTheWayOf(kind, counter->x, counter->y, counter->rotate)) {
    OneFurniture& piece = *FindIn(player.furniture, uid, &OneFurniture::furnitureUid);
    // Pieces that are not idle stay where they are, even under the counter.
    if (piece.state == kIdle) PutInStore(player, piece);
  }
  ReckonShop(player, rules);
}

}  // namespace server
