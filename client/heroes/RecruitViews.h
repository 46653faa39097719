#pragma once
#include "client/heroes/HeroWidgets.h"
#include "client/ui/Buttons.h"
#include "client/ui/Onlooker.h"
#include "client/ui/PopupView.h"
#include "client/ui/ViewParts.h"

namespace game {

// Somebody who can be hired. His card has two sides; a tap turns it. Its layout is heroes/RecruitCard.
class RecruitItemUI : public Holder {
  SCRIPTED
 public:
  using Recruit = std::shared_ptr<RoleRecruitData>;

  virtual void setData(const Recruit& heroData, int index);
  // Nobody can be hired here.
  virtual void setFreeItem();
  // Turns over and over. `animComp` fills the card while nobody sees its face.
  virtual void setRefreshAnim(const std::function<void()>& animComp);
  virtual void ClearAnim();
  // ---- For scripts: he himself, as he is dressed, in place of the picture
  virtual void SetHeroFigureData(const std::string& canvasSortingLayer, int canvasOrder);

  void Awake() override;

  std::function<void(const Recruit&, int index)> recruitClickHandler;

  Ref<Button> selfBtn, recruitBtn;
  Ref<Text> recruitTxt;
  Ref<Node> bottomObj, recruitDoneObj, canNotRecruitObj, highRarityObj;
  // The side with his picture, ...
  Ref<Node> front;
  Ref<GUIIcon> bgIcon, typeBgIcon, typeIcon, intelligenceIcon;
  Ref<Text> nameText, intelligenceText, lifeText, attackText, armorText, speedText, highRarityTxt;
  Ref<GUIIcon> heroPosIcon;
  Ref<FigureStand> roleTrans;
  std::vector<Ref<GUIIcon>> equipType;
  // ... the one that tells about him, ...
  Ref<Node> back;
  Ref<Text> storyText, skillNameTxt, backLifeText, backAttackText, backArmorText;
  Ref<RoleSkillItemUI> skill;
  // ... and what is seen while nobody can be hired.
  Ref<Node> freeObj;
  Ref<GUIIcon> randomIcon;

 private:
  virtual void Cover(bool isCovered);
  virtual void ShowFront();
  virtual void ShowBack();
  virtual void Flip();
  NOT_REFLECTED Routine TurnOver(std::function<void()> animComp);

  Recruit data;
  int index = 0;
  bool isBack_ = false, isRefreshing = false;
};

struct RoleRecruitBarComp : Holder {
  Ref<Button> closeBtn, btn_probabilityPublic, freeRefreshBtn;
  Ref<BuyButton> refreshBtn;
  std::vector<Ref<RecruitItemUI>> allHeroes;
  Ref<Node> timeObj, redPoint;
  Ref<CountdownText> timeText;
  Ref<Text> probebilityText, probebilitySliderTx;
  Ref<Image> probebilitySlider;
  Ref<Toggle> Toggle_skipAnim;
  Ref<Onlooker> host;
  Ref<Animator> uiAnimator;
};

// Who wants to be a hero of the player. Others come after a while, or for gems.
class RoleRecruitBarView : public PopupView<RoleRecruitBarComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleRecruitBarPanel"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override { skipCardsAnim(); }
  void shiftIn() override;
  void ViewUpdate() override;

  virtual void InitRecruitHeroData();
  virtual void doCardsAnim();
  virtual void skipCardsAnim();
  // Leads to what he costs.
  virtual void ClickRecruitBtnHandler(const RecruitItemUI::Recruit& heroData, int index);

 private:
  virtual void setRecruitHeroItem();
  virtual void Fill(int index);
  virtual void clickRefreshMethod(int costType);
  // Whether others would take the place of somebody rare.
  virtual bool LosesSomebody();
  virtual void Refresh(int costType);

  std::vector<std::string> smallTalk_;  // what the host says once there is somebody to choose
};

struct RoleRecruitSubComp : Holder {
  Ref<Button> closeBtn, recruitBtn;
  Ref<GUIIcon> priceIcon;
  Ref<Text> titleText, probText, hpText, atkText, defText, recruitTxt;
  Ref<HeroFace> face;
  std::vector<Ref<GUIIcon>> allEquipType;
  Ref<Animator> uiAnimator;
};

// One of them, and what he costs.
class RoleRecruitSubView : public PopupView<RoleRecruitSubComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleRecruitSubPanel"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  virtual void setData(const RecruitItemUI::Recruit& heroData, int index);

 private:
  virtual void RecruitSendMessage(int index, int costType);

  RecruitItemUI::Recruit curRecruitData;
  int curIndex = 0;
};

}  // namespace game
