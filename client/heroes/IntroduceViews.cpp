/*
 * Fills two popups: a table of a hero's basic attributes, and a bubble that explains a skill or a
 * talent beside a widget. Both setters of the bubble write their texts first and then call Place,
 * which trims the empty description and positions the form. A missing config or widget hides the
 * bubble instead.
 */
#include "client/heroes/IntroduceViews.h"

#include "client/config/GameFacts.h"
#include "client/ui/GUIHelper.h"

namespace game {

void RoleHeroAttributeView::setData(const HeroPropertyData& data) {
  RoleHeroAttributeInfoComp& pane = *contentPane;
  pane.lifeText->text = Grouped(data.hp_basic);
  pane.atkText->text = Grouped(data.atk_basic);
  pane.defText->text = Grouped(data.def_basic);
  pane.spdText->text = Grouped(data.spd_basic);
  pane.dodgeText->text = Grouped(data.dodge_basic);
  pane.accText->text = Grouped(data.acc_basic);
  pane.toughText->text = Grouped(data.tough_basic);
  pane.criText->text = Grouped(data.cri_basic);
}

void RoleIntroducePanelView::SetTextAndVectorPos(Node* pos, const HeroSkillShowConfig* skillCfg) {
  if (!skillCfg) return hide();
  RoleIntroducePanelComp& pane = *contentPane;
  pane.icon->SetSprite(skillCfg->skill_atlas, skillCfg->skill_icon);
  pane.nameText->text = LocalText(skillCfg->skill_name);
  // The same pane also serves talents, which switch this line on, so a skill has to switch it off
  // again.
  pane.entryText->GetNode()->SetActive(false);
  pane.desText->text = LocalText(skillCfg->skill_dec);
  Place(pos);
}

void RoleIntroducePanelView::SetTalentData(Node* pos, const HeroTalentDataBase* talentCfg) {
  if (!talentCfg) return hide();
  RoleIntroducePanelComp& pane = *contentPane;
  auto coloured = [&](const std::string& text) { return InQualityColor(text, talentCfg->quality); };
  pane.nameText->text = coloured(LocalText(talentCfg->name));
  pane.entryText->GetNode()->SetActive(true);
  std::string entries = HeroTalentDBConfigManager::inst()->GetStrByTalentId(talentCfg->id);
  pane.entryText->text = coloured(entries);
  const HeroSkillShowConfig* skill = HeroSkillShowConfigManager::inst()->GetConfig(talentCfg->skill_id);
  if (skill) pane.icon->SetSprite(skill->skill_atlas, skill->skill_icon);
  std::string more = skill ? LocalText(skill->skill_dec) : "";
  // WithMore hands the entries back unchanged when the description is empty or already part of
  // them; the description is then left empty, so that nothing is said twice.
  pane.desText->text = WithMore(entries, more) == entries ? "" : more;
  Place(pos);
}

void RoleIntroducePanelView::Place(Node* pos) {
  if (!pos) return hide();
  // Reads the text that the setter has just written, hence Place comes last in both.
  contentPane->desText->GetNode()->SetActive(!contentPane->desText->text.empty());
  GUIHelper::PlaceBeside(contentPane->form, contentPane->bubble, pos);
}

}  // namespace game
