/*
 * Owns one object for each state it knows and moves the game between them. A change that arrives
 * through GameStateEvent is stored, hidden behind the shutters unless it is a quiet one, and
 * carried out by a timer half a second later. doStateChange then leaves the current state and
 * enters the next. A state without an object here leaves mCurState null.
 */
#include "client/game/GameStateManager.h"

#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Logger.h"
#include "client/ui/FGUI.h"
#include "engine/reflect/Enumerators.h"

namespace game {
namespace {

using Events = GameEventType;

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
  // Without this, a splash that is left early would still ask for Preload at 3.5 seconds.
  void onExit() override { StopRoutine(routine); }
  kGameState getState() const override { return kGameState::Splash; }

  RoutineId routine = 0;
};

}  // namespace

GameStateManager::GameStateManager() {
  Add(new GameStateSplash());
  Add(new PlainState(kGameState::Login, Events::SHOWUI_LOGIN, Events::HIDEUI_LOGIN));
  Add(new PlainState(kGameState::Loading, Events::SHOWUI_LOADINGUI, Events::HIDEUI_LOADINGUI));
  // TriggerAll skips empty names, so this state announces nothing.
  Add(new PlainState(kGameState::Tavern, "", ""));
  // Runs after the fixed states on purpose or not, the order matters: Add replaces the object of
  // an equal getState(), so a class found here wins over one added above.
  for (const TypeInfo* type : AllTypes())
    if (type->create && type->Is(InfoOf<IStateBase>()))
      Add(dynamic_cast<IStateBase*>(type->toObject(type->create())));
  listening_ = GameStateEvent::inst()->onChangeState.Add(
      this, [this](const StateTransition& change) { changeState(change); });
}

bool GameStateManager::CanEnter(kGameState state) const {
  auto found = mStates.find(state);
  return found != mStates.end() && found->second->canEnter();
}

void GameStateManager::changeState(const StateTransition& transition) {
  // Overwrites a wish that still waits. Wishes at 0 and 0.3 seconds lead to one change, at 0.8
  // seconds, to the second target.
  targetTransition = transition;
  bool isQuiet = transition.loading || transition.state == kGameState::Loading ||
                 transition.state == kGameState::Preload || transition.state == kGameState::Login;
  if (!isQuiet) {
    Logger::Debug("[State] changeState : ", EnumeratorName(transition.state),
                  "  loading:", transition.loading ? "True" : "False");
    FGUI::inst()->StartExcessAnimation(true, transition.state == kGameState::Shop, {});
  }
  // Of two wishes within half a second only the later one counts.
  GameTimer::inst()->RemoveTimer(timer_);
  timer_ = GameTimer::inst()->AddTimer(this, 0.5f, 1, [this] { doStateChange(); });
}

void GameStateManager::doStateChange() {
  // With `loading` set, the Loading state is entered first; it still receives the whole
  // transition, and so the state that was really wanted.
  kGameState target = targetTransition.loading ? kGameState::Loading : targetTransition.state;
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->onsceneChange = true;
  // Guarded, so that a failing exit does not keep the next state from being entered.
  if (mCurState) Guarded("leaving a state", [this] { mCurState->onExit(); });
  // Keeps its old value when the state being left has no object here.
  if (mCurState) lastState = mCurState;
  auto next = mStates.find(target);
  mCurState = next == mStates.end() ? nullptr : next->second.get();
  if (mCurState) return mCurState->onEnter(targetTransition);
  // Served by scripts.
  FGUI::inst()->StartExcessAnimation(false, false, {});
}

}  // namespace game
