#pragma once
#include "client/config/GlobalBuffType.h"
#include "client/config/JourneyRules.h"
#include "server/Player.h"

namespace server {

struct Rules;

// What is better for a while, in per cent.

// By the blessing that the whole town has at that moment.
float BlessingAt(int now, GlobalBuffType kind, const Rules& rules);
// By the skills that the player's union has running; by kind of science.
float UnionSkillOf(const Player& player, int kind, const Rules& rules);

// What helps a party that leaves now, all its way.
JourneyBuffs JourneyBuffsOf(const Player& player, int now, const Rules& rules);

}  // namespace server
