#pragma once
#include "client/config/FurnitureConfig.h"
#include "client/config/FurnitureUpgradeConfig.h"
#include "client/messages/DesignRecords.h"

// What client and server reckon alike when the shop is furnished.
namespace game {

// What a thing of the shop is, in tables, messages and on the map.
enum class kTileGroupType {
  None,
  Wall,
  Floor,
  Carpet,
  WallFurniture,  // hangs on a wall
  Furniture,      // decorations
  Counter,
  Shelf,
  Trunk,  // storage boxes
  ResourceBin,
  OutdoorFurniture,
  PetHouse
};

// What the player works with. It changes its looks with its level.
constexpr bool IsWorking(kTileGroupType type) {
  return type >= kTileGroupType::Counter && type <= kTileGroupType::ResourceBin;
}
// Whether the size of the shop limits how many may stand there.
constexpr bool CountsInShop(kTileGroupType type) {
  return IsWorking(type) && type != kTileGroupType::Counter;
}

// Whether two pieces count as the same thing: of working furniture all looks of a kind do.
inline bool AreOneKind(const FurnitureConfig& one, const FurnitureConfig& other) {
  return one.id == other.id ||
         (IsWorking(kTileGroupType(one.type_1)) && one.type_1 == other.type_1 && one.type_2 == other.type_2);
}

// Whether nobody can have more of it than that.
inline bool IsSoldOut(const FurnitureConfig& kind, int owned) {
  return kind.placement_num >= 0 && owned >= kind.placement_num;
}

// What one more costs who has so many. Only working furniture grows dearer; `priceOf` finds the row of the nth piece.
template <class PriceOf>
int PriceOfNext(const FurnitureConfig& kind, int owned, const PriceOf& priceOf) {
  const FurnitureBuyCostConfig* next =
      owned && IsWorking(kTileGroupType(kind.type_1)) ? priceOf(kind.id, owned + 1) : nullptr;
  return next ? next->cost_num : kind.cost_num;
}

// Some pieces are only for VIPs, from a level of their card on.
inline bool IsCardGoodFor(const FurnitureConfig& kind, bool isVip, int vipLevel) {
  return kind.cost_type != kind.kVip || (isVip && vipLevel >= kind.cost_num);
}

// The pet's house that is sold next: the first one that he lacks; null when he has all.
template <class Owns>
const FurnitureConfig* NextPetHouse(const std::vector<const FurnitureConfig*>& rows, const Owns& owns) {
  const FurnitureConfig* next = nullptr;
  for (const FurnitureConfig* row : rows)
    if (kTileGroupType(row->type_1) == kTileGroupType::PetHouse && !owns(row->id) &&
        (!next || row->type_2 < next->type_2))
      next = row;
  return next;
}

// The kind of shelf whose places all take the same.
constexpr int kCommonShelf = 2;
// The kinds of equipment that can be put there; none when the place is taken or not open yet, or the shelf is full.
inline std::vector<int> KindsAt(const ShelfUpgradeConfig& level, const std::vector<ShelfEquip>& shown,
                                int place) {
  if (int(shown.size()) >= level.store || std::ranges::count(shown, place, &ShelfEquip::fieldId)) return {};
  std::vector<int> kinds = level.getFieldByLevel(place);
  if (kinds.empty() || kinds[0] <= 0) return {};
  return level.type == kCommonShelf ? level.field_1 : kinds;
}

}  // namespace game
