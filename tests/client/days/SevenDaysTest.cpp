/*
 * Checks the store behind the seven days of goals: their order, the red dot, when the whole event
 * counts as over and when a new day is asked for. Check sends a full answer through the same
 * reading as a real message, and the tests then look at the store, at the saved setting and at
 * asked, which counts the requests the store calls for. Whether the event is over is kept in the
 * device settings under the user's id, so the fixture sets a fixed id and clears that value before
 * Init.
 */
#include "client/stores/SevenDayGoalDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/net/MessageBody.h"
#include "engine/base/Settings.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using State = ESevenDayTaskState;
using Days = GameEventType::SevenDayGoalEvent;

class SevenDayStoreTest : public StoreTest {
 protected:
  SevenDayStoreTest() {
    tablefixture::UseGameTables();
    SevenDayTaskConfigManger::inst()->InitCSVConfig();
    SevenDayAwardConfigManager::inst()->InitCSVConfig();
    DeviceSettings().SetInt("77SevenDayState", 0);
    store->Init();
    EventController::inst()->AddListener(Days::REQUEST_SEVENDAYCHECK, [this] { ++asked; });
  }
  ~SevenDayStoreTest() override {
    store->Clear();
    // The function is shared by the whole program, so the one from before is put back.
    gameFacts.userId = userId;
  }
  // Goals are numbered from 100 times the day plus 1, so day 1 has 101, 102 and so on.
  static SevenDayTask Day(int id, State state, std::vector<State> goals = {}) {
    SevenDayTask day;
    day.taskListId = id;
    day.taskListState = int(state);
    for (size_t i = 0; i < goals.size(); ++i) {
      OneDayTask goal;
      goal.id = 100 * id + 1 + int(i);
      goal.limit = 10;
      goal.state = int(goals[i]);
      day.taskList.push_back(goal);
    }
    return day;
  }
  void Check(std::vector<SevenDayTask> days, bool hasPass = false, int refreshTime = 99999) {
    Response_Activity_SevenDayCheck reply;
    reply.sevenDayList = std::move(days);
    reply.sevenDayFlag = hasPass;
    reply.refreshTime = refreshTime;
    reply.nowDay = 1;
    // As it travels: it knows which fields came.
    NetworkEvent::inst()->OnSuccess(reply.wCmd, ReadResponse(MessageText(reply)));
  }
  // Writes the goals as the last digits of their ids, from top to bottom: 104 before 103 reads as
  // "43".
  std::string Order() {
    std::string order;
    for (auto& goal : store->GetDataByDayIndex(1)->sevenDayList()) order += ToText(goal->id % 100);
    return order;
  }
  void Pass(int seconds) {
    for (int i = 0; i < seconds; ++i) World::Frame(1);
  }

  // Runs before the constructor's body, so the id is already 77 when Init is called.
  std::function<std::string()> userId = std::exchange(gameFacts.userId, [] { return "77"; });
  SevenDayGoalDataProxy* store = SevenDayGoalDataProxy::inst();
  int asked = 0;
};

TEST_F(SevenDayStoreTest, WhatCanBeTakenStandsAboveAndLightsTheDot) {
  Check({Day(1, State::Doing, {State::VIPRewarded, State::Rewarded, State::Doing, State::CanReward})});
  EXPECT_EQ(Order(), "4321");
  EXPECT_TRUE(store->isShowRedPoint());
  // Goals 3 and 4 are equal and keep their order; below them come those already taken, with the
  // one that was taken with the pass last.
  Check({Day(1, State::CanReward, {State::VIPRewarded, State::Rewarded, State::Doing, State::Doing})});
  EXPECT_EQ(Order(), "3421");
  EXPECT_FALSE(store->isShowRedPoint()) << "a chest alone only with the pass";
  // With the pass there is more to take from goal 2, so it moves from the third place to the top.
  Check({Day(1, State::CanReward, {State::VIPRewarded, State::Rewarded, State::Doing, State::Doing})}, true);
  EXPECT_EQ(Order(), "2341");
  EXPECT_TRUE(store->isShowRedPoint());
  Check({Day(1, State::NotUnlock, {State::CanReward})}, true);
  EXPECT_FALSE(store->isShowRedPoint()) << "its day has not come";
}

TEST_F(SevenDayStoreTest, OnlyWhatTheServerSaysEndsThem) {
  std::vector<SevenDayTask> over;
  // Seven days with everything taken would be the end, but the next two answers must not be read
  // that way.
  for (int day = 1; day <= 7; ++day) over.push_back(Day(day, State::VIPRewarded));
  Check({});
  EXPECT_FALSE(store->isAllOver) << "an answer without days";
  over.push_back(Day(8, State::Doing));
  Check(over);
  EXPECT_FALSE(store->isAllOver) << "a day that the tables lack";
  over.pop_back();
  Check(over);
  EXPECT_TRUE(store->isAllOver);
  EXPECT_EQ(DeviceSettings().GetInt("77SevenDayState"), 1);
}

TEST_F(SevenDayStoreTest, APassThatIsPaidLateOpensThemAgain) {
  // The end is reached without the pass here, so that the payment below has something to reopen.
  Check({Day(1, State::VIPRewarded)});
  ASSERT_TRUE(store->isAllOver);
  Response_Activity_SevenDayChange paid;
  paid.sevenDayFlag = 1;
  Answer(paid);
  EXPECT_FALSE(store->isAllOver);
  EXPECT_EQ(DeviceSettings().GetInt("77SevenDayState"), 0);
  EXPECT_EQ(asked, 1);
}

TEST_F(SevenDayStoreTest, ARefusedClaimIsLookedInto) {
  Response_Activity_SevenDayReward goal;
  Response_Activity_SevenDayListReward day;
  // Each refusal leads to a request of its own, which makes two.
  goal.errorCode = day.errorCode = 1;
  Answer(goal);
  Answer(day);
  EXPECT_EQ(asked, 2);
}

TEST_F(SevenDayStoreTest, ANewDayIsAskedForOnTheServersClock) {
  Check({Day(1, State::Doing)}, false, 20);
  Pass(19);
  EXPECT_EQ(asked, 0);
  // This answer names a far later time, but the 20 seconds from the first one still hold: 19 and 2
  // make 21, and the request has gone out.
  Check({Day(1, State::Doing)});
  Pass(2);
  EXPECT_EQ(asked, 1) << "what comes stays, whatever another answer says";
  Check({Day(1, State::Doing)});
  // The first time was used up by that request, and the later answers set one far beyond these 20
  // seconds.
  Pass(20);
  EXPECT_EQ(asked, 1) << "no further day comes";
}

}  // namespace
}  // namespace game
