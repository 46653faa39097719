// The shop is furnished, painted, upgraded and made larger.
#include "client/messages/DesignMessages.h"
#include "server/Bag.h"
#include "server/Deeds.h"
#include "server/FloorPlan.h"
#include "server/Lesson.h"
#include "server/Now.h"
#include "server/Shop.h"
#include "server/Street.h"
#include "server/Till.h"
#include "server/Told.h"
#include "server/Town.h"

namespace server {
namespace {

// The level is asked first, whatever the currency. A kGold piece for which IsPresent holds uses up
// one free use and no gold. A kVip piece takes no payment: the card or the VIP level only has to
// be good for it.
void PayFor(Turn& turn, const FurnitureConfig& kind, int price) {
  Player& player = turn.Change();
  Demand(player.data.level >= kind.unlock_lv, Refused::kLowLevel);
  switch (kind.cost_type) {
    case FurnitureConfig::kGold:
      if (!IsPresent(kind.id, player, turn.rules)) return turn.Pay(price, 0);
      --player.freeUses.freeDesignBuyCount;
      return;
    case FurnitureConfig::kGems:
      return turn.Pay(0, price);
    case FurnitureConfig::kVip:
      return Demand(IsCardGoodFor(kind, HasCard(player), player.vip.level), Refused::kNoMoney);
    default:
      throw Refusal(Refused::kNotYours, "not for sale");
  }
}

// ---- Pieces

int CountOf(const Player& player, const FurnitureConfig& kind, const Rules& rules) {
  // States are not looked at, so stored pieces count as owned too. A piece whose id has no row in
  // the table is left out.
  return int(std::ranges::count_if(player.furniture, [&](const OneFurniture& piece) {
    const FurnitureConfig* other = rules.furniture.Find(piece.furnitureId);
    return other && AreOneKind(*other, kind);
  }));
}

// Both are references: writing to placed changes the player's record, while kind stays the row
// found at first, even after Raise has given the piece another furnitureId.
struct Piece {
  OneFurniture& placed;
  const FurnitureConfig& kind;
};
Piece FindPiece(Turn& turn, int group, int uid) {
  Player& player = turn.Change();
  OneFurniture* found = FindIn(player.furniture, uid, &OneFurniture::furnitureUid);
  const FurnitureConfig* kind = found ? turn.rules.furniture.Find(found->furnitureId) : nullptr;
  // A uid that he does not own leaves kind null, so this one check covers a missing piece, a
  // missing row and a wrong group, and both pointers can be followed below.
  Demand(kind && kind->type_1 == group, Refused::kNotYours);
  return {*found, *kind};
}

Response_Design_Data ShowShop(Turn& turn, const Request_Design_Data&) {
  const Player& player = turn.Me();
  turn.Push(ShowRubbish(turn));
  Response_Design_Data reply;
  reply.shopData = Dated(player.shop, turn.now);
  reply.floorData = player.floor;
  reply.wallData = player.walls;
  for (const OneFurniture& piece : player.furniture) reply.furnitureList.push_back(Dated(piece, turn.now));
  return reply;
}

Response_Design_Buy Buy(Turn& turn, const Request_Design_Buy& request) {
  Player& player = turn.Change();
  const FurnitureConfig* kind = turn.rules.furniture.Find(request.furnitureId);
  Demand(kind && kind->is_show && kind->type_1 == request.designType && kind->type_1 >= kCarpet &&
             kind->type_1 != kPetHouse,
         Refused::kNotYours);
  // Counted before the new piece is added: with two owned, IsSoldOut and PriceOfNext both get 2.
  int owned = CountOf(player, *kind, turn.rules);
  Demand(!IsSoldOut(*kind, owned), Refused::kTooMany);
  Demand(HasRoomFor(player, *kind, turn.rules), Refused::kTooMany);
  Demand(HasBuildingFor(player, {.furnitureId = kind->id}, turn.rules), Refused::kNotNow,
         "the town has to grow first");
  Demand(FloorPlan(player, turn.rules).Fits(*kind, request.x, request.y, request.rotate), Refused::kNoRoom);
  PayFor(turn, *kind, PriceOfNext(*kind, owned, turn.rules));
  turn.reason = EItemLogReason::BuyFurniture;

  OneFurniture& bought = AddFurniture(player, kind->id, turn.rules);
  bought.state = kIdle;
  Response_Design_Buy reply;
  reply.furnitureId = kind->id;
  reply.x = bought.x = request.x;
  reply.y = bought.y = request.y;
  reply.rotate = bought.rotate = request.rotate;
  FillShelf(turn, bought);
  return reply;
}

// Also brings a stored piece back.
Response_Design_Move Move(Turn& turn, const Request_Design_Move& request) {
  auto [piece, kind] = FindPiece(turn, request.designType, request.uid);
  // Only a piece from the store has to pass the limit; moving one that stands already brings none
  // in.
  Demand(piece.state != kStored || HasRoomFor(turn.Me(), kind, turn.rules), Refused::kTooMany);
  Demand(FloorPlan(turn.Me(), turn.rules, request.uid).Fits(kind, request.x, request.y, request.rotate),
         Refused::kNoRoom);
  piece.x = request.x;
  piece.y = request.y;
  piece.rotate = request.rotate;
  // A piece that is being upgraded can be moved too and keeps its state and times; only a stored
  // one becomes idle and goes through FillShelf.
  if (piece.state == kStored) {
    piece.state = kIdle;
    FillShelf(turn, piece);
  }
  return {};
}

Response_Design_InStore Store(Turn& turn, const Request_Design_InStore& request) {
  auto [piece, kind] = FindPiece(turn, request.designType, request.uid);
  // kIdle shuts out pieces that are stored already, being upgraded or waiting for Finish; the
  // counter has to stay in any state.
  Demand(kind.type_1 != kCounter && piece.state == kIdle, Refused::kNotNow);
  PutInStore(turn.Change(), piece);
  Response_Design_InStore reply;
  reply.designType = request.designType;
  reply.uid = request.uid;
  return reply;
}

// ---- Upgrades

EItemLogReason ReasonOf(int group, bool isFinishing) {
  // isFinishing is true only from FinishAtOnce; gems paid in Upgrade are still logged as an
  // upgrade. Groups without a case of their own share the reasons of shelves.
  switch (group) {
    case kCounter:
      return isFinishing ? EItemLogReason::DesignCounterSpeedUp : EItemLogReason::CounterUpgrade;
    case kTrunk:
      return isFinishing ? EItemLogReason::DesignStoreBasketSpeedUp : EItemLogReason::StoreBasketUpgrade;
    case kResourceBin:
      return isFinishing ? EItemLogReason::DesignResBasketSpeedUp : EItemLogReason::ResBasketUpgrade;
    default:
      return isFinishing ? EItemLogReason::DesignShelfSpeedUp : EItemLogReason::ShelfUpgrade;
  }
}

// The next level may look different and need more room.
void Raise(Turn& turn, OneFurniture& piece) {
  const BaseUpgradeConfig* next = NextLevel(piece, turn.rules);
  const FurnitureConfig* kind = next ? turn.rules.furniture.Find(next->furniture_id) : nullptr;
  Demand(kind, Refused::kNotNow);
  // The floor is only asked when the furniture id changes. Nothing has been written to the piece
  // yet, so when the new look does not fit it stays kDone, and Finish can be tried again after
  // something was moved.
  Demand(next->furniture_id == piece.furnitureId ||
             FloorPlan(turn.Me(), turn.rules, piece.furnitureUid).Fits(*kind, piece.x, piece.y, piece.rotate),
         Refused::kNoRoom);
  piece.furnitureId = next->furniture_id;
  piece.level = next->level;
  piece.state = kIdle;
  piece.stateStartTime = piece.stateEndTime = 0;
  FillShelf(turn, piece);
}

// Gems raise the piece within this call, without asking for the shopkeeper's level or for other
// upgrades. Gold only starts the time: the piece turns kBusy and keeps its old level until Finish
// or FinishAtOnce calls Raise.
Response_Design_Upgrade Upgrade(Turn& turn, const Request_Design_Upgrade& request) {
  auto [piece, kind] = FindPiece(turn, request.designType, request.uid);
  const BaseUpgradeConfig* next = NextLevel(piece, turn.rules);
  Demand(piece.state == kIdle && next, Refused::kNotNow);
  Demand(HasBuildingFor(turn.Me(), piece, turn.rules), Refused::kNotNow, "the town has to grow first");
  turn.reason = ReasonOf(kind.type_1, false);
  if (request.useGem) {
    turn.Pay(0, next->diamond);
    Raise(turn, piece);
    return {};
  }
  const Player& player = turn.Me();
  Demand(player.data.level >= next->shopkeeper_level, Refused::kLowLevel);
  // A piece in kDone blocks the next upgrade as well, until it has been raised.
  Demand(
      std::ranges::none_of(player.furniture,
                           [](const OneFurniture& one) { return one.state == kBusy || one.state == kDone; }),
      Refused::kNotNow, "one at a time");
  turn.Pay(next->money, 0);
  piece.state = kBusy;
  piece.stateStartTime = turn.now;
  piece.stateEndTime = Later(turn.now, next->time);
  return {};
}

// The client's clock says that the time is over; it wants to see the piece in any case.
Response_Design_Refresh Refresh(Turn& turn, const Request_Design_Refresh& request) {
  turn.shown.insert(FindPiece(turn, request.designType, request.uid).placed.furnitureUid);
  return {};
}

Response_Design_Finish Finish(Turn& turn, const Request_Design_Finish& request) {
  auto [piece, kind] = FindPiece(turn, request.designType, request.uid);
  Demand(piece.state == kDone, Refused::kNotNow);
  Raise(turn, piece);
  Response_Design_Finish reply;
  reply.designType = request.designType;
  reply.uid = request.uid;
  return reply;
}

Response_Design_Immediately FinishAtOnce(Turn& turn, const Request_Design_Immediately& request) {
  auto [piece, kind] = FindPiece(turn, request.designType, request.uid);
  Demand(piece.state == kBusy || piece.state == kDone, Refused::kNotNow);
  turn.reason = ReasonOf(kind.type_1, true);
  // The price goes by the seconds left: with an end at 1600 and now at 1000, ForFurniture gets
  // 600. In kDone nothing is paid. This has to come before Raise, which sets stateEndTime to 0.
  if (piece.state == kBusy) turn.Pay(0, turn.rules.Gems().ForFurniture(piece.stateEndTime - turn.now));
  Raise(turn, piece);
  Response_Design_Immediately reply;
  reply.designType = request.designType;
  reply.uid = request.uid;
  return reply;
}

// ---- Floor and walls

// Gives the style to the player when he does not have it yet.
void BuyStyle(Turn& turn, int group, int id, std::vector<int>& owned) {
  // An id of 0 means that nothing is to be bought. A style he owns already returns here too, so
  // sending the same request twice neither charges twice nor lists the id twice.
  if (!id || std::ranges::count(owned, id)) return;
  const FurnitureConfig* kind = turn.rules.furniture.Find(id);
  Demand(kind && kind->type_1 == group && kind->is_show, Refused::kNotYours);
  PayFor(turn, *kind, kind->cost_num);
  turn.reason = group == kFloor ? EItemLogReason::BuyFloor : EItemLogReason::BuyWall;
  owned.push_back(id);
}

void DemandOwned(const std::vector<int>& owned, int id) {
  Demand(std::ranges::count(owned, id), Refused::kNotYours);
}

Response_Design_SetFloor ShowFloor(Turn& turn) {
  Response_Design_SetFloor reply;
  reply.floorData = turn.Me().floor;
  return reply;
}

Response_Design_SetWall ShowWalls(Turn& turn) {
  Response_Design_SetWall reply;
  reply.wallData = turn.Me().walls;
  return reply;
}

Response_Design_SetFloor SetFloor(Turn& turn, const Request_Design_SetFloor& request) {
  FloorData& floor = turn.Change().floor;
  // Buying comes first, so that a style bought in this request passes DemandOwned in the loop and
  // can be laid at once.
  BuyStyle(turn, kFloor, request.buyFloorId, floor.ownedFloorList);
  // Keyed by place: if (2, 3) is named twice, the later style wins. The last loop runs over the
  // tiles that the floor has, so a place outside it changes nothing.
  std::map<std::pair<int, int>, int> wanted;
  for (const OneFloor& tile : request.floorList) {
    DemandOwned(floor.ownedFloorList, tile.furnitureId);
    wanted[{tile.x, tile.y}] = tile.furnitureId;
  }
  for (OneFloor& tile : floor.floorList)
    if (auto style = wanted.find({tile.x, tile.y}); style != wanted.end()) tile.furnitureId = style->second;
  return ShowFloor(turn);
}

Response_Design_SetWall SetWall(Turn& turn, const Request_Design_SetWall& request) {
  WallData& walls = turn.Change().walls;
  BuyStyle(turn, kWallPaper, request.buyWallId, walls.ownedWallList);
  for (const OneWall& panel : request.wallList) {
    // Ownership is demanded even for a panel whose index is then skipped. With 8 panels the
    // indexes 0 to 7 are painted, and -1 or 8 is passed over without a refusal.
    DemandOwned(walls.ownedWallList, panel.furnitureId);
    if (panel.index >= 0 && size_t(panel.index) < walls.wallList.size())
      walls.wallList[size_t(panel.index)].furnitureId = panel.furnitureId;
  }
  return ShowWalls(turn);
}

// ---- A larger shop

template <class Reply>
Reply ShopOf(Turn& turn) {
  Reply reply;
  reply.shopData = Dated(turn.Me().shop, turn.now);
  return reply;
}

// Checks nothing itself: the callers have to see to the state, the payment and that there is a
// next size.
void Enlarge(Turn& turn) {
  Player& player = turn.Change();
  // Looked up before the level changes, since FollowWalls needs the old size: going from level 4
  // to 5, this is the row of 4.
  const ExtensionConfig& before = *turn.rules.shopSizes.Find(player.shop.shopLevel);
  // Everything but the level falls back to its default, which wipes the state and times of the
  // upgrade.
  player.shop = {.shopLevel = player.shop.shopLevel + 1};
  LayFloorAndWalls(player, turn.rules);
  // The client knows panels by their numbers: it has to have the new ones before the room grows, and pieces can only
  // follow once it has.
  turn.Push(ShowWalls(turn));
  for (int uid : FollowWalls(player, before, turn.rules)) {
    Response_Design_FurnitureChange change;
    change.furniture = Dated(*FindIn(player.furniture, uid, &OneFurniture::furnitureUid), turn.now);
    turn.PushAfter(std::move(change));
  }
}

Response_Design_ShopUpgrade UpgradeShop(Turn& turn, const Request_Design_ShopUpgrade& request) {
  Player& player = turn.Change();
  const ExtensionConfig* next = turn.rules.shopSizes.Find(player.shop.shopLevel + 1);
  // Only the shop's own state matters: pieces that are being upgraded do not hold it up, nor does
  // it hold up theirs.
  Demand(player.shop.state == kIdle && next, Refused::kNotNow);
  turn.reason = EItemLogReason::ShopUpgrade;
  if (request.useGem) {
    turn.Pay(0, next->diamond);
    Enlarge(turn);
  } else {
    Demand(player.data.level >= next->shopkeeper_level, Refused::kLowLevel);
    turn.Pay(next->money, 0);
    player.shop.state = kBusy;
    player.shop.stateStartTime = turn.now;
    player.shop.stateEndTime = Later(turn.now, next->time);
  }
  return ShopOf<Response_Design_ShopUpgrade>(turn);
}

Response_Design_ShopRefresh RefreshShop(Turn& turn, const Request_Design_ShopRefresh&) {
  return ShopOf<Response_Design_ShopRefresh>(turn);
}

Response_Design_ShopFinish FinishShop(Turn& turn, const Request_Design_ShopFinish&) {
  Demand(turn.Me().shop.state == kDone, Refused::kNotNow);
  Enlarge(turn);
  return ShopOf<Response_Design_ShopFinish>(turn);
}

Response_Design_ShopImmediately FinishShopAtOnce(Turn& turn, const Request_Design_ShopImmediately&) {
  const ShopData& shop = turn.Change().shop;
  Demand(shop.state == kBusy || shop.state == kDone, Refused::kNotNow);
  turn.reason = EItemLogReason::ShopUpgrade;
  // Has to stand before Enlarge, which resets stateEndTime. The name shop refers to the record
  // itself, so afterwards it shows the new level.
  if (shop.state == kBusy) turn.Pay(0, turn.rules.Gems().ForFurniture(shop.stateEndTime - turn.now));
  Enlarge(turn);
  return ShopOf<Response_Design_ShopImmediately>(turn);
}

// ---- Goods on shelves

Response_Design_OnShelf PutOnShelf(Turn& turn, const Request_Design_OnShelf& request) {
  OneFurniture& shelf = FindPiece(turn, kShelf, request.shelfUid).placed;
  BagEquip* equip = FindEquip(turn.Change(), request.equipUid);
  // Two steps lead from the bag to the drawing: equipId finds the piece with its quality, and the
  // equip_id of that finds the drawing. If either is missing, the request is refused below.
  const EquipQualityConfig* piece = equip ? turn.rules.pieces.Find(equip->equipId) : nullptr;
  const EquipDrawingsConfig* drawing = piece ? turn.rules.drawings.Find(piece->equip_id) : nullptr;
  Demand(drawing && FreeCount(*equip) > 0, Refused::kNotYours);
  std::vector<int> kinds = KindsAt(shelf, request.fieldId, turn.rules);
  Demand(!kinds.empty(), Refused::kNoRoom);
  Demand(std::ranges::count(kinds, drawing->sub_type), Refused::kNotNow);
  shelf.equipList.push_back({request.fieldId, equip->equipUid, equip->equipId, piece->quality});
  // The list on the shelf and this count have to change together; TakeOffShelf undoes both, but
  // not the deed.
  ++equip->onShelfCount;
  Did(turn.Change(), Deed::kStock, drawing->id);
  return {};
}

Response_Design_OffShelf TakeOffShelf(Turn& turn, const Request_Design_OffShelf& request) {
  OneFurniture& shelf = FindPiece(turn, kShelf, request.shelfUid).placed;
  auto shown = std::ranges::find(shelf.equipList, request.fieldId, &ShelfEquip::fieldId);
  Demand(shown != shelf.equipList.end() && shown->equipUid == request.equipUid, Refused::kNotYours);
  // If the bag no longer has the equipment, the field is cleared all the same. The erase comes
  // last, as shown points into the list.
  if (BagEquip* equip = FindEquip(turn.Change(), shown->equipUid)) --equip->onShelfCount;
  shelf.equipList.erase(shown);
  return {};
}

const Commands kCommands{
    ShowShop, Buy,     Move,        Store,       Upgrade,    Refresh,          Finish,     FinishAtOnce,
    SetFloor, SetWall, UpgradeShop, RefreshShop, FinishShop, FinishShopAtOnce, PutOnShelf, TakeOffShelf};
// Each pairs a part of the player's record with a function that builds its message from the record
// alone, so none of these functions may come to depend on what a request says.
const Told kToldShop{RefreshShop, &Player::shop};
const Told kToldFloor{ShowFloor, &Player::floor};
const Told kToldWalls{ShowWalls, &Player::walls};

}  // namespace
}  // namespace server
