// Where parties can go, how they leave, and how long they are away.
#include "server/Expeditions.h"

#include "client/messages/HeroMessages.h"
#include "client/messages/HeroSlots.h"
#include "server/Bag.h"
#include "server/Favours.h"
#include "server/Heroes.h"
#include "server/Till.h"
#include "server/Told.h"

namespace server {

using SlotState = kExploreSlotState;
using BossState = EBossExploreState;

// ---- What there is

Expedition& FindExpedition(Turn& turn, int slotId) {
  // The reference points into the player's own vector, so it must not be used after a place has
  // been added.
  for (Expedition& expedition : turn.Change().expeditions)
    if (expedition.slot.slotId == slotId) return expedition;
  throw Refusal(Refused::kNotYours, "no such place");
}

ExploreGroupData& FindArea(Player& player, int area) {
  ExploreGroupData* found = FindIn(player.areas, area, &ExploreGroupData::groupId);
  Demand(found, Refused::kNotYours, "the area is closed");
  return *found;
}

// Applies each row of this area up to its level, so an area at level 3 has the gains of rows 1, 2
// and 3 together.
AreaGains GainsOf(const ExploreGroupData& area, const Rules& rules) {
  AreaGains gains;
  for (const ExploreInstanceLvConfigData* row : rules.areaLevels.All())
    if (row->instance_id == area.groupId && row->instance_lv <= area.level)
      gains.Apply(*row, [&](int id) { return rules.journeys.Find(id); });
  return gains;
}

// In a stored slot exploringRemainTime is the moment of coming home; only this copy holds the
// seconds left. With home at 1000, a call at 940 gives 60 and Exploring, and one at 1000 or later
// gives 0 and Finish. Never store the result, or the home time is lost.
ExploreSlot Dated(ExploreSlot slot, int now) {
  if (slot.exploreState == int(SlotState::Idle)) return slot;
  slot.exploringRemainTime = std::max(0, slot.exploringRemainTime - now);
  slot.exploreState = int(slot.exploringRemainTime ? SlotState::Exploring : SlotState::Finish);
  return slot;
}

// The stored bossRemainTime is likewise a moment, the one at which the boss is back. A party that
// is out against him takes precedence over it and shows its own way home instead.
ExploreGroupData Dated(ExploreGroupData area, const Player& player, int now, const Rules& rules) {
  area.groupState = int(EExploreGroupState::Open);
  area.bossRemainTime = std::max(0, area.bossRemainTime - now);
  area.bossExploreState = int(area.bossRemainTime ? BossState::EB_Wait : BossState::EB_Idle);
  for (const Expedition& expedition : player.expeditions) {
    const ExploreInstanceConfigData* journey = rules.journeys.Find(expedition.slot.exploreId);
    // A party counts as out until somebody fetches it, even after its home time; that is when the
    // boss shows as EB_Ready.
    if (!IsOut(expedition) || !journey || journey->instance_group != area.groupId ||
        expedition.slot.exploreType != int(kExploreTarget::Boss))
      continue;
    area.bossRemainTime = std::max(0, HomeTime(expedition) - now);
    area.bossExploreState = int(area.bossRemainTime ? BossState::EB_FightIng : BossState::EB_Ready);
  }
  return area;
}

// The pointers lead into player.heroes and hold only while that vector is not changed. Places
// without a matching hero are left out, so the keys may have gaps.
std::map<int, HeroInfo*> HeroesOn(const Expedition& expedition, Player& player) {
  std::map<int, HeroInfo*> party;
  for (size_t place = 0; place < expedition.slot.heroInfoUIds.size(); ++place)
    for (HeroInfo& hero : player.heroes)
      if (hero.heroUid == expedition.slot.heroInfoUIds[place]) party[int(place) + 1] = &hero;
  return party;
}

std::vector<const HeroTalentDataBase*> TalentsOf(const std::map<int, HeroInfo*>& party, const Rules& rules) {
  std::vector<const HeroTalentDataBase*> talents;
  for (auto& [place, hero] : party) talents.push_back(rules.talents.Find(hero->talentId));
  return talents;
}

// Takes the earlier of the two times, so it can shorten a journey but never lengthen it. The
// heroes' end times are set along with the slot's, since Leave made them equal.
void Hurry(Player& player, Expedition& expedition, int home) {
  expedition.slot.exploringRemainTime = std::min(HomeTime(expedition), home);
  for (auto& [place, hero] : HeroesOn(expedition, player)) hero->stateEndTime = HomeTime(expedition);
}

namespace {

constexpr int kPlaces = 5;

Response_Explore_Data ShowAreas(Turn& turn, const Request_Explore_Data&) {
  Response_Explore_Data reply;
  for (const ExploreGroupData& area : turn.Me().areas)
    reply.exploreGroupData.push_back(Dated(area, turn.Me(), turn.now, turn.rules));
  return reply;
}

Response_ExploreSlot_Data ShowSlots(Turn& turn, const Request_ExploreSlot_Data&) {
  Response_ExploreSlot_Data reply;
  for (const Expedition& expedition : turn.Me().expeditions)
    reply.exploreSlotList.push_back(Dated(expedition.slot, turn.now));
  return reply;
}

Response_Explore_Refresh ShowSlot(Turn& turn, const Request_Explore_Refresh& request) {
  Response_Explore_Refresh reply;
  for (const Expedition& expedition : turn.Me().expeditions)
    if (expedition.slot.slotId == request.slotId) reply.exploreSlotList = Dated(expedition.slot, turn.now);
  // A slot id that is still 0 after the loop means that no place matched.
  Demand(reply.exploreSlotList.slotId, Refused::kNotYours, "no such place");
  return reply;
}

// ---- More of both

Response_Explore_BuySlot BuySlot(Turn& turn, const Request_Explore_BuySlot& request) {
  Player& player = turn.Change();
  // The number sets the price and becomes the slot's id as well: who has two places buys the
  // third. This works because places are numbered from 1 and are only added here, at the end.
  int next = int(player.expeditions.size()) + 1;
  turn.reason = EItemLogReason::ExploreFieldUnlock;
  turn.PayPlace(FieldCostConfig::kJourney, next, request.useGem);
  Response_Explore_BuySlot reply;
  reply.exploreSlot = player.expeditions.emplace_back(Expedition{.slot = {.slotId = next}, .extra = {}}).slot;
  return reply;
}

Response_Explore_Unlock OpenArea(Turn& turn, const Request_Explore_Unlock& request) {
  Player& player = turn.Change();
  Demand(!std::ranges::count(player.areas, request.group, &ExploreGroupData::groupId), Refused::kNotNow);
  // An area can be bought once the levels of some area that is already open name it among their
  // next ones.
  bool isReached = std::ranges::any_of(player.areas, [&](const ExploreGroupData& area) {
    return std::ranges::count(GainsOf(area, turn.rules).nextAreas, request.group) > 0;
  });
  const ExploreInstanceLvConfigData* first = turn.rules.AreaLevel(request.group, 1);
  Demand(isReached && first, Refused::kLowLevel);
  turn.reason = EItemLogReason::ExploreUnlock;
  request.useGem ? turn.Pay(0, first->unlock_diamond) : turn.Pay(first->unlock_gold, 0);
  // Adding may move the vector, so references to areas from before are no longer good; the reply
  // reads the new one from the back.
  player.areas.push_back({.groupId = request.group, .level = 1});
  Response_Explore_Unlock reply;
  reply.exploreGroupData = Dated(player.areas.back(), player, turn.now, turn.rules);
  return reply;
}

// ---- On the way

const ExploreInstanceConfigData& JourneyAsked(Turn& turn, const Request_Explore_Start& request,
                                              const AreaGains& gains, const ExploreGroupData& area) {
  // The pointer is followed unchecked because Leave has already refused an unknown journey.
  const ExploreInstanceConfigData& journey = *turn.rules.journeys.Find(request.exploreId);
  // This has to come before the look into openTargets, which uses the type less 1 as its index.
  Demand(request.exploreType >= 1 && request.exploreType <= 4, Refused::kNotUnderstood);
  bool isBoss = request.exploreType == int(kExploreTarget::Boss);
  Demand(isBoss == journey.isBoss(), Refused::kNotUnderstood, "another target");
  Demand(gains.openTargets[size_t(request.exploreType - 1)] && journey.difficulty <= gains.difficult,
         Refused::kLowLevel, "the target is closed");
  // Only an idle boss will do: not one who is still to return, nor one whom another party is
  // fighting or has fought without being fetched.
  Demand(!isBoss || Dated(area, turn.Me(), turn.now, turn.rules).bossExploreState == int(BossState::EB_Idle),
         Refused::kNotNow, "the boss is away");
  return journey;
}

std::map<int, HeroInfo*> PartyAsked(Turn& turn, const std::vector<int>& uids,
                                    const ExploreInstanceConfigData& journey) {
  Demand(uids.size() <= kPlaces, Refused::kNotUnderstood);
  std::map<int, HeroInfo*> party;
  std::set<int> seen;
  for (size_t place = 0; place < uids.size(); ++place) {
    // An id of 0 or less leaves its place empty, and the others keep theirs: 7, 0, 9 puts heroes
    // on places 1 and 3.
    if (uids[place] <= 0) continue;
    // The set refuses a hero who is named twice. IsPlaceOpen gets the place counted from 0,
    // whereas the party's keys count from 1.
    Demand(seen.insert(uids[place]).second && IsPlaceOpen(journey, int(place)), Refused::kNotUnderstood);
    HeroInfo& hero = FindHero(turn, uids[place]);
    // His state as of now decides, not the one that is stored.
    Demand(Dated(hero, turn.now, turn.rules).currentState == int(ERoleState::Idle), Refused::kNotNow,
           "he rests");
    party[int(place) + 1] = &hero;
  }
  Demand(!party.empty(), Refused::kNotUnderstood, "nobody goes");
  return party;
}

// Checks the place, the journey, the area, the target and the party before it takes an item from
// the bag. What the party leaves with is stored in the expedition, where ComeHome finds it again.
Response_Explore_Start Leave(Turn& turn, const Request_Explore_Start& request) {
  Expedition& expedition = FindExpedition(turn, request.exploreSlotId);
  Demand(!IsOut(expedition), Refused::kNotNow, "others are out");
  const ExploreInstanceConfigData* asked = turn.rules.journeys.Find(request.exploreId);
  Demand(asked, Refused::kNotYours, "no such journey");
  Player& player = turn.Change();
  const ExploreGroupData& area = FindArea(player, asked->instance_group);
  AreaGains gains = GainsOf(area, turn.rules);
  const ExploreInstanceConfigData& journey = JourneyAsked(turn, request, gains, area);
  auto party = PartyAsked(turn, request.heroInfoUIds, journey);

  const itemConfig* item = turn.rules.items.Find(request.useItemId);
  // 0 stands for no item. Any other has to be of a kind that JourneyBoost knows, and one piece is
  // used up at the start.
  if (request.useItemId) {
    Demand(item && std::ranges::count(JourneyBoost::Kinds(), ItemType(item->type)), Refused::kNotYours,
           "no such item");
    TakeItems(player, request.useItemId, 1);
  }
  // Reckoned once and kept with the expedition, so a blessing that ends on the way still counts
  // when the party comes home.
  JourneyBuffs buffs = JourneyBuffsOf(player, turn.now, turn.rules);
  float boost = JourneyBoost::Of(item, TalentsOf(party, turn.rules)).time;
  int seconds = JourneyTime(journey, int(party.size()), gains.exploreTimePercent, boost, buffs);
  // The result of the party before may have been closed unread, with the game.
  if (HasCard(player) && expedition.extra.count > 0) TakeFind(player, expedition.extra, turn.rules);
  // The home time is a moment and the total a duration: leaving at 1000 for 600 seconds stores
  // 1600 and 600. This replaces the whole expedition, so the extra of the party before has to be
  // handed out first.
  expedition = {.slot = {.slotId = request.exploreSlotId,
                         .exploreId = journey.id,
                         .exploringRemainTime = turn.now + seconds,
                         .exploreTotalTime = seconds,
                         .exploreState = int(SlotState::Exploring),
                         .exploreType = request.exploreType,
                         .heroInfoUIds = request.heroInfoUIds,
                         .useItemId = request.useItemId},
                .extra = {},
                .buffs = buffs};
  Response_Explore_Start reply;
  for (auto& [place, hero] : party) {
    hero->currentState = int(ERoleState::Fighting);
    hero->stateStartTime = turn.now;
    // The same moment as in the slot, so that heroes and party are done together.
    hero->stateEndTime = turn.now + seconds;
    hero->brokenEquip = {};  // nobody repairs it any more
    reply.heroInfo.push_back(Dated(*hero, turn.now, turn.rules));
  }
  reply.exploreSlot = Dated(expedition.slot, turn.now);
  return reply;
}

// Only shortens the way; the slot stays taken, and the party has still to be fetched with
// ComeHome.
Response_Explore_Immediately ComeAtOnce(Turn& turn, const Request_Explore_Immediately& request) {
  Expedition& expedition = FindExpedition(turn, request.slotId);
  Demand(IsOut(expedition), Refused::kNotNow, "nobody is out");
  Player& player = turn.Change();
  turn.reason = EItemLogReason::ExploreImmediately;
  int left = HomeTime(expedition) - turn.now;
  // A free use goes first, and gems are paid only when there is none. Who is home already costs
  // neither.
  if (left > 0 && player.freeUses.freeExploreImmediateCount > 0)
    --player.freeUses.freeExploreImmediateCount;
  else if (left > 0)
    turn.Pay(0, turn.rules.Gems().ForWork(left));
  Hurry(player, expedition, turn.now);
  Response_Hero_Change change;
  for (auto& [place, hero] : HeroesOn(expedition, player))
    change.heroList.push_back(Dated(*hero, turn.now, turn.rules));
  turn.PushAfter(std::move(change));
  Response_Explore_Immediately reply;
  reply.exploreSlot = Dated(expedition.slot, turn.now);
  return reply;
}

const Commands kCommands{ShowAreas, ShowSlots, ShowSlot, BuySlot, OpenArea, Leave, ComeAtOnce};
const Told kToldSlots{ShowSlots, &Player::expeditions};
// Areas depend on the expeditions too, because Dated derives a boss's state from the party that is
// out against him.
const Told kToldAreas{ShowAreas, &Player::areas, &Player::expeditions};

}  // namespace
}  // namespace server
