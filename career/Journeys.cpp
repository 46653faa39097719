// Whom he hires, and where he sends them.
#include "career/Do.h"
#include "client/config/MakingRules.h"
#include "client/config/RuinsRules.h"
#include "client/config/WorldPar.h"
#include "client/messages/ActivityMessages.h"
#include "client/messages/ExploreMessages.h"
#include "client/messages/HeroMessages.h"
#include "server/Drawings.h"
#include "server/Expeditions.h"
#include "server/Heroes.h"

namespace career {

// Buys nothing itself: a wish holds a price and a function that makes the purchase when it is
// called. The list of recruits is the one thing asked for at once.
void Shopkeeper::WishForHeroes(std::vector<Purchase>& wishes) {
  const server::Player& me = Me();
  // Gives null when there is no such row or his level is too low, and then no wish is made.
  auto priceOf = [&](FieldCostConfig::Kind kind, int next) {
    auto* price = rules_.PlacePrice(kind, next);
    return price && price->level <= me.data.level ? price : nullptr;
  };
  if (auto* slot = priceOf(FieldCostConfig::kHero, me.heroSlots + 1))
    wishes.push_back(
        {"a place for a hero", slot->money,
         [this] { return Do<Response_Hero_FieldUnlock>("heroes", Request_Hero_FieldUnlock(), kPurchase); },
         true});
  if (auto* slot = priceOf(FieldCostConfig::kJourney, int(me.expeditions.size()) + 1))
    wishes.push_back(
        {"a second party", slot->money,
         [this] { return Do<Response_Explore_BuySlot>("parties", Request_Explore_BuySlot(), kPurchase); },
         true});
  // Recruits are wished for while a place is free, and the list is renewed first when it is empty
  // or due.
  if (int(me.heroes.size()) < me.heroSlots) {
    if (me.recruits.empty() || me.nextRecruitTime <= Now())
      line_.Ask<Response_Hero_BuyListRefresh>(Request_Hero_BuyListRefresh());
    for (size_t i = 0; i < Me().recruits.size(); ++i) {
      const server::Recruit& recruit = Me().recruits[i];
      // One who is already hired, or has no price in gold, is passed over.
      if (recruit.isHired || !recruit.gold) continue;
      wishes.push_back({"a hero", me.freeUses.freeHeroBuyCount > 0 ? 0 : recruit.gold,
                        [this, i] {
                          // The request names the recruit by his place in the list, so the index
                          // is captured and not the recruit.
                          Request_Hero_Buy request;
                          request.heroIndex = int(i);
                          return Do<Response_Hero_Buy>("heroes", request, kPurchase);
                        },
                        true});
    }
  }
  for (const ExploreGroupData& area : me.areas)
    for (int next : server::GainsOf(area, rules_).nextAreas) {
      if (std::ranges::count(me.areas, next, &ExploreGroupData::groupId)) continue;
      // The price of a new area stands in the row of its first level.
      const ExploreInstanceLvConfigData* first = rules_.AreaLevel(next, 1);
      if (!first) continue;
      wishes.push_back({Concat("area ", next), first->unlock_gold,
                        [this, next] {
                          Request_Explore_Unlock request;
                          request.group = next;
                          return Do<Response_Explore_Unlock>("areas", request, kPurchase);
                        },
                        true});
    }
}

// In the best of what he has. One of each kind stays for customers.
bool Shopkeeper::DressHeroes() {
  constexpr int kEvery = 120;
  // One piece is put on in a call. The wait of 120 seconds begins after a round in which nobody
  // could be dressed better.
  if (Now() < nextDressing_) return false;
  for (const HeroInfo& hero : Me().heroes) {
    const HeroProfessionConfigData* profession = rules_.professions.Find(hero.heroId);
    const heroupgradeconfig* level = rules_.heroLevels.Find(hero.level);
    if (!profession || !level || server::Dated(hero, Now(), rules_).currentState == int(ERoleState::Fighting))
      continue;
    for (int slot = 1; slot <= 6; ++slot) {
      // Slots count from 1 in the request but from 0 in these arrays.
      auto& kinds = *SlotsOf(*profession)[size_t(slot - 1)];
      const EquipQualityConfig* worn = rules_.pieces.Find(SlotsOf(hero)[size_t(slot - 1)]->equipId);
      // Begins with the price of what he wears, so a piece must be dearer to replace it: with 500
      // worn, one of 400 is passed over, one of 800 is chosen, and a later one of 700 is not.
      int best = worn ? worn->price_gold : 0;
      Request_Hero_Equip request;
      for (const BagEquip& stack : Me().equips) {
        const EquipQualityConfig* piece = rules_.pieces.Find(stack.equipId);
        const EquipDrawingsConfig* drawing = piece ? rules_.drawings.Find(piece->equip_id) : nullptr;
        if (!drawing || stack.count < 2 || piece->price_gold <= best || drawing->level > level->equip_lv ||
            !std::ranges::count(kinds, drawing->sub_type))
          continue;
        best = piece->price_gold;
        request.equipUid = stack.equipUid;
      }
      // Nothing better was found for this slot.
      if (request.equipUid.empty()) continue;
      request.heroUid = hero.heroUid;
      request.equipField = slot;
      return Do<Response_Hero_Equip>("dressing", request, kTap);
    }
  }
  nextDressing_ = Now() + kEvery;
  return false;
}

// Whoever can take up his next profession does. When that is what the main line waits for, he keeps what it takes.
bool Shopkeeper::TeachHeroes() {
  constexpr int kEvery = 600;
  if (Now() < nextLesson_) return false;
  // Built anew in each round, so that materials for an earlier lesson are not held back any
  // longer.
  kept_.clear();
  for (const HeroInfo& hero : Me().heroes) {
    // The next profession must follow from his present one, and both his aptitude and his level
    // must suffice; the first such row is taken.
    const HeroProfessionConfigData* next = rules_.professions.First([&](const HeroProfessionConfigData& row) {
      return row.pre_profession == hero.heroId && row.aptitude_need <= hero.aptitude &&
             row.level_need <= hero.level;
    });
    if (!next) continue;
    auto needs = next->GetHeroProfessionNeedMatDatas();
    // One who is out fighting cannot learn now, but the materials for him may still be kept below.
    bool isAway = server::Dated(hero, Now(), rules_).currentState == int(ERoleState::Fighting);
    if (!isAway &&
        std::ranges::all_of(needs, [&](auto& need) { return Held(need.itemId) >= need.needItemCount; })) {
      Request_Hero_Transfer request;
      request.heroUid = hero.heroUid;
      request.targetHeroId = next->id;
      return Do<Response_Hero_Transfer>("professions", request, kPurchase);
    }
    // The needs of the first hero who has to wait are kept, and those of later ones are not added
    // to them.
    if (kept_.empty() && IsAsked(MainTaskType::kChangeProfession))
      for (const HeroProfessionNeedMatData& need : needs) kept_[need.itemId] = need.needItemCount;
  }
  nextLesson_ = Now() + kEvery;
  return false;
}

bool Shopkeeper::Explore() {
  for (const server::Expedition& party : Me().expeditions) {
    if (server::IsOut(party) && server::HomeTime(party) <= Now()) {
      Request_Explore_End request;
      request.exploreSlotId = party.slot.slotId;
      // The finds may be what a profession was waiting for, so TeachHeroes need not sit out its
      // 600 seconds.
      nextLesson_ = 0;
      return Do<Response_Explore_End>("finds", request, kDeal);
    }
    // A call brings one party home or sends one out. When nothing suits this party, the next one
    // is looked at.
    if (!server::IsOut(party) && !WantsHouse() && SendParty(party.slot.slotId)) return true;
  }
  return false;
}

// Whether the main line cannot go on without it.
bool Shopkeeper::IsSought(int itemId) const {
  if (IsAsked(MainTaskType::kExpeditions, itemId)) return true;
  if (!IsAsked(MainTaskType::kMake)) return false;
  // For a making task the condition is the drawing; if he does not know it, no material is sought
  // for it.
  int drawing = rules_.mainTasks.Find(Me().mainTask.id)->condition_id;
  const EquipInfo* known = server::FindDrawing(Me(), drawing);
  if (!known) return false;
  auto parts = CostsOf(*rules_.drawings.Find(drawing), known->progressLevel).components;
  return std::ranges::any_of(parts, [&](const needMaterialsInfo& part) {
    // Sought until he holds enough for five pieces: at 4 for one piece, below 20.
    return part.needId == itemId && Held(itemId) < part.needCount * 5;
  });
}

// The first party looks for the way into the next area. Others go for the material that he has least of, among those
// that his heroes can win.
bool Shopkeeper::SendParty(int slotId) {
  std::vector<HeroInfo> idle;
  for (const HeroInfo& hero : Me().heroes)
    if (HeroInfo now = server::Dated(hero, Now(), rules_); now.currentState == int(ERoleState::Idle))
      idle.push_back(now);
  if (idle.empty()) return false;
  // The strongest come first, as the places are filled in this order.
  std::ranges::sort(idle, std::greater(), &HeroInfo::fightPoint);
  Request_Explore_Start best;
  // Starts at the largest number, so that the first open find is accepted.
  int fewest = std::numeric_limits<int>::max();
  for (const ExploreGroupData& area : Me().areas) {
    AreaGains gains = server::GainsOf(area, rules_);
    for (const ExploreInstanceConfigData* journey : rules_.journeys.All()) {
      // A boss is wanted when a goal of the seven days or the main line asks for one, and when it
      // is idle now.
      bool isWanted =
          !journey->isBoss() ||
          ((Lacks(SevenDayTaskType::kDefeatBoss) || IsAsked(MainTaskType::kBeatBoss)) &&
           server::Dated(area, Me(), Now(), rules_).bossExploreState == int(EBossExploreState::EB_Idle));
      if (journey->instance_group != area.groupId || !isWanted || journey->difficulty > gains.difficult)
        continue;
      Request_Explore_Start request;
      size_t next = 0;
      int strength = 0;
      // The list has five entries whatever happens, as the position tells the place. A closed
      // place, or one for which no hero is left, gets 0: three heroes and five open places give
      // three ids and two zeros.
      for (int place = 0; place < 5; ++place) {
        bool isTaken = IsPlaceOpen(*journey, place) && next < idle.size();
        request.heroInfoUIds.push_back(isTaken ? idle[next].heroUid : 0);
        if (isTaken) strength += int(idle[next++].fightPoint);
      }
      // The demand is held against the sum of the party, not against each hero.
      if (strength < journey->team_strength) continue;
      request.exploreSlotId = slotId;
      request.exploreId = journey->id;
      // A wanted boss that can be beaten is set out for at once, without weighing the finds
      // against it.
      if (journey->isBoss()) {
        request.exploreType = int(kExploreTarget::Boss);
        return Do<Response_Explore_Start>("party", request, kPurchase);
      }
      const int finds[] = {journey->drop1_id, journey->drop2_id, journey->drop3_id};
      for (int target = 0; target < 3; ++target) {
        // The smallest count wins. The way into the next area is given -1 to come before a stock
        // of 0, and what the main line seeks gets the lowest number there is, before both.
        int count = Spare(finds[target]);
        // Of two ways to the same thing the harder one brings more.
        bool isOnTheWay = slotId == 1 && area.groupId == Me().areas.back().groupId && gains.nextAreas.empty();
        if (isOnTheWay) count = -1;
        if (IsSought(finds[target])) count = std::numeric_limits<int>::min();
        // An equal count replaces the earlier choice, so the journey seen last wins: counts of 12,
        // 7 and 7 lead to the third. This makes the order of the journeys matter.
        if (!gains.openTargets[size_t(target)] || count > fewest) continue;
        fewest = count;
        best = request;
        best.exploreType = target + 1;
      }
    }
  }
  // Without a choice, best is still the empty request, and nothing is sent.
  return best.exploreId && Do<Response_Explore_Start>("party", best, kPurchase);
}

// Once a day, for as long as he plays then, nobody else is sent out until the ruins have been tried.
bool Shopkeeper::WantsHouse() const {
  return rules_.IsOpen(Par::RuinsLevel, Me().data.level) && Now() >= nextHouse_ && !Leaves("ruins");
}

// The five strongest go to the ruins when they are as strong as the house asks for.
bool Shopkeeper::FreeHouse() {
  constexpr int kDay = 24 * 3600, kWatch = 40;
  auto isIdle = [&](const HeroInfo& hero) {
    return server::Dated(hero, Now(), rules_).currentState == int(ERoleState::Idle);
  };
  // Explore sends nobody out while WantsHouse holds, so the parties come home one by one until
  // everybody is idle and this can go on.
  if (!WantsHouse() || !std::ranges::all_of(Me().heroes, isIdle)) return false;
  auto rest = [&] {
    // The start of the next day in whole days of Now: 100000 becomes 172800. It returns false so
    // that callers can return it directly.
    nextHouse_ = (Now() / kDay + 1) * kDay;
    return false;
  };
  auto ruins = line_.Ask<Response_Activity_Data>(Request_Activity_Data());
  const ExploreInstanceConfigData* journey =
      ruins ? JourneyOfHouse(rules_.journeys.All(), ruins->currentStageId) : nullptr;
  if (!journey) return rest();
  std::erase_if(ruins->heroList,
                [](const HeroInfo& hero) { return hero.currentState != int(ERoleState::Idle); });
  // Sorted before it is cut to the size of the party, so that the strongest remain.
  std::ranges::sort(ruins->heroList, std::greater(), &HeroInfo::fightPoint);
  ruins->heroList.resize(kRuinsParty);
  Request_Activity_Battle request;
  int strength = 0;
  for (const HeroInfo& hero : ruins->heroList) {
    // The ids go out as one text with commas between them, as in "11,12,13".
    request.heroInfoUIds += Concat(request.heroInfoUIds.empty() ? "" : ",", hero.heroUid);
    strength += hero.fightPoint;
  }
  // A battle that was answered leaves nextHouse_ alone, so the ruins can be tried again in the
  // next call. Too little strength or a refusal ends it until the next day, and Explore may send
  // parties out again.
  return (strength >= journey->team_strength && Do<Response_Activity_Battle>("ruins", request, kWatch)) ||
         rest();
}

}  // namespace career
