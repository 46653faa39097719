#pragma once
#include "client/messages/Message.h"

namespace game {

// The money box.
struct PiggyBankData {
  int Id = 0;
  int currOrderIndex = 0;
  int piggyBankState = 0;
  int stateCoolTime = 0;
  int targetGoldCount = 0;
  int hasBeenStored = 0;
  int startMinLevel = 0;
};

// Asks for the money box; the answer is Response_PiggyBank_BaseData.
struct Request_PiggyBank_ClickData : HttpMsgRqstBase {
  static constexpr int wCmd = 10800;
  int level = 0;
};

struct Response_PiggyBank_BaseData : HttpMsgRspdBase {
  static constexpr int wCmd = 10801;
  PiggyBankData piggyBankData;
};

// Claims the full money box.
struct Request_PiggyBank_Props : HttpMsgRqstBase {
  static constexpr int wCmd = 10802;
  int receive = 0;
};

struct Response_PiggyBank_Props : HttpMsgRspdBase {
  static constexpr int wCmd = 10803;
  PiggyBankData piggyBankData;
  int rewardType = 0;
  int rewardId = 0;
  int rewardNum = 0;
};

}  // namespace game
