/*
 * Builds the shop's room from its data and keeps it in step as the shop changes. CreateIndoorRoom
 * sets up the grids and starts AsyncCreate, which loads pictures, lays floor and walls, goes
 * through the furniture one item a frame and then sets isInit. Until then the floor and wall
 * handlers from Start do nothing, and AsyncCreate catches up at its end. CreateFloor and
 * CreateWall serve both building and refreshing: they reuse tiles and walls by index and call
 * create() only where the id differs. updateUpgradePop matches the building site's bubble to the
 * upgrade state.
 */
#include "client/shop/IndoorMap.h"

#include "client/assets/AssetCache.h"
#include "client/config/GameFacts.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/Logger.h"
#include "client/platform/PlatformManager.h"
#include "client/shop/ClearView.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorEnvironmentObjVisibleClr.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/FGUI.h"

namespace game {
namespace {

Vec3 PlaceOf(int x, int y) {
  return MapUtils::CellPosToWorldPos(MapUtils::IndoorCellposToMapCellPos({x, y, 0}));
}

// The shift moves only the point from which the order is computed, not the piece; a null piece or
// one without a SpriteRenderer is left alone.
void Sort(Node* piece, Vec2 shift, int sizeY) {
  auto* renderer = piece ? piece->Get<SpriteRenderer>() : nullptr;
  if (!renderer) return;
  Vec3 place = piece->WorldPosition();
  renderer->SetOrder(MapUtils::GetTileMapOrder(place.y + shift.y, place.x + shift.x, 1, sizeY));
}

}  // namespace

void IndoorMap::Start() {
  GetNode()->GetOrAdd<ClearView>();
  // The camera keeps still while the finger moves something of the shop.
  if (D2DragCamera* camera = D2DragCamera::inst())
    camera->isSceneBusy = Bind(this, [this] {
      IndoorMapEditSys* design = IndoorMapEditSys::inst();
      return isFurnitureOccupyDrag() || (design && design->HoldsFinger());
    });
  ShopDataProxy* shop = ShopDataProxy::inst();
  shop->onFloor.Add(this, [this, shop] {
    if (isSelfe && isInit) RefreshFloor(shop->shopData);
  });
  // Also when nothing was papered: the shop may have grown.
  shop->onWalls.Add(this, [this, shop](bool) {
    if (isSelfe && isInit && shop->shopData) RefreshWall(shop->shopData);
  });
  shop->onPurchaseRefused.Add(this, [this](int furnitureId) { ClearNewFurniture(furnitureId); });
}

void IndoorMap::OnDisable() { Logger::Debug("indoormap 被 disable"); }

// A window may still show one of its pieces.
void IndoorMap::OnDestroy() {
  isInit = false;
  for (Furniture* piece : IndoorFunituresList())
    if (piece->GetNode()->Parent() != indoorFlootNode) piece->GetNode()->Destroy();
}

// ---- The whole shop

void IndoorMap::CreateIndoorRoom(const std::string& userid, const std::shared_ptr<IndoorData>& data,
                                 bool isvisit) {
  if (!data) {
    LogError("There is no shop to build");
    if (PlatformManager* platform = PlatformManager::inst()) platform->Restart();
    return;
  }
  mCurrIndoorMapData = data;
  currUserId = userid;
  isSelfe = userid == AccountDataProxy::inst()->userId();
  isInit = false;
  InitPathGrid();
  // A visited shop gets its path grid here, but no occupancy flags, grid lines or camera move.
  if (!isvisit) {
    initGridFlags();
    initIndoorGridLine();
    MapGridLineVisible(false);
    ShowPlayerCounter();
  }
  Run(AsyncCreate());
}

void IndoorMap::ShowPlayerCounter() {
  auto counter = ShopDataProxy::inst()->GetCounter();
  D2DragCamera* camera = D2DragCamera::inst();
  if (!counter || !camera) return;
  // Without a step, or at one whose id is neither 0 nor 101, the camera goes to the counter; the
  // rest of the method serves those two ids.
  const GuideConfigData* step = GuideDataProxy::inst()->CurInfo().m_curCfg;
  if (!step || (step->id != 0 && step->id != 101))
    return camera->setCameraPositionAndSaveLastPos(PlaceOf(counter->x, counter->y));
  // The tutorial begins outside the door; a new player first sees the street.
  Vec3 place{-10, 6.75f};
  if (AccountDataProxy::inst()->IsCreatingRole()) {
    bool wide = FGUI::inst()->isLandscape;
    camera->setMaxZoom(wide ? 8 : 15);
    camera->camera->size = wide ? 8 : 15;
    place = wide ? Vec3{3.5f, 7.5f} : Vec3{8, 9.8f};
  }
  camera->GetNode()->SetWorldPosition({place.x, place.y, camera->GetNode()->WorldPosition().z});
}

Routine IndoorMap::AsyncCreate() {
  std::set<std::string> pictures;
  for (auto& floor : mCurrIndoorMapData->floorList)
    if (floor->config) pictures.insert(floor->config->sprites);
  // Each wall needs three pictures, its sprites name with _1, _2 and _3; a wall without config
  // ends the loop at once.
  for (auto& wall : mCurrIndoorMapData->wallPaperList)
    for (int i = 1; i <= 3 && wall->config; ++i) pictures.insert(Concat(wall->config->sprites, "_", i));
  AssetHandle loading = AssetCache::inst()->LoadMiscAssetsAsync({pictures.begin(), pictures.end()});
  co_await loading.Done();

  CreateFloor(mCurrIndoorMapData->size, mCurrIndoorMapData->floorList);
  CreateWall(mCurrIndoorMapData->size, mCurrIndoorMapData->wallPaperList);
  // The map is emptied before its pieces are destroyed, so a rebuild starts without entries from
  // the previous one.
  for (auto& [uid, furniture] : std::exchange(indoorFurnitures, {}))
    if (furniture) furniture->GetNode()->Destroy();
  // Furniture may come and go meanwhile.
  for (auto& [uid, item] : Dictionary(mCurrIndoorMapData->allIndoorEntity)) {
    if (!item->IsStored()) AddFurnituresToMap(item, false, false, true);
    co_await NextFrame();
  }
  if (auto* scenery = IndoorEnvironmentObjVisibleClr::inst()) scenery->UpdateObjVisible();
  // From here on the handlers refresh the room themselves. What they ignored earlier is made up
  // for below: a differing tile count is taken as growth during the build, and floor and walls are
  // laid again.
  isInit = true;
  // The shop may have grown meanwhile.
  if (floorGOList.size() != mCurrIndoorMapData->floorList.size()) {
    RefreshFloor(mCurrIndoorMapData);
    RefreshWall(mCurrIndoorMapData);
  }
  co_await Seconds(0.2f);
  FGUI::inst()->StartExcessAnimation(false, false, {});
  FGUI::inst()->showGlobalMask(2);
  co_await Seconds(0.5f);
  updateUpgradePop();
  // Listeners hear of the finished shop at least 0.7 seconds after isInit was set, so the two do
  // not mark the same moment.
  Trigger(GameEventType::Map2dEvent::IndoorInitEnd, currUserId);
}

// ---- Floor, walls and frame

Node* IndoorMap::Place(const std::string& piece, int x, int y) {
  Node* made = roomFrameProfabs ? roomFrameProfabs->Make(piece, indoorFlootNode) : nullptr;
  if (made) made->SetPosition(PlaceOf(x, y));
  return made;
}

Node* IndoorMap::PlaceFrame(const std::string& piece, int x, int y) {
  Node* made = Place(piece, x, y);
  // A null piece is stored as well; CreateWall skips it when it clears the list.
  zhuziList.push_back(made);
  return made;
}

void IndoorMap::CreateFloor(const CellRect& rect, const IndoorData::Items& floorlist) {
  if (!carport) carport = Place("车库", rect.xMin, rect.yMax + 1);
  if (carport) carport->SetPosition(PlaceOf(rect.xMin, rect.yMax + 1));
  // Only the player's own shop below shopMap_MaxLevel gets a site; one already made is kept and
  // just moved and resized.
  if (isSelfe && !extension && ShopDataProxy::inst()->shopData->shopLevel < StaticConstants::shopMap_MaxLevel)
    if (Node* site = Place("建造", rect.xMin, rect.yMin)) extension = site->Get<BuildingSite>();
  if (extension) {
    extension->GetNode()->SetPosition(PlaceOf(rect.xMin, rect.yMin));
    extension->setSize(rect.xMax);
  }
  if (floorlist.empty()) LogError("地图数据获取失败");
  for (auto& item : floorlist) {
    // A tile stays what it is until its new picture has come.
    Ref<Floor>& floor = floorGOList[item->index];
    if (!floor) {
      Node* tile = Place("地板", item->x, item->y);
      if (!tile) return;
      floor = tile->Get<Floor>();
    }
    // Compared before the id is overwritten; a refresh with the same id thus skips create() but
    // still updates uid, cell and state.
    bool isNew = floor->id != item->id;
    floor->id = item->id;
    floor->uid = item->uid;
    floor->type = item->type;
    floor->SetCellPosInt({item->x, item->y, 0});
    if (isNew) floor->create();
    floor->SetUpState(int(item->state));
  }
}

void IndoorMap::CreateWall(const CellRect& rect, const IndoorData::Items& walllist) {
  if (walllist.empty()) LogError("地图数据获取失败");
  for (auto& item : walllist) {
    Ref<WallBase>& wall = wallGOList[item->index];
    // Left and right walls are different pieces, so one with the wrong dir goes at once; the test
    // below then finds the Ref empty and makes the other kind.
    if (wall && wall->dir != item->dir) wall->GetNode()->DestroyNow();
    if (!wall) {
      Node* piece = Place(item->dir ? "右墙" : "左墙", item->x, item->y);
      if (!piece) return;
      wall = piece->Get<WallBase>();
    }
    bool isNew = wall->id != item->id;
    // Written back to the shop data too. Cell (3, 12) adds 30012, so two cells add different
    // amounts as long as y stays between 0 and 9999.
    item->uid = ShopDataProxy::inst()->GetFurnitureUid() + item->x * 10000 + item->y;
    wall->uid = item->uid;
    wall->id = item->id;
    wall->dir = item->dir;
    wall->index = item->index;
    wall->type = item->type;
    wall->SetCellPosInt({item->x, item->y, 0});
    if (isNew) wall->create();
  }
  constexpr Vec2 gate = StaticConstants::indoorGatePoint;
  // The door stands at a fixed cell, so growth does not move it.
  if (!door) door = Place("门口", int(gate.x), int(gate.y));

  for (auto& piece : std::exchange(zhuziList, {}))
    if (piece) piece->Destroy();
  PlaceFrame("左柱子", rect.xMin, rect.yMax + 1);
  PlaceFrame("中间柱", rect.xMax + 1, rect.yMax + 1);
  Sort(PlaceFrame("前柱", rect.xMin, rect.yMin), {-0.5f, -0.5f}, 1);
  PlaceFrame("右柱子", rect.xMax + 1, rect.yMin);
  for (int x = rect.xMin, number = 0; x < rect.xMax; x += 2)
    PlaceSill("右墙基", x, rect.yMin, number++, {-0.5f, -0.125f});
  constexpr int kDoorLength = 4;
  // Sills leave out the doorway, both ends included: with yMin 0 and the gate at y 4, those at 4,
  // 6 and 8 are missing. The number counts only placed sills, so the picture cycle goes on
  // unbroken past the door.
  for (int y = rect.yMin, number = 0; y < rect.yMax; y += 2)
    if (y < int(gate.y) || y > int(gate.y) + kDoorLength)
      PlaceSill("左墙基", 0, y, number++, {-0.25f, -0.15f});
}

void IndoorMap::PlaceSill(const std::string& piece, int x, int y, int number, Vec2 shift) {
  Node* sill = PlaceFrame(piece, x, y);
  Sort(sill, shift, 2);
  auto* renderer = sill ? sill->Get<SpriteRenderer>() : nullptr;
  // Numbers 0, 1, 2 and 3 give tjx_01, tjx_02, tjx_03 and tjx_01 again.
  if (renderer) renderer->sprite = FindSprite(Concat("shop/tjx_0", number % 3 + 1));
}

void IndoorMap::RefreshFloor(const std::shared_ptr<IndoorData>& data) {
  CreateFloor(data->size, data->floorList);
}

void IndoorMap::RefreshWall(const std::shared_ptr<IndoorData>& data) {
  CreateWall(data->size, data->wallPaperList);
  // What hangs on the walls moves with them.
  for (Furniture* furniture : IndoorFunituresList())
    if (furniture->type == kTileGroupType::WallFurniture) furniture->ResetState();
}

// ---- The building site

void IndoorMap::ShopUpdataRefreshFloor() {
  // Floor and walls are not touched here; they follow onFloor and onWalls.
  initIndoorGridLine();
  updateGridFlags();
  UpdateAllPathObstacle();
  updateUpgradePop();
}

void IndoorMap::updateUpgradePop() {
  auto& shop = ShopDataProxy::inst()->shopData;
  if (!extension || !shop) return;
  extension->onShopLevelUp();
  bool isRunning = shop->currentState == kItemState::Upgrading || shop->currentState == kItemState::Upgraded;
  if (!isRunning) {
    // With no upgrade under way an existing bubble is hidden for later use, and none is made just
    // to be hidden.
    if (!upgradeAttacher) return;
    upgradeAttacher->setFinished();
    return upgradeAttacher->GetNode()->SetActive(false);
  }
  if (!upgradeAttacher) {
    // Built under the site on first need and reused, so layer, place and type are set only once.
    Node* bubble = BuildLayout("shop/UpgradeBubble", extension->GetNode());
    if (!bubble) return;
    upgradeAttacher = bubble->Get<UpgradeAttacher>();
    upgradeAttacher->GetNode()->SetLayer(GetNode()->Layer(), true);
    upgradeAttacher->GetNode()->SetPosition({2.55f, 0.17f, 0});
    upgradeAttacher->type = UpgradeAttacher::kExtension;
  }
  upgradeAttacher->GetNode()->SetActive(true);
  Vec3 place = GetNode()->WorldPosition();
  upgradeAttacher->setSortingOrder(MapUtils::GetTileMapOrder(place.y, place.x, 0, 0), true);
  // A shop still marked Upgrading already shows as finished with less than 1 left, so no countdown
  // starts at 0.
  if (shop->currentState == kItemState::Upgraded || shop->leftTime() < 1)
    upgradeAttacher->setFinished();
  else
    upgradeAttacher->setTime(shop->stateTime(), shop->leftTime());
}

}  // namespace game
