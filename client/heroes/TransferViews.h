#pragma once
#include "client/heroes/HeroWidgets.h"
#include "client/ui/Buttons.h"
#include "client/ui/CommonReward.h"
#include "client/ui/PopupView.h"
#include "client/ui/Scrolls.h"
#include "client/ui/Toggles.h"

namespace game {

// A material that a change of profession takes. Its layout is heroes/Material.
struct HeroTransferNeedMatItem : Holder {
  Ref<Button> btn_tip;
  Ref<GUIIcon> icon_mat;
  Ref<Text> tx_count;

  void SetData(const HeroProfessionNeedMatData& data);
  void Awake() override;

 private:
  CommonRewardData _rewardData;
};

// An attribute now, and after the change. Its layout is heroes/Change.
struct HeroChangeLine : Holder {
  Ref<Text> curText, nextText;
  void Show(int now, int next);
};

// One of the professions to choose from.
struct RoleTransferItemUI : Holder {
  Ref<GUIIcon> icon;
  Ref<Text> nameText, selectText;
};

// For scripts: something that another profession brings.
class RoleTransferUnlockItem : public Holder {
  SCRIPTED
 public:
  Ref<GUIIcon> icon;
  Ref<Image> img;

  virtual void setData(const std::string& atlas, const std::string& sprite) {
    if (!atlas.empty()) icon->SetSprite(atlas, sprite, "", true);
  }
};

struct RoleTransferComp : Holder {
  Ref<Button> closeBtn;
  Ref<Button> transferBtn;
  Ref<ToggleGroupEX> group;
  // In place of the tabs, where there is nothing to choose.
  Ref<Node> singleObj;
  Ref<GUIIcon> singleTypeIcon;
  Ref<Text> singleText;
  Ref<FigureStand> roleTrans;
  Ref<Text> desText, transferText, skillDescText;
  Ref<HeroChangeLine> life, attack, armor, speed, dodge, accuracy;
  std::vector<Ref<GUIIcon>> hpGrewList, atkGrewList, defGrewList;
  Ref<RoleSkillItemUI> skill;
  std::vector<Ref<GUIIcon>> unlockNewEquipType;
  std::vector<Ref<HeroTransferNeedMatItem>> heroTransferNeedMatItems;
  Ref<Node> tipObj;
  Ref<Animator> uiAnimator;
};

// Another profession for a hero: which there are, what they bring and what they take.
class RoleTransferView : public PopupView<RoleTransferComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleTransferPanel"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  virtual void setData(int heroUid);
  virtual void jumpToTargetToggle(int heroId);

 private:
  virtual void typeSelectedChange(int index);
  virtual void ShowAttributes(const HeroProfessionConfigData& target);
  virtual void setPayData(const HeroProfessionConfigData& target);
  virtual void Transfer();

  std::shared_ptr<RoleHeroData> curData;
  std::vector<const HeroProfessionConfigData*> professionCfg;
  const HeroProfessionConfigData* target_ = nullptr;
  bool heroProfessNeedMatEnough = false;
};

// A profession that follows another. Its layout is heroes/Follower.
class RoleTransferPreviewItem : public Holder {
  SCRIPTED
 public:
  virtual void setData(const HeroProfessionConfigData& data, int gender);

  Ref<GUIIcon> typeBgIcon, typeIcon;
  Ref<Text> typeText, descText;
  Ref<RoleSkillItemUI> skill;
};

struct RoleTransferPreviewComp : Holder {
  Ref<Button> closeBtn;
  Ref<GUIIcon> typeBgIcon, typeIcon;
  Ref<Text> typeText, descText;
  Ref<RoleSkillItemUI> skill;
  Ref<ListView> scrollView;
  Ref<Node> isMaxObj;
  Ref<Animator> uiAnimator;
};

// What somebody with that profession can become.
class RoleTransferPreviewUI : public PopupView<RoleTransferPreviewComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleTransferPreview"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void setData(int heroId);  // a profession, told as that of the hero whose window lies below

 private:
  int gender_ = 0;
  std::vector<const HeroProfessionConfigData*> canTransferList;
  SimpleScroller<RoleTransferPreviewItem> rows_;
};

}  // namespace game
