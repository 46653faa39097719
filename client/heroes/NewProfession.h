#pragma once
#include "client/config/HeroConfig.h"
#include "client/config/SkillConfig.h"

namespace game {

// What a profession can do that the one before it could not.

// The first skill that is another; null when all are the same.
inline const HeroSkillShowConfig* NewSkill(const HeroProfessionConfigData& last,
                                           const HeroProfessionConfigData& next) {
  for (auto skill : {&HeroProfessionConfigData::id_skill1, &HeroProfessionConfigData::id_skill2,
                     &HeroProfessionConfigData::id_skill3})
    if (last.*skill != next.*skill) return HeroSkillShowConfigManager::inst()->GetConfig(next.*skill);
  return nullptr;
}

// In the list of successors a skill more counts before another second one, and another third one does not count.
inline const HeroSkillShowConfig* MainNewSkill(const HeroProfessionConfigData& last,
                                               const HeroProfessionConfigData& next) {
  int skill = last.id_skill1 != next.id_skill1    ? next.id_skill1
              : next.id_skill2 && !last.id_skill2 ? next.id_skill2
              : next.id_skill3 && !last.id_skill3 ? next.id_skill3
              : last.id_skill2 != next.id_skill2  ? next.id_skill2
                                                  : 0;
  return skill ? HeroSkillShowConfigManager::inst()->GetConfig(skill) : nullptr;
}

// Kinds of weapons that he can hold now, or else of the sixth slot.
inline std::vector<int> NewKinds(const HeroProfessionConfigData& last, const HeroProfessionConfigData& next) {
  bool isWeapon = last.equip1.size() != next.equip1.size();
  auto &before = isWeapon ? last.equip1 : last.equip6, &now = isWeapon ? next.equip1 : next.equip6;
  if (now.size() <= before.size()) return {};
  return {now.begin() + int(before.size()), now.end()};
}

}  // namespace game
