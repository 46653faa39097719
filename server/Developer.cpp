// What developers type to try things: an amount and what of.
//   gold 500    gem 20    energy 10    exp 300    item 30001 5    equip 201021 2
// The player's level.
//   level 7
// How far a building of the town is.
//   town 1200 7
// Or whom to let in: 0 somebody who buys, 1 who sells ...; see EShopperType.
//   customer 2
// For what only journeys do to heroes, by their ids: he has to rest for so many seconds, or his weapon breaks.
//   tire 10101 600    break 10101
// Somebody writes to him: a row of the table "letters".
//   letter 8
// The level of all his heroes, whatever the town allows.
//   heroes 30
// To see a fight: a journey, and the professions of the party, those in front first; without them his own heroes go.
//   fight 823 3001 2001 3002 3003 2006
// For expeditions: all parties are home in so many seconds, or an area is known on that level.
//   home 5    area 1 12
// His union's funds, and the task that he has taken there: it is done.
//   funds 5000    task
// All goals of one of the first seven days are reached.
//   goals 3
// That row of the table "task_main" is his task now.
//   line 137
// What he has done counts for more: a Deed, how often, and maybe with what.
//   did 4 90    did 1 3 201020
// For everybody on the server it is so many seconds later.
//   later 3600
// So much gold lies in the money box besides.
//   save 500
#include "client/messages/DeveloperMessages.h"
#include "client/messages/HeroMessages.h"
#include "server/Bag.h"
#include "server/Customers.h"
#include "server/Deeds.h"
#include "server/Expeditions.h"
#include "server/Fight.h"
#include "server/Game.h"
#include "server/Heroes.h"
#include "server/MoneyBox.h"
#include "server/Now.h"
#include "server/Tasks.h"
#include "server/Town.h"
#include "server/Trial.h"
#include "server/Turn.h"
#include "server/UnionRights.h"

namespace server {
namespace {

constexpr std::pair<std::string_view, int> kCurrencies[] = {{"gold", StaticConstants::glodID},
                                                            {"gem", StaticConstants::gemID},
                                                            {"energy", StaticConstants::energyID}};

bool HarmAsked(Turn& turn, std::string_view what, const std::vector<int>& numbers) {
  bool isTired = what == "tire" && numbers.size() == 2;
  if (!isTired && (what != "break" || numbers.size() != 1)) return false;
  HeroInfo& hero = FindHeroAtHome(turn, numbers[0]);
  isTired ? Tire(hero, numbers[1], turn.now) : Break(hero, 1);
  Response_Hero_DataRefresh news;
  news.hero = Dated(hero, turn.now, turn.rules);
  turn.Push(news);
  return true;
}

bool JourneyAsked(Turn& turn, std::string_view what, const std::vector<int>& numbers) {
  if (what == "home" && numbers.size() == 1) {
    for (Expedition& expedition : turn.Change().expeditions)
      if (IsOut(expedition)) Hurry(turn.Change(), expedition, turn.now + numbers[0]);
    return true;
  }
  if (what != "area" || numbers.size() != 2) return false;
  FindArea(turn.Change(), numbers[0]).level = numbers[1];
  return true;
}

bool UnionAsked(Turn& turn, std::string_view what, const std::vector<int>& numbers) {
  if (what == "task" && numbers.empty()) {
    const Bounty* task = UnionOf(turn).TaskOf(turn.Me().userId);
    Demand(task, Refused::kNotNow, "he has taken none");
    turn.Change().unionTask.before -= task->limit;
    return true;
  }
  if (what != "funds" || numbers.size() != 1) return false;
  ChangeUnionOf(turn, EUnionJob::Common).funds += numbers[0];
  return true;
}

void RiseTo(int level, Player& player, const Rules& rules) {
  while (player.data.level < level)
    if (const ShopkeeperUpconfig* next = rules.levels.Find(player.data.level + 1))
      GiveExperience(player, std::max<int64_t>(0, next->experience - player.data.exp), rules);
    else
      return;
}

void SetHeroes(Turn& turn, int level) {
  for (HeroInfo& hero : turn.Change().heroes) {
    hero.level = std::clamp(level, 1, int(turn.rules.heroLevels.All().size()));
    hero.exp = 0;
    Response_Hero_DataRefresh news;
    news.hero = Dated(hero, turn.now, turn.rules);
    turn.Push(news);
  }
}

// False when there is no such thing to give.
bool GiveAsked(Turn& turn, std::string_view what, const std::vector<int>& numbers) {
  Player& player = turn.Change();
  if (numbers.size() == 1) {
    if (what == "level") return RiseTo(numbers[0], player, turn.rules), true;
    if (what == "letter" && turn.rules.letters.Find(numbers[0]))
      return Write(player, numbers[0], turn.now, turn.rules), true;
    if (what == "heroes") return SetHeroes(turn, numbers[0]), true;
    if (what == "save") return Save(player, numbers[0], turn.now, turn.rules), true;
    if (what == "exp") return GiveExperience(player, numbers[0], turn.rules), true;
    if (what == "goals") return ReachSevenDays(player, numbers[0], turn.rules), true;
    if (what == "line") return BeginMainTask(player, numbers[0], turn.rules);
    for (auto& [name, itemId] : kCurrencies)
      if (what == name) return Give(player, itemId, numbers[0], turn.rules), true;
  }
  if (what == "did" && numbers.size() == 3)
    return Did(player, Deed(numbers[0]), numbers[2], numbers[1]), true;
  if (numbers.size() == 2) {
    if (what == "town" && Build(player, numbers[0], numbers[1], turn.rules)) return true;
    if (what == "did") return Did(player, Deed(numbers[0]), 0, numbers[1]), true;
    if (what == "item") return Give(player, numbers[0], numbers[1], turn.rules), true;
    if (what == "equip") return GiveEquip(player, numbers[0], numbers[1], turn.now, turn.rules), true;
  }
  return false;
}

CombatReport FightAsked(Turn& turn, const std::vector<int>& numbers) {
  const Rules& rules = turn.rules;
  const ExploreInstanceConfigData* journey = numbers.empty() ? nullptr : rules.journeys.Find(numbers[0]);
  Demand(journey, Refused::kNotUnderstood, "no such journey");
  std::vector<int> professions(numbers.begin() + 1, numbers.end());
  for (int profession : professions)
    Demand(rules.professions.Find(profession), Refused::kNotUnderstood, "profession");
  std::map<int, HeroInfo> party = TrialParty(*journey, professions, 1, rules);
  if (professions.empty()) {
    party.clear();
    for (const HeroInfo& hero : turn.Me().heroes)
      if (int(party.size()) < journey->people_number) party[int(party.size()) + 1] = hero;
  }
  return FightOn(*journey, party, rules).report;
}

Response_Gm_Command Obey(Turn& turn, const Request_Gm_Command& request) {
  Demand(turn.game.House().takesCommands, Refused::kNotYours);
  std::vector<std::string_view> words = Split(Trim(request.command), ' ');
  std::vector<int> numbers;
  for (size_t i = 1; i < words.size(); ++i) numbers.push_back(ToNumber<int>(words[i]).value_or(0));
  bool areAmounts = std::ranges::all_of(numbers, [](int number) { return number > 0; });
  turn.reason = EItemLogReason::GmCommand;
  if (words[0] == "customer" && numbers.size() == 1) {
    Customer* customer = BringCustomer(turn.Change(), EShopperType(numbers[0]), turn.now, turn.rules);
    Demand(customer, Refused::kNotNow, "there is nothing for him");
    customer->shown.shopperComeType = 1;  // he does not wait outside
    return {};
  }
  constexpr int kLongestWait = 366 * kDaySeconds;  // there is no way back
  if (words[0] == "later" && numbers.size() == 1 && numbers[0] > 0 && numbers[0] <= kLongestWait) {
    SkipAhead(numbers[0]);
    return {};
  }
  if (words[0] == "fight") {
    Response_Gm_Command reply;
    reply.testReport = FightAsked(turn, numbers);
    return reply;
  }
  Demand(areAmounts && (GiveAsked(turn, words[0], numbers) || HarmAsked(turn, words[0], numbers) ||
                        JourneyAsked(turn, words[0], numbers) || UnionAsked(turn, words[0], numbers)),
         Refused::kNotUnderstood,
         "gold, gem, energy or exp and a number; item, equip or town, an id and a number");
  return {};
}

const Commands kCommands{Obey};

}  // namespace
}  // namespace server
