#pragma once
#include "client/ui/uiWindow.h"
#include "engine/animation/Tween.h"
#include "engine/ui/Text.h"

namespace fixture {

using namespace game;

struct NoteComp : Holder {
  Ref<Text> titleTxt;
};

class NoteView : public ViewBase<NoteComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "NoteUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override { calls += "init "; }
  void onShown() override { calls += "shown "; }
  void onHide() override { calls += "hidden "; }
  void DoHideAnimation() override {
    if (leaves <= 0) return HideView();
    Tween::Wait(this, leaves).OnEnd(this, [this] { HideView(); });
  }

  std::string calls;
  float leaves = 0;  // seconds that it takes to go
};

// For the stack of windows: two that cover each other, and a pop-up.
class FirstView : public ViewBase<NoteComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "TestFirst"; }
  std::string sortingLayerName() override { return "window"; }
};
class SecondView : public FirstView {
  SCRIPTED
 public:
  std::string viewID() override { return "TestSecond"; }
};
class NoticeView : public ViewBase<NoteComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "TestNotice"; }
  std::string sortingLayerName() override { return "popup"; }
};

}  // namespace fixture
