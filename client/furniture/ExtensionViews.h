#pragma once
#include "client/config/ShopConfig.h"
#include "client/ui/Buttons.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"

namespace game {

struct ExtensionPanelComp : Holder {
  Ref<Text> area_OldCount_Txt, area_NewCount_Txt, space_OldCount_Txt, space_NewCount_Txt,
      upgrade_NeedTime_Txt;
  Ref<BuyButton> upgradeBtn, upgradeImmediatelyBtn;
  Ref<Button> closeBtn;
  Ref<Image> oldPfb, newImg;  // a piece of floor: the model for the others, and how a new one looks
  Ref<Grid> blocks;
  Ref<Animator> uiAnimator;
};

// Offers the next size of the shop.
class ExtensionPanelView : public PopupView<ExtensionPanelComp> {
  SCRIPTED
 public:
  ShowType showType() override { return ShowType::stays; }
  std::string viewID() override { return ViewPrefabName::ExtensionPanel; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;

  // Which pieces of a floor of the new size were not there before; row by row.
  static std::vector<bool> NewBlocks(int oldX, int oldY, int newX, int newY);

 private:
  virtual void ShowBlocks(const ExtensionConfig& old);
  const ExtensionConfig* next_ = nullptr;
};

struct ExtendingPanelComp : Holder {
  Ref<Button> closeBtn, finishBtn;
  Ref<BuyButton> immediatelyBtn;
  Ref<Text> timeText;
  Ref<Image> remainTimeSlider;
  Ref<Animator> uiAnimator;
};

// How long the extension still takes, and what it costs not to wait.
class ExtendingPanelView : public PopupView<ExtendingPanelComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::ExtendingPanelView; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

 private:
  virtual void TimeUpdate();
  int remainTimerId = 0;
};

struct ExtensionFinishComp : Holder {
  Ref<Button> confirmBtn;
  Ref<Text> oldValue, newValue;
  Ref<Animator> uiAnimator;
};

// The shop has grown: how much furniture it holds now, and with the next size.
class ExtensionFinishView : public PopupView<ExtensionFinishComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::ExtensionFinishView; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
};

}  // namespace game
