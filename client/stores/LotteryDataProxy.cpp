/*
 * Turns the server's answers about the prize wheel into state that windows read, and announces
 * changes through signals and events. Init binds a handler to each kind of answer. A handler drops
 * an answer with an error code, and otherwise stores counters, countdowns and prizes before it
 * announces them, so listeners read the new state. Prizes merge into the wheel by sector, while
 * the reward stage is replaced as a whole.
 */
#include "client/stores/LotteryDataProxy.h"

#include <ranges>

#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/messages/OfferKinds.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/PrizesToCome.h"

namespace game {
namespace {

using WheelEvents = GameEventType::LotteryEvent;

constexpr const char *kNoTurn = "转盘没有转动，请重试", *kNoOthers = "奖品没有更换，请重试";

// Records are appended at the end, so the oldest are cut from the front: with a limit of 50, a
// list of 53 loses its first 3. A limit below zero counts as zero, since turning a negative float
// into size_t is undefined.
void KeepLatest(LotteryDataProxy::Records& records, Par most) {
  size_t kept = size_t(std::max(0.0f, WorldPar(most)));
  if (records.size() > kept) records.erase(records.begin(), records.end() - ptrdiff_t(kept));
}

}  // namespace

void LotteryData::setData(const JackpotData& data) {
  type = data.type;
  rarity = data.rarity;
  name = data.name;
  itemId = data.prizeId;
  itemNum = data.prizeCount;
  prizeState = data.prizeState;
  index = data.boxNum;
  itemConfig = ItemconfigManager::inst()->GetConfig(itemId);
}

ShowPopupData::ShowPopupData(int id, int num)
    : itemId(id), itemNum(num), itemConfig(ItemconfigManager::inst()->GetConfig(id)) {}

void LotteryDataProxy::Init() {
  Clear();
  // Makes the fallback for a request that got no answer. The handlers pass the same text to Refuse
  // when the server declines, so the player reads one message for both.
  auto tell = [this](const char* text) { return Bind(this, [=, this] { Refuse(text); }); };
  OnReply(this, &LotteryDataProxy::GetJackpotData);
  OnReply(this, &LotteryDataProxy::JackDataRefresh, tell(kNoOthers));
  OnReply(this, &LotteryDataProxy::GetSingleLottery, tell(kNoTurn));
  OnReply(this, &LotteryDataProxy::GetLenthLottery, tell(kNoTurn));
  OnReply(this, &LotteryDataProxy::GetCumulativeRewardData);
  OnReply(this, &LotteryDataProxy::GetRecordingData);
  OnReply(this, &LotteryDataProxy::SetLotteryText);
}

void LotteryDataProxy::Clear() {
  jackpotDic.clear();
  curCumulativeData = {};
  worldRecords.clear();
  selfRecords.clear();
  tempList.clear();
  lotteryCount = waitWorkerId = prizePoolState = singleFreeState = 0;
  singleIsNew = prizeIsNew = false;
  nextPrizes.Clear();
  nextTurn.Clear();
}

// ---- What windows ask

std::vector<LotteryData> LotteryDataProxy::GetLotteryDatas() const {
  auto all = std::views::values(jackpotDic);
  return {all.begin(), all.end()};
}

std::optional<LotteryData> LotteryDataProxy::GetCorrespodingBoxNumData(int boxNum) const {
  auto found = jackpotDic.find(boxNum);
  return found == jackpotDic.end() ? std::nullopt : std::optional(found->second);
}

LotteryDataProxy::Records LotteryDataProxy::GetRecordingByType(kLotteryType type) const {
  return type == kLotteryType::World ? worldRecords : type == kLotteryType::Myself ? selfRecords : Records();
}

// ---- Parts of the answers

void LotteryDataProxy::AddLotteryData(const JackpotData& data) { jackpotDic[data.boxNum].setData(data); }

// Sectors that the list does not name keep their prizes, so the answer to a single turn can pass
// just what was won and leave the rest of the wheel alone.
void LotteryDataProxy::SetLotteryJackpotData(const std::vector<JackpotData>& prizes,
                                             const GrandTotal& stage) {
  for (const JackpotData& prize : prizes) AddLotteryData(prize);
  GetCumulativeData(stage);
}

// Stores the stage as well as returning it. The reference is to curCumulativeData itself, so the
// next call changes what an earlier caller sees; copy it to keep it.
const CumulativeRewardData& LotteryDataProxy::GetCumulativeData(const GrandTotal& stage) {
  CumulativeRewardData data(stage.id);
  data.sequence = stage.rewardSequence;
  data.cumulative_times = stage.cumulativeTimes;
  data.reward_type1 = stage.rewardType1;
  data.reward_type2 = stage.rewardType2;
  data.reward_type3 = stage.rewardType3;
  data.reward_name1 = stage.rewardName1;
  data.reward_name2 = stage.rewardName2;
  data.reward_name3 = stage.rewardName3;
  data.reward_item_id1 = stage.rewardItemId1;
  data.reward_item_id2 = stage.rewardItemId2;
  data.reward_item_id3 = stage.rewardItemId3;
  data.reward_item_num1 = stage.rewardItemNum1;
  data.reward_item_num2 = stage.rewardItemNum2;
  data.reward_item_num3 = stage.rewardItemNum3;
  return curCumulativeData = data;
}

void LotteryDataProxy::InitExhibitionData(const Records& list, bool resetList) {
  if (resetList) worldRecords.clear(), selfRecords.clear();
  for (const Recording& record : list) {
    // With resetList, a record that is neither World nor Myself is dropped; without it, such a
    // record counts as the player's own.
    if (record.type == int(kLotteryType::World))
      worldRecords.push_back(record);
    else if (!resetList || record.type == int(kLotteryType::Myself))
      selfRecords.push_back(record);
  }
  KeepLatest(worldRecords, Par::WheelWinsOfAll);
  KeepLatest(selfRecords, Par::OwnWheelWins);
}

// Only raises the flags: a state that falls back to 0 leaves them up, and the red point goes out
// because it needs state and flag together. Both states must be stored before the call.
void LotteryDataProxy::MarkNews() {
  singleIsNew = singleIsNew || singleFreeState == 1;
  prizeIsNew = prizeIsNew || prizePoolState != 0;
}

// Restarts both countdowns, which raise TIMEIS_OK when they end. singleFreeState must be stored
// before the call: at 1 a turn is already free, so its countdown raises nothing. Await(3600, 0)
// arms the one for the prizes alone.
void LotteryDataProxy::Await(int prizes, int turn) {
  auto ask = [] { Trigger(WheelEvents::TIMEIS_OK); };
  nextPrizes.Set(prizes);
  nextTurn.Set(turn);
  if (prizes > 0) nextPrizes.Then(ask);
  if (turn > 0 && singleFreeState != 1) nextTurn.Then(ask);
}

// ---- Answers; one that was refused or brings nothing changes nothing

void LotteryDataProxy::GetJackpotData(const Reply<Response_Jackpot_Data>& reply) {
  if (reply->errorCode || reply->prizeBaseData.empty()) return;
  prizePoolState = reply->prizePoolStatus;
  singleFreeState = reply->freeState;
  gemConsume = reply->gemConsume;
  lotteryCount = reply->grandTotalNum;
  Await(reply->zeroTime, reply->freeTime);
  InitExhibitionData(reply->recording, true);
  SetLotteryJackpotData(reply->prizeBaseData, reply->grandTotal);
  MarkNews();
  onFilled.Fire();
}

void LotteryDataProxy::JackDataRefresh(const Reply<Response_Jackpot_Refresh>& reply) {
  if (reply->errorCode || reply->prizeBaseData.empty()) return Refuse(kNoOthers);
  gemConsume = reply->JackpotDataRefresh.gemConsume;
  prizePoolState = reply->JackpotDataRefresh.prizePoolStatus;
  // Await sets both countdowns, so the turn's is handed its own remaining seconds: with 90 left it
  // is set to 90 again.
  Await(reply->JackpotDataRefresh.zeroTime, nextTurn.Left());
  for (const JackpotData& prize : reply->prizeBaseData) AddLotteryData(prize);
  prizeIsNew = prizeIsNew || prizePoolState != 0;  // of the turn nothing new is known
  Trigger(WheelEvents::LOTTERY_DATA);
  Tell("RefreshUI_WelfareContent", EGiftPage::Wheel);
}

// Shared end of both kinds of turn; type is 0 from GetSingleLottery and 1 from GetLenthLottery.
// Wheel, kept prizes and waitWorkerId are up to date before the event goes out.
void LotteryDataProxy::TakePrizes(const std::vector<JackpotData>& prizes, const GrandTotal& stage, int type) {
  SetLotteryJackpotData(prizes, stage);
  for (const JackpotData& prize : prizes)
    PrizesToCome::Keep(PrizesToCome::kWheel, prize.prizeId, prize.prizeCount);
  // Picks the first craftsman by the type field. Without one, waitWorkerId keeps its value, so a
  // worker still to be shown is not lost.
  auto worker = std::ranges::find(prizes, int(ItemType::Craftsman), &JackpotData::type);
  if (worker != prizes.end()) waitWorkerId = worker->prizeId;
  Trigger(WheelEvents::SINGLE_LOTTERY_COM, prizes, type);
}

void LotteryDataProxy::GetSingleLottery(const Reply<Response_User_Lottery>& reply) {
  if (reply->errorCode || reply->prizeBaseData.empty()) return Refuse(kNoTurn);
  lotteryCount = reply->prizedPropsCount;
  singleFreeState = reply->freeState;
  Await(nextPrizes.Left(), reply->freeTime);
  TakePrizes(reply->prizeBaseData, reply->grandTotal, 0);
}

// Unlike a single turn, this leaves singleFreeState and both countdowns as they are.
void LotteryDataProxy::GetLenthLottery(const Reply<Response_User_LotteryTenth>& reply) {
  if (reply->errorCode || reply->prizeBaseData.empty()) return Refuse(kNoTurn);
  lotteryCount = reply->prizedPropsCount;
  TakePrizes(reply->prizeBaseData, reply->grandTotal, 1);
}

void LotteryDataProxy::GetCumulativeRewardData(const Reply<Response_Cumulative_Reward>& reply) {
  if (reply->errorCode || !reply->grandTotal.id) return;
  lotteryCount = reply->grandTotalNum;
  // A copy is needed: the second call overwrites curCumulativeData with the next stage, and the
  // rewards below must come from the claimed one.
  CumulativeRewardData claimed = GetCumulativeData(reply->grandTotal);
  GetCumulativeData(reply->nextGrandTotal);
  size_t known = tempList.size();  // those of another stage may still wait
  tempList.emplace_back(claimed.reward_item_id1, claimed.reward_item_num1);
  if (claimed.reward_item_id2 != -1) tempList.emplace_back(claimed.reward_item_id2, claimed.reward_item_num2);
  if (claimed.reward_item_id3 != -1) tempList.emplace_back(claimed.reward_item_id3, claimed.reward_item_num3);
  // Starts at known so that rewards already waiting are not kept twice. With 2 waiting and 2
  // claimed, the size is 4 and just entries 2 and 3 are kept.
  for (size_t i = known; i < tempList.size(); ++i)
    PrizesToCome::Keep(PrizesToCome::kStages, tempList[i].itemId, tempList[i].itemNum);
  onStageClaimed.Fire();
}

void LotteryDataProxy::GetRecordingData(const Reply<Response_Roulette_Recording>& reply) {
  if (!reply->errorCode) InitExhibitionData(reply->recording, false);
}

void LotteryDataProxy::SetLotteryText(const Reply<Response_Prize_Free>& reply) {
  if (reply->errorCode) return;
  prizePoolState = reply->prizePoolStatus;
  singleFreeState = reply->freeState;
  gemConsume = reply->gemConsume;
  Await(reply->zeroTime, reply->freeTime);
  Trigger(WheelEvents::FREELOTERRY_OK);
  Tell("WelfareLottery_refreshBtnTx");
  MarkNews();
}

}  // namespace game
