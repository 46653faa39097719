/*
 * Keeps in player.deeds, for each deed, counts by what it was done to, with the total under the
 * key 0. Did adds to the total and to the count of the one thing, while Reached only lifts the
 * total to a new record. RecallDeeds fills an empty record from drawings, town and heroes.
 */
#include "server/Deeds.h"

#include "server/Heroes.h"

namespace server {
namespace {

constexpr int kAll = 0;

}  // namespace

void Did(Player& player, Deed deed, int of, int64_t times) {
  if (times <= 0) return;
  std::map<int, int64_t>& counts = player.deeds[int(deed)];
  counts[kAll] += times;
  if (of != kAll) counts[of] += times;
}

void Reached(Player& player, Deed deed, int64_t value) {
  int64_t& best = player.deeds[int(deed)][kAll];
  best = std::max(best, value);
}

int64_t TimesDone(const Player& player, Deed deed, int of) {
  auto counts = player.deeds.find(int(deed));
  if (counts == player.deeds.end()) return 0;
  return ValueOf(counts->second, of);
}

int HighestDone(const Player& player, Deed deed) {
  auto counts = player.deeds.find(int(deed));
  // The keys are sorted, so the last is the highest; a record with only a total gives 0.
  return counts == player.deeds.end() || counts->second.empty() ? 0 : counts->second.rbegin()->first;
}

void RecallDeeds(Player& player, const Rules& rules) {
  if (!player.deeds.empty()) return;
  for (const EquipInfo& drawing : player.drawings) {
    const EquipDrawingsConfig* row = rules.drawings.Find(drawing.equipDrawingId);
    if (!row) continue;
    Did(player, Deed::kMake, row->id, drawing.beenMake);
    Did(player, Deed::kMakeOfClass, row->sub_type, drawing.beenMake);
    Did(player, Deed::kAddStar, kAll, drawing.starLevel);
  }
  for (const TownBuilding& building : player.town) Did(player, Deed::kInvest, building.id, building.mine);
  for (const HeroInfo& hero : player.heroes) {
    Did(player, Deed::kHireHero, HeroRarity(hero.aptitude, rules));
    // A hero of level 4 was raised to 2, 3 and 4: each gets one, and the total grows by 3.
    for (int level = 2; level <= hero.level; ++level) Did(player, Deed::kRaiseHero, level);
  }
  if (player.lastHeroUid > kFirstHeroUid)
    Reached(player, Deed::kHireHero, player.lastHeroUid - kFirstHeroUid);
}

}  // namespace server
