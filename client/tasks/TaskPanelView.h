#pragma once
#include "client/core/fly.h"
#include "client/tasks/DailyTaskWidgets.h"
#include "client/ui/Toggles.h"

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
  Ref<Node> activeTargetTf;
  Ref<FlyVfxCtrl> activeVfxPfb;
  Ref<Node> dailyTaskVfxParent, daliyRedPoint;
};

// The tasks of the day, and the boxes that their points open.
class TaskPanelView : public PopupView<TaskPanel> {
  SCRIPTED
 public:
  static constexpr int taskNumMax = 3;

  std::string viewID() override { return ViewPrefabName::TaskPanel; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

  virtual void ShowAllTaskItems();
  // A claimed task gives its points and leaves.
  virtual void ShowAllTaskItemsByAnim(int taskId);

 protected:
  bool ShowAgain() override;

 private:
  virtual void onSelectedIndexValueChange(int index);
  virtual void refreshTaskDatas();
  virtual void refreshActiveSlider();
  virtual void refreshActiveTaskDatas();
  virtual void refreshActiveSliderAnim();
  virtual void RefreshRedPoint();
  virtual void Leave(const Ref<DailyTaskItem>& row);

  int _index = 0;
  std::vector<Ref<FlyVfxCtrl>> vfxCtrls;
  std::vector<Ref<DailyTaskLivenessItem>> activeTaskItems;
  std::vector<Vec2> posList;  // of the rows, from above
  Tween taskVfxTimer;
  int _curActivePoint = 0;    // as it is shown
};

}  // namespace game
