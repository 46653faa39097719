#pragma once
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Text.h"

namespace game {

struct ConfirmUIComp : Holder {
  Ref<Button> closeBtn, okBtn;
  Ref<Text> headTxt, explainTxt, priceTxt;
  Ref<GUIIcon> itemIcon, priceIcon;
  Ref<Animator> uiAnimator;
};

// Asks whether to pay for something. Scripts fill it and say what OK does.
class ConfirmView : public PopupView<ConfirmUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "ConfirmUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override {
    contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
    contentPane->okBtn->clicked.Add(this, [this] {
      if (onOk) onOk();
    });
  }

  std::function<void()> onOk;
};

}  // namespace game
