#pragma once
#include "client/config/GlobalBuffType.h"
#include "client/config/JourneyRules.h"
#include "client/messages/HeartbeatMessages.h"
#include "server/Player.h"

namespace server {

struct Rules;
struct BlessingRow;
class Turn;

// What is better for a while, in per cent.

// One that the whole town has, by the table of the week. There is one at a time.
struct Blessing {
  int id = 0;  // rises from one to the next
  const BlessingRow* row = nullptr;
  int begin = 0, end = 0;
};
// The one that runs, else the last one that did.
Blessing LatestBlessing(int now, const Rules& rules);
float BlessingAt(int now, GlobalBuffType kind, const Rules& rules);
// They come once the player has found his way.
bool HasBlessings(const Player& player, const Rules& rules);
float BlessingFor(const Player& player, int now, GlobalBuffType kind, const Rules& rules);
// Brings with a heartbeat what its client does not know yet.
void TellBlessing(Turn& turn, const Request_Heartbeat& request, Response_Heartbeat& reply);

// By the skills that the player's union has running; by kind of science.
float UnionSkillOf(const Player& player, int kind, const Rules& rules);

// What helps a party that leaves now, all its way.
JourneyBuffs JourneyBuffsOf(const Player& player, int now, const Rules& rules);

}  // namespace server
