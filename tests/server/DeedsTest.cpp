/*
 * Checks the counts of what a player has done and the main and daily tasks that build on them.
 * Deeds are tested first on a bare player and then on a saved record without any, which gets them
 * from its other fields. The task tests change a copy of the guest's record, hand it back with
 * Save and Replace, and look at the result through requests. For daily tasks the clock is set by
 * hand and reset at the end.
 */
#include <nlohmann/json.hpp>

#include "client/messages/DailyTaskMessages.h"
#include "client/messages/UnionMessages.h"
#include "engine/base/Clock.h"
#include "engine/reflect/Json.h"
#include "server/Drawings.h"
#include "server/Heroes.h"
#include "server/Tasks.h"
#include "tests/server/Guest.h"

using namespace servertest;
using server::Deed;

namespace {

TEST(Deeds, CountForGood) {
  server::Player player;
  // Without an amount one is counted, and an amount of 0 or less changes nothing: 3 for kind 7 and
  // 1 for kind 8 make 4.
  server::Did(player, Deed::kSell, 7, 3);
  server::Did(player, Deed::kSell, 8);
  server::Did(player, Deed::kSell, 8, -2);
  server::Did(player, Deed::kSell, 9, 0);
  // Reached keeps the highest value instead of a sum, so 50, 80 and 20 leave 80. The values are
  // read back through JSON, so they must survive saving.
  for (int value : {50, 80, 20}) server::Reached(player, Deed::kBestDeal, value);
  std::string text = ToJsonText(player);
  server::Player read;
  FromJson(ParseJson(text, "player"), read);
  EXPECT_EQ(server::TimesDone(read, Deed::kSell), 4);
  EXPECT_EQ(server::TimesDone(read, Deed::kSell, 7), 3);
  EXPECT_EQ(server::TimesDone(read, Deed::kSell, 9), 0);
  EXPECT_EQ(server::TimesDone(read, Deed::kBestDeal), 80);
  EXPECT_EQ(server::TimesDone(read, Deed::kChat), 0);
}

TEST(Deeds, OlderRecordsTellWhatTheyCan) {
  constexpr int kSword = 201020, kSawmill = 1200;
  Play play;
  Guest guest(play);
  guest.LogIn();
  server::Player player = guest.Record();
  player.deeds.clear();
  server::FindDrawing(player, kSword)->beenMake = 30;
  player.town.push_back({.id = kSawmill, .mine = 12});
  HeroInfo hero = server::AnyHero(play.game->rules.professions.All()[0]->id, 50, play.game->rules);
  hero.level = 5;
  player.heroes = {hero};
  player.lastHeroUid += 3;  // two have left again
  // Saved but not replaced: the restart has to find the changed record in what was stored.
  play.game->accounts.Save(player);
  play.Restart();
  EXPECT_EQ(guest.Times(Deed::kMake, kSword), 30);
  EXPECT_EQ(guest.Times(Deed::kInvest, kSawmill), 12);
  // Hired heroes are reckoned from the last uid given, not from the list, which holds only one. So
  // those who have left count too.
  EXPECT_EQ(guest.Times(Deed::kHireHero), 3);
  EXPECT_EQ(guest.Times(Deed::kRaiseHero, 5), 1);
  EXPECT_EQ(guest.Times(Deed::kRaiseHero, 6), 0);
}

TEST(MainLine, WhoBelongsToAUnionHasDoneThatTask) {
  constexpr int kJoinUnion = 208, kLevel = 20;
  Play play;
  Guest guest(play);
  guest.LogIn();
  server::Player player = guest.Record();
  player.data.level = kLevel;
  player.mainTask = {.id = kJoinUnion};
  play.game->accounts.Save(player);
  play.game->accounts.Replace(player);
  Request_Union_Enter request;
  request.unionId = "1";
  guest.Ask<Response_Union_Enter>(request);
  // The progress follows membership and is not a count of joins: leaving takes it back to 0.
  EXPECT_EQ(guest.Record().mainTask.reached, 1);
  guest.Ask<Response_Union_Leave>(Request_Union_Leave());
  EXPECT_EQ(guest.Record().mainTask.reached, 0);
}

TEST(DailyTasks, TheNextOnesAreOnTheirWayOnceOneIsDone) {
  constexpr int kPause = 600;
  // Whole days since the epoch plus half a day, here 1'800'014'400. Starting at noon keeps the ten
  // minutes that follow within one day.
  constexpr int64_t kNoon = 1'800'000'000 / 86400 * 86400 + 43200;
  Clock::SetWall(kNoon * 1000);
  Play play;
  Guest guest(play);
  guest.LogIn();
  auto look = [&] { return guest.Ask<Response_DailyTask_Data>(Request_DailyTask_Data()); };
  ASSERT_EQ(look().taskList.size(), 3u);
  server::Player player = guest.Record();
  // Progress is measured from before, so lowering it by the condition makes the tasks done.
  // ReckonDailyTasks then notes that at noon, and the pause of 600 seconds runs from there.
  for (auto& task : player.day.tasks) task.before -= task.shown.taskCondition;
  server::ReckonDailyTasks(player, kNoon);
  play.game->accounts.Save(player);
  play.game->accounts.Replace(player);
  auto claim = [&](size_t i) {
    Request_DailyTask_Reward request;
    // Ids come from the copy taken earlier, so the index stays right although the server's list
    // shrinks with each claim.
    request.taskId = player.day.tasks[i].shown.taskId;
    return guest.Ask<Response_DailyTask_Reward>(request);
  };
  Clock::SetWall((kNoon + kPause - 60) * 1000);
  // 540 of the 600 seconds are over, so 60 are left. After two claims one task remains, and new
  // ones come only when the pause has ended.
  EXPECT_EQ(claim(0).nextTime, 60);
  EXPECT_EQ(claim(1).taskList.size(), 1u);
  Clock::SetWall((kNoon + kPause) * 1000);
  EXPECT_EQ(look().taskList.size(), 3u);
  // Who claims late has waited already.
  EXPECT_EQ(claim(2).taskList.size(), 3u);
  Clock::Reset();
}

TEST(DailyTasks, WhatHeHasOutgrownIsExchangedOverNight) {
  constexpr int kDay = 86400, kHighest = 18;
  constexpr int64_t kNoon = 1'800'000'000 / kDay * kDay + kDay / 2;
  Clock::SetWall(kNoon * 1000);
  Play play;
  Guest guest(play);
  guest.LogIn();
  auto look = [&] { return guest.Ask<Response_DailyTask_Data>(Request_DailyTask_Data()).taskList; };
  ASSERT_EQ(look().size(), 3u);
  server::Player player = guest.Record();
  int begun = player.day.tasks[0].shown.taskId;
  // The starting point and the shown progress are moved together, so that both say one step is
  // done. That makes this the only task begun; it survives the night, while the two untouched ones
  // are exchanged for tasks of level 18.
  --player.day.tasks[0].before;
  player.day.tasks[0].shown.taskProgress = 1;
  player.data.level = kHighest;
  play.game->accounts.Save(player);
  play.game->accounts.Replace(player);
  Clock::SetWall((kNoon + kDay) * 1000);
  auto tasks = look();
  ASSERT_EQ(tasks.size(), 3u);
  EXPECT_EQ(tasks[0].taskId, begun);
  for (size_t i = 1; i < tasks.size(); ++i)
    EXPECT_EQ(play.game->rules.dailyTasks.Find(tasks[i].taskId)->parameter_1, kHighest);
  Clock::Reset();
}

}  // namespace
