#pragma once
#include "client/config/UnionConfig.h"

// What client and server reckon alike for unions.
namespace game {

// Aid for a member's upgrade: so many may give it, and who pays gems counts threefold.
constexpr int kMostUnionAid = 8, kUnionAidGems = 5, kUnionAidForGems = 3;

// Managers and presidents spend the union's funds.
inline bool MaySpendUnionFunds(int64_t job) { return job > 0; }

// Out of the funds. A science costs what the row of the level says that it rises to.
inline int SkillPrice(const UnionTechnologyConfig& skill) { return skill.need_point / 10; }

}  // namespace game
