/*
 * Declares a popup on the window layer that presents one hero. The component struct holds the
 * references to its icons, texts, stars, buttons, equipment and skill cells, while the view is
 * given a hero's uid through InitData and keeps shared hero data.
 */
#pragma once
#include "client/heroes/HeroWidgets.h"
#include "client/ui/PopupView.h"

namespace game {

struct GetHeroPanelComp : Holder {
  Ref<GUIIcon> typeBgIcon, typeIcon, qualityIcon, talentIcon;
  Ref<FigureStand> roleTrans;
  Ref<Text> nickNameTx, intelligenceText, fightValTx, lifeText, attackText, armorText, speedText;
  Ref<HeroStars> stars;
  Ref<Button> talentBtn, okBtn;
  std::vector<Ref<GUIIcon>> allEquips;
  std::vector<Ref<RoleSkillItemUI>> allSkills;
  Ref<Image> qualityFx;
  Ref<Animator> uiAnimator;
};

// Welcomes a new hero.
class GetHeroPanelView : public PopupView<GetHeroPanelComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "GetHeroPanel"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  virtual void InitData(int heroUid);

 private:
  std::shared_ptr<RoleHeroData> data;
};

}  // namespace game
