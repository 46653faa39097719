/*
 * Checks the arithmetic behind a hero's attributes, rarity, fighting power and the items returned
 * for him, on tables made by hand. Given answers the lookups of HeroTables from plain maps, which
 * a test may change before it calls setData, FightingPower, RarityOf or ReturnsOf. Its defaults
 * are neutral, so a case sets just the factor it is about and the expected number can be worked
 * out on paper.
 */
#include "client/config/HeroReturns.h"

#include <gtest/gtest.h>

#include "client/config/WorldPar.h"

namespace game {
namespace {

// Types and subtypes are numbered apart: kBlade starts again at 1, so it equals kWeapon, and
// kBlunt equals kArmour. The compiler won't notice if the two arguments of AddPiece are swapped.
enum Kind { kWeapon = 1, kArmour, kBlade = 1, kBlunt, kHelmet = 12 };

// Without a rise by aptitude, and every point worth one of fighting power, unless a case says otherwise.
struct Given : HeroTables {
  Given() {
    // Fills AptitudeRange + 1 to + 5. Rarity 1 goes up to 40, 2 from 41 to 60, 3 from 61 to 80,
    // and 4 lies above.
    for (int place = 1; float bound : {40, 41, 60, 61, 80}) parameters[Par::AptitudeRange + place++] = bound;
    parameters[Par::AptitudePoint] = 0.01f;
    for (int rarity = 0; rarity < 4; ++rarity) parameters[Par::LeastFactor + rarity] = 1;
    for (int stat = 0; stat < 18; ++stat) parameters[Par::PowerOfLife + stat] = 1;
    AddPiece(1, kWeapon, kBlade);
    AddPiece(2, kWeapon, kBlunt);
    AddPiece(3, kArmour, kHelmet);
  }
  // The drawing gets the piece's id plus 100, so code that mixes up the two kinds of id finds no
  // row.
  void AddPiece(int id, int type, int subType) {
    pieces[id].equip_id = id + 100;
    pieces[id].atk_basic = 50;
    pieces[id].burn_res = 10;
    drawings[id + 100].type = type;
    drawings[id + 100].sub_type = subType;
  }
  template <class Row>
  static const Row* Find(const std::map<int, Row>& rows, int id) {
    // Gives null for an unknown id. A map doesn't move its rows, so the pointer stays good while
    // others are added.
    auto found = rows.find(id);
    return found == rows.end() ? nullptr : &found->second;
  }
  float Parameter(Par id) const override {
    auto found = parameters.find(id);
    // A parameter that was not set counts as 0; AptitudeFactor relies on this to give no rise by
    // default.
    return found == parameters.end() ? 0 : found->second;
  }
  const EquipQualityConfig* Piece(int id) const override { return Find(pieces, id); }
  const EquipDrawingsConfig* Drawing(int id) const override { return Find(drawings, id); }
  const HeroProfessionConfigData* Profession(int id) const override { return Find(professions, id); }
  const heroupgradeconfig* Level(int level) const override { return Find(levels, level); }
  std::vector<const itemConfig*> Items() const override {
    std::vector<const itemConfig*> all;
    for (auto& [id, item] : items) all.push_back(&item);
    return all;
  }

  std::map<Par, float> parameters;
  std::map<int, EquipQualityConfig> pieces;
  std::map<int, EquipDrawingsConfig> drawings;
  std::map<int, HeroProfessionConfigData> professions;
  std::map<int, heroupgradeconfig> levels;
  std::map<int, itemConfig> items;
};

HeroAttributeConfigeData Plain() {
  HeroAttributeConfigeData row;
  row.atk_basic = row.hp_basic = row.def_basic = row.burn_res = 100;
  return row;
}

TEST(HeroAttributes, TalentsRaiseTheBaseAndTheirPieces) {
  struct Entry {
    int type = 0, valueType = 0, value = 0;
  };
  struct Case {
    const char* what;
    std::vector<Entry> entries;
    std::vector<int> worn;
    int attack;
  };
  // 1 and 3 raise the hero's own stat; 26, 51 and 52 raise what the fitting pieces bring.
  constexpr int kAttack = 1, kLife = 3, kBlades = 26, kWeapons = 51, kArmours = 52;
  Given tables;
  // Results are rounded up after each entry: 15 hundredths twice make 100 into 116, then 133.4
  // into 134. Minus 15 thousandths gives 98.5, so 99. The base and the pieces are raised apart:
  // 110 + 50 = 160 for an attack talent, 100 + 55 = 155 for a favoured blade. With both favours
  // the blade brings 61 and the other weapon 55, so 216.
  for (const Case& c : std::initializer_list<Case>{
           {"nothing", {}, {}, 100},
           {"hundredths", {{kAttack, 1, 10}}, {}, 110},
           {"one after the other", {{kAttack, 1, 10}, {kAttack, 1, 10}}, {}, 121},
           {"just above a whole number", {{kAttack, 1, 15}}, {}, 116},
           {"twice", {{kAttack, 1, 15}, {kAttack, 1, 15}}, {}, 134},
           {"thousandths below zero", {{kAttack, 2, -15}}, {}, 99},
           {"another scale is worth nothing", {{kAttack, 3, 10}}, {}, 100},
           {"another stat", {{kLife, 1, 50}}, {1}, 150},
           {"the base only", {{kAttack, 1, 10}}, {1}, 160},
           {"favoured blade", {{kBlades, 1, 10}}, {1}, 155},
           {"another weapon", {{kBlades, 1, 10}}, {2}, 150},
           {"every weapon", {{kWeapons, 1, 10}}, {1, 2, 3}, 260},
           {"both favours, 1.2 times 50 is above 60", {{kBlades, 1, 10}, {kWeapons, 1, 10}}, {1, 2}, 216},
           {"armour", {{kArmours, 1, 10}}, {1, 3}, 205},
           {"unknown pieces", {{kBlades, 1, 10}}, {77, 1}, 155},
           {"no such kind", {{49, 1, 10}, {57, 1, 10}}, {1}, 150}}) {
    HeroTalentDataBase talent;
    auto entries = c.entries;
    // Cases list up to two entries; the rest is filled with zeros so that reading entries[0] and
    // entries[1] is valid.
    entries.resize(3);
    talent.entry1_type = entries[0].type;
    talent.entry1_value_type = entries[0].valueType;
    talent.entry1_value = entries[0].value;
    talent.entry2_type = entries[1].type;
    talent.entry2_value_type = entries[1].valueType;
    talent.entry2_value = entries[1].value;
    HeroPropertyData hero;
    // Runs twice on the same object, since a second call must replace the first result and not add
    // to it.
    for (int i = 0; i < 2; ++i) hero.setData(Plain(), 1, c.worn, &talent, tables);
    EXPECT_EQ(hero.atk_basic, c.attack) << c.what;
  }
}

TEST(HeroAttributes, AptitudeRaisesWhatIsBasic) {
  struct Case {
    int aptitude, rarity;
    float least, raise;
    int attack;
  };
  // The factor is least + (aptitude - first) * raise * 0.01. For 90 the first aptitude is 80, so
  // 1.5 + 10 * 2 * 0.01 = 1.7 and attack is 170. For 61 it is 1 + 1 * 0.01, which gives 101.
  for (const Case& c : {Case{40, 1, 1, 0, 100},
                        {41, 2, 1.1f, 0, 110},
                        {60, 2, 1, 1, 110},
                        {61, 3, 1, 1, 101},
                        {90, 4, 1.5f, 2, 170}}) {
    // New tables for each case, or the factors of an earlier one would stay in force.
    Given tables;
    int place = c.rarity - 1;
    tables.parameters[Par::AptitudeFactor + place] = c.raise;
    tables.parameters[Par::LeastFactor + place] = c.least;
    tables.parameters[Par::FirstAptitude + place] = std::array{1.0f, 50.0f, 60.0f, 80.0f}[size_t(place)];
    EXPECT_EQ(RarityOf(c.aptitude, tables), c.rarity);
    HeroPropertyData hero;
    hero.setData(Plain(), c.aptitude, tables);
    EXPECT_EQ(hero.atk_basic, c.attack) << c.aptitude;
    EXPECT_EQ(hero.burn_res, 100) << "not basic";
  }
  Given tables;
  // The second range now begins at 45 while the first still ends at 40, so 42 fits neither and
  // falls through to the highest rarity.
  tables.parameters[Par::AptitudeRange + 2] = 45;
  EXPECT_EQ(RarityOf(42, tables), 4) << "between two ranges";
}

TEST(HeroAttributes, FightingPowerRoundsEachPointUp) {
  Given tables;
  tables.parameters[Par::PowerOfLife] = 0.3f;
  HeroPropertyData hero;
  hero.hp_basic = 40;
  hero.burn_res = 5;
  // The gene points add to the basic ones: life becomes 40 + 10, and the 2 of attack count at one
  // each.
  hero.SetGenePropertyNum(10, 2, 0);
  EXPECT_EQ(hero.FightingPower(tables), 16 + 2 + 5) << "0.3 of 50 is a little above 15";
}

TEST(HeroReturns, GivesBackWhatHeWasGiven) {
  // The first two are item types; from kSmallCard on they are item ids, counting up from 1.
  enum { kCard = 18, kGene = 50, kSmallCard = 1, kLargeCard, kBadge, kScale, kSeed };
  Given tables;
  auto item = [&](int id, int type, int effect) {
    tables.items[id].id = id;
    tables.items[id].type = type;
    tables.items[id].effect = effect;
  };
  item(kSmallCard, kCard, 100);
  item(kLargeCard, kCard, 1000);
  item(kBadge, 19, 0);
  item(kScale, 6, 0);
  item(kSeed, kGene, 1);
  for (int level = 1; level <= 3; ++level) tables.levels[level].exp = 750;
  // Each is the next grade of the one before; the first one leads back to the last.
  for (int grade = 1; grade <= 3; ++grade) {
    HeroProfessionConfigData& row = tables.professions[grade];
    row.id = row.hero_grade = grade;
    // Grade 1 points back to 3, so following pre_profession without stopping at the first grade
    // would go round for ever.
    row.pre_profession = grade == 1 ? 3 : grade - 1;
    row.cost_item1_id = kBadge;
    row.cost_item1_num = grade;
    if (grade == 3) row.cost_item2_id = kScale, row.cost_item2_num = 7;
  }
  struct Case {
    HeroGrowth hero;
    std::map<int, int64_t> back;
  };
  // Three levels of 750 and 100 left over make 2350: two cards of 1000, three of 100, and the last
  // 50 are lost. Grade 3 gives back its own 3 badges and the 2 of grade 2, but not the 1 of grade
  // 1. kSeed has effect 1 and answers to hpAdd; atkAdd has no item here, so its 9 bring nothing.
  for (const Case& c : std::initializer_list<Case>{
           {{.profession = 1, .level = 0, .exp = 99}, {}},
           {{.profession = 1, .level = 3, .exp = 100}, {{kLargeCard, 2}, {kSmallCard, 3}}},
           {{.profession = 2}, {{kBadge, 2}}},
           {{.profession = 3, .hpAdd = 4, .atkAdd = 9}, {{kBadge, 5}, {kScale, 7}, {kSeed, 4}}}}) {
    std::map<int, int64_t> back;
    // Adds up by item, so it doesn't matter whether a cost comes back in one portion or in
    // several.
    for (auto& one : ReturnsOf(c.hero, tables)) back[one.item->id] += one.count;
    EXPECT_EQ(back, c.back) << c.hero.profession << " " << c.hero.level;
  }
}

}  // namespace
}  // namespace game
