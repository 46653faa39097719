// What he buys: the cheapest of all that helps, as soon as it leaves him something. For great things he saves.
#include "career/Do.h"
#include "client/messages/HeroMessages.h"
#include "client/messages/PetMessages.h"
#include "client/messages/UserMessages.h"
#include "server/Bag.h"
#include "server/Drawings.h"
#include "server/FloorPlan.h"
#include "server/Shop.h"
#include "server/Town.h"
#include "server/Workers.h"

namespace career {

// Ends at the first purchase that goes through, because that purchase can change the gold, levels
// and room from which the wishes were worked out. The next call builds a new list.
bool Shopkeeper::Spend() {
  constexpr int kEvery = 20;
  if (Now() < nextPurchase_) return false;
  // Set before anything is tried, so a round that buys nothing also waits 20 seconds before the
  // lists are built again.
  nextPurchase_ = Now() + kEvery;
  if (FinishWorks()) return true;
  std::vector<Purchase> wishes = Wishes();
  // The rising order matters twice below: the first great wish found is the cheapest one, and the
  // loop may stop at the first price that is too high.
  std::ranges::sort(wishes, {}, &Purchase::price);
  auto goal = std::ranges::find(wishes, true, &Purchase::isGreat);
  // Filled only while still empty, so later rounds do not pile up the same wishes. What is noted
  // is the gap: with 300 gold and a price of 1000 it is 700.
  if (diary_.now.dreams.empty())
    for (const Purchase& wish : wishes)
      if ((wish.isGreat || wish.isVain) && wish.price > Me().data.gold)
        diary_.now.dreams.emplace_back(wish.price - Me().data.gold, wish.what);
  for (const Purchase& wish : wishes) {
    // A tenth of the gold stays with him. With 1000 gold a wish for 900 passes and one for 901
    // ends the search, since whatever follows costs at least as much.
    if (wish.price > Me().data.gold * 9 / 10) break;
    if (wish.isVain && goal != wishes.end()) continue;
    // While he saves for the goal, other things may cost a tenth of it at most: a goal of 5000
    // lets through 500 but not 501. The goal itself is told apart by its address in the list, so
    // wishes must not be changed after the search for it.
    if (goal != wishes.end() && &wish != &*goal && wish.price > goal->price / 10) continue;
    // A purchase that is refused or finds no place does not end the round; the next dearer wish
    // gets its chance.
    if (!wish.buy()) continue;
    diary_.now.bought.push_back(wish.what);
    return true;
  }
  return false;
}

// Gathers what he could buy now, affordable or not, since Spend needs the dear things too in order
// to save for them. Nothing is sent here: the request sits in the closure, which Spend calls for
// the wish it picks.
std::vector<Shopkeeper::Purchase> Shopkeeper::Wishes() {
  std::vector<Purchase> wishes;
  const server::Player& me = Me();
  int level = me.data.level;
  // Asks for the price of the slot after his last, so with three slots that of number four.
  // Without such a row there is no wish.
  if (auto* slot = rules_.PlacePrice(FieldCostConfig::kMaking, int(me.slots.size()) + 1);
      slot && slot->level <= level)
    wishes.push_back(
        {"a slot", slot->money,
         [this] { return Do<Response_Equip_BuySlot>("slot", Request_Equip_BuySlot(), kPurchase); }, true});
  for (const WorkerConfig* worker : rules_.workers.All())
    if (worker->level <= level && !server::FindWorker(me, worker->id))
      wishes.push_back({Concat("worker ", worker->id), worker->cost_money,
                        [this, worker] {
                          Request_Hero_WorkerUnlock request;
                          request.workerId = worker->id;
                          request.unlockItemType = 1;
                          return Do<Response_Hero_WorkerChange>("worker", request, kPurchase);
                        },
                        true});
  for (const EquipInfo& known : me.drawings) {
    const EquipDrawingsConfig* drawing = rules_.drawings.Find(known.equipDrawingId);
    // Drawings are measured against data.drawing instead of gold. Their price of 0 puts them at
    // the front of the sorted list and keeps them clear of the saving rule in Spend.
    if (!drawing || known.equipState != known.kUnlocked || drawing->activate_drawing > me.data.drawing)
      continue;
    wishes.push_back({Concat("drawing ", drawing->id), 0, [this, drawing] {
                        Request_Equip_Activate request;
                        request.equipDrawingId = drawing->id;
                        return Do<Response_Equip_Activate>("drawing", request, kPurchase);
                      }});
  }
  // There is no row beyond the largest size, and while an extension is under way or waits to be
  // finished the shop is not idle, so no second one is wished for.
  const ExtensionConfig* size = rules_.shopSizes.Find(me.shop.shopLevel + 1);
  if (size && me.shop.state == server::kIdle && size->shopkeeper_level <= level)
    wishes.push_back({"a larger shop", size->money,
                      [this] {
                        return Do<Response_Design_ShopUpgrade>("extension", Request_Design_ShopUpgrade(),
                                                               kPurchase);
                      },
                      true});
  WishForLevels(wishes);
  WishForStoredBins(wishes);
  WishForFurniture(wishes);
  // Someone who buys only news still invests in the town as long as goals_ holds anything, because
  // those goals can ask for buildings.
  if (!habits_.buysOnlyNews || !goals_.empty()) WishForTown(wishes);
  WishForHeroes(wishes);
  WishForFame(wishes);
  return wishes;
}

// Famous heroes, and his wardrobe.
void Shopkeeper::WishForFame(std::vector<Purchase>& wishes) {
  const server::Player& me = Me();
  // Takes the first row he has not exchanged yet. If that one needs a higher level, no later row
  // is tried.
  const server::ExchangeRow* next = rules_.exchangeHeroes.First(
      [&](const server::ExchangeRow& row) { return !std::ranges::count(me.exchangedHeroes, row.id); });
  if (next && next->level <= me.data.level)
    wishes.push_back({Concat("hero ", next->id), next->gold,
                      [this, id = next->id] {
                        // Tested when buying, not when wishing: with full hero slots the wish
                        // stays in the list, and the false makes Spend go on to the next one.
                        if (int(Me().heroes.size()) >= Me().heroSlots) return false;
                        Request_Hero_Exchange request;
                        request.id = id;
                        return Do<Response_Hero_Exchange>("famous heroes", request, kPurchase);
                      },
                      false, true});
  constexpr int kWardrobe = 6;  // his level when it opens
  for (const dressconfig* dress : rules_.dresses.All()) {
    // A dress without a gender suits everybody.
    bool isHis = !dress->gender || dress->gender == me.data.gender;
    if (me.data.level < kWardrobe || dress->get_type != dress->kForGold || !dress->price_money || !isHis ||
        std::ranges::count(me.dresses, dress->id))
      continue;
    wishes.push_back({diary_.NameOf(dress->name), dress->price_money,
                      [this, id = dress->id] {
                        Request_User_BuyDress request;
                        request.dressIdList = {id};
                        return Do<Response_User_BuyDress>("clothes", request, kPurchase);
                      },
                      false, true});
  }
}

// Closes one finished work per call. A piece may still be marked busy although its time is over,
// so the end time is compared as well as the state.
bool Shopkeeper::FinishWorks() {
  if (Me().shop.state == server::kDone ||
      (Me().shop.state == server::kBusy && Me().shop.stateEndTime <= Now()))
    return Do<Response_Design_ShopFinish>("extension", Request_Design_ShopFinish(), kTap);
  for (const OneFurniture& piece : Me().furniture) {
    bool isDone =
        piece.state == server::kDone || (piece.state == server::kBusy && piece.stateEndTime <= Now());
    if (!isDone) continue;
    Request_Design_Finish request;
    request.designType = rules_.furniture.Find(piece.furnitureId)->type_1;
    request.uid = piece.furnitureUid;
    // Returns from inside the loop, so it does not walk on through furniture that the request may
    // have changed.
    return Do<Response_Design_Finish>("upgrade", request, kTap);
  }
  return false;
}

// Counts only bins that stand in the shop. One in the store does not count, and that is how
// WishForStoredBins finds out what to bring back.
bool Shopkeeper::IsMaterialHeld(int itemId) const {
  return std::ranges::any_of(Me().furniture, [&](const OneFurniture& piece) {
    const ResourceBinUpgradeConfig* bin =
        piece.state == server::kStored ? nullptr : server::BinLevel(piece, rules_);
    return bin && bin->item_id == itemId;
  });
}

void Shopkeeper::WishForLevels(std::vector<Purchase>& wishes) {
  const server::Player& me = Me();
  // One upgrade at a time: a piece that is being worked on, or is done but not yet closed, holds
  // back the levels of all others. Spend calls FinishWorks first, which clears the way.
  bool isAnyBusy = std::ranges::any_of(me.furniture, [](const OneFurniture& piece) {
    return piece.state == server::kBusy || piece.state == server::kDone;
  });
  if (isAnyBusy) return;
  for (const OneFurniture& piece : me.furniture) {
    // For a player who buys only news this is the one exception: a level counts when an open goal
    // of the seven days asks for it.
    bool isForNews = Lacks(SevenDayTaskType::kFurnitureLevel, piece.furnitureId);
    if (piece.state == server::kStored || (habits_.buysOnlyNews && !isForNews)) continue;
    const BaseUpgradeConfig* next = server::NextLevel(piece, rules_);
    if (!next || next->shopkeeper_level > me.data.level || !server::HasBuildingFor(me, piece, rules_))
      continue;
    // Copied out of the piece, because the closure runs later and should not depend on a reference
    // into the furniture list.
    int group = rules_.furniture.Find(piece.furnitureId)->type_1, uid = piece.furnitureUid;
    wishes.push_back({Concat("level ", next->level, " of ", piece.furnitureId), next->money, [=, this] {
                        Request_Design_Upgrade request;
                        request.designType = group;
                        request.uid = uid;
                        return Do<Response_Design_Upgrade>("upgrade", request, kPurchase, false);
                      }});
  }
}

// They cost nothing.
void Shopkeeper::WishForStoredBins(std::vector<Purchase>& wishes) {
  const server::Player& me = Me();
  for (const OneFurniture& piece : me.furniture) {
    const ResourceBinUpgradeConfig* bin =
        piece.state == server::kStored ? server::BinLevel(piece, rules_) : nullptr;
    // Two stored bins for the same material can both be listed here. Once one of them stands, the
    // next list leaves the other out.
    if (!bin || IsMaterialHeld(bin->item_id)) continue;
    const FurnitureConfig* kind = rules_.furniture.Find(piece.furnitureId);
    if (!server::HasRoomFor(me, *kind, rules_)) continue;
    int uid = piece.furnitureUid;
    wishes.push_back({Concat("bin ", kind->id, " from the store"), 0, [=, this] {
                        return PlaceFor(*kind, [&](int x, int y) {
                          Request_Design_Move request;
                          request.designType = kind->type_1;
                          request.uid = uid;
                          request.x = x;
                          request.y = y;
                          return Do<Response_Design_Move>("furniture", request, kPurchase);
                        });
                      }});
  }
}

// Open goals and the main line come first and override the limits below. owned includes pieces in
// the store.
bool Shopkeeper::HasUseFor(const FurnitureConfig& kind, int owned) {
  const server::Player& me = Me();
  if (Lacks(SevenDayTaskType::kOwnFurniture, kind.id) || IsAsked(MainTaskType::kOwnFurniture, kind.id))
    return true;
  switch (kind.type_1) {
    case server::kTrunk:
      // Another trunk from above three quarters: with a limit of 100 that is at 76 pieces.
      return server::PiecesOf(me) > me.data.bagLimit * 3 / 4;
    case server::kShelf:
      // One shelf at shop levels 1 and 2, two from level 3, three from level 6.
      return owned < 1 + me.shop.shopLevel / 3;  // bins need room too
    case server::kResourceBin: {
      const ResourceBinUpgradeConfig* bin = rules_.bins.First(
          [&](const ResourceBinUpgradeConfig& row) { return row.type == kind.type_2 && row.level == 1; });
      // A bin he owns but keeps in the store also rules out a new one; WishForStoredBins brings
      // that one out for nothing.
      return bin && !IsMaterialHeld(bin->item_id) && !owned;
    }
    case server::kDecoration:
    case server::kCarpet:
      // One of each kind, for less than a fifth of his gold: with 1000 he would pay 199 but not
      // 200.
      return !owned &&
             kind.cost_num * 5 < me.data.gold;  // what only looks nice may cost a part of what he has
    default:
      return false;
  }
}

void Shopkeeper::WishForFurniture(std::vector<Purchase>& wishes) {
  const server::Player& me = Me();
  for (const FurnitureConfig* kind : rules_.furniture.All()) {
    if (!kind->is_show || kind->cost_type != FurnitureConfig::kGold || kind->unlock_lv > me.data.level)
      continue;
    // Pet houses go through a request of their own that takes no position, so they skip the count
    // and the search for room.
    if (kind->type_1 == server::kPetHouse) {
      if (IsAsked(MainTaskType::kOwnFurniture, kind->id))
        wishes.push_back({"a pet's house", kind->cost_num, [this] {
                            Request_User_BuyPetSlot request;
                            request.costType = FurnitureConfig::kGold;
                            return Do<Response_User_BuyPetSlot>("pets", request, kPurchase);
                          }});
      continue;
    }
    int owned = int(std::ranges::count(me.furniture, kind->id, &OneFurniture::furnitureId));
    if (!HasUseFor(*kind, owned) || !server::HasRoomFor(me, *kind, rules_)) continue;
    wishes.push_back({Concat("furniture ", kind->id), server::PriceOfNext(*kind, owned, rules_), [=, this] {
                        return PlaceFor(*kind, [&](int x, int y) {
                          Request_Design_Buy request;
                          request.designType = kind->type_1;
                          request.furnitureId = kind->id;
                          request.x = x;
                          request.y = y;
                          return Do<Response_Design_Buy>("furniture", request, kPurchase, false);
                        });
                      }});
  }
}

// Tries cells from the highest y and x downwards and hands the first that fits to put. If put is
// refused, no other cell is tried. The two lowest rows are left out: with cell_miny 0 the search
// ends at row 2.
bool Shopkeeper::PlaceFor(const FurnitureConfig& kind, const std::function<bool(int x, int y)>& put) {
  const ExtensionConfig& size = *rules_.shopSizes.Find(Me().shop.shopLevel);
  // Drawn up at the moment of buying, so it shows the shop as it is then and not as it was when
  // the wish was listed.
  server::FloorPlan plan(Me(), rules_);
  // Along the walls first: people have to pass.
  for (int y = size.cell_maxy; y >= size.cell_miny + 2; --y)
    for (int x = size.cell_maxx; x >= size.cell_minx; --x)
      if (plan.Fits(kind, x, y, 0)) return put(x, y);
  return false;
}

}  // namespace career
