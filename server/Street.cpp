// Passers-by drop things before the shop; whoever picks them up may keep them.
#include "server/Street.h"

#include "client/config/WorldPar.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Deeds.h"
#include "server/Told.h"

namespace server {
namespace {

constexpr size_t kMostDrops = 6;
constexpr int kLeastSeconds = 40, kMostSeconds = 120;
constexpr int kGold = StaticConstants::glodID;

int SecondsLeft(const Turn& turn, const Player& player) {
  // A time that has passed still gives 1: with the next drop at 105 it is 5 at 100 and 1 at 200.
  return std::clamp(player.nextRubbishTime - turn.now, 1, kMostSeconds);
}

OneRewardItem ChooseDrop(const Player& player, const Rules& rules) {
  constexpr int kMaterials[] = {30001, 30002, 30003, 30004};
  // Some adventurer has lost his notes; others learn from them.
  constexpr int kTrainingNotes = 100001;
  // What he has had no bin for yet he would see nowhere.
  int material = kMaterials[Random(0, 3)];
  bool hasBin = FindIn(player.materials, material, &OneProduction::itemId);
  // One in 15 is notes. Of the rest, two in three are the material if he has a bin for it, and
  // gold otherwise; without the bin all the rest is gold.
  int itemId = !Random(0, 14) ? kTrainingNotes : hasBin && Random(0, 2) ? material : kGold;
  const itemConfig* item = rules.items.Find(itemId);
  OneRewardItem drop;
  // The empty drop has no itemId, by which DropNext knows not to keep it.
  if (!item) return drop;
  drop.itemId = itemId;
  drop.itemType = item->type;
  drop.quality = item->property;
  // Gold grows with the level: 50 to 150 at level 10. Level 0 counts as 1, so gold is never
  // nothing.
  drop.count = itemId == kGold            ? Random(5, 15) * std::max(1, player.data.level)
               : itemId == kTrainingNotes ? 1
                                          : Random(1, 3);
  return drop;
}

Response_Rubbish_Refresh DropNext(Turn& turn, const Request_Rubbish_Refresh&) {
  Player& player = turn.Change();
  Response_Rubbish_Refresh reply;
  // A request that comes one second early still counts as in time.
  bool isTime =
      player.nextRubbishTime <= turn.now + 1 && turn.rules.IsOpen(Par::StreetFindsLevel, player.data.level);
  if (isTime && player.rubbish.size() < kMostDrops) {
    reply.oneRubbish = {++player.lastRubbishId, ChooseDrop(player, turn.rules)};
    if (reply.oneRubbish.item.itemId) player.rubbish.push_back(reply.oneRubbish);
  }
  // A new time is set even when the street is full or the level too low, or the old one would stay
  // in the past. A request before its time leaves it unchanged.
  if (isTime || player.nextRubbishTime <= turn.now)
    player.nextRubbishTime = turn.now + Random(kLeastSeconds, kMostSeconds);
  reply.nextRefreshTime = SecondsLeft(turn, player);
  return reply;
}

// A drop without an item is one that is gone.
Response_Rubbish_Claimed PickUp(Turn& turn, const Request_Rubbish_Claimed& request) {
  Player& player = turn.Change();
  auto drop = std::ranges::find(player.rubbish, request.rubbishId, &OneRubbish::rubbishId);
  Demand(drop != player.rubbish.end(), Refused::kNotYours);
  Give(player, drop->item.itemId, drop->item.count, turn.rules);
  turn.reason = EItemLogReason::RubbishClaimed;
  Did(player, Deed::kPickUp);
  // Comes after Give, which still reads the item through this iterator.
  player.rubbish.erase(drop);
  Response_Rubbish_Claimed reply;
  reply.oneRubbish.rubbishId = request.rubbishId;
  reply.nextRefreshTime = SecondsLeft(turn, player);
  return reply;
}

const Commands kCommands{DropNext, PickUp};
const Told kTold{ShowRubbish, &Player::rubbish};

}  // namespace

Response_Rubbish_List ShowRubbish(Turn& turn) {
  Response_Rubbish_List list;
  list.rubbishList.rubbishList = turn.Me().rubbish;
  list.nextRefreshTime = SecondsLeft(turn, turn.Me());
  return list;
}

}  // namespace server
