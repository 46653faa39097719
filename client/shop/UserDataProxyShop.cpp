// The shop section of the player's store.
#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/furniture/Furniture.h"
#include "client/furniture/FurnitureUpgradeSystem.h"
#include "client/items/ItemBagProxy.h"
#include "client/platform/PlatformManager.h"
#include "client/player/AccountDataProxy.h"
#include "client/player/UserDataProxy.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Tips.h"

namespace game {
namespace {

using Design = GameEventType::ShopDesignEvent;
using Items = IndoorData::Items;

// Stands for no uid. GetOneFuritureUid takes the larger of two results, so this has to stay below
// the real uids.
constexpr int kNone = -1;

// Collects uids in the order of the list. A missing list counts as an empty one, which lets
// callers pass on what GetEntitys returns before the shop's data has come.
template <class Fits>
std::vector<int> UidsWhere(const Items* list, Fits fits) {
  std::vector<int> uids;
  if (!list) return uids;
  for (auto& item : *list)
    if (fits(*item)) uids.push_back(item->uid);
  return uids;
}

std::vector<int> Standing(const Items* list) {
  return UidsWhere(list, [](const ShopDesignItem& item) { return !item.IsStored(); });
}

int AnyOf(const std::vector<int>& uids) { return uids.empty() ? kNone : uids[RandomBelow(int(uids.size()))]; }
int FirstOf(const std::vector<int>& uids) { return uids.empty() ? kNone : uids[0]; }

// Draws without repeating: each uid leaves the private copy once it is drawn. From 1, 2, 3, 4 with
// 2 excluded and a count of 5 it returns 1, 3 and 4 in random order. A count of zero or less draws
// nothing.
std::vector<int> SomeOf(std::vector<int> uids, int count, const std::vector<int>& excluded) {
  std::erase_if(uids, [&](int uid) { return std::ranges::count(excluded, uid) > 0; });
  std::vector<int> drawn;
  while (int(drawn.size()) < count && !uids.empty()) {
    auto pick = uids.begin() + RandomBelow(int(uids.size()));
    drawn.push_back(*pick);
    uids.erase(pick);
  }
  return drawn;
}

// A shelf qualifies as soon as one piece on it fits, and it is listed once however many do.
template <class Fits>
std::vector<int> ShelvesWith(const Items* shelves, Fits fits) {
  return UidsWhere(shelves,
                   [&](const ShopDesignItem& shelf) { return std::ranges::any_of(shelf.equipList, fits); });
}

// What the bins in the shop hold together.
std::optional<std::pair<int64_t, int64_t>> StockOf(int itemId) {
  auto item = ItemBagProxy::inst()->GetItem(itemId);
  const Items* bins = UserDataProxy::inst()->GetEntitys(kTileGroupType::ResourceBin);
  // No value means that the item or the bins are unknown. Bins that all hold something else still
  // give a value, with a limit of 0.
  if (!item || !bins) return std::nullopt;
  int64_t limit = 0;
  for (auto& bin : *bins) {
    // Only bins for this item count, each with the capacity of its own level: two that store 100
    // and 150 give a limit of 250. A bin without a row in the table adds nothing.
    const auto* row = bin->resItemId() == itemId ? ResourceBinUpgradeConfigManager::inst()->getConfigByType(
                                                       bin->config->type_2, bin->level)
                                                 : nullptr;
    if (row) limit += row->store;
  }
  return std::pair(item->count, limit);
}

}  // namespace

void UserDataProxy::SetUpShop() {
  shopData = Make<IndoorData>();
  gameFacts.stock = StockOf;
  gameFacts.shopLevel = [] {
    auto& shop = UserDataProxy::inst()->shopData;
    return shop ? shop->shopLevel : 0;
  };
  // Replies are matched to requests by their order alone, so entries left from before would be
  // paired with the wrong answers.
  pendingMoves_.clear();
  confirmedPlaces_.clear();
  pendingFloors_ = 0;
  pendingPurchases_.clear();
  // Nobody gets into the shop without it.
  OnReply(this, &UserDataProxy::OnResponseDesignData, [this] {
    // The request is repeated from a timer, and only while the account is logged in.
    GameTimer::inst()->AddTimer(this, 1, 1, [] {
      if (AccountDataProxy::inst()->isLogined) Send(Request_Design_Data());
    });
  });
  // The extra function settles the oldest move as refused, so that the queue keeps in step with
  // the answers. Floors and purchases do the same below.
  OnReply(this, &UserDataProxy::OnResponseDesignMove, [this] { MoveAnswered(false); });
  OnReply(this, &UserDataProxy::OnResponseDesignFurnitureChange);
  OnReply(this, &UserDataProxy::ChangeShelfEquipList);
  OnReply(this, &UserDataProxy::onDesignInStoreResp);
  OnReply(this, &UserDataProxy::OnDesignSetFloorResp, [this] { FloorAnswered(nullptr); });
  OnReply(this, &UserDataProxy::OnDesignSetWallResp, [this] { RedrawWalls(); });
  OnReply(this, &UserDataProxy::onDesignBuy, [this] { BuyAnswered(false); });
}

// ---- Questions

IndoorData::Item UserDataProxy::GetFuriture(int uid) const {
  return shopData ? shopData->GetFuriture(uid) : nullptr;
}

// Null until the first full set of data has arrived, even though `shopData` exists from SetUpShop
// on.
const Items* UserDataProxy::GetEntitys(kTileGroupType type) const {
  return shopData && hasIndoorData ? shopData->GetEntitys(type) : nullptr;
}

IndoorData::Item UserDataProxy::GetCounter() const {
  return shopData && hasIndoorData ? shopData->counter : nullptr;
}

bool UserDataProxy::CheckStorableType(kTileGroupType type) const {
  // Compares positions in the enumeration, so a type inserted between these two becomes storable
  // as well.
  return type >= kTileGroupType::Counter && type <= kTileGroupType::ResourceBin;
}

// Storable types are counted by kind, so pieces with other ids but the same `type_2` are included;
// the rest must have exactly this id. Pieces in storage count too, and an unknown id gives 0.
int UserDataProxy::GetFuritureCount(int furnitureId) const {
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(furnitureId);
  if (!row) return 0;
  bool byKind = CheckStorableType(kTileGroupType(row->type_1));
  return int(UidsWhere(GetEntitys(kTileGroupType(row->type_1)), [&](const ShopDesignItem& item) {
               return byKind ? item.config && item.config->type_2 == row->type_2 : item.id == furnitureId;
             }).size());
}

int UserDataProxy::GetResourceBinCount(int resItemId) const {
  return int(UidsWhere(GetEntitys(kTileGroupType::ResourceBin), [&](const ShopDesignItem& item) {
               return item.resItemId() == resItemId;
             }).size());
}

// Includes an upgrade that is over but not yet collected. Here nothing found is reported as 0 and
// not as -1, which is what the outer maximum does.
int UserDataProxy::GetCurrentUpgradefurniture() const {
  return std::max(0, FirstOf(UidsWhere(shopData ? &shopData->allIndoorEntity : nullptr, [](auto& item) {
                    return item.state == kItemState::Upgrading || item.state == kItemState::Upgraded;
                  })));
}

// Steps through the standing pieces in a ring. Of three, left of place 0 is (0 + 2) % 3 = 2, and
// right of place 2 is (2 + 1) % 3 = 0. A single piece is its own neighbour.
IndoorData::Item UserDataProxy::getNearFurniture(int uid, kTileGroupType type, bool isLeft) const {
  auto uids = Standing(GetEntitys(type));
  if (uids.empty()) return nullptr;
  int count = int(uids.size()), place = int(std::ranges::find(uids, uid) - uids.begin());
  // From one that is not there any more it goes on at the first or the last.
  int next = place == count ? (isLeft ? count - 1 : 0) : (place + (isLeft ? count - 1 : 1)) % count;
  return GetFuriture(uids[next]);
}

// ---- Where people may go

int UserDataProxy::GetOneShelfUid() const { return AnyOf(Standing(GetEntitys(kTileGroupType::Shelf))); }
int UserDataProxy::GetOneDecorUid() const { return AnyOf(Standing(GetEntitys(kTileGroupType::Furniture))); }

int UserDataProxy::GetOneFuritureUid() const {
  int decor = GetOneDecorUid(), shelf = GetOneShelfUid();
  // With one of them missing, the larger value is the one that exists; with both missing it is
  // still -1.
  if (decor == kNone || shelf == kNone) return std::max(decor, shelf);
  return RandomBelow(2) ? decor : shelf;
}

int UserDataProxy::GetOneEmptyShelfUid() const {
  return AnyOf(
      UidsWhere(GetEntitys(kTileGroupType::Shelf), [](auto& shelf) { return shelf.equipList.empty(); }));
}

int UserDataProxy::GetOneShelfUid(const std::string& equipUid) const {
  return FirstOf(GetShelfUidsByEquipUid(equipUid));
}

std::vector<int> UserDataProxy::GetShelfUidsByEquipUid(const std::string& equipUid) const {
  return ShelvesWith(GetEntitys(kTileGroupType::Shelf),
                     [&](auto& equip) { return equip.equipUid == equipUid; });
}

std::vector<int> UserDataProxy::GetShelfUidsByEquipId(int equipId) const {
  return ShelvesWith(GetEntitys(kTileGroupType::Shelf),
                     [&](auto& equip) { return equip.equipId == equipId; });
}

// Looks for a shelf that takes this kind of equipment at its present level, since the kinds
// allowed on a place come from the row for the shelf's type and level.
int UserDataProxy::GetOneShelfUid(int equipSubType) const {
  return FirstOf(UidsWhere(GetEntitys(kTileGroupType::Shelf), [&](const ShopDesignItem& shelf) {
    const auto* row =
        shelf.config ? ShelfUpgradeConfigManager::inst()->getConfigByType(shelf.config->type_2, shelf.level)
                     : nullptr;
    for (int place = 1; row && place <= 12; ++place) {
      // A place counts only if its list is filled and begins with a number above zero; otherwise
      // its further entries are not looked at.
      auto kinds = row->getFieldByLevel(place);
      if (!kinds.empty() && kinds[0] > 0 && std::ranges::count(kinds, equipSubType)) return true;
    }
    return false;
  }));
}

std::vector<int> UserDataProxy::GetRanShelfUids(int count, const std::vector<int>& excluded) const {
  return SomeOf(Standing(GetEntitys(kTileGroupType::Shelf)), count, excluded);
}

std::vector<int> UserDataProxy::GetRanDecorUids(int count, const std::vector<int>& excluded) const {
  return SomeOf(Standing(GetEntitys(kTileGroupType::Furniture)), count, excluded);
}

// The result begins with the excluded uids, followed by the new ones. Shelves make up for
// decorations that are lacking: with a count of 5 and a `decorCount` of 3, but only 2 decorations
// to be had, 3 shelves are drawn.
std::vector<int> UserDataProxy::GetRanFuritureUids(int count, int decorCount,
                                                   const std::vector<int>& excluded) const {
  std::vector<int> uids = excluded;
  auto decors = GetRanDecorUids(decorCount, excluded);
  auto shelves = GetRanShelfUids(count - int(decors.size()), excluded);
  uids.insert(uids.end(), decors.begin(), decors.end());
  uids.insert(uids.end(), shelves.begin(), shelves.end());
  return uids;
}

// Callers have to look at `trunkUid`: without a trunk or a map it is -1, and the zero position
// returned then is no real place.
Vec3 UserDataProxy::GetOneTrunkPosition(int& trunkUid) const {
  auto trunk = GetFuriture(AnyOf(UidsWhere(GetEntitys(kTileGroupType::Trunk), [](auto&) { return true; })));
  trunkUid = trunk && IndoorMap::inst() ? trunk->uid : kNone;
  if (trunkUid == kNone) return {};
  return MapUtils::CellPosToCenterPos(MapUtils::IndoorCellposToMapCellPos({trunk->x, trunk->y, 0}));
}

// Says whether the next level has room where the piece stands. A refusal has side effects: it may
// select the piece, switch to furniture editing, and it shows a tip.
bool UserDataProxy::FurnitureCanUpgradeFinish(int furnitureUid) {
  auto item = GetFuriture(furnitureUid);
  IndoorMap* map = IndoorMap::inst();
  const BaseUpgradeConfig* next =
      item && map ? FurnitureUpgradeSystem::LevelOf(*item, item->level + 1) : nullptr;
  if (!next) return false;
  // A level that keeps the furniture id keeps the same furniture row, so there is no other size to
  // check.
  if (next->furniture_id == item->id) return true;
  Ref<Furniture> furniture = map->GetFunitures(furnitureUid);
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(next->furniture_id);
  if (!furniture || !row) return false;
  // It does not stand in its own way.
  MapCell cell = furniture->cellpos;
  // The piece's own cells are freed for the check and taken again right after it, before any
  // return. A selected piece is left out of both steps; changing one condition without the other
  // would leave the grid wrong.
  if (!furniture->isSelected) map->SetIndoorGridFlags(furnitureUid, cell.x, cell.y, furniture->dir, 0);
  bool fits = map->CheckFurnituresOccGrid(row, cell.x, cell.y, furniture->dir);
  if (!furniture->isSelected) map->SetIndoorGridFlags(furnitureUid, cell.x, cell.y, furniture->dir, 1);
  if (fits) return true;

  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (design && design->currEntityUid() != furnitureUid) {
    Trigger(GameEventType::MainlineTaskEvent::HIDEMAINLINEUI);
    // The piece is picked only when nothing else is selected. Another selected piece stays
    // selected, but the mode still changes to furniture editing.
    if (design->currEntityUid() == kNone) {
      Trigger(Design::PICK_ITEM, furnitureUid);
      furniture->OnSelected();
    }
    if (design->shopDesignMode != DesignMode::FurnitureEdit)
      Trigger(Design::EDITMODE_CHANGE, DesignMode::FurnitureEdit, furnitureUid);
  }
  ShowTip("空间不足以升级", {}, GUIHelper::GetColorByColorHex("FFD907"));
  return false;
}

// ---- What the player changes

void UserDataProxy::requestLayout() {
  Send(Request_Design_Data());
  // With data from an earlier reply the listeners can begin at once. On the first load the event
  // comes from OnResponseDesignData instead.
  if (mapdataIsReady) Trigger(Design::ServerData_Ready);
}

// Shows the move before the server has agreed and remembers what is needed to take it back.
void UserDataProxy::setFurniturePos(int uid, int x, int y, int dir) {
  auto item = GetFuriture(uid);
  if (!item) return;
  // Keeps an entry that is already there. If a piece goes from (2, 3) to (4, 3) and then to (5, 3)
  // before any answer, the place to return to remains (2, 3), the last one the server knew.
  confirmedPlaces_.try_emplace(uid, ItemPlace{item->x, item->y, item->dir});
  pendingMoves_.push_back({uid, {x, y, dir}});
  item->x = x;
  item->y = y;
  item->dir = dir;
  moveItem(item->type, uid, x, y, dir);
}

// Answers come in the order of the requests. What was shown early is undone when none of them is left that could
// confirm it.
void UserDataProxy::MoveAnswered(bool agreed) {
  if (pendingMoves_.empty()) return;
  auto [uid, place] = pendingMoves_.front();
  pendingMoves_.pop_front();
  // Agreement moves the fallback forward. In the example above, if the first move is agreed and
  // the second refused, the piece returns to (4, 3) and not to (2, 3).
  if (agreed) confirmedPlaces_[uid] = place;
  // A later move of the same piece is still open, so its shown place may yet be confirmed and must
  // not jump back now.
  if (std::ranges::any_of(pendingMoves_, [uid = uid](auto& move) { return move.first == uid; })) return;
  ItemPlace confirmed = confirmedPlaces_[uid];
  confirmedPlaces_.erase(uid);
  auto item = GetFuriture(uid);
  // After an agreed last move the item already holds that place. The entry was erased before this,
  // so the next move starts with a fresh fallback.
  if (agreed || !item) return;
  item->x = confirmed.x;
  item->y = confirmed.y;
  item->dir = confirmed.dir;
  Trigger(Design::Furniture_Data_Update, uid, false);
}

void UserDataProxy::moveItem(kTileGroupType type, int uid, int x, int y, int rot) {
  Request_Design_Move request;
  request.designType = int(type);
  request.uid = uid;
  request.x = x;
  request.y = y;
  request.rotate = rot;
  Send(request);
}

void UserDataProxy::buyItem(int furnitureId, kTileGroupType type, int x, int y, int rot) {
  Request_Design_Buy request;
  request.designType = int(type);
  request.furnitureId = furnitureId;
  request.x = x;
  request.y = y;
  request.rotate = rot;
  // The reply handler needs this id when the purchase is refused, to clear the right piece from
  // the map; one entry goes in for each request sent.
  pendingPurchases_.push_back(furnitureId);
  Send(request);
}

// Lays the floor on screen at once, then sends the whole floor and not just the changed cells. The
// id to buy is 0 when nothing is bought.
void UserDataProxy::setFloor(const CellRect& rect, int floorId, bool buy) {
  if (floorId <= 0 || !shopData) return;
  // The fallback is copied before the tiles change, and only when no request is open; otherwise it
  // would contain tiles that the server has not agreed to.
  if (pendingFloors_++ == 0) confirmedFloor_ = ShownFloor();
  for (auto& tile : shopData->floorList)
    if (rect.ContainsWithoutLast(tile->x, tile->y)) tile->SetConfig(floorId);
  SendFloor(buy ? floorId : 0);
}

FloorData UserDataProxy::ShownFloor() const {
  FloorData floor{shopData->OwnedFloorList, {}};
  for (auto& tile : shopData->floorList) floor.floorList.push_back({tile->x, tile->y, tile->id});
  return floor;
}

// What was shown early stays until the last request on the way is answered.
void UserDataProxy::FloorAnswered(const FloorData* agreed) {
  // A floor from the server is taken even when no request is open, but a refusal then has nothing
  // to undo.
  if (!shopData || (!agreed && pendingFloors_ == 0)) return;
  if (agreed) confirmedFloor_ = *agreed;
  shopData->OwnedFloorList = confirmedFloor_.ownedFloorList;
  pendingFloors_ = std::max(pendingFloors_ - 1, 0);
  // What is owned is up to date by now, while the tiles wait. With two requests open, an agreed
  // first one leaves the screen alone; if the second is refused, the floor of the first is drawn.
  if (pendingFloors_ > 0) return;
  shopData->InitIndoorFloorData(confirmedFloor_);
  if (IndoorMap* map = IndoorMap::inst(); map && map->isInit) map->RefreshFloor(shopData);
}

void UserDataProxy::SendFloor(int buyFloorId) {
  Request_Design_SetFloor request;
  request.buyFloorId = buyFloorId;
  request.floorList = ShownFloor().floorList;
  Send(request);
}

void UserDataProxy::requestFloor() {
  if (!shopData) return;
  // Must come before the copy below, so that a refusal falls back to the updated base floor.
  shopData->updateBaseMapFloor();
  if (pendingFloors_++ == 0) confirmedFloor_ = ShownFloor();
  SendFloor(0);
}

// Unlike a floor, new wallpaper is not put into the shop's data here. It goes only into the
// request, and the walls change with the reply.
void UserDataProxy::SetWall(int start, int count, int wallId, bool buy) {
  if (wallId > 0) SendWall(start, count, wallId, buy ? wallId : 0);
}

void UserDataProxy::requestWall() {
  if (!shopData) return;
  shopData->updateBaseMapWall();
  // A count of 0 matches no piece, so the walls are sent as they are and nothing is bought.
  SendWall(0, 0, 0, 0);
}

void UserDataProxy::SendWall(int start, int count, int wallId, int buyWallId) {
  Request_Design_SetWall request;
  request.buyWallId = buyWallId;
  for (auto& piece : shopData->wallPaperList) {
    // The end is exclusive: start 4 and count 3 cover the pieces 4, 5 and 6. The others go along
    // with their present paper, as the request carries the full list.
    bool isNew = piece->index >= start && piece->index < start + count;
    request.wallList.push_back({piece->x, piece->y, isNew ? wallId : piece->id, piece->index});
  }
  Send(request);
}

void UserDataProxy::updateShopData(const ShopData& data) {
  if (!shopData) return;
  shopData->setShopData(data);
  if (D2DragCamera* camera = D2DragCamera::inst())
    camera->updateCameMaxZoom(shopData->shopLevel, kCameraMoveType::shopExtend);
  Trigger(GameEventType::ExtensionEvent::EXTENSION_CALLTAO_SHOPUPGRADE);
}

void UserDataProxy::updateFurnitureData(const OneFurniture& record) {
  if (!shopData) return;
  auto known = GetFuriture(record.furnitureUid);
  // Has to be worked out before the record is stored, while the old id can still be compared. A
  // new piece does not count as changed.
  bool changed = known && known->id != record.furnitureId;
  shopData->SetFurnitureData(record);
  Trigger(Design::Furniture_Data_Update, record.furnitureUid, changed);
  if (IndoorMapEditSys* design = IndoorMapEditSys::inst())
    Trigger(GameEventType::SHOW_FurnitureNumLimit, design->isDesigning());
}

// ---- Replies

void UserDataProxy::OnResponseDesignData(const Reply<Response_Design_Data>& reply) {
  if (!shopData) return;
  if (reply->errorCode) return LogError("The server does not give the shop: ", reply->errorCode);
  auto furniture = reply->furnitureList;
  // Orders by furniture id, then by level; the sort is stable, so equal pieces keep the server's
  // order.
  std::ranges::stable_sort(furniture, {},
                           [](const OneFurniture& one) { return std::pair(one.furnitureId, one.level); });
  shopData->InitIndoorData(reply->shopData, reply->floorData, reply->wallData, furniture);
  hasIndoorData = true;
  // Sent for the first set of data only; later replies replace the data without announcing
  // readiness again.
  if (!std::exchange(mapdataIsReady, true)) Trigger(Design::ServerData_Ready);
}

void UserDataProxy::OnResponseDesignMove(const Reply<Response_Design_Move>& reply) {
  // Refusals have to pass through here as well, or the next answer would be matched to this move.
  MoveAnswered(reply->errorCode == 0);
  if (!reply->errorCode) Trigger(Design::Set_DesignChangedFlag);
}

void UserDataProxy::OnResponseDesignFurnitureChange(const Reply<Response_Design_FurnitureChange>& reply) {
  if (reply->errorCode) return;
  updateFurnitureData(reply->furniture);
  Trigger(Design::Set_DesignChangedFlag);
}

void UserDataProxy::onDesignInStoreResp(const Reply<Response_Design_InStore>& reply) {
  if (!reply->errorCode) Trigger(Design::Store_Result, reply->uid, reply->designType);
}

void UserDataProxy::OnDesignSetFloorResp(const Reply<Response_Design_SetFloor>& reply) {
  FloorAnswered(reply->errorCode ? nullptr : &reply->floorData);
}

void UserDataProxy::OnDesignSetWallResp(const Reply<Response_Design_SetWall>& reply) {
  if (shopData && !reply->errorCode) shopData->InitIndoorWallPaperData(reply->wallData);
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  // RedrawWalls stands first so that it runs after a refusal too. The event and the tip need a
  // drawn map, an agreed request and the wall editor still open.
  if (!RedrawWalls() || reply->errorCode || !design || design->shopDesignMode != DesignMode::WallEdit) return;
  Trigger(Design::Edit_Wall_Move, true);
  ShowTip("已应用墙纸", {}, GUIHelper::GetColorByColorHex("FFD907"));
}

// Also when nothing was papered: the shop may have grown.
bool UserDataProxy::RedrawWalls() {
  IndoorMap* map = IndoorMap::inst();
  if (!shopData || !map || !map->isInit) return false;
  map->RefreshWall(shopData);
  return true;
}

// Takes off the oldest purchase whatever the answer. Only a refusal clears the new piece from the
// map.
void UserDataProxy::BuyAnswered(bool agreed) {
  if (pendingPurchases_.empty()) return;
  int furnitureId = pendingPurchases_.front();
  pendingPurchases_.pop_front();
  if (IndoorMap* map = IndoorMap::inst(); map && !agreed) map->ClearNewFurniture(furnitureId);
}

void UserDataProxy::onDesignBuy(const Reply<Response_Design_Buy>& reply) {
  constexpr int kCrystalBin = 20001, kWoodBin = 18001;
  // Comes before the row is looked up, so that a reply with an id missing from the table still
  // settles its purchase.
  BuyAnswered(reply->errorCode == 0);
  const FurnitureConfig* row =
      reply->errorCode ? nullptr : FurnitureConfigManager::inst()->getConfig(reply->furnitureId);
  if (!row) return;
  if (row->id == kCrystalBin) LogGameEvent("Res_Chemical");
  if (row->id == kWoodBin) LogGameEvent("Res_Woodbin");
  if (row->type_1 == int(kTileGroupType::Furniture)) LogGameEvent("Decorate");
}

void UserDataProxy::ChangeShelfEquipList(const Reply<Response_Design_ShelfEquipChange>& reply) {
  auto shelf = GetFuriture(reply->shelfUid);
  if (!shelf) return;
  auto& list = shelf->equipList;
  // Equipment is keyed by its place on the shelf. The old entry goes in both cases, so putting a
  // piece on place 3 replaces what was there, and taking one off ends with the removal.
  auto there = std::ranges::find(list, reply->shelfEquip.fieldId, &ShelfEquip::fieldId);
  if (there != list.end()) list.erase(there);
  if (reply->onOrOff == 1) {
    if (ItemBagProxy::inst()->GetEquipItem(reply->shelfEquip.equipId))
      list.push_back(reply->shelfEquip);
    else
      LogError("货架上架装备时 未在本地缓存找到该装备 equipId:", reply->shelfEquip.equipId,
               "   前端货架装备列表不添加此装备");
  }
  // Sent even when the piece was not found in the bag and therefore not added; listeners get the
  // shelf with its list already updated.
  Trigger(GameEventType::FurnitureDisplayEvent::ShelfChange_Equip, shelf, reply);
}

}  // namespace game
