#pragma once
#include <map>
#include <memory>
#include <vector>

#include "client/Client.h"
#include "engine/reflect/Type.h"

namespace game {

// What a state is told when it is entered.
struct StateInfo : Object {};

// One way in which a character behaves.
class StateBase : public Object {
  SCRIPTED
 public:
  // Unique among the states of one character.
  virtual int getState() const { return -1; }
  virtual void onEnter(const StateInfo* info) { (void)info; }
  virtual void onUpdate() {}
  virtual void onExit() {}
};

// One of each of these states, with their character in the field that holds him.
//   _machine.Init(MakeStates<PetRambleState, PetStayBySeeState>(&PetState::_pet, this));
template <class... States, class Base, class Role>
std::vector<std::shared_ptr<StateBase>> MakeStates(Ref<Role> Base::*who, Role* role) {
  auto make = [&](auto state) -> std::shared_ptr<StateBase> {
    (*state).*who = role;
    return state;
  };
  return {make(Make<States>())...};
}

// The behaviour of a walking character: one of its states is current, and the owner steps it each frame.
class StateMachine {
 public:
  void Init(const std::vector<std::shared_ptr<StateBase>>& states);
  // Of two states with one id the first stays.
  void AddState(std::shared_ptr<StateBase> state);
  // Does not end it when it is current.
  void DelState(int id) { _stateDic.erase(id); }

  // Leaves the current state and enters another, or the same one again; an unknown id changes nothing. When
  // an entry itself switches on, the state before it is left once more and the one just entered is not left.
  void SetState(int id, const StateInfo* info = nullptr);
  // -1 before the first one.
  int GetCurState() const { return _curState ? _curState->getState() : -1; }
  void OnUpdate();

 private:
  std::map<int, std::shared_ptr<StateBase>> _stateDic;
  std::shared_ptr<StateBase> _curState, _lastState;
};

}  // namespace game
