#pragma once
#include "client/city/HouseComp.h"
#include "client/core/BaseSystem.h"
#include "client/stores/CityDataProxy.h"

namespace game {

class CityBuildingInvestUI;
class ScienceLabUI;

// Leads from the town's buildings to their windows, and asks the server.
class CityBuildingSystem : public BaseSystem {
  SCRIPTED
 public:
  // For scripts: the windows that were opened last.
  Ref<CityBuildingInvestUI> _investUI;
  Ref<ScienceLabUI> _scienceLabUI;

  virtual void onBuildingClick(int buildingId);
  virtual void showCityBuildingInvestUI(const CityBuildingData& data);
  virtual void showBuildingUnlockInfoUI(const CityBuildingData& data);

  // The plates over the town's buildings, by the building's id.
  std::map<int, Ref<HouseComp>> cityBuildingHudDic;
  virtual void addHouseHudById(int buildingId, const Ref<HouseComp>& hud);
  virtual void refreshHouseInfoHudById(int buildingId);
  virtual void refreshHouseInfoHuds();
  virtual void clearHouseHuds();

 protected:
  void AddListeners() override;

 private:
  virtual void showScienceLabUI();
  virtual void showBuildingUpFinishUI(const CityBuildingData& data);
  virtual void showBuildingLockDetailUI(const CityBuildingData& data);
  virtual void turnPageCityBuildingInvestUI(bool isLeft, int buildingId);

  // ---- News for windows that are open
  virtual void hideCityBuildingInvestUI();
  virtual void investUISetData(const CityBuildingData& data);
  virtual void investRefreshUnionRank(const std::vector<BuildTopList>& list);
  virtual void scienceUIRefresh();

  virtual void request_getBuildingData();
  virtual void request_investBuilding(int buildingId, int moneyType, int costCount);
  virtual void request_buildingRankData(int buildingId);
  // An answer that got lost may have brought a level.
  virtual void OnRelink();
};

}  // namespace game
