#pragma once
#include "client/config/HeroReturns.h"
#include "client/heroes/HeroWidgets.h"
#include "client/ui/Buttons.h"
#include "client/ui/CommonReward.h"
#include "client/ui/Pager.h"
#include "client/ui/PopupView.h"
#include "client/ui/Toggles.h"
#include "client/ui/ViewParts.h"

namespace game {

// A number of a hero that counts to its new value, with a sign for better or worse. Its layout is heroes/StatLine.
class HeroStatLine : public Holder {
 public:
  Ref<Text> valueTxt, changeTxt;
  Ref<GUIIcon> changeIcon;

  // Another hero's number stands there at once.
  void Show(int heroUid, int value, int gene = 0);

 private:
  void Write(int value, int gene);

  int heroUid_ = 0, value_ = 0, gene_ = 0;
};

// One slot for equipment: what he wears there, what has broken, what he can wear, or that his profession has none. Its
// layout is heroes/EquipSlot.
class RoleEquipItemUI : public Holder {
  SCRIPTED
 public:
  using Hero = std::shared_ptr<RoleHeroData>;

  // `hasBetter`: something in the bag would do him good there.
  virtual void setData(const Hero& hero, int fieldId, bool hasBetter);
  void Awake() override;

  std::function<void()> clickHandler;  // for scripts: after a click that led on

  Ref<Button> selfBtn;
  Ref<GUIIcon> frameIcon, icon;
  Ref<Node> wornObj, brokenObj, emptyObj, lockObj, qualityFrame, superObj, redPoint;
  Ref<Text> classText, breakText;
  std::vector<Ref<GUIIcon>> kinds;

 private:
  virtual void ShowPiece(const EquipConfig& piece);
  virtual void Pressed();

  Hero roleData;
  int fieldId = 0;
  bool isLocked_ = false, isBroken_ = false;
};

struct RoleHeroInfoComp : Holder {
  bool showCAttPanel = false;  // attributes in a window of the game; otherwise scripts show them
  Ref<Button> closeBtn, leftBtn, rightBtn, starsBtn, rarityBtn;
  Ref<Text> nickNameTxt, levelTxt, intelligenceTxt, professionTxt;
  Ref<GUIIcon> intelligenceIcon, typeBgIcon, typeIcon;
  Ref<HeroStars> stars;
  Ref<FigureStand> roleTrans;
  Ref<Image> rarityLight;
  // What he does.
  Ref<Node> idleObj, restingObj, exploreObj;
  Ref<CountdownText> restingTxt, exploreTxt;
  Ref<Button> restingBtn, exploringBtn;
  std::vector<Ref<RoleEquipItemUI>> equips;
  Ref<Button> wearAllBtn;
  Ref<ToggleGroupEX> tabs;
  // ---- What he is worth
  Ref<Node> infoPage;
  Ref<HeroStatLine> lifeLine, attackLine, defenceLine, fightLine;
  Ref<Button> lifeAddBtn, attackAddBtn, defenceAddBtn, attributeBtn;
  Ref<Image> expBar;
  Ref<Text> expTxt, equipClassTxt;
  Ref<Node> limitObj;
  Ref<Button> useExpBtn;
  Ref<GUIIcon> talentFrame, talentIcon;
  Ref<Text> talentNameTxt, talentQualityTxt, talentTxt;
  // ---- What he can do
  Ref<Node> skillPage;
  Ref<ToggleGroupEX> skillTabs;
  std::vector<Ref<RoleSkillItemUI>> allSkills;
  Ref<Text> skillNameTxt, skillDescTxt;
  // ---- What can be done with him
  Ref<Button> transferBtn, professionBtn, settingBtn, settingBgBtn, renameBtn, fireBtn;
  Ref<Text> transferTxt;
  Ref<Node> transferPoint, topGradeObj, settingObj;
  Ref<Animator> uiAnimator;
};

// One hero: all about him, and the way to everything that can be done with him.
class RoleHeroInfoView : public PopupView<RoleHeroInfoComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleHeroInfoPanel"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onHide() override { contentPane->settingObj->SetActive(false); }
  // Pop-ups lie above it.
  void shiftOut() override {}
  void shiftIn() override;

  virtual void setHeroInfoData(int uid);
  virtual void RoleEquipAutoEnd(int uid);
  // The question whether he is to be dismissed.
  virtual void setFireData();

  int heroUid = 0;

 private:
  virtual void WireActions();
  virtual bool IsAway(const std::string& refusal) const;
  virtual void ShowHead();
  virtual void ShowTalent();
  virtual void ShowStats();
  virtual void ShowExperience();
  virtual void ShowTransfer();
  virtual void ShowSkills();
  virtual void ShowSkill(int index);
  virtual void ShowEquips();
  virtual void ShowState();
  virtual void ShowOff();
  virtual void equipAllWear();

  Pager<int> pager_;
  std::shared_ptr<RoleHeroData> data;
};

struct RoleRenameComp : Holder {
  Ref<Button> closeBtn, okBtn;
  Ref<InputField> nameInput;
  Ref<Animator> uiAnimator;
};

// Another name for a hero.
class RoleRenameView : public PopupView<RoleRenameComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleRenameUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  virtual void setData(const std::shared_ptr<RoleHeroData>& hero);

 private:
  int heroUid = 0;
};

struct RoleFireComp : Holder {
  Ref<Button> closeBtn;
  Ref<BuyButton> fireBtn;
  Ref<Text> questionTxt, levelTxt;
  Ref<HeroFace> face;
  Ref<HeroStars> stars;
  Ref<Node> returnObj, panel;
  std::vector<Ref<CommonRewardItem>> allReturns;
  Ref<Animator> uiAnimator;
};

// Asks whether a hero is to go, and shows what he leaves behind.
class RoleFireView : public PopupView<RoleFireComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleFireUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  virtual void setFireData(const std::shared_ptr<RoleHeroData>& hero);

 private:
  int heroUid = 0;
};

}  // namespace game
