/*
 * Fills the small widgets that show a hero, a recruit or an exchange offer, from records that the
 * caller passes in. The overloads of HeroFace::Show that take such a record end in the one with
 * profession, aptitude and looks, which draws the frame first and then the head. Free functions do
 * the shared parts, such as sprites, rarity colours, skill cells and the countdown, so that a
 * window can use them without a HeroFace. ShowHealAll takes no record and reads the stores itself.
 */
#include "client/heroes/HeroWidgets.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"

namespace game {

void SetHeroSprite(GUIIcon* icon, const std::string& name) { icon->SetSprite("hero_atlas", name); }

void CountState(CountdownText* text, const RoleHeroData& hero) {
  // Both flags are copied into the formatter, so it keeps the state of this moment. Once the hero
  // starts or stops something, CountState has to run again.
  text->format = [isAway = hero.isFighting(), isIdle = hero.isIdle()](int left) {
    if (isIdle) return LocalText("空闲");
    return isAway && left < 1 ? LocalText("完成") : TimeUtils::timeSpanStrip(left, true);
  };
  text->CountTo(hero.stateEnd.Time());
}

const EquipAction* ActionOf(const RoleHeroData& hero) {
  int id = hero.equip1.equipId;
  const EquipConfig* weapon = id ? EquipConfigManager::inst()->GetEquipInfoConfig(id) : nullptr;
  // Id 0 is an empty hand and takes the kBareHands row below; an id without a config ends here, so
  // callers have to check for null.
  if (id && !weapon) return nullptr;
  return EquipActionConfigManager::inst()->GetCfg(weapon ? weapon->equipDrawingId : kBareHands);
}

void ShowMood(GUIIcon* face, Text* power, const Standing& hero, const Standing& party) {
  constexpr Color kStrongColor{0x51 / 255.0f, 0xE0 / 255.0f, 1, 1};
  auto moodOf = [](const Standing& one, Par weak, Par middling) {
    // In thousandths: power 450 against 600 wanted gives 750. Nothing wanted counts as 1000, which
    // also avoids dividing by zero.
    float share = one.wanted > 0 ? 1000 * float(one.power) / float(one.wanted) : 1000;
    return share <= WorldPar(weak) ? 2 : share <= WorldPar(middling) ? 1 : 0;
  };
  // 2 is the worst mood, so the larger number wins: 0 for the party and 2 for the hero shows face
  // 2.
  int mood = std::max(moodOf(party, Par::WeakParty, Par::MiddlingParty),
                      moodOf(hero, Par::WeakHero, Par::MiddlingHero));
  face->SetSprite(StaticConstants::exploreAtlas, StaticConstants::heroFaceIconName[mood]);
  power->color = hero.power < hero.wanted ? kWeakColor : kStrongColor;
}

std::string WithMore(const std::string& text, const std::string& more) {
  // A match anywhere in the text counts: "AB" with "B" stays "AB".
  if (more.empty() || text.find(more) != text.npos) return text;
  return text.empty() ? more : Concat(text, "\n", more);
}

std::string ColouredByRarity(const std::string& text, int rarity) {
  // Indexed by the rarity itself, while the icon tables in ShowFrame take rarity - 1.
  return Concat("<color=", StaticConstants::roleIntelligenceColor[rarity], ">", text, "</color>");
}

void ShowProfession(GUIIcon* background, GUIIcon* icon, const HeroProfessionConfigData* profession) {
  if (!profession) return;
  // Types count from 1, so type 1 takes entry 0.
  SetHeroSprite(background, StaticConstants::heroTypeBgIconName[profession->type - 1]);
  icon->SetSprite(profession->atlas, profession->ocp_icon);
}

void ShowSkills(const std::vector<Ref<RoleSkillItemUI>>& cells, const RoleHeroData& hero) {
  auto skills = hero.GetAllSkillId();
  // Cells beyond the last skill get null, which hides them; skills beyond the last cell are not
  // shown.
  for (size_t i = 0; i < cells.size(); ++i) cells[i]->setData(i < skills.size() ? skills[i] : nullptr);
}

// ---- HeroFace

void HeroFace::ShowFrame(const HeroProfessionConfigData* profession, int aptitude) {
  int rarity = RarityOf(aptitude);
  SetHeroSprite(heroBgIcon, StaticConstants::roleHeroBgIconName[rarity - 1]);
  SetHeroSprite(intelligenceIcon, StaticConstants::roleIntelligenceIconStr[rarity - 1]);
  ShowProfession(typeBgIcon, typeIcon, profession);
  if (intelligenceText) intelligenceText->text = ColouredByRarity(ToText(aptitude), rarity);
}

void HeroFace::Show(const HeroProfessionConfigData* profession, int aptitude,
                    const CharacterManager::Looks& looks) {
  ShowFrame(profession, aptitude);
  headStand->Show(looks);
}

void HeroFace::Show(const RoleHeroData& hero) { Show(hero.config, hero.intelligence, PortraitOf(hero)); }
void HeroFace::Show(const RoleRecruitData& recruit) {
  Show(recruit.professionCfg, recruit.intelligence,
       PortraitOf(recruit.professionCfg, recruit.gender, recruit.roleDress, WornInPortrait(recruit)));
}
void HeroFace::Show(const HeroExchangeInfoData& offer) {
  Show(offer.cfg, offer.intelligence, PortraitOf(offer.cfg, offer.gender, offer.roleDress, {}));
}

void HeroStars::Show(const RoleHeroData& hero) {
  for (int i = 0; i < int(allStars.size()); ++i) {
    bool isReached = i < hero.config->hero_grade;
    // With grade 2, limit 4 and five stars, the first two are reached, the next two show the other
    // sprite and the fifth is hidden.
    allStars[size_t(i)]->GetNode()->SetActive(isReached || i < hero.transferNumLimit);
    SetHeroSprite(allStars[size_t(i)], isReached ? "yingxiong_xingcheng" : "yingxiong_xingcheng1");
  }
}

// ---- RoleSkillItemUI

void RoleSkillItemUI::Awake() {
  auto* button = dynamic_cast<Button*>(selfBtn.Get());
  if (!button) return;
  button->clicked.Add(this, [this] {
    // The data is looked up at the tap, so one handler serves whatever skill the cell holds by
    // then.
    if (data) Trigger(GameEventType::RoleEvent::ROLEINTRODUCE_SHOWUI, icon->GetNode(), data);
  });
}

void RoleSkillItemUI::setData(const HeroSkillShowConfig* skillData) {
  data = skillData;
  GetNode()->SetActive(data);
  if (data) icon->SetSprite(data->skill_atlas, data->skill_icon);
}

void ShowHealAll(Text* meals, Text* gems) {
  int64_t owned = ItemBagProxy::inst()->resItemCount(kFeastForAll),
          price = RoleDataProxy::inst()->GemsToHealAll();
  meals->text = ToText(owned);
  // One meal is enough, and gems equal to the price still count as enough.
  meals->color = owned > 0 ? Color() : kRefusalColor;
  gems->text = Grouped(price);
  gems->color = UserDataProxy::inst()->playerData->gem < price ? kRefusalColor : Color();
}

}  // namespace game
