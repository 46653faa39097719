/*
 * Checks that the stores for tasks ask again for what is due, refused or lost. The test runs
 * frames by hand, counts the events or records the requests that follow, and answers or stays
 * silent as the server might. The last test does the same for three stores at once, with requests
 * that would otherwise be sent only at the login.
 */
#include "client/config/GameFacts.h"
#include "client/messages/Refused.h"
#include "client/stores/MainLineDataProxy.h"
#include "client/stores/SevenDayGoalDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

class DailyTasksTest : public StoreTest {
 protected:
  DailyTasksTest() {
    User().Clear();
    User().Init();
    EventController::inst()->AddListener(GameEventType::TaskEvent::TASK_GET_DATALIST, &User(),
                                         [this] { ++asked; });
  }
  ~DailyTasksTest() override { User().Clear(); }
  // Starts counting from zero each time, so a result covers only its own stretch of time.
  int AskedWithin(int seconds) {
    asked = 0;
    for (int i = 0; i < seconds * 10; ++i) World::Frame(0.1);
    return asked;
  }
  int asked = 0;
};

TEST_F(DailyTasksTest, WhatIsDueIsAskedForUntilItComes) {
  Response_DailyTask_Data day;
  day.activeRefreshTime = 1000;
  // One refresh is left, so the refreshTime of 3 must cause no request in the 20 seconds below.
  day.refreshNumber = 1;
  day.refreshTime = 3;  // of no interest while there are some
  Answer(day);
  EXPECT_EQ(AskedWithin(20), 0);
  day.nextTime = 10;
  Answer(day);
  EXPECT_EQ(AskedWithin(9), 0);
  // Covers seconds 9 to 11, in which the nextTime of 10 runs out.
  EXPECT_EQ(AskedWithin(2), 1);
  EXPECT_EQ(AskedWithin(5), 1) << "the answer was lost";
  // Zero means that nothing is to come, not that something is due now.
  day.nextTime = 0;
  Answer(day);
  EXPECT_EQ(AskedWithin(20), 0);
}

TEST_F(DailyTasksTest, ATaskThatCannotBeClaimedIsToldAndLookedUp) {
  int told = 0;
  ListenerId listener = User().onTaskRefused.Add([&](int why) { told = why; });
  Response_DailyTask_Reward refused;
  refused.errorCode = int(Refused::kNotYours);
  Answer(refused);
  EXPECT_EQ(told, int(Refused::kNotYours));
  EXPECT_EQ(asked, 1) << "it may have been paid already";
  User().onTaskRefused.Remove(listener);
}

// Nobody asks for these a second time by himself.
TEST_F(DailyTasksTest, WhatWasLostAtTheLoginIsAskedForAgain) {
  // The fixture does not restore gameFacts, so the old function is kept here and put back at the
  // end.
  auto isLoggedIn = std::exchange(gameFacts.isLoggedIn, [] { return true; });
  MainLineDataProxy::inst()->Init();
  SevenDayGoalDataProxy::inst()->Init();
  std::set<int> sent;
  ListenerId listener = NetworkEvent::inst()->onSendRequest.Add(
      [&](const std::shared_ptr<HttpMsgRqstBase>& request) { sent.insert(request->GetCMD()); });
  std::set<int> lost{Request_User_MainTask::wCmd, Request_Activity_SevenDayCheck::wCmd,
                     Request_DailyTask_Data::wCmd};
  // OnFailed takes the number of the reply, which for these three is one above that of the
  // request.
  for (int request : lost) NetworkEvent::inst()->OnFailed(request + 1);
  AskedWithin(2);
  EXPECT_EQ(sent, lost);
  // The first answers change the player's record, which the server may fail to do.
  sent.clear();
  Response_User_MainTask line;
  Response_Activity_SevenDayCheck days;
  line.errorCode = days.errorCode = int(Refused::kServerFault);
  Answer(line);
  Answer(days);
  AskedWithin(6);
  // The daily tasks were not refused, so they must not be asked for again. The other two are,
  // although a reply did arrive.
  EXPECT_EQ(sent, (std::set<int>{Request_User_MainTask::wCmd, Request_Activity_SevenDayCheck::wCmd}));
  MainLineDataProxy::inst()->Clear();
  NetworkEvent::inst()->onSendRequest.Remove(listener);
  gameFacts.isLoggedIn = isLoggedIn;
}

}  // namespace
}  // namespace game
