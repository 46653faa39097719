#pragma once
#include "client/messages/Message.h"
#include "client/messages/UserRecords.h"

namespace game {

// Asks whether a platform account belongs to a game account already.
struct Request_User_BindingQuery : HttpMsgRqstBase {
  static constexpr int wCmd = 10070;
  int platform = 0;
  int osType = 0;
  std::string platformUid;
  SECRET std::string platformToken;
};

struct Response_User_BindingQuery : HttpMsgRspdBase {
  static constexpr int wCmd = 10071;
  int isBinding = 0;
  UserData alreadyBindingUser;
  SECRET std::string alreadyBindingAccountToken;
};

// Binds the game account to a platform account.
struct Request_User_Binding : HttpMsgRqstBase {
  static constexpr int wCmd = 10072;
  int platform = 0;
  int osType = 0;
  std::string platformUid;
  SECRET std::string platformToken;
  std::string platformUserName;
};

struct Response_User_Binding : HttpMsgRspdBase {
  static constexpr int wCmd = 10073;
  int bindingType = 0;
  std::string bindingId;
  int bindingClaimState = 0;
};

// Claims the reward for the first binding.
struct Request_User_BindingClaim : HttpMsgRqstBase {
  static constexpr int wCmd = 10074;
  int none = 0;
};

struct Response_User_BindingClaim : HttpMsgRspdBase {
  static constexpr int wCmd = 10075;
  int bindingType = 0;
  std::string bindingId;
  int bindingClaimState = 0;
};

}  // namespace game
