// Customers come, look around, join the queue and leave again.
#include "server/Customers.h"

#include "engine/reflect/Alike.h"
#include "server/Bag.h"
#include "server/Lesson.h"
#include "server/Shop.h"
#include "server/Turn.h"

namespace server {
namespace {

const CustomerRules& RulesOf(const Turn& turn) { return *turn.rules.customers.All()[0]; }

OneShopper Dated(OneShopper shopper, int now) {
  if (shopper.leaveTime) shopper.leaveTime = std::max(1, shopper.leaveTime - now);
  return shopper;
}

Response_Shopper_Change NewsOf(const Customer& customer, int now) {
  Response_Shopper_Change change;
  change.shopper = Dated(customer.shown, now);
  change.flag = customer.flag;
  return change;
}

bool IsServed(const Customer& customer) { return customer.shown.shopperState == kShopperFinished; }

bool HasRoom(const Player& player, const CustomerRules& rules) {
  auto there = std::ranges::count_if(player.customers, std::not_fn(IsServed));
  return there < rules.room + player.shop.shopLevel;
}

int PauseIn(const Player& player, const CustomerRules& rules) {
  return std::max(rules.least_pause, rules.pause - int(player.data.prosperity / rules.prosperity));
}

// He has come for something that is not there, and nobody will have made it for him soon.
bool WaitsInVain(const Customer& customer, const Player& player, int now, const Rules& rules) {
  constexpr int kPatience = 180, kSoon = 600;
  const OneShopper& shown = customer.shown;
  if (!IsBuyer(customer) || shown.shopperState != kShopperAtCounter || now - customer.cameTime <= kPatience ||
      IsInStock(shown, player))
    return false;
  const EquipQualityConfig* wish = rules.pieces.Find(shown.targetEquipId);
  return !wish || std::ranges::none_of(player.slots, [&](const MakingSlot& slot) {
    return slot.equipDrawingId == wish->equip_id && std::abs(slot.endTime - now) <= kSoon;
  });
}

// What he will rather have: a better one than he waits for, or something else when only luck could bring that. Null when he
// wants what he wants.
const EquipQualityConfig* OtherWish(const Customer& customer, const Player& player, const Rules& rules) {
  const OneShopper& shown = customer.shown;
  if (!IsBuyer(customer) || shown.shopperState != kShopperAtCounter || IsInStock(shown, player))
    return nullptr;
  if (auto* better = BetterFor(customer, player, rules)) return better;
  return CanHope(shown, player, rules) ? nullptr : ChooseFor(shown, shown.targetEquipId, player, rules);
}

// What was agreed with him about the price no longer holds: energy that it cost or brought goes back. False when the player
// has spent it.
bool ForgetPrice(Player& player, OneShopper& shown) {
  int& brought = shown.energy;
  if (brought > player.data.energy) return false;
  brought > 0 ? void(player.data.energy -= brought) : void(RaiseEnergy(player, -brought));
  brought = shown.hasDisCount = shown.hasDouble = 0;
  return true;
}

// ---- Requests

// The shop has been entered. Those who would have come meanwhile come in now.
Response_Shopper_Data ListCustomers(Turn& turn, const Request_Shopper_Data&) {
  const CustomerRules& rules = RulesOf(turn);
  Player& player = turn.Change();
  turn.listsCustomers = true;
  LookAgain(player, turn.now, turn.rules);
  std::erase_if(player.customers, IsServed);
  // Those of his last visit who have never come as far as the counter have not waited for him.
  constexpr int kPatience = 300;
  int away = turn.now - player.lastCustomerTime;
  if (away > kPatience)
    std::erase_if(player.customers,
                  [](const Customer& customer) { return customer.shown.shopperState != kShopperAtCounter; });
  // The first one of all is there before the player is.
  bool isFirst = !player.lastCustomerUid;
  int come = IsLearning(player) ? 0 : isFirst ? 1 : away / PauseIn(player, rules);
  while (come-- > 0 && int(player.customers.size()) < rules.waiting && HasRoom(player, rules)) {
    Customer* customer = BringCustomer(player, EShopperType::Buy, turn.now, turn.rules);
    if (!customer) break;
    if (isFirst) customer->shown.shopperState = kShopperAtCounter;
  }
  Response_Shopper_Data reply;
  for (const Customer& customer : player.customers)
    reply.shopperList.push_back(Dated(customer.shown, turn.now));
  return reply;
}

// The client names those whom it knows and who have not been served. The others have walked out.
Response_Shopper_Coming LetCome(Turn& turn, const Request_Shopper_Coming& request) {
  const CustomerRules& rules = RulesOf(turn);
  constexpr size_t kMostThere = 100;
  std::set<int> there;
  for (std::string_view uid : Split(request.shopperUidList, '|'))
    there.insert(ToNumber<int>(uid).value_or(0));
  Demand(there.size() <= kMostThere, Refused::kNotUnderstood);
  const Player& now = turn.Me();
  auto hasLeft = [&](const Customer& customer) {
    return IsServed(customer) ||
           (!there.count(customer.shown.shopperUid) && turn.now - customer.cameTime > rules.new_seconds);
  };
  // News that got lost on their way.
  for (int uid : there) {
    const Customer* known = FindCustomer(now, uid);
    if (known && !IsServed(*known)) continue;
    Customer gone;
    gone.shown.shopperUid = uid;
    if (known) gone = *known;
    gone.shown.shopperState = kShopperFinished;
    if (uid > 0) turn.Push(NewsOf(gone, turn.now));
  }
  auto isUnhappy = [&](const Customer& customer) {
    return WaitsInVain(customer, now, turn.now, turn.rules) || OtherWish(customer, now, turn.rules);
  };
  bool isTime = turn.now - now.lastCustomerTime >= PauseIn(now, rules);
  if (!isTime && std::ranges::none_of(now.customers, hasLeft) &&
      std::ranges::none_of(now.customers, isUnhappy))
    return {};
  Player& player = turn.Change();
  for (Customer& customer : player.customers)
    if (hasLeft(customer)) SendAway(player, customer);
  std::erase_if(player.customers, IsServed);
  if (IsLearning(player)) {
    BringPupil(player, turn.now, turn.rules);
    return {};
  }
  LookAgain(player, turn.now, turn.rules);
  if (!isTime || !HasRoom(player, rules)) return {};
  BringCustomer(player, turn.now, turn.rules);
  return {};
}

// He has looked around and asks for the counter.
Response_Shopper_Queue JoinQueue(Turn& turn, const Request_Shopper_Queue& request) {
  constexpr size_t kLongestUid = 20;
  Demand(request.equipUid.size() <= kLongestUid, Refused::kNotUnderstood);
  Player& player = turn.Change();
  Customer* customer = FindCustomer(player, request.shopperUid);
  Demand(customer, Refused::kNotYours);
  OneShopper& shown = customer->shown;
  Demand(shown.shopperType == int(EShopperType::Buy) && shown.shopperState != kShopperFinished,
         Refused::kNotNow);
  if (shown.shopperState != kShopperAtCounter) {
    const EquipQualityConfig* wish = ChooseFor(shown, request.equipId, player, turn.rules);
    customer->flag = CountAtCounter(player) >= RulesOf(turn).places;
    if (wish) Want(shown, *wish, player, turn.rules);
    shown.shopperState = wish && !customer->flag ? kShopperAtCounter : kShopperFinished;
  }
  Response_Shopper_Queue reply;
  reply.shopperUid = request.shopperUid;
  reply.equipUid = request.equipUid;
  reply.equipId = shown.targetEquipId;
  return reply;
}

// He likes something in the shop, and says so.
Response_Shopper_Energy Admire(Turn& turn, const Request_Shopper_Energy& request) {
  Player& player = turn.Change();
  const OneFurniture* piece = FindIn(player.furniture, request.furnitureUid, &OneFurniture::furnitureUid);
  bool isThere = request.petUid ? std::ranges::count(player.pets, request.petUid, &OnePetInfo::petUid) > 0
                                : piece && piece->state != kStored;
  Customer* customer = FindCustomer(player, request.shopperUid);
  Demand(customer && isThere, Refused::kNotYours);
  Response_Shopper_Energy reply;
  reply.shopperUid = request.shopperUid;
  if (customer->shown.energyTimes < 1) return reply;
  --customer->shown.energyTimes;
  turn.reason = EItemLogReason::ShopperEnergy;
  reply.energy = RulesOf(turn).admired;
  RaiseEnergy(player, reply.energy);
  return reply;
}

const Commands kCommands{ListCustomers, LetCome, JoinQueue, Admire};

}  // namespace

Customer& FindAtCounter(Turn& turn, int uid) {
  Customer* customer = FindCustomer(turn.Change(), uid);
  Demand(customer, Refused::kNotYours, "no such customer");
  Demand(customer->shown.shopperState == kShopperAtCounter, Refused::kNotNow, "he is not at the counter");
  return *customer;
}

void LookAgain(Player& player, int now, const Rules& rules) {
  if (IsLearning(player)) return;  // they want what the lesson is about
  for (Customer& customer : player.customers) {
    const EquipQualityConfig* other = OtherWish(customer, player, rules);
    if (other && ForgetPrice(player, customer.shown))
      Want(customer.shown, *other, player, rules);
    else if (WaitsInVain(customer, player, now, rules))
      SendAway(player, customer);
  }
}

int CountAtCounter(const Player& player) {
  return int(std::ranges::count_if(player.customers, [](const Customer& customer) {
    return customer.shown.shopperState == kShopperAtCounter;
  }));
}

void Finish(Customer& customer) { customer.shown.shopperState = kShopperFinished; }

bool SendAway(Player& player, Customer& customer) {
  if (IsServed(customer)) return true;
  if (!ForgetPrice(player, customer.shown)) return false;
  Finish(customer);
  return true;
}

void TellCustomers(Turn& turn, const Player& before, const Player& after) {
  for (const Customer& customer : after.customers) {
    const Customer* known = FindCustomer(before, customer.shown.shopperUid);
    bool isSame = known && AreAlike(*known, customer);
    turn.Tell(customer.shown.shopperUid, !isSame, turn.listsCustomers,
              [&] { return NewsOf(customer, turn.now); });
  }
}

}  // namespace server
