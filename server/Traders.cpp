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

int64_t Part(int64_t price, float share) {
  return std::max<int64_t>(1, std::llround(double(price) * double(share)));
}

auto* FindDeal(auto& player, kMarketTradingHallType side, const Ware& ware, int round) {
  return FindIn(player.marketDeals, std::tuple(int(side), ware, round),
                [](const MarketDeal& deal) { return std::tuple(deal.side, deal.ware, deal.round); });
}

// Of materials and boxes residents want only so many a day from each player.
int WantedToday(const Player& player, int now, const Rules& rules) {
  int sold = player.marketDay == DayOf(now) ? player.thingsSold : 0;
  return std::max(0, Habits(rules).things_hall - sold);
}

// Seconds for a piece that costs so much of its usual price.
int PauseFor(kMarketItemType kind, float share, const MarketRow& habits) {
  if (kind != kMarketItemType::selfSell) return share >= habits.fill_share ? habits.fill_seconds : 0;
  if (share > habits.dear_share) return 0;
  float way = std::clamp((share - 1) / (habits.dear_share - 1), 0.0f, 1.0f);
  return habits.fair_seconds + int(way * float(habits.dear_seconds - habits.fair_seconds));
}

}  // namespace

const EquipQualityConfig* PieceOf(const Ware& ware, const Rules& rules) {
  return ware.type == kMarketEquipment ? rules.PieceOf(ware.id, ware.quality) : nullptr;
}

int64_t UsualPrice(const Ware& ware, int money, const Rules& rules) {
  if (const EquipQualityConfig* piece = PieceOf(ware, rules))
    return money == kMarketGold ? piece->auction_price : piece->price_diamond;
  const itemConfig* item = ware.type == kMarketItem && !ware.quality ? rules.items.Find(ware.id) : nullptr;
  if (!item || !IsTraded(*item)) return 0;
  return money == kMarketGold ? item->low_price_m : item->low_price_d;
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
  Demand(stack && stack->count >= count, Refused::kNoMoney);
  Demand(!stack->isLock, Refused::kNotNow, "locked");
  stack->count -= count;
  ClearShelves(player, *stack);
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
  stand.round = (now + shift) / habits.round;
  stand.since = stand.round * habits.round - shift;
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
  if (!isOffer && ware.type == kMarketItem)
    stand.count = std::min(stand.count, WantedToday(player, now, rules));
  stand.count = std::max(0, stand.count);
  return stand;
}

bool ComesFirst(kMarketTradingHallType side, const Ware& ware, int money, int64_t price, const Rules& rules) {
  const MarketRow& habits = Habits(rules);
  int64_t usual = UsualPrice(ware, money, rules);
  if (!usual) return true;
  return side == kMarketTradingHallType::selfBuy ? price <= Part(usual, habits.need)
                                                 : price >= Part(usual, habits.pay_least);
}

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

void SetPauses(std::vector<Listing>& listings, const Rules& rules) {
  const MarketRow& habits = Habits(rules);
  auto sells = [](const Listing& listing) {
    return listing.kind == int(kMarketItemType::selfSell) && listing.left > 0;
  };
  // Who offers several such things has to share their interest among them.
  int things = 0, forGems = 0;
  for (const Listing& listing : listings) {
    things += sells(listing) && listing.ware.type == kMarketItem;
    forGems += sells(listing) && listing.money == kMarketGems;
  }
  for (Listing& listing : listings) {
    int64_t usual = UsualPrice(listing.ware, listing.money, rules);
    listing.pause =
        usual ? PauseFor(kMarketItemType(listing.kind), float(listing.price) / float(usual), habits) : 0;
    if (listing.kind == int(kMarketItemType::selfBuy) && listing.ware.quality > habits.most_quality)
      listing.pause = 0;
    if (!listing.pause || !sells(listing)) continue;
    if (listing.ware.type == kMarketItem)
      listing.pause = std::max(listing.pause, kDaySeconds / std::max(1, habits.things_booths) * things);
    if (listing.money == kMarketGems)
      listing.pause =
          std::max(listing.pause, kDaySeconds / std::max(1, habits.gems_a_day) * listing.price * forGems);
  }
}

}  // namespace server
