/*
 * Plays fingers on a screen of 1000 by 1000 pixels and compares what the objects under them write
 * down. Touches::Report hands in a finger's state, Frame carries it through the touch list, the
 * UI's pointers and then the world, and listeners and global events add their words to steps.
 * Touches, events, clock and game state are shared, so the fixture sets them back when it goes.
 */
#include "client/core/TouchInputEvent.h"

#include <gtest/gtest.h>

#include "client/core/EventController.h"
#include "client/core/GameLayer.h"
#include "client/game/ManagerBinder.h"
#include "engine/base/Clock.h"
#include "engine/render/Camera.h"
#include "engine/scene/Collider.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/Image.h"

namespace game {
namespace {

// A hundred pixels are one unit of the world; the middle of the screen is its origin.
class TouchInput : public testing::Test {
 protected:
  TouchInput() {
    SetScreenSize({1000, 1000});
    Node::Create("camera")->Add<Camera>();
    Node::Create("input")->Add<TouchInputEvent>();
    // Touches are reported in this state; in Login a tap leaves no trace, as the first test shows.
    ManagerBinder::inst()->mGameState = kGameState::Shop;
    auto* events = EventController::inst();
    events->AddListener(GameEventType::TOUCHEVENT_OnPointBlank, [this] { steps += "blank "; });
    events->AddListener(GameEventType::TOUCHEVENT_OnPointClick, &owner,
                        [this](int layer) { steps += Concat("layer", layer, " "); });
  }
  ~TouchInput() override {
    // Cancelled touches need steps to pass through the list, or a finger left down by one test
    // would still be there in the next.
    Touches::CancelAll();
    Touches::Step();
    Touches::Step();
    EventController::inst()->Cleanup();
    World::Clear();
    Clock::Reset();
    ManagerBinder::inst()->mGameState = kGameState::Update;
  }

  // An object of two units' width that writes down what it feels.
  InputEventListener* Add(const std::string& name, float x, int layer = 0, float depth = 0) {
    Node* node = Node::Create(name);
    node->SetPosition({x, 0, depth});
    node->SetLayer(layer);
    node->Add<Collider>()->area = {-1, -1, 2, 2};
    auto* listener = node->Add<InputEventListener>();
    auto note = [this, name](const char* what) {
      return [this, name, what](Vec2) { steps += name + what + " "; };
    };
    listener->MouseDown = note("-down");
    listener->MouseUp = note("-up");
    listener->OnClick = note("-click");
    // Writes the distance in pixels, so half a unit reads as 50.
    listener->MouseDrag = [this, name](Vec2 from, Vec2 to) {
      steps += Concat(name, "-drag", to.x - from.x, " ");
    };
    return listener;
  }
  void Touch(TouchPhase phase, float x, int finger = 0) {
    Touches::Report(finger, phase, {500 + x * 100, 500});
    Frame();
  }
  // The UI's pointers go before the world, so that a window can take a touch ahead of the objects
  // behind it.
  void Frame() {
    Touches::Step();
    Pointers::Dispatch();
    World::Frame(0.1);
  }
  void Tap(float x) {
    Touch(TouchPhase::kBegan, x);
    Touch(TouchPhase::kEnded, x);
    // One more frame lets the ended touch leave before the same finger is used again.
    Frame();
  }
  std::string Steps() { return std::exchange(steps, ""); }

  Object owner;
  std::string steps;
};

TEST_F(TouchInput, ClicksWhatTookThePress) {
  Add("back", 0, 0, 1);
  // Both lie under the finger, but front is nearer and alone hears of it. The global event carries
  // the layer of the object clicked.
  Add("front", 0, kActorLayer);
  Tap(0);
  EXPECT_EQ(Steps(), "front-down front-click layer10 front-up ");
  Tap(3);
  EXPECT_EQ(Steps(), "blank ");
  ManagerBinder::inst()->mGameState = kGameState::Login;
  Tap(0);
  EXPECT_EQ(Steps(), "");
}

TEST_F(TouchInput, ASecondQuickTapClicksNothingBelowAClosedWindow) {
  Add("box", 0);
  Node* window = Node::CreateBox("window", UiRoot());
  window->GetBox()->SetSizeDelta({100, 100});
  window->Add<Image>();
  window->Add<Button>()->clicked.Add([window] { window->SetActive(false); });
  // The button takes the first tap and closes the window. The second finds the box uncovered but
  // comes too soon; five frames of 0.1 seconds later a tap counts again.
  Tap(0);
  Tap(0);
  EXPECT_EQ(Steps(), "");
  for (int i = 0; i < 5; ++i) Frame();
  Tap(0);
  EXPECT_EQ(Steps(), "box-down box-click layer0 box-up ");
  window->Destroy();
}

TEST_F(TouchInput, DragsInsteadOfClicking) {
  Add("box", 0);
  Touch(TouchPhase::kBegan, 0);
  // One pixel is too little to be a drag. The next move reports 50, counted from the press and not
  // from this point, and the last one 350.
  Touch(TouchPhase::kMoved, 0.01f);
  Touch(TouchPhase::kMoved, 0.5f);
  Touch(TouchPhase::kMoved, 4);
  Touch(TouchPhase::kEnded, 4);
  EXPECT_EQ(Steps(), "box-down box-drag50 box-drag350 box-up ");
}

TEST_F(TouchInput, AFingerThatTremblesStillClicks) {
  Add("box", 0);
  Touch(TouchPhase::kBegan, 0);
  // From 8 to -6 is a jump of 14 pixels, but no point lies more than 10 from the press, and that
  // distance is what counts.
  for (float x : {0.08f, -0.06f, 0.1f}) Touch(TouchPhase::kMoved, x);
  Touch(TouchPhase::kEnded, 0.1f);
  EXPECT_EQ(Steps(), "box-down box-click layer0 box-up ");
}

TEST_F(TouchInput, ASlowDragIsOneToo) {
  Add("box", 0);
  Touch(TouchPhase::kBegan, 0);
  for (int pixel = 1; pixel <= 20; ++pixel) Touch(TouchPhase::kMoved, 0.01f * float(pixel));
  Touch(TouchPhase::kEnded, 0.2f);
  // The first twelve pixels stay silent; the thirteenth passes the threshold and brings the whole
  // way from the press.
  EXPECT_TRUE(Steps().starts_with("box-down box-drag13 "));
}

TEST_F(TouchInput, AReleaseElsewhereIsNoClick) {
  Add("a", -2);
  Add("b", 2);
  Touch(TouchPhase::kBegan, -2);
  Touches::Report(0, TouchPhase::kEnded, {700, 500});
  Frame();
  EXPECT_EQ(Steps(), "a-down a-up ");
}

TEST_F(TouchInput, WhatTakesTheFingerStopsDragsAndAMaskStopsPresses) {
  Add("box", 0);
  Node* bubble = Add("bubble", 3, kTopLayer)->GetNode();
  Touch(TouchPhase::kBegan, 0);
  // Over the bubble the drag pauses. Back at 1.5, outside its edge at 2, the box gets the full 150
  // from the press.
  Touch(TouchPhase::kMoved, 3);
  Touch(TouchPhase::kMoved, 1.5f);
  Touch(TouchPhase::kEnded, 1.5f);
  EXPECT_EQ(Steps(), "box-down box-drag150 box-up ");
  Frame();

  // The listener notes the name it was added with, so an empty result shows that neither the mask,
  // the box nor the blank event heard the tap.
  bubble->SetName("IndoorMask");
  bubble->SetPosition({0, 0, -1});
  Tap(0);
  EXPECT_EQ(Steps(), "");
}

TEST_F(TouchInput, TwoFingersLeaveNeitherAClickNorADrag) {
  Add("box", 0);
  Touch(TouchPhase::kBegan, 0);
  Touch(TouchPhase::kBegan, 3, 1);
  Touch(TouchPhase::kEnded, 3, 1);
  Frame();
  // The first finger is alone again, yet its 50 pixels are no drag: a second finger spoils the
  // gesture until both are up.
  Touch(TouchPhase::kMoved, 0.5f);
  Touch(TouchPhase::kEnded, 0.5f);
  EXPECT_EQ(Steps(), "box-down box-up ");
}

TEST_F(TouchInput, TwoFingersThatGoTogetherLetGo) {
  Add("a", -2);
  Add("b", 2);
  Touch(TouchPhase::kBegan, -2);
  Touch(TouchPhase::kBegan, 0, 1);
  // Both ends are reported before one frame, so they arrive in the same step. The tap on b then
  // shows that nothing of the gesture was left behind.
  Touches::Report(0, TouchPhase::kEnded, {300, 500});
  Touches::Report(1, TouchPhase::kEnded, {500, 500});
  Frame();
  Frame();
  EXPECT_EQ(Steps(), "a-down a-up ");
  Tap(2);
  EXPECT_EQ(Steps(), "b-down b-click layer0 b-up ");
}

}  // namespace
}  // namespace game
