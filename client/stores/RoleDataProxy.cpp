/*
 * Keeps the heroes, hero slots, recruits and exchange offers of the player as the server last told
 * them. Init ties each kind of reply to one handler; a handler writes the reply into the stores
 * first and then fires a signal or triggers an event, so that listeners find the new state. Heroes
 * live in heroDic, and HeroList is a plain copy made anew after each change there. A change of
 * several heroes takes two replies: the answer leaves its reason in roleHeroState, and the push
 * that follows uses it up. Dressed heads are kept apart from the heroes and have to be refreshed
 * or removed on their own.
 */
#include "client/stores/RoleDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/config/SaveManager.h"
#include "client/config/ShopConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/UserDataProxy.h"

namespace game {
namespace {

using RoleEvents = GameEventType::RoleEvent;

constexpr const char* kPartyChoice = "Activity_DeadRisingEvent.RefreshUI_Activity_DeadRising_SelectHeroUI";

}  // namespace

// Can run again for another player: it clears the stores first and takes its old level listener
// off before adding a new one.
void RoleDataProxy::Init() {
  Clear();
  // Looks the proxy up at each call instead of holding on to this. An unknown worker gives no
  // value rather than level 0.
  gameFacts.workerLevel = [](int workerId) -> std::optional<int> {
    auto worker = RoleDataProxy::inst()->GetWorker(workerId);
    return worker ? std::optional(worker->level) : std::nullopt;
  };
  UserDataProxy* user = UserDataProxy::inst();
  // Without this a second Init would leave two listeners, and each rise in level would be checked
  // twice.
  user->onLevelUp.Remove(levelUp_);
  // The signal brings the old level; the new one is read from the player when it fires.
  levelUp_ = user->onLevelUp.Add(
      this, [this, user](uint32_t old) { CheckHasNewExhcangeHero(int(old), int(user->playerData->level)); });

  OnReply(this, &RoleDataProxy::GetWorkerMakeExpData);
  OnReply(this, &RoleDataProxy::GetWorkerChangeData);
  OnReply(this, &RoleDataProxy::GetRoleData);
  OnReply(this, &RoleDataProxy::CreatNewFieldCom);
  OnReply(this, &RoleDataProxy::GetRecruitListData);
  OnReply(this, &RoleDataProxy::RecruitsRefreshed, [this] { RecruitsStay(); });
  OnReply(this, &RoleDataProxy::GetBuyNewHero);
  OnReply(this, &RoleDataProxy::GetChangeEquip);
  OnReply(this, &RoleDataProxy::getOneHeroAllEquips);
  OnReply(this, &RoleDataProxy::GetHeroRenameData);
  OnReply(this, &RoleDataProxy::GetFireHeroData);
  OnReply(this, &RoleDataProxy::GetHeroUseItemData);
  OnReply(this, &RoleDataProxy::GetHeroRecover);
  OnReply(this, &RoleDataProxy::GetHeroTransferData);
  OnReply(this, &RoleDataProxy::GetHeroRefreshData);
  OnReply(this, &RoleDataProxy::GetHeroChangeData);
  OnReply(this, &RoleDataProxy::GetRepairEquipData);
  OnReply(this, &RoleDataProxy::GetHeroExchangeListData);
  OnReply(this, &RoleDataProxy::GetHeroExchangeData);
  OnReply(this, &RoleDataProxy::GetHeroStatusItemData);
}

// Nothing of one player is left for the next.
void RoleDataProxy::Clear() {
  _workerDic.clear();
  // The callback that RoleHeroData::setData leaves in stateEnd holds a bare pointer to its hero.
  // It is dropped here, so that a hero whom a window still holds does not ask the server for a
  // refresh under the next player.
  for (auto& [uid, hero] : heroDic) hero->stateEnd.Clear();
  heroDic.clear();
  HeroList.clear();
  heroExchangeDic.clear();
  heroExchangeList.clear();
  recruitList.clear();
  heroFieldCount = refreshCount = costType = costValue = 0;
  hasCanBuyField = recruitIsRefreshing = recruitIsNew = exchangeIsNew = false;
  // Here max means that no answer waits for its push.
  roleHeroState = kRoleHeroChange::max;
  tempInfo = nullptr;
  enterType = slotComType = buyHeroIndex = buyHeroCostType = exchangeHeroId = 0;
  curExploreSelectHeroIndex = curRefugeSelectHeroIndex = 0;
  // Below 0 means that no window of the cards is open; GetHeroChangeData tests for that.
  curSelectItemId = -1;
  nextRecruits.Clear();
  ClearHeroGraphicDressCache();
}

// Fires onRefused as a side effect, so call it once for a reply. Handlers that look at errorCode
// themselves pass over an error without telling the player.
bool RoleDataProxy::IsRefused(const HttpMsgRspdBase& reply) const {
  if (reply.errorCode) onRefused.Fire(Refused(reply.errorCode));
  return reply.errorCode != 0;
}

// ---- Heroes

RoleDataProxy::Hero RoleDataProxy::AddHeroData(const HeroInfo& info) {
  auto known = heroDic.find(info.heroUid);
  // A known hero keeps his object: whoever holds the pointer sees the new values, and setData can
  // compare the new level with the old one.
  Hero hero = known == heroDic.end() ? Make<RoleHeroData>() : known->second;
  hero->setData(info);
  heroDic[info.heroUid] = hero;
  UpdateList();
  return hero;
}

// Stores the hero like AddHeroData and keeps a copy of the bare message in tempInfo, which later
// changes of the stored hero do not touch.
void RoleDataProxy::RecordHeroData(const HeroInfo& info) {
  tempInfo = std::make_shared<HeroInfo>(info);
  AddHeroData(info);
}

// An unknown uid is logged and changes nothing. The dressed head is left alone; who wants it gone
// calls removeHeroGraphicDress as well, as GetFireHeroData does.
void RoleDataProxy::RemoveHeroData(int heroUid) {
  auto known = heroDic.find(heroUid);
  if (known == heroDic.end()) return LogError("没有Uid为", heroUid, "的英雄数据");
  known->second->stateEnd.Clear();
  heroDic.erase(known);
  UpdateList();
}

// The map is ordered by uid, so heroes 7, 3 and 5 come out as 3, 5, 7, and any sorting done on
// HeroList is lost. Do not call this, or what leads to it, while walking through HeroList.
void RoleDataProxy::UpdateList() {
  HeroList.clear();
  for (auto& [uid, hero] : heroDic) HeroList.push_back(hero);
}

RoleDataProxy::Hero RoleDataProxy::GetHeroDataByUid(int uid) const {
  auto known = heroDic.find(uid);
  if (known != heroDic.end()) return known->second;
  LogError("没有uid是", uid, "的英雄数据");
  return nullptr;
}

void RoleDataProxy::ReSetHeroRedPoints() {
  for (auto& hero : HeroList) hero->hasRedPoint = 0;
}

void RoleDataProxy::GetRoleData(const Reply<Response_Hero_Data>& reply) {
  if (reply->errorCode) return;
  if (heroFieldCount != reply->heroFieldLimit) onSlot.Fire();
  UpdateFields(reply->heroFieldLimit);
  // Whoever is not named has left.
  const Heroes before = HeroList;
  // Walks through the copy, because RemoveHeroData rebuilds HeroList at each removal. The copy
  // also keeps those who left alive until onHeroes has fired.
  for (const Hero& hero : before)
    if (!std::ranges::count(reply->heroList, hero->uid, &HeroInfo::heroUid)) RemoveHeroData(hero->uid);
  for (const HeroInfo& hero : reply->heroList) AddHeroData(hero);
  for (const WorkerInfo& worker : reply->workerList) SetWorkerInfo(worker, true, -1);
  // Carries those who were here before this reply. Whoever stayed is the same object and has the
  // new values by now; a hero who came with this reply is not among them.
  onHeroes.Fire(before);  // an answer that said so may have been lost
  Trigger(GameEventType::REFRESHMAINUIREDPOINT);
}

// ---- Heads

DressUpBase* RoleDataProxy::DressHead(int id, const CharacterManager::Looks& looks) {
  // The first request for an id makes an empty entry, which is filled below. Heroes and offers
  // share this map.
  Ref<DressUpBase>& head = heroGraphicDressDic[id];
  CharacterManager* manager = CharacterManager::inst();
  // The figure is made once and waits under heroGraphicCacheParent; later calls just dress it
  // again.
  if (!head) {
    head = manager->CreateFigureObjectSync(nullptr, true);
    head->GetNode()->SetName(ToText(id));
    head->GetNode()->SetParent(heroGraphicCacheParent, false);
  }
  manager->ReSetCharacter(head, looks.body, looks.dressIds, looks.gender, true,
                          [](DressUpBase* dressed) { dressed->Play("idle", true); });
  // The cache owns the figure. The pointer is good until the head is removed or the cache is
  // cleared.
  return head;
}

void RoleDataProxy::resetHeroGraphicDress(const Hero& hero) { DressHead(hero->uid, PortraitOf(*hero)); }
void RoleDataProxy::resetHeroGraphicDress(const Exchange& offer) {
  // The empty list means that an offer is shown without any pieces of equipment.
  DressHead(offer->id, PortraitOf(offer->cfg, offer->gender, offer->roleDress, {}));
}
// Hands out a kept head as it is, without dressing it again. When there is neither a head nor a
// hero, the callback is not called.
void RoleDataProxy::resetHeroGraphicDress(int heroUid, const std::function<void(DressUpBase*)>& callback) {
  auto kept = heroGraphicDressDic.find(heroUid);
  DressUpBase* head = kept == heroGraphicDressDic.end() ? nullptr : kept->second.Get();
  // The hero is looked up just when no head is kept, so a kept head causes no line in the log even
  // if its id belongs to no hero.
  if (Hero hero = head ? nullptr : GetHeroDataByUid(heroUid)) head = DressHead(heroUid, PortraitOf(*hero));
  if (head && callback) callback(head);
}

// A head that nobody has asked for yet is not made here; the first request will dress it from the
// current data. The hero must not be null.
void RoleDataProxy::RefreshHead(const Hero& hero) {
  if (heroGraphicDressDic.contains(hero->uid)) resetHeroGraphicDress(hero);
}

void RoleDataProxy::removeHeroGraphicDress(int heroUid) {
  // The entry leaves the map before its node is destroyed, so the cache does not hold a destroyed
  // figure. An unknown uid gives an empty handle, and nothing happens.
  if (auto head = heroGraphicDressDic.extract(heroUid); head && head.mapped())
    head.mapped()->GetNode()->Destroy();
}
// Starts from the first entry each round, as each removal takes away the one it stood on.
void RoleDataProxy::ClearHeroGraphicDressCache() {
  while (!heroGraphicDressDic.empty()) removeHeroGraphicDress(heroGraphicDressDic.begin()->first);
}

// Dresses every hero, and makes the heads that are not there yet, unlike RefreshHead.
void RoleDataProxy::ResetHeroGraphicDressCache() {
  for (auto& hero : HeroList) resetHeroGraphicDress(hero);
}
void RoleDataProxy::ResetHeroExchangeGraphicCache() {
  for (auto& offer : heroExchangeList) resetHeroGraphicDress(offer);
}

// ---- Slots

void RoleDataProxy::UpdateFields(int count) {
  heroFieldCount = count;
  // With 10 slots the price of the 11th is looked up. No row means that there is no further slot
  // to buy, and the flag stays false. The flag is worked out from gold and level at this moment,
  // not when they change later.
  auto* next = FieldConfigManager::inst()->GetFieldConfig(FieldCostConfig::kHero, count + 1);
  auto& player = UserDataProxy::inst()->playerData;
  hasCanBuyField = next && player && player->gold >= next->money && int(player->level) >= next->level;
}

// The window leaves slotComType and the values that go with it before it asks for the slot. The
// count is written before the next step is triggered, so that step already finds room. Another
// slotComType than 0, 1 or 2 goes on with nothing.
void RoleDataProxy::CreatNewFieldCom(const Reply<Response_Hero_FieldUnlock>& reply) {
  if (IsRefused(*reply)) return;
  UpdateFields(reply->heroFieldLimit);
  onSlot.Fire();
  // Goes on with what the slot was needed for.
  if (slotComType == 0) Trigger(RoleEvents::REQUEST_BUYHERO, buyHeroIndex, buyHeroCostType);
  if (slotComType == 1) Trigger(RoleEvents::RESPONSE_HEROTYPECHANGE, 0);
  if (slotComType == 2) Trigger(RoleEvents::REQUEST_HEROEXCHANGE, exchangeHeroId);
}

// ---- Recruits

void RoleDataProxy::GetRecruitListData(const Reply<Response_Hero_BuyList>& reply) {
  if (reply->errorCode) return;
  costType = reply->refreshCostType;
  costValue = reply->refreshCostValue;
  refreshCount = reply->recruitRefreshCount;
  // The offers are made anew, so a place in the list stands for the place in the latest reply, and
  // objects from an earlier list are no longer updated.
  recruitList.clear();
  for (const EnlistHeroInfo& offer : reply->enlistHeroList)
    recruitList.emplace_back(std::make_shared<RoleRecruitData>())->setRecruitData(offer);
  AwaitRecruits(reply->nextRefreshTime);
  // At 1 the change counts as finished at once. Otherwise recruitIsRefreshing is left as it is,
  // and the bar is told before the list.
  if (SaveManager::inst()->GetInt("RoleRecruitAnimSkipFlag", true) == 1)
    recruitIsRefreshing = false;
  else
    Trigger(RoleEvents::RESPONSE_RECRUITLISTBAR);
  Trigger(RoleEvents::RESPONSE_RECRUITLIST);
  // AwaitRecruits may have changed recruitIsNew.
  Trigger(GameEventType::REFRESHMAINUIREDPOINT);
}

// The new ones come with a list of their own.
void RoleDataProxy::RecruitsRefreshed(const Reply<Response_Hero_BuyListRefresh>& reply) {
  // After a refusal the old recruits stay. The script hook runs either way, so a script that fills
  // it has to look at errorCode itself.
  if (IsRefused(*reply)) RecruitsStay();
  GetRecruitListRefreshData(reply);
}

// The flag falls before the event, so that whoever redraws the list finds the change over.
void RoleDataProxy::RecruitsStay() {
  recruitIsRefreshing = false;
  Trigger(RoleEvents::RESPONSE_RECRUITLIST);
}

// If the recruits are not timed, nothing is new and no wait is set. If they are, 0 seconds means
// new ones are there now, and 90 seconds sets a wait that asks for the list when it ends.
void RoleDataProxy::AwaitRecruits(int seconds) {
  bool isTimed = WorldPar(Par::HasTimedRecruits, 1) != 0;
  recruitIsNew = isTimed && seconds < 1;
  // An earlier wait must not ask for the list on top of the new one.
  nextRecruits.Clear();
  // A list that is due already sets no wait, or each reply with 0 seconds could bring about the
  // next request.
  if (!isTimed || recruitIsNew) return;
  nextRecruits.Set(seconds);
  nextRecruits.Then([] { Trigger(RoleEvents::REQUEST_RECRUITLIST); });
}

void RoleDataProxy::GetBuyNewHero(const Reply<Response_Hero_Buy>& reply) {
  if (IsRefused(*reply)) return;
  LogGameEvent("Recruit_Hero");
  // Stored before onHired fires, so that listeners can look the uid up.
  AddHeroData(reply->newHero);
  onHired.Fire(reply->newHero.heroUid);
}

// ---- Exchange

bool RoleDataProxy::CanTake(const HeroExchangeInfoData& offer) const {
  // The player is null until his data are there; then nothing can be taken. Gold and level may be
  // exactly what is asked.
  auto& player = UserDataProxy::inst()->playerData;
  return offer.IsWaiting() && player && player->gold >= offer.unlockCost &&
         int(player->level) >= offer.unlockLevel;
}

// Merges the offers by id: a known one is updated in place, and one that the reply does not name
// stays.
void RoleDataProxy::AddExchanges(const std::vector<ExchangeHeroInfo>& offers) {
  for (const ExchangeHeroInfo& offer : offers) {
    Exchange entry = GetExchangeDataById(offer.id);
    // Has to be read before setData overwrites the state.
    bool wasLocked = entry && entry->state == int(EHeroExchangeState::Lock);
    if (!entry) entry = heroExchangeDic[offer.id] = std::make_shared<HeroExchangeInfoData>();
    entry->setData(offer);
    // Marks an offer that was locked until now and can be paid at once: at 500 gold and level 10
    // it counts for a player with 600 gold at level 12. An offer seen for the first time does not
    // count. The flag is raised here and not lowered.
    exchangeIsNew = exchangeIsNew || (wasLocked && CanTake(*entry));
  }
  heroExchangeList = heroFrontExchangeList();
  std::ranges::reverse(heroExchangeList);
  Tell("HeroOffersChanged");
}

// Marks offers whose level was passed by this rise, the old level left out and the new one
// included: from 9 to 12 those for 10, 11 and 12 count, one for 9 does not. Gold is not looked at
// here.
void RoleDataProxy::CheckHasNewExhcangeHero(int lastLv, int curLv) {
  for (auto& [id, entry] : heroExchangeDic)
    if (entry->IsWaiting() && lastLv < entry->unlockLevel && entry->unlockLevel <= curLv)
      exchangeIsNew = true;
}

// An error is passed over silently here, whereas GetHeroExchangeData tells the player.
void RoleDataProxy::GetHeroExchangeListData(const Reply<Response_Hero_ExchangeList>& reply) {
  if (!reply->errorCode) AddExchanges(reply->exchangeHeroList);
}
void RoleDataProxy::GetHeroExchangeData(const Reply<Response_Hero_Exchange>& reply) {
  if (!IsRefused(*reply)) AddExchanges(reply->exchangeHeroList);
}

// ---- Changes of one hero

void RoleDataProxy::GetChangeEquip(const Reply<Response_Hero_Equip>& reply) {
  if (IsRefused(*reply)) return;
  if (Hero hero = GetHeroDataByUid(reply->heroUid)) {
    hero->WearEquip(reply->equipField, reply->equip);
    // Comes after WearEquip, since the head is dressed from the slots.
    RefreshHead(hero);
  }
  // An onOrOff of 0 means that the piece was put on, so the listener gets true.
  onDressed.Fire(reply->heroUid, reply->onOrOff == 0);
}

void RoleDataProxy::getOneHeroAllEquips(const Reply<Response_Hero_EquipAuto>& reply) {
  if (IsRefused(*reply)) return;
  if (Hero hero = GetHeroDataByUid(reply->heroUid)) {
    // Slots that the reply does not name keep their pieces. The head is dressed once after all of
    // them.
    for (const HeroEquip& piece : reply->equip) hero->WearEquip(piece.equipPosId, piece);
    RefreshHead(hero);
  }
  Trigger(RoleEvents::RESPONSE_HEROEQUIPAUTO, reply->heroUid);
}

void RoleDataProxy::GetHeroRenameData(const Reply<Response_Hero_Setting>& reply) {
  if (IsRefused(*reply)) return;
  AddHeroData(reply->hero);
  onRenamed.Fire(reply->hero.heroUid);
}

void RoleDataProxy::GetFireHeroData(const Reply<Response_Hero_Fire>& reply) {
  if (IsRefused(*reply)) return;
  // He may have been told of it before the answer.
  if (heroDic.contains(reply->hero.heroUid)) RemoveHeroData(reply->hero.heroUid);
  // Done even if the hero was gone already, because RemoveHeroData leaves the head in the cache.
  removeHeroGraphicDress(reply->hero.heroUid);
  onDismissed.Fire(reply->hero.heroUid);
}

void RoleDataProxy::GetHeroTransferData(const Reply<Response_Hero_Transfer>& reply) {
  if (IsRefused(*reply)) return;
  // The hat and its colour depend on the profession, so a kept head has to be dressed again.
  RefreshHead(AddHeroData(reply->hero));
  onTransferred.Fire(reply->hero.heroUid);
}

void RoleDataProxy::GetHeroStatusItemData(const Reply<Response_Hero_UseHeroStatusItem>& reply) {
  if (IsRefused(*reply)) return;
  AddHeroData(reply->heroInfo);
  Trigger(RoleEvents::RESPONSE_SETHEROINFODATA, reply->heroInfo.heroUid);
  Tell("HeroSeedsUsed");
}

void RoleDataProxy::GetRepairEquipData(const Reply<Response_Hero_FixBrokenEquip>& reply) {
  if (IsRefused(*reply)) return;
  RefreshHead(AddHeroData(reply->heroInfo));
  Trigger(RoleEvents::RESPONSE_REPAIREQUIPDATA);
}

// Answers, among others, the request that a hero sends when the time of his state runs out; see
// RoleHeroData::setData. An error is not shown to the player.
void RoleDataProxy::GetHeroRefreshData(const Reply<Response_Hero_DataRefresh>& reply) {
  if (reply->errorCode) return;
  onHeroes.Fire({AddHeroData(reply->hero)});
  Tell(kPartyChoice);
  Trigger(GameEventType::REFRESHMAINUIREDPOINT);  // he is idle now
}

// ---- Changes of several, each after the answer that says why

void RoleDataProxy::GetHeroUseItemData(const Reply<Response_Hero_UseItem>& reply) {
  // Notes the reason and nothing else; the changed heroes come with the push that
  // GetHeroChangeData handles. Another itemUse than 0 leaves no reason.
  if (!IsRefused(*reply) && reply->itemUse == 0) roleHeroState = kRoleHeroChange::UseExpItem;
}

void RoleDataProxy::GetHeroRecover(const Reply<Response_Hero_Recover>& reply) {
  if (!IsRefused(*reply)) roleHeroState = kRoleHeroChange::UseRestItem;
}

void RoleDataProxy::GetHeroChangeData(const Reply<Response_Hero_Change>& reply) {
  if (reply->errorCode) return;
  const std::vector<HeroInfo>& heroes = reply->heroList;
  // Takes the reason and resets it in one step, even when the push names no heroes, so that a
  // later push is not taken for the same change. Without a reason the heroes of the push are not
  // stored, and just the notices at the end go out.
  kRoleHeroChange why = std::exchange(roleHeroState, kRoleHeroChange::max);
  if (why != kRoleHeroChange::max && !heroes.empty()) {
    // Has to stay before the loop: listeners compare the message with the hero as he still is in
    // the store.
    if (why == kRoleHeroChange::UseExpItem) onTaught.Fire(heroes.front());
    for (const HeroInfo& hero : heroes) AddHeroData(hero);
    // Without the window of the cards whoever else shows him has to hear of it.
    if (why == kRoleHeroChange::UseExpItem && curSelectItemId < 0)
      Trigger(RoleEvents::RESPONSE_SETHEROINFODATA, heroes.front().heroUid);
    if (why == kRoleHeroChange::UseRestItem) {
      // Keeps the first hero of the push as the message had him.
      tempInfo = std::make_shared<HeroInfo>(heroes.front());
      onRested.Fire(heroes);
    }
    if (why == kRoleHeroChange::ExploreImmediately) Trigger(RoleEvents::RESPONSE_HEROSHIFTIN);
  }
  Tell(kPartyChoice);
  Trigger(GameEventType::REFRESHMAINUIREDPOINT);
}

}  // namespace game
