// What others ask about the heroes.
#include <ranges>

#include "client/config/GameFacts.h"
#include "client/config/GemPrices.h"
#include "client/config/JourneyRules.h"
#include "client/config/ShopConfig.h"
#include "client/config/WorldPar.h"
#include "client/core/NextOf.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"

namespace game {

// Sorts the store's own list in place and hands out a copy of it, so a caller may erase from the
// result without losing a hero, while the new order stays in HeroList. Heroes that CompareTo holds
// equal keep their former order.
RoleDataProxy::Heroes RoleDataProxy::HeroListSort() {
  std::ranges::stable_sort(HeroList, [](auto& a, auto& b) { return a->CompareTo(*b) < 0; });
  return HeroList;
}

// Drops those who fight and those already chosen for the party in preparation. Resting heroes stay
// in, which is why the callers that fill a party test isIdle once more.
RoleDataProxy::Heroes RoleDataProxy::GetNotFightingStateHeroList() {
  Heroes heroes = HeroListSort();
  std::erase_if(heroes, [](auto& hero) { return hero->isFighting() || hero->isSelect; });
  return heroes;
}

// Shortest time left first, then the stronger, then the higher level; the minus signs turn the
// last two round. With 30 seconds left for both, power 500 at level 10 gives (30, -500, -10) and
// stands before (30, -400, -12).
bool RoleDataProxy::CompareByTime(const Hero& a, const Hero& b) {
  auto place = [](const Hero& hero) {
    return std::tuple(hero->remainTime(), -hero->fightingNum, -hero->level);
  };
  return place(a) < place(b);
}

// Returns the resting heroes themselves, not their number. It sorts a copy, so unlike HeroListSort
// it leaves the order of HeroList alone.
RoleDataProxy::Heroes RoleDataProxy::GetRestingStateHeroCount() const {
  Heroes heroes = HeroList;
  std::erase_if(heroes, [](auto& hero) { return !hero->isResting(); });
  std::ranges::stable_sort(heroes, CompareByTime);
  return heroes;
}

RoleDataProxy::Heroes RoleDataProxy::HeroesWithBrokenPieces() const {
  Heroes heroes = HeroList;
  std::erase_if(heroes, [](auto& hero) { return !hero->brokenEquip.equipId; });
  return heroes;
}

int RoleDataProxy::GetIdleStateHeroCount() const {
  return int(std::ranges::count_if(HeroList, [](auto& hero) { return hero->isIdle(); }));
}

bool RoleDataProxy::JudgeHeroFieldIsMax() const {
  // The limit is reached when the table has no row for one field more: with 5 fields it looks for
  // the row of the sixth.
  return !FieldConfigManager::inst()->GetFieldConfig(FieldCostConfig::kHero, heroFieldCount + 1);
}

int RoleDataProxy::GetNearHeroData(const Hero& cur, bool isLeft) {
  Heroes heroes = HeroListSort();
  if (heroes.empty()) return -1;
  return NextOf(heroes, cur->uid, isLeft ? -1 : 1, &RoleHeroData::uid);
}

// One target that can be reached is enough: its level must be met and every material be in the
// bag. A target without materials asks only for the level, and a hero without targets gives false.
bool RoleDataProxy::CanTransferNow(const RoleHeroData& hero) const {
  auto targets = HeroProfessionConfigManager::inst()->GetTransferData(hero.id, hero.intelligence);
  return std::ranges::any_of(targets, [&](auto* target) {
    auto needs = target->GetHeroProfessionNeedMatDatas();
    return target->level_need <= hero.level && std::ranges::all_of(needs, [](auto& need) {
             return ItemBagProxy::inst()->CheckRes(need.itemId, need.needItemCount);
           });
  });
}

// Each hero is priced by his own time left and the prices are added, so the sum is not the price
// of the added times.
int64_t RoleDataProxy::GemsToHealAll() const {
  int64_t gems = 0;
  for (auto& hero : GetRestingStateHeroCount())
    gems += DiamondCountUtils::GetHeroRestingFastCost(hero->remainTime());
  return gems;
}

// ---- Offers

std::shared_ptr<RoleRecruitData> RoleDataProxy::GetCurIndexRecruitData(int index) const {
  auto found = std::ranges::find(recruitList, index, [](auto& recruit) { return recruit->heroIndex; });
  return found == recruitList.end() ? nullptr : *found;
}

std::vector<RoleDataProxy::Exchange> RoleDataProxy::heroFrontExchangeList() const {
  auto all = std::views::values(heroExchangeDic);
  return {all.begin(), all.end()};
}

RoleDataProxy::Exchange RoleDataProxy::GetExchangeDataById(int id) const {
  auto found = heroExchangeDic.find(id);
  return found == heroExchangeDic.end() ? nullptr : found->second;
}

bool RoleDataProxy::hasCanExchangeHero() const {
  return std::ranges::any_of(heroExchangeDic, [this](auto& entry) { return CanTake(*entry.second); });
}

// The index counts in the list chosen here, which depends on the screen's orientation. The last
// offer of this rarity that can be taken wins; otherwise it is the end of the first unbroken run.
// For rarities 4, 4, 3, 4 and a wanted 4, `first` becomes 1; if only offer 0 can be taken, the
// answer is 0. Without that rarity it is -1.
int RoleDataProxy::GetTargetIndexByRarity(int rarity) const {
  auto list = gameFacts.isLandscape() ? heroFrontExchangeList() : heroExchangeList;
  // The bound lets the loop ask for i + 1 at the last offer, so a run that reaches the end of the
  // list is closed too.
  auto fits = [&](size_t i) { return i < list.size() && list[i]->rarity == rarity; };
  int first = -1, affordable = -1;
  for (size_t i = 0; i < list.size(); ++i) {
    if (!fits(i)) continue;
    if (first < 0 && !fits(i + 1)) first = int(i);
    if (CanTake(*list[i])) affordable = int(i);
  }
  return affordable >= 0 ? affordable : first;
}

// ---- Parties

int RoleDataProxy::GetHeroUidByExplore(int) {
  for (auto& hero : GetNotFightingStateHeroList())
    if (hero->isIdle()) return hero->uid;
  return -1;
}

namespace {

// Whether one hero stands in front better than another.
bool IsBetterInFront(const RoleHeroData& one, const RoleHeroData& other) {
  // Both heroes need a config. The lower type wins outright; a shared cost_item1_id counts as one
  // line.
  const HeroProfessionConfigData &a = *one.config, &b = *other.config;
  if (a.type != b.type) return a.type < b.type;
  bool isOneLine = a.cost_item1_id == b.cost_item1_id;
  if (a.hero_grade == b.hero_grade)
    return a.hero_grade == 1 || isOneLine ? one.fightingNum > other.fightingNum : one.id < other.id;
  // Grades are compared only within a line or when one of them is 1. Grades 1 and 3 put the 3 in
  // front; grades 2 and 3 of different lines are settled by the lower id.
  return a.hero_grade == 1 || b.hero_grade == 1 || isOneLine ? a.hero_grade > b.hero_grade
                                                             : one.id < other.id;
}

bool IsBetterBehind(const RoleHeroData& one, const RoleHeroData& other) {
  const HeroProfessionConfigData &a = *one.config, &b = *other.config;
  // Here power decides before all else, and the higher type is preferred. Two heroes equal in
  // power, type, grade and line are better in neither direction.
  if (one.fightingNum != other.fightingNum) return one.fightingNum > other.fightingNum;
  if (a.type != b.type) return a.type > b.type;
  bool isOneLine = a.cost_item1_id == b.cost_item1_id;
  if (a.hero_grade == b.hero_grade) return !isOneLine && one.id < other.id;
  return a.hero_grade == 1 || b.hero_grade == 1 || isOneLine ? a.hero_grade > b.hero_grade
                                                             : one.id < other.id;
}

}  // namespace

int RoleDataProxy::GetHeroUidByExploreIndex(int posIndex) {
  auto isBetter = posIndex >= 0 && posIndex < kFrontPlaces ? IsBetterInFront : IsBetterBehind;
  Hero best;
  // A later hero must be strictly better to replace the one found, so a tie goes to whoever stands
  // earlier in the sorted list.
  for (auto& hero : GetNotFightingStateHeroList())
    if (hero->isIdle() && (!best || isBetter(*hero, *best))) best = hero;
  return best ? best->uid : -1;
}

// ---- Equipment

std::vector<HeroChangeEquipData> RoleDataProxy::GetHeroBestEquips(int heroUid) const {
  std::vector<HeroChangeEquipData> changes;
  auto found = std::ranges::find(HeroList, heroUid, [](auto& hero) { return hero->uid; });
  if (found == HeroList.end()) return changes;
  const RoleHeroData& hero = **found;
  auto* level = heroupgradeconfigManager::inst()->GetHeroUpgradeConfig(hero.level);
  auto* professions = HeroProfessionConfigManager::inst();
  // The bag is large and asked often: all slots look through it at once.
  auto all = ItemBagProxy::inst()->GetEquipItemsByHero(professions->GetAllFieldEquipId(hero.id),
                                                       level ? level->equip_lv : 0);
  auto worth = [&](auto& stack) { return stack->GetEquipFightingSum(hero.talentConfig); };
  // Slots count from 0 in this table but from 1 in the hero, hence slot + 1 below: slot 0 is
  // equip1. Keys have to stay within 0 to 5, where GetEquipByField finds a piece.
  for (auto& [slot, kinds] : professions->GetEquipDic(hero.id)) {
    // A fresh copy for each slot, since the filter would otherwise take away what later slots
    // need.
    auto stacks = all;
    std::erase_if(stacks, [&kinds](auto& stack) {
      return !std::ranges::count(kinds, stack->equipConfig->equipDrawingsConfig->sub_type);
    });
    if (stacks.empty()) continue;
    auto& best = *std::ranges::max_element(stacks, {}, worth);
    if (int worn = hero.GetEquipByField(slot + 1)->equipId) {
      auto* row = EquipConfigManager::inst()->GetEquipInfoConfig(worn);
      // A change must be a real gain: equal worth keeps the worn piece, and so does a worn piece
      // without a table row. An empty slot, with equipId 0, takes the best there is.
      if (!row || row->GetFightingSum(hero.talentConfig) >= worth(best)) continue;
    }
    changes.push_back({heroUid, slot + 1, best->itemUid});
  }
  return changes;
}

bool RoleDataProxy::hasBestEquip() const {
  return std::ranges::any_of(HeroList, [this](auto& hero) { return !GetHeroBestEquips(hero->uid).empty(); });
}

std::string RoleDataProxy::ReturnStrByResult(int curProperty, int lastProperty) const {
  int change = curProperty - lastProperty;
  // No change counts as a gain: 150 after 150 gives "+0", 120 after 150 gives "-30".
  return change < 0 ? ToText(change) : Concat("+", change);
}

int RoleDataProxy::GetEquipDamagerVal(int quality) const { return int(WorldPar(BreakParameter(quality))); }

// ---- Red dots

bool RoleDataProxy::heroRedPointShow() {
  if (costValue == 0 && recruitIsNew) return true;
  if (hasCanExchangeHero() && exchangeIsNew) return true;
  if (hasCanBuyField && FieldNumAbtractHeroNum() < 1) return true;
  for (auto& hero : HeroList) {
    // Somebody whose dot was seen (2) is passed over before the costly search through the bag.
    if (hero->hasRedPoint == 2 || hero->isFighting() || GetHeroBestEquips(hero->uid).empty()) continue;
    hero->hasRedPoint = 1;
    return true;
  }
  return false;
}

}  // namespace game
