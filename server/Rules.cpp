#include "server/Rules.h"

#include "server/Game.h"
#include "server/OfferedTables.h"

namespace server {
namespace {

template <class Row, class Owner, class Key>
void Load(Table<Row>& table, const char* name, const std::optional<std::string>& text, Key Owner::*key) {
  if (!text) throw std::runtime_error(Concat("there is no table ", name));
  table.LoadText(name, *text, static_cast<Key Row::*>(key));
  if (table.All().empty()) throw std::runtime_error(Concat("the table ", name, " has no rows"));
}

template <class Row>
void Demand(const Table<Row>& table, const char* name, int key) {
  if (!table.Find(key)) throw std::runtime_error(Concat("the table ", name, " lacks ", key));
}

}  // namespace

Rules::Rules(const Places& places, const OfferedTables& tables) {
  auto read = [&](const char* name, auto& table, auto key) { Load(table, name, tables.Read(name), key); };
  auto readOwn = [&](const char* name, auto& table, auto key) {
    Load(table, name, ReadFile(places.own / Concat(name, ".csv")), key);
  };
  read("world_par", parameters, &WorldParConfig::id);
  Table<cfgb> words;
  read("forbidenWords", words, &cfgb::id);
  for (const cfgb* row : words.All()) forbiddenWords.emplace_back(row->forbiden_words);
  read("dress", dresses, &dressconfig::id);
  read("outward_database", models, &modelconfig::id);
  read("pet", pets, &PetConfig::id);
  read("shopkeeper_update", levels, &ShopkeeperUpconfig::level);
  read("guide", guide, &GuideConfigData::id);
  read("guide_task", guideTasks, &GuideTaskConfigData::id);
  read("guide_trigger_conditions", shortGuides, &GuideTriggerConditionConfigData::id);
  read("item", items, &itemConfig::id);
  read("equip", pieces, &EquipQualityConfig::id);
  read("equip_property", drawings, &EquipDrawingsConfig::id);
  read("hero_profession", professions, &HeroProfessionConfigData::id);
  read("hero_upgrade", heroLevels, &heroupgradeconfig::level);
  read("artisan_item", workers, &WorkerConfig::id);
  read("artisan_npc", residents, &ArtisanNPCConfigData::id);
  read("auction_equiplevel", tiers, &MarketItemLevelConfig::id);
  read("artisan_update", workerLevels, &WorkerUpConfig::artisan_lv);
  read("field_cost", slotPrices, &FieldCostConfig::id);
  read("union_resource", unionOffers, &UnionResourceConfig::item_id);
  read("union_technology", sciences, &UnionTechnologyConfig::id);
  read("union_task", unionTasks, &UnoinTaskConfig::id);
  read("union_task_popularity", renownLevels, &UnoinTaskPopularityConfig::id);
  read("architecture", buildings, &BuildingConfig::id);
  read("architecture_update", buildingLevels, &BuildingUpgradeConfig::id);
  read("architecture_cost", investments, &BuildingCostConfig::id);
  read("shop_size", shopSizes, &ExtensionConfig::sequence);
  read("furniture", furniture, &FurnitureConfig::id);
  read("furniture_unlock_cost", furniturePrices, &FurnitureBuyCostConfig::id);
  read("furniture_buff", decorationEffects, &FurnitureBuffConfigData::id);
  read("furniture_counter_upgrade", counters, &CounterUpgradeConfig::id);
  read("furniture_shelf_update", shelves, &ShelfUpgradeConfig::id);
  read("furniture_trunk_upgrade", trunks, &TrunkUpgradeConfig::id);
  read("furniture_res_upgrade", bins, &ResourceBinUpgradeConfig::id);
  read("hero_attributes", heroAttributes, &HeroAttributeConfigeData::id);
  read("hero_talent_database", talents, &HeroTalentDataBase::id);
  read("name", names, &NameConfig::id);
  read("vip_level", vipLevels, &VipLevelConfigData::id);
  read("instance", journeys, &ExploreInstanceConfigData::id);
  read("monster", monsters, &MonsterConfigData::id);
  read("hero_skills", skills, &HeroSkillConfig::id);
  read("instance_lv", areaLevels, &ExploreInstanceLvConfigData::id);
  read("auction_fieldnum", booths, &BoothDataConfig::field_number);
  read("achievement", achievements, &AcheivementConfigData::id);
  read("achievement_road", road, &AcheivementRoadConfigData::id);
  read("box", boxes, &TreasureBoxConfigData::id);
  read("task_main", mainTasks, &TaskMainConfigData::id);
  read("task_item", dailyTasks, &TaskItemConfig::id);
  read("active_task", pointBoxes, &ActiveTaskConfig::id);
  read("seven_day_task", sevenDayGoals, &SevenDayTaskConfigData::id);
  read("seven_day_award", sevenDayAwards, &SevenDayAwardConfigData::id);
  read("lucky_cumulative_reward", stages, &CumulativeRewardConfig::id);
  read("price_list", prices, &GamePayPricecConfig::id);

  readOwn("first_furniture", firstFurniture, &FirstPiece::uid);
  readOwn("customers", customers, &CustomerRules::id);
  readOwn("customer_kinds", customerKinds, &CustomerKind::type);
  readOwn("fragments", fragments, &FragmentRow::tier);
  readOwn("recruits", recruits, &RecruitRow::level);
  readOwn("exchange_heroes", exchangeHeroes, &ExchangeRow::id);
  readOwn("townspeople", townspeople, &Resident::id);
  readOwn("unions", unions, &UnionRow::id);
  readOwn("union_life", unionLife, &UnionLifeRow::id);
  readOwn("fortunes", fortunes, &FortuneRow::level);
  readOwn("finds", finds, &FindRow::id);
  readOwn("wheel_prizes", wheelPrizes, &WheelPrizeRow::id);
  readOwn("wheel_winners", wheelWinners, &WheelWinner::id);
  readOwn("market", market, &MarketRow::id);
  readOwn("letters", letters, &LetterRow::id);
  readOwn("blessings", blessings, &BlessingRow::id);
  readOwn("town_talk", townTalk, &TalkRow::id);
  readOwn("packs", packs, &PackRow::id);
  readOwn("adverts", adverts, &AdvertRow::id);
  readOwn("money_box", moneyBox, &MoneyBoxRow::id);
  readOwn("gifts", gifts, &GiftRow::id);

  for (const EquipQualityConfig* piece : pieces.All()) qualities_[{piece->equip_id, piece->quality}] = piece;

  // What every player begins with.
  Demand(levels, "shopkeeper_update", 1);
  Demand(shopSizes, "shop_size", 1);
  for (const FirstPiece* piece : firstFurniture.All()) Demand(furniture, "furniture", piece->id);

  // A line for each column of cells: its number, then a value for each row.
  constexpr int kFirstOutside = 101;
  for (auto& line : CSVParser::Deserialize(tables.Read("indoormap").value_or(""), CSVParser::kSkipLine)) {
    int column = ToNumber<int>(line[0]).value_or(0) - kFirstOutside;
    for (size_t row = 1; column >= 0 && row < line.size(); ++row)
      if (ToNumber<int>(line[row]).value_or(0)) blockedOutside.emplace(column, int(row) - 1);
  }
}

int Rules::TierAt(int level) const {
  int tier = 1;
  for (const MarketItemLevelConfig* row : tiers.All())
    if (row->shopper_level <= level) tier = std::max(tier, row->equipment_level);
  return tier;
}

const BuildingUpgradeConfig* Rules::LevelOf(int building, int level) const {
  return buildingLevels.First([&](const BuildingUpgradeConfig& one) {
    return one.architecture_id == building && one.architecture_lv == level;
  });
}

}  // namespace server
