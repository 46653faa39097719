// What the player sets out on the market or asks for there, and what has come of it.
#include "client/config/WorldPar.h"
#include "client/messages/MarketMessages.h"
#include "server/Bag.h"
#include "server/Deeds.h"
#include "server/News.h"
#include "server/Shop.h"
#include "server/Traders.h"
#include "server/Turn.h"
#include "server/UnionGifts.h"

namespace server {
namespace {

using Kind = kMarketItemType;

std::vector<Listing> ListingsOf(Turn& turn) {
  // What comes back are copies, brought up to the present moment. A change to one of them reaches
  // the market only through Write.
  std::string userId = turn.Me().userId;
  turn.game.market.Refresh();
  std::vector<Listing> listings = turn.game.market.Of(userId);
  for (Listing& listing : listings) listing = listing.At(turn.now);
  return listings;
}

// A sale is over, and others have paid more for it than he may have today: it takes no booth any more.
bool IsPaidLater(Turn& turn, const Listing& listing) {
  // When all that waits is money paid by players, nothing else can be fetched there. The sale may
  // then stand aside until the player is allowed more of it.
  return listing.kind == int(Kind::selfSell) && !listing.left && listing.waits == listing.paid &&
         IsPaidEnough(turn.Me(), listing.money, turn.now, turn.rules);
}

// Another one after each piece that was sold or has come, after each end, and once he gets what was paid later; 0 when he
// has seen to everything.
int64_t LatestOf(Turn& turn) {
  // One number made of all listings that want attention; it is unsigned because it may run over.
  // Waiting pieces or money count fourfold, which leaves room for the two marks added after them.
  // Booth 1 with 3 waiting and still open gives 7919 + 12 = 7931, and 7932 once its time is over.
  uint64_t latest = 0;  // four booths are enough to begin again from 0
  for (const Listing& listing : ListingsOf(turn))
    if (listing.waits || !listing.IsOpen(turn.now))
      latest = latest * 1'000'003 + uint64_t(listing.booth * 7919 + listing.waits * 4) +
               2 * IsPaidLater(turn, listing) + !listing.IsOpen(turn.now);
  return int64_t(latest);
}

const News kNews{&Response_Heartbeat::newMarketEvent, LatestOf};

Response_Market_BoothData Show(Turn& turn) {
  kNews.Fetched(turn);
  Response_Market_BoothData reply;
  reply.Count = turn.Me().booths;
  std::vector<Listing> listings = ListingsOf(turn);
  // What is paid later is shown where that leaves a booth free. On its day it comes first, as no more are seen than he has.
  auto later = std::ranges::stable_partition(listings, [&](auto& one) { return !IsPaidLater(turn, one); });
  // The partition gives back its second part, the sales that are paid later; whatever stands
  // before them keeps a booth busy.
  size_t busy = listings.size() - later.size(), booths = size_t(reply.Count);
  // While he can still list something, one booth has to look free, or the client would have no
  // place to offer. With 4 booths, 3 busy and 2 paid later, 3 are shown and 2 are only counted.
  // With 8 listings in all nothing more can be listed, so all 4 booths may be filled.
  bool takesMore = listings.size() < 2 * booths;  // see List
  size_t all = listings.size();
  listings.resize(std::max(busy, std::min(all, booths - takesMore)));
  reply.paidLater = int(all - listings.size());
  // More are busy than he has booths, for instance when sales become payable on a new day. Those
  // with something to fetch come first, so that they are among the ones seen.
  if (busy > booths) std::ranges::stable_partition(listings, [](auto& one) { return one.waits > 0; });
  for (const Listing& listing : listings) {
    BoothItemData& shown = reply.saleList.emplace_back();
    shown.boothFileId = listing.booth;
    shown.itemType = listing.ware.type;
    shown.itemId = listing.ware.id;
    // Wares other than equipment are kept with quality 0, but the client is told at least 1.
    shown.itemQuality = std::max(1, listing.ware.quality);
    shown.remainNum = listing.left;
    shown.marketType = listing.kind;
    shown.moneyType = listing.money;
    shown.exchangeNum = Tellable(listing.waits);
    shown.timeIndex = listing.timeIndex;
    shown.remainTime = std::max(0, listing.ends - turn.now);
    shown.unitPrice = listing.price;
  }
  return reply;
}

// The listing goes on as it is now, or leaves its booth. All others are thought of anew.
void Write(Turn& turn, const Listing& changed) {
  std::vector<Listing> listings = ListingsOf(turn);
  Player& player = turn.Change();
  // This is worked out from the listings as they were until now, so it has to come before the
  // changed one is taken out or put in.
  player.gemsSavedSince = GemsSavedSince(player, listings, turn.now, turn.rules);
  std::erase_if(listings, [&](const Listing& one) { return one.booth == changed.booth; });
  // A listing ends when nothing is left to trade and nothing waits to be fetched; with either of
  // them it keeps its booth.
  bool isOver = !changed.left && !changed.waits;
  if (isOver)
    turn.game.market.Remove(changed);
  else
    listings.push_back(changed);
  SetPauses(listings, player.gemsSavedSince, turn.now, turn.rules);
  // All are written, not just the changed one, as the new pauses may concern the others too.
  for (const Listing& listing : listings) turn.game.market.Put(listing);
}

Listing Find(Turn& turn, int booth) {
  turn.Change();
  // Gives a copy: whoever changes it has to hand it to Write, or the change is lost.
  for (const Listing& listing : ListingsOf(turn))
    if (listing.booth == booth) return listing;
  throw Refusal(Refused::kNotYours, "the booth is empty");
}

Response_Market_BoothData ShowBooths(Turn& turn, const Request_Market_BoothData&) { return Show(turn); }

Response_Market_BoothCount BuyBooth(Turn& turn, const Request_Market_BoothCount& request) {
  Player& player = turn.Change();
  // The row after his last booth holds the price of the next; without such a row he has as many as
  // there are.
  const BoothDataConfig* price = turn.rules.booths.Find(player.booths + 1);
  Demand(price, Refused::kTooMany);
  // The client names the booth it means to buy, so a request that comes twice pays once. With 4
  // booths, slot 5 is sold; the same request again would have to say 6 and is refused.
  Demand(request.slot == player.booths + 1, Refused::kOutOfStep);
  Demand(request.money == request.kGold || request.money == request.kGems, Refused::kNotUnderstood);
  turn.reason = EItemLogReason::BuySlot;
  // The level matters for gold only; with gems the booth can be had earlier.
  Demand(request.money == request.kGems || player.data.level >= price->level_demand, Refused::kLowLevel);
  request.money == request.kGold ? turn.Pay(price->coin_demand, 0) : turn.Pay(0, price->diamond_demand);
  Response_Market_BoothCount reply;
  reply.Count = ++player.booths;
  return reply;
}

// ---- New listings

void Begin(Listing& listing, int now) {
  constexpr int kHour = 3600;
  listing.begun = listing.since = now;
  // The index is not checked here. List refuses one outside the table before it gets into a
  // listing, and ListAgain uses the one kept there.
  listing.ends = now + StaticConstants::time_times[listing.timeIndex] * kHour;
}

MarketPrices PricesOf(const Ware& ware, int money, const Rules& rules) {
  if (money == kMarketGold) return PricesInGold(UsualPrice(ware, money, rules));
  // For gems the price range of equipment starts from the piece of quality 1 and is then reckoned
  // for the quality offered. Other items go by their own row, and a ware without a row by 0.
  const EquipQualityConfig* plain = PieceOf({ware.type, ware.id, 1}, rules);
  const itemConfig* item = rules.items.Find(ware.id);
  return PricesInGems(plain ? MostGemsFor(plain->auction_price, ware.quality) : item ? item->amount_cap : 0);
}

Response_Market_BoothData List(Turn& turn, const Request_Market_ListedItems& request) {
  const ListedItems& wish = request.listedItems;
  const Rules& rules = turn.rules;
  Player& player = turn.Change();
  turn.DemandLevel(Par::MarketLevel);
  // These values come from the client and are used below as an index and to choose a branch, so
  // they are checked before anything is built from them.
  Demand(wish.buyOrSell >= int(Kind::selfSell) && wish.buyOrSell <= int(Kind::UnionBuy) &&
             (wish.moneyType == kMarketGold || wish.moneyType == kMarketGems) && wish.timeIndex >= 0 &&
             wish.timeIndex < StaticConstants::time_times.size(),
         Refused::kNotUnderstood);
  Listing listing;
  listing.owner = player.userId;
  // Whatever is not a sale is kept as a plain purchase; the rest of the code knows just these two
  // kinds.
  listing.kind = wish.buyOrSell == int(Kind::selfSell) ? wish.buyOrSell : int(Kind::selfBuy);
  listing.ware = {wish.itemType, wish.itemId, wish.itemType == kMarketEquipment ? wish.itemQuality : 0};
  listing.money = wish.moneyType;
  listing.price = wish.unitPrice;
  listing.timeIndex = wish.timeIndex;
  listing.left = wish.itemNum;
  Demand(UsualPrice(listing.ware, kMarketGold, rules), Refused::kNotYours, "nobody trades that");
  // Selling is open for whatever he owns; only asking for a ware depends on his level.
  Demand(listing.kind == int(Kind::selfSell) || IsOpen(listing.ware, player.data.level, rules),
         Refused::kLowLevel);
  int most = int(rules.Parameter(listing.ware.type == kMarketEquipment ? Par::MostPiecesOffered
                                                                       : Par::MostMaterialsOffered));
  most += GiftOf(player,
                 wish.buyOrSell == int(Kind::selfBuy) ? EUnionScienceType::MarketBuyLimit
                                                      : EUnionScienceType::MarketSoldLimit,
                 rules);
  Demand(listing.left > 0 && listing.left <= most, Refused::kTooMany);
  MarketPrices prices = PricesOf(listing.ware, listing.money, rules);
  Demand(listing.price >= prices.least && listing.price <= prices.most, Refused::kNotUnderstood, "the price");
  Demand(listing.money == kMarketGold || MayUseGems(player, rules), Refused::kNotNow, "gems");

  // The new listing gets the lowest number that is free: with 1, 2 and 4 taken it is 3. Sales that
  // are paid later keep their numbers but are not counted as busy, so the numbers can go up to
  // twice his booths.
  std::set<int> taken;
  int busy = 0;
  for (const Listing& other : ListingsOf(turn)) {
    taken.insert(other.booth);
    busy += !IsPaidLater(turn, other);
  }
  listing.booth = 1;
  while (taken.count(listing.booth)) ++listing.booth;
  // As many again may wait for their money.
  Demand(busy < player.booths && listing.booth <= 2 * player.booths, Refused::kTooMany, "no free booth");

  turn.reason = EItemLogReason::TransactionBoothItem;
  // Goods or money leave the player now and lie in the listing, so nobody can deal in what its
  // owner has spent meanwhile.
  if (listing.kind == int(Kind::selfSell)) {
    GiveAway(player, listing.ware, listing.left, rules);
  } else {
    // TakeBack returns the unsold part by the same reckoning for a piece. The two have to change
    // together, or listing and taking back would make or lose money.
    int64_t price = listing.left * AfterTax(Kind::selfBuy, listing.money, listing.timeIndex, listing.price);
    listing.money == kMarketGold ? turn.Pay(price, 0) : turn.Pay(0, price);
  }
  Begin(listing, turn.now);
  Write(turn, listing);
  Did(player, Deed::kOffer);
  return Show(turn);
}

// ---- What has come of them

// What his sale has brought by now; gives how much of it he gets today.
int64_t TakeMoney(Turn& turn, Listing& listing) {
  // Of what waits, paid is the part that came from players, and just that part is limited for the
  // day. With 1000 waiting, 600 of it from players and 200 allowed today, he gets 600; 400 stay,
  // all of them from players. The listing is the caller's copy and still has to be written.
  Player& player = turn.Change();
  int64_t ofPlayers = PaidByPlayers(player, listing.money, listing.paid, turn.now, turn.rules);
  int64_t money = listing.waits - listing.paid + ofPlayers;
  ReceiveMoney(player, listing.money, money, turn.rules);
  listing.waits -= money;
  listing.paid -= ofPlayers;
  return money;
}

// What was sold brings its money; what was bought needs room, or waits for it.
Response_Market_BoothData Collect(Turn& turn, const Request_Market_DealWith& request) {
  Listing listing = Find(turn, request.dealLocation);
  Demand(listing.waits > 0, Refused::kNotNow, "nothing waits there");
  bool isSale = listing.kind == int(Kind::selfSell);
  turn.reason = isSale ? EItemLogReason::TransactionSell : EItemLogReason::TransactionBuy;
  if (isSale) {
    Demand(TakeMoney(turn, listing) > 0, Refused::kPaidTomorrow);
  } else {
    // What does not fit in stays in the listing and can be fetched once there is room.
    int64_t fits = std::min(listing.waits, RoomFor(turn.Me(), listing.ware, turn.rules));
    Demand(fits > 0, Refused::kNoRoom);
    Receive(turn.Change(), listing.ware, int(fits), turn.now, turn.rules);
    if (const EquipQualityConfig* piece = PieceOf(listing.ware, turn.rules))
      DisplayBought(turn, piece->id, int(fits));
    listing.waits -= fits;
  }
  Write(turn, listing);
  return Show(turn);
}

// All of it comes back, whether there is room or not.
Response_Market_BoothData TakeBack(Turn& turn, const Request_Market_OffShelf& request) {
  Listing listing = Find(turn, request.offShelf);
  Player& player = turn.Change();
  turn.reason = EItemLogReason::TransactionBoothItemOff;
  if (listing.kind == int(Kind::selfSell)) {
    Receive(player, listing.ware, listing.left, turn.now, turn.rules);
    // Money above today's share goes on waiting, so the sale may keep its booth with nothing left
    // in it. Here that is no reason to refuse, as the wares come back in any case.
    TakeMoney(turn, listing);
  } else {
    int64_t each = AfterTax(Kind::selfBuy, listing.money, listing.timeIndex, listing.price);
    ReceiveMoney(player, listing.money, listing.left * each, turn.rules);
    Receive(player, listing.ware, int(std::exchange(listing.waits, 0)), turn.now, turn.rules);
  }
  // Set only now, because both branches above still need to know how much was left.
  listing.left = 0;
  Write(turn, listing);
  return Show(turn);
}

Response_Market_BoothData ListAgain(Turn& turn, const Request_Market_UpdatePut& request) {
  Listing listing = Find(turn, request.boothFileId);
  // Goods or money still lie in the listing, so nothing is paid again. It runs as long as before
  // and at the same price, and what already waits there stays.
  Demand(listing.left > 0 && !listing.IsOpen(turn.now), Refused::kNotNow, "it has not run out");
  Begin(listing, turn.now);
  Write(turn, listing);
  return Show(turn);
}

const Commands kCommands{ShowBooths, BuyBooth, List, Collect, TakeBack, ListAgain};

}  // namespace
}  // namespace server
