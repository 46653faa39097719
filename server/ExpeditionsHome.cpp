// How a party comes home: what it brings, what it has learned, and who has to rest.
#include "client/messages/HeroSlots.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Deeds.h"
#include "server/Expeditions.h"
#include "server/Fight.h"
#include "server/Heroes.h"
#include "server/Shop.h"
#include "server/Till.h"
#include "server/Town.h"
#include "server/Turn.h"

namespace server {
namespace {

// ---- Finds

OneRewardItem Find(int itemId, int count, const Rules& rules) {
  OneRewardItem find = RewardOf(itemId, count, rules);
  // The whole count is meant for the bag at first; TakeFind divides it when there is too little
  // room.
  find.recycledCount1 = count;
  return find;
}

// Something for heroes, now and then.
const FindRow* AnyFind(int area, bool isBoss, const Rules& rules) {
  // Each row that the area allows uses up its share of 1000. With chances of 20 and 30, a draw of
  // 35 leaves 15 after the first row and -15 after the second, which is then found. When the
  // shares do not use up the draw, there is nothing.
  int luck = Random(1, 1000);
  for (const FindRow* row : rules.finds.All()) {
    if (row->area > area) continue;
    luck -= isBoss ? row->boss : row->chance;
    if (luck <= 0) return row;
  }
  return nullptr;
}

}  // namespace

void TakeFind(Player& player, OneRewardItem& find, const Rules& rules) {
  const itemConfig* item = rules.items.Find(find.itemId);
  if (item && item->type == int(ItemType::TaskMaterial)) {
    // The deed counts the whole find, with what no longer fits in the bag.
    Did(player, Deed::kBring, item->id, find.count);
    // With a limit of 100, 95 in the bag and a find of 15 at a price of 8, 5 go into the bag and
    // the other 10 bring 10 * 8 / 4 = 20. A pile already over its limit has room for 0, not less.
    int64_t room = std::max<int64_t>(0, player.data.pileLimit - player.items[find.itemId]);
    find.recycledCount1 = std::min(find.count, room);
    find.recycledCount2 = (find.count - find.recycledCount1) * item->price / 4;
  }
  if (find.recycledCount1) Give(player, find.itemId, find.recycledCount1, rules);
  if (find.recycledCount2) Give(player, StaticConstants::glodID, find.recycledCount2, rules);
}

void EndLostJourneys(Player& player, const Rules& rules) {
  for (Expedition& expedition : player.expeditions) {
    if (!IsOut(expedition) || rules.journeys.Find(expedition.slot.exploreId)) continue;
    for (auto& [place, hero] : HeroesOn(expedition, player)) hero->currentState = int(ERoleState::Idle);
    if (rules.items.Find(expedition.slot.useItemId)) Give(player, expedition.slot.useItemId, 1, rules);
    // Emptying the slot comes last, since the heroes and the item are looked up through it. The
    // number has to stay, as FindExpedition goes by it.
    expedition.slot = {.slotId = expedition.slot.slotId};
  }
}

namespace {

// What a won journey brings; the last one is for VIPs only. Nothing is given yet.
std::vector<OneRewardItem> DrawFinds(const ExploreInstanceConfigData& journey, const Expedition& expedition,
                                     const ExploreGroupData& area, const JourneyBoost& boost,
                                     const Player& player, const Rules& rules) {
  AreaGains gains = GainsOf(area, rules);
  bool isBoss = journey.isBoss();
  std::vector<OneRewardItem> finds;
  for (int target = 1; target <= 3; ++target) {
    // An ordinary journey brings only the material of its own target, a boss those of all three.
    if (!isBoss && target != expedition.slot.exploreType) continue;
    int material = MaterialOf(journey, target);
    float gatherers = EffectOfGuild(player, CityBuildingId::Gatherers, material, rules);
    FindsRange range = FindsOf(journey, target, gains.dropCount[size_t(target - 1)], boost.finds, gatherers,
                               expedition.buffs);
    finds.push_back(Find(material, Random(range.least, range.most), rules));
  }
  if (isBoss) finds.push_back(Find(journey.random_drop_id, journey.random_drop_times, rules));
  // Difficulty counts from 1, the table from 0. A boss who yields no key gets a draw from the
  // other finds instead; ordinary journeys go straight to that draw.
  if (isBoss && Random(1, 100) <= kKeyChance[size_t(journey.difficulty - 1)])
    finds.push_back(Find(KeyOf(journey.random_drop_id), 1, rules));
  else if (const FindRow* more = AnyFind(area.groupId, isBoss, rules))
    finds.push_back(Find(more->item, more->num, rules));
  // This has to stay the last one, because ComeHome takes the back of the list as the extra.
  finds.push_back(Find(journey.subscription_drop_id, journey.subscription_drop_times, rules));
  return finds;
}

// ---- Heroes

// Who falls may lose a piece; decorations make that rarer.
void MayBreak(HeroInfo& hero, const Player& player, const Rules& rules) {
  // Collects the numbers of the slots in use, counted from 1, so that empty ones are never drawn
  // and 0 can mean none.
  std::vector<int> worn;
  for (int slot = 1; HeroEquip * piece : SlotsOf(hero)) {
    if (piece->equipId) worn.push_back(slot);
    ++slot;
  }
  int slot = AnyOf(worn);
  const EquipQualityConfig* piece =
      slot ? rules.pieces.Find(SlotsOf(hero)[size_t(slot - 1)]->equipId) : nullptr;
  if (!piece) return;
  float care = SumOfEffects(DecorationEffects(player, rules), FurnitureBuffType::equip_damageRaceDown);
  // The chance is out of 10000: a parameter of 500 with a care of 20 leaves 400, which is 4 in
  // 100. From a care of 100 on nothing breaks, as the draw is at least 1.
  float chance = rules.Parameter(BreakParameter(piece->quality)) * (1 - care / 100);
  if (float(Random(1, 10000)) <= chance) Break(hero, slot);
}

// The area becomes better known.
void Explore(ExploreGroupData& area, const ExploreInstanceConfigData& journey, Player& player,
             const Rules& rules) {
  Did(player, Deed::kExplore, journey.id);
  Did(player, Deed::kExploreArea, area.groupId);
  if (journey.isBoss()) Did(player, Deed::kBeatBoss, area.groupId);
  area.exp += journey.instance_exp;
  // One journey may bring several levels, and what is left over carries on: with 130 points and a
  // need of 100, the area rises by one and keeps 30.
  while (const ExploreInstanceLvConfigData* row = rules.AreaLevel(area.groupId, area.level + 1)) {
    if (area.exp < row->need_instance_exp) return;
    area.exp -= row->need_instance_exp;
    ++area.level;
  }
  // Reached only when there is no further level; points have no use then and are dropped.
  area.exp = 0;
}

// Settles a party that is back: fights the battle, teaches and tires the heroes, hands out the
// finds and frees the slot. The battle is reckoned only now, not at the start.
Response_Explore_End ComeHome(Turn& turn, const Request_Explore_End& request) {
  Expedition& expedition = FindExpedition(turn, request.exploreSlotId);
  Demand(IsOut(expedition) && HomeTime(expedition) <= turn.now, Refused::kNotNow, "nobody is back");
  Player& player = turn.Change();
  const Rules& rules = turn.rules;
  const ExploreInstanceConfigData* journey = rules.journeys.Find(expedition.slot.exploreId);
  Demand(journey, Refused::kServerFault, Concat("journey ", expedition.slot.exploreId));
  ExploreGroupData& area = FindArea(player, journey->instance_group);
  AreaGains gains = GainsOf(area, rules);
  turn.reason = EItemLogReason::ExplorePass;

  Response_Explore_End reply;
  reply.exploreId = journey->id;
  std::map<int, HeroInfo*> party = HeroesOn(expedition, player);
  JourneyBoost boost = JourneyBoost::Of(rules.items.Find(expedition.slot.useItemId), TalentsOf(party, rules));
  std::map<int, HeroInfo> fighters;
  // The fight gets copies, in the same order of places as the party.
  for (auto& [place, hero] : party) fighters[place] = *hero;
  FightResult fight = FightOn(*journey, fighters, rules, boost.attack);
  bool isWon = fight.isWon;
  reply.resultState = !isWon;
  float guides = EffectOfGuild(player, CityBuildingId::Guides, area.groupId, rules);
  float experience =
      gains.addExpPercent * float(journey->hero_exp) * boost.experience * expedition.buffs.ExperienceFactor();
  // The report lists fighters without gaps, so a running number is needed rather than the place:
  // heroes on places 1 and 3 are attackers 0 and 1.
  for (size_t number = 0; auto& [place, hero] : party) {
    const HeroTalentDataBase* talent = rules.talents.Find(hero->talentId);
    bool hasFallen = fight.report.result.attacker[number++].dead;
    if (isWon)
      Teach(*hero, int(experience * (1 + ValueOf(JourneyTalent::Experience, talent))), player, rules);
    if (hasFallen) MayBreak(*hero, player, rules);
    if (hero->brokenEquip.equipId) reply.brokeEquipList.push_back(hero->brokenEquip);
    // The factors multiply: 1000 seconds, a talent of 0.2, an area factor of 0.5 and guides of 0.1
    // make 1000 * 0.8 * 0.5 * 0.9 = 360. Home time is passed on, so fetching the party late does
    // not prolong the rest.
    float rest = float(hasFallen ? journey->treatment_time : journey->rest_time) *
                 (1 - ValueOf(JourneyTalent::Rest, talent));
    Tire(*hero, int(rest * gains.restTimePercent * (1 - guides)), HomeTime(expedition));
    reply.heroInfo.push_back(Dated(*hero, turn.now, rules));
  }
  if (isWon) {
    reply.rewardList = DrawFinds(*journey, expedition, area, boost, player, rules);
    // Only set aside; the loop below stops before it. TakeExtra hands it out, or Leave does for a
    // player with a card.
    expedition.extra = reply.rewardList.back();
    for (size_t i = 0; i + 1 < reply.rewardList.size(); ++i) {
      TakeFind(player, reply.rewardList[i], rules);
      reply.getMoney += int(reply.rewardList[i].recycledCount2);
    }
    Explore(area, *journey, player, rules);
  }
  // The boss stays away after a lost fight too, counted from the home time. That time is read
  // before the next line empties the slot.
  if (journey->isBoss()) area.bossRemainTime = HomeTime(expedition) + journey->refresh_interval;
  reply.exploreSlot = expedition.slot = {.slotId = expedition.slot.slotId};
  // Has to follow the emptying, or this party would still count as out and the boss would show as
  // EB_Ready.
  reply.exploreGroupData = Dated(area, player, turn.now, rules);
  reply.combatReport = std::move(fight.report);
  return reply;
}

// What the last party brought for VIPs, once.
Response_Explore_RewardVip TakeExtra(Turn& turn, const Request_Explore_RewardVip& request) {
  Expedition& expedition = FindExpedition(turn, request.exploreSlotId);
  Demand(HasCard(turn.Me()), Refused::kNotYours, "VIPs only");
  Demand(expedition.extra.count > 0, Refused::kNotNow, "there is nothing more");
  turn.reason = EItemLogReason::ExplorePass;
  Response_Explore_RewardVip reply;
  TakeFind(turn.Change(), expedition.extra, turn.rules);
  // Taken out after TakeFind has filled in its counts; the empty extra left behind makes a second
  // request fail.
  reply.rewardList.push_back(std::exchange(expedition.extra, {}));
  return reply;
}

const Commands kCommands{ComeHome, TakeExtra};

}  // namespace
}  // namespace server
