/*
 * Holds the shop's size, floor, walls and furniture as built from the server's replies.
 * InitIndoorData takes the level and size first, because the default floor and walls are laid out
 * by them; then the player's own styles go over the defaults, and the furniture comes last. Pieces
 * of furniture are owned by uid in allIndoorEntity and shared with a list for their type, while
 * floor and wall parts live only in their two lists. The questions at the end read these
 * containers directly.
 */
#include "client/stores/IndoorData.h"

#include "client/config/FurnitureUpgradeConfig.h"
#include "client/config/IndoorGridMapClr.h"
#include "client/config/ShopConfig.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/Logger.h"
#include "client/stores/AccountDataProxy.h"

namespace game {
namespace {

// Gives the first item that fits, or null. The test gets the item itself, so the list may hold no
// null entries.
template <class Fits>
IndoorData::Item FindIn(const IndoorData::Items& list, Fits fits) {
  auto found = std::ranges::find_if(list, [&](const IndoorData::Item& item) { return fits(*item); });
  return found == list.end() ? nullptr : *found;
}

// Such a part has no furniture record: it gets no uid and does not enter allIndoorEntity. Its type
// and size come from the table through SetConfig.
IndoorData::Item MakePart(int furnitureId, const CellPosition& place) {
  auto item = std::make_shared<ShopDesignItem>();
  item->SetConfig(furnitureId);
  item->index = place.index;
  item->x = place.x;
  item->y = place.y;
  item->dir = place.dir;
  return item;
}

// A style that the tables do not have (any more) leaves the part as it is.
template <class Part>
bool CanBe(const Part& part) {
  // A place off the map is turned down as well.
  return FurnitureConfigManager::inst()->getConfig(part.furnitureId) &&
         MapUtils::kEverywhere.Contains(part.x, part.y);
}

}  // namespace

// ---- Times and items

void IndoorData::ShopEntityState::Set(double start, double end, double remain) {
  *this = {start, end, remain, GameTimer::inst()->serverNow()};
}

double IndoorData::ShopEntityState::leftTime() const {
  Logger::Debug("家具升级时间：GameTimer.inst.serverNow = ", GameTimer::inst()->serverNow(),
                " , LocalTime=", LocalTime, " , stateRemainTime =", stateRemainTime);
  // LocalTime is the server's clock at the moment of Set. With 60 left at 1000.0, the answer at
  // 1012.7 is 60 - 12 = 48, as only whole units count. Once the time has passed it goes below 0.
  return stateRemainTime - std::trunc(GameTimer::inst()->serverNow() - LocalTime);
}

void IndoorData::ShopDesignItem::SetConfig(int furnitureId) {
  id = furnitureId;
  config = FurnitureConfigManager::inst()->getConfig(furnitureId);
  // The new id is kept even without a row, while type and size stay as they were.
  if (!config) return;
  // A type that is already set stays, so a new style does not move the item to another kind.
  if (type == kTileGroupType::None) type = kTileGroupType(config->type_1);
  sizeX = config->width;
  sizeY = config->height;
}

void IndoorData::ShopDesignItem::SetData(const OneFurniture& record) {
  level = std::max(record.level, 1);
  x = record.x;
  y = record.y;
  // Any rotation other than 0 counts as 1, so a piece has two directions.
  dir = record.rotate == 0 ? 0 : 1;
  state = kItemState(record.state);
  equipList = record.equipList;
  entityState.Set(record.stateStartTime, record.stateEndTime, record.stateRemainTime);
  SetConfig(record.furnitureId);
  upgraded.Set(record.stateRemainTime);
  // In other states the time runs out without an event. The handler sends the uid, which
  // SetFurnitureData sets before it calls this.
  if (state == kItemState::Upgrading) upgraded.Then([this] { Refresh(); });
}

void IndoorData::ShopDesignItem::Refresh() {
  Trigger(GameEventType::ShopDesignEvent::Furniture_Upgrading, uid);
}

int IndoorData::ShopDesignItem::resItemId() const {
  if (!config || type != kTileGroupType::ResourceBin) return -1;
  // The row of level 1 is read whatever the bin's own level is. Items that are no bin, and bins
  // without a row, give -1.
  const auto* row = ResourceBinUpgradeConfigManager::inst()->getConfigByType(config->type_2, 1);
  return row ? row->item_id : -1;
}

// ---- From the server's replies

void IndoorData::InitIndoorData(const ShopData& shopData, const FloorData& floorData,
                                const WallData& wallData, const std::vector<OneFurniture>& furnitureList) {
  // Has to come first: the floor and wall steps use shopLevel, and the walls also use size.
  setShopData(shopData);
  bool hasAllFloors = InitIndoorFloorData(floorData);
  bool hasAllWalls = InitIndoorWallPaperData(wallData);
  InitIndoorFurnitures(furnitureList);
  // Both answers are worked out before this test; calling the two functions inside it would skip
  // the walls whenever the floor falls short.
  if (!hasAllFloors || !hasAllWalls) Trigger(GameEventType::ExtensionEvent::EXTENSION_CALLTAO_SHOPUPGRADE);
  D2DragCamera* camera = D2DragCamera::inst();
  if (camera && !AccountDataProxy::inst()->IsCreatingRole())
    camera->updateCameMaxZoom(shopLevel, kCameraMoveType::shopExtend);
}

void IndoorData::setShopData(const ShopData& shopData) {
  // This also fills size. A level that the grid does not know leaves shopLevel, the state and the
  // times as they were.
  if (!IndoorGridMapClr::inst()->GetCurrIndoorSize(shopData.shopLevel, size))
    return LogError("商店数据异常！！！UserDataProxy.setShopData()");
  shopLevel = shopData.shopLevel;
  currentState = kItemState(shopData.state);
  extension.Set(shopData.stateStartTime, shopData.stateEndTime, shopData.stateRemainTime);
}

bool IndoorData::InitIndoorFloorData(const FloorData& floorData) {
  OwnedFloorList = floorData.ownedFloorList;
  // Fills every place of this level with the default tile first, so the loop below mostly changes
  // styles and adds a tile just where the grid has none.
  updateBaseMapFloor();
  for (const OneFloor& floor : floorData.floorList) {
    if (!CanBe(floor)) continue;
    if (Item tile = FindFloor(floor.x, floor.y))
      tile->SetConfig(floor.furnitureId);
    else
      floorList.push_back(MakePart(
          floor.furnitureId, {floor.x * StaticConstants::IndoorMaxX + floor.y * StaticConstants::IndoorMaxY,
                              floor.x, floor.y, 0}));
  }
  // False when the server named fewer tiles than now lie there. If the level has 100 places and 90
  // came, the defaults make it 100 and the counts differ. A record that was passed over can make
  // them differ too.
  return floorData.floorList.size() == floorList.size();
}

bool IndoorData::InitIndoorWallPaperData(const WallData& wallData) {
  OwnedWallList = wallData.ownedWallList;
  updateBaseMapWall();
  for (const OneWall& wall : wallData.wallList) {
    if (!CanBe(wall)) continue;
    // Wall pieces are known by their index, floor tiles by x and y. A piece that the grid lacks
    // gets its direction from its place: with size.xMax at 10, one at x 11 gets 1 and the others
    // 0.
    if (Item piece = FindIn(wallPaperList, [&](auto& item) { return item.index == wall.index; }))
      piece->SetConfig(wall.furnitureId);
    else
      wallPaperList.push_back(
          MakePart(wall.furnitureId, {wall.index, wall.x, wall.y, wall.x == size.xMax + 1 ? 1 : 0}));
  }
  return wallData.wallList.size() == wallPaperList.size();
}

void IndoorData::updateBaseMapFloor() {
  // Adds what is missing and leaves the tiles that already lie there, so it can run again when the
  // level rises.
  for (const CellPosition& place : IndoorGridMapClr::inst()->GetfloorPosList(shopLevel))
    if (!FindFloor(place.x, place.y)) floorList.push_back(MakePart(StaticConstants::floorDefaultId, place));
}

void IndoorData::updateBaseMapWall() {
  for (const CellPosition& place : IndoorGridMapClr::inst()->GetWallPosList(shopLevel)) {
    // Looked up by index, because x and y of the same piece change with the level.
    Item piece = FindIn(wallPaperList, [&](auto& item) { return item.index == place.index; });
    if (!piece) {
      wallPaperList.push_back(MakePart(StaticConstants::wallDefaultId, place));
      continue;
    }
    // It keeps its paper and moves with the wall.
    piece->x = place.x;
    piece->y = place.y;
    piece->dir = place.dir;
  }
}

void IndoorData::InitIndoorFurnitures(const std::vector<OneFurniture>& list) {
  Logger::Debug("初始化家具数据");
  for (const OneFurniture& record : list) SetFurnitureData(record);
}

void IndoorData::SetFurnitureData(const OneFurniture& record) {
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(record.furnitureId);
  // Leaves before anything is stored, so a bad record neither makes a piece nor changes one that
  // is there.
  if (!row || !MapUtils::kEverywhere.Contains(record.x, record.y))
    return LogError("初始家具异常 furnitureId = ", record.furnitureId);
  Item item = GetFuriture(record.furnitureUid);
  // A known uid keeps its object and is only given new data, so whoever holds the piece sees the
  // change, and it is not filed twice.
  if (!item) {
    item = allIndoorEntity[record.furnitureUid] = std::make_shared<ShopDesignItem>();
    item->uid = record.furnitureUid;
    // Set ahead of File, which chooses the list by it; SetData comes too late for that.
    item->type = kTileGroupType(row->type_1);
    File(item);
  }
  // Whoever hears of an upgrade that is over already finds the piece in its place.
  item->SetData(record);
}

void IndoorData::File(const Item& item) {
  // The counter has no list in GetEntitys, so it is kept here and in allIndoorEntity.
  if (item->type == kTileGroupType::Counter) counter = item;
  bool isPart = item->type == kTileGroupType::Wall || item->type == kTileGroupType::Floor;
  // Walls and floors are left out, since their lists hold the parts of the grid. The cast is
  // allowed because the list belongs to this object, which is not const here.
  if (const Items* list = GetEntitys(item->type); list && !isPart) const_cast<Items*>(list)->push_back(item);
}

// ---- Questions

IndoorData::Item IndoorData::GetFuriture(int uid) const {
  auto found = allIndoorEntity.find(uid);
  return found == allIndoorEntity.end() ? nullptr : found->second;
}

// Null for a type without a list, such as the counter, so callers have to test the answer. The
// pointer leads to the live list, not to a copy.
const IndoorData::Items* IndoorData::GetEntitys(kTileGroupType type) const {
  switch (type) {
    case kTileGroupType::Wall:
      return &wallPaperList;
    case kTileGroupType::Floor:
      return &floorList;
    case kTileGroupType::Carpet:
      return &floorClothList;
    case kTileGroupType::WallFurniture:
      return &wallDecorList;
    case kTileGroupType::Furniture:
      return &decorList;
    case kTileGroupType::Shelf:
      return &shelfList;
    case kTileGroupType::Trunk:
      return &storageBoxList;
    case kTileGroupType::ResourceBin:
      return &resBasketList;
    case kTileGroupType::OutdoorFurniture:
      return &outdoorDecor;
    case kTileGroupType::PetHouse:
      return &petHouseList;
    default:
      return nullptr;
  }
}

IndoorData::Item IndoorData::FindFloor(int x, int y) const {
  return FindIn(floorList, [&](auto& item) { return item.x == x && item.y == y; });
}

IndoorData::Item IndoorData::FindWallPaper(int x, int y) const {
  return FindIn(wallPaperList, [&](auto& item) { return item.x == x && item.y == y; });
}

bool IndoorData::hasFurnitureInShop(int furnitureId) const {
  // Goes through the furniture by uid, so styles of floor and wall parts are not found here.
  return std::ranges::any_of(allIndoorEntity, [&](auto& entry) {
    return entry.second->id == furnitureId && !entry.second->IsStored();
  });
}

int IndoorData::indoorMapFurniture() const {
  return int(std::ranges::count_if(allIndoorEntity, [](auto& entry) {
    // Stored pieces take no room, and CountsInShop decides by type which of the others do.
    return CountsInShop(entry.second->type) && !entry.second->IsStored();
  }));
}

int IndoorData::furnitureLimit() const {
  const ExtensionConfig* row = ExtensionConfigManager::inst()->GetExtensionConfig(shopLevel);
  // A level without a row gives a limit of 0.
  return row ? row->furniture : 0;
}

}  // namespace game
