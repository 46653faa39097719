/*
 * Follows pieces through their making: a request puts a drawing into a slot and takes the
 * material, the clock is stepped on, and collecting brings the piece along with experience and
 * fragments. Set rewrites the player's record to reach states that would take long to play. The
 * wall clock starts at kNow and chance from a fixed seed, so a run can be repeated. Some tests
 * fill a slot directly with times before kNow, which makes it ready at once.
 */
#include "client/messages/BagMessages.h"
#include "client/messages/ChangeKinds.h"
#include "client/messages/DesignMessages.h"
#include "client/messages/HeartbeatMessages.h"
#include "client/messages/UserMessages.h"
#include "engine/base/Clock.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Drawings.h"
#include "server/Shop.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Names without a value count on from the one before: kIron is 30002, kPlainSword 201021 and
// kPlainVest 209021.
enum { kWood = 30001, kIron, kSword = 201020, kPlainSword, kMachete = 201040, kVest = 209020, kPlainVest };
constexpr int kNow = 1'800'000'000, kIronSeconds = 20;

class Crafting : public testing::Test {
 protected:
  Crafting() {
    Clock::SetWall(kNow * 1000LL);
    server::Chance().seed(1);
    guest.LogIn();
  }
  ~Crafting() { Clock::Reset(); }

  static int Now() { return int(Clock::WallSeconds()); }
  // Stamps the entries with the time at which the request is built, not sent. OneSword uses this
  // to send one that is two seconds old.
  static Request_Equip_MakeStart Begin(std::vector<std::pair<int, int>> slotsAndDrawings) {
    Request_Equip_MakeStart request;
    for (auto [slot, drawing] : slotsAndDrawings) request.makeStartList.push_back({slot, drawing, Now()});
    return request;
  }
  template <class Request>
  static Request Of(int slot) {
    Request request;
    request.slotId = slot;
    return request;
  }
  // A collecting that is turned down still gets a full reply with the reason in errorCode, so
  // tests compare that.
  Response_Equip_MakeEnd Collect(int slot) {
    return guest.Ask<Response_Equip_MakeEnd>(Of<Request_Equip_MakeEnd>(slot));
  }
  template <class Change>
  void Set(Change change) {
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  int Count(int itemId) {
    for (auto& item : guest.Ask<Response_Bag_Data>(Request_Bag_Data()).bagResourceList)
      if (item.itemId == itemId) return item.count;
    return 0;
  }

  Play play;
  Guest guest{play};
  // Members are set up in this order: the game has to exist before sword is read, and sword before
  // the two numbers taken from it.
  const EquipDrawingsConfig sword = *play.game->rules.drawings.Find(kSword);
  const int kSwordSeconds = sword.production_time, kSwordIron = sword.material_num[0];
};

TEST_F(Crafting, OneSword) {
  auto data = guest.Ask<Response_Equip_Data>(Request_Equip_Data());
  EXPECT_THAT(data.makingList, SizeIs(2));
  auto known = std::ranges::find(data.equipList, kSword, &EquipInfo::equipDrawingId);
  ASSERT_NE(known, data.equipList.end());
  EXPECT_EQ(known->equipState, 2);
  EXPECT_EQ(known->makeNeedTime, kSwordSeconds);

  // The client began two seconds ago; that wins it nothing.
  Request_Equip_MakeStart start = Begin({{1, kSword}});
  Clock::Step(2);
  auto begun = guest.Ask<Response_Equip_MakeStart>(start);
  ASSERT_THAT(begun.makingList, SizeIs(1));
  EXPECT_EQ(begun.makingList[0].remainTime, kSwordSeconds);
  auto counts = guest.Pushed<Response_Bag_ResourceChange>();
  ASSERT_THAT(counts, SizeIs(1)) << "before the answer";
  EXPECT_EQ(counts[0].resource.count, 40 - kSwordIron);
  // Slot 2 is free and stands first in the request, so this shows that one bad entry refuses them
  // all.
  EXPECT_EQ(guest.Try(Begin({{2, kSword}, {1, kSword}})), Refused::kNotNow) << "the slot is taken";
  EXPECT_EQ(Count(kIron), 40 - kSwordIron) << "and nothing of the refused pair is used";

  // Two seconds short is refused. After the next step the slot is still a second short, yet it
  // counts as done and can be collected: the server allows that one second.
  Clock::Step(kSwordSeconds - 2);
  auto early = Collect(1);
  EXPECT_EQ(Refused(early.errorCode), Refused::kOutOfStep);
  EXPECT_EQ(early.makingSlot.slotId, 1) << "the client has to know which slot";
  Clock::Step(1);
  EXPECT_EQ(guest.Ask<Response_Equip_MakeRefresh>(Of<Request_Equip_MakeRefresh>(1)).makingSlot.makingState,
            2);
  auto made = Collect(1);
  EXPECT_EQ(made.errorCode, 0);
  EXPECT_EQ(made.equipInfo.beenMake, 1);
  EXPECT_GT(made.equipInfo.lastMakeTime, known->lastMakeTime) << "the list begins with it";
  EXPECT_THAT(guest.Pushed<Response_Worker_MakeExp>(), SizeIs(1));
  // The first one finds a free place, so the client has to know its slot before the place.
  EXPECT_EQ(made.toStoreBasket, 0);
  auto shown = Guest::Among<Response_Design_ShelfEquipChange>(guest.later);
  ASSERT_THAT(shown, SizeIs(1));
  EXPECT_EQ(shown[0].isAuto, 1);
  EXPECT_EQ(shown[0].shelfEquip.equipUid, made.bagEquip.equipUid);
  EXPECT_EQ(Refused(Collect(1).errorCode), Refused::kOutOfStep) << "only once";

  guest.Try(Begin({{1, kSword}}));
  Clock::Step(kSwordSeconds);
  EXPECT_EQ(Collect(1).toStoreBasket, 1) << "the only shelf is full";
}

TEST_F(Crafting, ManySwordsLeadToTheMachete) {
  const EquipDrawingsConfig& machete = *play.game->rules.drawings.Find(kMachete);
  for (int made = 0; made < machete.unlock_val_02; ++made) {
    Set([&](server::Player& player) { player.items[kIron] = kSwordIron; });
    ASSERT_EQ(guest.Try(Begin({{1, kSword}})), Guest::kGood) << made;
    Clock::Step(kSwordSeconds);
    ASSERT_EQ(Collect(1).errorCode, 0) << made;
  }
  EXPECT_EQ(guest.Record().data.drawing, machete.activate_drawing)
      << "they bring as many fragments as it takes";
  // One sword counts several times: for its drawing, for making as such under 0, for its class and
  // for quality 1. Quality 2 counts just the better ones and falls behind.
  for (auto [deed, of] : {std::pair(server::Deed::kMake, int(kSword)),
                          {server::Deed::kMake, 0},
                          {server::Deed::kMakeOfClass, sword.sub_type},
                          {server::Deed::kMakeOfQuality, 1}})
    EXPECT_EQ(guest.Times(deed, of), machete.unlock_val_02) << int(deed);
  EXPECT_LT(guest.Times(server::Deed::kMakeOfQuality, 2), machete.unlock_val_02) << "few are better";
  auto news = guest.Pushed<Response_Equip_EquipInfoChange>();
  ASSERT_FALSE(news.empty());
  EXPECT_EQ(news.back().equipInfo.equipDrawingId, kMachete);
  EXPECT_EQ(news.back().equipInfo.equipState, 1);
  // He gets the full old price and has one left over, so a sword now costs one less.
  Set([&](server::Player& player) { player.items[kIron] = kSwordIron; });
  guest.Try(Begin({{2, kSword}}));
  EXPECT_EQ(Count(kIron), 1) << "mastery saves one";

  Request_Equip_Activate learn;
  learn.equipDrawingId = kMachete;
  EXPECT_EQ(guest.Ask<Response_Equip_Activate>(learn).equipInfo.equipState, 2);
  EXPECT_EQ(guest.Record().data.drawing, 0);
  EXPECT_EQ(guest.Try(learn), Refused::kNotNow);
  Set([](server::Player& player) { player.items[kIron] = player.items[kWood] = 20; });
  EXPECT_EQ(guest.Try(Begin({{1, kMachete}})), Guest::kGood) << "the smith has learned enough";

  Clock::Step(60);
  // Twenty more go past what the bag holds. The refusal must leave the slot as it is, or the
  // finished machete would be lost.
  Set([](server::Player& player) { player.equips.front().count += 20; });
  EXPECT_EQ(Refused(Collect(1).errorCode), Refused::kOutOfStep) << "the bag is full";
  EXPECT_EQ(guest.Record().slots[0].equipDrawingId, kMachete) << "the piece waits";
}

TEST_F(Crafting, IronGrowsWhileHisShopIsClosed) {
  guest.Try(Begin({{1, kSword}, {2, kSword}}));
  int saved = guest.Record().materials.at(0).lastCollectTime;
  // These 65 seconds make three pieces of iron and leave five seconds, which have to count towards
  // the fourth.
  Clock::Step(3 * kIronSeconds + 5);
  guest.Try(Request_Heartbeat());
  EXPECT_EQ(guest.Record().materials.at(0).lastCollectTime, saved) << "a heartbeat writes nothing";
  play.Restart();
  guest.LogIn();
  auto list = guest.Ask<Response_Resource_ProductionList>(Request_Resource_ProductionList()).productionList;
  ASSERT_THAT(list, SizeIs(1)) << "there is but one bin";
  EXPECT_EQ(list[0].count, 40 - 2 * kSwordIron + 3);
  EXPECT_EQ(list[0].lastCollectTime, Now() - 5) << "the next piece has begun";

  int gems = guest.Record().data.gem;
  Request_Resource_BuyProduction fill;
  fill.itemId = kIron;
  EXPECT_EQ(guest.Ask<Response_Resource_BuyProduction>(fill).resource.count, 40);
  // Three pieces are missing: 0.75 for them and the one make 1.75, and 2 gems are taken.
  EXPECT_EQ(guest.Record().data.gem, gems - 2) << "a quarter for each of three, and one";
  EXPECT_EQ(guest.Try(fill), Refused::kNoRoom);
  // This is time for fifty pieces, but the stock stops at 40.
  Clock::Step(1000);
  EXPECT_EQ(Count(kIron), 40);

  // Away with the bin: nothing grows, nothing is lost.
  guest.Try(Begin({{1, kSword}}));
  // The sword just begun has made room, so the iron would grow again if the bin still worked.
  Request_Design_InStore store;
  store.designType = server::kResourceBin;
  store.uid = 90001;
  EXPECT_EQ(guest.Try(store), Guest::kGood);
  int left = Count(kIron);
  Clock::Step(1000);
  EXPECT_EQ(Count(kIron), left);
}

TEST_F(Crafting, HasteAndSlotsCostWhatTheClientShows) {
  auto purse = [&] { return guest.Record().data; };
  guest.Try(Begin({{1, kSword}, {2, kSword}}));
  UserData before = purse();
  Request_Equip_MakeFaster haste = Of<Request_Equip_MakeFaster>(1);
  EXPECT_EQ(guest.Ask<Response_Equip_MakeFaster>(haste).makingSlot.makingState, 2);
  EXPECT_EQ(purse().energy, before.energy - sword.speed_up_energy);
  EXPECT_EQ(guest.Ask<Response_Equip_MakeFaster>(haste).makingSlot.makingState, 2);
  EXPECT_EQ(purse().energy, before.energy - sword.speed_up_energy) << "done is done";
  haste = Of<Request_Equip_MakeFaster>(2);
  haste.useGem = 1;
  EXPECT_EQ(guest.Try(haste), Guest::kGood);
  EXPECT_EQ(purse().gem, before.gem - 2);

  const FieldCostConfig* third = play.game->rules.slotPrices.First(
      [](const FieldCostConfig& row) { return row.type == 3 && row.sequence == 3; });
  Request_Equip_BuySlot slot;
  // Without useGem the level decides, and his is too low. With gems he gets the third slot at
  // once, for the price in the row.
  EXPECT_EQ(guest.Try(slot), Refused::kLowLevel);
  slot.useGem = 1;
  EXPECT_EQ(guest.Ask<Response_Equip_BuySlot>(slot).makingSlot.slotId, 3);
  EXPECT_EQ(purse().gem, before.gem - 2 - third->diamond);
}

TEST_F(Crafting, ComponentsComeFromShelvesToo) {
  constexpr int kRevolver = 204040, kPistol = 204022;
  Set([&](server::Player& player) {
    player.workers.push_back({106, 106, 2, 0, 7});
    player.drawings.push_back({.equipDrawingId = kRevolver, .equipState = 2});
    for (int item : std::vector<int>{kWood, kIron, 30007, 40402}) player.items[item] = 50;
    server::GiveEquip(player, kPistol, 1, kNow, play.game->rules);
    // The one pistol he owns stands on the shelf. The revolver uses it up, so its entry there has
    // to go along with the count.
    player.equips.back().onShelfCount = 1;
    auto shelf = std::ranges::find(player.furniture, 70001, &OneFurniture::furnitureUid);
    shelf->equipList.push_back({3, ToText(kPistol), kPistol, 2});  // beside the sword
  });
  EXPECT_EQ(guest.Try(Begin({{1, kRevolver}})), Guest::kGood);
  EXPECT_EQ(guest.Record().equips.back().count, 0);
  auto shelf = std::ranges::find(guest.Record().furniture, 70001, &OneFurniture::furnitureUid);
  EXPECT_THAT(shelf->equipList, SizeIs(1)) << "the sword stays";
  // No second pistol is left. The first revolver took two of the fifty of item 40402 and this
  // attempt takes none, hence 48.
  EXPECT_EQ(guest.Try(Begin({{2, kRevolver}})), Refused::kNoMoney);
  EXPECT_EQ(guest.Record().items.at(40402), 48) << "a refused making uses nothing";
}

TEST_F(Crafting, NewDrawingsAreOfferedToWhoCanMakeThem) {
  // Each round takes the machete away again, so that it can be new twice. Nine swords are entered
  // as made and the tenth brings the drawing; with a smith below level 3 the news comes quiet.
  for (int smithsLevel : {1, 3}) {
    Set([&](server::Player& player) {
      std::erase_if(player.drawings, [](auto& drawing) { return drawing.equipDrawingId == kMachete; });
      player.workers[0].workerLevel = smithsLevel;
      server::FindDrawing(player, kSword)->beenMake = 9;
      player.data.drawing = 1000;
      player.items[kIron] = 40;
    });
    guest.Try(Begin({{1, kSword}}));
    Clock::Step(kSwordSeconds);
    Collect(1);
    auto news = guest.Pushed<Response_Equip_EquipInfoChange>();
    ASSERT_EQ(news.back().equipInfo.equipDrawingId, kMachete);
    EXPECT_EQ(news.back().quiet, smithsLevel < 3) << smithsLevel;
  }
  // Puts the learning later than the last sword, so that the two times can be told apart below.
  Clock::Step(10);
  Request_Equip_Activate learn;
  learn.equipDrawingId = kMachete;
  auto machete = guest.Ask<Response_Equip_Activate>(learn).equipInfo;
  EXPECT_EQ(machete.lastMakeTime, machete.activateTime) << "until it is made it stands first";
  EXPECT_GT(machete.lastMakeTime, server::FindDrawing(guest.Record(), kSword)->lastMakeTime);
}

TEST_F(Crafting, WhoKnowsAllLearnsNoMore) {
  constexpr int kSmith = 101, kHisSchool = 3000, kBestSchool = 20;
  const WorkerUpConfig& top = *play.game->rules.workerLevels.All().back();
  Set([&](server::Player& player) {
    player.data.level = 60;
    player.town.push_back({kHisSchool, kBestSchool});
    // He stands one point below the top. The sword would carry him past it, but exp stops at
    // artisan_exp and the level stays.
    player.workers = {{kSmith, kSmith, 2, top.artisan_exp - 1, top.artisan_lv}};
    player.slots[0] = {1, kSword, kNow - 100, kNow - 50};
  });
  Collect(1);
  const WorkerInfo& smith = guest.Record().workers[0];
  EXPECT_EQ(std::pair(smith.workerLevel, smith.exp), std::pair(top.artisan_lv, top.artisan_exp));
}

TEST_F(Crafting, WhoPlayedBeforeGetsTheSame) {
  // Leaves a record without slots, workers, drawings and materials, and with 18001 in place of its
  // bin. The login after the restart has to fill the gaps; the new bin gets 90002, the number
  // after 90001.
  Set([](server::Player& player) {
    player.slots.clear();
    player.workers.clear();
    player.drawings.clear();
    player.materials.clear();
    player.items.clear();
    auto bin = std::ranges::find(player.furniture, 90001, &OneFurniture::furnitureUid);
    bin->furnitureId = 18001;
  });
  play.Restart();
  guest.LogIn();
  EXPECT_EQ(guest.Try(Begin({{1, kSword}})), Guest::kGood);
  const OneFurniture& bin = guest.Record().furniture.back();
  EXPECT_EQ(std::tuple(bin.furnitureUid, bin.furnitureId, bin.state), std::tuple(90002, 18002, 3));
}

TEST_F(Crafting, StarsAndMilestonesMakeLuck) {
  std::map<int, int> effects;
  int better = 0;
  constexpr int kPieces = 1000;
  Set([](server::Player& player) {
    auto known = std::ranges::find(player.drawings, kVest, &EquipInfo::equipDrawingId);
    known->beenMake = 60;
    known->progressLevel = 5;
    known->starLevel = 3;
  });
  // Each round empties the bag, which would otherwise fill up and refuse, and enters a vest that
  // was ready 50 seconds ago.
  for (int i = 0; i < kPieces; ++i) {
    Set([](server::Player& player) {
      player.equips.clear();
      player.slots[0] = {1, kVest, kNow - 100, kNow - 50};
    });
    auto made = Collect(1);
    ++effects[made.starEffectType];
    // Better ones weigh 2499 * 2.25 = 5623 against 7600 plain ones, and 5623 of 13223 is 42.5 in a
    // hundred before the star adds its part.
    better += made.bagEquip.equipId != kPlainVest;
    EXPECT_EQ(made.bagEquip.count, made.starEffectType == 2 ? 2 : 1);
  }
  // One effect at most: 10, 8 and 5 in a hundred.
  EXPECT_NEAR(effects[1], 100, 30);
  // Chance spreads such a number by about 9 when 80 are expected, so 30 leaves room for more than
  // three times that.
  EXPECT_NEAR(effects[2], 80, 30);
  EXPECT_NEAR(effects[3], 50, 25);
  // 2499 of 10099 are better than plain, 2.25 times as likely now: 42 in a hundred; the third star adds a few.
  EXPECT_NEAR(better, 450, 50);
}

TEST_F(Crafting, WorkersAreHiredForMoneyAndBringTheirDrawings) {
  constexpr int kMartha = 104, kPotion = 218020;
  auto hire = [&](int workerId, int currency) {
    Request_Hero_WorkerUnlock request;
    request.workerId = workerId;
    request.unlockItemType = currency;
    return request;
  };
  const WorkerConfig* row = play.game->rules.workers.Find(kMartha);
  EXPECT_EQ(guest.Try(hire(kMartha, 1)), Refused::kLowLevel);
  Set([&](server::Player& player) {
    // He gets exactly enough gold and one gem too few, so currency 2 is refused, and paying with
    // currency 1 leaves no gold.
    player.data.level = row->level;
    player.data.gold = row->cost_money;
    player.data.gem = row->cost_diamond - 1;
  });
  EXPECT_EQ(guest.Try(hire(kMartha, 2)), Refused::kNoMoney);
  auto hired = guest.Ask<Response_Hero_WorkerChange>(hire(kMartha, 1));
  EXPECT_EQ(hired.worker.workerState, 2);
  auto learned = guest.Pushed<Response_Equip_EquipInfoChange>();
  ASSERT_FALSE(learned.empty());
  EXPECT_EQ(learned[0].equipInfo.equipDrawingId, kPotion);
  EXPECT_EQ(learned[0].quiet, 1) << "the window about her shows it";
  EXPECT_THAT(guest.Pushed<Response_Hero_WorkerChange>(), IsEmpty()) << "the answer says it";
  EXPECT_EQ(guest.Record().data.gold, 0);
  // His gems still fall one short, yet the answer is kNotYours: that she is hired already is found
  // before the price matters.
  EXPECT_EQ(guest.Try(hire(kMartha, 2)), Refused::kNotYours) << "she works here already";
}

}  // namespace
