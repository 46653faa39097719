#pragma once
#include "client/messages/Message.h"

namespace game {

// Reports an error of the client.
struct Request_Client_Error : HttpMsgRqstBase {
  static constexpr int wCmd = 10060;
  std::string userId;
  std::string ver;
  std::string err;
  int osType = 0;
  std::string stackTrack;
};

struct Response_Client_Error : HttpMsgRspdBase {
  static constexpr int wCmd = 10061;
};

// Pushed: an event for the analytics.
struct Response_Client_Af : HttpMsgRspdBase {
  static constexpr int wCmd = 10062;
  std::string eventName;
  int eventArg = 0;
};

// The same before the login.
struct Request_Client_Error2 : HttpMsgRqstBase {
  static constexpr int wCmd = 10063;
  std::string userId;
  std::string ver;
  std::string err;
  int osType = 0;
  std::string stackTrack;
};

struct Response_Client_Error2 : HttpMsgRspdBase {
  static constexpr int wCmd = 10064;
};

// Pushed: a notice.
struct Response_Notify : HttpMsgRspdBase {
  static constexpr int wCmd = 10096;
  std::string text;
};

// One counted action of the player.
struct OneBehavior {
  std::string userId;
  int optionTime = 0;
  int type = 0;
  std::string optionName;
  std::string param;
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
