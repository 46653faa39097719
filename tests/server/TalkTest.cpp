/*
 * Checks the chat: who hears a line, what is refused, how long lines are kept, and what the
 * residents, unions and the house say by themselves. Tests send lines as a client does and move
 * the clock with Later(), since pauses, residents and union news depend on it. Lines() and Texts()
 * read a channel, while Beat() asks whether there is news since the last beat, so a first Beat()
 * sets the mark for later ones. Several checks run twice with a restart between, first on the
 * running game and then on what was stored.
 */
#include "server/Talk.h"

#include "client/config/PeopleNames.h"
#include "client/messages/CityMessages.h"
#include "client/messages/UnionMessages.h"
#include "engine/base/Clock.h"
#include "server/People.h"
#include "server/Rescue.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;

namespace {

constexpr int64_t kNow = 1'800'000'000;
// Seconds that a player has to wait between two lines to the world: after 12 the next is refused,
// after 13 it is taken.
constexpr int kPause = 13;

class TalkTest : public testing::Test {
 protected:
  TalkTest() {
    Clock::SetWall(kNow * 1000);
    // The clock is set before the logins so that they fall on kNow. Level 10 is enough to talk,
    // where level 3 is refused, and the gold pays for what the tests invest.
    for (Guest* guest : {&anna, &otto}) {
      guest->LogIn();
      Change(*guest, [](server::Player& player) {
        player.data.level = 10;
        player.data.gold = 1'000'000;
      });
    }
  }
  ~TalkTest() override { Clock::Reset(); }

  // Saves the changed copy and also replaces the one in the running game, so that the change
  // counts at once and after a restart.
  void Change(Guest& guest, const std::function<void(server::Player&)>& change) {
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  // So many others who may talk.
  std::deque<Guest> Crowd(int count) {
    // A deque leaves its elements where they are when it grows, so `one` stays valid. Each device
    // name is different, which makes each guest a player of his own.
    std::deque<Guest> crowd;
    for (int i = 0; i < count; ++i) {
      Guest& one = crowd.emplace_back(play, Concat("device ", i));
      one.LogIn();
      Change(one, [](server::Player& player) { player.data.level = 10; });
    }
    return crowd;
  }
  // Anna's union, which has no residents yet.
  std::string Found() {
    Request_Union_Create request;
    request.unionName = "Smiths";
    // Open to the public from level 1, so that Join succeeds at once and needs nobody's consent.
    request.enterSetting = int(EUnionEnter::Public);
    request.enterLevel = 1;
    return anna.Ask<Response_Union_Create>(request).unionData.unionId;
  }
  static void Join(Guest& guest, const std::string& unionId) {
    Request_Union_Enter request;
    request.unionId = unionId;
    EXPECT_EQ(guest.Try(request), Guest::kGood);
  }
  // The comma adds to the sum before the time is reckoned from kNow, so Later(12) and then
  // Later(1) give kNow + 13, however long the test really takes.
  void Later(int seconds) { Clock::SetWall((seconds_ += seconds, kNow + seconds_) * 1000); }
  static Request_Chat_Send Line(const std::string& text, EChatChannel channel = EChatChannel::World) {
    Request_Chat_Send request;
    request.chatChannel = int(channel);
    request.content = text;
    return request;
  }
  // What players have said there; with `all` the residents too.
  std::vector<ChatContent> Lines(Guest& guest, EChatChannel channel, int after = 0, bool all = false) {
    // One question brings a reply for each of several channels: the last is the answer itself and
    // the others are pushed before it. All are gathered, and the first for the wanted channel is
    // returned. The same index is set for the three kinds, so `after` works for whichever channel
    // is asked.
    Request_Chat_Data request;
    request.chatIndex = request.unionChatIndex = request.systemMsgIndex = after;
    auto last = guest.Ask<Response_Chat_Data>(request);
    auto replies = guest.Pushed<Response_Chat_Data>();
    replies.push_back(last);
    for (Response_Chat_Data& reply : replies) {
      if (reply.chatChannel != int(channel)) continue;
      // With less_equal two equal neighbours already count as unsorted, so the numbers have to
      // rise strictly.
      EXPECT_TRUE(std::ranges::is_sorted(reply.chatList, std::less_equal(), &ChatContent::chatIndex))
          << "the oldest first, and no number twice";
      EXPECT_LE(reply.chatList.size(), 100u);
      if (!all) std::erase_if(reply.chatList, [](auto& line) { return IsResident(line.userId); });
      return reply.chatList;
    }
    ADD_FAILURE() << "no answer for channel " << int(channel);
    return {};
  }
  std::vector<std::string> Texts(Guest& guest, EChatChannel channel = EChatChannel::World) {
    std::vector<std::string> texts;
    for (auto& line : Lines(guest, channel)) texts.push_back(line.content);
    return texts;
  }
  // Beats once more with what the last answer has brought.
  Response_Heartbeat Beat(Guest& guest) {
    // Each guest starts with an empty answer, then sends back the indices from his last one, as a
    // client does that remembers how far it has heard.
    Response_Heartbeat& last = heard_[&guest];
    Request_Heartbeat request;
    request.chatIndex = last.chatIndex;
    request.raceLampIndex = last.raceLampIndex;
    return last = guest.Ask<Response_Heartbeat>(request);
  }
  // Stands for a client that was started again and remembers no index.
  void ForgetBeats() { heard_.clear(); }

  Play play;
  // The two names are two devices and so two players. Both need play, which is declared first.
  Guest anna{play}, otto{play, "another phone"};

 private:
  int64_t seconds_ = 0;
  std::map<Guest*, Response_Heartbeat> heard_;
};

TEST_F(TalkTest, PlayersHearEachOther) {
  // Both beat before anything is said, so that the line below is the first news for them.
  Beat(otto);
  Beat(anna);
  ASSERT_EQ(anna.Try(Line("hello")), Guest::kGood);
  EXPECT_EQ(Beat(otto).newChatEvent, 1);
  EXPECT_EQ(Beat(otto).newChatEvent, 0) << "he has been told";
  EXPECT_EQ(Beat(anna).newChatEvent, 0) << "her own line is no news";
  auto lines = Lines(otto, EChatChannel::World);
  ASSERT_THAT(lines, SizeIs(1));
  EXPECT_EQ(lines[0].userId, anna.Record().userId);
  EXPECT_EQ(lines[0].level, 10);
  EXPECT_EQ(lines[0].chatTime, kNow);
  // The index is that of the last line known, which does not come again.
  EXPECT_THAT(Lines(otto, EChatChannel::World, lines[0].chatIndex), IsEmpty());
  EXPECT_EQ(Beat(anna).newSystemMsgEvent, 0);
}

TEST_F(TalkTest, UnionsTalkAmongThemselves) {
  EXPECT_EQ(anna.Try(Line("anybody?", EChatChannel::Union)), Refused::kNotYours);
  std::string unionId = Found();
  Beat(otto);
  EXPECT_EQ(anna.Try(Line("only us", EChatChannel::Union)), Guest::kGood);
  EXPECT_THAT(Texts(otto, EChatChannel::Union), IsEmpty());
  EXPECT_EQ(Beat(otto).newChatEvent, 0);
  Join(otto, unionId);
  // Whoever joins can read what the union said earlier, though it raises no event for him. The
  // world's channel stays empty, so the two do not mix.
  EXPECT_THAT(Texts(otto, EChatChannel::Union), ElementsAre("only us"));
  EXPECT_THAT(Texts(otto), IsEmpty());
  EXPECT_EQ(Beat(otto).newChatEvent, 0) << "what was said before he came is no news";
}

TEST_F(TalkTest, WhoWasAwayHearsThatSomebodyHasWritten) {
  Beat(otto);
  Later(3600);
  anna.Try(Line("where are you?"));
  Later(3600);
  // Logging in again with no remembered index is what a returning client does. News is then
  // reckoned from when he was last here: the line came an hour after that and counts, but at the
  // next return it is older than his last visit.
  otto.LogIn();
  ForgetBeats();
  EXPECT_EQ(Beat(otto).newChatEvent, 1);
  EXPECT_EQ(Beat(otto).newChatEvent, 0);
  Later(3600);
  otto.LogIn();
  ForgetBeats();
  EXPECT_EQ(Beat(otto).newChatEvent, 0) << "he has been here since";
}

TEST_F(TalkTest, NobodyWritesTooMuch) {
  EXPECT_EQ(anna.Try(Line("one")), Guest::kGood);
  // The refused line at 12 seconds does not start the pause again, or the one a second later would
  // be refused too. Otto's line shows that the pause belongs to the writer.
  Later(kPause - 1);
  EXPECT_EQ(anna.Try(Line("two")), Refused::kTooMany);
  EXPECT_EQ(otto.Try(Line("I may")), Guest::kGood);
  Later(1);
  EXPECT_EQ(anna.Try(Line("two")), Guest::kGood);

  Found();
  // In a union ten lines may follow each other without a pause, and the next is refused. Ten
  // seconds later 20 are left, so the wait is 30 seconds from the burst.
  for (int i = 0; i < 10; ++i) EXPECT_EQ(anna.Try(Line("quick", EChatChannel::Union)), Guest::kGood);
  Later(10);
  auto refused = anna.Ask<Response_Chat_Send>(Line("quick", EChatChannel::Union));
  EXPECT_EQ(refused.errorCode, int(Refused::kTooMany));
  EXPECT_EQ(refused.message, "20") << "seconds";
  // The count goes with the writer, so leaving for another union does not clear it.
  anna.Try(Request_Union_Leave());
  Join(anna, "1");
  EXPECT_EQ(anna.Try(Line("quick", EChatChannel::Union)), Refused::kTooMany) << "in whatever union";
  Later(20);
  EXPECT_EQ(anna.Try(Line("quick", EChatChannel::Union)), Guest::kGood);
}

TEST_F(TalkTest, LinesAreWhatPeopleMayRead) {
  // One star for each letter and not for each byte, so a word with letters outside ASCII gets
  // fewer stars than it has bytes.
  std::string word = ToUtf8(play.game->rules.forbiddenWords[0].letters), stars(FromUtf8(word).size(), '*');
  struct Case {
    std::string written, heard;
  };
  // An empty `heard` means that the line is refused. Line breaks and tabs become spaces, seven
  // accents on one letter are cut to four, and 100 letters pass where 101 do not. A line of
  // nothing but blanks and invisible characters counts as empty.
  for (auto& [written, heard] : std::vector<Case>{
           {"<color=red>1|2|3</color>", "<color=red>1|2|3</color>"},
           {"so " + word + "!", "so " + stars + "!"},
           {"one\nline\ttoo\u2028here", "one line too here"},
           {"a\u0301\u0301\u0301\u0301\u0301\u0301\u0301b", "a\u0301\u0301\u0301\u0301b"},
           {std::string(100, 'x'), std::string(100, 'x')},
           {"no\u00a0break", "no\u00a0break"},
           {std::string(101, 'x'), ""},
           {" \u00a0\u200b\n", ""},
           {"", ""},
       }) {
    // Without the wait the next case would be refused as too many, whatever it says.
    Later(kPause);
    EXPECT_EQ(anna.Try(Line(written)), heard.empty() ? Refused::kNotUnderstood : Guest::kGood) << written;
    if (!heard.empty()) EXPECT_EQ(Texts(otto).back(), heard);
  }
  // Players may not write to the channels of the house, nor to numbers that are no channel.
  for (auto channel : {EChatChannel::RaceLamp, EChatChannel::System, EChatChannel(7), EChatChannel(-1)})
    EXPECT_EQ(anna.Try(Line("1|2|all mine", channel)), Refused::kNotUnderstood);
  Change(otto, [](server::Player& player) { player.data.level = 3; });
  EXPECT_EQ(otto.Try(Line("too early")), Refused::kLowLevel);
}

TEST_F(TalkTest, TheHouseSaysWhoMayNotWrite) {
  // The file is changed while the game runs and there is no restart, so it has to be read anew.
  WriteFile(play.saved / "server.json", Concat("{\"muted\": [\"", anna.Record().userId, "\"]}"));
  EXPECT_EQ(anna.Try(Line("hello")), Refused::kMuted);
  EXPECT_EQ(otto.Try(Line("hello")), Guest::kGood);
  // The reply tells her that she is muted, and still brings the lines of others.
  auto reply = anna.Ask<Response_Chat_Data>(Request_Chat_Data());
  EXPECT_EQ(reply.errorCode, int(Refused::kMuted));
  EXPECT_THAT(Texts(anna), ElementsAre("hello")) << "she still hears the others";
  Found();
  Request_Union_SetNotice notice;
  notice.unionNotice = "hello";
  EXPECT_EQ(anna.Try(notice), Refused::kMuted) << "the union's talk would hear of it";
}

// Over restarts, and with a copy that does not know the latest ones.
TEST_F(TalkTest, NumbersNeverReturn) {
  SetLogLevel(LogKind::kException);
  Found();
  // Nine lines in a row are within what a union allows without waiting, and they raise the last
  // number quickly.
  for (int i = 0; i < 9; ++i) anna.Try(Line("quick", EChatChannel::Union));
  int number = Lines(anna, EChatChannel::Union).back().chatIndex;
  play.Restart();
  Path file = play.saved / "accounts.db";
  // With the earlier copy gone CopyIfOld makes a new one now. It knows the lines so far but not
  // those that follow.
  std::filesystem::remove(file.string() + ".lastday");
  server::CopyIfOld(file);
  auto next = [&] {
    Later(kPause);
    EXPECT_EQ(anna.Try(Line("next")), Guest::kGood);
    return Lines(anna, EChatChannel::World).back().chatIndex;
  };
  // A line to the world is numbered beyond the union's last one, although that was said before the
  // restart.
  EXPECT_GT(next(), number);
  EXPECT_THAT(Lines(anna, EChatChannel::Union), SizeIs(9));
  for (int i = 0; i < 9; ++i) anna.Try(Line("quick", EChatChannel::Union));
  number = Lines(anna, EChatChannel::Union).back().chatIndex;
  // The game has to let go of the database before its files are removed. The -wal and -shm files
  // belong to SQLite and go too, or what they hold could outlive the database. The next start has
  // just the copy, and its numbers must still pass those it never saw.
  play.game.reset();
  for (const char* part : {"", "-wal", "-shm"}) std::filesystem::remove(file.string() + part);
  play.Restart();
  anna.LogIn();
  EXPECT_GT(next(), number);
  SetLogLevel(LogKind::kInfo);
}

TEST_F(TalkTest, AHundredLinesAreKept) {
  for (int i = 0; i < 120; ++i) {
    // The 120 lines run from 0 to 119, so with 100 kept the first is 20.
    Later(kPause);
    (i % 2 ? anna : otto).Try(Line(ToText(i)));
  }
  for (int time = 0; time < 2; ++time) {
    auto texts = Texts(otto);
    ASSERT_THAT(texts, SizeIs(100));
    EXPECT_EQ(texts.front(), "20");
    EXPECT_EQ(texts.back(), "119");
    // The second round reads what the new start has loaded from storage, which must be cut in the
    // same way.
    play.Restart();
  }
}

TEST_F(TalkTest, WhoTalksMostLeavesOthersTheirLines) {
  for (int i = 0; i < 50; ++i) {
    Later(kPause);
    otto.Try(Line(Concat("otto ", i)));
  }
  // Otto's 50 and Anna's 120 lines are 70 too many. The one with the most lines loses his oldest,
  // so Anna's 0 to 69 go and Otto keeps all of his: "otto 0" stays first and "70" comes at index
  // 50.
  for (int i = 0; i < 120; ++i) {
    Later(kPause);
    anna.Try(Line(ToText(i)));
  }
  for (int time = 0; time < 2; ++time) {
    auto texts = Texts(otto);
    ASSERT_THAT(texts, SizeIs(100));
    EXPECT_EQ(texts.front(), "otto 0");
    EXPECT_EQ(texts[50], "70");
    play.Restart();
  }
}

TEST_F(TalkTest, ACrowdDrivesOutOnlyItself) {
  anna.Try(Line("fresh bread"));
  auto crowd = Crowd(60);
  // Three rounds of 60 and Anna's line make 181, of which 81 must go. Her single line is never
  // among those of a writer with the most. One wait for each round is enough, as the pause runs
  // for each writer alone.
  for (int round = 0; round < 3; ++round) {
    Later(kPause);
    for (Guest& one : crowd) EXPECT_EQ(one.Try(Line("buy hats")), Guest::kGood);
  }
  for (int time = 0; time < 2; ++time) {
    auto texts = Texts(otto);
    EXPECT_THAT(texts, SizeIs(100));
    EXPECT_EQ(texts.front(), "fresh bread");
    play.Restart();
  }
}

// With a line of each nobody would have most, if writers were counted.
TEST_F(TalkTest, ALargerCrowdOfOneAddressDrivesOutOnlyItself) {
  anna.Try(Line("fresh bread"));
  auto crowd = Crowd(150);
  auto says = [&](Guest& one) {
    // Hands the request to the game directly so that an address can be given, the same for the
    // whole crowd. The last message is the answer, and an error code of 0 means that the line was
    // taken.
    auto answer = play.game->Take(one.session, one.TextOf(Line("buy hats")), {.address = "10.0.0.7"});
    return !ReadResponse(answer.messages.back())->errorCode;
  };
  for (Guest& one : crowd) EXPECT_TRUE(says(one)) << "whoever has said nothing yet does not wait for others";
  Later(kPause);
  // Here `says` really sends: each of the 150 tries a second line, and fewer than 100 may pass
  // although all of them have waited.
  EXPECT_LT(std::ranges::count_if(crowd, says), 100) << "an address has only so many more";
  for (int time = 0; time < 2; ++time) {
    // The crowd's address has the most lines, so room is made among those, and Anna's line stays
    // though each of the others also wrote just one at first.
    EXPECT_THAT(Texts(otto), SizeIs(100));
    EXPECT_EQ(Texts(otto).front(), "fresh bread");
    play.Restart();
  }
}

TEST_F(TalkTest, WhoSaysLittleKeepsHisLineBesideTalkativeNeighbours) {
  auto neighbours = Crowd(3);
  auto says = [&](Guest& one, const std::string& text) {
    play.game->Take(one.session, one.TextOf(Line(text)), {.address = "10.0.0.7"});
  };
  says(neighbours[0], "fresh bread");
  for (int i = 0; i < 120; ++i) {
    Later(kPause);
    // The index is 1 or 2 by turns, so neighbour 0 stays with his one line. All three share an
    // address, which alone could not tell them apart.
    says(neighbours[size_t(1 + i % 2)], ToText(i));
  }
  for (int time = 0; time < 2; ++time) {
    auto texts = Texts(otto);
    ASSERT_THAT(texts, SizeIs(100));
    EXPECT_EQ(texts.front(), "fresh bread");
    // 121 lines are 21 too many. The two talkative ones lose 0 to 20, so the quiet one's line is
    // followed by "21".
    EXPECT_EQ(texts[1], "21");
    play.Restart();
  }
}

// In a full room hardly anything is left of what each of them has said.
TEST_F(TalkTest, ACrowdFloodsNoUnion) {
  auto crowd = Crowd(40);
  for (Guest& one : crowd) Join(one, "1");
  int said = 0;
  // For a minute all 40 try each second, which makes 2400 attempts.
  for (int second = 0; second < 60; ++second, Later(1))
    for (Guest& one : crowd) {
      std::string text = one.TextOf(Line("buy hats", EChatChannel::Union));
      auto answer = play.game->Take(one.session, text, {.address = "10.0.0.7"});
      said += !ReadResponse(answer.messages.back())->errorCode;
    }
  EXPECT_GE(said, 60);
  // About one to two lines a second get through, and on top of that the first of each of the 40:
  // at most 160.
  EXPECT_LE(said, 120 + int(crowd.size())) << "the first line of each is free";
}

TEST_F(TalkTest, ALineIsSaidOnceHoweverOftenItArrives) {
  // The request is written once and the very same text arrives three times. It is answered as a
  // success each time, where a new line without a pause would be refused.
  std::string text = anna.TextOf(Line("once"));
  for (int i = 0; i < 3; ++i)
    EXPECT_EQ(anna.Read<Response_Chat_Send>(play.game->Take(anna.session, text)).errorCode, 0);
  EXPECT_THAT(Texts(otto), ElementsAre("once"));
}

// ---- The town

TEST_F(TalkTest, ResidentsTalkByTheClock) {
  auto lines = Lines(anna, EChatChannel::World, 0, true);
  ASSERT_THAT(lines, SizeIs(100)) << "they have talked before she came";
  for (auto& line : lines) {
    ASSERT_TRUE(server::FindResident(line.userId, play.game->rules));
    std::vector<std::string_view> parts = Split(line.content, '|');
    // The parts are separated by '|'. A line with the place {1} in it brings one part more to fill
    // it.
    EXPECT_EQ(parts.size(), line.content.find("{1}") == line.content.npos ? 2u : 3u) << line.content;
    EXPECT_LE(line.chatTime, kNow);
  }
  EXPECT_EQ(Beat(otto).newChatEvent, 0) << "they are no news";
  // Otto asks separately and gets the same last line, so what residents say does not depend on who
  // asks.
  auto again = Lines(otto, EChatChannel::World, 0, true);
  EXPECT_EQ(again.back().content, lines.back().content);
  Later(3600);
  auto newer = Lines(anna, EChatChannel::World, lines.back().chatIndex, true);
  // Five to seven lines in an hour, or about one in ten minutes.
  EXPECT_THAT(newer, SizeIs(testing::AllOf(testing::Ge(5u), testing::Le(7u))));
  EXPECT_EQ(Beat(otto).newChatEvent, 0);
  // Among players their lines keep their places.
  anna.Try(Line("hello"));
  // After these 20 minutes hers is still the last line of a player, but a resident has spoken
  // since.
  Later(1200);
  EXPECT_EQ(Texts(otto).back(), "hello");
  EXPECT_GT(Lines(otto, EChatChannel::World, 0, true).back().chatTime, kNow + 3600);
}

// Four who are in good spirits: ten lines in half a minute from each of them, for an hour.
TEST_F(TalkTest, LivelyPlayersSilenceNobody) {
  Guest ida{play, "a third phone"}, emil{play, "a fourth phone"};
  for (Guest* guest : {&ida, &emil}) {
    guest->LogIn();
    Change(*guest, [](server::Player& player) { player.data.level = 10; });
  }
  for (Guest* guest : {&anna, &otto, &ida, &emil}) Join(*guest, "1");
  for (int i = 0; i < 120; ++i) {
    // Ten lines each in 30 seconds is just what a union allows one writer, so none of the 4800 may
    // be refused.
    for (int line = 0; line < 10; ++line)
      for (Guest* guest : {&anna, &otto, &ida, &emil})
        ASSERT_EQ(guest->Try(Line(Concat("ha ", i, " ", line), EChatChannel::Union)), Guest::kGood);
    Later(30);
  }
  ASSERT_EQ(ida.Try(Line("what a day!")), Guest::kGood);
  Beat(otto);
  constexpr EChatChannel kRooms[] = {EChatChannel::World, EChatChannel::Union};
  std::map<EChatChannel, int> latest, residents;
  // The residents' lines are counted from here on, so the last number of each room is taken after
  // the players have ended.
  for (EChatChannel room : kRooms) latest[room] = Lines(otto, room, 0, true).back().chatIndex;
  for (int i = 0; i < 6; ++i) {
    Later(1200);
    for (EChatChannel room : kRooms)
      for (auto& line : Lines(otto, room, latest[room], true)) {
        EXPECT_TRUE(IsResident(line.userId)) << line.content;
        // Moves the mark on, so that the next round asks for later lines and counts none twice.
        latest[room] = line.chatIndex;
        ++residents[room];
      }
    // At least one resident speaks to the world in each 20 minutes, already in the first. A long
    // wait after so many player lines would show here.
    EXPECT_GT(residents[EChatChannel::World], i) << "also at once";
    EXPECT_EQ(Beat(otto).newChatEvent, 0);
  }
  for (EChatChannel room : kRooms) EXPECT_GE(residents[room], 9) << int(room);
  ASSERT_EQ(anna.Try(Line("still here?")), Guest::kGood);
  EXPECT_EQ(Beat(otto).newChatEvent, 1);
}

// On an older server all rooms had their numbers together; somebody took them days ahead of the clock.
TEST_F(TalkTest, OldTalkIsHeardAndSilencesNobody) {
  ASSERT_EQ(anna.Try(Line("long ago")), Guest::kGood);
  int number = Lines(otto, EChatChannel::World).back().chatIndex, ahead = number + 500'000;
  auto& storage = play.game->accounts.Storage();
  // Dropping the two columns gives the table its older shape, which the restart has to cope with.
  storage.Run("ALTER TABLE talk DROP COLUMN ahead");
  storage.Run("ALTER TABLE talk DROP COLUMN source");
  // Copies the one line under a number 500'000 higher, in the row and inside the JSON alike. The
  // cast keeps it a number there. That is why "long ago" is heard twice below.
  storage.Run(
      "INSERT INTO talk SELECT ?1, channel, room, json_set(line, '$.chatIndex', CAST(?1 AS INTEGER)) FROM "
      "talk",
      ahead);
  play.Restart();
  EXPECT_THAT(Texts(otto), ElementsAre("long ago", "long ago"));
  Later(3600);
  // New lines must be numbered beyond the one that is far ahead, or a client that has read up to
  // it would hear nothing more.
  EXPECT_THAT(Lines(otto, EChatChannel::World, ahead, true), SizeIs(testing::Ge(5u)));
  ASSERT_EQ(anna.Try(Line("now")), Guest::kGood);
  EXPECT_EQ(Texts(otto).back(), "now");
  int wins = 0;
  // Two days of beats once an hour; what was pushed is counted and not read.
  for (int hour = 0; hour < 48; ++hour) {
    Beat(otto);
    wins += int(otto.Pushed<Response_Chat_Data>().size());
    Later(3600);
  }
  EXPECT_GT(wins, 0) << "what others win is heard too";
}

TEST_F(TalkTest, ResidentsTalkInTheirUnion) {
  Join(anna, "1");
  for (auto channel : {EChatChannel::Union, EChatChannel::System}) {
    auto lines = Lines(anna, channel, 0, true);
    // Her own joining can be among the lines, so hers are taken out before the rest are checked
    // for residents of union 1.
    std::erase_if(lines, [&](auto& line) { return line.userId == anna.Record().userId; });
    EXPECT_FALSE(lines.empty());
    for (auto& line : lines) {
      const server::Resident* resident = server::FindResident(line.userId, play.game->rules);
      EXPECT_TRUE(resident && resident->union_id == 1) << line.content;
    }
  }
}

TEST_F(TalkTest, AUnionHearsWhatItsMembersDo) {
  auto invest = [&](Guest& guest) {
    Request_City_BuildCost request;
    request.buildId = 1200;
    request.buildCostCount = 1;
    return guest.Try(request);
  };
  Join(otto, Found());
  EXPECT_THAT(Texts(anna, EChatChannel::System), ElementsAre("1", "1")) << "both have come";
  Beat(anna);
  Beat(otto);
  // First what she has, then what she has spent: the union's line is to name the sum of the three
  // investments.
  int64_t gold = anna.Record().data.gold;
  for (int i = 0; i < 3; ++i) ASSERT_EQ(invest(anna), Guest::kGood);
  gold -= anna.Record().data.gold;
  // Investments are gathered for a minute, so for now there are still just the two lines of those
  // who came.
  EXPECT_THAT(Texts(otto, EChatChannel::System), SizeIs(2));
  EXPECT_EQ(Beat(otto).newSystemMsgEvent, 0);
  Later(60);
  EXPECT_EQ(Beat(otto).newSystemMsgEvent, 1);
  // What she did herself is no news for her, though it is for Otto.
  EXPECT_EQ(Beat(anna).newSystemMsgEvent, 0);
  EXPECT_THAT(Texts(otto, EChatChannel::System), ElementsAre("1", "1", Concat("4|1200|", gold)))
      << "a minute is one line";
  // What the server was about to tell when it ended.
  invest(otto);
  play.Restart();
  // The gathered investment is not lost when the game ends before its minute is over: it is the
  // fourth line.
  EXPECT_THAT(Texts(anna, EChatChannel::System), SizeIs(4));

  // A notice hangs there at once, and is told once a minute.
  Request_Union_SetNotice notice;
  // Each text can be read at once, but a minute later just the last one is told, as "7|be kind".
  for (const char* text : {"be kid", "be kin", "be kind"}) {
    notice.unionNotice = text;
    EXPECT_EQ(anna.Try(notice), Guest::kGood);
    EXPECT_EQ(otto.Ask<Response_Union_Notice>(Request_Union_Notice()).unionNotice, text);
  }
  EXPECT_THAT(Texts(otto, EChatChannel::System), SizeIs(4));
  Later(60);
  Beat(otto);
  EXPECT_THAT(Texts(otto, EChatChannel::System), SizeIs(5));
  EXPECT_EQ(Texts(otto, EChatChannel::System).back(), "7|be kind");
  otto.Try(Request_Union_Leave());
  // Leaving is told at once, as "2", without waiting for a minute to pass.
  EXPECT_EQ(Texts(anna, EChatChannel::System).back(), "2");
}

TEST_F(TalkTest, AUnionHearsWhoIsBackAndNotThatWhoIsThrownOutHasLeft) {
  std::string id = Found();
  Join(otto, id);
  // Anna leaves and returns three times, but "2" and "1" are added once. The two lines at the
  // start are from the founding and from Otto's joining.
  for (int i = 0; i < 3; ++i) {
    Later(60);
    EXPECT_EQ(anna.Try(Request_Union_Leave()), Guest::kGood);
    Later(60);
    Join(anna, id);
  }
  EXPECT_THAT(Texts(otto, EChatChannel::System), ElementsAre("1", "1", "2", "1"))
      << "the president, once a day";
  Request_Union_KickOut kick;
  kick.targetId = otto.Record().userId;
  EXPECT_EQ(anna.Try(kick), Guest::kGood);
  // Throwing Otto out adds no line, where leaving by himself would have added a "2".
  EXPECT_THAT(Texts(anna, EChatChannel::System), SizeIs(4));
}

// ---- Across the screen

TEST_F(TalkTest, TheHouseAnnouncesOnce) {
  auto shown = [&](Guest& guest) {
    // Announcements come with a heartbeat, so one is made before the pushed messages are read.
    // Other lines may come the same way, and those that do not begin with "2|" are left aside.
    Beat(guest);
    std::vector<std::string> texts;
    for (auto& news : guest.Pushed<Response_Chat_Data>())
      for (auto& line : news.chatList)
        if (line.content.starts_with("2|")) texts.push_back(line.content);
    return texts;
  };
  EXPECT_THAT(shown(anna), IsEmpty());
  // Written while the game runs and shown at the next beat. The '|' inside the text becomes '/',
  // since it separates the parts of a line.
  WriteFile(play.saved / "server.json", "{\"announcement\": \"The fair | begins\"}");
  EXPECT_THAT(shown(anna), ElementsAre("2|0|The fair / begins"));
  EXPECT_THAT(shown(anna), IsEmpty());
  Later(3600);
  // Whether it was shown is kept for each player: Otto sees it an hour later although Anna has had
  // it, and then not again.
  EXPECT_THAT(shown(otto), ElementsAre("2|0|The fair / begins")) << "who comes later reads it too";
  EXPECT_THAT(shown(otto), IsEmpty());
}

}  // namespace
