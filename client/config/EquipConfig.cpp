/*
 * Joins each quality row with its drawing into a piece of equipment and answers lookups, stat sums
 * and display data from the result. InitCSVConfig has to run first, as it fills the tables and
 * both maps. Lookups by equipment id go through the joined pieces; those by drawing and quality
 * first pick a row from the drawing's list. What is not found comes back as null, an empty list or
 * zeros.
 */
#include "client/config/EquipConfig.h"

#include "client/config/GameFacts.h"
#include "client/config/HeroConfig.h"
#include "client/config/MarketConfig.h"
#include "client/config/MarketRules.h"
#include "client/config/WorldPar.h"

namespace game {

// Reward types 1 to 3 become types 6 to 8 and pick the icon at index 0 to 2; another type leaves
// the icon name empty.
starUpProgressItemInfo::starUpProgressItemInfo(int rewardType, float value_, int needNum_,
                                               const std::string& text)
    : type(rewardType + 5), atlas("equipMakeUI_atlas"), needNum(needNum_), value(value_) {
  static const char* const kIcons[] = {"shengxing_cailiao", "shengxing_banshou", "shengxing_qianghua"};
  if (rewardType >= 1 && rewardType <= 3) iconName = kIcons[rewardType - 1];
  // The parts are views into this string, so it must live until title and description are copied.
  std::string shown = LocalText(text);
  std::vector<std::string_view> parts = Split(shown, '|');
  // Without a separator both texts stay empty; parts after the second are ignored.
  if (parts.size() < 2) return;
  title = parts[0];
  des = parts[1];
}

// Pairs ids and counts by position and stops at the shorter list: three ids with two counts give
// two needs. The components of the drawing are not among them.
std::vector<needMaterialsInfo> EquipDrawingsConfig::GetNeedMaterialsInfos() const {
  std::vector<needMaterialsInfo> needs;
  for (size_t i = 0; i < std::min(material_id.size(), material_num.size()); ++i)
    needs.push_back({0, material_id[i], material_num[i]});
  return needs;
}

// There are five entries whatever the row holds, so a milestone left blank in the table shows up
// with zeros.
std::vector<progressItemInfo> EquipDrawingsConfig::GetProgressItemInfos() const {
  return {
      {progress1_reward_type, progress1_reward_id, progress1_reward_val, progress1_dec, progress1_exp},
      {progress2_reward_type, progress2_reward_id, progress2_reward_val, progress2_dec, progress2_exp},
      {progress3_reward_type, progress3_reward_id, progress3_reward_val, progress3_dec, progress3_exp},
      {progress4_reward_type, progress4_reward_id, progress4_reward_val, progress4_dec, progress4_exp},
      {progress5_reward_type, progress5_reward_id, progress5_reward_val, progress5_dec, progress5_exp},
  };
}

std::vector<starUpProgressItemInfo> EquipDrawingsConfig::GetStarUpProgressItemInfos() const {
  return {
      {star1_reward_type, star1_reward_val, star1_item_num, star1__dec},
      {star2_reward_type, star2_reward_val, star2_item_num, star2__dec},
      {star3_reward_type, star3_reward_val, star3_item_num, star3__dec},
  };
}

// The order is a contract: the position of a stat selects the global parameter that weighs it, and
// GetEquipAllPropertyList passes the same order on. It differs from the order of the fields, with
// dodge ahead of crit.
std::array<int, 18> EquipQualityConfig::GetStats() const {
  return {hp_basic,      atk_basic,    def_basic,    spd_basic, acc_basic,       dodge_basic,
          cri_basic,     tough_basic,  piercing_dmg, burn_dmg,  ment_dmg,        electricity_dmg,
          radiation_dmg, piercing_res, burn_res,     ment_res,  electricity_res, radiation_res};
}

float EquipQualityConfig::GetEquipFightingSum(const HeroTalentDataBase* talentCfg) const {
  // Stays 1, which changes nothing, without a talent or when the drawing is unknown.
  float weight = 1;
  const EquipDrawingsConfig* drawing = EquipConfigManager::inst()->GetEquipDrawingsCfg(equip_id);
  if (talentCfg && drawing) weight = talentCfg->GetValsByEquipType(drawing->type, drawing->sub_type);
  float sum = 0;
  int place = 0;
  for (int stat : GetStats()) {
    // A stat of 10 at index 2, with a talent weight of 1.5 and a parameter of 4, adds 1.5 * 10 * 4
    // = 60.
    if (stat > 0) sum += weight * float(stat) * WorldPar(Par::PowerOfLife + place);
    // Moves on for skipped stats too, or the later ones would be weighed by the wrong parameter.
    ++place;
  }
  return sum;
}

// Numbers after the second are ignored; a list with fewer gives the default vector.
static Vec2 FirstTwo(const std::vector<float>& numbers) {
  return numbers.size() < 2 ? Vec2() : Vec2{numbers[0], numbers[1]};
}
static Vec2 Choose(EGender gender, const std::vector<float>& male, const std::vector<float>& female) {
  return gender == EGender::Male ? FirstTwo(male) : gender == EGender::Female ? FirstTwo(female) : Vec2();
}

// Any gender other than Male gets the g_ angles, while position and scale tell Female from the
// rest.
float EquipClassification::GetSlotRotation(EGender gender, bool isFront) const {
  if (gender == EGender::Male) return isFront ? m_rotation_angle : m_rotation_angle_back;
  return isFront ? g_rotation_angle : g_rotation_angle_back;
}

Vec2 EquipClassification::GetSlotPos(EGender gender, bool isFront) const {
  return isFront ? Choose(gender, m_coordinate, g_coordinate)
                 : Choose(gender, m_coordinate_back, g_coordinate_back);
}

Vec2 EquipClassification::GetSlotScale(EGender gender, bool isFront) const {
  return isFront ? Choose(gender, m_size, g_size) : Choose(gender, m_size_back, g_size_back);
}

// Puts the name in as it is, so callers translate it first.
std::string EquipQualityConfig::WithMark(const std::string& name) const {
  return IsExtraordinary() ? LocalText("<color=#fb1470>超凡</color><color=#ffffff>·</color>{0}", {name})
                           : name;
}

// Pieces joined by InitCSVConfig have both rows; the check serves a default-made EquipConfig,
// which has an empty name.
std::string EquipConfig::name() const {
  if (!equipQualityConfig || !equipDrawingsConfig) return {};
  return equipQualityConfig->WithMark(LocalText(equipDrawingsConfig->name));
}

std::string EquipConfig::quality_name() const {
  return equipQualityConfig ? equipQualityConfig->WithMark(LocalText(equipQualityConfig->name))
                            : std::string();
}

float EquipConfig::GetFightingSum(const HeroTalentDataBase* talentCfg) const {
  return equipQualityConfig ? equipQualityConfig->GetEquipFightingSum(talentCfg) : 0;
}

// Drawings must be loaded before the loop that looks them up. A reload rebuilds both maps but
// leaves joined_ alone, so pieces given out earlier stay valid and keep showing their old rows.
void EquipConfigManager::InitCSVConfig() {
  equipDrawingsList.Load(CONFIG_FILENAME2, &EquipDrawingsConfig::id);
  equipClassifications.Load(CONFIG_FILENAME3, &EquipClassification::id);
  equipQualityConfigs.Load(CONFIG_FILENAME1, &EquipQualityConfig::id);
  equipQualityCfgMap.clear();
  equipInfoConfigList.clear();
  for (const EquipQualityConfig* row : equipQualityConfigs.All()) {
    const EquipDrawingsConfig* drawing = equipDrawingsList.Find(row->equip_id);
    // A quality row without a drawing enters neither map, so no lookup by id or by drawing finds
    // it.
    if (!drawing) continue;
    equipQualityCfgMap[row->equip_id].push_back(row);
    // Growing a deque at its end does not move its elements, so the addresses stored in the map
    // hold.
    equipInfoConfigList.Add(row->id, &joined_.emplace_back(EquipConfig{row->equip_id, row, drawing}));
  }
}

const EquipDrawingsConfig* EquipConfigManager::GetEquipDrawingsCfg(int equipDrawingId) const {
  return equipDrawingsList.Find(equipDrawingId);
}

const EquipDrawingsConfig* EquipConfigManager::GetEquipDrawingsCfgByEquipId(int equipId) const {
  const EquipConfig* piece = GetEquipInfoConfig(equipId);
  return piece ? piece->equipDrawingsConfig : nullptr;
}

// Goes through the joined piece instead of the quality table, so a row whose drawing is missing
// gives null here too.
const EquipQualityConfig* EquipConfigManager::GetEquipQualityConfig(int equipId) const {
  const EquipConfig* piece = GetEquipInfoConfig(equipId);
  return piece ? piece->equipQualityConfig : nullptr;
}

// Walks the drawing's rows in table order, so the first one counts if two share a quality.
const EquipQualityConfig* EquipConfigManager::GetEquipQualityConfig(int _equipdrawingid, int quality) const {
  auto found = equipQualityCfgMap.find(_equipdrawingid);
  if (found == equipQualityCfgMap.end()) return nullptr;
  for (const EquipQualityConfig* row : found->second)
    if (row->quality == quality) return row;
  return nullptr;
}

EquipConfigManager::Qualities EquipConfigManager::GetEquipSubCfgsListByDrawingId(int drawingid) const {
  auto found = equipQualityCfgMap.find(drawingid);
  return found == equipQualityCfgMap.end() ? Qualities() : found->second;
}

const EquipConfig* EquipConfigManager::GetEquipInfoConfig(int equipid) const {
  auto found = equipInfoConfigList.find(equipid);
  return found == equipInfoConfigList.end() ? nullptr : found->second;
}

// Two steps: drawing and quality give the row, and the row's id gives the joined piece.
const EquipConfig* EquipConfigManager::GetEquipInfoConfig(int equipdrawingid, int quality) const {
  const EquipQualityConfig* row = GetEquipQualityConfig(equipdrawingid, quality);
  return row ? GetEquipInfoConfig(row->id) : nullptr;
}

std::vector<int> EquipConfigManager::GetEquipAllPropertyList(int equipId) const {
  const EquipQualityConfig* row = GetEquipQualityConfig(equipId);
  // The empty array is value-initialised, which is what makes all 18 stats of an unknown piece 0.
  std::array<int, 18> stats = row ? row->GetStats() : std::array<int, 18>();
  return {stats.begin(), stats.end()};
}

const EquipClassification* EquipConfigManager::GetEquipTypeByID(int targetID) const {
  return equipClassifications.Find(targetID);
}

EquipConfigManager::Drawings EquipConfigManager::GetEquipDrawingsConfigs(int lv, int subtype) const {
  return equipDrawingsList.Where([&](auto& row) { return row.level == lv && row.sub_type == subtype; });
}

// An unknown level gives an empty list. Otherwise a drawing must name the worker, ask no more than
// his level and be active.
EquipConfigManager::Drawings EquipConfigManager::GetEquipsByWorkerId(int workerId) const {
  std::optional<int> level = gameFacts.workerLevel(workerId);
  if (!level) return {};
  Drawings found = equipDrawingsList.Where([&](const EquipDrawingsConfig& row) {
    size_t place = std::find(row.artisan_id.begin(), row.artisan_id.end(), workerId) - row.artisan_id.begin();
    if (place == row.artisan_id.size()) return false;
    // Workers and levels pair by position: with artisans 3, 7 and levels 2, 5, worker 7 needs
    // level 5. A missing level counts as 0.
    int needed = place < row.artisan_lv.size() ? row.artisan_lv[place] : 0;
    return *level >= needed && gameFacts.isDrawingActive(row.id);
  });
  // Stable, so drawings of the same level keep the order of the table.
  std::stable_sort(found.begin(), found.end(), [](auto* a, auto* b) { return a->level > b->level; });
  return found;
}

EquipConfigManager::Drawings EquipConfigManager::GetEquipConfigsByType(int type) const {
  int level = MarketEquipLvManager::inst()->GetCurMarketLevel();
  return equipDrawingsList.Where([&](auto& row) { return row.sub_type == type && row.level <= level; });
}

EquipConfigManager::Drawings EquipConfigManager::GetEquipConfigsByTypes(
    const std::vector<int>& subtypes) const {
  Drawings found;
  // Adds a row as often as its sub-type occurs in the request: asking for 2, 2 lists such a
  // drawing twice. The result follows the table's order, not that of the request.
  for (const EquipDrawingsConfig* row : equipDrawingsList.All())
    found.insert(found.end(), std::count(subtypes.begin(), subtypes.end(), row->sub_type), row);
  return found;
}

int EquipConfigManager::GetEquipSubmitGemMax(int equipId, int quality) const {
  // The id is taken as a drawing's, not as that of a piece. The price of its quality 1 row is the
  // basis for every quality asked for, and without that row the answer is 0.
  const EquipQualityConfig* plain = GetEquipQualityConfig(equipId, 1);
  return plain ? MostGemsFor(plain->auction_price, quality) : 0;
}

}  // namespace game
