/*
 * Drives a game server through one logged-in guest and checks what may be done with a shop:
 * buying, moving, storing, upgrading, papering and stocking, and what becomes of drops and
 * equipment. A test sets level and purse, sends a request, and compares the answer, the messages
 * that came with it and the player's record. Ask expects an answer of a given type, while Try
 * gives back the outcome, good or refused. Time stands still unless a test moves the clock, so
 * waiting times are checked to the second.
 */
#include "client/messages/BagMessages.h"
#include "client/messages/ChangeKinds.h"
#include "client/messages/CityMessages.h"
#include "client/messages/DesignMessages.h"
#include "client/messages/EquipMessages.h"
#include "client/messages/HeartbeatMessages.h"
#include "client/messages/RubbishMessages.h"
#include "client/messages/UserMessages.h"
#include "engine/base/Clock.h"
#include "server/FloorPlan.h"
#include "server/Shop.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

class Designing : public testing::Test {
 protected:
  Designing() {
    // The clock takes milliseconds. It is fixed before the login, so that times reckoned during
    // the login start from the same moment.
    Clock::SetWall(1'800'000'000'000);
    guest.LogIn();
    guest.Ask<Response_Design_OnShelf>(Show(70001, 2, "201021"));  // now the rack is full
  }
  // Without this the fixed time would leak into tests that run later in the same process.
  ~Designing() { Clock::Reset(); }

  // Luck and hard work.
  void Have(int level, int64_t gold, int gems) {
    // The record is copied, changed and handed to both Save and Replace; changing the copy alone
    // would leave the game as it was. The values are set, not added, so a second call forgets the
    // first purse.
    server::Player player = guest.Record();
    player.data.level = level;
    player.data.gold = gold;
    player.data.gem = gems;
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  static Request_Design_Buy Buy(int group, int id, int x, int y, int rotate = 0) {
    Request_Design_Buy request;
    request.designType = group;
    request.furnitureId = id;
    request.x = x;
    request.y = y;
    request.rotate = rotate;
    return request;
  }
  // Serves any request that names a piece by designType and uid. The two have to agree: a shelf's
  // uid sent with kTrunk is refused.
  template <class Request>
  static Request Of(int group, int uid) {
    Request request;
    request.designType = group;
    request.uid = uid;
    return request;
  }
  static Request_Design_Move Move(int group, int uid, int x, int y, int rotate = 0) {
    auto request = Of<Request_Design_Move>(group, uid);
    request.x = x;
    request.y = y;
    request.rotate = rotate;
    return request;
  }
  static Request_Design_OnShelf Show(int uid, int place, const std::string& equip) {
    Request_Design_OnShelf request;
    request.designType = server::kShelf;
    request.shelfUid = uid;
    request.fieldId = place;
    request.equipUid = equip;
    return request;
  }
  // Gives a copy, which later requests do not change. The uid must be in the record, since the
  // search result is dereferenced directly.
  OneFurniture Piece(int uid) {
    return *std::ranges::find(guest.Record().furniture, uid, &OneFurniture::furnitureUid);
  }

  // Declared before guest, which is built from it and has to be destroyed first.
  Play play;
  Guest guest{play};
};

TEST_F(Designing, TheFirstShopIsWhole) {
  auto shop = guest.Ask<Response_Design_Data>(Request_Design_Data());
  EXPECT_THAT(shop.floorData.floorList, SizeIs(4 * 5));
  EXPECT_THAT(shop.wallData.wallList, SizeIs(4 + 5));
  EXPECT_EQ(shop.wallData.wallList[4].x, 8);
  EXPECT_THAT(guest.Pushed<Response_Rubbish_List>(), SizeIs(1));
  std::vector<int> uids;
  for (const OneFurniture& piece : shop.furnitureList) {
    uids.push_back(piece.furnitureUid);
    // The plan leaves out the piece being checked, which would otherwise stand in its own way.
    server::FloorPlan others(guest.Record(), play.game->rules, piece.furnitureUid);
    EXPECT_TRUE(
        others.Fits(*play.game->rules.furniture.Find(piece.furnitureId), piece.x, piece.y, piece.rotate));
  }
  EXPECT_THAT(uids, ElementsAre(60001, 70001, 80001, 90001, 30001, 40001, 50001));
  auto data = guest.Ask<Response_User_Data>(Request_User_Data()).userData;
  EXPECT_GT(data.bagLimit, 0);
  EXPECT_EQ(data.energy, data.energyLimit / 2) << "so that the first talks are worth something";
}

TEST_F(Designing, FurnitureIsBoughtWhereThereIsRoom) {
  const server::Rules& rules = play.game->rules;
  int price = rules.furniture.Find(14001)->cost_num;
  // The price depends on how many of the kind the player has had. The shelf from the beginning
  // counts as the first, so this purchase is number 2.
  const FurnitureBuyCostConfig* second = rules.furniturePrices.First(
      [](const FurnitureBuyCostConfig& row) { return row.furniture_id == 16001 && row.purchase_times == 2; });
  // Pays for the second shelf and one plant to the coin. After the shelf exactly the plant's price
  // is left, which the checks below lean on.
  Have(1, second->cost_num + price, 0);
  int64_t luxury = guest.Record().data.prosperity;
  EXPECT_EQ(guest.Ask<Response_Design_Buy>(Buy(server::kShelf, 16001, 0, 17)).furnitureId, 16001);
  auto news = guest.Pushed<Response_Design_FurnitureChange>();
  ASSERT_THAT(news, SizeIs(1));
  EXPECT_EQ(news[0].furniture.furnitureUid, 70002);
  EXPECT_EQ(guest.Record().data.gold, price) << "the second shelf has a price of its own";
  EXPECT_GT(guest.Record().data.prosperity, luxury);

  // Each request must fail for its own reason and leave gold and furniture alone. The rows with
  // INT_MAX and INT_MIN lie far outside the room and must be refused like any other bad spot.
  struct {
    Request_Design_Buy request;
    Refused why;
  } kBad[] = {
      {Buy(server::kDecoration, 14001, 0, 17), Refused::kNoRoom},  // on the shelf
      {Buy(server::kDecoration, 14001, 8, 17), Refused::kNoRoom},  // in the wall
      {Buy(server::kDecoration, 14001, 1, 20, 5), Refused::kNoRoom},
      {Buy(server::kDecoration, 14001, INT_MAX, INT_MIN), Refused::kNoRoom},
      {Buy(server::kDecoration, 14001, INT_MIN, 0), Refused::kNoRoom},
      {Buy(server::kShelf, 14001, 1, 20), Refused::kNotYours},  // no shelf
      {Buy(server::kShelf, 16002, 1, 20), Refused::kNotYours},  // comes by upgrades alone
      {Buy(server::kCounter, 15001, 1, 20), Refused::kNotYours},
      {Buy(server::kDecoration, 14003, 1, 20), Refused::kLowLevel},
      {Buy(server::kShelf, 16001, 1, 20), Refused::kNoMoney},
  };
  for (auto& [request, why] : kBad)
    EXPECT_EQ(guest.Try(request), why) << request.furnitureId << " at " << request.x << ", " << request.y;
  EXPECT_THAT(guest.Record().furniture, SizeIs(8));
  // The same spot as in several refused rows, which shows that they did not fail for want of room
  // and that none of them took gold.
  EXPECT_EQ(guest.Try(Buy(server::kDecoration, 14001, 1, 20)), Guest::kGood) << "so much gold is left";
}

TEST_F(Designing, OnlyTheFirstBinOfAKindBringsMaterial) {
  constexpr int kWood = 30001;
  Have(1, 335, 0);
  EXPECT_EQ(guest.Try(Buy(server::kResourceBin, 18001, 1, 20)), Guest::kGood);
  EXPECT_EQ(guest.Record().items.at(kWood), 20) << "half of what it holds";
  EXPECT_EQ(guest.Try(Buy(server::kResourceBin, 18001, 4, 17)), Guest::kGood);
  EXPECT_EQ(guest.Record().items.at(kWood), 20);
}

TEST_F(Designing, PiecesMoveAndGoIntoStore) {
  // The new place overlaps the old one, so the search for room has to leave out the piece that
  // moves.
  EXPECT_EQ(guest.Try(Move(server::kShelf, 70001, 3, 25)), Guest::kGood) << "over its own old place";
  EXPECT_EQ(guest.Try(Move(server::kShelf, 70001, 4, 21)), Refused::kNoRoom);
  EXPECT_EQ(guest.Try(Move(server::kTrunk, 70001, 1, 21)), Refused::kNotYours);
  EXPECT_EQ(guest.Try(Of<Request_Design_InStore>(server::kCounter, 60001)), Refused::kNotNow);
  int onShelf = guest.Record().equips[0].onShelfCount;
  ASSERT_GT(onShelf, 0);
  // Storing a shelf changes two things, hence two messages: one for the piece and one for the
  // equipment that was on show.
  guest.Ask<Response_Design_InStore>(Of<Request_Design_InStore>(server::kShelf, 70001));
  EXPECT_THAT(guest.Pushed<Response_Design_FurnitureChange>(), SizeIs(1));
  EXPECT_THAT(guest.Pushed<Response_Equip_BagEquipChange>(), SizeIs(1));
  EXPECT_EQ(guest.Record().equips[0].onShelfCount, 0) << "the goods go back into the bag";
  EXPECT_EQ(guest.Try(Of<Request_Design_InStore>(server::kShelf, 70001)), Refused::kNotNow);
  guest.Ask<Response_Design_Move>(Move(server::kShelf, 70001, 3, 25));
  ASSERT_THAT(guest.Pushed<Response_Design_FurnitureChange>(), SizeIs(1));
  EXPECT_EQ(Piece(70001).state, server::kIdle);
}

TEST_F(Designing, ShelvesShowWhatFitsThem) {
  const std::string swords = "201021";
  EXPECT_EQ(guest.Try(Show(70001, 1, swords)), Refused::kNoRoom) << "full";
  Request_Design_OffShelf off;
  off.shelfUid = 70001;
  off.fieldId = 2;
  off.equipUid = swords;
  guest.Ask<Response_Design_OffShelf>(off);
  auto gone = guest.Pushed<Response_Design_ShelfEquipChange>();
  ASSERT_THAT(gone, SizeIs(1));
  EXPECT_EQ(gone[0].onOrOff, 0);
  EXPECT_EQ(gone[0].shelfEquip.fieldId, 2);
  EXPECT_EQ(guest.Try(off), Refused::kNotYours);
  // Place 2 is free at this moment, so these refusals are about the number itself: the shelf has
  // places 1 and 2, and none of these is one of them.
  for (int place : {0, 3, 13, -1})
    EXPECT_EQ(guest.Try(Show(70001, place, swords)), Refused::kNoRoom) << place;
  EXPECT_EQ(guest.Try(Show(70001, 2, "209021")), Refused::kNotYours);
  guest.Ask<Response_Design_OnShelf>(Show(70001, 2, swords));
  auto shown = guest.Pushed<Response_Design_ShelfEquipChange>();
  ASSERT_THAT(shown, SizeIs(1));
  EXPECT_EQ(shown[0].onOrOff, 1);
  EXPECT_EQ(shown[0].isAuto, 0);
  EXPECT_EQ(guest.Record().equips[0].onShelfCount, 2);

  Have(1, 10000, 0);
  ASSERT_EQ(guest.Try(Buy(server::kShelf, 16021, 0, 17)), Guest::kGood);
  EXPECT_EQ(guest.Try(Show(70002, 1, swords)), Refused::kNotNow) << "armour stands there";
}

TEST_F(Designing, UpgradesTakeTimeOrGems) {
  auto upgrade = Of<Request_Design_Upgrade>(server::kTrunk, 80001);
  EXPECT_EQ(guest.Try(upgrade), Refused::kLowLevel);
  Have(4, 1000, 1000);
  guest.Ask<Response_Design_Upgrade>(upgrade);
  auto news = guest.Pushed<Response_Design_FurnitureChange>();
  ASSERT_THAT(news, SizeIs(1));
  EXPECT_EQ(news[0].furniture.state, server::kBusy);
  int seconds = news[0].furniture.stateRemainTime;
  EXPECT_GT(seconds, 5);
  EXPECT_EQ(guest.Try(Of<Request_Design_Upgrade>(server::kResourceBin, 90001)), Refused::kNotNow)
      << "one at a time";
  EXPECT_EQ(guest.Try(Of<Request_Design_Finish>(server::kTrunk, 80001)), Refused::kNotNow);

  // The client's clock is a little ahead.
  Clock::Step(seconds - 1);
  // A second early the refresh does not end the upgrade. It answers with the second that is left,
  // so the client can wait it out.
  guest.Ask<Response_Design_Refresh>(Of<Request_Design_Refresh>(server::kTrunk, 80001));
  news = guest.Pushed<Response_Design_FurnitureChange>();
  ASSERT_THAT(news, SizeIs(1));
  EXPECT_EQ(news[0].furniture.stateRemainTime, 1);
  Clock::Step(1);
  guest.Ask<Response_Heartbeat>(Request_Heartbeat());
  ASSERT_THAT(guest.Pushed<Response_Design_FurnitureChange>(), SizeIs(1))
      << "news come with whatever comes next";
  // Read after the time ran out but before Finish, so the growth below is the work of Finish and
  // not of the clock.
  int bag = guest.Record().data.bagLimit;
  guest.Ask<Response_Design_Finish>(Of<Request_Design_Finish>(server::kTrunk, 80001));
  EXPECT_EQ(Piece(80001).level, 2);
  EXPECT_GT(guest.Record().data.bagLimit, bag);

  auto quick = Of<Request_Design_Upgrade>(server::kCounter, 60001);
  quick.useGem = 1;
  EXPECT_EQ(guest.Try(quick), Guest::kGood);
  EXPECT_EQ(guest.Try(quick), Guest::kGood) << "gems ask for no level";
  EXPECT_EQ(Piece(60001).level, 3);
  auto bin = Of<Request_Design_Upgrade>(server::kResourceBin, 90001);
  EXPECT_EQ(guest.Try(bin), Refused::kNotNow) << "the mine has to rise first";
  // The bin waits for building 1300 of the city. Once that is paid for, the very request that was
  // refused goes through.
  Request_City_BuildCost mine;
  mine.buildId = 1300;
  mine.buildCostCount = 3;
  EXPECT_EQ(guest.Try(mine), Guest::kGood);
  EXPECT_EQ(guest.Try(bin), Guest::kGood);
  // Read after the upgrade has begun, so that the difference is the price of ending it early and
  // nothing else.
  int gems = guest.Record().data.gem;
  EXPECT_EQ(guest.Try(Of<Request_Design_Immediately>(server::kResourceBin, 90001)), Guest::kGood);
  EXPECT_EQ(gems - guest.Record().data.gem, 2) << "less than a minute";
}

TEST_F(Designing, OnlyOwnStylesAreLaid) {
  int price = play.game->rules.furniture.Find(10002)->cost_num;
  Have(3, 300, 0);
  Request_Design_SetFloor floor;
  floor.floorList = {{0, 16, 10002}, {2, 16, 10001}, {100, 100, 10001}};
  EXPECT_EQ(guest.Try(floor), Refused::kNotYours);
  // With the style named as a purchase the same list passes, because it counts as owned when the
  // tiles are checked.
  floor.buyFloorId = 10002;
  auto laid = guest.Ask<Response_Design_SetFloor>(floor);
  EXPECT_THAT(laid.floorData.ownedFloorList, ElementsAre(10001, 10002));
  EXPECT_THAT(laid.floorData.floorList, SizeIs(20));
  EXPECT_EQ(laid.floorData.floorList[0].furnitureId, 10002);
  EXPECT_EQ(guest.Record().data.gold, 300 - price);
  EXPECT_EQ(guest.Try(floor), Guest::kGood);
  EXPECT_EQ(guest.Record().data.gold, 300 - price) << "bought once";

  Request_Design_SetWall wall;
  wall.buyWallId = 11003;
  EXPECT_EQ(guest.Try(wall), Refused::kLowLevel);
  wall.buyWallId = 10003;
  EXPECT_EQ(guest.Try(wall), Refused::kNotYours) << "a floor";
  wall.buyWallId = 11002;
  // The last number is the panel's index. The room has nine panels, 0 to 8, so 99 and -1 must be
  // passed over.
  wall.wallList = {{0, 26, 11002, 0}, {0, 0, 11002, 99}, {0, 0, 11002, -1}};
  EXPECT_EQ(guest.Ask<Response_Design_SetWall>(wall).wallData.wallList[0].furnitureId, 11002);
}

TEST_F(Designing, TheShopGrows) {
  EXPECT_EQ(guest.Try(Request_Design_ShopUpgrade()), Refused::kLowLevel);
  const ExtensionConfig& second = *play.game->rules.shopSizes.Find(2);
  Have(2, second.money, second.diamond);
  auto started = guest.Ask<Response_Design_ShopUpgrade>(Request_Design_ShopUpgrade()).shopData;
  EXPECT_EQ(started.state, server::kBusy);
  EXPECT_EQ(started.stateRemainTime, second.time);
  EXPECT_EQ(guest.Record().data.gold, 0);
  EXPECT_EQ(guest.Try(Request_Design_ShopFinish()), Refused::kNotNow);
  // When the time is over the state turns to kDone, but the level waits for ShopFinish.
  Clock::Step(second.time);
  EXPECT_EQ(guest.Ask<Response_Design_ShopRefresh>(Request_Design_ShopRefresh()).shopData.state,
            server::kDone);
  EXPECT_EQ(guest.Ask<Response_Design_ShopFinish>(Request_Design_ShopFinish()).shopData.shopLevel, 2);
  auto shop = guest.Ask<Response_Design_Data>(Request_Design_Data());
  EXPECT_THAT(shop.floorData.floorList, SizeIs(5 * 5));
  EXPECT_THAT(shop.wallData.wallList, SizeIs(5 + 5));
  Request_Design_ShopUpgrade gems;
  gems.useGem = 1;
  EXPECT_EQ(guest.Try(gems), Refused::kNoMoney);
  Have(2, 0, play.game->rules.shopSizes.Find(3)->diamond);
  EXPECT_EQ(guest.Ask<Response_Design_ShopUpgrade>(gems).shopData.shopLevel, 3);
  // The level has to come from what was saved, since the running game starts anew.
  play.Restart();
  EXPECT_EQ(guest.Ask<Response_Design_Data>(Request_Design_Data()).shopData.shopLevel, 3);
}

TEST_F(Designing, AGrowingRoomKeepsItsWallsAndWhatStandsThere) {
  constexpr int kBrick = 11002, kPlaster = 11001, kPlant = 14001;
  const server::Rules& rules = play.game->rules;
  Have(3, 10000, rules.shopSizes.Find(2)->diamond);
  Request_Design_SetWall paint;
  paint.buyWallId = kBrick;
  paint.wallList = {{6, 26, kBrick, 3},
                    {8, 16, kBrick, 4}};  // the last panel on the left, the first on the right
  ASSERT_EQ(guest.Try(paint), Guest::kGood);
  ASSERT_EQ(guest.Try(Buy(server::kDecoration, kPlant, 7, 18)), Guest::kGood);
  ASSERT_EQ(guest.Try(Buy(server::kDecoration, kPlant, 1, 17)), Guest::kGood);
  // New pieces are appended, so the last two entries are the two plants in the order they were
  // bought.
  int atTheWall = guest.Record().furniture.end()[-2].furnitureUid,
      inTheRoom = guest.Record().furniture.back().furnitureUid;

  Request_Design_ShopUpgrade upgrade;
  upgrade.useGem = 1;
  ASSERT_EQ(guest.Ask<Response_Design_ShopUpgrade>(upgrade).shopData.shopLevel, 2);
  std::vector<int> papers;
  for (const OneWall& panel : guest.Record().walls.wallList) papers.push_back(panel.furnitureId);
  // Brick was on panels 3 and 4 of nine. The left wall gains a new panel 4, papered like 3, and
  // the old 4 becomes 5: three plaster, three brick, four plaster.
  EXPECT_THAT(papers, ElementsAre(kPlaster, kPlaster, kPlaster, kBrick, kBrick, kBrick, kPlaster, kPlaster,
                                  kPlaster, kPlaster))
      << "the new panel is like its neighbour";
  EXPECT_THAT(guest.Pushed<Response_Design_SetWall>(), SizeIs(1)) << "before the client builds the room";
  // The right wall moves out by one tile, which is 2 units, and the plant beside it goes along
  // from 7 to 9.
  EXPECT_EQ(Piece(atTheWall).x, 9);
  EXPECT_EQ(Piece(inTheRoom).x, 1);
  bool isTold = false;
  // later holds what arrives after the answer. The shift has to be told there, because until then
  // the client's room is too small for x 9.
  for (auto& news : Guest::Among<Response_Design_FurnitureChange>(guest.later))
    isTold |= news.furniture.furnitureUid == atTheWall && news.furniture.x == 9;
  EXPECT_TRUE(isTold) << "once there is room";
}

TEST_F(Designing, ANewShelfIsFilledFromTheStore) {
  Have(1, 1000, 0);
  int64_t worth = guest.Record().data.worth;
  guest.Ask<Response_Design_Buy>(Buy(server::kShelf, 16001, 0, 17));
  // The record has both goods at once, while the client hears of it in steps: first an empty
  // shelf, then after the answer one change for each piece.
  EXPECT_THAT(Piece(70002).equipList, SizeIs(2));
  auto shelf = guest.Pushed<Response_Design_FurnitureChange>();
  ASSERT_THAT(shelf, SizeIs(1));
  EXPECT_THAT(shelf[0].furniture.equipList, SizeIs(0)) << "they fly there";
  EXPECT_THAT(Guest::Among<Response_Design_ShelfEquipChange>(guest.later), SizeIs(2));
  EXPECT_GT(guest.Record().data.worth, worth);
}

TEST_F(Designing, AHouseCanTurnDownEveryThirdChange) {
  // Written when the guest is already logged in, so a running game has to pick the setting up.
  WriteFile(play.saved / "server.json", "{\"refusedOneIn\": 3}");
  std::vector<bool> good;
  // A refused x must differ from where the piece stands, or the check below would take it for
  // reached. The third move finds the piece at 2, the last one at 5.
  for (int x : {1, 2, 3, 4, 5, 2}) {
    good.push_back(guest.Try(Move(server::kShelf, 70001, x, 25)) == Guest::kGood);
    EXPECT_EQ(Piece(70001).x == x, good.back());
    // Reading the shop is not counted: it succeeds each time and does not shift the rhythm of the
    // moves.
    EXPECT_EQ(guest.Try(Request_Design_Data()), Guest::kGood);
  }
  EXPECT_THAT(good, ElementsAre(true, true, false, true, true, false));
}

TEST_F(Designing, DropsArePickedUpOnce) {
  Have(2, 0, 0);
  auto drop = guest.Ask<Response_Rubbish_Refresh>(Request_Rubbish_Refresh());
  ASSERT_NE(drop.oneRubbish.item.itemId, 0);
  EXPECT_EQ(guest.Ask<Response_Rubbish_Refresh>(Request_Rubbish_Refresh()).oneRubbish.item.itemId, 0)
      << "not yet";
  Request_Rubbish_Claimed claim;
  claim.rubbishId = drop.oneRubbish.rubbishId;
  auto claimed = guest.Ask<Response_Rubbish_Claimed>(claim);
  EXPECT_EQ(claimed.oneRubbish.rubbishId, claim.rubbishId);
  EXPECT_EQ(claimed.oneRubbish.item.itemId, 0);
  EXPECT_THAT(guest.pushes, SizeIs(1)) << "what it gave";
  EXPECT_EQ(guest.Try(claim), Refused::kNotYours);
}

TEST_F(Designing, NoMaterialIsFoundThatHasNoBin) {
  constexpr int kWood = 30001, kOre = 30002, kTries = 150, kPause = 120;
  Have(2, 0, 0);
  std::set<int> found;
  for (int i = 0; i < kTries; ++i) {
    Clock::SetWall(1'800'000'000'000 + i * kPause * 1000);
    OneRubbish drop = guest.Ask<Response_Rubbish_Refresh>(Request_Rubbish_Refresh()).oneRubbish;
    found.insert(drop.item.itemId);
    Request_Rubbish_Claimed claim;
    claim.rubbishId = drop.rubbishId;
    // The outcome is left unchecked, since a round may have brought nothing to claim.
    guest.Try(claim);
  }
  // Ore has to turn up, or the missing wood would prove nothing.
  EXPECT_TRUE(found.contains(kOre));
  EXPECT_FALSE(found.contains(kWood));
}

TEST_F(Designing, EquipmentBreaksDownIntoMaterial) {
  Request_Bag_Del request;
  request.delType = 2;
  request.equipUid = "201021";
  for (int count : {-1, 0, 5}) {
    request.delCount = count;
    EXPECT_EQ(guest.Try(request), Refused::kTooMany) << count;
  }
  request.delCount = 3;
  guest.Ask<Response_Bag_Del>(request);
  EXPECT_THAT(guest.Pushed<Response_Bag_ResourceChange>(), SizeIs(1));
  EXPECT_EQ(guest.Record().items.at(30002), 40 + 3) << "more than the bin grows";
  // Four were owned, two of them on the shelf. Three go, the two free ones and one from the shelf,
  // so the piece that remains is on show.
  EXPECT_EQ(guest.Record().equips[0].count, 1);
  EXPECT_EQ(guest.Record().equips[0].onShelfCount, 1)
      << "free pieces go first, then one of the two on the shelf";
}

TEST_F(Designing, APieceBecomesABetterOne) {
  Request_Equip_MakeImprove request;
  request.equipUid = "201021";
  int price = play.game->rules.pieces.Find(201021)->improve_quality_diamond;
  // One gem short, then one gem over, so that the 1 left behind shows the exact price.
  Have(2, 0, price - 1);
  EXPECT_EQ(guest.Try(request), Refused::kNoMoney);
  Have(2, 0, price + 1);
  EXPECT_EQ(guest.Ask<Response_Equip_MakeImprove>(request).bagEquip.equipId, 201022);
  EXPECT_EQ(guest.Record().data.gem, 1);
  EXPECT_EQ(guest.Record().equips[0].count, 3);
  EXPECT_EQ(guest.Record().equips[1].count, 1);
  EXPECT_EQ(guest.Record().equips[1].onShelfCount, 0);
  // Of the two free pieces one is used up. The next request takes the other, and the one after it
  // has to take a piece from the shelf, so the better one stands there in its place.
  Have(2, 0, 2 * price);
  guest.Ask<Response_Equip_MakeImprove>(request);
  EXPECT_EQ(guest.Ask<Response_Equip_MakeImprove>(request).bagEquip.onShelfCount, 1)
      << "only those on the shelf were left";
  EXPECT_EQ(guest.Record().equips[0].onShelfCount, 1);
  EXPECT_EQ(std::ranges::count(Piece(70001).equipList, "201022", &ShelfEquip::equipUid), 1);
  request.equipUid = "201025";
  EXPECT_EQ(guest.Try(request), Refused::kNotYours);
}

}  // namespace
