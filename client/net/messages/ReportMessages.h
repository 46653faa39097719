#pragma once
#include "client/explore/messages/CombatReport.h"
#include "client/net/Message.h"

namespace game {

// A command typed by a developer.
struct Request_Gm_Command : HttpMsgRqstBase {
  static constexpr int wCmd = 10050;
  std::string command;
};

// A fight to play as a test.
struct Response_Gm_Command : HttpMsgRspdBase {
  static constexpr int wCmd = 10051;
  CombatReport testReport;
};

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

}  // namespace game
