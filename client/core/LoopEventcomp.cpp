#include "client/core/LoopEventcomp.h"

#include "engine/base/Clock.h"

namespace game {

void LoopEventcomp::Update() {
  if (!_event) return;
  _time += Clock::Delta();
  if (_time < distance) return;
  _time = 0;
  if (loop >= 0 && ++_loopcount >= loop) SetEnabled(false);
  // The callback may give this component another one.
  auto event = _event;
  event();
}

}  // namespace game
