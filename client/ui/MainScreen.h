#pragma once
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/ui/Panels.h"
#include "client/ui/SlotStrip.h"
#include "client/ui/uiWindow.h"

namespace game {

// The kind of screen that shop and town have: a bar below, a column on each side, a great button in the corner and, out of
// it, slots. It steps aside for the windows above it, and while something else needs its room. `T` also holds the panels,
// see Panels.h.
template <class T>
class MainScreen : public ViewBase<T> {
  SCRIPTED
 public:
  ShowType showType() override { return ShowType::stays; }
  std::string sortingLayerName() override { return "window"; }
  // How it was hidden does not count: it may come back without a movement.
  void onShown() override {
    isShowin = !isCovered_ && !makesRoom_;
    PlacePanels(*this->contentPane, isShowin);
    ShowCorner(true);
    Refresh();
  }
  void onHide() override { isCovered_ = makesRoom_ = false; }
  void shiftOut() override {
    isCovered_ = true;
    StepAside();
  }
  void shiftIn() override {
    isCovered_ = false;
    ComeBack();
  }
  virtual void MakeRoom(bool room) {
    makesRoom_ = room;
    room ? StepAside() : ComeBack();
  }

  bool isShowin = true;

 protected:
  virtual Button* GreatButton() = 0;
  virtual SlotStrip* Slots() = 0;
  virtual bool HasGreatButton() { return true; }
  // What waits, and what is open.
  virtual void Refresh() = 0;

  void DoShowAnimation() override {
    ViewBase<T>::DoShowAnimation();
    if (isShowin) Enter();
  }
  void DoHideAnimation() override {
    ViewBase<T>::DoHideAnimation();
    if (this->contentPane) MovePanelsOut(*this->contentPane);
  }

  // After the panels comes the great button, and out of it the slots.
  virtual void Enter() {
    constexpr float kOutX = 150, kTilt = 30;
    ShowCorner(false);
    float seconds = PanelSeconds() / 2;
    MovePanelsIn(*this->contentPane).OnEnd(this->contentPane, [this, seconds] {
      Node* great = GreatButton()->GetNode();
      great->SetActive(HasGreatButton());
      great->SetAngles({0, 0, kTilt});
      Tween::MoveBox(great, {kInX, kKeep}, seconds)
          .From(Vec2{kOutX, kKeep})
          .Ease(Ease::kOutBack)
          .OnEnd(this->contentPane, [this, great, seconds] {
            Tween::Turn(great, 0, seconds);
            Slots()->GetNode()->SetActive(true);
            Slots()->Enter();
          });
    });
  }

  bool isCovered_ = false, makesRoom_ = false;

 private:
  virtual void StepAside() {
    if (std::exchange(isShowin, false) && this->contentPane) MovePanelsOut(*this->contentPane);
  }
  virtual void ComeBack() {
    if (isCovered_ || makesRoom_) return;
    Tell("View_OnShow", this->viewID());
    Trigger(GameEventType::UIUnlock::VIEW_ONSHOW, this->viewID());
    if (std::exchange(isShowin, true) || !this->contentPane) return;
    Refresh();
    ShowCorner(true);
    MovePanelsIn(*this->contentPane);
  }

  // Button and slots where they belong.
  virtual void ShowCorner(bool shown) {
    Node* great = GreatButton()->GetNode();
    Tween::Kill(great);
    great->GetBox()->SetPosition({kInX, great->GetBox()->Position().y});
    great->SetAngles({});
    great->SetActive(HasGreatButton() && shown);
    Slots()->GetNode()->SetActive(shown);
  }

  static constexpr float kInX = -115;
};

}  // namespace game
