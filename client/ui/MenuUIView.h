#pragma once
#include "client/ui/uiWindow.h"

namespace game {

struct mainUIComp : Holder {
  Ref<Button> btn_design;
  Ref<Node> bottomAniTf;
};

// The main screen of the shop: the way to everything else. Features put their buttons here.
class MenuUIView : public ViewBase<mainUIComp> {
  SCRIPTED
 public:
  int showType() override { return 0; }
  std::string viewID() override { return ViewPrefabName::MainUI; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  // Steps aside and comes back.
  void shiftOut() override;
  void shiftIn() override;

  bool isShowin = true;

 protected:
  void DoShowAnimation() override;
  void DoHideAnimation() override;

 private:
  virtual void showSystemBtn();
  virtual void hideSystemBtn();
};

}  // namespace game
