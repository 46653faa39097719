#pragma once
#include "client/config/EquipConfig.h"
#include "client/config/HeroConfig.h"
#include "client/config/ItemConfig.h"
#include "client/config/WorldParConfig.h"

namespace game {

// The tables that a hero's worth follows from: the client's, or those that the server plays by.
class HeroTables {
 public:
  virtual ~HeroTables() = default;
  virtual float Parameter(Par id) const = 0;
  // Null when there is none.
  virtual const EquipQualityConfig* Piece(int equipId) const = 0;
  virtual const EquipDrawingsConfig* Drawing(int drawingId) const = 0;
  virtual const HeroProfessionConfigData* Profession(int id) const = 0;
  virtual const heroupgradeconfig* Level(int level) const = 0;
  virtual std::vector<const itemConfig*> Items() const = 0;
};
const HeroTables& ClientHeroTables();

// How rare a hero is: 1 N, 2 R, 3 SR, 4 SSR.
int RarityOf(int aptitude, const HeroTables& tables = ClientHeroTables());

// What a hero is worth in a fight: his profession at his level, raised by aptitude and talent, and what he wears.
struct HeroPropertyData {
  int hp_basic = 0, atk_basic = 0, def_basic = 0, spd_basic = 0;
  int acc_basic = 0, dodge_basic = 0, cri_basic = 0, tough_basic = 0;
  int piercing_dmg = 0, burn_dmg = 0, ment_dmg = 0, electricity_dmg = 0, radiation_dmg = 0;
  int piercing_res = 0, burn_res = 0, ment_res = 0, electricity_res = 0, radiation_res = 0;
  // From gene items; kept apart from the others.
  int hp_gene = 0, atk_gene = 0, def_gene = 0;

  void setData(const HeroAttributeConfigeData& data, int aptitude,
               const HeroTables& tables = ClientHeroTables());
  // With the pieces that he wears and his talent, if he has one. Leaves the gene values as they are.
  void setData(const HeroAttributeConfigeData& data, int aptitude, const std::vector<int>& equipIds,
               const HeroTalentDataBase* talentData, const HeroTables& tables = ClientHeroTables());
  void SetGenePropertyNum(int hp_geneNum, int atk_geneNum, int def_geneNum);

  int FightingPower(const HeroTables& tables = ClientHeroTables()) const;

 private:
  void calculatePropertyNum(int aptitude, const HeroTables& tables);
};

}  // namespace game
