#include "client/figures/SpineUtils.h"

#include "client/core/StaticConstants.h"

namespace game {

int* SpineUtils::FieldOf(RoleDress& dress, int type_2) {
  switch (type_2) {
    case 1:
      return &dress.modelColor;
    case 2:
      return &dress.hair;
    case 3:
      return &dress.hairColor;
    case 4:
      return &dress.face;
    case 5:
      return &dress.faceColor;
    case 8:
      return &dress.eyesColor;
    case 20:
      return &dress.upper;
    case 21:
      return &dress.lower;
    case 22:
      return &dress.headHat;
    case 23:
      return &dress.shoes;
    case 25:
      return &dress.weapon;
    default:
      return nullptr;
  }
}

int SpineUtils::GetDressIdByType_2(const RoleDress& roleDress, int type_02) {
  RoleDress dress = roleDress;
  int* field = FieldOf(dress, type_02);
  return field ? *field : 0;
}

static std::vector<int> WithoutZeros(std::vector<int> ids) {
  std::erase(ids, 0);
  return ids;
}

std::vector<int> SpineUtils::RoleDressToUintList(const RoleDress& d) {
  return WithoutZeros({d.modelColor, d.face, d.faceColor, d.hair, d.hairColor, d.eyesColor, d.weapon, d.upper,
                       d.lower, d.shoes, d.headHat});
}

std::vector<int> SpineUtils::RoleDressToHeadDressIdList(const RoleDress& d) {
  return WithoutZeros(
      {d.modelColor, d.face, d.faceColor, d.hair, d.hairColor, d.eyesColor, d.upper, d.headHat});
}

std::string SpineUtils::GetHandSlotName(EGender gender, EquipSubType type, bool isFront) {
  using Names = StaticConstants;
  bool isMan = gender == EGender::Male;
  if (type == EquipSubType::shield) {
    if (isFront) return isMan ? Names::man_shield_slotName : Names::woman_shield_slotName;
    return isMan ? Names::man_shield_slotName_back : Names::woman_shield_slotName_back;
  }
  if (isFront) return isMan ? Names::man_weapon_slotName : Names::woman_weapon_slotName;
  return isMan ? Names::man_weapon_slotName_back : Names::woman_weapon_slotName_back;
}

std::string SpineUtils::GetPlaceWeaponSlotName(EGender gender, EquipSubType type, bool isFront,
                                               std::string& placeWeaponAniName) {
  using Names = StaticConstants;
  placeWeaponAniName.clear();
  bool isMan = gender == EGender::Male;
  if (type == EquipSubType::shield) {
    placeWeaponAniName = "putshield";
    if (isFront) return isMan ? Names::man_back_shield_slotName : Names::woman_back_shield_slotName;
    return isMan ? Names::man_back_shield_slotName_back : Names::woman_back_shield_slotName_back;
  }
  if (type < EquipSubType::sharp || type > EquipSubType::bomb) {
    LogError("非武器类型");
    return "";
  }
  bool isOneHanded = type == EquipSubType::sharp || type == EquipSubType::handgun;
  placeWeaponAniName = isOneHanded ? "putgunone" : "putguntwo";
  if (!isMan && gender != EGender::Female) return "";
  // Men and women carry them in slots of the same names.
  if (isFront) return isOneHanded ? Names::man_back_one_slotName : Names::man_back_two_slotName;
  return isOneHanded ? Names::man_back_one_slotName_back : Names::man_back_two_slotName_back;
}

}  // namespace game
