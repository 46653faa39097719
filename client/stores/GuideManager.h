#pragma once
#include "client/core/Singleton.h"

namespace game {

// What features ask of the running tutorial, beside its step: see GuideDataProxy.
class GuideManager : public TSingletonHotfix<GuideManager> {
  SCRIPTED
 public:
  // The player has just logged in: the tutorial goes on once the shop stands.
  bool waitStart = false;
  bool isInit = false;  // the step waits for a place to arrive at, and the shop stands
  // A short guide of the scripts runs, and where its next piece of furniture is to stand: "x|y" or "x|y|direction".
  bool isInTriggerGuide = false;
  std::string triggerFurnOffset;
};

}  // namespace game
