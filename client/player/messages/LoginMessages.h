#pragma once
#include "client/characters/messages/RoleDress.h"
#include "client/net/Message.h"
#include "client/player/messages/UserRecords.h"

namespace game {

// One counted action of the player.
struct OneBehavior {
  std::string userId;
  int optionTime = 0;
  int type = 0;
  std::string optionName;
  std::string param;
};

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

// Reports counted actions.
struct Request_User_BehaviorCounter : HttpMsgRqstBase {
  static constexpr int wCmd = 10157;
  std::vector<OneBehavior> list;
};

struct Response_User_BehaviorCounter : HttpMsgRspdBase {
  static constexpr int wCmd = 10158;
};

}  // namespace game
