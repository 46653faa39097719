#pragma once
#include "client/heroes/HeroWidgets.h"
#include "client/ui/Buttons.h"
#include "client/ui/PopupView.h"

// The windows of pieces that broke.
namespace game {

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
  std::string viewID() override { return "RoleEquipDamagedUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void setData();
  // What one of them is, beside its cell.
  virtual void setIntroduceData(Node* pos, int equipId);
};

struct RoleEquipDamagedInfoComp : Holder {
  Ref<Button> infoBtn, leftBtn, rightBtn, discardBtn, repairByMoney, repairByItem;
  Ref<BuyButton> repairByGem;
  Ref<GUIIcon> qualityIcon, icon;
  Ref<Image> qualityFx;
  Ref<KindSign> typeIcon;
  Ref<HeroFace> face;
  Ref<Text> nameTxt, heroTxt, fightTxt, countTxt, moneyText, itemText, discardText;
  Ref<Node> huangguanTrans, qualityFrame, superNormalObj;
  Ref<Animator> uiAnimator;
};

// Repairs one broken piece after the other, or leaves it as it is.
class RoleEquipDamagedInfoView : public PopupView<RoleEquipDamagedInfoComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleEquipDamagedInfoUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  // All that is broken, after a journey.
  virtual void setData();
  // What lies in a hero's slot; another piece can be worn there instead.
  virtual void setHeroData(int heroUid);
  virtual void refreshBuyVip();
  // Whoever has nothing broken any more leaves the list.
  virtual void ResponseRepairData();

 private:
  virtual void Fill();
  virtual void setEquipInfoData();
  virtual void setIntroduceData();
  virtual void Skip();
  // On to those that are left.
  virtual void GoThrough();
  virtual void Turn(int by);
  virtual void RepairForGold();
  virtual void Repair(int costType);

  std::vector<std::shared_ptr<RoleHeroData>> data;
  int curIndex = 0;
  int goldPrice = 0;
  bool isInSlot_ = false;
};

}  // namespace game
