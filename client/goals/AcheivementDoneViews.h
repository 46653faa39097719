#pragma once
#include "client/goals/AcheivementWidgets.h"
#include "client/ui/PopupView.h"

namespace game {

struct AcheivementDoneComp : Holder {
  Ref<GUIIcon> icon;
  Ref<Text> bigNameText, pointText;
  Ref<Node> bgRect;  // passes by
};

// Says that an achievement has been reached, and goes by itself.
class AcheivementDoneUIView : public ViewBase<AcheivementDoneComp> {
  SCRIPTED
 public:
  ShowType showType() override { return ShowType::stays; }
  std::string viewID() override { return "AcheivementDoneUI"; }
  std::string sortingLayerName() override { return "top"; }
  void onInit() override { topResPanelType = TopPlayerShowType::ignore; }
  void onShown() override;
  virtual void setData(int acheivementId);

  // The player has had the time to read it.
  Signal<> onRead;
};

struct AcheivementSpecialDoneComp : Holder {
  Ref<Node> specialObj, rect;
  Ref<Text> specialNameText, specialNumText, specialNNText;
  Ref<GUIIcon> specialIcon;
  Ref<Button> specialReceiveBtn;
  Ref<Renderer> pc1;
  Ref<Animator> uiAnim;
};

// The same for one that deserves a window; its reward is taken right there.
class AcheivementSpecialDoneView : public ViewBase<AcheivementSpecialDoneComp> {
  SCRIPTED
 public:
  ShowType showType() override { return ShowType::stays; }
  std::string viewID() override { return "AcheivementSpecialDoneUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  // A tap beside it would leave the reward behind.
  void onShown() override { CoverBGBtn->interactable = false; }
  void onHide() override;
  virtual void setSpecialData(int acheivementId);

  int rewardId = 0, count = 0;
  int curAcheivementId = 0;
};

struct MsgBox_NeedAchievementComp : Holder {
  Ref<Button> closeBtn;
  Ref<Text> contentTx;
  Ref<AcheivementItem> acheivementItem;
  Ref<Animator> uiAnimator;
};

// Something has to wait for an achievement: which one, and how far the player is with it.
class MsgBox_NeedAchievement : public PopupView<MsgBox_NeedAchievementComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MsgBox_NeedAchievement"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  virtual void SetData(int achievementId, const std::string& content);
};

}  // namespace game
