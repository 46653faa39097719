#pragma once
#include "server/Player.h"
#include "server/Rules.h"

namespace server {

class Turn;

// What players own in numbers. Counts and money never go below zero nor over their limits.

// Whatever the item stands for: money, something for the bag, a worker, a drawing, furniture ... ; an id without a row
// is that of a piece of equipment. What is more than there is room for is lost; a worker, a drawing or a
// pet's house that the player has already becomes fragments. For the client to show.
OneRewardItem Give(Player& player, int itemId, int64_t count, const Rules& rules);
// The same for what he does not have yet.
OneRewardItem RewardOf(int itemId, int64_t count, const Rules& rules);
// What people in the shop bring fills the bar and no more; prizes may exceed it. Gives what was added.
int RaiseEnergy(Player& player, int by);
// As many levels as the experience reaches. A new one fills his energy.
void GiveExperience(Player& player, int64_t count, const Rules& rules);
void GiveEquip(Player& player, int equipId, int count, int now, const Rules& rules);
// Refuses when there are not that many.
void TakeItems(Player& player, int itemId, int count);

// Null when the player does not have it.
inline auto* FindEquip(auto& player, const std::string& uid) {
  return FindIn(player.equips, uid, &BagEquip::equipUid);
}
// All pieces together, those on shelves too.
int PiecesOf(const Player& player);
inline int FreeCount(const BagEquip& equip) { return equip.count - equip.onShelfCount; }

// Tells the client of every stack that is another now.
void TellBag(Turn& turn, const Player& before, const Player& after);

}  // namespace server
