#pragma once
#include "client/explore/AreaViews.h"
#include "client/heroes/HeroWidgets.h"
#include "client/messages/OneRewardItem.h"
#include "client/ui/CommonReward.h"

namespace game {

// One who has come home. Its layout is explore/Returned.
class ExploreFinishHeroItemView : public Holder {
  SCRIPTED
 public:
  // `before` is who left.
  virtual void setData(const RoleHeroData& before, const RoleHeroData& now);
  // His experience grows; gives whether he has reached a new level.
  virtual bool Grow(const RoleHeroData& before, const RoleHeroData& now);
  virtual void setState(const RoleHeroData& now);

  Ref<HeroFace> face;
  Ref<Text> levelText, stateText, timeText;
  Ref<Image> levelSlider, gainSlider;  // what he knew, and up to where he learns now
  Ref<Node> levelObj, stateObj, idleObj, restingObj;
};

// Something that a party has brought. Its layout is explore/Award.
class ExploreAwardItemView : public Holder {
  SCRIPTED
 public:
  virtual void setData(const OneRewardItem& award, bool isForVips, int index);
  // What there was no room for becomes money.
  virtual void RecoveryData();

  Ref<CommonRewardItem> cell;
  Ref<Node> vipImg, lockImg, huangguanImg, limitObj, changeObj;
  Ref<Text> changeMoneyText;

 private:
  OneRewardItem data;
  bool isVip = false;
};

struct ExploreFinishCom : Holder {
  Ref<Node> panel;
  Ref<Text> exploreNameAndDiffText, finishResultText, loseText;
  Ref<GUIIcon> finishBgIcon;
  std::vector<Ref<ExploreFinishHeroItemView>> heroes;
  Ref<Node> exploreObj, awardsObj;
  Ref<ExploreProgress> progress;
  std::vector<Ref<ExploreAwardItemView>> awards;
  Ref<Button> continueBtn, collectBtn, collectAllBtn;
  Ref<Animator> uiAnimator;
};

// How a party came home: what its heroes have learned, how well the area is known now, and what they bring.
class ExploreFinishView : public PopupView<ExploreFinishCom> {
  SCRIPTED
 public:
  std::string viewID() override { return "ExploreCompleteUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onHide() override;
  virtual void setExploreSuccessFinishData(const std::vector<OneRewardItem>& bagResources, int slot,
                                           int explore);
  virtual void setExploreLoseFinishData(int explore);
  // The player is a VIP now.
  virtual void vipBuyRefresh();
  virtual void ExitExplore();
  // A hero begins to reach a new level, ...
  virtual void AddHeroCount();
  // ... and one has nothing more to show.
  virtual void RemoveHeroCount();
  // The new level of the area has been celebrated.
  virtual void ExploreLevelUpComplete();

 private:
  virtual void Begin(int explore, bool isSuccess);
  virtual void ShowButtons();
  virtual void CollectAll();
  NOT_REFLECTED Routine Play();
  NOT_REFLECTED Routine ShowArea();
  NOT_REFLECTED Routine ShowAwards();
  // A new level has a window of its own, which the player closes.
  NOT_REFLECTED Routine Celebrate();
  NOT_REFLECTED Until Pause(float seconds);

  int slotId = 0;
  int levelUpHeroCount = 0;  // heroes, and celebrations of their levels, that are not over yet
  bool isAreaCelebrated_ = false;
  bool isHurried_ = false;
  std::vector<OneRewardItem> getItemList;
};

struct ExploreUpgradeCom : Holder {
  Ref<Button> okBtn;
  Ref<GUIIcon> headIcon, getIcon;
  Ref<Text> contentText, getNew;
  Ref<Node> upImg;
  Ref<Animator> uiAnimator;
};

// Celebrates a new level of an area.
class ExploreUpgradeView : public PopupView<ExploreUpgradeCom> {
  SCRIPTED
 public:
  std::string viewID() override { return "ExploreUpgradeUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;
  virtual void setExploreData(int groupId);
};

}  // namespace game
