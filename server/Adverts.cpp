// Adverts: ordered before they play, and good for one thing once they have been watched.
#include "server/Adverts.h"

#include "client/messages/AdMessages.h"
#include "server/Now.h"
#include "server/Till.h"
#include "server/Turn.h"

namespace server {
namespace {

// The counts begin anew each day; what has been watched stays good.
Adverts Today(const Player& player, int now) {
  // Works on a copy, so asking about today leaves the player as he is; UseAdvert is what writes
  // the new day back.
  Adverts adverts = player.adverts;
  // The exchange puts today in and hands out the day that stood there, so the counts are dropped
  // when the two differ.
  if (std::exchange(adverts.day, DayOf(now)) != DayOf(now)) adverts.used.clear();
  return adverts;
}

// Not below zero, even if the row allows less than he has used already: 3 a day with 5 used leaves
// 0.
int LeftOf(const Adverts& today, const AdvertRow& row) {
  return std::max(0, row.a_day - ValueOf(today.used, row.id));
}

Response_AD_UserData ShowCounts(Turn& turn, const Request_AD_UserData&) {
  Response_AD_UserData reply;
  Adverts today = Today(turn.Me(), turn.now);
  for (const AdvertRow* row : turn.rules.adverts.All()) {
    OneAdInfo& shown = reply.adList.emplace_back();
    shown.adType = row->id;
    shown.adCount = int(today.watched.count(row->id));
    shown.adTotalCount = shown.vipTotalCount = row->a_day;
    shown.adDayRemain = shown.vipDayRemain = LeftOf(today, *row);
  }
  return reply;
}

// An order takes nothing from today's count; UseAdvert does that. There is room for one order, so
// a new one replaces the last, whose id then ends nothing.
Response_AD_Start Order(Turn& turn, const Request_AD_Start& request) {
  Demand(turn.rules.adverts.Find(request.adType), Refused::kNotYours);
  Demand(IsAdvertLeft(turn, EAdType(request.adType)), Refused::kNotNow, "no more today");
  Adverts& adverts = turn.Change().adverts;
  adverts.kind = request.adType;
  adverts.order = Concat(turn.now, ".", turn.number);
  Response_AD_Start reply;
  reply.adType = request.adType;
  reply.adId = adverts.order;
  return reply;
}

Response_AD_End End(Turn& turn, const Request_AD_End& request) {
  const Adverts& known = turn.Me().adverts;
  Demand(!known.order.empty() && known.order == request.adId && known.kind == request.adType,
         Refused::kNotYours);
  Adverts& adverts = turn.Change().adverts;
  // An order is good for one end: the same id sent again meets an empty order and is refused.
  adverts.order.clear();
  // Set, not added to: two adverts of a kind watched before one is used are good for one thing.
  adverts.watched[request.adType] = 1;
  Response_AD_End reply;
  reply.adType = request.adType;
  return reply;
}

const Commands kCommands{ShowCounts, Order, End};

}  // namespace

bool IsAdvertLeft(Turn& turn, EAdType kind) {
  const AdvertRow* row = turn.rules.adverts.Find(int(kind));
  return row && LeftOf(Today(turn.Me(), turn.now), *row) > 0;
}

void UseAdvert(Turn& turn, EAdType kind, bool withCard) {
  Demand(IsAdvertLeft(turn, kind), Refused::kNotNow, "no more today");
  Player& player = turn.Change();
  // The new day has to be in place before the count goes up, or this use would be added to the
  // counts of an earlier day.
  player.adverts = Today(player, turn.now);
  // With a card, what he has watched stays for later; without one it is used up here.
  bool isPaid = withCard ? HasCard(player) : player.adverts.watched.erase(int(kind)) > 0;
  Demand(isPaid, Refused::kNotNow, "nothing is free");
  ++player.adverts.used[int(kind)];
}

}  // namespace server
