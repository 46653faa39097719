#pragma once
#include "client/combat/Bullet.h"

namespace game {

// Reads what a skill is seen and heard by, so that the fight never waits for it.
void LoadLooks(const CombatSkillsConfig& looks);

enum class BattleActionType { skill = 1, addBuff, removeBuff, buff };

// Plays one action of a report: who acts runs to his target, strikes, and the targets show what it did. Times in
// milliseconds are those of the tables and go with the pace of the replay.
class skillAction : public Object {
  SCRIPTED
 public:
  std::vector<std::shared_ptr<FighterClr>> FighterList;
  int skillId = 0, buffid = 0;
  CombatAction action;
  BattleActionType actionType = BattleActionType::skill;
  Ref<FighterClr> fromFighter, targetFighter;
  const EquipAction* equipAction = nullptr;
  const HeroSkillConfig* heroSkillCfg = nullptr;
  const CombatSkillsConfig* new_SkillShowCfg = nullptr;
  float speedRatio = 1;
  Ref<bullet> currbullet;

  virtual void PlayAction();
  // Also when a script's error has ended it.
  virtual bool IsActionEnd() { return _actionEnd || !IsRunning(play_); }
  // Ends it where it stands.
  virtual void Dis();

  // An effect over the field.
  virtual void PlayVfx(int vfxid, const Vec3& targetPos, bool isLeft);
  virtual void CreateBullet(int bulletid);
  virtual void CreateSkillFx() {}  // for scripts to fill

 private:
  NOT_REFLECTED Routine Play();
  NOT_REFLECTED Routine PlaySkill();
  NOT_REFLECTED Routine PlayHeldBack();
  NOT_REFLECTED Until Pause(int milliseconds) { return Seconds(float(milliseconds) * 0.001f / speedRatio); }
  // Whether he can still do something.
  virtual bool Acts() { return fromFighter && !fromFighter->isDeath; }
  virtual void Hit(const CombatTarget& target);
  virtual void ChangeBuffs(const CombatTarget& target);
  virtual void ApplyAll(FighterClr* fighter, const CombatTarget& target);
  virtual void Lift(int order);
  virtual FighterClr* Find(int key) { return FindFighter(FighterList, key); }

  bool _actionEnd = false;
  NOT_REFLECTED RoutineId play_{};
};

// All actions of one fight, by their ids.
class CombatActionCrl : public Object {
  SCRIPTED
 public:
  std::map<int, std::shared_ptr<skillAction>> skillactionList;
  std::vector<std::shared_ptr<FighterClr>> FighterList;

  virtual void PlayAction(const CombatAction& action);
  virtual bool ActionEnd(int actionid);
  virtual void setSpeedRatio(float ratio);
  virtual void ExitCombat();
};

}  // namespace game
