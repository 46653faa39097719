#pragma once
#include "client/core/BaseSystem.h"
#include "client/ui/MainScreen.h"
#include "engine/ui/Text.h"

namespace game {

struct CityUIComp : Holder {
  Ref<Node> bottomAniTf, leftAnimTf, rightAnimTf;
  Ref<SlotStrip> slots;  // of those who are out
  Ref<Button> heroBtn, marketBtn, unionBtn, tBoxBtn, shopBtn, exploreBtn, ruinsBtn, chatBtn;
  Ref<Text> heroIdleCountText;
  // Something waits there.
  Ref<Node> workerRedPoint, obj_marketRedPoint, tBoxRedPoint, chatRedPoint;
};

// The main screen of the town: the way to the shop, the market, the expeditions and all else that lies outside.
class CityMainView : public MainScreen<CityUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "CityUI"; }
  void onInit() override;

  virtual void RefreshHeroIdleCount();
  virtual void RefreshRedPoints();
  virtual void UpdateBtnRedDot();

  virtual void updateMakeSlots(ESlotAnimType animType);

  // ---- For scripts
  virtual void AllSlotHide();
  virtual void showSystemBtn() { Enter(); }
  virtual void hideSystemBtn() { MovePanelsOut(*contentPane); }

 protected:
  Button* GreatButton() override { return contentPane->exploreBtn; }
  SlotStrip* Slots() override { return contentPane->slots; }
  void Refresh() override;

 private:
  virtual void RefreshUnlockBtn();
};

// Tells the town's screen what has changed elsewhere.
class GameCityUIMediator : public BaseSystem {
  SCRIPTED
 public:
  virtual void refreshCityUIRedPoint();

 protected:
  void AddListeners() override;
};

}  // namespace game
