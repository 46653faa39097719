#pragma once
#include "client/config/EquipConfig.h"
#include "client/messages/RoleDress.h"

namespace game {

// Appearance parts of a figure (`type_2` of a dress with `type_1` 1).
enum class FacadeType { Sex, ModelColor, Hair, HairColor, Face, FaceColor, EyesColor = 8, max };

// Of dresses, and the tabs of the wardrobe: looks of the body, and clothes.
enum class PanelType { min, exterior, fashion, max };

// A part of a figure's looks: hair, a colour, a piece of clothing, a weapon.
struct dressconfig {
  int id = 0;
  std::string name, icon, atlas;
  int is_show = 0, player_role = 0;
  std::string slot_man, slot_woman;  // the figure's slots, joined by "/"
  int type_1 = 0;                    // PanelType; 3 equipment
  int type_2 = 0;
  int gender = 0;   // 0: for both
  std::string val;  // the colour of a colour part
  enum { kForGold = 1, kForGems, kInOffer, kElsewhere };
  int get_type = 0;
  int price_money = 0, price_diamond = 0, sale_id = 0;
  int guide = 0;  // 1: everybody has it
  int consume = 0, group = 0;

  bool IsFor(int ofGender) const { return !gender || gender == ofGender; }
  // What is sold has one price: in gold, or else in gems.
  bool IsForGold() const { return price_money > 0; }
  int Price() const { return IsForGold() ? price_money : price_diamond; }
};

class dressconfigManager : public TableManager<dressconfigManager, dressconfig, &dressconfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "dress";

  // The looks of a passer-by: one dress for each appearance part, and the equipment of some profession.
  virtual void GetRandomDressList(EGender& gender, std::vector<int>& facadeList,
                                  std::vector<int>& equipList) const;
};

// The ready-made looks of a character, as dress ids; 0 where a part has none.
struct modelconfig {
  int id = 0, type = 0;
  std::string name;
  int model = 0;  // 1: a figure that cannot be dressed
  int model_color = 0;
  std::string model_path;
  int face = 0, face_color = 0, hair = 0, hair_color = 0, eyes_color = 0;
  int weapon = 0, upper = 0, lower = 0, shoes = 0, head_hat = 0, shield = 0;
  int monster_action = 0;

  std::vector<int> ToFacadeDressIds() const;
  std::vector<int> ToFashionDressIds() const;
  std::vector<int> ToDressIds() const;
  RoleDress ToRoleDress() const;  // without the shield
  EGender GetGender() const;
};

class CharacterModelConfigManager
    : public TableManager<CharacterModelConfigManager, modelconfig, &modelconfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "outward_database";
  static constexpr int kFirstMan = 10001, kFirstWoman = 20001;
};

struct PetConfig {
  int id = 0;
  int model = 0;  // row of "outward_database"
  int pet_music_id = 0;
  float moveSpeed = 0;  // ten times the speed
};

class PetConfigManager : public TableManager<PetConfigManager, PetConfig, &PetConfig::id> {
  SCRIPTED
 public:
  static constexpr const char* CONFIG_NAME = "pet";
  RowsByKey<PetConfig> configDic = cfgList;
};

}  // namespace game
