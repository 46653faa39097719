/*
 * Works out what residents buy and sell, and how long they take over a player's own listings.
 * Their stands are not stored: StandOf derives them from the clock and takes off the deals that
 * Take has noted under the same round. GemsSavedSince reads what an earlier SetPauses left in the
 * listings, so it has to run before they are set anew. Money from other players passes a daily
 * limit, for which the player keeps a sum and its day.
 */
#include "server/Traders.h"

#include "client/config/WorldPar.h"
#include "server/Achievements.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Now.h"
#include "server/People.h"
#include "server/Shop.h"
#include "server/Turn.h"

namespace server {
namespace {

const MarketRow& Habits(const Rules& rules) { return *rules.market.All().at(0); }

// At least 1, because a price of 0 stands for a ware that is not traded.
int64_t Part(int64_t price, float share) {
  return std::max<int64_t>(1, std::llround(double(price) * double(share)));
}

// Takes the player as auto& so that StandOf can search a const one while Take gets a deal it may
// change.
auto* FindDeal(auto& player, kMarketTradingHallType side, const Ware& ware, int round) {
  return FindIn(player.marketDeals, std::tuple(int(side), ware, round),
                [](const MarketDeal& deal) { return std::tuple(deal.side, deal.ware, deal.round); });
}

// Of materials and boxes residents want only so many a day from each player.
int WantedToday(const Player& player, int now, const Rules& rules) {
  int sold = player.marketDay == DayOf(now) ? player.thingsSold : 0;
  return std::max(0, Habits(rules).things_hall - sold);
}

// From the player's point of view: he sells. In StandOf an offer is the other side, where
// residents sell to him.
bool IsOffer(const Listing& listing) { return listing.kind == int(kMarketItemType::selfSell); }

// What a plain piece costs of the best that the market has for him.
int64_t DearestPlain(int level, const Rules& rules) {
  int tier = rules.TierAt(level);
  int64_t dearest = 0;
  for (const EquipDrawingsConfig* drawing : rules.drawings.All())
    if (drawing->level <= tier)
      dearest = std::max(dearest, UsualPrice({kMarketEquipment, drawing->id, 1}, kMarketGold, rules));
  return dearest;
}

// How much of others' money he gets in a day, ...
int64_t ADayBrings(const Player& player, int money, const Rules& rules) {
  return money == kMarketGold ? Habits(rules).players_pieces * DearestPlain(player.data.level, rules)
                              : Habits(rules).players_gems;
}
// ... and how much of today's he has had.
int64_t HasHad(const Player& player, int money, int64_t aDay, int now) {
  bool isGold = money == kMarketGold;
  int days = DayOf(now) - (isGold ? player.goldDay : player.gemsDay);
  // A day that has passed works off one day's worth: with 100 a day and 250 noted on day 10, 50
  // still count on day 12 and nothing from day 13 on.
  return std::max<int64_t>(0, (isGold ? player.goldPaid : player.gemsPaid) - days * aDay);
}

// Seconds for a piece at its price.
int PauseFor(const Listing& listing, const MarketRow& habits, const Rules& rules) {
  int64_t usual = UsualPrice(listing.ware, listing.money, rules);
  if (!usual) return 0;
  float share = float(listing.price) / float(usual);
  if (!IsOffer(listing))
    return share >= habits.fill_share && listing.ware.quality <= habits.most_quality ? habits.fill_seconds
                                                                                     : 0;
  // Gems are few, whatever they buy with them.
  float most = listing.money == kMarketGems ? habits.need : habits.dear_share;
  if (share > most) return 0;
  // A price at or below the usual one waits fair_seconds, the highest accepted one dear_seconds,
  // and the rest lies between: with most at 3, twice the usual price falls halfway.
  float way = std::clamp((share - 1) / (most - 1), 0.0f, 1.0f);
  return habits.fair_seconds + int(way * float(habits.dear_seconds - habits.fair_seconds));
}

}  // namespace

const EquipQualityConfig* PieceOf(const Ware& ware, const Rules& rules) {
  return ware.type == kMarketEquipment ? rules.PieceOf(ware.id, ware.quality) : nullptr;
}

int64_t UsualPrice(const Ware& ware, int money, const Rules& rules) {
  if (const EquipQualityConfig* piece = PieceOf(ware, rules)) return game::UsualPrice(*piece, money);
  const itemConfig* item = ware.type == kMarketItem && !ware.quality ? rules.items.Find(ware.id) : nullptr;
  return item && IsTraded(*item) ? game::UsualPrice(*item, money) : 0;
}

bool IsOpen(const Ware& ware, int level, const Rules& rules) {
  if (ware.type == kMarketItem) return true;
  const EquipDrawingsConfig* drawing = rules.drawings.Find(ware.id);
  return drawing && drawing->level <= rules.TierAt(level);
}

bool MayUseGems(const Player& player, const Rules& rules) {
  const AcheivementConfigData* goal = rules.achievements.Find(int(rules.Parameter(Par::MarketGemsGoal)));
  return !goal || HasReached(player, *goal);
}

int64_t RoomFor(const Player& player, const Ware& ware, const Rules& rules) {
  if (ware.type == kMarketEquipment) return player.data.bagLimit - PiecesOf(player);
  const itemConfig* item = rules.items.Find(ware.id);
  return item ? game::RoomFor(*item, ValueOf(player.items, ware.id), player.data.pileLimit) : 0;
}

void Receive(Player& player, const Ware& ware, int count, int now, const Rules& rules) {
  if (count <= 0) return;
  if (const EquipQualityConfig* piece = PieceOf(ware, rules))
    GiveEquip(player, piece->id, count, now, rules);
  else
    player.items[ware.id] += count;
}

void GiveAway(Player& player, const Ware& ware, int count, const Rules& rules) {
  const EquipQualityConfig* piece = PieceOf(ware, rules);
  if (!piece) return TakeItems(player, ware.id, count);
  BagEquip* stack = FindEquip(player, ToText(piece->id));
  // Both demands come before the first change, so a refusal leaves the stack as it was.
  Demand(stack && stack->count >= count, Refused::kNoMoney);
  Demand(!stack->isLock, Refused::kNotNow, "locked");
  stack->count -= count;
  ClearShelves(player, *stack);
}

int64_t PaidByPlayers(Player& player, int money, int64_t amount, int now, const Rules& rules, bool isWhole) {
  int64_t aDay = ADayBrings(player, money, rules), sum = HasHad(player, money, aDay, now);
  // A whole payment passes the limit while nothing of today's has been had: 250 at 100 a day is
  // paid at once, then counts as 150 tomorrow and 50 the day after. Otherwise what is left of the
  // day caps it.
  int64_t paid = isWhole && !sum ? amount : std::clamp<int64_t>(aDay - sum, 0, amount);
  bool isGold = money == kMarketGold;
  (isGold ? player.goldDay : player.gemsDay) = DayOf(now);
  (isGold ? player.goldPaid : player.gemsPaid) = sum + paid;
  return paid;
}

bool IsPaidEnough(const Player& player, int money, int now, const Rules& rules) {
  if (!(money == kMarketGold ? player.goldPaid : player.gemsPaid)) return false;
  int64_t aDay = ADayBrings(player, money, rules);
  return HasHad(player, money, aDay, now) >= aDay;
}

void ReceiveMoney(Player& player, int money, int64_t amount, const Rules& rules) {
  Give(player, money == kMarketGold ? StaticConstants::glodID : StaticConstants::gemID, amount, rules);
}

Stand StandOf(kMarketTradingHallType side, const Ware& ware, const Player& player, int now,
              const Rules& rules) {
  const MarketRow& habits = Habits(rules);
  bool isOffer = side == kMarketTradingHallType::selfBuy;
  int64_t usual = UsualPrice(ware, kMarketGold, rules);
  if (!usual || ware.quality > habits.most_quality || !IsOpen(ware, player.data.level, rules)) return {};
  // Each ware changes at its own moment.
  auto always = Fate({int(side), ware.type, ware.id, ware.quality});
  int shift = Random(0, habits.round - 1, always);
  Stand stand;
  // The shift moves the start of this ware's rounds: with rounds of 100 seconds and a shift of 30,
  // the moment 300 gives round 3, which began at 270.
  stand.round = (now + shift) / habits.round;
  stand.since = stand.round * habits.round - shift;
  // The player is not part of the seed, so the draws come out the same for everybody during a
  // round. They share one sequence: a new draw in between would change the prices that follow.
  auto fate = Fate({int(side), ware.type, ware.id, ware.quality, stand.round});
  if (Random(1, 100, fate) > habits.chance) return {};
  stand.count = Random(1, habits.most, fate);
  auto between = [&](float least, float most) {
    return least + (most - least) * float(Random(0, 100, fate)) / 100;
  };
  float share =
      isOffer ? between(habits.sell_least, habits.sell_most) : between(habits.pay_least, habits.pay_most);
  if (isOffer && Random(1, habits.bargain_one_in, fate) == 1) share = habits.bargain;
  stand.gold = Part(usual, share);
  // Residents keep their gems together.
  if (int64_t gems = UsualPrice(ware, kMarketGems, rules); isOffer && gems) stand.gems = Part(gems, share);
  if (const MarketDeal* deal = FindDeal(player, side, ware, stand.round)) stand.count -= deal->count;
  // Sales of today have already lowered WantedToday, so this is a cap and not a second
  // subtraction: 5 in the round less 2 sold leaves 3, but with 1 still wanted today the stand
  // takes 1.
  if (!isOffer && ware.type == kMarketItem)
    stand.count = std::min(stand.count, WantedToday(player, now, rules));
  stand.count = std::max(0, stand.count);
  return stand;
}

// Round and count stay 0; by the round Take knows that there is no deal to note.
Stand StandInNeed(const Ware& ware, const Rules& rules) {
  const MarketRow& habits = Habits(rules);
  int64_t usual = UsualPrice(ware, kMarketGold, rules);
  if (!usual || ware.quality > habits.need_quality) return {};
  Stand stand;
  stand.gold = Part(usual, habits.need);
  if (int64_t gems = UsualPrice(ware, kMarketGems, rules)) stand.gems = Part(gems, habits.need);
  return stand;
}

void Take(kMarketTradingHallType side, const Ware& ware, const Stand& stand, Player& player, int now) {
  if (ware.type == kMarketItem && side == kMarketTradingHallType::selfSell) {
    if (std::exchange(player.marketDay, DayOf(now)) != DayOf(now)) player.thingsSold = 0;
    ++player.thingsSold;
  }
  if (!stand.round) return;
  // Deals of earlier rounds are of no use any more; each ware has a round of its own, so a day is enough.
  std::erase_if(player.marketDeals, [&](const MarketDeal& deal) { return deal.day < DayOf(now) - 1; });
  if (MarketDeal* deal = FindDeal(player, side, ware, stand.round))
    ++deal->count;
  else
    player.marketDeals.push_back({int(side), ware, stand.round, 1, DayOf(now)});
}

int GemsSavedSince(const Player& player, const std::vector<Listing>& listings, int now, const Rules& rules) {
  // Each of them has had an equal part.
  int64_t sum = 0, count = 0;
  for (const Listing& listing : listings)
    if (IsOffer(listing) && listing.money == kMarketGems && listing.pause) {
      sum += listing.since;
      ++count;
    }
  // The average: listings that have saved since 1000 and 3000 go on from 2000. With none for gems,
  // the moment kept on the player counts.
  int since = count ? int(sum / count) : player.gemsSavedSince;
  // Savings reach back no further than gem_days, however long nothing was bought.
  return std::max(since, now - Habits(rules).gem_days * kDaySeconds);
}

void SetPauses(std::vector<Listing>& listings, int gemsSavedSince, int now, const Rules& rules) {
  const MarketRow& habits = Habits(rules);
  // Who offers several such things has to share their interest among them.
  int things = 0, forGems = 0;
  for (Listing& listing : listings) {
    listing.pause = listing.IsOpen(now) ? PauseFor(listing, habits, rules) : 0;
    listing.first = 0;
    if (!listing.pause || !IsOffer(listing)) continue;
    things += listing.ware.type == kMarketItem;
    forGems += listing.money == kMarketGems;
  }
  for (Listing& listing : listings) {
    if (!listing.pause || !IsOffer(listing)) continue;
    if (listing.money == kMarketGems) {
      // Needs the pause as PauseFor gave it, so it is set before the pause becomes the time that
      // saving the price takes.
      listing.first = listing.begun + listing.pause;
      listing.since = gemsSavedSince;
      // At 10 gems a day one gem takes 8640 seconds, so two listings at 5 gems wait a day each and
      // together bring the 10.
      listing.pause = kDaySeconds / std::max(1, habits.gems_a_day) * listing.price * forGems;
    } else if (listing.ware.type == kMarketItem) {
      // With 4 things a day and 3 listings, 21600 seconds times 3 make 64800 for each, unless
      // thinking over the price takes longer.
      listing.pause = std::max(listing.pause, kDaySeconds / std::max(1, habits.things_booths) * things);
    }
  }
}

}  // namespace server
