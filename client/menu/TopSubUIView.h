#pragma once
#include "client/ui/PopupView.h"

namespace game {

struct TopSubUIComp : Holder {
  Ref<Button> acheivementBtn, emailBtn, moneyBoxBtn, settingBtn, bgBtn, rankBtn, exchangeBtn;
  Ref<Node> emailRedPoint, acheivementRedPoint, settingRedPoint;
  Ref<Animator> uiAnimator;
};

// The buttons behind the one for settings. Any of them closes it.
class TopSubUIView : public PopupView<TopSubUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "TopSubUI"; }
  std::string sortingLayerName() override { return "popup_2"; }
  ShowType showType() override { return ShowType::stays; }
  void onInit() override;
  void onShown() override;
  virtual void UpdateRedDots();

 private:
  // Closes and goes on, unless the player's level is too low.
  NOT_REFLECTED void Wire(Button* button, const std::function<void()>& action, int level = 0);
};

}  // namespace game
