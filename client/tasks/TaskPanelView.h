#pragma once
#include "client/core/fly.h"
#include "client/steps/UnionTaskFace.h"
#include "client/tasks/DailyTaskWidgets.h"
#include "client/ui/Buttons.h"
#include "client/ui/Toggles.h"
#include "client/ui/ViewParts.h"

namespace game {

struct TaskPanel : Holder {
  Ref<Button> closeBtn;
  Ref<Animator> uiAnimator;
  Ref<ToggleGroupMarget> toggleGroup;
  std::vector<Ref<Node>> toggleLinkObjs;  // a page for each tab
  Ref<Text> tipsTx;

  // ---- The day's tasks
  std::vector<Ref<DailyTaskItem>> taskItems;
  Ref<Slider> activeSlider;
  Ref<Text> curActiveNumTx;
  Ref<DailyTaskLivenessItem> activeBoxItemPfb;
  Ref<Button> activeInfoBtn, livenessTipsBgBtn, vipBtn, vipTipsBgBtn;
  Ref<Node> livenessTipsObj, vipTipsObj;
  Ref<Text> tipTxt, vipTipTx;  // the first one about the points
  Ref<Node> activeTargetTf;
  Ref<FlyVfxCtrl> activeVfxPfb;
  Ref<Node> dailyTaskVfxParent, daliyRedPoint;

  // ---- The union's task that the player has taken
  Ref<Node> unionTaskRedPoint, notHaveObj, haveObj;
  Ref<Button> renownBtn, toRenownBtn;
  Ref<Text> noUnionTaskTx;
  Ref<GUIIcon> headIcon;  // who asks for it
  Ref<Text> npcNameTx, talkTx;
  Ref<UnionTaskFace> unionTask;
  Ref<Slider> unionTaskSlider;
  Ref<Text> unionTaskSliderTx;
  Ref<CountdownText> unionTaskCountDownTx;
  Ref<Node> unionDoingStateObj;
  Ref<Button> unionTaskCancelBtn, unionTaskAwardBtn;
  Ref<BuyButton> unionTaskGemBtn;
};

// The tasks of the day, and the boxes that their points open; beside them the union's task.
class TaskPanelView : public PopupView<TaskPanel> {
  SCRIPTED
 public:
  static constexpr int taskNumMax = 3;

  std::string viewID() override { return "TaskPanel"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

  virtual void ShowAllTaskItems();
  // A claimed task gives its points and leaves.
  virtual void ShowAllTaskItemsByAnim(int taskId);
  // News of the union's board: those of the player's own task turn the panel to it.
  virtual void RefreshUnionTaskMess();

 protected:
  bool ShowAgain() override;

 private:
  virtual void onSelectedIndexValueChange(int index);
  virtual void setState(int index);
  virtual void dailyTaskState() {}  // for scripts
  // Where the row of that number belongs.
  virtual Vec2 getTaskItemEndPos(int index) const { return posList.at(size_t(index)); }
  virtual void refreshTaskDatas();
  virtual void refreshActiveSlider();
  virtual void refreshActiveTaskDatas();
  virtual void refreshActiveSliderAnim();
  virtual void RefreshRedPoint();
  virtual void Leave(const Ref<DailyTaskItem>& row);
  // All that flies or leaves is gone; the rows wait to be filled.
  virtual void Settle();

  // ---- The union's task (UnionTaskPage.cpp)
  enum { kDailyPage, kUnionPage };
  virtual void WireUnionTask();
  virtual void MarkUnionTaskSeen();
  virtual void unionTaskState();
  virtual void onRenownBtnClick();
  virtual void onUnionTaskCancelBtnClick();
  virtual void onUnionTaskAwardBtnClick();
  virtual void onUnionTaskGemBtnClick();

  int _index = 0;
  std::vector<Ref<FlyVfxCtrl>> vfxCtrls;
  std::vector<Ref<DailyTaskLivenessItem>> activeTaskItems;
  std::vector<Vec2> posList;  // of the rows, from above
  Tween taskVfxTimer;
  int _curActivePoint = 0;             // as it is shown
  std::pair<int, int> seenUnionTask_;  // its number and state
};

}  // namespace game
