/*
 * Picks random looks for a passer-by and turns the ready-made looks of a character into lists of
 * dress ids. GetRandomDressList draws a gender, then a dress for each appearance part, then
 * equipment that suits a random profession. The conversions of modelconfig read only its own
 * fields and build on one another, ToDressIds joining the other two lists with the body first.
 */
#include "client/config/LookConfig.h"

#include "client/config/HeroConfig.h"
#include "client/config/MarketConfig.h"
#include "client/config/Pick.h"

namespace game {

void dressconfigManager::GetRandomDressList(EGender& gender, std::vector<int>& facadeList,
                                            std::vector<int>& equipList) const {
  gender = RandomBelow(2) == 1 ? EGender::Female : EGender::Male;
  facadeList.clear();
  for (int part = 0; part < int(FacadeType::max); ++part) {
    auto* dress = ListExstensions::GetRandomElement(table_.Where(
        [&](auto& row) { return row.type_1 == 1 && row.type_2 == part && row.gender == int(gender); }));
    // A part number without a fitting dress, such as 7, which the enum skips, just adds nothing.
    if (dress) facadeList.push_back(dress->id);
  }
  equipList.clear();
  const HeroProfessionConfigData* profession = HeroProfessionConfigManager::inst()->GetRandomCfg();
  // Gender and appearance are already set here; only the equipment stays empty.
  if (!profession) return;
  int level = MarketEquipLvManager::inst()->GetCurMarketLevel();
  EquipConfigManager::Drawings drawings = EquipConfigManager::inst()->GetAllEquipConfigs();
  for (auto& [slot, kinds] : HeroProfessionConfigManager::inst()->GetEquipDic(profession->id)) {
    EquipConfigManager::Drawings fitting;
    for (auto* drawing : drawings)
      if (drawing->sub_type != int(EquipSubType::shield) && drawing->level <= level &&
          std::find(kinds.begin(), kinds.end(), drawing->sub_type) != kinds.end())
        fitting.push_back(drawing);
    if (auto* drawing = ListExstensions::GetRandomElement(fitting)) equipList.push_back(drawing->id + 1);
  }
}

static std::vector<int> WithoutZeros(std::vector<int> ids) {
  std::erase(ids, 0);
  return ids;
}

std::vector<int> modelconfig::ToFacadeDressIds() const {
  if (model == 1) return {};
  return WithoutZeros({model_color, hair, hair_color, face, face_color, eyes_color});
}

std::vector<int> modelconfig::ToFashionDressIds() const {
  if (model == 1) return {};
  return WithoutZeros({weapon, upper, lower, shoes, head_hat, shield});
}

std::vector<int> modelconfig::ToDressIds() const {
  std::vector<int> ids = ToFacadeDressIds(), fashion = ToFashionDressIds();
  ids.insert(ids.end(), fashion.begin(), fashion.end());
  return ids;
}

RoleDress modelconfig::ToRoleDress() const {
  // Filled by position, so the order must match the fields of RoleDress. Unlike in the lists,
  // zeros stay.
  return {model_color, face, face_color, hair, hair_color, eyes_color, weapon, upper, lower, shoes, head_hat};
}

EGender modelconfig::GetGender() const {
  return type == 2 || type == 4 || type == 6 ? EGender::Female : EGender::Male;
}

}  // namespace game
