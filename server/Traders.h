#pragma once
#include "server/Market.h"
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

// How residents trade. They follow the clock: see People.h.

// What one piece is worth on the market; 0 when nobody trades it, or not for that money.
int64_t UsualPrice(const Ware& ware, int money, const Rules& rules);
// Whether the market offers such things at that level of a player.
bool IsOpen(const Ware& ware, int level, const Rules& rules);
// The piece of equipment; null for an item.
const EquipQualityConfig* PieceOf(const Ware& ware, const Rules& rules);

// Whether he has sold enough to be trusted with gems there.
bool MayUseGems(const Player& player, const Rules& rules);
// How many more the bag takes.
int64_t RoomFor(const Player& player, const Ware& ware, const Rules& rules);
// Into the bag, whether there is room or not, and out of it; refuses when he has not that many, or has locked them.
void Receive(Player& player, const Ware& ware, int count, int now, const Rules& rules);
void GiveAway(Player& player, const Ware& ware, int count, const Rules& rules);
// As much of what other players have paid him as he gets today: at some time a day has enough of it, and the rest waits. Of
// gold that is more than anybody makes in a day.
// What has to be paid as a whole may be more than a day brings; the next days bring less for it.
int64_t PaidByPlayers(Player& player, int money, int64_t amount, int now, const Rules& rules,
                      bool isWhole = false);
// Whether he gets none of it today any more.
bool IsPaidEnough(const Player& player, int money, int now, const Rules& rules);
void ReceiveMoney(Player& player, int money, int64_t amount, const Rules& rules);

// What the residents offer of a ware just now, or want of it, less what the player has taken or given.
struct Stand {
  int count = 0;
  int64_t gold = 0, gems = 0;  // for one
  int since = 0;               // moment
  int round = 0;               // its number on the clock
};
Stand StandOf(kMarketTradingHallType side, const Ware& ware, const Player& player, int now,
              const Rules& rules);
// There is always somebody who sells what is needed, at a price. He does not count among what is offered.
Stand StandInNeed(const Ware& ware, const Rules& rules);
// The player has bought or sold one piece there.
void Take(kMarketTradingHallType side, const Ware& ware, const Stand& stand, Player& player, int now);

// Since when residents have been saving gems for what the player offers, as those listings leave it.
int GemsSavedSince(const Player& player, const std::vector<Listing>& listings, int now, const Rules& rules);
// How long residents think of each piece of a player's listings; 0: they do not want it.
void SetPauses(std::vector<Listing>& listings, int gemsSavedSince, int now, const Rules& rules);

}  // namespace server
