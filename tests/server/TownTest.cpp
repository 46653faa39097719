/*
 * Plays the growth of a town: the player invests clicks in a building, residents add theirs as the
 * clock runs, and the sum decides its level. Levels then act on production, workshops, heroes and
 * expeditions. The count of clicks runs on from level to level, so a sawmill reaches level 2 at 5
 * and level 3 at 12. Most tests go through requests, with Set writing straight into the account
 * where a request would take too long; some call the server's functions on a copy of the player
 * that is never saved.
 */
#include "client/messages/ChangeKinds.h"
#include "client/messages/CityMessages.h"
#include "client/messages/EquipMessages.h"
#include "client/messages/ResourceMessages.h"
#include "client/messages/UserMessages.h"
#include "client/messages/WorkerMessages.h"
#include "engine/base/Clock.h"
#include "server/Heroes.h"
#include "server/Town.h"
#include "server/Turn.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

enum { kSawmill = 1200, kMine = 1300, kWeavers = 1600, kSmithy = 3000, kTailors = 3010, kPotions = 3020 };
enum { kIron = 30002, kGold = 0, kGems = 1 };
constexpr int kNow = 1'800'000'000, kDay = 86400;

class Town : public testing::Test {
 protected:
  Town() {
    Clock::SetWall(kNow * 1000LL);
    guest.LogIn();
    Set([](server::Player& player) { player.data.gold = player.data.gem = 1'000'000; });
  }
  ~Town() { Clock::Reset(); }

  // Works on a copy of the record and then hands it back, so change can set what no request would
  // allow. A copy that is not handed back changes nothing on the server, which some tests below
  // make use of.
  template <class Change>
  void Set(Change change) {
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  // Keyed by building, so a test can write All()[id]. For an id that the server did not send, this
  // gives an empty BuildData and no error.
  std::map<int, BuildData> All() {
    std::map<int, BuildData> all;
    for (auto& one : guest.Ask<Response_City_BuildData>(Request_City_BuildData()).buildData)
      all[one.buildId] = one;
    return all;
  }
  static Request_City_BuildCost Clicks(int building, int count, int money = kGold) {
    Request_City_BuildCost request;
    request.buildId = building;
    request.costMoneyType = money;
    request.buildCostCount = count;
    return request;
  }
  BuildData Invest(int building, int count, int money = kGold) {
    return guest.Ask<Response_City_BuildDataChanged>(Clicks(building, count, money)).buildData;
  }
  Response_City_BuildingRankData Rank(int building) {
    Request_City_BuildingRankData request;
    request.buildId = building;
    return guest.Ask<Response_City_BuildingRankData>(request);
  }
  void Later(int seconds) { Clock::Step(seconds); }

  Play play;
  Guest guest{play};
  // A copy of the first price row, made after play because it is declared after it. It stays valid
  // when a test restarts the game and the rules are loaded anew.
  const BuildingCostConfig kClick = *play.game->rules.investments.All()[0];
};

TEST_F(Town, ABuildingRisesByWhatTheLevelStillNeeds) {
  auto all = All();
  ASSERT_THAT(all, SizeIs(28)) << "locked ones too";
  EXPECT_EQ(all[kWeavers].buildState, 0);
  EXPECT_EQ(all[kWeavers].buildLevel, 1);
  EXPECT_EQ(all[kSawmill].buildCostCount, 2) << "half of five, from the residents";

  int64_t gold = guest.Record().data.gold;
  BuildData sawmill = Invest(kSawmill, 2);
  EXPECT_EQ(sawmill.buildLevel, 1);
  EXPECT_EQ(sawmill.buildCostCount, 4);
  EXPECT_EQ(sawmill.oneSelfCostCount, 2);
  // Four of the five clicks are there, so one of these fifty is taken and paid for. With the two
  // from before that makes three, which is what gold, invest and unionCoin are checked against.
  sawmill = Invest(kSawmill, 50);
  EXPECT_EQ(sawmill.buildLevel, 2);
  EXPECT_EQ(sawmill.buildCostCount, 5) << "only the one that was missing";
  const UserData& data = guest.Record().data;
  EXPECT_EQ(gold - data.gold, 3 * kClick.grade_A_gold);
  EXPECT_EQ(data.invest, 3 * kClick.grade_A_gold);
  EXPECT_EQ(data.unionCoin, 3 * 2);

  int gems = data.gem;
  // Gems buy a click as gold does, but they leave data.invest as it was.
  EXPECT_EQ(Invest(kMine, 1, kGems).oneSelfCostCount, 1);
  EXPECT_EQ(gems - guest.Record().data.gem, kClick.grade_A_diamond);
  EXPECT_EQ(guest.Record().data.invest, 3 * kClick.grade_A_gold) << "of gold alone";
  play.Restart();
  EXPECT_EQ(All()[kSawmill].buildLevel, 2);
}

TEST_F(Town, ResidentsBringHalfOfALevelAndNeverItsLastClick) {
  // The residents' two and these three make five, which is level 2. Half of the seven that follow
  // is three, so the count stops at 8 however long nobody invests.
  Invest(kSawmill, 3);  // seven more for level 3
  EXPECT_EQ(All()[kSawmill].buildCostCount, 5);
  Later(kDay);
  EXPECT_EQ(All()[kSawmill].buildCostCount, 5 + 3);
  Later(30 * kDay);
  EXPECT_EQ(All()[kSawmill].buildCostCount, 5 + 3);
  // Nobody comes in the same second; then there is one click left for them, and it is the last one.
  Invest(kSawmill, 4);
  // Four more complete level 3 at 12. Nine on top leave a single click to the next level, and a
  // month of residents must not make it.
  EXPECT_EQ(Invest(kSawmill, 9).buildCostCount, 12 + 9);
  Later(30 * kDay);
  EXPECT_EQ(All()[kSawmill].buildLevel, 3);
  EXPECT_EQ(All()[kSawmill].buildCostCount, 12 + 9);
}

TEST_F(Town, TheHighestLevelHasAFullBar) {
  for (int level = 1; level < 20; ++level) {
    // The gold is filled up in each round, so that money never is what stops a level. A thousand
    // clicks are more than a level takes, yet they raise it by one and do not run over into the
    // next.
    Set([](server::Player& player) { player.data.gold = 1'000'000'000; });
    EXPECT_EQ(Invest(kSawmill, 1000).buildLevel, level + 1);
  }
  BuildData sawmill = All()[kSawmill];
  EXPECT_EQ(sawmill.buildLevel, 20);
  EXPECT_EQ(sawmill.buildCostCount, 1235);
  EXPECT_EQ(guest.Try(Clicks(kSawmill, 1)), Refused::kNotNow);
  int sum = 0;
  for (auto& line : Rank(kSawmill).buildTopList) sum += line.investNum;
  EXPECT_EQ(sum, sawmill.buildCostCount);
  // Newer tables may add a level to it.
  server::Player player = guest.Record();
  auto old = std::ranges::find(player.town, kSawmill, &server::TownBuilding::id);
  // The copy goes back to level 19 but keeps its 1235 clicks, as if level 20 had not existed when
  // they were made. Its bar is full, so it has to rise without another click.
  old->level = 19;
  server::RaiseFullBuildings(player, kNow, play.game->rules);
  EXPECT_EQ(server::LevelOf(player, kSawmill), 20);
}

TEST_F(Town, TheRankingAddsUpAndNobodyFallsBack) {
  EXPECT_THAT(Rank(kSawmill).buildTopList, SizeIs(testing::Le(2))) << "the player has not invested yet";
  Invest(kSawmill, 3);
  std::map<std::string, int> before;
  for (int day = 0; day < 8; ++day) {
    int sum = 0;
    for (auto& line : Rank(kSawmill).buildTopList) {
      // A name that was not there before counts as 0, so newcomers pass. Whoever was listed may
      // only stay or grow, also on days when the building has gained a level.
      EXPECT_GE(line.investNum, before[line.name]) << line.name;
      before[line.name] = line.investNum;
      sum += line.investNum;
    }
    BuildData now = All()[kSawmill];
    EXPECT_EQ(sum, now.buildCostCount);
    EXPECT_EQ(before["店主"], now.oneSelfCostCount);
    Invest(kSawmill, 1000);
    Later(kDay);
  }
}

TEST_F(Town, RefusesWhatCannotBe) {
  EXPECT_EQ(guest.Try(Clicks(kSawmill, 0)), Refused::kNotUnderstood);
  EXPECT_EQ(guest.Try(Clicks(kSawmill, -5)), Refused::kNotUnderstood);
  EXPECT_EQ(guest.Try(Clicks(kSawmill, 1, 2)), Refused::kNotUnderstood);
  EXPECT_EQ(guest.Try(Clicks(kWeavers, 1)), Refused::kNotYours) << "locked";
  EXPECT_EQ(guest.Try(Clicks(CityBuildingId::Market, 1)), Refused::kNotYours) << "takes none";
  EXPECT_EQ(guest.Try(Clicks(4711, 1)), Refused::kNotYours);
  // One gold less than a click costs, so it is the money that is refused and not the building.
  Set([&](server::Player& player) { player.data.gold = kClick.grade_A_gold - 1; });
  EXPECT_EQ(guest.Try(Clicks(kSawmill, 1)), Refused::kNoMoney);
}

TEST_F(Town, WhatOpensIsTold) {
  EXPECT_EQ(All()[kPotions].buildState, 0);
  EXPECT_EQ(guest.Try(Clicks(kPotions, 1)), Refused::kNotYours) << "its teacher cannot be hired yet";
  server::Turn turn(*play.game, play.game->accounts.FindSession(guest.session));
  // The level changes inside a turn, as it would by a command. The next request then tells of the
  // weavers alone: the potions stay at state 0, although from now on they take investments.
  server::Commands::Try(turn, [&] { turn.Change().data.level = 3; });
  guest.Ask<Response_City_BuildData>(Request_City_BuildData());
  auto opened = guest.Pushed<Response_City_BuildDataChanged>();
  ASSERT_THAT(opened, SizeIs(1));
  EXPECT_EQ(opened[0].buildData.buildId, kWeavers);
  EXPECT_EQ(opened[0].buildData.buildState, 1);

  EXPECT_EQ(Invest(kPotions, 1).buildState, 0) << "takes investments before the teacher has come";
  Request_Hero_WorkerUnlock hire;
  hire.workerId = 104;
  hire.unlockItemType = 1;
  guest.Ask<Response_Hero_WorkerChange>(hire);
  opened = guest.Pushed<Response_City_BuildDataChanged>();
  ASSERT_THAT(opened, SizeIs(1));
  EXPECT_EQ(opened[0].buildData.buildId, kPotions);
  // A building that merely rises is in the answer itself; the pushed message is kept for those
  // that open.
  Invest(kSawmill, 1000);
  EXPECT_THAT(guest.Pushed<Response_City_BuildDataChanged>(), IsEmpty());
}

TEST_F(Town, LevelsCountAtHome) {
  auto speed = [&] {
    for (auto& one :
         guest.Ask<Response_Resource_ProductionList>(Request_Resource_ProductionList()).productionList)
      if (one.itemId == kIron) return one.collectSpeedTime;
    return 0;
  };
  auto seconds = [&] {
    return guest.Ask<Response_Equip_Data>(Request_Equip_Data()).equipList[0].makeNeedTime;
  };
  int before = speed();
  Invest(kMine, 3);
  EXPECT_THAT(guest.Pushed<Response_Resource_ProductionChange>(), SizeIs(1)) << "at once";
  // The value is a time, so a better mine makes it smaller.
  EXPECT_LT(speed(), before);

  Set([](server::Player& player) { player.data.level = 20; });
  // The same click is made before and after the two schools are added. Player level 20 is
  // therefore already in the first values, and the difference comes from the schools.
  Invest(kMine, 1);
  int energy = guest.Record().data.energyLimit, making = seconds();
  for (int school : {CityBuildingId::Energy, CityBuildingId::Engineering})
    Set([&](server::Player& player) { player.town.push_back({school, 20}); });
  Invest(kMine, 1);
  EXPECT_GT(guest.Record().data.energyLimit, energy);
  EXPECT_LT(seconds(), making);
}

// Every level of a workshop brings something that is noticed, the first ones most.
TEST_F(Town, NoWorkshopRisesInVain) {
  const server::Rules& rules = play.game->rules;
  for (const BuildingConfig* row : rules.buildings.All()) {
    if (row->architecture_type != 1) continue;
    // Ends at the first level that has no row. Each level is compared with the one below it: level
    // 4 must bring more than 8 percent over level 3, level 5 more than 4 percent over level 4.
    for (int level = 2; const BuildingUpgradeConfig* next = rules.LevelOf(row->id, level); ++level)
      EXPECT_GT(next->effect_val / rules.LevelOf(row->id, level - 1)->effect_val, level <= 4 ? 1.08f : 1.04f)
          << row->id << " to " << level;
  }
}

TEST_F(Town, HeroesLearnAsFarAsTheirHouseReaches) {
  const server::Rules& rules = play.game->rules;
  HeroInfo hero = server::AnyHero(rules.professions.All()[0]->id, 50, rules);
  server::Player player = guest.Record();
  // Far more experience than six levels need. The house holds him at 6, but part of the surplus is
  // kept, so with a house of level 2 a lesson worth nothing lifts him to 7.
  server::Teach(hero, 1'000'000, player, rules);
  EXPECT_EQ(hero.level, 6);
  player.town.push_back({CityBuildingId::Heroes, 2});
  server::Teach(hero, 0, player, rules);
  EXPECT_EQ(hero.level, 7) << "he has learned for one more level meanwhile";
  // Above what the house allows. The limit stops further learning but does not pull a level down.
  hero.level = 30;
  server::Teach(hero, 1'000'000, player, rules);
  EXPECT_EQ(hero.level, 30) << "whoever is above stays there";
}

TEST_F(Town, GuildsHelpExpeditionsOnceTheyAreOpen) {
  const server::Rules& rules = play.game->rules;
  server::Player player = guest.Record();
  int area = rules.LevelOf(CityBuildingId::Guides, 1)->effect_id;
  // Takes the player by reference, so the second call sees the new level. No building is added to
  // his town: reaching the level is enough to open the guild.
  auto help = [&] { return server::EffectOfGuild(player, CityBuildingId::Guides, area, rules); };
  EXPECT_EQ(help(), 0);
  player.data.level = 30;
  EXPECT_GT(help(), 0);
}

}  // namespace
