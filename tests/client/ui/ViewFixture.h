#pragma once
#include "client/ui/uiWindow.h"
#include "engine/animation/Tween.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Scroll.h"

namespace fixture {

using namespace game;

struct NoteComp : Holder {
  Ref<Text> titleTxt;
};

// Whichever test comes first gives the layout to all.
constexpr const char* kNoteLayout =
    R"({"NoteComp": {}, "children": [{"name": "titleTxt", "Text": {"text": "hello"}}, {"name": "CoverBG", "Image": {}}]})";

class NoteView : public ViewBase<NoteComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "NoteUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override { calls += "init "; }
  void onShown() override {
    calls += "shown ";
    if (isEmpty) MgrHideview(true);
  }
  void onHide() override { calls += "hidden "; }
  void DoHideAnimation() override {
    if (leaves <= 0) return HideView();
    Tween::Wait(this, leaves).OnEnd(this, [this] { HideView(); });
  }

  std::string calls;
  float leaves = 0;      // seconds that it takes to go
  bool isEmpty = false;  // closes itself as soon as it opens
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
class ThirdView : public FirstView {
  SCRIPTED
 public:
  std::string viewID() override { return "TestThird"; }
};
// A screen below all windows.
class GroundView : public FirstView {
  SCRIPTED
 public:
  std::string viewID() override { return "TestGround"; }
  ShowType showType() override { return ShowType::stays; }
};
// Lies on such a screen like a part of it, but a tap beside it closes it.
class OfferView : public GroundView {
  SCRIPTED
 public:
  std::string viewID() override { return "TestOffer"; }
};
// Has another layout for a screen that lies, and leads from page to page.
struct BookComp : Holder {
  Ref<ToggleGroup> tabs;
  Ref<ScrollView> list;
  Ref<InputField> input;
  Ref<Text> titleTxt;
};
class BookView : public ViewBase<BookComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "TestBook"; }
  std::string sortingLayerName() override { return "window"; }
  virtual void Open(int number) {
    page = number;
    contentPane->titleTxt->text = Concat(page);
    borrowed = true;
  }
  int page = 0;
  bool borrowed = false;

 protected:
  void beforeDispose() override { borrowed = false; }
  bool ShowAgain() override {
    if (page > 0) Open(page);
    return page > 0;
  }
};
class NoticeView : public ViewBase<NoteComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "TestNotice"; }
  std::string sortingLayerName() override { return "popup"; }
};

}  // namespace fixture
