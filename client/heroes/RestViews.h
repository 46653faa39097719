#pragma once
#include "client/config/EquipConfig.h"
#include "client/config/HeroReturns.h"
#include "client/heroes/HeroWidgets.h"
#include "client/ui/Buttons.h"
#include "client/ui/CommonReward.h"
#include "client/ui/PopupView.h"
#include "client/ui/ViewParts.h"

namespace game {

// Somebody who rests. Its layout is heroes/Resting.
struct RoleRestingItemUI : Holder {
  Ref<HeroFace> face;
  Ref<Text> levelText;
  Ref<CountdownText> timeText;
};

struct RoleRestingComp : Holder {
  Ref<Button> closeBtn, itemBtn, finishBtn;
  Ref<BuyButton> gemBtn;
  Ref<GUIIcon> itemIcon;
  Ref<Text> topText, restingText, itemNumText, restingCountText;
  std::vector<Ref<RoleRestingItemUI>> resting;
  Ref<Node> notFinishObj, finishObj;
  Ref<Animator> uiAnimator;
};

// Ends the rest of one hero, or of all, for a meal or gems.
class RoleRestingView : public PopupView<RoleRestingComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::RoleRestingUI; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;
  virtual void setSingleData(const std::shared_ptr<RoleHeroData>& roleData, int isFromHeroInfo);
  virtual void setAllData();
  // A hero is another now.
  virtual void Refresh(const std::shared_ptr<RoleHeroData>& roleData, int isFromHeroInfo);

 private:
  virtual void Fill();
  virtual void ShowPrice();
  virtual void useItemMethod(bool isUseGem);
  virtual std::vector<std::shared_ptr<RoleHeroData>> Tired() const;
  virtual int Meal() const;

  std::shared_ptr<RoleHeroData> data;  // null for all
  int timerId = 0;
  int gemNum = 0;
};

// A piece that broke. Its layout is heroes/Broken.
class DamagedEquipItem : public Holder {
  SCRIPTED
 public:
  virtual void setData(int equipId);
  void Awake() override;

  Ref<Button> selfBtn;
  Ref<GUIIcon> bgIcon, icon;
  Ref<Text> classText;
  Ref<Node> superNormalObj;

 private:
  int equipId = 0;
};

struct RoleEquipDamagedComp : Holder {
  Ref<Button> allIgnoreBtn, allShowBtn;
  Ref<Text> allShowText;
  std::vector<Ref<DamagedEquipItem>> damagedEquipList;
  Ref<Node> panel;
  Ref<Animator> uiAnimator;
};

// What is broken, after a journey that broke more.
class RoleEquipDamagedView : public PopupView<RoleEquipDamagedComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::RoleEquipDamagedUI; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void setData();
};

struct RoleEquipDamagedInfoComp : Holder {
  Ref<Button> infoBtn, leftBtn, rightBtn, discardBtn, repairByMoney, repairByItem;
  Ref<BuyButton> repairByGem;
  Ref<GUIIcon> qualityIcon, icon;
  Ref<HeroFace> face;
  Ref<Text> nameTxt, heroTxt, fightTxt, countTxt, moneyText, itemText;
  Ref<Node> huangguanTrans;
  Ref<Animator> uiAnimator;
};

// Repairs one broken piece after the other, or gives it up.
class RoleEquipDamagedInfoView : public PopupView<RoleEquipDamagedInfoComp> {
  SCRIPTED
 public:
  std::string viewID() override { return ViewPrefabName::RoleEquipDamagedInfoUI; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void setData();
  virtual void refreshBuyVip();
  virtual void ResponseRepairData(int heroUid);

 private:
  virtual void setEquipInfoData();
  virtual void Remove(int heroUid);
  virtual void Turn(int by);
  virtual void RepairForGold();
  virtual void Repair(int costType);

  std::vector<std::shared_ptr<RoleHeroData>> data;
  int curIndex = 0;
  int goldPrice = 0;
};

}  // namespace game
