// Whatever gets lost, comes twice or is overtaken: in the end client and server agree.
#include <random>

#include "client/messages/BagMessages.h"
#include "client/messages/DesignMessages.h"
#include "client/messages/DeveloperMessages.h"
#include "client/messages/ExploreMessages.h"
#include "client/messages/GuideMessages.h"
#include "client/messages/HeartbeatMessages.h"
#include "client/messages/HeroMessages.h"
#include "client/messages/PrizeMessages.h"
#include "client/messages/UserMessages.h"
#include "client/net/AnswerNumbers.h"
#include "engine/base/Clock.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::IsEmpty;

namespace {

// Keeps what it is told by the rules of the game's client, and no more.
struct Client {
  explicit Client(Guest& guest_) : guest(guest_) {}

  // The request arrives; whether the answer does is another question.
  server::Game::Answer Send(const std::string& text) {
    // Every request carries the number up to which this client has taken answers. From it the
    // server can tell which news was lost on the way.
    return guest.play.game->Take(guest.session, text, {.address = "", .url = "", .known = known});
  }
  server::Game::Answer Send(const HttpMsgRqstBase& request) { return Send(guest.TextOf(request)); }

  // The old number is kept because known moves on first. A message is judged by what the client
  // had before this answer, not by a number that already counts it. An answer without numbers
  // leaves known as it was.
  void Take(const server::Game::Answer& answer) {
    auto numbers = AnswerNumbers::Read(answer.numbers);
    int64_t before = known;
    if (!answer.numbers.empty()) known = numbers.KnownWith(known);
    for (size_t i = 0; i < answer.messages.size(); ++i)
      if (!numbers.IsOld(i, before)) Take(*ReadResponse(answer.messages[i]));
  }
  // These messages carry whole values, not differences, so taking one twice does no harm, but an
  // overtaken one would bring back an old value. Other kinds of message are passed over. A refused
  // unlock leaves the slot count alone.
  void Take(const HttpMsgRspdBase& message) {
    if (auto* change = dynamic_cast<const Response_User_DataChange*>(&message))
      values[Concat("data ", change->dataType)] = change->newValue;
    if (auto* change = dynamic_cast<const Response_Bag_ResourceChange*>(&message))
      values[Concat("item ", change->resource.itemId)] = change->resource.count;
    if (auto* all = dynamic_cast<const Response_Hero_Data*>(&message)) values["heroes"] = all->heroFieldLimit;
    if (auto* slot = dynamic_cast<const Response_Hero_FieldUnlock*>(&message))
      if (!slot->errorCode) values["heroes"] = slot->heroFieldLimit;
  }

  Guest& guest;
  int64_t known = 0;
  std::map<std::string, int64_t> values;
};

// Joins one server, one guest and a client that may miss answers. The members are built in the
// order play, guest, client, since each needs the one before it.
class Agree : public testing::Test {
 protected:
  Agree() {
    Clock::SetWall(1'800'000'000'000);  // nothing is better than usual
    WriteFile(play.saved / "server.json", "{\"takesCommands\": true}");
    guest.LogIn();
  }
  ~Agree() override { Clock::Reset(); }
  static Request_Gm_Command Command(const std::string& command) {
    Request_Gm_Command request;
    request.command = command;
    return request;
  }
  // The server's side of the comparison, under the same names that Client::Take uses: "data 3" is
  // gold, "data 4" is gems. An item the player does not have is left out and so is not compared.
  std::map<std::string, int64_t> Truth() {
    const server::Player& player = guest.Record();
    std::map<std::string, int64_t> values{
        {"data 3", player.data.gold}, {"data 4", player.data.gem}, {"heroes", player.heroSlots}};
    for (int id : {100001, 100002, 100003})
      if (auto item = player.items.find(id); item != player.items.end())
        values[Concat("item ", id)] = item->second;
    return values;
  }
  // A name the client has not heard of yet is compared with itself and passes. The check on the
  // size of values at the end of the long test keeps this from hiding that nothing was told.
  void ExpectAgreement() {
    for (auto& [name, value] : Truth())
      EXPECT_EQ(client.values.count(name) ? client.values[name] : value, value) << name;
  }

  Play play;
  Guest guest{play};
  Client client{guest};
};

// Plays 400 rounds of requests whose answers are lost, repeated or overtaken, and compares both
// sides whenever the line is quiet. The fixed seed lets a failure be repeated. Level, gems and
// gold come first so that slots can be unlocked later.
TEST_F(Agree, WhateverTheNetworkDoes) {
  client.Take(client.Send(Command("level 20")));
  client.Take(client.Send(Command("gem 90000")));
  client.Take(client.Send(Command("gold 90000000")));
  std::mt19937 chance(7);
  auto dice = [&](int sides) { return int(chance() % unsigned(sides)); };
  std::vector<server::Game::Answer> late;
  std::string last;
  int slots = 0;
  for (int round = 0; round < 400 && !HasFailure(); ++round) {
    // One to five requests a round, as dice(5) gives 0 to 4 and the loop includes 0.
    for (int i = dice(5); i >= 0; --i) {
      Request_Hero_FieldUnlock slot;
      slot.useGem = 1;
      std::string text = last;  // a copy
      // In one case of eight the text stays a copy of the last request. Otherwise nine in ten add
      // items and one in ten unlocks a slot. The next throw replaces a third of all these with
      // gold or gems, so a copy goes out in 1/8 * 2/3, one of twelve.
      if (dice(8))
        text = dice(10)
                   ? guest.TextOf(Command(Concat(dice(2) ? "item 100001 " : "item 100002 ", 1 + dice(9))))
                   : guest.TextOf(slot);
      if (!dice(3)) text = guest.TextOf(Command(dice(2) ? "gold 5" : "gem 1"));
      // The server has acted by now; just the answer is still under way. The text is kept in last
      // because a repeat must match it exactly.
      late.push_back(client.Send(last = text));
      slots = guest.Record().heroSlots;
    }
    // Takes waiting answers from random places, so later ones can overtake earlier ones. Two in
    // three reach the client and the third is lost. The answer is used before erase, which makes
    // its iterator invalid.
    while (!late.empty() && dice(6)) {
      auto answer = late.begin() + dice(int(late.size()));
      if (dice(3)) client.Take(*answer);
      late.erase(answer);
    }
    // Three rounds in four end here, with late answers carried into the next one. In the fourth
    // the rest arrives, and a heartbeat has to make up for what was lost before the two sides are
    // compared.
    if (dice(4)) continue;
    for (auto& answer : std::exchange(late, {})) client.Take(answer);
    client.Take(client.Send(Request_Heartbeat()));
    ExpectAgreement();
    // A single message is the heartbeat's own reply, so no news was left to tell.
    EXPECT_EQ(client.Send(Request_Heartbeat()).messages.size(), 1u) << "he knows everything";
  }
  // Without an unlock that succeeded, agreement about the heroes would prove little.
  EXPECT_GT(slots, 2);
  EXPECT_GT(client.values.size(), 4u);
}

TEST_F(Agree, AfterARestartEverythingIsToldOnce) {
  client.Take(client.Send(Command("gold 70")));
  // This answer is dropped, so the client still lacks the 50 gold when the server restarts. Its
  // number comes from before the restart, and the next heartbeat must bring the gold all the same.
  client.Send(Command("gold 50"));
  play.Restart();
  client.Take(client.Send(Request_Heartbeat()));
  EXPECT_EQ(client.values["data 3"], guest.Record().data.gold);
  EXPECT_EQ(client.Send(Request_Heartbeat()).messages.size(), 1u);
}

TEST_F(Agree, HeroesAndPartiesAreToldWhoeverChangesThem) {
  auto answer = client.Send(Command("home 1"));
  EXPECT_EQ(answer.messages.size(), 1u) << "nobody is out";
  server::Turn turn(*play.game, play.game->accounts.FindSession(guest.session));
  // The change writes no message itself. What is found in turn.messages must therefore come from
  // the turn noticing what differs in the record, whichever code changed it.
  EXPECT_FALSE(server::Commands::Try(turn, [&] {
    ++turn.Change().heroSlots;
    turn.Change().expeditions[0].slot.slotType = 3;
    turn.Change().areas[0].level = 2;
  }));
  std::vector<std::shared_ptr<HttpMsgRspdBase>> told;
  for (const std::string& message : turn.messages) told.push_back(ReadResponse(message));
  ASSERT_EQ(Guest::Among<Response_Hero_Data>(told).size(), 1u);
  EXPECT_EQ(Guest::Among<Response_Hero_Data>(told)[0].heroFieldLimit, guest.Record().heroSlots);
  EXPECT_EQ(Guest::Among<Response_ExploreSlot_Data>(told).size(), 1u);
  EXPECT_EQ(Guest::Among<Response_Explore_Data>(told).size(), 1u);
}

TEST_F(Agree, NameLookWheelAndLessonAreToldAgain) {
  play.house.givesCharacters = false;
  // The house rule is set before the restart so that the new game starts with it. The pupil then
  // has to create a character, which gives him a name and a look to change.
  play.Restart();
  Guest pupil(play);
  pupil.LogIn();
  Request_User_Create creation;
  creation.nickName = "Ida";
  creation.gender = pupil.Record().data.gender;
  creation.userDress = pupil.Record().data.userDress;
  ASSERT_EQ(pupil.Try(creation), Guest::kGood);
  pupil.Try(Command("level 20"));
  pupil.Try(Command("gem 9000"));
  Client lossy(pupil);
  // Brings the client up to date first, so that the later heartbeat has the four lost answers to
  // make good and not the news of the login.
  lossy.Take(lossy.Send(Request_Heartbeat()));
  Request_User_ChangeName rename;
  rename.nickName = "Berta";
  Request_User_Custom custom;
  custom.gender = pupil.Record().data.gender;
  custom.userDress = pupil.Record().data.userDress;
  custom.userDress.hair = 0;
  Request_Jackpot_Refresh others;
  others.useType = 2;
  // None of these answers is taken, so known stays where it was. The braces make the four requests
  // go out from left to right.
  std::vector<server::Game::Answer> lost{lossy.Send(rename), lossy.Send(custom), lossy.Send(others),
                                         lossy.Send(Request_User_SkipGuide())};
  // The reply to the request itself is the last message of an answer; news stands before it.
  for (auto& answer : lost)
    ASSERT_EQ(ReadResponse(answer.messages.back())->errorCode, 0) << answer.messages.back();
  std::vector<std::shared_ptr<HttpMsgRspdBase>> told;
  auto beat = lossy.Send(Request_Heartbeat());
  for (const std::string& message : beat.messages) told.push_back(ReadResponse(message));
  ASSERT_EQ(Guest::Among<Response_User_ChangeName>(told).size(), 1u);
  EXPECT_EQ(Guest::Among<Response_User_ChangeName>(told)[0].nickName, "Berta");
  ASSERT_EQ(Guest::Among<Response_User_Custom>(told).size(), 1u);
  EXPECT_EQ(Guest::Among<Response_User_Custom>(told)[0].userDress.hair, 0);
  ASSERT_EQ(Guest::Among<Response_Jackpot_Data>(told).size(), 1u);
  EXPECT_EQ(Guest::Among<Response_Jackpot_Data>(told)[0].prizeBaseData.size(), 12u);
  EXPECT_EQ(Guest::Among<Response_User_SkipGuide>(told).size(), 1u);
  lossy.Take(beat);
  EXPECT_EQ(lossy.Send(Request_Heartbeat()).messages.size(), 1u) << "once";
}

// The server has begun anew, or has not heard of the pupil for a while.
TEST_F(Agree, NobodysLessonEndsBecauseHeWasAway) {
  play.house.givesCharacters = false;
  play.Restart();
  Guest pupil(play);
  pupil.LogIn();
  Client client(pupil);
  Request_User_SetGuide step;
  step.guideId = 206;
  // The client takes this answer and so holds a number from before the restart. The server must
  // not take the lesson for finished when it tells everything anew.
  client.Take(client.Send(step));
  play.Restart();
  std::vector<std::shared_ptr<HttpMsgRspdBase>> told;
  for (const std::string& message : client.Send(Request_Heartbeat()).messages)
    told.push_back(ReadResponse(message));
  EXPECT_GT(told.size(), 10u) << "he is told everything";
  // No such message at all is fine too. If one comes, it must name step 206, where the pupil
  // stands, and not the end of the lesson.
  for (const Response_User_SkipGuide& end : Guest::Among<Response_User_SkipGuide>(told))
    EXPECT_EQ(end.guideId, 206);
}

TEST_F(Agree, WhatWasRefusedStaysRefused) {
  Request_Hero_FieldUnlock slot;
  slot.useGem = 1;
  guest.Try(Command("level 20"));
  server::Player poor = guest.Record();
  poor.data.gem = 0;
  play.game->accounts.Replace(poor);
  // The text is made once and sent twice, which makes the second a copy of the same request. It
  // must get the old refusal although there are gems by then, and must cost none.
  std::string text = guest.TextOf(slot);
  auto refusal = client.Send(text);
  ASSERT_EQ(ReadResponse(refusal.messages.back())->errorCode, int(Refused::kNoMoney));
  client.Take(client.Send(Command("gem 9000")));
  int gems = guest.Record().data.gem;
  EXPECT_EQ(ReadResponse(client.Send(text).messages.back())->errorCode, int(Refused::kNoMoney))
      << "a late copy";
  EXPECT_EQ(guest.Record().data.gem, gems);
  // Try makes a new text from the same fields, so this one is decided afresh and can be paid.
  EXPECT_EQ(guest.Try(slot), Guest::kGood) << "another request";
}

TEST_F(Agree, ARefusalTellsWhatIsTrue) {
  client.Take(client.Send(Request_Heartbeat()));
  // The answer is dropped. The refusal that follows must bring the gold along, as a refused
  // request is answered with the outstanding news too.
  client.Send(Command("gold 50"));
  Request_Hero_Fire nobody;
  client.Take(client.Send(nobody));
  EXPECT_EQ(client.values["data 3"], guest.Record().data.gold);
}

}  // namespace
