#pragma once
#include "client/config/PeopleNames.h"
#include "client/config/UnionConfig.h"
#include "client/messages/Refused.h"
#include "client/messages/UnionMessages.h"

// What client and server reckon alike for unions.
namespace game {

// Whom a union lets in, and whether it has a place left: as it is for one player.
struct UnionDoor {
  int setting = 0, level = 0;  // EUnionEnter
  int64_t invest = 0;          // in the town
  int members = 0, places = 0;

  // None lets in who is too young for all of them.
  int LeastLevel(int ofAll) const { return std::max(level, ofAll); }
  // What keeps a player of that level out, who has invested so much; nothing if he can enter.
  std::optional<Refused> Refuses(int playerLevel, int64_t invested, int leastOfAll) const {
    if (setting != int(EUnionEnter::Public)) return Refused::kUnionPrivate;
    if (members >= places) return Refused::kUnionFull;
    if (playerLevel < LeastLevel(leastOfAll)) return Refused::kUnionLevel;
    if (invested < invest) return Refused::kUnionInvest;
    return std::nullopt;
  }
};

// Whom a union has thrown out it takes back after so long.
constexpr int kUnionPause = 4 * 3600;
// So long a union in which only residents are left waits for who has led it.
constexpr int kUnionWaitsDays = 30;

// Aid for a member's upgrade: so many may give it, and who pays gems counts threefold.
constexpr int kMostUnionAid = 8, kUnionAidGems = 5, kUnionAidForGems = 3;

// Managers and presidents spend the union's funds.
inline bool MaySpendUnionFunds(int64_t job) { return job > 0; }
// They decide on members, door and notice too, but not where residents lead: nobody has chosen them there.
inline bool MayRuleUnion(const std::string& unionId, int64_t job) {
  return job > 0 && !IsResidentsUnion(unionId);
}
// Over whom: those with a lower job.
inline bool MayRuleMember(const std::string& unionId, int64_t job, int64_t hisJob) {
  return MayRuleUnion(unionId, job) && hisJob < job;
}

// Used for a while, not for good.
constexpr bool IsUnionSkill(int science) {
  return science >= int(EUnionScienceType::AccelSkill) && science <= int(EUnionScienceType::ResSkill);
}
// Whether unions of that level can research it. There may be no such row.
inline bool IsOpenTo(int unionLevel, const UnionTechnologyConfig* row) {
  return row && row->need_level <= unionLevel;
}

// Out of the funds. A science costs what the row of the level says that it rises to.
inline int SkillPrice(const UnionTechnologyConfig& skill) { return skill.need_point / 10; }

}  // namespace game
