#pragma once
#include "client/core/Singleton.h"
#include "client/messages/HeartbeatMessages.h"

namespace game {

// Tells the features that the server has something new for them.
class GlobalEventHandler : public TSingletonHotfix<GlobalEventHandler> {
  SCRIPTED
 public:
  virtual void GameSystemDataChange(const Response_Heartbeat& data);
  // All of it, as JSON by the names of its fields.
  virtual void CallLuaGlobalHeartbeatEvent(const Response_Heartbeat& data);
};

}  // namespace game
