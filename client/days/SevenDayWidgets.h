#pragma once
#include "client/stores/SevenDayGoalDataProxy.h"
#include "client/ui/CommonReward.h"
#include "client/ui/Toggles.h"

namespace game {

// A picture of something that is given; drawings show what they teach.
void ShowGift(GUIIcon* icon, int itemType, int itemId);
// "x300"; what is one of its kind stays for ever.
std::string GiftCount(int count);

// The tab of a day. Its layout is days/DayTab.
class SevenDayToggleItem : public Holder {
  SCRIPTED
 public:
  Ref<Node> gouObj, redPointObj;
  Ref<Image> lockObj, offImg;
  Ref<Text> lableText_off, lableText_on;

  // Null before the server has told of that day.
  virtual void setItemState(const std::shared_ptr<SevenDayGoalData>& day);
};

// The great reward of a day above its tab; scripts fill it. Its layout is days/DayChest.
class SevenDayAwardItem : public Holder {
  SCRIPTED
 public:
  Ref<Image> gouObj, selectObj;
  Ref<Node> effectObj, iconRect;
  Ref<Text> stateText, numText;
  Ref<GUIIcon> icon;
  Ref<Button> selfBtn;
  std::shared_ptr<SevenDayGoalData> curData;

  virtual void setData(const std::shared_ptr<SevenDayGoalData>& day);
  virtual void setSelectObj(bool isSelect) { selectObj->GetNode()->SetActive(isSelect); }
  virtual void clearData();

  void Awake() override;
  void Update() override;

 private:
  // It shakes from time to time until somebody takes it.
  virtual void PlayShakeAnim();

  float timer = 0;
  int maxCount = 12, isAb = 1;
  bool isStart = false;
};

// What one goal brings. Its layout is days/Gift.
class SevenDayTaskAwardItem : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> icon, icon_kuang;
  Ref<Text> numText;
  Ref<Node> gouImg, grayImg;
  Ref<Button> selfBtn;
  CommonRewardData commonData;

  virtual void setData(int itemType, int itemId, int itemCount, bool isGet, bool isSevenPass);
  void Awake() override;
};

// A goal of the chosen day. Its layout is days/Goal.
class SevenDayTaskItem : public Holder {
  SCRIPTED
 public:
  Ref<Node> obj_name, parenTrans, grayImg, vipLockImg;
  Ref<Text> descText, scheduleText, tx_finish;
  Ref<Button> goBtn, getBtn, vipBtn;
  Ref<SevenDayTaskAwardItem> obj1, obj2, obj3;
  int index = 0;
  std::shared_ptr<SevenDayGoalSingle> data;

  virtual void onUpdateItem(int newIndex) { index = newIndex; }
  virtual void setData(const std::shared_ptr<SevenDayGoalSingle>& goal);
  void Awake() override;

 private:
  virtual void ShowRewards();
};

}  // namespace game
