#include "server/Favours.h"

namespace server {

float BlessingAt(int, GlobalBuffType, const Rules&) { return 0; }

float UnionSkillOf(const Player&, int, int) { return 0; }

JourneyBuffs JourneyBuffsOf(const Player& player, int now, const Rules& rules) {
  return JourneyBuffs::Of([&](int kind) { return BlessingAt(now, GlobalBuffType(kind), rules); },
                          [&](int kind) { return UnionSkillOf(player, now, kind); });
}

}  // namespace server
