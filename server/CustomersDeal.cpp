// What happens at the counter: talk, prices, other pieces, and the deal itself.
#include "client/config/CustomerRules.h"
#include "client/config/MakingRules.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Customers.h"
#include "server/Deeds.h"
#include "server/Favours.h"
#include "server/Lesson.h"
#include "server/MoneyBox.h"
#include "server/Shop.h"
#include "server/Turn.h"

namespace server {
namespace {

constexpr int kBlackMarketeer = 503;

// Whoever buys and sells one piece can be talked to.
OneShopper& FindTalkative(Turn& turn, int uid) {
  OneShopper& shopper = FindAtCounter(turn, uid).shown;
  Demand(IsCommon(shopper.shopperType), Refused::kNotNow);
  return shopper;
}

const EquipQualityConfig& TargetOf(const OneShopper& shopper, const Rules& rules) {
  const EquipQualityConfig* piece = rules.pieces.Find(shopper.targetEquipId);
  Demand(piece, Refused::kServerFault, Concat("equipment ", shopper.targetEquipId));
  return *piece;
}

// What is too much or too little does not count. Gives the difference.
int ChangeEnergy(Turn& turn, int by) {
  // Gains go through RaiseEnergy; the lines below handle losses and zero. With 5 energy and by =
  // -8 the player ends at 0 and the result is -5, not -8.
  if (by > 0) return RaiseEnergy(turn.Change(), by);
  UserData& data = turn.Change().data;
  auto before = data.energy;
  data.energy = std::max<decltype(data.energy)>(0, data.energy + by);
  return int(data.energy - before);
}
// Unlike ChangeEnergy alone, this takes the whole amount or refuses: with 5 energy, a cost of 8
// fails before anything is taken.
void PayEnergy(Turn& turn, int energy) {
  Demand(turn.Me().data.energy >= energy, Refused::kNoMoney);
  ChangeEnergy(turn, -energy);
}

// ---- Talk

Response_Shopper_Chat Chat(Turn& turn, const Request_Shopper_Chat& request) {
  enum { kPleased = 1, kAnnoyed };
  OneShopper& shopper = FindTalkative(turn, request.shopperUid);
  Demand(!shopper.hasChat, Refused::kNotNow);
  const EquipQualityConfig& piece = TargetOf(shopper, turn.rules);
  // Both ends of the range can come up, so a chance of 70 pleases on 70 rolls out of 100. The
  // first customer row sets the chance for everyone.
  bool isPleased = Random(1, 100) <= turn.rules.customers.All()[0]->chat;
  shopper.hasChat = isPleased ? kPleased : kAnnoyed;
  if (isPleased) Did(turn.Change(), Deed::kChat);
  turn.reason = EItemLogReason::ShopperChat;
  // A failed talk takes what is there and stops at zero, so it goes through even without enough
  // energy; PayEnergy would refuse it.
  ChangeEnergy(turn, isPleased ? piece.talk_success_energy : -piece.talk_failure_energy);
  Response_Shopper_Chat reply;
  reply.chatSuccess = isPleased;
  return reply;
}

// `isFriendly` is good for the customer and brings energy, the other way costs some. Who leaves after that takes the one
// back and leaves the other: see SendAway.
void Haggle(Turn& turn, int uid, bool isFriendly) {
  OneShopper& shopper = FindTalkative(turn, uid);
  Demand(IsPriceOpen(shopper), Refused::kNotNow);
  const EquipQualityConfig& piece = TargetOf(shopper, turn.rules);
  int64_t price = shopper.price;
  // A friendly price is a low one for a customer who buys and a high one for a customer who sells.
  // From 101, the buyer's becomes 50 or else 202, the seller's 151 or else 50.
  if (shopper.shopperType == int(EShopperType::Buy)) {
    const BagEquip* stack = FindEquip(turn.Change(), ToText(piece.id));
    Demand(stack && stack->count >= shopper.targetCount, Refused::kNotYours);
    price = isFriendly ? price / 2 : price * 2;
  } else {
    price = isFriendly ? price * 3 / 2 : price / 2;
  }
  turn.reason = isFriendly ? EItemLogReason::ShopperDiscount : EItemLogReason::ShopperDouble;
  if (!isFriendly) PayEnergy(turn, piece.double_energy);
  // The friendly side keeps what was really gained, which the energy limit can make less than
  // discount_energy. The other side keeps the full cost, since PayEnergy has taken all of it.
  shopper.energy = isFriendly ? ChangeEnergy(turn, piece.discount_energy) : -piece.double_energy;
  (isFriendly ? shopper.hasDisCount : shopper.hasDouble) = 1;
  // Halving a price of 1 gives 0, which becomes 1 again here; the upper end still fits into an
  // int.
  shopper.price = int(std::clamp<int64_t>(price, 1, 1'000'000'000));
}

Response_Shopper_Discount Discount(Turn& turn, const Request_Shopper_Discount& request) {
  Haggle(turn, request.shopperUid, true);
  return {};
}
Response_Shopper_Double Double(Turn& turn, const Request_Shopper_Double& request) {
  Haggle(turn, request.shopperUid, false);
  return {};
}

// Something else from the shelves.
Response_Shopper_Recommend Recommend(Turn& turn, const Request_Shopper_Recommend& request) {
  OneShopper& shopper = FindTalkative(turn, request.shopperUid);
  const BagEquip* stack = FindEquip(turn.Change(), request.equipUid);
  const EquipQualityConfig* piece = stack ? turn.rules.pieces.Find(stack->equipId) : nullptr;
  Demand(piece && stack->onShelfCount > 0 && !stack->isLock, Refused::kNotYours);
  const EquipDrawingsConfig* drawing = turn.rules.drawings.Find(piece->equip_id);
  Demand(drawing && CanSuggest(shopper, turn.rules.professions.Find(shopper.shopperId), piece->id, *drawing),
         Refused::kNotNow);
  turn.reason = EItemLogReason::ShopperRecommend;
  PayEnergy(turn, piece->recommend_energy);
  Want(shopper, *piece, turn.Me(), turn.rules);
  Did(turn.Change(), Deed::kSuggest);
  return {};
}

Response_Shopper_Refuse Refuse(Turn& turn, const Request_Shopper_Refuse& request) {
  Customer* customer = FindCustomer(turn.Change(), request.shopperUid);
  Demand(customer, Refused::kNotYours);
  // A repeated request for someone already finished gets the same empty answer and does not settle
  // his energy a second time.
  if (customer->shown.shopperState == kShopperFinished) return {};
  turn.reason = EItemLogReason::ShopperRefuse;
  Demand(SendAway(turn.Change(), *customer), Refused::kNoMoney);
  return {};
}

// ---- The deal

// One piece of the stack goes: from its shelf, if it is on one. Another one takes its place.
void HandOver(Turn& turn, const std::string& equipUid, int customerUid) {
  Player& player = turn.Change();
  BagEquip* stack = FindEquip(player, equipUid);
  // The count covers shelves and store together, so a shown piece lowers both numbers: 5 with 2 on
  // shelves becomes 4 with 1.
  --stack->count;
  if (!stack->onShelfCount) return;
  for (OneFurniture& shelf : player.furniture) {
    auto shown = std::ranges::find(shelf.equipList, equipUid, &ShelfEquip::equipUid);
    if (shown == shelf.equipList.end()) continue;
    --stack->onShelfCount;
    // Told while the entry still exists: the erase below makes shown invalid, which is also why
    // its place is copied first.
    TellShelf(turn, shelf, *shown, false, customerUid);
    int place = shown->fieldId;
    shelf.equipList.erase(shown);
    // The new piece is read from the back of the list, so FillFromStore has to append it there.
    // The return below keeps this to one piece even when several shelves show the same stack.
    if (FillFromStore(player, shelf, place, equipUid, turn.rules))
      TellShelf(turn, shelf, shelf.equipList.back(), true, kFromTheStore);
    return;
  }
}

// The stacks that a customer takes his pieces from, the plainest first. Warriors take better ones too.
std::vector<std::string> StacksFor(const OneShopper& shopper, const EquipQualityConfig& wanted,
                                   const Rules& rules) {
  if (shopper.shopperType != int(EShopperType::Warrior)) return {ToText(wanted.id)};
  std::vector<std::string> uids;
  for (int quality : QualitiesFor(wanted.quality))
    if (auto* piece = rules.PieceOf(wanted.equip_id, quality)) uids.push_back(ToText(piece->id));
  return uids;
}

void Sell(Turn& turn, const OneShopper& shopper, Response_Shopper_Checkout& reply) {
  const EquipQualityConfig& wanted = TargetOf(shopper, turn.rules);
  int missing = shopper.targetCount;
  int64_t experience = 0;
  // Works through the stacks in order, one piece a round, and looks the stack up anew each time.
  // Three wanted from stacks of 2 and 4 takes two of the first and one of the second.
  for (const std::string& uid : StacksFor(shopper, wanted, turn.rules))
    for (BagEquip* stack; missing && (stack = FindEquip(turn.Change(), uid)) && stack->count > 0; --missing) {
      // Experience follows the piece that really goes, so a warrior who takes a better one brings
      // that one's. The deed counts under the wanted equip_id, which all his stacks share.
      experience += turn.rules.pieces.Find(stack->equipId)->exp;
      Did(turn.Change(), Deed::kSell, wanted.equip_id);
      HandOver(turn, uid, shopper.shopperUid);
    }
  // By now pieces may have left the stacks, so the refusal counts on a refused turn keeping none
  // of its changes.
  Demand(!missing, Refused::kNotYours);
  Player& player = turn.Change();
  GiveExperience(player, experience, turn.rules);
  // The price is for the whole deal and is not multiplied by targetCount, neither here nor in Buy.
  Did(player, Deed::kEarn, 0, shopper.price);
  Reached(player, Deed::kBestDeal, shopper.price);
  if (shopper.shopperId == kBlackMarketeer)
    TellUnion(turn, player, ESystemMsgType::UnionHighPriceSold, {ToText(wanted.id), ToText(shopper.price)});
  LayIn(player, shopper.price, turn.now, turn.rules);
  if (shopper.hasDisCount) Did(player, Deed::kDiscount);
  if (shopper.hasDouble) Did(player, Deed::kSurcharge);
  reply.shopperEquipId = wanted.id;
  reply.rewardList.push_back(Give(player, StaticConstants::glodID, shopper.price, turn.rules));
  if (shopper.rewardItemId)
    reply.rewardList.push_back(Give(player, shopper.rewardItemId, shopper.rewardItemCount, turn.rules));
}

void Buy(Turn& turn, const OneShopper& shopper, Response_Shopper_Checkout& reply) {
  turn.Pay(shopper.price, 0);
  Player& player = turn.Change();
  Did(player, Deed::kBuy);
  if (shopper.targetEquipId) {
    // Counts the pieces as they will be after the deal: with a limit of 50 and 48 held, 2 still
    // fit and 3 are refused.
    Demand(PiecesOf(player) + shopper.targetCount <= player.data.bagLimit, Refused::kNoRoom);
  } else {
    const itemConfig* item = turn.rules.items.Find(shopper.targetItemId);
    int held = player.items[shopper.targetItemId];
    // A cap of 0 means no cap; otherwise the whole delivery has to fit, and none of it is cut off.
    Demand(item && (!item->amount_cap || held + shopper.targetCount <= item->amount_cap), Refused::kNoRoom);
  }
  int bought = shopper.targetEquipId ? shopper.targetEquipId : shopper.targetItemId;
  reply.rewardList.push_back(Give(player, bought, shopper.targetCount, turn.rules));
  if (shopper.targetEquipId) DisplayBought(turn, bought, shopper.targetCount);
}

// What the counter gives for a deal, for each piece of large ones.
int EnergyOf(const OneShopper& shopper, const Player& player, int now, const Rules& rules) {
  // Stays 0 when no counter with a known level stands in the shop; with several, the last such one
  // in the list decides.
  int energy = 0;
  for (const OneFurniture& piece : player.furniture) {
    const FurnitureConfig* kind = rules.furniture.Find(piece.furnitureId);
    if (!kind || kind->type_1 != kCounter) continue;
    auto* level =
        rules.counters.First([&](const CounterUpgradeConfig& row) { return row.level == piece.level; });
    if (level) energy = level->energy;
  }
  return EnergyOfDeal(shopper, energy, BlessingFor(player, now, GlobalBuffType::sell_energyUp, rules));
}

Response_Shopper_Checkout CheckOut(Turn& turn, const Request_Shopper_Checkout& request) {
  Customer& customer = FindAtCounter(turn, request.shopperUid);
  // A reference into the customer, not a copy: the deal and the energy for it both read it, so
  // Finish has to come after them.
  const OneShopper& shopper = customer.shown;
  turn.reason = EItemLogReason::ShopperCheckout;
  Response_Shopper_Checkout reply;
  reply.shopperUid = shopper.shopperUid;
  (IsTaking(shopper.shopperType) ? Sell : Buy)(turn, shopper, reply);
  ChangeEnergy(turn, EnergyOf(shopper, turn.Me(), turn.now, turn.rules));
  Did(turn.Change(), Deed::kServe);
  if (IsLearning(turn.Me())) turn.Change().lastCustomerTime = 0;  // the next one is there at once
  Finish(customer);
  return reply;
}

const Commands kCommands{Chat, Discount, Double, Recommend, Refuse, CheckOut};

}  // namespace
}  // namespace server
