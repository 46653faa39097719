#pragma once
#include "client/core/Singleton.h"

namespace game {

// A feature to begin with. The store keeps what the server told, and forgets it when another player may follow.
class ExampleProxy : public TSingletonHotfix<ExampleProxy> {
  SCRIPTED
 public:
  virtual void Init() {}
  virtual void Clear() {}
};

}  // namespace game
