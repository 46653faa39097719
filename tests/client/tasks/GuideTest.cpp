/*
 * Checks how the guide store picks its step, moves on and ends, and what it tells the rest of the
 * game. A step is set from a saved number, completeCheck leads to the next one, and replies
 * through NetworkEvent decide what counts as stored. The tests use the game's own guide table, so
 * the step numbers are real ones.
 */
#include <gtest/gtest.h>

#include "client/config/WorldParConfig.h"
#include "client/core/EventController.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/GuideNews.h"
#include "client/stores/UserDataProxy.h"
#include "engine/scene/World.h"
#include "tests/client/config/GameTables.h"

namespace game {
namespace {

constexpr int kFirst = 101, kSecond = 105, kLast = 2001;

class GuideTest : public testing::Test {
 protected:
  GuideTest() {
    tablefixture::UseGameTables();
    GuideConfigManager::inst()->InitCSVConfig();
    WorldParConfigManager::inst()->InitCSVConfig();
    UserDataProxy::inst()->Init();
    store->Clear();
    store->Init();
  }
  ~GuideTest() override {
    store->Clear();
    NetworkEvent::inst()->clear();
    World::Clear();
  }
  GuideDataProxy* store = GuideDataProxy::inst();
  // Refers to the store's own record, so the tests see each change at once, even after Clear. It
  // is declared behind store because it is initialised from it.
  GuideInfo& guide = store->CurInfo();
};

TEST_F(GuideTest, BeginsWhereThePlayerWas) {
  struct {
    int saved, step;
    // A player with nothing saved starts at the first step. A number the table does not know
    // leaves no step and counts as over, so nobody gets stuck in a lesson that does not exist.
    bool isOver;
  } cases[] = {{0, kFirst, false},
               {kSecond, kSecond, false},
               {GuideDataProxy::kFinished, GuideDataProxy::kFinished, true},
               {123456, 0, true}};
  for (auto& [saved, step, isOver] : cases) {
    store->Clear();
    store->setGuideData(saved);
    EXPECT_EQ(guide.m_curCfg ? guide.m_curCfg->id : 0, step) << saved;
    EXPECT_EQ(guide.isAllOver, isOver) << saved;
  }
}

TEST_F(GuideTest, EndsBehindItsLastStep) {
  store->setGuideData(kFirst);
  // The step he is at already counts as finished, and only later ones do not.
  EXPECT_TRUE(guide.JudgeIsFinishById(kFirst));
  EXPECT_FALSE(guide.JudgeIsFinishById(kSecond));
  guide.completeCheck();
  EXPECT_TRUE(guide.JudgeIsFinishById(kSecond));
  // An unknown number is never finished while the guide runs.
  EXPECT_FALSE(guide.JudgeIsFinishById(kLast) || guide.JudgeIsFinishById(123456));
  // The bound turns a chain of steps that leads back to itself into a failure instead of an
  // endless loop.
  for (int steps = 0; !guide.isAllOver; guide.completeCheck()) ASSERT_LT(++steps, 100) << "it goes round";
  EXPECT_TRUE(guide.JudgeIsFinishById(kLast));
}

TEST_F(GuideTest, TheServerEndsItToo) {
  store->setGuideData(kFirst);
  auto answer = [&](int step) {
    auto reply = std::make_shared<Response_User_SetGuide>();
    reply->guideId = step;
    NetworkEvent::inst()->OnSuccess(Response_User_SetGuide::wCmd, reply);
    return guide.isAllOver;
  };
  Object listener;
  int ends = 0;
  EventController::inst()->AddListener(GuideNews::kOver, &listener, [&] { ++ends; });
  EXPECT_FALSE(answer(kSecond));
  EXPECT_TRUE(answer(GuideDataProxy::kFinished));
  auto news = std::make_shared<Response_User_SkipGuide>();
  news->guideId = GuideDataProxy::kFinished;
  // The guide is over already, so this must not raise the event a second time.
  NetworkEvent::inst()->OnSuccess(news->wCmd, news);
  EXPECT_EQ(ends, 1) << "a server that begins anew says it again";
}

// What follows the lesson begins only once the server knows of its end.
TEST_F(GuideTest, ARefusedStepBeginsButIsNotTakenForStored) {
  Object listener;
  int begun = 0, stored = 0;
  EventController::inst()->AddListener(GuideNews::kBegins, &listener, [&] { ++begun; });
  EventController::inst()->AddListener(GuideNews::kStored, &listener, [&] { ++stored; });
  auto answer = [](int step, int errorCode) {
    auto reply = std::make_shared<Response_User_SetGuide>();
    reply->guideId = step;
    reply->errorCode = errorCode;
    NetworkEvent::inst()->OnSuccess(Response_User_SetGuide::wCmd, reply);
  };
  // He stands at the last step, and the server still has to confirm it.
  store->setGuideData(kLast);
  answer(0, 1);
  // A success, but for step 101 while he is at 2001. It lets him go on without counting as stored.
  answer(kFirst, 0);
  EXPECT_EQ(begun, 2) << "on the way he goes on";
  EXPECT_EQ(stored, 0) << "the server knows an older one";
  answer(kLast, 0);
  EXPECT_EQ(stored, 1);
  // Moves on to the End entry, where a refusal still lets him go on but must not be reported as
  // stored.
  guide.completeCheck();
  ASSERT_TRUE(guide.m_curCfg->Is(K_Guide_Type::End));
  answer(0, 1);
  EXPECT_EQ(begun, 3);
  EXPECT_EQ(stored, 1);
}

}  // namespace
}  // namespace game
