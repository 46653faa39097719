#pragma once
#include "client/messages/Message.h"
#include "client/messages/RoleDress.h"

namespace game {

// Logs in by the stored account token, or makes an account on a new device.
struct Request_User_Login : HttpMsgRqstBase {
  static constexpr int wCmd = 10100;
  int platform = 0;
  int osType = 0;
  std::string libCode;
  std::string appVer;
  std::string resVer;
  SECRET std::string deviceId;
  SECRET std::string accountToken;
  std::string account;
  std::string platformUid;
  SECRET std::string platformToken;
  std::string platformChannel;
};

// The account, and the request key `k1` of this session.
struct Response_User_Login : HttpMsgRspdBase {
  static constexpr int wCmd = 10101;
  std::string account;
  std::string userId;
  std::string nickName;
  SECRET std::string accountToken;
  int bindingType = 0;
  std::string bindingId;
  int bindingClaimState = 0;
  int isNewUser = 0;
  SECRET std::string k1;
};

// Creates the player's character.
struct Request_User_Create : HttpMsgRqstBase {
  static constexpr int wCmd = 10102;
  std::string nickName;
  int gender = 0;
  RoleDress userDress;
};

struct Response_User_Create : HttpMsgRspdBase {
  static constexpr int wCmd = 10103;
  std::string account;
  std::string userId;
};

}  // namespace game
