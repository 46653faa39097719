#pragma once
#include "client/core/BaseSystem.h"
#include "client/stores/CityDataProxy.h"

namespace game {

// Leads from the town's buildings to their windows, and asks the server.
class CityBuildingSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void onBuildingClick(int buildingId);
  virtual void showCityBuildingInvestUI(const CityBuildingData& data);
  virtual void showBuildingUnlockInfoUI(const CityBuildingData& data);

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

  int raisedByHand_ = 0;  // the building in whose window the player has just brought it a new level
};

}  // namespace game
