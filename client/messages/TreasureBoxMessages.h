/*
 * Lists a player's treasure boxes and opens them. The list has one TreasureBox for each kind.
 * Opening names the kind by boxGroupId and returns its record along with the items won, so the
 * client can replace the old record without fetching the list again.
 */
#pragma once
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"

namespace game {

// An item that only this kind of box holds.
struct ExclusiveData {
  int itemId = 0;
  int isUnlock = 0;
};

// One kind of treasure box.
struct TreasureBox {
  int boxGroupId = 0;
  int boxItemId = 0;
  int boxCount = 0;
  int keyId = 0;
  int keyCount = 0;
  int costGem = 0;
  std::vector<ExclusiveData> exclusiveData;
};

struct Request_TreasureBox_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 11500;
};

struct Response_TreasureBox_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 11501;
  std::vector<TreasureBox> treasureBox;
};

struct Request_TreasureBox_Open : HttpMsgRqstBase {
  static constexpr int wCmd = 11502;
  int boxGroupId = 0;
  int useGem = 0;
};

struct Response_TreasureBox_Open : HttpMsgRspdBase {
  static constexpr int wCmd = 11503;
  // A single box, though the list reply has a vector under this name.
  TreasureBox treasureBox;
  std::vector<OneRewardItem> rewardItemList;
};

}  // namespace game
