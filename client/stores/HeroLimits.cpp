/*
 * Works out how full a hero's experience bar is, what it says, and where a gain would bring him.
 * The level table tells whether there is a next level, and heroLevelLimit whether he may have it
 * now; if either stops him, the bar stays full with a text in place of the numbers.
 */
#include "client/stores/HeroLimits.h"

#include "client/config/GameFacts.h"
#include "client/config/JourneyRules.h"
#include "client/core/TimeUtils.h"

namespace game {

HeroProgress ProgressOf(const RoleHeroData& hero, float gain) {
  HeroProgress progress;
  auto* next = heroupgradeconfigManager::inst()->GetHeroUpgradeConfig(hero.level + 1);
  std::optional<int> limit = heroLevelLimit();
  progress.isLast = !next;
  progress.isLimited = next && limit && *limit <= hero.level;
  if (progress.isLast) progress.text = "max";
  if (progress.isLimited) progress.text = heroLimitNotice();
  if (!progress.Grows()) return progress;
  // At least 1, since it divides below.
  int need = progress.need = std::max(1, next->getExp(hero.rarity()));
  progress.text = Concat(Grouped(hero.exp), "/", Grouped(need));
  // A small part is always filled, so that the bar is seen as one.
  progress.share = std::clamp(float(hero.exp) / float(need), 0.05f, 1.0f);
  gain *= 1 + ValueOf(JourneyTalent::Experience, hero.talentConfig);
  // With 90 of 100, a gain of 20 and a talent of 0.5 the gain becomes 30 and this 1.2, so he
  // rises. Unlike share it is not clamped.
  progress.after = (float(hero.exp) + gain) / float(need);
  return progress;
}

}  // namespace game
