// What players and residents invest in the town, and what it gives them.
#include "server/Town.h"

#include <ranges>

#include "client/config/WorldPar.h"
#include "server/Deeds.h"
#include "server/People.h"
#include "server/Ranking.h"
#include "server/Shop.h"
#include "server/Told.h"
#include "server/UnionGifts.h"
#include "server/Workers.h"

namespace server {
namespace {

// Gives a copy, or a fresh building of that id when the player has none. Changes to it count only
// after Put.
TownBuilding FindBuilding(const Player& player, int id) {
  const TownBuilding* found = FindIn(player.town, id, &TownBuilding::id);
  return found ? *found : TownBuilding{id};
}

// Replaces the one of the same id. The list is reordered, so references into player.town don't
// outlive this.
void Put(Player& player, const TownBuilding& building) {
  std::erase_if(player.town, [&](const TownBuilding& one) { return one.id == building.id; });
  player.town.push_back(building);
}

// Where a level ends, in clicks since the first one.
int EndOf(int building, int level, const Rules& rules) {
  // The first level begins at 0 because a level without a row ends there.
  const BuildingUpgradeConfig* row = rules.LevelOf(building, level);
  return row ? row->click_num : 0;
}
bool IsHighest(const TownBuilding& building, const Rules& rules) {
  return !rules.LevelOf(building.id, building.level + 1);
}
int ClicksOf(const TownBuilding& building) { return building.mine + building.theirs; }

// Clicks of a resident in an hour.
float PaceOf(const Resident& resident, int building) {
  // A pause of 1 gives one click an hour, or two at his favourite building. Without a pause he
  // never comes.
  return resident.pause > 0 ? (resident.favourite == building ? 2 : 1) / resident.pause : 0;
}

// What the residents have brought by now: half of a level at most, and never its last click.
void LetThemInvest(TownBuilding& building, int now, const Rules& rules) {
  constexpr float kHour = 3600;
  if (IsHighest(building, rules)) return;
  // Levels count on from each other, so the end of the level before is where this one begins.
  int begin = EndOf(building.id, building.level - 1, rules), end = EndOf(building.id, building.level, rules);
  float pace = 0;
  for (const Resident* resident : rules.townspeople.All()) pace += PaceOf(*resident, building.id);
  if (pace <= 0) return;
  int seconds = std::max(1, int(kHour / pace));
  // With a level from 100 to 200, 20 clicks helped and 170 in all, the half leaves 30 and the last
  // click 29, so at most 29 come.
  int room = std::min((end - begin) / 2 - building.helped, end - ClicksOf(building) - 1);
  int brought = TimesSince(building.since, now, seconds, room);
  building.helped += brought;
  building.theirs += brought;
}

// Residents get a new half to fill, and the time before the rise no longer counts for them. At the
// highest level the missing clicks go to `theirs`, so the player's own number stays true.
void Rise(TownBuilding& building, int now, const Rules& rules) {
  ++building.level;
  building.helped = 0;
  building.since = now;
  // The last bar is full.
  if (IsHighest(building, rules))
    building.theirs += std::max(0, EndOf(building.id, building.level, rules) - ClicksOf(building));
}

// Residents' clicks are reckoned on a copy and not kept, so showing a building changes nothing in
// the record; the next call reckons them again from the stored state.
BuildData Show(const Player& player, int id, int now, const Rules& rules) {
  TownBuilding building = FindBuilding(player, id);
  LetThemInvest(building, now, rules);
  BuildData shown;
  shown.buildId = id;
  shown.buildState = IsOpen(player, id, rules);
  shown.buildLevel = building.level;
  shown.buildCostCount = ClicksOf(building);
  shown.oneSelfCostCount = building.mine;
  return shown;
}

bool TakesClicks(const Player& player, const BuildingConfig& row, const Rules& rules) {
  // Null when unlock_id names no worker; then the row is told that his level does not suffice.
  const WorkerConfig* worker = rules.workers.Find(row.unlock_id);
  return row.TakesInvestments(IsOpen(player, row.id, rules), worker && player.data.level >= worker->level);
}

Response_City_BuildData ShowTown(Turn& turn, const Request_City_BuildData&) {
  return TownOf(turn.Me(), turn.now, turn.rules);
}

// Clicks that the level no longer needs are not charged.
Response_City_BuildDataChanged Invest(Turn& turn, const Request_City_BuildCost& request) {
  const Rules& rules = turn.rules;
  Player& player = turn.Change();
  const BuildingConfig* row = rules.buildings.Find(request.buildId);
  Demand(row && TakesClicks(player, *row, rules), Refused::kNotYours);
  Demand(request.buildCostCount > 0 &&
             (request.costMoneyType == request.kGold || request.costMoneyType == request.kGems),
         Refused::kNotUnderstood);
  TownBuilding building = FindBuilding(player, row->id);
  Demand(!IsHighest(building, rules), Refused::kNotNow, "it cannot rise any more");
  // Has to come before the missing clicks are counted: what residents have brought by now need not
  // be paid for.
  LetThemInvest(building, turn.now, rules);

  // With an end at 200 and 170 clicks so far, a request for 50 buys 30.
  int missing = std::max(0, EndOf(row->id, building.level, rules) - ClicksOf(building));
  int clicks = std::min(request.buildCostCount, missing);
  // The price starts from his own clicks alone, so help from others does not make his next one
  // dearer. InvestCost fills `gems`; only one of the two sums is charged below.
  uint64_t gems, gold = InvestCost(rules.investments.All(), building.mine, clicks, row->cost_grade, gems);
  turn.reason = EItemLogReason::BuildCost;
  if (request.costMoneyType == request.kGems) {
    turn.Pay(0, int64_t(gems));
  } else {
    turn.Pay(int64_t(gold), 0);
    // Only gold counts as invested and is told to the union; the coins below come for clicks paid
    // either way.
    player.data.invest += int64_t(gold);
    if (gold) TellUnion(turn, player, ESystemMsgType::UnionBuildCost, {ToText(row->id), ToText(gold)});
  }
  player.data.unionCoin += clicks * int(rules.Parameter(Par::InvestmentCoins));
  building.mine += clicks;
  Did(player, Deed::kInvest, row->id, clicks);
  // Also true when nothing was missing: a building that is already full rises without a charge.
  if (clicks == missing) Rise(building, turn.now, rules);
  ShareClicks(turn, player, row->id, clicks, int64_t(gold));

  // Until here only the copy has changed. It overwrites the stored building, so whatever alters
  // that one in between would be lost; Show below reads the stored one.
  Put(player, building);
  Response_City_BuildDataChanged reply;
  reply.buildData = Show(player, row->id, turn.now, rules);
  return reply;
}

// The player, those of his union, and the residents, who share their clicks by how often they come.
Response_City_BuildingRankData Rank(Turn& turn, const Request_City_BuildingRankData& request) {
  const Player& player = turn.Me();
  Demand(turn.rules.buildings.Find(request.buildId), Refused::kNotYours);
  TownBuilding building = FindBuilding(player, request.buildId);
  LetThemInvest(building, turn.now, turn.rules);
  Response_City_BuildingRankData reply;
  // Those without a pause have a pace of 0, by which the due times below would be divided.
  auto residents = turn.rules.townspeople.Where([](const Resident& resident) { return resident.pause > 0; });
  int theirs = building.theirs;
  if (const Union* home = turn.unions.Of(player.userId))
    for (const Comrade& comrade : home->members) {
      // Members get no more than the clicks of comrades that this building holds. With 20 of
      // those, members who built 15 and 10 are shown with 15 and 5.
      int counted =
          std::min(ValueOf(comrade.built, building.id), theirs + building.comrades - building.theirs);
      // His own clicks stand in `mine` and get a line of their own.
      if (counted < 1 || comrade.userId == player.userId) continue;
      reply.buildTopList.push_back({CardOf(turn, comrade.userId).nickName, counted});
      theirs -= counted;
    }
  std::vector<int> clicks(residents.size());
  for (int i = 0; i < theirs && !residents.empty(); ++i) {
    // Whose next click is due first; so nobody's number ever falls.
    auto due = [&](size_t who) { return float(clicks[who] + 1) / PaceOf(*residents[who], building.id); };
    // With paces of 2 and 1, the first is due at 0.5 and, on a tie at 1, again; then comes the
    // second. Three clicks are shared as 2 and 1.
    size_t next = 0;
    for (size_t who = 1; who < residents.size(); ++who)
      if (due(who) < due(next)) next = who;
    ++clicks[next];
  }
  if (building.mine) reply.buildTopList.push_back({player.data.nickName, building.mine});
  for (size_t who = 0; who < residents.size(); ++who)
    if (clicks[who]) reply.buildTopList.push_back({residents[who]->name, clicks[who]});
  return reply;
}

const Commands kCommands{ShowTown, Invest, Rank};
// Compares stored buildings only, so clicks that residents bring with time cause no news by
// themselves.
const Told kTold{ShowTown, &Player::town};

}  // namespace

bool IsOpen(const Player& player, int building, const Rules& rules) {
  const BuildingConfig* row = rules.buildings.Find(building);
  if (!row) return false;
  using Wait = kCityBuildingUnlockType;
  switch (Wait(row->unlock_type)) {
    case Wait::BuildingLv:
      // Asks for the level of the other building, not whether that one is open.
      return LevelOf(player, row->unlock_id) >= row->unlock_val;
    case Wait::ShopLv:
      return player.data.level >= row->unlock_val;
    case Wait::NeedOneWorker:
      return FindWorker(player, row->unlock_id);
    default:
      return true;
  }
}

int LevelOf(const Player& player, int building) { return FindBuilding(player, building).level; }

float EffectOf(const Player& player, int building, const Rules& rules) {
  if (!IsOpen(player, building, rules)) return 0;
  const BuildingUpgradeConfig* level = rules.LevelOf(building, LevelOf(player, building));
  return level ? level->effect_val : 0;
}

float EffectOfGuild(const Player& player, int guild, int effectId, const Rules& rules) {
  if (!IsOpen(player, guild, rules)) return 0;
  return GuildEffect(effectId, LevelOf(player, guild),
                     [&](int level) { return rules.LevelOf(guild, level); });
}

bool HasBuildingFor(const Player& player, const OneFurniture& piece, const Rules& rules) {
  const ResourceBinUpgradeConfig* next =
      BinLevel({.furnitureId = piece.furnitureId, .level = piece.level + 1}, rules);
  // A piece without a next level, or whose next level names no building, needs none.
  return !next || !next->build_id ||
         next->IsAllowedBy(IsOpen(player, next->build_id, rules), LevelOf(player, next->build_id));
}

Response_City_BuildData TownOf(const Player& player, int now, const Rules& rules) {
  Response_City_BuildData town;
  for (const BuildingConfig* row : rules.buildings.All())
    town.buildData.push_back(Show(player, row->id, now, rules));
  return town;
}

// `gold` comes in as what may be spent and goes out as the price of the clicks bought. With 25
// gold, 5 clicks wanted and each at 10, it gives 2 and leaves 20 in `gold`. The end of the level
// is not heeded.
int ClicksFor(const Player& player, int building, int clicks, int64_t& gold, const Rules& rules) {
  const BuildingConfig* row = rules.buildings.Find(building);
  TownBuilding one = FindBuilding(player, building);
  auto cost = [&](int count) {
    uint64_t gems;
    return int64_t(
        InvestCost(rules.investments.All(), one.mine + one.comrades, count, row->cost_grade, gems));
  };
  // Empty for an unknown building, so `cost` never touches a null row.
  auto counts = std::views::iota(1, row ? std::max(0, clicks) + 1 : 1);
  // A binary search, which needs a price that does not fall as the count grows.
  auto dear = std::ranges::partition_point(counts, [&](int count) { return cost(count) <= gold; });
  int bought = int(dear - counts.begin());
  gold = bought ? cost(bought) : 0;
  return bought;
}

void AddClicks(Player& player, int building, int clicks, int now, const Rules& rules) {
  TownBuilding one = FindBuilding(player, building);
  if (clicks <= 0 || IsHighest(one, rules)) return;
  LetThemInvest(one, now, rules);
  // Counted twice on purpose: `theirs` fills the level, while `comrades` tells Rank how much of it
  // belongs to members and raises the price in ClicksFor.
  one.theirs += clicks;
  one.comrades += clicks;
  // Has to be stored first, as the next call works on player.town. A gift may pass several ends:
  // 190 clicks and 120 more, with ends at 200 and 300, rise twice.
  Put(player, one);
  RaiseFullBuildings(player, now, rules);
}

void RaiseFullBuildings(Player& player, int now, const Rules& rules) {
  for (TownBuilding& building : player.town)
    while (!IsHighest(building, rules) && ClicksOf(building) >= EndOf(building.id, building.level, rules))
      Rise(building, now, rules);
}

bool Build(Player& player, int building, int level, const Rules& rules) {
  if (!rules.LevelOf(building, level)) return false;
  // With ends at 100, 200 and 300, level 2 starts with 100 clicks, and level 3, the highest, with
  // 300, so that its bar is full. What was invested before is replaced.
  int begin = EndOf(building, rules.LevelOf(building, level + 1) ? level - 1 : level, rules);
  Put(player, {.id = building, .level = level, .theirs = begin});
  return true;
}

// A building may open through the shop's level or a new worker while player.town stays alike,
// which kTold would not notice.
void TellTown(Turn& turn, const Player& before, const Player& after) {
  for (const BuildingConfig* row : turn.rules.buildings.All()) {
    if (!IsOpen(after, row->id, turn.rules)) continue;
    turn.Tell(row->id, !IsOpen(before, row->id, turn.rules), [&] {
      Response_City_BuildDataChanged opened;
      opened.buildData = Show(after, row->id, turn.now, turn.rules);
      return opened;
    });
  }
}

}  // namespace server
