/*
 * Answers questions about professions, hero levels and talents from their table rows. Numbered
 * columns, such as the equipment slots, the costs and the talent entries, are first gathered into
 * lists, so that the rest can loop over them. The slot lookups all build on GetEquipDic, which
 * counts from 0, while their callers count from 1. Talent sums pass each value through
 * GetValByValType, because entries of one talent may differ in scale.
 */
#include "client/config/HeroConfig.h"

#include "client/config/GameFacts.h"
#include "client/config/Pick.h"
#include "client/core/TimeUtils.h"

namespace game {

static bool Holds(const std::vector<int>& list, int value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}

bool HeroProfessionConfigData::ContainsEquipSubType(int equipSubType) const {
  for (auto* list : {&equip1, &equip2, &equip3, &equip4, &equip5, &equip6})
    if (Holds(*list, equipSubType)) return true;
  return false;
}

bool HeroProfessionConfigData::Wears(int slot, int equipSubType) const {
  const std::vector<int>* const slots[] = {&equip1, &equip2, &equip3, &equip4, &equip5, &equip6};
  // The range is checked before the array is touched, so slot 0 or 7 is simply not worn.
  return slot >= 1 && slot <= int(std::size(slots)) && Holds(*slots[slot - 1], equipSubType);
}

std::vector<HeroProfessionNeedMatData> HeroProfessionConfigData::GetHeroProfessionNeedMatDatas() const {
  std::vector<HeroProfessionNeedMatData> needs{{cost_item1_id, cost_item1_num},
                                               {cost_item2_id, cost_item2_num},
                                               {cost_item3_id, cost_item3_num},
                                               {cost_item4_id, cost_item4_num},
                                               {cost_item5_id, cost_item5_num}};
  // Unused columns drop out, so the list may be shorter than five or empty, and a place in it says
  // nothing about the column.
  std::erase_if(needs, [](auto& need) { return need.itemId <= 0 || need.needItemCount <= 0; });
  return needs;
}

const HeroProfessionConfigData* HeroProfessionConfigManager::GetRandomCfg() const {
  return ListExstensions::GetRandomElement(table_.All());
}

std::vector<const HeroProfessionConfigData*> HeroProfessionConfigManager::GetTransferData(
    int profession, int intelligence) const {
  return table_.Where([&](auto& row) { return row.Follows(profession, intelligence); });
}

std::map<int, std::vector<int>> HeroProfessionConfigManager::GetEquipDic(int heroId) const {
  const HeroProfessionConfigData* row = GetConfig(heroId);
  if (!row) return {};
  // The first five slots are present even when they are empty; only the sixth may be absent.
  std::map<int, std::vector<int>> slots{
      {0, row->equip1}, {1, row->equip2}, {2, row->equip3}, {3, row->equip4}, {4, row->equip5}};
  if (!row->equip6.empty()) slots[5] = row->equip6;
  return slots;
}

std::vector<int> HeroProfessionConfigManager::GetTargetFieldEquipList(int heroId, int field) const {
  auto slots = GetEquipDic(heroId);
  // Field 6 looks for key 5 and gives an empty list when the profession has no sixth slot.
  auto found = slots.find(field - 1);
  return found == slots.end() ? std::vector<int>() : found->second;
}

std::vector<int> HeroProfessionConfigManager::GetAllFieldEquipId(int heroId) const {
  std::vector<int> all;
  // The map runs by slot, so the kinds come in slot order, and a kind that fits two slots appears
  // twice.
  for (auto& [slot, kinds] : GetEquipDic(heroId)) all.insert(all.end(), kinds.begin(), kinds.end());
  return all;
}

std::vector<const HeroProfessionConfigData*>
HeroProfessionConfigManager::GetCanWearHeroProfessionsByEquipSubType(int subType) const {
  return table_.Where([&](auto& row) { return row.ContainsEquipSubType(subType); });
}

const HeroAttributeConfigeData* HeroAttributeConfigManager::GetDataByLevelAndProfession(
    int level, int profession) const {
  auto* found = table_.First([&](auto& row) { return row.lv == level && row.profession_id == profession; });
  if (found) return found;
  LogError("没有找到职业id是", profession, "并且等级是", level, "的数据");
  // One shared row that lives as long as the program, so the pointer stays valid for the caller.
  static const HeroAttributeConfigeData none;
  return &none;
}

int64_t heroupgradeconfigManager::GetSumExp(int level, int rarity) const {
  int64_t sum = 0;
  // The level itself is included: with 100, 200 and 300 for levels 1 to 3, level 2 gives 300.
  for (auto* row : table_.All())
    if (row->level <= level) sum += row->getExp(rarity);
  return sum;
}

int heroupgradeconfigManager::GetCanWearFloorLvByEquipLv(int equipLv) const {
  // The first match is the lowest level only if the rows are met by rising level. With equip_lv 1,
  // 3 and 5 at levels 1 to 3, equipment of level 4 needs level 3. Beyond the last row the answer
  // is 50.
  auto* row = table_.First([&](auto& row) { return row.equip_lv >= equipLv; });
  return row ? row->level : 50;
}

namespace {

// Refers to the text inside the talent's row, so an entry must not outlive that row.
struct Entry {
  int type, valueType, value;
  const std::string& text;
};

std::array<Entry, 4> EntriesOf(const HeroTalentDataBase& row) {
  return {{{row.entry1_type, row.entry1_value_type, row.entry1_value, row.easy_txt_1},
           {row.entry2_type, row.entry2_value_type, row.entry2_value, row.easy_txt_2},
           {row.entry3_type, row.entry3_value_type, row.entry3_value, row.easy_txt_3},
           {row.entry4_type, row.entry4_value_type, row.entry4_value, row.easy_txt_4}}};
}

}  // namespace

std::optional<OneTalentDataBase> HeroTalentDataBase::GetRingVal() const {
  // The value is handed on unscaled together with its value type, so whoever uses it has to scale
  // it.
  for (const Entry& entry : EntriesOf(*this))
    if (entry.type >= 19 && entry.type <= 21)
      return OneTalentDataBase(entry.text, entry.type, entry.valueType, float(entry.value), skill_id);
  return std::nullopt;
}

float HeroTalentDataBase::GetValsByEquipType(int equip_type, int equip_sub_type) const {
  float sum = 1;
  std::array<Entry, 4> entries = EntriesOf(*this);
  // The fourth entry is left out here, though GetValByType counts it.
  for (const Entry& entry : std::span(entries).first(3)) {
    if (entry.type < 26 || entry.type > 56) continue;
    // 26 to 48 mean a kind of equipment, 51 to 56 weapons and armour by turns.
    bool isMeant = entry.type <= 48   ? equip_sub_type == entry.type - 25
                   : entry.type >= 51 ? equip_type == 2 - entry.type % 2
                                      : false;
    // Type 30 means sub type 5, type 51 equipment type 1 and type 52 type 2; 49 and 50 match
    // nothing. A value of 15 in hundredths turns the usual 1 into 1.15.
    if (isMeant) sum += GetValByValType(entry.value, entry.valueType);
  }
  return sum;
}

float HeroTalentDataBase::GetValByType(int effect) const {
  // Starts from 0 and not from 1 as above: the result is a bonus, not a factor.
  float sum = 0;
  for (const Entry& entry : EntriesOf(*this))
    if (entry.type == effect) sum += GetValByValType(entry.value, entry.valueType);
  return sum;
}

float HeroTalentDataBase::GetValByValType(int val, int val_type) {
  // 250 becomes 250, 2.5 or 0.25. An unknown scale gives 0, so such an entry has no effect.
  return val_type == 0   ? float(val)
         : val_type == 1 ? float(val) / 100
         : val_type == 2 ? float(val) / 1000
                         : 0;
}

std::string HeroTalentDBConfigManager::GetStrByTalentId(int talentId) const {
  const HeroTalentDataBase* row = GetConfig(talentId);
  if (!row) return {};
  std::string text;
  bool isFirst = true;
  for (const Entry& entry : EntriesOf(*row)) {
    // An entry whose type has no row adds no text. The number shown is the raw one, not scaled by
    // its value type.
    const HeroBuffConfigData* buff = HeroBuffConfigManager::inst()->GetConfig(entry.type);
    if (buff) text += (isFirst ? "" : "\n") + LocalText(buff->name, {Grouped(entry.value)});
    isFirst = false;
  }
  return text;
}

}  // namespace game
