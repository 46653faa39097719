#pragma once
#include "client/core/Singleton.h"

namespace game {

// Rises with each change of messages or scripts that an older game could not play with: the gate turns that away.
inline constexpr const char* kAppVersion = "1.0.1";

// Settings that the whole client reads.
class GameSettingManager : public TSingletonHotfix<GameSettingManager> {
  SCRIPTED
 public:
  static inline std::string appVersion, resVersion;
  // By which versions are compared: 1.2.3 is 10203. What is no version counts as 0.
  static int64_t VersionNumber(const std::string& version);
  // The pace of fights: as it should be, and as the player set it.
  static inline float combatDefaultSpeed = 1, combatPlaySpeed = 1;
  static inline int HandleEventState = 0;  // 1: the server wants reports of what the player does
  static inline bool ProtocolEncryption = true;

  // Whether windows move in and out; each account chooses for itself.
  virtual bool needShowUIAnim();
  virtual void SetNeedShowUIAnim(bool needShow);
  virtual bool IsIpad();
};

}  // namespace game
