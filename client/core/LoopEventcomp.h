#pragma once
#include "client/Client.h"
#include "engine/reflect/Type.h"
#include "engine/scene/Component.h"

namespace game {

// Calls back again and again while its node is active; see GameTimer::AddLoopTimerComp.
class LoopEventcomp : public Component {
  SCRIPTED
 public:
  void Update() override;

  std::function<void()> _event;
  float distance = 1;  // seconds
  int loop = -1;       // how often, at least once; below 0 for ever
  float _time = 0;
  int _loopcount = 0;
};

}  // namespace game
