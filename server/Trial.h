#pragma once
#include "server/Fight.h"

// Heroes for fights that are only tried, by developers and tests.
namespace server {

// With the best that he can wear at that level.
HeroInfo TrialHero(int profession, int level, const Rules& rules);
// Heroes of these professions in the order of their places, all on one level: as near as that brings them to a part of
// the strength that the journey asks for.
std::map<int, HeroInfo> TrialParty(const ExploreInstanceConfigData& journey,
                                   const std::vector<int>& professions, float part, const Rules& rules);

}  // namespace server
