/*
 * Turns the server's records of recruits and of heroes who come for gold into what their cards
 * show. Both setters copy the plain fields and look up the table rows by heroId, which therefore
 * has to be copied first.
 */
#include "client/stores/HeroOffers.h"

#include "client/stores/RoleHeroData.h"

namespace game {

void RoleRecruitData::setRecruitData(const EnlistHeroInfo& info) {
  heroIndex = info.heroIndex;
  heroId = info.heroId;
  intelligence = info.aptitude;
  recruitCostGold = info.recruitCostGold;
  recruitCostGem = info.recruitCostGem;
  recruitState = info.recruitState;
  // Slots are paired by their position, so SlotsOf has to list both types in the same order.
  for (size_t i = 0; HeroEquip * slot : SlotsOf(*this)) *slot = *SlotsOf(info)[i++];
  gender = info.gender;
  roleDress = info.roleDress;
  attributeConfig.setData(*HeroAttributeConfigManager::inst()->GetDataByLevelAndProfession(1, heroId),
                          intelligence);
  professionCfg = HeroProfessionConfigManager::inst()->GetConfig(heroId);
  // The skill hangs on the profession, so an unknown profession leaves both null.
  skillCfg =
      professionCfg ? HeroSkillShowConfigManager::inst()->GetConfig(professionCfg->id_skill1) : nullptr;
}

std::vector<int> RoleRecruitData::GetHeadDressIds() const {
  return HeadDressIds(roleDress, WornInPortrait(*this));
}

void HeroExchangeInfoData::setData(const ExchangeHeroInfo& data) {
  id = data.id;
  unlockLevel = data.unlockLevel;
  unlockCost = data.unlockCost;
  state = data.exchangeState;
  heroId = data.heroInfo.heroId;
  nickName = data.heroInfo.nickName;
  cfg = HeroProfessionConfigManager::inst()->GetConfig(heroId);
  intelligence = data.heroInfo.aptitude;
  talentId = data.heroInfo.talentId;
  gender = data.heroInfo.gender;
  // The record's aptitude decides the rarity, so it is worked out after intelligence is set.
  rarity = RarityOf(intelligence);
  roleDress = data.heroInfo.roleDress;
}

}  // namespace game
