#pragma once
#include "client/stores/MoneyBoxDataProxy.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "client/ui/ViewParts.h"
#include "engine/ui/Text.h"

namespace game {

// One stage of the day. Its layout is offers/Stage.
class ProgressStateTip : public Holder {
  SCRIPTED
 public:
  enum { kPassed = 3, kToCome };  // beside those of EPiggyBankState

  virtual void SetState(int state);

  Ref<Image> icon;
  Ref<Node> bigIcon, finishImage;
};

struct MoneyBoxUIComp : Holder {
  Ref<Button> closeBtn, okBtn;
  std::vector<Ref<ProgressStateTip>> stateTips;
  Ref<Text> goldText, progressText;
  Ref<CountdownText> coolTimeText;
  Ref<Image> slider;  // across all stages
  Ref<Node> windowTF, inProgressNode, nextStateTimeNode, effectObj;
  // As full as the box, over a grey one; and the one that bursts.
  Ref<GUIIcon> maskPigIcon, grayPigIcon, rewardIcon;
  Ref<Animator> rewardAnim, uiAnimator;
};

// The money box: how full it is, and the hammer once it is full.
class MoneyBoxView : public PopupView<MoneyBoxUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MoneyBoxUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void UpdateUI();
  virtual void GetRewards();

 private:
  virtual void Claim();
  // Once a second: a cycle that should have begun is asked for.
  virtual void updateCoolTime();
  bool isOpening_ = false;
};

}  // namespace game
