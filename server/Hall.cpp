// The trading hall: what others offer and look for. The best price comes first, and a player before residents.
#include "client/config/WorldPar.h"
#include "client/messages/MarketMessages.h"
#include "server/Heroes.h"
#include "server/Shop.h"
#include "server/Traders.h"
#include "server/Turn.h"

namespace server {
namespace {

using Side = kMarketTradingHallType;

// Strictly better: at equal prices the one found first stays. A buyer wants 45 rather than 50, a
// seller 50 rather than 45.
bool IsBetter(Side side, int64_t price, int64_t than) {
  return side == Side::selfBuy ? price < than : price > than;
}

// Who deals for that money: a player's listing, or the residents' stand.
struct Partner {
  const Listing* listing = nullptr;  // as it was last written
  int64_t price = 0;                 // 0: nobody
};

// One ware on one side of the hall, as one player sees it.
struct Deal {
  std::array<Partner, 2> partners;  // for gold and for gems
  Stand stand;
  int count = 0, since = 0;
  bool hasOwn = false;  // there are listings of his own

  // Items are kept with quality 0, but shown with 1. A price of 0 tells that nobody deals for that
  // money.
  SellOneItem Show(const Ware& ware) const {
    SellOneItem shown;
    shown.putAwayTime = since;
    shown.itemType = ware.type;
    shown.itemId = ware.id;
    shown.itemQuality = std::max(1, ware.quality);
    shown.marketNum = count;
    shown.goldPrice = int(partners[kMarketGold].price);
    shown.gemPrice = int(partners[kMarketGems].price);
    return shown;
  }
};

// With `isNeeded` there is always something to buy. However many listings somebody makes, nobody trades at a worse price.
Deal Find(Turn& turn, Side side, const Ware& ware, bool isNeeded) {
  const Player& player = turn.Me();
  auto offer = [side](Partner& best, const Partner& other) {
    if (other.price && (!best.price || IsBetter(side, other.price, best.price))) best = other;
  };
  Deal deal;
  // Who buys is matched with the listings of those who sell, and the other way round.
  auto kind = side == Side::selfBuy ? kMarketItemType::selfSell : kMarketItemType::selfBuy;
  for (const Listing* held : turn.game.market.For(kind, ware)) {
    int left = held->LeftAt(turn.now);
    if (left <= 0) continue;
    // Nobody trades with himself: his own listing adds neither count nor price, but lets Trade
    // answer Own instead of Gone.
    if (held->owner == player.userId) {
      deal.hasOwn = true;
      continue;
    }
    deal.count += left;
    deal.since = std::max(deal.since, held->begun);
    offer(deal.partners[size_t(held->money)], {held, held->price});
  }
  deal.stand = StandOf(side, ware, player, turn.now, turn.rules);
  if (deal.stand.count) {
    deal.count += deal.stand.count;
    deal.since = std::max(deal.since, deal.stand.since);
  } else {
    // When the stand has nothing, residents still help out a buyer whose level opens the ware, if
    // it was asked for by itself or other players offer it. Their price then caps those of the
    // players: with a listing at 900 and a stand at 500 he pays 500. This adds nothing to the
    // count, so a page leaves out wares that nobody offers.
    bool canNeed = side == Side::selfBuy && IsOpen(ware, player.data.level, turn.rules);
    deal.stand = canNeed && (isNeeded || deal.count) ? StandInNeed(ware, turn.rules) : Stand();
  }
  // After the listings, since an equal price does not replace the one found: that is how players
  // come before residents.
  offer(deal.partners[kMarketGold], {nullptr, deal.stand.gold});
  offer(deal.partners[kMarketGems], {nullptr, deal.stand.gems});
  return deal;
}

Side SideAsked(int buyOrSell) {
  Demand(buyOrSell == int(Side::selfBuy) || buyOrSell == int(Side::selfSell), Refused::kNotUnderstood);
  return Side(buyOrSell);
}
// Whatever quality a client sends for an item, it becomes 0, so this is the same ware that
// WaresFor makes.
Ware WareAsked(int type, int id, int quality) { return {type, id, type == kMarketEquipment ? quality : 0}; }

bool Has(const std::vector<int>& list, int value) { return list.empty() || std::ranges::count(list, value); }

// The wares of a page that are open to the player.
std::vector<Ware> WaresFor(const Request_Market_OneItemList& request, int level, const Rules& rules) {
  std::vector<Ware> wares;
  if (request.itemType == kMarketItem) {
    for (const itemConfig* item : rules.items.All())
      if (Has(request.subTypesList, item->type)) wares.push_back({kMarketItem, item->id, 0});
    return wares;
  }
  // Type and level stand in the drawings, quality in the pieces, so the fitting drawings are
  // gathered first and then the pieces that name them.
  int tier = rules.TierAt(level);
  std::set<int> drawings;
  for (const EquipDrawingsConfig* row : rules.drawings.All())
    if (row->level <= tier && Has(request.subTypesList, row->sub_type) && Has(request.levelsList, row->level))
      drawings.insert(row->id);
  for (const EquipQualityConfig* piece : rules.pieces.All())
    if (drawings.count(piece->equip_id) && Has(request.qualityList, piece->quality))
      wares.push_back({kMarketEquipment, piece->equip_id, piece->quality});
  return wares;
}

Response_Market_OneItemList ShowPage(Turn& turn, const Request_Market_OneItemList& request) {
  constexpr size_t kMostKinds = 100;
  for (auto* kinds : {&request.subTypesList, &request.levelsList, &request.qualityList})
    Demand(kinds->size() <= kMostKinds, Refused::kNotUnderstood);
  Side side = SideAsked(request.buyOrSell);
  turn.Me();
  turn.game.market.Refresh();
  Response_Market_OneItemList reply;
  reply.buyOrSell = request.buyOrSell;
  reply.itemType = request.itemType;
  reply.itemSort = request.subTypesList;
  reply.findAllItem = request.findAllItem;
  for (const Ware& ware : WaresFor(request, turn.Me().data.level, turn.rules))
    if (Deal deal = Find(turn, side, ware, false); deal.count)
      reply.sellOneItemList.push_back(deal.Show(ware));
  // Only a longer list is sorted and cut: with 30 wares and a limit of 20 the 20 put up last
  // remain, newest first. A shorter one keeps the order of the tables.
  size_t latest = size_t(turn.rules.market.All().at(0)->hot);
  if (request.findAllItem && reply.sellOneItemList.size() > latest) {
    std::ranges::stable_sort(reply.sellOneItemList, std::greater(), &SellOneItem::putAwayTime);
    reply.sellOneItemList.resize(latest);
  }
  return reply;
}

Response_Market_OneItemRef ShowOne(Turn& turn, const Request_Market_OneItemRef& request) {
  turn.Me();
  turn.game.market.Refresh();
  Ware ware = WareAsked(request.itemType, request.itemId, request.itemQuality);
  Response_Market_OneItemRef reply;
  reply.buyOrSell = request.buyOrSell;
  reply.sellOneItem = Find(turn, SideAsked(request.buyOrSell), ware, true).Show(ware);
  return reply;
}

// ---- Deals of one piece

// Somebody else's booth has one piece less to trade; he finds the rest there.
void Settle(Turn& turn, const Listing& held) {
  // The listing is as it was last written; At brings a copy up to now, and Put stores it. For a
  // seller, what this one trade adds to waits also counts as paid: if waits goes from 300 to 350,
  // paid grows by 50.
  Listing listing = held.At(turn.now);
  int64_t waited = listing.waits;
  listing.Trade(1);
  if (listing.kind == int(kMarketItemType::selfSell)) listing.paid += listing.waits - waited;
  turn.game.market.Put(listing);
}

void HandToHero(Turn& turn, const Ware& ware, const std::string& payload) {
  const EquipQualityConfig* piece = PieceOf(ware, turn.rules);
  auto wanted = PieceForHero::Read(payload);
  if (piece && wanted) WearIfHeCan(turn, wanted->hero, wanted->slot, ToText(piece->id));
}

// The partner is looked up anew, so the price may differ from the one that the client saw. A buyer
// who sent 100 gets OtherPrice when it is 120 now, but at 90 he simply pays 90. The outcomes other
// than Done return before goods or money move.
MarketOutcome Trade(Turn& turn, const Request_Market_BuyOrSellOne& request, Side side, const Ware& ware) {
  const Rules& rules = turn.rules;
  Player& player = turn.Change();
  // The kind of money becomes an index into partners below, so only the two known values may pass.
  Demand(request.moneyType == kMarketGold || request.moneyType == kMarketGems, Refused::kNotUnderstood);
  turn.DemandLevel(Par::MarketLevel);
  constexpr size_t kLongestPayload = 50;
  Demand(request.payload.size() <= kLongestPayload, Refused::kNotUnderstood);
  Demand(request.moneyType == kMarketGold || MayUseGems(player, rules), Refused::kNotNow, "gems");
  Deal deal = Find(turn, side, ware, true);
  const Partner& partner = deal.partners[size_t(request.moneyType)];
  if (!partner.price) return deal.hasOwn ? MarketOutcome::Own : MarketOutcome::Gone;
  // Nobody minds a better one than he has seen.
  if (IsBetter(side, request.costMoney, partner.price)) return MarketOutcome::OtherPrice;
  if (side == Side::selfBuy) {
    turn.reason = EItemLogReason::TransactionManualBuy;
    // Room is checked before he pays, and the piece is received before a hero may put it on.
    Demand(RoomFor(player, ware, rules) > 0, Refused::kNoRoom);
    request.moneyType == kMarketGold ? turn.Pay(partner.price, 0) : turn.Pay(0, partner.price);
    Receive(player, ware, 1, turn.now, rules);
    HandToHero(turn, ware, request.payload);
    if (const EquipQualityConfig* piece = PieceOf(ware, rules)) DisplayBought(turn, piece->id, 1);
  } else {
    turn.reason = EItemLogReason::TransactionManualSell;
    // Only money from other players is limited here. A part of the price is not enough: he is
    // refused before the ware leaves him.
    if (partner.listing)
      Demand(PaidByPlayers(player, request.moneyType, partner.price, turn.now, rules, true) == partner.price,
             Refused::kPaidTomorrow);
    GiveAway(player, ware, 1, rules);
    ReceiveMoney(player, request.moneyType, partner.price, rules);
  }
  // The other side comes last, so a refusal above leaves the listing or the stand as it was.
  partner.listing ? Settle(turn, *partner.listing) : Take(side, ware, deal.stand, player, turn.now);
  return MarketOutcome::Done;
}

Response_Market_BuyOrSellOne DealInOne(Turn& turn, const Request_Market_BuyOrSellOne& request) {
  turn.game.market.Refresh();
  Side side = SideAsked(request.buyOrSell);
  Ware ware = WareAsked(request.itemType, request.itemId, request.itemQuality);
  Response_Market_BuyOrSellOne reply;
  MarketOutcome outcome = Trade(turn, request, side, ware);
  reply.reason = int(outcome);
  reply.yesOrNo = outcome == MarketOutcome::Done;
  reply.comeWhere = request.buyOrSell;
  reply.payload = request.payload;
  // Looked up again after the deal, so the client sees the price that holds now, also when nothing
  // was traded.
  reply.sellOneItem = Find(turn, side, ware, true).Show(ware);
  return reply;
}

const Commands kCommands{ShowPage, ShowOne, DealInOne};

}  // namespace
}  // namespace server
