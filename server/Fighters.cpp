// Who meets whom in a fight: heroes as they are, monsters as strong as the journey has them.
#include <cmath>

#include "client/config/WorldPar.h"
#include "client/messages/HeroSlots.h"
#include "server/Chance.h"
#include "server/Fight.h"
#include "server/Heroes.h"

namespace server {
namespace {

// What monsters can do; bosses know both.
constexpr int kBite = 20, kRoar = 21, kBoss = 2;
// The boss stands behind the others.
constexpr int kBossPlace = 4;
// So many of one kind wake a talent for the whole party.
constexpr int kTalentParty = 3;

// An id that the table lacks is passed over. The fighter keeps pointers into the rules, which must
// outlive him.
void AddSkill(Fighter& fighter, int id, const Rules& rules) {
  if (const HeroSkillConfig* skill = rules.skills.Find(id)) fighter.skills.push_back(skill);
}

Fighter FighterOf(const HeroInfo& hero, int place, const Rules& rules) {
  Fighter fighter;
  fighter.stats = AttributesOf(hero, rules);
  // The fight reads just the basic values, so what the genes add has to be put into them here.
  fighter.stats.hp_basic += fighter.stats.hp_gene;
  fighter.stats.atk_basic += fighter.stats.atk_gene;
  fighter.stats.def_basic += fighter.stats.def_gene;
  CombatFighter& shown = fighter.shown;
  shown.site = place;
  shown.sex = hero.gender;
  shown.name = hero.nickName;
  shown.job = hero.heroId;
  shown.level = hero.level;
  shown.aptitude = hero.aptitude;
  const EquipQualityConfig* weapon = rules.pieces.Find(hero.equip1.equipId);
  shown.weapon = weapon ? weapon->equip_id : 0;
  shown.equips = WornBy(hero);
  shown.roleDress = hero.roleDress;
  // A hero of an unknown profession comes without skills: he can be struck, but he does nothing on
  // his turn.
  if (const HeroProfessionConfigData* profession = rules.professions.Find(hero.heroId))
    for (int skill : {profession->id_skill1, profession->id_skill2, profession->id_skill3})
      AddSkill(fighter, skill, rules);
  return fighter;
}

// All strength comes from the power of the journey. At 1000 a common monster has 350 life, a boss
// 1050; both have 700 attack and 50 of each lesser value. An id without a row gives a common
// monster with no name or level set.
Fighter MonsterOf(int id, int place, int power, const Rules& rules) {
  Fighter fighter;
  const MonsterConfigData* row = rules.monsters.Find(id);
  bool isBoss = row && row->monster_type == kBoss;
  auto share = [&](float part) { return std::max(1, int(std::round(float(power) * part))); };
  HeroPropertyData& stats = fighter.stats;
  stats.hp_basic = share(isBoss ? 1.05f : 0.35f);
  stats.atk_basic = share(0.7f);
  for (int* rest : {&stats.def_basic, &stats.spd_basic, &stats.acc_basic, &stats.dodge_basic,
                    &stats.cri_basic, &stats.tough_basic})
    *rest = share(0.05f);
  CombatFighter& shown = fighter.shown;
  shown.site = place;
  shown.isMonster = 1;
  shown.job = id;
  if (row) shown.name = row->monster_name;
  if (row) shown.level = row->monster_lv;
  AddSkill(fighter, kBite, rules);
  if (isBoss) AddSkill(fighter, kRoar, rules);
  return fighter;
}

// The talent of the first hero that enough others answer to makes all of them stronger.
void WakeTalent(Party& party, const std::map<int, HeroInfo>& heroes, const Rules& rules) {
  // Counted by the type of the profession, so heroes of different professions can count together.
  std::map<int, int> kinds;
  for (auto& [place, hero] : heroes)
    if (const HeroProfessionConfigData* profession = rules.professions.Find(hero.heroId))
      ++kinds[profession->type];
  // Heroes come by rising place, so the lowest place with a fulfilled talent decides, and the
  // return keeps a second one from being added.
  for (auto& [place, hero] : heroes) {
    const HeroTalentDataBase* talent = rules.talents.Find(hero.talentId);
    std::optional<OneTalentDataBase> ring = talent ? talent->GetRingVal() : std::nullopt;
    // The hero himself counts if he is of the wanted type. Asking for a type that nobody has adds
    // a 0 to the map, which does no harm.
    if (!ring || kinds[ring->GetRingHeroType()] < kTalentParty) continue;
    for (Fighter& fighter : party) {
      HeroPropertyData& stats = fighter.stats;
      int& raised = ring->type == 19 ? stats.atk_basic : ring->type == 20 ? stats.cri_basic : stats.hp_basic;
      // Rounded up, so that a small value gains too: 45 with a part of 0.1 gets 5 and becomes 50.
      raised += int(
          std::ceil(float(raised) * HeroTalentDataBase::GetValByValType(int(ring->value), ring->value_type)));
    }
    return;
  }
}

}  // namespace

Party PartyOf(const std::map<int, HeroInfo>& heroes, const Rules& rules) {
  Party party;
  for (auto& [place, hero] : heroes) party.push_back(FighterOf(hero, place, rules));
  // Needs the finished party, since the talent raises everybody, and works on values that already
  // hold the genes.
  WakeTalent(party, heroes, rules);
  return party;
}

std::vector<Wave> WavesOf(const ExploreInstanceConfigData& journey, const Rules& rules) {
  std::vector<Wave> waves;
  for (const std::vector<int>* ids : {&journey.monster1_id, &journey.monster2_id, &journey.monster3_id}) {
    Wave& wave = waves.emplace_back();
    // Places are counted from 1 within the wave, and so the first monsters of the list stand in
    // front.
    for (int id : *ids) wave.push_back(MonsterOf(id, int(wave.size()) + 1, journey.recommend_power, rules));
  }
  // The boss joins the third list even if that is empty, and then comes alone. Empty waves may be
  // dropped only after this, or he would join an earlier wave.
  if (journey.boss_id)
    waves.back().push_back(MonsterOf(journey.boss_id, kBossPlace, journey.recommend_power, rules));
  std::erase_if(waves, &Wave::empty);
  return waves;
}

int RoundsOf(const Rules& rules) { return int(rules.Parameter(Par::FightRounds, kUsualRounds)); }

FightResult FightOn(const ExploreInstanceConfigData& journey, const std::map<int, HeroInfo>& heroes,
                    const Rules& rules, float moreAttack) {
  Party party = PartyOf(heroes, rules);
  // Comes on top of a talent that raised the attack. Rounded up: 205 with a part of 0.1 gets 21
  // more.
  for (Fighter& fighter : party)
    fighter.stats.atk_basic += int(std::ceil(float(fighter.stats.atk_basic) * moreAttack));
  return Fight(party, WavesOf(journey, rules), Chance(), RoundsOf(rules));
}

}  // namespace server
