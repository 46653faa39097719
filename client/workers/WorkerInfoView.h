/*
 * Declares a window with two pages about one worker, and the widgets it fills. Init is the way in
 * and has to bring a worker before a page can be drawn; paging and refreshing come back to it. The
 * worker and the page index are kept apart, so going on to another worker leaves the same page
 * open.
 */
#pragma once
#include "client/stores/EquipDataProxy.h"
#include "client/stores/WorkerStore.h"
#include "client/ui/Pager.h"
#include "client/ui/PopupView.h"
#include "client/workers/WorkerWidgets.h"

namespace game {

struct WorkerInfoComp : Holder {
  Ref<Button> closeBtn, leftBtn, rightBtn, expInfoBtn, expTipsCloseBtn, investBtn;
  Ref<WorkerPerson> person;
  Ref<Text> lvText, expTx, descText, curSpeedTx, nextSpeedTx, investBtnTx;
  Ref<Image> expSlider;
  Ref<ToggleGroup> toggleGroup;
  Ref<Node> infoUI, drawingUI, expTipsObj;
  Ref<WorkerDrawings> drawings;
  Ref<Animator> uiAnimator;
};

// All about somebody who works here.
class WorkerInfoView : public PopupView<WorkerInfoComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "WorkerInfoUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onHide() override;

  // Hides the window if the worker or his config row is empty.
  virtual void Init(const WorkerStore::Worker& data);
  // What the arrows do.
  virtual void turnPage(bool isLeft) { pager_.Turn(isLeft ? -1 : 1); }

 protected:
  // Draws the kept worker again through Init, on the page that was open.
  bool ShowAgain() override;

 private:
  virtual void OnSelectedValueChange(int index);
  virtual void onInfoState();
  virtual void onDrawingState();
  virtual void ShowExperienceTip(bool shown);

  Pager<int> pager_;  // through those who work here; the page stays
  // Empty until the first Init that succeeds; handlers that can run earlier have to check it.
  WorkerStore::Worker _data;
  int _index = 0;  // the page
  EquipDataProxy::Drawings equips;
};

}  // namespace game
