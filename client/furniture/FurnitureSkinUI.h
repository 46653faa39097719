#pragma once
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "engine/ui/Text.h"

namespace game {

struct FurnitureSkinUIComp : Holder {
  Ref<Button> closeBtn, leftBtn, rightBtn, buyBtn;
  Ref<GUIIcon> titleImg, buyMoneyIcon;
  Ref<Text> titleTx, buyMoneyTx;
  Ref<ListView> superList;
  Ref<Node> ownObj;
  Ref<Animator> uiAnimator;
};

// Other looks for a piece of furniture. What it shows and sells is up to scripts.
class FurnitureSkinUI : public PopupView<FurnitureSkinUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "FurnitureSkinUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override {
    contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  }

 protected:
  void DoHideAnimation() override { HideView(); }
};

}  // namespace game
