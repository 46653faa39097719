#pragma once
#include "client/stores/RoleHeroData.h"

namespace game {

// How far a hero is on his way to the next level.
struct HeroProgress {
  float share = 1;  // of a bar
  std::string text;
  int need = 0;            // experience for the next level
  bool isLast = false;     // there is no higher level
  bool isLimited = false;  // the town has to grow first
  float after = 0;         // of the way, with what he would gain; from 1 on he rises

  bool Grows() const { return !isLast && !isLimited; }
};
HeroProgress ProgressOf(const RoleHeroData& hero, float gain = 0);

// The highest level that heroes may have now, and what would raise it. Set by the town; without it nothing keeps them
// from growing.
inline std::function<std::optional<int>()> heroLevelLimit = [] { return std::nullopt; };
inline std::function<std::string()> heroLimitNotice = [] { return std::string(); };

}  // namespace game
