/*
 * Builds the whole indoor scene from furniture data and checks how map, design mode, store and
 * server replies act on each other. Build loads the store, enters both systems and runs frames
 * until the map is ready; then a test changes the store, triggers design events, touches furniture
 * or answers as the server, and reads grid flags, pieces and sent requests. Shop cells and map
 * cells differ by six in x, so (3, 19) in the shop is (9, 19) on the map. A moved piece leaves the
 * grid while selected and returns when placed or let be.
 */
#include "client/core/D2DragCamera.h"
#include "client/core/HotfixBridge.h"
#include "client/core/InputEventListener.h"
#include "client/core/LuaManager.h"
#include "client/core/SpiderWeb.h"
#include "client/core/StaticConstants.h"
#include "client/furniture/ExtensionSystem.h"
#include "client/furniture/ShelfSystem.h"
#include "client/shop/ClearView.h"
#include "client/shop/DecorateEntity.h"
#include "client/steps/GuideManager.h"
#include "client/stores/AccountDataProxy.h"
#include "engine/scene/Collider.h"
#include "tests/client/shop/ShopFixture.h"
#include "tests/Troublemaker.h"

namespace shopfixture {
namespace {

using Design = GameEventType::ShopDesignEvent;
using Type = kTileGroupType;

// The shop's scene, built from a shop that covers the cells (0, 16) to (7, 25).
class IndoorMapTest : public ShopTest {
 protected:
  IndoorMapTest() { AddAtlases("build/art"); }
  void Build(std::vector<OneFurniture> furniture, int level = 1) {
    Load(level, std::move(furniture));
    BuildScene("IndoorScene");
    map = IndoorMap::inst();
    design.OnEnter();
    shop.OnEnter();
    // The map gets ready over several frames. The limit of 200, or 4 seconds, keeps a broken scene
    // from running for ever. An ASSERT here ends Build alone, not the test that called it.
    for (int i = 0; i < 200 && !map->isInit; ++i) World::Frame(0.02);
    ASSERT_TRUE(map->isInit);
    Wait(0.2f);
  }
  ~IndoorMapTest() override {
    // Left in the reverse order of entering.
    shop.OnExit();
    design.OnExit();
  }
  std::vector<MapCell> Sorted(std::vector<MapCell> cells) { return cells; }

  IndoorMapEditSys design;
  OwnShopSystem shop;
  IndoorMap* map = nullptr;
};

TEST_F(IndoorMapTest, CellsFollowWhatStandsThere) {
  Build({Piece(1, kShelf, 3, 18, 1), Piece(2, kCarpet, 0, 20), Piece(3, kPicture, 4, 25),
         Piece(4, kPicture, 7, 20, 1)});
  // The last argument of Piece is the direction. Turned, the shelf's two cells run along y, so (3,
  // 18) and (3, 19) are taken and (4, 18) is free.
  EXPECT_EQ(map->GetIndoorGridFlags(3, 18), int(Type::Shelf));
  EXPECT_EQ(map->GetIndoorGridFlags(3, 19), int(Type::Shelf)) << "turned, two cells long";
  EXPECT_EQ(map->GetIndoorGridFlags(4, 18), 0);
  EXPECT_EQ(map->GetIndoorGridFlags(7, 25), 0);
  // -1 stands for a cell outside the shop, 0 for a free one inside.
  EXPECT_EQ(map->GetIndoorGridFlags(8, 20), -1);
  EXPECT_TRUE(map->IsObstacleGrid(7, 20)) << "the last column is kept free";

  auto fits = [&](int id, int x, int y, int dir) {
    return map->CheckFurnituresOccGrid(FurnitureConfigManager::inst()->getConfig(id), x, y, dir);
  };
  // Carpets stand in nobody's way but that of other carpets: the shelf fits on one, a second
  // carpet that overlaps it does not.
  EXPECT_TRUE(fits(kShelf, 0, 20, 0)) << "on the carpet";
  EXPECT_FALSE(fits(kCarpet, 1, 20, 0));
  EXPECT_FALSE(fits(kPlant, 3, 19, 0));
  // The bench is two cells long. From x 7 it would reach 8, outside the shop; turned, it takes (7,
  // 17) and (7, 18).
  EXPECT_FALSE(fits(kBench, 7, 17, 0)) << "half outside";
  EXPECT_TRUE(fits(kBench, 7, 17, 1));
  EXPECT_FALSE(fits(kPicture, 4, 25, 0));
  EXPECT_TRUE(fits(kPicture, 5, 25, 0));
  EXPECT_FALSE(fits(kPicture, 7, 20, 1));
  EXPECT_TRUE(fits(kPicture, 7, 21, 1));
  map->SetGridFlags(true, 0, 17, kCustomerMark, kCustomerMark);
  EXPECT_TRUE(fits(kPlant, 0, 17, 0)) << "people make room";

  // What grows keeps its furniture.
  ShopData larger;
  larger.shopLevel = 2;
  // Column 9 turns from outside into a free cell, while the shelf keeps its flags in the new grid.
  store->updateShopData(larger);
  EXPECT_EQ(map->GetIndoorGridFlags(9, 20), 0);
  EXPECT_EQ(map->GetIndoorGridFlags(3, 18), int(Type::Shelf));
}

TEST_F(IndoorMapTest, CellsAtTheEdgesOfAShop) {
  Build({});
  auto resize = [&](int xMax) {
    // The bounds are inclusive: with an xMax of 9, cell (9, 13) belongs to the shop and (10, 0)
    // does not.
    store->shopData->size = {0, 0, xMax, 13};
    map->ShopUpdataRefreshFloor();
  };
  resize(9);
  EXPECT_EQ(map->GetIndoorGridFlags(9, 13), 0);
  EXPECT_EQ(map->GetIndoorGridFlags(10, 0), -1);
  EXPECT_TRUE(map->IsObstacleGrid(9, 5));
  // The start lies outside, beyond the corner (0, 13); the cell found is one in from both walls.
  EXPECT_EQ(map->_FindFreeCell({-4, 20, 0}, 1, 1, true, true), (MapCell{1, 12, 0}));

  // A shelf of two cells, turned; a picture that is two cells wide.
  store->updateFurnitureData(Piece(1, kShelf, 3, 4, 1));
  store->updateFurnitureData(Piece(2, kPicture, 9, 4, 1));
  store->GetFuriture(2)->sizeX = 2;
  store->GetFuriture(2)->sizeY = 1;
  // Moves the picture's entry to x 4 on the back wall. It is two cells wide now, so 4 and 5 are
  // taken and the row from 3 to 6 reads ".xx.".
  map->SetIndoorGridFlags(2, 4, 13, 0, 1);
  auto* picture = FurnitureConfigManager::inst()->getConfig(kPicture);
  std::string free;
  for (int x = 3; x <= 6; ++x) free += map->CheckFurnituresOccGrid(picture, x, 13, 0) ? '.' : 'x';
  EXPECT_EQ(free, ".xx.");
  EXPECT_TRUE(map->CheckFurnituresOccGrid(picture, 9, 4, 1)) << "it hangs somewhere else now";
  // Packs the flags of the shelf's two cells into one number: 7 in both gives 707.
  auto taken = [&] { return map->GetIndoorGridFlags(3, 4) * 100 + map->GetIndoorGridFlags(3, 5); };
  EXPECT_EQ(taken(), 707);

  // People leave no red cells behind, but for the shopkeeper.
  map->SetGridFlags(true, 5, 5, kCustomerMark, kCustomerMark);
  map->SetGridFlags(true, 6, 5, kShopkeeperMark, kShopkeeperMark);
  // The tiles are laid out in map cells, so the shop's x needs the offset.
  auto isRed = [&](int x, int y) {
    return map->indoorGridLine->GetTile(x + StaticConstants::IndoorOffsetX, y) == map->tileGridItem_R;
  };
  EXPECT_FALSE(isRed(6, 5)) << "until the lines are drawn anew";
  // Setting flags paints nothing by itself; the new size draws all lines again. The shopkeeper's
  // cell and the shelf's turn red, the customer's and the free one do not.
  resize(11);
  EXPECT_TRUE(isRed(6, 5) && isRed(3, 4));
  EXPECT_FALSE(isRed(5, 5) || isRed(4, 4));
  EXPECT_EQ(map->GetIndoorGridFlags(11, 13), 0);
  EXPECT_EQ(taken(), 707) << "it still stands there";
}

// Scripts may ask for its lines all the same.
TEST_F(IndoorMapTest, AVisitedShopHasNoCells) {
  Load(1, {});
  BuildScene("IndoorScene");
  map = IndoorMap::inst();
  // The last argument makes it somebody else's shop, which gets no grid. The two calls after it
  // have to cope with that, and a question for a cell gives -1.
  map->CreateIndoorRoom("somebody", store->shopData, true);
  map->ShopUpdataRefreshFloor();
  map->ShowTaken(true);
  EXPECT_EQ(map->GetIndoorGridFlags(3, 18), -1);
}

TEST_F(IndoorMapTest, TheNearestFreeCell) {
  Build({});
  EXPECT_EQ(map->_FindFreeCell({-4, 40, 0}, 1, 1, true, true), (MapCell{1, 24, 0}));
  map->SetGridFlags(true, 4, 20, 5, 5);
  // With the start taken, the search goes on to the cells around it and finds the diagonal
  // neighbour.
  EXPECT_EQ(map->_FindFreeCell({4, 20, 0}, 1, 1, true, true), (MapCell{3, 19, 0}));
  for (int x = 0; x < 8; ++x)
    for (int y = 16; y < 26; ++y) map->SetGridFlags(true, x, y, 5, 5);
  // All 80 cells are taken, so the search gives back its start, and GetFreeGridPos the shop's
  // first cell. Callers get a cell in either case, not a sign of failure.
  EXPECT_EQ(map->_FindFreeCell({4, 20, 0}, 1, 1, true, true), (MapCell{4, 20, 0})) << "a full floor";
  EXPECT_EQ(map->GetFreeGridPos(), (MapCell{0, 16, 0}));
}

TEST_F(IndoorMapTest, ANewPieceStandsWhereThePlayerLooks) {
  Build({Piece(1, kCounter, 4, 20)});
  Node* camera = D2DragCamera::inst()->GetNode();
  // Puts the camera over a shop cell, which has to become a map cell before it can become a place
  // in the world.
  auto lookAt = [&](MapCell cell) {
    camera->SetWorldPosition(MapUtils::CellPosToWorldPos(MapUtils::IndoorCellposToMapCellPos(cell)));
  };
  // A new piece has no uid from the server yet and is found under tempItemUid.
  auto placeNew = [&](int id) {
    map->AddNewFurnituresToMap(id, false);
    Furniture* piece = map->GetFunitures(IndoorMap::tempItemUid);
    EXPECT_EQ(piece->dir, 0);
    return piece->cellpos;
  };
  lookAt({2, 23, 0});
  EXPECT_EQ(placeNew(kPlant), (MapCell{2, 23, 0}));
  lookAt({4, 20, 0});
  // The counter takes the cell in the middle of the view, so the nearest free one is used.
  EXPECT_EQ(placeNew(kPlant), (MapCell{3, 19, 0})) << "beside the counter";
}

TEST_F(IndoorMapTest, APictureBehindAShelfCanBeMoved) {
  Build({Piece(1, kPicture, 3, 25), Piece(2, kShelf, 3, 25)});
  design.DesignModeChange(DesignMode::modeSelection, 0);
  Furniture *picture = map->GetFunitures(1), *shelf = map->GetFunitures(2);
  Camera* camera = Camera::Main();
  Vec2 finger = camera->ToScreen(Vec3(WorldArea(*picture->renderObjs[0]).Center()));
  // The touch is handed to the given piece, as if it lay on top; which piece gets selected is for
  // the design system to decide.
  auto tap = [&](Furniture* piece) {
    piece->MouseDown(finger);
    piece->MouseClick(finger);
    piece->MouseUp(finger);
    return design.currEntityUid();
  };
  EXPECT_EQ(tap(shelf), 2);
  // A second tap on the same spot passes the selection on to the picture behind.
  EXPECT_EQ(tap(shelf), 1) << "what it hides";
  // Two cells' way is added in the world and turned back into a screen point, so the drag does not
  // depend on the camera's zoom.
  Vec3 cells = MapUtils::CellPosToWorldPos({2, 0, 0});
  Vec2 there = camera->ToScreen(camera->ToWorld(finger) + cells);
  shelf->MouseDown(finger);
  // The finger is on the shelf, but the selected picture is what moves: from 3 to 6, while the
  // shelf stays at 3.
  shelf->Drag(finger, there);
  shelf->MouseUp(there);
  EXPECT_EQ(picture->cellpos.x, 6) << "one further back than the finger";
  EXPECT_EQ(shelf->cellpos.x, 3);
  EXPECT_EQ(tap(shelf), 2) << "a tap takes what is in front";
}

TEST_F(IndoorMapTest, WaysLeadRoundFurniture) {
  Build({Piece(1, kBench, 3, 20, 1)});
  auto cell = [](int x, int y) { return MapUtils::IndoorCellposToMapCellPos({x, y, 0}); };
  // The turned bench takes (3, 20) and (3, 21), right on the straight line. The usual way goes
  // round it, the barrier-free one straight through.
  auto way = map->FindPath(cell(1, 20), cell(5, 20));
  ASSERT_FALSE(way.empty());
  EXPECT_EQ(way.back(), cell(5, 20));
  EXPECT_EQ(std::ranges::count(way, cell(3, 20)), 0);
  EXPECT_EQ(std::ranges::count(map->FindPathBarrierFree(cell(1, 20), cell(5, 20)), cell(3, 20)), 1);
  EXPECT_TRUE(map->FindPath(cell(1, 20), cell(3, 20)).empty()) << "the bench stands there";
  EXPECT_FALSE(map->FindPath({0, 40, 0}, cell(5, 20)).empty()) << "from the street through the door";
  // This start lies far off the map, which gives an empty way.
  EXPECT_TRUE(map->FindPath({0, 400, 0}, cell(5, 20)).empty());
  // The shopkeeper's mark on the goal does not close it, unlike the bench in the check above.
  map->SetGridFlags(true, 5, 20, kShopkeeperMark, kShopkeeperMark);
  EXPECT_FALSE(map->FindPath(cell(1, 20), cell(5, 20)).empty());

  map->shopperStartPosList = {{0, 40, 0}, {1, 40, 0}, {2, 40, 0}};
  // The start points are handed out in turn. The index moves on before it is used, so the first
  // answer is 1 and, after 2, it begins again at 0.
  for (int next : {1, 2, 0, 1}) EXPECT_EQ(map->GetStartPoint().x, next);
  // Two of the door's cells are taken now, which leaves the first and the fourth entry of its
  // list. Which of them is chosen stays open.
  map->SetGridFlags(true, 0, 22, 5, 5);
  map->SetGridFlags(true, 0, 23, 5, 5);
  MapCell door = map->GetIndoorPoint();
  EXPECT_TRUE(door == map->doorNodePosList[0] || door == map->doorNodePosList[3]);
}

TEST_F(IndoorMapTest, CellsBesideFurniture) {
  Build({Piece(1, kCounter, 4, 20), Piece(2, kPlant, 1, 18)});
  // A plant has eight cells around it. They are map cells: the plant at (1, 18) in the shop has
  // (0, 17) as its first neighbour, which is (6, 17) here.
  auto around = map->GetFunitures(2)->GetFreePos();
  ASSERT_EQ(around.size(), 8u);
  EXPECT_EQ(around[0], (MapCell{6, 17, 0}));
  EXPECT_EQ(around[3], (MapCell{7, 17, 0}));
  // Customers before the counter, the shopkeeper behind it.
  auto front = map->GetFunitures(1)->GetFreePos();
  ASSERT_EQ(front.size(), 6u);
  EXPECT_EQ(front[0], (MapCell{9, 19, 0}));
  EXPECT_EQ(front[4], (MapCell{10, 19, 0}));
  // These four cells and the two below are the six in front of the counter. With all of them
  // taken, the list starts again one row further out, at (2, 18) in the shop.
  for (int y = 19; y <= 22; ++y) map->SetGridFlags(true, 3, y, 5, 5);
  for (int x : {4, 5}) map->SetGridFlags(true, x, 19, 5, 5);
  EXPECT_LE(map->GetCounterFrontPos().x, 11);
  EXPECT_EQ(map->GetFunitures(1)->GetFreePos()[0], (MapCell{8, 18, 0})) << "the second row";
  // The shopkeeper's place is (5, 21) in the shop. No plant may stand there, yet a way leads to
  // it.
  EXPECT_EQ(map->GetCounterOperationPos(), (MapCell{11, 21, 0}));
  EXPECT_FALSE(map->CheckFurnituresOccGrid(FurnitureConfigManager::inst()->getConfig(kPlant), 5, 21, 0))
      << "it is his alone";
  EXPECT_FALSE(map->FindPath({13, 21, 0}, {11, 21, 0}).empty()) << "he comes from behind";
  // No piece has this uid, so a default cell comes back.
  EXPECT_EQ(map->GetFurnitureFrontPos(77), MapCell());
}

TEST_F(IndoorMapTest, WaitingCustomersDoNotHideEachOther) {
  Build({Piece(1, kCounter, 4, 20)}, 6);
  std::vector<MapCell> waiting;
  int faces = 0;
  for (int i = 0; i < 6; ++i) {
    MapCell next = map->GetCounterFrontPos(), cell = MapUtils::MapCellPosToIndoorCellpos(next);
    for (const MapCell& other : waiting) {
      Vec3 way = MapUtils::CellPosToWorldPos(next) - MapUtils::CellPosToWorldPos(other);
      // Measured in the world, not in cells, because the check is about what overlaps on the
      // screen. The x part counts double: side by side more than 0.75 is enough, one above the
      // other it takes more than 1.5.
      EXPECT_GT(2 * std::abs(way.x) + std::abs(way.y), 1.5f) << "customer " << i;
    }
    // Marks the cell as taken by a customer, or the next call could offer the same one again.
    map->SetGridFlags(true, cell.x, cell.y, kCustomerMark, kCustomerMark);
    waiting.push_back(next);
    faces += cell.y >= 20;
  }
  EXPECT_GE(faces, 4) << "most do not turn their backs";
}

TEST_F(IndoorMapTest, APieceIsMovedAndPutBack) {
  Build({Piece(1, kBench, 1, 18), Piece(2, kPlant, 5, 20)});
  Furniture* bench = map->GetFunitures(1);
  design.DesignModeChange(DesignMode::FurnitureEdit, IndoorMap::tempItemUid);
  bench->MouseClick({});
  EXPECT_EQ(design.currEntityUid(), 1);
  // Selecting a piece takes its own cells out of the grid, so that it can be moved by a single
  // cell.
  EXPECT_EQ(map->GetIndoorGridFlags(1, 18), 0) << "it is not in its own way";
  sent.clear();
  // On the plant: it stays in the air, and goes back when the player lets it be.
  bench->SetCellPosInt({4, 20, 0});
  map->ChangeFurniturePosint(1, bench->cellpos, 0);
  EXPECT_TRUE(bench->isPickUp && !bench->Results);
  bench->MouseUp({});
  EXPECT_TRUE(Sent<Request_Design_Move>().empty());
  store->updateFurnitureData(Piece(1, kBench, 1, 18));
  EXPECT_EQ(bench->cellpos, (MapCell{4, 20, 0})) << "news of it do not take it away";
  design.DesignModeChange(DesignMode::normal, 0);
  EXPECT_EQ(bench->cellpos, (MapCell{1, 18, 0}));
  EXPECT_FALSE(bench->isPickUp);
  // The bench has both its cells back, and the plant's cell was not cleared when the bench was
  // lifted off it.
  EXPECT_EQ(map->GetIndoorGridFlags(2, 18), int(Type::Furniture));
  EXPECT_EQ(map->GetIndoorGridFlags(5, 20), int(Type::Furniture));
  // On free cells the server hears of it at once.
  design.DesignModeChange(DesignMode::FurnitureEdit, IndoorMap::tempItemUid);
  bench->MouseClick({});
  EventController::inst()->TriggerEvent(Design::ROTATE_ITEM);
  ASSERT_EQ(Sent<Request_Design_Move>().size(), 1u);
  EXPECT_EQ(Sent<Request_Design_Move>()[0]->rotate, 1);
  EXPECT_EQ(bench->currSize, (MapCell{1, 2, 0}));
  // On its way into the store it is not called back.
  design.storeItem(1, int(Type::Furniture));
  EventController::inst()->TriggerEvent(Design::ROTATE_ITEM);
  EventController::inst()->TriggerEvent(Design::Apply, false);
  EXPECT_EQ(Sent<Request_Design_Move>().size(), 1u);
  NetworkEvent::inst()->OnFailed(Response_Design_InStore::wCmd);
  // Let be while a finger still holds it, it goes back too.
  bench->MouseDown({});
  bench->SetCellPosInt({3, 22, 0});
  map->ChangeFurniturePosint(1, bench->cellpos, 1);
  // This place would do, but the finger has not let go, so it was never confirmed and the bench
  // returns to (1, 18).
  EXPECT_TRUE(bench->isPickUp && bench->Results);
  design.DesignModeChange(DesignMode::normal, 0);
  EXPECT_FALSE(bench->isPickUp);
  EXPECT_EQ(bench->cellpos, (MapCell{1, 18, 0}));
  // Its place is held within the walls.
  bench->SetCellPosInt({99, 99, 0});
  EXPECT_EQ(bench->cellpos, (MapCell{7, 24, 0}));
  bench->SetCellPosInt({-5, 2, 0});
  EXPECT_EQ(bench->cellpos, (MapCell{0, 16, 0}));
}

TEST_F(IndoorMapTest, WhatBelongsOnThePavementSaysSo) {
  constexpr int kLamp = 21001;
  Build({Piece(1, kLamp, 3, 4), Piece(2, kLamp, 4, 8)});
  int told = 0;
  // Counts the messages shown to the player, whatever their text.
  EventController::inst()->AddListener(GameEventType::SHOWUI_TEXTMSGTIP, &design,
                                       [&](const std::string&, Color) { ++told; });
  design.DesignModeChange(DesignMode::FurnitureEdit, IndoorMap::tempItemUid);
  Furniture* lamp = map->GetFunitures(1);
  lamp->MouseClick({});
  // Each case has a cell, whether the lamp may stand there, and whether the player is told why
  // not. Wrong ground brings a message; a cell that another lamp takes is refused in silence.
  struct {
    MapCell cell;
    bool fits, says;
  } cases[] = {{{8, 4, 0}, false, true},   // grass
               {{1, 4, 0}, false, true},   // the street
               {{3, 20, 0}, false, true},  // before the door
               {{3, 34, 0}, false, true},  // beyond the map
               {{4, 8, 0}, false, false},  // on the other lamp
               {{4, 9, 0}, true, false}};
  for (auto& [cell, fits, says] : cases) {
    // Set to 0 for each case, so that exactly one message is expected and not merely some.
    told = 0;
    lamp->MouseDown({});
    lamp->SetCellPosInt(cell);
    map->ChangeFurniturePosint(1, cell, 0);
    lamp->MouseUp({});
    EXPECT_EQ(lamp->Results, fits) << cell.x << ' ' << cell.y;
    EXPECT_EQ(told, int(says)) << cell.x << ' ' << cell.y;
  }
}

TEST_F(IndoorMapTest, ABoughtPieceBecomesTheServers) {
  Build({});
  design.DesignModeChange(DesignMode::modeSelection, IndoorMap::tempItemUid);
  auto entry = std::make_shared<FurnitureDisplayData>();
  entry->id = kPlant;
  // Returns a Ref, which turns false once the piece is destroyed, so a test can see whether it is
  // still there.
  auto take = [&] {
    EventController::inst()->TriggerEvent(Design::Create_Furniture, entry);
    EXPECT_EQ(design.shopDesignMode, DesignMode::FurnitureEdit);
    Ref<Furniture> piece = map->GetFunitures(IndoorMap::tempItemUid);
    EXPECT_TRUE(piece);
    return piece;
  };
  Ref<Furniture> left = take();
  design.DesignModeChange(DesignMode::modeSelection, 0);
  // Gives the removal some frames before the Ref is asked.
  Wait(0.2f);
  EXPECT_FALSE(left) << "not bought";

  // Until he has, no other piece takes its place.
  OneFurniture finished = Piece(60, kTrunk, 0, 24);
  finished.state = int(kItemState::Upgraded);
  store->updateFurnitureData(finished);
  Ref<Furniture> first = take();
  // A tap on a finished piece would select it, but the one not yet bought stays selected.
  map->GetFunitures(60)->MouseClick({});
  EXPECT_EQ(map->CurrSelectEntity(), first);
  MapCell cell = first->cellpos;
  // Asks the server to sell the piece. Until the answer comes it keeps its cell, and for that
  // reason the second one is offered another.
  EventController::inst()->TriggerEvent(Design::Apply, false);
  Ref<Furniture> second = take();
  EXPECT_NE(second->cellpos, cell) << "the first one stands there already";
  MapCell other = second->cellpos;
  EventController::inst()->TriggerEvent(Design::Apply, false);
  ASSERT_EQ(Sent<Request_Design_Buy>().size(), 2u);
  // The news of the furniture comes before the reply to the purchase. The piece that already
  // stands there takes over uid 70; no second one is made.
  Response_Design_FurnitureChange push;
  push.furniture = Piece(70, kPlant, cell.x, cell.y);
  Answer(push);
  Response_Design_Buy agreed;
  agreed.furnitureId = kPlant;
  Answer(agreed);
  EXPECT_EQ(map->GetFunitures(70), first);
  EXPECT_EQ(map->GetIndoorGridFlags(cell.x, cell.y), int(Type::Furniture));
  // The second purchase fails: its piece goes and its cell is free again, while the first, already
  // answered, stays.
  NetworkEvent::inst()->OnFailed(Response_Design_Buy::wCmd);
  Wait(0.2f);
  EXPECT_TRUE(first && !second) << "the server could not be reached";
  EXPECT_EQ(map->GetIndoorGridFlags(other.x, other.y), 0);
}

TEST_F(IndoorMapTest, AHouseThatArrivesLateIsPutUpAmongAllOthers) {
  OneFurniture stored = Piece(2, kPetHouse, 0, 0);
  stored.state = int(kItemState::Stored);
  Build({Piece(1, kPetHouse, 1, 18), Piece(3, kPlant, 4, 20), stored});
  auto entry = std::make_shared<FurnitureDisplayData>();
  entry->id = kPetHouse;
  entry->uid = 2;
  // Three states in which other furniture is hidden: a look at a pet house, painting the floor and
  // papering the walls.
  std::function<void()> occupations[] = {[&] { design.lookPetHouse(store->GetFuriture(1)); },
                                         [&] { design.DesignModeChange(DesignMode::FloorEdit, 10002); },
                                         [&] { design.DesignModeChange(DesignMode::WallEdit, 11002); }};
  // Windows that ask a price are answered once the house is there.
  user->playerData->level = 9;
  // The scripts replace the price window with one that draws nothing and keeps its callback in
  // _G.buy, so the test can answer when it likes.
  LuaManager::SetScripts([](const std::string&) {
    return R"(
      Replace(FurniturePaperUnlockUI, 'OnMade', function() end)
      Replace(FurniturePaperUnlockUI, 'setbuyInfo', function(_, _, pay) _G.buy = pay end)
      function OpenView(class, opened) opened(class()) end)";
  });
  HotfixBridge::inst()->_init();
  for (auto& begin : occupations) {
    begin();
    EXPECT_FALSE(map->GetFunitures(3)->GetNode()->IsActive());
    // While painting, "OK" leads to the question for a price. The house is put up while that is
    // still open.
    EventController::inst()->TriggerEvent(Design::Apply, false);
    EventController::inst()->TriggerEvent(Design::Create_Furniture, entry);
    World::Frame(0.02);
    // The late answer must not take the selection from the house. The condition covers rounds in
    // which no window has asked for a price.
    Script::Run("if buy then buy() end", "test");
    EXPECT_EQ(design.currEntityUid(), 2);
    EXPECT_TRUE(map->GetFunitures(3)->GetNode()->IsActive());
    // "OK" is about the house now. After a look, scripts begin the design first.
    EventController::inst()->TriggerEvent(Design::Apply, false);
    // A move is sent exactly if a design is going on; after a mere look at the house "OK" sends
    // nothing.
    EXPECT_EQ(!Sent<Request_Design_Move>().empty(), design.isDesigning());
    sent.clear();
    design.DesignModeChange(DesignMode::normal, 0);
  }
  // The bridge is released before the scripts are closed, and the replaced script source is taken
  // back last.
  HotfixBridge::inst()->Release();
  Script::Close();
  LuaManager::SetScripts(nullptr);
}

TEST_F(IndoorMapTest, APieceFromTheStoreComesOutWhenThePlayerWantsIt) {
  OneFurniture stored = Piece(2, kPlant, 0, 0);
  stored.state = int(kItemState::Stored);
  Build({stored});
  auto entry = std::make_shared<FurnitureDisplayData>();
  entry->id = kPlant;
  entry->uid = 2;
  // Takes the stored plant out, drags it to a free cell and lets go. A piece that already stood in
  // the shop would send its move now; one from the store waits for "OK".
  auto pull = [&] {
    design.DesignModeChange(DesignMode::modeSelection, 0);
    sent.clear();
    EventController::inst()->TriggerEvent(Design::Create_Furniture, entry);
    Furniture* piece = map->GetFunitures(2);
    piece->MouseDown({});
    piece->SetCellPosInt({4, 20, 0});
    map->ChangeFurniturePosint(2, piece->cellpos, 0);
    piece->MouseUp({});
    EXPECT_TRUE(Sent<Request_Design_Move>().empty());
  };
  pull();
  design.DesignModeChange(DesignMode::modeSelection, 0);
  EXPECT_FALSE(map->GetFunitures(2)) << "he does not want it";

  pull();
  EventController::inst()->TriggerEvent(Design::Apply, false);
  design.DesignModeChange(DesignMode::modeSelection, 0);
  // One request, sent by "OK"; leaving the piece alone afterwards sends no second one.
  EXPECT_EQ(Sent<Request_Design_Move>().size(), 1u);
  ASSERT_TRUE(map->GetFunitures(2)) << "it stands there before the server has answered";
  EXPECT_EQ(map->GetFunitures(2)->cellpos, (MapCell{4, 20, 0}));
  // The piece was shown ahead of the answer. The failure takes it off the map again, and the store
  // has counted it as stored all the while.
  NetworkEvent::inst()->OnFailed(Response_Design_Move::wCmd);
  EXPECT_FALSE(map->GetFunitures(2));
  EXPECT_TRUE(store->GetFuriture(2)->IsStored());
}

TEST_F(IndoorMapTest, NothingHidesThePieceThatThePlayerMoves) {
  Build({Piece(1, kShelf, 3, 18), Piece(2, kPlant, 4, 19)});
  // A piece that gives way to the one behind it is drawn partly transparent, which shows in its
  // alpha.
  auto hides = [&] { return map->GetFunitures(1)->renderObjs[0]->color.a < 1; };
  // The shelf covers the plant from the start; that alone does not make it fade, the plant has to
  // be selected.
  EXPECT_FALSE(hides());
  design.DesignModeChange(DesignMode::FurnitureEdit, 0);
  map->GetFunitures(2)->MouseClick({});
  Wait(0.1f);
  EXPECT_TRUE(hides());
  design.DesignModeChange(DesignMode::normal, 0);
  Wait(0.1f);
  EXPECT_FALSE(hides());
}

TEST_F(IndoorMapTest, ANewPlayerFindsCobwebs) {
  Build({Piece(60001, kCounter, 3, 20), Piece(70001, kShelf, 0, 24), Piece(90001, kWoodBin, 6, 24)});
  GuideDataProxy* guide = GuideDataProxy::inst();
  GuideConfigData step;
  // Clears the guide, sets the tutorial's group and creates the pieces anew, since it is then that
  // they find out whether they are dirty. Returns how many have webs.
  auto dirtyPieces = [&](int group) {
    guide->Clear();
    guide->CurInfo().m_curCfg = &step;
    guide->CurInfo().m_curGroup = group;
    for (Furniture* piece : map->IndoorFunituresList()) piece->create();
    Wait(0.1f);
    return guide->spiders.size();
  };
  EXPECT_EQ(dirtyPieces(1), 3u);
  EXPECT_EQ(dirtyPieces(2), 2u);
  EXPECT_EQ(dirtyPieces(11), 0u);
  ASSERT_EQ(dirtyPieces(10), 1u);
  SpiderWeb* webs = guide->spiders[0];
  auto hanging = [&] {
    return std::ranges::count_if(webs->spiders, [](auto& web) { return web->ActiveSelf(); });
  };
  EXPECT_EQ(hanging(), 3);
  // The numbers are not places in the list: 1 and 5 take away the first and the third web, and the
  // second is left.
  webs->setSpiderClear(1);
  webs->setSpiderClear(5);
  EXPECT_TRUE(!webs->spiders[0]->ActiveSelf() && !webs->spiders[2]->ActiveSelf());
  EXPECT_EQ(hanging(), 1);
  guide->ActiveFalseAllSpider();
  EXPECT_EQ(hanging(), 0);
  // The guide still points to step, a local of this test, and so has to forget it before the test
  // ends.
  guide->Clear();
}

TEST_F(IndoorMapTest, TheTutorialGoesOnOnceTheShopStands) {
  GuideConfigData step;
  step.id = 108;
  step.guide_type = 3;
  GuideDataProxy::inst()->CurInfo() = {.m_curCfg = &step};
  GuideManager::inst()->waitStart = true;
  AccountDataProxy::inst()->needCreatRole = AccountDataProxy::inst()->awakeNeedCreatRole = 0;
  std::vector<int> begun;
  EventController::inst()->AddListener(GameEventType::GuideEvent::REQUEST_SETGUIDE, user,
                                       [&](int id) { begun.push_back(id); });
  Build({});
  // The guide waits a while after the shop is ready: nothing within 1.5, but the step begins in
  // the next 0.5, and just once.
  Wait(1.5f);
  EXPECT_TRUE(begun.empty());
  Wait(0.5f);
  EXPECT_EQ(begun, std::vector{108});
  EXPECT_TRUE(map->indoorMask->ActiveSelf());
  GuideDataProxy::inst()->Clear();
}

TEST_F(IndoorMapTest, ALargerShopHasItsWallsEvenIfTheServerIsLost) {
  Build({});
  // The shop is 8 by 10 cells and a piece of wall two cells wide, which makes 4 on the left and 5
  // on the right.
  EXPECT_EQ(map->indoorFlootNode->GetAll<WallBase>().size(), 9u);
  ShopData larger;
  larger.shopLevel = 2;
  store->updateShopData(larger);
  // The walls of the larger shop do not wait for the server's reply: after the failure there is
  // one piece more.
  NetworkEvent::inst()->OnFailed(Response_Design_SetWall::wCmd);
  EXPECT_EQ(map->indoorFlootNode->GetAll<WallBase>().size(), 10u);
}

TEST_F(IndoorMapTest, ALargerShopHasRoomThoughItsAnswerWasLost) {
  Build({});
  ExtensionSystem extension;
  extension.OnEnter();
  EXPECT_EQ(map->GetIndoorGridFlags(9, 20), -1);
  Response_Design_ShopRefresh news;
  news.shopData.shopLevel = 2;
  // This news carries the new level by itself; the reply to the extension never arrives. Column 9
  // has to open all the same.
  Answer(news);
  EXPECT_EQ(map->GetIndoorGridFlags(9, 20), 0);
  extension.OnExit();
}

TEST_F(IndoorMapTest, ATapOnTheBuildingSiteOffersTheNextSize) {
  Build({});
  UserDataProxy::inst()->playerData->level = 10;
  int offered = 0;
  EventController::inst()->AddListener(GameEventType::SHOWUI_EXTENSIONPANEL, map, [&] { ++offered; });
  auto* site = map->extension->accessories->Get<InputEventListener>();
  // Takes a point on the fence in the site's own measures and checks that the site comes first
  // there, so no other collider catches the touch.
  Vec2 onTheFence = site->GetNode()->ToWorld().Point({2, 0.5f, 0}).xy();
  auto hit = Collider::At(onTheFence);
  ASSERT_FALSE(hit.empty());
  EXPECT_EQ(hit[0]->GetNode(), site->GetNode());
  site->TOnClick({});
  EXPECT_EQ(offered, 1);
  // Where scripts deliver the touches, a press that moves far is none.
  map->extension->MouseDown({100, 100});
  // Five away from the press still counts as a tap.
  map->extension->Drag({105, 100});
  map->extension->MouseUp({105, 100});
  EXPECT_EQ(offered, 2);
  map->extension->MouseDown({100, 100});
  // Twenty is too far, and coming back to the start does not make it a tap again: the way in
  // between counts, not just where the finger lifts.
  map->extension->Drag({120, 100});
  map->extension->MouseUp({100, 100});
  EXPECT_EQ(offered, 2);
  store->shopData->currentState = kItemState::Upgrading;
  site->TOnClick({});
  EXPECT_EQ(offered, 2) << "it grows already";
}

TEST_F(IndoorMapTest, TheCameraComesBack) {
  Build({Piece(1, kPetHouse, 1, 18)});
  Node* camera = D2DragCamera::inst()->GetNode();
  auto comesBack = [&](const char* what, const std::function<void()>& go,
                       const std::function<void()>& leave) {
    camera->SetWorldPosition({-7, 9, -100});
    Wait(0.1f);
    // Read after some frames and not copied from the line above, so that it is the place where the
    // camera has settled.
    Vec3 before = camera->WorldPosition();
    go();
    Wait(1);
    Vec3 there = camera->WorldPosition();
    // Makes sure that the camera moved at all; otherwise its coming back would prove nothing.
    EXPECT_GT(std::hypot(there.x - before.x, there.y - before.y), 0.5f) << what;
    leave();
    Wait(1);
    EXPECT_NEAR(camera->WorldPosition().x, before.x, 0.01f) << what;
    EXPECT_NEAR(camera->WorldPosition().y, before.y, 0.01f) << what;
  };
  auto toShop = [&] { design.DesignModeChange(DesignMode::normal, 0); };
  comesBack(
      "floor", [&] { design.DesignModeChange(DesignMode::FloorEdit, 10002); }, toShop);
  comesBack(
      "wall", [&] { design.DesignModeChange(DesignMode::WallEdit, 11002); }, toShop);
  comesBack(
      "pet house", [&] { design.lookPetHouse(store->GetFuriture(1)); }, [&] { design.exitLookPetHouse(); });
}

TEST_F(IndoorMapTest, PaperFollowsTheFinger) {
  Build({});
  design.DesignModeChange(DesignMode::WallEdit, 11002);
  Wait(1);
  auto* walls = map->indoorFlootNode->GetAll<WallEditer>(true)[0];
  auto* finger = walls->wallPanle->Get<InputEventListener>();
  // A piece of paper is two cells wide. Subtracting two places gives the way alone, without the
  // origin.
  Vec3 piece = MapUtils::CellPosToWorldPos({2, 0, 0}) - MapUtils::CellPosToWorldPos({0, 0, 0});
  Vec3 from = MapUtils::CellPosToCenterPos({7, 26, 0});
  Vec2 start = Camera::Main()->ToScreen(from), end = Camera::Main()->ToScreen(from + piece);
  finger->MouseDown(start);
  // The same drag is reported three times with the finger at rest. The way is measured from where
  // it went down, so the run moves from 0 to 1 once and does not add up.
  for (int i = 0; i < 3; ++i) {
    finger->MouseDrag(start, end);
    Wait(1);
  }
  EXPECT_EQ(walls->run, (WallRun{0, 1, 1})) << "one piece of the finger's way, one piece";
  finger->MouseUp(end);
}

TEST_F(IndoorMapTest, FurnitureOfTheScene) {
  Build({});
  auto stand = [&](int id, int dir) {
    Node* node = Node::Create("piece");
    // Id and direction are set after Add and before the next frame, which is when the piece builds
    // itself from them.
    node->SetPosition({1, 2});
    auto* piece = node->Add<DecorateEntity>();
    piece->id = id;
    piece->dir = dir;
    Wait(0.1f);
    return Ref(piece);
  };
  Ref<DecorateEntity> bench = stand(kBench, 1);
  EXPECT_EQ(bench->currSize, (MapCell{1, 2, 0}));
  EXPECT_EQ(bench->decorateGo->Scale().x, -1) << "turned, it is mirrored";
  ASSERT_EQ(bench->renderObjs.size(), 1u);
  // The drawing order follows from the node's position (1, 2) and the turned size of 1 by 2.
  EXPECT_EQ(bench->renderObjs[0]->Order(), MapUtils::GetTileMapOrder(2, 1, 1, 2));
  Ref<DecorateEntity> unknown = stand(424242, 0);
  // No furniture has this id, so the piece removes itself after a while and the Ref turns false.
  Wait(1.2f);
  EXPECT_FALSE(unknown);
}

TEST_F(IndoorMapTest, StoredPiecesLeaveTheMap) {
  OneFurniture stored = Piece(2, kPlant, 1, 18);
  stored.state = int(kItemState::Stored);
  Build({Piece(1, kPlant, 5, 20), stored});
  EXPECT_FALSE(map->GetFunitures(2));
  // The same data now speak of the plant that stands at (5, 20). It is stored as well, so it
  // leaves the map and its cell is free.
  stored.furnitureUid = 1;
  store->updateFurnitureData(stored);
  Wait(0.2f);
  EXPECT_FALSE(map->GetFunitures(1));
  EXPECT_EQ(map->GetIndoorGridFlags(5, 20), 0);
}

TEST_F(IndoorMapTest, AShelfShowsWhatTheServerSaysOfIt) {
  OneFurniture shelf = Piece(2, kShelf, 2, 18);
  shelf.equipList = {{1, "201021", 201021, 1}};
  ShelfSystem shelves;
  shelves.OnEnter();
  Build({shelf});
  Wait(1);
  // Lists the places whose picture is switched on, so "1" means the first alone.
  auto shown = [&] {
    std::string places;
    Node* picture = map->GetFunitures(2)->furnitureGO->Find("picture");
    for (const char* place : {"1", "2"})
      if (picture->Find(place)->Get<SpriteRenderer>()->Enabled()) places += place;
    return places;
  };
  EXPECT_EQ(shown(), "1");
  // The answer that told of the change was lost.
  shelf.equipList[0].fieldId = 2;
  store->updateFurnitureData(shelf);
  EXPECT_EQ(shown(), "2");
  shelves.OnExit();
}

TEST_F(IndoorMapTest, NewsDoNotTakeAPieceOutOfItsWindow) {
  Build({Piece(1, kTrunk, 1, 18)});
  Furniture* trunk = map->GetFunitures(1);
  Node* window = Node::Create("window");
  window->SetPosition({100, 100});
  // The trunk becomes a child of the window and is drawn at order 5. Its own position stays zero
  // there, and news from the server must not move it to its cell.
  trunk->SetUIPosition(window, "window", 5, 1);
  // Its upgrade is over.
  OneFurniture news = Piece(1, kTrunk, 1, 18);
  news.state = int(kItemState::Upgraded);
  store->updateFurnitureData(news);
  EXPECT_EQ(trunk->GetNode()->Position(), Vec3());
  EXPECT_FALSE(trunk->upgradeAttacher && trunk->upgradeAttacher->GetNode()->ActiveSelf());
  // It gets another look.
  constexpr int kBetterTrunk = 17002;
  // Another id means another picture, which is loaded anew. The new one has to keep the window as
  // its parent and the order 5.
  store->updateFurnitureData(Piece(1, kBetterTrunk, 1, 18));
  Wait(0.5f);
  EXPECT_EQ(trunk->id, kBetterTrunk);
  EXPECT_EQ(trunk->GetNode()->Parent(), window);
  EXPECT_EQ(trunk->GetNode()->Position(), Vec3());
  ASSERT_EQ(trunk->renderObjs.size(), 1u);
  EXPECT_EQ(trunk->renderObjs[0]->Order(), 5);
  // Brings it back to the map, to its cell as the store knows it.
  trunk->ReSetPos();
  EXPECT_EQ(trunk->GetNode()->Parent(), map->indoorFlootNode.Get());
  EXPECT_EQ(trunk->GetNode()->WorldPosition().xy(),
            MapUtils::CellPosToWorldPos(MapUtils::IndoorCellposToMapCellPos({1, 18, 0})).xy());
}

TEST_F(IndoorMapTest, NoReplyBreaksTheShop) {
  Build({Piece(1, kCounter, 4, 20), Piece(2, kShelf, 3, 18)});
  SetLogLevel(LogKind::kException);
  Response_Design_SetWall walls;
  // A wall whose last number is the smallest int there is; reckoning with it must not lead outside
  // the walls.
  walls.wallData.wallList = {{0, 25, 11002, INT_MIN}};
  Answer(walls);
  Troublemaker troublemaker;
  for (int round = 0; round < 30; ++round) {
    for (const TypeInfo* type : AllTypes()) {
      if (!std::string_view(type->name).starts_with("Response_Design")) continue;
      // Writes a reply of this type as text and reads it back, so that it takes the path of a real
      // one. If something fails, the trace shows its first 300 characters.
      std::string text = troublemaker.Write<HttpMsgRspdBase>(*type);
      SCOPED_TRACE(text.substr(0, 300));
      auto reply = ReadResponse(text);
      ASSERT_TRUE(reply);
      NetworkEvent::inst()->OnSuccess(reply->GetCMD(), reply);
    }
    // A frame after each round lets the work that the replies have put off run as well.
    World::Frame(0.02);
  }
  SetLogLevel(LogKind::kInfo);
  EXPECT_TRUE(map->isInit && store->GetCounter());
}

}  // namespace
}  // namespace shopfixture
