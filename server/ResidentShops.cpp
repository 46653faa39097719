// What a visitor finds at a resident's: a shop as large as his level allows, full of what he trades in.
#include "server/Chance.h"
#include "server/People.h"
#include "server/Shop.h"
#include "server/Turn.h"

namespace server {
namespace {

constexpr int kCommon = 1;

// Fills the shop of one resident. The constructor chooses the wares, and Furnish then sets up
// pieces in `owner_` one by one. Every choice draws from `fate_`, which is seeded with the
// resident's id, so with the same rules and level the same shop comes out at each visit.
class Furnisher {
 public:
  Furnisher(const Resident& resident, const Rules& rules, Player& owner, int level)
      : rules_(rules), owner_(owner), level_(level), fate_(Fate({resident.id})) {
    // A class has new pieces on every third or fourth tier. At first there may be none that he likes best.
    constexpr int kTiers = 4;
    int tier = rules.TierAt(level);
    // The newest four tiers: at tier 6 these are 3 to 6.
    auto sells = [&](const EquipDrawingsConfig& one) {
      return one.level <= tier && one.level > tier - kTiers;
    };
    wares_ = rules.drawings.Where([&](const EquipDrawingsConfig& one) {
      return sells(one) && std::ranges::count(resident.trade, one.sub_type);
    });
    if (wares_.empty()) wares_ = rules.drawings.Where(sells);
  }

  // The middle stays free: what he has stands along both walls.
  void Furnish() {
    // Counters and carpets remain from the furniture of a new shop. At least one of them must be
    // there, as `front()` is used below.
    std::erase_if(owner_.furniture, [&](const OneFurniture& piece) {
      int group = rules_.furniture.Find(piece.furnitureId)->type_1;
      return group != kCounter && group != kCarpet;
    });
    owner_.equips.clear();
    Grow(owner_.furniture.front());
    const ExtensionConfig& size = *rules_.shopSizes.Find(owner_.shop.shopLevel);
    constexpr int kStep = 3;
    // One piece on every third cell of the wall at `cell_maxy`: from 0 to 10 these are 0, 3, 6 and
    // 9.
    for (int x = size.cell_minx; x < size.cell_maxx; x += kStep) Put(x, size.cell_maxy, 0);
    // Starts one step away from the corner, which belongs to the other wall: from 10 down to 0
    // these are 7, 4 and 1.
    for (int y = size.cell_maxy - kStep; y >= size.cell_miny; y -= kStep) Put(size.cell_maxx, y, 1);
  }

 private:
  // Shelves and decorations take turns.
  void Put(int x, int y, int rotate) {
    // Two shelves, then a decoration. A place that stays empty counts as well.
    int group = ++put_ % 3 ? kShelf : kDecoration;
    // Made anew for each piece, so that it knows those placed before.
    FloorPlan plan(owner_, rules_);
    const FurnitureConfig* kind = AnyOf(rules_.furniture.Where([&](const FurnitureConfig& one) {
      return one.type_1 == group && one.is_show && one.unlock_lv <= level_ &&
             one.cost_type == FurnitureConfig::kGold && HasRoomFor(owner_, one, rules_) &&
             plan.Fits(one, x, y, rotate) && (group != kShelf || Shows(one));
    }),
                                        fate_);
    // Nothing suits this place, so it stays free.
    if (!kind) return;
    OneFurniture piece;
    piece.furnitureUid = NextUid(owner_, group);
    piece.furnitureId = kind->id;
    piece.level = 1;
    piece.x = x;
    piece.y = y;
    piece.rotate = rotate;
    // Must come before Fill, which asks by the piece's id and level what each place can hold.
    Grow(piece);
    if (group == kShelf) Fill(piece);
    owner_.furniture.push_back(piece);
  }

  // Raises the piece step by step until there is no next level or the resident's own is too low
  // for it. Where a step names no `furniture_id`, the piece keeps the one it has.
  void Grow(OneFurniture& piece) const {
    while (const BaseUpgradeConfig* next = NextLevel(piece, rules_)) {
      if (next->shopkeeper_level > level_) return;
      piece.level = next->level;
      if (next->furniture_id) piece.furnitureId = next->furniture_id;
    }
  }

  std::vector<const EquipDrawingsConfig*> WaresFor(const OneFurniture& shelf, int place) const {
    std::vector<int> kinds = KindsAt(shelf, place, rules_);
    std::vector<const EquipDrawingsConfig*> fitting = wares_;
    std::erase_if(fitting, [&](auto* ware) { return !std::ranges::count(kinds, ware->sub_type); });
    return fitting;
  }
  // Asks for the first place of a new shelf, so that no shelf is chosen on which his wares could
  // not lie there.
  bool Shows(const FurnitureConfig& shelf) const {
    return !WaresFor({.furnitureId = shelf.id, .level = 1}, 1).empty();
  }
  // A place without a fitting ware, or whose ware has no common piece, is left out; the others
  // keep their numbers.
  void Fill(OneFurniture& shelf) {
    for (int place = 1; place <= kShelfPlaces; ++place) {
      const EquipDrawingsConfig* drawing = AnyOf(WaresFor(shelf, place), fate_);
      if (!drawing) continue;
      const EquipQualityConfig* piece = rules_.pieces.First([&](const EquipQualityConfig& one) {
        return one.equip_id == drawing->id && one.quality == kCommon;
      });
      if (piece) shelf.equipList.push_back({place, "", piece->id, piece->quality});
    }
  }

  const Rules& rules_;
  Player& owner_;
  const int level_;
  std::minstd_rand fate_;
  std::vector<const EquipDrawingsConfig*> wares_;
  int put_ = 0;
};

}  // namespace

// The size of the shop must be settled before the floor is laid and the walls are furnished, as
// both work on the same `owner`.
Player ShopOf(const Resident& resident, const Turn& turn) {
  const Rules& rules = turn.rules;
  Player owner;
  FurnishShop(owner, turn.now, rules);
  int level = LevelOf(resident, turn);
  // Takes the largest size that his level allows, whatever the order of the rows.
  for (const ExtensionConfig* size : rules.shopSizes.All())
    if (size->shopkeeper_level <= level)
      owner.shop.shopLevel = std::max(owner.shop.shopLevel, size->sequence);
  LayFloorAndWalls(owner, rules);
  Furnisher(resident, rules, owner, level).Furnish();
  owner.userId = ToText(resident.id);
  owner.data = PublicData(resident, turn);
  return owner;
}

}  // namespace server
