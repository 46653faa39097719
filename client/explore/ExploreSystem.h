#pragma once
#include "client/core/BaseSystem.h"
#include "client/explore/LevelUps.h"
#include "engine/reflect/Type.h"

namespace game {

// Asks the server for what the windows of the expeditions want, and leads from one window to the next.
class ExploreSystem : public BaseSystem {
  SCRIPTED
 public:
  void ReInitSystem() override;

 protected:
  void AddListeners() override;

 private:
  virtual void ListenForRequests();
  // What the store tells leads from one window to the next.
  virtual void ListenForNews();
  virtual void ListenForWindows();  // see ExploreSystemWindows.cpp

  std::unique_ptr<LevelUps> levelUps_{New<LevelUps>()};
};

}  // namespace game
