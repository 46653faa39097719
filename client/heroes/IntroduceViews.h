#pragma once
#include "client/heroes/HeroWidgets.h"
#include "client/ui/PopupView.h"

namespace game {

struct RoleHeroAttributeInfoComp : Holder {
  Ref<Button> closeBtn;
  Ref<Text> lifeText, atkText, defText, spdText, dodgeText, accText, toughText, criText;
  Ref<Animator> uiAnimator;
};

// The basic attributes of a hero.
class RoleHeroAttributeView : public PopupView<RoleHeroAttributeInfoComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleHeroAttributeInfo"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override {
    contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  }
  virtual void setData(const HeroPropertyData& data);
};

struct RoleIntroducePanelComp : Holder {
  Ref<Button> closeBtn;  // as large as the screen
  Ref<Node> form;
  Ref<Image> bubble;
  Ref<GUIIcon> icon;
  Ref<Text> nameText, entryText, desText;
};

// Explains a skill or a talent beside the widget that was touched.
class RoleIntroducePanelView : public ViewBase<RoleIntroducePanelComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "RoleIntroducePanel"; }
  std::string sortingLayerName() override { return "popup"; }
  ShowType showType() override { return ShowType::beside; }
  // It lies beside something that a turned screen has elsewhere.
  void MgrTurn(const std::function<void(uiWindow*)>&) override { hide(); }
  void onInit() override {
    contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  }
  virtual void SetTextAndVectorPos(Node* pos, const HeroSkillShowConfig* skillCfg);
  virtual void SetTalentData(Node* pos, const HeroTalentDataBase* talentCfg);

 private:
  virtual void Place(Node* pos);
};

}  // namespace game
