// What a union researches, and the skills that it uses for a while.
#include "client/messages/UnionAidMessages.h"
#include "server/News.h"
#include "server/Now.h"
#include "server/UnionGifts.h"
#include "server/UnionLife.h"
#include "server/UnionRights.h"

namespace server {
namespace {

using Science = EUnionScienceType;

// Null when he is in no union, so whoever calls it has to be ready for that.
const Union* MineOf(Turn& turn) { return turn.unions.Of(turn.Me().userId); }

// All kinds, those too that wait for the first level: who is in no union hears that he has nothing.
template <class Reply>
Reply ShowSciences(Turn& turn) {
  Reply reply;
  const Union* mine = MineOf(turn);
  for (int kind : turn.rules.ScienceKinds())
    reply.scienceList.push_back({mine ? mine->LevelOf(Science(kind)) : 0, kind});
  reply.unionPoint = mine ? Tellable(mine->funds) : 0;
  return reply;
}

// The end itself no longer counts: a skill with ends equal to now has run out. Ended ones stay in
// the list until the same kind is used again, so finding an entry does not mean that it runs.
const UnionSkill* RunningSkill(const Union& one, int kind, int now) {
  const UnionSkill* skill = FindIn(one.skills, kind, &UnionSkill::kind);
  return skill && skill->ends > now ? skill : nullptr;
}

// Without a union the level and the time stay at their defaults. Otherwise it shows the union's
// present level, or, while a skill runs for him, the level at which that was started and the
// seconds left.
OneUnionScienceSkillData ShowSkill(Turn& turn, int kind) {
  OneUnionScienceSkillData shown{.type = kind, .skillType = 1};
  const Union* mine = MineOf(turn);
  if (!mine) return shown;
  shown.level = mine->LevelOf(Science(kind));
  // One that was used before he came is not for him.
  const UnionSkill* skill = RunningSkill(*mine, kind, turn.now);
  // Somebody who joined at 500 does not see a skill begun at 400 as running, but he does see one
  // begun at 500 or later.
  if (skill && skill->began >= mine->Find(turn.Me().userId)->since) {
    shown.level = skill->level;
    shown.time = skill->ends - turn.now;
  }
  return shown;
}

template <class Reply>
Reply ShowLevels(Turn& turn) {
  // Besides filling the reply, it notes in the session which levels this player has now seen.
  // Research compares with them, so a reply that shows levels to choose from has to come through
  // here and not straight from ShowSciences.
  auto reply = ShowSciences<Reply>(turn);
  for (const OneUnionScienceData& one : reply.scienceList) turn.session->sciences[one.type] = one.level;
  return reply;
}

template <class Reply>
Reply ShowOneSkill(Turn& turn, int kind) {
  Demand(IsUnionSkill(kind), Refused::kNotYours);
  Reply reply;
  reply.skill = ShowSkill(turn, kind);
  // ShowSciences is used for its points alone. Going through ShowLevels would mark levels as seen
  // that this reply does not contain, and Research would then miss that the player is out of step.
  reply.unionPoint = ShowSciences<Response_Union_ScienceList>(turn).unionPoint;
  return reply;
}

const News kScienceNews{&Response_Heartbeat::newUnionScienceEvent, [](Turn& turn) -> int64_t {
                          const Union* mine = MineOf(turn);
                          // Being in a union counts 1, so that one without any research differs
                          // from no union at all. Levels 2 and 3 give 6.
                          int64_t sum = mine != nullptr;
                          if (mine)
                            for (auto [kind, level] : mine->sciences) sum += level;
                          return sum;
                        }};
const News kSkillNews{&Response_Heartbeat::newUnionSkillEvent, [](Turn& turn) -> int64_t {
                        const Union* mine = MineOf(turn);
                        // Using a kind again replaces its start by a later one, so the sum grows.
                        // A skill that runs out does not alter it, since the ends are not looked
                        // at.
                        int64_t sum = 0;
                        if (mine)
                          for (const UnionSkill& skill : mine->skills) sum += skill.began;
                        return sum;
                      }};

Response_Union_ScienceList AskSciences(Turn& turn, const Request_Union_ScienceList&) {
  kScienceNews.Fetched(turn);
  return ShowLevels<Response_Union_ScienceList>(turn);
}

Response_Union_ScienceSkillList AskSkills(Turn& turn, const Request_Union_ScienceSkillList&) {
  kSkillNews.Fetched(turn);
  Response_Union_ScienceSkillList reply;
  for (int kind : turn.rules.ScienceKinds())
    if (IsUnionSkill(kind)) reply.skillList.push_back(ShowSkill(turn, kind));
  reply.unionPoint = ShowSciences<Response_Union_ScienceList>(turn).unionPoint;
  return reply;
}

// Where residents lead, or somebody for a president who may come back, nobody has chosen the managers: each has one wish a
// day. Those who lead for somebody have one together, however they take turns.
void DemandTurnToSpend(Turn& turn, Union& mine) {
  bool isAwaiting = mine.IsAwaiting(turn.now);
  if (!mine.IsOfResidents() && !isAwaiting) return;
  int today = DayOf(turn.now);
  Comrade& me = *mine.Find(turn.Me().userId);
  // The exchange writes today's number while it tests the old one, so passing the test already
  // uses up the day. Call this after all other demands, or a wish refused for want of funds would
  // cost the day too.
  Demand(std::exchange(me.spentDay, today) != today, Refused::kUnionFundsSpent);
  Demand(!isAwaiting || std::exchange(mine.spentDay, today) != today, Refused::kUnionWait,
         "who leads it may come back");
}

Response_Union_ScienceUpgrade Research(Turn& turn, const Request_Union_ScienceUpgrade& request) {
  Union& mine = ChangeUnionOf(turn, EUnionJob::Manager);
  const UnionTechnologyConfig* next = NextLevelOf(mine, request.type, turn.rules);
  // Two managers who press at once want the same level.
  int level = mine.LevelOf(Science(request.type));
  // If he was shown level 2 and a colleague has raised it to 3 since, he is refused instead of
  // paying for level 4 unawares. This comes before the test of next, so that he hears of the
  // colleague even when no further level is left.
  Demand(ValueOf(turn.session->sciences, request.type, level) == level, Refused::kOutOfStep,
         "another manager was faster");
  Demand(next, Refused::kNotNow);
  Demand(mine.funds >= next->need_point, Refused::kNoMoney);
  DemandTurnToSpend(turn, mine);
  Raise(mine, *next);
  // This also puts the new level into the session, so that the same manager can go on to the next
  // one.
  return ShowLevels<Response_Union_ScienceUpgrade>(turn);
}

// One of a kind at a time.
Response_Union_ScienceSkillUse UseSkill(Turn& turn, const Request_Union_ScienceSkillUse& request) {
  Union& mine = ChangeUnionOf(turn, EUnionJob::Manager);
  const UnionTechnologyConfig* row =
      IsUnionSkill(request.type) ? turn.rules.Science(request.type, mine.LevelOf(Science(request.type)))
                                 : nullptr;
  Demand(row, Refused::kNotYours);
  Demand(!RunningSkill(mine, request.type, turn.now), Refused::kOutOfStep, "it is running");
  int price = SkillPrice(*row);
  Demand(mine.funds >= price, Refused::kNoMoney);
  DemandTurnToSpend(turn, mine);
  mine.funds -= price;
  // A running one was refused above, so what goes here has ended. It leaves one entry of a kind at
  // most, and RunningSkill relies on that when it looks up a kind.
  std::erase_if(mine.skills, [&](const UnionSkill& skill) { return skill.kind == request.type; });
  constexpr int kMinute = 60;
  // The level is stored with the skill, so research done meanwhile does not change a running one.
  // A skill_time of 30 ends 1800 seconds from now.
  mine.skills.push_back(
      {request.type, row->technology_level, turn.now, turn.now + row->skill_time * kMinute});
  return ShowOneSkill<Response_Union_ScienceSkillUse>(turn, request.type);
}

Response_Union_ScienceSkillRefresh AskSkill(Turn& turn, const Request_Union_ScienceSkillRefresh& request) {
  return ShowOneSkill<Response_Union_ScienceSkillRefresh>(turn, request.type);
}

const Commands kCommands{AskSciences, AskSkills, Research, UseSkill, AskSkill};

}  // namespace
}  // namespace server
