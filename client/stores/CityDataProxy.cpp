/*
 * Keeps the buildings of the town as shared objects and answers what follows from them: the limit
 * for heroes, the effects of the guilds, and what a school or a bin still needs. Records from the
 * server go through updateBuildingInfo, which changes a known building in place, and signals and
 * events then tell the screens. While some of those events run, answeredBuilding says which
 * building they are about. Answers on rankings are matched to their requests by order alone,
 * through rankingsAsked.
 */
#include "client/stores/CityDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/Logger.h"
#include "client/core/TimeUtils.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/HeroLimits.h"
#include "client/stores/RoleDataProxy.h"

namespace game {

using CityEvents = GameEventType::CityBuildingEvent;

void CityDataProxy::Init() {
  Clear();
  // Both functions look the building up when they are called, so they follow its current level.
  // Without the building or its upgrade row there is no limit at all, which is not the same as a
  // limit of 0.
  heroLevelLimit = []() -> std::optional<int> {
    Building house = inst()->GetBuildingData(CityBuildingId::Heroes);
    if (!house || !house->upgradeConfig) return std::nullopt;
    return int(house->effectVal());
  };
  heroLimitNotice = [] {
    Building house = inst()->GetBuildingData(CityBuildingId::Heroes);
    const BuildingUpgradeConfig* next = house ? house->NextLevel() : nullptr;
    return next ? LocalText("需要{0}级{1}", {Grouped(next->architecture_lv), LocalText(next->name)})
                : LocalText("已达等级上限");
  };
  OnReply(this, &CityDataProxy::getAllCityBuildingDataResp);
  OnReply(this, &CityDataProxy::getCityBuildingDataResp, [this] { onRefused.Fire(); });
  // An answer that never comes still has to leave the queue. If the rankings of 3 and 7 were asked
  // for and the first got lost, the answer for 7 would otherwise be taken for that of 3.
  OnReply(this, &CityDataProxy::getBuildingRankDataResp, [this] { TakeAsked(); });
}

void CityDataProxy::Clear() {
  cityBuildings.clear();
  cityIsInit = false;
  rankingsAsked.clear();
}

CityDataProxy::Building CityDataProxy::GetBuildingData(int buildingId) const {
  auto found =
      std::ranges::find(cityBuildings, buildingId, [](auto& building) { return building->buildingId; });
  return found == cityBuildings.end() ? nullptr : *found;
}

std::vector<CityDataProxy::Building> CityDataProxy::GetAllScienceBuildingData(
    kCityBuildingType buildingType) const {
  std::vector<Building> found = cityBuildings;
  std::erase_if(found, [&](const Building& building) { return !building->Is(buildingType); });
  return found;
}

std::vector<CityDataProxy::Building> CityDataProxy::GetAllCanShowScienceBuildingData() const {
  std::vector<Building> schools = GetAllScienceBuildingData(kCityBuildingType::Science);
  std::erase_if(schools, [](const Building& school) {
    auto worker = RoleDataProxy::inst()->GetWorker(school->config->unlock_id);
    return !school->config->TakesInvestments(!school->IsLocked(),
                                             worker && worker->state == EWorkerState::CanUnlock);
  });
  return schools;
}

CityDataProxy::Building CityDataProxy::GetLackingBuilding(const ResourceBinUpgradeConfig* bin) const {
  Building building = bin ? GetBuildingData(bin->build_id) : nullptr;
  // Null can mean three things: no bin, an unknown building, or one that already allows the bin.
  return building && !bin->IsAllowedBy(!building->IsLocked(), building->level) ? building : nullptr;
}

// ---- What the guilds do

float CityDataProxy::GetExploreGroupRestTimeSpeedUp(int instanceId, bool isLastLv) const {
  return EffectOfGuild(CityBuildingId::Guides, instanceId, isLastLv);
}

float CityDataProxy::GetExploreDropMaterialOutputUp(int itemId, bool isLastLv) const {
  return EffectOfGuild(CityBuildingId::Gatherers, itemId, isLastLv);
}

float CityDataProxy::EffectOfGuild(int buildingId, int key, bool isLastLv) const {
  Building guild = GetBuildingData(buildingId);
  if (!guild || guild->IsLocked()) return 0;
  // isLastLv counts as 1 in the subtraction: at level 5 it asks for the effect of level 4.
  return GuildEffect(key, guild->level - isLastLv, [&](int level) {
    return BuildingUpgradeConfigManager::inst()->GetConfig(buildingId, level);
  });
}

// ---- Replies

void CityDataProxy::updateBuildingInfo(const BuildData& record) {
  Building building = GetBuildingData(record.buildId);
  if (!building) building = cityBuildings.emplace_back(std::make_shared<CityBuildingData>());
  building->SetInfo(record.buildId, record.buildLevel, record.buildState, record.oneSelfCostCount,
                    record.buildCostCount);
}

void CityDataProxy::getAllCityBuildingDataResp(const Reply<Response_City_BuildData>& reply) {
  if (reply->errorCode) return;
  for (const BuildData& record : reply->buildData) updateBuildingInfo(record);
  // Set before the signal, so that listeners already find the list complete. A refused reply
  // leaves the flag as it was.
  cityIsInit = true;
  onFilled.Fire();
  Trigger(CityEvents::HUD_ALLBUILDINGUPREFRESH);
}

void CityDataProxy::getCityBuildingDataResp(const Reply<Response_City_BuildDataChanged>& reply) {
  if (reply->errorCode) return onRefused.Fire();
  Building building = GetBuildingData(reply->buildData.buildId);
  if (!building) return;
  answeredBuilding = building->buildingId;
  // Read before updateBuildingInfo, which overwrites this same object; afterwards no change could
  // be seen.
  int oldState = building->state, oldLevel = building->level;
  updateBuildingInfo(reply->buildData);
  CityBuildingData news(reply->buildData);
  // Opening goes before rising: a building that goes from state 0 to 1 does not fire onRaised,
  // even with a higher level. Going from level 3 to 4 without opening does fire it, and a reply
  // that still says level 3 only sends the new numbers on with INVESTUI_SETDATA.
  if (oldState == 0 && news.state == 1) {
    if (news.config) Logger::Debug("建筑物 ", news.config->name, " 已解锁");
    if (news.Is(kCityBuildingType::Science)) {
      building->isNew = true;
      Trigger(CityEvents::HUD_BUILDINGUPREFRESH, int(CityBuildingId::ScienceLab));
    }
  } else if (oldLevel < news.level) {
    onRaised.Fire(news);
    if (news.Is(kCityBuildingType::Resource)) LogGameEvent("Building_Upgrade");
    if (news.Is(kCityBuildingType::Science)) LogGameEvent("Research_Upgrade");
  } else {
    Trigger(CityEvents::INVESTUI_SETDATA, news);
  }
  answeredBuilding = 0;
  Trigger(CityEvents::HUD_ALLBUILDINGUPREFRESH);
  Trigger(CityEvents::SCIENCELABUI_REFRESH);
}

void CityDataProxy::getBuildingRankDataResp(const Reply<Response_City_BuildingRankData>& reply) {
  // Taken even when the reply is an error, or later answers would go to the wrong building.
  answeredBuilding = TakeAsked();
  if (!reply->errorCode) Trigger(CityEvents::INVEST_REFRESHUNIONRANK, reply->buildTopList);
  answeredBuilding = 0;
}

int CityDataProxy::TakeAsked() {
  if (rankingsAsked.empty()) return 0;
  int building = rankingsAsked.front();
  rankingsAsked.pop_front();
  return building;
}

}  // namespace game
