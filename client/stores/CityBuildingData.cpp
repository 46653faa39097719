/*
 * Joins one building's server record with its table rows and derives progress, picture and effect
 * text from them. SetInfo fills the record and looks up the rows of the building and its level;
 * the other methods only read them and test them for null.
 */
#include "client/stores/CityBuildingData.h"

#include "client/config/ExploreConfig.h"
#include "client/config/GameFacts.h"
#include "client/core/StaticConstants.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"

namespace game {

CityBuildingData::CityBuildingData(const BuildData& record) {
  SetInfo(record.buildId, record.buildLevel, record.buildState, record.oneSelfCostCount,
          record.buildCostCount);
}

void CityBuildingData::SetInfo(int _id, int _level, int _state, int _oneSelfCostCount, int _unionCostCount) {
  buildingId = _id;
  constexpr int kMost = 1'000'000'000;  // room to reckon with it
  level = std::clamp(_level, 0, kMost);
  state = _state;
  oneSelfCostCount = _oneSelfCostCount;
  // The order matters: LevelRow needs buildingId and level, and Is needs config. A functional
  // building leaves the shared count untouched.
  config = BuildingConfigManager::inst()->GetConfig(_id);
  upgradeConfig = LevelRow(level);
  if (!Is(kCityBuildingType::Functional)) unionAllShareCostCount = std::clamp(_unionCostCount, 0, kMost);
}

const BuildingUpgradeConfig* CityBuildingData::LevelRow(int ofLevel) const {
  return BuildingUpgradeConfigManager::inst()->GetConfig(buildingId, ofLevel);
}

const BuildingUpgradeConfig* CityBuildingData::NextOrLast() const {
  const BuildingUpgradeConfig* next = NextLevel();
  return next ? next : upgradeConfig;
}

// click_num adds up over the levels. With 100 for level 2 and 150 for level 3, a level 3 building
// at 120 shows costCount 20 and needClickCount 50; with no lower row, 0 is taken off.
int CityBuildingData::clicksBefore() const {
  const BuildingUpgradeConfig* before = LevelRow(level - 1);
  return before ? before->click_num : 0;
}

std::string CityBuildingData::GetIconAndAtlas(std::string& atlas, int buildingLevel) const {
  if (!config) return "";
  // Set first as the fallback: the branches below replace it only together with an icon they have
  // found, so atlas and icon match. Without config it is not touched.
  atlas = config->atlas;
  if (Is(kCityBuildingType::Resource)) return config->icon;
  if (WaitsFor(kCityBuildingUnlockType::NeedOneWorker)) {
    auto worker = RoleDataProxy::inst()->GetWorker(config->unlock_id);
    if (worker && worker->config) {
      atlas = StaticConstants::roleHeadIconAtlasName;
      return worker->config->icon;
    }
    LogError("未获取到对应工匠 工匠ID ： ", config->unlock_id);
    return config->icon;
  }
  // Goes by the level passed in, while the fallback is the row of the building's own level.
  const BuildingUpgradeConfig* next = LevelRow(buildingLevel + 1);
  if (!next) next = upgradeConfig;
  if (next && buildingId == CityBuildingId::Gatherers) {
    if (auto item = ItemBagProxy::inst()->GetItem(next->effect_id)) {
      atlas = item->row->atlas;
      return item->row->icon;
    }
  }
  if (next && buildingId == CityBuildingId::Guides) {
    if (auto* area = ExploreInstanceConfigManager::inst()->GetConfigByGroupId(next->effect_id)) {
      atlas = StaticConstants::exploreAtlas;
      return area->instance_icon;
    }
  }
  return config->icon;
}

std::string CityBuildingData::GetValueTipStr(bool nextLevel) const {
  const BuildingUpgradeConfig* row = nextLevel ? NextOrLast() : upgradeConfig;
  if (!row) return "";
  std::string of;
  if (buildingId == CityBuildingId::Guides) {
    auto* area = ExploreInstanceConfigManager::inst()->GetConfigByGroupId(row->effect_id);
    if (area) of = LocalText(area->instance_name);
  } else if (buildingId == CityBuildingId::Gatherers) {
    auto item = ItemBagProxy::inst()->GetItem(row->effect_id);
    if (item) of = LocalText(item->row->name);
  }
  // `of` stays empty for other buildings or when nothing was found, and is passed all the same.
  return LocalText(row->effect_dec, {of});
}

}  // namespace game
