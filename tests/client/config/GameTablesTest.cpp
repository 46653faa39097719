/*
 * Checks the tables that the game ships with against each other, against the enumerators of Par
 * and against the sprites. The tests take cells as text through Rows and Values, which read a
 * table or a column once and hold it for the whole run. Rules about columns stand in lists
 * (kReferences, kPictures, kRising), and a test walks each list and the rows of the tables it
 * names. Two tests also load atlases, and the one on translations loads a catalog to learn the
 * names of the tables.
 */
#include <gmock/gmock.h>

#include <set>

#include "client/config/WorldPar.h"
#include "engine/assets/Sprites.h"
#include "tests/client/config/GameTables.h"

using namespace game;

namespace {

using Cells = std::map<std::string, std::string>;

// A table of the game as bare cells, so that no manager's rules hide a row.
const std::vector<Cells>& Rows(const std::string& name) {
  // References to the held rows go out to callers, who walk them while other tables are being
  // read. A std::map never moves its values when it grows, so they stay good.
  static std::map<std::string, std::vector<Cells>> read;
  // Looks the table up and makes its empty entry in one step. A table that is not there keeps this
  // entry: the first call fails the test that asks, later calls just give no rows.
  auto [held, isNew] = read.try_emplace(name);
  if (!isNew) return held->second;
  // Set before each first read and not just once, since a Tables object takes its source away when
  // it ends.
  tablefixture::UseGameTables();
  const std::string* csv = CSVParser::GetCSV(name);
  EXPECT_TRUE(csv) << "no table " << name;
  if (csv) held->second = CSVParser::DeserializeWithFieldName(*csv, CSVParser::kSkipLine);
  return held->second;
}

// Gathers the different values of one column. A cell with a list counts as its pieces: the cells
// "1:2" and "2" give "1" and "2". Every row has to reach the column, as at() throws for a row that
// lacks it.
const std::set<std::string>& Values(const std::string& table, const std::string& column) {
  static std::map<std::string, std::set<std::string>> read;
  auto [held, isNew] = read.try_emplace(table + "." + column);
  if (isNew)
    for (const Cells& row : Rows(table))
      for (auto value : Split(row.at(column), ':')) held->second.emplace(value);
  return held->second;
}

// The columns named "a_1" to "a_9" for "a_#", else the one.
std::vector<std::string> Columns(const std::string& pattern) {
  // Makes twelve names whether the table has them or not: "equip#" gives "equip1" to "equip12".
  // The caller has to skip those that a row lacks.
  if (pattern.find('#') == pattern.npos) return {pattern};
  std::vector<std::string> columns;
  for (int i = 1; i <= 12; ++i) columns.push_back(Replace(pattern, "#", ToText(i)));
  return columns;
}

// A condition is a column, "=" and the value its cell must have as a whole, so "task_type=1"
// leaves out rows of type 11. Without a condition every row counts; a column that the row lacks
// throws.
bool Meets(const Cells& row, const std::string& condition) {
  if (condition.empty()) return true;
  auto parts = Split(condition, '=');
  return row.at(std::string(parts[0])) == parts[1];
}

// What a column's numbers name: rows of another table, or of one of several ("equip.id|item.id"). 0, -1 and
// empty cells name nothing.
struct Reference {
  const char* table;
  std::vector<const char*> columns;
  const char* target;
  const char* condition = "";  // only for rows where a column has this value
};

// Each entry has to hold by itself. The "id_skill#" columns stand here twice, so a skill needs a
// row in both tables, while targets joined by "|" are content with one of them. A column whose
// meaning hangs on another, like "unlock_val_01" on "unlock_type", gets one entry for each value.
const Reference kReferences[] = {
    {"equip", {"equip_id"}, "equip_property.id"},
    {"equip", {"extraordinary_equip_id"}, "equip.id"},
    {"equip", {"dressId"}, "dress.id"},
    {"equip_property", {"sub_type"}, "equipment_classification.id"},
    {"equip_property", {"artisan_id"}, "artisan_item.id"},
    {"equip_property", {"material_id", "delete_material_id"}, "item.id"},
    {"equip_property", {"component#_id"}, "item.id|equip.id"},
    {"equip_property", {"unlock_val_01"}, "artisan_item.id", "unlock_type=1"},
    {"equip_property", {"unlock_val_01"}, "equip_property.id", "unlock_type=2"},
    {"equip_property", {"progress#_reward_id"}, "item.id|equip_property.id"},
    {"furniture", {"type_1"}, "funiture_classification.id"},
    {"furniture", {"iconitem_id"}, "funiture_itemicon.id"},
    {"furniture", {"buff_ids"}, "furniture_buff.id"},
    {"furniture_unlock_cost", {"furniture_id"}, "furniture.id"},
    {"furniture_shelf_update", {"furniture_id"}, "furniture.id"},
    {"furniture_shelf_update", {"field_#"}, "equipment_classification.id"},
    {"furniture_counter_upgrade", {"furniture_id"}, "furniture.id"},
    {"furniture_trunk_upgrade", {"furniture_id"}, "furniture.id"},
    {"furniture_res_upgrade", {"furniture_id"}, "furniture.id"},
    {"furniture_res_upgrade", {"build_id"}, "architecture.id"},
    {"furniture_res_upgrade", {"item_id"}, "item.id"},
    {"shelf_dress", {"equipment_id"}, "equip_property.id"},
    {"shopkeeper_update", {"worker_id"}, "artisan_item.id"},
    {"shopkeeper_update", {"hero_occupation"}, "hero_profession.id"},
    {"shopkeeper_update", {"furniture", "decoration"}, "furniture.id"},
    {"architecture_update", {"architecture_id"}, "architecture.id"},
    {"artisan_item", {"build_id", "connect_build_id"}, "architecture.id"},
    {"artisan_item", {"equipment_id"}, "equip_property.id"},
    {"artisan_item", {"model"}, "outward_database.id"},
    {"artisan_npc", {"model"}, "outward_database.id"},
    {"outward_database",
     {"model_color", "face", "face_color", "hair", "hair_color", "eyes_color", "weapon", "upper", "lower",
      "shoes", "head_hat", "shield"},
     "dress.id"},
    {"outward_database", {"monster_action"}, "equip_action.id"},
    {"pet", {"model"}, "outward_database.id"},
    {"pet", {"pet_music_id"}, "music_req.ID"},
    {"monster", {"action_id"}, "equip_action.id"},
    {"monster", {"monster_model"}, "outward_database.id"},
    {"hero_profession", {"pre_profession"}, "hero_profession.id"},
    {"hero_profession", {"dress_b", "dress_g"}, "dress.id"},
    {"hero_profession", {"cost_item#_id"}, "item.id"},
    {"hero_profession", {"equip#"}, "equipment_classification.id"},
    {"hero_profession", {"id_skill#"}, "hero_skills_show.id"},
    {"hero_profession", {"id_skill#"}, "hero_skills.id"},
    {"hero_occupation", {"up_list"}, "hero_profession.id"},
    {"hero_attributes", {"profession_id"}, "hero_profession.id"},
    {"hero_talent_database", {"skill_id"}, "hero_skills_show.id"},
    {"hero_talent_database", {"entry#_type"}, "hero_talent_buff.type"},
    {"hero_equip_skills_show", {"id"}, "hero_skills.id"},
    {"hero_equip_skills_show", {"equip_type"}, "equipment_classification.id"},
    {"hero_equip_skills_show",
     {"anger_skill_prepare_effect_id", "skill_attack_effect_id", "skill_attack_bullet",
      "skill_attack_trigger_effect_id", "skill_attack_hit_effect_id"},
     "vfx_mobile.id"},
    {"hero_equip_skills_show",
     {"anger_skill_prepare_audio_id", "skill_attack_audio", "skill_attack_trigger_audio",
      "skill_attack_hit_audio"},
     "music_req.ID"},
    {"hero_skills", {"my_buff_id", "enemy_buff_id"}, "buff.id"},
    {"buff", {"effect"}, "vfx_mobile.id"},
    {"instance", {"monster#_id", "boss_id"}, "monster.id"},
    {"instance", {"drop#_id", "random_drop_id", "subscription_drop_id"}, "item.id"},
    {"instance_lv", {"instance_id"}, "instance.instance_group"},
    {"instance_lv", {"effect_id"}, "instance.id", "effect_type=5"},
    {"box", {"box_item_id", "key_item_id"}, "item.id"},
    {"box", {"reward_item_id1"}, "item.id|equip.id"},
    {"lucky_cumulative_reward", {"reward_item_id#"}, "item.id"},
    {"task_main", {"pre_id"}, "task_main.id"},
    {"task_main", {"task_guide_#"}, "operations_database.id"},
    {"task_main", {"award_#_id"}, "item.id"},
    {"task_main", {"condition_id"}, "equip_property.id", "task_type=1"},
    {"task_main", {"condition_id"}, "furniture.id", "task_type=3"},
    {"task_main", {"condition_id"}, "furniture.id", "task_type=4"},
    {"task_main", {"condition_id"}, "artisan_item.id", "task_type=5"},
    {"task_main", {"condition_id"}, "item.id", "task_type=7"},
    {"task_main", {"condition_id"}, "architecture.id", "task_type=8"},
    {"task_main", {"condition_id"}, "instance.instance_group", "task_type=11"},
    {"task_main", {"condition_id"}, "equip_property.id", "task_type=13"},
    {"task_item", {"reward"}, "item.id"},
    {"seven_day_task", {"type"}, "seven_task_list.id"},
    {"seven_day_task", {"reward#"}, "item.id"},
    {"seven_task_list", {"task_guide_#"}, "operations_database.id"},
    {"seven_day_award", {"reward"}, "item.id"},
    {"achievement", {"next_id"}, "achievement.id"},
    {"achievement", {"reward_type"}, "item.id"},
    {"achievement_road", {"next_id"}, "achievement_road.id"},
    {"achievement_road", {"reward#_type"}, "item.id|equip.id|dress.id|furniture.id"},
    {"active_task", {"reward#_id"}, "item.id"},
    {"union_level",
     {"add_task_num", "common_material", "unreal_material", "precious_material", "hot_shelf", "define_shelf",
      "cold_shelf", "other_shelf", "ware_house_add", "stack_add", "make_add", "adv_add", "material_add",
      "exp_add", "buy_add", "sell_add", "common_material_recover", "unreal_material_recover",
      "precious_material_recover"},
     "union_technology.id"},
    {"union_technology", {"next_id"}, "union_technology.id"},
    {"union_task", {"reward_type", "union_reward_type"}, "item.id"},
    {"union_task", {"npc_id"}, "artisan_npc.id"},
    {"union_resource", {"item_id"}, "item.id"},
    {"guide", {"task_id"}, "guide_task.id"},
    {"guide", {"next_id", "last_id", "wait_id"}, "guide.id"},
    {"guide", {"character_id"}, "artisan_npc.id|artisan_item.id"},
    {"guide_task", {"guide_id"}, "guide.id"},
    {"guide_task", {"reward_type"}, "item.id"},
    {"guide_trigger_conditions", {"result_id"}, "guide_trigger_result.id"},
    {"guide_trigger_result", {"next_id"}, "guide_trigger_result.id"},
    {"guide_trigger_result", {"dialogue_id"}, "guide_trigger_dialogue.id"},
    {"guide_trigger_result", {"operation_id"}, "seven_day_operations.id"},
    {"guide_trigger_dialogue", {"artisan_item_id"}, "artisan_item.id"},
    {"help", {"triggered_val_1"}, "item.id|equipment_classification.id"},
    {"help", {"triggered_val_2"}, "architecture.id|furniture.id"},
    {"help", {"link_group_id"}, "help_link.link_group"},
    {"help_link", {"jump_id_#"}, "operations_database.id"},
    {"help_link", {"jump_val"}, "architecture.id|furniture.id"},
    // Levels that can be reached.
    {"shop_size", {"shopkeeper_level"}, "shopkeeper_update.level"},
    {"field_cost", {"level"}, "shopkeeper_update.level"},
    {"furniture", {"unlock_lv"}, "shopkeeper_update.level"},
    {"furniture_shelf_update", {"shopkeeper_level"}, "shopkeeper_update.level"},
    {"furniture_counter_upgrade", {"shopkeeper_level"}, "shopkeeper_update.level"},
    {"furniture_trunk_upgrade", {"shopkeeper_level"}, "shopkeeper_update.level"},
    {"furniture_res_upgrade", {"shopkeeper_level"}, "shopkeeper_update.level"},
    {"furniture_res_upgrade", {"build_level"}, "architecture_update.architecture_lv"},
    {"artisan_item", {"level"}, "shopkeeper_update.level"},
    {"equip_property", {"artisan_lv"}, "artisan_update.artisan_lv"},
    {"hero_profession", {"level_need"}, "hero_upgrade.level"},
    {"union_technology", {"need_level"}, "union_level.level"},
};

TEST(GameTables, EveryReferenceNamesARow) {
  for (const Reference& reference : kReferences) {
    std::set<std::string> known{"", "0", "-1"};
    for (auto target : Split(reference.target, '|')) {
      auto parts = Split(target, '.');
      // merge takes elements out of the set it is given, so it gets a copy and the held one stays
      // whole.
      known.merge(std::set<std::string>(Values(std::string(parts[0]), std::string(parts[1]))));
    }
    int found = 0;
    for (const Cells& row : Rows(reference.table)) {
      if (!Meets(row, reference.condition)) continue;
      for (const char* pattern : reference.columns)
        for (const std::string& column : Columns(pattern)) {
          auto cell = row.find(column);
          // Either Columns made a higher number than the table has, or the line ends before this
          // column.
          if (cell == row.end()) continue;
          for (auto value : Split(cell->second, ':')) {
            found += known.count(std::string(value));
            // The message starts with row.begin(), which is the first column by name and not
            // always the id.
            EXPECT_TRUE(known.count(std::string(value)))
                << reference.table << ": " << row.begin()->second << " has no " << reference.target << " "
                << value << " in " << column;
          }
        }
    }
    // Missing columns are passed over above, so a misspelt one would otherwise pass with nothing
    // checked. Cells that name nothing, such as "0", are counted too, so a column that is still
    // unused does not fail.
    EXPECT_GT(found, 0) << reference.table << " has no column " << reference.columns[0];
  }
}

// Each slot must begin with the text of the same slot one profession earlier: after "1:2" it may
// say "1:2:5" but not "2:5". Comparing neighbours is enough for a whole line of professions, since
// each passes its slots on.
TEST(GameTables, ANewProfessionWearsWhatTheOldOneWore) {
  std::map<std::string, Cells> professions;
  for (const Cells& row : Rows("hero_profession")) professions[row.at("id")] = row;
  for (auto& [id, row] : professions) {
    auto last = professions.find(row.at("pre_profession"));
    if (last == professions.end()) continue;
    for (const char* slot : {"equip1", "equip2", "equip3", "equip4", "equip5", "equip6"})
      EXPECT_TRUE(row.at(slot).starts_with(last->second.at(slot))) << id << " " << slot;
  }
}

// Columns with names of sprites, and the one with their atlas; "=shop" is an atlas by itself.
const struct {
  const char *table, *atlas;
  std::vector<const char*> icons;
} kPictures[] = {
    {"item", "atlas", {"icon"}},
    {"equip_property", "atlas", {"icon", "big_icon", "icon_shelf"}},
    {"equipment_classification", "Atlas", {"icon"}},
    {"furniture", "atlas", {"icon", "icon_big"}},
    {"funiture_classification", "atlas", {"icon"}},
    {"funiture_itemicon", "atlas", {"icon"}},
    {"furniture_buff", "type_atlas", {"type_icon"}},
    {"architecture", "atlas", {"icon", "big_icon"}},
    {"artisan_item", "=portrait_atlas", {"icon"}},
    {"artisan_item", "=worker_atlas", {"profession_icon"}},
    {"artisan_npc", "=portrait_atlas", {"icon"}},
    {"dress", "=ClotheIcon_atlas", {"icon"}},
    {"monster", "monster_atlas", {"monster_icon"}},
    {"hero_profession", "atlas", {"ocp_icon"}},
    {"hero_talent_database", "talent_skill_atlas", {"talent_skill_icon"}},
    {"hero_skills_show", "skill_atlas", {"skill_icon"}},
    {"buff", "icon_atlas", {"icon"}},
    {"overall_buff", "type_atlas", {"type_icon"}},
    {"instance", "=Explore_atlas", {"instance_icon"}},
    {"instance_lv", "effect_atlas", {"effect_icon"}},
    {"task_main", "atlas", {"icon"}},
    {"task_item", "atlas", {"icon"}},
    {"seven_day_task", "type_atlas", {"type_icon"}},
    {"achievement", "atlas", {"icon"}},
    {"achievement_road", "altas", {"frame"}},
    {"active_task", "atlas_point", {"icon_point"}},
    {"union_technology", "atlas", {"icon"}},
    {"union_level", "atlas", {"icon"}},
    {"union_task", "atlas", {"icon"}},
    {"help_link", "atlas", {"icon"}},
};

TEST(GameTables, EveryPictureIsOneOfOurs) {
  // The path is relative, so the tests have to be started where "build" lies. Both tests that look
  // for sprites call this first, so each can run alone.
  AddAtlases("build/art");
  for (auto& [table, atlas, icons] : kPictures)
    for (const Cells& row : Rows(table))
      for (const char* icon : icons) {
        // A column that the table lacks throws here, so kPictures has to spell names as the header
        // does, "Atlas" and "altas" included.
        std::string folder = *atlas == '=' ? atlas + 1 : row.at(atlas);
        std::string name = row.at(icon);
        // An address says where it lies.
        if (name.find('/') == name.npos) name = folder + "/" + name;
        // The cell is asked and not the name, because for an empty cell the name is already the
        // folder with a slash.
        EXPECT_TRUE(row.at(icon).empty() || FindSprite(name))
            << table << ": " << row.begin()->second << " has no picture " << name;
      }
  for (const Cells& row : Rows("furniture"))
    for (const char* picture : {"prefabnew", "sprites"}) {
      // Walls and bins have several.
      const std::string& type = row.at("type_1");
      // One piece stands for the several: a cell "wall" in a row of type 1 is looked for as
      // "wall_1", one of type 9 gets "_00", and other types are taken as they are.
      std::string name = row.at(picture) + (type == "1" ? "_1" : type == "9" ? "_00" : "");
      EXPECT_TRUE(row.at(picture).empty() || FindSprite(name))
          << "furniture: " << row.at("id") << " has no picture " << name;
    }
}

// Two names may lead to one picture, so the test compares where both sprites lie, by texture and
// corner, rather than what they are called. The first is named after the bin's type, the second is
// the icon of the item in "item_id".
TEST(GameTables, ABinIsOfferedWithThePictureOfWhatItHolds) {
  AddAtlases("build/art");
  std::map<std::string, Cells> items;
  for (const Cells& row : Rows("item")) items[row.at("id")] = row;
  for (const Cells& row : Rows("furniture_res_upgrade")) {
    const Cells& item = items.at(row.at("item_id"));
    auto offered = FindSprite("item_atlas/icon_ziyuan" + row.at("type"));
    auto held = FindSprite(item.at("atlas") + "/" + item.at("icon"));
    ASSERT_TRUE(offered && held) << row.at("id");
    EXPECT_EQ(std::tuple(offered->texture, offered->u0, offered->v0),
              std::tuple(held->texture, held->u0, held->v0))
        << row.at("id");
  }
}

// Whoever buys a green shirt wants to see it.
TEST(GameTables, ACrossStandsForNoPieceOfClothing) {
  for (const Cells& row : Rows("dress")) {
    bool isNothing = row.at("name").starts_with("无");
    // The sign looked for above means "without". Comparing the two answers asks both ways: a piece
    // of clothing with the icon "none" fails, and so does an empty choice with a picture. Rows
    // that are not shown are left alone.
    if (row.at("is_show") == "1") EXPECT_EQ(row.at("icon") == "none", isNothing) << row.at("id");
  }
}

// Rows that the game asks for by number.
TEST(GameTables, HaveWhatTheGameNamesItself) {
  const struct {
    const char *table, *column;
    std::vector<const char*> ids;
  } kAsked[] = {
      {"item", "id", {"10001", "10002", "10003", "10004"}},
      {"furniture", "id", {"10001", "11001"}},
      {"equip_action", "id", {"999999"}},
      {"vfx_mobile", "id", {"3002", "3010", "3025"}},
      {"outward_database", "id", {"10001", "20001"}},
      {"architecture", "id", {"1200", "2300", "3400", "3500", "3600"}},
      {"guide", "id", {"101", "105", "99999"}},
  };
  for (auto& asked : kAsked)
    for (const char* id : asked.ids)
      EXPECT_TRUE(Values(asked.table, asked.column).count(id)) << asked.table << " has no row " << id;
}

// Asks both ways: an enumerator without a row fails, and so does a row that no enumerator accounts
// for. An enumerator stands for one row unless kRows gives it more, which then follow it number by
// number: one at 50 with 4 rows takes 50 to 53. A run that grows in the table therefore needs a
// new count here.
TEST(GameTables, HaveARowForEachNamedNumberAndNoOthers) {
  const std::map<Par, int> kRows{{Par::BreakChance, 5},   {Par::ExtraordinaryBreakChance, 5},
                                 {Par::PowerOfLife, 18},  {Par::AptitudeFactor, 4},
                                 {Par::LeastFactor, 4},   {Par::FirstAptitude, 4},
                                 {Par::AptitudeRange, 8}, {Par::RecruitChance, 4},
                                 {Par::BoxChance, 25},    {Par::WheelChance, 3},
                                 {Par::UnionTaskGems, 3}};
  std::set<std::string> named{"407", "410"};  // which the game does not read
  for (const ConstantInfo& name : InfoOf<Par>()->constants) {
    auto rows = kRows.find(Par(name.number));
    for (int i = 0; i < (rows == kRows.end() ? 1 : rows->second); ++i) named.insert(ToText(name.number + i));
  }
  EXPECT_THAT(Values("world_par", "id"), testing::ContainerEq(named));
}

// Workers rise in level by making things, so each needs one that a beginner can make; and each drawing that is
// learnt by making another one needs that one first.
TEST(GameTables, EveryDrawingCanBeMadeOneDay) {
  // Grows two sets until neither changes: known holds drawings that can be learnt and made,
  // working the workers who have something to start on. Neither is smaller after a pass than
  // before it, so the sum of their sizes is enough to see the end.
  std::set<std::string> known, working, boxed, boxedItems = Values("box", "reward_item_id1");
  // An item of type 16 has the id of a drawing in "effect", which counts only if some box has the
  // item as a reward.
  for (const Cells& row : Rows("item"))
    if (row.at("type") == "16" && boxedItems.count(row.at("id"))) boxed.insert(row.at("effect"));
  for (size_t before = 0;;) {
    // Say A has unlock_type 1 and is made by worker 5 at level 1, B and C are learnt from A, and
    // worker 6 makes B at level 3 and C at level 1. In this order the first pass finds A and C
    // with both workers, the second adds B, and the third finds nothing new: the sums are 4, 5 and
    // 5.
    for (const Cells& row : Rows("equip_property")) {
      const std::string &way = row.at("unlock_type"), &of = row.at("unlock_val_01");
      bool isInBox = way == "3" && boxed.count(row.at("id"));
      if (way == "1" || isInBox || (way == "2" && known.count(of))) known.insert(row.at("id"));
      auto workers = Split(row.at("artisan_id"), ':'), levels = Split(row.at("artisan_lv"), ':');
      // Workers and levels pair up by place: "3:4" with "1:5" asks level 5 of worker 4.
      ASSERT_EQ(workers.size(), levels.size());
      bool isMade = false;
      for (size_t i = 0; i < workers.size(); ++i) {
        std::string worker(workers[i]);
        // One known drawing at level 1 starts a worker, who then counts for his other drawings
        // whatever level they ask.
        if (levels[i] == "1" && known.count(row.at("id"))) working.insert(worker);
        isMade |= working.count(worker) > 0;
      }
      // The drawing was put in above because the loop over its workers asks for it. If none of
      // them works yet it goes out again, so that nothing can be learnt from it.
      if (!isMade) known.erase(row.at("id"));
    }
    if (known.size() + working.size() == before) break;
    before = known.size() + working.size();
  }
  for (const std::string& id : Values("equip_property", "id")) EXPECT_TRUE(known.count(id)) << id;
  for (const std::string& id : Values("artisan_item", "id")) EXPECT_TRUE(working.count(id)) << id;
}

// Whoever pays for a level, or dares a harder fight, gets more than before.
TEST(GameTables, EveryLevelGivesMore) {
  // Rows that share the cells of the "of" columns form one ladder, along which "column" must rise
  // with "level". Effects of different kinds cannot be compared, so "architecture_update" has one
  // entry for each effect_type it checks.
  const struct {
    const char* table;
    std::vector<const char*> of;  // columns that tell apart what rises by itself
    const char *level, *column, *condition = "";
  } kRising[] = {
      {"shopkeeper_update", {}, "level", "experience"},
      {"artisan_update", {}, "artisan_lv", "crafting_speed_bonus"},
      {"hero_upgrade", {}, "level", "exp"},
      {"shop_size", {}, "sequence", "furniture"},
      {"furniture_counter_upgrade", {}, "level", "energy"},
      {"furniture_trunk_upgrade", {}, "level", "space"},
      {"furniture_res_upgrade", {"type"}, "level", "store"},
      {"furniture_shelf_update", {"type"}, "level", "energy"},
      {"architecture_update", {"architecture_id"}, "architecture_lv", "click_num"},
      {"architecture_update", {"architecture_id"}, "architecture_lv", "effect_val", "effect_type=1"},
      {"architecture_update", {"architecture_id"}, "architecture_lv", "effect_val", "effect_type=2"},
      {"architecture_update", {"architecture_id"}, "architecture_lv", "effect_val", "effect_type=5"},
      {"instance", {"instance_group", "instance_type"}, "difficulty", "recommend_power"},
      {"instance", {"instance_group", "instance_type"}, "difficulty", "hero_exp"},
      {"union_technology", {"big_type"}, "technology_level", "add_num"},
  };
  for (auto& rising : kRising) {
    // By group, then by level as a number, so the order of the table does not matter and level 10
    // comes after 9. If a level appears twice in a group, the later row counts.
    std::map<std::string, std::map<int, double>> values;
    for (const Cells& row : Rows(rising.table)) {
      if (!Meets(row, rising.condition)) continue;
      std::string group;
      // The blank keeps "1" and "12" apart from "11" and "2".
      for (const char* column : rising.of) group += row.at(column) + " ";
      values[group][*ToNumber<int>(row.at(rising.level))] = *ToNumber<double>(row.at(rising.column));
    }
    EXPECT_FALSE(values.empty()) << rising.table;
    // Only neighbours are compared, and equal values fail. Gaps between levels do no harm, and a
    // group with one level has nothing to compare.
    for (auto& [group, levels] : values)
      for (auto next = std::next(levels.begin()); next != levels.end(); ++next)
        EXPECT_GT(next->second, std::prev(next)->second)
            << rising.table << " " << group << "level " << next->first << ": " << rising.column;
  }
}

// The notice of a new level names something, and nothing that players could have before.
TEST(GameTables, EveryLevelOpensSomething) {
  std::map<std::string, std::string> opens;
  for (const Cells& row : Rows("furniture")) opens[row.at("id")] = row.at("unlock_lv");
  for (const Cells& row : Rows("shopkeeper_update")) {
    const std::string& level = row.at("level");
    bool isNews = false;
    // All further columns hold what the level opens, with "-1" for nothing, so a new column in the
    // table counts as news without a change here.
    for (auto& [column, cell] : row) isNews |= column != "level" && column != "experience" && cell != "-1";
    EXPECT_EQ(isNews, level != "1") << "level " << level;
    EXPECT_EQ(row.at("hero_occupation"), "-1") << "recruits are of all classes from the start";
    // An id that no row of "furniture" has gets an empty entry in opens, which differs from the
    // level and so fails as well.
    for (const char* column : {"furniture", "decoration"})
      for (auto id : Split(row.at(column), ':'))
        if (id != "-1") EXPECT_EQ(opens[std::string(id)], level) << column << " " << id;
  }
}

// Every Chinese text of a table can be read in the languages that are complete.
TEST(GameTables, EveryTextIsTranslated) {
  // Tables whose Chinese is not asked for in other languages. A new table is checked unless it is
  // named here.
  static const std::set<std::string> kForAuthors{"world_par", "shelf_dress", "forbidenWords", "equip_action",
                                                 "operations_database"};
  // Decodes first, because such a letter takes three bytes in UTF-8. One from U+4E00 to U+9FFF is
  // enough; punctuation like U+3002 alone is not.
  auto isChinese = [](const std::string& text) {
    std::u32string letters = FromUtf8(text);
    return std::any_of(letters.begin(), letters.end(), [](char32_t c) { return c >= 0x4E00 && c < 0xA000; });
  };
  LocalCsvCatalog catalog;
  ASSERT_TRUE(catalog.Load(kPackedTables));
  for (auto& [name, version] : catalog.csvFileList) {
    if (name.starts_with("translate") || kForAuthors.count(name)) continue;
    for (const Cells& row : Rows(name))
      for (auto& [column, text] : row) {
        if (!isChinese(text)) continue;
        for (const char* language : {"translate_EN", "translate_GER", "translate_TC"})
          EXPECT_TRUE(Values(language, "languages_game").count(text))
              << name << "." << column << ": " << text << " is not in " << language;
      }
  }
  // A translation needs a text, and one without Chinese letters. "translate_TC" is not asked here;
  // the next test looks at it together with "translate_CN".
  for (const char* language : {"translate_EN", "translate_GER"})
    for (const Cells& row : Rows(language)) {
      EXPECT_FALSE(row.at("languages").empty()) << row.at("languages_game");
      EXPECT_FALSE(isChinese(row.at("languages"))) << row.at("languages_game");
    }
}

// Windows look up what they find written, which may have been translated already.
TEST(GameTables, ChineseIsNotTranslatedTwice) {
  for (const char* language : {"translate_CN", "translate_TC"}) {
    // What each source text is shown as. A text that is a source too must be shown as itself: with
    // A shown as B, B as B passes, but B as C would change the text when a window looks it up
    // again.
    std::map<std::string, std::string> shown;
    for (const Cells& row : Rows(language)) shown[row.at("languages_game")] = row.at("languages");
    for (auto& [source, text] : shown)
      if (auto again = shown.find(text); again != shown.end()) EXPECT_EQ(again->second, text) << source;
  }
}

}  // namespace
