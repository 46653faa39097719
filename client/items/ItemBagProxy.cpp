/*
 * Holds what the player owns: items by item id, equipment by stack uid. Init has to come first,
 * because it makes an entry for each configured item and updateItemNum changes existing entries
 * only; equipment stacks are made and erased as updateEquipNum reports their counts. Lookups hand
 * out shared pointers to the live objects, so whoever holds one sees later updates, and keeps the
 * object even after it has left the bag.
 */
#include "client/items/ItemBagProxy.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/player/UserDataProxy.h"

namespace game {
namespace {

constexpr int kActivityCoin = 10009;  // counted by the scripts
constexpr int kHasItemTrigger = 9;    // of the guides that open by themselves

ItemType TypeOf(const Item& item) { return ItemType(item.row->type); }

}  // namespace

void ItemBagProxy::Init() {
  Clear();
  // Boxes start at -1, which means never had, as opposed to 0 for used up. GetItemsByTypes lists a
  // box at 0 but not at -1.
  for (const itemConfig* row : ItemconfigManager::inst()->GetAllConfig())
    resItems[row->id] = std::make_shared<Item>(Item{row->id, row->type == int(ItemType::Box) ? -1 : 0, row});
}

void ItemBagProxy::Clear() {
  resItems.clear();
  equipItems.clear();
}

// ---- Items

void ItemBagProxy::updateItemNum(int itemId, int64_t count) {
  auto item = GetItem(itemId);
  if (!item) return LogError("玩家数据未初始化！！");
  if (item->count == count) return;
  // Asked while the old count is still there: going from 0 to 3 tells the guides, going from 3 to
  // 5 does not.
  if (count > 0 && item->count == 0) Tell("CheckGuideTrigger", kHasItemTrigger, itemId);
  // Counts below zero are stored as 0, so no update can bring a box back to -1.
  item->count = std::max<int64_t>(0, count);
  if (TypeOf(*item) == ItemType::Material)
    Trigger(GameEventType::FurnitureDisplayEvent::ResBoxDisPlay_ReShow);
}

std::shared_ptr<Item> ItemBagProxy::GetItem(int itemId) const {
  auto found = resItems.find(itemId);
  return found == resItems.end() ? nullptr : found->second;
}

int64_t ItemBagProxy::resItemCount(int resId) const {
  // This coin's amount does not come from the map, so it has to be asked for before the lookup.
  if (resId == kActivityCoin) return HotfixBridge::inst()->GetActivity_WorkerGameCoinCount();
  auto item = GetItem(resId);
  return item ? item->count : 0;
}

bool ItemBagProxy::CheckRes(int id, int count) const {
  auto item = GetItem(id);
  // An unknown item fails even if count is 0.
  return item && item->count >= count;
}

ItemBagProxy::Items ItemBagProxy::GetItemsByType(ItemType type) const {
  Items items;
  for (auto& [id, item] : resItems)
    if (TypeOf(*item) == type) items.push_back(item);
  // Entries exist for items the player has none of, so an empty result means that no entry has
  // this type, not that the player has run out.
  if (items.empty()) LogError("未找到该类型的items :", int(type));
  return items;
}

ItemBagProxy::Items ItemBagProxy::GetItemsByTypes(const std::vector<ItemType>& types, bool needAll) {
  Items items;
  for (ItemType type : types) {
    // The coin gets a new Item with the amount of this moment. It is not the map's entry, so later
    // changes do not reach it, and it is left out at 0 even with needAll.
    if (type == ItemType::Activity_WorkerGameCoin) {
      int64_t coins = resItemCount(kActivityCoin);
      if (auto row = ItemconfigManager::inst()->GetConfig(kActivityCoin); row && coins > 0)
        items.push_back(std::make_shared<Item>(Item{kActivityCoin, coins, row}));
      continue;
    }
    for (auto& item : GetItemsByType(type)) {
      // A box is listed from its first arrival on, or as soon as there is a key for it.
      bool isBox = type == ItemType::Box;
      // Reading the list can change the bag here: a box at -1 with 2 keys is set to 0 and stays
      // listed from then on, even after the keys are gone.
      if (isBox && item->count < 0 && resItemCount(item->ID + StaticConstants::tboxAndKeyOffset) > 0)
        updateItemNum(item->ID, 0);
      // needAll has no effect on boxes; they depend on having been seen.
      if (isBox ? item->count >= 0 : needAll || item->count > 0) items.push_back(item);
    }
  }
  // Hero cards get place 0 to come ahead of types with higher numbers, and the rest follow by type
  // number. The sort is stable, so items of one type keep the order in which they were gathered.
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
  auto found = kNames.find(type);
  // A type without a name gives an empty string, not an error.
  return found == kNames.end() ? "" : LocalText(found->second);
}

// ---- Equipment

void ItemBagProxy::updateEquipNum(const std::string& uid, int equipid, int count, int getTime, bool isLock,
                                  int onShelfCount) {
  auto stack = GetEquipItem(uid);
  // A count of 0 removes the stack. Windows that hold its pointer must look the uid up again to
  // notice.
  if (stack && count == 0) {
    equipItems.erase(uid);
    return;
  }
  if (!stack) {
    const EquipConfig* row = EquipConfigManager::inst()->GetEquipInfoConfig(equipid);
    // A new stack needs at least one piece and a known config row; otherwise nothing is stored,
    // and a removal for an unknown uid ends here too.
    if (count <= 0 || !row) return;
    stack = equipItems[uid] = std::make_shared<EquipItem>();
    stack->itemUid = uid;
    stack->equipid = equipid;
    stack->equipConfig = row;
    // ID is the drawing's id, while equipid names the config row that also fixes the quality.
    stack->ID = row->equipDrawingId;
    stack->quality = row->equipQualityConfig->quality;
  }
  // For a known uid just these four values change, in the same object; the equipid passed in is
  // then ignored.
  stack->count = count;
  stack->getTime = getTime;
  stack->isLock = isLock;
  stack->onShelfCount = onShelfCount;
}

std::shared_ptr<EquipItem> ItemBagProxy::GetEquipItem(const std::string& uid) const {
  auto found = equipItems.find(uid);
  return found == equipItems.end() ? nullptr : found->second;
}

std::shared_ptr<EquipItem> ItemBagProxy::GetEquipItem(int equipId) const {
  // Several stacks may share an equipid; the first one met is returned.
  for (auto& [uid, stack] : equipItems)
    if (stack->equipid == equipId) return stack;
  return nullptr;
}

std::vector<std::shared_ptr<EquipItem>> ItemBagProxy::AllEquips() const {
  std::vector<std::shared_ptr<EquipItem>> stacks;
  for (auto& [uid, stack] : equipItems) stacks.push_back(stack);
  return stacks;
}

int ItemBagProxy::GetEquipInventory() const {
  int pieces = 0;
  // Counts pieces, not stacks: stacks of 3 and 4 make 7, which the bag window compares with the
  // limit.
  for (auto& [uid, stack] : equipItems) pieces += stack->count;
  return pieces;
}

std::vector<const HeroProfessionConfigData*> ItemBagProxy::GetCanWearHeroInfosByEquip(
    int equip_subType) const {
  std::vector<const HeroProfessionConfigData*> wearers;
  std::set<int> typesToBeginWith;
  for (auto* row :
       HeroProfessionConfigManager::inst()->GetCanWearHeroProfessionsByEquipSubType(equip_subType)) {
    // Once a grade 1 row of a type has been met, later rows of that type with another grade are
    // skipped. A higher grade is listed if no grade 1 row came before it, so the result depends on
    // the order of the rows.
    if (row->hero_grade == 1)
      typesToBeginWith.insert(row->type);
    else if (typesToBeginWith.contains(row->type))
      continue;
    // Rows with the same atlas and icon would look alike, so just the first of them is kept.
    bool isKnown = std::ranges::any_of(
        wearers, [&](auto* one) { return one->atlas == row->atlas && one->ocp_icon == row->ocp_icon; });
    if (!isKnown) wearers.push_back(row);
  }
  return wearers;
}

int64_t ItemBagProxy::bagCountLimit() const {
  auto& player = UserDataProxy::inst()->playerData;
  // Before the player data has arrived the limit is 0.
  return player ? player->bagLimit : 0;
}

}  // namespace game
