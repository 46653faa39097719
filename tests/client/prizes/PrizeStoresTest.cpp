/*
 * Feeds the treasure-box and lottery stores with hand-made replies and bag changes, and checks
 * what they keep, announce and refuse. Kind, Prize and Stage build small pieces of data, Answer
 * delivers them, and the fixture counts the resulting game events in heard and the refusals in
 * refused. The bag drives the box store as well: a changed number of boxes or keys can make the
 * store propose a box in newBoxGroupId. Bag, boxes and wheel are singletons, started in the
 * constructor and cleared in the destructor.
 */
#include <gmock/gmock.h>

#include "client/config/WorldPar.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/LotteryDataProxy.h"
#include "client/stores/TreasureBoxDataProxy.h"
#include "tests/client/config/GameTables.h"
#include "tests/client/StoreTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

// kKeys is an offset: Kind adds it to a box's id to get its key, so kSilver, 50003, has the key
// 60003.
constexpr int kOld = 50001, kIron = 50002, kSilver = 50003, kKeys = 10000;
constexpr int kLetter = 170104, kTicket = 140001, kStone = 70001;

// Both stores, with the game's own tables and a server that the test plays.
class PrizeStoresTest : public StoreTest {
 protected:
  PrizeStoresTest() {
    tablefixture::UseGameTables();
    ItemconfigManager::inst()->InitCSVConfig();
    WorldParConfigManager::inst()->InitCSVConfig();
    bag->Init();
    boxes->Init();
    wheel->Init();
    // Both stores feed the same counter, though their signals differ: the wheel's passes a text,
    // the boxes' nothing.
    boxes->onRefused.Add(owner, [this] { ++refused; });
    wheel->onRefused.Add(owner, [this](const std::string&) { ++refused; });
    Count(GameEventType::TreasureBoxEvent::REQUEST_TREASUREBOXDATA);
    Count(GameEventType::LotteryEvent::TIMEIS_OK);
  }
  ~PrizeStoresTest() override {
    boxes->Clear();
    wheel->Clear();
    bag->Clear();
  }

  void Count(std::string_view event) {
    EventController::inst()->AddListener(event, owner, [this, name = std::string(event)] { ++heard[name]; });
  }
  void Boxes(std::vector<TreasureBox> list, int errorCode = 0) {
    Response_TreasureBox_Data reply;
    reply.errorCode = errorCode;
    reply.treasureBox = std::move(list);
    Answer(reply);
  }
  // Filled by position, so it depends on the order of TreasureBox's members. For kIron the id is
  // 50002, the key 60002 and the content 50003.
  static TreasureBox Kind(int item, int count, int keys) {
    return {item - 50000, item, count, item + kKeys, keys, 30, {{item + 1, 0}}};
  }
  static JackpotData Prize(int sector, int item, int type = 17) {
    return {1, item, 1, type, 1, "", 1, sector};
  }
  // A second reward of -1 means that there is none; the stores skip it when they list what was
  // won.
  static GrandTotal Stage(int id, int second = -1) {
    GrandTotal stage;
    stage.id = id;
    stage.cumulativeTimes = 5;
    stage.rewardItemId1 = kTicket;
    stage.rewardItemId2 = second;
    stage.rewardItemId3 = kStone;
    return stage;
  }

  ItemBagProxy* bag = ItemBagProxy::inst();
  TreasureBoxDataProxy* boxes = TreasureBoxDataProxy::inst();
  LotteryDataProxy* wheel = LotteryDataProxy::inst();
  Node* owner = Node::Create("owner");
  // Reading a missing name with [] adds it with 0, so empty() tells something only before the
  // first such read.
  std::map<std::string, int> heard;
  int refused = 0;
};

TEST_F(PrizeStoresTest, ABoxThatCanBeOpenedIsShownNext) {
  // No box is known yet, so a new one in the bag must not ask the server for data; the refused
  // reply after it must not mark the store as filled.
  bag->updateItemNum(kOld, 1);
  Boxes({Kind(kOld, 9, 9)}, 3);
  EXPECT_FALSE(boxes->boxIsInit);
  EXPECT_TRUE(heard.empty()) << "the bag speaks before the store knows any box";

  // kOld has keys but no box and kSilver a box but no key, which leaves kIron as the one that can
  // be opened.
  Boxes({Kind(kOld, 0, 2), Kind(kIron, 2, 1), Kind(kSilver, 1, 0)});
  EXPECT_EQ(boxes->newBoxGroupId, kIron);
  // Set back by hand, so that the next proposal, or its absence, can be seen.
  boxes->newBoxGroupId = 0;
  bag->updateItemNum(kSilver, 3);
  EXPECT_EQ(boxes->newBoxGroupId, 0) << "there is no key for it";
  bag->updateItemNum(kSilver + kKeys, 1);
  EXPECT_EQ(boxes->newBoxGroupId, kSilver);
  // kOld already had 2 keys from the reply, so its boxes going from 0 to 4 are enough to propose
  // it.
  bag->updateItemNum(kOld, 4);
  EXPECT_EQ(boxes->newBoxGroupId, kOld);
  boxes->newBoxGroupId = 0;
  bag->updateItemNum(kOld, 3);
  EXPECT_EQ(boxes->newBoxGroupId, 0) << "fewer are no news";
  EXPECT_EQ(boxes->GetDataByBoxId(kOld)->count, 3);

  bag->updateItemNum(50004, 1);
  EXPECT_EQ(heard["REQUEST_TREASUREBOXDATA"], 1) << "a kind that it does not know";
}

TEST_F(PrizeStoresTest, ArrowsLeadRoundTheBoxesThatThePlayerHas) {
  EXPECT_EQ(boxes->GetNextBox(nullptr), -1);
  Boxes({Kind(kOld, 1, 0), Kind(kIron, 0, 5), Kind(kSilver, 2, 0)});
  auto old = boxes->GetDataByBoxId(kOld), iron = boxes->GetDataByBoxId(kIron);
  EXPECT_EQ(boxes->GetNextBox(old), kSilver);
  EXPECT_EQ(boxes->GetLastBox(old), kSilver);
  // The player has kOld and kSilver. kIron is not among them, so going on starts at the first of
  // these and going back at the last.
  EXPECT_EQ(boxes->GetNextBox(iron), kOld) << "the last one has just been opened";
  EXPECT_EQ(boxes->GetLastBox(iron), kSilver);
}

TEST_F(PrizeStoresTest, WhatIsRefusedLocksNothing) {
  Boxes({Kind(kOld, 1, 1)});
  boxes->isOpening = true;
  Response_TreasureBox_Open opened;
  opened.errorCode = 7;
  Answer(opened);
  EXPECT_FALSE(boxes->isOpening);
  boxes->isOpening = true;
  NetworkEvent::inst()->OnFailed(Response_TreasureBox_Open::wCmd);
  EXPECT_FALSE(boxes->isOpening);
  EXPECT_EQ(boxes->GetDataByBoxId(kOld)->count, 1);
  // Replies with nothing filled in count as refusals too: two from the boxes and two from the
  // wheel make 4.
  Answer(Response_User_Lottery());
  Answer(Response_Jackpot_Refresh());
  EXPECT_EQ(refused, 4) << "each time the player is told";
  EXPECT_TRUE(wheel->GetLotteryDatas().empty());
}

TEST_F(PrizeStoresTest, TheWheelKeepsTheLatestWins) {
  int kept = int(WorldPar(Par::WheelWinsOfAll));
  Response_Jackpot_Data data;
  data.prizeBaseData = {Prize(0, kTicket)};
  // These fill everybody's list up to its limit. With a limit of 3 the times 0, 1 and 2 are in it;
  // the news adds 3, the oldest falls out at the front, and 1 to 3 remain.
  for (int i = 0; i < kept; ++i) data.recording.push_back({i, kTicket, 0, "", 0, 1, 0});
  data.recording.push_back({0, kTicket, 0, "", 2, 1, 0});
  Answer(data);
  Response_Roulette_Recording news;
  news.recording = {{kept, kTicket, 0, "", 0, 1, 0}, {kept, kTicket, 0, "", 1, 1, 0}};
  Answer(news);
  auto everybody = wheel->GetRecordingByType(kLotteryType::World);
  ASSERT_THAT(everybody, SizeIs(kept));
  EXPECT_EQ(everybody.front().recordingTime, 1);
  EXPECT_EQ(everybody.back().recordingTime, kept);
  EXPECT_THAT(wheel->GetRecordingByType(kLotteryType::Myself), SizeIs(1));
}

TEST_F(PrizeStoresTest, StagesAndWorkersWaitToBeTold) {
  Response_User_LotteryTenth won;
  // Two prizes are workers, of type 14. The store remembers the first, and the sector that it came
  // from is marked as won.
  won.prizeBaseData = {Prize(3, kTicket), Prize(4, kLetter, 14), Prize(5, kLetter + 1, 14)};
  won.prizedPropsCount = 10;
  won.grandTotal = Stage(11);
  Answer(won);
  EXPECT_EQ(wheel->waitWorkerId, kLetter) << "the first one";
  EXPECT_EQ(wheel->GetCorrespodingBoxNumData(4)->prizeState, 1);

  Response_Cumulative_Reward claimed;
  claimed.grandTotalNum = 10;
  claimed.grandTotal = Stage(11);
  claimed.nextGrandTotal = Stage(12, kIron);
  Answer(claimed);
  EXPECT_EQ(wheel->curCumulativeData.uid, 12);
  // The stage that was next is now claimed itself. Nobody empties tempList in between, so it
  // gathers stage 11 with ticket and stone, then stage 12 with ticket, iron and stone.
  claimed.grandTotal = claimed.nextGrandTotal;
  claimed.nextGrandTotal = Stage(13);
  Answer(claimed);
  std::vector<int> told;
  for (const ShowPopupData& reward : wheel->tempList) told.push_back(reward.itemId);
  EXPECT_THAT(told, ElementsAre(kTicket, kStone, kTicket, kIron, kStone)) << "of both stages";
}

TEST_F(PrizeStoresTest, OtherPrizesSayNothingNewOfTheFreeTurn) {
  Response_Jackpot_Data data;
  data.prizeBaseData = {Prize(0, kTicket)};
  data.freeState = 1;
  Answer(data);
  // Both flags are cleared by hand, so whichever point shows afterwards comes from the refresh
  // alone.
  wheel->singleIsNew = wheel->prizeIsNew = false;  // the player has looked
  Response_Jackpot_Refresh others;
  others.prizeBaseData = {Prize(0, kStone)};
  others.JackpotDataRefresh.prizePoolStatus = 1;
  Answer(others);
  EXPECT_FALSE(wheel->hasSingleRedPoint());
  EXPECT_TRUE(wheel->hasRefreshRedPoint());
}

TEST_F(PrizeStoresTest, ThePoolsTimeEndsOnce) {
  Response_Jackpot_Data data;
  data.prizeBaseData = {Prize(0, kTicket)};
  data.zeroTime = 2;
  data.freeState = 1;
  Answer(data);
  EXPECT_TRUE(wheel->hasSingleRedPoint());
  // Sixty frames of 0.1 make 6, three times the pool's time of 2, so a timer that started over
  // would be counted more than once.
  for (int i = 0; i < 60; ++i) World::Frame(0.1);
  EXPECT_EQ(heard["TIMEIS_OK"], 1);
}

}  // namespace
}  // namespace game
