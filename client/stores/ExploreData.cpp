/*
 * Turns the server's records about journeys into the client's slots, areas and targets, and
 * derives levels, awards and gains from the config tables. The same object is filled again by
 * later records, so setData has to replace what the record before left. When a party or a boss is
 * due, an event asks for news; the state itself changes with the next record.
 */
#include "client/stores/ExploreData.h"

#include "client/config/SellPrice.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"

namespace game {
namespace {

using ExploreEvents = GameEventType::ExploreEvent;

}  // namespace

// ---- ExploreSlotData

void ExploreSlotData::setData(const ExploreSlot& slot) {
  slotId = slot.slotId;
  exploreId = slot.exploreId;
  exploreTotalTime = slot.exploreTotalTime;
  exploreState = slot.exploreState;
  exploreType = slot.exploreType;
  useItemId = slot.useItemId;
  slotType = slot.slotType;
  heroInfoUIds = slot.heroInfoUIds;
  std::erase_if(heroInfoUIds, [](int uid) { return uid <= 0; });
  homecoming.Set(slot.exploringRemainTime);
  // Tests the state copied above, so it has to come after it. The slot's id is read when the time
  // is up.
  if (isExploring()) homecoming.Then([this] { Trigger(ExploreEvents::REQUEST_EXPLORESLOTREFRESH, slotId); });
}

// ---- ExploreItemData

// All areas open their targets at the levels of the first one.
void ExploreItemData::setData(int kind, int what, int group, int unlocked) {
  type = kind;
  id = what;
  unlockState = unlocked;
  awards.clear();
  // Kinds 1 to 3 stand at index 0 to 2 of the table, so kind 2 reads index 1. A boss without a row
  // keeps his level but has no awards.
  if (kind != int(kExploreTarget::Boss)) {
    unlockLevel = AreaLevels().GetConfigDataByTypeAndIndex(4, kind - 1, false, 1);
    awards = {what};
    return;
  }
  unlockLevel = AreaLevels().GetConfigDataByTypeAndIndex(5, 0, false, 1);
  if (auto* boss = ExploreInstanceConfigManager::inst()->GetConfigByGroupId(group))
    awards = {boss->drop1_id, boss->drop2_id, boss->drop3_id};
}

// ---- ExploreGroup

JourneyBuffs BuffsNow() { return JourneyBuffs::Of(priceFacts.globalBuff, priceFacts.unionBuff); }

float ExploreGroup::ExploreTimePercent() const {
  JourneyBuffs buffs = BuffsNow();
  // The two reductions multiply instead of adding up: 20 and 10 leave 0.8 * 0.9 = 0.72, not 0.7.
  return exploreTimePercent * (1 - buffs.speed / 100) * (1 - buffs.unionSpeed / 100);
}

void ExploreGroup::MakeTargets() {
  int group = groupData.groupId;
  auto* boss = ExploreInstanceConfigManager::inst()->GetConfigByGroupId(group);
  // Without a row explores stays empty, and the next setData tries again.
  if (!boss) return;
  explores.resize(4);
  for (int type = 1; type <= 3; ++type)
    explores[size_t(type - 1)].setData(type, MaterialOf(*boss, type), group, 0);
  explores[3].setData(int(kExploreTarget::Boss), boss->boss_id, group, 0);
  unlockNextExploreLevel = AreaLevels().GetConfigDataByTypeAndIndex(5, 0, true, group);
  for (int i = 0; i < 3; ++i)
    dfficLevel[size_t(i)] = AreaLevels().GetConfigDataByTypeAndIndex(5, i, false, 1);
}

void ExploreGroup::setData(const ExploreGroupData& data) {
  groupData = data;
  if (explores.empty()) MakeTargets();
  // Back to the defaults first, or gains of the record before would remain. An area that is not
  // open keeps the defaults.
  static_cast<AreaGains&>(*this) = {};
  if (isOpen())
    for (auto* row : AreaLevels().GetSameGroupData(data.groupId, data.level))
      Apply(*row, [](int id) { return ExploreInstanceConfigManager::inst()->GetConfig(id); });
  for (size_t i = 0; i < explores.size(); ++i) explores[i].unlockState = openTargets[i];
  auto boss = EBossExploreState(data.bossExploreState);
  bool isAway = boss == EBossExploreState::EB_FightIng || boss == EBossExploreState::EB_Wait;
  bossEnd.Set(data.bossRemainTime);
  // Replacing the owner destroys the one that the timer before was given.
  countdown_ = std::make_unique<Object>();
  if (data.bossRemainTime > 0)
    GameTimer::inst()->AddTimer(countdown_.get(), 1, data.bossRemainTime,
                                [this] { groupData.bossRemainTime = bossEnd.Left(); });
  if (openTargets[3] && isAway) bossEnd.Then([] { Trigger(ExploreEvents::REQUEST_EXPLOREGROUPDATA); });
}

}  // namespace game
