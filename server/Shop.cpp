#include "server/Shop.h"

#include "client/messages/DesignMessages.h"
#include "server/Bag.h"
#include "server/Told.h"
#include "server/Town.h"
#include "server/UnionGifts.h"

namespace server {
namespace {

constexpr int kFirstFloor = 10001, kFirstWallPaper = 11001;
constexpr int kBaseEnergy = 40;

// Layers that do not get in each other's way.
enum Layer { kIndoors, kCarpets, kLeftWall, kRightWall, kOutdoors };

template <class Row>
const Row* LevelOf(const Table<Row>& table, int level) {
  return table.First([&](const Row& row) { return row.level == level; });
}
template <class Row>
const Row* LevelOf(const Table<Row>& table, int type, int level) {
  return table.First([&](const Row& row) { return row.type == type && row.level == level; });
}

const BaseUpgradeConfig* LevelRow(const FurnitureConfig& kind, int level, const Rules& rules) {
  switch (kind.type_1) {
    case kCounter:
      return LevelOf(rules.counters, level);
    case kShelf:
      return LevelOf(rules.shelves, kind.type_2, level);
    case kTrunk:
      return LevelOf(rules.trunks, level);
    case kResourceBin:
      return LevelOf(rules.bins, kind.type_2, level);
    default:
      return nullptr;
  }
}

// What is on it now, and what no longer is.
void TellShelf(Turn& turn, const OneFurniture& before, const OneFurniture& after) {
  std::set<int> told;
  for (Response_Design_ShelfEquipChange& change : turn.shelfNews) {
    if (change.shelfUid != after.furnitureUid) continue;
    told.insert(change.shelfEquip.fieldId);
    turn.TellBesides(std::move(change));
  }
  auto tell = [&](const std::vector<ShelfEquip>& from, const std::vector<ShelfEquip>& to, bool isOn) {
    for (const ShelfEquip& equip : to) {
      if (told.count(equip.fieldId)) continue;
      auto held = std::ranges::find(from, equip.fieldId, &ShelfEquip::fieldId);
      if (held != from.end() && held->equipUid == equip.equipUid) continue;
      Response_Design_ShelfEquipChange change;
      change.shelfUid = after.furnitureUid;
      change.furnitureId = after.furnitureId;
      change.onOrOff = isOn;
      change.shelfEquip = equip;
      // The client lets it fly there when it knows from where.
      change.isAuto = isOn && turn.flown.count({after.furnitureUid, equip.fieldId});
      change.isAuto ? turn.PushAfter(std::move(change)) : turn.TellBesides(std::move(change));
    }
  };
  tell(after.equipList, before.equipList, false);
  tell(before.equipList, after.equipList, true);
}

bool IsOver(int state, int endTime, int now) { return state == kBusy && endTime <= now; }

template <class Thing>
Thing WithTimeLeft(Thing thing, int now) {
  thing.stateRemainTime = thing.state == kBusy ? std::max(0, thing.stateEndTime - now) : 0;
  return thing;
}

}  // namespace

// ---- The plan

FloorPlan::FloorPlan(const Player& player, const Rules& rules, int withoutUid)
    : rules_(rules), size_(*rules.shopSizes.Find(player.shop.shopLevel)) {
  for (const OneFurniture& piece : player.furniture) {
    const FurnitureConfig* kind = rules.furniture.Find(piece.furnitureId);
    if (!kind || piece.state == kStored || piece.furnitureUid == withoutUid) continue;
    for (const Cell& cell : CellsOf(*kind, piece.x, piece.y, piece.rotate)) taken_[cell] = piece.furnitureUid;
  }
}

std::vector<FloorPlan::Cell> FloorPlan::CellsOf(const FurnitureConfig& piece, int x, int y, int rotate) {
  std::vector<Cell> cells;
  if (piece.type_1 == kWallDecoration) {
    for (int i = 0; i < piece.width; ++i)
      cells.push_back(rotate ? Cell{kRightWall, 0, y + i} : Cell{kLeftWall, x + i, 0});
    return cells;
  }
  int layer = piece.type_1 == kCarpet ? kCarpets : piece.type_1 == kOutdoorDecoration ? kOutdoors : kIndoors;
  int width = rotate ? piece.height : piece.width, height = rotate ? piece.width : piece.height;
  for (int i = 0; i < width; ++i)
    for (int j = 0; j < height; ++j) cells.push_back({layer, x + i, y + j});
  return cells;
}

bool FloorPlan::Fits(const FurnitureConfig& piece, int x, int y, int rotate) const {
  constexpr int kFar = 100;
  auto isFar = [](int at) { return at < -kFar || at > kFar; };
  if (isFar(x) || isFar(y) || (rotate != 0 && rotate != 1)) return false;
  return std::ranges::all_of(CellsOf(piece, x, y, rotate), [&](const Cell& cell) {
    bool isAcross = cell.x >= size_.cell_minx && cell.x <= size_.cell_maxx;
    bool isAlong = cell.y >= size_.cell_miny && cell.y <= size_.cell_maxy;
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
  std::set<int> uids;
  for (const Cell& cell : CellsOf(piece, x, y, rotate))
    if (auto taken = taken_.find(cell); taken != taken_.end()) uids.insert(taken->second);
  return uids;
}

// ---- Making a shop

void FurnishShop(Player& player, int now, const Rules& rules) {
  constexpr int kSword = 201021, kSwords = 4, kOnShelf = 2;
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
  std::map<std::pair<int, int>, int> floor;
  for (const OneFloor& tile : player.floor.floorList) floor[{tile.x, tile.y}] = tile.furnitureId;
  player.floor.floorList.clear();
  for (int x = size.cell_minx; x < size.cell_maxx; x += 2)
    for (int y = size.cell_miny; y < size.cell_maxy; y += 2) {
      auto tile = floor.find({x, y});
      player.floor.floorList.push_back({x, y, tile == floor.end() ? kFirstFloor : tile->second});
    }

  // A panel keeps its paper, wherever its wall stands now; a new one takes that of its neighbour.
  std::vector<OneWall>& walls = player.walls.wallList;
  int rightWall = 0;
  for (const OneWall& panel : walls) rightWall = std::max(rightWall, panel.x);
  std::map<int, int> left, right;  // by their places along the wall
  for (const OneWall& panel : walls)
    (panel.x == rightWall ? right[panel.y] : left[panel.x]) = panel.furnitureId;
  walls.clear();
  auto put = [&](const std::map<int, int>& papers, int place, int x, int y) {
    auto next = papers.lower_bound(place);
    if (next == papers.end() && next != papers.begin()) --next;
    walls.push_back({x, y, next == papers.end() ? kFirstWallPaper : next->second, int(walls.size())});
  };
  for (int x = size.cell_minx; x < size.cell_maxx; x += 2) put(left, x, x, size.cell_maxy + 1);
  for (int y = size.cell_miny; y < size.cell_maxy; y += 2) put(right, y, size.cell_maxx + 1, y);
}

std::vector<int> FollowWalls(Player& player, const ExtensionConfig& from, const Rules& rules) {
  const ExtensionConfig& to = *rules.shopSizes.Find(player.shop.shopLevel);
  std::vector<int> moved;
  for (OneFurniture& piece : player.furniture) {
    const FurnitureConfig* kind = rules.furniture.Find(piece.furnitureId);
    bool follows = kind && piece.state != kStored &&
                   (kind->type_1 == kDecoration || (kind->type_1 >= kShelf && kind->type_1 <= kResourceBin));
    if (!follows) continue;
    int width = piece.rotate ? kind->height : kind->width, height = piece.rotate ? kind->width : kind->height;
    int x = piece.x + (piece.x + width > from.cell_maxx ? to.cell_maxx - from.cell_maxx : 0);
    int y = piece.y + (piece.y + height > from.cell_maxy ? to.cell_maxy - from.cell_maxy : 0);
    if (x == piece.x && y == piece.y) continue;
    piece.x = x;
    piece.y = y;
    moved.push_back(piece.furnitureUid);
  }
  return moved;
}

bool HasRoomFor(const Player& player, const FurnitureConfig& kind, const Rules& rules) {
  auto isCounted = [](const FurnitureConfig& one) {
    return one.type_1 == kShelf || one.type_1 == kTrunk || one.type_1 == kResourceBin;
  };
  if (!isCounted(kind)) return true;
  auto standing = std::ranges::count_if(player.furniture, [&](const OneFurniture& piece) {
    const FurnitureConfig* other = rules.furniture.Find(piece.furnitureId);
    return other && isCounted(*other) && piece.state != kStored;
  });
  return standing < rules.shopSizes.Find(player.shop.shopLevel)->furniture;
}

void PutInStore(Player& player, OneFurniture& piece) {
  for (const ShelfEquip& shown : piece.equipList)
    if (BagEquip* equip = FindEquip(player, shown.equipUid)) --equip->onShelfCount;
  piece.equipList.clear();
  piece.state = kStored;
}

void MakeRoomForCounter(Player& player, const Rules& rules) {
  auto kindOf = [&](const OneFurniture& piece) { return rules.furniture.Find(piece.furnitureId); };
  auto counter = std::ranges::find_if(player.furniture, [&](const OneFurniture& piece) {
    return kindOf(piece) && kindOf(piece)->type_1 == kCounter;
  });
  if (counter == player.furniture.end()) return;
  FloorPlan others(player, rules, counter->furnitureUid);
  const FurnitureConfig& kind = *kindOf(*counter);
  if (others.Fits(kind, counter->x, counter->y, counter->rotate)) return;
  // He comes in from behind.
  const ExtensionConfig& size = *rules.shopSizes.Find(player.shop.shopLevel);
  int &place = counter->rotate ? counter->y : counter->x,
      last = counter->rotate ? size.cell_maxy : size.cell_maxx;
  place = std::min(place, last - kind.width);
  for (int uid : others.InTheWayOf(kind, counter->x, counter->y, counter->rotate)) {
    OneFurniture& piece = *std::ranges::find(player.furniture, uid, &OneFurniture::furnitureUid);
    if (piece.state == kIdle) PutInStore(player, piece);
  }
  ReckonShop(player, rules);
}

// ---- Time

bool IsShopDue(const Player& player, int now) {
  return IsOver(player.shop.state, player.shop.stateEndTime, now) ||
         std::ranges::any_of(player.furniture, [&](const OneFurniture& piece) {
           return IsOver(piece.state, piece.stateEndTime, now);
         });
}

void AdvanceShop(Player& player, int now) {
  if (IsOver(player.shop.state, player.shop.stateEndTime, now)) player.shop.state = kDone;
  for (OneFurniture& piece : player.furniture)
    if (IsOver(piece.state, piece.stateEndTime, now)) piece.state = kDone;
}

ShopData Dated(ShopData shop, int now) { return WithTimeLeft(shop, now); }
OneFurniture Dated(OneFurniture piece, int now) { return WithTimeLeft(std::move(piece), now); }

// ---- Values

namespace {

// Each kind of shelf has a science of its own.
EUnionScienceType ScienceOfShelf(const FurnitureConfig& shelf) {
  using Science = EUnionScienceType;
  enum { kWeapons, kFirearms, kArmour };
  return shelf.type_2 == kFirearms  ? Science::Shelf1Limit
         : shelf.type_2 == kArmour  ? Science::Shelf2Limit
         : shelf.type_2 == kWeapons ? Science::Shelf3Limit
                                    : Science::Shelf4Limit;
}

// What somebody pays in gold who buys the piece and raises it to its level.
int64_t CostOf(const OneFurniture& piece, const FurnitureConfig& kind, const Rules& rules) {
  int64_t cost = kind.cost_type == FurnitureConfig::kGold ? kind.cost_num : 0;
  for (int level = 2; level <= piece.level; ++level)
    if (const BaseUpgradeConfig* row = LevelRow(kind, level, rules)) cost += row->money;
  return cost;
}

}  // namespace

void ReckonShop(Player& player, const Rules& rules) {
  UserData& data = player.data;
  data.energyLimit = kBaseEnergy;
  data.bagLimit = data.pileLimit = data.prosperity = 0;
  data.worth = 0;
  for (const ExtensionConfig* size : rules.shopSizes.All())
    if (size->sequence <= player.shop.shopLevel) data.worth += size->money;
  std::set<int> papers;
  for (const OneFloor& tile : player.floor.floorList) papers.insert(tile.furnitureId);
  for (const OneWall& panel : player.walls.wallList) papers.insert(panel.furnitureId);
  for (int id : papers)
    if (const FurnitureConfig* kind = rules.furniture.Find(id)) {
      data.prosperity += kind->luxury;
      data.worth += CostOf({}, *kind, rules);
    }
  for (const OneFurniture& piece : player.furniture) {
    const FurnitureConfig* kind = rules.furniture.Find(piece.furnitureId);
    if (!kind || piece.state == kStored) continue;
    data.prosperity += kind->luxury;
    data.worth += CostOf(piece, *kind, rules);
    data.energyLimit += kind->energy;
    if (const ShelfUpgradeConfig* shelf = ShelfLevel(piece, rules))
      data.energyLimit += shelf->energy + GiftOf(player, ScienceOfShelf(*kind), rules);
    if (kind->type_1 != kTrunk) continue;
    if (const TrunkUpgradeConfig* trunk = LevelOf(rules.trunks, piece.level)) {
      data.bagLimit += trunk->space;
      data.pileLimit += trunk->pile_space;
    }
  }
  data.bagLimit += GiftOf(player, EUnionScienceType::StoreBoxLimit, rules);
  data.pileLimit += GiftOf(player, EUnionScienceType::PileLimit, rules);
  data.energyLimit += int(float(data.energyLimit) * EffectOf(player, CityBuildingId::Energy, rules));
}

const BaseUpgradeConfig* NextLevel(const OneFurniture& piece, const Rules& rules) {
  const FurnitureConfig* kind = rules.furniture.Find(piece.furnitureId);
  return kind ? LevelRow(*kind, piece.level + 1, rules) : nullptr;
}

const ShelfUpgradeConfig* ShelfLevel(const OneFurniture& shelf, const Rules& rules) {
  const FurnitureConfig* kind = rules.furniture.Find(shelf.furnitureId);
  return kind && kind->type_1 == kShelf ? LevelOf(rules.shelves, kind->type_2, shelf.level) : nullptr;
}

const ResourceBinUpgradeConfig* BinLevel(const OneFurniture& bin, const Rules& rules) {
  const FurnitureConfig* kind = rules.furniture.Find(bin.furnitureId);
  return kind && kind->type_1 == kResourceBin ? LevelOf(rules.bins, kind->type_2, bin.level) : nullptr;
}

std::vector<int> KindsAt(const OneFurniture& shelf, int place, const Rules& rules) {
  const ShelfUpgradeConfig* level = ShelfLevel(shelf, rules);
  bool isFree = level && shelf.state != kStored && int(shelf.equipList.size()) < level->store &&
                std::ranges::find(shelf.equipList, place, &ShelfEquip::fieldId) == shelf.equipList.end();
  std::vector<int> kinds = isFree ? level->getFieldByLevel(place) : std::vector<int>();
  if (kinds.empty() || kinds[0] <= 0) return {};
  // All places of that kind of shelf take the same.
  constexpr int kSharedPlaces = 2;
  return rules.furniture.Find(shelf.furnitureId)->type_2 == kSharedPlaces ? level->field_1 : kinds;
}

bool FillFromStore(Player& player, OneFurniture& shelf, int place, const std::string& equipUid,
                   const Rules& rules) {
  std::vector<int> kinds = KindsAt(shelf, place, rules);
  BagEquip* best = nullptr;
  int bestValue = 0;
  for (BagEquip& equip : player.equips) {
    const EquipQualityConfig* piece = rules.pieces.Find(equip.equipId);
    const EquipDrawingsConfig* drawing = piece ? rules.drawings.Find(piece->equip_id) : nullptr;
    bool fits = drawing && std::ranges::find(kinds, drawing->sub_type) != kinds.end();
    if (!fits || equip.isLock || FreeCount(equip) < 1) continue;
    int value = equip.equipUid == equipUid ? std::numeric_limits<int>::max() : piece->price_gold;
    if (best && value <= bestValue) continue;
    best = &equip;
    bestValue = value;
  }
  if (!best) return false;
  shelf.equipList.push_back(
      {place, best->equipUid, best->equipId, rules.pieces.Find(best->equipId)->quality});
  ++best->onShelfCount;
  return true;
}

void TellShelf(Turn& turn, const OneFurniture& shelf, const ShelfEquip& piece, bool isOn, int from) {
  Response_Design_ShelfEquipChange change;
  change.isAuto = 1;
  change.shelfUid = shelf.furnitureUid;
  change.furnitureId = shelf.furnitureId;
  change.onOrOff = isOn;
  change.shelfEquip = piece;
  change.isFromSlotOrBox = from;
  turn.shelfNews.push_back(change);
}

void FillShelf(Turn& turn, OneFurniture& shelf) {
  for (int place = 1; place <= kShelfPlaces; ++place)
    if (FillFromStore(turn.Change(), shelf, place, "", turn.rules))
      TellShelf(turn, shelf, shelf.equipList.back(), true, kFromTheStore);
}

void ClearShelves(Player& player, BagEquip& equip) {
  for (OneFurniture& shelf : player.furniture)
    std::erase_if(shelf.equipList, [&](const ShelfEquip& shown) {
      if (equip.onShelfCount <= equip.count || shown.equipUid != equip.equipUid) return false;
      --equip.onShelfCount;
      return true;
    });
}

std::vector<const FurnitureBuffConfigData*> DecorationEffects(const Player& player, const Rules& rules) {
  std::vector<const FurnitureBuffConfigData*> effects;
  for (const OneFurniture& piece : player.furniture) {
    const FurnitureConfig* kind = piece.state == kStored ? nullptr : rules.furniture.Find(piece.furnitureId);
    if (!kind || (kind->type_1 != kDecoration && kind->type_1 != kOutdoorDecoration)) continue;
    for (int id : kind->buff_ids)
      if (const FurnitureBuffConfigData* effect = rules.decorationEffects.Find(id)) effects.push_back(effect);
  }
  return effects;
}

int NextUid(const Player& player, int group) {
  constexpr int kGroup = 10000;
  int uid = group * kGroup;
  for (const OneFurniture& piece : player.furniture)
    if (piece.furnitureUid / kGroup == group) uid = std::max(uid, piece.furnitureUid);
  return uid + 1;
}

void TellFurniture(Turn& turn, const Player& before, const Player& after) {
  using Value = Turn::Value;
  for (const OneFurniture& piece : after.furniture) {
    auto old = std::ranges::find(before.furniture, piece.furnitureUid, &OneFurniture::furnitureUid);
    // Where it stands the client knows already, and what is on it is told one by one.
    bool isSame = old != before.furniture.end() && old->furnitureId == piece.furnitureId &&
                  old->level == piece.level && old->state == piece.state &&
                  old->stateEndTime == piece.stateEndTime;
    bool isShelfNews =
        std::ranges::count(turn.shelfNews, piece.furnitureUid, &Response_Design_ShelfEquipChange::shelfUid);
    Value value = !isSame || turn.shown.count(piece.furnitureUid) ? Value::kNew
                  : isShelfNews || !AreAlike(*old, piece)         ? Value::kSaid
                                                                  : Value::kSame;
    bool isTold = turn.Tell(piece.furnitureUid, value, [&] {
      Response_Design_FurnitureChange change;
      change.furniture = Dated(piece, turn.now);
      // The client has to have the shelf before things fly there.
      for (Response_Design_ShelfEquipChange& news : turn.shelfNews)
        if (value == Value::kNew && news.shelfUid == piece.furnitureUid) {
          std::erase_if(change.furniture.equipList,
                        [&](const ShelfEquip& shown) { return shown.fieldId == news.shelfEquip.fieldId; });
          turn.PushAfter(std::move(news));
        }
      return change;
    });
    if (!isTold && value == Value::kSaid) TellShelf(turn, *old, piece);
  }
}

}  // namespace server
