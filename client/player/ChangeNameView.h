#pragma once
#include "client/ui/PopupView.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"

namespace game {

struct ChangeNameComp : Holder {
  Ref<Button> closeBtn, changeBtn;
  Ref<InputField> nameInput;
  Ref<Text> applyText, timeText, titleText;
  Ref<Node> greenImg;  // a paid change waits for its second press
  Ref<Node> gemObj;
  Ref<Animator> uiAnimator;
};

// Gives the shopkeeper another name: some times for free, then for gems and with a second press.
class ChangeNameView : public PopupView<ChangeNameComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "ChangeNamePanel"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

 private:
  virtual void InitPanelUI() { JudgeIsFreeToChange(); }
  virtual void JudgeIsFreeToChange();
  virtual void ChangeNameClick(bool isFree);
  // Says what is wrong with the name; true when it may be sent.
  virtual bool CheckName(const std::string& name);
};

}  // namespace game
