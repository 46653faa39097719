/*
 * Keeps the player's bag as two maps, items by id and stacks of equipment by uid, and answers
 * questions by walking them. Init puts in an entry for each row of the item table, so it has to
 * run before counts arrive; stacks are made as they are first told of. Both the server's numbers
 * and local uses end in updateItemNum and updateEquipNum, which change the maps and tell
 * listeners. UseItem and UseEquip take things away at once and mark them, SetServerCount and
 * SetServerStack may then put the server's number aside, and ServerKnowsUses brings in what was
 * put aside.
 */
#include "client/stores/ItemBagProxy.h"

#include <limits>

#include "client/config/GameFacts.h"
#include "client/config/GlobalBuffType.h"
#include "client/config/MakingRules.h"
#include "client/config/SellPrice.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/FurnitureBuffMgr.h"
#include "client/stores/PrizesToCome.h"
#include "client/stores/UserDataProxy.h"
#include "engine/reflect/Enumerators.h"

namespace game {
namespace {

using BagEvents = GameEventType::BagEvent;

constexpr int kActivityCoin = 10009;  // counted by the scripts
constexpr int kHasItemTrigger = 9;    // of the guides that open by themselves

ItemType TypeOf(const Item& item) { return ItemType(item.row->type); }
// Needs a stack with its row. Those in the bag have one, since they come from Sample, which makes
// nothing for an unknown equipid.
const EquipDrawingsConfig& DrawingOf(const EquipItem& stack) {
  return *stack.equipConfig->equipDrawingsConfig;
}

// Counts pieces, not stacks: stacks of 3 and 4 give 7.
int Pieces(const ItemBagProxy::Equips& stacks) {
  int pieces = 0;
  for (auto& stack : stacks) pieces += stack->count;
  return pieces;
}

// What stands first has the smallest.
std::array<int, 3> PlaceOf(const EquipItem& stack, SortType order) {
  // The three numbers are compared from left to right, and a minus puts the largest first. By
  // level, a stack of level 5 gives -5 and comes before one of level 3 with -3; at the same level
  // the smaller sub_type decides, then the higher price. Places left out are 0 and decide nothing.
  int kind = DrawingOf(stack).sub_type;
  switch (order) {
    case SortType::Number:
      return {-stack.count, kind, -stack.sellPrice()};
    case SortType::Price:
      return {-stack.sellPrice(), kind};
    case SortType::Level:
      return {-DrawingOf(stack).level, kind, -stack.sellPrice()};
    case SortType::Quality:
      return {-stack.quality, kind, -stack.sellPrice()};
    case SortType::Time:
      // The latest getTime comes first. There is no second key, so equal times count as alike.
      return {-stack.getTime};
    case SortType::SubType:
      return {kind, -stack.sellPrice()};
    // Not an order: all stacks get the same place, and a stable sort leaves the list as it was.
    case SortType::Num:
      break;
  }
  return {};
}

}  // namespace

// The row must not be null. The drawing and the quality are copied from it, so that searches by
// them need not go through the tables; lock and shelf count keep their defaults until
// updateEquipNum sets them.
EquipItem::EquipItem(const std::string& uid, int equip, int number, int time, const EquipConfig* row)
    : itemUid(uid),
      equipid(equip),
      ID(row->equipDrawingId),
      count(number),
      getTime(time),
      equipConfig(row),
      quality(row->equipQualityConfig->quality) {}

// Worked out anew at each call from the row and the present bonuses, so the same stack may give
// another price later. A stack without its row looks it up by equipid, and the price is 0 when
// there is none.
int EquipItem::sellPrice() const {
  FurnitureBuffMgr* decorations = FurnitureBuffMgr::inst();
  const EquipConfig* row =
      equipConfig ? equipConfig : EquipConfigManager::inst()->GetEquipInfoConfig(equipid);
  if (!row) return 0;
  const EquipDrawingsConfig& drawing = *row->equipDrawingsConfig;
  SellBonuses bonuses;
  if (auto record = EquipDataProxy::inst()->GetEquipData(ID)) bonuses.drawing = record->sellAddition;
  bonuses.subType = decorations->GetBuffValByType(FurnitureBuffType::sell_subTypePriceUp, drawing.sub_type);
  bonuses.allTypes = decorations->GetBuffValByType(FurnitureBuffType::sell_allPriceUp, 0);
  bonuses.buff = priceFacts.globalBuff(int(GlobalBuffType::sell_priceUp));
  // -1: nobody knows.
  if (bonuses.drawing) bonuses.luxury = float(std::max(0, HotfixBridge::inst()->GetLuxuryBuff(drawing.type)));
  return SellPrice(row->equipQualityConfig->price_gold, bonuses);
}

float EquipItem::GetEquipFightingSum(const HeroTalentDataBase* talentCfg) const {
  return equipConfig ? equipConfig->GetFightingSum(talentCfg) : 0;
}

void ItemBagProxy::Init() {
  Clear();
  // Boxes begin at -1 and all else at 0, which lets GetItemsByTypes tell a box never heard of from
  // one that is used up.
  for (const itemConfig* row : ItemconfigManager::inst()->GetAllConfig())
    resItems[row->id] = std::make_shared<Item>(Item{row->id, row->type == int(ItemType::Box) ? -1 : 0, row});
}

// What was put aside for the server goes too; otherwise a later ServerKnowsUses could bring old
// counts into the new bag.
void ItemBagProxy::Clear() {
  resItems.clear();
  equipItems.clear();
  usedItems_.Clear();
  usedEquips_.Clear();
}

// ---- Items

void ItemBagProxy::updateItemNum(int itemId, int64_t count) {
  auto item = GetItem(itemId);
  if (!item) return LogError("玩家数据未初始化！！");
  // An unchanged count ends here, so that listeners hear only of new numbers.
  if (item->count == count) return;
  // Must come before the new count is stored, as it looks for the step from exactly 0 to more.
  // From 2 to 5 tells nothing, nor does a box that goes from -1 to 1.
  if (count > 0 && item->count == 0) Tell("CheckGuideTrigger", kHasItemTrigger, itemId);
  // A count below 0 becomes 0, so a box that has once been set does not go back to -1.
  item->count = std::max<int64_t>(0, count);
  if (TypeOf(*item) == ItemType::Material)
    Trigger(GameEventType::FurnitureDisplayEvent::ResBoxDisPlay_ReShow);
  if (TypeOf(*item) == ItemType::Box || TypeOf(*item) == ItemType::Key) onBoxOrKey.Fire(*item);
}

std::shared_ptr<Item> ItemBagProxy::GetItem(int itemId) const {
  auto found = resItems.find(itemId);
  return found == resItems.end() ? nullptr : found->second;
}

// The activity coin is asked of the scripts, not of resItems. An unknown id gives 0, but a box not
// yet heard of gives -1.
int64_t ItemBagProxy::resItemCount(int resId) const {
  if (resId == kActivityCoin) return HotfixBridge::inst()->GetActivity_WorkerGameCoinCount();
  auto item = GetItem(resId);
  return item ? item->count : 0;
}

// An id without an entry fails even when 0 are asked for.
bool ItemBagProxy::CheckRes(int id, int count) const {
  auto item = GetItem(id);
  return item && item->count >= count;
}

// In the order of ids, since the map is sorted by them, and whatever the counts are. The items are
// shared with the bag, so a later change shows in the list.
ItemBagProxy::Items ItemBagProxy::Those(ItemType type) const {
  Items items;
  for (auto& [id, item] : resItems)
    if (TypeOf(*item) == type) items.push_back(item);
  return items;
}

// The error means that the table has no such row, not that the player has none of it: items with a
// count of 0 are in the list.
ItemBagProxy::Items ItemBagProxy::GetItemsByType(ItemType type) const {
  Items items = Those(type);
  if (items.empty()) LogError("未找到该类型的items :", EnumeratorName(type), "    itemType : ", int(type));
  return items;
}

std::shared_ptr<Item> ItemBagProxy::GetItemsByType(ItemType type, int effectType) const {
  for (auto& item : GetItemsByType(type))
    if (item->row->effect == effectType) return item;
  return nullptr;
}

ItemBagProxy::Items ItemBagProxy::GetItemsByTypes(const std::vector<ItemType>& types, bool needAll) {
  Items items;
  for (ItemType type : types) {
    // The coin gets a fresh Item with the count of this moment, which does not follow later
    // changes. Without coins it is left out, even with `needAll`.
    if (type == ItemType::Activity_WorkerGameCoin) {
      int64_t coins = resItemCount(kActivityCoin);
      if (auto row = ItemconfigManager::inst()->GetConfig(kActivityCoin); row && coins > 0)
        items.push_back(std::make_shared<Item>(Item{kActivityCoin, coins, row}));
      continue;
    }
    for (auto& item : Those(type)) {
      // A box is listed from its first arrival on, or as soon as there is a key for it.
      bool isBox = type == ItemType::Box;
      // The key's id is the box's id plus tboxAndKeyOffset. Setting the box to 0 goes through
      // updateItemNum, so onBoxOrKey fires from within this question, which is also why the method
      // is not const.
      if (isBox && item->count < 0 && resItemCount(item->ID + StaticConstants::tboxAndKeyOffset) > 0)
        updateItemNum(item->ID, 0);
      // For a box `needAll` makes no difference: 0 is listed and -1 is not. Other things with a
      // count of 0 need `needAll`.
      if (isBox ? item->count >= 0 : needAll || item->count > 0) items.push_back(item);
    }
  }
  // Hero cards get 0 to come ahead of the other types, which follow by their number and not in the
  // order of `types`. The sort is stable, so things of one type stay in the order of their ids.
  auto place = [](const std::shared_ptr<Item>& item) {
    return TypeOf(*item) == ItemType::HeroCard ? 0 : item->row->type;
  };
  std::ranges::stable_sort(items, {}, place);
  return items;
}

std::string ItemBagProxy::GetItemTypeStr(ItemType type) const {
  static const std::map<ItemType, const char*> kNames{{ItemType::Blueprint, "装备图纸解锁"},
                                                      {ItemType::Material, "制作基本材料"},
                                                      {ItemType::TaskMaterial, "装备制作零件"},
                                                      {ItemType::Box, "探索宝箱"},
                                                      {ItemType::Key, "宝箱开启道具"},
                                                      {ItemType::Craftsman, "工人"},
                                                      {ItemType::EquipmentDrawing, "装备图纸"},
                                                      {ItemType::Turntable, "转盘开启道具"},
                                                      {ItemType::HeroExp, "英雄经验卡"},
                                                      {ItemType::HeroTransfer, "英雄转职进阶道具"},
                                                      {ItemType::ExploreTimeItem, "探索加速道具"},
                                                      {ItemType::ExploreAddYieldItem, "探索战利品道具"},
                                                      {ItemType::ExploreAttBonus, "探索强化战力道具"},
                                                      {ItemType::RecoverHeroItem, "英雄恢复道具"},
                                                      {ItemType::ExploreExpBonusItem, "探索强化经验道具"},
                                                      {ItemType::RepairEquipmentItem, "修复损坏装备道具"},
                                                      {ItemType::UnionCoin_self, "联盟道具"},
                                                      {ItemType::UnionCoin_union, "联盟道具"},
                                                      {ItemType::UnionRenown, "联盟道具"},
                                                      {ItemType::Furniture, "获得家具道具"},
                                                      {ItemType::ShopkeeperDress, "获得店主装饰道具"},
                                                      {ItemType::HeroCard, "获得指定英雄道具"}};
  // A type without a name gives an empty text. The map keeps the untranslated words, and LocalText
  // is asked at each call.
  auto found = kNames.find(type);
  return found == kNames.end() ? "" : LocalText(found->second);
}

// ---- Equipment

std::shared_ptr<EquipItem> ItemBagProxy::Sample(int equipid) {
  const EquipConfig* row = EquipConfigManager::inst()->GetEquipInfoConfig(equipid);
  return row ? std::make_shared<EquipItem>("", equipid, 0, 0, row) : nullptr;
}

void ItemBagProxy::updateEquipNum(const std::string& uid, int equipid, int count, int getTime, bool isLock,
                                  int onShelfCount) {
  auto stack = GetEquipItem(uid);
  // A known stack that falls to 0 leaves the map without an event from here. Whoever still holds
  // its pointer keeps the stack with its old numbers.
  if (stack && count == 0) {
    equipItems.erase(uid);
    return;
  }
  bool isNew = !stack;
  if (isNew) {
    stack = Sample(equipid);
    // Nothing is stored for a stack that is both unknown and empty, such as one whose removal is
    // told twice, nor for an equipid without a row.
    if (count <= 0 || !stack) return;
    stack->itemUid = uid;
    equipItems[uid] = stack;
  }
  // A known stack is changed in place, so lists handed out earlier see the new numbers. Its
  // equipid stays as it was.
  stack->count = count;
  stack->getTime = getTime;
  stack->isLock = isLock;
  stack->onShelfCount = onShelfCount;
  // Fired last, so that a listener already finds the stack in the bag with its count, lock and
  // shelf count.
  if (isNew) onNewStack.Fire(equipid);
}

// ---- What the server does not know yet

void ItemBagProxy::UseItem(int itemId, int count) {
  // With 10 in the bag and 4 used, the bag shows 6 at once. The mark lets SetServerCount put aside
  // a server count that may still be 10, which would otherwise bring the used ones back.
  usedItems_.Use(itemId);
  if (auto item = GetItem(itemId)) updateItemNum(itemId, item->count - count);
}

void ItemBagProxy::UseEquip(const std::string& uid, int count) {
  auto stack = GetEquipItem(uid);
  if (!stack) return;
  usedEquips_.Use(uid);
  // Using more than there are gives 0, which removes the stack. Lock and shelf count are passed on
  // unchanged.
  updateEquipNum(uid, stack->equipid, std::max(0, stack->count - count), stack->getTime, stack->isLock,
                 stack->onShelfCount);
  Trigger(BagEvents::Bag_inventory_numChg);
}

void ItemBagProxy::SetServerCount(int itemId, int64_t count) {
  // Has to come before the update, while resItemCount still gives the old number: 12 from the
  // server with 9 in the bag makes 3. Afterwards the difference would be 0.
  PrizesToCome::Come(itemId, count - resItemCount(itemId));
  if (!usedItems_.Hold(itemId, count)) updateItemNum(itemId, count);
}

void ItemBagProxy::SetServerStack(const BagEquip& stack) {
  if (!usedEquips_.Hold(stack.equipUid, stack))
    updateEquipNum(stack.equipUid, stack.equipId, stack.count, stack.getTime, stack.isLock == 1,
                   stack.onShelfCount);
}

void ItemBagProxy::ServerKnowsUses() {
  usedItems_.Release([this](int id, int64_t count) {
    // Compared before the update, since afterwards both would be equal. If 10 went down to 6 by a
    // use and the server also says 6, there is no event; if it says 7, there is one.
    bool isNews = resItemCount(id) != count;
    updateItemNum(id, count);
    if (isNews) Trigger(BagEvents::BAG_RES_UPDATE, id);
  });
  // The total is taken before and after all the stacks, so that many changed stacks cause one
  // event at most.
  int piecesBefore = GetEquipInventory();
  usedEquips_.Release([this](const std::string&, const BagEquip& stack) { SetServerStack(stack); });
  if (GetEquipInventory() != piecesBefore) Trigger(BagEvents::Bag_inventory_numChg);
}

// ---- Stacks

std::shared_ptr<EquipItem> ItemBagProxy::GetEquipItem(const std::string& uid) const {
  auto found = equipItems.find(uid);
  return found == equipItems.end() ? nullptr : found->second;
}

// With several such stacks, the one whose uid comes first as text wins: "10" stands before "9".
std::shared_ptr<EquipItem> ItemBagProxy::GetEquipItem(int equipid) const {
  Equips found = Where([&](auto& stack) { return stack.equipid == equipid; });
  return found.empty() ? nullptr : found.front();
}

std::shared_ptr<EquipItem> ItemBagProxy::GetEquipItem(int equipdrawingid, int quality) const {
  Equips found = Where([&](auto& stack) { return stack.ID == equipdrawingid && stack.quality == quality; });
  return found.empty() ? nullptr : found.front();
}

// Walks the whole bag at each call and gives the stacks in the order of their uids. The list is a
// new one, but its stacks are those of the bag.
ItemBagProxy::Equips ItemBagProxy::Where(const std::function<bool(const EquipItem&)>& fits) const {
  Equips found;
  for (auto& [uid, stack] : equipItems)
    if (fits(*stack)) found.push_back(stack);
  return found;
}

ItemBagProxy::Equips ItemBagProxy::GetAllEquipItem() const {
  return Where([](auto&) { return true; });
}

ItemBagProxy::Equips ItemBagProxy::GetOnShelfEquipItems() const {
  return Where([](auto& stack) { return stack.onShelfCount > 0; });
}

ItemBagProxy::Equips ItemBagProxy::GetEquipItemsByType(EquipSubType type) const {
  return GetEquipItemsByType(false, {int(type)});
}

ItemBagProxy::Equips ItemBagProxy::GetEquipItemsByType(bool inbox, const std::vector<int>& types) const {
  return GetEquipItemsByTypeAndMaxLevel(inbox, types, std::numeric_limits<int>::max());
}

ItemBagProxy::Equips ItemBagProxy::GetEquipItemsByTypeAndMaxLevel(bool inbox, const std::vector<int>& types,
                                                                  int maxLevel) const {
  // Without types nothing fits. With `inbox`, a stack of 3 with all 3 on shelves is left out, and
  // with 2 on shelves it is taken.
  return Where([&](auto& stack) {
    const EquipDrawingsConfig& drawing = DrawingOf(stack);
    return std::ranges::count(types, drawing.sub_type) && drawing.level <= maxLevel &&
           (!inbox || stack.Free() > 0);
  });
}

ItemBagProxy::Equips ItemBagProxy::GetEquipItemsByHero(const std::vector<int>& sub_types,
                                                       int maxLevel) const {
  return GetEquipItemsByTypeAndMaxLevel(false, sub_types, maxLevel);
}

template <SortType order>
static int Compare(const EquipItem& a, const EquipItem& b) {
  // Works out the places of both stacks at each call, prices included, so for whole lists
  // EquipItemSort is the cheaper way.
  auto place = PlaceOf(a, order) <=> PlaceOf(b, order);
  return place < 0 ? -1 : place > 0;
}
using Stack = std::shared_ptr<EquipItem>;
int ItemBagProxy::CompareByCount(const Stack& a, const Stack& b) { return Compare<SortType::Number>(*a, *b); }
int ItemBagProxy::CompareByPrice(const Stack& a, const Stack& b) { return Compare<SortType::Price>(*a, *b); }
int ItemBagProxy::CompareByLevel(const Stack& a, const Stack& b) { return Compare<SortType::Level>(*a, *b); }
int ItemBagProxy::CompareByQuality(const Stack& a, const Stack& b) {
  return Compare<SortType::Quality>(*a, *b);
}
int ItemBagProxy::CompareByType(const Stack& a, const Stack& b) { return Compare<SortType::SubType>(*a, *b); }

void ItemBagProxy::EquipItemSort(Equips& list, SortType type) {
  // Prices take a while: each is asked once.
  std::vector<std::pair<std::array<int, 3>, std::shared_ptr<EquipItem>>> places;
  for (auto& stack : list) places.emplace_back(PlaceOf(*stack, type), stack);
  // Sorts by the place alone; comparing whole pairs would order stacks that are alike by their
  // pointers instead of leaving them as they were.
  std::ranges::stable_sort(places, {}, [](auto& one) { return one.first; });
  std::ranges::transform(places, list.begin(), [](auto& one) { return one.second; });
}

int ItemBagProxy::getEquipAllNumber(int equipdrawingid) const {
  return Pieces(Where([&](auto& stack) { return stack.ID == equipdrawingid; }));
}

int ItemBagProxy::getEquipNumber(int equipid) const {
  return Pieces(Where([&](auto& stack) { return stack.equipid == equipid; }));
}

int ItemBagProxy::getEquipNumber(int equipdrawingid, int quality) const {
  return Pieces(Where([&](auto& stack) { return stack.ID == equipdrawingid && stack.quality == quality; }));
}

int ItemBagProxy::getEquipNumber(const std::string& equipuid) const {
  auto stack = GetEquipItem(equipuid);
  return stack ? stack->count : 0;
}

int ItemBagProxy::getEquipNumberBySuperQuip(int equipid) const {
  const EquipConfig* piece = EquipConfigManager::inst()->GetEquipInfoConfig(equipid);
  if (!piece) return 0;
  // Qualities form two ranges, 1 to kBest and the same steps again above kSuper. No stack counts
  // twice as long as kSuper is at least kBest.
  constexpr int kBest = 5, kSuper = StaticConstants::SuperEquipBaseQuality;
  int quality = piece->equipQualityConfig->quality;
  Equips same = Where([&](auto& stack) { return stack.ID == piece->equipDrawingId; });
  // A piece of quality 3 counts 3 to 5 and kSuper + 3 to kSuper + 5. One of kSuper + 2 is kept as
  // it is in the second range, and finds nothing in the first as long as it lies above kBest.
  return getEquipNumberBySuperQuipRange(same, quality, 1, kBest) +
         getEquipNumberBySuperQuipRange(same, quality > kSuper ? quality : quality + kSuper, kSuper + 1,
                                        kSuper + kBest);
}

int ItemBagProxy::getEquipNumberBySuperQuipRange(const Equips& list, int quality, int minxQuality,
                                                 int maxQuality) const {
  Equips good;
  std::ranges::copy_if(list, std::back_inserter(good), [&](auto& stack) {
    // Both ends belong to the range, and the higher of the two lower bounds holds: quality 3
    // within 1 to 5 takes 3, 4 and 5, while 7 within 1 to 5 takes none.
    return stack->quality >= std::max(quality, minxQuality) && stack->quality <= maxQuality;
  });
  return Pieces(good);
}

int ItemBagProxy::GetEquipInventory() const { return Pieces(GetAllEquipItem()); }

std::vector<const HeroProfessionConfigData*> ItemBagProxy::GetCanWearHeroInfosByEquip(
    int equip_subType, int equip_lv, int& canWearFloorLv) const {
  // Set before the search, so the caller gets the level even when the list stays empty.
  canWearFloorLv = heroupgradeconfigManager::inst()->GetCanWearFloorLvByEquipLv(equip_lv);
  std::vector<const HeroProfessionConfigData*> wearers;
  std::set<int> typesToBeginWith;
  for (auto* row :
       HeroProfessionConfigManager::inst()->GetCanWearHeroProfessionsByEquipSubType(equip_subType)) {
    // A type seen with grade 1 drops its rows of other grades that come later, so this relies on
    // grade 1 standing first in the table's answer. A type with no row of grade 1 keeps its later
    // grades.
    if (row->hero_grade == 1)
      typesToBeginWith.insert(row->type);
    else if (typesToBeginWith.contains(row->type))
      continue;
    // Rows that share both atlas and icon would look the same, so only the first of them is
    // listed.
    bool isKnown = std::ranges::any_of(
        wearers, [&](auto* one) { return one->atlas == row->atlas && one->ocp_icon == row->ocp_icon; });
    if (!isKnown) wearers.push_back(row);
  }
  return wearers;
}

// 0 until the player's data is there, and HasRoom then says no.
int64_t ItemBagProxy::bagCountLimit() const {
  auto& player = UserDataProxy::inst()->playerData;
  return player ? player->bagLimit : 0;
}

}  // namespace game
