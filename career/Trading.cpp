// What he does on the market: he clears his store there, and takes what is offered too cheaply.
#include "career/Do.h"
#include "client/config/WorldPar.h"
#include "client/messages/MarketMessages.h"
#include "server/Bag.h"
#include "server/Traders.h"

namespace career {

using server::Ware;

bool Shopkeeper::CanTrade() const { return rules_.IsOpen(Par::MarketLevel, Me().data.level); }

// Clears the booths first, then fills the free ones. True means that he visited the market, even
// if nothing changed hands.
bool Shopkeeper::Trade() {
  constexpr int kEvery = 600;
  if (!CanTrade() || Now() < nextTrade_ || Leaves("market")) return false;
  // Set before the booths are asked for, so a failed request is not repeated for ten minutes
  // either.
  nextTrade_ = Now() + kEvery;
  auto booths = line_.Ask<Response_Market_BoothData>(Request_Market_BoothData());
  if (!booths) return false;
  Pass(kTap);
  int taken = int(booths->saleList.size());
  for (const BoothItemData& booth : booths->saleList) {
    if (booth.exchangeNum > 0) {
      Request_Market_DealWith collect;
      collect.dealLocation = booth.boothFileId;
      // A booth becomes free only if the collecting succeeds and nothing remains in it. With five
      // booths listed, one sold out and one half sold, taken drops to 4.
      taken -= Do<Response_Market_BoothData>("market", collect, kTap) && !booth.remainNum;
    } else if (!booth.remainTime) {
      Request_Market_OffShelf back;
      back.offShelf = booth.boothFileId;
      taken -= Do<Response_Market_BoothData>("taken back", back, kTap);
    }
  }
  // Before the booths are filled, so that what he has just bought can be set out on the same
  // visit.
  if (habits_.onlyTrades) Bargain();
  while (taken < Me().booths && SetOut()) ++taken;
  return true;
}

// The largest heap, once the store is nearly full: customers pay more, and teach him.
bool Shopkeeper::SetOut() {
  bool isAsked = habits_.onlyTrades || IsAsked(MainTaskType::kOffer);
  // Unless he has a reason to offer, he waits until the store is four fifths full: 80 pieces with
  // a limit of 100.
  if (!isAsked && server::PiecesOf(Me()) < Me().data.bagLimit * 4 / 5) return false;
  // Without such a reason a heap needs at least 5 to be offered; otherwise a single piece will do.
  int most = isAsked ? 0 : 4;
  Request_Market_ListedItems request;
  ListedItems& offer = request.listedItems;
  // Keeps the largest heap seen so far; of equal ones the first stays. The comparison uses the
  // full count although 20 at most are offered. Materials come in with a quarter of their number,
  // so 80 of them weigh as much as 20 pieces.
  auto consider = [&](const Ware& ware, int count) {
    int64_t usual = server::UsualPrice(ware, kMarketGold, rules_);
    if (count <= most || !usual) return;
    most = count;
    offer = {ware.type,  ware.id, std::max(1, ware.quality), std::min(count, 20), 0, kMarketGold,
             int(usual), 1};
  };
  for (const BagEquip& stack : Me().equips)
    if (const EquipQualityConfig* piece = rules_.pieces.Find(stack.equipId))
      consider({kMarketEquipment, piece->equip_id, piece->quality}, server::FreeCount(stack));
  // Of materials only what will not fit any more.
  for (auto& [itemId, count] : Me().items)
    if (isAsked || count > Me().data.pileLimit * 3 / 4) consider({kMarketItem, itemId, 0}, count / 4);
  // If consider accepted nothing there is no request, and the false ends the loop in Trade.
  return offer.itemNum && Do<Response_Market_BoothData>("set out", request, kPurchase, false);
}

// Whatever costs less than others will give for it.
void Shopkeeper::Bargain() {
  Request_Market_OneItemList page;
  page.findAllItem = 1;
  for (int kind = 1; kind <= 23; ++kind) page.subTypesList.push_back(kind);
  auto offers = line_.Ask<Response_Market_OneItemList>(page);
  Pass(kLook);
  if (!offers) return;
  for (const SellOneItem& offer : offers->sellOneItemList) {
    Ware ware{offer.itemType, offer.itemId, offer.itemQuality};
    // Buys at nine tenths of the usual price or less: 90 for what usually costs 100, but not 91.
    // Wares without a usual price drop out as well.
    if (offer.goldPrice < 1 || offer.goldPrice * 10 > server::UsualPrice(ware, kMarketGold, rules_) * 9)
      continue;
    Request_Market_BuyOrSellOne deal;
    deal.itemId = offer.itemId;
    deal.itemQuality = offer.itemQuality;
    deal.costMoney = offer.goldPrice;
    // One piece per request, with the gold looked at again before each.
    for (int i = 0; i < offer.marketNum && Me().data.gold >= offer.goldPrice; ++i)
      Do<Response_Market_BuyOrSellOne>("bargains", deal, kTap, false);
  }
}

}  // namespace career
