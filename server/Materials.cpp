// Materials grow while their bins stand in the shop, whether the player looks or not.
#include "server/Materials.h"

#include "server/Bag.h"
#include "server/Deeds.h"
#include "server/Shop.h"
#include "server/Town.h"
#include "server/Turn.h"
#include "server/UnionGifts.h"

namespace server {
namespace {

// All bins of one material together.
struct Bins {
  int hold = 0;
  // 0 means that nothing grows.
  double seconds = 0;  // until one more piece is there
  int rank = 0;        // 1 common to 3 precious
};

// Adds up the room of the bins that stand in the shop, then applies the union's gifts to the sums.
// Room grows with each bin, but speed does not: it comes from the building and is set anew, not
// added.
std::map<int, Bins> BinsOf(const Player& player, const Rules& rules) {
  constexpr double kHour = 3600;
  std::map<int, Bins> all;
  for (const OneFurniture& piece : player.furniture) {
    // Null stands for a piece that is stored away or is no bin.
    const ResourceBinUpgradeConfig* level = piece.state == kStored ? nullptr : BinLevel(piece, rules);
    if (!level) continue;
    Bins& bins = all[level->item_id];
    bins.hold += level->store;
    float anHour = EffectOf(player, level->build_id, rules);
    // 120 an hour make 30 seconds a piece. It never gets below one second, and without any effect
    // it stays 0.
    if (anHour > 0) bins.seconds = std::max(1.0, kHour / anHour);
    const BuildingConfig* source = rules.buildings.Find(level->build_id);
    bins.rank = source ? source->cost_grade : 0;
  }
  // What his union knows of common, fine and precious ones.
  using Science = EUnionScienceType;
  constexpr std::pair<Science, Science> kOfRank[] = {{Science::ResItem1Limit, Science::ResItem1Rate},
                                                     {Science::ResItem2Limit, Science::ResItem2Rate},
                                                     {Science::ResItem3Limit, Science::ResItem3Rate}};
  for (auto& [itemId, bins] : all) {
    // The rank is used as an index below, so one outside 1 to 3 gets no gift; an unknown building
    // has left it at 0.
    if (player.membership.unionId.empty() || bins.rank < 1 || bins.rank > int(std::size(kOfRank))) continue;
    auto [room, speed] = kOfRank[bins.rank - 1];
    // Whole numbers round down: 15 percent of 50 are 7, which makes 57.
    bins.hold += bins.hold * GiftOf(player, room, rules) / 100;
    // Both gifts are added before they are applied: 20 and 5 make 25, and 30 seconds become 30 *
    // 100 / 125 = 24.
    int faster = GiftOf(player, speed, rules) + GiftOf(player, Science::ResSkill, rules);
    if (bins.seconds) bins.seconds = std::max(1.0, bins.seconds * 100 / (100 + faster));
  }
  return all;
}

// The union sells so many again.
void Restock(OneProduction& material, int now, const Rules& rules) {
  const UnionResourceConfig* offer = rules.unionOffers.Find(material.itemId);
  // In the player's own record lastBuyTime is the moment when the union has stock again. A new
  // material has 0 in both fields and so gets its first stock here.
  if (offer && material.dailyBuyLimit < 1 && material.lastBuyTime <= now)
    material.dailyBuyLimit = offer->buy_times;
}

// Gives a copy made for showing, in which lastBuyTime is a remaining time. It must not be written
// back whole into the player's materials.
OneProduction ShowMaterial(const Player& player, int itemId, int now, const Rules& rules) {
  std::vector<OneProduction> all = MaterialsOf(player, now, rules);
  const OneProduction* found = FindIn(all, itemId, &OneProduction::itemId);
  Demand(found, Refused::kNotYours, "no bin for it");
  return *found;
}

}  // namespace

// Catches up in one step: it adds the pieces that fit into the time since the clock was last set,
// and moves the clock on by the time they took.
void GrowMaterials(Player& player, int now, const Rules& rules) {
  std::map<int, Bins> all = BinsOf(player, rules);
  for (auto& [itemId, bins] : all) {
    // The entry stays when the bins are gone, so putting them away and back does not bring the
    // half filling again.
    if (FindIn(player.materials, itemId, &OneProduction::itemId)) continue;
    player.materials.push_back({.itemId = itemId});
    // The first bin of a kind comes half full, so that it can be used at once.
    player.items[itemId] = std::max(player.items[itemId], bins.hold / 2);
  }
  for (OneProduction& material : player.materials) {
    // A material without bins gets an empty entry here, with no room and no speed, which stops its
    // clock below.
    const Bins& bins = all[material.itemId];
    int& count = player.items[material.itemId];
    int& since = material.lastCollectTime;
    if (since && bins.seconds && count < bins.hold) {
      // After 100 seconds at 30 a piece, 3 have grown; the other 10 seconds stay on the clock. A
      // time before `since` grows nothing.
      int grown = int(std::max(0, now - since) / bins.seconds);
      // Counts just the pieces that find room, and so has to come before `count` is raised.
      Did(player, Deed::kGrow, material.itemId, std::min(grown, bins.hold - count));
      // The sum is made in 64 bits so that it cannot overflow before it is cut to the room.
      count = int(std::min<int64_t>(bins.hold, int64_t(count) + grown));
      // The clock knows whole seconds only: some pieces take one more than others, so that it comes out even.
      constexpr double kGoldenRatio = 0.618034;
      double part = since * kGoldenRatio;
      // One piece of 2.5 seconds moves the clock by 2 or by 3, depending on whether the fraction
      // taken from `since` is below a half. With whole seconds a piece, the fraction changes
      // nothing.
      since += int(grown * bins.seconds + part - std::floor(part));
    }
    // The clock stands while there is no room.
    if (!bins.seconds || count >= bins.hold)
      since = 0;
    else if (!since)
      since = now;
  }
}

std::vector<OneProduction> MaterialsOf(const Player& player, int now, const Rules& rules) {
  std::vector<OneProduction> materials = player.materials;
  std::map<int, Bins> all = BinsOf(player, rules);
  for (OneProduction& material : materials) {
    Restock(material, now, rules);
    const Bins& bins = all[material.itemId];
    // GrowMaterials has to have run: it makes an entry in the bag for each material, and `at`
    // throws where there is none.
    material.count = player.items.at(material.itemId);
    material.countLimit = bins.hold;
    // Rounded up, so 2.5 seconds are shown as 3.
    material.collectSpeedTime = int(std::ceil(bins.seconds));
    material.nextCollectTime =
        material.lastCollectTime ? material.lastCollectTime + material.collectSpeedTime : 0;
    // The moment becomes the seconds that are left. Restock compares the moment itself and has to
    // come before.
    material.lastBuyTime = std::max(0, material.lastBuyTime - now);
  }
  return materials;
}

void TellMaterials(Turn& turn, const Player& before, const Player& after) {
  std::vector<OneProduction> old = MaterialsOf(before, turn.now, turn.rules);
  auto way = [](const OneProduction& material) {
    // The count is not among these. Both sides are worked out for the same `now`, so the time left
    // differs only if the purchase time itself does.
    return std::tuple(material.lastCollectTime, material.collectSpeedTime, material.countLimit,
                      material.lastBuyTime, material.dailyBuyLimit);
  };
  for (const OneProduction& material : MaterialsOf(after, turn.now, turn.rules)) {
    const OneProduction* known = FindIn(old, material.itemId, &OneProduction::itemId);
    turn.Tell(material.itemId, !known || way(*known) != way(material), [&] {
      Response_Resource_ProductionChange change;
      change.production = material;
      return change;
    });
  }
}

namespace {

Response_Resource_ProductionList ListMaterials(Turn& turn, const Request_Resource_ProductionList&) {
  Response_Resource_ProductionList reply;
  reply.productionList = MaterialsOf(turn.MeByNow(), turn.now, turn.rules);
  // Materials whose bins are gone are still kept for the player, but have no room and are not
  // listed.
  std::erase_if(reply.productionList, [](const OneProduction& material) { return !material.countLimit; });
  return reply;
}

Response_Resource_ProductionRefresh Refresh(Turn& turn, const Request_Resource_ProductionRefresh& request) {
  Response_Resource_ProductionRefresh reply;
  reply.production = ShowMaterial(turn.MeByNow(), request.itemId, turn.now, turn.rules);
  reply.resource = {request.itemId, reply.production.count, 0};
  return reply;
}

// Up to the brim.
Response_Resource_BuyProduction Fill(Turn& turn, const Request_Resource_BuyProduction& request) {
  Player& player = turn.Change();
  OneProduction material = ShowMaterial(player, request.itemId, turn.now, turn.rules);
  int missing = material.countLimit - material.count;
  // Purchases from the union can overfill the bins: 53 in room for 50 give -3, which is refused
  // like 0.
  Demand(missing > 0, Refused::kNoRoom);
  turn.reason = EItemLogReason::ProductionResourceBuy;
  turn.Pay(0, turn.rules.Gems().ForMaterials(missing));
  player.items[request.itemId] = material.countLimit;
  Response_Resource_BuyProduction reply;
  reply.resource = {request.itemId, material.countLimit, 0};
  return reply;
}

// A part of what the bins hold, a few times a day. There may be more than they hold then.
Response_Resource_BuyProductionDaily BuyFromUnion(Turn& turn,
                                                  const Request_Resource_BuyProductionDaily& request) {
  Player& player = turn.Change();
  OneProduction shown = ShowMaterial(player, request.itemId, turn.now, turn.rules);
  const UnionResourceConfig* offer = turn.rules.unionOffers.Find(request.itemId);
  Demand(offer && shown.dailyBuyLimit > 0, Refused::kNotNow);
  // Some room is enough; the amount need not fit into it.
  Demand(shown.count < shown.countLimit, Refused::kNoRoom);
  Demand(player.data.unionCoin >= offer->price, Refused::kNoMoney);
  turn.reason = EItemLogReason::ProductionResourceBuy;
  player.data.unionCoin -= offer->price;
  OneProduction& material = *FindIn(player.materials, request.itemId, &OneProduction::itemId);
  // The stock is taken from the shown copy, as the player's own record may not be restocked yet.
  // With 0 in the record and 3 on offer, 3 are shown and 2 are written.
  material.dailyBuyLimit = shown.dailyBuyLimit - 1;
  // The wait starts with the purchase that uses up the stock, not with the first one.
  if (!material.dailyBuyLimit) material.lastBuyTime = turn.now + offer->next_time;
  Give(player, request.itemId, offer->AmountFor(shown.countLimit), turn.rules);
  Response_Resource_BuyProductionDaily reply;
  reply.resource = {request.itemId, player.items[request.itemId], 0};
  return reply;
}

const Commands kCommands{ListMaterials, Refresh, Fill, BuyFromUnion};

}  // namespace
}  // namespace server
