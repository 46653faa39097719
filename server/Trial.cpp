/*
 * Makes up a party for a journey: TrialParty goes up the levels, has TrialHero dress a hero of
 * each profession in plain pieces for that level, and stops when their joint power gets no closer
 * to the wanted part of the journey's strength.
 */
#include "server/Trial.h"

#include "client/messages/HeroSlots.h"
#include "server/Heroes.h"

namespace server {

constexpr int kAptitude = 50;

HeroInfo TrialHero(int profession, int level, const Rules& rules) {
  HeroInfo hero = AnyHero(profession, kAptitude, rules);
  hero.level = level;
  const HeroProfessionConfigData& row = *rules.professions.Find(profession);
  const heroupgradeconfig* limits = rules.heroLevels.Find(level);
  auto kinds = SlotsOf(row);
  for (size_t i = 0; HeroEquip * slot : SlotsOf(hero)) {
    int best = 0;
    for (const EquipQualityConfig* piece : rules.pieces.All()) {
      const EquipDrawingsConfig* drawing =
          piece->quality == 1 ? rules.drawings.Find(piece->equip_id) : nullptr;
      // Of pieces with equal level the first one found stays in the slot.
      if (!drawing || !limits || drawing->level > limits->equip_lv || drawing->level <= best) continue;
      if (!std::ranges::count(*kinds[i], drawing->sub_type)) continue;
      best = drawing->level;
      *slot = {piece->id, int(i) + 1};
    }
    ++i;
  }
  return hero;
}

std::map<int, HeroInfo> TrialParty(const ExploreInstanceConfigData& journey,
                                   const std::vector<int>& professions, float part, const Rules& rules) {
  std::map<int, HeroInfo> party;
  float wanted = part * float(journey.team_strength), nearest = 0;
  for (int level = 1; rules.heroLevels.Find(level); ++level) {
    std::map<int, HeroInfo> heroes;
    float power = 0;
    for (int profession : professions) {
      HeroInfo hero = TrialHero(profession, level, rules);
      power += float(FightingPower(hero, rules));
      heroes[int(heroes.size()) + 1] = std::move(hero);
    }
    float distance = std::abs(power - wanted);
    // The search ends at the first level that comes no closer: with 100 wanted and powers of 70,
    // 95 and 120, the distances 30, 5 and 20 leave level 2.
    if (!party.empty() && distance >= nearest) break;
    party = std::move(heroes);
    nearest = distance;
  }
  return party;
}

}  // namespace server
