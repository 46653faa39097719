// The prize wheel: its prizes, its turns, and the rewards for many of them.
#include "server/Wheel.h"

#include "client/config/WorldPar.h"
#include "client/messages/PrizeMessages.h"
#include "server/Adverts.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Deeds.h"
#include "server/Drawings.h"
#include "server/Now.h"
#include "server/Pets.h"
#include "server/Shop.h"
#include "server/Till.h"
#include "server/Told.h"
#include "server/Workers.h"

namespace server {
namespace {

constexpr int kPoolSeconds = 24 * 3600;
// The first entry is for rarity 1, so a full wheel has 7 + 4 + 1 = 12 prizes.
constexpr std::array kSectors{7, 4, 1};  // of each rarity

// ---- The prizes

// Nobody wants to win a worker who works for him already.
bool IsOfUse(const itemConfig& item, const Player& player, const Rules& rules) {
  if (item.type == int(ItemType::Craftsman)) return !FindWorker(player, item.effect);
  // A pet house is of no use a second time; other furniture may be won again.
  if (item.type == int(ItemType::Furniture))
    return !IsPetHouse(item.effect, rules) || !HasFurniture(player, item.effect);
  return item.type != int(ItemType::EquipmentDrawing) || !IsActive(player, item.effect);
}

JackpotData PrizeOf(const WheelPrizeRow& row, const itemConfig& item) {
  JackpotData prize;
  prize.id = row.id;
  prize.prizeId = item.id;
  prize.prizeCount = row.count;
  prize.type = item.type;
  prize.rarity = row.rarity;
  prize.name = item.name;
  return prize;
}

// Only what is won changes. The id, rarity, state and box stay, so the sector keeps its place on
// the wheel and its share of the chances.
void Hold(JackpotData& prize, const OneRewardItem& given) {
  prize.prizeId = given.itemId;
  prize.prizeCount = int(given.count);
  prize.type = given.itemType;
}

std::vector<JackpotData> PrizesFor(const Player& player, int rarity, const Rules& rules) {
  std::vector<JackpotData> prizes;
  for (const WheelPrizeRow* row : rules.wheelPrizes.All()) {
    const itemConfig* item = rules.items.Find(row->item);
    // Both bounds belong to the range: a row from 5 to 10 serves levels 5 and 10 too.
    bool isForHim = player.data.level >= row->least_level && player.data.level <= row->most_level;
    if (item && row->rarity == rarity && isForHim && IsOfUse(*item, player, rules))
      prizes.push_back(PrizeOf(*row, *item));
  }
  return prizes;
}

void ChangePrizes(Turn& turn) {
  Wheel& wheel = turn.Change().wheel;
  wheel.prizes.clear();
  for (size_t i = 0; i < kSectors.size(); ++i) {
    std::vector<JackpotData> prizes = PrizesFor(turn.Me(), int(i) + 1, turn.rules);
    // Shuffling before the cut makes the choice random. When fewer prizes suit him than there are
    // sectors, the wheel is simply smaller.
    std::ranges::shuffle(prizes, Chance());
    prizes.resize(std::min(prizes.size(), size_t(kSectors[i])));
    std::ranges::copy(prizes, std::back_inserter(wheel.prizes));
  }
  // Until now the prizes lie sorted by rarity. The boxes are numbered after this shuffle, so that
  // boxNum is the place in the list.
  std::ranges::shuffle(wheel.prizes, Chance());
  for (size_t i = 0; i < wheel.prizes.size(); ++i) wheel.prizes[i].boxNum = int(i);
  wheel.endTime = turn.now + kPoolSeconds;
}

bool IsOver(const Turn& turn, const Player& player) {
  return player.wheel.prizes.empty() || player.wheel.endTime <= turn.now;
}

// ---- Rewards for many turns

const CumulativeRewardConfig& StageOf(const Wheel& wheel, const Rules& rules) {
  const CumulativeRewardConfig* stage = rules.stages.Find(wheel.stage);
  // A stage that the table does not have, as with a number that was never set, counts as the first
  // one.
  if (!stage && !rules.stages.All().empty()) stage = rules.stages.All().front();
  Demand(stage, Refused::kServerFault, "no stages");
  return *stage;
}

// After the last one the first comes again.
const CumulativeRewardConfig& StageAfter(const CumulativeRewardConfig& stage, const Rules& rules) {
  auto& all = rules.stages.All();
  // The search compares addresses, so `stage` has to be a row of the table itself, as StageOf
  // returns it, and not a copy. With a single row the stage follows itself.
  auto place = std::ranges::find(all, &stage);
  return ++place == all.end() ? *all.front() : **place;
}

GrandTotal ShowStage(const CumulativeRewardConfig& row) {
  return {row.id,           row.reward_group, row.reward_sequence, row.cumulative_times,
          row.reward_type1, row.reward_name1, row.reward_item_id1, row.reward_item_num1,
          row.reward_type2, row.reward_name2, row.reward_item_id2, row.reward_item_num2,
          row.reward_type3, row.reward_name3, row.reward_item_id3, row.reward_item_num3};
}

// ---- Who has won what

Recording RecordOf(const JackpotData& prize, const std::string& name, int time, kLotteryType kind) {
  return {time, prize.prizeId, prize.type, name, int(kind), prize.prizeCount, prize.rarity};
}

int AnyRarity(const Rules& rules, std::mt19937& chance) {
  std::vector<float> chances;
  for (size_t i = 0; i < kSectors.size(); ++i) chances.push_back(rules.Parameter(Par::WheelChance + int(i)));
  // The chances are weights and need not add up to one: with 70, 25 and 5, rarity 1 comes 70 times
  // in 100. The caller's generator is used instead of Chance(), so the same seed brings the same
  // rarity.
  return std::discrete_distribution<int>(chances.begin(), chances.end())(chance) + 1;
}

// One win of the others falls on each multiple of these 420 seconds.
constexpr int kOthersSeconds = 7 * 60;

// ---- Turns

// One for an advert counts as free. They begin anew each day.
template <class Reply>
void ShowFreeTurn(Turn& turn, Reply& reply) {
  reply.freeState = IsAdvertLeft(turn, EAdType::Prize);
  if (!reply.freeState) reply.freeTime = UntilMidnight(turn.now);
}

Response_Jackpot_Data ShowAll(Turn& turn) {
  const Player& player = turn.Me();
  const CumulativeRewardConfig& stage = StageOf(player.wheel, turn.rules);
  Response_Jackpot_Data reply;
  reply.prizeBaseData = player.wheel.prizes;
  reply.group = stage.reward_group;
  reply.prizePoolStatus = IsAdvertLeft(turn, EAdType::PrizeChange);
  ShowFreeTurn(turn, reply);
  reply.zeroTime = player.wheel.endTime - turn.now;
  reply.gemConsume = int(turn.rules.Parameter(Par::OtherPrizesGems));
  reply.grandTotalNum = player.wheel.turns;
  constexpr int kShown = 20;
  // The window starts 21 * 420 = 8820 seconds back. With now at 100000 the intervals 218 to 238
  // fall into it, which makes 21 wins; when now is itself a multiple of 420 there are 20, as this
  // second is left out.
  reply.recording = WinsOfOthers(turn, player, turn.now - (kShown + 1) * kOthersSeconds, turn.now - 1);
  // His wins are stored as Myself. Each is listed a second time as World, so that he appears among
  // the others too; `win` is a copy, so the stored one keeps its kind.
  for (Recording win : player.wheel.wins) {
    reply.recording.push_back(win);
    win.type = int(kLotteryType::World);
    reply.recording.push_back(win);
  }
  // The oldest come first. Ten turns share one time, and a stable sort leaves them in the order in
  // which they were won.
  std::ranges::stable_sort(reply.recording, {}, &Recording::recordingTime);
  reply.grandTotal = ShowStage(stage);
  reply.nextGrandTotal = ShowStage(StageAfter(stage, turn.rules));
  return reply;
}

Response_Jackpot_Data ShowWheel(Turn& turn, const Request_Jackpot_Data&) {
  // Done before anything is shown, so that the reply has prizes with time left on them.
  if (IsOver(turn, turn.Me())) ChangePrizes(turn);
  return ShowAll(turn);
}

Response_Jackpot_Refresh ShowPrizes(Turn& turn) {
  const Player& player = turn.Me();
  Response_Jackpot_Refresh reply;
  reply.JackpotDataRefresh.prizePoolStatus = IsAdvertLeft(turn, EAdType::PrizeChange);
  reply.JackpotDataRefresh.zeroTime = player.wheel.endTime - turn.now;
  reply.JackpotDataRefresh.gemConsume = int(turn.rules.Parameter(Par::OtherPrizesGems));
  reply.prizeBaseData = player.wheel.prizes;
  reply.grandTotal = ShowStage(StageOf(player.wheel, turn.rules));
  return reply;
}

Response_Jackpot_Refresh Refresh(Turn& turn, const Request_Jackpot_Refresh& request) {
  auto way = EWheelPay(request.useType);
  // The check goes by the order of EWheelPay, as the one in PayForTurns does. A new value placed
  // within either range would be let through.
  Demand(way >= EWheelPay::Gems && way <= EWheelPay::Advert, Refused::kNotNow, "nothing is free");
  turn.DemandLevel(Par::WheelLevel);
  turn.reason = EItemLogReason::Prize;
  if (way == EWheelPay::Gems)
    turn.Pay(0, int(turn.rules.Parameter(Par::OtherPrizesGems)));
  else
    UseAdvert(turn, EAdType::PrizeChange, way == EWheelPay::Card);
  // The old prizes go only after the payment has returned.
  ChangePrizes(turn);
  return ShowPrizes(turn);
}

// The client asks once its time is over.
Response_Prize_Free ShowState(Turn& turn, const Request_Prize_Free&) {
  if (IsOver(turn, turn.Me())) {
    ChangePrizes(turn);
    // The reply below carries no prizes, so the new ones have to be sent by themselves.
    turn.Push(ShowPrizes(turn));
  }
  Response_Prize_Free reply;
  reply.prizePoolStatus = IsAdvertLeft(turn, EAdType::PrizeChange);
  ShowFreeTurn(turn, reply);
  reply.zeroTime = turn.Me().wheel.endTime - turn.now;
  reply.gemConsume = int(turn.rules.Parameter(Par::OtherPrizesGems));
  return reply;
}

void PayForTurns(Turn& turn, EWheelPay way, int tickets, int gems) {
  Demand(way >= EWheelPay::Any && way <= EWheelPay::Gems, Refused::kNotNow, "nothing is free");
  // Tickets count only if they cover the whole price. With 9 of 10 needed, Any pays everything in
  // gems and leaves the tickets alone.
  bool hasTickets = ValueOf(turn.Change().items, kWheelTicket) >= tickets;
  if (way == EWheelPay::Tickets || (way == EWheelPay::Any && hasTickets))
    TakeItems(turn.Change(), kWheelTicket, tickets);
  else
    turn.Pay(0, gems);
}

int GemsForTen(Turn& turn) {
  const VipLevelConfigData* card = RightsOf(turn.Me(), turn.rules);
  // Who has no card pays the full price; the card is looked into only when there is one.
  return turn.rules.Gems().ForTenTurns(card && card->Of(K_Vip_Type::LotteryTenthPriceReduce) > 0);
}

// What has been won comes again once nothing else of its rarity is left; what would be of no use then holds what it gives
// instead.
JackpotData Win(Turn& turn) {
  Player& player = turn.Change();
  auto& prizes = player.wheel.prizes;
  std::vector<float> chances;
  for (const JackpotData& prize : prizes) {
    auto countOf = [&](int state) {
      return std::ranges::count_if(prizes, [&](const JackpotData& one) {
        return one.rarity == prize.rarity && one.prizeState == state;
      });
    };
    // The share of a rarity is split among its prizes that are left, or among all of them once
    // none is. With a weight of 70 and seven prizes each has 10; after two are won the other five
    // have 14 and those two nothing; after all seven are won each has 10 again. The prize itself
    // is always counted in one of the two states, so this is not zero.
    auto left = countOf(0), alike = left ? left : countOf(1);
    float chance = turn.rules.Parameter(Par::WheelChance + (prize.rarity - 1)) / float(alike);
    chances.push_back(left && prize.prizeState ? 0 : chance);
  }
  // Each prize has added one chance, zeros included, so the number drawn is its place on the
  // wheel.
  JackpotData& prize = player.wheel.prizes[size_t(Draw(chances))];
  // Give tells what he really got, which may differ from what the sector held. The sector takes
  // that over, so the wheel and the records show the same.
  Hold(prize, Give(player, prize.prizeId, prize.prizeCount, turn.rules));
  prize.prizeState = 1;
  return prize;
}

std::vector<JackpotData> TurnWheel(Turn& turn, int times, EWheelPay way, int tickets, int gems) {
  Player& player = turn.Change();
  turn.DemandLevel(Par::WheelLevel);
  // Only an empty wheel is refused. The end time does not matter here, so prizes already on show
  // can still be won.
  Demand(!player.wheel.prizes.empty(), Refused::kNotNow, "there are no prizes yet");
  turn.reason = EItemLogReason::Prize;  // the client shows them when the wheel stands
  // A card or an advert pays for a single turn; ten turns go through PayForTurns whatever the way.
  if (times == 1 && (way == EWheelPay::Card || way == EWheelPay::Advert))
    UseAdvert(turn, EAdType::Prize, way == EWheelPay::Card);
  else
    PayForTurns(turn, way, tickets, gems);
  std::vector<JackpotData> prizes;
  Response_Roulette_Recording news;
  for (int i = 0; i < times; ++i) {
    const JackpotData& prize = prizes.emplace_back(Win(turn));
    if (prize.rarity == prize.kVeryRare)
      TellAll(turn, player, ERaceLampType::Prize, {ToText(prize.prizeId), ToText(prize.prizeCount)});
    // Myself has to come last, because the last record is the one put among his own wins, and
    // ShowAll counts on its kind.
    for (kLotteryType kind : {kLotteryType::World, kLotteryType::Myself})
      news.recording.push_back(RecordOf(prizes.back(), player.data.nickName, turn.now, kind));
    player.wheel.wins.push_back(news.recording.back());
  }
  auto& wins = player.wheel.wins;
  // A negative parameter must not become a size, so it counts as zero. The newest wins lie at the
  // end: with 12 of them and 10 to keep, the first two go.
  size_t kept = size_t(std::max(0.0f, turn.rules.Parameter(Par::OwnWheelWins)));
  if (wins.size() > kept) wins.erase(wins.begin(), wins.end() - ptrdiff_t(kept));
  player.wheel.turns += times;
  Did(player, Deed::kTurnWheel, 0, times);
  turn.PushAfter(std::move(news));
  return prizes;
}

Response_User_Lottery TurnOnce(Turn& turn, const Request_User_Lottery& request) {
  Response_User_Lottery reply;
  reply.prizeBaseData =
      TurnWheel(turn, 1, EWheelPay(request.money), 1, int(turn.rules.Parameter(Par::WheelGems)));
  ShowFreeTurn(turn, reply);
  // Read after the turn, which has already been added to the count.
  reply.prizedPropsCount = turn.Me().wheel.turns;
  reply.grandTotal = ShowStage(StageOf(turn.Me().wheel, turn.rules));
  return reply;
}

Response_User_LotteryTenth TurnTenTimes(Turn& turn, const Request_User_LotteryTenth& request) {
  Response_User_LotteryTenth reply;
  // The tickets for ten turns are a parameter of their own and need not be ten.
  reply.prizeBaseData = TurnWheel(turn, 10, EWheelPay(request.money),
                                  int(turn.rules.Parameter(Par::TenWheelTickets)), GemsForTen(turn));
  reply.prizedPropsCount = turn.Me().wheel.turns;
  reply.grandTotal = ShowStage(StageOf(turn.Me().wheel, turn.rules));
  return reply;
}

Response_Cumulative_Reward ClaimStage(Turn& turn, const Request_Cumulative_Reward& request) {
  Player& player = turn.Change();
  const CumulativeRewardConfig& stage = StageOf(player.wheel, turn.rules);
  // The stage moves on with each claim, so in a table of several rows the same request sent twice
  // is refused the second time.
  Demand(request.rewardId == stage.id, Refused::kNotYours);
  Demand(player.wheel.turns >= stage.cumulative_times, Refused::kNotNow);
  turn.reason = EItemLogReason::Prize;
  // A stage gives up to three things; an item number of zero leaves its place empty.
  for (auto [item, count] : {std::pair(stage.reward_item_id1, stage.reward_item_num1),
                             std::pair(stage.reward_item_id2, stage.reward_item_num2),
                             std::pair(stage.reward_item_id3, stage.reward_item_num3)})
    if (item > 0) Give(player, item, count, turn.rules);
  // Within a group the turns are kept and count towards the next stage too. If a stage of 50 is
  // claimed with 63 turns and the next is of another group, 13 are left. A single row that follows
  // itself is also paid for, or it could be claimed again at once.
  const CumulativeRewardConfig& next = StageAfter(stage, turn.rules);
  // A new group counts anew, with what was too much for the last one.
  if (next.reward_group != stage.reward_group || next.id == stage.id)
    player.wheel.turns -= stage.cumulative_times;
  player.wheel.stage = next.id;
  Response_Cumulative_Reward reply;
  reply.grandTotalId = stage.id;
  reply.grandTotalNum = player.wheel.turns;
  // This is the stage just claimed; the next one is what StageOf finds from now on.
  reply.grandTotal = ShowStage(stage);
  reply.nextGrandTotal = ShowStage(next);
  return reply;
}

const Commands kCommands{ShowWheel, Refresh, ShowState, TurnOnce, TurnTenTimes, ClaimStage};
const Told kTold{ShowAll, &Player::wheel};

}  // namespace

void OfferOthers(Player& player, const Rules& rules) {
  for (JackpotData& prize : player.wheel.prizes) {
    const itemConfig* item = rules.items.Find(prize.prizeId);
    // What has been won already stays as it was given, and so does what he can still use.
    if (!item || prize.prizeState || IsOfUse(*item, player, rules)) continue;
    // Giving to a copy shows what he would get without his getting it.
    Player tried = player;
    Hold(prize, Give(tried, prize.prizeId, prize.prizeCount, rules));
  }
}

std::vector<Recording> WinsOfOthers(const Turn& turn, const Player& player, int from, int to) {
  std::vector<Recording> wins;
  auto& people = turn.rules.wheelWinners.All();
  // `from` is left out and `to` belongs to the range, so windows that follow each other neither
  // repeat nor miss a win. From 840 to 1260 there is one, number 3, at 1260. Without people the
  // loop does not start, which also keeps the remainder below from dividing by zero.
  for (int i = from / kOthersSeconds + 1; !people.empty() && i <= to / kOthersSeconds; ++i) {
    // The number of the interval is the seed, so asking again later repeats the same draws. The
    // prizes they choose from are still those that suit this player.
    std::mt19937 chance{uint32_t(i)};
    std::vector<JackpotData> prizes = PrizesFor(player, AnyRarity(turn.rules, chance), turn.rules);
    if (prizes.empty()) continue;
    // The draws have to keep their order of rarity, name and prize, or wins already shown would
    // turn into others.
    const std::string& name = people[chance() % people.size()]->name;
    wins.push_back(RecordOf(prizes[chance() % prizes.size()], name, i * kOthersSeconds, kLotteryType::World));
  }
  return wins;
}

}  // namespace server
