/*
 * Keeps the player's shop in step with the server while it is being redesigned. Moves of furniture
 * and new floors are shown at once and then sent, and the pending fields remember what is
 * unanswered and what to go back to after a refusal. Wallpaper and purchases are not shown early
 * and only wait in their own lists. Moves and purchases are matched to their answers by order
 * alone, so a sent one has to be counted off exactly once, by a reply or by the failure callback
 * set in Init.
 */
#include "client/stores/ShopDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/net/Ask.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/ItemBagProxy.h"

namespace game {

using Design = GameEventType::ShopDesignEvent;

void ShopDataProxy::Init() {
  shopData = Make<IndoorData>();
  // The shop is looked up anew on each call, so this still works after Clear, when the level reads
  // as 0.
  gameFacts.shopLevel = [] {
    auto& shop = ShopDataProxy::inst()->shopData;
    return shop ? shop->shopLevel : 0;
  };
  pendingMoves_.clear();
  confirmedPlaces_.clear();
  pendingFloors_ = pendingWalls_ = 0;
  pendingPapers_.clear();
  pendingPurchases_.clear();
  lateEquips_.clear();
  ItemBagProxy* bag = ItemBagProxy::inst();
  // The old listener goes first, so that a second Init does not leave two of them calling
  // ShowLateEquips.
  bag->onNewStack.Remove(bag_);
  bag_ = bag->onNewStack.Add(this, [this](int equipId) { ShowLateEquips(equipId); });
  // Nobody gets into the shop without it.
  OnReply(this, &ShopDataProxy::OnResponseDesignData, AskAgain<Request_Design_Data>());
  // The last argument is for a request that fails without a reply. It has to count the move off
  // just as a reply would, or later answers would be matched with the wrong move.
  OnReply(this, &ShopDataProxy::OnResponseDesignMove, [this] { MoveAnswered(false); });
  OnReply(this, &ShopDataProxy::OnResponseDesignFurnitureChange);
  OnReply(this, &ShopDataProxy::ChangeShelfEquipList);
  OnReply(this, &ShopDataProxy::onDesignInStoreResp, [this] { onRefused.Fire(); });
  OnReply(this, &ShopDataProxy::OnDesignSetFloorResp, [this] { FloorAnswered(nullptr); });
  OnReply(this, &ShopDataProxy::OnDesignSetWallResp, [this] { WallsAnswered(false); });
  OnReply(this, &ShopDataProxy::onDesignBuy, [this] { BuyAnswered(false); });
}

// A closed window may still hold a piece, which must not ask then.
void ShopDataProxy::Clear() {
  if (shopData)
    for (auto& [uid, piece] : shopData->allIndoorEntity) piece->upgraded.Clear();
  shopData = nullptr;
  mapdataIsReady = false;
}

// ---- What the player changes

void ShopDataProxy::requestLayout() {
  // A layout already held is announced at once. The reply then refreshes it without a second
  // ServerData_Ready, since mapdataIsReady is already true.
  Send(Request_Design_Data());
  if (mapdataIsReady) Trigger(Design::ServerData_Ready);
}

void ShopDataProxy::setFurniturePos(int uid, int x, int y, int dir) {
  auto item = GetFuriture(uid);
  if (!item) return;
  // try_emplace keeps the first place while several moves are on the way: dragging a piece from x
  // 2 to 5 and then to 7 leaves 2 here. This must come before the state is changed below, or a
  // refusal could not put the piece back into storage.
  confirmedPlaces_.try_emplace(uid, ItemPlace{item->x, item->y, item->dir, item->state});
  if (item->IsStored()) item->state = kItemState::Idle;
  pendingMoves_.push_back({uid, {x, y, dir, item->state}});
  item->x = x;
  item->y = y;
  item->dir = dir;
  moveItem(item->type, uid, x, y, dir);
}

// Answers come in the order of the requests. What was shown early is undone when none of them is left that could
// confirm it.
void ShopDataProxy::MoveAnswered(bool agreed) {
  if (pendingMoves_.empty()) return;
  auto [uid, place] = pendingMoves_.front();
  pendingMoves_.pop_front();
  // An agreed move becomes the new fallback. With moves from 2 to 5 and then to 7, a yes to the
  // first and a no to the second bring the piece back to 5, not to 2.
  if (agreed) confirmedPlaces_[uid] = place;
  if (std::ranges::any_of(pendingMoves_, [uid = uid](auto& move) { return move.first == uid; })) return;
  ItemPlace confirmed = confirmedPlaces_[uid];
  confirmedPlaces_.erase(uid);
  auto item = GetFuriture(uid);
  if (agreed || !item) return;
  item->x = confirmed.x;
  item->y = confirmed.y;
  item->dir = confirmed.dir;
  // A move changes the state only when it takes a piece out of storage, so only that is undone.
  // Another state may have been updated by the server meanwhile and stays.
  if (confirmed.state == kItemState::Stored) item->state = kItemState::Stored;
  Trigger(Design::Furniture_Data_Update, uid, false);
  onRefused.Fire();
}

void ShopDataProxy::moveItem(kTileGroupType type, int uid, int x, int y, int rot) {
  Request_Design_Move request;
  request.designType = int(type);
  request.uid = uid;
  request.x = x;
  request.y = y;
  request.rotate = rot;
  SendInTurn(request);
}

void ShopDataProxy::buyItem(int furnitureId, kTileGroupType type, int x, int y, int rot) {
  Request_Design_Buy request;
  request.designType = int(type);
  request.furnitureId = furnitureId;
  request.x = x;
  request.y = y;
  request.rotate = rot;
  pendingPurchases_.push_back(furnitureId);
  SendInTurn(request);
}

void ShopDataProxy::setFloor(const CellRect& rect, int floorId, bool buy) {
  if (floorId <= 0 || !shopData) return;
  // Taken before the tiles change, and only when nothing is on the way, since otherwise the shown
  // floor already holds unconfirmed tiles.
  if (pendingFloors_++ == 0) confirmedFloor_ = ShownFloor();
  for (auto& tile : shopData->floorList)
    if (rect.ContainsWithoutLast(tile->x, tile->y)) tile->SetConfig(floorId);
  onFloor.Fire();
  SendFloor(buy ? floorId : 0);
}

FloorData ShopDataProxy::ShownFloor() const {
  FloorData floor{shopData->OwnedFloorList, {}};
  for (auto& tile : shopData->floorList) floor.floorList.push_back({tile->x, tile->y, tile->id});
  return floor;
}

// What was shown early stays until the last request on the way is answered.
void ShopDataProxy::FloorAnswered(const FloorData* agreed) {
  if (!shopData || (!agreed && pendingFloors_ == 0)) return;
  if (!agreed) onRefused.Fire();
  if (agreed) confirmedFloor_ = *agreed;
  shopData->OwnedFloorList = confirmedFloor_.ownedFloorList;
  // With two requests on the way and the first agreed, the count goes from 2 to 1 and the tiles
  // stay as shown. If the second is refused, it reaches 0 and the floor of the first answer is
  // laid.
  pendingFloors_ = std::max(pendingFloors_ - 1, 0);
  if (pendingFloors_ > 0) return;
  shopData->InitIndoorFloorData(confirmedFloor_);
  onFloor.Fire();
}

void ShopDataProxy::SendFloor(int buyFloorId) {
  Request_Design_SetFloor request;
  request.buyFloorId = buyFloorId;
  request.floorList = ShownFloor().floorList;
  Send(request);
}

void ShopDataProxy::requestFloor() {
  if (!shopData) return;
  shopData->updateBaseMapFloor();
  if (pendingFloors_++ == 0) confirmedFloor_ = ShownFloor();
  SendFloor(0);
}

void ShopDataProxy::SetWall(int start, int count, int wallId, bool buy) {
  if (wallId > 0 && shopData) SendWall(start, count, wallId, buy ? wallId : 0);
}

void ShopDataProxy::requestWall() {
  if (!shopData) return;
  shopData->updateBaseMapWall();
  SendWall(0, 0, 0, 0);
}

void ShopDataProxy::SendWall(int start, int count, int wallId, int buyWallId) {
  Request_Design_SetWall request;
  request.buyWallId = buyWallId;
  ++pendingWalls_;
  for (auto& piece : shopData->wallPaperList) {
    // The range is half open: start 2 and count 3 cover the pieces 2, 3 and 4. The piece itself is
    // not touched, so a refusal leaves nothing to undo.
    if (piece->index >= start && piece->index < start + count) pendingPapers_[piece->index] = wallId;
    auto paper = pendingPapers_.find(piece->index);
    // If piece 3 was just given paper 7 and piece 4 now gets 8, this request must name 7 for piece
    // 3 too, or it would take the first change back.
    int id = paper == pendingPapers_.end() ? piece->id : paper->second;
    request.wallList.push_back({piece->x, piece->y, id, piece->index});
  }
  Send(request);
}

void ShopDataProxy::updateShopData(const ShopData& data) {
  if (!shopData) return;
  shopData->setShopData(data);
  // The player may be elsewhere: nobody else does it then.
  shopData->updateBaseMapFloor();
  shopData->updateBaseMapWall();
  Trigger(GameEventType::ExtensionEvent::EXTENSION_CALLTAO_SHOPUPGRADE);
}

OneFurniture ShopDataProxy::WithPendingMove(const OneFurniture& told) {
  // Searched from the back, since the newest move of a piece is the one on show.
  auto move = std::ranges::find(pendingMoves_.rbegin(), pendingMoves_.rend(), told.furnitureUid,
                                &std::pair<int, ItemPlace>::first);
  if (move == pendingMoves_.rend()) return told;
  confirmedPlaces_[told.furnitureUid] = {told.x, told.y, told.rotate, kItemState(told.state)};
  OneFurniture record = told;
  record.x = move->second.x;
  record.y = move->second.y;
  record.rotate = move->second.dir;
  // A server that has not seen the move may still call the piece stored, though it already stands
  // in the shop here. Other states are taken as told.
  if (kItemState(told.state) == kItemState::Stored) record.state = int(move->second.state);
  return record;
}

void ShopDataProxy::updateFurnitureData(const OneFurniture& told) {
  if (!shopData) return;
  OneFurniture record = WithPendingMove(told);
  auto known = GetFuriture(record.furnitureUid);
  bool changed = known && known->id != record.furnitureId;
  // Equipment held back for this shelf is older than this record and must not be replayed on top
  // of it.
  std::erase_if(lateEquips_, [&](auto& late) { return late->shelfUid == record.furnitureUid; });
  shopData->SetFurnitureData(record);
  Trigger(Design::Furniture_Data_Update, record.furnitureUid, changed);
}

// ---- Replies

void ShopDataProxy::OnResponseDesignData(const Reply<Response_Design_Data>& reply) {
  if (!shopData) return;
  if (reply->errorCode) {
    LogError("The server does not give the shop: ", reply->errorCode);
    onShopRefused.Fire();
    return AskAgain<Request_Design_Data>(kAfterRefusal)();
  }
  lateEquips_.clear();
  std::vector<OneFurniture> furniture;
  for (const OneFurniture& told : reply->furnitureList) furniture.push_back(WithPendingMove(told));
  // Sorted by furniture, then by level: (5,2), (3,1), (5,1) become (3,1), (5,1), (5,2). Equal ones
  // keep the server's order.
  std::ranges::stable_sort(furniture, {},
                           [](const OneFurniture& one) { return std::pair(one.furnitureId, one.level); });
  shopData->InitIndoorData(reply->shopData, reply->floorData, reply->wallData, furniture);
  // Set before the event below, because GetEntitys and GetCounter give null until then.
  hasIndoorData = true;
  if (!std::exchange(mapdataIsReady, true)) Trigger(Design::ServerData_Ready);
}

void ShopDataProxy::OnResponseDesignMove(const Reply<Response_Design_Move>& reply) {
  MoveAnswered(reply->errorCode == 0);
  if (!reply->errorCode) Trigger(Design::Set_DesignChangedFlag);
}

void ShopDataProxy::OnResponseDesignFurnitureChange(const Reply<Response_Design_FurnitureChange>& reply) {
  if (reply->errorCode) return;
  updateFurnitureData(reply->furniture);
  Trigger(Design::Set_DesignChangedFlag);
}

void ShopDataProxy::onDesignInStoreResp(const Reply<Response_Design_InStore>& reply) {
  reply->errorCode ? onRefused.Fire() : Trigger(Design::Store_Result, reply->uid, reply->designType);
}

void ShopDataProxy::OnDesignSetFloorResp(const Reply<Response_Design_SetFloor>& reply) {
  FloorAnswered(reply->errorCode ? nullptr : &reply->floorData);
}

void ShopDataProxy::OnDesignSetWallResp(const Reply<Response_Design_SetWall>& reply) {
  if (shopData && !reply->errorCode) shopData->InitIndoorWallPaperData(reply->wallData);
  WallsAnswered(reply->errorCode == 0);
}

void ShopDataProxy::WallsAnswered(bool agreed) {
  pendingWalls_ = std::max(pendingWalls_ - 1, 0);
  if (!pendingWalls_) pendingPapers_.clear();
  onWalls.Fire(agreed);
  if (!agreed) onRefused.Fire();
}

void ShopDataProxy::BuyAnswered(bool agreed) {
  if (pendingPurchases_.empty()) return;
  // A failed request brings no reply that could name the furniture, so it is read from the front
  // of the queue.
  int furnitureId = pendingPurchases_.front();
  pendingPurchases_.pop_front();
  if (agreed) return;
  onPurchaseRefused.Fire(furnitureId);
  onRefused.Fire();
}

void ShopDataProxy::onDesignBuy(const Reply<Response_Design_Buy>& reply) {
  constexpr int kCrystalBin = 20001, kWoodBin = 18001;
  BuyAnswered(reply->errorCode == 0);
  const FurnitureConfig* row =
      reply->errorCode ? nullptr : FurnitureConfigManager::inst()->getConfig(reply->furnitureId);
  if (!row) return;
  if (row->id == kCrystalBin) LogGameEvent("Res_Chemical");
  if (row->id == kWoodBin) LogGameEvent("Res_Woodbin");
  if (row->type_1 == int(kTileGroupType::Furniture)) LogGameEvent("Decorate");
}

void ShopDataProxy::ChangeShelfEquipList(const Reply<Response_Design_ShelfEquipChange>& reply) {
  auto shelf = GetFuriture(reply->shelfUid);
  if (!shelf) return;
  auto& list = shelf->equipList;
  // What was at this place goes first. An onOrOff of 1 then puts the new piece there, and another
  // value leaves the place empty.
  auto there = std::ranges::find(list, reply->shelfEquip.fieldId, &ShelfEquip::fieldId);
  if (there != list.end()) list.erase(there);
  // A newer change for the same place replaces one that was held back. This also takes out the
  // change that ShowLateEquips is replaying, and it is added again below if the bag still lacks
  // the piece.
  std::erase_if(lateEquips_, [&](auto& late) {
    return late->shelfUid == reply->shelfUid && late->shelfEquip.fieldId == reply->shelfEquip.fieldId;
  });
  if (reply->onOrOff == 1) {
    if (ItemBagProxy::inst()->GetEquipItem(reply->shelfEquip.equipId)) {
      list.push_back(reply->shelfEquip);
    } else {
      LogError("货架上架装备时 未在本地缓存找到该装备 equipId:", reply->shelfEquip.equipId,
               "   前端货架装备列表不添加此装备");
      lateEquips_.push_back(reply);
    }
  }
  Trigger(GameEventType::FurnitureDisplayEvent::ShelfChange_Equip, shelf, reply);
}

void ShopDataProxy::ShowLateEquips(int equipId) {
  auto isHere = [equipId](auto& late) { return late->shelfEquip.equipId == equipId; };
  std::vector<Reply<Response_Design_ShelfEquipChange>> here;
  // Copied out first, because ChangeShelfEquipList erases from lateEquips_ and may add to it,
  // which would break a loop over the vector itself.
  std::ranges::copy_if(lateEquips_, std::back_inserter(here), isHere);
  for (auto& change : here) ChangeShelfEquipList(change);
}

}  // namespace game
