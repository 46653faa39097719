#pragma once
#include "client/heroes/HeroWidgets.h"
#include "client/stores/ItemBagProxy.h"
#include "client/ui/EquipFacts.h"
#include "client/ui/Pager.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"

namespace game {

// A piece of the bag that a hero can wear, or the way to the market. Its layout is heroes/WearCell.
class HeroEquipItem : public Holder {
  SCRIPTED
 public:
  virtual void setData(const std::shared_ptr<EquipItem>& item,
                       const std::function<void(const std::string& equipUid)>& action);
  // The way to the market, for these kinds of pieces up to a level, and a hero's slot.
  virtual void setMarketDara(const std::vector<int>& types, int level, int slot, int hero);
  void Awake() override;

  std::function<void(const std::string& equipUid)> onclickCallBack;

  Ref<Button> selfBtn, infoBtn;
  Ref<GUIIcon> qualityIcon, itemIcon;
  Ref<Text> itemNameTx, levelTx, storeTx, abrasionText;
  Ref<Node> marketObj, pieceObj, qualityFrame, superNormalObj;
  std::vector<Ref<EquipPropertyRow>> allProperty;

 private:
  virtual void GoToMarket();

  std::string equipUid;
  std::vector<int> equipTypes;
  int maxLevel = 0, _equipFieldId = 0, _heroUid = 0;
};

struct HeroWearEquipComp : Holder {
  Ref<Button> closeBtn;
  Ref<Text> tx_canWearHighestEquipLv;
  Ref<ListView> suggestItemList;
  Ref<Animator> uiAnimator;
};

// What the bag has for a slot of a hero, the best first.
class HeroWearEquipView : public PopupView<HeroWearEquipComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "HeroWearEquipUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onHide() override;
  virtual void GetItemLists(const std::vector<int>& typeidArray, int heroUid, int equipField, int onOrOff);

 private:
  virtual void OnInventoryItemClick(const std::string& equipUid);

  SimpleScroller<HeroEquipItem> cells_;
  ItemBagProxy::Equips currOnShelfEquips;
  std::vector<int> _typeidArray;
  int _heroId = 0, _equipFieldId = 0, _onOrOff = 0, maxLevel = 0;
};

struct RoleEquipComp : Holder {
  Ref<Button> closeBtn, changeBtn, takeOffBtn, leftBtn, rightBtn;
  Ref<GUIIcon> qualityIcon, qualitySign, icon;
  Ref<Text> nameText, classText, qualityText, breakText, fightText;
  Ref<Toggle> lockBtn;
  Ref<Node> qualityFrame, superObj, betterObj;
  Ref<EquipFacts> facts;
  Ref<Animator> uiAnimator;
};

// A piece that a hero wears.
class RoleEquipView : public PopupView<RoleEquipComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleEquipUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  virtual void setEquipData(const HeroEquip& equip, int heroUid);
  enum Action { kChange = 1, kTakeOff };
  virtual void downButtonClickHandler(int type);
  // To the next piece that he wears, or back.
  virtual void changeEquip(bool isAdd) { pager_.Turn(isAdd ? 1 : -1); }
  virtual void lockEquip() {}  // for scripts to fill

 private:
  Pager<int> pager_;  // through the slots in which he wears something
  HeroEquip equipData;
  std::shared_ptr<RoleHeroData> data;
};

}  // namespace game
