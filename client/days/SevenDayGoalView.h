#pragma once
#include "client/days/SevenDayWidgets.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"

namespace game {

struct SevenDayGoalComp : Holder {
  Ref<Button> closeBtn;
  Ref<Animator> uiAnimator;

  // ---- The days
  Ref<ScrollView> toggleRect;
  Ref<ToggleGroupMarget> group;
  std::vector<Ref<SevenDayToggleItem>> toggleItems;
  std::vector<Ref<SevenDayAwardItem>> awardItemList;  // filled by scripts

  // ---- The chosen one, and its great reward
  Ref<Text> nameText, listDescText, descText, rewardNumText, promptText, rewardBtnText;
  Ref<GUIIcon> rewardIcon, btnIcon;
  Ref<Node> tuzhiImg, lockImg, gouImg, effectObj, tipsTrans;
  Ref<Button> rewardTrans, rewardBtn;

  Ref<ListView> scrollView;
};

// The goals of the first seven days, one day at a time.
class SevenDayGoalView : public PopupView<SevenDayGoalComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "SevenDayGoalUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;

  virtual void RefreshData();
  // Shows the day of that goal, and the goal.
  virtual void JumpTarget(int targetId);
  virtual void setDayToggleData();
  virtual void setCurDateData();
  virtual void SetListItemTotalCount(int count);
  virtual void listitemRenderer(int index, SevenDayTaskItem* row);

  int listItemCount = 0;
  int curIndex = 0;  // of the day that is shown, from 0
  std::shared_ptr<SevenDayGoalData> curData;

 protected:
  bool ShowAgain() override { return true; }  // all is there once it is shown

 private:
  virtual void typeSelectedChange(int index);
  virtual void ShowDay(int index);
  virtual void TakeReward();

  CommonRewardData commonData;
  std::vector<std::shared_ptr<SevenDayGoalSingle>> tasks;
  NOT_REFLECTED SimpleScroller<SevenDayTaskItem> rows_;
};

}  // namespace game
