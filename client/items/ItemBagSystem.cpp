/*
 * Turns bag events into server requests and writes the replies into ItemBagProxy, then triggers
 * events from which windows learn what changed. AddListeners ties up both directions and has to
 * run first. The request methods leave the store as it is; here it changes only when a reply
 * arrives. Lock requests also keep their uids in locking_ until they are answered, so that a
 * failed one can be undone on screen.
 */
#include "client/items/ItemBagSystem.h"

#include "client/config/GameSettingManager.h"
#include "client/core/EventController.h"
#include "client/core/Logger.h"
#include "client/core/Tips.h"
#include "client/items/BagUIView.h"
#include "client/items/ItemInfoUIView.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/TreasureBoxDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {

using BagEvents = GameEventType::BagEvent;
using EquipEvents = GameEventType::EquipEvent;

// Sounds of the bag.
enum { kLockSound = 123, kBreakSound = 127 };

void ItemBagSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::SHOWUI_BAGUI, this, &ItemBagSystem::openBagUI);
  events->AddListener(GameEventType::HIDEUI_BAGUI, this, &ItemBagSystem::hideBagUI);
  events->AddListener(BagEvents::BAG_GET_DATA, this, &ItemBagSystem::GetBagData);
  events->AddListener(EquipEvents::EQUIP_REMOVE, this, &ItemBagSystem::removeEquip);
  events->AddListener(EquipEvents::EQUIP_LOCK, this, &ItemBagSystem::EquipLock);
  events->AddListener(BagEvents::BAG_SHOW_ITEMINFO, this, &ItemBagSystem::showItemInfo);
  events->AddListener(BagEvents::Bag_BuyProduction, this, &ItemBagSystem::request_BuyProduction);
  events->AddListener(BagEvents::Bag_BuyProductionByUnoinCoin, this,
                      &ItemBagSystem::request_BuyProductionByUnionCoin);
  OnReply(this, &ItemBagSystem::OnBagDataResp,
          [] { Trigger(GameEventType::SHOWUI_MSGBOX, LocalText("背包数据获取失败!")); });
  OnReply(this, &ItemBagSystem::OnResourceChangeResp);
  OnReply(this, &ItemBagSystem::OnEquipChangeResp);
  OnReply(this, &ItemBagSystem::OnRemoveEquipResp);
  OnReply(this, &ItemBagSystem::OnEquipLockResp, Bind(this, [this] { LockAnswered(false); }));
  OnReply(this, &ItemBagSystem::OnBuyProductionResp);
  OnReply(this, &ItemBagSystem::OnBuyProductionDailyResp);
}

void ItemBagSystem::openBagUI() { GUIManager::OpenView<BagUIView>(); }
void ItemBagSystem::hideBagUI() { GUIManager::HideView<BagUIView>(); }

void ItemBagSystem::GetBagData() {
  // Before login the call does nothing, and the caller is not told.
  if (AccountDataProxy::inst()->isLogined) Send(Request_Bag_Data());
}

void ItemBagSystem::removeEquip(const std::string& uid, int count) {
  Request_Bag_Del request;
  request.delType = 2;  // equipment
  request.equipUid = uid;
  request.delCount = count;
  SendOnce(this, request, uid);
}

void ItemBagSystem::EquipLock(const std::string& uid, bool lock) {
  // The sound comes with the tap, before the server has agreed; unlocking makes none.
  if (lock) PlaySound(kLockSound);
  Request_Bag_LockEquip request;
  request.equipUid = uid;
  request.lockOrUnlock = lock;
  // One entry for each request sent, even if the same uid is waiting already. LockAnswered takes
  // one entry off per answer, so an entry missing here would shift all later answers to the wrong
  // piece.
  locking_.push_back(uid);
  Send(request);
}

void ItemBagSystem::request_BuyProduction(int itemId) {
  SendOnce(this, Of(&Request_Resource_BuyProduction::itemId, itemId), itemId);
}

void ItemBagSystem::request_BuyProductionByUnionCoin(int itemId) {
  SendOnce(this, Of(&Request_Resource_BuyProductionDaily::itemId, itemId), itemId);
}

// Adds and updates; what the reply does not name stays.
void ItemBagSystem::OnBagDataResp(const Reply<Response_Bag_Data>& reply) {
  // A failed reply leaves the store alone and triggers nothing.
  if (reply->errorCode) return;
  // Must be read before the loops below change the store. Going from 0 to 30 pieces triggers no
  // Bag_inventory_numChg, going from 30 to 28 does.
  int piecesBefore = ItemBagProxy::inst()->GetEquipInventory();
  for (const BagResource& item : reply->bagResourceList)
    ItemBagProxy::inst()->SetServerCount(item.itemId, item.count);
  for (const BagEquip& stack : reply->bagEquipList) ItemBagProxy::inst()->SetServerStack(stack);
  Trigger(BagEvents::BAG_DATA_UPDATE);
  // What the player has seen was wrong; his first pieces are no news.
  if (piecesBefore && ItemBagProxy::inst()->GetEquipInventory() != piecesBefore)
    Trigger(BagEvents::Bag_inventory_numChg);
  Trigger(GameEventType::ProductionEvent::GET_RES_PRODUCTIONLIST);
}

void ItemBagSystem::OnResourceChangeResp(const Reply<Response_Bag_ResourceChange>& reply) {
  ItemBagProxy::inst()->SetServerCount(reply->resource.itemId, reply->resource.count);
  Trigger(BagEvents::BAG_RES_UPDATE, reply->resource.itemId);
}

void ItemBagSystem::OnEquipChangeResp(const Reply<Response_Equip_BagEquipChange>& reply) {
  // Here a nonzero result means that there is no change to take over.
  if (reply->result) return;
  ItemBagProxy* bag = ItemBagProxy::inst();
  const std::string& uid = reply->bagEquip.equipUid;
  // Copies the stack's values, because SetServerStack runs between the two looks and the old state
  // has to outlast it. Empty when the bag has no such stack.
  auto copy = [&]() -> std::optional<EquipItem> {
    auto stack = bag->GetEquipItem(uid);
    return stack ? std::optional(*stack) : std::nullopt;
  };
  int piecesBefore = bag->GetEquipInventory();
  auto before = copy();
  bag->SetServerStack(reply->bagEquip);
  auto after = copy();

  // A stack that has just come or gone is never the same. The count on the shelf is left out here:
  // if only that goes from 0 to 2, isSame stays true and isShelved is true as well.
  bool isSame = before && after && before->isLock == after->isLock && before->count == after->count &&
                before->getTime == after->getTime;
  bool isShelved = before && after && before->onShelfCount != after->onShelfCount;
  // With animations the windows follow the flying pieces instead.
  bool isQuiet = !GameSettingManager::inst()->needShowUIAnim();
  EventController* events = EventController::inst();
  // The whole list is redrawn for a stack that came, went or changed on the shelf. If only the
  // count drops from 5 to 4, the single refresh below is enough.
  if (isQuiet && (isShelved || !before || !after)) events->TriggerEvent(BagEvents::BAG_EQUIP_UPDATE);
  // A stack that is gone has nothing left to refresh, hence the check of `after`.
  if (after && !isSame) events->TriggerEvent(EquipEvents::EQUIP_LOCK_ONE_REFRESH, uid);
  if (bag->GetEquipInventory() != piecesBefore) events->TriggerEvent(BagEvents::Bag_inventory_numChg);
}

void ItemBagSystem::OnRemoveEquipResp(const Reply<Response_Bag_Del>& reply) {
  // The bag is asked for again, since the refusal shows that it may differ from the server's. The
  // resolve window is not told to hide in this case.
  if (reply->result) {
    GetBagData();
    return ShowRefusal("数据异常，已重新同步");
  }
  PlaySound(kBreakSound);
  Logger::Debug("操作成功，删除装备");
  // The store is not touched here; changes of a stack come in through OnEquipChangeResp.
  Trigger(GameEventType::HIDEUI_EQUIPRESOLVEUI);
}

void ItemBagSystem::OnEquipLockResp(const Reply<Response_Bag_LockEquip>& reply) {
  if (!reply->result) Logger::Debug("操作成功，锁定或解锁装备");
  // Called on success too, because the uid has to leave the queue either way.
  LockAnswered(reply->result == 0);
}

// Answers come in the order of their requests. A lock that was refused or got lost springs back.
void ItemBagSystem::LockAnswered(bool isDone) {
  // ReInitSystem empties the queue, so an answer may still arrive for a request from before.
  if (locking_.empty()) return;
  // The uid is moved out before pop_front destroys it, and the entry is gone before the event
  // runs. Example: A and B are waiting and the first answer is a refusal; A is refreshed and B
  // stays in front for the next answer.
  std::string uid = std::move(locking_.front());
  locking_.pop_front();
  // The refresh goes out without any change to the store. After a success OnEquipChangeResp sends
  // it, once the changed lock arrives.
  if (!isDone) Trigger(EquipEvents::EQUIP_LOCK_ONE_REFRESH, uid);
}

void ItemBagSystem::FilledUp(const HttpMsgRspdBase& reply) {
  // Success needs nothing from here; only a refusal is told, and the production list is then
  // fetched anew.
  if (!reply.errorCode) return;
  TellRefusal(Refused(reply.errorCode));
  Trigger(GameEventType::ProductionEvent::GET_RES_PRODUCTIONLIST);
}

void ItemBagSystem::showItemInfo(int itemid) {
  const itemConfig* row = ItemconfigManager::inst()->GetConfig(itemid);
  if (!row) return;
  // Boxes have an info window of their own, opened by event. An id without a row has already
  // returned above and opens nothing.
  if (row->type == int(ItemType::Box))
    return Open(GameEventType::TreasureBoxEvent::BOXINFO_SHOWUI, kTreasureBoxInfoType::Exclusive, itemid);
  GUIManager::OpenView<ItemInfoUIView>([itemid](ItemInfoUIView* view) { view->ShowInfo(itemid); });
}

}  // namespace game
