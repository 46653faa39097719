// Which pieces there are in the shop, for windows and for the people who walk there.
#include "client/config/FurnitureUpgradeConfig.h"
#include "client/config/Pick.h"
#include "client/core/NextOf.h"
#include "client/stores/ShopDataProxy.h"

namespace game {
namespace {

using Items = IndoorData::Items;

constexpr int kNoPiece = -1;

// A null list, as GetEntitys gives before the first answer, yields no uids. The order of the list
// is kept, which decides what FirstUid returns.
template <class Fits>
std::vector<int> UidsWhere(const Items* list, Fits fits) {
  std::vector<int> uids;
  if (!list) return uids;
  for (auto& item : *list)
    if (fits(*item)) uids.push_back(item->uid);
  return uids;
}

std::vector<int> Placed(const Items* list) {
  return UidsWhere(list, [](const ShopDesignItem& item) { return !item.IsStored(); });
}

int AnyUid(const std::vector<int>& uids) {
  return uids.empty() ? kNoPiece : ListExstensions::GetRandomElement(uids);
}
int FirstUid(const std::vector<int>& uids) { return uids.empty() ? kNoPiece : uids[0]; }

// The list is taken by value, so the excluded uids are erased from a copy before the draw and
// cannot use up the count.
std::vector<int> SomeOf(std::vector<int> uids, int count, const std::vector<int>& excluded) {
  std::erase_if(uids, [&](int uid) { return std::ranges::count(excluded, uid) > 0; });
  return ListExstensions::GetRandomElements(uids, count);
}

// A shelf is named once however many of its pieces fit, and a stored one is searched as well.
template <class Fits>
std::vector<int> ShelvesWith(const Items* shelves, Fits fits) {
  return UidsWhere(shelves,
                   [&](const ShopDesignItem& shelf) { return std::ranges::any_of(shelf.equipList, fits); });
}

}  // namespace

const ShelfUpgradeConfig* LevelOf(const ShopDesignItem& shelf) {
  return shelf.config ? ShelfUpgradeConfigManager::inst()->getConfigByType(shelf.config->type_2, shelf.level)
                      : nullptr;
}

IndoorData::Item ShopDataProxy::GetFuriture(int uid) const {
  return shopData ? shopData->GetFuriture(uid) : nullptr;
}

// Init makes an empty shopData before anything is known, so hasIndoorData is asked too. Null means
// not known, while an empty list means that there are none.
const Items* ShopDataProxy::GetEntitys(kTileGroupType type) const {
  return shopData && hasIndoorData ? shopData->GetEntitys(type) : nullptr;
}

Items ShopDataProxy::GetEntitys(int kind) const {
  const Items* known = GetEntitys(kTileGroupType(kind));
  return known ? *known : Items();
}

IndoorData::Item ShopDataProxy::GetCounter() const {
  return shopData && hasIndoorData ? shopData->counter : nullptr;
}

bool ShopDataProxy::CheckStorableType(kTileGroupType type) const { return IsWorking(type); }

int ShopDataProxy::GetFuritureCount(int furnitureId) const {
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(furnitureId);
  if (!row) return 0;
  // The row's group type narrows the search to one list. AreOneKind then compares the configs, and
  // an item without one is not counted.
  return int(UidsWhere(GetEntitys(kTileGroupType(row->type_1)), [&](const ShopDesignItem& item) {
               return item.config && AreOneKind(*item.config, *row);
             }).size());
}

int ShopDataProxy::GetResourceBinCount(int resItemId) const {
  return int(UidsWhere(GetEntitys(kTileGroupType::ResourceBin), [&](const ShopDesignItem& item) {
               return item.resItemId() == resItemId;
             }).size());
}

int ShopDataProxy::GetCurrentUpgradefurniture() const {
  if (shopData)
    for (auto& [uid, item] : shopData->allIndoorEntity)
      if (item->state == kItemState::Upgrading || item->state == kItemState::Upgraded) return uid;
  return 0;
}

IndoorData::Item ShopDataProxy::getNearFurniture(int uid, kTileGroupType type, bool isLeft) const {
  auto uids = Placed(GetEntitys(type));
  if (uids.empty()) return nullptr;
  // The step runs over the standing pieces in list order and wraps around: from 12 in 4, 9, 12, a
  // step of 1 leads to 4.
  return GetFuriture(NextOf(uids, uid, isLeft ? -1 : 1));
}

// ---- Where people may go

int ShopDataProxy::GetOneShelfUid() const { return AnyUid(Placed(GetEntitys(kTileGroupType::Shelf))); }
int ShopDataProxy::GetOneDecorUid() const { return AnyUid(Placed(GetEntitys(kTileGroupType::Furniture))); }

int ShopDataProxy::GetOneFuritureUid() const {
  int decor = GetOneDecorUid(), shelf = GetOneShelfUid();
  // If one kind is missing, max picks the other, as max(-1, 57) is 57, and -1 remains when both
  // are. This needs real uids to be above -1.
  if (decor == kNoPiece || shelf == kNoPiece) return std::max(decor, shelf);
  return RandomBelow(2) ? decor : shelf;
}

int ShopDataProxy::GetOneEmptyShelfUid() const {
  return AnyUid(UidsWhere(GetEntitys(kTileGroupType::Shelf),
                          [](auto& shelf) { return !shelf.IsStored() && shelf.equipList.empty(); }));
}

int ShopDataProxy::GetOneShelfUid(const std::string& equipUid) const {
  return FirstUid(GetShelfUidsByEquipUid(equipUid));
}

std::vector<int> ShopDataProxy::GetShelfUidsByEquipUid(const std::string& equipUid) const {
  return ShelvesWith(GetEntitys(kTileGroupType::Shelf),
                     [&](auto& equip) { return equip.equipUid == equipUid; });
}

std::vector<int> ShopDataProxy::GetShelfUidsByEquipId(int equipId) const {
  return ShelvesWith(GetEntitys(kTileGroupType::Shelf),
                     [&](auto& equip) { return equip.equipId == equipId; });
}

int ShopDataProxy::GetOneShelfUid(int equipSubType) const {
  return FirstUid(UidsWhere(GetEntitys(kTileGroupType::Shelf), [&](const ShopDesignItem& shelf) {
    const ShelfUpgradeConfig* row = LevelOf(shelf);
    // Goes by what the shelf's level allows and not by what already lies on it, unlike
    // HasPlaceFor. Places count from 1, a missing row ends the loop at once, and a place whose
    // list is empty or starts with 0 or less is skipped.
    for (int place = 1; row && place <= ShelfUpgradeConfig::kPlaces; ++place) {
      auto kinds = row->getFieldByLevel(place);
      if (!kinds.empty() && kinds[0] > 0 && std::ranges::count(kinds, equipSubType)) return true;
    }
    return false;
  }));
}

bool ShopDataProxy::HasPlaceFor(int equipSubType) const {
  return !UidsWhere(GetEntitys(kTileGroupType::Shelf), [&](const ShopDesignItem& shelf) {
            // A stored shelf gets a null row, which ends the loop before its first round. KindsAt
            // is also given the equipment on the shelf, so what is shown there now counts.
            const ShelfUpgradeConfig* row = shelf.IsStored() ? nullptr : LevelOf(shelf);
            for (int place = 1; row && place <= ShelfUpgradeConfig::kPlaces; ++place)
              if (std::ranges::count(KindsAt(*row, shelf.equipList, place), equipSubType)) return true;
            return false;
          }).empty();
}

std::vector<int> ShopDataProxy::GetRanShelfUids(int count, const std::vector<int>& excluded) const {
  return SomeOf(Placed(GetEntitys(kTileGroupType::Shelf)), count, excluded);
}

std::vector<int> ShopDataProxy::GetRanDecorUids(int count, const std::vector<int>& excluded) const {
  return SomeOf(Placed(GetEntitys(kTileGroupType::Furniture)), count, excluded);
}

std::vector<int> ShopDataProxy::GetRanFuritureUids(int count, int decorCount,
                                                   const std::vector<int>& excluded) const {
  std::vector<int> uids = excluded;
  auto decors = GetRanDecorUids(decorCount, excluded);
  // Shelves fill what the decorations leave open: with count 5, decorCount 3 and only 2
  // decorations standing, 3 shelves are asked for. The excluded uids come on top of the count, so
  // one of them makes up to 6 in all.
  auto shelves = GetRanShelfUids(count - int(decors.size()), excluded);
  uids.insert(uids.end(), decors.begin(), decors.end());
  uids.insert(uids.end(), shelves.begin(), shelves.end());
  return uids;
}

Vec3 ShopDataProxy::GetOneTrunkPosition(int& trunkUid) const {
  auto trunk = GetFuriture(AnyUid(Placed(GetEntitys(kTileGroupType::Trunk))));
  // With no box standing, the returned position is just a default one, so the caller has to look
  // for -1 in trunkUid.
  trunkUid = trunk ? trunk->uid : kNoPiece;
  if (!trunk) return {};
  return MapUtils::CellPosToCenterPos(MapUtils::IndoorCellposToMapCellPos({trunk->x, trunk->y, 0}));
}

int ShopDataProxy::GetPendingCount(const FurnitureConfig& kind) const {
  // An id without a config row is passed over. AreOneKind lets a purchase count for its whole
  // kind, as in GetFuritureCount.
  return int(std::ranges::count_if(pendingPurchases_, [&](int furnitureId) {
    const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(furnitureId);
    return row && AreOneKind(*row, kind);
  }));
}

float FurnitureDisplayData::costNum() const {
  // Unanswered purchases raise the number like owned pieces: with 2 owned and 1 on the way, the
  // price is asked for 3. Without them, a second quick purchase would still show the price of the
  // first. cfg must not be null here.
  int owned = Shop().GetFuritureCount(id) + Shop().GetPendingCount(*cfg);
  return float(PriceOfNext(*cfg, owned, [](int furnitureId, int number) {
    return FurnitureBuyCostConfigManager::inst()->GetConfig(furnitureId, number);
  }));
}

}  // namespace game
