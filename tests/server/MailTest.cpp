/*
 * Tests the letters that the server writes to players, from their arrival with a level to their
 * end after thirty days, and the feedback that players send in return. The fixture stops the clock
 * at kNow and logs in one guest. Tests then change his record directly to bring about a situation,
 * and look at the result through requests as a client would. Feedback is checked in the text file
 * it is written to.
 */
#include "client/messages/DailyTaskMessages.h"
#include "client/messages/HeartbeatMessages.h"
#include "client/messages/MailMessages.h"
#include "engine/base/Clock.h"
#include "server/Bag.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

constexpr int64_t kNow = 1'800'000'000'000, kDay = 24 * 3600 * 1000;
constexpr int kWelcome = 1, kMarket = 4, kShield = 8, kEnergy = 5;  // rows of letters

// A game with one guest who is logged in at a fixed time, and so has his first letter already.
class Mail : public testing::Test {
 protected:
  // The clock is set before the login, so that the first letter bears the date kNow.
  Mail() {
    Clock::SetWall(kNow);
    guest.LogIn();
  }
  ~Mail() override { Clock::Reset(); }

  // Works on a copy of the record and hands it back both to storage and to the running game.
  void Change(const std::function<void(server::Player&)>& change) {
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  // Replaces his letters by the given rows, in this order and dated kNow in seconds. Tests rely on
  // the order when they pick letters by index.
  void Write(std::vector<int> rows) {
    Change([&](server::Player& player) {
      player.letters.clear();
      for (int row : rows) server::Write(player, row, int(kNow / 1000), play.game->rules);
    });
  }
  // Counts as fetching the letters: heartbeats stop announcing them after this.
  std::vector<OneMail> Letters() { return guest.Ask<Response_Mail_List>(Request_Mail_List()).mailList; }
  template <class Request>
  static Request Of(int mailId) {
    Request request;
    request.mailId = mailId;
    return request;
  }

  // Must stand before guest, which is built with it and destroyed before it.
  Play play;
  Guest guest{play};
};

TEST_F(Mail, PeopleWriteAsThePlayerRises) {
  auto letters = Letters();
  ASSERT_THAT(letters, SizeIs(1));
  // A letter comes in each language at once, and the language's number is the index.
  ASSERT_THAT(letters[0].detailList, SizeIs(int(LanguageType::NONE)));
  const OneMailDetail& german = letters[0].detailList[int(LanguageType::GERMAN)];
  EXPECT_EQ(german.mailTitle, "Willkommen in Cragholm!");
  EXPECT_NE(german.mailContent.find("\n\nAnbei eine"), std::string::npos) << german.mailContent;

  // The client hears of new ones whatever it has asked for.
  Change([](server::Player& player) { player.data.level = 6; });
  // A request that has nothing to do with letters. The list comes along as a push, and it is the
  // whole list: the welcome and three new ones.
  guest.Ask<Response_DailyTask_Data>(Request_DailyTask_Data());
  auto told = guest.Pushed<Response_Mail_List>();
  ASSERT_THAT(told, SizeIs(1));
  EXPECT_THAT(told[0].mailList, SizeIs(4));

  // Somebody who had played for long before there were letters.
  Change([&](server::Player& player) {
    player.letters.clear();
    // With an empty letterBox it looks as if no letter had ever been brought. At level 30 he gets
    // a single one, not one for each level he has passed.
    player.letterBox = {};
    player.data.level = 30;
    server::BringLetters(player, int(kNow / 1000), play.game->rules);
  });
  EXPECT_THAT(Letters(), SizeIs(1));
}

TEST_F(Mail, ThingsAreTakenOnceAndNeverLost) {
  Write({kWelcome, kMarket, kShield});
  // Leaves exactly this much room in the bag. With a limit of 100 and 40 pieces, fill(1) adds 59
  // and makes it 99. If the bag is too full, the sum is negative and takes pieces away.
  auto fill = [&](int room) {
    Change([&](server::Player& player) {
      server::GiveEquip(player, 201021, 0, 0, play.game->rules);
      server::FindEquip(player, "201021")->count += player.data.bagLimit - server::PiecesOf(player) - room;
    });
  };
  fill(0);
  auto letters = Letters();
  int welcome = letters[0].mailId, market = letters[1].mailId, shield = letters[2].mailId;
  int gems = guest.Record().data.gem;
  EXPECT_EQ(guest.Try(Of<Request_Mail_Delete>(welcome)), Refused::kNotNow) << "its things would be lost";
  EXPECT_EQ(guest.Try(Of<Request_Mail_Read>(welcome)), Refused::kNotNow);
  EXPECT_EQ(guest.Try(Of<Request_Mail_Claimed>(shield)), Refused::kNoRoom);
  // An id that none of the three letters has.
  EXPECT_EQ(guest.Try(Of<Request_Mail_Claimed>(shield + 1)), Refused::kNotYours);

  // Without a mailId it means all letters. One that does not fit is passed over and does not hold
  // up the others.
  auto all = guest.Ask<Response_Mail_Claimed>(Request_Mail_Claimed());
  ASSERT_THAT(all.mailList, SizeIs(2)) << "all but the one without room";
  EXPECT_THAT(all.itemList, SizeIs(2));
  EXPECT_EQ(guest.Record().data.gem, gems + 10);
  // Only the shield is left to take, so the request for all now fails for want of room.
  EXPECT_EQ(guest.Try(Request_Mail_Claimed()), Refused::kNoRoom);
  EXPECT_EQ(guest.Try(Of<Request_Mail_Claimed>(welcome)), Refused::kNotNow) << "they are taken";

  fill(1);
  EXPECT_EQ(guest.Try(Of<Request_Mail_Claimed>(shield)), Guest::kGood);
  for (int id : {welcome, market, shield}) EXPECT_EQ(guest.Try(Of<Request_Mail_Delete>(id)), Guest::kGood);
  EXPECT_THAT(Letters(), SizeIs(0));
}

// A letter comes with a new level, which has filled the bar.
TEST_F(Mail, EnergyComesOnTopOfAFullBar) {
  Write({kEnergy});
  Change([](server::Player& player) { player.data.energy = player.data.energyLimit; });
  int energy = guest.Record().data.energy;
  EXPECT_EQ(guest.Try(Request_Mail_Claimed()), Guest::kGood);
  // The 15 are added beyond energyLimit and not cut off there.
  EXPECT_EQ(guest.Record().data.energy, energy + 15);
}

TEST_F(Mail, LettersGoAfterThirtyDays) {
  Write({kMarket});
  // One second before the end it is still there. It goes at the very second in expireTime:
  // 1,800,000,000 + 30 * 86,400 = 1,802,592,000.
  Clock::SetWall(kNow + 30 * kDay - 1000);
  auto letters = Letters();
  ASSERT_THAT(letters, SizeIs(1));
  EXPECT_EQ(letters[0].expireTime, int((kNow + 30 * kDay) / 1000));
  Clock::SetWall(kNow + 30 * kDay);
  EXPECT_THAT(Letters(), SizeIs(0));
  EXPECT_EQ(guest.Try(Of<Request_Mail_Read>(letters[0].mailId)), Refused::kNotYours);
}

TEST_F(Mail, HeartbeatsTellOfLettersUntilTheyAreFetched) {
  auto beat = [&] { return guest.Ask<Response_Heartbeat>(Request_Heartbeat()); };
  EXPECT_EQ(beat().newMailEvent, 1);
  // The earlier heartbeat has not used up the news: only fetching the list does that.
  EXPECT_EQ(beat().mailTime, int(kNow / 1000));
  Letters();
  EXPECT_EQ(beat().newMailEvent, 0);
}

TEST_F(Mail, FeedbackIsALineInAFileNowAndThen) {
  Request_Mail_Feedback request;
  request.ver = "1.0";
  auto send = [&](const std::string& text) {
    request.feedback = text;
    return guest.Try(request);
  };
  // Four characters are too few and 201 too many. Neither counts as sent, so the next one is
  // accepted at once.
  EXPECT_EQ(send("1234"), Refused::kNotUnderstood);
  EXPECT_EQ(send(std::string(201, 'x')), Refused::kNotUnderstood);
  // The line break becomes a blank in the file, so that one feedback stays one line.
  EXPECT_EQ(send("more\nhats"), Guest::kGood);
  EXPECT_EQ(send("and shoes"), Refused::kTooMany);
  Clock::SetWall(kNow + 60'000);
  EXPECT_EQ(send("and shoes"), Guest::kGood);
  std::string text = ReadFile(play.saved / "feedback.txt").value_or("");
  auto lines = Split(text, '\n');
  // Two lines and the empty rest behind the last line break. The refused ones have left nothing.
  ASSERT_THAT(lines, SizeIs(3)) << text;
  EXPECT_TRUE(lines[0].ends_with(guest.Record().userId + " 1.0 more hats")) << lines[0];

  // Whoever writes again and again drives out only himself.
  Guest other(play, "another phone");
  other.LogIn();
  for (int i = 1; i <= 5; ++i) {
    Clock::SetWall(kNow * 1000 + i * 600'000);
    request.feedback = Concat("hats ", i);
    EXPECT_EQ(other.Try(request), Guest::kGood);
  }
  text = ReadFile(play.saved / "feedback.txt").value_or("");
  // Two lines from the guest and five from the other make seven, of which five are kept. The sixth
  // part is again the empty rest.
  EXPECT_THAT(Split(text, '\n'), SizeIs(6)) << text;
  EXPECT_NE(text.find("more hats"), text.npos);
  EXPECT_NE(text.find("hats 5"), text.npos);

  // Nor do many from one place drive out all others.
  int taken = 0;
  for (int i = 0; i < 100; ++i) {
    Guest one(play, Concat("phone ", i));
    one.LogIn();
    // Each sender is a new player, so the limit for one player never applies. What they share is
    // the address, and that is what the 30 are counted by.
    auto answer = play.game->Take(one.session, one.TextOf(request), {.address = "10.0.0.7"});
    taken += !ReadResponse(answer.messages.back())->errorCode;
  }
  EXPECT_EQ(taken, 30) << "a school class";
}

}  // namespace
