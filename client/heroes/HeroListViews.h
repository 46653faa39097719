#pragma once
#include "client/heroes/HeroWidgets.h"
#include "client/ui/BuyPlace.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "client/ui/Toggles.h"
#include "client/ui/ViewParts.h"
#include "client/workers/WorkerWidgets.h"

namespace game {

// One hero in the list. Its layout is heroes/Card.
class RoleHeroItemComp : public Holder {
  SCRIPTED
 public:
  using Hero = std::shared_ptr<RoleHeroData>;

  virtual void InitHeroData(const Hero& data);

  void Awake() override;

  Ref<HeroFace> face;
  Ref<HeroStars> stars;
  Ref<Text> levelText, nameText, fightText;
  Ref<Node> noWeaponObj, transferObj, redPoint;
  Ref<Node> idleObj, restingObj, exploreObj;
  Ref<Image> restingBar;
  Ref<CountdownText> restingText, exploreText;
  Ref<Button> treatBtn;

 private:
  virtual void TakeHead(DressUpBase* head);
  virtual void GiveHeadBack();
  virtual void setHeroState();
  virtual void JudgeCanTransfer();
  virtual void JudgeHasRedPoint();

  Hero curData;
  Ref<DressUpBase> graphicDressUp;  // his head, as the store keeps it
};

enum class kRoleItemType { Hero, AddField, RecruitHero, RecoverHero, Worker, ExchangeHero, AddNew, max };

// One cell of the list: a hero, a worker, or a way to more of them.
class RoleListItemUI : public Holder {
  SCRIPTED
 public:
  virtual void InitHeroData(const RoleHeroItemComp::Hero& data);
  virtual void InitWorkerData(const std::shared_ptr<WorkerData>& data);
  virtual void InitDoor(kRoleItemType door);
  virtual void BtnClickMethod();

  void Awake() override;
  void OnDisable() override;

  Ref<Button> selfBtn;
  Ref<RoleHeroItemComp> hero;
  Ref<Node> door;
  Ref<GUIIcon> doorIcon;
  Ref<Text> doorTxt, middleText;
  Ref<Node> doorPoint, healing;
  Ref<Text> itemNumText, gemNumText;

 private:
  virtual void Become(kRoleItemType kind, const std::string& name);

  kRoleItemType type = kRoleItemType::max;
  Ref<WorkerItemComp> worker;  // made when the cell shows one for the first time
  RoleHeroItemComp::Hero data;
  std::shared_ptr<WorkerData> workerData;
  int timerId = 0;
};

struct RolePanelComp : Holder {
  Ref<Button> closeBtn;
  Ref<ToggleGroupEX> tabs;
  Ref<ListView> list;
  Ref<Text> heroCountTxt, heroCountOnTxt, workerCountTxt, workerCountOnTxt;
  Ref<Node> heroPoint, workerPoint;
  Ref<Animator> uiAnimator;
};

// All people of the player: his heroes, with the ways to more of them, and his workers.
class RolePanelUIView : public PopupView<RolePanelComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RolePanelUIView"; }
  std::string sortingLayerName() override { return "window"; }
  ShowType showType() override { return ShowType::list; }
  void onInit() override;
  void onShown() override { setData(); }
  void onHide() override;
  void shiftIn() override;

  virtual void setData();
  virtual void toggleIndexSet(int index);

 private:
  virtual void typeSelectedChange(int index);
  virtual void setTextData();
  virtual void ListDoors();
  virtual void WorkersSeen();

  SimpleScroller<RoleListItemUI> cells_;
  std::vector<kRoleItemType> doors_;  // stand before the heroes
  std::vector<RoleHeroItemComp::Hero> heroDatas;
  std::vector<std::shared_ptr<WorkerData>> workerDatas;
  int roleType = 0;  // the tab: 0 heroes, 1 workers
};

struct RoleBuySlotComp : Holder {
  Ref<Button> closeBtn;
  Ref<BuyPlace> place;
  Ref<Animator> uiAnimator;
};

// A place for one more hero.
class RoleBuySlotView : public PopupView<RoleBuySlotComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleBuySlotUI"; }
  std::string sortingLayerName() override { return "popup"; }
  ShowType showType() override { return ShowType::beside; }
  void onInit() override;
  virtual void Init(int slotNum);
  virtual void buyRoleSlotField(int costType);
};

}  // namespace game
