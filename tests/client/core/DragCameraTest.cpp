/*
 * Plays fingers and frames against a D2DragCamera and checks where it stands and how much it
 * shows. Touches are reported first, then Frame steps the touches and the world at 60 frames a
 * second. Place, zoom and isMoving are read back from the camera itself. Game state, tutorial
 * progress and screen facts are global, so tests that change them must see to it that they are put
 * back.
 */
#include "client/core/D2DragCamera.h"

#include <gtest/gtest.h>

#include "client/characters/CharacterAttacher.h"
#include "client/config/GameFacts.h"
#include "client/config/WorldParConfig.h"
#include "client/core/GameLayer.h"
#include "client/game/ManagerBinder.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/GuideDataProxy.h"
#include "client/ui/FGUI.h"
#include "engine/app/App.h"
#include "engine/assets/Sprites.h"
#include "engine/scene/Collider.h"
#include "engine/ui/CanvasScaler.h"
#include "tests/client/config/GameTables.h"

namespace game {
namespace {

// A scene from (-20, -20) to (20, 20), seen on an upright screen from a height of 2 * 8.
class DragCameraTest : public testing::Test {
 protected:
  // The view is 16 high and, at 1080 by 1920, 9 wide, so the camera's middle can go to 20 - 4.5 =
  // 15.5 across and 20 - 8 = 12 up. The tutorial is marked as over because fingers cannot zoom
  // during it.
  DragCameraTest() {
    AddAtlases("build/art");
    SetScreenSize({1080, 1920});
    Node* node = Node::Create("camera");
    node->Add<Camera>()->size = 8;
    camera = node->Add<D2DragCamera>();
    camera->damper = 60;
    camera->wheelSensitivity = 0.6f;
    bounds = Node::Create("bounds");
    bounds->SetPosition({-20, -20});
    // pointa is a place in the world, not an offset from the node.
    bounds->Add<CameraBounds>()->pointa = {20, 20};
    GuideDataProxy::inst()->CurInfo().isAllOver = true;
    AccountDataProxy::inst()->needCreatRole = AccountDataProxy::inst()->awakeNeedCreatRole = 0;
    ManagerBinder::inst()->mGameState = kGameState::Shop;
  }
  ~DragCameraTest() override {
    // The touches are global too; cancelling and stepping twice lets them run out before the next
    // test.
    Touches::CancelAll();
    Touches::Step();
    Touches::Step();
    GuideDataProxy::inst()->CurInfo().Clear();
    ManagerBinder::inst()->mGameState = kGameState::Update;
    World::Clear();
  }

  void Frame() {
    Touches::Step();
    World::Frame(1 / 60.0);
  }
  void Wait(float seconds) {
    // The two extra frames carry a wait past the end of a movement of the same length.
    for (int i = 0; i < int(seconds * 60) + 2; ++i) Frame();
  }
  void Finger(TouchPhase phase, Vec2 place, int finger = 0) { Touches::Report(finger, phase, place); }
  // Each phase gets its own frame, since the camera works from what one frame shows, and another
  // frame follows the release.
  void Drag(Vec2 from, Vec2 way) {
    Finger(TouchPhase::kBegan, from);
    Frame();
    Finger(TouchPhase::kMoved, from + way);
    Frame();
    Finger(TouchPhase::kEnded, from + way);
    Frame();
    Frame();
  }
  Vec2 Place() { return camera->GetNode()->WorldPosition().xy(); }
  float Size() { return camera->camera->size; }
  void ExpectPlace(float x, float y) {
    EXPECT_NEAR(Place().x, x, 0.01f);
    EXPECT_NEAR(Place().y, y, 0.01f);
  }

  D2DragCamera* camera;
  Node* bounds;
};

TEST_F(DragCameraTest, AFingerMovesItWithinTheBounds) {
  Drag({500, 900}, {100, -200});
  // 100 pixels on a screen 1080 wide are one unit, and the camera goes against the finger: (100,
  // -200) gives (-1, 2).
  ExpectPlace(-1, 2);
  Drag({1000, 1900}, {-900, -1800});
  // One drag is not enough across: -1 + 9 = 8, then 8 + 9 = 17, which the bounds cut to 15.5.
  Drag({1000, 1900}, {-900, -1800});
  ExpectPlace(20 - 4.5f, 20 - 8);
  // On a smaller screen the same way of the finger moves it as far.
  SetScreenSize({540, 960});
  Drag({250, 450}, {50, 100});
  // At half the screen width 50 pixels are one unit, so (50, 100) moves it by (-1, -2).
  ExpectPlace(15.5f - 1, 12 - 2);
}

TEST_F(DragCameraTest, PeopleAndBusyScenesKeepTheFinger) {
  Node* walker = Node::Create("walker");
  walker->SetLayer(kActorLayer);
  walker->Add<Collider>()->area = {-1, -1, 2, 2};
  // The middle of the screen shows (0, 0), where the walker stands, so the press belongs to him.
  Drag({540, 960}, {300, 0});
  ExpectPlace(0, 0);
  camera->isSceneBusy = [] { return true; };
  // This press misses the walker, so the busy scene alone holds the camera.
  Drag({100, 100}, {300, 0});
  ExpectPlace(0, 0);
}

TEST_F(DragCameraTest, APressOnAWindowNeverMovesIt) {
  Node* button = Node::CreateBox("button", UiRoot());
  button->Add<Image>();
  button->GetBox()->SetSize({200, 200});
  Finger(TouchPhase::kBegan, {100, 100});
  Frame();
  Finger(TouchPhase::kMoved, {540, 960});
  Frame();
  Finger(TouchPhase::kEnded, {540, 960});
  Frame();
  // Whatever the first finger did is not judged; the place is taken afterwards, and the press that
  // begins on the button must not change it.
  Vec2 before = Place();
  Drag({540, 960}, {300, 0});
  ExpectPlace(before.x, before.y);
}

TEST_F(DragCameraTest, APlaceSmallerThanTheViewStandsInTheMiddle) {
  // The place is now 4 wide and the view 9, so the camera stands at (-20 - 16) / 2 = -18. Several
  // frames are checked because it must not swing between the two edges.
  bounds->Get<CameraBounds>()->pointa = {-16, 20};
  for (int i = 0; i < 3; ++i) {
    Frame();
    ExpectPlace(-18, 0);
  }
}

TEST_F(DragCameraTest, HardBoundsHoldAlsoWhileItMovesByItself) {
  // Soft bounds let a scripted way reach 20, where half the view lies outside; hard ones stop it
  // at 20 - 8 = 12.
  for (auto [isHard, seen] : {std::pair{false, 20.0f}, {true, 20 - 8.0f}}) {
    bounds->Get<CameraBounds>()->isHard = isHard;
    camera->setCameraPositionAndSaveLastPos({0, 0});
    camera->LookToPosition({0, 20}, {});
    Wait(0.95f);
    EXPECT_TRUE(camera->isMoving);
    EXPECT_NEAR(Place().y, seen, 0.1f) << "on its way";
    Wait(1);
    // A scene change places the camera by another path, which must keep to the same limits.
    camera->onsceneChange = true;
    camera->setCameraPositionAndSaveLastPos({0, 20});
    Frame();
    EXPECT_NEAR(Place().y, seen, 0.1f) << "as the player comes";
    camera->onsceneChange = false;
  }
}

TEST_F(DragCameraTest, TwoFingersZoom) {
  // Both fingers move alike, so the gap between them changes by twice the difference of the two
  // arguments.
  auto pinch = [&](float from, float to) {
    Finger(TouchPhase::kBegan, {540, 960 - from});
    Finger(TouchPhase::kBegan, {540, 960 + from}, 1);
    Frame();
    for (int i = 1; i <= 10; ++i) {
      float at = from + (to - from) * float(i) / 10;
      Finger(TouchPhase::kMoved, {540, 960 - at});
      Finger(TouchPhase::kMoved, {540, 960 + at}, 1);
      Frame();
    }
    Touches::CancelAll();
    Frame();
    Frame();
  };
  pinch(100, 250);
  // The gap grows from 200 to 500 pixels and the size falls by 3, from 8 to 5. It follows the
  // difference; the ratio would give 3.2.
  EXPECT_NEAR(Size(), 5, 0.01f) << "apart: closer";
  // The gap grows by 1600 pixels, far more than is left to zoom, so the size stops at minZoom; the
  // way back stops at 8.
  pinch(100, 900);
  EXPECT_EQ(Size(), camera->minZoom());
  pinch(900, 50);
  EXPECT_EQ(Size(), 8);
  GuideDataProxy::inst()->CurInfo().isAllOver = false;
  pinch(100, 250);
  EXPECT_EQ(Size(), 8) << "not in the tutorial";
}

TEST_F(DragCameraTest, LooksAtAPlaceAndFindsBack) {
  int arrived = 0;
  auto arrive = [&] { ++arrived; };
  camera->LookToPosition({5, 5}, false, 4, arrive, false, Ease::kOutSine);
  // A finger during the way is ignored, or the camera would miss (5, 5).
  Drag({500, 900}, {300, 0});
  EXPECT_TRUE(camera->isMoving);
  Wait(1);
  ExpectPlace(5, 5);
  EXPECT_EQ(Size(), 4);
  EXPECT_EQ(arrived, 1);
  // To a second place; the way back still leads to the first one.
  camera->LookToPosition({-5, 0}, true, 0, arrive, false, Ease::kOutSine);
  EXPECT_EQ(arrived, 2) << "without a zoom there is nothing to wait for";
  Wait(1);
  camera->RestorePositionAndOrthgraphicSize();
  Wait(1);
  // Two looks in a row keep the place and size from before the first, so the way back skips (5,
  // 5).
  ExpectPlace(0, 0);
  EXPECT_EQ(Size(), 8);
  EXPECT_FALSE(camera->isMoving);

  // Unless the player has looked around since.
  camera->LookToPosition({5, 5}, false, 0, {}, true, Ease::kOutSine);
  Wait(1);
  camera->LookToPosition({-5, 0}, false, 0, {}, true, Ease::kOutSine);
  Wait(1);
  camera->GoBack();
  Wait(1);
  ExpectPlace(0, 0);
  camera->LookToPosition({5, 5}, false, 0, {}, true, Ease::kOutSine);
  Wait(1);
  Drag({500, 900}, {300, 0});
  Vec3 looked = camera->GetNode()->WorldPosition();
  // The drag made the player's place the current one, so going back must not pull the camera away
  // from it.
  camera->GoBack();
  Wait(1);
  ExpectPlace(looked.x, looked.y);
  // Or has gone there on purpose.
  camera->LookToPosition({5, 5}, false, 0, {}, true, Ease::kOutSine);
  // Stay makes (5, 5) the place to return to, replacing the one saved before the look.
  camera->Stay();
  Wait(1);
  camera->LookToPosition({-5, 0}, false, 0, {}, true, Ease::kOutSine);
  Wait(1);
  camera->RestorePositionAndOrthgraphicSize();
  Wait(1);
  ExpectPlace(5, 5);
  camera->setCameraPositionAndSaveLastPos({0, 0});

  camera->LookToPosition({5, 5}, {});
  // Clearing must also reset isMoving, because fingers are ignored while it is set.
  camera->clearCameraTweeners();
  EXPECT_FALSE(camera->isMoving) << "an ended way gives the fingers back";
}

TEST_F(DragCameraTest, FollowsSomebodyUntilHeIsGone) {
  Node* guide = Node::Create("guide");
  camera->SetNpc(guide, true, 1);
  // The guide moves after SetNpc, so the camera has to follow where he is now, not where he was at
  // the call.
  guide->SetPosition({7, 3});
  Wait(1);
  ExpectPlace(7, 3);
  EXPECT_EQ(Size(), camera->minZoom());
  guide->DestroyNow();
  // One frame is enough to notice that the guide is gone.
  Frame();
  EXPECT_FALSE(camera->npcIsMoving);
}

TEST_F(DragCameraTest, EachMapHasItsOwnZoom) {
  struct {
    kGameState state;
    bool away;
    float begins, ends;
  } cases[] = {{kGameState::Union, false, 8, 8},
               {kGameState::Ruins, false, 8, 5.5f},
               {kGameState::Shop, false, 7.5f, 5.5f},  // the shop's size is not known yet
               {kGameState::Shop, true, 5.5f, 7.5f}};
  // The cases share one camera and their order matters: the last begins at the 5.5 where the third
  // ended. The starting size is checked before a frame runs, so it must be set within the call.
  for (auto& c : cases) {
    ManagerBinder::inst()->mGameState = c.state;
    camera->CameraChangeSceneAnim(c.away);
    EXPECT_EQ(Size(), c.begins);
    EXPECT_TRUE(camera->onsceneChange);
    Wait(1);
    EXPECT_EQ(Size(), c.ends);
    EXPECT_FALSE(camera->onsceneChange);
  }
  ManagerBinder::inst()->mGameState = kGameState::Login;
  camera->CameraChangeSceneAnim(true);
  EXPECT_FALSE(camera->onsceneChange);
}

TEST_F(DragCameraTest, GlowsAsTheGlobalParametersSay) {
  auto tune = [&](const char* rows) {
    // The tables live until the lambda returns, so the rows must be read and applied before that.
    tablefixture::Tables tables{{"world_par", Concat("id,parameters\n", rows)}};
    WorldParConfigManager::inst()->InitCSVConfig();
    camera->setCameraBloom();
    return App::Glow();
  };
  Bloom glow = tune("8205,1\n8206,0.5\n8208,0.25\n");
  EXPECT_TRUE(glow.on);
  EXPECT_EQ(glow.threshold, 0.5f);
  EXPECT_EQ(glow.intensity, 10);
  EXPECT_EQ(glow.scatter, 0.25f);
  // This relies on the glow switched on by the call before; without a row for 8205 the old state
  // stays.
  EXPECT_TRUE(tune("116,25\n").on) << "nothing is said, nothing changes";
  EXPECT_FALSE(tune("8205,0\n").on);
  // The manager is a singleton and would hand these rows to later tests.
  WorldParConfigManager::inst()->Release();
}

TEST_F(DragCameraTest, ATurnedScreenShowsTheSameAsLargeAsBefore) {
  ManagerBinder::inst()->mGameState = kGameState::Union;
  camera->LookToPosition({5, 5}, false, 4, {}, false, Ease::kOutSine);
  Wait(1);
  // The old function is kept because gameFacts is global and the fixture does not restore it.
  auto before = std::exchange(gameFacts.isLandscape, [] { return true; });
  camera->OnSceneRotate();
  // 1080 / 1920 = 0.5625, so 4 becomes 2.25. Turning back must give exactly 4, not scale the
  // scaled size again.
  EXPECT_FLOAT_EQ(Size(), 4 * 0.5625f);
  gameFacts.isLandscape = before;
  camera->OnSceneRotate();
  Wait(0.5f);
  EXPECT_FLOAT_EQ(Size(), 4);
  ExpectPlace(5, 5);
  camera->RestorePositionAndOrthgraphicSize();
  Wait(1);
  EXPECT_FLOAT_EQ(Size(), camera->maxZoom());
}

TEST_F(DragCameraTest, AWayEndsWhenTheScreenIsTurned) {
  bool arrived = false;
  camera->LookToPosition(
      {5, 5}, false, 4, [&] { arrived = true; }, false, Ease::kOutSine);
  Wait(0.1f);
  camera->OnSceneRotate();
  // Turning finishes the way at once: the callback runs and place and size jump to their ends,
  // since whoever waits for the arrival would otherwise wait forever.
  EXPECT_TRUE(arrived);
  EXPECT_FLOAT_EQ(Size(), 4);
  ExpectPlace(5, 5);
}

TEST_F(DragCameraTest, LandscapeSeesTheSameWidth) {
  auto before = std::exchange(gameFacts.isLandscape, [] { return true; });
  EXPECT_EQ(camera->minZoom(), 1.6875f);
  // 8 * 0.5625 = 4.5, the same factor as for a turned screen.
  EXPECT_EQ(camera->maxZoom(), 4.5f);
  gameFacts.isLandscape = before;
}

TEST_F(DragCameraTest, ANearOneDoesNotMakeTalkLarger) {
  auto* head = BuildScene("shop/Passerby")->Get<CharacterAttacher>();
  head->Talk("one");
  auto scaleAt = [&](float size) {
    camera->camera->size = size;
    Frame();
    return head->talkRoot->Scale().x;
  };
  EXPECT_EQ(scaleAt(16), 1);
  // Size on the screen is scale divided by camera size, so an equal quotient at 6 and at 4 means
  // the text does not grow as the camera comes nearer.
  EXPECT_NEAR(scaleAt(6) / 6, scaleAt(4) / 4, 1e-4f) << "as large on the screen";
}

}  // namespace
}  // namespace game
