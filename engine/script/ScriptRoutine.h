#pragma once
#include <memory>

#include "engine/scene/Component.h"

namespace engine {

// Scripts start the routines that an operation hands them: ScriptRoutine.Start(shop, shop:CountMoney()), where CountMoney
// gives a shared one.
struct ScriptRoutine {
  // 0 when there is none, or it was started before.
  static RoutineId Start(Component* owner, const std::shared_ptr<Routine>& routine) {
    return owner && routine ? owner->Run(std::move(*routine)) : 0;
  }
  static void Stop(RoutineId id) { StopRoutine(id); }
  static void StopAll(Component* owner) { StopRoutines(owner); }
};

}  // namespace engine
