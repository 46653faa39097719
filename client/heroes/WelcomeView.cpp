/*
 * Presents one hero in full, with rarity, talent, attributes, equipment kinds, skills and figure.
 * InitData fetches the hero by uid, keeps it for the talent button and fills the panel from it, or
 * closes the window if the store has none. The button does nothing until a hero is held.
 */
#include "client/heroes/WelcomeView.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Sounds.h"

namespace game {

void GetHeroPanelView::onInit() {
  contentPane->okBtn->clicked.Add(this, [this] { hide(); });
  contentPane->talentBtn->clicked.Add(this, [this] {
    if (data)
      Trigger(GameEventType::RoleEvent::ROLETALENTINTRODUCE_SHOWUI, contentPane->talentBtn->GetNode(),
              data->talentConfig);
  });
}

void GetHeroPanelView::onShown() { PlaySound(kRewardListSound); }

void GetHeroPanelView::InitData(int heroUid) {
  data = Heroes().GetHeroDataByUid(heroUid);
  if (!data) return hide();
  const RoleHeroData& hero = *data;
  GetHeroPanelComp& pane = *contentPane;
  int rarity = hero.rarity();
  // The colour table is indexed by rarity itself, the icon table by rarity - 1: rarity 3 takes
  // colour 3 and icon 2. Rarity must thus be at least 1.
  std::string colour = StaticConstants::roleIntelligenceColor[rarity];
  ShowProfession(pane.typeBgIcon, pane.typeIcon, hero.config);
  SetHeroSprite(pane.qualityIcon, StaticConstants::roleIntelligenceIconStr[rarity - 1]);
  pane.nickNameTx->text = LocalText(hero.nickName);
  pane.intelligenceText->text = ColouredByRarity(ToText(hero.intelligence), rarity);
  pane.qualityFx->color = GUIHelper::GetColorByColorHex(colour);
  auto* talent = hero.talentConfig;
  // Talent and skill row may each be absent; the icon's sprite is then not set.
  auto* skill = talent ? HeroSkillShowConfigManager::inst()->GetConfig(talent->skill_id) : nullptr;
  if (skill) pane.talentIcon->SetSprite(skill->skill_atlas, skill->skill_icon);
  pane.fightValTx->text = Grouped(hero.fightingNum);
  pane.lifeText->text = Grouped(hero.attributeConfig.hp_basic);
  pane.attackText->text = Grouped(hero.attributeConfig.atk_basic);
  pane.armorText->text = Grouped(hero.attributeConfig.def_basic);
  pane.speedText->text = Grouped(hero.attributeConfig.spd_basic);
  pane.stars->Show(hero);
  ShowKinds(pane.allEquips, HeroProfessionConfigManager::inst()->GetAllFieldEquipId(hero.id));
  ShowSkills(pane.allSkills, hero);
  pane.roleTrans->Show(LooksOf(hero));
  pane.roleTrans->Stand();
  // Played after Stand, and only if there is an action row for bare hands.
  if (auto* action = EquipActionConfigManager::inst()->GetCfg(kBareHands))
    pane.roleTrans->Play(action->act_combat_standby_show, false);
}

}  // namespace game
