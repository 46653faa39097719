/*
 * Drives the shop store from both sides: server answers and failures come in through the fixture,
 * player actions go in through the store, and the tests compare the resulting shop, the events
 * raised and the requests sent. Changes by the player stay pending until their answer arrives, and
 * answers are matched to requests in the order of sending, so the order of calls within a test
 * matters. Store, bag, event controller and configs are singletons, which is why some tests clear
 * or reset them.
 */
#include "client/stores/AccountDataProxy.h"
#include "client/stores/FurnitureBuffMgr.h"
#include "client/stores/ItemBagProxy.h"
#include "tests/client/shop/ShopFixture.h"

namespace shopfixture {
namespace {

using Events = GameEventType;
using Design = Events::ShopDesignEvent;

OneFurniture Upgrading(int uid, int seconds) {
  OneFurniture piece = Piece(uid, kShelf, 2, 18);
  piece.state = int(kItemState::Upgrading);
  piece.stateRemainTime = seconds;
  return piece;
}

TEST_F(ShopTest, WhatTheServerLeavesOutIsPlain) {
  int calls = 0;
  EventController::inst()->AddListener(Events::ExtensionEvent::EXTENSION_CALLTAO_SHOPUPGRADE, user,
                                       [&] { ++calls; });
  Response_Design_Data reply;
  reply.shopData.shopLevel = 1;
  reply.floorData.ownedFloorList = {10002};
  // Only the first entry lies on the map. The other 19 of the 4 * 5 tiles have to be filled with
  // the plain floor 10001, and the entry at INT_MIN has to be dropped.
  reply.floorData.floorList = {{2, 18, 10002}, {INT_MIN, 0, 10002}};
  reply.wallData.wallList = {{99, 99, 11002, 3}};
  Answer(reply);
  IndoorData& shop = *store->shopData;
  EXPECT_EQ(calls, 1) << "the server has to learn the whole layout";
  EXPECT_EQ(shop.floorList.size(), 4u * 5u);
  EXPECT_EQ(shop.FindFloor(0, 16)->id, 10001);
  EXPECT_EQ(shop.FindFloor(2, 18)->id, 10002);
  ASSERT_EQ(shop.wallPaperList.size(), 9u);
  EXPECT_EQ(shop.wallPaperList[3]->id, 11002);
  EXPECT_EQ(shop.wallPaperList[3]->x, 6) << "its place follows from its number";
  // Owning follows the list of owned floors, not what lies in the shop: 10001 is on the ground but
  // was never listed.
  EXPECT_TRUE(shop.hasFloor(10002) && !shop.hasFloor(10001));

  // A larger shop: its walls move and keep their paper.
  ShopData next;
  next.shopLevel = 2;
  shop.setShopData(next);
  // The level has to be set first, since the walls are laid out for it. They go from 4 + 5 pieces
  // to 5 + 5, so piece 4 changes from dir 1 to dir 0.
  shop.updateBaseMapWall();
  EXPECT_EQ(shop.wallPaperList.size(), 10u);
  EXPECT_EQ(shop.wallPaperList[3]->id, 11002);
  EXPECT_EQ(shop.wallPaperList[4]->dir, 0)
      << "the first piece of the right wall became the last of the left one";
  // A level without a size is ignored, and the shop keeps the last good one.
  next.shopLevel = 77;
  shop.setShopData(next);
  EXPECT_EQ(shop.shopLevel, 2);
}

TEST_F(ShopTest, UpgradesTellWhenTheirTimeIsOver) {
  std::vector<int> told;
  EventController::inst()->AddListener(Design::Furniture_Upgrading, user,
                                       [&](int uid) { told.push_back(uid); });
  // Piece 5 has no time left and is reported during the load itself, without any waiting.
  Load(1, {Upgrading(5, 0), Upgrading(6, 3), Upgrading(7, 3)});
  EXPECT_EQ(told, std::vector{5});
  // This replaces the 3 seconds of piece 7 by 6, so after the wait of 4 only piece 6 is due.
  store->updateFurnitureData(Upgrading(7, 6));
  Wait(4);
  EXPECT_EQ(told, (std::vector{5, 6})) << "the newer time counts";
  // Holds on to piece 7 while the store is cleared. By the end of the second wait 8 seconds have
  // passed, more than its 6, and still nothing may be reported.
  auto heldByWindow = store->GetFuriture(7);
  store->Clear();
  Wait(4);
  EXPECT_EQ(told.size(), 2u) << "the shop is gone";
}

TEST_F(ShopTest, FurnitureIsCountedWhileItStands) {
  OneFurniture stored = Piece(3, kTrunk, 0, 0);
  stored.state = int(kItemState::Stored);
  Load(1, {Piece(1, kCounter, 4, 20), Piece(2, kShelf, 2, 18), stored, Piece(4, kPlant, 0, 16),
           Piece(9, 424242, 0, 0), Piece(8, kPlant, INT_MAX, 0)});
  // Three pieces stand, yet this count is 1, while getFurnitureNum also takes in the stored trunk:
  // six loaded, less 9 and 8, gives 4. The trunk raises this count to 2 once its state is 0.
  EXPECT_EQ(store->shopData->indoorMapFurniture(), 1);
  EXPECT_EQ(store->getFurnitureNum(), 4) << "pieces without a row or a place on the map are left out";
  EXPECT_EQ(store->GetCounter()->uid, 1);
  stored.state = 0;
  store->updateFurnitureData(stored);
  EXPECT_EQ(store->shopData->indoorMapFurniture(), 2);
  OneFurniture shelf = Piece(2, kShelf, 2, 18);
  shelf.state = int(kItemState::Upgraded);
  store->updateFurnitureData(shelf);
  EXPECT_EQ(store->GetCurrentUpgradefurniture(), 2);
  EXPECT_TRUE(store->shopData->hasFurnitureInShop(kShelf));
  shelf.state = int(kItemState::Stored);
  store->updateFurnitureData(shelf);
  EXPECT_FALSE(store->shopData->hasFurnitureInShop(kShelf));
  // The player puts it back, and sees it there before the server has agreed.
  store->setFurniturePos(2, 2, 18, 0);
  // The server's update confirms what the local move already did, so the shelf must not be counted
  // a second time.
  shelf.state = int(kItemState::Idle);
  store->updateFurnitureData(shelf);
  EXPECT_EQ(store->shopData->indoorMapFurniture(), 2);
}

TEST_F(ShopTest, WherePeopleMayGo) {
  OneFurniture stored = Piece(13, kShelf, 0, 0);
  stored.state = int(kItemState::Stored);
  stored.equipList = {{1, "sword-1", 201021, 1}};
  OneFurniture full = Piece(12, kShelf, 0, 0);
  full.equipList = {{1, "sword-2", 201021, 1}, {2, "sword-3", 201021, 2}};
  Load(1, {Piece(11, kShelf, 0, 0), full, stored, Piece(21, kPlant, 0, 0), Piece(22, kPlant, 0, 0)});
  std::set<int> shelves, any;
  // The choice is random, so it is drawn often enough that each candidate should turn up. Piece 13
  // must never appear, because it is stored.
  for (int i = 0; i < 200; ++i) {
    shelves.insert(store->GetOneShelfUid());
    any.insert(store->GetOneFuritureUid());
  }
  EXPECT_EQ(shelves, (std::set{11, 12}));
  EXPECT_EQ(any, (std::set{11, 12, 21, 22}));
  EXPECT_EQ(store->GetOneShelfUid("sword-1"), 13) << "also in storage";
  EXPECT_EQ(store->GetShelfUidsByEquipId(201021), (std::vector{12, 13}));
  EXPECT_EQ(store->GetOneShelfUid("none"), -1);
  // Five are asked for but one is left: 11 is excluded, 13 is stored, and the -1 in the list
  // matches nothing.
  EXPECT_EQ(store->GetRanShelfUids(5, {11, -1}), std::vector{12});
  auto some = store->GetRanFuritureUids(3, 1, {11});
  ASSERT_EQ(some.size(), 3u) << "one decoration and the only other shelf";
  // The uid passed in comes first and the shelf last: 11 * 100 + 12 = 1112. The middle one may be
  // either plant, so it is not compared.
  EXPECT_EQ(some[0] * 100 + some[2], 1112);

  EXPECT_EQ(store->getNearFurniture(12, kTileGroupType::Shelf, false)->uid, 11);
  EXPECT_EQ(store->getNearFurniture(11, kTileGroupType::Shelf, true)->uid, 12);
  EXPECT_EQ(store->getNearFurniture(13, kTileGroupType::Shelf, true)->uid, 12) << "from one that is gone";
  EXPECT_EQ(store->getNearFurniture(1, kTileGroupType::Carpet, true), nullptr);
  EXPECT_EQ(store->GetOneEmptyShelfUid(), 11);
  stored.equipList.clear();
  Load(1, {full, stored});
  // Loading a list without piece 11 does not remove it from the store, so it is put away here by
  // hand. Otherwise it would still be found as an empty shelf.
  store->GetFuriture(11)->state = kItemState::Stored;
  EXPECT_EQ(store->GetOneEmptyShelfUid(), -1) << "nobody finds one that is put away";
}

TEST_F(ShopTest, DecorationsHelpWhileTheyStand) {
  FurnitureBuffConfigManager::inst()->InitCSVConfig();
  using Type = FurnitureBuffType;
  auto* buffs = FurnitureBuffMgr::inst();
  Load(1, {});
  // An empty shop gives 0, so the values below come from the pieces loaded next.
  EXPECT_EQ(buffs->GetBuffValByType(Type::sell_allPriceUp, 0), 0);

  constexpr int kBarrel = 14002, kTree = 14003, kLamp = 21001, kFlowers = 21003, kAppleTree = 21004;
  OneFurniture stored = Piece(1, kBarrel, 1, 17);
  stored.state = int(kItemState::Stored);
  Load(1, {stored, Piece(2, kBench, 2, 17), Piece(3, kTree, 4, 17), Piece(4, kTree, 5, 17),
           Piece(5, kLamp, 3, 2), Piece(6, kFlowers, 3, 6), Piece(7, kAppleTree, 3, 9)});
  // For kinds bound to a sub type, another sub type gets nothing: the price bonus is 0.1 for coat
  // and 0 for drug.
  struct {
    Type type;
    EquipSubType subType;
    float value;
  } cases[] = {{Type::sell_allPriceUp, {}, 0.03f},
               {Type::sell_subTypePriceUp, EquipSubType::coat, 0.1f},
               {Type::sell_subTypePriceUp, EquipSubType::drug, 0},
               {Type::make_subTypeSpeedUp, EquipSubType::drug, 0.2f},
               {Type::make_allSpeedUp, {}, 0},
               {Type::equip_damageRaceDown, {}, 0.03f},
               {Type::make_subTypeQualityUp, {}, 0}};
  for (auto& [type, subType, value] : cases)
    EXPECT_FLOAT_EQ(buffs->GetBuffValByType(type, int(subType)), value) << int(type);
}

TEST_F(ShopTest, MovesAreUndoneWhenTheServerRefuses) {
  Load(1, {Piece(1, kPlant, 1, 17)});
  // Packs the place into one number, x * 100 + y, so 319 means cell 3, 19.
  auto place = [&] { return store->GetFuriture(1)->x * 100 + store->GetFuriture(1)->y; };
  Response_Design_Move good, refused;
  refused.errorCode = 1;
  store->setFurniturePos(1, 2, 18, 0);
  store->setFurniturePos(1, 3, 19, 0);
  EXPECT_EQ(place(), 319) << "shown at once";
  // This accepts the first move, to 2, 18, which becomes the place to fall back to when the second
  // is refused.
  Answer(good);
  Answer(refused);
  EXPECT_EQ(place(), 218) << "where the server has it";
  store->setFurniturePos(1, 5, 20, 0);
  store->setFurniturePos(1, 6, 21, 1);
  // The refusal belongs to the older move, to 5, 20. The newer one is still pending, so the piece
  // stays at 6, 21.
  Answer(refused);
  EXPECT_EQ(place(), 621);
  NetworkEvent::inst()->OnFailed(Response_Design_Move::wCmd);
  EXPECT_EQ(place(), 218) << "no answer is a refusal";
  store->setFurniturePos(999, 0, 0, 0);
  // The move of the unknown piece 999 sends nothing, which leaves the four moves of piece 1.
  EXPECT_EQ(Sent<Request_Design_Move>().size(), 4u);
  store->setFurniturePos(1, 4, 22, 0);
  // This answer still has the piece at 2, 18. The pending move must be kept on top of it, or the
  // piece would jump back.
  Load(1, {Piece(1, kPlant, 2, 18)});
  Answer(good);
  EXPECT_EQ(place(), 422) << "the shop was asked for before the move";
}

TEST_F(ShopTest, FloorsAndWallsGoAsAWhole) {
  Load(1, {});
  sent.clear();
  int drawn = 0;
  Object listener;
  store->onFloor.Add(&listener, [&] { ++drawn; });
  store->setFloor({2, 18, 6, 20}, 0, false);
  EXPECT_EQ(drawn, 0);
  store->setFloor({2, 18, 6, 20}, 10002, true);
  EXPECT_EQ(drawn, 1);
  auto floors = Sent<Request_Design_SetFloor>();
  ASSERT_EQ(floors.size(), 1u);
  EXPECT_EQ(floors[0]->buyFloorId, 10002);
  EXPECT_EQ(floors[0]->floorList.size(), 20u);
  // The last cells of the rectangle are excluded, so it covers the tiles at 2, 18 and 4, 18 only,
  // yet all 20 tiles are sent.
  EXPECT_EQ(std::ranges::count(floors[0]->floorList, 10002, &OneFloor::furnitureId), 2);
  EXPECT_EQ(store->shopData->FindFloor(4, 18)->id, 10002) << "shown at once";
  Response_Design_SetFloor refused;
  refused.errorCode = 1;
  Answer(refused);
  EXPECT_EQ(store->shopData->FindFloor(4, 18)->id, 10001);

  // Two on the way, the first accepted, the second refused.
  store->setFloor({2, 18, 6, 20}, 10002, true);
  store->setFloor({0, 16, 2, 18}, 10003, true);
  Response_Design_SetFloor accepted;
  // Request 0 was the one refused above, so index 1 is the first of these two. Its list still has
  // the old floor at 0, 16, and the pending change has to be laid over it.
  accepted.floorData = {{10002}, Sent<Request_Design_SetFloor>()[1]->floorList};
  Answer(accepted);
  EXPECT_EQ(store->shopData->FindFloor(0, 16)->id, 10003) << "still on its way";
  EXPECT_TRUE(store->shopData->hasFloor(10002));
  Answer(refused);
  EXPECT_EQ(store->shopData->FindFloor(0, 16)->id, 10001);
  EXPECT_EQ(store->shopData->FindFloor(4, 18)->id, 10002);

  // Unlike floors, wall papers are not shown before the answer, but each request has to include
  // those still pending, as it carries the whole wall.
  auto paper = [&](int start, int count) {
    store->SetWall(start, count, 11002, false);
    auto request = Sent<Request_Design_SetWall>().back();
    EXPECT_EQ(request->buyWallId, 0);
    std::string papers;
    for (auto& wall : request->wallList) papers += wall.furnitureId == 11002 ? 'x' : '.';
    return papers;
  };
  EXPECT_EQ(paper(3, 2), "...xx....");
  EXPECT_EQ(store->shopData->wallPaperList[3]->id, 11001) << "waits for the answer";
  EXPECT_EQ(paper(6, 1), "...xx.x..") << "with what is on its way";
  // One failure for each pending request. With both dropped, the next request must hold nothing of
  // them.
  NetworkEvent::inst()->OnFailed(Response_Design_SetWall::wCmd);
  NetworkEvent::inst()->OnFailed(Response_Design_SetWall::wCmd);
  EXPECT_EQ(paper(0, 1), "x........");
}

TEST_F(ShopTest, TheShopGrowsWhileThePlayerIsElsewhere) {
  Load(1, {});
  ShopData grown;
  grown.shopLevel = 2;
  store->updateShopData(grown);
  for (const CellPosition& place : IndoorGridMapClr::inst()->GetWallPosList(2)) {
    auto piece = store->shopData->FindWallPaper(place.x, place.y);
    EXPECT_TRUE(piece && piece->dir == place.dir) << place.index;
  }
  for (const CellPosition& place : IndoorGridMapClr::inst()->GetfloorPosList(2))
    EXPECT_TRUE(store->shopData->FindFloor(place.x, place.y)) << place.index;
}

TEST_F(ShopTest, APieceFindsItsShelfWhenTheBagHearsOfItLate) {
  constexpr int kSword = 201021;
  Load(1, {Piece(2, kShelf, 2, 18)});
  ItemBagProxy* bag = ItemBagProxy::inst();
  auto tell = [this](int place, int onOrOff) {
    Response_Design_ShelfEquipChange news;
    news.shelfUid = 2;
    news.onOrOff = onOrOff;
    news.shelfEquip = {place, "sword", kSword, 1};
    Answer(news);
  };
  tell(1, 1);
  tell(2, 1);
  // The bag does not know the sword yet, so both pieces wait unseen. Taking down place 2 has to
  // remove it from those waiting too, leaving only place 1.
  tell(2, 0);
  auto& shown = store->GetFuriture(2)->equipList;
  EXPECT_TRUE(shown.empty());
  bag->updateEquipNum("sword", kSword, 2, 0, false, 1);
  ASSERT_EQ(shown.size(), 1u) << "the other one has been taken down";
  EXPECT_EQ(shown[0].fieldId, 1);
  // The bag is shared with other tests, so the sword must not stay in it.
  bag->Clear();
}

TEST_F(ShopTest, TheShopIsReadyOnce) {
  int ready = 0;
  EventController::inst()->AddListener(Design::ServerData_Ready, user, [&] { ++ready; });
  Response_Design_Data refused;
  refused.errorCode = 3;
  int refusals = 0;
  AccountDataProxy::inst()->isLogined = true;
  Object listener;
  store->onShopRefused.Add(&listener, [&] { ++refusals; });
  // Drops earlier requests, so that the single one counted below is the repeat sent after the
  // refusal.
  sent.clear();
  Answer(refused);
  Wait(6);
  AccountDataProxy::inst()->isLogined = false;
  EXPECT_EQ(ready, 0);
  EXPECT_EQ(refusals, 1);
  EXPECT_EQ(Sent<Request_Design_Data>().size(), 1u) << "it is asked for again";
  Load(1, {});
  Load(1, {});
  EXPECT_EQ(ready, 1);
  // With the layout loaded, asking for it raises the event at once, with no new answer needed,
  // whereas the second load above did not raise it again.
  store->requestLayout();
  EXPECT_EQ(ready, 2) << "known already";
}

}  // namespace
}  // namespace shopfixture
