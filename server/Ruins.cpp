// The player's heroes free the houses of the ruins. Nobody tires, learns or breaks anything there.
#include "server/Ruins.h"

#include "client/config/RuinsRules.h"
#include "client/config/WorldPar.h"
#include "client/messages/ActivityMessages.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Expeditions.h"
#include "server/Fight.h"
#include "server/Heroes.h"
#include "server/Now.h"
#include "server/Told.h"
#include "server/Turn.h"

namespace server {
namespace {

// Brings a copy up to date and changes nothing for the player: ShowRuins drops the result, and
// only FightInRuins stores it. A new week resets everything, a new day only the wounds.
Ruins Today(Ruins ruins, int now) {
  int day = DayOf(now);
  if (WeekOfDay(day) != WeekOfDay(ruins.day)) ruins = {};
  if (day != ruins.day) ruins.life.clear();
  ruins.day = day;
  return ruins;
}

// Until something changes by itself: the next morning, or the next Monday when there is nothing left to do.
int SecondsLeft(const Ruins& ruins, int now) {
  // On day 100 with houses left, this runs to the start of day 101. When all are free, `next`
  // moves on until it lies in another week.
  int next = ruins.day + 1;
  while (ruins.house > kRuinsHouses && WeekOfDay(next) == WeekOfDay(ruins.day)) ++next;
  return next * kDaySeconds - now;
}

// Who holds a house, and which of them still stand.
struct House {
  const ExploreInstanceConfigData* journey = nullptr;
  std::vector<Wave> waves;    // of those who stand
  std::vector<int> standing;  // their numbers
  int wave = 1, count = 0;    // the first one that is left, and all there ever were
};

// Numbers the monsters through all waves: with three in the first wave, the second begins at 3. If
// 0, 1 and 2 have fallen, `wave` is 2 while `count` still includes them. Beyond the last house
// there is no journey, and the result has no waves.
House HouseOf(const Ruins& ruins, const Rules& rules) {
  House house;
  house.journey = JourneyOfHouse(rules.journeys.All(), ruins.house);
  if (!house.journey) return house;
  for (Wave& wave : WavesOf(*house.journey, rules)) {
    Wave left;
    for (Fighter& monster : wave) {
      int number = house.count++;
      if (std::ranges::count(ruins.fallen, number)) continue;
      // Kept in the same order as the monsters in `waves`, so that FightFor can turn a place in
      // the fight's result back into a number.
      house.standing.push_back(number);
      left.push_back(std::move(monster));
    }
    if (!left.empty()) house.waves.push_back(std::move(left));
    // Counts on only until the first wave with somebody standing is found.
    if (house.waves.empty()) ++house.wave;
  }
  return house;
}

// As he is in the ruins. A hero without wounds has no `remainHp`.
HeroInfo Shown(const HeroInfo& hero, const Ruins& ruins, int now, const Rules& rules) {
  HeroInfo shown = Dated(hero, now, rules);
  // Who has no entry is whole; an entry of 0 means that he has fallen.
  int life = ValueOf(ruins.life, hero.heroUid, kWhole);
  if (!life) shown.currentState = int(ERoleState::CantFight);
  // With 350 to bear and a life of 5000, he shows 175. The product is made in 64 bits because it
  // can exceed an int, and a hero who still stands shows at least 1.
  if (life && life < kWhole)
    shown.remainHp = std::max(1, int(int64_t(AttributesOf(hero, rules).hp_basic) * life / kWhole));
  return shown;
}

bool IsIdle(const HeroInfo& hero, int now, const Rules& rules) {
  return Dated(hero, now, rules).currentState == int(ERoleState::Idle);
}

Response_Activity_Data ShowRuins(Turn& turn, const Request_Activity_Data&) {
  const Player& player = turn.Me();
  Ruins ruins = Today(player.ruins, turn.now);
  House house = HouseOf(ruins, turn.rules);
  Response_Activity_Data reply;
  reply.currentStageId = ruins.house;
  reply.enemyWaveId = house.wave;
  reply.remainTime = SecondsLeft(ruins, turn.now);
  reply.enemyRemainCount = int(house.standing.size());
  // Monsters recover.
  for (const Wave& wave : house.waves)
    for (const Fighter& monster : wave) reply.enemyRemainHp += monster.stats.hp_basic;
  for (const HeroInfo& hero : player.heroes)
    if (IsIdle(hero, turn.now, turn.rules))
      reply.heroList.push_back(Shown(hero, ruins, turn.now, turn.rules));
  return reply;
}

// ---- A fight

// By their places, which count from 1. Written as five ids with commas, 0 for nobody.
std::map<int, HeroInfo> ReadParty(Turn& turn, const std::string& text, const Ruins& ruins) {
  // "12,0,7,0,0" puts hero 12 at place 1 and hero 7 at place 3.
  std::vector<std::string_view> ids = Split(text, ',');
  Demand(ids.size() == kRuinsParty, Refused::kNotUnderstood);
  std::map<int, HeroInfo> party;
  std::set<int> uids;
  for (int place = 1; place <= kRuinsParty; ++place) {
    auto uid = ToNumber<int>(ids[size_t(place - 1)]);
    Demand(uid.has_value(), Refused::kNotUnderstood);
    if (!*uid) continue;
    const HeroInfo& hero = FindHero(turn, *uid);
    // The same hero must not stand at two places.
    Demand(uids.insert(*uid).second, Refused::kNotUnderstood);
    // He must be idle outside and must not have fallen in the ruins today.
    Demand(IsIdle(hero, turn.now, turn.rules) && ValueOf(ruins.life, *uid, kWhole), Refused::kNotNow,
           "he cannot fight");
    party[place] = hero;
  }
  Demand(!party.empty(), Refused::kNotUnderstood);
  return party;
}

// The fallen stay down on both sides; heroes keep their wounds.
FightResult FightFor(const House& house, const std::map<int, HeroInfo>& heroes, Ruins& ruins,
                     const Rules& rules) {
  // In the order of the places. The loops below rely on `uids`, `party` and `result.attacker`
  // having the same order.
  std::vector<int> uids;
  for (auto& [place, hero] : heroes) uids.push_back(hero.heroUid);
  Party party = PartyOf(heroes, rules);
  for (size_t i = 0; i < party.size(); ++i)
    party[i].life = float(ValueOf(ruins.life, uids[i], kWhole)) / kWhole;
  FightResult fight = Fight(party, house.waves, Chance(), RoundsOf(rules));
  const CombatResult& result = fight.report.result;
  for (size_t i = 0; i < party.size(); ++i) {
    int whole = party[i].stats.hp_basic, left = result.attacker[i].hp;
    // Back into parts of kWhole: 175 of 350 become 5000. A tiny rest such as 1 of 20000 would
    // round down to 0, which means fallen, and so becomes 1.
    ruins.life[uids[i]] = left > 0 ? std::max(1, int(int64_t(left) * kWhole / whole)) : 0;
    // Only the hurt and the fallen have entries.
    if (left >= whole) ruins.life.erase(uids[i]);
  }
  // If 3 and 5 were standing and the second of them died, 5 joins the fallen.
  for (size_t i = 0; i < result.adversary.size(); ++i)
    if (result.adversary[i].dead) ruins.fallen.push_back(house.standing[i]);
  return fight;
}

// Works on a copy of the player's ruins and stores it at the end, so that the refusals at the
// start leave them as they were. A lost fight is stored too: wounds and fallen monsters count for
// the next attempt.
Response_Activity_Battle FightInRuins(Turn& turn, const Request_Activity_Battle& request) {
  const Rules& rules = turn.rules;
  Player& player = turn.Change();
  turn.DemandLevel(Par::RuinsLevel);
  Ruins ruins = Today(player.ruins, turn.now);
  House house = HouseOf(ruins, rules);
  Demand(!house.waves.empty(), Refused::kNotNow, "all houses are free");
  std::map<int, HeroInfo> party = ReadParty(turn, request.heroInfoUIds, ruins);

  Response_Activity_Battle reply;
  reply.startWaveId = house.wave;
  reply.totalCount = house.count;
  FightResult fight = FightFor(house, party, ruins, rules);
  // Read before a victory empties `fallen`: of 10 monsters with 4 fallen, 6 remain.
  reply.remainCount = house.count - int(ruins.fallen.size());
  if (fight.isWon) {
    turn.reason = EItemLogReason::Prize;
    // `house` is still the one that was fought for, also after `ruins.house` has moved on.
    int box = house.journey->random_drop_id;
    for (int prize : {box, KeyOf(box)}) reply.rewardItemList.push_back(Give(player, prize, 1, rules));
    ++ruins.house;
    // The numbers belong to the freed house and would otherwise strike out monsters of the next
    // one.
    ruins.fallen.clear();
  }
  reply.combatReport = std::move(fight.report);
  reply.currentStageId = ruins.house;
  // Worked out anew, since the fight may have cleared waves or opened the next house.
  reply.enemyWaveId = HouseOf(ruins, rules).wave;
  // Shows the wounds of this fight, and must come before `ruins` is moved away.
  for (auto& [place, hero] : party) reply.heroInfo.push_back(Shown(hero, ruins, turn.now, rules));
  player.ruins = std::move(ruins);
  return reply;
}

const Commands kCommands{ShowRuins, FightInRuins};
const Told kTold{ShowRuins, &Player::ruins};

}  // namespace
}  // namespace server
