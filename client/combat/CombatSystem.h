#pragma once
#include "client/combat/CombatMapInfo.h"
#include "client/combat/CombatView.h"
#include "client/combat/SkillAction.h"
#include "client/core/BaseSystem.h"
#include "client/core/GameState.h"
#include "client/messages/DeveloperMessages.h"
#include "client/net/NetworkEvent.h"

namespace game {

// Shows fights as the server reports them: leads into the battle, plays wave after wave, and hands over to the windows
// that show what came of it.
class CombatSystem : public BaseSystem {
  SCRIPTED
 public:
  // While a fight is shown everything else waits.
  static inline bool isPlaying = false;
  static bool IsPlaying() { return isPlaying; }

  std::optional<CombatReport> combatReport;
  int currComBatSceneId = 1;  // of a journey
  int combatType = CombatView::kExplore;
  std::string curCombatSceneName;  // of a fight in the ruins
  std::vector<std::shared_ptr<FighterClr>> allFighterList;
  float playSpeed = 1;
  std::shared_ptr<CombatMapInfo> combatMapInfo;
  Ref<CombatView> combatView;
  std::shared_ptr<CombatActionCrl> combatActionCrl;
  bool isSkip = false;

  // ---- A fight begins
  virtual void SetAndPlayCombatReport(int levelid, int type, const std::string& sceneName,
                                      const CombatReport& report);
  virtual void CombatInfoUpdate(const Reply<Response_Gm_Command>& msg);
  virtual void StartComBat();
  virtual void InitCombatScene();

  // ---- It goes on
  virtual void setPlaySpeed(float speed);
  virtual void SkipCombat() { isSkip = true; }
  virtual void UseAngerSkill(int key);
  virtual void updateUICard(int key);
  virtual void CreateSceneVfx(int, const Vec3&) {}  // for scripts to fill
  void OnUpdate() override;

  virtual void EndComBat();
  void ReInitSystem() override;

 protected:
  void AddListeners() override;

 private:
  virtual void Enter();
  // Empty when the fight has none.
  virtual std::string SceneName();
  virtual void LoadScene();
  virtual void LoadSkills();
  virtual void ToBattle();
  NOT_REFLECTED Routine BattleUpdate();
  NOT_REFLECTED Routine PlayWave(size_t number);
  NOT_REFLECTED Routine BattleAction(const CombatRound* round);
  NOT_REFLECTED Routine PlayActions(const std::vector<CombatAction>* actions);
  NOT_REFLECTED Until Pause(float seconds) { return Seconds(seconds / playSpeed); }
  virtual void PlaceFighters(size_t wave);
  virtual void AddFighter(const CombatFighter& fighter, bool isLeft);
  virtual void ShowOutcome();
  virtual void HandOver();
  virtual void AnnounceFinds();

  bool isTest = false;  // a developer's fight leads back to where he was
  kGameState cameFrom = kGameState::Shop;
  RoutineId replay = 0;
  std::string loadedScene;
};

}  // namespace game
