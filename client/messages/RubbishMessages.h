#pragma once
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"

namespace game {

// Something dropped on the street and what it gives; no item stands for no drop.
struct OneRubbish {
  int rubbishId = 0;
  OneRewardItem item;
};

struct RubbishList {
  std::vector<OneRubbish> rubbishList;
};

// Pushed: everything that lies on the street.
struct Response_Rubbish_List : HttpMsgRspdBase {
  static constexpr int wCmd = 11900;
  int nextRefreshTime = 0;
  RubbishList rubbishList;
};

// Asks for the next drop. Its answer has the same command.
struct Request_Rubbish_Refresh : HttpMsgRqstBase {
  static constexpr int wCmd = 11901;
  int none = 0;
};

struct Response_Rubbish_Refresh : HttpMsgRspdBase {
  static constexpr int wCmd = 11901;
  int nextRefreshTime = 0;
  OneRubbish oneRubbish;
};

struct Request_Rubbish_Claimed : HttpMsgRqstBase {
  static constexpr int wCmd = 11902;
  int rubbishId = 0;
};

struct Response_Rubbish_Claimed : HttpMsgRspdBase {
  static constexpr int wCmd = 11903;
  int nextRefreshTime = 0;
  OneRubbish oneRubbish;
};

}  // namespace game
