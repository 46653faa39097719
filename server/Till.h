#pragma once
#include "client/messages/OfferKinds.h"
#include "server/Player.h"

namespace server {

// ---- What is sold for money

// Whether he has ever paid for that row of "price_list".
inline bool HasPaid(const Player& player, int price) { return player.till.sold.contains(price); }
inline bool HasSevenDayPass(const Player& player) {
  constexpr int kPrice = 7;
  return HasPaid(player, kPrice);
}

// ---- The VIP card

// With the time that is left, and over when that is.
VIPInfo Dated(VIPInfo card, int now);
inline bool IsCardOver(const Player& player, int now) {
  return player.vip.state == int(EVIPState::Buy) && player.vip.endTime <= now;
}
inline void EndCard(Player& player, int now) { player.vip = Dated(player.vip, now); }

}  // namespace server
