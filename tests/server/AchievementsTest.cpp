/*
 * Plays a guest against the server and checks when achievements are told, shown and paid. Sales go
 * in through a command request, and the changes pushed with it are gathered. Other states are
 * written straight into the player's record by Edit, outside any request, and show up at the next
 * Check. The goals he has claimed are part of that record too, and their points lead him along the
 * stages of the road.
 */
#include "client/messages/AchievementMessages.h"
#include "client/messages/DeveloperMessages.h"
#include "tests/server/Guest.h"

using namespace servertest;
using server::Deed;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

using Change = EAchievementChangeType;
using Stage = EAchievementRoadRewardState;
using State = EAchievementState;

// The first two belong to one chain: ten sales reach 201, and claiming it brings 202 along.
constexpr int kTenSold = 201, kHundredSold = 202, kStar = 1801;

class Achievements : public testing::Test {
 protected:
  Achievements() {
    // Has to be written before the commands are sent. The guideId set below puts the tutorial
    // behind him.
    WriteFile(play.saved / "server.json", "{\"takesCommands\": true}");
    guest.LogIn();
    Edit([](server::Player& player) { player.data.guideId = server::kTutorialOver; });
  }
  // Changes a copy, then saves it and also puts it in place of the player the running game holds,
  // so that the two agree.
  void Edit(const std::function<void(server::Player&)>& change) {
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  // He does it by a request: gives what his client hears of at once.
  std::vector<OneAchievementChange> Do(const std::string& command) {
    Request_Gm_Command request;
    request.command = command;
    guest.Ask<Response_Gm_Command>(request);
    return Changes();
  }
  std::vector<OneAchievementChange> Changes() {
    std::vector<OneAchievementChange> all;
    for (auto& push : guest.Pushed<Response_Achievement_Change>())
      all.insert(all.end(), push.achievementChangeList.begin(), push.achievementChangeList.end());
    return all;
  }
  Response_Achievement_Check Check() {
    return guest.Ask<Response_Achievement_Check>(Request_Achievement_Check());
  }
  State StateOf(int id) {
    for (const OneAchievement& goal : Check().achievementList)
      if (goal.id == id) return State(goal.states);
    // The tests expect -1 nowhere, so an achievement missing from the list fails the comparison.
    return State(-1);
  }
  static Request_Achievement_Reward Claim(int id) {
    Request_Achievement_Reward request;
    request.achievementId = id;
    return request;
  }
  static Request_AchievementRoad_Reward ClaimStage(int id) {
    Request_AchievementRoad_Reward request;
    request.achievementRoadId = id;
    return request;
  }

  const std::string sell = Concat("did ", int(Deed::kSell), " ");
  Play play;
  Guest guest{play};
};

TEST_F(Achievements, AreToldWhenReachedAndPayOnce) {
  EXPECT_THAT(Do(sell + "9"), IsEmpty());
  EXPECT_EQ(guest.Try(Claim(kTenSold)), Refused::kNotNow);
  auto done = Do(sell + "1");
  ASSERT_THAT(done, SizeIs(1));
  EXPECT_EQ(done[0].type, int(Change::Done));
  EXPECT_EQ(done[0].achievement.id, kTenSold);
  EXPECT_EQ(done[0].achievement.process, 10);
  // The first nine sales came with an earlier request, so this one leads from 9 to 10.
  EXPECT_EQ(done[0].paramBefore, 9);
  EXPECT_THAT(Do(sell + "1"), IsEmpty()) << "it is known";

  int gems = guest.Record().data.gem;
  auto reply = guest.Ask<Response_Achievement_Reward>(Claim(kTenSold));
  EXPECT_EQ(reply.achievementId, kTenSold);
  ASSERT_THAT(reply.rewardItemList, SizeIs(1));
  EXPECT_EQ(guest.Record().data.gem, gems + reply.rewardItemList[0].count);
  EXPECT_EQ(reply.achievementRoadPoint, play.game->rules.achievements.Find(kTenSold)->reward_points);
  EXPECT_EQ(guest.Try(Claim(kTenSold)), Refused::kNotNow);
  EXPECT_EQ(guest.Record().data.gem, gems + reply.rewardItemList[0].count);
  // The next of its chain comes along, as it stands now.
  ASSERT_GE(reply.reward.size(), 2u);
  EXPECT_EQ(reply.reward[0].states, int(State::Rewarded));
  EXPECT_EQ(reply.reward[1].id, kHundredSold);
  // Nine, one and one more sale make 11: what goes beyond the first goal counts on for the next.
  EXPECT_EQ(reply.reward[1].process, 11);
}

// What was reached before, or grows unseen, comes with the list.
TEST_F(Achievements, TheListTellsTheRest) {
  // Forty sales pass the goal of ten, yet no push says Done for it; that is seen in the list
  // alone.
  Edit([](server::Player& player) { server::Did(player, Deed::kSell, 0, 40); });
  auto all = Check();
  EXPECT_EQ(all.achievementList.size(), play.game->rules.achievements.All().size());
  auto progress = Changes();
  ASSERT_FALSE(progress.empty()) << "a window that is open hears only of changes";
  for (const OneAchievementChange& change : progress) EXPECT_EQ(change.type, int(Change::Change));
  EXPECT_TRUE(std::ranges::any_of(progress, [](auto& one) { return one.achievement.id == kHundredSold; }));
  EXPECT_EQ(StateOf(kTenSold), State::Done);
}

TEST_F(Achievements, WhatIsNotOpenYetWaitsForTheLevel) {
  Edit([](server::Player& player) { server::Did(player, Deed::kAddStar); });
  EXPECT_EQ(StateOf(kStar), State::NotDoable);
  EXPECT_EQ(guest.Try(Claim(kStar)), Refused::kNotNow);
  // The star was counted while the goal was still closed, so the level is enough and the deed need
  // not be repeated.
  Edit([&](server::Player& player) {
    player.data.level = play.game->rules.achievements.Find(kStar)->unlock_num;
  });
  EXPECT_EQ(StateOf(kStar), State::Done);
}

TEST_F(Achievements, PointsLeadAlongTheRoad) {
  auto stages = play.game->rules.road.All();
  EXPECT_EQ(Check().achievementRoadId, stages[0]->id);
  EXPECT_EQ(guest.Try(ClaimStage(stages[0]->id)), Refused::kNotNow);
  Edit([&](server::Player& player) {
    // Goals of five points are entered as claimed until stages[1] is reached. Such small steps go
    // past its need by four points at most, which keeps stages[2] out of reach.
    constexpr int kFew = 5;
    int points = 0;
    for (const AcheivementConfigData* goal : play.game->rules.achievements.All())
      if (goal->reward_points == kFew && points < stages[1]->need_point) {
        player.achievements.push_back(goal->id);
        points += kFew;
      }
  });
  auto all = Check();
  EXPECT_EQ(all.achievementRoadId, stages[2]->id);
  EXPECT_EQ(all.achievementRoadState, int(EAchievementRoadState::CheckReward));
  EXPECT_EQ(all.achievementRoadPointLimit, stages.back()->need_point);
  EXPECT_EQ(all.achievementRoadList[1].achievementRoadState, int(Stage::CanReward));
  EXPECT_EQ(all.achievementRoadList[2].achievementRoadState, int(Stage::Disable));
  // Nobody has claimed stages[0] by now, and stages[1] pays all the same.
  auto reply = guest.Ask<Response_AchievementRoad_Reward>(ClaimStage(stages[1]->id));
  EXPECT_EQ(reply.rewardItemList.size(), 2u);
  EXPECT_EQ(reply.achievementRoadList[1].achievementRoadState, int(Stage::Rewarded));
  EXPECT_EQ(guest.Try(ClaimStage(stages[1]->id)), Refused::kNotNow);
}

// Every one can be reached by somebody who has done it all; one that nothing counts would stand there for ever.
TEST_F(Achievements, NoneIsOutOfReach) {
  server::Player player = guest.Record();
  constexpr int64_t kOften = 1'000'000'000;
  player.data.level = player.data.masterCount = player.data.unionHelpCount = player.shop.shopLevel = 1000;
  // The deeds run up to kOffer and their kinds from 1 to 50. A goal that asks for a deed or kind
  // beyond these would fail below until the loops are widened.
  for (int deed = 1; deed <= int(Deed::kOffer); ++deed)
    for (int of = 1; of <= 50; ++of) server::Did(player, Deed(deed), of, kOften);
  for (const WorkerConfig* worker : play.game->rules.workers.All())
    player.workers.push_back({.workerId = worker->id});
  // A goal already claimed would come back as Rewarded, and the check below wants Done.
  player.achievements.clear();
  play.game->accounts.Save(player);
  play.game->accounts.Replace(player);
  for (const OneAchievement& goal : Check().achievementList)
    EXPECT_EQ(goal.states, int(State::Done)) << goal.id;
}

}  // namespace
