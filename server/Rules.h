#pragma once
#include <set>

#include "client/config/BuildingConfig.h"
#include "client/config/DecorationEffects.h"
#include "client/config/EquipConfig.h"
#include "client/config/ExploreConfig.h"
#include "client/config/FurnitureRules.h"
#include "client/config/GemPrices.h"
#include "client/config/GuideConfig.h"
#include "client/config/HeroConfig.h"
#include "client/config/ItemConfig.h"
#include "client/config/LookConfig.h"
#include "client/config/MarketConfig.h"
#include "client/config/RoleConfig.h"
#include "client/config/ShopConfig.h"
#include "client/config/SkillConfig.h"
#include "client/config/StoreConfig.h"
#include "client/config/TaskConfig.h"
#include "client/config/UnionConfig.h"
#include "client/config/WorkerConfig.h"
#include "client/config/WorldParConfig.h"
#include "client/config/WrittenWords.h"

namespace server {

using namespace game;

struct Places;
class OfferedTables;

// A piece of furniture that stands in every new shop.
struct FirstPiece {
  int uid = 0, id = 0, x = 0, y = 0, rotate = 0;
};

// How customers come and what deals with them bring; one row.
struct CustomerRules {
  int id = 0;
  int pause = 0, prosperity = 0, least_pause = 0;  // seconds between two, one less for so much prosperity
  int room = 0;                                    // so many and one more for each level of the shop
  int places = 0;                                  // at the counter
  int waiting = 0;                                 // who come while the player is away
  int new_seconds = 0;                             // before the client must know of somebody
  int chat = 0;                                    // per cent of the talks that please
  int admired = 0, admired_times = 0;              // energy for what somebody likes, and how often
};

// Customers who want something else than to buy a piece.
struct CustomerKind {
  int type = 0;                    // EShopperType
  int level = 0, one_in = 0;       // from this level of the player on, one in so many customers
  int count = 0, price = 0;        // pieces, and what one costs in per cent of the usual price
  int reward = 0, reward_num = 0;  // on top
  int seconds = 0;                 // until he leaves; 0: he waits
  std::vector<int> npc;            // who it can be
};

// How making pieces of one tier brings fragments of drawings.
struct FragmentRow {
  int tier = 0;
  int every = 0;  // so many pieces of a drawing
  int fragments = 0;
};

// How heroes are hired by players of that level and above.
struct RecruitRow {
  int level = 0;
  float hours = 0;                                                 // until others come by themselves
  int gems = 0;                                                    // to see others at once
  int gold_n = 0, gold_r = 0, gold_sr = 0, gold_ssr = 0, gem = 0;  // for one of them
};

// A hero of some fame, who comes for gold.
struct ExchangeRow {
  int id = 0, hero = 0, aptitude = 0, model = 0;
  std::string name;
  int level = 0;
  int64_t gold = 0;
};

// Who lives in the town beside the players, and keeps a shop there.
struct Resident {
  int id = 0;
  std::string name;  // in the source language
  int gender = 0;
  float hours = 0, a_day = 0;  // he had played when the town began, and what he adds
  std::vector<int> trade;      // classes of equipment
  int union_id = 0;            // which union of residents; 0 for none
  float pause = 0;             // hours from one investment in a building to the next; 0 when he makes none
  int favourite = 0;           // the building that gets them in half the time
};

// A union of residents, as it is when the town begins.
struct UnionRow {
  int id = 0;
  std::string name, notice;
  int level = 0, places = 0;
  int enter_level = 0;
  int64_t enter_invest = 0;
};

// How unions live; one row.
struct UnionLifeRow {
  int id = 0;
  int first_guest = 0, guest_pause = 0;  // seconds until residents enter one that a player has founded
  int tasks = 0, task_seconds = 0;       // on the board; how long a member has for one
  int cancel_pause = 0;                  // seconds after giving one up
  int manager_tasks = 0;                 // make one of somebody where residents lead
  int help_part = 0;                     // of the whole time that one help takes off
  int first_help = 0, help_pause = 0;    // seconds until residents help
  int help_coins = 0;
  int research_days = 0;  // from one research of residents to the next
};

// What players of that level have as a rule.
struct FortuneRow {
  int level = 0;
  int64_t worth = 0, invest = 0;
  int masters = 0, prosperity = 0;
};

// What heroes can find on a journey beside what they were sent for.
struct FindRow {
  int id = 0;
  int area = 0;  // from this one on
  int item = 0, num = 0;
  int chance = 0, boss = 0;  // of 1000 won fights; the same where a boss fell
};

// What may lie on the prize wheel of players between two levels.
struct WheelPrizeRow {
  int id = 0;
  int rarity = 0;  // 1 to 3
  int least_level = 0, most_level = 0;
  int item = 0, count = 0;
};

// Others who turn it, called as they call themselves.
struct WheelWinner {
  int id = 0;
  std::string name;
};

// What residents say to each other.
struct TalkRow {
  int id = 0;
  int about = 0;  // 1 a ware that they offer, 2 one that they look for, 3 what they have mastered, 4 anything
  std::string text;  // a source text; "{0}" is that thing, "{1}" the price
};

// How residents trade; one row. Prices are shares of the usual ones.
struct MarketRow {
  int id = 0;
  int round = 0;                   // seconds until they have or want other things
  int chance = 0;                  // per cent of all wares that they have or want
  int most = 0, most_quality = 0;  // pieces of one, and how good they can be
  float sell_least = 0, sell_most = 0, bargain = 0;
  int bargain_one_in = 0;
  float pay_least = 0, pay_most = 0;
  float need = 0;  // for what somebody needs, of which there is always enough
  int need_quality = 0;
  int fair_seconds = 0;  // until they buy a piece from a booth for the usual price
  float dear_share = 0;  // the most that they pay there,
  int dear_seconds = 0;  // after so long
  float fill_share = 0;  // from this on they bring what is asked for
  int fill_seconds = 0;
  int things_hall = 0, things_booths = 0, gems_a_day = 0;  // bought from one player
  int gem_days = 0;                                        // for so long they save the gems
  int players_gems = 0;                                    // that others can pay a player in a day
  int players_pieces = 0;                                  // the same in gold, in plain pieces
  int hot = 0;                                             // the latest offers that are shown together
};

// What is sold for money: under the id of its price in "price_list".
struct PackRow {
  int id = 0;
  int kind = 0;  // EPayActivityType
  std::string name;
  int item = 0, num = 0;
  std::string atlas, picture;
};

// How often a day something can be had for an advert of that kind, or with the card.
struct AdvertRow {
  int id = 0;  // EAdType
  int a_day = 0;
};

// How the money box fills; one row.
struct MoneyBoxRow {
  int id = 0;
  int share = 0;   // per cent of what is sold
  int stages = 0;  // a day
};

// What the days bring, one after another: for nothing, or for an advert.
struct GiftRow {
  int id = 0;
  int advert = 0;
  int item = 0, num = 0;
};

// What people write to players, in the source language.
struct LetterRow {
  int id = 0;
  int level = 0;            // of the player who gets it; 0 for nobody
  int sender = 0;           // of artisan_npc
  std::string title, text;  // "{0}" is what he has sold by then
  std::vector<int> items, counts;
};

// What is better for the whole town at some hours of each week.
struct BlessingRow {
  int id = 0;                 // below 100
  int day = 0, hour = 0;      // 1 is Monday; on the server's clock
  int hours = 0;              // it lasts
  int type = 0, percent = 0;  // GlobalBuffType
  std::string corner, title, effect, text, button, herald;
};

// The tables that the server plays by, read once. The client's own managers belong to its main thread.
struct Rules {
  // Throws when a table is missing.
  Rules(const Places& places, const OfferedTables& tables);

 private:
  // The text of a table; its rows are of the class that a field asks for.
  struct Source {
    const char* name;
    std::optional<std::string> text;

    template <class Row>
    operator Table<Row>() const {
      return By(static_cast<int Row::*>(&Row::id));
    }
    template <class Row, class Key>
    Table<Row> By(Key Row::*key) const {
      if (!text) throw std::runtime_error(Concat("there is no table ", name));
      Table<Row> table;
      table.LoadText(name, *text, key);
      if (table.All().empty()) throw std::runtime_error(Concat("the table ", name, " has no rows"));
      return table;
    }
  };
  // Clients know it too, ...
  Source Offered(const char* name) const;
  // ... or nobody else: it lies in data/server/.
  Source Own(const char* name) const;

  // Only there while the fields below are read.
  const Places& places_;
  const OfferedTables& tables_;

 public:
  Table<WorldParConfig> parameters = Offered("world_par");
  std::vector<ForbiddenWord> forbiddenWords;
  Table<dressconfig> dresses = Offered("dress");
  Table<modelconfig> models = Offered("outward_database");
  Table<PetConfig> pets = Offered("pet");
  Table<ShopkeeperUpconfig> levels = Offered("shopkeeper_update").By(&ShopkeeperUpconfig::level);
  Table<GuideConfigData> guide = Offered("guide");
  Table<GuideTaskConfigData> guideTasks = Offered("guide_task");
  Table<GuideTriggerConditionConfigData> shortGuides = Offered("guide_trigger_conditions");
  Table<itemConfig> items = Offered("item");
  Table<EquipQualityConfig> pieces = Offered("equip");
  Table<EquipDrawingsConfig> drawings = Offered("equip_property");

  // ---- People
  Table<HeroProfessionConfigData> professions = Offered("hero_profession");
  Table<heroupgradeconfig> heroLevels = Offered("hero_upgrade").By(&heroupgradeconfig::level);
  Table<WorkerConfig> workers = Offered("artisan_item");
  Table<ArtisanNPCConfigData> residents = Offered("artisan_npc");
  Table<MarketItemLevelConfig> tiers = Offered("auction_equiplevel");

  // ---- Making
  Table<WorkerUpConfig> workerLevels = Offered("artisan_update").By(&WorkerUpConfig::artisan_lv);
  Table<FieldCostConfig> slotPrices = Offered("field_cost");
  Table<UnionResourceConfig> unionOffers = Offered("union_resource").By(&UnionResourceConfig::item_id);

  // ---- Unions
  Table<UnionTechnologyConfig> sciences = Offered("union_technology");
  Table<UnoinTaskConfig> unionTasks = Offered("union_task");
  Table<UnoinTaskPopularityConfig> renownLevels = Offered("union_task_popularity");

  // ---- The town
  Table<BuildingConfig> buildings = Offered("architecture");
  Table<BuildingUpgradeConfig> buildingLevels = Offered("architecture_update");
  Table<BuildingCostConfig> investments = Offered("architecture_cost");

  // ---- The shop
  Table<ExtensionConfig> shopSizes = Offered("shop_size").By(&ExtensionConfig::sequence);
  Table<FurnitureConfig> furniture = Offered("furniture");
  Table<FurnitureBuyCostConfig> furniturePrices = Offered("furniture_unlock_cost");
  Table<FurnitureBuffConfigData> decorationEffects = Offered("furniture_buff");
  Table<CounterUpgradeConfig> counters = Offered("furniture_counter_upgrade");
  Table<ShelfUpgradeConfig> shelves = Offered("furniture_shelf_update");
  Table<TrunkUpgradeConfig> trunks = Offered("furniture_trunk_upgrade");
  Table<ResourceBinUpgradeConfig> bins = Offered("furniture_res_upgrade");
  // Cells of the strip before the shop where nothing may stand.
  std::set<std::pair<int, int>> blockedOutside;

  // ---- Heroes
  Table<HeroAttributeConfigeData> heroAttributes = Offered("hero_attributes");
  Table<HeroTalentDataBase> talents = Offered("hero_talent_database");
  Table<NameConfig> names = Offered("name");
  Table<VipLevelConfigData> vipLevels = Offered("vip_level");

  // ---- Journeys
  Table<ExploreInstanceConfigData> journeys = Offered("instance");
  Table<MonsterConfigData> monsters = Offered("monster");
  Table<HeroSkillConfig> skills = Offered("hero_skills");
  Table<ExploreInstanceLvConfigData> areaLevels = Offered("instance_lv");

  // ---- Tasks
  Table<TaskMainConfigData> mainTasks = Offered("task_main");
  Table<TaskItemConfig> dailyTasks = Offered("task_item");
  Table<ActiveTaskConfig> pointBoxes = Offered("active_task");
  Table<SevenDayTaskConfigData> sevenDayGoals = Offered("seven_day_task");
  Table<SevenDayAwardConfigData> sevenDayAwards = Offered("seven_day_award");
  Table<AcheivementConfigData> achievements = Offered("achievement");
  Table<AcheivementRoadConfigData> road = Offered("achievement_road");

  // ---- The market
  Table<BoothDataConfig> booths = Offered("auction_fieldnum").By(&BoothDataConfig::field_number);

  // ---- Boxes and the prize wheel
  Table<TreasureBoxConfigData> boxes = Offered("box");
  Table<CumulativeRewardConfig> stages = Offered("lucky_cumulative_reward");

  // ---- For money
  Table<GamePayPricecConfig> prices = Offered("price_list");

  // ---- Known to nobody else
  Table<FirstPiece> firstFurniture = Own("first_furniture").By(&FirstPiece::uid);
  Table<CustomerRules> customers = Own("customers");
  Table<CustomerKind> customerKinds = Own("customer_kinds").By(&CustomerKind::type);
  Table<FragmentRow> fragments = Own("fragments").By(&FragmentRow::tier);
  Table<RecruitRow> recruits = Own("recruits").By(&RecruitRow::level);
  Table<ExchangeRow> exchangeHeroes = Own("exchange_heroes");
  Table<Resident> townspeople = Own("townspeople");
  Table<UnionRow> unions = Own("unions");
  Table<UnionLifeRow> unionLife = Own("union_life");
  Table<FortuneRow> fortunes = Own("fortunes").By(&FortuneRow::level);
  Table<FindRow> finds = Own("finds");
  Table<WheelPrizeRow> wheelPrizes = Own("wheel_prizes");
  Table<WheelWinner> wheelWinners = Own("wheel_winners");
  Table<MarketRow> market = Own("market");
  Table<LetterRow> letters = Own("letters");
  Table<BlessingRow> blessings = Own("blessings");
  Table<TalkRow> townTalk = Own("town_talk");
  Table<PackRow> packs = Own("packs");
  Table<AdvertRow> adverts = Own("adverts");
  Table<MoneyBoxRow> moneyBox = Own("money_box");
  Table<GiftRow> gifts = Own("gifts");

  float Parameter(Par id, float missing = 0) const {
    const WorldParConfig* row = parameters.Find(int(id));
    return row ? row->parameters : missing;
  }
  // Whether a player of that level has reached the other one.
  bool IsOpen(Par level, int playerLevel) const { return playerLevel >= int(Parameter(level)); }
  // The best equipment that is common at that level of a player.
  int TierAt(int level) const;
  GemPrices Gems() const {
    return {[this](Par id) { return Parameter(id); }};
  }
  // Null when no further place of that kind can be bought.
  const FieldCostConfig* PlacePrice(FieldCostConfig::Kind kind, int number) const {
    return slotPrices.First([&](auto& row) { return row.type == kind && row.sequence == number; });
  }
  // Null when the drawing has no such quality.
  const EquipQualityConfig* PieceOf(int drawing, int quality) const {
    auto found = qualities_.find({drawing, quality});
    return found == qualities_.end() ? nullptr : found->second;
  }
  // Null when the building has no such level.
  const BuildingUpgradeConfig* LevelOf(int building, int level) const;
  // Null when the area has no such level.
  const ExploreInstanceLvConfigData* AreaLevel(int area, int level) const {
    return areaLevels.First([&](auto& row) { return row.instance_id == area && row.instance_lv == level; });
  }
  // Null when the science has no such level.
  const UnionTechnologyConfig* Science(int kind, int level) const {
    return sciences.First([&](auto& row) { return row.big_type == kind && row.technology_level == level; });
  }
  std::set<int> ScienceKinds() const {
    std::set<int> kinds;
    for (const UnionTechnologyConfig* row : sciences.All()) kinds.insert(row->big_type);
    return kinds;
  }
  const UnionLifeRow& Unions() const { return *unionLife.All()[0]; }

 private:
  std::map<std::pair<int, int>, const EquipQualityConfig*> qualities_;
};

}  // namespace server
