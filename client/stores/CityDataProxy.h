#pragma once
#include <deque>

#include "client/config/FurnitureUpgradeConfig.h"
#include "client/core/IDataModelProx.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/CityBuildingData.h"

namespace game {

// The town, which grows with what the player and his neighbours invest. The server decides what opens and rises.
class CityDataProxy : public TSingletonHotfix<CityDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Building = std::shared_ptr<CityBuildingData>;

  void Init() override;
  void Clear() override;

  // Null for one that the server has never spoken of.
  virtual Building GetBuildingData(int buildingId) const;
  // All of one type, whatever it is.
  virtual std::vector<Building> GetAllScienceBuildingData(kCityBuildingType buildingType) const;
  // The schools that can take investments: open ones, and those whose worker can be hired.
  virtual std::vector<Building> GetAllCanShowScienceBuildingData() const;

  // ---- What the guilds do for expeditions: parts of 1. With `isLastLv` what they did one level lower.
  // How much faster heroes recover who come from an area.
  virtual float GetExploreGroupRestTimeSpeedUp(int instanceId, bool isLastLv) const;
  // How much more of an item parties bring home.
  virtual float GetExploreDropMaterialOutputUp(int itemId, bool isLastLv) const;

  // The building with what a level of such a bin needs of it, unless that has been reached.
  virtual Building GetLackingBuilding(const ResourceBinUpgradeConfig* bin) const;

  std::vector<Building> cityBuildings;  // in the order in which they came
  bool cityIsInit = false;              // the whole list has come
  // What the event that runs now is about; events do not all say so.
  int answeredBuilding = 0;
  std::deque<int> rankingsAsked;             // of these buildings; answers come in the same order
  Signal<> onRefused;                        // an investment, or no answer came to it
  Signal<> onFilled;                         // the server has told all of it anew
  Signal<const CityBuildingData&> onRaised;  // it has a new level

 private:
  virtual float EffectOfGuild(int buildingId, int key, bool isLastLv) const;
  virtual void updateBuildingInfo(const BuildData& record);

  virtual void getAllCityBuildingDataResp(const Reply<Response_City_BuildData>& reply);
  virtual void getCityBuildingDataResp(const Reply<Response_City_BuildDataChanged>& reply);
  virtual void getBuildingRankDataResp(const Reply<Response_City_BuildingRankData>& reply);
  // Whose ranking has come, or never will.
  virtual int TakeAsked();
};

}  // namespace game
