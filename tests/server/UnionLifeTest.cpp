/*
 * Plays life in unions: help with upgrades, tasks, sciences and skills, and clicks that count in
 * the towns of comrades. Ann, Ben and Eve act by requests, while ChangeUnion and Change write
 * straight into the stored union or account what would take long to reach by play. Much is settled
 * only when somebody asks, so tests step the clock, send a request such as a heartbeat, and then
 * read the records. Union "1" exists without being founded here and has residents as members; many
 * tests move a player there to see what goes with him.
 */
#include "client/messages/CityMessages.h"
#include "client/messages/DesignMessages.h"
#include "client/messages/ExploreMessages.h"
#include "client/messages/ResourceMessages.h"
#include "client/messages/UnionAidMessages.h"
#include "client/messages/UnionTaskMessages.h"
#include "engine/reflect/Alike.h"
#include "server/Favours.h"
#include "server/Heroes.h"
#include "server/Shop.h"
#include "server/UnionTasks.h"
#include "tests/server/UnionGuests.h"

using namespace servertest;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

using Science = EUnionScienceType;

class UnionLife : public UnionGuests {
 protected:
  // As if it were written in the database.
  void ChangeUnion(const std::function<void(server::Union&)>& change) {
    // The union is found through Ann, so she has to be in one, and after she has moved it is the
    // new one that changes. The work is done on a draft; Keep and then Settle make it count, so
    // nothing is changed if they are left out.
    server::UnionDrafts drafts(play.game->unions, play.game->rules, int(Clock::WallSeconds()));
    change(drafts.Change(*drafts.Of(ann.Record().userId)));
    drafts.Keep();
    drafts.Settle();
  }
  template <class Request>
  static Request Of(int Request::*field, int value) {
    Request request;
    request.*field = value;
    return request;
  }
  // A piece that is being made better for so long.
  int Upgrade(Guest& guest, int seconds) {
    // Everything above the last four digits of a uid tells the kind of piece, so the division
    // finds a shelf whatever its number. All shelves become busy, and the uid of the last one is
    // returned, or 0 if there is none. A second call starts the same piece anew under the same
    // uid.
    int uid = 0;
    Change(guest, [&](server::Player& player) {
      for (OneFurniture& piece : player.furniture)
        if (piece.furnitureUid / 10000 == server::kShelf) {
          uid = piece.furnitureUid;
          piece.state = server::kBusy;
          piece.stateStartTime = int(Clock::WallSeconds());
          piece.stateEndTime = piece.stateStartTime + seconds;
        }
    });
    return uid;
  }
  int SecondsLeft(Guest& guest, int uid) {
    // Help that others have given reaches the piece when its owner is next served, so a heartbeat
    // goes first. A piece that is no longer busy gives 0 and a missing one gives -1, so that the
    // two are not confused.
    Beat(guest);
    for (const OneFurniture& piece : guest.Record().furniture)
      if (piece.furnitureUid == uid)
        return piece.state == server::kBusy ? piece.stateEndTime - int(Clock::WallSeconds()) : 0;
    return -1;
  }
  Response_Union_TaskList Board(Guest& guest) {
    return guest.Ask<Response_Union_TaskList>(Request_Union_TaskList());
  }
  // Everybody can do what hangs on the board then.
  void LetAllServe() {
    constexpr int kServe = 21;
    // Tasks that somebody has taken keep their kind, since only the open ones are changed.
    ChangeUnion([](server::Union& one) {
      for (server::Bounty& task : one.board)
        if (task.IsOpen()) task.taskId = kServe;
    });
  }
  // With his; the server sees it when it next writes his record.
  void GetOn(Guest& guest, int done) {
    // Progress is counted from the mark in before, so lowering the mark looks like more work done.
    // With a mark of 100 and done at 3 it becomes 97, and the same counter now shows three more.
    Change(guest, [&](server::Player& player) { player.unionTask.before -= done; });
    guest.Try(Request_Union_MessageInfoRefresh());
  }
  // Takes an open one and does it.
  int Finish(Guest& guest) {
    for (const OneUnionTaskData& task : Board(guest).taskList) {
      if (task.state != 1) continue;
      EXPECT_EQ(guest.Try(Of(&Request_Union_StartUnionTask::taskId, task.taskUid)), Guest::kGood);
      // The mark is lowered by the whole limit as the board showed it. No refresh is needed in
      // between, because claiming the reward makes the server count first.
      Change(guest, [&](server::Player& player) { player.unionTask.before -= task.limit; });
      EXPECT_EQ(guest.Try(Of(&Request_Union_RewardUnionTask::taskId, task.taskUid)), Guest::kGood);
      return task.taskUid;
    }
    ADD_FAILURE() << "no task is open";
    return 0;
  }
};

TEST_F(UnionLife, MembersHelpEachOther) {
  Gather({&ben});
  int uid = Upgrade(ann, 2 * kHour);
  Request_Union_HelpMember help;
  help.furnitureUid = uid;
  help.userId = ann.Record().userId;
  // The same request is sent before and after Ann asks, so this refusal comes from the missing
  // plea and not from a wrong uid or user.
  EXPECT_EQ(ben.Try(help), Refused::kUnionAidOver) << "nobody has asked";
  auto asked = ann.Ask<Response_Union_SetHelp>(Of(&Request_Union_SetHelp::furnitureUid, uid));
  EXPECT_EQ(asked.furnitureFlag, 1);
  EXPECT_EQ(asked.shopFlag, 0);
  EXPECT_EQ(ann.Try(Of(&Request_Union_SetHelp::furnitureUid, uid)), Refused::kNotNow);
  EXPECT_EQ(ann.Try(help), Refused::kUnionAidOver) << "not herself";

  EXPECT_EQ(Beat(ben).newUnionHelpEvent, 1);
  EXPECT_THAT(ben.Ask<Response_Union_MemberHelpList>(Request_Union_MemberHelpList()).helpList, SizeIs(1));
  // Looking at the list is what clears the sign; the heartbeat before it did not.
  EXPECT_EQ(Beat(ben).newUnionHelpEvent, 0);
  EXPECT_THAT(ben.Ask<Response_Union_HelpMember>(help).helpList.at(0).memberList, SizeIs(1));
  EXPECT_EQ(ben.Try(help), Refused::kUnionAidOver) << "once";
  EXPECT_EQ(ben.Record().data.unionCoin, 2);
  EXPECT_EQ(ben.Record().data.unionHelpCount, 1);
  // One help takes a twentieth off the whole time: 7200 seconds become 6840.
  EXPECT_EQ(SecondsLeft(ann, uid), 2 * kHour * 19 / 20);
  EXPECT_THAT(ann.Pushed<Response_Design_FurnitureChange>(), SizeIs(1)) << "her client hears of it";

  eve.Try(Entering(ann.Record().membership.unionId));
  // Paid help counts three times and costs 5 gems. It too is reckoned from the whole time, so four
  // twentieths are gone and 5760 of the 7200 seconds are left.
  help.useGem = help.helpAll = 1;
  EXPECT_EQ(eve.Try(help), Guest::kGood);
  EXPECT_EQ(eve.Record().data.gem, 995);
  EXPECT_EQ(SecondsLeft(ann, uid), 2 * kHour * 16 / 20) << "threefold";
  // Leaves a single place. The next helper still sends useGem, but threefold help no longer fits,
  // so his counts once and costs him nothing.
  ChangeUnion([](server::Union& one) { one.pleas.at(0).times = kMostUnionAid - 1; });
  Guest last{play, "a fourth"};
  last.LogIn();
  Change(last, [](server::Player& player) { player.data.level = 20; });
  last.Try(Entering(ann.Record().membership.unionId));
  int64_t gems = last.Record().data.gem;
  EXPECT_EQ(last.Try(help), Guest::kGood);
  EXPECT_EQ(last.Record().data.gem, gems) << "there was only one place left";

  // The piece has less than this left after all the help, so it is finished for certain.
  Clock::Step(2 * kHour);
  EXPECT_EQ(SecondsLeft(ann, uid), 0);
  EXPECT_EQ(ann.Ask<Response_Union_MemberHelpList>(Request_Union_MemberHelpList()).furnitureFlag, 0)
      << "she can ask for the next";
}

TEST_F(UnionLife, HelpEndsWhereverOneGoes) {
  std::string id = Gather({&ben});
  int uid = Upgrade(ann, 20 * kHour);
  // The uid stays the same for as long as the piece exists. The request can therefore be sent
  // again for later work, and the server has to tell by other means whether it is the same work.
  auto asking = Of(&Request_Union_SetHelp::furnitureUid, uid);
  ASSERT_EQ(ann.Try(asking), Guest::kGood);
  Request_Union_HelpMember help;
  help.helpAll = help.useGem = 1;
  // Threefold help takes three of twenty hours. What follows must neither lose these three nor
  // give them again.
  ASSERT_EQ(ben.Try(help), Guest::kGood);
  EXPECT_EQ(SecondsLeft(ann, uid), 17 * kHour);

  // Back again, she cannot ask anew, nor can he help twice.
  ASSERT_EQ(ann.Try(Request_Union_Leave()), Guest::kGood);
  EXPECT_EQ(SecondsLeft(ann, uid), 17 * kHour) << "what she has had is hers";
  ASSERT_EQ(ann.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(ann.Try(asking), Refused::kNotNow);
  EXPECT_EQ(ben.Try(help), Refused::kUnionAidOver);

  // She finds help elsewhere, until there were eight in all.
  ASSERT_EQ(ann.Try(Request_Union_Leave()), Guest::kGood);
  ASSERT_EQ(ann.Try(Entering("1")), Guest::kGood);
  // Her plea has come with her, so she need not ask and cannot. Within the hour five residents
  // join Ben's three and the eight are complete: 12 of the 20 hours are left, less the one that
  // has passed.
  EXPECT_EQ(ann.Try(asking), Refused::kNotNow);
  Clock::Step(kHour);
  EXPECT_EQ(SecondsLeft(ann, uid), 12 * kHour - kHour);
  ASSERT_EQ(eve.Try(Entering("1")), Guest::kGood);
  // A plea that has had its eight is no longer shown to others, although her piece is still being
  // worked on.
  for (auto& plea : eve.Ask<Response_Union_MemberHelpList>(Request_Union_MemberHelpList()).helpList)
    EXPECT_NE(plea.userId, ann.Record().userId);

  // The next piece of work is another one.
  ann.Try(Request_Union_Leave());
  // Eleven hours were left, so a day finishes the piece. The heartbeat lets the server see this
  // before the next work begins under the same uid.
  Clock::Step(kDay);
  Beat(ann);
  Upgrade(ann, kHour);
  ASSERT_EQ(ann.Try(Entering("1")), Guest::kGood);
  EXPECT_EQ(ann.Try(asking), Guest::kGood);
}

// However fast somebody leaves, finishes the piece for gems, begins with its next level and comes back.
TEST_F(UnionLife, HelpIsForOneLevel) {
  std::string id = Gather({});
  int uid = Upgrade(ann, kHour);
  ASSERT_EQ(ann.Try(Of(&Request_Union_SetHelp::furnitureUid, uid)), Guest::kGood);
  ASSERT_EQ(ann.Try(Request_Union_Leave()), Guest::kGood);
  Upgrade(ann, 20 * kHour);
  Change(ann, [&](server::Player& player) {
    // The next level is what tells the new work from the old. The plea for the first hour must
    // bring nothing to it, so all twenty hours are still to run when she is back.
    ++FindIn(player.furniture, uid, &OneFurniture::furnitureUid)->level;
  });
  ASSERT_EQ(ann.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(SecondsLeft(ann, uid), 20 * kHour);
}

TEST_F(UnionLife, ResidentsHelpAndAskForIt) {
  ASSERT_EQ(ann.Try(Entering("1")), Guest::kGood);
  int uid = Upgrade(ann, 10 * kHour);
  ann.Try(Of(&Request_Union_SetHelp::furnitureUid, uid));
  Clock::Step(kMinute);
  // The first resident takes a twentieth of 36'000 seconds, which leaves 34'200, less the minute
  // that has passed.
  EXPECT_EQ(SecondsLeft(ann, uid), 10 * kHour * 19 / 20 - kMinute) << "within a minute";
  Clock::Step(kHour);
  // Eight twentieths are gone, so 21'600 seconds remain of the whole, less the hour and the
  // minute.
  EXPECT_EQ(SecondsLeft(ann, uid), 10 * kHour * 12 / 20 - kHour - kMinute) << "eight of them, once each";
  ben.Try(Entering("1"));
  for (auto& plea : ben.Ask<Response_Union_MemberHelpList>(Request_Union_MemberHelpList()).helpList)
    EXPECT_NE(plea.userId, ann.Record().userId) << "there is nothing left to do";

  size_t most = 0;
  // Residents ask at times of their own, so one look could find none. The test looks every hour
  // for a day and keeps the highest number of pleas that are not Ann's.
  for (int hour = 0; hour < 24; ++hour) {
    Clock::Step(kHour);
    size_t open = 0;
    for (auto& plea : ann.Ask<Response_Union_MemberHelpList>(Request_Union_MemberHelpList()).helpList) {
      EXPECT_GT(plea.stateEndTime, 0);
      open += plea.userId != ann.Record().userId;
    }
    most = std::max(most, open);
    // After a request the union's next event has to lie in the future. One that stayed in the past
    // would be due again at each request.
    const server::Union& mine = play.game->unions.All().at(1);
    EXPECT_GT(mine.nextEvent, Clock::WallSeconds())
        << "nothing is left over that would be reckoned again and again";
  }
  EXPECT_GT(most, 2u);
}

TEST_F(UnionLife, AUnionFoundedAloneDoesNotStayEmpty) {
  Gather({});
  // Residents come soon at first and then more slowly: one after ten minutes, three after two
  // days. After three weeks they have stopped, and Ann still presides.
  Clock::Step(10 * kMinute);
  EXPECT_THAT(Detail(ann).memberList, SizeIs(2));
  Clock::Step(2 * kDay);
  EXPECT_THAT(Detail(ann).memberList, SizeIs(4));
  Clock::Step(20 * kDay);
  UnionDetailData detail = Detail(ann);
  EXPECT_THAT(detail.memberList, SizeIs(1 + detail.memberNumLimit / 2))
      << "half of the places are for players";
  EXPECT_EQ(detail.presidentUserId, ann.Record().userId);
}

TEST_F(UnionLife, TasksAreForOneAtATime) {
  Gather({&ben});
  auto board = Board(ann);
  ASSERT_GE(board.taskList.size(), 3u);
  // The clock stands at eight in the morning, so midnight is sixteen hours away.
  EXPECT_EQ(board.unionTaskRefreshTime, 16 * kHour);
  // Works with the board as it was first shown to Ann, also for Ben and after changes. Both thus
  // reach for the same task, and a later board cannot hide the conflict.
  auto take = [&](size_t place) {
    return Of(&Request_Union_StartUnionTask::taskId, board.taskList[place].taskUid);
  };
  auto taken = ann.Ask<Response_Union_StartUnionTask>(take(0)).taskData;
  EXPECT_EQ(taken.state, 2);
  // The message carries the time that is left, not the moment at which it ends.
  EXPECT_EQ(taken.endTime, kDay);
  EXPECT_EQ(taken.taskTargetId, board.taskList[0].taskTargetId) << "what she was shown";
  EXPECT_EQ(ann.Try(take(1)), Refused::kNotNow);
  EXPECT_EQ(ben.Try(take(0)), Refused::kUnionTaskTaken) << "she was faster";
  EXPECT_EQ(ben.Try(Of(&Request_Union_RewardUnionTask::taskId, taken.taskUid)), Refused::kNotYours);
  // The task is hers, but it is not done; for Ben, just before, it was not even his.
  EXPECT_EQ(ann.Try(Of(&Request_Union_RewardUnionTask::taskId, taken.taskUid)), Refused::kNotNow);

  auto giveUp = [](int uid) { return Of(&Request_Union_CancelUnionTask::taskId, uid); };
  EXPECT_EQ(ann.Ask<Response_Union_CancelUnionTask>(giveUp(taken.taskUid)).unionTaskCancelCoolTime,
            4 * kHour);
  EXPECT_EQ(ben.Try(take(0)), Guest::kGood);
  std::string id = ann.Record().membership.unionId;
  // The four hours hold back a second giving up, not the taking of another task. Leaving and
  // coming back must not clear them, so her new task can be started but not cancelled.
  EXPECT_EQ(ann.Try(Request_Union_Leave()), Guest::kGood);
  EXPECT_EQ(ann.Try(Entering(id)), Guest::kGood);
  EXPECT_EQ(ann.Try(take(1)), Guest::kGood);
  EXPECT_EQ(ann.Try(giveUp(board.taskList[1].taskUid)), Refused::kNotNow) << "that stays with her";

  // She finishes at once, for gems.
  auto done = ann.Ask<Response_Union_AccelUnionTask>(
      Of(&Request_Union_AccelUnionTask::taskId, board.taskList[1].taskUid));
  EXPECT_EQ(ann.Record().data.gem, 990);
  EXPECT_EQ(ann.Record().data.unionCoin, 20);
  EXPECT_EQ(done.unionTaskPoint, 50);

  // Nobody finishes his in time.
  Clock::Step(kDay);
  // Ben took his task when the day began, so its time is over. The heartbeat takes it from him and
  // tells his client.
  Beat(ben);
  EXPECT_EQ(ben.Record().unionTask.uid, 0);
  EXPECT_THAT(ben.Pushed<Response_Union_UnionTaskChange>(), SizeIs(1));
}

TEST_F(UnionLife, WhoTakesATaskAgainGoesOn) {
  constexpr int kDone = 3;
  Gather({&ben});
  auto board = Board(ann).taskList;
  // Three steps must leave the task unfinished, so it has to be one with a higher limit.
  auto large = std::ranges::find_if(board, [](auto& task) { return task.limit > kDone; });
  ASSERT_NE(large, board.end());
  auto take = Of(&Request_Union_StartUnionTask::taskId, large->taskUid);
  // Leftovers with the same uid and the same target, and complete at that. Uids may repeat between
  // unions, so this must not be enough to finish the task at once.
  Change(ann, [&](server::Player& player) {
    player.unionTask = {
        .leftUid = large->taskUid, .leftTarget = large->taskTargetId, .leftProgress = large->limit};
  });
  EXPECT_EQ(ann.Ask<Response_Union_StartUnionTask>(take).taskData.process, 0) << "that was another union's";
  Change(ann, [](server::Player& player) { player.unionTask.before -= kDone; });
  // This time the progress was made and given up in this very union, so taking the task again
  // brings the three steps back.
  EXPECT_EQ(ann.Try(Of(&Request_Union_CancelUnionTask::taskId, large->taskUid)), Guest::kGood);
  EXPECT_EQ(ann.Ask<Response_Union_StartUnionTask>(take).taskData.process, kDone);
}

TEST_F(UnionLife, WhateverIsWonInAnAreaConquersIt) {
  constexpr int kConquer = 71, kMercenary = 1001, kBoss = 4;
  Gather({});
  // Changed before Ann reads the board, so the task at place 0 is the conquest when she takes it.
  ChangeUnion([](server::Union& one) { one.board[0].taskId = kConquer; });
  Change(ann, [&](server::Player& player) {
    // One hero far above these journeys, so that they are won and the test depends only on what a
    // victory counts for. His uid is taken from lastHeroUid, by which the party names him below.
    player.heroes = {server::AnyHero(kMercenary, 30, play.game->rules)};
    player.heroes[0].level = 40;
    player.heroes[0].heroUid = ++player.lastHeroUid;
    player.areas[0].level = 13;
  });
  auto take = Of(&Request_Union_StartUnionTask::taskId, Board(ann).taskList.at(0).taskUid);
  ASSERT_EQ(ann.Ask<Response_Union_StartUnionTask>(take).taskData.limit, 3);
  Request_Explore_Start party;
  party.exploreSlotId = 1;
  party.heroInfoUIds = {ann.Record().lastHeroUid};
  int won = 0;
  // Three kinds of target, the last of them the boss, and each must add exactly one. The party
  // uses slot 1 throughout, so a journey has to be ended before the next can start.
  for (auto [journey, target] : {std::pair(111, 1), {113, 2}, {121, kBoss}}) {
    party.exploreId = journey;
    party.exploreType = target;
    ASSERT_EQ(ann.Try(party), Guest::kGood) << journey;
    Clock::Step(kHour);
    auto home = ann.Ask<Response_Explore_End>(Of(&Request_Explore_End::exploreSlotId, 1));
    ASSERT_EQ(home.resultState, 0) << journey;
    EXPECT_EQ(ann.Record().unionTask.progress, ++won) << journey;
  }
}

TEST_F(UnionLife, WhoGoesIsPaidForWhatHeHasDone) {
  Gather({&ben, &eve});
  LetAllServe();
  struct {
    Guest& guest;
    bool isThrownOut, isDone;
  } const cases[] = {{ben, true, true}, {eve, false, false}, {ann, false, true}};
  for (auto& [guest, isThrownOut, isDone] : cases) {
    auto board = Board(guest).taskList;
    auto open = std::ranges::find(board, 1, &OneUnionTaskData::state);
    ASSERT_NE(open, board.end());
    ASSERT_EQ(guest.Try(Of(&Request_Union_StartUnionTask::taskId, open->taskUid)), Guest::kGood);
    if (isDone) Change(guest, [&](server::Player& player) { player.unionTask.before -= open->limit; });
    isThrownOut ? ann.Try(With(&Request_Union_KickOut::targetId, guest.Record().userId))
                : guest.Try(Request_Union_Leave());
    // The reward need not come with the leaving itself; it has to be there once the guest has been
    // served again.
    Beat(guest);
    EXPECT_EQ(guest.Record().membership.unionId, "");
    EXPECT_EQ(guest.Record().data.unionCoin, isDone ? 20 : 0);
  }
}

TEST_F(UnionLife, AnotherUnionBringsNoMoreTasksOnTheSameDay) {
  Gather({&ben});
  std::set<int> kinds;
  // Read before LetAllServe, which makes the open tasks all of one kind. A set as large as the
  // board means that no kind hangs there twice.
  for (auto& task : Board(ann).taskList) kinds.insert(task.taskId);
  EXPECT_EQ(kinds.size(), Board(ann).taskList.size()) << "there is something of everything";
  LetAllServe();
  constexpr int kDone = 6;
  for (int i = 0; i < kDone; ++i) Finish(ann);
  ASSERT_EQ(ann.Try(Request_Union_Leave()), Guest::kGood);
  ASSERT_EQ(ann.Try(Entering("1")), Guest::kGood);
  LetAllServe();
  // ChangeUnion now reaches union "1", since Ann has moved. The science allows more tasks there,
  // so the refusal below comes from what she has already done today.
  ChangeUnion([](server::Union& one) { one.sciences[int(Science::UnionTaskLimit)] = 5; });
  Finish(ann);  // one might be left of yesterday
  auto take = [&] {
    auto board = Board(ann).taskList;
    // If nothing is open, the request goes out with task 0 and is refused. The test then sees a
    // refusal instead of reading past the end of the board.
    auto open = std::ranges::find(board, 1, &OneUnionTaskData::state);
    return Of(&Request_Union_StartUnionTask::taskId, open == board.end() ? 0 : open->taskUid);
  };
  EXPECT_EQ(ann.Try(take()), Refused::kTooMany);
  Clock::Step(kDay);
  LetAllServe();
  EXPECT_EQ(ann.Try(take()), Guest::kGood);
}

TEST_F(UnionLife, WhoGoesRoundUnionsGainsNothingByIt) {
  Gather({&ben});
  ASSERT_EQ(ann.Try(Of(&Request_Union_SetHelp::furnitureUid, Upgrade(ann, 20 * kHour))), Guest::kGood);
  Request_Union_HelpMember help;
  // Helps whoever has asked, without naming anyone, so the same request serves in both unions.
  help.helpAll = 1;
  ASSERT_EQ(ben.Try(help), Guest::kGood);
  EXPECT_EQ(ben.Record().data.unionCoin, 2);
  ASSERT_EQ(ben.Try(Request_Union_Leave()), Guest::kGood);
  ASSERT_EQ(ben.Try(Entering("1")), Guest::kGood);
  // The help is accepted in the new union as well; it is only the coins that stay out until the
  // next day.
  ASSERT_EQ(ben.Try(help), Guest::kGood);
  EXPECT_EQ(ben.Record().data.unionCoin, 2) << "help pays where he has helped first";
  Clock::Step(kDay);
  ASSERT_EQ(ben.Try(help), Guest::kGood);
  EXPECT_GT(ben.Record().data.unionCoin, 2);
}

TEST_F(UnionLife, WhoOnlyTakesTasksLeavesThemToOthers) {
  Gather({&ben, &eve});
  // Cuts the board down to its first tasks. With two tasks for three players, the third finds
  // something only if somebody gives up his place.
  auto keep = [&](size_t count) { ChangeUnion([&](server::Union& one) { one.board.resize(count); }); };
  auto take = [&](Guest& guest) {
    auto board = Board(guest).taskList;
    auto open = std::ranges::find(board, 1, &OneUnionTaskData::state);
    return guest.Try(Of(&Request_Union_StartUnionTask::taskId, open == board.end() ? 0 : open->taskUid));
  };
  LetAllServe();
  keep(2);
  EXPECT_EQ(take(ben), Guest::kGood);
  // Ben has made no progress for four hours, but that alone does not cost him the task. Ann takes
  // the second one, so when Eve comes nothing else is open, and his goes to her.
  Clock::Step(4 * kHour);
  Beat(ben);
  EXPECT_NE(ben.Record().unionTask.uid, 0) << "there is another one";
  EXPECT_EQ(take(ann), Guest::kGood);
  EXPECT_EQ(take(eve), Guest::kGood) << "nobody has seen him at it for hours";
  Beat(ben);
  EXPECT_EQ(ben.Record().unionTask.uid, 0);
  // The two others have had theirs for one second less than three hours. Until then even a task
  // that nobody works on is not free for Ben.
  Clock::Step(3 * kHour - 1);
  EXPECT_EQ(take(ben), Refused::kUnionTaskTaken);
  // Nor does it help to take one again each time.
  for (Refused result : {Guest::kGood, Refused::kTooMany}) {
    ann.Try(Request_Union_Leave());
    ann.Try(Entering(ben.Record().membership.unionId));
    EXPECT_EQ(take(ann), result);
  }
}

TEST_F(UnionLife, WhoHasBegunKeepsHisTask) {
  Gather({&ben, &eve});
  LetAllServe();
  ChangeUnion([](server::Union& one) { one.board.resize(1); });
  OneUnionTaskData task = Board(ben).taskList.at(0);
  ASSERT_EQ(ben.Try(Of(&Request_Union_StartUnionTask::taskId, task.taskUid)), Guest::kGood);
  ASSERT_GT(task.limit, 10);
  // A single step of more than ten: the task is far from done, but it has been begun, and that is
  // what protects it.
  GetOn(ben, 1);
  // Three and nine hours make twelve, so it is eight in the evening. Neither midnight nor the end
  // of the task's day comes into it, and a third task must not have appeared by the second look.
  for (int hours : {3, 9}) {
    Clock::Step(hours * kHour);
    Beat(eve);
    LetAllServe();
    auto board = Board(eve).taskList;
    EXPECT_THAT(board, SizeIs(2)) << "another one hangs beside it";
    EXPECT_EQ(std::ranges::count(board, 1, &OneUnionTaskData::state), 1);
  }
  Beat(ben);
  EXPECT_EQ(ben.Record().unionTask.uid, task.taskUid);
}

TEST_F(UnionLife, WhoLetsTasksLieGetsNoEndOfThem) {
  Gather({&ben});
  ChangeUnion([](server::Union& one) { one.board.resize(1); });
  int usual = 0, done = 0;
  // Only read here; the union is reached in the same way as for a change.
  ChangeUnion([&](server::Union& one) { usual = server::TasksADay(one, play.game->rules); });
  // If new tasks never stopped coming, the loop would end at three times the usual number and the
  // comparison below would fail.
  for (; done < 3 * usual; ++done) {
    LetAllServe();
    ChangeUnion([&](server::Union& one) {
      for (server::Bounty& task : one.board) {
        // Gives the open ones to Ben as if he had taken them three hours ago and stopped after one
        // step of fifteen. They are begun, so they stay his, and something new has to hang beside
        // them.
        if (!task.IsOpen()) continue;
        task.userId = ben.Record().userId;
        task.begins = task.moved = int(Clock::WallSeconds()) - 3 * kHour;
        task.ends = int(Clock::WallSeconds()) + kDay;
        task.progress = 1;
        task.limit = 15;
      }
      // Makes the union due at once, so that the heartbeat reckons it anew without the clock being
      // moved. The day therefore stays the same through the whole loop.
      one.nextEvent = 0;
    });
    Beat(ann);
    LetAllServe();
    auto board = Board(ann).taskList;
    if (!std::ranges::count(board, 1, &OneUnionTaskData::state)) break;
    // Removes what Ben holds, so that the next round starts with the new task alone. The tasks
    // given out today must be counted elsewhere than on the board, or this would reset them.
    ChangeUnion(
        [](server::Union& one) { std::erase_if(one.board, [](auto& task) { return !task.IsOpen(); }); });
  }
  EXPECT_EQ(done, usual);
}

TEST_F(UnionLife, WhoDoesSomethingForResidentsStaysWithThem) {
  for (Guest* guest : {&ann, &ben, &eve}) ASSERT_EQ(guest->Try(Entering("1")), Guest::kGood);
  Crowd("1", 20);
  // Six days after entering, Ann and Ben each do one thing and Eve does nothing. With the time
  // added below it is more than a week for Eve and less than two days for the others.
  Clock::Step(6 * kDay);
  Request_City_BuildCost invest;
  invest.buildId = 1200;
  invest.buildCostCount = 1;
  EXPECT_EQ(ann.Try(invest), Guest::kGood);
  LetAllServe();
  auto board = Board(ben).taskList;
  auto open = std::ranges::find(board, 1, &OneUnionTaskData::state);
  ASSERT_NE(open, board.end());
  ASSERT_EQ(ben.Try(Of(&Request_Union_StartUnionTask::taskId, open->taskUid)), Guest::kGood);
  // The task is done but not claimed. Its day is over by the time of the check, and yet the claim
  // has to keep him in the union.
  GetOn(ben, open->limit);
  Clock::Step(kDay + 17 * kHour);
  EXPECT_EQ(Detail(ann).unionId, "1") << "she has invested";
  EXPECT_EQ(Detail(ben).unionId, "1") << "he can still claim what he has done";
  EXPECT_EQ(Detail(eve).unionId, "");
  EXPECT_EQ(eve.Try(Entering("1")), Guest::kGood) << "at once";
}

TEST_F(UnionLife, AmongResidentsThereIsAChoiceOfTasks) {
  auto open = [&] {
    int count = 0;
    // The heartbeat lets the union settle what is due before the open tasks are counted.
    Beat(ann);
    ChangeUnion(
        [&](server::Union& one) { count = int(std::ranges::count_if(one.board, &server::Bounty::IsOpen)); });
    return count;
  };
  auto take = [&](Guest& guest) {
    auto board = Board(guest).taskList;
    auto task = std::ranges::find(board, 1, &OneUnionTaskData::state);
    return guest.Try(Of(&Request_Union_StartUnionTask::taskId, task == board.end() ? 0 : task->taskUid));
  };
  for (Guest* guest : {&ann, &ben, &eve}) ASSERT_EQ(guest->Try(Entering("1")), Guest::kGood);
  LetAllServe();
  ChangeUnion([](server::Union& one) {
    int left = 0;
    // Keeps the first three open tasks and whatever is taken. The counter rises for open ones
    // alone, because the test before it ends the condition for the rest.
    std::erase_if(one.board, [&](const server::Bounty& task) { return task.IsOpen() && ++left > 3; });
  });
  for (Guest* guest : {&ben, &ann, &eve}) EXPECT_EQ(take(*guest), Guest::kGood);
  EXPECT_EQ(open(), 0);
  // A quarter of an hour is enough for three new ones. They also keep idle tasks safe here: after
  // four hours Ben still has his, where in a union with nothing else open it would have gone to
  // another.
  Clock::Step(kHour / 4);
  EXPECT_EQ(open(), 3) << "one for each that they keep";
  Clock::Step(4 * kHour);
  EXPECT_EQ(open(), 3) << "and no more";
  EXPECT_NE(ben.Record().unionTask.uid, 0) << "nobody takes his away";
}

TEST_F(UnionLife, MidnightBringsTasksAndMondayTheResult) {
  ASSERT_EQ(ann.Try(Entering("1")), Guest::kGood);
  std::set<int> before;
  // Remembers the uids and not the kinds, since the same kind may well hang there again tomorrow.
  for (auto& task : Board(ann).taskList) before.insert(task.taskUid);
  int64_t funds = ann.Ask<Response_Union_ScienceList>(Request_Union_ScienceList()).unionPoint;
  LetAllServe();
  // A task brings 20 coins and 50 points, so five make 100 coins and 250 points, and she rises to
  // manager.
  for (int i = 0; i < 5; ++i) Finish(ann);
  EXPECT_EQ(JobOf(ann), int(EUnionJob::Manager)) << "she has proved herself";
  int coins = ann.Record().data.unionCoin;
  EXPECT_EQ(coins, 5 * 20);
  auto ranked = ann.Ask<Response_Union_UnionTaskRankList>(Request_Union_UnionTaskRankList()).rankList;
  auto hers = std::ranges::find(ranked, ann.Record().userId, &OneUnionRankData::userId);
  ASSERT_NE(hers, ranked.end());
  EXPECT_EQ(hers->point, 5 * 50);
  EXPECT_EQ(ann.Ask<Response_Union_TaskResult>(Request_Union_TaskResult()).showFlag, 1) << "the week goes on";

  // Eight in the morning and sixteen hours make midnight. Whatever is open then must be new; tasks
  // that are taken may still be yesterday's.
  Clock::Step(16 * kHour);
  for (auto& task : Board(ann).taskList)
    if (task.state == 1) EXPECT_EQ(before.count(task.taskUid), 0u);
  // She does most of all until Monday.
  ChangeUnion([&](server::Union& one) { one.Find(ann.Record().userId)->points = 100'000; });
  // Saturday midnight and two days are the first second of Monday. The week is closed by then, and
  // showFlag 0 means that there is a result to show.
  Clock::Step(2 * kDay);
  auto result = ann.Ask<Response_Union_TaskResult>(Request_Union_TaskResult());
  EXPECT_EQ(result.showFlag, 0);
  EXPECT_EQ(result.userId, ann.Record().userId);
  EXPECT_GE(result.unionTaskLevel, 1);
  EXPECT_GT(result.unionPoint, 0);
  EXPECT_EQ(ann.Record().data.unionTaskCrownCount, 1);
  EXPECT_EQ(ann.Ask<Response_Union_TaskResult>(Request_Union_TaskResult()).showFlag, 1) << "once";
  EXPECT_LT(Board(ann).unionTaskPoint, 400) << "a new week";
  EXPECT_GT(ann.Ask<Response_Union_ScienceList>(Request_Union_ScienceList()).unionPoint, funds);
}

TEST_F(UnionLife, SciencesHelpWhoeverStays) {
  Gather({&ben});
  auto raise = [](Science kind) { return Of(&Request_Union_ScienceUpgrade::type, int(kind)); };
  for (auto& one : ann.Ask<Response_Union_ScienceList>(Request_Union_ScienceList()).scienceList)
    EXPECT_EQ(one.level, one.type == int(Science::UnionLevelUp)) << "a union begins at its first level";
  EXPECT_EQ(ann.Try(raise(Science::ResItem1Limit)), Refused::kNoMoney);
  ChangeUnion([](server::Union& one) {
    // Enough funds and a union of level 5, so that the refusals that follow are about Ben's job
    // and about the next level, not about money.
    one.funds = 5000;
    one.sciences[int(Science::UnionLevelUp)] = 5;
  });
  EXPECT_EQ(ben.Try(raise(Science::StoreBoxLimit)), Refused::kNotYours) << "managers do";
  int room = ben.Record().data.bagLimit;
  auto sciences = ann.Ask<Response_Union_ScienceUpgrade>(raise(Science::StoreBoxLimit));
  // The first level has cost 1100 of the 5000.
  EXPECT_EQ(sciences.unionPoint, 3900);
  EXPECT_THAT(sciences.scienceList, SizeIs(20)) << "the closed ones too";
  EXPECT_EQ(ann.Try(raise(Science::StoreBoxLimit)), Refused::kNotNow) << "the union is too small for more";
  // Ben did nothing himself. The larger bag reaches his record when he is next served, and his
  // client is told of it.
  Beat(ben);
  EXPECT_EQ(ben.Record().data.bagLimit, room + 5);
  EXPECT_FALSE(ben.Pushed<Response_User_DataChange>().empty());
  ben.Try(Request_Union_Leave());
  // Leaving takes the five places away at once, without a heartbeat in between.
  EXPECT_EQ(ben.Record().data.bagLimit, room) << "who leaves keeps nothing";
  for (auto& one : ben.Ask<Response_Union_ScienceList>(Request_Union_ScienceList()).scienceList)
    EXPECT_EQ(one.level, 0);
}

TEST_F(UnionLife, TwoManagersBuyNoLevelTwice) {
  Gather({&ben});
  ChangeUnion([&](server::Union& one) {
    // Money and the level of the union allow several steps, so the one refusal below can only come
    // from what a manager has last seen.
    one.funds = 50'000;
    one.sciences[int(Science::UnionLevelUp)] = 9;
    one.Find(ben.Record().userId)->job = int(EUnionJob::Manager);
  });
  auto raise = Of(&Request_Union_ScienceUpgrade::type, int(Science::StoreBoxLimit));
  // Both now know the same level. The request names a science but no level, so it means the one
  // after the level that its sender was last shown.
  for (Guest* one : {&ann, &ben}) one->Try(Request_Union_ScienceList());
  EXPECT_EQ(ann.Try(raise), Guest::kGood);
  // Ann's purchase has moved the science on since Ben looked. Carried out, his request would buy a
  // level that he has not asked for.
  EXPECT_EQ(ben.Try(raise), Refused::kOutOfStep);
  EXPECT_EQ(ann.Try(raise), Guest::kGood) << "she knows what she has bought";
  ben.Try(Request_Union_ScienceList());
  EXPECT_EQ(ben.Try(raise), Guest::kGood) << "now he means the next one";
}

TEST_F(UnionLife, SkillsEndByThemselves) {
  Gather({&ben});
  auto use = Of(&Request_Union_ScienceSkillUse::type, int(Science::ExploreSkill));
  EXPECT_EQ(ann.Try(use), Refused::kNotYours) << "not known yet";
  ChangeUnion([](server::Union& one) {
    one.funds = 5000;
    one.sciences[int(Science::ExploreSkill)] = 1;
    one.sciences[int(Science::AccelSkill)] = 1;
  });
  auto used = ann.Ask<Response_Union_ScienceSkillUse>(use);
  EXPECT_EQ(used.skill.time, 90 * kMinute);
  // The skill has cost 205 of the 5000.
  EXPECT_EQ(used.unionPoint, 4795) << "a tenth of its science";
  EXPECT_EQ(ann.Try(use), Refused::kOutOfStep) << "it is running";
  EXPECT_EQ(Beat(ben).newUnionSkillEvent, 1);
  auto speed = [&] { return server::JourneyBuffsOf(ben.Record(), 0, play.game->rules).unionSpeed; };
  EXPECT_EQ(speed(), 5);

  // Eve has to enter after the skill began, and within the same second the two could not be told
  // apart.
  Clock::Step(1);
  eve.Try(Entering(ann.Record().membership.unionId));
  for (auto& skill : eve.Ask<Response_Union_ScienceSkillList>(Request_Union_ScienceSkillList()).skillList)
    EXPECT_EQ(skill.time, 0) << "it is for those who were there";
  EXPECT_EQ(server::JourneyBuffsOf(eve.Record(), 0, play.game->rules).unionSpeed, 0);

  // Taken before the second skill starts, so it can be compared both with the faster time and with
  // the one after its end.
  int slow = ben.Ask<Response_Equip_Data>(Request_Equip_Data()).equipList.at(0).makeNeedTime;
  ann.Try(Of(&Request_Union_ScienceSkillUse::type, int(Science::AccelSkill)));
  Beat(ben);
  EXPECT_LT(ben.Pushed<Response_Equip_EquipInfoChange>().at(0).equipInfo.makeNeedTime, slow);
  // The second skill began one second after the first, so it ends exactly now and the first a
  // second ago. At its last second a skill is already over.
  Clock::Step(90 * kMinute);
  Beat(ben);
  EXPECT_EQ(speed(), 0);
  EXPECT_EQ(ben.Pushed<Response_Equip_EquipInfoChange>().at(0).equipInfo.makeNeedTime, slow) << "he is told";
}

TEST_F(UnionLife, WhatGrowsByASkillDoesSoWhileNobodyLooks) {
  Gather({&ben});
  int material = ann.Record().materials.at(0).itemId;
  for (Guest* guest : {&ann, &ben, &eve})
    Change(*guest, [&](server::Player& player) {
      // All three start from nothing at the same moment, so the counts at the end can be compared
      // directly.
      player.items[material] = 0;
      player.materials[0].lastCollectTime = int(Clock::WallSeconds());
    });
  ChangeUnion([](server::Union& one) {
    int now = int(Clock::WallSeconds());
    one.sciences[int(Science::ResSkill)] = 5;
    // Runs from the first minute to the ninth, so eight of the ten minutes are faster. Whoever is
    // reckoned in one go at the end must have the time split at both borders.
    one.skills.push_back({int(Science::ResSkill), 5, now + kMinute, now + 9 * kMinute});
  });
  // Ann is reckoned every minute and Ben not at all until the ten are over. Rounding in ten small
  // steps may cost her a little, hence the difference of 1 that is allowed.
  for (int minute = 0; minute < 10; ++minute) {
    Clock::Step(kMinute);
    Beat(ann);
  }
  auto grown = [&](Guest& guest) {
    // Eve is asked in the same way, but she is in no union and shows what grows without the skill.
    guest.Try(Request_Union_MessageInfoRefresh());
    Request_Resource_ProductionRefresh request;
    request.itemId = material;
    return guest.Ask<Response_Resource_ProductionRefresh>(request).production.count;
  };
  EXPECT_NEAR(grown(ben), grown(ann), 1) << "who was away has as much";
  EXPECT_GT(grown(ben), grown(eve)) << "and more than who is in no union";
}

TEST_F(UnionLife, ClicksInTheTownCountForAll) {
  Gather({&ben});
  constexpr int kSawmill = 1200;
  auto clicks = [&](Guest& guest) {
    for (const BuildData& one : guest.Ask<Response_City_BuildData>(Request_City_BuildData()).buildData)
      if (one.buildId == kSawmill) return std::pair(one.buildCostCount, one.oneSelfCostCount);
    return std::pair(-1, -1);
  };
  // Ben's numbers before anybody invests. The three towns are equally new, so they also serve for
  // Ann and Eve.
  auto [all, own] = clicks(ben);
  Request_City_BuildCost invest;
  invest.buildId = kSawmill;
  invest.buildCostCount = 1;
  EXPECT_EQ(ann.Try(invest), Guest::kGood);
  EXPECT_EQ(ann.Try(invest), Guest::kGood);
  // Her two clicks raise her own share and the total by two. If they also came back to her through
  // the union, the total would be four higher.
  EXPECT_EQ(clicks(ann), std::pair(all + 2, 2)) << "not twice for herself";
  EXPECT_EQ(clicks(ben), std::pair(all + 2, own));
  eve.Try(Entering(ann.Record().membership.unionId));
  // Eve enters after the clicks and sees the total without them; Ann is not in her ranking either.
  EXPECT_EQ(clicks(eve).first, all) << "what was before her is not hers";
  ben.Try(Request_Union_Leave());
  EXPECT_EQ(clicks(ben).first, all + 2) << "what is built stays";
  auto ranking =
      eve.Ask<Response_City_BuildingRankData>(Of(&Request_City_BuildingRankData::buildId, kSawmill));
  for (auto& line : ranking.buildTopList) EXPECT_NE(line.name, "Ann");
}

TEST_F(UnionLife, WhatAComradeInvestsComesOnTopOfWhatResidentsHave) {
  Gather({&ben});
  Request_City_BuildCost invest;
  invest.buildId = 1200;
  invest.buildCostCount = 100;  // whatever the level still needs
  // Of the hundred clicks those that the level needs are taken. In Ben's town they must be added
  // to what his residents have brought; if they took its place, his sawmill would stay below level
  // 2.
  EXPECT_EQ(ann.Ask<Response_City_BuildDataChanged>(invest).buildData.buildLevel, 2);
  for (const BuildData& one : ben.Ask<Response_City_BuildData>(Request_City_BuildData()).buildData)
    if (one.buildId == invest.buildId) EXPECT_EQ(one.buildLevel, 2);
}

// Newcomers invest for next to nothing what costs others a fortune.
TEST_F(UnionLife, ClicksCountByTheirGold) {
  constexpr int kSawmill = 1200, kClicks = 4;
  Gather({&ben, &eve});
  // A sawmill of level 9, where a click costs far more gold than in the new towns of the others.
  Change(ben, [](server::Player& player) { player.town = {{.id = kSawmill, .level = 9, .mine = 100}}; });
  auto theirs = [&](Guest& guest) {
    Beat(guest);
    int sum = 0;
    // Summed over the whole town, so a click that was credited to another building would be
    // noticed too.
    for (const server::TownBuilding& one : guest.Record().town) sum += one.comrades;
    return sum;
  };
  int before = theirs(ben);
  Request_City_BuildCost invest;
  invest.buildId = kSawmill;
  invest.buildCostCount = 1;
  for (int i = 0; i < kClicks; ++i) EXPECT_EQ(ann.Try(invest), Guest::kGood);
  // For Eve, whose level is the same as Ann's, a click is worth a click. For Ben the same gold is
  // less than one of his, so nothing is added.
  EXPECT_EQ(theirs(eve), kClicks);
  EXPECT_EQ(theirs(ben), before);
  // The other way round his gold would pay for many clicks in Eve's town, but one click counts as
  // one at most, and 4 becomes 5.
  EXPECT_EQ(ben.Try(invest), Guest::kGood);
  EXPECT_EQ(theirs(eve), kClicks + 1) << "no more than were made";
}

// Each of them brings what he has, and makes room for the next.
TEST_F(UnionLife, ACrowdThatComesAndGoesBuildsNobodysTown) {
  constexpr int kSawmill = 1200, kCrowd = 40;
  constexpr int kCounted = 15;  // what the gold of thirty buys him
  std::string id = Gather({&ben});
  Request_City_BuildCost invest;
  invest.buildId = kSawmill;
  invest.buildCostCount = 1;
  auto visit = [&](const std::string& unionId) {
    for (int i = 0; i < kCrowd; ++i) {
      Guest guest{play, Concat("device ", guest.number)};
      guest.LogIn();
      Change(guest, [](server::Player& player) { player.data.level = 20; });
      // These are EXPECT because the lambda returns a number, and an ASSERT can only leave a
      // function that returns nothing.
      EXPECT_EQ(guest.Try(Entering(unionId)), Guest::kGood);
      EXPECT_EQ(guest.Try(invest), Guest::kGood);
      EXPECT_EQ(guest.Try(Request_Union_Leave()), Guest::kGood);
    }
    Beat(ben);
    int sum = 0;
    for (const server::TownBuilding& one : ben.Record().town) sum += one.comrades;
    return sum;
  };
  // Forty guests have clicked, but fifteen count. The limit goes by what came in on one day, so
  // that a chain of short visits does not add up.
  EXPECT_EQ(visit(id), kCounted);
  ASSERT_EQ(ben.Try(Request_Union_Leave()), Guest::kGood);
  ASSERT_EQ(ben.Try(Entering("1")), Guest::kGood);
  // The second crowd on the same day adds nothing, although Ben sees it from another union: the
  // sum is still the fifteen he had.
  EXPECT_EQ(visit("1"), kCounted) << "another union brings no more";
  ASSERT_EQ(eve.Try(Entering("1")), Guest::kGood);
  // The next day lets more in. Eve has entered before it, so by now she is no passing guest.
  Clock::Step(kDay);
  int counted = visit("1");
  EXPECT_GT(counted, kCounted);
  // Today's crowd has already used what is open to visitors. Her clicks still have to arrive, so
  // the limit must not be one for the whole union.
  for (int i = 0; i < 20; ++i) EXPECT_EQ(eve.Try(invest), Guest::kGood);
  Beat(ben);
  EXPECT_GT(ben.Record().town.at(0).comrades, counted) << "who stays is not kept from it";
}

TEST_F(UnionLife, ARefusalChangesNeitherUnionNorPlayer) {
  std::string id = Gather({&ben});
  ChangeUnion([](server::Union& one) { one.funds = 5000; });
  // Founding and funding have to be finished by now: with the setting below the restarted server
  // refuses every request.
  play.game.reset();
  WriteFile(play.saved / "server.json", R"({"refusedOneIn": 1})");
  play.Restart();
  // These drafts are only read and never kept, so looking at the union does not change it.
  server::Union before = *server::UnionDrafts(play.game->unions, play.game->rules, 0).Find(id);
  server::Player player = ann.Record();
  Request_Union_KickOut kick;
  kick.targetId = ben.Record().userId;
  Request_Union_HelpMember help;
  help.helpAll = 1;
  const Request_Union_Leave leave;
  const auto research = Of(&Request_Union_ScienceUpgrade::type, int(Science::UnionTaskLimit));
  // Each of these would change the union, the player or both if it went through. After each
  // refusal the two are compared with their first state, so a change that was only half undone
  // shows at the request that caused it.
  for (const HttpMsgRqstBase* request :
       std::initializer_list<const HttpMsgRqstBase*>{&kick, &help, &leave, &research}) {
    EXPECT_EQ(ann.Try(*request), Refused::kServerFault) << request->GetCMD();
    EXPECT_TRUE(AreAlike(*server::UnionDrafts(play.game->unions, play.game->rules, 0).Find(id), before));
    EXPECT_TRUE(AreAlike(ann.Record().membership, player.membership));
  }
  // What is in memory could be right while something was already written. The restart reads the
  // union from what is stored and compares that as well.
  play.Restart();
  EXPECT_TRUE(AreAlike(*server::UnionDrafts(play.game->unions, play.game->rules, 0).Find(id), before))
      << "nor does the next start";
}

}  // namespace
