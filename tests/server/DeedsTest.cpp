#include <nlohmann/json.hpp>

#include "client/messages/UnionMessages.h"
#include "engine/reflect/Json.h"
#include "server/Drawings.h"
#include "server/Heroes.h"
#include "tests/server/Guest.h"

using namespace servertest;
using server::Deed;

namespace {

TEST(Deeds, CountForGood) {
  server::Player player;
  server::Did(player, Deed::kSell, 7, 3);
  server::Did(player, Deed::kSell, 8);
  server::Did(player, Deed::kSell, 8, -2);
  server::Did(player, Deed::kSell, 9, 0);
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
  play.game->accounts.Save(player);
  play.Restart();
  EXPECT_EQ(guest.Times(Deed::kMake, kSword), 30);
  EXPECT_EQ(guest.Times(Deed::kInvest, kSawmill), 12);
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
  EXPECT_EQ(guest.Record().mainTask.reached, 1);
  guest.Ask<Response_Union_Leave>(Request_Union_Leave());
  EXPECT_EQ(guest.Record().mainTask.reached, 0);
}

}  // namespace
