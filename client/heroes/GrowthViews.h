#pragma once
#include "client/heroes/HeroWidgets.h"
#include "client/stores/ItemBagProxy.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"

namespace game {

// A kind of experience cards. Its layout is heroes/ExpCard.
class ExpItemUI : public Holder {
  SCRIPTED
 public:
  virtual void setData(const std::shared_ptr<Item>& item);
  void Awake() override;

  std::function<void(ExpItemUI* card, int itemId)> clickHandler;

  Ref<Button> selfBtn;
  Ref<GUIIcon> icon;
  Ref<Text> addExpText, numText, nameText;
  Ref<Node> selectObj;

 private:
  int itemId = 0;
};

struct RoleUseExpItemComp : Holder {
  Ref<Button> closeBtn, useBtn;
  Ref<HeroFace> face;
  Ref<Text> levelText, nameText, scheduleText;
  Ref<Image> levelBar;
  Ref<ListView> scroll;
  Ref<Node> hint;  // until he has chosen a card
  Ref<Animator> uiAnimator;
};

// Feeds experience cards to a hero.
class RoleUseExpItemView : public PopupView<RoleUseExpItemComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleUseExpItemUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;
  virtual void setData(int heroUid);
  // The server has the hero so now; the store still knows him as he was.
  virtual void useExpItemAnim(const HeroInfo& curInfo);
  virtual void setCurItemId(ExpItemUI* card, int itemId);

 private:
  virtual void UseCard();
  virtual void ShowProgress();
  virtual void setExpItemContent();

  std::shared_ptr<RoleHeroData> data;
  SimpleScroller<ExpItemUI> cards_;
  ItemBagProxy::Items expItemList;
  int shownExp_ = 0;
};

// What something has become better by.
struct HeroGain : Holder {
  Ref<Text> valueTxt;
  Ref<Node> upImg;
  void Show(int gain);
};

struct RoleUpgradeComp : Holder {
  Ref<Text> titleText, nickNameTx, contentText, fightTx, noticeText;
  Ref<GUIIcon> typeBgIcon, typeIcon, qualityIcon;
  Ref<FigureStand> roleTrans;
  Ref<HeroGain> life, attack, defence;
  Ref<Node> levelObj;  // his new level
  Ref<Text> levelText;
  // After a change of profession.
  Ref<Node> transferObj, hasUnlockEquipType, notHasUnlockEquipType;
  Ref<RoleSkillItemUI> newSkill;
  std::vector<Ref<GUIIcon>> allEquipTypeIcon;
  Ref<HeroStars> stars;
  Ref<Button> confirmBtn;
  Ref<Animator> uiAnimator;
};

// Celebrates a hero's new level or profession.
class RoleUpgradeView : public PopupView<RoleUpgradeComp> {
  SCRIPTED
 public:
  enum From { kExperienceItems = 1, kTransfer, kExpedition };

  std::string viewID() override { return "HeroUpgradeComUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onHide() override;
  virtual void setData(int heroUid, int type);
  virtual void setTransferData(int heroUid);

 private:
  virtual void ShowHero(int heroUid);
  // Against what he would be worth at another level, or in another profession.
  virtual void ShowGains(int lastLevel, int lastProfession);
  virtual void JudgeNewUnlock(const HeroProfessionConfigData& last);

  std::shared_ptr<RoleHeroData> data;
  int contentType = 0;
};

}  // namespace game
