#pragma once
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// ---- Who there is

// Null when he is gone.
inline auto* FindCustomer(auto& player, int uid) {
  return FindIn(player.customers, uid, [](const Customer& one) { return one.shown.shopperUid; });
}
inline bool IsBuyer(const Customer& customer) {
  return customer.shown.shopperType == int(EShopperType::Buy) &&
         customer.shown.shopperState != kShopperFinished;
}
// He has to be somebody who can be dealt with now.
Customer& FindAtCounter(Turn& turn, int uid);
int CountAtCounter(const Player& player);
// He has got what he wanted, or he has not.
void Finish(Customer& customer);
// He goes without a deal, and energy that came or went with the price goes back. False when the player has spent it: then
// he stays.
bool SendAway(Player& player, Customer& customer);
// What there is has changed: who waits for what is missing may take something else now, or give up.
void LookAgain(Player& player, int now, const Rules& rules);
// Tells the client of everybody who is another now.
void TellCustomers(Turn& turn, const Player& before, const Player& after);

// ---- Who comes, and what for

// Gives somebody of that kind, on his way in; null when there is nothing that he could come for.
Customer* BringCustomer(Player& player, EShopperType type, int now, const Rules& rules);
// Anybody.
Customer* BringCustomer(Player& player, int now, const Rules& rules);
// A beginner who goes straight to the counter, for this piece.
void BringCustomerFor(Player& player, const EquipQualityConfig& piece, int now, const Rules& rules);
// What one piece sells for in this shop.
int SellPriceOf(const Player& player, const EquipQualityConfig& piece, const Rules& rules);
// From now on he wants this.
void Want(OneShopper& buyer, const EquipQualityConfig& piece, const Player& player, const Rules& rules);
// Whether he can have what he wants now, and whether it can be made for him on purpose.
bool IsInStock(const OneShopper& buyer, const Player& player);
bool CanHope(const OneShopper& buyer, const Player& player, const Rules& rules);
// The plainest of the better pieces of the kind that he waits for, if nobody else wants it; null when there is none. He takes
// it gladly, at its usual price.
const EquipQualityConfig* BetterFor(const Customer& customer, const Player& player, const Rules& rules);
// What he could want of what is there and, if nobody waits for such a thing, of what can be made; null when there is nothing.
const EquipQualityConfig* ChooseFor(const OneShopper& buyer, int wanted, const Player& player,
                                    const Rules& rules);

}  // namespace server
