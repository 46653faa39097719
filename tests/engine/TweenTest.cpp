/*
 * Runs tweens frame by frame and checks the values they set, the order of their callbacks and the
 * ways to stop them; easing and curves are checked as plain functions. Time passes only through
 * World::Frame, so a tween set up in a test does not advance until frames are run. Callbacks write
 * to one string, which is then compared as a whole.
 */
#include <gtest/gtest.h>

#include "engine/animation/Tween.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

class TweenTest : public testing::Test {
 protected:
  // The world owns the nodes, so the fixture never deletes its own. The world is cleared while the
  // string that callbacks write to still exists.
  void TearDown() override { World::Clear(); }
  // Frames of a tenth of a second.
  static void Run(int frames) {
    for (int i = 0; i < frames; ++i) World::Frame(0.1);
  }
  // Notes one letter for each callback.
  Tween Noted(Tween tween) {
    return tween.OnStart([this] { calls += 's'; })
        .OnStep([this] { calls += '.'; })
        .OnLoop([this] { calls += 'l'; })
        .OnEnd([this] { calls += 'e'; });
  }

  Node* node = Node::Create("node");
  std::string calls;
};

TEST(Ease, StartsEndsAndLeansAsNamed) {
  struct Case {
    Ease ease;
    float quarter, half;
  } cases[] = {{Ease::kLinear, 0.25f, 0.5f},         {Ease::kInQuad, 0.0625f, 0.25f},
               {Ease::kOutQuad, 0.4375f, 0.75f},     {Ease::kInOutQuad, 0.125f, 0.5f},
               {Ease::kInCubic, 0.015625f, 0.125f},  {Ease::kOutCubic, 0.578125f, 0.875f},
               {Ease::kInQuart, 0.0039f, 0.0625f},   {Ease::kOutQuint, 0.7627f, 0.96875f},
               {Ease::kOutSine, 0.38268f, 0.70711f}, {Ease::kInOutSine, 0.14645f, 0.5f},
               {Ease::kOutExpo, 0.82322f, 0.96875f}, {Ease::kInCirc, 0.03175f, 0.13397f},
               {Ease::kOutCirc, 0.66144f, 0.86603f}, {Ease::kInBack, -0.06414f, -0.0877f},
               {Ease::kOutBack, 0.81741f, 1.0877f}};
  for (auto& c : cases) {
    // Both ends are exact, without tolerance, though the back curves leave the range between:
    // kInBack falls below 0 and kOutBack rises above 1.
    EXPECT_EQ(Eased(c.ease, 0), 0) << int(c.ease);
    EXPECT_EQ(Eased(c.ease, 1), 1) << int(c.ease);
    EXPECT_NEAR(Eased(c.ease, 0.25f), c.quarter, 1e-3) << int(c.ease);
    EXPECT_NEAR(Eased(c.ease, 0.5f), c.half, 1e-3) << int(c.ease);
  }
}

TEST(Curve, PassesThroughItsKeys) {
  Curve curve{{{0, 0, 0, 0}, {0.5f, 2, 0, 0}, {1, 1, 0, 0}}};
  EXPECT_EQ(curve.At(-1), 0);
  EXPECT_EQ(curve.At(0.25f), 1);
  EXPECT_EQ(curve.At(0.5f), 2);
  EXPECT_EQ(curve.At(2), 1);
  EXPECT_EQ(Curve().At(1), 0);
}

// The start is read when the delay is over, so x runs from 6, not 4, and is 8 half way. Axes with
// kKeep are never written, which is why y keeps the 9 set in the middle of the move.
TEST_F(TweenTest, MovesFromWhereItFindsTheNodeAfterTheDelay) {
  Tween tween = Tween::Move(node, {10, kKeep, kKeep}, 0.2f).Ease(Ease::kLinear).Delay(0.2f);
  node->SetPosition({4, 7, 1});
  Run(1);
  EXPECT_EQ(node->Position(), Vec3(4, 7, 1));
  node->SetPosition({6, 7, 1});
  Run(2);
  EXPECT_NEAR(node->Position().x, 8, 1e-3);
  node->SetPosition({0, 9, 1});
  Run(1);
  EXPECT_EQ(node->Position(), Vec3(10, 9, 1));
  EXPECT_FALSE(tween.IsPlaying());
}

TEST_F(TweenTest, StartValueHoldsDuringTheDelay) {
  Tween::Scale(node, 1, 0.1f).From(0.5).Delay(1);
  EXPECT_EQ(node->Scale(), Vec3(0.5f, 0.5f, 0.5f));
}

TEST_F(TweenTest, TurnsTheShortWayAndSpinsTheLongOne) {
  node->SetAngles({0, 0, 350});
  Tween::Turn(node, 10, 0.2f).Ease(Ease::kLinear);
  Run(1);
  // From 350 to 10 the short way is 20 forward, so half way is 360, which remainder() brings to 0.
  EXPECT_NEAR(std::remainder(node->Angles().z, 360.0f), 0, 1e-3);
  Run(1);
  EXPECT_EQ(node->Angles().z, 10);
  Tween::Spin(node, {1800, kKeep, kKeep}, 0.2f).Ease(Ease::kLinear);
  Run(1);
  EXPECT_NEAR(node->Angles().x, 900, 1e-2);
}

TEST_F(TweenTest, CallsBackInOrder) {
  struct Case {
    const char* what;
    float seconds, delay;
    int loops, frames;
    const char* calls;
  } cases[] = {
      {"one way", 0.2f, 0, 1, 5, "s..le"},
      {"after a delay", 0.1f, 0.25f, 1, 5, "s..le"},
      {"no length", 0, 0, 1, 2, "s.le"},
      {"three times", 0.1f, 0, 3, 5, "s.l..l..le"},
      {"without end", 0.1f, 0, -1, 3, "s.l..l..l."},
      {"without end or length", 0, 0, -1, 3, "s.l.l.l"},
  };
  for (auto& c : cases) {
    calls.clear();
    // Start and end are the same: the callbacks come nevertheless.
    Tween tween = Noted(Tween::Value(node, 3, 3, c.seconds, [](float v) { EXPECT_EQ(v, 3); }));
    tween.Delay(c.delay).Loops(c.loops);
    // Slightly more than 0.1, so rounding cannot leave an end just short of its frame. In "three
    // times" the first frame gives "s.l." because the rest of its time already steps the next
    // loop. Loops without length run once a frame, or they would never return.
    for (int i = 0; i < c.frames; ++i) World::Frame(0.1001);
    EXPECT_EQ(calls, c.calls) << c.what;
    tween.Kill();
  }
}

TEST_F(TweenTest, GoesThereAndBack) {
  Tween::Move(node, {10, 0}, 0.4f).Loops(2, true);
  Run(4);
  EXPECT_NEAR(node->Position().x, 10, 0.5f);
  Run(2);
  // The way back runs the same easing in reverse: at half its time the curve stands at 0.75, so x
  // is 7.5. Easing anew from 10 would give 2.5.
  EXPECT_NEAR(node->Position().x, 7.5f, 0.2f);
  Run(3);
  EXPECT_EQ(node->Position().x, 0);
}

TEST_F(TweenTest, CountsWholeNumbersExactly) {
  // This is 2^53 + 1, the first whole number that a double cannot hold, so the end must not pass
  // through one.
  int64_t last = -1, most = 9'007'199'254'740'993;
  Tween::Count(node, 0, most, 0.2f, [&](int64_t n) { last = n; }).Ease(Ease::kLinear);
  Run(1);
  EXPECT_NEAR(double(last), double(most) / 2, 1e9);
  Run(2);
  EXPECT_EQ(last, most);
}

TEST_F(TweenTest, IsReachedByHandleTargetAndName) {
  struct Case {
    const char* what;
    std::function<void(Tween)> act;
    float x;
    const char* calls;
    bool playing;
  } cases[] = {
      {"kill handle", [](Tween t) { t.Kill(); }, 5, "s.", false},
      {"kill target", [this](Tween) { Tween::Kill(node); }, 5, "s.", false},
      {"kill name", [](Tween) { Tween::Kill("Do_1"); }, 5, "s.", false},
      {"another name", [](Tween) { Tween::Kill("DO_1"); }, 6, "s..", true},
      {"complete handle", [](Tween t) { t.Complete(); }, 10, "s..le", false},
      {"complete target", [this](Tween) { Tween::Complete(node); }, 10, "s..le", false},
      {"complete name", [](Tween) { Tween::Complete("Do_1"); }, 10, "s..le", false},
      {"pause", [](Tween t) { t.Pause(); }, 5, "s.", false},
      {"resume", [this](Tween) { Tween::Pause(node), Tween::Resume("Do_1"); }, 6, "s..", true},
  };
  for (auto& c : cases) {
    node->SetPosition({});
    calls.clear();
    Tween tween = Noted(Tween::Move(node, {10, 0}, 1).Ease(Ease::kLinear).Id("Do_1"));
    World::Frame(0.5);
    c.act(tween);
    EXPECT_EQ(tween.IsPlaying(), c.playing) << c.what;
    EXPECT_EQ(Tween::IsPlaying(node), c.playing) << c.what;
    EXPECT_EQ(Tween::IsPlaying("Do_1"), c.playing) << c.what;
    World::Frame(0.1);
    EXPECT_NEAR(node->Position().x, c.x, 1e-3) << c.what;
    EXPECT_EQ(calls, c.calls) << c.what;
    // A paused tween would otherwise live on and be found by the next case through the same node
    // and name.
    tween.Kill();
  }
}

TEST_F(TweenTest, EndsWithItsTargetAndCallbacksWithTheirOwner) {
  struct Owner : Object {};
  auto owner = std::make_unique<Owner>();
  Noted(Tween::Move(node, {1, 0}, 1));
  Node* other = Node::Create("other");
  // The callback is tied to the owner but the movement to the node, so without the owner the node
  // still arrives, silently.
  Tween::Move(other, {1, 0}, 0.2f).OnEnd(owner.get(), [&] { calls += '!'; });
  node->DestroyNow();
  owner.reset();
  Run(4);
  EXPECT_EQ(calls, "");
  EXPECT_EQ(other->Position().x, 1);
  EXPECT_FALSE(Tween::Move(nullptr, {}, 1).OnEnd([] {}).IsPlaying());
}

TEST_F(TweenTest, CallbacksMayEndAndBeginTweens) {
  // A press: small, then back; pressed again half way.
  auto press = [&] {
    Tween::Complete(node);
    Tween::Scale(node, 0.8f, 0.1f).From(1).OnEnd([this] {
      Tween::Scale(node, 1, 0.1f).OnEnd([this] { calls += 'p'; });
    });
  };
  // After one frame the first press is on its way back, so the second press completes that part
  // and brings the first "p" at once.
  press();
  Run(1);
  press();
  EXPECT_EQ(calls, "p");
  Run(4);
  EXPECT_EQ(calls, "pp");
  EXPECT_EQ(node->Scale().x, 1);

  Tween self = Tween::Wait(node, 1);
  // Complete brings a last step of its own, so it is called again from within itself, yet the end
  // must come once. That end destroys the node, and the second tween must go with it before it
  // starts.
  self.OnStep([&] { self.Complete(); }).OnEnd([&] { node->DestroyNow(), calls += 'd'; });
  Tween::Move(node, {5, 0}, 1).OnStart([&] { ADD_FAILURE() << "its node is gone"; });
  Run(2);
  EXPECT_EQ(calls, "ppd");
}

// The path is 1 + 3 = 4 long and takes 0.4 seconds, so each frame covers 1 whatever the length of
// a part. The first frame reaches point 1, the fourth point 2.
TEST_F(TweenTest, WalksAlongPointsAtAnEvenSpeed) {
  std::string points;
  Tween::MoveAlong(node, {{0, 0}, {1, 0}, {1, 3}}, 0.4f)
      .Ease(Ease::kLinear)
      .OnPoint([&](int i) { points += ToText(i); })
      .OnStart([&] { points += 's'; });
  const char* reached[] = {"s01", "s01", "s01", "s012"};
  for (int i = 0; i < 4; ++i) {
    World::Frame(0.1001);
    EXPECT_NEAR(node->Position().x, 1, 1e-3);
    EXPECT_NEAR(node->Position().y, i, 1e-2);
    EXPECT_EQ(points, reached[i]);
  }
}

}  // namespace
}  // namespace engine
