/*
 * Keeps states by id and switches between them; _lastState is the one that the next switch leaves.
 */
#include "client/core/StateMachine.h"

#include "engine/base/Log.h"

namespace game {

void StateMachine::Init(const std::vector<std::shared_ptr<StateBase>>& states) {
  for (auto& state : states) AddState(state);
}

void StateMachine::AddState(std::shared_ptr<StateBase> state) {
  if (!_stateDic.emplace(state->getState(), state).second) LogError("重复key值的状态");
}

// _lastState follows only after onEnter returns, so a switch from inside an entry still finds the
// state before it there.
void StateMachine::SetState(int id, const StateInfo* info) {
  auto found = _stateDic.find(id);
  if (found == _stateDic.end()) return;
  if (_lastState) _lastState->onExit();
  _curState = found->second;
  auto entered = _curState;
  entered->onEnter(info);
  _lastState = _curState;
}

// The copy keeps the state alive while its own update switches or deletes it.
void StateMachine::OnUpdate() {
  if (auto state = _curState) state->onUpdate();
}

}  // namespace game
