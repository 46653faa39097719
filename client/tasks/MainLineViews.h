#pragma once
#include "client/stores/MainLineDataProxy.h"
#include "client/tasks/MainLineFinger.h"
#include "client/ui/CommonReward.h"
#include "client/ui/PopupView.h"

namespace game {

// Something that a claimed task has brought rises and fades.
class MainLinePrefabItem : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> icon;
  Ref<Text> descText;
  virtual void setData(int itemId, int64_t count);
};

struct MainLineTaskComp : Holder {
  Ref<MainLineTaskFinger> finger;
  Ref<Text> taskText;
  Ref<Button> taskBtn;
  Ref<GUIIcon> taskIcon, bgIcon;
  Ref<Image> taskSchedule;                   // the ring
  Ref<Node> bgLgIcon, circleLgIcon, gouImg;  // what shines once it is done
  Ref<Node> bgRect, bgLgRect;
  Ref<Node> contentCanvas;  // all but the finger and who talks
  Ref<MainLineTaskDialog> dialog;
  Ref<MainLinePrefabItem> prefab;
  Ref<Node> prefabTrans;
};

// The strip on the main screens with the task of the main line.
class MainLineTaskView : public ViewBase<MainLineTaskComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MailLineTaskUI"; }
  std::string sortingLayerName() override { return "top"; }
  ShowType showType() override { return ShowType::stays; }
  void onInit() override;
  void onShown() override;

  virtual void setTaskData(bool needPlayeAnim);
  virtual void hideTaskContent() { contentPane->contentCanvas->SetActive(false); }
  virtual void newTaskPlayAnim();
  // True: the finger rests at the task and begins to count.
  virtual void setTimerReset(bool state);
  virtual void setFingerActive(bool fingerActive) { contentPane->finger->setFingerState(fingerActive); }
  virtual void setTargetTransform(Node* target, bool needSetPosImmediately);
  // For scripts: a place instead of a thing.
  virtual void setTargetTransform(const Vec3& position, bool needSetPosImmediately) {
    contentPane->finger->setTargetTrans(position, needSetPosImmediately);
  }
  virtual void setDialogData(const std::string& talkStr);
  virtual void setFloatPrefabPlay(int itemId, int64_t count);
  // Whether the finger shows something other than the task itself.
  virtual bool IsLeading();

 protected:
  void beforeDispose() override;
  bool ShowAgain() override;

 private:
  virtual void FillRing(float share, bool animated);
  virtual void playeEffect();
  virtual void OnTap();

  std::shared_ptr<MainlineData> data;
  std::string said_;  // until it has been read
  bool wasLeading_ = false;
};

class MainLineRewardItem : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> icon;
  Ref<Text> nameText, numText;
  Ref<Button> selfBtn;
  CommonRewardData data;

  virtual void setData(const OneRewardItem& _data);
  void Awake() override;
};

struct MainLineTaskInfoComp : Holder {
  Ref<Button> closeBtn, goBtn;
  Ref<Text> descText, scheduleText;
  Ref<Slider> shceduleSlider;
  std::vector<Ref<MainLineRewardItem>> allRewards;
  Ref<Animator> uiAnimator;
};

// What the task is about, what it brings, and the way there.
class MainLineTaskInfoView : public PopupView<MainLineTaskInfoComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MainlineInfoUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  virtual void setData(const std::shared_ptr<MainlineData>& mainLineData);

 private:
  std::shared_ptr<MainlineData> data;
};

}  // namespace game
