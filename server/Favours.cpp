#include "server/Favours.h"

#include "server/UnionGifts.h"

namespace server {

float BlessingAt(int, GlobalBuffType, const Rules&) { return 0; }

float UnionSkillOf(const Player& player, int kind, const Rules& rules) {
  return float(GiftOf(player, EUnionScienceType(kind), rules));
}

JourneyBuffs JourneyBuffsOf(const Player& player, int now, const Rules& rules) {
  return JourneyBuffs::Of([&](int kind) { return BlessingAt(now, GlobalBuffType(kind), rules); },
                          [&](int kind) { return UnionSkillOf(player, kind, rules); });
}

}  // namespace server
