/*
 * Keeps the player's slots and areas up to date with the server's replies and tells windows and
 * scripts about it. A handler first deals with an error, then updates the stores, and fires its
 * signals last, so that listeners read the new state. Replies find their slot or area by id and
 * refill it, and new ones are appended. A party that comes home passes through two steps: its
 * reply is kept in currExploreData with a copy of how things were before, and OpenExploreEndUI
 * later hands it out once.
 */
#include "client/stores/ExploreDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/CityDataProxy.h"
#include "client/stores/ESlotAnimType.h"
#include "client/stores/RoleDataProxy.h"

namespace game {
namespace {

using ExploreEvents = GameEventType::ExploreEvent;

// Several parties may be on the same journey.
std::string NoticeOf(const ExploreSlotData& party) {
  return Concat("Explore_", party.exploreId, "_", party.slotId);
}

std::string ReturnText(const ExploreSlotData& party) {
  // A journey id without a row gives no text. The place name is translated first and then put into
  // the translated sentence.
  auto* row = ExploreInstanceConfigManager::inst()->GetConfig(party.exploreId);
  return row ? LocalText("您的英雄小队在{0}已完成探索，快来收取战利品！", {LocalText(row->instance_name)})
             : "";
}

// Returns a copy of the pointer, not a reference: several callers pass the temporary list from
// exploreSlotList(), which is gone after the call. Null when nothing fits.
template <class List, class Fits>
auto FirstOf(const List& list, Fits fits) -> typename List::value_type {
  auto found = std::ranges::find_if(list, fits);
  return found == list.end() ? nullptr : *found;
}

}  // namespace

void ExploreDataProxy::Init() {
  Clear();
  // Given to the requests for which a window may be waiting. The two handlers of slot data pass
  // nothing, and the one for areas takes back its wish to open the window instead.
  auto lost = [this] { onLost.Fire(); };
  OnReply(this, &ExploreDataProxy::GetBuySlotData, lost);
  OnReply(this, &ExploreDataProxy::GetExploreStartData, lost);
  OnReply(this, &ExploreDataProxy::GetExploreUnlockData, lost);
  OnReply(this, &ExploreDataProxy::GetExploreSlotData);
  OnReply(this, &ExploreDataProxy::GetImmediatelyData, lost);
  OnReply(this, &ExploreDataProxy::GetExploreSlotRefreshData);
  OnReply(this, &ExploreDataProxy::GetGroupData, [this] { isOpenExplorePanel = false; });
  OnReply(this, &ExploreDataProxy::GetExploreEndData, lost);
  OnReply(this, &ExploreDataProxy::GetExploreVipReward, lost);
}

// Nothing of one player is left for the next; what a closed window still holds asks for nothing.
void ExploreDataProxy::Clear() {
  // The moments are cleared while the lists still lead to them. A slot or area that somebody else
  // holds lives on after the lists are emptied, and its moment would still raise a request.
  for (auto& slot : slotList) slot->homecoming.Clear();
  for (auto& group : groups_) group->bossEnd.Clear();
  slotList.clear();
  groups_.clear();
  heroInfos.clear();
  exploreGroupData = {};
  currExploreData = nullptr;
  curSlotId = slotType = 0;
  isOpenExplorePanel = needShowRefugePanel = ranOutOfRounds = false;
}

// Does more than test: an error is also announced through onRefused, so call it once for a reply.
// The handlers for slot data, slot refresh and areas test errorCode themselves and stay silent.
bool ExploreDataProxy::IsRefused(const HttpMsgRspdBase& reply) const {
  if (reply.errorCode) onRefused.Fire(Refused(reply.errorCode));
  return reply.errorCode != 0;
}

// ---- Places for parties

std::vector<ExploreDataProxy::Slot> ExploreDataProxy::exploreSlotList() const {
  // Sorts a copy, so slotList keeps the order of arrival. Slots with equal time left keep that
  // order too. The result is a snapshot and does not reorder itself as time passes.
  auto sorted = slotList;
  std::ranges::stable_sort(sorted, {}, [](auto& slot) { return slot->exploringRemainTime(); });
  return sorted;
}

int ExploreDataProxy::SlotIdleCount() const {
  return int(std::ranges::count_if(slotList, [](auto& slot) { return slot->isIdle(); }));
}
bool ExploreDataProxy::HasFinishExplore() const { return GetFinishedSlotData() != nullptr; }
ExploreDataProxy::Slot ExploreDataProxy::GetSlotDataById(int slotId) const {
  return FirstOf(slotList, [slotId](auto& slot) { return slot->slotId == slotId; });
}
ExploreDataProxy::Slot ExploreDataProxy::GetMakeSlotByIndex(int index) const {
  // The index counts in the sorted list, so the same index may mean another slot after a refresh.
  // To keep hold of a slot, use its id.
  return index >= 0 && index < slotCount() ? exploreSlotList()[size_t(index)] : nullptr;
}
ExploreDataProxy::Slot ExploreDataProxy::GetFreeSlotData() const {
  return FirstOf(exploreSlotList(), [](auto& slot) { return slot->isIdle(); });
}
ExploreDataProxy::Slot ExploreDataProxy::GetFinishedSlotData() const {
  return FirstOf(exploreSlotList(), [](auto& slot) { return slot->isFinished(); });
}
ExploreDataProxy::Slot ExploreDataProxy::GetRefugeSlotData() const {
  // A tower slot without a journey does not count.
  return FirstOf(exploreSlotList(), [](auto& slot) { return slot->isRefuge() && slot->exploreId; });
}

std::vector<int> ExploreDataProxy::GetAllWorkEquipMakeSlot() const {
  std::vector<int> ids;
  for (auto& slot : slotList)
    if (!slot->isIdle()) ids.push_back(slot->slotId);
  return ids;
}

int ExploreDataProxy::GetSlotIdByHeroUid(int heroUid) const {
  // A hero is looked for in whatever state the slot is. As setData drops uids of 0 and less,
  // asking for 0 gives -1.
  Slot slot =
      FirstOf(slotList, [heroUid](auto& one) { return std::ranges::count(one->heroInfoUIds, heroUid); });
  return slot ? slot->slotId : -1;
}

// Always gives back a slot, known or new, which is why callers use the result without a test for
// null.
ExploreDataProxy::Slot ExploreDataProxy::SetSlot(const ExploreSlot& record) {
  Slot slot = GetSlotDataById(record.slotId);
  if (!slot) return AddSlotData(record);
  slot->setData(record);
  return slot;
}
// Does not look whether the id is known already. A second slot with the same id would never be
// found by GetSlotDataById, which stops at the first; SetSlot makes that check.
ExploreDataProxy::Slot ExploreDataProxy::AddSlotData(const ExploreSlot& record) {
  Slot slot = slotList.emplace_back(Make<ExploreSlotData>());
  slot->setData(record);
  return slot;
}

// For the time when the game is closed.
void ExploreDataProxy::AnnounceReturn(const ExploreSlotData& slot) const {
  // Needs a slot that setData has already filled, because the time of the notice comes from
  // homecoming.
  if (!slot.isExploring() || !PlatformManager::inst()) return;
  PlatformManager::inst()->AddLocalNotice("Cragholm", "", ReturnText(slot), 1, slot.homecoming.Time(),
                                          NoticeOf(slot));
}

void ExploreDataProxy::GetExploreSlotData(const Reply<Response_ExploreSlot_Data>& reply) {
  if (reply->errorCode) return;
  // Slots are added here but not removed, so another count means there are more. With 3 known
  // slots and a reply of 4 records, one of them new, the count goes from 3 to 4 and onSlot fires
  // once, after the last record is stored.
  int before = slotCount();
  for (const ExploreSlot& record : reply->exploreSlotList) {
    AnnounceReturn(*SetSlot(record));
    Trigger(ExploreEvents::RESPONSE_SETADVENTUREDATA, record.slotId);
  }
  if (slotCount() != before) onSlot.Fire(false);
  Trigger(ExploreEvents::EXPLORE_UPDATESLOTDATA, ESlotAnimType::Normal);
  Trigger(GameEventType::REFRESHMAINUIREDPOINT);
}

void ExploreDataProxy::GetExploreSlotRefreshData(const Reply<Response_Explore_Refresh>& reply) {
  if (reply->errorCode) return;
  // Holds a single record here, in spite of its name. If the party is still exploring, setData has
  // armed homecoming again, so the server is asked once more when the new time is up.
  Slot slot = SetSlot(reply->exploreSlotList);
  if (slot->isFinished() && !slot->isRefuge()) onBack.Fire(ReturnText(*slot));
  // The refuge is redrawn by the scripts, and its return is not announced through onBack.
  if (slot->isRefuge())
    Tell("RefreshUI_RefugeAdventure", slot->slotId);
  else
    Trigger(ExploreEvents::RESPONSE_SETADVENTUREDATA, slot->slotId);
  Trigger(ExploreEvents::EXPLORE_UPDATESLOTDATA, ESlotAnimType::Refresh);
  Trigger(GameEventType::REFRESHMAINUIREDPOINT);
}

void ExploreDataProxy::GetBuySlotData(const Reply<Response_Explore_BuySlot>& reply) {
  if (IsRefused(*reply)) return;
  SetSlot(reply->exploreSlot);
  onSlot.Fire(true);
  Trigger(ExploreEvents::EXPLORE_UPDATESLOTDATA, ESlotAnimType::Normal);
}

// ---- Areas

ExploreDataProxy::Group ExploreDataProxy::GetGroupDataByGroupId(int groupId) const {
  return FirstOf(groups_, [groupId](auto& group) { return group->groupData.groupId == groupId; });
}

FindsRange ExploreDataProxy::FindsFor(const ExploreInstanceConfigData& journey, int target,
                                      float boostFactor) const {
  Group group = GetGroupDataByGroupId(journey.instance_group);
  // Targets 1 to 3 stand at index 0 to 2 of dropCount, so target 2 reads dropCount[1]. Another
  // target, or an area that is not known yet, adds nothing.
  int more = group && target >= 1 && target <= 3 ? group->dropCount[size_t(target - 1)] : 0;
  float gatherers = CityDataProxy::inst()->GetExploreDropMaterialOutputUp(MaterialOf(journey, target), false);
  return FindsOf(journey, target, more, boostFactor, gatherers, BuffsNow());
}

ExploreDataProxy::Group ExploreDataProxy::AddExploreData(const ExploreGroupData& record, bool isLast) {
  // Tested before anything is stored, so a record that no table knows neither creates an area nor
  // changes one. It also skips the step to the area behind it.
  if (ExploreInstanceLvConfigManager::inst()->GetSameGroupData(record.groupId, record.level).empty()) {
    LogError("没有", record.groupId, "这个id并且等级为", record.level, "的数据");
    return nullptr;
  }
  Group group = GetGroupDataByGroupId(record.groupId);
  if (!group) group = groups_.emplace_back(Make<ExploreGroup>());
  group->setData(record);
  // Needs the gains that setData has just worked out. Just the areas that are in the list and
  // still have state 0 move up; an open one is left alone.
  for (int next : group->nextAreas)
    if (Group other = GetGroupDataByGroupId(next); other && !other->groupData.groupState)
      other->groupData.groupState = int(EExploreGroupState::CanUnlock);
  // AddNextGroup calls back into this method, but with isLast false, so it goes one area further
  // and stops.
  if (isLast) AddNextGroup();
  return group;
}

// Behind the last open area the player sees one more.
void ExploreDataProxy::AddNextGroup() {
  // Relies on areas arriving in the order of their ids. With area 3 open and last, area 4 is added
  // if it has a row. It is not open, so the next call ends here until 4 is unlocked; then 5
  // follows.
  if (groups_.empty() || !groups_.back()->isOpen()) return;
  int next = groups_.back()->groupData.groupId + 1;
  if (GetGroupDataByGroupId(next) || !ExploreInstanceConfigManager::inst()->JudgeHasTargetGroupData(next))
    return;
  // The new area can be unlocked at once if an area in the list already leads to it. Otherwise it
  // is shown with state 0, and AddExploreData raises that later.
  bool isReached = std::ranges::any_of(
      groups_, [next](auto& group) { return std::ranges::count(group->nextAreas, next) > 0; });
  AddExploreData({.groupId = next,
                  .level = 1,
                  .bossExploreState = int(EBossExploreState::EB_Idle),
                  .groupState = isReached ? int(EExploreGroupState::CanUnlock) : 0});
}

void ExploreDataProxy::GetGroupData(const Reply<Response_Explore_Data>& reply) {
  // Taken back before the error is looked at, so a failed reply cannot make a later one open the
  // window unasked.
  bool isAwaited = std::exchange(isOpenExplorePanel, false);
  if (reply->errorCode) return;
  auto countOpen = [this] {
    return std::ranges::count_if(groups_, [](auto& group) { return group->isOpen(); });
  };
  auto before = countOpen();
  const auto& areas = reply->exploreGroupData;
  // Compares addresses, so exactly the last element counts as last, even if another has the same
  // content. With no areas the loop does not run, and back() is not called on an empty list.
  for (const ExploreGroupData& record : areas) AddExploreData(record, &record == &areas.back());
  if (countOpen() != before) onUnlocked.Fire(false);
  onAreas.Fire(isAwaited);
}

void ExploreDataProxy::GetExploreUnlockData(const Reply<Response_Explore_Unlock>& reply) {
  if (IsRefused(*reply)) return;
  AddExploreData(reply->exploreGroupData, true);
  onUnlocked.Fire(true);
}

// ---- A party leaves, and comes home

void ExploreDataProxy::GetExploreStartData(const Reply<Response_Explore_Start>& reply) {
  if (IsRefused(*reply)) return;
  // Unlike SetSlot, this adds no slot for an unknown id; the rest of the reply is still used.
  if (Slot slot = GetSlotDataById(reply->exploreSlot.slotId)) {
    slot->setData(reply->exploreSlot);
    AnnounceReturn(*slot);
  }
  for (const HeroInfo& hero : reply->heroInfo) RoleDataProxy::inst()->AddHeroData(hero);
  if (auto* row = ExploreInstanceConfigManager::inst()->GetConfig(reply->exploreSlot.exploreId))
    LogGameEvent(Concat("Explore_map_0", row->instance_group));
  // A boss who is being fought waits for nobody else.
  if (reply->exploreSlot.exploreType == int(kExploreTarget::Boss))
    Trigger(ExploreEvents::REQUEST_EXPLOREGROUPDATA);
  onLeft.Fire();
  Trigger(ExploreEvents::EXPLORE_UPDATESLOTDATA, ESlotAnimType::Normal);
}

void ExploreDataProxy::GetImmediatelyData(const Reply<Response_Explore_Immediately>& reply) {
  if (IsRefused(*reply)) return;
  Slot slot = SetSlot(reply->exploreSlot);
  // The id of the notice is built from the slot after its update, so it matches the one announced
  // only if the reply still carries the same journey.
  if (!slot->isExploring() && PlatformManager::inst())
    PlatformManager::inst()->RemoveOneNotificationWithID(NoticeOf(*slot));
  onHurried.Fire(slot->slotId);
}

// Has to run before the reply is stored, since it reads the old values from the areas and from
// RoleDataProxy. An unknown area leaves exploreGroupData as it was.
void ExploreDataProxy::RememberLast(const Response_Explore_End& reply) {
  heroInfos.clear();
  if (Group group = GetGroupDataByGroupId(reply.exploreGroupData.groupId))
    exploreGroupData = {
        .groupId = group->groupData.groupId, .level = group->groupData.level, .exp = group->groupData.exp};
  for (const HeroInfo& hero : reply.heroInfo) {
    auto known = RoleDataProxy::inst()->GetHeroDataByUid(hero.heroUid);
    if (!known) continue;
    // A new object with the values copied, because the reply's hero goes into RoleDataProxy right
    // after this and the old numbers are needed for comparison.
    auto& before = heroInfos.emplace_back(Make<RoleHeroData>());
    before->uid = known->uid;
    before->level = known->level;
    before->exp = known->exp;
    before->fightingNum = known->fightingNum;
    before->intelligence = known->intelligence;  // what a level takes depends on it
    before->config = known->config;
  }
}

void ExploreDataProxy::GetExploreEndData(const Reply<Response_Explore_End>& reply) {
  if (IsRefused(*reply)) return;
  // The order matters: first the old values are saved, then slot, area and heroes are overwritten,
  // and onHome comes last. A party from the tower brings no area to update.
  RememberLast(*reply);
  currExploreData = reply;
  if (Slot slot = GetSlotDataById(reply->exploreSlot.slotId)) slot->setData(reply->exploreSlot);
  if (reply->exploreSlot.slotType != int(EExploreSlotType::Tower)) AddExploreData(reply->exploreGroupData);
  for (const HeroInfo& hero : reply->heroInfo) RoleDataProxy::inst()->AddHeroData(hero);
  onHome.Fire(*reply);
}

bool ExploreDataProxy::HasDamagedEquip() const {
  // Answers from the kept reply, so it is false again once OpenExploreEndUI has taken that.
  return currExploreData &&
         std::ranges::any_of(currExploreData->heroInfo, [](auto& hero) { return hero.brokenEquip.equipId; });
}

std::shared_ptr<RoleHeroData> ExploreDataProxy::GetLastHeroDataByUid(int uid) const {
  return FirstOf(heroInfos, [uid](auto& hero) { return hero->uid == uid; });
}

void ExploreDataProxy::OpenExploreEndUI() {
  // Emptied before any signal, so a second call, even from a listener, ends in onNoResult. The
  // local pointer keeps the reply alive while onResult runs, and slotType stays for wasInRefuge.
  auto last = std::exchange(currExploreData, nullptr);
  if (!last) return onNoResult.Fire();
  slotType = last->exploreSlot.slotType;
  // A resultState other than 0 is a defeat. With two of three attackers dead the rounds ran out;
  // with all three dead the party was beaten, and this is false. An empty list of attackers also
  // gives false.
  ranOutOfRounds = last->resultState &&
                   !std::ranges::all_of(last->combatReport.result.attacker, &CombatResultFighter::dead);
  onResult.Fire(*last);
}

void ExploreDataProxy::GetExploreVipReward(const Reply<Response_Explore_RewardVip>& reply) {
  if (!IsRefused(*reply)) onVipReward.Fire();
}

}  // namespace game
