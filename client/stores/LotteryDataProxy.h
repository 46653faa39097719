#pragma once
#include "client/config/ItemConfig.h"
#include "client/core/Dictionary.h"
#include "client/core/IDataModelProx.h"
#include "client/core/Moment.h"
#include "client/messages/PrizeMessages.h"
#include "client/net/NetworkEvent.h"
#include "engine/reflect/Property.h"

namespace game {

// One sector of the prize wheel.
struct LotteryData {
  int type = 0;  // ItemType
  int rarity = 0;
  std::string name;
  int itemId = 0, itemNum = 0;
  int prizeState = 0;  // 1: it has been won
  int index = 0;
  const game::itemConfig* itemConfig = nullptr;

  void setData(const JackpotData& data);
};

// What the player gets for a number of turns.
struct CumulativeRewardData {
  int uid = 0;
  int sequence = 0;  // its place in its group, from 1
  int cumulative_times = 0;
  int reward_type1 = 0, reward_type2 = 0, reward_type3 = 0;
  std::string reward_name1, reward_name2, reward_name3;
  int reward_item_id1 = 0, reward_item_id2 = 0, reward_item_id3 = 0;  // -1: none
  int reward_item_num1 = 0, reward_item_num2 = 0, reward_item_num3 = 0;

  CumulativeRewardData() = default;
  explicit CumulativeRewardData(int id) : uid(id) {}
};

// A reward that waits to be shown.
struct ShowPopupData {
  int itemId = 0, itemNum = 0;
  const game::itemConfig* itemConfig = nullptr;

  ShowPopupData() = default;
  ShowPopupData(int id, int num);
};

// The prize wheel: its prizes by their sectors, who has won what, and the rewards for many turns.
class LotteryDataProxy : public TSingletonHotfix<LotteryDataProxy>, public IDataModelProx {
  SCRIPTED
 public:
  using Records = std::vector<Recording>;

  void Init() override;
  void Clear() override;

  PROPERTY virtual int LotteryCount() const { return lotteryCount; }
  PROPERTY virtual bool hasSingleRedPoint() const { return singleFreeState == 1 && singleIsNew; }
  PROPERTY virtual bool hasRefreshRedPoint() const { return prizePoolState != 0 && prizeIsNew; }

  virtual std::vector<LotteryData> GetLotteryDatas() const;
  // None when that sector is empty.
  virtual std::optional<LotteryData> GetCorrespodingBoxNumData(int boxNum) const;
  virtual Records GetRecordingByType(kLotteryType type) const;
  virtual void AddLotteryData(const JackpotData& data);
  virtual void SetLotteryJackpotData(const std::vector<JackpotData>& prizes, const GrandTotal& stage);
  virtual const CumulativeRewardData& GetCumulativeData(const GrandTotal& stage);
  virtual void InitExhibitionData(const Records& list, bool resetList);

  CumulativeRewardData curCumulativeData;
  int prizePoolState = 0;               // not 0: other prizes can be had for nothing
  int singleFreeState = 0;              // 1: so can a turn
  Moment nextPrizes, nextTurn;          // when these come
  int gemConsume = 0;                   // what other prizes cost
  int waitWorkerId = 0;                 // the letter of a worker who was won and is still to be shown
  std::vector<ShowPopupData> tempList;  // rewards of a stage that are still to be shown
  bool singleIsNew = false, prizeIsNew = false;

  // No turn or no other prizes: refused, or the answer got lost. What to tell the player.
  Signal<std::string> onRefused;
  Signal<> onStageClaimed;
  // The server has told all of it anew.
  Signal<> onFilled;

  // ---- For scripts
  PROPERTY virtual int prizeCoolTime() const { return nextPrizes.Left(); }
  PROPERTY virtual int prizeEndTime() const { return nextPrizes.Time(); }
  PROPERTY virtual int singleFreeTime() const { return nextTurn.Left(); }
  PROPERTY virtual int singleEndTime() const { return nextTurn.Time(); }

 private:
  virtual void GetJackpotData(const Reply<Response_Jackpot_Data>& reply);
  virtual void JackDataRefresh(const Reply<Response_Jackpot_Refresh>& reply);
  virtual void GetSingleLottery(const Reply<Response_User_Lottery>& reply);
  virtual void GetLenthLottery(const Reply<Response_User_LotteryTenth>& reply);
  virtual void GetCumulativeRewardData(const Reply<Response_Cumulative_Reward>& reply);
  virtual void GetRecordingData(const Reply<Response_Roulette_Recording>& reply);
  virtual void SetLotteryText(const Reply<Response_Prize_Free>& reply);

  virtual void Refuse(const std::string& text) { onRefused.Fire(text); }
  virtual void TakePrizes(const std::vector<JackpotData>& prizes, const GrandTotal& stage, int type);
  // Seconds until each of them.
  virtual void Await(int prizes, int turn);
  virtual void MarkNews();

  int lotteryCount = 0;                     // turns towards the next stage
  Dictionary<int, LotteryData> jackpotDic;  // by sector
  Records worldRecords, selfRecords;        // the latest last
};

}  // namespace game
