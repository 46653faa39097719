/*
 * Reckons a hero's fighting stats and sums them up as one number of power. setData copies the row
 * of his profession and level, scales the basic stats by aptitude, then adds talent and at last
 * equipment. Each stage works on the rounded whole numbers of the one before, so changing the
 * order changes the results. Every table is read through HeroTables, so the same sums can run on
 * other tables than the client's.
 */
#include "client/config/HeroAttributes.h"

#include <cmath>

#include "client/config/WorldPar.h"
#include "client/core/StaticConstants.h"

namespace game {
namespace {

// All that decides fights, in the order of the tuning numbers that weigh it. Professions, pieces of
// equipment and heroes have the same.
template <class Owner>
auto StatsOf(Owner& of) {
  // The place in this array pairs the fields of different structs and picks the weight in
  // FightingPower, so a new order changes the power. The basic stats have to stay in front for
  // kBasicStats to cover them.
  return std::array{&of.hp_basic,    &of.atk_basic,       &of.def_basic,     &of.spd_basic,    &of.acc_basic,
                    &of.dodge_basic, &of.cri_basic,       &of.tough_basic,   &of.piercing_dmg, &of.burn_dmg,
                    &of.ment_dmg,    &of.electricity_dmg, &of.radiation_dmg, &of.piercing_res, &of.burn_res,
                    &of.ment_res,    &of.electricity_res, &of.radiation_res};
}
constexpr size_t kBasicStats = 8;

// What an entry of a talent raises; null for one that works elsewhere.
int* RaisedBy(HeroPropertyData& hero, int talentType) {
  // No type here raises spd_basic.
  switch (talentType) {
    case 1:
      return &hero.atk_basic;
    case 2:
      return &hero.def_basic;
    case 3:
      return &hero.hp_basic;
    case 4:
      return &hero.tough_basic;
    case 5:
      return &hero.cri_basic;
    case 10:
      return &hero.acc_basic;
    case 12:
      return &hero.dodge_basic;
  }
  return nullptr;
}

// Client and server have to agree to the last point: everything is reckoned with single precision.
int RoundUp(float value) { return int(std::ceil(value)); }

struct Raise {
  int type;
  float value;
};
// The fourth one plays no part here.
std::vector<Raise> RaisesOf(const HeroTalentDataBase& talent) {
  auto value = HeroTalentDataBase::GetValByValType;
  // The values are scaled already: 25 with value type 1 arrives as 0.25.
  return {{talent.entry1_type, value(talent.entry1_value, talent.entry1_value_type)},
          {talent.entry2_type, value(talent.entry2_value, talent.entry2_value_type)},
          {talent.entry3_type, value(talent.entry3_value, talent.entry3_value_type)}};
}

// Whether an entry makes pieces of that drawing better: one kind of them, or all weapons or armours.
bool Favours(int talentType, const EquipDrawingsConfig& drawing) {
  // Types below 26 yield 0, which counts as no match even for a drawing whose own kind is 0.
  int favoured = talentType >= 26 ? StaticConstants::talentDataBaseEntry(talentType) : 0;
  return favoured && favoured == (talentType <= 48 ? drawing.sub_type : drawing.type);
}

// Keeps no rows of its own but asks the managers at each call.
class ClientTables : public HeroTables {
  float Parameter(Par id) const override { return WorldPar(id); }
  const EquipQualityConfig* Piece(int equipId) const override {
    return EquipConfigManager::inst()->GetEquipQualityConfig(equipId);
  }
  const EquipDrawingsConfig* Drawing(int drawingId) const override {
    return EquipConfigManager::inst()->GetEquipDrawingsCfg(drawingId);
  }
  const HeroProfessionConfigData* Profession(int id) const override {
    return HeroProfessionConfigManager::inst()->GetConfig(id);
  }
  const heroupgradeconfig* Level(int level) const override {
    return heroupgradeconfigManager::inst()->GetHeroUpgradeConfig(level);
  }
  std::vector<const itemConfig*> Items() const override { return ItemconfigManager::inst()->GetAllConfig(); }
};

}  // namespace

const HeroTables& ClientHeroTables() {
  static const ClientTables tables;
  return tables;
}

int RarityOf(int aptitude, const HeroTables& tables) {
  // Both ends of a range count: places 2 and 3 bound rarity 2, places 4 and 5 rarity 3. Up to
  // place 1 it is rarity 1, and what fits nowhere is 4.
  auto bound = [&](int place) { return tables.Parameter(Par::AptitudeRange + place); };
  auto isIn = [&](int from) { return float(aptitude) >= bound(from) && float(aptitude) <= bound(from + 1); };
  if (float(aptitude) <= bound(1)) return 1;
  return isIn(2) ? 2 : isIn(4) ? 3 : 4;
}

void HeroPropertyData::setData(const HeroAttributeConfigeData& data, int aptitude, const HeroTables& tables) {
  // Overwrites the old stats, so a second call starts afresh and adds nothing up.
  for (size_t i = 0; int* stat : StatsOf(*this)) *stat = *StatsOf(data)[i++];
  calculatePropertyNum(aptitude, tables);
}

void HeroPropertyData::setData(const HeroAttributeConfigeData& data, int aptitude,
                               const std::vector<int>& equipIds, const HeroTalentDataBase* talentData,
                               const HeroTables& tables) {
  setData(data, aptitude, tables);
  std::vector<Raise> entries = talentData ? RaisesOf(*talentData) : std::vector<Raise>();
  // Entries of the same type compound, since each works on the stat as it now stands: 100 raised
  // twice by 0.25 becomes 125, then 157, as 31.25 is rounded up to 32.
  for (const Raise& entry : entries)
    if (int* stat = RaisedBy(*this, entry.type)) *stat += RoundUp(float(*stat) * entry.value);
  for (int id : equipIds) {
    const EquipQualityConfig* piece = tables.Piece(id);
    const EquipDrawingsConfig* drawing = piece ? tables.Drawing(piece->equip_id) : nullptr;
    if (!drawing) continue;
    float bonus = 0;
    // For equipment the entries are added up first: two of 0.25 make a stat of 30 count as 45.
    for (const Raise& entry : entries)
      if (Favours(entry.type, *drawing)) bonus += entry.value;
    for (size_t i = 0; int* stat : StatsOf(*this))
      *stat += RoundUp((bonus + 1) * float(*StatsOf(*piece)[i++]));
  }
}

void HeroPropertyData::SetGenePropertyNum(int hp_geneNum, int atk_geneNum, int def_geneNum) {
  hp_gene = hp_geneNum;
  atk_gene = atk_geneNum;
  def_gene = def_geneNum;
}

// Only what is basic; damage and resistance stay as the table has them.
void HeroPropertyData::calculatePropertyNum(int aptitude, const HeroTables& tables) {
  // Rarity 1 to 4 becomes offset 0 to 3 into three runs of parameters.
  int place = RarityOf(aptitude, tables) - 1;
  float raise = tables.Parameter(Par::AptitudeFactor + place),
        least = tables.Parameter(Par::LeastFactor + place),
        begin = tables.Parameter(Par::FirstAptitude + place);
  // With least 1, raise 0.5, begin 20 and a point worth 0.125, aptitude 24 gives 1 + 0.5 * 0.5 =
  // 1.25, and a stat of 10 becomes 13. Regrouping the product may change its last bit, which
  // RoundUp can turn into a whole point.
  float factor = least + raise * ((float(aptitude) - begin) * tables.Parameter(Par::AptitudePoint));
  auto stats = StatsOf(*this);
  for (size_t i = 0; i < kBasicStats; ++i) *stats[i] = RoundUp(factor * float(*stats[i]));
}

int HeroPropertyData::FightingPower(const HeroTables& tables) const {
  // Works on a copy, so that the gene values never get into the hero's basic stats.
  HeroPropertyData whole = *this;
  whole.hp_basic += hp_gene;
  whole.atk_basic += atk_gene;
  whole.def_basic += def_gene;
  int power = 0, place = 0;
  // Each product is rounded up before it is added: 3 and 5, both weighed by 0.5, give 2 + 3 = 5
  // and not 4.
  for (int* stat : StatsOf(whole))
    power += RoundUp(tables.Parameter(Par::PowerOfLife + place++) * float(*stat));
  return power;
}

}  // namespace game
