#pragma once
#include "client/messages/Message.h"
#include "client/messages/RoleDress.h"

namespace game {

// One line of chat.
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
