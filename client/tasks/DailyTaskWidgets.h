#pragma once
#include "client/stores/DailyTaskStore.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "client/ui/ViewParts.h"
#include "engine/ui/Text.h"

namespace game {

// One row of the day's tasks: under way, done, or the wait for the next one. Its layout is tasks/DailyTask.
class DailyTaskItem : public Holder {
  SCRIPTED
 public:
  Ref<Button> getAwardBtn, refreshBtn;
  Ref<Text> diamondCountTxt, unfinished_progressTxt, finished_progressTxt, unFinishedTaskNameTxt,
      finishedTaskNameTxt;
  Ref<CountdownText> remainingCoolingTxt;
  Ref<GUIIcon> goodsImg, finishGoodsIcon, rewardImg;
  Ref<Slider> unfinished_progressBar, finished_progressBar;
  Ref<Node> unfinishedComp, finishedComp, countDownComp;

  std::shared_ptr<TaskData> data;  // null while it waits

  virtual void ShowItemContent(const std::shared_ptr<TaskData>& shown);
  virtual void ShowTaskCooling();
  virtual void ClearData();
  // To the side.
  virtual Tween Exit();

  void Awake() override;

 private:
  virtual void ShowLook(Node* look);
};

// A row of the beginner's tasks, which scripts list. Its layout is tasks/NoobTask.
class NoobTaskItemComp : public Holder {
  SCRIPTED
 public:
  Ref<Image> progressCircle;
  Ref<GUIIcon> characterImg;
  Ref<Text> taskName;
  std::shared_ptr<TaskData> data;

  // The ring of one that is done stays as it is.
  virtual void ShowItemContent(const std::shared_ptr<TaskData>& shown);
};

// A box on the bar of the day's points. Its layout is tasks/PointsBox.
class DailyTaskLivenessItem : public Holder {
  SCRIPTED
 public:
  Ref<Button> boxBtn;
  Ref<GUIIcon> bg_icon, icon;
  Ref<Text> needPointText, tx_num;
  Ref<Node> img_Vip, alreadyGetObj, canGetVFXObj;

  virtual void SetData(const std::shared_ptr<ActiveRewardBoxData>& data, float sliderLength);
  virtual void Clear();
  void Awake() override;

 private:
  virtual void onButtonClick();

  std::shared_ptr<ActiveRewardBoxData> _data;
};

struct DailyTaskBoxAwardDesPanelComp : Holder {
  Ref<Node> boxDesTf;
  Ref<Image> boxBgTf;
  Ref<GUIIcon> awardIcon_1, awardIcon_2;
  Ref<Text> tx_awardCount_1, tx_awardName_1, tx_awardCount_2, tx_awardName_2;
  Ref<Button> closeBtn;
  // What it may hold besides, with the chances.
  Ref<Button> randomAwardBtn, randomAwardBgBtn;
  Ref<Node> ramdomAwardShowObj;
  Ref<Text> ramdomAwardShowTx;
};

// What such a box holds, beside it. Scripts open it.
class DailyTaskBoxAwardDesPanel : public ViewBase<DailyTaskBoxAwardDesPanelComp> {
  SCRIPTED
 public:
  ShowType showType() override { return ShowType::stays; }
  std::string viewID() override { return "DailyTaskBoxAwardDesPanel"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  // It points at something that stands elsewhere now.
  void MgrTurn(const std::function<void(uiWindow*)>&) override { hide(); }
  virtual void SetData(Node* boxTf, int activeTaskId);
  virtual void onRandomAwardBtnClick();
  virtual void onRandomAwardBgBtnClick();

 private:
  virtual void ShowRandomAwards(bool isShown);
};

struct MsgBox_TaskComp : Holder {
  Ref<Text> infoNameTxt, msgTxt;
  Ref<CountdownText> waitTxt;
  Ref<Button> closeBtn, refresh_OK_Btn, refresh_CANCEL_Btn, cd_OK_Btn;
  Ref<Node> refreshStateObj, cdStateObj;
  Ref<Animator> uiAnimator;
};

// Asks whether a task shall be replaced, or says when that is possible again.
class TaskMsgBoxView : public PopupView<MsgBox_TaskComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MsgBox_Task"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override { contentPane->waitTxt->Stop(); }
  virtual void setComMsgText(int task_id);
  // There is none left to choose.
  virtual bool IsWaiting() { return contentPane->cdStateObj->ActiveSelf(); }

 private:
  int task_id = 0;
};

}  // namespace game
