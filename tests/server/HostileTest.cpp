#include <random>

#include "client/net/MsgObjectFactory.h"
#include "client/player/messages/UserMessages.h"
#include "engine/base/Clock.h"
#include "server/Bag.h"
#include "tests/server/Guest.h"

using namespace servertest;

namespace {

std::vector<const TypeInfo*> RequestClasses() {
  std::vector<const TypeInfo*> classes;
  for (const TypeInfo* type : AllTypes())
    if (type->FindConstant("wCmd") && type->Is(InfoOf<HttpMsgRqstBase>())) classes.push_back(type);
  return classes;
}

// Writes requests as nobody means them: limits, nonsense, and things that belong elsewhere.
class Troublemaker {
 public:
  std::string Write(const TypeInfo& type) {
    std::unique_ptr<HttpMsgRqstBase> request(static_cast<HttpMsgRqstBase*>(type.create()));
    for (const FieldInfo& field : type.fields) Fill(*field.type, field.In(request.get()));
    return MessageText(*request);
  }

 private:
  template <class List>
  auto OneOf(const List& list) {
    return list[std::uniform_int_distribution<size_t>(0, std::size(list) - 1)(random_)];
  }
  void Fill(const Type& type, void* value) {
    // Furniture, equipment, clothes and materials of the first shop, its cells, and what is no number for anything.
    static constexpr int kNumbers[] = {0,    1,    1,     2,       2,       3,     6,      7,
                                       8,    20,   25,    60001,   70001,   80001, 201021, 1021,
                                       3001, 3203, 15001, INT_MAX, INT_MIN, -1};
    static const std::string kTexts[] = {"",
                                         "201021",
                                         "100001",
                                         "gold 2000000000",
                                         "gem 90000",
                                         "exp 3000",
                                         "equip 201021 9",
                                         "'; DROP TABLE player; --",
                                         "../accounts",
                                         "\xFF\xC0",
                                         std::string(9000, 'x')};
    switch (type.kind) {
      case Kind::kInt:
        if (type.size == 4)
          *static_cast<int32_t*>(value) = OneOf(kNumbers);
        else
          *static_cast<int64_t*>(value) = int64_t(OneOf(kNumbers)) * OneOf(kNumbers);
        return;
      case Kind::kText:
        *static_cast<std::string*>(value) = OneOf(kTexts);
        return;
      case Kind::kRecord:
        for (const FieldInfo& field : type.info()->fields) Fill(*field.type, field.In(value));
        return;
      default:
        for (int count = OneOf(kNumbers) % 4; count > 0; --count) Fill(*type.element, type.append(value));
    }
  }

  std::mt19937 random_{11};
};

void ExpectSound(const server::Player& player) {
  const UserData& data = player.data;
  for (int64_t amount : {data.gold, int64_t(data.gem), int64_t(data.energy), int64_t(data.drawing)})
    EXPECT_GE(amount, 0);
  for (auto& [id, count] : player.items) EXPECT_GE(count, 0) << id;
  for (const BagEquip& equip : player.equips) {
    EXPECT_GE(equip.onShelfCount, 0) << equip.equipUid;
    EXPECT_GE(server::FreeCount(equip), 0) << equip.equipUid;
  }
}

TEST(Hostile, NoRequestBreaksTheGame) {
  Clock::SetWall(1'800'000'000'000);
  SetLogLevel(LogKind::kError);
  Play play;
  WriteFile(play.saved / "server.json", "{\"takesCommands\": true}");
  Guest guest(play);
  guest.LogIn();
  Troublemaker troublemaker;
  std::vector<const TypeInfo*> answered;
  for (const TypeInfo* type : RequestClasses()) {
    if (server::Commands::Find(int(type->FindConstant("wCmd")->number))) {
      answered.push_back(type);
      continue;
    }
    auto answer = play.game->Take(guest.session, troublemaker.Write(*type));
    EXPECT_EQ(ReadResponse(answer.messages.back())->errorCode, int(Refused::kNotUnderstood)) << type->name;
  }

  std::set<std::string> succeeded;
  for (int round = 0; round < 30 && !testing::Test::HasFailure(); ++round) {
    Clock::Step(600);
    for (const TypeInfo* type : answered) {
      std::string text = troublemaker.Write(*type);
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
