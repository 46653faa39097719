/*
 * Two pop-up windows that follow one another: the result of the union's tasks, then the wait for
 * new ones. The first is given its data through SetData, while the second reads the store each
 * time it is shown. Both pass control on in onHide.
 */
#pragma once
#include "client/messages/UnionTaskMessages.h"
#include "client/ui/PersonHead.h"
#include "client/ui/PopupView.h"
#include "client/ui/ViewParts.h"

namespace game {

struct UnionTaskResultUIComp : Holder {
  Ref<Text> unionTaskLvTx, unionTokenTx, playerNameTx, playerTokenTx;
  Ref<PersonHead> playerHeadIconTf;
  Ref<Button> continueBtn;
  Ref<Animator> uiAnimator;
};

// How the union has done with its tasks, and who has done most.
class UnionTaskResultUI : public PopupView<UnionTaskResultUIComp> {
  SCRIPTED
 public:
  static constexpr int kCheerSound = 132;

  std::string viewID() override { return "UnionTaskResultUI"; }
  std::string sortingLayerName() override { return "popup"; }
  ShowType showType() override { return ShowType::stays; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  // Any call counts as having read the result, from the button or from other code.
  void hide() override;
  // Data must not be null. Its values go straight into the parts of the window, and the pointer is
  // not kept.
  virtual void SetData(const std::shared_ptr<Response_Union_TaskResult>& data);

 private:
  // True from hide until the next onHide, which clears it.
  bool isRead_ = false;
};

struct UnionTaskResetUIComp : Holder {
  Ref<Button> closeBtn, toRenownBtn;
  Ref<CountdownText> countdownTx;
  Ref<Animator> uiAnimator;
};

// Follows the result: until when the new tasks hang there.
class UnionTaskResetUI : public PopupView<UnionTaskResetUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnionTaskResetUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override { SetData(); }
  void onHide() override;
  virtual void SetData();
};

}  // namespace game
