// What is sold for money: packs of gems, the VIP card and the pass of the first seven days. On a server that belongs to
// its player nobody pays anything, so each pack is sold once a week.
#include "server/Till.h"

#include "client/config/OfferRules.h"
#include "client/messages/JsonText.h"
#include "client/messages/PayMessages.h"
#include "server/Bag.h"
#include "server/Now.h"
#include "server/Tasks.h"
#include "server/Told.h"

namespace server {
namespace {

using Kind = EPayActivityType;

constexpr int kCard = 6, kPass = 7;  // their prices
constexpr int kCardDays = 30, kRenewalDays = 3, kBestCard = 5;
constexpr size_t kOrdersKept = 60;

bool IsForSale(const PackRow& pack, const Player& player, int now) {
  switch (Kind(pack.kind)) {
    case Kind::VipPurchase: {
      VIPInfo card = Dated(player.vip, now);
      return card.state != int(EVIPState::Buy) || card.remainTime <= kRenewalDays * kDaySeconds;
    }
    case Kind::SevenDayPurchase:
      return !player.sevenDays.hasPass;
    default:
      return WeekOf(ValueOf(player.till.sold, pack.id)) != WeekOf(now);
  }
}

// Empty while it cannot be bought.
PayProduct ProductOf(const PackRow& pack, const Turn& turn, const Player& player) {
  const GamePayPricecConfig* price = turn.rules.prices.Find(pack.id);
  if (!price || !IsForSale(pack, player, turn.now)) return {};
  return {pack.id, price->monetary_unit, CentsOf(*price), price->order_info, pack.kind, pack.id};
}

// ---- Offers

Response_Pay_GeneralPurchase ShowPacks(Turn& turn, const Request_Pay_GeneralPurchase&) {
  Response_Pay_GeneralPurchase reply;
  for (const PackRow* pack : turn.rules.packs.All()) {
    if (pack->kind != int(Kind::GeneralPurchase)) continue;
    GeneralPurchase& shown = reply.generalPurchaseList.purchaseList.emplace_back();
    shown.id = pack->id;
    shown.txt = pack->name;
    shown.pic1 = pack->atlas;
    shown.pic2 = pack->picture;
    shown.rewardItem.itemId = pack->item;
    shown.rewardItem.count = pack->num;
    shown.payProduct = ProductOf(*pack, turn, turn.Me());
  }
  return reply;
}

VIPPayInfo CardOffer(Turn& turn) {
  VIPPayInfo offer;
  if (const PackRow* card = turn.rules.packs.Find(kCard)) {
    offer.name = card->name;
    offer.atlasIcon = card->atlas;
    offer.icon1 = card->picture;
    offer.payProduct = ProductOf(*card, turn, turn.Me());
  }
  return offer;
}

Response_Pay_StoreList ShowStore(Turn& turn, const Request_Pay_StoreList&) {
  Response_Pay_StoreList reply;
  reply.vipInfo = Dated(turn.Me().vip, turn.now);
  reply.vipPayInfoMonth = CardOffer(turn);
  return reply;
}

Response_Pay_VIPChange ShowCard(Turn& turn) {
  Response_Pay_VIPChange news;
  news.vipInfo = Dated(turn.Me().vip, turn.now);
  news.vipPayInfoMonth = CardOffer(turn);
  return news;
}

// ---- Orders

// One that was not paid serves again: however often somebody asks, there is one for each price.
Response_Pay_Order TakeOrder(Turn& turn, const Request_Pay_Order& request) {
  Demand(turn.game.House().sells, kTillClosed);
  const PackRow* pack = turn.rules.packs.Find(request.priceId);
  Demand(pack && pack->kind == request.payActivityType, Refused::kNotYours);
  PayProduct product = ProductOf(*pack, turn, turn.Me());
  Demand(product.priceId, Refused::kNotNow, "not for sale now");
  Player& player = turn.Change();
  std::vector<Order>& orders = player.till.orders;
  auto order =
      std::ranges::find_if(orders, [&](const Order& one) { return !one.paid && one.price == pack->id; });
  if (order == orders.end()) {
    if (orders.size() >= kOrdersKept) orders.erase(orders.begin());
    // With the time, as an older copy of the accounts counts some numbers again.
    orders.push_back({.id = Concat(player.mark, "-", turn.now, "-", ++player.till.lastOrder),
                      .price = pack->id,
                      .items = {}});
    order = orders.end() - 1;
  }
  Response_Pay_Order reply;
  reply.gameOrderId = order->id;
  reply.productId = product.productId;
  reply.productName = pack->name;
  reply.amount = product.money;
  return reply;
}

// It may arrive late, when he is at the till again: the order serves him then, and who has paid has what he paid for.
Response_Pay_OrderCancel Cancel(Turn&, const Request_Pay_OrderCancel&) { return {}; }

void Deliver(Turn& turn, Order& order) {
  Player& player = turn.Change();
  order.paid = player.till.sold[order.price] = turn.now;
  const PackRow* pack = turn.rules.packs.Find(order.price);
  if (!pack) return;
  turn.reason = EItemLogReason::Pay;
  if (pack->item) order.items.push_back(Give(player, pack->item, pack->num, turn.rules));
  if (pack->id == kPass) order.items = GivePass(player, turn.rules);
  if (pack->id != kCard) return;
  VIPInfo& card = player.vip;
  bool isRenewal = card.state == int(EVIPState::Buy);
  card.level = std::clamp(card.level + isRenewal, 1, kBestCard);
  card.endTime = (isRenewal ? card.endTime : turn.now) + kCardDays * kDaySeconds;
  card.state = int(EVIPState::Buy);
  card.type = int(EVIPType::Month);
}

// The order that a receipt is for; empty when it is none.
std::string OrderOn(const std::string& purchase) {
  JsonText json;
  std::string receipt;
  if (!json.Parse(purchase) || json.At(0).kind != JsonText::Kind::kObject) return "";
  const JsonText::Value* text = json.Find("OriginalJson");
  if (!text || !json.ReadText(*text, receipt) || !receipt.starts_with(kPretended)) return "";
  return receipt.substr(kPretended.size());
}

// Clients ask until they hear of it, also when nobody has paid yet. What was paid is given once, and confirmed as often
// as they like.
Response_Pay_Balance Confirm(Turn& turn, const Request_Pay_Balance& request) {
  Response_Pay_Balance reply;
  std::string id = OrderOn(request.purchase);
  auto find = [&id](auto& player) { return std::ranges::find(player.till.orders, id, &Order::id); };
  auto known = find(turn.Me());
  if (id.empty() || known == turn.Me().till.orders.end()) return reply;
  if (!known->paid) {
    Demand(turn.game.House().sells, kTillClosed);
    Deliver(turn, *find(turn.Change()));
  }
  const Order& order = *find(turn.Me());
  const GamePayPricecConfig* price = turn.rules.prices.Find(order.price);
  reply.gameOrderId = reply.purchase = order.id;
  reply.productId = price ? price->order_info : "-";
  reply.itemList = order.items;
  if (const PackRow* pack = turn.rules.packs.Find(order.price)) {
    reply.pic1 = pack->atlas;
    reply.pic2 = pack->picture;
    reply.tag = pack->name;
  }
  return reply;
}

const Commands kCommands{ShowPacks, ShowStore, TakeOrder, Cancel, Confirm};
const Told kTold{Told::kByItself, ShowCard, &Player::vip};

}  // namespace

PayProduct PassOffer(Turn& turn) {
  const PackRow* pass = turn.rules.packs.Find(kPass);
  return pass ? ProductOf(*pass, turn, turn.Me()) : PayProduct();
}

VIPInfo Dated(VIPInfo card, int now) {
  if (card.state == int(EVIPState::Buy) && card.endTime <= now) card.state = int(EVIPState::Done);
  card.remainTime = card.state == int(EVIPState::Buy) ? card.endTime - now : 0;
  return card;
}

}  // namespace server
