/*
 * Gives the config managers small tables of their own and checks the rows, sums and texts they
 * answer with. A Tables object is the source of CSV texts as long as it lives, so a test makes it
 * first, then reloads the managers it asks, by Load or ReLoadCSVConfig, and only then asks. The
 * managers outlive a test, so one that is not reloaded would answer from an earlier table. The
 * last test needs neither, as it fills in its row by hand.
 */
#include <gmock/gmock.h>

#include "client/config/BuildingConfig.h"
#include "client/config/EquipConfig.h"
#include "client/config/ExploreConfig.h"
#include "client/config/FurnitureConfig.h"
#include "client/config/FurnitureUpgradeConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/HeroConfig.h"
#include "client/config/ItemConfig.h"
#include "client/config/LookConfig.h"
#include "client/config/MarketConfig.h"
#include "client/config/RoleConfig.h"
#include "client/config/StoreConfig.h"
#include "client/config/WorldParConfig.h"
#include "tests/client/config/GameTables.h"

using namespace game;
using tablefixture::Tables;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

namespace {

template <class Row>
std::vector<int> Ids(const std::vector<const Row*>& rows) {
  std::vector<int> ids;
  for (const Row* row : rows) ids.push_back(row->id);
  return ids;
}

template <class... Managers>
void Load() {
  (Managers::inst()->ReLoadCSVConfig(), ...);
}

TEST(Managers, KeepTheirRowsInTheOrderOfTheTable) {
  auto* items = ItemconfigManager::inst();
  const itemConfig* old = nullptr;
  {
    // Rows whose id is empty, 0 or negative are dropped, and so is the second 7. Both 7 and 3 have
    // effect 3, and the search by effect finds the one that stands first.
    Tables tables{{"item", "id,name,amount_cap,effect\n7,a,5,3\n,b\n0,c\n-1,d\n3,e,,3\n7,f\n"}};
    items->ReLoadCSVConfig();
    EXPECT_THAT(Ids(items->GetAllConfig()), ElementsAre(7, 3));
    EXPECT_EQ(items->GetConfig(0), nullptr);
    EXPECT_EQ(items->GetConfig(3)->amount_cap, 999999);
    EXPECT_EQ(items->GetConfigByEffectId(3)->id, 7);
    old = items->GetConfig(7);
    EXPECT_EQ(old->name, "a") << "of two rows the first counts";
  }
  // The braces end the first Tables before this one begins. If both lived at once, the end of the
  // first would clear the source that the second had set.
  Tables tables{{"item", "id,name\n7,new\n"}};
  items->ReLoadCSVConfig();
  EXPECT_EQ(items->GetConfig(7)->name, "new");
  EXPECT_EQ(items->GetConfig(3), nullptr);
  EXPECT_EQ(old->name, "a") << "whoever holds an old row keeps it";
  // Written straight into the texts, so the two lines that the constructor adds have to be typed
  // out.
  tables.texts["item"] = "id\n\n\nseven\n";
  items->ReLoadCSVConfig();
  EXPECT_THAT(items->GetAllConfig(), IsEmpty()) << "one bad cell costs the whole table";
}

TEST(Managers, EquipmentJoinsQualitiesWithDrawings) {
  Tables tables(
      {{"equip_property", "id,name,type,sub_type,level\n100,Sword,1,1,1\n200,Hat,2,13,9\n"},
       {"equipment_classification", "id,m_coordinate,g_coordinate\n1,0.5:2,3\n"},
       {"equip",
        "id,name,quality,equip_id,extraordinary_equip_id,auction_price,atk_basic,def_basic\n"
        "101,Plain,1,100,106,2001,10,-5\n102,Fine,2,100,107\n106,Plain,101,100,0\n901,Lost,1,900\n"},
       {"auction_equiplevel", "id,shopper_level,equipment_level\n1,1,1\n2,5,2\n3,10,9\n"},
       {"world_par", "id,parameters\n201,2\n202,3\n"}});
  Load<EquipConfigManager, MarketEquipLvManager, WorldParConfigManager>();
  auto* equip = EquipConfigManager::inst();
  EXPECT_EQ(equip->GetEquipDrawingsCfgByEquipId(102)->name, "Sword");
  EXPECT_EQ(equip->GetEquipQualityConfig(100, 2)->id, 102);
  EXPECT_EQ(equip->GetEquipInfoConfig(901), nullptr) << "a quality without its drawing";
  EXPECT_EQ(equip->GetEquipInfoConfig(101)->name(), "Sword");
  EXPECT_TRUE(equip->GetEquipInfoConfig(106)->name().starts_with("<color=#fb1470>"));
  // 10 in "atk_basic" times the 2 of "world_par" 201 makes 20; the -5 in "def_basic" takes nothing
  // away.
  EXPECT_EQ(equip->GetEquipInfoConfig(101)->GetFightingSum(nullptr), 20) << "nothing for a negative stat";
  EXPECT_EQ(equip->GetEquipTypeByID(1)->GetSlotPos(EGender::Male, true), (Vec2{0.5f, 2}));
  // One number is no point, so "3" gives the zero vector.
  EXPECT_EQ(equip->GetEquipTypeByID(1)->GetSlotPos(EGender::Female, true), Vec2());
  EXPECT_THAT(Ids(equip->GetEquipConfigsByTypes({1, 1})), ElementsAre(100, 100));

  GameFacts before = gameFacts;
  // The last row whose shopper_level the player has reached decides: 4 is short of 5 and stays
  // with market level 1, while 5 brings 2. Below the first row it is still 1.
  for (auto [player, market] : {std::pair{0, 1}, {4, 1}, {5, 2}, {9, 2}, {30, 9}}) {
    gameFacts.playerLevel = [level = player] { return level; };
    EXPECT_EQ(MarketEquipLvManager::inst()->GetCurMarketLevel(), market) << player;
  }
  gameFacts = before;
  // Asked after the shared facts are back, because the 30 of the loop would lift the market to 9,
  // the level of Hat.
  EXPECT_THAT(equip->GetEquipConfigsByType(13), IsEmpty()) << "above what the market offers";
}

TEST(Managers, TheHighestPriceInGemsFollowsThePriceInGold) {
  // 200 and 201 lie on both sides of the first step; 75 still holds at 2001, and 4001 and 8001 lie
  // on higher steps.
  for (auto [price, gems] :
       {std::pair{200, 50}, {201, 75}, {2000, 75}, {2001, 75}, {4001, 100}, {8001, 125}}) {
    Tables tables{{"equip_property", "id\n100\n"},
                  {"equipment_classification", "id\n"},
                  {"equip", Concat("id,quality,equip_id,auction_price\n101,1,100,", price, "\n")}};
    Load<EquipConfigManager>();
    EXPECT_EQ(EquipConfigManager::inst()->GetEquipSubmitGemMax(100, 1), gems) << price;
  }
}

TEST(Managers, InvestmentsArePricedTierByTier) {
  Tables tables{{"architecture_cost",
                 "id,click_interval_min,click_interval_max,grade_A_gold,grade_B_gold,grade_A_diamond\n"
                 "1,0,10,5,50,1\n2,10,20,7,70,2\n"}};
  Load<BuildingCostConfigManager>();
  // A tier runs from its click_interval_min up to, but not including, its max. From 8 on, 5 clicks
  // are 2 at 5 gold and 3 at 7, so 31, with 2 * 1 + 3 * 2 = 8 gems. Grade 2 takes the B prices,
  // grade 4 costs nothing here, and clicks past the last tier keep its price: 3 from 19 on cost
  // 21.
  const struct {
    int start, count, grade;
    uint64_t gold, gems;
  } kCases[] = {{0, 0, 1, 0, 0},  {0, 10, 1, 50, 10}, {0, 11, 1, 57, 12}, {8, 5, 1, 31, 8},
                {10, 1, 1, 7, 2}, {8, 5, 2, 310, 0},  {8, 5, 4, 0, 0},    {19, 3, 1, 21, 6}};
  for (auto& c : kCases) {
    uint64_t gems = 0;
    EXPECT_EQ(BuildingCostConfigManager::inst()->GetInvestCost(c.start, c.count, c.grade, gems), c.gold);
    EXPECT_EQ(gems, c.gems) << c.start << ", " << c.count;
  }
}

TEST(Managers, FurnitureIsFoundByKindAndLevel) {
  Tables tables(
      {{"furniture", "id,type_1,type_2,prefab\n0,7,1,none\n5,7,1,rack\n6,7,1\n7,7,2\n8,7,1\n9,7,1\n"},
       {"furniture_shelf_update",
        "id,type,level,field_1,field_2,field_3,field_4\n1,0,12,1:2,2:3,-1,1\n2,2,12,9:8,7\n3,0,1,4\n"},
       {"furniture_counter_upgrade", "id,level,energy\n71,1,30\n72,2,42\n"}});
  Load<FurnitureConfigManager, ShelfUpgradeConfigManager, CounterUpgradeConfigManager>();
  // 5, 6, 8 and 9 are all of this kind, but the list stops at two. The row with id 0 can be found
  // by kind, though not by id.
  EXPECT_EQ(FurnitureConfigManager::inst()->getSameTypeFurnitureId(5).size(), 2u) << "callers test two";
  EXPECT_EQ(FurnitureConfigManager::inst()->getPrefabByType(7, 1), "none");
  EXPECT_EQ(FurnitureConfigManager::inst()->getConfig(0), nullptr);
  auto* shelves = ShelfUpgradeConfigManager::inst();
  EXPECT_EQ(shelves->getConfigByType(0, 1)->id, 3);
  EXPECT_EQ(shelves->getConfigByType(5, 1), nullptr);
  // For type 0 the four fields are joined without repeats, and -1 stays in; for type 2 only
  // field_1 counts, so the 7 is missing.
  EXPECT_THAT(shelves->GetShelfImgTypes(0, false), ElementsAre(1, 2, 3, -1));
  EXPECT_THAT(shelves->GetShelfImgTypes(2, false), ElementsAre(9, 8));
  EXPECT_EQ(CounterUpgradeConfigManager::inst()->getConfig(2)->energy, 42) << "by level";
}

TEST(Managers, TalentsSpeakAndWeigh) {
  Tables tables(
      {{"hero_talent_buff", "type,name\n30,Bombs+{0}\n12,Time-{0}\n20,Rogues\n"},
       {"hero_talent_database",
        "id,skill_id,entry1_type,entry2_type,entry2_value_type,entry2_value,entry4_type,entry4_value,"
        "easy_txt_2\n1,9,0,30,2,200,12,5,bombs\n2,9,51,20,1,50,19,7,rogues\n3,9,0,0,0,0,30,900\n"}});
  Load<HeroBuffConfigManager, HeroTalentDBConfigManager>();
  auto* talents = HeroTalentDBConfigManager::inst();
  // Entries of type 0 are left out; the others each start a new line and put their value in place
  // of {0}.
  EXPECT_EQ(talents->GetStrByTalentId(1), "\nBombs+200\nTime-5");
  EXPECT_EQ(talents->GetStrByTalentId(77), "");
  // The 200 of the second entry is in thousandths: 1 + 200 / 1000 = 1.2. It counts for 5 as the
  // second argument and not for 4.
  EXPECT_FLOAT_EQ(talents->GetConfig(1)->GetValsByEquipType(3, 5), 1.2f);
  EXPECT_FLOAT_EQ(talents->GetConfig(1)->GetValsByEquipType(3, 4), 1);
  EXPECT_FLOAT_EQ(talents->GetConfig(3)->GetValsByEquipType(3, 5), 1) << "the last entry never weighs";
  EXPECT_EQ(talents->GetConfig(2)->GetRingVal()->type, 20);
  EXPECT_EQ(talents->GetConfig(1)->GetRingVal(), std::nullopt);
}

TEST(Managers, ProfessionsAndTheirSlots) {
  Tables tables(
      {{"hero_profession",
        "id,pre_profession,aptitude_need,equip1,equip2,equip6,cost_item1_id,cost_item1_num,cost_item2_num,"
        "cost_item3_id,cost_item4_id,cost_item4_num\n1,0,0,1:2,3,,1001,2,5,1002,1003,1\n"
        "2,1,50,4,,5\n3,1,51,4\n"},
       {"hero_upgrade", "level,exp,exp_ssr,equip_lv\n1,10,40,1\n2,20,50,3\n"}});
  Load<HeroProfessionConfigManager, heroupgradeconfigManager>();
  auto* professions = HeroProfessionConfigManager::inst();
  // A need equal to the aptitude is met: 50 is enough for 2, but not for 3, which asks 51.
  EXPECT_THAT(Ids(professions->GetTransferData(1, 50)), ElementsAre(2));
  EXPECT_EQ(professions->GetEquipDic(1).size(), 5u) << "no sixth slot";
  EXPECT_THAT(professions->GetTargetFieldEquipList(2, 6), ElementsAre(5));
  EXPECT_THAT(professions->GetTargetFieldEquipList(2, 0), IsEmpty());
  EXPECT_THAT(professions->GetAllFieldEquipId(1), ElementsAre(1, 2, 3));
  std::vector<std::pair<int, int>> needs;
  for (auto& need : professions->GetConfig(1)->GetHeroProfessionNeedMatDatas())
    needs.emplace_back(need.itemId, need.needItemCount);
  // A material needs both an id and a number, so the second, without an id, and the third, without
  // a number, are dropped.
  EXPECT_THAT(needs, ElementsAre(Pair(1001, 2), Pair(1003, 1)));
  auto* upgrades = heroupgradeconfigManager::inst();
  // With 4 the sum runs over "exp_ssr", 40 + 50, and levels past the last row add nothing; with 7
  // it runs over "exp".
  EXPECT_EQ(upgrades->GetSumExp(9, 4), 90);
  EXPECT_EQ(upgrades->GetSumExp(1, 7), 10);
  EXPECT_EQ(upgrades->GetCanWearFloorLvByEquipLv(2), 2);
  // No row reaches an equip_lv of 4, and the answer is then 50.
  EXPECT_EQ(upgrades->GetCanWearFloorLvByEquipLv(4), 50);
}

TEST(Managers, ExplorationOpensLevelByLevel) {
  Tables tables(
      {{"instance",
        "id,instance_group,instance_type,difficulty,drop2_id\n11,1,1,1,900\n12,1,2,1\n13,1,2,2\n21,2,2,1\n"},
       {"instance_lv",
        "id,instance_id,instance_lv,need_instance_exp,effect_type,effect_id\n1,1,1,10,4,1\n2,1,2,20,5,12\n"
        "3,1,3,30,5,21\n4,1,4,40,5,13\n5,2,1,50,4,1\n"}});
  Load<ExploreInstanceConfigManager, ExploreInstanceLvConfigManager>();
  EXPECT_EQ(ExploreInstanceConfigManager::inst()->GetConfigByGroupId(1)->id, 12);
  EXPECT_EQ(ExploreInstanceConfigManager::inst()->GetConfigByDropid(900)->id, 11);
  auto* levels = ExploreInstanceLvConfigManager::inst();
  EXPECT_EQ(levels->GetExpByCurLevel(9, 1), 100);
  EXPECT_EQ(levels->GetExpByCurLevel(0, 1), 0);
  // For type 5 the effect_id names an instance. With isNext the one of another group counts, here
  // 21 at level 3; without it those of the own group, here 12 at level 2 and 13 at level 4, and
  // index picks among them. Past the last the answer is 0, and -1 if the group has no such type.
  const struct {
    int type, index;
    bool isNext;
    int group, level;
  } kCases[] = {{4, 0, false, 1, 1}, {4, 1, false, 1, 1}, {5, 0, true, 1, 3},  {5, 0, false, 1, 2},
                {5, 1, false, 1, 4}, {5, 2, false, 1, 0}, {6, 0, false, 1, -1}};
  for (auto& c : kCases)
    EXPECT_EQ(levels->GetConfigDataByTypeAndIndex(c.type, c.index, c.isNext, c.group), c.level)
        << c.type << ", " << c.index << ", " << c.isNext;
}

TEST(Managers, TalkFitsWhoSpeaksAndWhen) {
  Tables tables(
      {{"hero_profession", "id,type\n8,2\n"},
       {"aiTalk",
        "id,hero_type,level_min,level_max,conditions,talk,wight\n1,2,3,5,1,rogue,1\n2,5,0,9,1,guest,1\n"
        "3,4,0,0,9,keeper,5\n4,4,0,0,9,never,0\n5,4,0,0,8,silent,0\n0,6,0,0,1,lost,1\n"},
       {"aistroll",
        "id,weight_1_lv,weight_1,weight_2_lv,weight_2\n1000,1:9,5,1:9,6\n1001,5:9,7,1:4,8\n2000,1:9,9\n"}});
  Load<HeroProfessionConfigManager, AITalkConfigManager, AITalkProbConfigManager>();
  auto* talk = AITalkConfigManager::inst();
  // Profession 8 has type 2, and 5 is still within its levels 3 to 5 while 6 is not. Profession 1
  // has no row and gets the talk of hero_type 5.
  EXPECT_EQ(talk->GetRandomTalk(8, 5, 1), "rogue");
  EXPECT_EQ(talk->GetRandomTalk(8, 6, 1), "");
  EXPECT_EQ(talk->GetRandomTalk(1, 6, 1), "guest");
  // The draw is random, so it is repeated: "never" has weight 0 and must not turn up.
  for (int i = 0; i < 20; ++i) EXPECT_EQ(talk->GetRanomTalkMsg(4, 9), "keeper");
  EXPECT_EQ(talk->GetRanomTalkMsg(4, 8), "");
  EXPECT_EQ(talk->GetRanomTalkMsg(6, 1), "...");
  // Each id from 1000 up to, but not including, 2000 gives its first weight whose range holds the
  // level: 5 for 1000, and 8 for 1001, since 5:9 does not hold 1.
  EXPECT_THAT(AITalkProbConfigManager::inst()->GetWeights(1000, 2000), ElementsAre(5, 8)) << "at level 1";
}

TEST(Managers, NamesOfOneKindAreAllFound) {
  Tables tables{{"name", "id,female_name,male_name\n1,,Al\n2,Bea,\n3,,Cid\n"}};
  Load<NameConfigManager>();
  std::set<std::string> found;
  // If both names are equally likely, 200 draws miss one of them with a chance far too small to
  // matter.
  for (int i = 0; i < 200; ++i) found.insert(NameConfigManager::inst()->GetRandomName(1));
  EXPECT_THAT(found, ElementsAre("Al", "Cid"));
  EXPECT_EQ(NameConfigManager::inst()->GetRandomName(2), "Bea");
}

TEST(Managers, StoreRows) {
  Tables tables{{"price_list", "id,monetary_unit,money,order_info\n1,$,5,a\n2,$,9,a\n3,€,7,b\n"},
                {"vip_level", "id,type_1,type_11\n2,1,30\n"},
                {"lucky_cumulative_reward",
                 "id,reward_group,cumulative_times\n1,2,10\n2,1,5\n3,2,30\n4,1,8\n5,3,99\n"}};
  Load<GamePayPricecConfigManager, VipLevelConfigManager, CumulativeRewardConfigManager>();
  EXPECT_EQ(GamePayPricecConfigManager::inst()->GetMoneystr("a"), "$5");
  EXPECT_EQ(GamePayPricecConfigManager::inst()->GetMoneystr("c"), "--");
  EXPECT_EQ(GamePayPricecConfigManager::inst()->GetAllProductIds(), "a\tb\t");
  EXPECT_EQ(VipLevelConfigManager::inst()->GetValByLevelAndType(2, 11), 30);
  EXPECT_EQ(VipLevelConfigManager::inst()->GetValByLevelAndType(2, 12), -1);
  // The last count of each earlier group is added up: 8 of group 1 and 30 of group 2.
  EXPECT_EQ(CumulativeRewardConfigManager::inst()->GetLastGroupData(3), 38);
  EXPECT_EQ(CumulativeRewardConfigManager::inst()->GetLastGroupData(1), 0);
}

TEST(Managers, LooksBecomeDressIds) {
  modelconfig model;
  model.type = 4;
  model.model_color = 1, model.face = 3, model.upper = 8, model.shield = 9;
  EXPECT_THAT(model.ToDressIds(), ElementsAre(1, 3, 8, 9));
  EXPECT_EQ(model.ToRoleDress().upper, 8);
  EXPECT_EQ(model.GetGender(), EGender::Female);
  // Once this is set, the parts give no ids, although they are still filled in.
  model.model = 1;
  EXPECT_THAT(model.ToDressIds(), IsEmpty());
}

}  // namespace
