#pragma once
#include "client/core/BaseSystem.h"
#include "client/messages/HeroMessages.h"
#include "engine/reflect/Type.h"

namespace game {

// Asks the server for what the windows of the heroes want, and leads from one window to the next.
class RoleSystem : public BaseSystem {
  SCRIPTED
 protected:
  void AddListeners() override;

 private:
  virtual void ListenForRequests();
  // What the store tells leads to windows and sounds.
  virtual void ListenForNews();
  virtual void HeroesRested(const std::vector<HeroInfo>& rested);
  // ---- Windows; see RoleSystemWindows.cpp
  virtual void ListenForWindows();
  virtual void response_HeroTypeChange(int index);
};

}  // namespace game
