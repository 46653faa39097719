// What each day brings: a gift that is simply there, and a box for an advert.
#include "client/messages/ActivityMessages.h"
#include "client/messages/RewardMessages.h"
#include "server/Adverts.h"
#include "server/Bag.h"
#include "server/Now.h"
#include "server/Till.h"
#include "server/Turn.h"

namespace server {
namespace {

std::vector<const GiftRow*> GiftsOf(const Rules& rules, bool forAdverts) {
  std::vector<const GiftRow*> gifts;
  for (const GiftRow* row : rules.gifts.All())
    if (bool(row->advert) == forAdverts) gifts.push_back(row);
  // GiftAt divides by the size of this list, so it must never be empty.
  Demand(!gifts.empty(), Refused::kServerFault, "no gifts");
  return gifts;
}

const GiftRow& GiftAt(const std::vector<const GiftRow*>& gifts, int number) {
  // Starts again after the last: of 7 gifts number 9 is the one at index 2. The row belongs to the
  // rules, so the reference outlives the list of pointers, which may be a temporary.
  return *gifts[size_t(number) % gifts.size()];
}

bool IsThere(const Player& player, int now) { return player.gifts.day != DayOf(now); }

// The gift that can be taken or comes next, and those after it.
DailyGift Show(const Player& player, int now, const Rules& rules) {
  auto gifts = GiftsOf(rules, false);
  const GiftRow& next = GiftAt(gifts, player.gifts.had);
  DailyGift shown;
  shown.opening = IsThere(player, now);
  shown.nextTime = UntilMidnight(now);
  shown.id = next.id;
  shown.itemId = next.item;
  shown.itemType = RewardOf(next.item, next.num, rules).itemType;
  shown.count = next.num;
  shown.nextId = GiftAt(gifts, player.gifts.had + 1).id;
  shown.totalGiftCount = player.gifts.had;
  // Once round from the next gift on: with 3 gifts and 4 had, the order is 1, 2, 0.
  for (int i = 0; i < int(gifts.size()); ++i) {
    const GiftRow& gift = GiftAt(gifts, player.gifts.had + i);
    shown.rewardList.push_back(RewardOf(gift.item, gift.num, rules));
  }
  return shown;
}

Response_Activity_List ShowGifts(Turn& turn, const Request_Activity_List&) {
  Response_Activity_List reply;
  reply.dailyGift = Show(turn.Me(), turn.now, turn.rules);
  return reply;
}

Response_Activity_DailyGiftReward TakeGift(Turn& turn, const Request_Activity_DailyGiftReward&) {
  Demand(IsThere(turn.Me(), turn.now), Refused::kNotNow, "one a day");
  Player& player = turn.Change();
  turn.reason = EItemLogReason::ActivityDailyGiftReward;
  // The old count picks the gift, then it goes up: after 4 of 7 gifts the one at index 4 is given
  // and had is 5. Both count and day are set before Show, so the reply already shows the next
  // gift, closed until another day.
  const GiftRow& gift = GiftAt(GiftsOf(turn.rules, false), player.gifts.had++);
  player.gifts.day = DayOf(turn.now);
  Response_Activity_DailyGiftReward reply;
  reply.itemList.push_back(Give(player, gift.item, gift.num, turn.rules));
  reply.dailyGift = Show(player, turn.now, turn.rules);
  return reply;
}

// ---- The box

const GiftRow& BoxOf(const Turn& turn) { return GiftAt(GiftsOf(turn.rules, true), DayOf(turn.now)); }

Response_User_DailyBoxInfo ShowBox(Turn& turn, const Request_User_DailyBoxInfo&) {
  Response_User_DailyBoxInfo reply;
  // The box hangs on the day alone, so it is the same for everybody. Just one of the two fields is
  // filled, by whether he has a card; without an advert left both stay as they were made.
  if (IsAdvertLeft(turn, EAdType::DailyBox))
    (HasCard(turn.Me()) ? reply.vipBoxState : reply.dailyBoxState) = BoxOf(turn).item;
  return reply;
}

Response_User_DailyBoxReward OpenBox(Turn& turn, const Request_User_DailyBoxReward&) {
  // Comes before the gift, so that a refusal here leaves nothing given.
  UseAdvert(turn, EAdType::DailyBox, HasCard(turn.Me()));
  turn.reason = EItemLogReason::ActivityDailyGiftReward;
  const GiftRow& gift = BoxOf(turn);
  Response_User_DailyBoxReward reply;
  reply.rewardItem = Give(turn.Change(), gift.item, gift.num, turn.rules);
  return reply;
}

const Commands kCommands{ShowGifts, TakeGift, ShowBox, OpenBox};

}  // namespace
}  // namespace server
