/*
 * Keeps one record for each customer, by uid, as the server reports him. The full list replaces
 * all the records, while a single change updates a known customer, adds a new one or only reports
 * one who has already finished. Both ways end in SetData, which stores the server's data and then
 * restarts the customer's countdown from it. Windows and figures learn of changes through events,
 * which fire once the record is up to date, except that a removal is announced while the record
 * can still be found.
 */
#include "client/stores/ShopperDataProxy.h"

#include <ranges>

#include "client/config/GameFacts.h"
#include "client/config/SaveManager.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/net/Ask.h"
#include "client/stores/ItemBagProxy.h"

namespace game {

using ShopperEvents = GameEventType::ShopperEvent;

// ---- ShopperData

void ShopperData::SetData(const OneShopper& shopper) {
  data = shopper;
  // Has to follow the copy, as the countdown is set from the new type, state and leaveTime.
  SetTimer();
}

bool ShopperData::IsMissing() const {
  if (!IsTaking(data.shopperType) || data.targetEquipId < 1) return false;
  ItemBagProxy* bag = ItemBagProxy::inst();
  // A warrior's wish is counted by getEquipNumberBySuperQuip, anybody else's by getEquipNumber.
  int held = Is(EShopperType::Warrior) ? bag->getEquipNumberBySuperQuip(data.targetEquipId)
                                       : bag->getEquipNumber(data.targetEquipId);
  // A count of 0 still means one piece: with targetCount 0 he misses it when 0 are held, but not
  // when 1 is.
  return held < std::max(data.targetCount, 1);
}

void ShopperData::SetTimer() {
  // The old countdown goes first, even when no new one follows, so a record has one timer at most.
  // The exchange leaves 0 behind, so the early return below keeps no stale id.
  GameTimer::inst()->RemoveTimer(std::exchange(timerId, 0));
  leaving.Clear();
  bool isLimited = Is(EShopperType::Warrior) && data.shopperState == kShopperAtCounter;
  // Without a time he waits as long as it takes.
  if (!isLimited || !isAutoLeave || data.leaveTime < 1) return;
  leaving.Set(data.leaveTime);
  // The uid is copied into the callback, so the event names the customer for whom the countdown
  // began.
  leaving.Then([this, uid = data.shopperUid] {
    // Somebody may have set the device's clock ahead.
    if (HttpMsgRspdBase::LastServerTime >= leaving.Time()) Trigger(ShopperEvents::SHOPPER_REFUSE, uid, true);
  });
  // Stops at 1, because SetTimer reads anything lower as no limit at all.
  timerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { data.leaveTime = std::max(leaving.Left(), 1); });
}

std::vector<int> ShopperData::GetEquips() const {
  constexpr int kCannotBeSeen = 213010;
  std::vector<int> ids;
  for (const HeroEquip& worn : data.equips) {
    // An equipId of 0 is an empty place and is not looked up; ids without a row are left out as
    // well.
    const EquipQualityConfig* row =
        worn.equipId ? EquipConfigManager::inst()->GetEquipQualityConfig(worn.equipId) : nullptr;
    if (row && row->dressId != kCannotBeSeen) ids.push_back(worn.equipId);
  }
  return ids;
}

const EquipConfig* ShopperData::Worn(const std::function<bool(const EquipDrawingsConfig&)>& fits) const {
  const EquipConfig* last = nullptr;
  for (const HeroEquip& worn : data.equips) {
    const EquipConfig* piece = EquipConfigManager::inst()->GetEquipInfoConfig(worn.equipId);
    // Goes on after a match, so the later piece wins: if the first and third both fit, the third
    // is returned.
    if (piece && fits(*piece->equipDrawingsConfig)) last = piece;
  }
  return last;
}

int ShopperData::GetInitWeaponEquipType_2() const {
  auto* weapon = Worn([](const EquipDrawingsConfig& row) { return row.type == int(EquipType::Weapon); });
  return weapon ? weapon->equipDrawingsConfig->sub_type : -1;
}

const EquipConfig* ShopperData::GetInitShieldEquipCfg() const {
  // Told by sub_type, whereas the weapon above is told by type.
  return Worn([](const EquipDrawingsConfig& row) { return row.sub_type == int(EquipSubType::shield); });
}

// ---- ShopperDataProxy

// Nobody comes before they are known.
static void AskForAllAgain() { AskAgain<Request_Shopper_Data>(1, IsInShop)(); }

void ShopperDataProxy::Init() {
  // Empties the list of cells too; otherwise a second Init would add the same ones again.
  Clear();
  // Gives two cells, (0, 22) and (1, 22), since both ends of each range are included.
  addCanTalkPos(0, 1, 22, 22);
  OnReply(this, &ShopperDataProxy::OnGetShopperDataResp, AskForAllAgain);
  OnReply(this, &ShopperDataProxy::OnShopperStateChangeResp);
  OnReply(this, &ShopperDataProxy::onShopperLookOrnamentalOver);
}

void ShopperDataProxy::Clear() {
  shopperQueueList.clear();
  shopperToIndoorCanTalkPosList.clear();
}

void ShopperDataProxy::addCanTalkPos(int x_start, int x_end, int y_start, int y_end) {
  for (int x = x_start; x <= x_end; ++x)
    for (int y = y_start; y <= y_end; ++y) shopperToIndoorCanTalkPosList.push_back({x, y, 0});
}

ShopperDataProxy::Shoppers ShopperDataProxy::GetShopperList() const {
  auto all = std::views::values(shopperQueueList);
  return {all.begin(), all.end()};
}

std::shared_ptr<ShopperData> ShopperDataProxy::GetShopperData(int uid) const {
  auto found = shopperQueueList.find(uid);
  return found == shopperQueueList.end() ? nullptr : found->second;
}

void ShopperDataProxy::RemoveShopper(int uid) {
  if (!GetShopperData(uid)) return;
  // Fires before the record goes, so listeners can still look him up. An unknown uid fires
  // nothing.
  Trigger(ShopperEvents::SHOPPER_REMOVE, uid);
  // The others are put back in their present sequence, which GetShopperList hands out as the order
  // of arrival.
  for (auto& [other, shopper] : std::exchange(shopperQueueList, {}))
    if (other != uid) shopperQueueList[other] = shopper;
}

std::vector<int> ShopperDataProxy::GetShopperIdList() const {
  std::vector<int> uids;
  for (auto& [uid, shopper] : shopperQueueList) {
    const OneShopper& data = shopper->data;
    if (!IsCommon(data.shopperType) || data.shopperState != kShopperAtCounter) continue;
    IShopperFigure* figure = findFigure(uid);
    // The server's state is not enough: a customer whose figure is still walking to the counter,
    // or who has no figure, is left out.
    if (figure && figure->GetCurState() == MachineShopperState::queuing) uids.push_back(uid);
  }
  return uids;
}

std::string ShopperDataProxy::GetNotLeaveShopperUidList() const {
  std::string list;
  // With 15 finished, the customers 12, 15 and 20 give "12|20"; with nobody left the text is
  // empty.
  for (auto& [uid, shopper] : shopperQueueList)
    if (shopper->data.shopperState != kShopperFinished) list += Concat(list.empty() ? "" : "|", uid);
  return list;
}

// The account is part of the key, so players who share a device keep separate marks.
std::string ShopperDataProxy::VisitKey(int uid) { return Concat(gameFacts.account(), "_shopperPop", uid); }

bool ShopperDataProxy::HasMet(int uid) const { return SaveManager::inst()->GetInt(VisitKey(uid)) == 1; }

std::shared_ptr<ShopperData> ShopperDataProxy::Take(const OneShopper& shopper) {
  auto record = Make<ShopperData>();
  // Must be set before SetData, whose countdown does not start without it. Later changes leave it
  // as it is, so somebody who came without a limit does not get one afterwards.
  record->isAutoLeave = shopper.leaveTime > 0;
  record->SetData(shopper);
  shopperQueueList[shopper.shopperUid] = record;
  return record;
}

void ShopperDataProxy::OnGetShopperDataResp(const Reply<Response_Shopper_Data>& reply) {
  // The present list stays in use until a good answer replaces it.
  if (reply->errorCode) return AskForAllAgain();
  shopperQueueList.clear();
  for (const OneShopper& shopper : reply->shopperList) Take(shopper);
  Trigger(ShopperEvents::SHOPPERDATA_GETEND);
}

void ShopperDataProxy::OnShopperStateChangeResp(const Reply<Response_Shopper_Change>& reply) {
  if (reply->errorCode) return;
  const OneShopper& shopper = reply->shopper;
  int uid = shopper.shopperUid;
  if (auto known = GetShopperData(uid)) {
    // Compared before SetData overwrites the old wish: 5 becoming 8 counts as another wish, 5
    // staying 5 does not. Someone who has finished no longer wishes for anything.
    bool wantsOther =
        known->data.targetEquipId != shopper.targetEquipId && shopper.shopperState != kShopperFinished;
    // Set ahead of the events, so their listeners already read the new flag.
    known->leaveFlag = reply->flag;
    known->SetData(shopper);
    if (wantsOther) Trigger(ShopperEvents::SHOPPER_ReShowPopupCheckOut, uid);
    Trigger(ShopperEvents::SHOPPER_SHOPPERDATACHANGE, uid);
  } else if (shopper.shopperState != kShopperFinished) {
    Take(shopper);
    Trigger(ShopperEvents::SHOPPER_COMING_NEW, uid);
  } else {
    Trigger(ShopperEvents::SHOPPER_COMING_REPECT, uid);
  }
}

}  // namespace game
