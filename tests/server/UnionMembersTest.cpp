/*
 * Plays out the life of a union by sending the requests of the guests Ann, Ben and Eve to a
 * running game: founding, entering, ranks, leaving, being thrown out, news and searches. Ask hands
 * back the typed answer, while Try gives only the outcome, a Refused code or Guest::kGood. Most
 * tests start with Gather, after which Ann leads "Night Shift" and the guests passed to it are
 * members. Within a test the steps build on each other, because members, gold, ranks and waiting
 * times carry over. Clock::Step makes time pass, play.Restart shows what outlives a restart, and
 * UnionDrafts sets up states that would take many requests.
 */
#include "client/messages/UnionAidMessages.h"
#include "client/messages/UnionTaskMessages.h"
#include "tests/server/UnionGuests.h"

using namespace servertest;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Adds to the shared guests a short way to change who may enter a union.
class UnionMembers : public UnionGuests {
 protected:
  // Level 1 keeps a guest's level from deciding, so a test that uses this depends on the setting
  // alone. Investment and name keep the defaults of the request.
  static Request_Union_SetInfo Door(EUnionEnter setting) {
    Request_Union_SetInfo door;
    door.enterSetting = int(setting);
    door.enterLevel = 1;
    return door;
  }
};

// Two unions of residents play a part here: the one Ann may enter, which the plain list shows, and
// a higher one that only a search brings up. The search ignores case and takes part of a name, and
// a Chinese and an English text lead to the same id.
TEST_F(UnionMembers, ResidentsHaveUnionsOfTheirOwn) {
  auto shown = ann.Ask<Response_Union_List>(Request_Union_List()).unionList;
  ASSERT_THAT(shown, SizeIs(1)) << "who has invested nothing can enter only one";
  EXPECT_EQ(shown[0].memberNum, 8);
  EXPECT_EQ(shown[0].memberNumLimit, 20);
  auto found = ann.Ask<Response_Union_List>(With(&Request_Union_List::searchName, "联盟")).unionList;
  ASSERT_THAT(found, SizeIs(1)) << "by its name, whoever can enter";
  auto english = ann.Ask<Response_Union_List>(With(&Request_Union_List::searchName, "goldeN sc")).unionList;
  ASSERT_THAT(english, SizeIs(1));
  EXPECT_EQ(english[0].unionId, found[0].unionId);

  UnionDetailData detail = Detail(ann, found[0].unionId);
  EXPECT_THAT(detail.memberList, SizeIs(8));
  EXPECT_FALSE(detail.presidentNickName.empty());
  EXPECT_GT(detail.unionLevel, 1);
  // A union that can be found and read may still be closed. Being refused here leaves Ann free to
  // enter the other one next, where she becomes the ninth beside the eight residents.
  EXPECT_EQ(ann.Try(Entering(found[0].unionId)), Refused::kUnionLevel);
  EXPECT_EQ(ann.Ask<Response_Union_Enter>(Entering(shown[0].unionId)).unionData.unionName,
            shown[0].unionName);
  EXPECT_THAT(Detail(ann).memberList, SizeIs(9));
  // The player's own data must name the same union as the answer to entering did, or the client
  // would hold two different views.
  EXPECT_EQ(ann.Ask<Response_User_Data>(Request_User_Data()).unionData.unionId, shown[0].unionId);
}

TEST_F(UnionMembers, WhoIsTooYoungForAllOfThemIsOfferedNone) {
  // Ben first sees two unions, the residents' and Ann's new one. At level 7 both are gone from his
  // list, and asking for Ann's by its id is refused as well, so the level is checked on entering
  // and not only when listing.
  std::string open = Gather({});
  EXPECT_THAT(ben.Ask<Response_Union_List>(Request_Union_List()).unionList, SizeIs(2));
  Change(ben, [](server::Player& player) { player.data.level = 7; });
  EXPECT_THAT(ben.Ask<Response_Union_List>(Request_Union_List()).unionList, SizeIs(0));
  EXPECT_EQ(ben.Try(Entering(open)), Refused::kUnionLevel);
}

TEST_F(UnionMembers, WhoIsRefusedFoundsAndPaysNothing) {
  Gather({});
  // Each row breaks one rule and satisfies the others, so the expected code can come from nothing
  // else: the young founder has 100'000 gold, and the poor one is level 20. U+200B has no width
  // and U+3000 is a wide blank, so neither makes a visible name. "The Late Night Shift" has 20
  // characters. The name that looks the same has Cyrillic letters in place of "i" and "S", and
  // "night shift" differs in case only.
  struct {
    const char* what;
    std::string name;
    int level, gold;
    Refused why;
  } const cases[] = {{"no name", "", 20, 100'000, Refused::kUnionNameless},
                     {"a name that nobody sees", "\u200B\u200B", 20, 100'000, Refused::kWrongName},
                     {"only blanks", "\u3000\u3000", 20, 100'000, Refused::kWrongName},
                     {"too long", "The Late Night Shift", 20, 100'000, Refused::kWrongName},
                     {"the same name", "night shift", 20, 100'000, Refused::kUnionNameTaken},
                     {"one that looks the same", "Nіght Ѕhift", 20, 100'000, Refused::kUnionNameTaken},
                     {"that of residents", "星盏公会", 20, 100'000, Refused::kUnionNameTaken},
                     {"as others read it", "Early Birds", 20, 100'000, Refused::kUnionNameTaken},
                     {"too young", "Day Shift", 7, 100'000, Refused::kLowLevel},
                     {"poor", "Day Shift", 20, 19'999, Refused::kNoMoney}};
  for (auto& one : cases) {
    // Both values are set anew for each row, so no row depends on the one before.
    Change(ben, [&](server::Player& player) {
      player.data.level = one.level;
      player.data.gold = one.gold;
    });
    // The count is taken before the attempt and compared after it, along with gold and membership,
    // because a refusal must leave no half-founded union behind.
    size_t unions = play.game->unions.All().size();
    EXPECT_EQ(ben.Try(Founding(one.name)), one.why) << one.what;
    EXPECT_EQ(ben.Record().data.gold, one.gold) << one.what;
    EXPECT_EQ(play.game->unions.All().size(), unions) << one.what;
    EXPECT_EQ(ben.Record().membership.unionId, "") << one.what;
  }
  EXPECT_EQ(ann.Try(Founding("Second Shift")), Refused::kUnionNotFounded) << "one is enough";
  // The gold left from her first founding is untouched, so the refused second one cost nothing.
  EXPECT_EQ(ann.Record().data.gold, 80'000);
}

TEST_F(UnionMembers, DoorsAreKept) {
  std::string id = Gather({});
  // The rows run in this order because the last one lets Ben in, and the check after the loop
  // needs him inside. Levels 21 and 20 mark the edge: Ben is refused at 21 and accepted at 20, so
  // the required level itself is enough.
  struct {
    const char* what;
    int setting, level;
    int64_t invest;
    Refused why;
  } const cases[] = {{"private", int(EUnionEnter::Personal), 1, 0, Refused::kUnionPrivate},
                     {"for older ones", int(EUnionEnter::Public), 21, 0, Refused::kUnionLevel},
                     {"for generous ones", int(EUnionEnter::Public), 1, 1, Refused::kUnionInvest},
                     {"open", int(EUnionEnter::Public), 20, 0, Guest::kGood}};
  for (auto& one : cases) {
    Request_Union_SetInfo door;
    door.enterSetting = one.setting;
    door.enterLevel = one.level;
    door.enterInvest = one.invest;
    // The request carries no name, and the union is still "Night Shift" afterwards: an empty name
    // in it means that the old one stays.
    EXPECT_EQ(ann.Ask<Response_Union_SetInfo>(door).unionDetailData.unionName, "Night Shift");
    EXPECT_EQ(ben.Try(Entering(id)), one.why) << one.what;
  }
  EXPECT_EQ(ben.Try(Entering(id)), Refused::kUnionNotEntered) << "he is in";
  EXPECT_EQ(eve.Try(Entering("77")), Refused::kNoSuchUnion);
  // Size and limit are both read again on each pass, so the loop ends when the union is full by
  // its current limit, whatever that is. Eve is refused only after that.
  while (Detail(ann).memberList.size() < size_t(Detail(ann).memberNumLimit)) {
    Guest guest{play, Concat("device ", guest.number)};
    guest.LogIn();
    Change(guest, [](server::Player& player) { player.data.level = 20; });
    ASSERT_EQ(guest.Try(Entering(id)), Guest::kGood);
  }
  EXPECT_EQ(eve.Try(Entering(id)), Refused::kUnionFull);
}

TEST_F(UnionMembers, EachJobHasItsRights) {
  // Ben and Eve start as common members, so the first block shows what that rank may not do. Ben
  // then becomes manager and later president, and the same requests are tried again from each
  // place.
  Gather({&ben, &eve});
  Request_Union_SetInfo door;
  door.enterLevel = 1;
  auto notice = With(&Request_Union_SetNotice::unionNotice, "Bring tea");
  // The target's id is read when the lambda is called, so one helper serves for any guest.
  auto throwing = [](Guest& guest) { return With(&Request_Union_KickOut::targetId, guest.Record().userId); };
  for (const HttpMsgRqstBase* request :
       {static_cast<const HttpMsgRqstBase*>(&door), static_cast<const HttpMsgRqstBase*>(&notice)})
    EXPECT_EQ(ben.Try(*request), Refused::kNotYours);
  EXPECT_EQ(ben.Try(throwing(eve)), Refused::kNotYours);
  EXPECT_EQ(ben.Try(Naming(eve, EUnionJob::Manager)), Refused::kNotYours);

  EXPECT_EQ(ann.Try(Naming(ben, EUnionJob::Manager)), Guest::kGood);
  // The heartbeat comes before the check because Ben has asked for nothing since Ann promoted him,
  // and the change of rank has to reach him without a request of his own about it.
  Beat(ben);
  EXPECT_EQ(ben.Pushed<Response_User_DataChange>().at(0).newValue, int(EUnionJob::Manager));
  EXPECT_EQ(ben.Try(notice), Guest::kGood);
  EXPECT_EQ(eve.Ask<Response_Union_Notice>(Request_Union_Notice()).unionNotice, "Bring tea");
  // A notice can be too long in two ways: 201 letters are too many, and so are ten line breaks,
  // though they are only ten characters.
  for (const std::string& tooMuch : {std::string(201, 'a'), std::string(10, '\n')})
    EXPECT_EQ(ben.Try(With(&Request_Union_SetNotice::unionNotice, tooMuch)), Refused::kWrongName);
  // Twelve combining accents follow the "a", and four of them survive, so marks cannot pile up
  // over the lines around them. The two line breaks stay, while U+2028, a line separator, turns
  // into a plain blank.
  std::string marks = "\u0301\u0301\u0301\u0301", covered = "Tea" + marks + marks + marks + "\n\nat\u2028six";
  auto tidied = ben.Ask<Response_Union_SetNotice>(With(&Request_Union_SetNotice::unionNotice, covered));
  EXPECT_EQ(tidied.unionNotice, "Tea" + marks + "\n\nat six") << "nobody writes over what others read";
  // Being manager is not enough to name another one. He may throw out Eve, who is a common member,
  // but not Ann, who ranks above him.
  EXPECT_EQ(ben.Try(Naming(eve, EUnionJob::Manager)), Refused::kNotYours);
  EXPECT_EQ(ben.Try(throwing(ann)), Refused::kNotYours) << "only who stands below him";
  EXPECT_EQ(ben.Try(throwing(eve)), Guest::kGood);
  EXPECT_EQ(ann.Try(Naming(eve, EUnionJob::Manager)), Refused::kNotYours) << "she is gone";

  // Handing over the presidency moves two people: Ben goes up, and Ann steps down to manager in
  // the same request instead of staying a second president.
  EXPECT_EQ(ann.Try(Naming(ben, EUnionJob::President)), Guest::kGood);
  EXPECT_EQ(JobOf(ann), int(EUnionJob::Manager)) << "there is one president";
  EXPECT_EQ(JobOf(ben), int(EUnionJob::President));
}

TEST_F(UnionMembers, WhoIsThrownOutHearsOfIt) {
  Gather({&ben});
  // Ben looks at his union while he is still in it, so the heartbeat after it has nothing new to
  // report and the 1 further down can only come from being thrown out.
  Detail(ben);
  EXPECT_EQ(Beat(ben).newUnionEvent, 0);
  ann.Ask<Response_Union_KickOut>(With(&Request_Union_KickOut::targetId, ben.Record().userId));
  EXPECT_EQ(ben.Record().membership.unionId, "");
  // The flag goes up once. When the message has been pushed, the next heartbeat is back at 0, and
  // asking for the message outright shows nothing either.
  EXPECT_EQ(Beat(ben).newUnionEvent, 1);
  EXPECT_EQ(Detail(ben).unionId, "");
  ASSERT_THAT(ben.Pushed<Response_Union_KickOutMessage>(), SizeIs(1));
  EXPECT_EQ(Beat(ben).newUnionEvent, 0);
  EXPECT_EQ(ben.Ask<Response_Union_KickOutMessage>(Request_Union_KickOutMessage()).showFlag, 0) << "once";
}

TEST_F(UnionMembers, ThereIsAlwaysAPresident) {
  std::string id = Gather({&ben, &eve});
  // Eve's rank is what decides here: as manager she comes before Ben, a common member, when Ann
  // leaves.
  ann.Ask<Response_Union_SetUserRole>(Naming(eve, EUnionJob::Manager));
  EXPECT_EQ(ann.Ask<Response_Union_Leave>(Request_Union_Leave()).unionData.unionId, "");
  EXPECT_EQ(JobOf(eve), int(EUnionJob::President)) << "the next in rank";
  // Ann's client still sends the id of the union she has left. That mismatch raises the flag,
  // while a heartbeat without the old id does not.
  EXPECT_EQ(ann.Ask<Response_Heartbeat>(With(&Request_Heartbeat::unionId, id)).newUnionEvent, 1)
      << "she has not heard that she is out";
  EXPECT_EQ(Beat(ann).newUnionEvent, 0);

  auto voting = With(&Request_Union_Impeach::userId, eve.Record().userId);
  EXPECT_EQ(ben.Try(voting), Refused::kNotNow) << "she is here";
  // Nobody has heard of her for three days.
  play.Restart();
  // One second more than three days puts Eve past the limit of absence. Ben has been a member all
  // that time and may vote her out, while Ann has only just come back and is told to wait three
  // days of her own.
  Clock::Step(3 * kDay + 1);
  EXPECT_EQ(ann.Try(Entering(id)), Guest::kGood);
  // Ask is used instead of Try because the message matters too: it holds the waiting time in
  // seconds as text.
  auto tooNew = ann.Ask<Response_Union_Impeach>(voting);
  EXPECT_EQ(tooNew.errorCode, int(Refused::kNotNow));
  EXPECT_EQ(tooNew.message, ToText(3 * kDay)) << "nobody takes a union over whom it does not know";
  EXPECT_EQ(ben.Try(voting), Guest::kGood);
  // The vote is paid for in gems, and a successful one puts Eve back to common member rather than
  // out of the union.
  EXPECT_EQ(ben.Record().data.gem, 700);
  EXPECT_EQ(JobOf(ben), int(EUnionJob::President));
  EXPECT_EQ(JobOf(eve), int(EUnionJob::Common));
}

// ---- Leaving and coming back

TEST_F(UnionMembers, WhoLeavesAloneFindsHisUnionAgain) {
  Request_Union_Create founding = Founding("Night Shift");
  // A private door makes the difference visible: the same union refuses Ben but is listed as open
  // to Ann, who founded it, and stays private once she is back.
  founding.enterSetting = int(EUnionEnter::Personal);
  std::string id = ann.Ask<Response_Union_Create>(founding).unionData.unionId;
  // In the first round Ann leaves an empty union. At its end she opens the door for ten minutes so
  // that a resident comes, and the second round repeats everything with that resident inside. The
  // restart in each round shows that her claim is stored and not just held in memory.
  for (int stay = 0; stay < 2; ++stay) {  // alone, and with residents
    EXPECT_EQ(ann.Try(Request_Union_Leave()), Guest::kGood);
    play.Restart();
    auto list = ann.Ask<Response_Union_List>(Request_Union_List());
    ASSERT_FALSE(list.unionList.empty());
    EXPECT_EQ(list.unionList[0].unionId, id) << "her own comes first";
    EXPECT_EQ(list.unionList[0].enterSetting, int(EUnionEnter::Public)) << "to her it is open";
    EXPECT_EQ(ben.Try(Entering(id)), Refused::kUnionPrivate);
    EXPECT_EQ(ann.Try(Entering(id)), Guest::kGood);
    EXPECT_EQ(JobOf(ann), int(EUnionJob::President));
    EXPECT_EQ(Detail(ann).enterSetting, int(EUnionEnter::Personal)) << "the door is as it was";
    EXPECT_EQ(ann.Try(Door(EUnionEnter::Public)), Guest::kGood);
    Clock::Step(10 * kMinute);
    EXPECT_THAT(Detail(ann).memberList, SizeIs(2)) << "a resident has come";
    EXPECT_EQ(ann.Try(Door(EUnionEnter::Personal)), Guest::kGood);
  }
  ann.Try(Request_Union_Leave());
  // The union waits for 30 days. One second before that its name is still taken, and at exactly 30
  // days it is dissolved, also after a restart, and the name can be used again.
  Clock::Step(30 * kDay - 1);
  EXPECT_EQ(ben.Try(Founding("Night Shift")), Refused::kUnionNameTaken);
  Clock::Step(1);
  EXPECT_EQ(ann.Try(Entering(id)), Refused::kUnionDissolved);
  play.Restart();
  EXPECT_EQ(ann.Try(Entering(id)), Refused::kUnionDissolved);
  EXPECT_EQ(ben.Try(Founding("Night Shift")), Guest::kGood) << "the name is free";
  // Founding under a freed name gives a new id, so the old id keeps meaning the dissolved union.
  EXPECT_NE(ben.Record().membership.unionId, id);
}

// Two friends found one after the other, and leave them all.
TEST_F(UnionMembers, AbandonedUnionsHideNoOther) {
  // 25 is more than the 20 that a list holds, so if abandoned unions were put first, they would
  // push out all others.
  for (int i = 0; i < 25; ++i) {
    // Founding costs gold, so Ann is refilled each time to keep money from stopping the loop.
    Change(ann, [](server::Player& player) { player.data.gold = 1'000'000; });
    std::string id = ann.Ask<Response_Union_Create>(Founding(Concat("Shift ", i))).unionData.unionId;
    EXPECT_EQ(ben.Try(Entering(id)), Guest::kGood) << i;
    Clock::Step(10 * kMinute);
    Detail(ben);  // a resident has come, who stays
    // Ann goes first, so the lead passes to Ben before he leaves too, and each union has been led
    // by both of them.
    ann.Try(Request_Union_Leave());
    ben.Try(Request_Union_Leave());
  }
  auto list = eve.Ask<Response_Union_List>(Request_Union_List()).unionList;
  ASSERT_THAT(list, SizeIs(20));
  // Union "1" belongs to the residents. It stands ahead of the abandoned ones, even though these
  // fill the rest of the list.
  EXPECT_EQ(list[0].unionId, "1");
}

TEST_F(UnionMembers, PlayersUnionsHideNoneOfResidents) {
  // Again 25 unions for 20 places, but now each still has its founder in it. The residents' union
  // must keep a place all the same, and it gets the last one.
  for (int i = 0; i < 25; ++i) {
    Guest guest{play, Concat("device ", i)};
    guest.LogIn();
    Change(guest, [](server::Player& player) {
      player.data.level = 20;
      player.data.gold = 100'000;
    });
    ASSERT_EQ(guest.Try(Founding(Concat("Shift ", i))), Guest::kGood);
  }
  auto list = eve.Ask<Response_Union_List>(Request_Union_List()).unionList;
  ASSERT_THAT(list, SizeIs(20));
  EXPECT_EQ(list.back().unionId, "1");

  // Nor a new one, even if they have come far before their founders forgot them.
  auto first = [&] { return eve.Ask<Response_Union_List>(Request_Union_List()).unionList.at(0).unionName; };
  // The minute makes "Day Shift" younger than the 25 others, so that being newest is what brings
  // it to the top.
  Clock::Step(kMinute);
  ASSERT_EQ(ann.Try(Founding("Day Shift")), Guest::kGood);
  EXPECT_EQ(first(), "Day Shift");
  // Writing the levels directly saves the requests and funds that research would take. Change
  // hands out a union that may be written to, and Keep and then Settle finish the edit before
  // anyone asks again.
  server::UnionDrafts drafts(play.game->unions, play.game->rules, int(Clock::WallSeconds()));
  for (const server::Union* one : drafts.All())
    if (!one->IsOfResidents()) drafts.Change(*one).sciences[int(EUnionScienceType::UnionLevelUp)] = 2;
  drafts.Keep();
  drafts.Settle();
  // After 30 days the others stand at a higher level than a new union has. "Early Shift" still
  // comes first, so level alone must not outweigh being new.
  Clock::Step(30 * kDay);
  ASSERT_EQ(ben.Try(Founding("Early Shift")), Guest::kGood);
  EXPECT_EQ(first(), "Early Shift");
}

// Who founds again gives up the union that waits for him, but only if the founding succeeds and
// nobody else is left to wait for. The three parts try an empty union, one that Ben still plays
// in, and one that Ben has led and left.
TEST_F(UnionMembers, FoundingEndsTheUnionThatWaits) {
  std::string id = Gather({});
  ann.Try(Request_Union_Leave());
  EXPECT_EQ(ann.Try(Founding("")), Refused::kUnionNameless);
  EXPECT_EQ(Detail(ben, id).unionName, "Night Shift") << "a refusal ends nothing";
  // The name belongs to her own waiting union, which ends in the same step. That is why it does
  // not count as taken, and why the old id is dissolved afterwards.
  EXPECT_EQ(ann.Try(Founding("Night Shift")), Guest::kGood) << "at once, and by the same name";
  EXPECT_EQ(ben.Try(Entering(id)), Refused::kUnionDissolved);

  // Where players are left it goes on.
  id = ann.Record().membership.unionId;
  EXPECT_EQ(ben.Try(Entering(id)), Guest::kGood);
  ann.Try(Request_Union_Leave());
  EXPECT_EQ(ann.Try(Founding("Day-Shift & Co")), Guest::kGood) << "with all signs that can be seen";
  EXPECT_EQ(JobOf(ben), int(EUnionJob::President));
  // So it does when he leaves it too: it waits for her as well.
  ben.Try(Request_Union_Leave());
  EXPECT_EQ(ben.Try(Founding("Early Shift")), Guest::kGood);
  EXPECT_EQ(Detail(eve, id).unionName, "Night Shift");
}

// Who leads depends on who is inside and who has led before. With a resident in the lead a
// newcomer like Ben or Eve stays a common member. Someone who has led gets the place back, and
// when the last leader leaves, a player still inside takes over.
TEST_F(UnionMembers, ResidentsLeadForWhoHasLedAndNoStrangers) {
  std::string id = Gather({});
  ann.Try(Request_Union_Leave());
  // The door was never made private; with no resident to lead, the union is closed to all but Ann.
  EXPECT_EQ(ben.Try(Entering(id)), Refused::kUnionPrivate) << "no resident is there yet";
  EXPECT_EQ(ann.Try(Entering(id)), Guest::kGood);
  Clock::Step(10 * kMinute);
  ASSERT_THAT(Detail(ann).memberList, SizeIs(2));
  ann.Try(Request_Union_Leave());
  EXPECT_EQ(ben.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(JobOf(ben), int(EUnionJob::Common));
  EXPECT_EQ(ann.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(JobOf(ann), int(EUnionJob::President));
  // The other way round.
  ann.Try(Request_Union_Leave());
  EXPECT_EQ(JobOf(ben), int(EUnionJob::President));
  EXPECT_EQ(ann.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(JobOf(ann), int(EUnionJob::President)) << "she is back within a day";
  // Ann goes before Ben, and the order matters: he takes over for a moment and so becomes the one
  // who led last, which gives him the lead when he returns while Eve is inside.
  for (Guest* guest : {&ann, &ben}) EXPECT_EQ(guest->Try(Request_Union_Leave()), Guest::kGood);
  EXPECT_EQ(eve.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(JobOf(eve), int(EUnionJob::Common));
  EXPECT_EQ(ben.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(JobOf(ben), int(EUnionJob::President)) << "he has led it last";
  ben.Try(Request_Union_Leave());
  EXPECT_EQ(JobOf(eve), int(EUnionJob::President)) << "somebody has to";
}

TEST_F(UnionMembers, StrangersLeadOnceNobodyComesBack) {
  // A resident leads while Ann may still return, so Ben enters as a common member. When her 30
  // days are over he becomes president without having asked for it.
  std::string id = Gather({});
  Clock::Step(10 * kMinute);
  Detail(ann);
  ann.Try(Request_Union_Leave());
  EXPECT_EQ(ben.Try(Entering(id)), Guest::kGood);
  Clock::Step(30 * kDay);
  EXPECT_EQ(JobOf(ben), int(EUnionJob::President));
  // The id, read as a number, is also the key into All(). The next event must lie ahead of the
  // clock, because one left in the past would be due again and again.
  EXPECT_GT(play.game->unions.All().at(ToNumber<int>(id).value()).nextEvent, Clock::WallSeconds());
}

TEST_F(UnionMembers, APlaceIsKept) {
  std::string id = Gather({});
  Clock::Step(10 * kMinute);
  Detail(ann);
  ann.Try(Request_Union_Leave());
  // Strangers fill the union up to one place below its limit. That last place looks free, yet Ben
  // is refused and Ann gets it. The 20 only starts the loop; the true limit is read after each
  // guest, since it may change as people come.
  for (int places = 20; Detail(ben, id).memberList.size() < size_t(places - 1);) {
    Guest guest{play, Concat("device ", guest.number)};
    guest.LogIn();
    Change(guest, [](server::Player& player) { player.data.level = 20; });
    ASSERT_EQ(guest.Try(Entering(id)), Guest::kGood);
    places = Detail(ann, id).memberNumLimit;
  }
  EXPECT_EQ(ben.Try(Entering(id)), Refused::kUnionFull);
  EXPECT_EQ(ann.Try(Entering(id)), Guest::kGood);
}

TEST_F(UnionMembers, WhoComesAndGoesIsNoNews) {
  std::string id = Gather({&ben});
  // Counts the news lines of this union that are about Ben, whatever their type, straight from the
  // stored union and not from what a client is shown.
  auto lines = [&] {
    return std::ranges::count(play.game->unions.All().at(ToNumber<int>(id).value()).news, ben.Record().userId,
                              &server::UnionNews::userId);
  };
  ASSERT_EQ(ben.Try(Request_Union_Leave()), Guest::kGood);
  int before = lines();
  // Three rounds through two unions make six entries and six departures, and none of them adds a
  // line. Only an entry a day later does, and exactly one.
  for (int i = 0; i < 3; ++i)
    for (const std::string& one : {std::string("1"), id}) {
      EXPECT_EQ(ben.Try(Entering(one)), Guest::kGood) << "nobody waits between two unions";
      EXPECT_EQ(ben.Try(Request_Union_Leave()), Guest::kGood);
    }
  EXPECT_EQ(lines(), before) << "nobody has to read that again and again";
  Clock::Step(kDay);
  EXPECT_EQ(ben.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(lines(), before + 1) << "another day is worth a line";
}

TEST_F(UnionMembers, WhoIsThrownOutWaitsForThatOneAlone) {
  std::string id = Gather({&ben});
  ann.Try(Request_Union_Leave());
  // After a day Ben leads in his own right, so he may set the door and throw Ann out. Before that
  // she would simply take the lead back.
  Clock::Step(kDay);
  EXPECT_EQ(ben.Try(Door(EUnionEnter::Personal)), Guest::kGood);
  EXPECT_EQ(ann.Try(Entering(id)), Guest::kGood) << "who has founded it needs no door";
  auto throwing = With(&Request_Union_KickOut::targetId, ann.Record().userId);
  EXPECT_EQ(ben.Try(throwing), Guest::kGood);
  // Being thrown out ends a founder's claim, so the private door now stops her like anyone else.
  // With the door open the wait shows instead: 14400 seconds, the full four hours, because the
  // clock has not moved since.
  EXPECT_EQ(ann.Try(Entering(id)), Refused::kUnionPrivate) << "nothing is hers any more";
  EXPECT_EQ(ben.Try(Door(EUnionEnter::Public)), Guest::kGood);
  auto refused = ann.Ask<Response_Union_Enter>(Entering(id));
  EXPECT_EQ(refused.errorCode, int(Refused::kUnionWait));
  EXPECT_EQ(refused.message, "14400") << "she reads how long";
  // Fifty comings and goings are meant to push older entries out of what the union remembers. The
  // wait has to survive that, and also Ben's leaving.
  for (int i = 0; i < 25; ++i) {  // their coming and going is all that it remembers of what was new
    Guest guest{play, Concat("device ", i)};
    guest.LogIn();
    Change(guest, [](server::Player& player) { player.data.level = 20; });
    EXPECT_EQ(guest.Try(Entering(id)), Guest::kGood);
    EXPECT_EQ(guest.Try(Request_Union_Leave()), Guest::kGood);
  }
  EXPECT_EQ(ben.Try(Request_Union_Leave()), Guest::kGood);
  EXPECT_EQ(ann.Try(Entering(id)), Refused::kUnionWait) << "whoever is there now";
  Clock::Step(4 * kHour);
  EXPECT_EQ(ann.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(ben.Try(Entering(id)), Guest::kGood);

  // She has left none by herself.
  EXPECT_EQ(JobOf(ben), int(EUnionJob::President));
  EXPECT_EQ(ben.Try(throwing), Guest::kGood);
  // The wait is tied to the union that threw her out, so the residents' union takes her at once.
  EXPECT_EQ(ann.Try(Entering("1")), Guest::kGood);
}

// The next in rank may be a stranger.
TEST_F(UnionMembers, WhoLeavesForAMomentLeadsAgain) {
  std::string id = Gather({&ben, &eve});
  auto throwing = With(&Request_Union_KickOut::targetId, eve.Record().userId);
  ASSERT_EQ(ann.Try(Request_Union_Leave()), Guest::kGood);
  ASSERT_EQ(JobOf(ben), int(EUnionJob::President));
  EXPECT_EQ(ben.Try(throwing), Refused::kUnionWait) << "she may come back";
  server::UnionDrafts drafts(play.game->unions, play.game->rules, int(kNow));
  // Funds are made plentiful, so the second refusal comes from the limit on spending and not from
  // an empty purse.
  drafts.Change(*drafts.Find(id)).funds = 100'000;
  drafts.Keep();
  drafts.Settle();
  Request_Union_ScienceUpgrade research;
  research.type = int(EUnionScienceType::UnionLevelUp);
  EXPECT_EQ(ben.Try(research), Guest::kGood);
  EXPECT_EQ(ben.Try(research), Refused::kUnionFundsSpent) << "she has saved that";
  EXPECT_EQ(ben.Try(Naming(eve, EUnionJob::Manager)), Refused::kUnionWait) << "she would be one for good";
  ASSERT_EQ(ben.Try(Request_Union_Leave()), Guest::kGood);
  ASSERT_EQ(JobOf(eve), int(EUnionJob::President));
  EXPECT_EQ(eve.Try(research), Refused::kUnionWait) << "nor does one after the other spend it";
  ASSERT_EQ(ben.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(eve.Try(Request_Union_Leave()), Guest::kGood);
  EXPECT_EQ(ben.Try(Door(EUnionEnter::Personal)), Guest::kGood);
  EXPECT_EQ(ann.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(JobOf(ann), int(EUnionJob::President));
  EXPECT_EQ(JobOf(ben), int(EUnionJob::Common));

  ASSERT_EQ(ann.Try(Request_Union_Leave()), Guest::kGood);
  // At exactly one day her claim to the lead is over. She comes back as a common member, and Ben,
  // no longer bound, can throw her out.
  Clock::Step(kDay);
  EXPECT_EQ(ann.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(JobOf(ann), int(EUnionJob::Common));
  EXPECT_EQ(ben.Try(With(&Request_Union_KickOut::targetId, ann.Record().userId)), Guest::kGood);
}

// The next in rank has the smaller hall.
TEST_F(UnionMembers, WhoLeavesForAMomentFindsHerPlaceAndName) {
  // A hall of level 5 gives the union more places than Ben's would. The places must not shrink
  // while Ann may return, or the full union would have none for her.
  Change(ann, [](server::Player& player) { player.town = {{.id = CityBuildingId::Union, .level = 5}}; });
  std::string id = Gather({&ben});
  int places = Detail(ann).memberNumLimit;
  while (Detail(ann).memberList.size() < size_t(places)) {
    Guest guest{play, Concat("device ", guest.number)};
    guest.LogIn();
    Change(guest, [](server::Player& player) { player.data.level = 20; });
    ASSERT_EQ(guest.Try(Entering(id)), Guest::kGood);
  }
  ASSERT_EQ(ann.Try(Request_Union_Leave()), Guest::kGood);
  ASSERT_EQ(JobOf(ben), int(EUnionJob::President));
  Request_Union_SetInfo renaming = Door(EUnionEnter::Public);
  // The old name stays hers for the day, so Ben's change is refused now and the same request
  // succeeds later.
  renaming.unionName = "Day Shift";
  EXPECT_EQ(ben.Try(renaming), Refused::kUnionWait) << "somebody could take the old one";
  EXPECT_EQ(ann.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(JobOf(ann), int(EUnionJob::President));

  ASSERT_EQ(ann.Try(Request_Union_Leave()), Guest::kGood);
  Clock::Step(kDay);
  EXPECT_EQ(ben.Try(renaming), Guest::kGood);
  // Only when the day is over does the limit follow Ben's hall and fall below the old number of
  // places.
  EXPECT_LT(Detail(ben).memberNumLimit, places);
}

// A resident takes her place, and the next in rank has slept for days.
TEST_F(UnionMembers, WhoLeavesForAMomentFindsAllAsItWas) {
  std::string id = Gather({&ben, &eve});
  ASSERT_EQ(ann.Try(Naming(ben, EUnionJob::Manager)), Guest::kGood);
  size_t places = size_t(Detail(ann).memberNumLimit);
  // The union is filled to its limit, so Ann's leaving frees just one place, which a resident has
  // taken an hour later. She still gets in, which means her return does not count against the
  // limit.
  Crowd(id, places);
  play.Restart();
  Clock::Step(3 * kDay + 1);
  server::UnionDrafts drafts(play.game->unions, play.game->rules, int(Clock::WallSeconds()));
  // The 50 points are given to her before she leaves, and the rank list at the end must show them
  // again: her record is kept while she is out.
  drafts.Change(*drafts.Find(id)).Find(ann.Record().userId)->points = 50;
  drafts.Keep();
  drafts.Settle();
  ASSERT_EQ(ann.Try(Request_Union_Leave()), Guest::kGood);
  // Ben is the one who follows as manager. He has been silent for three days, which would normally
  // let Eve vote him out, but she is told to wait one day, as long as Ann may reclaim the lead.
  ASSERT_EQ(JobOf(eve), int(EUnionJob::Common));
  auto vote = eve.Ask<Response_Union_Impeach>(With(&Request_Union_Impeach::userId, ben.Record().userId));
  EXPECT_EQ(vote.errorCode, int(Refused::kNotNow));
  EXPECT_EQ(vote.message, ToText(kDay)) << "nobody pays for a place that goes back to her";

  Clock::Step(kHour);
  ASSERT_THAT(Detail(eve).memberList, SizeIs(places));
  EXPECT_EQ(ann.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(JobOf(ann), int(EUnionJob::President));
  EXPECT_EQ(JobOf(ben), int(EUnionJob::Manager));
  auto ranks = ann.Ask<Response_Union_UnionTaskRankList>(Request_Union_UnionTaskRankList()).rankList;
  ASSERT_THAT(ranks, SizeIs(1));
  EXPECT_EQ(ranks[0].point, 50);
}

TEST_F(UnionMembers, ResidentsKeepTheirUnions) {
  ASSERT_EQ(ann.Try(Entering("1")), Guest::kGood);
  ASSERT_EQ(ben.Try(Entering("1")), Guest::kGood);
  server::UnionDrafts drafts(play.game->unions, play.game->rules, int(kNow));
  // Ann could not reach this state by requests: she is made manager of a residents' union, with
  // funds, a private door and a notice already set.
  server::Union& one = drafts.Change(*drafts.Find("1"));
  one.Find(ann.Record().userId)->job = int(EUnionJob::Manager);
  one.funds = 100'000;
  // As somebody has left it who could still do that.
  one.enterSetting = int(EUnionEnter::Personal);
  one.notice = "Mine";
  drafts.Keep();
  drafts.Settle();
  std::string resident;
  // A resident without a job ranks below Ann, so the refusal to throw him out cannot come from
  // rank. It comes from the union being the residents' own.
  for (const UnionMember& member : Detail(ann).memberList)
    if (IsResident(member.userId) && !member.memberJob) resident = member.userId;
  for (const std::string& userId : {ben.Record().userId, resident})
    EXPECT_EQ(ann.Try(With(&Request_Union_KickOut::targetId, userId)), Refused::kNotYours);
  EXPECT_EQ(ann.Try(Door(EUnionEnter::Personal)), Refused::kNotYours);
  EXPECT_EQ(ann.Try(With(&Request_Union_SetNotice::unionNotice, "Keep out")), Refused::kNotYours);
  Request_Union_ScienceUpgrade research;
  research.type = int(EUnionScienceType::UnionLevelUp);
  EXPECT_EQ(ann.Try(research), Guest::kGood) << "that is for all";
  EXPECT_EQ(ann.Try(research), Refused::kUnionFundsSpent) << "but once a day";

  EXPECT_EQ(eve.Try(Entering("1")), Refused::kUnionPrivate);
  // Sixteen hours carry the clock past midnight, which undoes both the private door and the notice
  // that was left behind.
  Clock::Step(16 * kHour);
  EXPECT_EQ(eve.Try(Entering("1")), Guest::kGood) << "midnight opens the door again";
  EXPECT_NE(eve.Ask<Response_Union_Notice>(Request_Union_Notice()).unionNotice, "Mine");
}

TEST_F(UnionMembers, ResidentsMakeRoomForWhoComes) {
  for (Guest* guest : {&ann, &ben}) ASSERT_EQ(guest->Try(Entering("1")), Guest::kGood);
  // The limit before the crowd is kept for comparison: it must grow by more than 30 while players
  // pour in, and be back at this number at the end.
  int usual = Detail(ann).memberNumLimit;
  while (Detail(ann).memberList.size() < size_t(Detail(ann).memberNumLimit)) {
    Guest guest{play, Concat("device ", guest.number)};
    guest.LogIn();
    Change(guest, [](server::Player& player) { player.data.level = 20; });
    ASSERT_EQ(guest.Try(Entering("1")), Guest::kGood);
  }
  EXPECT_GT(Detail(ann).memberNumLimit, usual + 30) << "a school class comes too";
  // After six days the idle players still hold their places and Eve finds no room. Two days later
  // they make way. Ann's help was only two days ago and keeps her in, while Ben has only a
  // heartbeat to show, which does not save his place.
  Clock::Step(6 * kDay);
  EXPECT_EQ(eve.Try(Entering("1")), Refused::kUnionFull);
  Request_Union_HelpMember help;
  help.helpAll = 1;
  EXPECT_EQ(ann.Try(help), Guest::kGood);
  Clock::Step(2 * kDay);
  Beat(ben);
  EXPECT_EQ(eve.Try(Entering("1")), Guest::kGood);
  EXPECT_EQ(Detail(ann).unionId, "1") << "she has helped";
  EXPECT_EQ(Detail(ben).unionId, "");
  EXPECT_EQ(ben.Try(Entering("1")), Guest::kGood);
  EXPECT_EQ(Detail(ann).memberNumLimit, usual);
}

TEST_F(UnionMembers, WhoIsThrownOutIsNotInvitedAgain) {
  Gather({});
  std::set<std::string> seen;
  for (int day = 0; day < 20; ++day) {
    Clock::Step(kDay);
    for (const UnionMember& member : Detail(ann).memberList) {
      if (!IsResident(member.userId)) continue;
      // insert reports false for an id already in the set, so this fails as soon as a resident who
      // was thrown out turns up again on a later day.
      EXPECT_TRUE(seen.insert(member.userId).second) << member.userId;
      EXPECT_EQ(ann.Try(With(&Request_Union_KickOut::targetId, member.userId)), Guest::kGood);
    }
  }
  // Without residents coming at all, the loop would pass with nothing tested. More than five
  // different ones show that new people do come.
  EXPECT_GT(seen.size(), 5u);
}

TEST_F(UnionMembers, NewsAreToldOnce) {
  Gather({&ben});
  // The known id is left at 0 in all calls here. An empty second answer therefore shows that the
  // server remembers by itself what each player has been told, and after the restart Ben gets only
  // what is new.
  auto news = [](Guest& guest, int known = 0) {
    Request_Union_MessageInfoRefresh request;
    request.unionMsgUid = known;
    std::vector<std::pair<int, std::string>> lines;
    for (auto& line : guest.Ask<Response_Union_MessageInfoRefresh>(request).unionMsgList)
      lines.emplace_back(line.unionMsgType, line.nickName);
    return lines;
  };
  EXPECT_THAT(news(ben), IsEmpty()) << "what was before him";
  EXPECT_THAT(news(ann), ElementsAre(std::pair(int(EUnionMessageType::EnterUnion), "Ben")));
  eve.Try(Entering(ann.Record().membership.unionId));
  ann.Try(Naming(eve, EUnionJob::Manager));
  play.Restart();
  EXPECT_THAT(news(ben), ElementsAre(std::pair(int(EUnionMessageType::EnterUnion), "Eve"),
                                     std::pair(int(EUnionMessageType::ChangeJobToManager), "Eve")));
  EXPECT_THAT(news(ben), IsEmpty());
  EXPECT_THAT(news(ann), ElementsAre(std::pair(int(EUnionMessageType::EnterUnion), "Eve")))
      << "not what she has done herself";
  EXPECT_THAT(news(eve), ElementsAre(std::pair(int(EUnionMessageType::ChangeJobToManager), "Eve")))
      << "what others have made of her";
  // Eve is manager at the start, so the turns go common, manager, common and so on, and end at 99
  // with manager. Ben reads one line with the final rank instead of a hundred.
  for (int i = 0; i < 100; ++i) ann.Try(Naming(eve, i % 2 ? EUnionJob::Manager : EUnionJob::Common));
  EXPECT_THAT(news(ben), ElementsAre(std::pair(int(EUnionMessageType::ChangeJobToManager), "Eve")));
}

TEST_F(UnionMembers, PeopleAreFoundByTheirNames) {
  Gather({});
  struct {
    const char* typed;
    // "an" finds Ann without regard to case, an empty text finds nobody, and "%" is an ordinary
    // character and not a wildcard.
    size_t count;
  } const cases[] = {{"", 0}, {"an", 1}, {"xyz", 0}, {"%", 0}};
  for (auto& one : cases) {
    auto found = ann.Ask<Response_Union_UserData>(With(&Request_Union_UserData::searchName, one.typed));
    size_t players = 0;
    // Only Ann is counted, because residents may match the same letters. Whatever matches, the
    // answer holds 20 lines at most.
    for (const UnionMemberData& line : found.unionMemberList) players += line.unionMember.nickName == "Ann";
    EXPECT_EQ(players, one.count) << one.typed;
    EXPECT_LE(found.unionMemberList.size(), 20u);
    if (!players) continue;
    EXPECT_EQ(found.unionMemberList[0].unionName, "Night Shift");
  }
  auto william = ann.Ask<Response_Union_UserData>(With(&Request_Union_UserData::searchName, "Clara"));
  ASSERT_THAT(william.unionMemberList, SizeIs(1));
  EXPECT_EQ(william.unionMemberList[0].unionMember.nickName, "克拉拉") << "as her neighbours write it";
}

}  // namespace
