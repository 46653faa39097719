/*
 * Takes a NoteView through showing, hiding and showing again, then checks the shared FGUI root
 * with its title picture, touch mask and frame-rate watch. A test calls a method and then steps
 * World::Frame, because layouts, tweens and timers move on only with the frames they are given.
 * The view is new for each test, but game state and stored settings are shared, so the tests that
 * change them set the state to Splash and delete their keys before they end.
 */
#include <gtest/gtest.h>

#include "client/config/GameSettingManager.h"
#include "client/config/SaveManager.h"
#include "client/config/WorldParConfig.h"
#include "client/core/SceneParts.h"
#include "client/game/ManagerBinder.h"
#include "client/ui/FGUI.h"
#include "engine/app/Driver.h"
#include "engine/assets/Content.h"
#include "engine/assets/Sprites.h"
#include "engine/base/Settings.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/ui/ViewFixture.h"

namespace fixture {
namespace {

class ViewTest : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    AddAtlases("build/art");
    // The source is asked for every address, so it answers nullopt for what it does not hold. A
    // title number without a picture, such as 77 below, is found missing that way.
    AddLayoutSource([](const std::string& address) -> std::optional<std::string> {
      if (address == "title_5") return R"({"name": "autumn"})";
      if (address != "NoteUI") return std::nullopt;
      return kNoteLayout;
    });
  }
  ViewTest() { SetScreenSize({1080, 1920}); }
  // Members are destroyed after this body, so without the reset the view would outlive the nodes
  // it refers to.
  ~ViewTest() override {
    view.reset();
    World::Clear();
  }

  std::unique_ptr<NoteView> view{New<NoteView>()};
};

TEST_F(ViewTest, ShowsAsSoonAsItsLayoutIsThere) {
  uiWindow* told = nullptr;
  view->UIorder = 30;
  view->MgrShowView([&](uiWindow* window) { told = window; });
  EXPECT_EQ(told, nullptr);
  World::Frame(0.02);
  ASSERT_EQ(told, view.get());
  EXPECT_EQ(view->calls, "init shown ");
  EXPECT_TRUE(view->isShowing && view->contentObject->IsActive());
  EXPECT_EQ(view->contentPane->titleTxt->text, "hello");
  auto* canvas = view->contentObject->Get<Canvas>();
  EXPECT_EQ(std::pair(canvas->Layer(), canvas->Order()), std::pair(std::string("popup"), 30));
  EXPECT_TRUE(view->CoverBGBtn->interactable);
}

// The layout still arrives with the frame, so onInit runs, but neither onShown nor onHide follows.
TEST_F(ViewTest, HidingEndsAPendingShow) {
  view->MgrShowView({});
  view->MgrHideview(true);
  World::Frame(0.02);
  EXPECT_FALSE(view->isShowing);
  EXPECT_EQ(view->calls, "init ");
}

TEST_F(ViewTest, ShowingEndsAPendingHide) {
  // Lets the layout arrive first, so that MgrShowView shows the view at once and there is
  // something to hide.
  World::Frame(0.02);
  view->leaves = 0.3f;
  view->MgrShowView({});
  view->MgrHideview(true);
  World::Frame(0.1);
  EXPECT_FALSE(view->CoverBGBtn->CanUse()) << "a tap too many might buy something again";
  view->MgrShowView({});
  // By now 0.5 s have passed since the hide began. Had the second show not ended it, its tween of
  // 0.3 s would have closed the view here.
  World::Frame(0.4);
  EXPECT_TRUE(view->isShowing && view->contentObject->IsActive());
  EXPECT_TRUE(view->CoverBGBtn->CanUse());
  view->MgrHideview(true);
  World::Frame(0.4);
  EXPECT_FALSE(view->isShowing || view->contentObject->IsActive());
}

// onShown closes the view before MgrShowView returns. The 0.3 s of leaving are skipped and the
// callback is not called.
TEST_F(ViewTest, WhatHasNothingToShowIsGoneAtOnce) {
  World::Frame(0.02);
  view->leaves = 0.3f;
  view->isEmpty = true;
  bool isFilled = false;
  view->MgrShowView([&](uiWindow*) { isFilled = true; });
  EXPECT_FALSE(view->isShowing || view->contentObject->IsActive() || isFilled);
}

TEST_F(ViewTest, IsKeptOrMadeAnewAsAsked) {
  World::Frame(0.02);
  view->MgrShowView({});
  Ref<Node> layout = view->contentObject;
  view->MgrHideview(true);
  World::Frame(0.02);
  EXPECT_TRUE(layout && !layout->IsActive());
  view->MgrShowView({});
  // With false the layout is destroyed by the next frame, so the next show has to wait for a new
  // one and runs onInit again.
  view->MgrHideview(false);
  World::Frame(0.02);
  EXPECT_FALSE(layout);
  view->MgrShowView({});
  World::Frame(0.02);
  EXPECT_TRUE(view->isShowing);
  EXPECT_EQ(view->calls, "init shown hidden shown hidden init shown ");
}

TEST_F(ViewTest, FollowsTheScreenWithRoomAtTheSides) {
  World::Frame(0.02);
  SetScreenSize({1920, 1080});
  World::Frame(0.02);
  EXPECT_TRUE(FGUI::inst()->isLandscape);
  view->MgrShowView({});
  EXPECT_EQ(view->contentObject->GetBox()->Size(), (Vec2{1870, 1080}));
}

TEST_F(ViewTest, TheTablesNameTheTitleForThisAndTheNextStart) {
  FGUI* root = FGUI::inst();
  // Gives an empty text unless there are exactly two children, so a missing or doubled picture
  // fails the comparison too.
  auto shown = [root] {
    root->RefreshLoginBG();
    World::Frame(0.02);
    return root->startvideotf->ChildCount() == 2 ? root->startvideotf->Child(0)->Name() : "";  // and its name
  };
  EXPECT_EQ(shown(), "title");
  {
    tablefixture::Tables tables{{"world_par", "id,parameters\n10000,5\n"}};
    WorldParConfigManager::inst()->InitCSVConfig();
    EXPECT_EQ(shown(), "title") << "its tables may be another server's";
    ManagerBinder::inst()->mGameState = kGameState::Login;
    EXPECT_EQ(shown(), "autumn");
  }
  // The tables fixture is gone and the login is over, so the number has to come from the
  // loginBgVer setting.
  ManagerBinder::inst()->mGameState = kGameState::Splash;
  root->SetLoginBGVisible(false);
  EXPECT_EQ(shown(), "autumn");
  DeviceSettings().SetInt("loginBgVer", 77);
  EXPECT_EQ(shown(), "title") << "there is none of that number";
  Node* old = root->startvideotf->Child(0);
  EXPECT_EQ(shown(), "title");
  EXPECT_EQ(root->startvideotf->Child(0), old);
  Content::Changed().Fire();
  EXPECT_EQ(shown(), "title");
  EXPECT_NE(root->startvideotf->Child(0), old) << "an update may have changed it";
  DeviceSettings().Delete("loginBgVer");
  root->SetLoginBGVisible(false);
}

// The second call comes at 0.2 s and moves the end from 0.5 s to 0.3 s: the mask still holds at
// 0.25 s and is gone at 0.31 s. Switched on by setGlobalMaskActice, it outlasts a timed call that
// is still running.
TEST_F(ViewTest, TheGlobalMaskCountsFromTheLastCall) {
  FGUI* root = FGUI::inst();
  root->showGlobalMask(0.5f);
  World::Frame(0.2);
  root->showGlobalMask(0.1f);
  World::Frame(0.05);
  EXPECT_TRUE(root->globalMask->touchable);
  World::Frame(0.06);
  EXPECT_FALSE(root->globalMask->touchable);
  root->showGlobalMask(0.1f);
  root->setGlobalMaskActice(true);
  World::Frame(0.2);
  EXPECT_TRUE(root->globalMask->touchable);
}

TEST_F(ViewTest, WhatEndsTheGameIsAboveTheMask) {
  FGUI* root = FGUI::inst();
  root->setGlobalMaskActice(true);  // for ever, where the game stands still
  root->msgtipUI->setShowInfo(PrefabTipUI::kNoConnection);
  for (int i = 0; i < 30; ++i) World::Frame(0.02);
  EXPECT_EQ(Driver::Above(root->msgtipUI->okbtn->GetNode()), nullptr);
}

TEST_F(ViewTest, AShopThatStaysSlowIsDrawnCoarser) {
  FGUI* root = FGUI::inst();
  Node::Create("fps")->Add<ShowFPS>();
  SaveManager::inst()->DeleteKey("arrow", true);
  ManagerBinder::inst()->mGameState = kGameState::Shop;
  auto play = [](float seconds, float frame) {
    for (; seconds > 0; seconds -= frame) World::Frame(frame);
  };
  play(30, 0.05f);
  EXPECT_EQ(root->arrow(), 4) << "scripts have not begun the watch";
  root->closecheckFPS = false;
  // Frames of 0.05 s are 20 a second. Two quick seconds start the count anew, so 15 slow seconds
  // are too few, while the 25 in a row after the next ten cost one level.
  play(15, 0.05f);
  play(2, 0.02f);
  play(15, 0.05f);
  EXPECT_EQ(root->arrow(), 4) << "it was slow only for moments";
  play(10, 0.05f);
  EXPECT_EQ(root->arrow(), 3);
  play(100, 0.05f);
  EXPECT_EQ(root->arrow(), 0);
  EXPECT_TRUE(root->closecheckFPS) << "it cannot become coarser";
  SaveManager::inst()->DeleteKey("arrow", true);
  ManagerBinder::inst()->mGameState = kGameState::Splash;
}

}  // namespace
}  // namespace fixture
