#pragma once
#include "client/ui/PopupView.h"

namespace game {

struct ScriptPane : Holder {
  Ref<Animator> uiAnimator;
  Ref<Button> closeBtn;
};

// A window that belongs to the scripts, see Windows.Make in data/lua/Windows.lua. Its layout holds a ScriptPane.
class ScriptView : public PopupView<ScriptPane> {
  SCRIPTED
 public:
  std::string name;  // also of its layout
  std::string layer = "window";
  ShowType kind = ShowType::covers;
  std::function<void()> made, shown, hidden, closed;

  ShowType showType() override { return kind; }
  std::string viewID() override { return name; }
  std::string sortingLayerName() override { return layer; }
  void onInit() override {
    contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
    if (made) made();
  }
  void onShown() override {
    if (shown) shown();
  }
  void onHide() override {
    if (hidden) hidden();
  }
  // Only the scripts know which of them it is.
  void hide() override {
    if (closed) closed();
  }
};

}  // namespace game
