/*
 * Plays through what the server promises about accounts: logins and tokens, names, repeated
 * requests, platform bindings, server time and gifts between players. A test sets up a Play, which
 * holds the running game and its folder of saved files, and lets one or more Guests send it
 * requests. Try gives back the outcome as a code, Ask gives back the answer itself, and whatever
 * the server sends along is gathered in the guest's pushes. After Play::Restart only what was
 * saved is left, so an expectation behind a restart is one about storage. The clock, the log level
 * and log listeners outlive a test, so a test that changes them puts them back.
 */
#include "client/messages/BindingMessages.h"
#include "client/messages/ChangeKinds.h"
#include "client/messages/ChatMessages.h"
#include "client/messages/DeveloperMessages.h"
#include "client/messages/GateMessages.h"
#include "client/messages/GuideMessages.h"
#include "client/messages/HeartbeatMessages.h"
#include "client/messages/ReportMessages.h"
#include "client/messages/UnionMessages.h"
#include "client/messages/UserMessages.h"
#include "engine/base/Clock.h"
#include "server/Rescue.h"
#include "tests/server/Guest.h"

using namespace servertest;

namespace {

// Only builds the request. It is sent by Try or Ask, or turned by TextOf into a text that can be
// sent more than once.
Request_User_ChangeName Rename(const std::string& name) {
  Request_User_ChangeName request;
  request.nickName = name;
  return request;
}

TEST(Accounts, TheTokenLeadsBackToTheSamePlayer) {
  Play play;
  Guest guest(play);
  std::string userId = guest.LogIn().userId;
  ASSERT_EQ(guest.Try(Rename("Berta")), Guest::kGood);

  play.Restart();
  // No login comes between the restart and this request, so the session itself must have been
  // saved.
  EXPECT_EQ(guest.Ask<Response_User_Data>(Request_User_Data()).userData.nickName, "Berta")
      << "the login outlives the server";
  // The guest has kept the token from his first login and shows it here, which is why he is known
  // again.
  auto again = guest.LogIn();
  EXPECT_EQ(again.userId, userId);
  EXPECT_EQ(again.nickName, "Berta");

  Guest other(play);
  EXPECT_NE(other.LogIn().userId, userId) << "without a token somebody new comes";
  // The id is the guest's, but the fifth character after the dot is overwritten: ".abcdefg" would
  // become ".abcdxfg". A right id with a damaged proof must not let anybody in.
  other.token = userId + guest.token.substr(guest.token.find('.')).replace(5, 1, "x");
  EXPECT_EQ(other.LogIn().errorCode, int(Refused::kWrongProof));
  // A session that was never given out counts as no login at all, not as a wrong proof.
  other.session = "made up";
  EXPECT_EQ(other.Try(Request_User_Data()), Refused::kNotLoggedIn);
}

TEST(Accounts, ThoseWhoMayNotPlayAreTold) {
  Play play;
  Guest first(play, "phone"), second(play, "tablet");
  first.LogIn();
  // With the same token both devices are one player. The later login wins, and the earlier session
  // learns of it at its next request.
  second.token = first.token;
  second.LogIn();
  EXPECT_EQ(first.Try(Request_Heartbeat()), Refused::kElsewhere);
  EXPECT_EQ(second.Try(Request_Heartbeat()), Guest::kGood);
  // As after the making of a character: no device is named.
  second.device = "";
  second.LogIn();
  EXPECT_EQ(second.Try(Request_Heartbeat()), Guest::kGood);

  // The file is written while the game runs and nothing is restarted, so the rules must be looked
  // at again between requests. The ban hits the open session as well as a new login.
  WriteFile(play.saved / "server.json", Concat("{\"banned\": [\"", second.Record().userId, "\"]}"));
  EXPECT_EQ(second.Try(Request_Heartbeat()), Refused::kBanned);
  EXPECT_EQ(second.LogIn().errorCode, int(Refused::kBanned));
  // Both guests are the same banned player, and the first one's session has been displaced
  // besides. The gate answers him all the same.
  EXPECT_EQ(first.Try(Request_Gate()), Guest::kGood);
  std::filesystem::remove(play.saved / "server.json");
  EXPECT_EQ(second.Try(Request_Heartbeat()), Guest::kGood);
  // Version 1.2.0 is the lowest that is let in: 1.1.9 is refused, and the very same version
  // passes.
  WriteFile(play.saved / "server.json", R"({"appVer": "1.2.0"})");
  Request_Heartbeat beat;
  beat.appVer = "1.1.9";
  EXPECT_EQ(second.Try(beat), Refused::kOldClient);
  beat.appVer = "1.2.0";
  EXPECT_EQ(second.Try(beat), Guest::kGood);
  WriteFile(play.saved / "server.json", "{\"isInMaintenance\": true}");
  EXPECT_EQ(second.LogIn().errorCode, int(Refused::kMaintenance));
}

TEST(Accounts, HouseRulesAreReadOnceTheyAreWhole) {
  Play play;
  Guest guest(play);
  guest.LogIn();
  Path file = play.saved / "server.json";
  int complaints = 0;
  // The comparison gives 0 or 1, so this counts entries from kError upwards. The listener refers
  // to a local variable and has to be removed before the test ends.
  int listener = AddLogListener([&](const LogEntry& entry) { complaints += entry.kind >= LogKind::kError; });
  WriteFile(file, "{\"isInMaintenance\": true}");
  EXPECT_EQ(guest.Try(Request_Heartbeat()), Refused::kMaintenance);
  // Remembered so that the broken file further down can be made to look older than this moment.
  auto written = std::filesystem::last_write_time(file);
  // Half a file cannot be read, so the rules read last stay in force, which here means
  // maintenance.
  WriteFile(file, "{\"isInMainten");
  EXPECT_EQ(guest.Try(Request_Heartbeat()), Refused::kMaintenance) << "a part changes nothing";
  EXPECT_EQ(complaints, 0) << "somebody is writing it";
  WriteFile(file, "{\"isInMaintenance\": false}");
  EXPECT_EQ(guest.Try(Request_Heartbeat()), Guest::kGood);
  WriteFile(file, "{\"isInMainten");
  // The same broken text, but its time now lies at least a minute back, so it no longer passes for
  // a file that is just being written.
  std::filesystem::last_write_time(file, written - std::chrono::minutes(1));
  // Three requests meet the broken file and one complaint comes of it. The last whole rules stay
  // in force, so he plays on.
  for (int i = 0; i < 3; ++i) EXPECT_EQ(guest.Try(Request_Heartbeat()), Guest::kGood);
  EXPECT_EQ(complaints, 1) << "nobody writes for a minute";
  RemoveLogListener(listener);
}

// The first change of name is free and pushes nothing. The second costs 100 gems and is pushed
// with the new sum and the difference. For a third there is not enough left, and the name stays as
// it was.
TEST(Accounts, RenamingCostsGemsOnceTheFreeOneIsUsed) {
  Play play;
  Guest guest(play);
  guest.LogIn();
  int64_t gems = guest.Record().data.gem;
  EXPECT_EQ(guest.Ask<Response_User_ChangeName>(Rename("Berta")).nickName, "Berta");
  EXPECT_TRUE(guest.pushes.empty());
  // The first is the name he already bears, to the letter. The others are empty or blank, too
  // short or too long, rude, or hold signs that don't belong in a name: a slash, a tab, an emoji,
  // piled-up accents, blanks in front or doubled, and invisible characters such as U+200B or the
  // soft hyphen U+00AD, which must not hide a rude word either.
  for (const char* name :
       {"Berta", "", "  ", "a/b", "傻逼", "tab\there", "a name that is much too long", " Ida", "I  da", "x",
        "I\u200Bda", "Shit", "sh\u00ADit", "傻x逼", "\u3164\u3164", "Ida😀", "A\u0301\u0301\u0301b"})
    EXPECT_EQ(guest.Try(Rename(name)), Refused::kWrongName) << name;
  guest.Ask<Response_User_ChangeName>(Rename("Anna"));
  auto changes = guest.Pushed<Response_User_DataChange>();
  ASSERT_EQ(changes.size(), 1u);
  EXPECT_EQ(changes[0].dataType, int(EUserDataChangeType::Gem));
  // Counted from the sum at the beginning, so this also shows that neither the free change nor the
  // refused names have cost anything.
  EXPECT_EQ(changes[0].newValue, gems - 100);
  EXPECT_EQ(changes[0].changeValue, -100);
  EXPECT_EQ(guest.Try(Rename("Carla")), Refused::kNoMoney);
  EXPECT_EQ(guest.Record().data.nickName, "Anna");
}

TEST(Accounts, ARequestThatComesAgainIsCarriedOutOnce) {
  Play play;
  Guest guest(play);
  guest.LogIn();
  // Uses up the free change, so that the next one costs gems and a second charge would show.
  guest.Ask<Response_User_ChangeName>(Rename("Berta"));
  // The text is made once and sent three times. To the server these are copies of one request, not
  // three wishes.
  std::string paid = guest.TextOf(Rename("Anna"));
  play.game->Take(guest.session, paid);
  int gems = guest.Record().data.gem;
  EXPECT_EQ(guest.Read<Response_User_ChangeName>(play.game->Take(guest.session, paid)).nickName, "Anna");
  // The answer to the first sending was thrown away unread, so the one push counted here came with
  // the repeated answer.
  EXPECT_EQ(guest.pushes.size(), 1u) << "the same answer, with what came with it";
  EXPECT_EQ(guest.Record().data.gem, gems);
  // The kept answers have to survive the restart, or the third copy would be taken for a new
  // request.
  play.Restart();
  EXPECT_EQ(guest.Read<Response_User_ChangeName>(play.game->Take(guest.session, paid)).nickName, "Anna");
  EXPECT_EQ(guest.Record().data.gem, gems) << "nor does a restart charge him again";
}

// However many answers are kept, and however large they are: what has gone from there is never carried out again.
TEST(Accounts, ACopyThatComesVeryLateDoesNothing) {
  Play play;
  Guest guest(play);
  guest.LogIn();
  std::string first = guest.TextOf(Rename("Berta"));
  play.game->Take(guest.session, first);
  // Gives the number of kept answers and the length of their messages together, straight from the
  // database.
  auto kept = [&] {
    auto rows = play.game->accounts.Storage().Run("SELECT COUNT(*), SUM(LENGTH(messages)) FROM answer");
    return std::pair(ToNumber<int>(rows[0][0]).value(), ToNumber<int>(rows[0][1]).value());
  };
  auto session = play.game->accounts.FindSession(guest.session);
  std::string large(100'000, 'x');
  // Sixty answers of 100,000 characters make 6,000,000, twice what may be kept, so the older ones
  // must go. Raising guest.number along with them keeps the guest's own count in step for the
  // request at the end.
  for (int i = 0; i < 60; ++i)
    play.game->accounts.KeepAnswer(*session, uint32_t(++guest.number), "", {{large}, ""});
  EXPECT_LT(kept().second, 3'000'000);
  // Now the answers are tiny, and it is their number that must be limited: of 600 at most 450 may
  // stay.
  for (int i = 0; i < 600; ++i)
    play.game->accounts.KeepAnswer(*session, uint32_t(++guest.number), "", {{"10108|{}"}, ""});
  EXPECT_LE(kept().first, 450);
  // Once with the running game and once after a restart, since the knowledge of what has already
  // been dealt with must not be lost either.
  for (bool isAnew : {false, true}) {
    if (isAnew) play.Restart();
    int gems = guest.Record().data.gem;
    guest.Read<Response_User_ChangeName>(play.game->Take(guest.session, first));
    EXPECT_EQ(guest.Record().data.gem, gems);
    // The answer to the request is the last message. It is a refusal now, because the true answer
    // is no longer kept.
    auto late = ReadResponse(play.game->Take(guest.session, first).messages.back());
    EXPECT_EQ(late->errorCode, int(Refused::kOutOfStep)) << isAnew;
  }
  EXPECT_EQ(guest.Try(Rename("Carla")), Guest::kGood) << "he plays on";
}

TEST(Accounts, NoTwoPlayersHaveOneName) {
  Play play;
  Guest guest(play), other(play, "another phone");
  guest.LogIn();
  other.LogIn();
  EXPECT_EQ(guest.Try(Rename("Berta")), Guest::kGood);
  // Case makes no difference between two players' names.
  for (const char* name : {"Berta", "bertA"}) EXPECT_EQ(other.Try(Rename(name)), Refused::kWrongName) << name;
  EXPECT_EQ(guest.Try(Rename("BERTA")), Guest::kGood) << "his own he may write as he likes";
  EXPECT_EQ(other.Try(Rename("Anna")), Guest::kGood);
}

// He may be called something else as often as he likes.
void LogInWithFreeNames(Guest& guest) {
  guest.LogIn();
  server::Player player = guest.Record();
  player.freeNames = 100'000;
  // Record was copied, so the change has to be handed back twice: Save for what a restart will
  // read, Replace for what the running game goes by.
  guest.play.game->accounts.Save(player);
  guest.play.game->accounts.Replace(player);
}

TEST(Accounts, NobodyIsTakenForSomebodyElse) {
  Play play;
  Guest guest(play), other(play, "another phone");
  LogInWithFreeNames(guest);
  LogInWithFreeNames(other);
  // A name that the guest bears, and spellings that a reader could take for it.
  struct Case {
    const char* taken;
    std::vector<const char*> alike;
  };
  // The spellings borrow letters from other alphabets, digits such as 0 for O and 1 for l,
  // full-width forms, small capitals, other case or added blanks. Straße and STRASSE count as one
  // name as well. A name is refused even if each of its letters comes from somewhere else.
  for (auto& [taken, alike] : std::vector<Case>{
           {"Alicent",
            {"Аlicent", "Αlicent", "Ａlicent", "Аliсеnt", "alicеnt", "Alic ent", "ᴀʟɪᴄᴇɴᴛ", "A1icent"}},
           {"Copper", {"ᑕopper", "C໐pper", "Coᑭᑭer", "ᑕ໐ᴘᴘᴇʀ"}},
           {"Olivia", {"0livia", "ⵔlivia", "߀𐌉iѵia"}},
           {"Oliver", {"Οliνer", "ＯＬＩＶＥＲ", "Οlіvеr"}},
           {"äö", {"ÄÖ", "äö", "ӓӧ"}},
           {"Петр", {"ПЕТР", "Пeтр"}},
           {"Straße", {"STRASSE"}},
           {"铁匠1", {"铁匠１"}},
           {"Ilse", {"llse", "ꓲlse"}},
           {"Bela Ill", {"Bela lII", "ВеӀа Ιll"}},
           {"Cosima", {"Ϲosima", "ᴄosıma", "COSIMA", "Соѕіmа", "Ϲօꜱimɑ"}},
       }) {
    // The guest takes one name after the other, which would soon cost more gems than he has
    // without the free changes.
    ASSERT_EQ(guest.Try(Rename(taken)), Guest::kGood) << taken;
    for (const char* name : alike) EXPECT_EQ(other.Try(Rename(name)), Refused::kWrongName) << name;
  }
  // The town's own people, in any language.
  for (const char* name : {"Adele", "Аdele", "阿黛尔", "아델"})
    EXPECT_EQ(other.Try(Rename(name)), Refused::kWrongName) << name;
  // Names wholly in Greek or Cyrillic letters are welcome, and it is the whole name that counts:
  // Adelina is free although Adele is not.
  for (const char* name : {"Alina", "Ольга", "Νίκη", "Отто", "Adelina", "Ella", "Elia"})
    EXPECT_EQ(other.Try(Rename(name)), Guest::kGood) << name;
  // Who had such a name before keeps it, also with a server that compared otherwise.
  server::Player player = other.Record();
  // Written past the rename request, which would refuse it if the guest still bore a name like it.
  // Only Save is needed, since a restart follows.
  player.data.nickName = "strasse";
  play.game->accounts.Save(player);
  // First the table of compared names is gone, then it holds values that another way of comparing
  // has left there. The start has to put both right: ST RASSE must meet strasse again without its
  // bearer losing his name.
  for (const char* older : {"DROP TABLE ranking", "UPDATE ranking SET folded = 'strasse1', drawn = name"}) {
    play.game->accounts.Storage().Run(older);
    play.Restart();
    EXPECT_EQ(other.Record().data.nickName, "strasse");
    EXPECT_EQ(guest.Try(Rename("ST RASSE")), Refused::kWrongName) << older;
  }
  EXPECT_EQ(guest.Try(Rename("Ida")), Guest::kGood);
}

// The client proposes names of the same table.
TEST(Accounts, EveryNameThatIsProposedIsFree) {
  Play play;
  Guest guest(play);
  LogInWithFreeNames(guest);
  // Goes through both columns of the name table in each language before NONE. The guest is alone
  // in this game, so a refusal can only come from the rules for names themselves.
  for (const NameConfig* row : play.game->rules.names.All())
    for (const std::string& name : {row->male_name, row->female_name})
      for (int language = 0; language < int(LanguageType::NONE); ++language) {
        std::string shown = play.game->translations.Say(name, LanguageType(language));
        // Two languages may write a name alike, and a player's own present name is refused, so
        // that case is left out.
        if (shown != guest.Record().data.nickName) EXPECT_EQ(guest.Try(Rename(shown)), Guest::kGood) << shown;
      }
}

TEST(Accounts, ANewDeviceThatAsksTwiceIsOnePlayer) {
  Play play;
  Guest guest(play);
  Request_User_Login request;
  request.deviceId = guest.device;
  // One text sent twice, as when the first answer got lost on the way. There is no session yet,
  // hence the empty one.
  std::string text = guest.TextOf(request);
  std::string first = guest.Read<Response_User_Login>(play.game->Take("", text)).userId;
  EXPECT_EQ(guest.Read<Response_User_Login>(play.game->Take("", text)).userId, first);
  // A newly made request from the same device brings a new player. It is the repeated request that
  // is recognised, not the device.
  EXPECT_NE(guest.LogIn().userId, first);
}

TEST(Accounts, WhoWasTurnedAwayIsNobodyElseLater) {
  Play play;
  Guest early(play), next(play, "another phone");
  Request_User_Login request;
  request.deviceId = early.device;
  std::string text = early.TextOf(request);
  WriteFile(play.saved / "server.json", "{\"isInMaintenance\": true}");
  EXPECT_EQ(early.Read<Response_User_Login>(play.game->Take("", text)).errorCode, int(Refused::kMaintenance));
  std::filesystem::remove(play.saved / "server.json");
  std::string userId = next.LogIn().userId;
  // The refused login has made no player. Its copy comes after somebody else has got an id, and
  // must not be answered with that one.
  EXPECT_NE(early.Read<Response_User_Login>(play.game->Take("", text)).userId, userId);
}

// Server time never runs backwards here. While the clock lags behind, the time goes on from the
// highest value reached, by as much as the clock advances. Once the clock has caught up, it is
// followed again.
TEST(Accounts, TimeGoesOnWhenTheClockIsSetBack) {
  constexpr int64_t kStart = 1'800'000'000, kWeek = 7 * 24 * 3600;
  // Takes seconds counted from kStart, while the clock wants milliseconds. set(-kWeek) means
  // second 1,799,395,200.
  auto set = [](int64_t seconds) { Clock::SetWall((kStart + seconds) * 1000); };
  set(0);
  Play play;
  Guest guest(play);
  guest.LogIn();
  auto time = [&] { return guest.Ask<Response_Heartbeat>(Request_Heartbeat()).serverTime - kStart; };
  set(-kWeek);
  EXPECT_EQ(time(), 0);
  set(-kWeek + 90);
  EXPECT_EQ(time(), 90);
  play.Restart();
  set(-kWeek + 100);
  // The clock has moved on by 10 seconds since 90 was seen, so 100 is due. That works only if the
  // distance to the clock was saved.
  EXPECT_EQ(time(), 100);
  set(-kWeek + 1000);
  play.Restart();
  // From -kWeek + 100 to -kWeek + 1000 are 900 seconds, spent with no request in between: 100 +
  // 900 = 1000.
  EXPECT_EQ(time(), 1000) << "also while no server runs";
  set(2000);
  EXPECT_EQ(time(), 2000) << "the clock is right again";
  set(-kWeek);
  play.Restart();
  EXPECT_EQ(time(), 2000);
  set(2100);
  play.Restart();
  // Counting on from the clock that was a week behind would give 2000 + 604,800 + 2100 = 608,900.
  // A clock that is back beyond the time reached is simply believed.
  EXPECT_EQ(time(), 2100) << "and has not been behind for a week";
  set(2100 + 3600);
  EXPECT_EQ(time(), 5700) << "an hour too far";
  // Both values lie before 5700, so the time stands still. The leap of 500 weeks from the first to
  // the second must not be counted as time that has passed.
  for (int64_t seconds : {-500 * kWeek, int64_t(2200)}) {
    set(seconds);
    play.Restart();
    EXPECT_EQ(time(), 5700) << "a battery was empty; nobody has been away for years";
  }
  Clock::Reset();
}

TEST(Accounts, OthersDealOnlyWithThoseWhomTheyCanKnow) {
  // Under these plain house rules a new player begins without a character, and awaitsCharacter
  // tells so.
  Play play(server::HouseRules{});
  Guest guest(play);
  guest.LogIn();
  // Replace without Save: the change is only for the running game, and nothing is restarted here.
  auto change = [&](auto change) {
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Replace(player);
  };
  Request_Chat_Send line;
  line.chatChannel = int(EChatChannel::World);
  line.content = "Good morning";
  Request_Union_Enter entering;
  entering.unionId = "1";
  // The three are tried in this order, since a braced list is evaluated from left to right.
  auto tries = [&] { return std::vector{guest.Try(Rename("Berta")), guest.Try(line), guest.Try(entering)}; };
  // Level 20 rules out that he is merely a beginner. Chat still answers kLowLevel, for want of a
  // character.
  change([](server::Player& player) { player.data.level = 20; });
  EXPECT_EQ(tries(), (std::vector{Refused::kNotNow, Refused::kLowLevel, Refused::kUnionNotEntered}));
  change([](server::Player& player) { player.awaitsCharacter = false; });
  // Only awaitsCharacter has changed in between, so that alone stood in his way.
  EXPECT_EQ(tries(), (std::vector{Guest::kGood, Guest::kGood, Guest::kGood}));
}

TEST(Accounts, CharactersWearWhatIsTheirs) {
  Play play(server::HouseRules{});
  Guest guest(play);
  EXPECT_EQ(guest.LogIn().isNewUser, 1);
  Request_User_Create create;
  create.nickName = "Berta";
  create.gender = 2;
  create.userDress = guest.Record().data.userDress;
  EXPECT_EQ(guest.Try(create), Refused::kNotYours) << "a man's body";
  create.userDress = play.game->rules.models.Find(20001)->ToRoleDress();
  EXPECT_EQ(guest.Try(create), Guest::kGood);
  create.nickName = "Anna";
  // A second request to create is answered as if it had worked but changes nothing: he remains
  // Berta, not Anna.
  EXPECT_EQ(guest.Try(create), Guest::kGood) << "he may have missed the answer";
  EXPECT_EQ(guest.Record().data.nickName, "Berta");
  EXPECT_EQ(guest.LogIn().isNewUser, 0);

  Request_User_Custom look;
  look.gender = 2;
  look.userDress = create.userDress;
  // He does not own this hat, so he may not put it on. Below it proves to be for sale, only too
  // dear for him.
  look.userDress.headHat = 3203;
  EXPECT_EQ(guest.Try(look), Refused::kNotYours);
  Request_User_BuyDress buy;
  buy.dressIdList = {3203};
  EXPECT_EQ(guest.Try(buy), Refused::kNoMoney);
  buy.dressIdList = {209020};
  EXPECT_EQ(guest.Try(buy), Refused::kNotYours) << "equipment is not for sale here";
}

TEST(Accounts, OthersSeeNoMoney) {
  Play play;
  Guest guest(play), other(play);
  guest.LogIn();
  other.LogIn();
  guest.Try(Rename("Berta"));
  Request_Union_SearchUserData request;
  request.userId = guest.Record().userId;
  auto profile = other.Ask<Response_Union_SearchUserData>(request);
  EXPECT_EQ(profile.userData.nickName, "Berta");
  // Zero stands for "not told": the guest has gems, and his first change of name was free.
  EXPECT_EQ(profile.userData.gem, 0);
  request.userId = "77777";
  EXPECT_EQ(other.Try(request), Refused::kNotYours);
}

// His game may have ended without a word.
TEST(Accounts, OthersSeeForTwoMinutesAtMostThatHeIsHere) {
  Clock::SetWall(1'800'000'000'000);
  Play play;
  Guest guest(play, "phone"), other(play, "tablet");
  guest.LogIn();
  other.LogIn();
  Request_Union_SearchUserData request;
  request.userId = guest.Record().userId;
  // 0 means that he is here now. Any other value is the time when he was last seen.
  auto last = [&] { return other.Ask<Response_Union_SearchUserData>(request).lastActiveTime; };
  for (int minute = 0; minute < 30; ++minute) {
    guest.Ask<Response_Heartbeat>(Request_Heartbeat());
    EXPECT_EQ(last(), 0) << "he only stands there, minute " << minute;
    Clock::Step(60);
  }
  Clock::Step(60);  // nobody has asked for anything meanwhile
  // The last heartbeat was sent before the final step of the loop, so 60 + 60 = 120 seconds have
  // gone by since.
  EXPECT_GT(last(), 0);
  Clock::Reset();
}

TEST(Accounts, WhoGetsAGiftHearsOfItOnce) {
  Play play;
  Guest giver(play, "phone"), friendOfHis(play, "tablet");
  giver.LogIn();
  friendOfHis.LogIn();
  int64_t gold = friendOfHis.Record().data.gold;
  // Carries out a gift as a command would, in a turn of the giver's. The result is true if it was
  // refused.
  auto give = [&](int64_t amount, int64_t price) {
    server::Turn turn(*play.game, play.game->accounts.FindSession(giver.session));
    return server::Commands::Try(turn, [&] {
      // The gift is booked before the payment, so a payment that fails has to undo a change
      // already made to somebody else.
      turn.ChangeOther(friendOfHis.Record().userId).data.gold += amount;
      turn.Pay(price, 0);
    });
  };
  EXPECT_TRUE(give(50, 1'000'000)) << "who cannot pay gives nothing";
  EXPECT_EQ(friendOfHis.Record().data.gold, gold);
  // The second gift is only tried if the first gave false, which means success. So both have been
  // made when the whole is false.
  EXPECT_FALSE(give(50, 10) || give(20, 10));
  friendOfHis.Ask<Response_Heartbeat>(Request_Heartbeat());
  auto changes = friendOfHis.Pushed<Response_User_DataChange>();
  ASSERT_EQ(changes.size(), 1u);
  // Two gifts, 50 + 20, reach him as one message with the final sum.
  EXPECT_EQ(changes[0].newValue, gold + 70);
  friendOfHis.Ask<Response_Heartbeat>(Request_Heartbeat());
  EXPECT_TRUE(friendOfHis.pushes.empty());
}

TEST(Accounts, APlatformsAccountIsBoundOnceAndRewardedOnce) {
  Play play;
  Guest guest(play), other(play);
  guest.LogIn();
  other.LogIn();
  Request_User_Binding bind;
  // The account's id is worked out from the secret, so whoever sends the id must also show the
  // secret that leads to it.
  bind.platformUid = Protocol::PlatformAccount("secret");
  bind.platformToken = "guessed";
  EXPECT_EQ(guest.Try(Request_User_BindingClaim()), Refused::kNotNow);
  EXPECT_EQ(other.Try(bind), Refused::kWrongProof) << "somebody else's";
  bind.platformToken = "secret";
  EXPECT_EQ(guest.Ask<Response_User_Binding>(bind).bindingType, 1);
  // The proof is right this time, but the account already belongs to the guest.
  EXPECT_EQ(other.Try(bind), Refused::kNotNow);
  EXPECT_EQ(guest.Ask<Response_User_BindingClaim>(Request_User_BindingClaim()).bindingClaimState, 1);
  EXPECT_EQ(guest.Pushed<Response_User_DataChange>().size(), 1u);
  EXPECT_EQ(guest.Try(Request_User_BindingClaim()), Refused::kNotNow);
}

TEST(Accounts, ThePlatformsAccountLeadsOtherDevicesIn) {
  Play play;
  Guest guest(play, "phone"), other(play, "tablet");
  std::string userId = guest.LogIn().userId;
  other.LogIn();
  Request_User_Binding bind;
  bind.platformUid = Protocol::PlatformAccount("secret");
  bind.platformToken = "secret";
  guest.Try(bind);

  Request_User_BindingQuery query;
  query.platformUid = bind.platformUid;
  query.platformToken = "guessed";
  EXPECT_EQ(other.Try(query), Refused::kWrongProof);
  query.platformToken = "secret";
  // The ticket serves as a token for one login. It is not the phone's own token, which is never
  // handed to another device.
  std::string ticket = other.Ask<Response_User_BindingQuery>(query).alreadyBindingAccountToken;
  EXPECT_NE(ticket, guest.token);
  other.token = ticket;
  EXPECT_EQ(other.LogIn().userId, userId);
  // The login has exchanged the ticket for a token of the tablet's own, and with that one the next
  // login works.
  EXPECT_NE(other.token, ticket);
  EXPECT_EQ(other.LogIn().userId, userId);

  EXPECT_EQ(guest.LogIn().errorCode, int(Refused::kWrongProof))
      << "the new token has made the old one worthless";
  guest.platformToken = "secret";
  // The platform's secret lets him in although his token is worth nothing any more.
  EXPECT_EQ(guest.LogIn().userId, userId) << "but nobody is locked out";
  other.token = ticket;
  EXPECT_EQ(other.LogIn().errorCode, int(Refused::kWrongProof)) << "a ticket leads in once";
}

TEST(Accounts, WhatATokenHasLostItDoesNotGetBackByARescue) {
  SetLogLevel(LogKind::kException);
  Play play;
  Guest owner(play), thief(play, "another phone");
  owner.platformToken = "secret";
  owner.LogIn();
  Request_User_Binding bind;
  bind.platformUid = Protocol::PlatformAccount("secret");
  bind.platformToken = "secret";
  owner.Try(bind);
  Path file = play.saved / "accounts.db";
  // The game lets go of the database before it is copied. With the earlier copy removed, CopyIfOld
  // makes one in which the owner's present token is still good.
  play.game.reset();
  std::filesystem::remove(file.string() + ".lastday");
  server::CopyIfOld(file);
  play.Restart();
  // The thief gets the real token and the owner is left with a useless one. The owner comes in by
  // the platform's secret, and that login makes the stolen token worthless.
  thief.token = std::exchange(owner.token, "lost");
  std::string userId = owner.LogIn().userId;
  EXPECT_EQ(thief.LogIn().errorCode, int(Refused::kWrongProof));
  play.game.reset();
  // SQLite keeps recent changes in the -wal file beside the database, so the companions go as
  // well. What comes back can then only be from the copy, which was made before the token was
  // replaced.
  for (const char* part : {"", "-wal", "-shm"}) std::filesystem::remove(file.string() + part);
  play.Restart();
  EXPECT_EQ(thief.LogIn().errorCode, int(Refused::kWrongProof));
  // The same id shows that the account did come back from the copy and was not made anew.
  EXPECT_EQ(owner.LogIn().userId, userId);
  SetLogLevel(LogKind::kInfo);
}

TEST(Accounts, NonsenseIsRefused) {
  Play play;
  Guest guest(play);
  guest.LogIn();
  // A message is a number, a bar and a JSON object. Wherever a part is missing or wrong, one
  // single message with code 1001 comes back, and the session goes on.
  for (const char* text :
       {"", "|", "10107", "10107|", "10107|[]", "10107|{\"c\":{}}", "99999|{}", "10108|{}", "x|{}"}) {
    auto answer = play.game->Take(guest.session, text);
    ASSERT_EQ(answer.messages.size(), 1u) << text;
    EXPECT_THAT(answer.messages[0], testing::HasSubstr("\"c\":1001")) << text;
  }
  Request_User_SetGuide guide;
  guide.guideId = 123456;
  EXPECT_EQ(guest.Try(guide), Refused::kNotYours);
}

TEST(Accounts, DevelopersGiveThemselvesWhatTheyNeed) {
  Play play;
  Guest guest(play);
  guest.LogIn();
  auto say = [&](const std::string& command) {
    Request_Gm_Command request;
    request.command = command;
    return guest.Try(request);
  };
  EXPECT_EQ(say("gold 500"), Refused::kNotYours) << "not on every server";
  WriteFile(play.saved / "server.json", "{\"takesCommands\": true}");
  int64_t gold = guest.Record().data.gold;
  EXPECT_EQ(say("gold 500"), Guest::kGood);
  EXPECT_EQ(guest.Record().data.gold, gold + 500);
  auto& levels = play.game->rules.levels;
  // From level 1 he needs the experience of rows 2 and 3 to reach level 3. The 4 points beyond
  // that must remain as his progress there.
  EXPECT_EQ(say(Concat("exp ", levels.Find(2)->experience + levels.Find(3)->experience + 4)), Guest::kGood);
  EXPECT_EQ(guest.Record().data.level, 3);
  EXPECT_EQ(guest.Record().data.exp, 4);
  EXPECT_EQ(say("exp 2000000000"), Guest::kGood);
  EXPECT_EQ(say("equip 201022 3"), Guest::kGood);
  // Empty, without an amount, negative, not a number, an item without its count, and a command
  // that does not exist.
  for (const char* command : {"", "gold", "gold -5", "gold x", "item 30001", "fly 3"})
    EXPECT_EQ(say(command), Refused::kNotUnderstood) << command;
  // The form is right this time, so the command is understood and fails only when it is carried
  // out.
  EXPECT_EQ(say("item 7 7"), Refused::kServerFault);
}

}  // namespace
