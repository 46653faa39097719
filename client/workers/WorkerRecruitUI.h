#pragma once
#include "client/stores/WorkerStore.h"
#include "client/ui/Buttons.h"
#include "client/ui/Pager.h"
#include "client/ui/PopupView.h"
#include "client/workers/WorkerWidgets.h"

namespace game {

struct WorkerRecruitUIComp : Holder {
  Ref<Button> closeBtn, leftPageBtn, rightPageBtn, goldBtn, otherBtn;
  Ref<BuyButton> gemBtn;
  Ref<WorkerPerson> person;
  Ref<WorkerDrawings> unlockItems;
  Ref<Text> contentText, needLvTx, arriveLv, goldCostTx, lockedTx, otherBtnTx;
  Ref<Node> notArriveLv, orTx;
  Ref<Animator> uiAnimator;
};

// Somebody who could work here, and what that costs.
class WorkerRecruitUI : public PopupView<WorkerRecruitUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "WorkerRecruitUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onHide() override;

  // With `showNear` the arrows lead to the others who can be hired. `callback` runs once the window closes.
  virtual void SetData(const WorkerStore::Worker& data, bool showNear, const std::function<void()>& callback);
  virtual int ShownWorker() const { return _data ? _data->id : 0; }
  // What the arrows do.
  virtual void turnPage(bool isLeft) { pager_.Turn(isLeft ? -1 : 1); }

 protected:
  bool ShowAgain() override;

 private:
  virtual void setBottomInfo();
  virtual void recruitWorker(int costType);
  virtual void onOtherBtnClick();

  Pager<int> pager_;
  WorkerStore::Worker _data;
  bool showNear_ = false;  // the arrows lead to others who can be hired
  std::function<void()> _callback;
};

}  // namespace game
