/*
 * Answers a claim for a task's reward with an error, and checks that the store tells its listeners
 * the error code and asks for the task list exactly once.
 */
#include "client/messages/Refused.h"
#include "client/stores/UserDataProxy.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

TEST_F(StoreTest, ATaskThatCannotBeClaimedIsToldAndLookedUp) {
  User().Init();
  int asked = 0, told = 0;
  EventController::inst()->AddListener(GameEventType::TaskEvent::TASK_GET_DATALIST, &User(), [&] { ++asked; });
  // It writes to a local by reference, so it is removed before the test returns.
  ListenerId listener = User().onTaskRefused.Add([&](int why) { told = why; });
  Response_DailyTask_Reward refused;
  refused.errorCode = int(Refused::kNotYours);
  Answer(refused);
  EXPECT_EQ(told, int(Refused::kNotYours));
  EXPECT_EQ(asked, 1) << "it may have been paid already";
  User().onTaskRefused.Remove(listener);
  User().Clear();
}

}  // namespace
}  // namespace game
