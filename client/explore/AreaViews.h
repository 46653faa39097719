#pragma once
#include "client/stores/ExploreData.h"
#include "client/ui/Buttons.h"
#include "client/ui/GUIIcon.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "client/ui/ViewParts.h"

namespace game {

// How well an area is known, and what its next level brings. Its layout is explore/Progress.
class ExploreProgress : public Holder {
  SCRIPTED
 public:
  virtual void Show(int groupId, int level, int exp);

  Ref<GUIIcon> icon, nextIcon;
  Ref<Text> nameText, levelText, scheduleText;
  Ref<Image> scheduleSlider;
  Ref<Node> knownObj, nextObj, nextUpObj;
};

// What a level of an area brings, in the player's language.
std::string GainText(const ExploreInstanceLvConfigData& level);
// It makes something more, not new.
bool IsMore(const ExploreInstanceLvConfigData& level);
std::string AreaName(int groupId);
void ShowScene(GUIIcon* picture, int groupId);
// Where it leads, and how hard it is.
std::string JourneyTitle(const ExploreInstanceConfigData& journey, bool isColoured = true);

// A target of an area. Its layout is explore/Target.
class ExploreSmallItemView : public Holder {
  SCRIPTED
 public:
  virtual void setData(const std::shared_ptr<ExploreGroup>& group, int exploreIndex);
  void Awake() override;

  Ref<Button> selfBtn;
  Ref<GUIIcon> icon, keyIcon;
  Ref<Text> nameText, stateText, aimText, lockText, lockScheduleText;
  Ref<CountdownText> stateTime;
  Ref<Node> bossBgImg, bossKeyObj, lockObj;
  Ref<Node> findsObj;  // the party is home, and waits in the town
  Ref<Image> lockSlider;

 private:
  virtual void ShowBoss();
  virtual void ShowMaterial();
  virtual void ShowLock();
  virtual bool CanLeave() const;

  std::shared_ptr<ExploreGroup> groupData;
  ExploreItemData data;
};

// An area with its targets. Its layout is explore/Area.
class ExploreItemView : public Holder {
  SCRIPTED
 public:
  virtual void setData(const std::shared_ptr<ExploreGroup>& group);
  void Awake() override;

  Ref<ExploreProgress> progress;
  Ref<Button> upgradeBtn, unlockBtn;
  Ref<GUIIcon> scene;
  Ref<Node> lockObj, mist;
  Ref<Text> lockText, priceText;
  std::vector<Ref<ExploreSmallItemView>> smallItems;

 private:
  std::shared_ptr<ExploreGroup> data;
};

struct ExplorePanelCom : Holder {
  Ref<Button> closeBtn;
  Ref<ListView> scrollView;
  Ref<Animator> uiAnimator;
};

// All areas, and the ways into them.
class ExplorePanelView : public PopupView<ExplorePanelCom> {
  SCRIPTED
 public:
  std::string viewID() override { return "ExplorePanelUI"; }
  std::string sortingLayerName() override { return "window"; }
  bool keepsPlace() override { return true; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  void shiftIn() override;
  virtual void setData();
  virtual void jumpToTargetExplore(int exploreGroupId);
  // Skills of the union that run.
  virtual void UpdateUnoinBuffInfo();

 private:
  SimpleScroller<ExploreItemView> areas_;
  std::vector<std::shared_ptr<ExploreGroup>> groupData;
};

// One level of an area. Its layout is explore/Level.
class ExploreInfoItemView : public Holder {
  SCRIPTED
 public:
  virtual void setData(const ExploreInstanceLvConfigData& level, int curLevel);

  Ref<GUIIcon> icon;
  Ref<Text> levelText, gainText;
  Ref<Node> upObj, unlockObj, selectObj;
};

struct ExploreInfoCom : Holder {
  Ref<Button> closeBtn;
  Ref<ExploreProgress> progress;
  Ref<ListView> scrollView;
  Ref<Animator> uiAnimator;
};

// What each level of an area brings.
class ExploreInfoView : public PopupView<ExploreInfoCom> {
  SCRIPTED
 public:
  std::string viewID() override { return "ExploreInfoUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  virtual void setData(int groupId);

 private:
  SimpleScroller<ExploreInfoItemView> levels_;
  std::vector<const ExploreInstanceLvConfigData*> cfgData;
  int curLevel = 0;
};

struct ExploreUnlockCom : Holder {
  Ref<Button> closeBtn;
  Ref<GUIIcon> headIcon;
  Ref<Text> desText;
  std::vector<Ref<GUIIcon>> icons;
  Ref<BuyButton> goldBtn, gemBtn;
  Ref<Animator> uiAnimator;
};

// Opens an area for gold or gems.
class ExploreUnlockView : public PopupView<ExploreUnlockCom> {
  SCRIPTED
 public:
  std::string viewID() override { return "ExploreUnlockUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void setData(int groupId);
  virtual void UnlockExplore(int costType);  // 0 gold, 1 gems

 private:
  int groupId_ = 0;
};

}  // namespace game
