/*
 * Turns the message about a hero into a full one: the bare fields, the config rows behind his ids,
 * his attributes and the number of professions still ahead. setData does this in a fixed order,
 * because the later steps read what the earlier ones set; WearEquip changes one slot and works out
 * the attributes again. CompareTo gives the order for lists. The functions at the end gather dress
 * ids for the whole figure or for a portrait, and both ways meet in Dressed, where the order of
 * the ids decides what is seen.
 */
#include "client/stores/RoleHeroData.h"

#include "client/core/EventController.h"
#include "client/figures/SpineUtils.h"
#include "client/stores/ItemBagProxy.h"

namespace game {
namespace {

// An id of 0 stands for no skill and is not looked up.
const HeroSkillShowConfig* SkillOf(int id) {
  return id ? HeroSkillShowConfigManager::inst()->GetConfig(id) : nullptr;
}

}  // namespace

// Also runs on a hero who is known already, so each field that the message brings is overwritten.
void RoleHeroData::setData(const HeroInfo& heroData) {
  id = heroData.heroId;
  uid = heroData.heroUid;
  talentId = heroData.talentId;
  intelligence = heroData.aptitude;
  currentState = heroData.currentState;
  // Must come before the new level is written. From 4 to 6 it keeps 4; a hero filled for the first
  // time still has level 0 and counts as no rise. The value stays until the next rise.
  if (level > 0 && heroData.level > level) levelBefore = level;
  level = heroData.level;
  exp = heroData.exp;
  startTime = heroData.stateStartTime;
  endTime = heroData.stateEndTime;
  stateEnd.Set(heroData.stateRemainTime);
  // Who is home already waits until the player looks at what his party has found.
  if (!isIdle() && remainTime() > 0)
    stateEnd.Then([this] { Trigger(GameEventType::RoleEvent::REQUEST_HEROREFRESH, uid); });
  nickName = heroData.nickName;
  creatTime = heroData.createTime;
  // Both lists of slots run in the same order, so the places match by index.
  for (size_t i = 0; auto* slot : SlotsOf(*this)) *slot = *SlotsOf(heroData)[i++];
  remainHp = heroData.remainHp;
  hpAdd = heroData.hpAdd;
  atkAdd = heroData.atkAdd;
  defAdd = heroData.defAdd;
  gender = heroData.gender;
  roleDress = heroData.roleDress;
  brokenEquip = heroData.brokenEquip;

  static const HeroProfessionConfigData kUnknown;
  config = HeroProfessionConfigManager::inst()->GetConfig(id);
  // An unknown profession gets an empty row that lives as long as the program, so config can be
  // read below and elsewhere without a test for null.
  if (!config) config = &kUnknown;
  talentConfig = HeroTalentDBConfigManager::inst()->GetConfig(talentId);
  skill1 = SkillOf(config->id_skill1);
  skill2 = SkillOf(config->id_skill2);
  skill3 = SkillOf(config->id_skill3);
  // Needs hpAdd, atkAdd and defAdd from above. The order here is hp, atk, def.
  attributeConfig.SetGenePropertyNum(GetGeneProperty(int(kRolePropertyType::hp)),
                                     GetGeneProperty(int(kRolePropertyType::atk)),
                                     GetGeneProperty(int(kRolePropertyType::def)));
  CalculateAttributes();
  calTransferNumLimit();
}

// To be called after a change of level, profession, aptitude, talent or pieces. The gene bonus is
// not fetched again here; it stays as the last setData left it.
void RoleHeroData::CalculateAttributes() {
  attributeConfig.setData(*HeroAttributeConfigManager::inst()->GetDataByLevelAndProfession(level, id),
                          intelligence, GetAllWearEquipId(), talentConfig);
  GetAllPropertyAddResult();
}

// Builds a set of attributes with this one piece, no base values and no talent, so pieces can be
// compared by themselves. The aptitude of the hero still counts, and his own attributes are not
// touched.
int RoleHeroData::PowerOf(int equipId) const {
  HeroPropertyData alone;
  alone.setData({}, intelligence, {equipId}, nullptr);
  return alone.FightingPower();
}

// Fields count from 1 and the slots from 0: field 3 is slot 2. A field outside 1 to 6 changes no
// slot.
void RoleHeroData::WearEquip(int field, const HeroEquip& newEquip) {
  if (field >= 1 && field <= 6) *SlotsOf(*this)[size_t(field - 1)] = newEquip;
  CalculateAttributes();
}

// Points into the hero himself, so what it shows changes with the next WearEquip or setData. A
// field outside 1 to 6 is logged and gives null.
const HeroEquip* RoleHeroData::GetEquipByField(int field) const {
  if (field >= 1 && field <= 6) return SlotsOf(*this)[size_t(field - 1)];
  LogError("没有这个槽位的装备数据");
  return nullptr;
}

std::vector<const HeroSkillShowConfig*> RoleHeroData::GetAllSkillId() const {
  std::vector<const HeroSkillShowConfig*> skills{skill1, skill2, skill3};
  // Empty places are closed up: with no second skill, the third one stands at index 1.
  std::erase(skills, nullptr);
  return skills;
}

int RoleHeroData::GetGeneItemNum(int type) const {
  switch (kRolePropertyType(type)) {
    case kRolePropertyType::hp:
      return hpAdd;
    case kRolePropertyType::def:
      return defAdd;
    case kRolePropertyType::atk:
      return atkAdd;
  }
  return 0;
}

int RoleHeroData::GetGeneProperty(int type) const {
  int count = GetGeneItemNum(type);
  // Nothing is looked up when none was used. An effect of 5 used 3 times gives 15; without such an
  // item the result is 0.
  auto item = count ? ItemBagProxy::inst()->GetItemsByType(ItemType::HeroPropertyUp, type) : nullptr;
  return item ? int(item->row->effect_val) * count : 0;
}

// With a base of 100 and a gene bonus of 15 this gives 115, or 100 without hasGene. An unknown
// type gives 0.
int RoleHeroData::GetProperty(int type, bool hasGene) const {
  int gene = hasGene ? GetGeneProperty(type) : 0;
  switch (kRolePropertyType(type)) {
    case kRolePropertyType::hp:
      return attributeConfig.hp_basic + gene;
    case kRolePropertyType::def:
      return attributeConfig.def_basic + gene;
    case kRolePropertyType::atk:
      return attributeConfig.atk_basic + gene;
  }
  return 0;
}

// Of several successors the first one counts. A profession that leads back to itself ends the chain.
void RoleHeroData::calTransferNumLimit() {
  auto next = [this](int profession) {
    auto targets = HeroProfessionConfigManager::inst()->GetTransferData(profession, intelligence);
    return targets.empty() ? 0 : targets.front()->id;
  };
  // Starts with his own profession, so that a way back to it is seen as a loop too.
  std::vector<int> chain{id};
  for (int target = next(id); target && !std::ranges::count(chain, target); target = next(target))
    chain.push_back(target);
  // His own profession is not a step, hence the 1 taken off. With grade 1 and the way 10, 20, 30
  // the result is 2 + 1 = 3; if 20 led back to 10, it would be 1 + 1 = 2.
  transferNumLimit = int(chain.size()) - 1 + config->hero_grade;
}

// Compares lists of keys from left to right, so the state decides first. Gives -1 when this hero
// comes first, 1 when the other does, and 0 when all keys are equal.
int RoleHeroData::CompareTo(const RoleHeroData& other) const {
  auto place = [&](const RoleHeroData& hero) {
    std::vector<int> keys{hero.currentState};
    // Whoever is not idle is ordered by the time left, the shortest first.
    if (!isIdle()) keys.push_back(hero.remainTime());
    if (isIdle() || isResting())
      for (int key : {-hero.fightingNum, -hero.level, -hero.config->hero_grade, hero.id}) keys.push_back(key);
    else
      keys.push_back(hero.creatTime);
    return keys;
  };
  auto order = place(*this) <=> place(other);
  return order < 0 ? -1 : order > 0;
}

// ---- Looks

std::vector<int> HeadDressIds(const RoleDress& dress, const std::vector<int>& worn) {
  std::vector<int> ids = SpineUtils::RoleDressToHeadDressIdList(dress);
  for (int piece : CharacterManager::inst()->EquipIdsToDressIds(worn)) ids.push_back(piece);
  return ids;
}

// A hat that many wear has the shape of their calling: a helmet, a hood or a pointed hat.
static int HatOf(int calling, int hat) {
  constexpr int kLightHelmet = 212020, kNorthernHelmet = 212040, kCrestedHelmet = 212060, kFeltHat = 213020,
                kWizardHat = 213040, kCaptainsHat = 213060, kPointedHat = 3205, kHood = 3212;
  // The row is the rank of the hat, the column the calling from 1 to 3.
  constexpr std::array<int, 3> kShapes[] = {{kLightHelmet, kFeltHat, kPointedHat},
                                            {kNorthernHelmet, kHood, kWizardHat},
                                            {kCrestedHelmet, kCaptainsHat, kWizardHat}};
  int rank = hat == kFeltHat ? 0 : hat == kWizardHat ? 1 : hat == kCaptainsHat ? 2 : -1;
  // Calling 2 with the wizard hat has rank 1 and gets the hood. Any other hat, and a calling
  // outside 1 to 3, leaves the id unchanged.
  return rank < 0 || calling < 1 || calling > 3 ? hat : kShapes[rank][size_t(calling - 1)];
}

// Of two pieces for one place the first is seen: what he wears hides his clothes.
static CharacterManager::Looks Dressed(const HeroProfessionConfigData* profession, int gender,
                                       const std::vector<int>& clothes, const std::vector<int>& worn) {
  auto looks = CharacterManager::inst()->LooksOfHero(EGender(gender), worn, {});
  // Runs before the clothes are added, so just the ids that come from the worn pieces are
  // exchanged.
  if (profession)
    for (int& id : looks.dressIds) id = HatOf(profession->type, id);
  // Has to come after the worn pieces, or the clothes would cover them.
  for (int id : clothes) looks.dressIds.push_back(id);
  if (profession) looks.dressIds.push_back(profession->HatColour());
  return looks;
}

// Takes the clothes of the whole body, while PortraitOf takes those of the head.
CharacterManager::Looks LooksOf(const HeroProfessionConfigData* profession, int gender,
                                const RoleDress& dress, const std::vector<int>& worn) {
  return Dressed(profession, gender, SpineUtils::RoleDressToUintList(dress), worn);
}

CharacterManager::Looks LooksOf(const RoleHeroData& hero) {
  return LooksOf(hero.config, hero.gender, hero.roleDress, hero.GetAllWearEquipId());
}

CharacterManager::Looks PortraitOf(const HeroProfessionConfigData* profession, int gender,
                                   const RoleDress& dress, const std::vector<int>& worn) {
  return Dressed(profession, gender, SpineUtils::RoleDressToHeadDressIdList(dress), worn);
}

// Asks WornInPortrait for the pieces instead of taking all that he wears, as LooksOf does.
CharacterManager::Looks PortraitOf(const RoleHeroData& hero) {
  return PortraitOf(hero.config, hero.gender, hero.roleDress, WornInPortrait(hero));
}

}  // namespace game
