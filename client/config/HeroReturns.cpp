/*
 * Works out what a dismissed hero gives back, as a list of items and counts. ReturnsOf starts the
 * list with experience turned into cards, hands it to AddMaterials, which raises the count of an
 * item already listed, and appends the gene items last. The entries point at rows of the item
 * table, so a list must not outlive them.
 */
#include "client/config/HeroReturns.h"

namespace game {
namespace {

enum Gene { kHp = 1, kDef, kAtk };

std::vector<const itemConfig*> ItemsOf(ItemType type, const HeroTables& tables) {
  auto items = tables.Items();
  std::erase_if(items, [type](const itemConfig* item) { return item->type != int(type); });
  return items;
}

// All that he has learned since his first level.
int64_t ExperienceOf(const HeroGrowth& hero, const HeroTables& tables) {
  int64_t total = hero.exp;
  for (int level = 1; level <= hero.level; ++level)
    if (auto* row = tables.Level(level)) total += row->getExp(RarityOf(hero.aptitude, tables));
  return total;
}

// Of all professions since the first one, the earliest change first.
void AddMaterials(const HeroGrowth& hero, const HeroTables& tables, std::vector<HeroFireReturnData>& all) {
  std::vector<const HeroProfessionConfigData*> changes;
  // Walks back from the present profession until grade 1, a missing row or a missing predecessor;
  // the count check ends a chain that loops.
  for (auto* row = tables.Profession(hero.profession);
       row && row->hero_grade > 1 && row->pre_profession && !std::ranges::count(changes, row);
       row = tables.Profession(row->pre_profession))
    changes.insert(changes.begin(), row);
  auto items = tables.Items();
  for (auto* row : changes)
    for (const HeroProfessionNeedMatData& need : row->GetHeroProfessionNeedMatDatas()) {
      auto item = std::ranges::find(items, need.itemId, &itemConfig::id);
      // A material unknown to the item table is left out.
      if (item == items.end()) continue;
      auto known = std::ranges::find(all, *item, &HeroFireReturnData::item);
      if (known == all.end())
        all.push_back({*item, need.needItemCount});
      else
        known->count += need.needItemCount;
    }
}

}  // namespace

std::vector<HeroFireReturnData> CardsFor(int64_t experience, const HeroTables& tables) {
  std::vector<HeroFireReturnData> all;
  auto cards = ItemsOf(ItemType::HeroExp, tables);
  // Going backwards takes the largest card first as long as the table lists them by rising effect.
  // With cards worth 100 and 1000, 2350 gives two of 1000 and three of 100, and 50 are lost.
  for (auto card = cards.rbegin(); card != cards.rend(); ++card) {
    int64_t worth = (*card)->effect;
    if (worth <= 0 || experience < worth) continue;
    all.push_back({*card, experience / worth});
    experience %= worth;
  }
  return all;
}

std::vector<HeroFireReturnData> ReturnsOf(const HeroGrowth& hero, const HeroTables& tables) {
  std::vector<HeroFireReturnData> all = CardsFor(ExperienceOf(hero, tables), tables);
  AddMaterials(hero, tables, all);
  for (const itemConfig* item : ItemsOf(ItemType::HeroPropertyUp, tables)) {
    int count = item->effect == kHp    ? hero.hpAdd
                : item->effect == kDef ? hero.defAdd
                : item->effect == kAtk ? hero.atkAdd
                                       : 0;
    if (count > 0) all.push_back({item, count});
  }
  return all;
}

}  // namespace game
