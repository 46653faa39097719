/*
 * Computes how long an expedition takes, what it brings home and which places and targets are
 * open. AreaGains gathers the effects of an area's levels, JourneyBoost those of an item and of
 * talents, and JourneyBuffs the running bonuses; JourneyTime and FindsOf take them as plain
 * factors or per cents. Apart from Apply, which changes its own object, the functions keep no
 * state.
 */
#include "client/config/JourneyRules.h"

#include <cmath>

#include "client/config/WorldPar.h"

namespace game {

// Call it once for each level row reached, in rising order, on the same object: most effects
// overwrite what an earlier row set, while nextAreas grows.
void AreaGains::Apply(const ExploreInstanceLvConfigData& row, const FindInstance& find) {
  enum Effect { kMore = 1, kRest, kTime, kMaterial, kExpedition, kExperience };
  int first = row.effect_id.empty() ? 0 : row.effect_id[0];
  bool isMaterial = first >= 1 && first <= 3;
  float part = float(row.effect_num) / 100;
  switch (row.effect_type) {
    case kMore:
      if (isMaterial) dropCount[size_t(first - 1)] = row.effect_num;
      break;
    case kRest:
      restTimePercent = 1 - part;
      break;
    case kTime:
      exploreTimePercent = 1 - part;
      break;
    case kMaterial:
      if (isMaterial) openTargets[size_t(first - 1)] = 1;
      break;
    case kExpedition:
      for (int id : row.effect_id) {
        const ExploreInstanceConfigData* opened = find(id);
        if (!opened) continue;
        // An expedition of another group means that a new area can be bought; one of this area
        // raises the difficulty instead.
        if (opened->instance_group != row.instance_id) {
          nextAreas.push_back(opened->instance_group);
          continue;
        }
        difficult = opened->difficulty;
        if (opened->isBoss()) openTargets[3] = 1;
      }
      break;
    case kExperience:
      addExpPercent = 1 + part;
      break;
  }
}

JourneyBoost JourneyBoost::Of(const itemConfig* item, const std::vector<const HeroTalentDataBase*>& talents) {
  auto best = [&](JourneyTalent effect) {
    // Starting from 0 means that null talents and an empty list leave the factors at 1.
    float most = 0;
    for (auto* talent : talents) most = std::max(most, ValueOf(effect, talent));
    return most;
  };
  JourneyBoost boost{.time = 1 - best(JourneyTalent::Time), .finds = 1 + best(JourneyTalent::Finds)};
  if (!item) return boost;
  float part = float(item->effect) / 100;
  switch (ItemType(item->type)) {
    case ItemType::ExploreTimeItem:
      // Item and talent multiply: a talent of 0.1 and an item of 20 leave 0.9 * 0.8 = 0.72 of the
      // time.
      boost.time *= 1 - part;
      break;
    case ItemType::ExploreAddYieldItem:
      boost.finds *= 1 + part;
      break;
    case ItemType::ExploreAttBonus:
      boost.attack = part;
      break;
    case ItemType::ExploreExpBonusItem:
      boost.experience = 1 + part;
      break;
    default:
      break;
  }
  return boost;
}

JourneyBuffs JourneyBuffs::Of(const Running& everybodys, const Running& unions) {
  enum Everybodys { kSpeedUp = 8, kDropUp = 10, kHeroExpUp };
  enum Science { kExploreSkill = 13, kExpSkill };
  return {.speed = everybodys(kSpeedUp),
          .unionSpeed = unions(kExploreSkill),
          .finds = everybodys(kDropUp),
          .experience = everybodys(kHeroExpUp),
          .unionExperience = unions(kExpSkill)};
}

bool IsPlaceOpen(const ExploreInstanceConfigData& journey, int place) {
  if (journey.people_number >= 5) return true;
  auto& places = journey.position_open;
  // Only the first people_number entries count, and they number places from 1. The clamp keeps the
  // end inside a list that is shorter than that.
  auto end = places.begin() + std::clamp(journey.people_number, 0, int(places.size()));
  return std::find(places.begin(), end, place + 1) != end;
}

int JourneyTime(const ExploreInstanceConfigData& journey, int heroes, float areaFactor, float boostFactor,
                const JourneyBuffs& buffs) {
  // Each hero saves the same rounded-up step. For 600 seconds at 5 per cent, three heroes save 90;
  // an area factor of 0.9 turns 510 into 459 and a boost of 0.5 into 230. Buffs of 10 and 5 per
  // cent then take off 23 and 11, the second from what the first left: 196.
  int step = int(std::ceil(float(journey.explore_time * journey.decreas_formula) / 100));
  float seconds = std::nearbyint(float(journey.explore_time - step * heroes) * areaFactor);
  int left = int(std::ceil(boostFactor * seconds));
  for (float saved : {buffs.speed, buffs.unionSpeed}) left -= int(std::ceil(float(left) * saved / 100));
  return std::max(1, left);
}

int MaterialOf(const ExploreInstanceConfigData& journey, int target) {
  const int materials[] = {journey.drop1_id, journey.drop2_id, journey.drop3_id};
  return target >= 1 && target <= 3 ? materials[target - 1] : 0;
}

FindsRange FindsOf(const ExploreInstanceConfigData& journey, int target, int areaBonus, float boostFactor,
                   float townBonus, const JourneyBuffs& buffs) {
  const FindsRange ranges[] = {{journey.drop1_num_min, journey.drop1_num_max},
                               {journey.drop2_num_min, journey.drop2_num_max},
                               {journey.drop3_num_min, journey.drop3_num_max}};
  if (target < 1 || target > 3) return {};
  // Rounding up after every factor is part of the result: 10 with a boost of 1.25, a town bonus of
  // 0.1 and finds of 10 per cent goes 13, 15, 17, where a single rounding at the end would give
  // 16.
  auto grown = [&](int count) {
    float found = std::ceil((1 + townBonus) * std::ceil(float(count + areaBonus) * boostFactor));
    return int(std::ceil((1 + buffs.finds / 100) * found));
  };
  return {grown(ranges[target - 1].least), grown(ranges[target - 1].most)};
}

Par BreakParameter(int quality) {
  constexpr int kExtraordinary = 101;
  // Counts on the parameters of one tier following each other in Par: quality 3 is BreakChance +
  // 2, and 103 is ExtraordinaryBreakChance + 2.
  return quality < kExtraordinary ? Par::BreakChance + (quality - 1)
                                  : Par::ExtraordinaryBreakChance + (quality - kExtraordinary);
}

}  // namespace game
