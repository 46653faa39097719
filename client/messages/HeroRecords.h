#pragma once
#include "client/messages/RoleDress.h"

namespace game {

// One worn piece; no id stands for an empty slot.
struct HeroEquip {
  int equipId = 0;
  int equipPosId = 0;
};

// A worn piece that broke on an expedition.
struct HeroBrokenEquip {
  int heroUid = 0;
  int equipId = 0;
  int equipPositionId = 0;
};

// One hero.
struct HeroInfo {
  int heroUid = 0;
  int heroId = 0;
  std::string nickName;
  int aptitude = 0;
  int talentId = 0;
  int level = 0;
  int exp = 0;
  int currentState = 0;
  int stateStartTime = 0;
  int stateEndTime = 0;
  int stateRemainTime = 0;
  int createTime = 0;
  HeroEquip equip1;
  HeroEquip equip2;
  HeroEquip equip3;
  HeroEquip equip4;
  HeroEquip equip5;
  HeroEquip equip6;
  int gender = 0;
  RoleDress roleDress;
  HeroBrokenEquip brokenEquip;
  int fightPoint = 0;
  int remainHp = 0;
  int hpAdd = 0;
  int atkAdd = 0;
  int defAdd = 0;
};

// A piece of the bag to put on.
struct HeroEquipAuto {
  std::string equipId;
  int equipPosId = 0;
};

// One entry of a talent.
struct HeroTalentData {
  int index = 0;
  int id = 0;
  int type = 0;
  int param = 0;
};

// A hero's talents.
struct HeroTalentInfo {
  int heroUid = 0;
  int heroId = 0;
  int talentId = 0;
  std::vector<HeroTalentData> talentList;
};

// One warrior.
struct WarriorInfo {
  int warriorUid = 0;
  int warriorId = 0;
  int level = 0;
  int exp = 0;
  int rank = 0;
  int currentState = 0;
  int stateStartTime = 0;
  int stateEndTime = 0;
  int createTime = 0;
};

// How often a hero has changed his calling.
struct ChangeJobHeroInfo {
  int heroUid = 0;
  int changeCount = 0;
};

// A hero on the recruit list.
struct EnlistHeroInfo {
  int heroIndex = 0;
  int heroId = 0;
  int aptitude = 0;
  int recruitCostGold = 0;
  int recruitCostGem = 0;
  int recruitState = 0;
  HeroEquip equip1;
  HeroEquip equip2;
  HeroEquip equip3;
  HeroEquip equip4;
  HeroEquip equip5;
  HeroEquip equip6;
  int gender = 0;
  RoleDress roleDress;
};

enum class EHeroExchangeState { Lock = 1, Idle, Unlock };

// A hero on the exchange list.
struct ExchangeHeroInfo {
  int id = 0;
  HeroInfo heroInfo;
  int unlockLevel = 0;
  int64_t unlockCost = 0;
  int exchangeState = 0;  // EHeroExchangeState
};

}  // namespace game
