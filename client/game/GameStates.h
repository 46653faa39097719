#pragma once
#include <string>

#include "client/Client.h"
#include "client/core/GameState.h"
#include "engine/base/Object.h"
#include "engine/scene/Routine.h"

namespace game {

// One state of the game, entered and left many times. Each feature brings its own: GameStateManager makes one of every
// class that derives from this.
struct IStateBase : Object {
  virtual void onEnter(const StateTransition& transition) = 0;
  virtual void onExit() = 0;
  virtual void onReset() {}  // for scripts to fill
  virtual kGameState getState() const = 0;
  virtual bool canEnter() const { return true; }

 protected:
  // A listener that fails does not leave the player between two states.
  static void TriggerAll(std::initializer_list<std::string_view> events);
  // The new state can be seen.
  static void OpenShutters();
};

// A state that others serve: it only tells them when it comes and goes.
struct PlainState : IStateBase {
  PlainState(kGameState state, std::string_view enter, std::string_view exit)
      : state_(state), enter_(enter), exit_(exit) {}
  void onEnter(const StateTransition& transition) override;
  void onExit() override { TriggerAll({exit_}); }
  kGameState getState() const override { return state_; }

 private:
  kGameState state_;
  std::string_view enter_, exit_;
};

// A state with a scene of its own, that goes with it.
struct SceneState : IStateBase {
  // `beside` is a scene that comes with it.
  SceneState(kGameState state, std::string scene, std::string beside = "")
      : state_(state), scene_(std::move(scene)), beside_(std::move(beside)) {}

  void onEnter(const StateTransition& transition) override;
  void onExit() override;
  kGameState getState() const override { return state_; }
  bool canEnter() const override;

 protected:
  // While the scene loads.
  virtual void AskForData() {}
  virtual void onLoaded() = 0;
  virtual void onLeaving() {}

 private:
  kGameState state_;
  std::string scene_, beside_;
  RoutineId routine_ = 0;
};

}  // namespace game
