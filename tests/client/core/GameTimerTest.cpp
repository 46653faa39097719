/*
 * Steps a world in quarter seconds and counts in fired how often the callbacks of one GameTimer
 * run. The callbacks run inside World::Frame, so a test adds its timers, steps some frames and
 * then compares the count. Periods are measured in frame time, in server time or in whole frames.
 */
#include "client/core/GameTimer.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"

namespace game {
namespace {

class Timers : public testing::Test {
 protected:
  Timers() {
    Clock::SetWall(1'700'000'000'000);
    timer = Node::Create("timer")->Add<GameTimer>();
  }
  ~Timers() override {
    World::Clear();
    Clock::Reset();
  }
  // A quarter second is exact in binary, so four frames make precisely one second.
  void Frames(int count, double seconds = 0.25) {
    for (int i = 0; i < count; ++i) World::Frame(seconds);
  }
  std::function<void()> Count() {
    return [this] { ++fired; };
  }

  GameTimer* timer;
  int fired = 0;
};

TEST_F(Timers, FrameTimeFiresAfterItsPeriod) {
  EXPECT_EQ(timer->AddTimer(0.5f, 1, Count()), 1);
  EXPECT_EQ(timer->AddTimer(1, Count()), 2);
  Frames(1);
  EXPECT_EQ(fired, 0);
  Frames(1);
  EXPECT_EQ(fired, 1);
  EXPECT_FALSE(timer->GetTimer(1));
  // Twelve frames in all are 3 seconds, so the timer without a count has run at 1, 2 and 3.
  Frames(10);
  EXPECT_EQ(fired, 1 + 3);
}

TEST_F(Timers, ServerTimeDoesNotFollowTheFrames) {
  timer->setServerTime(5000);
  timer->AddTimer(2, 0, Count(), GameTimerType::byServerTime);
  // Game time stands still, yet eight frames of 0.25 move the server clock from 5000 to 5002.
  Clock::SetScale(0);
  Frames(7);
  EXPECT_EQ(fired, 0);
  Frames(1);
  EXPECT_EQ(fired, 1);
  EXPECT_EQ(timer->serverNow(), 5002);
  Frames(8);
  EXPECT_EQ(fired, 2);
}

TEST_F(Timers, FramesAreCounted) {
  int each = 0;
  timer->AddTimerFrame(0, 0, [&] { ++each; });
  // An interval of 1 skips a frame before each run, so the two runs fall on frames 2 and 4.
  int id = timer->AddTimerFrame(1, 2, Count());
  std::vector<int> after;
  for (int i = 0; i < 6; ++i) {
    Frames(1);
    after.push_back(fired);
  }
  EXPECT_EQ(after, (std::vector{0, 1, 1, 2, 2, 2}));
  EXPECT_EQ(each, 6);
  EXPECT_FALSE(timer->GetTimer(id));
}

TEST_F(Timers, AFrameVisitsAHundredAndTheNextOneTheRest) {
  for (int i = 0; i < 150; ++i) timer->AddTimerFrame(0, 0, Count());
  timer->AddTimer(
      1, 0, [] {}, GameTimerType::byServerTime);
  Frames(1);
  EXPECT_EQ(fired, 100);
  // Visits the 51 timers left over and stops at the end of the list; the third frame starts again
  // with the first hundred.
  Frames(1);
  EXPECT_EQ(fired, 150);
  Frames(1);
  EXPECT_EQ(fired, 250);
}

TEST_F(Timers, NewTimersDoNotHoldUpTheOthers) {
  timer->AddTimer(0.25f, Count());
  for (int i = 0; i < 4; ++i) {
    Frames(1);
    timer->AddTimer(100, [] {});
  }
  EXPECT_EQ(fired, 4);
}

TEST_F(Timers, EndByIdByOwnerAndByFailure) {
  auto owner = std::make_unique<Object>();
  // Declared first because the callback reads it by reference, long after AddTimer has returned
  // the number.
  int id = 0;
  id = timer->AddTimer(0.25f, [&] { ++fired, timer->RemoveTimer(id); });
  timer->AddTimer(owner.get(), 0.25f, 0, Count());
  int failing = timer->AddTimer(0.25f, [&] { ++fired, throw std::runtime_error("broken"); });
  Frames(1);
  EXPECT_EQ(fired, 3);
  EXPECT_FALSE(timer->GetTimer(id));
  EXPECT_FALSE(timer->GetTimer(failing));
  // Just the owned timer is left: the exception ended the failing one without leaving
  // World::Frame.
  Frames(1);
  EXPECT_EQ(fired, 4);
  owner.reset();
  Frames(1);
  EXPECT_EQ(fired, 4);
}

TEST_F(Timers, CallbacksMayClearAllTimers) {
  timer->AddTimer(0.25f, [this] {
    timer->clearAll();
    timer->AddTimer(0.25f, 1, Count());
  });
  Frames(1);
  Frames(1);
  EXPECT_EQ(fired, 1);
}

TEST_F(Timers, ANodeHasOneLoopTimer) {
  Node* node = Node::Create("view");
  LoopEventcomp* comp = timer->AddLoopTimerComp(node, 10, Count());
  // The same component takes the new settings: 20 frames are 5 seconds, too few for the period of
  // 10.
  EXPECT_EQ(timer->AddLoopTimerComp(node, 1, Count(), 2), comp);
  EXPECT_EQ(timer->AddLoopTimerComp(nullptr, 1, Count()), nullptr);
  Frames(20);
  EXPECT_EQ(fired, 2);
  EXPECT_FALSE(comp->Enabled());
}

}  // namespace
}  // namespace game
