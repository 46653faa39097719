/*
 * Moves goods, money and experience in and out of a player and answers the client's requests about
 * his bag. Whatever is won or bought can go through Give, which looks the id up among the items
 * and otherwise hands it to GiveEquip as a piece of equipment. Stacks and item counts that run out
 * stay in place with a zero, and TellBag relies on that: it compares the player before and after a
 * turn by walking through what is there afterwards. Commands that lower a stack do so first and
 * then put the shelves right, as pieces on shelves are still counted in the stack.
 */
#include "server/Bag.h"

#include "client/config/MakingRules.h"
#include "client/messages/EquipMessages.h"
#include "server/Drawings.h"
#include "server/Lesson.h"
#include "server/Now.h"
#include "server/Pets.h"
#include "server/Shop.h"
#include "server/Turn.h"
#include "server/Workers.h"

namespace server {
namespace {

constexpr int kFragmentsForDouble = 20;  // a worker or a pet's house that he has already

template <class Number>
void Add(Number& to, int64_t count, int64_t limit) {
  // The upper end is the limit or what he holds, whichever is more, so nobody loses what he has
  // above the limit. With a limit of 100, 95 and 10 more make 100, while 120 and 10 more stay 120.
  to = Number(std::clamp<int64_t>(to + count, 0, std::max<int64_t>(limit, to)));
}

}  // namespace

OneRewardItem RewardOf(int itemId, int64_t count, const Rules& rules) {
  // Items are looked up before pieces, so an id found in both tables counts as an item. An id in
  // neither is a fault of the server's data and is refused.
  const itemConfig* item = rules.items.Find(itemId);
  const EquipQualityConfig* piece = item ? nullptr : rules.pieces.Find(itemId);
  Demand(item || piece, Refused::kServerFault, Concat("item ", itemId));
  OneRewardItem reward;
  reward.itemType = item ? item->type : int(ItemType::Equip);
  reward.itemId = itemId;
  reward.quality = item ? item->property : piece->quality;
  reward.count = count;
  return reward;
}

// Gives back what he really got, which may be another item: a worker whom he has already comes
// back as fragments. Callers that care compare the id, as TakeOut does with box prizes. The count
// in the answer is the one asked for, even where a limit has cut off some of it.
OneRewardItem Give(Player& player, int itemId, int64_t count, const Rules& rules) {
  constexpr int64_t kMostGold = 1'000'000'000'000, kMost = 1'000'000'000;
  Demand(count >= 0 && count <= kMostGold, Refused::kServerFault, Concat("item ", itemId));
  const itemConfig* item = rules.items.Find(itemId);
  if (!item) {
    GiveEquip(player, itemId, int(std::min(count, kMost)), int(Now()), rules);
    return RewardOf(itemId, count, rules);
  }
  UserData& data = player.data;
  switch (ItemType(item->type)) {
    case ItemType::Glod:
      Add(data.gold, count, kMostGold);
      break;
    case ItemType::Gem:
      Add(data.gem, count, kMost);
      break;
    case ItemType::Energy:
      Add(data.energy, count, kMost);
      break;
    case ItemType::Blueprint:
      Add(data.drawing, count, kMost);
      break;
    case ItemType::UnionCoin_self:
      Add(data.unionCoin, count, kMost);
      break;
    case ItemType::Craftsman:
      // A count of zero must not hire anybody. It takes the way of the doubles instead, where zero
      // times 20 adds nothing. Two of a worker whom he has already make 40 fragments.
      if (!count || FindWorker(player, item->effect))
        return Give(player, StaticConstants::drawingID, count * kFragmentsForDouble, rules);
      Hire(player, item->effect);
      break;
    case ItemType::EquipmentDrawing:
      // The count is asked first, so that with zero Learn is not called and no drawing is learned.
      if (!count || !Learn(player, item->effect, rules))
        return Give(player, StaticConstants::drawingID, count * FragmentsFor(item->effect, rules), rules);
      break;
    case ItemType::Furniture: {
      bool isHouse = IsPetHouse(item->effect, rules);
      if (isHouse && (!count || HasFurniture(player, item->effect)))
        return Give(player, StaticConstants::drawingID, count * kFragmentsForDouble, rules);
      // A pet's house is put up once whatever the count says; other furniture comes as many times
      // as was given.
      for (int64_t i = 0; i < (isHouse ? 1 : count); ++i) AddFurniture(player, item->effect, rules);
      if (isHouse) OpenPetPlaces(player, rules);
      break;
    }
    case ItemType::ShopkeeperDress:
      if (!std::ranges::count(player.dresses, item->effect)) player.dresses.push_back(item->effect);
      break;
    default:
      // A cap of zero in the row means no cap of its own, and the general limit holds. The entry
      // is made even for a count of zero.
      Add(player.items[itemId], count, item->amount_cap ? item->amount_cap : kMost);
  }
  return RewardOf(itemId, count, rules);
}

int RaiseEnergy(Player& player, int by) {
  auto before = player.data.energy;
  // Energy that prizes have lifted above the bar stays, and then nothing is added. With a bar of
  // 100, 95 and 10 more give 100 and the answer 5; at 120 the answer is 0.
  Add(player.data.energy, by, player.data.energyLimit);
  return int(player.data.energy - before);
}

void GiveExperience(Player& player, int64_t count, const Rules& rules) {
  UserData& data = player.data;
  data.exp += std::clamp<int64_t>(count, 0, 1'000'000'000'000);
  const ShopkeeperUpconfig* next;
  // Experience counts from the last level, so each step takes off its price. If the next two
  // levels cost 100 and 150, 270 bring both and leave 20. After the last row there is no next one:
  // the loop ends and experience goes on piling up.
  while ((next = rules.levels.Find(data.level + 1)) && data.exp >= next->experience) {
    data.exp -= next->experience;
    ++data.level;
  }
}

void TakeItems(Player& player, int itemId, int count) {
  auto held = player.items.find(itemId);
  // A negative count would add items, so it is refused too. The entry stays when it falls to zero;
  // were it erased, TellBag would not come across it and the client would keep the old number.
  Demand(count >= 0 && held != player.items.end() && held->second >= count, Refused::kNoMoney);
  held->second -= count;
}

// Equal pieces make one stack, whose name is their id.
void GiveEquip(Player& player, int equipId, int count, int now, const Rules& rules) {
  Demand(rules.pieces.Find(equipId), Refused::kServerFault, Concat("equipment ", equipId));
  std::string uid = ToText(equipId);
  BagEquip* equip = FindEquip(player, uid);
  // A new stack may move the others in memory: pointers and references to equipment taken before
  // this call must be looked up again afterwards.
  if (!equip) equip = &player.equips.emplace_back(BagEquip{uid, equipId});
  constexpr int kMostOfAKind = 100'000;  // all of them together can still be counted
  Add(equip->count, count, kMostOfAKind);
  // The time belongs to the whole stack, so one new piece renews it for the older ones as well.
  equip->getTime = now;
}

int PiecesOf(const Player& player) {
  int pieces = 0;
  for (const BagEquip& stack : player.equips) pieces += stack.count;
  return pieces;
}

void TellBag(Turn& turn, const Player& before, const Player& after) {
  for (auto& [id, count] : after.items) {
    // An item that he did not have counts as -1 before, so a new entry is told even when it holds
    // zero.
    turn.Tell(id, ValueOf(before.items, id, -1) != count, [&] {
      Response_Bag_ResourceChange change;
      change.resource = {id, count, 0};
      return change;
    });
  }
  auto likely = before.equips.begin();  // as a rule nothing changes its place
  for (const BagEquip& equip : after.equips) {
    // The search goes on behind the last match, which finds an unchanged order in one walk. A
    // stack that is not there is looked for once more from the beginning before it is taken for
    // new.
    auto old = std::find_if(likely, before.equips.end(),
                            [&](const BagEquip& one) { return one.equipUid == equip.equipUid; });
    if (old == before.equips.end())
      old = std::ranges::find(before.equips, equip.equipUid, &BagEquip::equipUid);
    if (old != before.equips.end()) likely = old + 1;
    bool isSame = old != before.equips.end() && old->count == equip.count && old->isLock == equip.isLock &&
                  old->getTime == equip.getTime && old->onShelfCount == equip.onShelfCount;
    turn.Tell(equip.equipId, !isSame, [&] {
      Response_Equip_BagEquipChange change;
      change.bagEquip = equip;
      return change;
    });
  }
}

namespace {

Response_Bag_Data ShowBag(Turn& turn, const Request_Bag_Data&) {
  const Player player = turn.MeByNow();
  Response_Bag_Data reply;
  reply.bagLimit = player.data.bagLimit;
  for (auto& [id, count] : player.items) reply.bagResourceList.push_back({id, count, 0});
  reply.bagEquipList = player.equips;
  return reply;
}

// What the lesson gives is for its customers.
void DemandLearned(Turn& turn) { Demand(!IsLearning(turn.Me()), Refused::kNotNow, "he is still learning"); }

// Breaks equipment down; some of its material comes back.
Response_Bag_Del Delete(Turn& turn, const Request_Bag_Del& request) {
  constexpr int kEquipment = 2;
  DemandLearned(turn);
  Player& player = turn.Change();
  BagEquip* equip = FindEquip(player, request.equipUid);
  Demand(request.delType == kEquipment && equip, Refused::kNotYours);
  // A count below one is refused as well, since taking off a negative number would make pieces.
  Demand(request.delCount > 0 && request.delCount <= equip->count, Refused::kTooMany);
  Demand(!equip->isLock, Refused::kNotNow);
  turn.reason = EItemLogReason::BagDel;
  // The count goes down before the shelves are looked at: only then does FreeCount show whether
  // more stand there than are left. Of 5 pieces with 2 on shelves, breaking 4 leaves 1, so
  // FreeCount is -1 and one place has to be cleared.
  equip->count -= request.delCount;
  ClearShelves(player, *equip);  // free pieces go first
  const EquipQualityConfig* piece = turn.rules.pieces.Find(equip->equipId);
  const EquipDrawingsConfig* drawing = piece ? turn.rules.drawings.Find(piece->equip_id) : nullptr;
  // Without a row for the piece or its drawing the list is empty and nothing comes back. Parts
  // that are no items, such as other equipment, are passed over.
  for (const needMaterialsInfo& part : drawing ? PartsOf(*drawing) : std::vector<needMaterialsInfo>())
    if (turn.rules.items.Find(part.needId))
      Give(player, part.needId, int64_t(part.needCount) * request.delCount, turn.rules);
  return {};
}

Response_Bag_LockEquip Lock(Turn& turn, const Request_Bag_LockEquip& request) {
  BagEquip* equip = FindEquip(turn.Change(), request.equipUid);
  Demand(equip, Refused::kNotYours);
  // Any value but 1 unlocks.
  equip->isLock = request.lockOrUnlock == 1;
  return {};
}

// One piece becomes the next better one of its kind. A new one may have flown onto a shelf already: it stays there.
Response_Equip_MakeImprove Improve(Turn& turn, const Request_Equip_MakeImprove& request) {
  DemandLearned(turn);
  Player& player = turn.Change();
  BagEquip* equip = FindEquip(player, request.equipUid);
  const EquipQualityConfig* piece = equip ? turn.rules.pieces.Find(equip->equipId) : nullptr;
  Demand(piece && equip->count > 0, Refused::kNotYours);
  const EquipQualityConfig* better = turn.rules.PieceOf(piece->equip_id, piece->quality + 1);
  Demand(better, Refused::kNotNow);
  turn.reason = EItemLogReason::EquipMakeImprove;
  if (player.freeUses.freeEquipImproveCount > 0)
    --player.freeUses.freeEquipImproveCount;
  else
    turn.Pay(0, piece->improve_quality_diamond);
  --equip->count;
  // This may add a stack and move the others, so equip is not to be used from here on; both stacks
  // are looked up again below.
  GiveEquip(player, better->id, 1, turn.now, turn.rules);
  BagEquip &old = *FindEquip(player, request.equipUid), &now = *FindEquip(player, ToText(better->id));
  for (OneFurniture& shelf : player.furniture)
    for (ShelfEquip& shown : shelf.equipList) {
      // The free count is below zero only if the improved piece had to be one from a shelf. With 3
      // pieces and 3 on shelves, 2 are left and the free count is -1: one place takes the better
      // piece, the free count becomes 0, and the other places stay as they are.
      if (FreeCount(old) >= 0 || shown.equipUid != old.equipUid) continue;
      // The place on the shelf keeps its number and changes only what stands on it.
      shown = {shown.fieldId, now.equipUid, now.equipId, better->quality};
      --old.onShelfCount;
      ++now.onShelfCount;
    }
  Response_Equip_MakeImprove reply;
  reply.bagEquip = now;
  return reply;
}

const Commands kCommands{ShowBag, Delete, Lock, Improve};

}  // namespace
}  // namespace server
