/*
 * Carries the prize wheel: its prizes, the refresh of the pool, single and tenfold spins, the
 * stage rewards and the lists of wins. Response_Jackpot_Data brings the full state, and the later
 * answers only parts of it, so a client has to merge them into what it holds. The pushed 11810
 * breaks the row of pairs, which makes 11811 a request and 11812 its answer.
 */
#pragma once
#include "client/messages/Message.h"

namespace game {

// One prize of the wheel.
struct JackpotData {
  // Counts from 1, so a rarity of 0, the default, is none of these.
  enum Rarity { kCommon = 1, kRare, kVeryRare };

  int id = 0;
  int prizeId = 0;
  int prizeCount = 0;
  int type = 0;
  int rarity = 0;
  std::string name;
  int prizeState = 0;
  int boxNum = 0;
};

// The pool of prizes after a refresh.
struct JackpotDataRefresh {
  int zeroTime = 0;
  int prizePoolStatus = 0;
  int gemConsume = 0;
};

// Who has won: anybody, or the player.
enum class kLotteryType { World, Myself, max };

// One line of the lists of wins.
struct Recording {
  int recordingTime = 0;
  int recordingContent = 0;
  int recordingType = 0;
  std::string name;
  // World is 0, so a win of that type travels without this field.
  int type = 0;  // kLotteryType
  int count = 0;
  int quality = 0;
};

// One stage of the rewards for many spins.
struct GrandTotal {
  int id = 0;
  int rewardGroup = 0;
  int rewardSequence = 0;
  int cumulativeTimes = 0;
  // Three rewards lie flat, each as type, name, item id and number. After the four fields above,
  // they take the places 5 to 8, 9 to 12 and 13 to 16, so a fourth one has to go behind them.
  int rewardType1 = 0;
  std::string rewardName1;
  int rewardItemId1 = 0;
  int rewardItemNum1 = 0;
  int rewardType2 = 0;
  std::string rewardName2;
  int rewardItemId2 = 0;
  int rewardItemNum2 = 0;
  int rewardType3 = 0;
  std::string rewardName3;
  int rewardItemId3 = 0;
  int rewardItemNum3 = 0;
};

struct Request_Jackpot_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 11800;
  int uid = 0;
};

struct Response_Jackpot_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 11801;
  std::vector<JackpotData> prizeBaseData;
  int group = 0;
  int prizePoolStatus = 0;
  int zeroTime = 0;
  int freeTime = 0;
  int freeState = 0;
  int gemConsume = 0;
  int grandTotalNum = 0;
  int props = 0;
  std::vector<Recording> recording;
  GrandTotal grandTotal;
  GrandTotal nextGrandTotal;
};

struct Request_Jackpot_Refresh : HttpMsgRqstBase {
  static constexpr int wCmd = 11802;
  int gem = 0;
  int useType = 0;
};

struct Response_Jackpot_Refresh : HttpMsgRspdBase {
  static constexpr int wCmd = 11803;
  // The field bears the name of its type, so the type needs the game:: in front to stay distinct
  // within the class.
  game::JackpotDataRefresh JackpotDataRefresh;
  std::vector<JackpotData> prizeBaseData;
  GrandTotal grandTotal;
};

struct Request_User_Lottery : HttpMsgRqstBase {
  static constexpr int wCmd = 11804;
  int money = 0;
};

struct Response_User_Lottery : HttpMsgRspdBase {
  static constexpr int wCmd = 11805;
  std::vector<JackpotData> prizeBaseData;
  int prizedPropsCount = 0;
  GrandTotal grandTotal;
  // The free spin's state is renewed here, but Response_User_LotteryTenth has neither of these two
  // fields.
  int freeTime = 0;
  int freeState = 0;
};

struct Request_User_LotteryTenth : HttpMsgRqstBase {
  static constexpr int wCmd = 11806;
  int money = 0;
};

struct Response_User_LotteryTenth : HttpMsgRspdBase {
  static constexpr int wCmd = 11807;
  std::vector<JackpotData> prizeBaseData;
  int prizedPropsCount = 0;
  GrandTotal grandTotal;
};

struct Request_Cumulative_Reward : HttpMsgRqstBase {
  static constexpr int wCmd = 11808;
  int rewardId = 0;
};

struct Response_Cumulative_Reward : HttpMsgRspdBase {
  static constexpr int wCmd = 11809;
  int grandTotalId = 0;
  int grandTotalNum = 0;
  GrandTotal grandTotal;
  // As in Response_Jackpot_Data, the next stage comes with the current one; the answers to spins
  // bring only grandTotal.
  GrandTotal nextGrandTotal;
};

// Pushed: new wins.
struct Response_Roulette_Recording : HttpMsgRspdBase {
  static constexpr int wCmd = 11810;
  std::vector<Recording> recording;
};

// Asks for the state of the free spin and of the pool.
struct Request_Prize_Free : HttpMsgRqstBase {
  static constexpr int wCmd = 11811;
};

struct Response_Prize_Free : HttpMsgRspdBase {
  static constexpr int wCmd = 11812;
  // Stands before freeTime here, but after it in Response_Jackpot_Data and Response_User_Lottery,
  // so the places differ between the classes.
  int freeState = 0;
  int prizePoolStatus = 0;
  int zeroTime = 0;
  int freeTime = 0;
  int gemConsume = 0;
};

}  // namespace game
