#include "client/net/MsgObjectFactory.h"
#include "client/player/messages/UserMessages.h"
#include "engine/base/Clock.h"
#include "server/Bag.h"
#include "server/Heroes.h"
#include "tests/server/Guest.h"
#include "tests/Troublemaker.h"

using namespace servertest;

namespace {

std::vector<const TypeInfo*> RequestClasses() {
  std::vector<const TypeInfo*> classes;
  for (const TypeInfo* type : AllTypes())
    if (type->FindConstant("wCmd") && type->Is(InfoOf<HttpMsgRqstBase>())) classes.push_back(type);
  return classes;
}

// Heroes whom the requests can mean.
void AddHeroes(Play& play, server::Player player) {
  constexpr int kMercenary = 1001, kAptitude = 50;
  player.heroSlots = 6;
  for (int uid : {1, 2, 3}) {
    player.heroes.push_back(server::AnyHero(kMercenary, kAptitude, play.game->rules));
    player.heroes.back().heroUid = uid;
  }
  play.game->accounts.Save(player);
  play.game->accounts.Replace(player);
}

void ExpectSound(const server::Player& player) {
  const UserData& data = player.data;
  for (int64_t amount : {data.gold, int64_t(data.gem), int64_t(data.energy), int64_t(data.drawing)})
    EXPECT_GE(amount, 0);
  for (auto& [id, count] : player.items) EXPECT_GE(count, 0) << id;
  for (const BagEquip& equip : player.equips) {
    EXPECT_GE(equip.onShelfCount, 0) << equip.equipUid;
    EXPECT_GE(server::FreeCount(equip), 0) << equip.equipUid;
  }
  EXPECT_LE(int(player.heroes.size()), player.heroSlots);
}

TEST(Hostile, NoRequestBreaksTheGame) {
  Clock::SetWall(1'800'000'000'000);
  SetLogLevel(LogKind::kError);
  Play play;
  WriteFile(play.saved / "server.json", "{\"takesCommands\": true}");
  Guest guest(play);
  guest.LogIn();
  AddHeroes(play, guest.Record());
  Troublemaker troublemaker;
  std::vector<const TypeInfo*> answered;
  for (const TypeInfo* type : RequestClasses()) {
    if (server::Commands::Find(int(type->FindConstant("wCmd")->number))) {
      answered.push_back(type);
      continue;
    }
    auto answer = play.game->Take(guest.session, troublemaker.Write<HttpMsgRqstBase>(*type));
    EXPECT_EQ(ReadResponse(answer.messages.back())->errorCode, int(Refused::kNotUnderstood)) << type->name;
  }

  std::set<std::string> succeeded;
  for (int round = 0; round < 100 && !testing::Test::HasFailure(); ++round) {
    Clock::Step(600);
    for (const TypeInfo* type : answered) {
      std::string text = troublemaker.Write<HttpMsgRqstBase>(*type);
      SCOPED_TRACE(text.substr(0, 300));
      auto answer = play.game->Take(guest.session, text);
      auto reply = ReadResponse(answer.messages.back());
      ASSERT_TRUE(reply);
      if (!reply->errorCode) succeeded.insert(type->name);
      ExpectSound(guest.Record());
    }
  }
  EXPECT_GT(succeeded.size(), answered.size() / 2) << "they came far enough to do harm";
  play.Restart();
  EXPECT_EQ(guest.Try(Request_User_Data()), Guest::kGood);
  Clock::Reset();
  SetLogLevel(LogKind::kInfo);
}

}  // namespace
