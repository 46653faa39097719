/*
 * Checks when the player's store asks for the daily tasks again: when the day runs out, when an
 * answer is lost and when a reward is refused. Time passes only through World::Frame, so the
 * seconds are exact to a frame.
 */
#include "client/messages/Refused.h"
#include "client/stores/UserDataProxy.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

class DailyTaskTest : public StoreTest {
 protected:
  DailyTaskTest() {
    User().Clear();
    User().Init();
    EventController::inst()->AddListener(GameEventType::TaskEvent::TASK_GET_DATALIST, &User(),
                                         [this] { ++asked; });
  }
  ~DailyTaskTest() override { User().Clear(); }
  // How often the server was asked for the day meanwhile.
  int Pass(int seconds) {
    int before = asked;
    // Five frames of 0.2 seconds make one second.
    for (int i = 0; i < seconds * 5; ++i) World::Frame(0.2);
    return asked - before;
  }
  void BeginDay(int seconds) {
    Response_DailyTask_Data day;
    day.activeRefreshTime = seconds;
    Answer(day);
  }

  int asked = 0;
};

TEST_F(DailyTaskTest, ANewDayIsAskedForUntilItComes) {
  BeginDay(10);
  EXPECT_EQ(Pass(9), 0);
  // Seconds 9 to 12 contain the end of the day at 10. With no answer, the next five seconds bring
  // another request.
  EXPECT_EQ(Pass(3), 1);
  EXPECT_EQ(Pass(5), 1) << "the answer was lost";
  BeginDay(1000);
  EXPECT_EQ(Pass(20), 0);
  // A failed request is repeated within six seconds, although the day has almost 1000 left.
  NetworkEvent::inst()->OnFailed(Response_DailyTask_Data::wCmd);
  EXPECT_EQ(Pass(6), 1);
}

TEST_F(DailyTaskTest, WhatCannotBeDoneIsToldAndShownAnew) {
  BeginDay(1000);
  int told = 0;
  ListenerId listener = User().onTaskRefused.Add([&](int why) { told = why; });
  Response_DailyTask_Reward refused;
  refused.errorCode = int(Refused::kNotYours);
  Answer(refused);
  User().onTaskRefused.Remove(listener);
  EXPECT_EQ(told, int(Refused::kNotYours));
  EXPECT_EQ(asked, 1) << "it may have been paid already";
}

}  // namespace
}  // namespace game
