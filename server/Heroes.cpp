// The player's heroes: who they are and what they do.
#include "server/Heroes.h"

#include "client/config/WorldPar.h"
#include "client/messages/ExploreMessages.h"
#include "client/messages/HeroMessages.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Deeds.h"
#include "server/Looks.h"
#include "server/Told.h"
#include "server/Workers.h"

namespace server {
namespace {

// The plainest piece that a beginner of the profession can hold.
int FirstWeapon(const HeroProfessionConfigData& profession, const Rules& rules) {
  // Takes the first piece in the table that has quality 1, a drawing within reach of a hero of
  // level 1 and a kind listed in the profession's equip1. The id is 0 when there is none.
  const heroupgradeconfig* level = rules.heroLevels.Find(1);
  const EquipQualityConfig* weapon = rules.pieces.First([&](const EquipQualityConfig& piece) {
    const EquipDrawingsConfig* drawing = piece.quality == 1 ? rules.drawings.Find(piece.equip_id) : nullptr;
    return drawing && level && drawing->level <= level->equip_lv &&
           std::ranges::count(profession.equip1, drawing->sub_type);
  });
  return weapon ? weapon->id : 0;
}

// Nothing in it is for equipment that he never wears, or for a party of others.
bool Suits(const HeroTalentDataBase& talent, const HeroProfessionConfigData& profession) {
  std::optional<OneTalentDataBase> ring = talent.GetRingVal();
  if (ring && ring->GetRingHeroType() != profession.type) return false;
  // A value above 1 for a kind of equipment that the profession cannot wear rules the talent out.
  for (int kind = 1; kind < int(EquipSubType::max); ++kind)
    if (talent.GetValsByEquipType(0, kind) > 1 && !profession.ContainsEquipSubType(kind)) return false;
  return true;
}

}  // namespace

int HeroRarity(int aptitude, const Rules& rules) { return RarityOf(aptitude, TablesOf(rules)); }

std::pair<int, int> AptitudesOf(int rarity, const Rules& rules) {
  // The parameters lie in pairs from AptitudeRange on: rarity 3 reads those 4 and 5 places
  // further. A rarity outside 1 to 4 counts as the nearest of them.
  Par first = Par::AptitudeRange + 2 * (std::clamp(rarity, 1, 4) - 1);
  return {int(rules.Parameter(first)), int(rules.Parameter(first + 1))};
}

HeroPropertyData AttributesOf(const HeroInfo& hero, const Rules& rules) {
  const HeroAttributeConfigeData* row = rules.heroAttributes.First([&](const HeroAttributeConfigeData& one) {
    return one.lv == hero.level && one.profession_id == hero.heroId;
  });
  HeroPropertyData attributes;
  // Without a row for this level and profession the attributes are reckoned from a default one
  // instead of refusing.
  attributes.setData(row ? *row : HeroAttributeConfigeData(), hero.aptitude, WornBy(hero),
                     rules.talents.Find(hero.talentId), TablesOf(rules));
  // The hero's hpAdd, atkAdd and defAdd count seeds, not points: 3 seeds worth 5 each add 15, or 0
  // if no item has that effect. Mind the order below: attack is effect 3 and defence is 2.
  auto seeds = [&](int effect, int count) {
    const itemConfig* seed = rules.items.First([&](const itemConfig& item) {
      return item.type == int(ItemType::HeroPropertyUp) && item.effect == effect;
    });
    return seed ? seed->effect_val * count : 0;
  };
  attributes.SetGenePropertyNum(seeds(1, hero.hpAdd), seeds(3, hero.atkAdd), seeds(2, hero.defAdd));
  return attributes;
}

int FightingPower(const HeroInfo& hero, const Rules& rules) {
  return AttributesOf(hero, rules).FightingPower(TablesOf(rules));
}

HeroGrowth GrowthOf(const HeroInfo& hero) {
  return {hero.heroId, hero.aptitude, hero.level, hero.exp, hero.hpAdd, hero.atkAdd, hero.defAdd};
}

// Works on a copy, so the stored hero keeps his state and its end. An end at 1000 leaves 60
// seconds at 940 and 0 from 1000 on. Resting then shows as idle, while other states stay as they
// are.
HeroInfo Dated(HeroInfo hero, int now, const Rules& rules) {
  hero.stateRemainTime = hero.currentState ? std::max(0, hero.stateEndTime - now) : 0;
  if (!hero.stateRemainTime && hero.currentState == int(ERoleState::Resting))
    hero.currentState = int(ERoleState::Idle);
  hero.fightPoint = FightingPower(hero, rules);
  return hero;
}

// Goes through Change, so it is for handlers that alter the hero; ShowHero only reads and uses Me.
// The reference leads into the player's list of heroes: do not keep it while that list grows or
// shrinks.
HeroInfo& FindHero(Turn& turn, int uid) {
  HeroInfo* hero = FindIn(turn.Change().heroes, uid, &HeroInfo::heroUid);
  Demand(hero, Refused::kNotYours, "no such hero");
  return *hero;
}

HeroInfo& FindHeroAtHome(Turn& turn, int uid) {
  HeroInfo& hero = FindHero(turn, uid);
  Demand(hero.currentState != int(ERoleState::Fighting), Refused::kNotNow, "he is away");
  return hero;
}

static std::string NameConfig::*NamesFor(int gender) {
  return gender == int(EGender::Male) ? &NameConfig::male_name : &NameConfig::female_name;
}

void NameAnew(Turn& turn, HeroInfo& hero) {
  auto name = NamesFor(hero.gender);
  FoldedName keeper(turn.Me().data.nickName);
  // Compares with all his heroes, this one too, so a name that is found is a new one. If no row is
  // free the hero keeps his old name.
  auto isFree = [&](const NameConfig& row) {
    return !FindIn(turn.Me().heroes, row.*name, &HeroInfo::nickName) &&
           !turn.game.names.IsLike(row.*name, keeper);
  };
  if (const NameConfig* row = AnyOf(turn.rules.names.Where(isFree))) hero.nickName = row->*name;
}

// Makes a hero who belongs to nobody yet: his uid and time of creation come with TakeIn.
HeroInfo AnyHero(int profession, int aptitude, const Rules& rules, const std::vector<RoleDress>& others) {
  const HeroProfessionConfigData* row = rules.professions.Find(profession);
  Demand(row, Refused::kServerFault, Concat("profession ", profession));
  HeroInfo hero;
  hero.heroId = profession;
  hero.aptitude = aptitude;
  hero.level = 1;
  hero.gender = Random(int(EGender::Male), int(EGender::Female));
  hero.roleDress = LookOfCalling(*row, hero.gender, rules, others);
  if (const NameConfig* name = AnyOf(rules.names.All())) hero.nickName = name->*NamesFor(hero.gender);
  // The qualities of talents begin at 2.
  int quality = HeroRarity(aptitude, rules) + 1;
  // Rarity 1 thus takes a talent of quality 2. If none suits the profession, the id is 0.
  const HeroTalentDataBase* talent = AnyOf(rules.talents.Where(
      [&](const HeroTalentDataBase& one) { return one.quality == quality && Suits(one, *row); }));
  hero.talentId = talent ? talent->id : 0;
  hero.equip1 = {FirstWeapon(*row, rules), 1};
  return hero;
}

HeroInfo& TakeIn(Turn& turn, HeroInfo hero) {
  Player& player = turn.Change();
  // Checked before the counter moves. Uids come from a counter and not from the length of the
  // list, so a hero who leaves does not free his number for another.
  Demand(int(player.heroes.size()) < player.heroSlots, Refused::kNoRoom);
  hero.heroUid = ++player.lastHeroUid;
  hero.createTime = turn.now;
  Did(player, Deed::kHireHero, HeroRarity(hero.aptitude, turn.rules));
  return player.heroes.emplace_back(std::move(hero));
}

namespace {

Response_Hero_Data ShowHeroes(Turn& turn, const Request_Hero_Data&) {
  const Player& player = turn.Me();
  Response_Hero_Data reply;
  reply.heroFieldLimit = player.heroSlots;
  reply.workerList = WorkersOf(player, turn.rules);
  for (const HeroInfo& hero : player.heroes) reply.heroList.push_back(Dated(hero, turn.now, turn.rules));
  return reply;
}

Response_Hero_DataRefresh ShowHero(Turn& turn, const Request_Hero_DataRefresh& request) {
  const HeroInfo* hero = FindIn(turn.Me().heroes, request.heroUid, &HeroInfo::heroUid);
  Demand(hero, Refused::kNotYours, "no such hero");
  Response_Hero_DataRefresh reply;
  reply.hero = Dated(*hero, turn.now, turn.rules);
  return reply;
}

Response_Hero_Setting Rename(Turn& turn, const Request_Hero_Setting& request) {
  // A name that is turned down ends the request before the hero is looked up for change.
  CheckName(request.nickName, turn.rules);
  HeroInfo& hero = FindHeroAtHome(turn, request.heroUid);
  hero.nickName = request.nickName;
  Response_Hero_Setting reply;
  reply.hero = Dated(hero, turn.now, turn.rules);
  return reply;
}

const Commands kCommands{ShowHeroes, ShowHero, Rename};
// ShowHeroes serves here as well as for its own command, beside two of the player's fields that it
// reads. Whoever makes it show more should look at this list too.
const Told kTold{{Request_Explore_Start::wCmd, Request_Hero_UseItem::wCmd},
                 ShowHeroes,
                 &Player::heroes,
                 &Player::heroSlots};

}  // namespace
}  // namespace server
