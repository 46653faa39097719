#pragma once
#include "client/ui/uiWindow.h"
#include "engine/ui/Text.h"

namespace game {

struct LookUIComp : Holder {
  Ref<Button> homeBtn;
  Ref<Text> nameTx, levelTx;
};

// Lies over a map that is only looked at: whose it is, and the way back. The layout is theme/LookAround.
class LookView : public ViewBase<LookUIComp> {
  SCRIPTED
 public:
  ShowType showType() override { return ShowType::stays; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override {
    contentPane->homeBtn->clicked.Add(this, [this] { GoBack(); });
  }
  virtual void Show(const std::string& name, int level) {
    contentPane->nameTx->text = name;
    contentPane->levelTx->text = ToText(level);
  }

 protected:
  virtual void GoBack() = 0;
};

}  // namespace game
