/*
 * Checks what prizes turn into when they are given, what boxes and turns of the wheel cost, and
 * whether both pay out as often as the rules promise. The odds are tested twice for boxes: once
 * worked out from the table, once by opening thousands of them. The fixture fixes the clock, seeds
 * the shared random generator and raises the guest to level 12 before each test. Tests then write
 * items, gems or wheel prizes into the record and look at the answers, the refusals and what is
 * left.
 */
#include <numeric>

#include "client/config/WorldPar.h"
#include "client/messages/PrizeMessages.h"
#include "client/messages/TreasureBoxMessages.h"
#include "engine/base/Clock.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Drawings.h"
#include "server/Workers.h"
#include "tests/server/Guest.h"

using namespace servertest;
using testing::SizeIs;

namespace {

constexpr int64_t kNow = 1'800'000'000'000;
// Boxes and their keys are numbered alike: box group 1 is item 50000 + 1 and its key 60000 + 1.
// The test of ten thousand prizes counts on this for groups 1 to 5.
constexpr int kWoodenBox = 50001, kWoodenKey = 60001, kTicket = 140001, kFragments = 10004;

class Prizes : public testing::Test {
 protected:
  Prizes() {
    Clock::SetWall(kNow);
    // A fixed seed makes the draws the same on each run, so the tests of frequencies do not fail
    // now and then by chance.
    server::Chance().seed(7);
    guest.LogIn();
    Change([](server::Player& player) { player.data.level = 12; });
  }
  ~Prizes() override { Clock::Reset(); }

  // Edits a copy and hands it to both Save and Replace, so a test can set up a state that would
  // take many requests to reach.
  void Change(const std::function<void(server::Player&)>& change) {
    server::Player player = guest.Record();
    change(player);
    play.game->accounts.Save(player);
    play.game->accounts.Replace(player);
  }
  // An item without an entry counts as 0, so a used-up item may be erased or left at zero.
  int Count(int itemId) {
    auto found = guest.Record().items.find(itemId);
    return found == guest.Record().items.end() ? 0 : found->second;
  }
  // The gift goes into a copy that is never saved. Each call therefore starts from the same
  // record, and guest.Record() can still serve as the state before.
  server::Player Given(int itemId, int count) {
    server::Player player = guest.Record();
    server::Give(player, itemId, count, rules);
    return player;
  }

  // The order matters: rules refers to the game inside play, and the guest is built from play.
  Play play;
  const server::Rules& rules = play.game->rules;
  Guest guest{play};
};

TEST_F(Prizes, EveryThingIsGivenAsWhatItStandsFor) {
  constexpr int kSwordPiece = 201023, kGreatBladesItem = 301100, kLetter = 170104, kMartha = 104;
  constexpr int kCarpetItem = 112005, kCarpet = 12005;
  EXPECT_EQ(server::PiecesOf(Given(kSwordPiece, 2)), server::PiecesOf(guest.Record()) + 2);
  server::Player joined = Given(kLetter, 1);
  EXPECT_TRUE(server::FindWorker(joined, kMartha));

  size_t pieces = guest.Record().furniture.size();
  server::Player furnished = Given(kCarpetItem, 1);
  ASSERT_THAT(furnished.furniture, SizeIs(pieces + 1));
  EXPECT_EQ(furnished.furniture.back().furnitureId, kCarpet);

  server::Player taught = Given(kGreatBladesItem, 1);
  // The item 301100 teaches the drawing 201100, which must then be active at once.
  const EquipInfo* drawing = server::FindDrawing(taught, 201100);
  ASSERT_TRUE(drawing);
  EXPECT_EQ(drawing->equipState, EquipInfo::kActive);
  int fragments = taught.data.drawing;
  // Give returns what was really given. A drawing he already knows comes as fragments instead, and
  // their number in his data goes up.
  EXPECT_EQ(server::Give(taught, kGreatBladesItem, 1, rules).itemId, kFragments) << "he knows it";
  EXPECT_GT(taught.data.drawing, fragments);
}

TEST_F(Prizes, ABoxCostsItselfAndAKeyOrGems) {
  Request_TreasureBox_Open open;
  open.boxGroupId = 1;
  EXPECT_EQ(guest.Try(open), Refused::kNoMoney) << "he has no box";
  Change([](server::Player& player) {
    player.items[kWoodenBox] = 2;
    player.data.gem = 30;
  });
  EXPECT_EQ(guest.Try(open), Refused::kNoMoney) << "nor a key";
  // The refused attempt must not have used up a box.
  EXPECT_EQ(Count(kWoodenBox), 2);
  open.useGem = 1;
  auto opened = guest.Ask<Response_TreasureBox_Open>(open);
  EXPECT_THAT(opened.rewardItemList, SizeIs(3));
  EXPECT_EQ(opened.treasureBox.boxCount, 1);
  // Without gems only the key can pay for the second opening.
  Change([](server::Player& player) { player.items[kWoodenKey] = 1, player.data.gem = 0; });
  open.useGem = 0;
  opened = guest.Ask<Response_TreasureBox_Open>(open);
  EXPECT_EQ(opened.treasureBox.keyCount, 0);
  EXPECT_EQ(Count(kWoodenBox), 0);
  // A group that does not exist is refused differently from one he cannot pay for.
  open.boxGroupId = 99;
  EXPECT_EQ(guest.Try(open), Refused::kNotYours);
}

// Money, materials, useful things, equipment, rarities: what the player is told of each box.
int GroupOf(int type) {
  // The result is also the offset of the group's chance among the five parameters of a box, so the
  // order must match Par::BoxChance. Types not named here fall into group 2.
  switch (type) {
    case 1:
    case 4:
      return 0;
    case 5:
    case 6:
      return 1;
    case 26:
      return 3;
    case 2:
    case 16:
    case 42:
    case 49:
    case 50:
      return 4;
  }
  return 2;
}

// The last of three prizes is a rare one unless there is one already.
TEST_F(Prizes, BoxesHoldWhatTheirWindowSays) {
  // For each box, the probabilities in parts of 10,000, added up by group; rare holds the same for
  // rows of rarity 2 alone.
  std::map<int, std::array<double, 5>> sums, rare;
  std::set<int> drawings;
  for (const TreasureBoxConfigData* row : rules.boxes.All()) {
    size_t group = size_t(GroupOf(row->reward_type1));
    sums[row->box_group][group] += row->probability;
    if (row->rarity == 2) rare[row->box_group][group] += row->probability;
    EXPECT_EQ(row->rarity == 3, row->reward_type1 == 16) << row->id << ": only drawings are called so";
    if (row->rarity == 3) drawings.insert(row->reward_item_id1);
  }
  ASSERT_THAT(sums, SizeIs(5));
  EXPECT_THAT(drawings, SizeIs(5)) << "each box has one of its own";
  for (auto& [box, chances] : sums) {
    // none is the chance that neither of the first two prizes is rare. If rares come to 1,000 of
    // 10,000, it is 0.9 * 0.9 = 0.81.
    double rares = std::accumulate(rare[box].begin(), rare[box].end(), 0.0),
           none = std::pow(1 - rares / 10000, 2);
    // Averages over the three prizes. Two are ordinary draws, and the third is one too with chance
    // 1 - none, which makes 3 - none; otherwise it is drawn among the rares only. With none =
    // 0.81, a group of 2,000 whose rares are 500 of 1,000 comes to (2.19 * 2000 + 0.81 * 5000) / 3
    // = 2,810. The parameters may differ from this by 2 parts in 10,000, which leaves room for
    // rounding.
    for (size_t i = 0; i < 5; ++i)
      EXPECT_NEAR(((3 - none) * chances[i] + none * rare[box][i] / rares * 10000) / 3,
                  rules.Parameter(Par::BoxChance + ((box - 1) * 5 + int(i))), 2)
          << box;
  }
}

// So far may a share of 10,000 draws lie from what it should be; four times what is usual.
double Tolerance(double chance, double draws) { return 4 * std::sqrt(chance * (1 - chance) / draws) + 1e-9; }

TEST_F(Prizes, TenThousandPrizesOfEachBoxComeAsOftenAsItSays) {
  // Three prizes an opening make 3,334 * 3 = 10,002 draws.
  constexpr int kOpenings = 3334;
  for (int box = 1; box <= 5; ++box) {
    SCOPED_TRACE(box);
    Change(
        [box](server::Player& player) { player.items[50000 + box] = player.items[60000 + box] = kOpenings; });
    std::set<int64_t>
        fragments;  // those that lie in it; a drawing that is known becomes another number of them
    for (const TreasureBoxConfigData* row : rules.boxes.All())
      if (row->box_group == box && row->reward_item_id1 == kFragments)
        fragments.insert(row->reward_item_num1);
    Request_TreasureBox_Open open;
    open.boxGroupId = box;
    std::array<int, 5> counts{};
    int drawings = 0;
    for (int i = 0; i < kOpenings; ++i)
      for (const OneRewardItem& prize : guest.Ask<Response_TreasureBox_Open>(open).rewardItemList) {
        // The box's drawing is learnt once and from then on comes as fragments. A number of
        // fragments that no row of this box has therefore gives away a drawing, and it must be
        // counted as one or the last group would seem too rare.
        bool isDrawing =
            prize.itemType == 16 || (prize.itemId == kFragments && !fragments.count(prize.count));
        drawings += prize.itemType == 16;
        ++counts[isDrawing ? 4 : size_t(GroupOf(prize.itemType))];
      }
    // Only the first is still a drawing by type; the later ones were turned into fragments.
    EXPECT_EQ(drawings, 1);
    for (int i = 0; i < 5; ++i) {
      double chance = rules.Parameter(Par::BoxChance + ((box - 1) * 5 + i)) / 10000, draws = kOpenings * 3;
      // With a chance of 0.25 and 10,002 draws the usual deviation is about 0.0043, so the share
      // may be off by about 0.017.
      EXPECT_NEAR(counts[size_t(i)] / draws, chance, Tolerance(chance, draws)) << i;
    }
  }
}

TEST_F(Prizes, TheWheelGivesAsOftenAsItSays) {
  constexpr int kTurns = 1000;
  // One request makes ten turns at a ticket each, so this pays for 10,000 turns.
  Change([](server::Player& player) { player.items[kTicket] = kTurns * 10; });
  auto wheel = guest.Ask<Response_Jackpot_Data>(Request_Jackpot_Data());
  ASSERT_THAT(wheel.prizeBaseData, SizeIs(12));
  Request_User_LotteryTenth turn;
  turn.money = 1;
  // Rarities are used as indices from 1 to 3, so place 0 is left out of the comparison.
  std::array<int, 4> counts{};
  std::array<int, 12> sectors{};
  for (int i = 0; i < kTurns; ++i)
    for (const JackpotData& prize : guest.Ask<Response_User_LotteryTenth>(turn).prizeBaseData) {
      ++counts[size_t(prize.rarity)];
      ++sectors[size_t(prize.boxNum)];
    }
  // The wheel's chances are in parts of 1,000, unlike the 10,000 of the boxes.
  auto chanceOf = [&](int rarity) { return rules.Parameter(Par::WheelChance + (rarity - 1)) / 1000; };
  auto compare = [](int count, double chance) {
    EXPECT_NEAR(count / (kTurns * 10.0), chance, Tolerance(chance, kTurns * 10));
  };
  for (int rarity = 1; rarity <= 3; ++rarity) compare(counts[size_t(rarity)], chanceOf(rarity));
  // Sectors of one kind are equals.
  for (const JackpotData& prize : wheel.prizeBaseData) {
    auto alike = std::ranges::count(wheel.prizeBaseData, prize.rarity, &JackpotData::rarity);
    // The chance of a rarity is shared evenly by its sectors: 0.6 over six of them would be 0.1
    // each.
    compare(sectors[size_t(prize.boxNum)], chanceOf(prize.rarity) / double(alike));
  }
}

TEST_F(Prizes, SomeVipsPayLessForTenTurns) {
  constexpr int kUsual = 270, kLess = 243, kLevelThatPaysLess = 3;
  guest.Ask<Response_Jackpot_Data>(Request_Jackpot_Data());
  Request_User_LotteryTenth turn;
  turn.money = 2;
  // The lower price, nine tenths of the usual, needs both the level and a running membership; the
  // second and third case each lack one of them.
  for (auto [level, isVip, price] : {std::tuple(kLevelThatPaysLess, 1, kLess), std::tuple(1, 1, kUsual),
                                     std::tuple(kLevelThatPaysLess, 0, kUsual)}) {
    Change([&](server::Player& player) {
      player.vip.level = level;
      player.vip.state = isVip;
      player.vip.endTime = std::numeric_limits<int>::max();
      // One gem too few must be refused and the exact price accepted, which pins the price from
      // both sides.
      player.data.gem = price - 1;
    });
    EXPECT_EQ(guest.Try(turn), Refused::kNoMoney);
    Change([&](server::Player& player) { player.data.gem = price; });
    // The ten turns may themselves win gems, item 10002, so what remains is the sum won and not
    // always 0.
    int won = 0;
    for (const JackpotData& prize : guest.Ask<Response_User_LotteryTenth>(turn).prizeBaseData)
      if (prize.prizeId == 10002) won += prize.prizeCount;
    EXPECT_EQ(guest.Record().data.gem, won) << level;
  }
}

TEST_F(Prizes, ATurnOfTheWheelCostsATicketOrGems) {
  guest.Ask<Response_Jackpot_Data>(Request_Jackpot_Data());
  Request_User_Lottery turn;
  turn.money = 1;
  EXPECT_EQ(guest.Try(turn), Refused::kNoMoney);
  Change([](server::Player& player) {
    player.items[kTicket] = 1;
    player.data.gem = 30;
  });
  // He could pay with either now; money = 1 chooses the ticket.
  auto won = guest.Ask<Response_User_Lottery>(turn);
  ASSERT_THAT(won.prizeBaseData, SizeIs(1));
  EXPECT_EQ(won.prizedPropsCount, 1);
  EXPECT_THAT(Guest::Among<Response_Roulette_Recording>(guest.later), SizeIs(1));
  auto after = guest.Ask<Response_Jackpot_Data>(Request_Jackpot_Data());
  // boxNum is the index of the sector, and the one just won is marked in the next look at the
  // wheel.
  EXPECT_EQ(after.prizeBaseData[size_t(won.prizeBaseData[0].boxNum)].prizeState, 1);
  for (int isFree : {3, 4, -1}) {
    turn.money = isFree;
    EXPECT_EQ(guest.Try(turn), Refused::kNotNow);
  }
}

TEST_F(Prizes, AWorkerHiredMeanwhileIsNoPrizeAnyMore) {
  constexpr int kLetter = 170109, kToby = 109, kGold = 1;
  Change([&](server::Player& player) {
    // Level and gold are far above what hiring could ask, so the request can only succeed.
    player.data.level = 99;
    player.data.gold = 1'000'000'000;
    player.wheel.prizes = {
        {.id = 1, .prizeId = kLetter, .prizeCount = 1, .type = 14, .rarity = JackpotData::kVeryRare}};
    player.wheel.endTime = std::numeric_limits<int>::max();
  });
  Request_Hero_WorkerUnlock hire;
  hire.workerId = kToby;
  hire.unlockItemType = kGold;
  guest.Ask<Response_Hero_WorkerChange>(hire);
  // The letter of the hired worker is replaced when he is hired; no turn is needed for it.
  EXPECT_EQ(guest.Record().wheel.prizes.at(0).prizeId, kFragments);
}

TEST_F(Prizes, StagesPayOnceAndBeginAnew) {
  guest.Ask<Response_Jackpot_Data>(Request_Jackpot_Data());
  Change([&](server::Player& player) {
    // Stage 11 asks for five turns. With four the claim is refused, and the single ticket pays for
    // the missing one.
    player.wheel.turns = 4;
    player.wheel.stage = 11;
    player.items[kTicket] = 1;
  });
  Request_Cumulative_Reward claim;
  claim.rewardId = 11;
  EXPECT_EQ(guest.Try(claim), Refused::kNotNow);
  guest.Ask<Response_User_Lottery>(Request_User_Lottery());
  auto claimed = guest.Ask<Response_Cumulative_Reward>(claim);
  EXPECT_EQ(claimed.grandTotal.id, 11);
  EXPECT_EQ(claimed.nextGrandTotal.id, 12);
  // Claiming a stage in the middle leaves the count of turns as it is; only the last stage takes
  // its turns away.
  EXPECT_EQ(claimed.grandTotalNum, 5);
  EXPECT_EQ(guest.Try(claim), Refused::kNotYours) << "once";

  const CumulativeRewardConfig& last = *rules.stages.All().back();
  Change([&](server::Player& player) {
    // Three turns more than the last stage needs must be carried over into the new round, which
    // begins with the first stage.
    player.wheel.turns = last.cumulative_times + 3;
    player.wheel.stage = last.id;
  });
  claim.rewardId = last.id;
  claimed = guest.Ask<Response_Cumulative_Reward>(claim);
  EXPECT_EQ(claimed.nextGrandTotal.id, rules.stages.All().front()->id);
  EXPECT_EQ(claimed.grandTotalNum, 3) << "nothing is lost";
}

TEST_F(Prizes, OtherPrizesComeWithTimeOrForGems) {
  auto first = guest.Ask<Response_Jackpot_Data>(Request_Jackpot_Data());
  EXPECT_EQ(guest.Ask<Response_Prize_Free>(Request_Prize_Free()).zeroTime, first.zeroTime);
  EXPECT_THAT(guest.Pushed<Response_Jackpot_Refresh>(), SizeIs(0));
  // zeroTime is a wait in seconds, so it is turned into milliseconds; at exactly that moment the
  // wheel is filled anew.
  Clock::SetWall(kNow + int64_t(first.zeroTime) * 1000);
  EXPECT_GT(guest.Ask<Response_Prize_Free>(Request_Prize_Free()).zeroTime, 0);
  EXPECT_THAT(guest.Pushed<Response_Jackpot_Refresh>(), SizeIs(1)) << "before the answer";

  Request_Jackpot_Refresh refresh;
  EXPECT_EQ(guest.Try(refresh), Refused::kNotNow);
  refresh.useType = 2;
  Change([](server::Player& player) { player.data.gem = 25; });
  EXPECT_THAT(guest.Ask<Response_Jackpot_Refresh>(refresh).prizeBaseData, SizeIs(12));
  // New prizes cost 20 gems: 25 leave 5, which is too little for a second time.
  EXPECT_EQ(guest.Record().data.gem, 5);
  EXPECT_EQ(guest.Try(refresh), Refused::kNoMoney);
}

}  // namespace
