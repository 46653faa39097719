/*
 * Keeps one record for each kind of box, with the number of boxes and of matching keys. The
 * server's full list and its answers to openings fill the records, and changes in the bag adjust
 * single counts in between. Bag changes are ignored until the first list has arrived. When a box
 * becomes one that can be opened with a key, it is noted as the next to show and the main window's
 * red points are refreshed.
 */
#include "client/stores/TreasureBoxDataProxy.h"

#include <ranges>

#include "client/config/StoreConfig.h"
#include "client/core/EventController.h"
#include "client/core/NextOf.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/PrizesToCome.h"

namespace game {

using BoxEvents = GameEventType::TreasureBoxEvent;

// ---- TreasureBoxData

void TreasureBoxData::Merge(const ExclusiveItemData& item) {
  // A known item is overwritten in its place and a new one goes to the end, so the order holds: 9
  // merged into 7, 9 stays second, while 4 becomes third. Nothing is dropped.
  auto known = std::ranges::find(exclusive_, item.itemId, &ExclusiveItemData::itemId);
  known == exclusive_.end() ? exclusive_.push_back(item) : void(*known = item);
}

void TreasureBoxData::setData(const TreasureBox& data) {
  boxId = data.boxGroupId;
  boxItemId = data.boxItemId;
  count = data.boxCount;
  keyId = data.keyId;
  keyCount = data.keyCount;
  costGem = data.costGem;
  for (const ExclusiveData& item : data.exclusiveData) Merge({item.itemId, item.isUnlock});
}

void TreasureBoxData::setData(const Item& boxItem, const std::vector<ExclusiveItemData>& list) {
  const TreasureBoxConfigData* row = TreasureBoxConfigManager::inst()->GetConfigByBoxItemId(boxItem.ID);
  // An item that the table does not know leaves the record as it was.
  if (!row) return;
  boxId = row->box_group;
  boxItemId = boxItem.ID;
  count = boxItem.count;
  keyId = row->key_item_id;
  keyCount = ItemBagProxy::inst()->resItemCount(keyId);
  costGem = row->cost_num;
  for (const ExclusiveItemData& item : list) Merge(item);
}

int TreasureBoxData::GetUnlockItemCount() const {
  return int(std::ranges::count(exclusive_, 1, &ExclusiveItemData::isUnlock));
}

// ---- TreasureBoxDataProxy

void TreasureBoxDataProxy::Init() {
  boxDic.clear();
  ItemBagProxy* bag = ItemBagProxy::inst();
  // Drops the listener of an earlier Init, so one change in the bag is not handled twice.
  bag->onBoxOrKey.Remove(bag_);
  bag_ = bag->onBoxOrKey.Add(this, [this](const Item& item) { AddBoxData(item); });
  OnReply(this, &TreasureBoxDataProxy::GetTreausreBoxData);
  OnReply(this, &TreasureBoxDataProxy::GetOpenTreasureBoxData, Bind(this, [this] { Refuse(); }));
}

void TreasureBoxDataProxy::Clear() {
  boxDic.clear();
  boxIsInit = isOpening = false;
  newBoxGroupId = 0;
  isBackToTown = true;
}

std::vector<TreasureBoxDataProxy::Box> TreasureBoxDataProxy::boxList() const {
  auto all = std::views::values(boxDic);
  return {all.begin(), all.end()};
}

bool TreasureBoxDataProxy::hasBox() const {
  // Used-up kinds stay in boxDic with a count of 0, so having entries does not mean having boxes.
  return std::ranges::any_of(boxDic, [](auto& entry) { return entry.second->count > 0; });
}

TreasureBoxDataProxy::Box TreasureBoxDataProxy::GetDataByBoxId(int boxItemId) const {
  auto found = boxDic.find(boxItemId);
  return found == boxDic.end() ? nullptr : found->second;
}

int TreasureBoxDataProxy::Neighbour(const Box& curBox, int step) const {
  std::vector<Box> owned = boxList();
  // Works on a copy, so boxDic keeps the used-up kinds. With 11, 12 and 13 known and no 12 left,
  // the step forward from 11 leads to 13.
  std::erase_if(owned, [](const Box& box) { return box->count <= 0; });
  if (owned.empty()) return -1;
  return NextOf(owned, curBox ? curBox->boxItemId : 0, step, &TreasureBoxData::boxItemId);
}

void TreasureBoxDataProxy::AddBoxData(const TreasureBox& boxData) {
  // A known kind is only updated; the announcement below is for kinds seen for the first time.
  if (Box known = GetDataByBoxId(boxData.boxItemId)) return known->setData(boxData);
  Box box = boxDic[boxData.boxItemId] = std::make_shared<TreasureBoxData>();
  box->setData(boxData);
  // Needs a box and a key, and does not displace one already waiting: when a list brings several,
  // the first is kept.
  if (box->count > 0 && box->keyCount > 0 && !newBoxGroupId) Announce(*box);
}

void TreasureBoxDataProxy::AddBoxData(const Item& item) {
  if (!boxIsInit) return;
  bool isKey = item.row->type == int(ItemType::Key);
  auto found = std::ranges::find_if(
      boxDic, [&](auto& entry) { return item.ID == (isKey ? entry.second->keyId : entry.first); });
  // The bag tells of a kind that has no record yet, so the server's data is asked for instead.
  if (found == boxDic.end()) return Trigger(BoxEvents::REQUEST_TREASUREBOXDATA);
  TreasureBoxData& box = *found->second;
  // `changed` refers into the record, so assigning to it below stores the new count; `other` is a
  // plain copy.
  int64_t &changed = isKey ? box.keyCount : box.count, other = isKey ? box.count : box.keyCount;
  // Must be worked out before the old count is overwritten. Keys going from 0 to 1 with 2 boxes
  // announce the box; keys going from 2 to 1, or any gain without a box, do not.
  bool canOpen = item.count > changed && other > 0;
  changed = item.count;
  if (canOpen) Announce(box);
}

void TreasureBoxDataProxy::Announce(const TreasureBoxData& box) {
  // Holds the box's item id, not its group, and replaces one that was already waiting.
  newBoxGroupId = box.boxItemId;
  Trigger(GameEventType::REFRESHMAINUIREDPOINT);
}

void TreasureBoxDataProxy::GetTreausreBoxData(const Reply<Response_TreasureBox_Data>& reply) {
  if (reply->errorCode) return;
  for (const TreasureBox& box : reply->treasureBox) AddBoxData(box);
  // Set after the records are in, so bag changes then have something to compare with; a failed
  // answer does not set it.
  boxIsInit = true;
  onFilled.Fire();
}

void TreasureBoxDataProxy::GetOpenTreasureBoxData(const Reply<Response_TreasureBox_Open>& reply) {
  if (reply->errorCode) return Refuse();
  AddBoxData(reply->treasureBox);
  for (const OneRewardItem& prize : reply->rewardItemList)
    PrizesToCome::Keep(PrizesToCome::kBoxes, prize.itemId, prize.count);
  // Cleared before onOpened fires, so a listener no longer finds an opening under way.
  isOpening = false;
  LogGameEvent("Open_chest", "");
  onOpened.Fire(reply->rewardItemList, reply->treasureBox.boxItemId);
}

void TreasureBoxDataProxy::Refuse() {
  isOpening = false;
  onRefused.Fire();
}

}  // namespace game
