// The shop's cells: what stands where, and the ways between.
#include "client/config/IndoorGridMapClr.h"
#include "client/config/Pick.h"
#include "client/core/Logger.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/ShopDataProxy.h"
#include "engine/render/Camera.h"

namespace game {
namespace {

using Constants = StaticConstants;

// Marks cells and wall slots beyond the present shop. Being neither 0 nor a person's mark, it
// counts as taken wherever those are tested.
constexpr int kOutside = -1;
// CellRect includes its last column and row, hence the minus one.
constexpr CellRect kOutdoorPlaces{0, 0, Constants::OutDoorMaxX - 1, Constants::OutDoorMaxY - 1};
// The ways begin at this map cell.
constexpr MapCell kPathOffset{-5, -10, 0};
// Together with the offset the ways cover the map cells from (-5, -10) to (39, 49).
constexpr int kPathWidth = 45, kPathHeight = 60;

CellRect ShopCells() { return Shop().GetIndoorSize(); }

bool IsRole(int value) { return value == kShopkeeperMark || value == kCustomerMark; }

// None beyond the table.
std::optional<int> OutdoorLayout(int x, int y) {
  // The cast makes a negative index huge, so one comparison refuses both ends.
  auto& layout = IndoorGridMapClr::inst()->outdoorGrid;
  if (size_t(x) >= layout.size() || size_t(y) >= layout[size_t(x)].size()) return std::nullopt;
  return layout[size_t(x)][size_t(y)];
}

template <class T>
T AnyOf(const std::vector<T>& values, T none) {
  return values.empty() ? none : values[RandomBelow(int(values.size()))];
}

}  // namespace

// ---- Cells

void IndoorMap::initGridFlags() {
  indoorGridFlags = CellGrid<int>(Constants::IndoorMaxX, Constants::IndoorMaxY);
  indoorfloorClothFlags = indoorGridFlags;
  // One row of slots for two walls: the first IndoorMaxX belong to the wall along x, and the
  // IndoorMaxY after them to the wall along y.
  wallFurnitureFlage.assign(Constants::IndoorMaxX + Constants::IndoorMaxY, 0);
  outdoorGridFlags = CellGrid<int>(Constants::IndoorOffsetX, Constants::IndoorMaxY);
  // Footprints of the former grids would otherwise be given back later and clear cells of the new
  // ones.
  footprints_.clear();
  updateGridFlags();
  for (int x = 0; x < outdoorGridFlags.Width(); ++x)
    for (int y = 0; y < outdoorGridFlags.Height(); ++y)
      outdoorGridFlags(x, y) = OutdoorLayout(x, y).value_or(0);
  UpdateAllPathObstacle();
}

void IndoorMap::updateGridFlags() {
  if (indoorGridFlags.IsEmpty()) return;
  // May run again when the shop has grown. Cells that were inside keep their value, new ones turn
  // from kOutside to 0, and those beyond are kOutside in both layers. The path grid is not brought
  // up to date here; initGridFlags does that afterwards.
  CellRect shop = ShopCells();
  for (int x = 0; x < Constants::IndoorMaxX; ++x)
    for (int y = 0; y < Constants::IndoorMaxY; ++y) {
      int& value = indoorGridFlags(x, y);
      if (!shop.Contains(x, y))
        value = indoorfloorClothFlags(x, y) = kOutside;
      else if (value == kOutside)
        value = indoorfloorClothFlags(x, y) = 0;
      else
        setOccGrid(true, x, y, value);
    }
  // The same rule for wall slots: inside, a 1 stays 1 and a kOutside becomes 0.
  auto fit = [this](int slot, bool isInside) {
    int& value = wallFurnitureFlage[slot];
    if (!isInside || value == kOutside) value = isInside ? 0 : kOutside;
  };
  for (int x = 0; x < Constants::IndoorMaxX; ++x) fit(x, x >= shop.xMin && x <= shop.xMax);
  for (int y = 0; y < Constants::IndoorMaxY; ++y)
    fit(Constants::IndoorMaxX + y, y >= shop.yMin && y <= shop.yMax);
}

void IndoorMap::initIndoorGridLine() {
  if (!indoorGridLine) return;
  CellRect shop = ShopCells();
  // Draws the whole shop as free, whatever stands there; ShowTaken adds the colours from the
  // flags.
  for (int x = shop.xMin; x <= shop.xMax; ++x)
    for (int y = shop.yMin; y <= shop.yMax; ++y) setOccGrid(true, x, y, 0);
  for (int x = 0; x < Constants::OutDoorMaxX && !outdoorGridFlags.IsEmpty(); ++x)
    for (int y = 0; y < Constants::OutDoorMaxY; ++y)
      indoorGridLine->SetTile(x, y, outdoorGridFlags(x, y) == 0 ? tileGridItem_W : nullptr);
}

void IndoorMap::MapGridLineVisible(bool visible) {
  if (indoorGridLine) indoorGridLine->GetNode()->SetActive(visible);
}

void IndoorMap::ShowTaken(bool shown) {
  if (indoorGridFlags.IsEmpty()) return;
  CellRect shop = ShopCells();
  // Only the tiles change and never the flags, which is why the colours can be brought back after
  // painting. Outdoor tiles stay as they are.
  for (int x = shop.xMin; x <= shop.xMax; ++x)
    for (int y = shop.yMin; y <= shop.yMax; ++y) setOccGrid(true, x, y, shown ? indoorGridFlags(x, y) : 0);
}

void IndoorMap::setOccGrid(bool indoor, int x, int y, int type) {
  if (!indoorGridLine) return;
  MapCell cell = indoor ? MapUtils::IndoorCellposToMapCellPos({x, y, 0}) : MapCell{x, y, 0};
  // Positive values colour the cell, except a customer's mark: he does not keep furniture from
  // being placed.
  bool isTaken = type > 0 && type != kCustomerMark;
  indoorGridLine->SetTile(cell.x, cell.y, isTaken ? tileGridItem_R : tileGridItem_W);
}

void IndoorMap::SetGridFlags(bool indoor, int x, int y, int type, int flags) {
  if (indoorGridFlags.IsEmpty()) return;
  // Cells outside the area are passed over silently, so the grids are not written beyond the shop
  // or the outdoor places.
  if (indoor ? !ShopCells().Contains(x, y) : !kOutdoorPlaces.Contains(x, y)) return;
  // Carpets have a layer of their own, so that furniture can stand on them.
  bool isCarpet = type == int(kTileGroupType::Carpet);
  (!indoor ? outdoorGridFlags : isCarpet ? indoorfloorClothFlags : indoorGridFlags)(x, y) = flags;
  UpdateAllPathObstacle();
}

// A piece gives back what it had taken, wherever it is by now and however large it has become.
void IndoorMap::SetIndoorGridFlags(int uid, int cellx, int celly, int dir, int flags) {
  if (indoorGridFlags.IsEmpty()) return;
  // Uses the cells recorded when they were taken and not the arguments, which may already describe
  // the new place.
  if (auto old = footprints_.extract(uid)) Mark(old.mapped(), false);
  auto item = ShopDataProxy::inst()->GetFuriture(uid);
  // With flags 0 the call only gives back, and the cell and direction do not matter.
  if (!item || !flags) return;
  // Any direction but 0 swaps the sides: a piece of 3 by 1 at (4, 6) covers x 4 to 6 with
  // direction 0, and y 6 to 8 with direction 1.
  int width = dir ? item->sizeY : item->sizeX, height = dir ? item->sizeX : item->sizeY;
  Take(uid, {item->type, {cellx, celly, cellx + width - 1, celly + height - 1}, dir});
}

void IndoorMap::Take(int uid, const Footprint& print) {
  // Replaces a recorded footprint without clearing its cells, so the uid must not hold one any
  // more. SetIndoorGridFlags has extracted it, and a bought piece comes with a fresh uid.
  footprints_[uid] = print;
  Mark(print, true);
}

void IndoorMap::Mark(const Footprint& print, bool taken) {
  auto& [type, cells, dir] = print;
  if (type == kTileGroupType::WallFurniture) {
    // A wall piece takes slots along its wall only, and its depth does not count. With a
    // direction, y 3 to 4 becomes the slots IndoorMaxX + 3 and IndoorMaxX + 4.
    int first = dir ? Constants::IndoorMaxX + cells.yMin : cells.xMin;
    int last = dir ? Constants::IndoorMaxX + cells.yMax : cells.xMax;
    for (int slot = std::max(first, 0); slot <= last && slot < int(wallFurnitureFlage.size()); ++slot)
      wallFurnitureFlage[slot] = taken;
    return;
  }
  bool indoor = type != kTileGroupType::OutdoorFurniture;
  CellRect places = indoor ? ShopCells() : kOutdoorPlaces;
  // A taken cell holds the number of the piece's type, which is how UpdateAllPathObstacle can tell
  // what stands there.
  int value = taken ? int(type) : 0;
  for (int x = cells.xMin; x <= cells.xMax; ++x)
    for (int y = cells.yMin; y <= cells.yMax; ++y) {
      // A piece that sticks out marks only the part inside.
      if (!places.Contains(x, y)) continue;
      SetGridFlags(indoor, x, y, int(type), value);
      // A carpet leaves the tile's colour alone, since the cell is still free for other furniture.
      if (type != kTileGroupType::Carpet) setOccGrid(indoor, x, y, value);
    }
}

int IndoorMap::GetIndoorGridFlags(int x, int y) const {
  return indoorGridFlags.IsEmpty() || !ShopCells().Contains(x, y) ? kOutside : indoorGridFlags(x, y);
}

bool IndoorMap::IsObstacleGrid(int indoorx, int indoory) const {
  CellRect shop = ShopCells();
  CellRect walkable{0, 0, shop.xMax, shop.yMax};
  // Any mark blocks here, also that of a person, whereas the path grid lets people be walked
  // through. The last column and row do not count as walkable.
  return !walkable.ContainsWithoutLast(indoorx, indoory) || GetIndoorGridFlags(indoorx, indoory) != 0;
}

bool IndoorMap::CheckFurnituresOccGrid(const FurnitureConfig* row, int cellx, int celly, int dir) const {
  // True means that the piece can stand there. Without a row or before the grids exist, nothing
  // speaks against it.
  if (!row || indoorGridFlags.IsEmpty()) return true;
  CellRect shop = ShopCells();
  auto type = kTileGroupType(row->type_1);
  int width = dir ? row->height : row->width, height = dir ? row->width : row->height;
  // Each type asks its own layer, so a carpet fits under a table and a picture above one. Cells
  // that the piece itself still has marked count as taken like any others.
  auto isFree = [&](int x, int y) {
    switch (type) {
      case kTileGroupType::WallFurniture:
        if (dir)
          return y >= shop.yMin && y <= shop.yMax && wallFurnitureFlage[Constants::IndoorMaxX + y] == 0;
        return x >= shop.xMin && x <= shop.xMax && wallFurnitureFlage[x] == 0;
      case kTileGroupType::OutdoorFurniture:
        return kOutdoorPlaces.Contains(x, y) && outdoorGridFlags(x, y) == 0;
      case kTileGroupType::Carpet:
        return shop.Contains(x, y) && indoorfloorClothFlags(x, y) == 0;
      default:
        // People do not stand in the way of furniture; only other pieces and the shop's edge do.
        return shop.Contains(x, y) && (indoorGridFlags(x, y) == 0 || IsRole(indoorGridFlags(x, y)));
    }
  };
  for (int x = cellx; x < cellx + width; ++x)
    for (int y = celly; y < celly + height; ++y)
      if (!isFree(x, y)) return false;
  return true;
}

bool IndoorMap::IsPlaceOutdoors(const CellRect& cells) {
  for (int x = cells.xMin; x <= cells.xMax; ++x)
    for (int y = cells.yMin; y <= cells.yMax; ++y)
      if (!kOutdoorPlaces.Contains(x, y) || OutdoorLayout(x, y) != 0) return false;
  return true;
}

MapCell IndoorMap::GetFreeGridPos() const {
  CellRect shop = ShopCells();
  std::vector<MapCell> free;
  // The last column and row are left out, as in IsObstacleGrid. If no cell is free, the first
  // corner is returned even though it is taken.
  for (int x = shop.xMin; x < shop.xMax; ++x)
    for (int y = shop.yMin; y < shop.yMax; ++y)
      if (GetIndoorGridFlags(x, y) == 0) free.push_back({x, y, 0});
  return AnyOf(free, {shop.xMin, shop.yMin, 0});
}

bool IndoorMap::check(int minx, int miny, int sizeX, int sizeY, bool indoor, bool ignoreRole) const {
  for (int x = minx; x < minx + sizeX; ++x)
    for (int y = miny; y < miny + sizeY; ++y) {
      // The bounds are tested before the read, because a search near the edge asks for cells
      // beyond the outdoor grid.
      if (!indoor && (!outdoorGridFlags.Has(x, y) || outdoorGridFlags(x, y) != 0)) return false;
      int value = indoor ? GetIndoorGridFlags(x, y) : 0;
      if (value != 0 && !(ignoreRole && IsRole(value))) return false;
    }
  return true;
}

MapCell IndoorMap::_FindFreeCell(const MapCell& target, int sizeX, int sizeY, bool indoor,
                                 bool ignoreRole) const {
  constexpr int kRings = 40;
  CellRect area = indoor ? ShopCells() : CellRect{0, 0, Constants::OutDoorMaxX, Constants::OutDoorMaxY};
  MapCell middle = area.Clamp(target);
  auto fits = [&](int x, int y) { return check(x, y, sizeX, sizeY, indoor, ignoreRole); };
  // Goes outwards in square rings, so the first fit is among the nearest. Ring 0 is the target
  // itself.
  for (int ring = 0; ring <= kRings; ++ring)
    for (int dy = -ring; dy <= ring; ++dy)
      for (int dx = -ring; dx <= ring; ++dx) {
        // Only the rim is new: ring 2 spans 25 cells, of which the inner 9 were tried before.
        if (std::max(std::abs(dx), std::abs(dy)) != ring) continue;
        int x = middle.x + dx, y = middle.y + dy;
        // The first column and row are left for the very end.
        if (x > area.xMin && y > area.yMin && area.Contains(x, y) && fits(x, y)) return {x, y, target.z};
      }
  // When nothing fits, the middle is returned although it is taken, so callers that care must
  // check the place themselves.
  return fits(area.xMin, area.yMin) ? MapCell{area.xMin, area.yMin, target.z} : middle;
}

MapCell IndoorMap::FindFreeCell(int sizeX, int sizeY, bool indoor) const {
  Camera* camera = Camera::Main();
  // Starts from what the player is looking at, so that the piece appears in view if there is room.
  MapCell seen = camera ? MapUtils::WorldPosToCellPos(camera->GetNode()->WorldPosition()) : MapCell();
  return _FindFreeCell(MapUtils::MapCellPosToIndoorCellpos(seen), sizeX, sizeY, indoor, true);
}

// ---- Ways

void IndoorMap::InitPathGrid() {
  indoorPathGrid = PathGrid(kPathWidth, kPathHeight);
  for (int x = 0; x < kPathWidth; ++x)
    for (int y = 0; y < kPathHeight; ++y) {
      PathNode& node = indoorPathGrid(x, y);
      node.cellX = x;
      node.cellY = y;
      // Nodes count from 0 but carry their map cell: node (5, 10) is map cell (0, 0).
      node.WorldPos = MapCell{x, y, 0} + kPathOffset;
      // True means blocked: a node is open only if one of the tile areas contains it.
      node.setState(std::ranges::none_of(pathGrid_Tile, [&](const CellRect& part) {
        return part.Contains(node.WorldPos.x, node.WorldPos.y);
      }));
    }
  // Copied while only the tiles count. UpdateAllPathObstacle never touches this copy, so its ways
  // lead through furniture.
  indoorPathGrid_barrierFree = indoorPathGrid;
}

void IndoorMap::UpdateAllPathObstacle() {
  if (indoorPathGrid.IsEmpty() || indoorGridFlags.IsEmpty()) return;
  // Leads from indoor cells to nodes: adding the indoor offset gives the map cell, and taking off
  // the path offset gives the node.
  MapCell first = MapUtils::kIndoorOffset - kPathOffset;
  for (int x = 0; x < Constants::IndoorMaxX; ++x)
    for (int y = 0; y < Constants::IndoorMaxY; ++y) {
      int value = indoorGridFlags(x, y);
      // kOutside is not among the free values, so cells beyond the shop are closed until it grows
      // over them.
      bool isFree = value == 0 || value == int(kTileGroupType::Carpet) || IsRole(value);
      indoorPathGrid(first.x + x, first.y + y).setState(!isFree);
    }
}

std::vector<MapCell> IndoorMap::Search(PathGrid& grid, const MapCell& start, const MapCell& end) {
  // The search works on nodes, while callers pass and receive map cells.
  MapCell from = start - kPathOffset, to = end - kPathOffset;
  std::vector<MapCell> way;
  for (const PathNode* node : SimpleAStart::inst()->FindPath(grid, from.x, from.y, to.x, to.y))
    way.push_back(node->WorldPos);
  return way;
}

std::vector<MapCell> IndoorMap::FindPath(const MapCell& start, const MapCell& end) {
  MapCell to = end - kPathOffset;
  // The bounds come first since the node is read below. Without a counter the position is far off
  // the grid and equals no real target, so the plain search is used.
  if (!indoorPathGrid.Has(to.x, to.y) || end != GetCounterOperationPos())
    return Search(indoorPathGrid, start, end);
  // Only the shopkeeper goes there. For all others it is a part of the counter.
  bool& isClosed = indoorPathGrid(to.x, to.y).isObstacle;
  // Opened for this one search and put back right after it, so that the next search for somebody
  // else finds the counter closed again.
  bool wasClosed = std::exchange(isClosed, false);
  auto way = Search(indoorPathGrid, start, end);
  isClosed = wasClosed;
  return way;
}

std::vector<MapCell> IndoorMap::FindPathBarrierFree(const MapCell& start, const MapCell& end) {
  return Search(indoorPathGrid_barrierFree, start, end);
}

std::vector<MapCell> IndoorMap::FindPathSomehow(const MapCell& start, const MapCell& end, bool* isBarred) {
  auto way = FindPath(start, end);
  // Tells the caller that the way he gets ignores the furniture.
  if (isBarred) *isBarred = way.empty();
  return way.empty() ? FindPathBarrierFree(start, end) : way;
}

// ---- Where somebody may stand

MapCell IndoorMap::GetCounterOperationPos() const {
  constexpr MapCell kNone{99999, 99999, 99999};
  auto counter = ShopDataProxy::inst()->GetCounter();
  Furniture* furniture = counter ? GetFunitures(counter->uid) : nullptr;
  auto cells = furniture ? furniture->GetShopKeeperPos() : std::vector<MapCell>();
  return cells.empty() ? kNone : cells[0];
}

// The nearest one where he hides neither the shopkeeper nor anybody's face. Of those, where his own is seen and his
// bubble covers as few others as possible.
MapCell IndoorMap::FindWaitingCell(const std::vector<MapCell>& taken) const {
  auto counter = ShopDataProxy::inst()->GetCounter();
  Furniture* furniture = counter ? GetFunitures(counter->uid) : nullptr;
  if (!furniture) return {};
  std::vector<MapCell> waiting;
  for (int x = 0; x < indoorGridFlags.Width(); ++x)
    for (int y = 0; y < indoorGridFlags.Height(); ++y)
      if (indoorGridFlags(x, y) == kCustomerMark)
        waiting.push_back(MapUtils::IndoorCellposToMapCellPos({x, y, 0}));
  auto cells = furniture->GetWaitingPos();
  std::erase_if(cells, [&](const MapCell& cell) { return std::ranges::count(taken, cell) > 0; });
  MapCell first = MapUtils::IndoorCellposToMapCellPos({counter->x, counter->y, 0});
  float keeper = MapUtils::CellPosToWorldPos(GetCounterOperationPos()).x;
  auto best = std::ranges::min_element(cells, {}, [&](const MapCell& cell) {
    constexpr float kFace = 0.6f, kTall = 1.6f;
    Vec3 place = MapUtils::CellPosToWorldPos(cell);
    // Nearer than 0.6 sideways to the shopkeeper counts as standing in front of him, whatever the
    // distance in height.
    bool hidesKeeper = std::abs(place.x - keeper) < kFace;
    auto hidden = std::ranges::count_if(waiting, [&](const MapCell& other) {
      Vec3 way = MapUtils::CellPosToWorldPos(other) - place;
      // A diamond, narrower sideways than in height: an offset of (0.5, 0.5) gives 1.5 and hides
      // the other, while (0.7, 0.5) gives 1.9 and does not.
      return 2 * std::abs(way.x) + std::abs(way.y) < kTall;
    });
    // The post beside the door would stand before his face.
    bool isBehindPost = !doorNodePosList.empty() && cell == doorNodePosList.front() - MapCell{0, 1, 0};
    bool turnsAway = cell.y < first.y || isBehindPost;
    auto crowd = std::ranges::count_if(
        waiting, [&](const MapCell& other) { return MapUtils::AreCrowded(cell, other); });
    // Compared from left to right: (0, 2, false) beats (1, 0, false), so a crowd is better than a
    // hidden face. On a tie in the first two, the place where his face is seen wins, and after
    // that the earlier one in GetWaitingPos.
    return std::tuple(hidesKeeper + hidden, turnsAway + crowd, turnsAway);
  });
  return best == cells.end() ? MapCell() : *best;
}

MapCell IndoorMap::GetFurnitureFrontPos(int uid) const {
  Furniture* furniture = GetFunitures(uid);
  if (furniture) return AnyOf(furniture->GetFreePos(), {});
  Logger::Debug("GetFurnitureFrontPos 没有家具实例 error:uid=", uid);
  return {};
}

// ---- Where people come in

MapCell IndoorMap::GetStartPoint() {
  if (shopperStartPosList.empty()) return {};
  // Takes the entrances in turn: with three of them, index 0 is followed by 1, 2 and 0 again.
  startposindex = (startposindex + 1) % int(shopperStartPosList.size());
  return shopperStartPosList[startposindex];
}

MapCell IndoorMap::GetIndoorPoint() const {
  std::vector<MapCell> free, preferred;
  for (size_t i = 0; i < doorNodePosList.size(); ++i) {
    // The flags are in indoor cells, but the door's map cell is what is collected and returned.
    MapCell cell = MapUtils::MapCellPosToIndoorCellpos(doorNodePosList[i]);
    if (GetIndoorGridFlags(cell.x, cell.y) != 0) continue;
    free.push_back(doorNodePosList[i]);
    // The second and third door cells are preferred. The others are used only when both are taken,
    // and a person standing there counts as taken too.
    if (i == 1 || i == 2) preferred.push_back(doorNodePosList[i]);
  }
  return AnyOf(preferred.empty() ? free : preferred, {});
}

}  // namespace game
