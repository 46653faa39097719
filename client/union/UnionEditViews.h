#pragma once
#include "client/ui/Buttons.h"
#include "client/ui/PopupView.h"
#include "client/union/UnionEntryEditor.h"

namespace game {

struct UnionCreateUIComp : Holder {
  Ref<Button> closeBtn;
  Ref<InputField> nameField;
  Ref<UnionEntryEditor> entry;
  Ref<Node> earlier;  // what founding one does to the one before
  Ref<BuyButton> goldBtn, gemBtn;
  Ref<Animator> uiAnimator;
};

// Founds a union. It stays open until the server has agreed.
class UnionCreateUI : public PopupView<UnionCreateUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnionCreateUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;

  int64_t goleCost = 0, gemCost = 0;  // of founding one, in gold or in gems

 private:
  virtual void Create(bool useGem);
};

struct UnionSetSettingUIComp : Holder {
  Ref<Button> closeBtn, cancelBtn, confirmBtn;
  Ref<Text> nameTx;
  Ref<UnionEntryEditor> entry;
  Ref<Animator> uiAnimator;
};

// Changes whom the player's union takes in.
class UnionSetSettingUI : public PopupView<UnionSetSettingUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnionSetSettingUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;

 private:
  std::tuple<int, int, int64_t> shown_;  // the door as it was then
};

}  // namespace game
