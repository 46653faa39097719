/*
 * Keeps a player's membership, a copy of what concerns him in the union's record, in step with it.
 * MembershipNow reckons what the copy should be, IsUnionDue compares, and FollowUnion pays out the
 * difference before it stores the new copy. ShareClicks goes the other way, from his investing to
 * the union's totals.
 */
#include "server/UnionGifts.h"

#include "engine/reflect/Alike.h"
#include "server/Materials.h"
#include "server/Now.h"
#include "server/Town.h"
#include "server/Turn.h"
#include "server/UnionAid.h"
#include "server/UnionTasks.h"

namespace server {
namespace {

// Skills are for who belonged there when they were used.
std::vector<UnionSkill> RunningAt(const Union& one, const std::string& userId, int time) {
  std::vector<UnionSkill> running;
  // He has to be a member, as Find is not checked. With `since` 100, a skill from 90 to 200 gives
  // him nothing, and one from 120 to 200 works from 120 to 199.
  int since = one.Find(userId)->since;
  for (const UnionSkill& skill : one.skills)
    if (skill.began >= since && skill.began <= time && skill.ends > time) running.push_back(skill);
  return running;
}

// What others have invested there since he last came by.
void CountClicks(Membership& next, const Union& home, const Player& player, const Rules& rules) {
  for (auto [building, clicks] : home.built) {
    // Only what ClicksFor grants is marked as counted, and the rest is offered again next time:
    // the union at 50 and he at 30 make 20, and if 15 are granted he stands at 45. `counted`
    // refers into next.builtGold.
    int made = clicks - next.built[building];
    int64_t paid = ValueOf(home.builtGold, building), &counted = next.builtGold[building];
    int64_t gold = paid - counted;
    int his = ClicksFor(player, building, made, gold, rules);
    next.built[building] += his;
    counted = his == made ? paid : counted + gold;
  }
}

Membership MembershipNow(Turn& turn, const Player& player) {
  const Membership& his = player.membership;
  const Union* home = turn.unions.Of(player.userId);
  // Leave empties the membership itself, so a unionId that is still there without a union means
  // that others removed him. The mark stays until he is told.
  if (!home) return {.isThrownOut = his.isThrownOut || !his.unionId.empty()};
  Membership next = his;
  // In a new union counting starts at its present totals; otherwise he would get the clicks, news
  // and skills from before his time.
  if (his.unionId != home->id)
    next = {.unionId = home->id,
            .lastSkill = turn.now,
            .built = home->built,
            .builtGold = home->builtGold,
            .seenNews = home->lastNews,
            .seenWeek = home->lastWeek.number};
  const Comrade& comrade = *home->Find(player.userId);
  next.job = comrade.job;
  next.crowns = comrade.crowns;
  next.sciences = home->sciences;
  next.skills = RunningAt(*home, player.userId, turn.now);
  for (const UnionSkill& skill : home->skills) next.lastSkill = std::max(next.lastSkill, skill.began);
  CountClicks(next, *home, player, turn.rules);
  next.helped.clear();
  for (const Plea& plea : home->pleas)
    if (plea.userId == player.userId) next.helped[plea.furnitureUid] = plea.ends;
  return next;
}

// What has grown while a skill was running has grown by it, whether he was there or not.
void GrowBySkills(Player& player, const Union& home, int now, const Rules& rules) {
  Membership& his = player.membership;
  std::set<int> moments;
  for (const UnionSkill& skill : his.skills) moments.insert(skill.ends);
  for (const UnionSkill& skill : home.skills)
    if (skill.began > his.lastSkill) moments.insert({skill.began, skill.ends});
  // Growth is cut at each begin and end of a skill, in order of time. A skill from 100 to 200 seen
  // at 300: he grows to 100 without it, then to 200 with it, and FollowUnion does the rest to 300.
  // The skills are therefore exchanged after growing, not before.
  for (int moment : moments) {
    if (moment > now) break;
    GrowMaterials(player, moment, rules);
    his.skills = RunningAt(home, player.userId, moment);
  }
}

// A union has as many places as the hall of its president allows. Who may come back to lead it finds his own.
void SetPlaces(Turn& turn, const Player& president) {
  const Union& home = *turn.unions.Of(president.userId);
  int places = PlacesOf(president, turn.rules);
  // Also keeps `changes` still when the number of places is the same.
  if (places == home.places || home.IsOfResidents() || home.IsAwaiting(turn.now)) return;
  Union& changed = turn.unions.Change(home);
  changed.places = places;
  ++changed.changes;
}

}  // namespace

bool IsUnionDue(Turn& turn, const Player& player) {
  const Union* home = turn.unions.Of(player.userId);
  const Bounty* task = home ? home->TaskOf(player.userId) : nullptr;
  return player.unionTask.uid != (task ? task->uid : 0) ||
         !AreAlike(MembershipNow(turn, player), player.membership);
}

void FollowUnion(Turn& turn, Player& player) {
  Membership next = MembershipNow(turn, player);
  if (!AreAlike(next, player.membership)) {
    const Union* home = turn.unions.Of(player.userId);
    if (home && home->id == player.membership.unionId) {
      GrowBySkills(player, *home, turn.now, turn.rules);
      // Who goes round unions has no more of it than who stays.
      const UnionDay& today = player.unionDay;
      // `left` is the first union he left today. In another one the clicks are not added, yet
      // `next` marks them as counted, so they do not come later either.
      bool isSecond = today.number == DayOf(turn.now) && !today.left.empty() && today.left != home->id;
      for (auto [building, clicks] : next.built)
        if (!isSecond)
          AddClicks(player, building, clicks - player.membership.built[building], turn.now, turn.rules);
      player.data.unionTaskCrownCount += next.crowns - player.membership.crowns;
    }
    // Has to come before the new membership is stored: what grew until now did so with the old
    // gifts.
    GrowMaterials(player, turn.now, turn.rules);
    player.membership = next;
  }
  // Done even when the membership is alike, as work in his shop may have ended or changed.
  TakeHelp(turn, player);
  ReckonUnionTask(turn, player);
  if (player.membership.job == int(EUnionJob::President)) SetPlaces(turn, player);
}

int GiftOf(const Player& player, EUnionScienceType kind, const Rules& rules) {
  // The level of a skill comes from running ones alone, that of a science from the union's list.
  // No level or no row in the rules adds 0.
  int level = IsUnionSkill(int(kind)) ? 0 : ValueOf(player.membership.sciences, int(kind));
  for (const UnionSkill& skill : player.membership.skills)
    if (skill.kind == int(kind)) level = skill.level;
  const UnionTechnologyConfig* row = level ? rules.Science(int(kind), level) : nullptr;
  return row ? row->add2_num : 0;
}

void ShareClicks(Turn& turn, Player& player, int building, int clicks, int64_t gold) {
  const Union* home = turn.unions.Of(player.userId);
  if (!home || clicks <= 0) return;
  Union& changed = turn.unions.Change(*home);
  // Of those who have come today as many as the largest hall has places for: a crowd that comes and goes brings nobody
  // more, and takes nobody's turn who stays.
  constexpr size_t kMostGivers = 30;
  Comrade& giver = *changed.Find(player.userId);
  giver.seen = turn.now;
  bool isNew = giver.since > turn.now - kDaySeconds;
  // Compares and stores the day in one step, so the first to invest on a new day empties the list.
  if (std::exchange(changed.givenDay, DayOf(turn.now)) != DayOf(turn.now)) changed.givers.clear();
  if (isNew && !std::ranges::count(changed.givers, player.userId)) {
    // The limit is for members of less than a day. Beyond it the union's totals and his own copy
    // both stay as they were, but he counts as seen.
    if (changed.givers.size() >= kMostGivers) return;
    changed.givers.push_back(player.userId);
  }
  changed.built[building] += clicks;
  changed.builtGold[building] += gold;
  giver.built[building] += clicks;
  player.membership.built[building] += clicks;  // he has them already
  player.membership.builtGold[building] += gold;
}

int PlacesOf(const Player& president, const Rules& rules) {
  const BuildingUpgradeConfig* least = rules.LevelOf(CityBuildingId::Union, 1);
  return std::max(int(EffectOf(president, CityBuildingId::Union, rules)), least ? int(least->effect_val) : 1);
}

}  // namespace server
