#pragma once
#include "client/messages/RoleDress.h"

namespace game {

struct CombatAtker {
  int key = 0;
  int weapon = 0;
  int anger = 0;
};

// One blow or one heal.
struct CombatTargetEffect {
  int hp = 0;
  int critical = 0;
  int hited = 0;
  int piercingDmg = 0;
  int burnDmg = 0;
  int mentDmg = 0;
  int electricityDmg = 0;
  int radiationDmg = 0;
};

struct CombatAction;

// What happens to one target. Actions can nest.
struct CombatTarget {
  int key = 0;
  int weapon = 0;
  int anger = 0;
  std::vector<CombatTargetEffect> effectList;
  std::vector<int> addBuffList;
  std::vector<int> removeBuffList;
  std::vector<CombatAction> actions;
};

// What one fighter does to its targets.
struct CombatAction {
  int actionId = 0;
  int actionType = 0;
  int skillId = 0;
  int buffId = 0;
  CombatAtker actionFrom;
  std::vector<CombatTarget> actionTarget;
};

struct CombatRound {
  int roundId = 0;
  std::vector<CombatAction> beforeActions;
  std::vector<CombatAction> actions;
  std::vector<CombatAction> endActions;
};

// A part of the fight in which new adversaries enter.
struct CombatWave {
  int waveId = 0;
  std::vector<int> attackerKeys;
  std::vector<int> adversaryKeys;
  std::vector<CombatRound> rounds;
};

struct CombatSkillItem {
  int skillId = 0;
  int level = 0;
};

// One fighter; `key` names it in the whole report.
struct CombatFighter {
  int key = 0;
  int site = 0;
  int isMonster = 0;
  int sex = 0;
  std::string name;
  int job = 0;
  int level = 0;
  int aptitude = 0;
  int hp = 0;
  int currentHp = 0;
  int anger = 0;
  int currentAnger = 0;
  int str = 0;
  int speed = 0;
  int weapon = 0;
  std::vector<int> equips;
  std::vector<CombatSkillItem> activeSkill;
  std::vector<CombatSkillItem> passiveSkill;
  RoleDress roleDress;
};

// The fighters of both sides.
struct CombatInfo {
  std::vector<CombatFighter> attackers;
  std::vector<CombatFighter> adversarys;
};

// A fighter's state at the end.
struct CombatResultFighter {
  int key = 0;
  int hp = 0;
  int dead = 0;
};

struct CombatResult {
  int winSide = 0;
  std::vector<CombatResultFighter> attacker;
  std::vector<CombatResultFighter> adversary;
};

// A fight that the server has computed, for replay.
struct CombatReport {
  CombatInfo info;
  std::vector<CombatWave> waves;
  CombatResult result;
};

}  // namespace game
