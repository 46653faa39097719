#pragma once
#include "client/core/BaseSystem.h"
#include "client/ui/uiWindow.h"
#include "engine/ui/Text.h"

namespace game {

struct CityUIComp : Holder {
  // What moves in and out together.
  Ref<Node> bottomAniTf, leftAnimTf, rightAnimTf;
  Ref<Button> heroBtn, marketBtn, unionBtn, tBoxBtn, shopBtn, exploreBtn, ruinsBtn, chatBtn;
  Ref<Text> heroIdleCountText;
  // Something waits there.
  Ref<Node> workerRedPoint, obj_marketRedPoint, tBoxRedPoint, chatRedPoint;
};

// The main screen of the town: the way to the shop, the market, the expeditions and all else that lies outside.
class CityMainView : public ViewBase<CityUIComp> {
  SCRIPTED
 public:
  int showType() override { return 0; }
  std::string viewID() override { return ViewPrefabName::CityUI; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override { isShowin = true; }
  // Steps aside for the windows above it.
  void shiftOut() override;
  void shiftIn() override;

  virtual void showSystemBtn();
  virtual void hideSystemBtn();
  virtual void RefreshHeroIdleCount();
  virtual void RefreshRedPoints();
  virtual void UpdateBtnRedDot();

  bool isShowin = true;

 protected:
  void DoShowAnimation() override;
  void DoHideAnimation() override;

 private:
  virtual void Refresh();
  // The button that sends heroes out, where it belongs.
  virtual void PlaceExploreButton();
  virtual void RefreshUnlockBtn();
};

// Tells the town's screen what has changed elsewhere.
class GameCityUIMediator : public BaseSystem {
  SCRIPTED
 protected:
  void AddListeners() override;
};

}  // namespace game
