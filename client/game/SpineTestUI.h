#pragma once
#include "client/figures/SpineCharacterController.h"
#include "client/ui/Toggles.h"
#include "client/ui/uiWindow.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"

namespace game {

struct SpineTestUIComp : Holder {
  Ref<Node> manTf, womanTf, content;
  Ref<Button> closeBtn, leftBtn, rightBtn, idle_1Btn, idle_2Btn, walkBtn, happyBtn, dressUpBtn, animBtnPfb;
  Ref<Dropdown> aniDropDown;
  Ref<ToggleGroupEX> toggleGroup;
  Ref<Toggle> modelToggle, isFrontToggle;
  Ref<InputField> equipInpuField, attToAnotherSlotInput, slotRotInput, slotPosInput, slotScaleInput;
  Ref<Button> attToAnotherSlotBtn, slotRotBtn, slotPosBtn, slotScaleBtn;
};

// For developers: dresses a man and a woman, plays their movements and moves what they carry.
class SpineTestUI : public ViewBase<SpineTestUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "SpineTestUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;

  virtual void Play(const std::string& animName);
  // Both, also the one that is not chosen.
  virtual void changeDirection(bool isLeft);
  // 0 both, 1 the woman, 2 the man.
  virtual void OnSelectedValueChange(int index);
  virtual void bothShow();
  virtual void justGrilShow();
  virtual void justBoyShow();
  virtual void onDressUpBtnClick();
  // Each reads "slot value" and changes that slot of the chosen figures.
  virtual void onAttToAnotherSlotBtnClick();
  virtual void onSlotRotBtnClick();
  virtual void onSlotPosBtnClick();
  virtual void onSlotScaleBtnClick();

 private:
  // The figures that are chosen and there.
  virtual std::vector<SpineCharacterController*> Chosen();
  virtual void ListMovements();
  virtual void Place(SpineCharacterController* figure, Node* stand);
  // `change` says whether the value makes sense.
  NOT_REFLECTED bool ChangeSlot(
      InputField* input, const char* example,
      const std::function<bool(DressUpBase*, const std::string& slot, const std::string& value)>& change);
  NOT_REFLECTED void ChangePoint(InputField* input, void (DressUpBase::*set)(const std::string&, Vec2));
  virtual void ShowFigures(float manX, float womanX, bool hasMan, bool hasWoman);

  Ref<SpineCharacterController> man, woman;
  int sexIndex = 0;
};

}  // namespace game
