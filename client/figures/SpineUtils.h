#pragma once
#include "client/config/EquipConfig.h"
#include "client/messages/RoleDress.h"

namespace game {

// Looks as lists of dress ids, and where figures carry what they do not hold.
struct SpineUtils {
  // The field of a part as the table "dress" counts them (`type_2`); null when looks have none.
  static int* FieldOf(RoleDress& dress, int type_2);
  // 0 when it has none.
  static int GetDressIdByType_2(const RoleDress& roleDress, int type_02);

  // In the order in which DressUpBase takes them, without empty parts.
  static std::vector<int> RoleDressToUintList(const RoleDress& roleDress);
  // Only what a portrait shows.
  static std::vector<int> RoleDressToHeadDressIdList(const RoleDress& roleDress);

  // The slot in the hand for a weapon or shield.
  static std::string GetHandSlotName(EGender gender, EquipSubType type, bool isFront);
  // The slot on the back for a weapon or shield, and the movement that puts it there. Both empty for other kinds.
  static std::string GetPlaceWeaponSlotName(EGender gender, EquipSubType type, bool isFront,
                                            std::string& placeWeaponAniName);
};

}  // namespace game
