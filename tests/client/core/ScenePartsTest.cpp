/*
 * Puts single scene components on a node, lets simulated time pass and reads what they did to the
 * node, its text or its tint. Wait steps short frames, so a test can look at a component halfway
 * as well as at its end. Components that follow the time of day read the wall clock, which the
 * tests set by hand. The fixture clears the world and the clock afterwards.
 */
#include "client/core/SceneParts.h"

#include <gtest/gtest.h>

#include <thread>

#include "client/config/CsvCatalog.h"
#include "client/config/MediaConfig.h"
#include "client/core/Daylight.h"
#include "client/core/EffectManager.h"
#include "client/core/TimeUtils.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"

namespace game {
namespace {

class ScenePartsTest : public testing::Test {
 protected:
  ~ScenePartsTest() override {
    World::Clear();
    Clock::Reset();
  }
  static void Wait(float seconds) {
    // The margin absorbs the rounding of repeated subtraction, which could otherwise add a frame.
    for (; seconds > 0.001f; seconds -= 0.05f) World::Frame(0.05);
  }
  Node* node = Node::Create("thing");
};

TEST_F(ScenePartsTest, ATextAppearsLetterByLetter) {
  auto* text = node->Add<Text>();
  auto* writer = node->Add<Typewriter>();
  std::vector<float> steps;
  int ends = 0;
  writer->StartTweenString(
      "悬崖ab", 0.1f, [&] { ++ends; }, [&](float share) { steps.push_back(share); });
  EXPECT_EQ(text->shown, 0);
  Wait(0.5f);
  EXPECT_GT(text->shown, 1);
  EXPECT_LT(text->shown, 4);
  // The whole text of four letters shows at once, but the end is reported later: not yet after 0.2
  // seconds, but within 0.5. Then shown becomes -1.
  writer->GoToEnd();
  Wait(0.2f);
  EXPECT_EQ(text->shown, 4);
  EXPECT_EQ(ends, 0);
  Wait(0.3f);
  EXPECT_EQ(text->shown, -1);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(steps.back(), 1);
}

TEST_F(ScenePartsTest, TheLightFollowsTheClock) {
  auto data = std::make_shared<AnimatorData>();
  data->start = "day";
  data->clips["day"] = {.length = 24};
  data->states["day"] = {"day"};
  // Keeps the components from starting until the animator has its data.
  node->SetActive(false);
  auto* animator = node->Add<Animator>();
  animator->data = data;
  // Half past the hour: the third quarter.
  Clock::SetWall(30 * 60 * 1000);
  node->Add<ScenesLightTimeAnimi>();
  node->SetActive(true);
  Wait(1);
  EXPECT_NEAR(animator->StateTime(), 0.75f, 0.01f);
  // Minute 46 lies in the fourth quarter, so the target is 4/4 = 1. The animator runs there
  // gradually and then stops.
  Clock::SetWall(46 * 60 * 1000);
  Wait(12);
  EXPECT_GT(animator->StateTime(), 0.75f) << "on its way";
  Wait(10);
  EXPECT_NEAR(animator->StateTime(), 1, 0.02f);
  EXPECT_EQ(animator->speed, 0);
}

TEST_F(ScenePartsTest, AnEffectGoesWhenItsTimeIsOver) {
  CSVParser::SetSource(TablesIn(kPackedTables));
  VFXConfigManager::inst()->InitCSVConfig();
  Ref<GameEffect> effect;
  auto await = [&] {
    // Loading takes real time, hence the sleep; the frames are tiny so that hardly any simulated
    // time passes meanwhile.
    for (int i = 0; i < 2000 && !effect; ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      World::Frame(0.001);
    }
    return bool(effect);
  };
  EffectManager::inst()->Spawn(3001, {}, [&](GameEffect* made) { effect = made; });
  ASSERT_TRUE(await());
  EXPECT_FALSE(effect->GetNode()->ActiveSelf()) << "whoever asked places it first";
  effect->speedRatio = 2;
  effect->GetNode()->SetActive(true);
  // At double speed 1.5 seconds last 0.75, so the effect is alive after 0.6 and gone after 0.9.
  Wait(0.6f);
  EXPECT_TRUE(effect);
  Wait(0.3f);
  EXPECT_FALSE(effect) << "a second and a half at double speed";
  // The Ref became empty with the first effect, so await really waits for the second one.
  EffectManager::inst()->Spawn(3020, {}, [&](GameEffect* made) { effect = made; });
  ASSERT_TRUE(await());
  effect->GetNode()->SetActive(true);
  Wait(5);
  EXPECT_TRUE(effect) << "a glow stays";
}

TEST_F(ScenePartsTest, TreesSwayAboutTheirFeet) {
  node->SetPosition({3, 2});
  node->SetAngles({0, 0, 10});
  Node* neighbour = Node::Create("neighbour");
  neighbour->SetPosition({4, 2});
  for (Node* tree : {node, neighbour}) tree->Add<Sway>();
  float least = 90, most = -90, apart = 0;
  for (int i = 0; i < 72; ++i) {
    Wait(0.05f);
    // The sway is added to the angle the tree already had, so 10 is taken off; the neighbour
    // started at 0.
    float turn = node->Angles().z - 10;
    least = std::min(least, turn);
    most = std::max(most, turn);
    apart = std::max(apart, std::abs(turn - neighbour->Angles().z));
  }
  EXPECT_NEAR(least, -1.2f, 0.02f);
  EXPECT_NEAR(most, 1.2f, 0.02f);
  EXPECT_GT(apart, 0.3f) << "not all at once";
  EXPECT_EQ(node->WorldPosition(), (Vec3{3, 2}));
}

TEST_F(ScenePartsTest, ASwayingChestRattlesNowAndThen) {
  auto* chest = node->Add<Sway>();
  chest->degrees = 2;
  chest->seconds = 0.2f;
  chest->every = 4;
  int moving = 0;
  // 160 frames are 8 seconds, two rounds of 4. Each moves for 0.6 seconds, 12 frames, so 24 are
  // expected; the lower limit allows for frames in which the chest passes through its rest
  // position.
  for (int i = 0; i < 160; ++i) {
    World::Frame(0.05);
    moving += std::abs(node->Angles().z) > 0.01f;
  }
  EXPECT_GE(moving, 10);
  EXPECT_LE(moving, 26) << "0.6 seconds of 4";
}

TEST_F(ScenePartsTest, EveningsComeSlowly) {
  auto* light = node->Add<Daylight>();
  light->evening = {0.5f, 0.5f, 1};
  Node* lamp = Node::Create("lamp", node);
  lamp->Add<AfterDark>();
  int midnight = TimeUtils::GetTodayStartSecs();
  for (auto [hour, darkness] : {std::pair{3.0, 1.0f}, {6.75, 0.5f}, {12, 0}, {18.75, 0.5f}, {23, 1}}) {
    Clock::SetWall(int64_t(midnight + hour * TimeUtils::HOUR_SECS) * 1000);
    // Called directly, so the result depends on the clock and not on the time since the last
    // frame.
    light->Update();
    EXPECT_FLOAT_EQ(Daylight::darkness, darkness) << hour;
    EXPECT_FLOAT_EQ(Scope::Of(node).tint.r, 1 - darkness / 2) << hour;
    // The lamp keeps the default colour although its parent is tinted; just its alpha follows the
    // darkness.
    EXPECT_EQ(Scope::Of(lamp).tint, Color().WithAlpha(darkness)) << hour;
  }
}

}  // namespace
}  // namespace game
