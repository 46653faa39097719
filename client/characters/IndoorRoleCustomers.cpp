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

void IndoorRoleSystem::AddListeners_Shopper() {
  using Events = GameEventType::ShopperEvent;
  EventController* events = EventController::inst();
  events->AddListener(Events::SHOPPERDATA_GETEND, this, &IndoorRoleSystem::UpdateStartShopper);
  events->AddListener(Events::SHOPPER_COMING_NEW, this, &IndoorRoleSystem::NewShopperComing);
  events->AddListener(Events::SHOPPER_REMOVE, this, [this](int uid) { shopperDic.erase(uid); });
  // The rest is for one of them, if he is here.
  auto tell = [&](std::string_view event, auto act) {
    events->AddListener(event, this, [this, act](int uid) {
      if (Shopper* shopper = GetShopperByUid(uid)) act(*shopper);
    });
  };
  tell(Events::SHOPPER_COMING_REPECT, [](Shopper& shopper) { shopper.DestroySelf(); });
  tell(Events::SHOPPER_SHOPPERDATACHANGE, [](Shopper& shopper) { shopper.OnDataChange(); });
  tell(Events::SHOPPER_SellItem, [](Shopper& shopper) { shopper.SellItem(); });
  tell(Events::SHOPPER_Bargaining, [](Shopper& shopper) { shopper.Bargaining(); });
  tell(Events::SHOPPER_StopBargaining, [](Shopper& shopper) { shopper.StopBargaining(); });
  tell(Events::SHOPPER_ReShowPopupCheckOut, [](Shopper& shopper) { shopper.ShowPopupCheckOut(); });
  tell(Events::SHOPPER_HIDEBUBBLE, [](Shopper& shopper) { shopper.HidePopup(); });
  events->AddListener(Events::SHOPPER_ChangeEquip, this, [this](int uid, int equipId) {
    if (Shopper* shopper = GetShopperByUid(uid)) shopper->ChangeEquip(equipId);
  });
  events->AddListener(Events::Shopper_ChangeAIstate, this, [this](int uid, EAIReadyToLeave type) {
    if (Shopper* shopper = GetShopperByUid(uid)) shopper->readyLeaveType = type;
  });
  events->AddListener(Events::SHOPPER_SHOWALLANIM, this, [this] {
    for (Shopper* shopper : GetAllShopperList()) shopper->ShowPopupCheckOut();
    Tell("SETSHOPKEEPERACHEIVEMENTSTATE", true);
  });
}

Shopper* IndoorRoleSystem::GetShopperByUid(int uid) {
  auto found = shopperDic.find(uid);
  return found == shopperDic.end() ? nullptr : found->second.Get();
}

std::vector<Shopper*> IndoorRoleSystem::GetAllShopperList() {
  std::vector<Shopper*> shoppers;
  for (auto& [uid, shopper] : shopperDic)
    if (shopper) shoppers.push_back(shopper);
  return shoppers;
}

void IndoorRoleSystem::SetShopperHeadTipsVisible(bool visible) {
  for (Shopper* shopper : GetAllShopperList()) shopper->Attacher()->SetVisible(visible);
}

Shopper* IndoorRoleSystem::AddShopper(const std::shared_ptr<ShopperData>& data, bool isNew) {
  int uid = data->data.shopperUid;
  if (Shopper* known = GetShopperByUid(uid)) {
    known->shopperData = data;
    return nullptr;
  }
  Shopper* shopper = IndoorMap::inst()->CreateShopper(data, isNew);
  shopperDic[uid] = shopper;
  return shopper;
}

void IndoorRoleSystem::ClearShoppers() {
  if (GameTimer* timer = GameTimer::inst()) timer->RemoveTimer(std::exchange(timerId, 0));
  StopRoutine(std::exchange(arrival_, 0));
  StopRoutine(std::exchange(release_, 0));
  shopperIsReleased = false;
  for (Shopper* shopper : GetAllShopperList()) {
    wereHere_.push_back(shopper->shopperUid);
    shopper->Clear();
  }
  shopperDic.clear();
}

// ---- Those who are here when the player comes

void IndoorRoleSystem::UpdateStartShopper() {
  if (!ShopStands()) return;
  // Who has left meanwhile leaves nothing behind.
  for (int uid : std::exchange(wereHere_, {}))
    if (!ShopperDataProxy::inst()->GetShopperData(uid)) Shopper::Forget(uid);
  for (Shopper* shopper : GetAllShopperList())
    if (!ShopperDataProxy::inst()->GetShopperData(shopper->shopperUid)) shopper->SetState(Wanted::leave);
  StopRoutine(arrival_);
  StopRoutine(std::exchange(release_, 0));
  shopperIsReleased = false;
  waiting_.clear();
  arrival_ = IndoorMap::inst()->Run(initShopperList());
  GameTimer::inst()->RemoveTimer(timerId);
  timerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { checkShopperRelease(); });
}

Routine IndoorRoleSystem::initShopperList() {
  co_await NextFrame();
  auto all = ShopperDataProxy::inst()->GetShopperList();
  auto isAtCounter = [](auto& data) { return data->data.shopperState == kShopperAtCounter; };
  if (std::ranges::none_of(all, isAtCounter)) Tell("SHOPPEALLNEW");
  std::ranges::stable_partition(all, isAtCounter);
  for (auto& data : all) {
    bool isWaiting = isAtCounter(data);
    if (!isWaiting && !Shopper::SavedCell(data->data.shopperUid)) {
      addWaitShopper(data->data.shopperUid, false);
      continue;
    }
    data->isCacheRamble = !isWaiting;
    AddShopper(data, !isWaiting);
    co_await Frames(kFramesForOne);
  }
  releaseWaitShoppers();
}

// ---- Those who come later

void IndoorRoleSystem::NewShopperComing(int uid) {
  auto data = ShopperDataProxy::inst()->GetShopperData(uid);
  if (!data) return;
  if (Shopper* known = GetShopperByUid(uid)) {
    known->SetState(Wanted::leave);
    Trigger(GameEventType::ShopperEvent::SHOPPER_REFUSE, uid, false);
  } else if (data->data.isGuide != 1) {
    addWaitShopper(uid, data->data.shopperComeType == 1);
  } else if (ShopStands()) {
    CallPetToDoor(data->data);
    AddShopper(data, true);
  }
}

void IndoorRoleSystem::addWaitShopper(int uid, bool isInHurry) {
  if (std::ranges::count(waiting_, uid)) return;
  waiting_.insert(isInHurry ? waiting_.begin() : waiting_.end(), uid);
  if (!isInHurry) return;
  StopRoutine(std::exchange(release_, 0));
  shopperIsReleased = false;
  curTime = WorldPar(Par::CustomersPause);
}

void IndoorRoleSystem::checkShopperRelease() {
  std::erase_if(shopperDic, [](auto& entry) { return !entry.second; });
  if (!GuideDataProxy::inst()->CurInfo().isAllOver || shopperIsReleased || waiting_.empty() || !ShopStands())
    return;
  if (++curTime < WorldPar(Par::CustomersPause)) return;
  curTime = 0;
  releaseWaitShoppers();
}

void IndoorRoleSystem::releaseWaitShoppers() {
  if (shopperIsReleased || waiting_.empty() || !ShopStands()) return;
  shopperIsReleased = true;
  release_ = IndoorMap::inst()->Run(LetIn(waiting_.size()));
}

Routine IndoorRoleSystem::LetIn(size_t count) {
  co_await NextFrame();
  for (; count > 0 && !waiting_.empty() && ShopStands(); --count) {
    int uid = waiting_.front();
    waiting_.erase(waiting_.begin());
    auto data = ShopperDataProxy::inst()->GetShopperData(uid);
    if (!data) continue;
    // He may have given up meanwhile.
    if (data->data.shopperState == kShopperFinished) {
      ShopperDataProxy::inst()->RemoveShopper(uid);
      continue;
    }
    CallPetToDoor(data->data);
    AddShopper(data, true);
    co_await Seconds(
        RandomBetween(WorldPar(Par::LeastBetweenCustomers), WorldPar(Par::MostBetweenCustomers)));
  }
  shopperIsReleased = false;
}

}  // namespace game
