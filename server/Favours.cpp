// What is better for a while, for everybody or for a union.
#include "server/Favours.h"

#include "client/config/OfferRules.h"
#include "client/config/WorldPar.h"
#include "client/messages/BuffMessages.h"
#include "server/Now.h"
#include "server/Turn.h"
#include "server/UnionGifts.h"

namespace server {
namespace {

// Keeps the ids of different weeks apart as long as row ids stay below it: row 3 of week 10 is
// 1003.
constexpr int kMostRows = 100;

ActivityBuff Show(Turn& turn, const Blessing& blessing) {
  const BlessingRow& row = *blessing.row;
  ActivityBuff buff;
  buff.buffId = blessing.id;
  buff.buffType = row.type;
  buff.buffParam = row.percent;
  buff.startTime = blessing.begin;
  buff.endTime = blessing.end;
  buff.activityTime = std::max(0, blessing.end - turn.now);
  buff.buffState = int(buff.activityTime ? GlobalBuffState::Running : GlobalBuffState::Ended);
  // The client gets the texts in every language at once, with the percentage filled in.
  for (int i = 0; i < int(LanguageType::NONE); ++i) {
    auto say = [&](const std::string& source) {
      return turn.game.translations.Say(source, LanguageType(i), {ToText(row.percent)});
    };
    buff.textList.push_back({i, say(row.corner), say(row.title), say(row.effect), say(row.text),
                             say(row.button), say(row.herald)});
  }
  return buff;
}

// None before the player's level allows it.
std::vector<ActivityBuff> Running(Turn& turn) {
  Blessing latest = LatestBlessing(turn.now, turn.rules);
  // LatestBlessing also gives one that is over, so its end has to be checked here.
  if (!latest.row || latest.end <= turn.now || !HasBlessings(turn.Me(), turn.rules)) return {};
  return {Show(turn, latest)};
}

Response_Activity_Buff_Refresh ShowBlessings(Turn& turn, const Request_Activity_Buff_Refresh&) {
  Response_Activity_Buff_Refresh reply;
  reply.activityBuffList = Running(turn);
  return reply;
}

// The client's time for one has run out.
Response_Activity_Buff_Update ShowBlessing(Turn& turn, const Request_Activity_Buff_Update& request) {
  Response_Activity_Buff_Update reply;
  // Starts from the answer that it has ended; only a running blessing with the same id replaces
  // it.
  reply.activityBuff.buffId = request.buffId;
  reply.activityBuff.buffState = int(GlobalBuffState::Ended);
  for (const ActivityBuff& buff : Running(turn))
    if (buff.buffId == request.buffId) reply.activityBuff = buff;
  return reply;
}

const Commands kCommands{ShowBlessings, ShowBlessing};

}  // namespace

// ---- Of the whole town

Blessing LatestBlessing(int now, const Rules& rules) {
  Blessing latest;
  int thisWeek = WeekOf(now);
  // Last week counts too, because early in the week its last blessing may still be the latest one.
  for (int week : {thisWeek - 1, thisWeek})
    for (const BlessingRow* row : rules.blessings.All()) {
      // Days count from 1 for Monday: day 3 at hour 20 begins 2 days and 20 hours after the week
      // does.
      int begin = kFirstMonday + week * kWeekSeconds + (row->day - 1) * kDaySeconds + row->hour * 3600;
      // Skips what is still to come and what began before the best so far. Of two that begin
      // together, the later in the order of the loops wins.
      if (begin > now || begin < latest.begin) continue;
      latest = {week * kMostRows + row->id, row, begin, begin + row->hours * 3600};
    }
  return latest;
}

float BlessingAt(int now, GlobalBuffType kind, const Rules& rules) {
  Blessing latest = LatestBlessing(now, rules);
  // Gives 0 when the latest is over or of another kind, so callers need no check of their own.
  return latest.row && now < latest.end && latest.row->type == int(kind) ? float(latest.row->percent) : 0;
}

bool HasBlessings(const Player& player, const Rules& rules) {
  return rules.IsOpen(Par::BlessingsLevel, player.data.level);
}

float BlessingFor(const Player& player, int now, GlobalBuffType kind, const Rules& rules) {
  return HasBlessings(player, rules) ? BlessingAt(now, kind, rules) : 0;
}

void TellBlessing(Turn& turn, const Request_Heartbeat& request, Response_Heartbeat& reply) {
  if (!HasBlessings(turn.Me(), turn.rules)) return;
  // The reply carries the latest id even when that blessing is over. The blessing itself is pushed
  // only if the client named another id and it still runs.
  reply.activityBuffVersion = LatestBlessing(turn.now, turn.rules).id;
  if (request.activityBuffVersion == reply.activityBuffVersion) return;
  Response_Activity_Buff_Info news;
  news.activityBuffList = Running(turn);
  if (!news.activityBuffList.empty()) turn.Push(news);
}

// ---- Of unions

float UnionSkillOf(const Player& player, int kind, const Rules& rules) {
  return float(GiftOf(player, EUnionScienceType(kind), rules));
}

// Joins two sources, the blessings that the player's level allows and the skills of his union,
// each asked by its own numbering of kinds. The result holds for the moment given, which is why
// Leave stores it.
JourneyBuffs JourneyBuffsOf(const Player& player, int now, const Rules& rules) {
  return JourneyBuffs::Of([&](int kind) { return BlessingFor(player, now, GlobalBuffType(kind), rules); },
                          [&](int kind) { return UnionSkillOf(player, kind, rules); });
}

}  // namespace server
