#pragma once
#include "client/config/IndoorGridMapClr.h"
#include "client/config/ShopConfig.h"
#include "client/ui/Buttons.h"
#include "client/ui/PopupView.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

struct ExtensionPanelComp : Holder {
  Ref<Text> area_OldCount_Txt, area_NewCount_Txt, space_OldCount_Txt, space_NewCount_Txt,
      upgrade_NeedTime_Txt;
  Ref<BuyButton> upgradeBtn, upgradeImmediatelyBtn;
  Ref<Button> closeBtn;
  Ref<Node> room;    // the shop as it will be
  Ref<Node> light;   // over its new floor
  Ref<Image> piece;  // the model for all of it
  Ref<Animator> uiAnimator;
};

// Offers the next size of the shop.
class ExtensionPanelView : public PopupView<ExtensionPanelComp> {
  SCRIPTED
 public:
  ShowType showType() override { return ShowType::stays; }
  std::string viewID() override { return "ExtensionPanel"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;

 private:
  // Floor and walls of the next size, with what the player has laid there.
  virtual void ShowRoom();
  NOT_REFLECTED Image* Lay(const std::string& sprite, const CellPosition& place, Node* parent);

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
  std::string viewID() override { return "ExtendingPanel"; }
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
  std::string viewID() override { return "ExtensionFinishPanel"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
};

}  // namespace game
