#pragma once
#include "client/ui/uiWindow.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

struct LoadingComp : Holder {
  Ref<Slider> loadingSlider;
  Ref<Text> loadingText, versionText;
  Ref<Image> loadingBG;
  std::shared_ptr<const Sprite> backGroundBG;
  // For scripts.
  Ref<Node> disconnectObj, errorBoj;
  Ref<Button> contactBtn, reconnectBtn, dicCloseBtn, retryBtn, errorCloseBtn;
};

// A loading screen whose bar fills by itself while scripts keep it open.
class LoadingView : public ViewBase<LoadingComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "LoadingPanel"; }
  std::string sortingLayerName() override { return "top"; }
  ShowType showType() override { return ShowType::stays; }
  void onInit() override { contentPane->loadingSlider->SetValue(0); }
  void onShown() override;
  virtual void loadBackGround() { contentPane->loadingBG->sprite = contentPane->backGroundBG; }
  // Scripts may say besides how much of what has come.
  virtual void onLoadProgress(float progress, int loaded = 0, int total = 0);

 private:
  NOT_REFLECTED Routine LoadingSliderStart();
  RoutineId filling_ = 0;
};

// A tip for the player while a scene loads, above a picture of where he goes.
class GameLoadingTips : public Holder {
 public:
  Ref<Image> cityImage, shopImage;
  Ref<Text> tipText;
  void Show(const std::string& tip, bool gotoShop);
};

}  // namespace game
