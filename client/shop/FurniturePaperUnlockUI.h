#pragma once
#include "client/config/FurnitureConfig.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Text.h"

namespace game {

struct FurniturePaperUnlockUIComp : Holder {
  Ref<Text> titleText, msgTx, goldCostTx, gemCostTx;
  Ref<Button> closeBtn, goldBtn, gemBtn;
  Ref<Button> gemAffirmObj;  // a price in gems is pressed twice
  Ref<GUIIcon> icon;
  Ref<Animator> uiAnimator;
};

// Sells a wallpaper or a floor, once and for good.
class FurniturePaperUnlockUI : public PopupView<FurniturePaperUnlockUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::FurniturePaperUnlockUI; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  // `meet`: the player has the money.
  virtual void setbuyInfo(int currEditId, bool meet, const std::function<void()>& okcallback);

 private:
  virtual void Buy();

  const FurnitureConfig* row_ = nullptr;
  bool _meet = false;
  std::function<void()> _okcallback;
};

// Asks whether to buy this floor or wallpaper; `pay` does it.
void BuyPaper(int furnitureId, const std::function<void()>& pay);

}  // namespace game
