#pragma once
#include "client/messages/Message.h"
#include "client/messages/RoleDress.h"

namespace game {

// Where a line belongs. Those of `RaceLamp` run across the screen.
enum class EChatChannel { World, RaceLamp, Union, System };

// What a line of `System` tells of its writer: the first field of its content, which "|" divides.
enum class ESystemMsgType {
  EnterUnion = 1,
  LeaveUnion,
  UnionHelp,           // the id and the name of whom he helped
  UnionBuildCost,      // building, gold
  UnionHighPriceSold,  // equipment, gold
  UnionMakeMastered,   // drawing
  UnionNotice          // the text, to its end
};

// What a line of `RaceLamp` is about, the same way.
enum class ERaceLampType {
  Prize = 1,  // of the wheel: item, count
  Notice      // 0, text
};

// One line of chat. What residents of the town say is a source text and its values, divided by "|".
struct ChatContent {
  int chatIndex = 0;
  int chatTime = 0;
  std::string userId;
  std::string nickName;
  int gender = 0;
  int level = 0;
  RoleDress roleDress;
  std::string content;
};

struct Request_Chat_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 10900;
  int chatChannel = 0;
  int chatIndex = 0;
  int unionChatIndex = 0;
  std::string unionId;
  int systemMsgIndex = 0;
};

struct Response_Chat_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 10901;
  int chatChannel = 0;
  std::vector<ChatContent> chatList;
};

struct Request_Chat_Send : HttpMsgRqstBase {
  static constexpr int wCmd = 10902;
  int chatChannel = 0;
  std::string content;
};

struct Response_Chat_Send : HttpMsgRspdBase {
  static constexpr int wCmd = 10903;
};

}  // namespace game
