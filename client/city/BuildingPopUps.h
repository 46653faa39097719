/*
 * Declares three popups for town buildings, each with a Holder of widget references that it
 * reaches as contentPane. Whoever opens one hands it a CityBuildingData through SetData, which
 * fills the popup or hides it.
 */
#pragma once
#include "client/city/CityWidgets.h"
#include "client/ui/PopupView.h"

namespace game {

struct CityBuildingLockDetailUIComp : Holder {
  Ref<Text> buidlingNameTx, buidlingDexTx, jumpDexTx, jumpTx;
  Ref<BuildingPicture> buidlingIcon;
  Ref<Button> closeBtn, jumpBtn;
  Ref<Animator> uiAnimator;
};

// What a locked building waits for, and the way there.
class CityBuildingLockDetailUI : public PopupView<CityBuildingLockDetailUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "CityBuildingLockDetailUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  // May be called again for another building: the jump button is tied anew each time. Hides the
  // popup if data.config is null.
  virtual void SetData(const CityBuildingData& data);

  // SetData ties the jump button to one of these three, chosen by the config's unlock_type.
  virtual void clickLinkCityBuilding(int buildingId);
  virtual void clickLinkWorker(int workerId);
  virtual void gotoShop();
};

struct CityBuildingUpFinishUIComp : Holder {
  Ref<BuildingPicture> buildingIcon;
  Ref<Text> upgradeTips;
  Ref<BuildingGain> gain;
  Ref<Button> continueBtn;
  Ref<Animator> uiAnimator;
};

// A building has a new level: what is better now.
class CityBuildingUpFinishUI : public PopupView<CityBuildingUpFinishUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "CityBuildingUpFinishUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  // The level sound belongs to the showing, so another SetData does not repeat it.
  void onShown() override;
  virtual void SetData(const CityBuildingData& data);
};

struct CityBuildingUnlockInfoUIComp : Holder {
  Ref<Animator> uiAnimator;
};

// Has nothing to say by itself: scripts may fill it.
class CityBuildingUnlockInfoUI : public PopupView<CityBuildingUnlockInfoUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "CityBuildingUnlockInfoUI"; }
  std::string sortingLayerName() override { return "window"; }
  // Unless a script replaces this, the popup closes as soon as it gets its data.
  virtual void SetData(const CityBuildingData&) { hide(); }
};

}  // namespace game
