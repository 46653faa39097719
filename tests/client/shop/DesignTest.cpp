/*
 * Checks the parts of shop design that do without the full indoor scene: the catalogue, equipment
 * on shelves, upgrade facts, street drops, and the editors for wallpaper and floor. Most tests
 * load a small shop, change the store directly or through a server reply, and read the result back
 * from the system under test. The wall and floor editors are built on their own and driven by
 * hand: Begin chooses a first area, and the setters take or refuse another one. Prices depend on
 * how many of a kind the player has, so the catalogue tests load the cost table first.
 */
#include "client/characters/StreetDrop.h"
#include "client/config/RoleConfig.h"
#include "client/furniture/FurnitureUpgradeViews.h"
#include "client/furniture/ShelfSystem.h"
#include "client/furniture/ShopDesignSystem.h"
#include "client/shop/VisitShopEntity.h"
#include "client/shop/WallEditer.h"
#include "tests/client/shop/ShopFixture.h"

namespace shopfixture {
namespace {

TEST_F(ShopTest, TheCatalogueShowsWhatCanBeHadFirst) {
  FurnitureBuyCostConfigManager::inst()->InitCSVConfig();
  user->playerData->level = 6;
  OneFurniture stored = Piece(5, kPlant, 0, 0);
  stored.state = int(kItemState::Stored);
  Load(1, {Piece(1, kCounter, 4, 20), Piece(2, kShelf, 2, 18), stored});
  ShopDesignSystem system;
  auto decorations = system.getDisplayGroup(kFurnitureDisplayType::Furniture);
  ASSERT_GT(decorations.size(), 4u);
  // Checks the order in one pass: once a locked entry has been seen, a later one that is not
  // locked fails. Locked entries are listed, but those whose show_lv is above 6 are not.
  bool wasLocked = false;
  for (auto& entry : decorations) {
    bool isLocked = entry->cfg->unlock_lv > 6;
    EXPECT_TRUE(isLocked || !wasLocked) << entry->id;
    EXPECT_LE(entry->cfg->show_lv, 6) << entry->id;
    wasLocked = isLocked;
  }
  auto plant = std::ranges::find(decorations, int(kPlant), [](auto& entry) { return entry->id; });
  ASSERT_NE(plant, decorations.end());
  // The stored plant adds no card of its own: the plant's entry carries the number in store and
  // the uid of the piece to take out.
  EXPECT_EQ((*plant)->storeNum, 1);
  EXPECT_EQ((*plant)->uid, 5);

  // The second shelf of a kind costs more; only its first looks are listed.
  auto shelves = system.getDisplayGroup(kFurnitureDisplayType::ShelfAndTrunk);
  auto shelf = std::ranges::find(shelves, int(kShelf), [](auto& entry) { return entry->id; });
  ASSERT_NE(shelf, shelves.end());
  // One shelf of this kind stands in the shop already, so the card shows the price of the second.
  const auto* second = FurnitureBuyCostConfigManager::inst()->GetConfig(kShelf, 2);
  ASSERT_TRUE(second);
  EXPECT_EQ((*shelf)->costNum(), float(second->cost_num));
  // The server has not answered this purchase. The same entry is asked again and gives the third
  // price, so costNum works out its value at each call and counts what is on order.
  store->buyItem(kShelf, kTileGroupType::Shelf, 5, 18, 0);
  EXPECT_EQ((*shelf)->costNum(), float(FurnitureBuyCostConfigManager::inst()->GetConfig(kShelf, 3)->cost_num))
      << "the one that is on its way is paid already";
  for (auto& entry : shelves) EXPECT_TRUE(entry->cfg->is_show) << entry->id;
}

TEST_F(ShopTest, UpgradedShelvesAreListedWhileInStore) {
  FurnitureBuyCostConfigManager::inst()->InitCSVConfig();
  Load(1, {});
  ShopDesignSystem system;
  system.OnEnter();
  // Asks for the group anew each time, so that a change in the store shows in the count.
  auto count = [&] { return system.getDisplayGroup(kFurnitureDisplayType::ShelfAndTrunk).size(); };
  size_t before = count();
  std::vector<OneFurniture> shelves = {Piece(71, 16002, 0, 0), Piece(72, 16012, 0, 0), Piece(73, 16022, 0, 0),
                                       Piece(74, 16032, 0, 0)};
  // Each of the four has an id of its own and so gets a row of its own; four pieces of one kind
  // would not prove that.
  for (OneFurniture& shelf : shelves) {
    shelf.state = int(kItemState::Stored);
    store->updateFurnitureData(shelf);
  }
  EXPECT_EQ(count(), before + shelves.size());
  // The same uids come back as standing in the shop, which takes their rows away again.
  for (OneFurniture& shelf : shelves) {
    shelf.state = int(kItemState::Idle);
    store->updateFurnitureData(shelf);
  }
  EXPECT_EQ(count(), before);
  system.OnExit();
}

TEST_F(ShopTest, WhatHasBecomeDearerStandsFurtherBack) {
  FurnitureBuyCostConfigManager::inst()->InitCSVConfig();
  user->playerData->level = 9;
  Load(1, {});
  ShopDesignSystem system;
  system.OnEnter();
  // Keeps the ids alone, in the order in which they are listed.
  auto rows = [&] {
    std::vector<int> ids;
    for (auto& entry : system.getDisplayGroup(kFurnitureDisplayType::ShelfAndTrunk)) ids.push_back(entry->id);
    return ids;
  };
  auto before = rows();
  // The fifth costs more than anything beside it.
  for (int uid = 71; uid < 75; ++uid) store->updateFurnitureData(Piece(uid, before[0], 0, 0));
  auto after = rows();
  EXPECT_NE(after[0], before[0]);
  // The same entries in another order: the dearer kind moves back, and none is lost or doubled.
  EXPECT_TRUE(std::ranges::is_permutation(after, before));
  system.OnExit();
}

// Scripts may show another look in place of the usual one.
TEST_F(ShopTest, OneCardForEachKindOfShelf) {
  FurnitureBuyCostConfigManager::inst()->InitCSVConfig();
  constexpr int kBlueShelf = 16002;
  user->playerData->level = 1;
  OneFurniture stored = Piece(5, kBlueShelf, 0, 0);
  stored.state = int(kItemState::Stored);
  Load(1, {stored});
  ShopDesignSystem system;
  auto isListed = [&](int id) {
    auto shelves = system.getDisplayGroup(kFurnitureDisplayType::ShelfAndTrunk);
    // Exactly one is asked for, so a kind that is listed twice fails as well.
    return std::ranges::count(shelves, id, [](auto& entry) { return entry->id; }) == 1;
  };
  EXPECT_TRUE(isListed(kShelf) && isListed(kBlueShelf));
  // The blue look now takes the usual shelf's card; switching it off brings the usual one back.
  system.enforceHasOne(kBlueShelf, true);
  EXPECT_TRUE(!isListed(kShelf) && isListed(kBlueShelf));
  system.enforceHasOne(kBlueShelf, false);
  EXPECT_TRUE(isListed(kShelf));
}

TEST_F(ShopTest, EquipmentGoesWhereItFits) {
  OneFurniture shelf = Piece(2, kShelf, 2, 18);
  shelf.equipList = {{1, "a", 201021, 1}};
  Load(1, {shelf});
  ShelfSystem system;
  const auto* row = ShelfUpgradeConfigManager::inst()->getConfigByType(0, 1);
  auto item = store->GetFuriture(2);
  // Place 1 is taken by the piece in equipList, so the free one is 2. A list that fits no place
  // gives -1, and so does a full shelf.
  EXPECT_EQ(system.GetShelfIdleEquipItemIndex(*item, row->getFieldByLevel(1)), 2);
  EXPECT_EQ(system.GetShelfIdleEquipItemIndex(*item, {77}), -1);
  item->equipList.push_back({2, "b", 201021, 1});
  EXPECT_EQ(system.GetShelfIdleEquipItemIndex(*item, row->getFieldByLevel(1)), -1) << "full";
}

TEST_F(ShopTest, QuickTapsFillAPlaceEach) {
  constexpr int kBoards = 16021;  // all places take the same
  Load(1, {Piece(2, kBoards, 2, 18)});
  ItemBagProxy::inst()->updateEquipNum("a", 209021, 2, 0, false, 0);
  ShelfSystem system;
  system.OnEnter();
  // No reply comes between the taps, so places that are asked for have to count as taken. The
  // first two taps ask for different places and the third sends nothing.
  for (int i = 0; i < 3; ++i) system.PutEquipOnByShelf("a", 2);
  auto asked = Sent<Request_Design_OnShelf>();
  ASSERT_EQ(asked.size(), 2u) << "there are only two";
  EXPECT_NE(asked[0]->fieldId, asked[1]->fieldId);
  // The failure gives the place back, and the next tap asks for the first one again. The last
  // request is the one to look at, since the earlier two are still in the list.
  NetworkEvent::inst()->OnFailed(Response_Design_OnShelf::wCmd);
  system.PutEquipOnByShelf("a", 2);
  EXPECT_EQ(Sent<Request_Design_OnShelf>().back()->fieldId, asked[0]->fieldId) << "that place is free";
  ItemBagProxy::inst()->Clear();
}

TEST_F(ShopTest, WhatTheNextLevelBrings) {
  Load(1, {Piece(1, kTrunk, 4, 20), Piece(2, kPlant, 2, 18)});
  // Compares level 1 with level 2. A piece without levels gives an empty list, not an error.
  auto facts = UpgradeFacts(*store->GetFuriture(1), 1, 2);
  ASSERT_EQ(facts.size(), 3u);
  EXPECT_TRUE(facts[0].Grows());
  EXPECT_EQ(facts[2].oldText, "1x1");
  EXPECT_TRUE(UpgradeFacts(*store->GetFuriture(2), 1, 2).empty()) << "a plant has no levels";
}

// Only what stands in the street has the cells of the map.
TEST_F(ShopTest, AVisitorSeesThePiecesInTheirPlaces) {
  auto placeOf = [](kTileGroupType type, int x, int y) {
    auto* piece = Node::Create("visited")->Add<VisitShopEntity>();
    piece->setType(type);
    piece->setpos(x, y);
    return piece->GetNode()->WorldPosition();
  };
  // A shop's own x starts six cells further on the map, so 2 becomes 8; the outdoor piece already
  // has map cells and keeps its 2.
  EXPECT_EQ(placeOf(kTileGroupType::Shelf, 2, 18), MapUtils::CellPosToWorldPos({8, 18, 0}));
  EXPECT_EQ(placeOf(kTileGroupType::OutdoorFurniture, 2, 12), MapUtils::CellPosToWorldPos({2, 12, 0}));
}

TEST_F(ShopTest, DropsOnTheStreet) {
  StreetDropPosConfigManager::inst()->InitCSVConfig();
  StreetDropDataProxy& street = *StreetDropDataProxy::inst();
  street.Init();
  int asked = 0, dealt = 0;
  using Events = GameEventType::StreetDropEvent;
  EventController::inst()->AddListener(Events::STREETDROP_REQUEST_REFRESH, user, [&] { ++asked; });
  EventController::inst()->AddListener(Events::STREETDROP_DEAL, user, [&](int uid) { dealt = uid; });
  Response_Rubbish_List list;
  list.nextRefreshTime = 3;
  list.rubbishList.rubbishList.resize(2);
  for (int i = 0; i < 2; ++i) {
    list.rubbishList.rubbishList[i].rubbishId = 7 + i;
    list.rubbishList.rubbishList[i].item.itemId = 10001;
  }
  Answer(list);
  // The same list again must not double the two drops. It also starts the time anew, so after 3.2
  // there is one request and not two.
  Answer(list);
  ASSERT_EQ(street.GetAllStreetDropData().size(), 2u);
  EXPECT_NE(street.GetStreetDropData(7)->dropPos, street.GetStreetDropData(8)->dropPos);
  Wait(3.2f);
  EXPECT_EQ(asked, 1) << "the last answer counts";
  // The claim names drop 7: it is dealt and forgotten, while 8 stays.
  Response_Rubbish_Claimed claimed;
  claimed.nextRefreshTime = 60;
  claimed.oneRubbish.rubbishId = 7;
  Answer(claimed);
  EXPECT_EQ(dealt, 7);
  EXPECT_EQ(street.GetStreetDropData(7), nullptr);
  // Drop 8 is absent from the new list without a claim having arrived, so it is dealt now, as if
  // the claim had come.
  list.rubbishList.rubbishList.clear();
  Answer(list);
  EXPECT_EQ(dealt, 8) << "picked up, but its answer was lost";
  EXPECT_TRUE(street.GetAllStreetDropData().empty());
  street.Clear();
}

// The walls of a shop with four pieces on the left and five on the right one.
TEST_F(ShopTest, ThePaperRunsRoundTheCorner) {
  AddAtlases("build/art");
  Load(1, {});
  auto* walls = BuildScene("shop/WallPlane")->Get<WallEditer>();
  walls->Begin(11002);
  EXPECT_EQ(walls->run, (WallRun{0, 0, 1}));
  // Three steps lead to the left wall's last index, 3. The fourth turns the corner onto the right
  // wall, whose last index, 4, lies there.
  for (int i = 0; i < 4; ++i) walls->EditWallMove(true);
  EXPECT_EQ(walls->run, (WallRun{1, 4, 1})) << "at the corner";
  // Counted along both walls, the left one's four pieces come first: 4 + 4 = 8.
  EXPECT_EQ(walls->FirstIndex(), 8);
  walls->setEditorWallSize({0, 1, 3});
  walls->EditWallMove(true);
  EXPECT_EQ(walls->run, (WallRun{0, 1, 3})) << "a longer one does not fit there";
  // Two pieces from index 4 would need an index 5, and the right wall ends at 4. A run of no
  // pieces is refused too.
  EXPECT_FALSE(walls->setEditorWallSize({1, 4, 2}));
  EXPECT_FALSE(walls->setEditorWallSize({1, 4, 0}));
  EXPECT_TRUE(walls->setEditorWallSize({1, 0, 5}));
  walls->wallEditerRotate();
  // The right wall's run of five cannot stay whole on a wall of four pieces.
  EXPECT_EQ(walls->run, (WallRun{0, 0, 4})) << "cut to the shorter wall";
}

TEST_F(ShopTest, TheFloorIsPaintedInTiles) {
  AddAtlases("build/art");
  Load(1, {});
  auto* floor = BuildScene("shop/FloorPlane")->Get<FloorEditer>();
  floor->Begin(10002);
  // The upper bounds are exclusive: 6 to 8 and 16 to 18 are two by two cells. The whole shop is 6
  // to 14 by 16 to 26, eight by ten.
  EXPECT_EQ(floor->size, (CellRect{6, 16, 8, 18}));
  EXPECT_FALSE(floor->setSize({4, 16, 6, 18})) << "outside the shop";
  EXPECT_FALSE(floor->setSize({6, 16, 6, 18})) << "empty";
  EXPECT_TRUE(floor->setSize({6, 16, 14, 26})) << "all of it";
  EXPECT_FALSE(floor->setSize({6, 16, 16, 26}));
  // The refused call has left the last accepted area as it was.
  EXPECT_EQ(floor->size, (CellRect{6, 16, 14, 26}));
}

}  // namespace
}  // namespace shopfixture
