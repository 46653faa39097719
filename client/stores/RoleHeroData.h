#pragma once
#include "client/config/HeroAttributes.h"
#include "client/config/SkillConfig.h"
#include "client/core/Moment.h"
#include "client/figures/CharacterManager.h"
#include "client/messages/HeroSlots.h"
#include "engine/base/Object.h"
#include "engine/reflect/Property.h"

namespace game {

enum class EHeroRarity { N = 1, R, SR, SSR };

// What gene items raise.
enum class kRolePropertyType { hp = 1, def, atk };

// What a portrait shows of somebody's looks, and of the pieces he wears.
std::vector<int> HeadDressIds(const RoleDress& dress, const std::vector<int>& worn);

// One hero of the player: the server's record and all that follows from it.
class RoleHeroData : public Object {
  SCRIPTED
 public:
  virtual void setData(const HeroInfo& heroData);
  // `field` is a slot from 1 to 6; others are ignored.
  virtual void WearEquip(int field, const HeroEquip& newEquip);
  // Null, with a line in the log, when there is no such slot.
  virtual const HeroEquip* GetEquipByField(int field) const;
  virtual std::vector<int> GetAllWearEquipId() const { return WornBy(*this); }
  // What his portrait shows.
  virtual std::vector<int> GetHeadDressIds() const { return HeadDressIds(roleDress, WornInPortrait(*this)); }
  virtual std::vector<const HeroSkillShowConfig*> GetAllSkillId() const;

  virtual int GetGeneProperty(int type) const;
  virtual int GetGeneItemNum(int type) const;
  virtual int GetProperty(int type, bool hasGene) const;
  // What a piece is worth in a fight, whoever wears it.
  virtual int PowerOf(int equipId) const;
  virtual void GetAllPropertyAddResult() { fightingNum = attributeConfig.FightingPower(); }

  // Seconds left of his state.
  PROPERTY virtual int remainTime() const { return stateEnd.Left(); }
  virtual int rarity() const { return RarityOf(intelligence); }
  virtual bool isIdle() const { return currentState == int(ERoleState::Idle); }
  virtual bool isResting() const { return currentState == int(ERoleState::Resting); }
  virtual bool isFighting() const { return currentState == int(ERoleState::Fighting); }

  // The order of the list of heroes: below 0 when this one comes first.
  virtual int CompareTo(const RoleHeroData& other) const;

  int id = 0;  // the profession
  int uid = 0, talentId = 0, intelligence = 0, currentState = 0, level = 0, exp = 0;
  int levelBefore = 0;  // he last rose: a card may bring several; 0 when he has not
  int startTime = 0, endTime = 0, creatTime = 0;
  Moment stateEnd;        // then the server is asked what has become of him
  bool isSelect = false;  // chosen for the party that is being prepared
  std::string nickName;
  int fightingNum = 0;
  int transferNumLimit = 0;  // the highest grade that he can reach
  int remainHp = 0, hpAdd = 0, atkAdd = 0, defAdd = 0;
  HeroEquip equip1, equip2, equip3, equip4, equip5, equip6;
  const HeroSkillShowConfig *skill1 = nullptr, *skill2 = nullptr, *skill3 = nullptr;  // null for none
  const HeroProfessionConfigData* config = nullptr;
  HeroPropertyData attributeConfig;
  const HeroTalentDataBase* talentConfig = nullptr;
  int gender = 0;
  RoleDress roleDress;
  HeroBrokenEquip brokenEquip;
  int hasRedPoint = 0;  // better equipment waits: 0 not known, 1 shown, 2 seen

  // For scripts.
  PROPERTY virtual int roleEndTime() const { return stateEnd.Time(); }

 private:
  virtual void CalculateAttributes();
  virtual void calTransferNumLimit();
};

// As he stands there with all that he wears.
CharacterManager::Looks LooksOf(const HeroProfessionConfigData* profession, int gender,
                                const RoleDress& dress, const std::vector<int>& worn);
CharacterManager::Looks LooksOf(const RoleHeroData& hero);
// His portrait, with nothing in his hands.
CharacterManager::Looks PortraitOf(const HeroProfessionConfigData* profession, int gender,
                                   const RoleDress& dress, const std::vector<int>& worn);
CharacterManager::Looks PortraitOf(const RoleHeroData& hero);

}  // namespace game
