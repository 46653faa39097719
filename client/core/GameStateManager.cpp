/*
 * Switches the client between its states, with one object for each state that is served here.
 * changeState notes the wish, closes the shutters unless the change is a quiet one, and starts a
 * timer; doStateChange then leaves the old object and enters the new one. A state with a scene
 * loads it in a routine, asks for its data without waiting for that, and finishes in onLoaded. The
 * objects are kept and entered again, so what onEnter starts has to be undone in onExit.
 */
#include "client/core/GameStateManager.h"

#include "client/characters/CreatRole.h"
#include "client/core/AudioManager.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/ManagerBinder.h"
#include "client/player/UserDataProxy.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/shop/VisitShopSystem.h"
#include "client/ui/FGUI.h"
#include "engine/ui/LayoutFile.h"

namespace game {
namespace {

using Events = GameEventType;

// A listener that fails must not leave the player between two states.
void TriggerAll(std::initializer_list<std::string_view> events) {
  for (std::string_view event : events) Guarded(event, [event] { Trigger(event); });
}

constexpr int kMapMusic = 2;

void PlayMusic(int id) {
  if (AudioManager* audio = AudioManager::inst()) audio->PlayMusic(id);
}

void OpenShutters() { FGUI::inst()->StartExcessAnimation(false, false, {}); }

// A state that others serve: it only tells them when it comes and goes.
struct PlainState : IStateBase {
  // Only views of the names are kept, so the texts must outlive the state.
  PlainState(kGameState s, std::string_view enter, std::string_view exit)
      : state(s), enterEvent(enter), exitEvent(exit) {}
  void onEnter(const StateTransition&) override { TriggerAll({enterEvent}); }
  void onExit() override { TriggerAll({exitEvent}); }
  kGameState getState() const override { return state; }

  kGameState state;
  std::string_view enterEvent, exitEvent;
};

// The title picture, for three and a half seconds.
struct GameStateSplash : IStateBase {
  void onEnter(const StateTransition&) override {
    routine = StartRoutine(this, []() -> Routine {
      co_await Seconds(2);
      OpenShutters();
      co_await Seconds(1.5f);
      HotfixBridge::inst()->ChangeState({kGameState::Preload, false});
    }());
  }
  // Without this, a splash that is left early would still ask for Preload when its 3.5 seconds are
  // over.
  void onExit() override { StopRoutine(routine); }
  kGameState getState() const override { return kGameState::Splash; }

  RoutineId routine = 0;
};

// A new player makes his shopkeeper.
struct GameStateCreatRole : IStateBase {
  void onEnter(const StateTransition&) override {
    createRoleSystem = Make<CreatRoleSystem>();
    createRoleSystem->OnEnter();
    TriggerAll({Events::SHOWUI_CREATROLEPANEL});
    OpenShutters();
  }
  void onExit() override {
    // The reverse order of onEnter: the panel is told to go while the system behind it still
    // exists.
    TriggerAll({Events::HIDEUI_CREATROLEPANEL});
    createRoleSystem->OnExit();
    createRoleSystem = nullptr;
  }
  kGameState getState() const override { return kGameState::CreatRole; }

  std::shared_ptr<CreatRoleSystem> createRoleSystem;
};

// A state with a scene of its own, that goes with it.
struct SceneState : IStateBase {
  SceneState(kGameState s, std::string name, std::string other = "")
      : state(s), scene(std::move(name)), beside(std::move(other)) {}

  void onEnter(const StateTransition&) override {
    // The state comes in as a parameter because the lambda is a temporary: a capture would die
    // with it at the end of this statement, while a parameter is kept in the routine's own frame
    // across the wait.
    routine = StartRoutine(this, [](SceneState* self) -> Routine {
      auto load = ManagerBinder::inst()->mSceneMgr.loadScene(self->scene, self->beside);
      co_await Until([&load] { return load->isDone; });
      self->onLoaded();
    }(this));
    AskForData();
  }
  void onExit() override {
    // Stopped before all else, so that onLoaded cannot run for a state that has been left.
    // onLeaving has its turn before the unloading is asked for.
    StopRoutine(routine);
    onLeaving();
    ManagerBinder::inst()->mSceneMgr.UnLoadScene(scene);
  }
  kGameState getState() const override { return state; }
  bool canEnter() const override { return HasLayout(scene); }

  virtual void AskForData() = 0;
  virtual void onLoaded() = 0;
  virtual void onLeaving() = 0;

  kGameState state;
  std::string scene, beside;
  RoutineId routine = 0;
};

struct GameStateShop : SceneState {
  GameStateShop() : SceneState(kGameState::Shop, "IndoorScene", "IndoorEnvironment") {}
  void AskForData() override {
    TriggerAll({Events::BagEvent::BAG_GET_DATA, Events::EquipEvent::EQUIP_UPDATEINFO,
                Events::MoneyBoxEvent::MONEYBOX_REQUEST_DATA, Events::RoleEvent::REQUEST_ROLEDATA,
                Events::RoleEvent::REQUEST_RECRUITLIST, Events::ExploreEvent::REQUEST_EXPLOREGROUPDATA,
                Events::ExploreEvent::REQUEST_EXPLORESLOTDATA, Events::ActivityEvent::REQUEST_DAILYGIFTLIST});
    if (!UserDataProxy::inst()->isInit) TriggerAll({Events::CityBuildingEvent::CITYBUILDING_GET_DATA});
    TriggerAll({Events::EmailEvent::EMAIL_REQUEST_DATA, Events::AcheivementEvent::REQUEST_ACHEIVEMENTCHECK});
  }
  // It has the shop built, and the map opens the shutters once that stands.
  void onLoaded() override {
    PlayMusic(kMapMusic);
    if (!design) design.reset(New<IndoorMapEditSys>());
    design->OnEnter();
  }
  void onLeaving() override {
    // The player may leave before the scene has loaded; then design is null on a first visit, or
    // made but not entered on a later one.
    if (design && design->isEnter) design->OnExit();
    TriggerAll({Events::HIDEUI_SHOPSCENE});
  }

  std::unique_ptr<IndoorMapEditSys> design;
};

struct GameStateTown : SceneState {
  GameStateTown() : SceneState(kGameState::Town, "CityScene_light") {}
  void AskForData() override {
    TriggerAll({Events::CityBuildingEvent::CITYBUILDING_GET_DATA,
                Events::ExploreEvent::REQUEST_EXPLOREGROUPDATA,
                Events::ExploreEvent::REQUEST_EXPLORESLOTDATA});
  }
  void onLoaded() override {
    PlayMusic(kMapMusic);
    OpenShutters();
  }
  void onLeaving() override { TriggerAll({Events::CityBuildingEvent::HUD_BUILDINGUPCLEAR}); }
};

struct GameStateVisitShop : SceneState {
  // The same scenes as the shop's, yet loaded afresh between the two: onExit drops the handle
  // before the next onEnter asks for one.
  GameStateVisitShop() : SceneState(kGameState::VisitShop, "IndoorScene", "IndoorEnvironment") {}
  void AskForData() override {}
  void onLoaded() override {
    PlayMusic(kMapMusic);
    VisitShopSystem::ShowShop();
  }
  void onLeaving() override {}
};

}  // namespace

// Tavern, Battle, Union, TBox, Update and Ruins get no object here, and without one doStateChange
// takes its script branch.
GameStateManager::GameStateManager() {
  auto plain = [this](kGameState state, std::string_view enter, std::string_view exit) {
    Add(std::make_unique<PlainState>(state, enter, exit));
  };
  Add(std::make_unique<GameStateSplash>());
  plain(kGameState::Preload, Events::SHOWUI_LOADINGUI, Events::HIDEUI_LOADINGUI);
  plain(kGameState::Login, Events::SHOWUI_LOGIN, Events::HIDEUI_LOGIN);
  plain(kGameState::Loading, Events::SHOWUI_LOADINGUI, Events::HIDEUI_LOADINGUI);
  Add(std::make_unique<GameStateCreatRole>());
  Add(std::make_unique<GameStateShop>());
  Add(std::make_unique<GameStateTown>());
  Add(std::make_unique<GameStateVisitShop>());
  GameStateEvent::inst()->onChangeState.Add(this,
                                            [this](const StateTransition& change) { changeState(change); });
}

bool GameStateManager::CanEnter(kGameState state) const {
  auto found = mStates.find(state);
  return found != mStates.end() && found->second->canEnter();
}

void GameStateManager::changeState(const StateTransition& transition) {
  targetTransition = transition;
  bool isQuiet = transition.loading || transition.state == kGameState::Loading ||
                 transition.state == kGameState::Preload || transition.state == kGameState::Login;
  if (!isQuiet) FGUI::inst()->StartExcessAnimation(true, transition.state == kGameState::Shop, {});
  // Of two wishes within half a second only the later one counts.
  GameTimer::inst()->RemoveTimer(timer_);
  // Each wish starts the half second again: Shop at 0 s and Town at 0.3 s give one change, to
  // Town, at 0.8 s.
  timer_ = GameTimer::inst()->AddTimer(this, 0.5f, 1, [this] { doStateChange(); });
}

void GameStateManager::doStateChange() {
  // With Shop and loading set, the Loading object is entered, but it is handed the whole
  // transition, which still names Shop.
  kGameState target = targetTransition.loading ? kGameState::Loading : targetTransition.state;
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->onsceneChange = true;
  // Guarded, so that a failing onExit does not keep the next state from coming. Asking for the
  // current state again leaves it and enters it anew.
  if (mCurState) Guarded("leaving a state", [this] { mCurState->onExit(); });
  auto next = mStates.find(target);
  // Null for a state without an object, so the next change has nothing to leave. No onEnter
  // follows then to open the shutters, which is why that happens below.
  mCurState = next == mStates.end() ? nullptr : next->second.get();
  if (mCurState) return mCurState->onEnter(targetTransition);
  // Served by scripts.
  OpenShutters();
}

}  // namespace game
