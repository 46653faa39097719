/*
 * Keeps the furniture of a player's shop: adds and stores pieces, lets their timed states run out,
 * shows equipment on shelves, and works out the player's limits and worth from what stands. Rules
 * holds the config rows for kinds and levels, while the pieces themselves are in player.furniture.
 * A piece of equipment on show is recorded twice, in the shelf's equipList and in the onShelfCount
 * of its stack, and whoever changes one here changes the other. Shelf news is either queued in
 * turn.shelfNews while a request runs or found by comparing the player before and after;
 * TellFurniture brings both together.
 */
#include "server/Shop.h"

#include "client/messages/DesignMessages.h"
#include "server/Bag.h"
#include "server/Drawings.h"
#include "server/Told.h"
#include "server/Town.h"
#include "server/UnionGifts.h"

namespace server {
namespace {

// What ReckonShop starts the energy limit from, before furniture, gifts and the city add to it.
constexpr int kBaseEnergy = 40;

template <class Row>
const Row* LevelOf(const Table<Row>& table, int level) {
  return table.First([&](const Row& row) { return row.level == level; });
}
template <class Row>
const Row* LevelOf(const Table<Row>& table, int type, int level) {
  return table.First([&](const Row& row) { return row.type == type && row.level == level; });
}

// Each group has its own table of upgrades; shelves and bins are also told apart by type_2. A
// group without upgrades gives null, so callers have to test the result.
const BaseUpgradeConfig* LevelRow(const FurnitureConfig& kind, int level, const Rules& rules) {
  switch (kind.type_1) {
    case kCounter:
      return LevelOf(rules.counters, level);
    case kShelf:
      return LevelOf(rules.shelves, kind.type_2, level);
    case kTrunk:
      return LevelOf(rules.trunks, level);
    case kResourceBin:
      return LevelOf(rules.bins, kind.type_2, level);
    default:
      return nullptr;
  }
}

// What is on it now, and what no longer is.
void TellShelf(Turn& turn, const OneFurniture& before, const OneFurniture& after) {
  // Places told from the queue are left out of the comparison below, or the client would hear of
  // them twice.
  std::set<int> told;
  for (Response_Design_ShelfEquipChange& change : turn.shelfNews) {
    if (change.shelfUid != after.furnitureUid) continue;
    told.insert(change.shelfEquip.fieldId);
    turn.TellBesides(std::move(change));
  }
  // Tells what is in `to` but not at the same place in `from`. Called once each way round: if
  // place 1 held A and now holds B, the first call takes A off and the second puts B on.
  auto tell = [&](const std::vector<ShelfEquip>& from, const std::vector<ShelfEquip>& to, bool isOn) {
    for (const ShelfEquip& equip : to) {
      if (told.count(equip.fieldId)) continue;
      const ShelfEquip* held = FindIn(from, equip.fieldId, &ShelfEquip::fieldId);
      if (held && held->equipUid == equip.equipUid) continue;
      Response_Design_ShelfEquipChange change;
      change.shelfUid = after.furnitureUid;
      change.furnitureId = after.furnitureId;
      change.onOrOff = isOn;
      change.shelfEquip = equip;
      // The client lets it fly there when it knows from where.
      change.isAuto = isOn && turn.flown.count({after.furnitureUid, equip.fieldId});
      change.isAuto ? turn.PushAfter(std::move(change)) : turn.TellBesides(std::move(change));
    }
  };
  tell(after.equipList, before.equipList, false);
  tell(before.equipList, after.equipList, true);
}

// Holds from the very second of endTime on. A leftover end time does not matter once the state is
// no longer kBusy.
bool IsOver(int state, int endTime, int now) { return state == kBusy && endTime <= now; }

// Works on a copy, so the player's own record is left as it is. A busy thing that ends at 130 has
// 30 seconds left at 100, and 0 rather than a negative number at 140.
template <class Thing>
Thing WithTimeLeft(Thing thing, int now) {
  thing.stateRemainTime = thing.state == kBusy ? std::max(0, thing.stateEndTime - now) : 0;
  return thing;
}

}  // namespace

bool HasRoomFor(const Player& player, const FurnitureConfig& kind, const Rules& rules) {
  auto isCounted = [](const FurnitureConfig& one) { return CountsInShop(kTileGroupType(one.type_1)); };
  if (!isCounted(kind)) return true;
  // Pieces in the store take no room, nor do pieces whose furniture id has no config row.
  auto standing = std::ranges::count_if(player.furniture, [&](const OneFurniture& piece) {
    const FurnitureConfig* other = rules.furniture.Find(piece.furnitureId);
    return other && isCounted(*other) && piece.state != kStored;
  });
  // Strictly less, so that one more still fits: with a limit of 10, nine standing pieces give true
  // and ten give false. The shop's level must have a row in shopSizes.
  return standing < rules.shopSizes.Find(player.shop.shopLevel)->furniture;
}

int PriceOfNext(const FurnitureConfig& kind, int owned, const Rules& rules) {
  // The reckoning is done by game::PriceOfNext; it only gets a way to look up the price row for a
  // given furniture id and number of purchase.
  return game::PriceOfNext(kind, owned, [&](int id, int number) {
    return rules.furniturePrices.First([&](const FurnitureBuyCostConfig& row) {
      return row.furniture_id == id && row.purchase_times == number;
    });
  });
}

// Uids begin with the number of the group.
OneFurniture& AddFurniture(Player& player, int furnitureId, const Rules& rules) {
  constexpr int kGroup = 10000;
  const FurnitureConfig* kind = rules.furniture.Find(furnitureId);
  Demand(kind, Refused::kServerFault, Concat("furniture ", furnitureId));
  int last = kind->type_1 * kGroup;
  // Stored pieces count here too, since they keep their uids. With a type_1 of 5 and pieces 50001
  // and 50003 the new one is 50004: gaps are not filled. The first of a group ends in 1.
  for (const OneFurniture& piece : player.furniture)
    if (piece.furnitureUid / kGroup == kind->type_1) last = std::max(last, piece.furnitureUid);
  // The reference that is returned points into the vector, so it holds only until furniture is
  // added or removed.
  OneFurniture& piece = player.furniture.emplace_back();
  piece.furnitureUid = last + 1;
  piece.furnitureId = furnitureId;
  piece.level = 1;
  piece.state = kStored;
  return piece;
}

void PutInStore(Player& player, OneFurniture& piece) {
  // Has to come before the list is cleared: afterwards nothing would tell which stacks to give the
  // pieces back to, and their onShelfCount would stay too high.
  for (const ShelfEquip& shown : piece.equipList)
    if (BagEquip* equip = FindEquip(player, shown.equipUid)) --equip->onShelfCount;
  piece.equipList.clear();
  piece.state = kStored;
}

// ---- Time

bool IsShopDue(const Player& player, int now) {
  // Asks with the same test that AdvanceShop uses, so it is true exactly when AdvanceShop would
  // change something.
  return IsOver(player.shop.state, player.shop.stateEndTime, now) ||
         std::ranges::any_of(player.furniture, [&](const OneFurniture& piece) {
           return IsOver(piece.state, piece.stateEndTime, now);
         });
}

// Only marks things as done and leaves their levels alone. A second call at the same time changes
// nothing, because kDone is no longer kBusy.
void AdvanceShop(Player& player, int now) {
  if (IsOver(player.shop.state, player.shop.stateEndTime, now)) player.shop.state = kDone;
  for (OneFurniture& piece : player.furniture)
    if (IsOver(piece.state, piece.stateEndTime, now)) piece.state = kDone;
}

ShopData Dated(ShopData shop, int now) { return WithTimeLeft(shop, now); }
OneFurniture Dated(OneFurniture piece, int now) { return WithTimeLeft(std::move(piece), now); }

// ---- Values

namespace {

// Each kind of shelf has a science of its own.
EUnionScienceType ScienceOfShelf(const FurnitureConfig& shelf) {
  using Science = EUnionScienceType;
  // Compared with the column type_2, so the order matters: the names stand for 0, 1 and 2. Any
  // other value goes to Shelf4Limit.
  enum { kWeapons, kFirearms, kArmour };
  return shelf.type_2 == kFirearms  ? Science::Shelf1Limit
         : shelf.type_2 == kArmour  ? Science::Shelf2Limit
         : shelf.type_2 == kWeapons ? Science::Shelf3Limit
                                    : Science::Shelf4Limit;
}

// What somebody pays in gold who buys the piece and raises it to its level.
int64_t CostOf(const OneFurniture& piece, const FurnitureConfig& kind, const Rules& rules) {
  // A piece that is not sold for gold adds nothing for its purchase, but its upgrades still count.
  int64_t cost = kind.cost_type == FurnitureConfig::kGold ? kind.cost_num : 0;
  // Starts at 2, because the purchase already gives level 1. A piece for 500 gold at level 3, with
  // 100 and 200 in the rows of levels 2 and 3, comes to 800.
  for (int level = 2; level <= piece.level; ++level)
    if (const BaseUpgradeConfig* row = LevelRow(kind, level, rules)) cost += row->money;
  return cost;
}

}  // namespace

// Sets every value back before adding up, so it can be called again after any change without
// counting twice.
void ReckonShop(Player& player, const Rules& rules) {
  UserData& data = player.data;
  data.energyLimit = kBaseEnergy;
  data.bagLimit = data.pileLimit = data.prosperity = 0;
  data.worth = 0;
  // Adds up all sizes up to the present one, not just the last: at shopLevel 3 every row with a
  // sequence up to 3 counts.
  for (const ExtensionConfig* size : rules.shopSizes.All())
    if (size->sequence <= player.shop.shopLevel) data.worth += size->money;
  // A set, so that a paper or floor counts once however many tiles show it.
  std::set<int> papers;
  for (const OneFloor& tile : player.floor.floorList) papers.insert(tile.furnitureId);
  for (const OneWall& panel : player.walls.wallList) papers.insert(panel.furnitureId);
  for (int id : papers)
    if (const FurnitureConfig* kind = rules.furniture.Find(id)) {
      data.prosperity += kind->luxury;
      // An empty piece is enough here, since walls and floors have no case in LevelRow and only
      // the price is left to count.
      data.worth += CostOf({}, *kind, rules);
    }
  for (const OneFurniture& piece : player.furniture) {
    const FurnitureConfig* kind = rules.furniture.Find(piece.furnitureId);
    if (!kind || piece.state == kStored) continue;
    data.prosperity += kind->luxury;
    data.worth += CostOf(piece, *kind, rules);
    data.energyLimit += kind->energy;
    // ShelfLevel is null for whatever is not a shelf. The gift is added for each shelf that
    // stands, unlike the gifts for the store below, which are added once.
    if (const ShelfUpgradeConfig* shelf = ShelfLevel(piece, rules))
      data.energyLimit += shelf->energy + GiftOf(player, ScienceOfShelf(*kind), rules);
    if (kind->type_1 != kTrunk) continue;
    if (const TrunkUpgradeConfig* trunk = LevelOf(rules.trunks, piece.level)) {
      data.bagLimit += trunk->space;
      data.pileLimit += trunk->pile_space;
    }
  }
  data.bagLimit += GiftOf(player, EUnionScienceType::StoreBoxLimit, rules);
  data.pileLimit += GiftOf(player, EUnionScienceType::PileLimit, rules);
  // Has to come last, as the effect is a share of the whole sum. With a limit of 210 and an effect
  // of 0.25 it adds 52, the fraction being dropped.
  data.energyLimit += int(float(data.energyLimit) * EffectOf(player, CityBuildingId::Energy, rules));
}

// Null at the highest level, for unknown furniture and for groups that have no upgrades.
const BaseUpgradeConfig* NextLevel(const OneFurniture& piece, const Rules& rules) {
  const FurnitureConfig* kind = rules.furniture.Find(piece.furnitureId);
  return kind ? LevelRow(*kind, piece.level + 1, rules) : nullptr;
}

// Serves as the test for a shelf as well: any other furniture gives null.
const ShelfUpgradeConfig* ShelfLevel(const OneFurniture& shelf, const Rules& rules) {
  const FurnitureConfig* kind = rules.furniture.Find(shelf.furnitureId);
  return kind && kind->type_1 == kShelf ? LevelOf(rules.shelves, kind->type_2, shelf.level) : nullptr;
}

const ResourceBinUpgradeConfig* BinLevel(const OneFurniture& bin, const Rules& rules) {
  const FurnitureConfig* kind = rules.furniture.Find(bin.furnitureId);
  return kind && kind->type_1 == kResourceBin ? LevelOf(rules.bins, kind->type_2, bin.level) : nullptr;
}

// Gives nothing for other furniture and for stored shelves, so Display can ask it of every piece
// the player has.
std::vector<int> KindsAt(const OneFurniture& shelf, int place, const Rules& rules) {
  const ShelfUpgradeConfig* level = ShelfLevel(shelf, rules);
  if (!level || shelf.state == kStored) return {};
  return KindsAt(*level, shelf.equipList, place);
}

bool FillFromStore(Player& player, OneFurniture& shelf, int place, const std::string& equipUid,
                   const Rules& rules) {
  std::vector<int> kinds = KindsAt(shelf, place, rules);
  BagEquip* best = nullptr;
  int bestValue = 0;
  for (BagEquip& equip : player.equips) {
    const EquipQualityConfig* piece = rules.pieces.Find(equip.equipId);
    const EquipDrawingsConfig* drawing = piece ? rules.drawings.Find(piece->equip_id) : nullptr;
    bool fits = drawing && std::ranges::count(kinds, drawing->sub_type);
    if (!fits || equip.isLock || FreeCount(equip) < 1) continue;
    // The stack asked for outbids any price, but must fit, be unlocked and have a free piece like
    // the others. If it fails there, the dearest other stack is taken instead.
    int value = equip.equipUid == equipUid ? std::numeric_limits<int>::max() : piece->price_gold;
    // On equal prices the earlier stack stays: of 300, 500 and 500 the second is chosen.
    if (best && value <= bestValue) continue;
    best = &equip;
    bestValue = value;
  }
  if (!best) return false;
  // The second look-up needs no test, because a stack without this row could not have become the
  // best.
  shelf.equipList.push_back(
      {place, best->equipUid, best->equipId, rules.pieces.Find(best->equipId)->quality});
  ++best->onShelfCount;
  return true;
}

// Only queues the news, with a copy of the piece. TellFurniture decides later whether it goes out
// by itself or after the shelf.
void TellShelf(Turn& turn, const OneFurniture& shelf, const ShelfEquip& piece, bool isOn, int from) {
  Response_Design_ShelfEquipChange change;
  change.isAuto = 1;
  change.shelfUid = shelf.furnitureUid;
  change.furnitureId = shelf.furnitureId;
  change.onOrOff = isOn;
  change.shelfEquip = piece;
  change.isFromSlotOrBox = from;
  turn.shelfNews.push_back(change);
}

void FillShelf(Turn& turn, OneFurniture& shelf) {
  // Places count from 1. A piece that is shown goes to the end of equipList, so back() is the one
  // just added.
  for (int place = 1; place <= ShelfUpgradeConfig::kPlaces; ++place)
    if (FillFromStore(turn.Change(), shelf, place, "", turn.rules))
      TellShelf(turn, shelf, shelf.equipList.back(), true, kFromTheStore);
}

OneFurniture* Display(Player& player, int equipId, const Rules& rules) {
  const EquipQualityConfig* piece = rules.pieces.Find(equipId);
  const EquipDrawingsConfig* drawing = piece ? rules.drawings.Find(piece->equip_id) : nullptr;
  // Looks only at the stack whose uid is the equipment id written as text.
  BagEquip* stack = FindEquip(player, ToText(equipId));
  if (!drawing || !stack || stack->isLock || FreeCount(*stack) < 1) return nullptr;
  // Takes the first open place of the right kind, in the order of player.furniture, and does not
  // look for a better shelf.
  for (OneFurniture& shelf : player.furniture)
    for (int place = 1; place <= ShelfUpgradeConfig::kPlaces; ++place) {
      if (!std::ranges::count(KindsAt(shelf, place, rules), drawing->sub_type)) continue;
      shelf.equipList.push_back({place, stack->equipUid, piece->id, piece->quality});
      ++stack->onShelfCount;
      return &shelf;
    }
  return nullptr;
}

void DisplayBought(Turn& turn, int equipId, int count) {
  // What he does not know the drawing of he cannot lock: it waits for him in the store.
  const EquipQualityConfig* piece = turn.rules.pieces.Find(equipId);
  if (!piece || !FindDrawing(turn.Me(), piece->equip_id)) return;
  // Stops at the first failure, as Display changes nothing then and would fail again. Of five
  // bought with room for two, two are shown and three stay in the store.
  for (OneFurniture* shelf; count > 0 && (shelf = Display(turn.Change(), equipId, turn.rules)); --count)
    TellShelf(turn, *shelf, shelf->equipList.back(), true, kFromTheStore);
}

void ClearShelves(Player& player, BagEquip& equip) {
  for (OneFurniture& shelf : player.furniture)
    std::erase_if(shelf.equipList, [&](const ShelfEquip& shown) {
      // The number falls while the shelves are gone through, so this ends by itself: with 3 shown
      // and a count of 1, the first two found come off and the third stays. The count must be
      // lowered before the call.
      if (equip.onShelfCount <= equip.count || shown.equipUid != equip.equipUid) return false;
      --equip.onShelfCount;
      return true;
    });
}

// Two pieces of the same kind give their effects twice. The pointers lead into the rules and are
// not owned by the caller.
std::vector<const FurnitureBuffConfigData*> DecorationEffects(const Player& player, const Rules& rules) {
  std::vector<const FurnitureBuffConfigData*> effects;
  for (const OneFurniture& piece : player.furniture) {
    const FurnitureConfig* kind = piece.state == kStored ? nullptr : rules.furniture.Find(piece.furnitureId);
    if (!kind || (kind->type_1 != kDecoration && kind->type_1 != kOutdoorDecoration)) continue;
    for (int id : kind->buff_ids)
      if (const FurnitureBuffConfigData* effect = rules.decorationEffects.Find(id)) effects.push_back(effect);
  }
  return effects;
}

void TellFurniture(Turn& turn, const Player& before, const Player& after) {
  for (const OneFurniture& piece : after.furniture) {
    const OneFurniture* old = FindIn(before.furniture, piece.furnitureUid, &OneFurniture::furnitureUid);
    // Where it stands the client knows already, and what is on it is told one by one.
    bool isSame = old && old->furnitureId == piece.furnitureId && old->level == piece.level &&
                  old->state == piece.state && old->stateEndTime == piece.stateEndTime;
    // News means the whole piece has to be sent; otherwise a difference on its shelf or in the
    // rest is only said.
    bool isNews = !isSame || turn.shown.count(piece.furnitureUid);
    bool isShelfNews =
        std::ranges::count(turn.shelfNews, piece.furnitureUid, &Response_Design_ShelfEquipChange::shelfUid);
    // Without news there is an old piece, since isSame requires one; that is why it can be read
    // here and further down.
    bool isSaid = !isNews && (isShelfNews || !AreAlike(*old, piece));
    bool isTold = turn.Tell(piece.furnitureUid, isNews || isSaid, isSaid, [&] {
      Response_Design_FurnitureChange change;
      change.furniture = Dated(piece, turn.now);
      // The client has to have the shelf before things fly there.
      for (Response_Design_ShelfEquipChange& news : turn.shelfNews)
        if (isNews && news.shelfUid == piece.furnitureUid) {
          // The place is emptied in the copy that is sent, or the client would see the piece there
          // before its own message brings it.
          std::erase_if(change.furniture.equipList,
                        [&](const ShelfEquip& shown) { return shown.fieldId == news.shelfEquip.fieldId; });
          turn.PushAfter(std::move(news));
        }
      return change;
    });
    // When the piece was not sent as a whole, its places are told one at a time.
    if (!isTold && isSaid) TellShelf(turn, *old, piece);
  }
}

}  // namespace server
