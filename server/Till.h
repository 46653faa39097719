#pragma once
#include "client/messages/OfferKinds.h"
#include "client/messages/PurchaseRecords.h"
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// The pass of the first seven days as it is offered to who asks; empty when there is nothing to buy.
PayProduct PassOffer(Turn& turn);

// ---- The VIP card

// With the time that is left, and over when that is.
VIPInfo Dated(VIPInfo card, int now);
inline bool HasCard(const Player& player) { return player.vip.state == int(EVIPState::Buy); }
inline bool IsCardOver(const Player& player, int now) { return HasCard(player) && player.vip.endTime <= now; }
inline void EndCard(Player& player, int now) { player.vip = Dated(player.vip, now); }
// What it gives him; null without one.
inline const VipLevelConfigData* RightsOf(const Player& player, const Rules& rules) {
  return HasCard(player) ? rules.vipLevels.Find(player.vip.level) : nullptr;
}

}  // namespace server
