#pragma once
#include "client/ui/PopupView.h"
#include "client/workers/WorkerWidgets.h"

namespace game {

struct UnlockWorekrUIComp : Holder {
  Ref<WorkerPerson> person;
  Ref<Text> contentText;
  Ref<WorkerDrawings> unlockItems;
  Ref<Button> continueBtn;
  Ref<Animator> uiAnimator;
};

// Somebody has joined the shop: who he is, and what can be made now.
class UnlockWorkerUI : public PopupView<UnlockWorekrUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "UnlockWorkerUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;
  virtual void SetData(int workerId);
};

struct WorkerUpComp : Holder {
  Ref<WorkerPerson> person;
  Ref<Text> lvTipText, lvText, lastSpeedTx, curSpeedTx;
  Ref<Button> continueBtn;
  Ref<Animator> uiAnimator;
};

// A worker has a new level.
class WorkerUpUI : public PopupView<WorkerUpComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "WorkerUpUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onHide() override;
  virtual void SetData(int workerId);
};

}  // namespace game
