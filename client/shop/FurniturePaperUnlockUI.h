#pragma once
#include "client/config/FurnitureConfig.h"
#include "client/ui/Buttons.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Text.h"

namespace game {

struct FurniturePaperUnlockUIComp : Holder {
  Ref<Text> titleText, msgTx;
  Ref<Button> closeBtn;
  Ref<BuyButton> goldBtn, gemBtn;
  Ref<GUIIcon> icon;
  Ref<Animator> uiAnimator;
};

// Sells a wallpaper or a floor, once and for good.
class FurniturePaperUnlockUI : public PopupView<FurniturePaperUnlockUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "FurniturePaperUnlockUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void setbuyInfo(int currEditId, const std::function<void()>& okcallback);

  // ---- For scripts: whether he can pay is asked when he presses
  virtual void setbuyInfo(int currEditId, bool meet, const std::function<void()>& okcallback);

 private:
  virtual void Buy();

  std::function<void()> _okcallback;
};

// Asks whether to buy this floor or wallpaper; `pay` does it.
void BuyPaper(int furnitureId, const std::function<void()>& pay);

}  // namespace game
