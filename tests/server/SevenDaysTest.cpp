/*
 * Checks the seven days of goals: when a day opens, what its goals and its chest pay, what the
 * pass adds, and which deeds reach a goal. The tests move a wall clock of their own and write
 * progress straight into the player's record, then ask as a client would. Look() has to come
 * first, as the days begin with it and deeds from before do not count. After that a day goes from
 * goals reached to goals taken to the chest, and the chest stays shut until the goals are taken.
 */
#include "client/messages/DeveloperMessages.h"
#include "client/messages/SevenDayMessages.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "server/Drawings.h"
#include "server/Now.h"
#include "server/Tasks.h"
#include "tests/server/Guest.h"

using namespace servertest;
using server::Deed;
using State = ESevenDayTaskState;
using Asked = SevenDayTaskType;

namespace {

constexpr int kDay = server::kDaySeconds, kGoals = 4;
// The division cuts to the start of a day and half a day is added: with 86400 seconds
// 1'800'000'000 becomes 1'799'971'200, and noon is 1'800'014'400. Steps of whole days from here
// stay clear of midnight.
constexpr int64_t kNoon = 1'800'000'000 / kDay * kDay + kDay / 2;

class SevenDaysTest : public testing::Test {
 protected:
  SevenDaysTest() {
    // The clock takes milliseconds. play and guest already exist when this body runs, so the
    // restart is what lets the server begin with this time and with server.json, and the login has
    // to follow it.
    Clock::SetWall(kNoon * 1000);
    WriteFile(play.saved / "server.json", R"({"takesCommands": true})");
    play.Restart();
    guest.LogIn();
  }
  ~SevenDaysTest() override { Clock::Reset(); }

  void Change(const std::function<void(server::Player&)>& change) {
    // Works on a copy of the record. Save puts it into storage and Replace into the running game;
    // without the second the next request would still see the old player.
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  // Marks the four goals of a day as reached without any deeds. Ids are 100 times the day plus the
  // goal, so day 3 has 301 to 304.
  void Reach(int day) {
    Change([=](server::Player& player) {
      for (int goal = 1; goal <= kGoals; ++goal)
        player.sevenDays.goals[100 * day + goal] = int(State::CanReward);
    });
  }
  Response_Activity_SevenDayCheck Look() {
    return guest.Ask<Response_Activity_SevenDayCheck>(Request_Activity_SevenDayCheck());
  }
  // The list begins with day 1 at index 0, so a day outside 1 to 7 would read past it.
  State StateOf(int day) { return State(Look().sevenDayList[size_t(day) - 1].taskListState); }
  static Request_Activity_SevenDayReward Goal(int id) {
    Request_Activity_SevenDayReward request;
    request.sevenDayTaskId = id;
    return request;
  }
  static Request_Activity_SevenDayListReward Chest(int day) {
    Request_Activity_SevenDayListReward request;
    request.sevenDayListId = day;
    return request;
  }
  void TakeAll(int day) {
    for (int goal = 1; goal <= kGoals; ++goal) EXPECT_EQ(guest.Try(Goal(100 * day + goal)), guest.kGood);
  }

  // guest is built from play, so play has to be declared before it.
  Play play;
  Guest guest{play};
};

TEST_F(SevenDaysTest, EachDayOpensAtMidnightAndStaysOpen) {
  auto first = Look();
  EXPECT_EQ(first.nowDay, 1);
  EXPECT_EQ(first.refreshTime, kDay / 2);
  Reach(1);
  Reach(3);
  // Reached goals alone leave the day at Doing; it turns to CanReward once they have been taken.
  EXPECT_EQ(StateOf(1), State::Doing);
  EXPECT_EQ(StateOf(3), State::NotUnlock);
  EXPECT_NE(guest.Try(Goal(301)), guest.kGood) << "its day has not come";
  EXPECT_NE(guest.Try(Chest(1)), guest.kGood) << "none of its goals was taken";

  int64_t gold = guest.Record().data.gold;
  TakeAll(1);
  const auto& goals = play.game->rules.sevenDayGoals;
  // Multiplies the reward of goal 101, so this holds as long as the four goals of day 1 pay the
  // same gold.
  EXPECT_EQ(guest.Record().data.gold, gold + kGoals * goals.Find(101)->reward1_number);
  EXPECT_NE(guest.Try(Goal(101)), guest.kGood) << "twice";
  ASSERT_EQ(guest.Pushed<Response_Activity_SevenDayListChange>().size(), 0u);
  EXPECT_EQ(StateOf(1), State::CanReward);
  int gems = guest.Record().data.gem;
  EXPECT_EQ(guest.Try(Chest(1)), guest.kGood);
  EXPECT_NE(guest.Try(Chest(1)), guest.kGood);
  EXPECT_EQ(guest.Record().data.gem, gems + play.game->rules.sevenDayAwards.Find(1)->reward_number);

  // This would be the tenth day, but nowDay stops at 7 and refreshTime is a fixed number instead
  // of the seconds until midnight.
  Clock::SetWall((kNoon + 9 * kDay) * 1000);
  auto late = Look();
  EXPECT_EQ(late.nowDay, 7);
  EXPECT_EQ(late.refreshTime, 99999);
  EXPECT_EQ(guest.Try(Goal(301)), guest.kGood) << "what was reached before its day counts, and later too";
}

TEST_F(SevenDaysTest, TheyEndTogetherOnceAllIsTaken) {
  Look();
  for (int day = 1; day <= 7; ++day) {
    // Day 1 is played at the first noon, day 7 six days later, with a login on each.
    Clock::SetWall((kNoon + (day - 1) * kDay) * 1000);
    guest.LogIn();
    Reach(day);
    TakeAll(day);
    EXPECT_EQ(guest.Try(Chest(day)), guest.kGood);
  }
  EXPECT_EQ(StateOf(7), State::Rewarded) << "the pass can still be bought";
  // One day after the last chest all seven lists read VIPRewarded, though hasPass was never set
  // here.
  Clock::SetWall((kNoon + 7 * kDay) * 1000);
  guest.LogIn();
  for (int day = 1; day <= 7; ++day) EXPECT_EQ(StateOf(day), State::VIPRewarded);
}

TEST_F(SevenDaysTest, ThePassPaysLaterToo) {
  Look();
  Reach(1);
  TakeAll(1);
  Change([](server::Player& player) { player.sevenDays.hasPass = true; });
  EXPECT_EQ(Look().sevenDayFlag, 1);
  int gems = guest.Record().data.gem;
  // Goal 101 was taken before the pass was there. Asking again pays just the pass's share, one
  // item from reward3, and a third time is refused.
  auto reply = guest.Ask<Response_Activity_SevenDayReward>(Goal(101));
  EXPECT_EQ(State(reply.sevenDayTask.state), State::VIPRewarded);
  ASSERT_EQ(reply.rewardItemList.size(), 1u);
  EXPECT_EQ(guest.Record().data.gem, gems + play.game->rules.sevenDayGoals.Find(101)->reward3_number);
  EXPECT_NE(guest.Try(Goal(101)), guest.kGood);
}

// One message for each goal that has news, as the client announces the last of a message.
TEST_F(SevenDaysTest, AGoalIsNewsAtItsHalfAndAtItsEnd) {
  constexpr int kLevelGoal = 104;
  Look();
  // Sets the level by a command, which the server takes because of takesCommands in server.json,
  // and collects what was pushed since. A new level can be news for other goals too, so those are
  // passed over.
  auto rise = [&](int level) {
    Request_Gm_Command command;
    command.command = Concat("level ", level);
    guest.Ask<Response_Gm_Command>(command);
    std::vector<std::pair<int, int>> news;
    for (auto& change : guest.Pushed<Response_Activity_SevenDayChange>()) {
      EXPECT_EQ(change.sevenDayTaskList.size(), 1u);
      if (change.sevenDayTaskList[0].id == kLevelGoal)
        news.emplace_back(change.sevenDayTaskList[0].param, change.sevenDayTaskList[0].state);
    }
    return news;
  };
  using News = std::vector<std::pair<int, int>>;
  // Half is rounded up. A goal of level 10 is news at 5 and at 10, and silent at 6 and at 11; a
  // goal of level 5 has its half at 3.
  int most = play.game->rules.sevenDayGoals.Find(kLevelGoal)->parameter_1[0], half = (most + 1) / 2;
  EXPECT_EQ(rise(half), (News{{half, int(State::Doing)}}));
  EXPECT_EQ(rise(half + 1), (most > half + 1 ? News{} : News{{most, int(State::CanReward)}}));
  EXPECT_EQ(rise(most), (News{{most, int(State::CanReward)}}));
  EXPECT_EQ(rise(most + 1), News{});
}

// For each kind of goal what reaches it; `a` and `b` are its parameters.
using Way = std::function<void(server::Player&, int a, int b)>;
// For goals with a single parameter: it goes in as the last argument of Did, with 0 in the place
// of a kind.
Way Does(Deed deed) {
  return [=](server::Player& player, int a, int) { server::Did(player, deed, 0, a); };
}
// Some ways report a deed through Did, others set the player's fields directly. The order of a and
// b differs: kMakeOfClass passes them as they come, while kMakeOfQuality and kHeroesOfLevel pass b
// first.
const std::map<Asked, Way> kWays{
    {Asked::kEarnGold, Does(Deed::kEarn)},
    {Asked::kMakeOfClass, [](auto& player, int a, int b) { server::Did(player, Deed::kMakeOfClass, a, b); }},
    {Asked::kMake, Does(Deed::kMake)},
    {Asked::kLearnDrawing,
     [](auto& player, int a, int) {
       player.drawings.push_back({.equipDrawingId = a, .equipState = EquipInfo::kActive});
     }},
    {Asked::kMakeOfQuality,
     [](auto& player, int a, int b) { server::Did(player, Deed::kMakeOfQuality, b, a); }},
    {Asked::kMasterDrawing,
     [](auto& player, int a, int) {
       player.drawings.push_back({.equipDrawingId = a, .progressLevel = server::kMilestones});
     }},
    {Asked::kOwnFurniture,
     [](auto& player, int a, int b) {
       // As many pieces of one furniture as b says, with uids from 900 upwards so that no two of
       // them are the same.
       for (int i = 0; i < b; ++i) player.furniture.push_back({.furnitureUid = 900 + i, .furnitureId = a});
     }},
    {Asked::kFurnitureLevel,
     [](auto& player, int a, int b) { player.furniture.push_back({.furnitureId = a, .level = b}); }},
    {Asked::kShopSize, [](auto& player, int a, int) { player.shop.shopLevel = a; }},
    {Asked::kJoinUnion, [](auto& player, int, int) { player.membership.unionId = "1"; }},
    {Asked::kScience, [](auto& player, int a, int) { server::Did(player, Deed::kInvest, 3000, a); }},
    {Asked::kChat, Does(Deed::kChat)},
    {Asked::kBuildingLevel, [](auto& player, int a, int b) { player.town.push_back({.id = a, .level = b}); }},
    {Asked::kRecruitHeroes, Does(Deed::kHireHero)},
    {Asked::kHeroesOfLevel, [](auto& player, int a, int b) { server::Did(player, Deed::kRaiseHero, b, a); }},
    {Asked::kExploreArea, [](auto& player, int a, int b) { server::Did(player, Deed::kExploreArea, a, b); }},
    {Asked::kDefeatBoss, Does(Deed::kBeatBoss)},
    {Asked::kMakingSlots, [](auto& player, int a, int) { player.slots.resize(size_t(a)); }},
    {Asked::kSell, Does(Deed::kSell)},
    {Asked::kStreetFinds, Does(Deed::kPickUp)},
    {Asked::kPlayerLevel, [](auto& player, int a, int) { player.data.level = a; }},
    {Asked::kMarketOffers, Does(Deed::kOffer)},
    {Asked::kSurcharge, Does(Deed::kSurcharge)},
    {Asked::kExpeditions, Does(Deed::kExplore)},
    {Asked::kDiscount, Does(Deed::kDiscount)},
};

TEST_F(SevenDaysTest, EachGoalCountsWhatItsTextSays) {
  // What he did before they began does not count.
  Change([](server::Player& player) {
    // Goes through the deeds from 1 to kOffer with a large amount. kRaiseHero is left out, so
    // nothing is claimed here about heroes raised earlier.
    for (int deed = 1; deed <= int(Deed::kOffer); ++deed)
      if (Deed(deed) != Deed::kRaiseHero) server::Did(player, Deed(deed), 0, 100'000);
  });
  Look();
  const server::Rules& rules = play.game->rules;
  for (const SevenDayTaskConfigData* goal : rules.sevenDayGoals.All()) {
    // A goal of a type without an entry in kWays fails here, so a new type needs a way of its own.
    auto way = kWays.find(Asked(goal->type));
    ASSERT_NE(way, kWays.end()) << goal->id;
    int a = goal->parameter_1[0], b = goal->parameter_2.empty() ? 0 : goal->parameter_2[0];
    // A fresh copy for each goal, which is never saved, so what reaches one goal cannot help the
    // next. The drawings are cleared so that those he already has do not count.
    server::Player player = guest.Record();
    player.drawings.clear();
    EXPECT_FALSE(player.sevenDays.goals.contains(goal->id)) << goal->id;
    way->second(player, a, b);
    // Ways that only set a field, such as shopLevel, report nothing, so the goal has to be found
    // by looking at the player.
    server::ReckonSevenDays(player, rules);
    EXPECT_TRUE(player.sevenDays.goals.contains(goal->id)) << goal->id;
  }
}

}  // namespace
