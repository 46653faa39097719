// How the people of the town live: a shop as large and as full as their level allows.
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/FloorPlan.h"
#include "server/People.h"
#include "server/Shop.h"
#include "server/Turn.h"

namespace server {
namespace {

using Fated = std::minstd_rand;

// Cells of the pavement that the street's own lamps hide.
const std::set<std::pair<int, int>> kBehindLamps{{3, 7}, {4, 8}, {3, 16}};

// Chooses and places the furniture of one home, with every choice drawn from the one `fate`. The
// size is looked up once and dereferenced, so shopLevel must be final and have its row before this
// is made.
class Furnisher {
 public:
  Furnisher(Player& home, int level, Fated& fate, const Rules& rules)
      : home_(home),
        level_(level),
        fate_(fate),
        rules_(rules),
        size_(*rules.shopSizes.Find(home.shop.shopLevel)) {}

  // 0 when the level allows no kind of that group; the caller then keeps what is laid already.
  int AnyStyle(int group) {
    const FurnitureConfig* style = AnyOf(KindsOf(group), fate_);
    return style ? style->id : 0;
  }

  // What he works with stands in rows, from the back of the shop on; all else where there is room.
  void Put(int group, int count, bool isInRows) {
    // The kinds are looked up once, but one is drawn anew for each piece, so a group can be mixed.
    std::vector<const FurnitureConfig*> kinds = KindsOf(group);
    for (int i = 0; i < count && !kinds.empty(); ++i) {
      const FurnitureConfig& kind = *AnyOf(kinds, fate_);
      // Counts what the home already has of that kind. A kind that is sold out uses up its turn,
      // so fewer than `count` may be placed.
      auto alike = std::ranges::count(home_.furniture, kind.id, &OneFurniture::furnitureId);
      if (!IsSoldOut(kind, alike)) isInRows ? PutInRow(kind) : PutAnywhere(kind);
    }
  }

 private:
  std::vector<const FurnitureConfig*> KindsOf(int group) const {
    return rules_.furniture.Where([&](const FurnitureConfig& kind) {
      return kind.type_1 == group && kind.is_show && kind.unlock_lv <= level_;
    });
  }

  void PutInRow(const FurnitureConfig& kind) {
    constexpr int kAisle = 3, kFree = 2;  // cells between two rows, and at the door
    // Made anew for each piece, when those before it are already in the home.
    FloorPlan plan(home_, rules_);
    // With cell_miny 0 and cell_maxy 10 the rows are at 9, 6 and 3. Each is tried from the highest
    // x down, and the first fit is taken; without one the piece is left out.
    for (int y = size_.cell_maxy - 1; y > size_.cell_miny; y -= kAisle)
      for (int x = size_.cell_maxx; x >= size_.cell_minx + kFree; --x)
        if (plan.Fits(kind, x, y, 0)) return Place(kind, x, y);
  }

  void PutAnywhere(const FurnitureConfig& kind) {
    // After so many misses the piece is left out, so a full shop cannot hold up the loop.
    constexpr int kTries = 12;
    bool isOutside = kind.type_1 == kOutdoorDecoration, hangs = kind.type_1 == kWallDecoration;
    FloorPlan plan(home_, rules_);
    for (int i = 0; i < kTries; ++i) {
      // x and y are drawn in separate statements, which fixes their order. One draw more or less
      // here would change all that follow from the same fate.
      int x =
          isOutside ? Random(0, kOutsideColumns - 1, fate_) : Random(size_.cell_minx, size_.cell_maxx, fate_);
      int y =
          isOutside ? Random(0, kOutsideRows - 1, fate_) : Random(size_.cell_miny, size_.cell_maxy, fate_);
      int rotate = hangs ? Random(0, 1, fate_) : 0;
      // A hanging piece must touch a wall: turned, its x is set to cell_maxx, otherwise its y to
      // cell_maxy. The other coordinate stays as drawn.
      if (hangs) (rotate ? x : y) = rotate ? size_.cell_maxx : size_.cell_maxy;
      // Both the first and the last cell of its height are looked at: a piece of height 2 at (3,
      // 6) reaches 7 and moves to 4. Fits then judges the new spot.
      if (isOutside && (kBehindLamps.count({x, y}) || kBehindLamps.count({x, y + kind.height - 1}))) y -= 2;
      if (plan.Fits(kind, x, y, rotate)) return Place(kind, x, y, rotate);
    }
  }

  void Place(const FurnitureConfig& kind, int x, int y, int rotate = 0) {
    OneFurniture& piece = AddFurniture(home_, kind.id, rules_);
    piece.state = kIdle;
    piece.x = x;
    piece.y = y;
    piece.rotate = rotate;
  }

  Player& home_;
  const int level_;
  Fated& fate_;
  const Rules& rules_;
  const ExtensionConfig& size_;
};

// Each piece as fine as its owner's level allows, where it has the room.
void Refine(Player& home, const Rules& rules) {
  // Climbs one level at a time and stops at the first that is beyond the owner or does not fit.
  for (OneFurniture& piece : home.furniture)
    while (const BaseUpgradeConfig* next = NextLevel(piece, rules)) {
      const FurnitureConfig* kind = rules.furniture.Find(next->furniture_id);
      if (!kind || next->shopkeeper_level > home.data.level) break;
      // Room matters only when the level brings another form. The plan is told the piece's own
      // uid, since the old form still stands on that spot.
      if (next->furniture_id != piece.furnitureId &&
          !FloorPlan(home, rules, piece.furnitureUid).Fits(*kind, piece.x, piece.y, piece.rotate))
        break;
      piece.furnitureId = next->furniture_id;
      piece.level = next->level;
    }
}

// What he deals in.
void FillShelves(const Resident& resident, Player& home, int now, const Rules& rules) {
  constexpr int kPieces = 12;
  // Only drawings up to this tier and of a type he trades in are stocked, twelve pieces each. The
  // stock has to be there before the shelves are filled from it.
  int tier = rules.TierAt(home.data.level);
  for (const EquipDrawingsConfig* drawing : rules.drawings.All())
    if (drawing->level <= tier && std::ranges::count(resident.trade, drawing->sub_type))
      if (const EquipQualityConfig* piece = rules.PieceOf(drawing->id, 1))
        GiveEquip(home, piece->id, kPieces, now, rules);
  for (OneFurniture& shelf : home.furniture)
    for (int place = 1; place <= ShelfUpgradeConfig::kPlaces; ++place)
      FillFromStore(home, shelf, place, "", rules);
}

}  // namespace

Player HomeOf(const Resident& resident, const Turn& turn) {
  const Rules& rules = turn.rules;
  Player home;
  home.userId = ToText(resident.id);
  FurnishShop(home, turn.now, rules);
  home.data = PublicData(resident, turn);
  // The largest size that his level has reached: if sizes 1, 2 and 3 need levels 1, 10 and 20,
  // level 15 gives size 2. Settled before floor, walls and furniture, which follow.
  for (const ExtensionConfig* size : rules.shopSizes.All())
    if (size->shopkeeper_level <= home.data.level)
      home.shop.shopLevel = std::max(home.shop.shopLevel, size->sequence);
  LayFloorAndWalls(home, rules);
  MakeRoomForCounter(home, rules);

  // Seeded with the resident's id alone, so he gets the same home at each visit while his level
  // and the rules stay the same.
  auto fate = Fate({resident.id});
  Furnisher furnisher(home, home.data.level, fate, rules);
  if (int floor = furnisher.AnyStyle(kFloor))
    for (OneFloor& tile : home.floor.floorList) tile.furnitureId = floor;
  if (int paper = furnisher.AnyStyle(kWallPaper))
    for (OneWall& panel : home.walls.wallList) panel.furnitureId = paper;
  // Size 4 asks for 5 shelves, 1 trunk, 2 bins, 2 carpets, 3 wall pieces, 6 decorations and 3
  // outdoors. What stands in rows goes first, while the floor is still free; the rest takes what
  // room remains.
  int size = home.shop.shopLevel;
  furnisher.Put(kShelf, size + 1, true);
  furnisher.Put(kTrunk, size / 3, true);
  furnisher.Put(kResourceBin, size / 2, true);
  furnisher.Put(kCarpet, 1 + size / 3, false);
  furnisher.Put(kWallDecoration, 1 + size / 2, false);
  furnisher.Put(kDecoration, 2 + size, false);
  furnisher.Put(kOutdoorDecoration, 1 + size / 2, false);
  Refine(home, rules);
  FillShelves(resident, home, turn.now, rules);
  home.data = PublicData(resident, turn);  // what stands there changes nothing
  return home;
}

}  // namespace server
