/*
 * Runs the state manager frame by frame and checks which events a change raises and which scenes
 * are left standing. A change is asked for through GameStateEvent and takes effect about half a
 * second later, so the tests let frames pass before they look. The fixture notes window events in
 * order of arrival and serves tiny layouts for three scenes.
 */
#include <gtest/gtest.h>

#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/LuaManager.h"
#include "client/game/GameStateManager.h"
#include "client/game/ManagerBinder.h"
#include "client/ui/FGUI.h"
#include "engine/assets/Sprites.h"
#include "engine/render/Camera.h"

namespace game {
namespace {

class GameStateTest : public testing::Test {
 protected:
  GameStateTest() {
    AddAtlases("build/art");
    SetScreenSize({1080, 1920});
    ForgetLayouts();
    areScenesSmall = true;
    // The lambda captures nothing and reads a static flag, so it stays valid after this fixture is
    // gone and offers nothing once the destructor clears the flag.
    AddLayoutSource([](const std::string& address) -> std::optional<std::string> {
      if (!areScenesSmall) return std::nullopt;
      if (address == "IndoorScene" || address == "IndoorEnvironment" || address == "CityScene_light")
        return R"({"children": [{"name": "thing"}]})";
      return std::nullopt;
    });
    Node::Create("timer", World::KeptRoot())->Add<GameTimer>();
    states = New<GameStateManager>();
    for (std::string_view event : {GameEventType::SHOWUI_LOADINGUI, GameEventType::HIDEUI_LOADINGUI,
                                   GameEventType::SHOWUI_LOGIN, GameEventType::HIDEUI_LOGIN,
                                   GameEventType::HIDEUI_SHOPSCENE, GameEventType::BagEvent::BAG_GET_DATA})
      EventController::inst()->AddListener(event, [this, event] { heard += Concat(event, " "); });
  }
  ~GameStateTest() override {
    delete states;
    areScenesSmall = false;
    ForgetLayouts();
    EventController::inst()->Cleanup();
    World::Clear();
  }
  void Wait(float seconds) {
    // Runs at least one frame more than asked: Wait(0.6f) is 13 frames or more, 0.65 seconds,
    // which is past the half second a change takes.
    for (int i = 0; i <= int(seconds / 0.05f) + 1; ++i) World::Frame(0.05);
  }
  void Change(kGameState state, bool loading = false) {
    GameStateEvent::inst()->changeState({state, loading});
    Wait(0.6f);
  }
  kGameState Now() { return states->CurrentState()->getState(); }
  static std::string Standing() {
    std::string names;
    for (Node* root : World::Roots())
      if (root != World::KeptRoot()) names += root->Name() + " ";
    return names;
  }
  std::string Heard() { return std::exchange(heard, ""); }

  static inline bool areScenesSmall = false;
  GameStateManager* states;
  std::string heard;
};

TEST_F(GameStateTest, LeavesOneStateAndEntersTheNext) {
  GameStateEvent::inst()->changeState({kGameState::Login});
  Wait(0.3f);
  EXPECT_EQ(states->CurrentState(), nullptr) << "after half a second";
  Wait(0.3f);
  EXPECT_EQ(Heard(), "SHOWUI_LOGIN ");
  // With loading set the manager stops in Loading; the next Change to the same state, without it,
  // goes on into the shop.
  Change(kGameState::Shop, true);
  EXPECT_EQ(Now(), kGameState::Loading) << "and stays there";
  EXPECT_EQ(Heard(), "HIDEUI_LOGIN SHOWUI_LOADINGUI ");
  Change(kGameState::Shop);
  EXPECT_EQ(Heard(), "HIDEUI_LOADINGUI BAG_GET_DATA ");
  EXPECT_EQ(Standing(), "IndoorScene IndoorEnvironment ");
  Change(kGameState::Town);
  EXPECT_EQ(Heard(), "HIDEUI_SHOPSCENE ");
  EXPECT_EQ(Standing(), "CityScene_light ");
  Change(kGameState::Shop);
  EXPECT_EQ(Standing(), "IndoorScene IndoorEnvironment ") << "loaded anew";
  EXPECT_TRUE(states->CanEnter(kGameState::Town));
  EXPECT_FALSE(states->CanEnter(kGameState::Update));
  // CanEnter refuses Update, yet asking for it still leaves the town: no state is current and the
  // scene is gone.
  Change(kGameState::Update);
  EXPECT_EQ(states->CurrentState(), nullptr) << "scripts serve that one";
  EXPECT_EQ(Standing(), "");
}

TEST_F(GameStateTest, AFailingListenerHoldsNobodyBack) {
  Change(kGameState::Shop);
  // One listener throws while the shop is left, the other while the login is entered; neither may
  // keep the shop's scenes standing or stop the change.
  for (std::string_view event : {GameEventType::HIDEUI_SHOPSCENE, GameEventType::SHOWUI_LOGIN})
    EventController::inst()->AddListener(event, [] { throw std::runtime_error("wanted by this test"); });
  Change(kGameState::Login);
  EXPECT_EQ(Now(), kGameState::Login);
  EXPECT_EQ(Standing(), "");
}

TEST_F(GameStateTest, OfTwoWishesTheLaterOneCounts) {
  // The town is still waiting its half second when the login is asked for, so it is never entered.
  GameStateEvent::inst()->changeState({kGameState::Town});
  Wait(0.2f);
  Change(kGameState::Login);
  EXPECT_EQ(Now(), kGameState::Login);
  EXPECT_EQ(Heard(), "SHOWUI_LOGIN ");
}

TEST_F(GameStateTest, ScenesComeOneAtATime) {
  GameScenesManager scenes;
  int loaded = 0;
  scenes.loadSceneAsync("IndoorScene", [&] { ++loaded; });
  scenes.loadSceneAsync("CityScene_light", [&] { ++loaded; });
  Wait(0.2f);
  EXPECT_EQ(loaded, 1);
  EXPECT_EQ(Standing(), "IndoorScene ");
  scenes.UnLoadScene("CityScene_light");
  EXPECT_EQ(Standing(), "IndoorScene ") << "not the current one";
  auto load = scenes.loadScene("CityScene_light", "IndoorEnvironment");
  // The scene is still on its way, so this calls it off, and its handle is not done even after
  // more frames.
  scenes.UnLoadScene("CityScene_light");
  Wait(0.2f);
  EXPECT_FALSE(load->isDone) << "unloaded before it came";
  scenes.ToStartScene();
  Wait(0.2f);
  EXPECT_EQ(Standing(), "ReLogin ");
}

}  // namespace
}  // namespace game
