#pragma once
#include "client/combat/RuinsPosItem.h"
#include "client/stores/RuinsDataProxy.h"
#include "client/ui/CommonReward.h"
#include "client/ui/LookView.h"
#include "client/ui/LuaListItem.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "client/ui/ViewParts.h"

// What the player sees of the ruins; data/lua/Ruins.lua leads him from one to the next.
namespace game {

// Over a house: its number, who is left in it, or that it is free. Its layout is combat/RuinsHouse.
class RuinsPlate : public LuaListItem {
  SCRIPTED
 public:
  Ref<Text> numberTxt, monstersTxt;
  Ref<Node> monstersObj, freeObj;

  void SetData(const ScriptValue& houseId) override;
};

struct RuinsUIComp : Holder {
  Ref<Node> plate, time;
  Ref<CountdownText> timeTxt;
  Ref<Text> timeNote;
};

// Lies over the map.
class RuinsView : public LookView {
  SCRIPTED
 public:
  std::string viewID() override { return "RuinsUI"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  void shiftIn() override;
  void shiftOut() override;
  void MgrTurn(const std::function<void(uiWindow*)>& fill) override;

 protected:
  void GoBack() override;

 private:
  virtual void Refresh();
  virtual void BeginFight();
  virtual void SetInFront(bool isInFront);

  int shown_ = 0;  // the house that the map leads to
};

// A hero and what he has left. Its layout is combat/RuinsHero.
struct RuinsHeroItem : Holder {
  Ref<Button> selfBtn;
  Ref<HeroFace> face;
  Ref<Text> levelText, powerText;
  Ref<Slider> hpSlider;
  Ref<Node> chosenObj;

  void Show(const RoleHeroData& hero, bool isChosen = false);
  void Awake() override;

  std::function<void(int heroUid)> onTap;

 private:
  int uid_ = 0;
};

struct RuinsHouseComp : Holder {
  Ref<Button> closeBtn, fightBtn;
  Ref<Text> nameTxt, monstersTxt, suggestText, emptyText, riskText;
  Ref<GUIIcon> scene, bossIcon;
  std::vector<Ref<RuinsPosItem>> places;
  Ref<ListView> heroes;
  Ref<Animator> uiAnimator;
};

// The house that is to be freed next, and the party that goes in.
class RuinsHouseView : public PopupView<RuinsHouseComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RuinsHouseUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  virtual void Remove(int place);
  // Somebody has come, gone, or changed his place.
  virtual void PartyChanged();

 protected:
  bool ShowAgain() override;

 private:
  virtual void Refresh();
  virtual void Seat();
  virtual void Add(int heroUid);
  virtual RuinsPosItem* At(int place) const;

  SimpleScroller<RuinsHeroItem> cells_;
};

struct RuinsFinishComp : Holder {
  Ref<Button> closeBtn, continueBtn;
  Ref<Text> resultText, noteText;
  Ref<GUIIcon> resultBg;
  std::vector<Ref<RuinsHeroItem>> heroes;
  std::vector<Ref<CommonRewardItem>> prizes;
  Ref<Animator> uiAnimator;
};

// How the fight has ended. It leads back to the map.
class RuinsFinishView : public PopupView<RuinsFinishComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RuinsFinishUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
};

}  // namespace game
