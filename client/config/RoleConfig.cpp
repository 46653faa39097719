/*
 * Chooses what characters do, say and are called, and where they appear in the street. Loading
 * sorts some rows by gender, speaker or purpose; the getters then narrow such a group to what fits
 * and draw from it, evenly for animations and names, by weight for talk and places. The groups
 * hold pointers to the tables' rows, so they have to be rebuilt whenever a table is loaded again.
 */
#include "client/config/RoleConfig.h"

#include "client/config/GameFacts.h"
#include "client/config/HeroConfig.h"
#include "client/config/Pick.h"
#include "engine/base/Find.h"

namespace game {

std::string IndoorRoleActionConfig::GetAction(int actionType) const {
  // In the order of kIndoorRoleActionType, whose first real action is 1: type 4 reads entry 3,
  // `rejected`.
  const std::string* const actions[] = {&normal_standby,     &special_standby,        &normal_walking,
                                        &rejected,           &successful_transaction, &ornamental_furniture,
                                        &ornamental_shelves, &ornamental_pets,        &haggle};
  return actionType < 1 || actionType > 9 ? std::string() : *actions[actionType - 1];
}

void IndoorRoleActionConfigManager::InitCSVConfig() {
  TableManager::InitCSVConfig();
  // Without this, a second load would add to the old lists, whose pointers belong to the rows of
  // the load before.
  actoinDic.clear();
  for (auto* row : table_.All()) actoinDic[row->gender].push_back(row);
}

std::string IndoorRoleActionConfigManager::GetRandomAction(int gender, int actionType) const {
  auto found = actoinDic.find(gender);
  if (found == actoinDic.end()) return "GetActionError...";
  std::vector<const IndoorRoleActionConfig*> rows = found->second;
  // Sets that lack the animation go before the draw, so an empty name cannot be picked while
  // another set has one.
  std::erase_if(rows, [&](auto* row) { return !row->HasThisAction(actionType); });
  auto* row = ListExstensions::GetRandomElement(rows);
  return row ? row->GetAction(actionType) : "GetActionError...";
}

void AITalkConfigManager::InitCSVConfig() {
  scArray.Load(CONFIG_NAME);
  cfgList.clear();
  for (auto* row : scArray.All())
    if (row->id > 0) cfgList[row->hero_type].push_back(row);
}

// The common path of both talk getters: take the speaker's lines, drop those that do not fit, draw
// one by weight.
template <class Fits>
std::string AITalkConfigManager::Pick(int roleType, Fits fits) const {
  auto found = cfgList.find(roleType);
  if (found == cfgList.end()) return "...";
  // A copy, because the filter below erases from it and the stored list must stay whole.
  std::vector<const AITalkConfig*> lines = found->second;
  std::erase_if(lines, [&](auto* row) { return !fits(*row); });
  return GetCfgByWight(lines);
}

std::string AITalkConfigManager::GetCfgByWight(const std::vector<const AITalkConfig*>& items) const {
  // With weights 1 and 3 the draw is 0 to 3: 0 takes the first line, 1 to 3 the second. Lines of
  // weight 0 are never said.
  auto* row = PickByWeight(items, &AITalkConfig::wight);
  return row ? row->talk : "";
}

std::string AITalkConfigManager::GetRandomTalk(int hero_id, int level, int eventtype) const {
  auto* profession = HeroProfessionConfigManager::inst()->GetConfig(hero_id);
  // An id without a profession row speaks as type 5, the other customers.
  return Pick(profession ? profession->type : 5, [&](auto& row) {
    return row.conditions == eventtype && row.level_min <= level && level <= row.level_max;
  });
}

std::string AITalkConfigManager::GetRanomTalkMsg(int roleType, int eventtype) const {
  return Pick(roleType, [&](auto& row) { return row.conditions == eventtype; });
}

// Each row in the id range adds one weight, even if it is 0, so a position in the result still
// tells which row it came from. With ranges 1-10 and 11-20, level 12 takes `weight_2`; where the
// ranges overlap, the first wins.
std::vector<int> AITalkProbConfigManager::GetWeights(int id_min, int id_max) const {
  int level = gameFacts.playerLevel();
  auto isIn = [&](const std::vector<int>& range) {
    return range.size() >= 2 && range[0] <= level && level <= range[1];
  };
  std::vector<int> weights;
  for (auto* row : table_.All())
    if (id_min <= row->id && row->id < id_max)
      weights.push_back(isIn(row->weight_1_lv) ? row->weight_1 : isIn(row->weight_2_lv) ? row->weight_2 : 0);
  return weights;
}

void StreetRolePosConfigManager::InitCSVConfig() {
  TableManager::InitCSVConfig();
  passbyCfgList = table_.Where([](auto& row) { return row.if_rubbish == 0; });
  dropCfgList = table_.Where([](auto& row) { return row.if_rubbish == 1; });
}
const StreetRoleOriPosConfig* StreetRolePosConfigManager::GetPassbyConfig() const {
  return PickByWeight(GetGetPassbyConfigs(), &StreetRoleOriPosConfig::probablity);
}
const StreetRoleOriPosConfig* StreetRolePosConfigManager::GetDropConfig() const {
  return PickByWeight(dropCfgList, &StreetRoleOriPosConfig::probablity);
}

const StreetDropPosConfig* StreetDropPosConfigManager::GetRandomConfig() const {
  return PickByWeight(table_.All(), &StreetDropPosConfig::probability);
}

std::string NameConfigManager::GetRandomName(int gender) const {
  // Any gender but Male reads the female column.
  auto name = gender == int(EGender::Male) ? &NameConfig::male_name : &NameConfig::female_name;
  auto* row =
      ListExstensions::GetRandomElement(table_.Where([&](auto& row) { return !(row.*name).empty(); }));
  return row ? row->*name : std::string();
}

}  // namespace game
