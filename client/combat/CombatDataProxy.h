#pragma once
#include "client/combat/Fighter.h"
#include "client/core/IDataModelProx.h"
#include "client/core/Singleton.h"
#include "client/messages/DeveloperMessages.h"
#include "client/net/NetworkEvent.h"

namespace game {

// For scripts: the last fight that a developer has asked for. CombatSystem, which shows it, hands it over.
class CombatDataProxy : public TSingletonHotfix<CombatDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  void Init() override {}
  void Clear() override {}
  virtual void CombatInfoUpdate(const Reply<Response_Gm_Command>& msg) {
    if (!msg->errorCode) combatReport = msg->testReport;
  }
  virtual void GetComBatReport() {}

  std::optional<CombatReport> combatReport;
  std::vector<std::shared_ptr<FighterClr>> allFighterList;
};

}  // namespace game
