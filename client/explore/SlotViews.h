#pragma once
#include "client/heroes/HeroWidgets.h"
#include "client/stores/ExploreData.h"
#include "client/ui/BuyPlace.h"
#include "client/ui/PopupView.h"
#include "client/ui/SlotStrip.h"
#include "client/ui/ViewParts.h"

namespace game {

// Shows how it went for a party that is back, and what it has brought.
void CollectFinds(const ExploreSlotData& party);

// A party on the strip: where it went, how long it will take, and that it is home. Its layout is explore/Slot.
class ExploreSlotItem : public StripSlot {
  SCRIPTED
 public:
  virtual void UpdateState(const std::shared_ptr<ExploreSlotData>& slot);
  void SetAnimProgress(float progress) override;

  void Start() override;
  void Update() override;

  Ref<GUIIcon> icon;
  Ref<Text> timeText;
  Ref<Image> coolBg;  // fills while they are away
  Ref<Node> liuguang;

 private:
  virtual void setIconData();
  virtual void ShowTime();
  virtual void ShowHome();
  virtual void onSlotBtnClick();

  std::shared_ptr<ExploreSlotData> data;
  int slotState = -1;
  int shown_ = -1;  // seconds
};

// The parties that are out, and the way to send another one. Its layout, explore/Dock, works on any screen.
class ExploreDock : public Holder {
  SCRIPTED
 public:
  virtual void updateMakeSlots(ESlotAnimType animType);

  void Awake() override;
  void OnEnable() override { updateMakeSlots(ESlotAnimType::Normal); }

  Ref<Button> exploreBtn;
  Ref<Text> residueText;  // how many more can leave
  Ref<SlotStrip> slots;

 private:
  virtual void onExploreBtnClick();
};

struct ExploreBuySlotCom : Holder {
  Ref<Button> closeBtn, toExploreBtn;
  Ref<CountdownText> nextHome;
  std::vector<Ref<ExploreSlotItem>> parties;
  Ref<BuyPlace> place;
  Ref<Animator> uiAnimator;
};

// All parties are out: where they are, when the next one is back, and what it takes to send one more.
class ExploreBuySlotView : public PopupView<ExploreBuySlotCom> {
  SCRIPTED
 public:
  std::string viewID() override { return "BuyExploreSlotUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  virtual void Init(int slotNum);
  virtual void buyRoleSlotField(int costType);
  virtual void ShowParties();
};

// One who is on the way. Its layout is explore/Traveller.
class RoleAdventureItemUI : public Holder {
  SCRIPTED
 public:
  virtual void setData(const RoleHeroData& hero);

  Ref<HeroFace> face;
  Ref<Text> levelText;
  Ref<Image> expSlider;
};

struct RoleAdventureComp : Holder {
  Ref<Button> closeBtn, finishBtn;
  Ref<GUIIcon> adventureIcon, difficultyIcon, awardIcon;
  Ref<Text> difficultyText, dungeonText, residueText;
  std::vector<Ref<RoleAdventureItemUI>> heroes;
  Ref<Image> dungeonSlider;
  Ref<Node> finishTextObj, notBossObj;
  Ref<BuyButton> gemBtn;
  Ref<Animator> uiAnimator;
};

// A party on its way: who is with it, what it will bring, and how long it takes.
class RoleAdventureView : public PopupView<RoleAdventureComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleAdventureUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void setAdventureDataBySlot(int slotId);
  virtual void setAdventureDataByHero() {}  // for scripts to fill
  // There is news of a party.
  virtual void Refresh(int slotId);

 private:
  virtual void setState();
  virtual void setHeroData();
  virtual void ShowFinds(const ExploreInstanceConfigData& journey);
  virtual void Tick();
  virtual void Collect();

  std::shared_ptr<ExploreSlotData> data;
  int timerId = 0;
};

}  // namespace game
