#pragma once
#include "client/stores/RewardedVideoDataProxy.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Text.h"

namespace game {

struct AdSeletUIComp : Holder {
  Ref<Animator> uiAnimator;
  Ref<Text> titleText, msgText, okBtnText, adBtntext;
  Ref<Button> AdBtn, okBtn, closebtn;
  Ref<GUIIcon> resIcon;
  Ref<Node> confimImg;  // between the first press, which asks, and the second, which pays
};

// Lets the player choose between an advert and a price.
class AdSeletUIView : public PopupView<AdSeletUIComp> {
  SCRIPTED
 public:
  ShowType showType() override { return ShowType::beside; }
  std::string viewID() override { return "MsgBox_AdSeletUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  virtual void updateUI(const admsgboxInfo& adInfo);

 private:
  // Some time after the last advert.
  virtual void ShowPause();
  virtual void Choose(const std::function<void()>& way);

  admsgboxInfo currInfo;
};

}  // namespace game
