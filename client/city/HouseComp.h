#pragma once
#include "client/core/InputEventListener.h"
#include "client/stores/CityDataProxy.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutFile.h"
#include "engine/ui/Text.h"

namespace game {

// The plate over a building of the town: its name, how far its level is, and whether the player can invest. Its widgets
// stand in the layout "city/HousePlate".
class HouseComp : public Holder {
  SCRIPTED
 public:
  Ref<Image> lvImg;
  Ref<Text> nameText, canInvestText;
  Ref<Slider> lvProgress;
  Ref<Node> lockTF, unLockTF, redPointObj;
  // Lies in the world below the plate, so that a finger can still drag the town there.
  Ref<InputEventListener> eventListener;
  std::function<void()> unLockHandler, lockHandler;
  float moveBase = 110, unLockCommonMoveDis = 110;  // 125 of them are a unit of the world
  float roof = 0;                                   // a building higher than the others, in the world

  // From the town's store. Before that knows the building, an empty one is shown.
  virtual void setHouseInfo(int houseid);

  void Awake() override;
  void LateUpdate() override;
  void OnDestroy() override;

 private:
  using Building = CityDataProxy::Building;
  virtual void Lift(float height);
  virtual void ShowProgress(const std::vector<Building>& buildings);
  virtual bool CanInvest(const CityBuildingData& building);
};

}  // namespace game
