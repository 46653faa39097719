#pragma once
#include "client/config/SaveManager.h"
#include "engine/app/App.h"

namespace game {

// How the client runs on this device.
class GameManager : public SingletonMono<GameManager> {
  SCRIPTED
 public:
  static inline std::string userAgent;  // as the device names itself to servers

  // Fewer pictures a second save the battery.
  void Start() override { App::SetFrameRate(SaveManager::inst()->GetInt("EcoMode") == 1 ? 35 : 60); }
};

}  // namespace game
