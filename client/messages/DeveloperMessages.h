#pragma once
#include "client/messages/CombatReport.h"
#include "client/messages/Message.h"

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

}  // namespace game
