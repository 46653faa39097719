#pragma once
#include "client/core/Singleton.h"
#include "client/game/GameStates.h"
#include "engine/base/Signal.h"

namespace game {

// Where scripts hand over a change of the state.
class GameStateEvent : public TSingletonHotfix<GameStateEvent> {
  SCRIPTED
 public:
  Signal<StateTransition> onChangeState;
  virtual void changeState(const StateTransition& transition) { onChangeState.Fire(transition); }
};

// Leaves a state and enters another, half a second after that was asked for.
class GameStateManager : public Object {
 public:
  GameStateManager();
  GameStateManager(const GameStateManager&) = delete;

  // False for the states that scripts serve, and for those whose scene does not exist.
  bool CanEnter(kGameState state) const;
  // Null before the first change, and in the states that scripts serve.
  IStateBase* CurrentState() const { return mCurState; }

  // ---- For scripts
  IStateBase* lastState = nullptr;  // that was left by the latest change
  // Carries out no further change.
  void clear() { GameStateEvent::inst()->onChangeState.Remove(listening_); }

 private:
  void changeState(const StateTransition& transition);
  void doStateChange();
  void Add(IStateBase* state) { mStates[state->getState()].reset(state); }

  std::map<kGameState, std::unique_ptr<IStateBase>> mStates;
  IStateBase* mCurState = nullptr;
  StateTransition targetTransition;
  int timer_ = 0;
  ListenerId listening_ = 0;
};

}  // namespace game
