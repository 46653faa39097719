// Who comes into the shop, and when. The server sends them; they wait outside until it is their turn.
#include "client/characters/IndoorRoleSystem.h"
#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/GuideDataProxy.h"

namespace game {
namespace {

constexpr int kFramesForOne = 3;  // so that a full shop does not begin with one long frame

using Wanted = MachineShopperState;

bool ShopStands() { return IsInShop() && IndoorMap::inst(); }

void CallPetToDoor(const OneShopper& record) {
  if (record.shopperType == int(EShopperType::HighPriceBuy))
    Trigger(GameEventType::PetCompEvent::PET_GOTODOORWAY);
}

}  // namespace

// Handlers that pass a uid straight on, such as ShopperSellItem, do nothing when GetShopperByUid
// finds nobody. Somebody still in `waiting_` has no Shopper yet.
void IndoorRoleSystem::AddListeners_Shopper() {
  using Events = GameEventType::ShopperEvent;
  EventController* events = EventController::inst();
  events->AddListener(Events::SHOPPERDATA_GETEND, this, &IndoorRoleSystem::UpdateStartShopper);
  events->AddListener(GameEventType::Map2dEvent::IndoorInitEnd, this, &IndoorRoleSystem::ShowKnownShoppers);
  events->AddListener(Events::SHOPPER_COMING_NEW, this, &IndoorRoleSystem::NewShopperComing);
  events->AddListener(Events::SHOPPER_COMING_REPECT, this, &IndoorRoleSystem::repeatShopperCheck);
  events->AddListener(Events::SHOPPER_REMOVE, this, &IndoorRoleSystem::ShopperRemove);
  events->AddListener(Events::SHOPPER_SHOPPERDATACHANGE, this, &IndoorRoleSystem::OnShopperDataChange);
  events->AddListener(Events::Shopper_ChangeAIstate, this,
                      &IndoorRoleSystem::ShopperChangeAIReadyToLeaveState);
  events->AddListener(Events::SHOPPER_ChangeEquip, this, &IndoorRoleSystem::ShopperChangeEquip);
  events->AddListener(Events::SHOPPER_SellItem, this, &IndoorRoleSystem::ShopperSellItem);
  events->AddListener(Events::SHOPPER_Bargaining, this, &IndoorRoleSystem::ShopperBargaining);
  events->AddListener(Events::SHOPPER_StopBargaining, this, &IndoorRoleSystem::ShopperStopBargaining);
  events->AddListener(Events::SHOPPER_SHOWALLANIM, this, &IndoorRoleSystem::ShopperShowAllAnim);
  events->AddListener(Events::SHOPPER_ReShowPopupCheckOut, this, &IndoorRoleSystem::ShopperShowPopupCheckOut);
  events->AddListener(Events::SHOPPER_HIDEBUBBLE, this, &IndoorRoleSystem::ShopperHideBubble);
}

void IndoorRoleSystem::repeatShopperCheck(int uid) {
  // He vanishes at once instead of walking out. His entry in `shopperDic` is not erased here;
  // checkShopperRelease sweeps it out once its Ref is empty.
  if (Shopper* shopper = GetShopperByUid(uid)) shopper->DestroySelf();
}

void IndoorRoleSystem::OnShopperDataChange(int uid) {
  if (Shopper* shopper = GetShopperByUid(uid)) shopper->OnDataChange();
}

void IndoorRoleSystem::ShopperChangeAIReadyToLeaveState(int uid, EAIReadyToLeave type) {
  if (Shopper* shopper = GetShopperByUid(uid)) shopper->readyLeaveType = type;
}

void IndoorRoleSystem::ShopperChangeEquip(int uid, int equipId) {
  if (Shopper* shopper = GetShopperByUid(uid)) shopper->ChangeEquip(equipId);
}

void IndoorRoleSystem::ShopperSellItem(int uid) {
  if (Shopper* shopper = GetShopperByUid(uid)) shopper->SellItem();
}

void IndoorRoleSystem::ShopperBargaining(int uid) {
  if (Shopper* shopper = GetShopperByUid(uid)) shopper->Bargaining();
}

void IndoorRoleSystem::ShopperStopBargaining(int uid) {
  if (Shopper* shopper = GetShopperByUid(uid)) shopper->StopBargaining();
}

void IndoorRoleSystem::ShopperShowAllAnim() {
  for (Shopper* shopper : GetAllShopperList()) shopper->ShowPopupCheckOut();
  Tell("SETSHOPKEEPERACHEIVEMENTSTATE", true);
}

void IndoorRoleSystem::ShopperShowPopupCheckOut(int uid) {
  if (Shopper* shopper = GetShopperByUid(uid)) shopper->ShowPopupCheckOut();
}

void IndoorRoleSystem::ShopperHideBubble(int uid) {
  if (Shopper* shopper = GetShopperByUid(uid)) shopper->HidePopup();
}

Shopper* IndoorRoleSystem::GetShopperByUid(int uid) {
  auto found = shopperDic.find(uid);
  // Null for an unknown uid, and also for an entry whose Shopper is gone.
  return found == shopperDic.end() ? nullptr : found->second.Get();
}

std::vector<Shopper*> IndoorRoleSystem::GetAllShopperList() {
  // A copy of the living ones, so callers may destroy shoppers or change `shopperDic` while they
  // go through it.
  std::vector<Shopper*> shoppers;
  for (auto& [uid, shopper] : shopperDic)
    if (shopper) shoppers.push_back(shopper);
  return shoppers;
}

void IndoorRoleSystem::SetShopperHeadTipsVisible(bool visible) {
  // Goes to the attacher and not to the role's own SetVisible, so the figures are not faded.
  for (Shopper* shopper : GetAllShopperList()) shopper->Attacher()->SetVisible(visible);
}

// Null means that this uid was here already: he gets the new data, not a second figure. For
// anybody else IndoorMap::inst() must exist.
Shopper* IndoorRoleSystem::AddShopper(const std::shared_ptr<ShopperData>& data, bool isNew) {
  int uid = data->data.shopperUid;
  if (Shopper* known = GetShopperByUid(uid)) {
    known->shopperData = data;
    known->ShowPopupCheckOut();  // he may want something else by now
    return nullptr;
  }
  Shopper* shopper = IndoorMap::inst()->CreateShopper(data, isNew);
  shopperDic[uid] = shopper;
  return shopper;
}

void IndoorRoleSystem::ClearShoppers() {
  // The ids are set to 0 as they are handed over, so a second clearing does not hand in old ones.
  if (GameTimer* timer = GameTimer::inst()) timer->RemoveTimer(std::exchange(timerId, 0));
  StopRoutine(std::exchange(arrival_, 0));
  StopRoutine(std::exchange(release_, 0));
  shopperIsReleased = false;
  for (Shopper* shopper : GetAllShopperList()) {
    // The uids outlive the shoppers: PlaceShoppers uses them to forget who has left meanwhile, and
    // ShowKnownShoppers to tell a return to the shop from a first visit.
    wereHere_.push_back(shopper->shopperUid);
    shopper->Clear();
  }
  shopperDic.clear();
}

// ---- Those who are here when the player comes

void IndoorRoleSystem::PlaceShoppers(bool isNewList) {
  // Returns before `wereHere_` is emptied, so those uids are still there for a later call.
  if (!ShopStands()) return;
  // Who has left meanwhile leaves nothing behind.
  for (int uid : std::exchange(wereHere_, {}))
    if (!ShopperDataProxy::inst()->GetShopperData(uid)) Shopper::Forget(uid);
  for (Shopper* shopper : GetAllShopperList()) {
    if (ShopperDataProxy::inst()->GetShopperData(shopper->shopperUid)) continue;
    // Who is still being dressed has not been seen yet.
    shopper->GetCurState() == Wanted::none ? shopper->DestroySelf() : shopper->SetState(Wanted::leave);
  }
  // Earlier routines have to end first, or two would place customers side by side. A stopped LetIn
  // does not reach its last line, so `shopperIsReleased` is cleared by hand; left true, it would
  // block every later release.
  StopRoutine(arrival_);
  StopRoutine(std::exchange(release_, 0));
  shopperIsReleased = false;
  // initShopperList fills the queue again from the full list.
  waiting_.clear();
  arrival_ = IndoorMap::inst()->Run(initShopperList(isNewList));
  // Were the old timer left running, checkShopperRelease would be called by both and `curTime`
  // would run too fast.
  GameTimer::inst()->RemoveTimer(timerId);
  timerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { checkShopperRelease(); });
}

void IndoorRoleSystem::ShowKnownShoppers(const std::string&) {
  // After a new login nobody is known yet, and nobody is to be forgotten for that.
  if (!wereHere_.empty() && ShopperDataProxy::inst()->ShopperCount()) PlaceShoppers(false);
}

Routine IndoorRoleSystem::initShopperList(bool isNewList) {
  co_await NextFrame();
  auto all = ShopperDataProxy::inst()->GetShopperList();
  auto isAtCounter = [](auto& data) { return data->data.shopperState == kShopperAtCounter; };
  // An empty list counts as well, since none_of is true for it.
  if (isNewList && std::ranges::none_of(all, isAtCounter)) Tell("SHOPPEALLNEW");
  // Brings those at the counter to the front and otherwise keeps the order: from A, B, C, D with B
  // and D at the counter it makes B, D, A, C.
  std::ranges::stable_partition(all, isAtCounter);
  for (auto& data : all) {
    bool isWaiting = isAtCounter(data);
    // Without a place at the counter or a saved cell there is nowhere to put him back, so he comes
    // in through the queue.
    if (!isWaiting && !Shopper::SavedCell(data->data.shopperUid)) {
      addWaitShopper(data->data.shopperUid, false);
      continue;
    }
    data->isCacheRamble = !isWaiting;
    // Somebody with a saved cell passes as new. GetShopperStart then accepts a saved cell outside
    // the shop too, and falls back to the start point if something stands on an inside one.
    AddShopper(data, !isWaiting);
    co_await Frames(kFramesForOne);
  }
  // The queue does not wait for CustomersPause here; letting in begins with the next frame.
  releaseWaitShoppers();
}

// ---- Those who come later

void IndoorRoleSystem::NewShopperComing(int uid) {
  auto data = ShopperDataProxy::inst()->GetShopperData(uid);
  if (!data) return;
  if (Shopper* known = GetShopperByUid(uid)) {
    // Somebody who comes while still known here is sent away and refused, not created a second
    // time.
    known->SetState(Wanted::leave);
    Trigger(GameEventType::ShopperEvent::SHOPPER_REFUSE, uid, false);
  } else if (data->data.isGuide != 1) {
    addWaitShopper(uid, data->data.shopperComeType == 1);
  } else if (ShopStands()) {
    // The guide's customer skips the queue and its pauses.
    CallPetToDoor(data->data);
    AddShopper(data, true);
  }
}

void IndoorRoleSystem::addWaitShopper(int uid, bool isInHurry) {
  // A uid stands in the queue once at most; asking again does not move him forward either.
  if (std::ranges::count(waiting_, uid)) return;
  // Of two in a hurry the later one stands in front: 5 and then 6 make the queue begin with 6, 5.
  waiting_.insert(isInHurry ? waiting_.begin() : waiting_.end(), uid);
  if (!isInHurry) return;
  // LetIn may be in the midst of a pause, so it is stopped and the clock is filled up. With a
  // pause of 10, the next count makes 11, which is enough for a release with the whole remaining
  // queue.
  StopRoutine(std::exchange(release_, 0));
  shopperIsReleased = false;
  curTime = WorldPar(Par::CustomersPause);
}

void IndoorRoleSystem::checkShopperRelease() {
  // Done before the checks below, so empty entries go even when nobody may come in.
  std::erase_if(shopperDic, [](auto& entry) { return !entry.second; });
  if (!GuideDataProxy::inst()->CurInfo().isAllOver || shopperIsReleased || waiting_.empty() || !ShopStands())
    return;
  // Counts only calls that pass the checks above. With a pause of 3, two calls merely count and
  // the third lets customers in.
  if (++curTime < WorldPar(Par::CustomersPause)) return;
  curTime = 0;
  releaseWaitShoppers();
}

void IndoorRoleSystem::releaseWaitShoppers() {
  // Asked again because initShopperList comes here without passing checkShopperRelease.
  if (shopperIsReleased || waiting_.empty() || !ShopStands()) return;
  // Set before the routine starts, so that no second LetIn works on the same queue.
  shopperIsReleased = true;
  release_ = IndoorMap::inst()->Run(LetIn(waiting_.size()));
}

Routine IndoorRoleSystem::LetIn(size_t count) {
  co_await NextFrame();
  // `count` is the length of the queue at the release. With 3 waiting and 2 more joining at the
  // end during the pauses, 3 are taken and 2 stay for the next release.
  for (; count > 0 && !waiting_.empty() && ShopStands(); --count) {
    int uid = waiting_.front();
    // Taken out before the pause at the end of the round, so stopping the routine there neither
    // loses nor repeats anybody.
    waiting_.erase(waiting_.begin());
    auto data = ShopperDataProxy::inst()->GetShopperData(uid);
    // Whoever is skipped uses up one of `count` but causes no pause.
    if (!data) continue;
    // He may have given up meanwhile.
    if (data->data.shopperState == kShopperFinished) {
      ShopperDataProxy::inst()->RemoveShopper(uid);
      continue;
    }
    CallPetToDoor(data->data);
    AddShopper(data, true);
    // Comes after the last customer too, so `shopperIsReleased` stays true until this pause is
    // over.
    co_await Seconds(
        RandomBetween(WorldPar(Par::LeastBetweenCustomers), WorldPar(Par::MostBetweenCustomers)));
  }
  // Also reached when the shop no longer stands; whoever is left stays in `waiting_`.
  shopperIsReleased = false;
}

}  // namespace game
