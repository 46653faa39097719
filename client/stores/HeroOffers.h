#pragma once
#include "client/config/HeroAttributes.h"
#include "client/config/SkillConfig.h"
#include "client/messages/HeroSlots.h"

namespace game {

// A recruit, as his card shows him.
struct RoleRecruitData {
  int heroIndex = 0, heroId = 0, intelligence = 0;
  int recruitCostGold = 0, recruitCostGem = 0;
  int recruitState = 0;  // 0: he can be hired
  HeroEquip equip1, equip2, equip3, equip4, equip5, equip6;
  int gender = 0;
  RoleDress roleDress;
  HeroPropertyData attributeConfig;  // at level 1
  const HeroProfessionConfigData* professionCfg =
      nullptr;  // null for a profession that the game does not know
  const HeroSkillShowConfig* skillCfg = nullptr;

  void setRecruitData(const EnlistHeroInfo& info);
  std::vector<int> GetAllWearEquipId() const { return WornBy(*this); }
  std::vector<int> GetHeadDressIds() const;
};

// A hero who comes for gold once the player's level is high enough.
struct HeroExchangeInfoData {
  int id = 0, heroId = 0, unlockLevel = 0;
  std::string nickName;
  int64_t unlockCost = 0;
  int state = 0;  // EHeroExchangeState
  const HeroProfessionConfigData* cfg = nullptr;
  int intelligence = 0, talentId = 0, gender = 0, rarity = 0;
  RoleDress roleDress;

  void setData(const ExchangeHeroInfo& data);
  bool IsWaiting() const { return state == int(EHeroExchangeState::Idle); }
};

// A piece of the bag that is better than what the hero wears there.
struct HeroChangeEquipData {
  int heroUid = 0, equipField = 0;
  std::string equipUid;
};

}  // namespace game
