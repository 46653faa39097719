#include "client/core/GameStateManager.h"

#include "client/core/EventController.h"
#include "client/core/GameScenesManager.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/ManagerBinder.h"
#include "client/ui/FGUI.h"

namespace game {
namespace {

using Events = GameEventType;

void Trigger(std::initializer_list<std::string_view> events) {
  for (std::string_view event : events) EventController::inst()->TriggerEvent(event);
}

void OpenShutters() { FGUI::inst()->StartExcessAnimation(false, false, {}); }

// A state that only tells others when it comes and goes.
struct PlainState : IStateBase {
  PlainState(kGameState s, std::string_view enterEvent, std::string_view exitEvent)
      : state(s), enter(enterEvent), exit(exitEvent) {}
  void onEnter(const StateTransition&) override { Trigger({enter}); }
  void onExit() override { Trigger({exit}); }
  kGameState getState() const override { return state; }

  kGameState state;
  std::string_view enter, exit;
};

// The first picture, for three and a half seconds.
struct SplashState : IStateBase {
  void onEnter(const StateTransition&) override {
    routine = StartRoutine(this, [](SplashState*) -> Routine {
      co_await Seconds(2);
      OpenShutters();
      co_await Seconds(1.5f);
      HotfixBridge::inst()->ChangeState({kGameState::Preload, false});
    }(this));
  }
  void onExit() override { StopRoutine(routine); }
  kGameState getState() const override { return kGameState::Splash; }

  RoutineId routine = 0;
};

// A state with a scene of its own.
struct SceneState : IStateBase {
  SceneState(kGameState s, std::string sceneName, std::string besideIt = "")
      : state(s), scene(std::move(sceneName)), beside(std::move(besideIt)) {}

  void onEnter(const StateTransition&) override {
    onComing();
    routine = StartRoutine(this, [](SceneState* self) -> Routine {
      auto load = ManagerBinder::inst()->mSceneMgr.loadScene(self->scene, self->beside);
      co_await Until([load] { return load->isDone; });
      self->onLoaded();
    }(this));
  }
  void onExit() override {
    StopRoutine(routine);
    onLeaving();
    Scenes::Unload(scene);
    if (!beside.empty()) Scenes::Unload(beside);
  }
  kGameState getState() const override { return state; }

  virtual void onComing() {}
  virtual void onLoaded() {}
  virtual void onLeaving() {}

  kGameState state;
  std::string scene, beside;
  RoutineId routine = 0;
};

struct ShopState : SceneState {
  ShopState() : SceneState(kGameState::Shop, "IndoorScene", "IndoorEnvironment") {}
  void onComing() override {
    Trigger({Events::BagEvent::BAG_GET_DATA, Events::EquipEvent::EQUIP_UPDATEINFO,
             Events::MoneyBoxEvent::MONEYBOX_REQUEST_DATA, Events::RoleEvent::REQUEST_ROLEDATA,
             Events::RoleEvent::REQUEST_RECRUITLIST, Events::ExploreEvent::REQUEST_EXPLOREGROUPDATA,
             Events::ExploreEvent::REQUEST_EXPLORESLOTDATA, Events::ActivityEvent::REQUEST_DAILYGIFTLIST,
             Events::CityBuildingEvent::CITYBUILDING_GET_DATA, Events::EmailEvent::EMAIL_REQUEST_DATA,
             Events::AcheivementEvent::REQUEST_ACHEIVEMENTCHECK});
  }
  void onLeaving() override { Trigger({Events::HIDEUI_SHOPSCENE}); }
};

struct TownState : SceneState {
  TownState() : SceneState(kGameState::Town, "CityScene_light") {}
  void onComing() override {
    Trigger({Events::CityBuildingEvent::CITYBUILDING_GET_DATA, Events::ExploreEvent::REQUEST_EXPLOREGROUPDATA,
             Events::ExploreEvent::REQUEST_EXPLORESLOTDATA});
  }
  void onLoaded() override { OpenShutters(); }
  void onLeaving() override { Trigger({Events::CityBuildingEvent::HUD_BUILDINGUPCLEAR}); }
};

}  // namespace

GameStateManager::GameStateManager() {
  auto plain = [this](kGameState state, std::string_view enter, std::string_view exit) {
    SetState(std::make_unique<PlainState>(state, enter, exit));
  };
  plain(kGameState::Preload, Events::SHOWUI_LOADINGUI, Events::HIDEUI_LOADINGUI);
  plain(kGameState::Loading, Events::SHOWUI_LOADINGUI, Events::HIDEUI_LOADINGUI);
  plain(kGameState::Login, Events::SHOWUI_LOGIN, Events::HIDEUI_LOGIN);
  SetState(std::make_unique<SplashState>());
  SetState(std::make_unique<ShopState>());
  SetState(std::make_unique<TownState>());
  listener_ = GameStateEvent::inst()->onChangeState.Add(
      this, [this](const StateTransition& transition) { changeState(transition); });
}

void GameStateManager::clear() { GameStateEvent::inst()->onChangeState.Remove(listener_); }

void GameStateManager::SetState(std::unique_ptr<IStateBase> state) {
  auto& place = mStates[size_t(state->getState())];
  place = std::move(state);
}

void GameStateManager::changeState(const StateTransition& transition) {
  targetTransition = transition;
  bool isQuiet = transition.loading || transition.state == kGameState::Loading ||
                 transition.state == kGameState::Preload || transition.state == kGameState::Login;
  if (!isQuiet) {
    LogInfo("[State] changeState : ", int(transition.state));
    FGUI::inst()->StartExcessAnimation(true, transition.state == kGameState::Shop, {});
  }
  GameTimer::inst()->AddTimer(this, 0.5f, 1, [this] { doStateChange(); });
}

void GameStateManager::doStateChange() {
  kGameState target = targetTransition.loading ? kGameState::Loading : targetTransition.state;
  IStateBase* next = size_t(target) < mStates.size() ? mStates[size_t(target)].get() : nullptr;
  if (!next) return LogError("The game has no state ", int(target), " of its own");
  if (mCurState) mCurState->onExit();
  mCurState = next;
  mCurState->onEnter(targetTransition);
}

}  // namespace game
