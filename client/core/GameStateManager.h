#pragma once
#include "client/core/GameState.h"
#include "client/core/Singleton.h"
#include "engine/base/Signal.h"

namespace game {

// One state of the game. It belongs to the manager and is entered and left many times.
struct IStateBase : Object {
  virtual void onEnter(const StateTransition& transition) = 0;
  virtual void onExit() = 0;
  virtual void onReset() {}
  virtual kGameState getState() const = 0;
};

// Where scripts hand over a change of the state.
class GameStateEvent : public TSingletonHotfix<GameStateEvent> {
  SCRIPTED
 public:
  Signal<StateTransition> onChangeState;
  virtual void changeState(const StateTransition& transition) { onChangeState.Fire(transition); }
};

// Carries a change out half a second after it was asked for, behind the shutters.
class GameStateManager : public Object {
 public:
  GameStateManager();
  GameStateManager(const GameStateManager&) = delete;
  ~GameStateManager() override { clear(); }
  // Hears no changes any more.
  void clear();

  void changeState(const StateTransition& transition);
  // Null before the first change.
  IStateBase* CurrentState() const { return mCurState; }
  // Puts a feature's own object in place of the plain one.
  void SetState(std::unique_ptr<IStateBase> state);

 private:
  void doStateChange();

  std::array<std::unique_ptr<IStateBase>, size_t(kGameState::Num)> mStates;
  IStateBase* mCurState = nullptr;
  StateTransition targetTransition;
  ListenerId listener_ = 0;
};

}  // namespace game
