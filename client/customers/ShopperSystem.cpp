/*
 * Runs the dealings with customers: asks the server at intervals who comes, opens and turns the
 * deal window, sends the player's choices and applies the answers. Events registered in
 * AddListeners start most of this, and replies return to the response handlers. deals and doubles_
 * list customers with an open request in order of sending, so a failure that names nobody is
 * charged to the oldest. After a sale the window moves on at once, while the rewards wait for the
 * sold piece to land, which shelfEquipToShopperHandlers tracks.
 */
#include "client/customers/ShopperSystem.h"

#include "client/config/ShopConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/D2DragCamera.h"
#include "client/core/GameTimer.h"
#include "client/core/MapUtils.h"
#include "client/core/StaticConstants.h"
#include "client/core/Tips.h"
#include "client/messages/Refused.h"
#include "client/shop/EquipFlight.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Rewards.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::ShopperEvent;

ShopperDataProxy& Customers() { return *ShopperDataProxy::inst(); }
ShopperUIView* Window() { return GUIManager::Shown<ShopperUIView>(); }

// Both sides must agree: the record says he is at the counter, and his figure exists and is
// queuing. A true result therefore also means that findFigure gives a figure for this uid.
bool IsWaiting(int uid) {
  auto record = Customers().GetShopperData(uid);
  IShopperFigure* figure = Customers().findFigure(uid);
  return record && record->data.shopperState == kShopperAtCounter && figure &&
         figure->GetCurState() == MachineShopperState::queuing;
}

}  // namespace

void ShopperSystem::AddListeners() {
  EventController* events = EventController::inst();
  auto on = [&](std::string_view event, auto code) { events->AddListener(event, this, code); };
  on(Events::SHOPPER_GETSHOPPERLIST, &ShopperSystem::GetShopperData);
  on(Events::SHOPPERDATA_GETEND, &ShopperSystem::onShopperDataGetEnd);
  on(Events::SHOPPER_START_CHECKOUT, &ShopperSystem::OpenShopperBuyUI);
  on(Events::SHOPPER_CANCEL, &ShopperSystem::CancelUI);
  on(Events::SHOPPER_CHANGE_LAST, &ShopperSystem::LastShopper);
  on(Events::SHOPPER_CHANGE_NEXT, &ShopperSystem::NextShopper);
  on(Events::SHOPPER_SETREFUSEUID, &ShopperSystem::setRefuseShopperUid);
  on(Events::SHOPPER_SHOPPERDATACHANGE, &ShopperSystem::OnShopperStateChange);
  on(Events::SHOPPER_START_CHAT, &ShopperSystem::ShopperChat);
  on(Events::SHOPPER_START_DISCOUNT, &ShopperSystem::ShopperDiscount);
  on(Events::SHOPPER_START_DOUBLE, &ShopperSystem::ShopperDouble);
  on(Events::SHOPPER_CHECKOUT, &ShopperSystem::ShopperCheckout);
  on(Events::SHOPPER_REFUSE, &ShopperSystem::ShopperRefuse);
  on(Events::SHOPPER_CHANGE_TAGETEQUIP, &ShopperSystem::ShopperTargetChange);
  on(Events::SHOPPER_BUY_CONFIRM, &ShopperSystem::ShopperConfirm);
  on(Events::SHOPPER_LookOrnamental, &ShopperSystem::shopperLookOrnamental);
  // What he may do follows his energy and his stock.
  on(Events::SHOPPER_UPDATEBYENERGY, &ShopperSystem::UpdateShopperDataOnEnergyChanged);
  on(GameEventType::BagEvent::Bag_inventory_numChg, &ShopperSystem::RefreshWindow);
  on(GameEventType::FurnitureDisplayEvent::ShelfChange_Equip_SFX, &ShopperSystem::FlyToShopper);

  // The callbacks in the last place receive no reply. DoubleFailed and DealFailed therefore take
  // their customer from the front of their queue, and the others just redraw the window.
  OnReply(this, &ShopperSystem::OnShopperChatResp, [this] { RefreshWindow(); });
  OnReply(this, &ShopperSystem::OnShopperDiscountResp, [this] { RefreshWindow(); });
  OnReply(this, &ShopperSystem::OnShopperDoubleResp, [this] { DoubleFailed(); });
  OnReply(this, &ShopperSystem::OnShopperCheckoutResp, [this] { DealFailed("交易失败 请重试"); });
  OnReply(this, &ShopperSystem::OnShopperQueueResp);
  OnReply(this, &ShopperSystem::OnShopperComingResp);
  OnReply(this, &ShopperSystem::OnShopperRefuseResp);
  OnReply(this, &ShopperSystem::onShopperRecommend, [this] { RefreshWindow(); });
}

// ---- Those who come

void ShopperSystem::OnInit() { StartTicking(); }

void ShopperSystem::RemoveListeners() {
  // The id is set to 0 in the same step, so a later StartTicking doesn't remove a stale timer.
  GameTimer::inst()->RemoveTimer(std::exchange(timerId, 0));
  BaseSystem::RemoveListeners();
}

void ShopperSystem::ReInitSystem() {
  // Stops the polling until SHOPPERDATA_GETEND arrives. Open deals, doubles and flights are
  // forgotten, so callbacks that still come in find empty lists and do nothing with them.
  mDataReady = false;
  deals.clear();
  doubles_.clear();
  shelfEquipToShopperHandlers.clear();
  StartTicking();
}

void ShopperSystem::StartTicking() {
  GameTimer* timer = GameTimer::inst();
  // This is called from OnInit, ReInitSystem and onShopperDataGetEnd. Without removing the old
  // timer, several would raise currtime and the requests would come too often.
  timer->RemoveTimer(timerId);
  timerId = timer->AddTimer(this, 1, 0, [this] { Tick(); });
}

void ShopperSystem::GetShopperData() { Send(Request_Shopper_Data()); }

void ShopperSystem::onShopperDataGetEnd() {
  mDataReady = true;
  StartTicking();
}

void ShopperSystem::Tick() {
  if (!mDataReady || !gameFacts.hasFocus()) return;
  ++currtime;
  // Seconds are counted outside the shop too, but the request waits for it. With a requestDistance
  // of 5 it goes out on the sixth tick; if the player is elsewhere then, on the first tick back in
  // the shop.
  if (gameFacts.state() != kGameState::Shop || currtime <= requestDistance) return;
  UpdateShopper();
  currtime = 0;
}

void ShopperSystem::UpdateShopper() {
  Send(Of(&Request_Shopper_Coming::shopperUidList, Customers().GetNotLeaveShopperUidList()));
}

void ShopperSystem::shopperLookOrnamental(int shopperUid, int furnitureUid, int petUid) {
  auto request = Of(&Request_Shopper_Energy::shopperUid, shopperUid);
  request.furnitureUid = furnitureUid;
  request.petUid = petUid;
  Send(request);
}

void ShopperSystem::ShopperConfirm(int uid, const std::string& equipUid, int equipId) {
  auto request = Of(&Request_Shopper_Queue::shopperUid, uid);
  request.equipUid = equipUid;
  request.equipId = equipId;
  Send(request);
}

void ShopperSystem::OnShopperQueueResp(const Reply<Response_Shopper_Queue>& reply) {
  // After an error no result is triggered here, so listeners to this event hear of successes
  // alone.
  if (!reply->errorCode) Trigger(Events::SHOPPER_BUY_CONFIRM_RESULT, reply->shopperUid, reply->equipUid);
}

// ---- At the counter

void ShopperSystem::OpenShopperBuyUI(int uid) {
  auto record = Customers().GetShopperData(uid);
  // An unknown uid passes this check. The callback below closes the window again if it ends up
  // without a customer.
  if (record && record->data.shopperState != kShopperAtCounter) return;
  Tell("SETSHOPKEEPERACHEIVEMENTSTATE", false);
  // The callback reads curId when it runs, not the uid of this call.
  curId = uid;
  // Comes again when the screen has been turned; by then the player may look at somebody else.
  GUIManager::OpenView<ShopperUIView>([this, isNew = std::make_shared<bool>(true)](ShopperUIView* view) {
    shopperUIView = view;
    // Not before: until the window stands they show their wishes again.
    for (auto& other : Customers().GetShopperList()) {
      IShopperFigure* figure = Customers().findFigure(other->data.shopperUid);
      if (other->data.shopperState == kShopperAtCounter && figure && !figure->isTalking())
        Trigger(Events::SHOPPER_HIDEBUBBLE, other->data.shopperUid);
    }
    // Read before SetShopperData sets the customer anew, so that an open list of suggestions can
    // be opened again afterwards.
    bool goesOnChoosing = view->isShowingSuggests;
    view->SetShopperData(curId);
    // The flag is shared by all copies of the callback. On the first run it is true and the camera
    // stays; on later runs the camera turns to the customer.
    if (!std::exchange(*isNew, false)) LookAt(curId, Ease::kOutSine);
    if (goesOnChoosing && view->currShopperUId) view->showSuggestList();
    if (!view->currShopperUId) CancelUI(curId);
  });
}

void ShopperSystem::closeUI() {
  GUIManager::HideView<ShopperUIView>();
  shopperUIView = nullptr;
}

void ShopperSystem::CancelUI(int) { closeUI(); }

void ShopperSystem::LookAt(int uid, Ease ease) {
  IShopperFigure* figure = Customers().findFigure(uid);
  D2DragCamera* camera = D2DragCamera::inst();
  if (figure && camera)
    camera->LookAt(figure->GetPosition(), kCameraMoveType::shopperDeal, 0, true, false, ease);
}

int ShopperSystem::CheckChangeShopperStateIsQueue(bool isAdd, const std::vector<int>& ids, int curIndex) {
  if (ids.empty()) return curIndex;
  // A step of count - 1 goes one back without a negative index: among 4, from index 0, (0 + 3) % 4
  // is 3. A negative curIndex begins at the first or the last entry.
  int count = int(ids.size()), step = isAdd ? 1 : count - 1;
  int index = curIndex < 0 ? (isAdd ? 0 : count - 1) : (curIndex + step) % count;
  // Passes over those who don't wait: among 4, going forward from 1 with just index 3 waiting, it
  // tries 2 and stops at 3. If nobody else waits it comes round to curIndex and returns it. The
  // limit on tries ends the loop when curIndex is -1, which no index ever equals.
  for (int tries = 0; tries < count && index != curIndex && !IsWaiting(ids[size_t(index)]); ++tries)
    index = (index + step) % count;
  return index;
}

void ShopperSystem::Turn(int uid, bool isNext) {
  std::vector<int> ids = Customers().GetShopperIdList();
  ShopperUIView* window = Window();
  if (!window || ids.empty()) return;
  auto shown = std::ranges::find(ids, uid);
  // A uid that is no longer in the list becomes -1, so the search starts at one end. The list
  // isn't empty here, so the result is a valid index.
  int next = CheckChangeShopperStateIsQueue(isNext, ids, shown == ids.end() ? -1 : int(shown - ids.begin()));
  LookAt(ids[size_t(next)], Ease::kOutCubic);
  window->SetShopperDataWithAnim(ids[size_t(next)], true);
}

void ShopperSystem::sellChangeShopper(int uid) {
  ShopperUIView* window = Window();
  // The player may look at somebody else by now.
  if (!window || window->currShopperUId != uid) return;
  std::vector<int> ids = Customers().GetShopperIdList();
  // In their order, beginning after him.
  auto self = std::ranges::find(ids, uid);
  // From 1, 2, 3, 4 with uid 2, the rotation makes 3, 4, 1, 2, and pop_back drops him, leaving 3,
  // 4, 1. If he is already gone from the list, its order stays as it is.
  if (self != ids.end()) {
    std::rotate(ids.begin(), self + 1, ids.end());
    ids.pop_back();
  }
  std::erase_if(ids, [](int id) { return !IsWaiting(id); });
  // The window closes if nobody else waits, or if IsOpen(Par::QueueLevel) doesn't allow moving on
  // to the next customer.
  if (ids.empty() || !IsOpen(Par::QueueLevel)) {
    FGUI::inst()->setGlobalMaskActice(false);
    return CancelUI(uid);
  }
  LookAt(ids[0], Ease::kOutSine);
  window->SetShopperDataWithAnim(ids[0], false);
  // The second of two quick taps was not meant for him.
  constexpr float kRest = 0.3f;
  FGUI::inst()->showGlobalMask(kRest);
}

// A common customer makes room for the next one. For others, and when the record is missing, the
// window closes. Either way it is left alone if it shows somebody else by now.
void ShopperSystem::GoOnFrom(int uid) {
  auto record = Customers().GetShopperData(uid);
  if (record && IsCommon(record->data.shopperType))
    sellChangeShopper(uid);
  else if (ShopperUIView* window = Window(); window && window->currShopperUId == uid)
    CancelUI(uid);
}

// Besides the data event, ShopperDouble, DoubleFailed and DealFailed call this directly after
// changing something locally, to bring the window up to date.
void ShopperSystem::OnShopperStateChange(int uid) {
  auto record = Customers().GetShopperData(uid);
  ShopperUIView* window = Window();
  if (!window || !record) return;
  if (record->data.shopperState != kShopperFinished) return window->UpdateInfo(uid);
  // He has gone by himself: the player has not sent him away, and the end of a deal is told by its answer.
  IShopperFigure* figure = Customers().findFigure(uid);
  bool stands = figure && figure->GetCurState() == MachineShopperState::queuing;
  // While uid is in deals, this leaves the turning to OnShopperCheckoutResp, which calls GoOnFrom
  // itself.
  if (stands && !std::ranges::count(deals, uid)) GoOnFrom(uid);
}

void ShopperSystem::RefreshWindow() {
  if (ShopperUIView* window = Window()) window->UpdateInfo();
}

// ---- Talk and prices

void ShopperSystem::ShopperChat(int uid) {
  // Remembered because the reply handler reads no uid from the answer, yet has to let the right
  // figure speak.
  talkedTo_ = uid;
  SendOnce(this, Of(&Request_Shopper_Chat::shopperUid, uid), uid);
}

void ShopperSystem::ShopperDiscount(int uid) {
  SendOnce(this, Of(&Request_Shopper_Discount::shopperUid, uid), uid);
}

void ShopperSystem::OnShopperChatResp(const Reply<Response_Shopper_Chat>& reply) {
  constexpr int kPleased = 136, kAnnoyed = 137;
  if (reply->errorCode) return RefreshWindow();
  // An annoyed customer is a valid answer, not an error, and has a sound of his own. The IsWaiting
  // check below also ensures that there is a figure to call Say on.
  PlaySound(reply->chatSuccess ? kPleased : kAnnoyed);
  // The player may look at somebody else by now.
  if (Window() && IsWaiting(talkedTo_))
    Customers().findFigure(talkedTo_)->Say(reply->chatSuccess ? TalkConditionType::chatPleased
                                                              : TalkConditionType::chatAnnoyed);
}

void ShopperSystem::OnShopperDiscountResp(const Reply<Response_Shopper_Discount>& reply) {
  if (reply->errorCode) RefreshWindow();
}

void ShopperSystem::onShopperRecommend(const Reply<Response_Shopper_Recommend>& reply) {
  if (reply->errorCode) RefreshWindow();
}

void ShopperSystem::ShopperDouble(int uid) {
  // When the wait can't start, nothing is queued or sent. So each entry in doubles_ stands for one
  // request.
  if (!NetworkEvent::inst()->StartWaiting(Request_Shopper_Double::wCmd, ToText(uid), this)) return;
  doubles_.push_back(uid);
  Send(Of(&Request_Shopper_Double::shopperUid, uid));
  // The doubled price shows before the server has answered; DoubleFailed takes it back if need be.
  if (auto record = Customers().GetShopperData(uid)) record->setPriceDouble();
  OnShopperStateChange(uid);
}

void ShopperSystem::OnShopperDoubleResp(const Reply<Response_Shopper_Double>& reply) {
  if (reply->errorCode) return DoubleFailed();
  // Relies on answers coming in the order of sending. With 5 and 8 queued, a first success drops
  // 5, and a refusal after it takes back the double of 8.
  if (!doubles_.empty()) doubles_.pop_front();
}

void ShopperSystem::DoubleFailed() {
  // The queue can be empty when an answer comes after ReInitSystem has cleared it.
  if (doubles_.empty()) return;
  int uid = doubles_.front();
  doubles_.pop_front();
  if (auto record = Customers().GetShopperData(uid)) record->data.hasDouble = 0;
  OnShopperStateChange(uid);
}

void ShopperSystem::ShopperTargetChange(int uid, const std::string& equipUid) {
  auto equip = ItemBagProxy::inst()->GetEquipItem(equipUid);
  const EquipQualityConfig* row = equip ? equip->equipConfig->equipQualityConfig : nullptr;
  // Nothing is sent for a piece that is no longer in the bag, has no quality row, or costs more
  // energy than the player has. Exactly enough energy will do.
  if (!row || UserDataProxy::inst()->playerData->energy < row->recommend_energy) return;
  auto request = Of(&Request_Shopper_Recommend::shopperUid, uid);
  request.equipUid = equipUid;
  SendOnce(this, request, uid);
}

void ShopperSystem::ShopperRefuse(int uid, bool) {
  SendOnce(this, Of(&Request_Shopper_Refuse::shopperUid, uid), uid);
  // Others are sent away while the player deals with somebody.
  if (!Window() || uid != curId) return;
  auto record = Customers().GetShopperData(uid);
  bool isCommon = record && IsCommon(record->data.shopperType);
  // A missing record counts as not common, so the window closes.
  isCommon ? refuseChangeShopper(uid) : CancelUI(uid);
}

// ---- The deal

void ShopperSystem::ShopperCheckout(int uid) {
  // As with doubling, uid joins deals just when a request really goes out, which keeps queue and
  // requests in step.
  if (!NetworkEvent::inst()->StartWaiting(Request_Shopper_Checkout::wCmd, ToText(uid), this)) return;
  deals.push_back(uid);
  Send(Of(&Request_Shopper_Checkout::shopperUid, uid));
}

void ShopperSystem::DealFailed(const std::string& why) {
  if (deals.empty()) return;
  int uid = deals.front();
  // Taken out before OnShopperStateChange runs. Were he still in deals, a customer who has
  // finished meanwhile would be held for an open deal and the window would not move on.
  deals.pop_front();
  ShowRefusal(why);
  if (IShopperFigure* figure = Customers().findFigure(uid)) figure->TakeBackDeal();
  OnShopperStateChange(uid);
}

void ShopperSystem::OnShopperCheckoutResp(const Reply<Response_Shopper_Checkout>& reply) {
  if (reply->errorCode) {
    Refused code{reply->errorCode};
    // A full bag gets its own text, since trying again would not help there; other errors ask for
    // another try.
    return DealFailed(code == Refused::kNoRoom ? "物品栏已满" : "交易失败 请重试");
  }
  int uid = reply->shopperUid;
  // A successful reply names its customer, so he is removed wherever he stands in the queue, not
  // just at the front.
  std::erase(deals, uid);
  // He who took the coins stands behind the counter.
  if (IndoorMap* map = IndoorMap::inst()) {
    constexpr float kHands = 0.7f;
    FlyFrom(MapUtils::CellPosToWorldPos(map->GetCounterOperationPos()) + Vec3{0, kHands},
            StaticConstants::glodID);
  }
  GoOnFrom(uid);
  // No entry means that no flight is under way, either because none began or because the piece has
  // landed. The deal then finishes at once.
  auto flight = shelfEquipToShopperHandlers.find(uid);
  if (flight == shelfEquipToShopperHandlers.end()) return FinishDeal(*reply);
  // Keeps a copy of the answer for the landing, because the reply is not kept beyond this call.
  flight->second = [this, deal = *reply] { FinishDeal(deal); };
}

void ShopperSystem::FinishDeal(const Response_Shopper_Checkout& deal) {
  // The piece may land after the indoor map is gone; then neither the change of the figure nor the
  // rewards are shown.
  if (!IndoorMap::inst()) return;
  if (deal.shopperEquipId > 0)
    Trigger(Events::SHOPPER_ChangeEquip, deal.shopperUid, deal.shopperEquipId);
  else
    Trigger(Events::SHOPPER_SellItem, deal.shopperUid);
  showCheckOutAwardUI(deal.rewardList);
}

void ShopperSystem::showCheckOutAwardUI(const std::vector<OneRewardItem>& rewards) {
  std::vector<CommonRewardData> shown;
  // ItemType::Glod is left out of the announcement, as OnShopperCheckoutResp already lets
  // StaticConstants::glodID fly from the counter.
  for (const OneRewardItem& reward : rewards)
    if (reward.itemType != int(ItemType::Glod)) shown.emplace_back(reward);
  AnnounceRewards(shown);
}

void ShopperSystem::FlyToShopper(const ShelfChange_Equip_SFX_Data& data) {
  // Handles pieces that leave a shelf, not those put on one. For these, isFromSlotOrBox carries
  // the customer's uid.
  if (data.onOrOff || !data.spriteRenderer) return;
  int uid = data.isFromSlotOrBox;
  IShopperFigure* figure = Customers().findFigure(uid);
  SpriteRenderer* shelf = data.spriteRenderer;
  // Done before the checks below, so the piece vanishes from the shelf even when no flight
  // follows.
  data.spriteRenderer->SetEnabled(false);
  if (!figure || !IndoorMap::inst() || shelfEquipToShopperHandlers.count(uid))
    return Logger::Debug("没有uid为", uid, "的顾客  或者货架装备已经开始起飞");
  // Creates an entry with an empty function. Its presence marks a flight under way, and
  // OnShopperCheckoutResp fills it if the answer comes before the landing.
  shelfEquipToShopperHandlers[uid];
  // Another piece may take its place at once: a copy flies.
  Node* node = Node::Create("sold", IndoorMap::inst()->GetNode());
  auto* sprite = node->Add<SpriteRenderer>();
  sprite->sprite = shelf->sprite;
  sprite->outlineColor = shelf->outlineColor;
  sprite->outlineWidth = shelf->outlineWidth;
  SetSorting(node, SortingLayerName(shelf->GetSortingLayer()), shelf->Order());
  constexpr float kHands = 0.5f;
  Vec3 size = shelf->GetNode()->Scale();
  node->SetScale(size);
  // On landing the entry is removed first and then its function is called, if there is one. If the
  // answer came earlier, this finishes the deal; if it is still to come, it will find no entry and
  // finish by itself. The node is held as a Ref and tested, since it may be gone before the flight
  // ends.
  EquipFlight::Way way{shelf->GetNode()->WorldPosition(), figure->GetPosition() + Vec3{0, kHands}, size,
                       false, Bind(this, [this, uid, node = Ref(node)] {
                         if (node) node->Destroy();
                         auto landed = shelfEquipToShopperHandlers.extract(uid);
                         if (landed && landed.mapped()) landed.mapped()();
                       })};
  EquipFlight::PlayEquipFlyAnim(sprite, EquipFlight::Above{"outdoorActor", 0}, way);
}

}  // namespace game
