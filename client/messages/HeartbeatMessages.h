/*
 * Carries the recurring exchange with the server in two separate pairs, 10090 with 10091 and 10097
 * with 10098. Values that go both ways have the same name in request and response but not the same
 * key, since a key comes from a field's place: ver1 is "n" in Request_Heartbeat and "a1" in
 * Response_Heartbeat. They have to be carried over field by field, not as text.
 */
#pragma once
#include "client/messages/Message.h"

namespace game {

// Keeps the login alive; sends the cursor values of the last answer back.
struct Request_Heartbeat : HttpMsgRqstBase {
  static constexpr int wCmd = 10090;
  std::string appVer;
  std::string resVer;
  int heartbeat = 0;
  std::string unionId;
  int lastDay = 0;
  int onlineTime = 0;
  int mailTime = 0;
  int chatIndex = 0;
  int raceLampIndex = 0;
  int activityBuffVersion = 0;
  std::string verStr;
  int ver1 = 0;
  int ver2 = 0;
  int ver3 = 0;
  int ver4 = 0;
  int ver5 = 0;
  int ver6 = 0;
  int ver7 = 0;
  int ver8 = 0;
  int ver9 = 0;
  int ver10 = 0;
};

// A flag of 1 announces new data of its kind.
struct Response_Heartbeat : HttpMsgRspdBase {
  static constexpr int wCmd = 10091;
  int heartbeat = 0;
  int lastDay = 0;
  int onlineTime = 0;
  int mailTime = 0;
  int chatIndex = 0;
  int raceLampIndex = 0;
  int newChatEvent = 0;
  int newMailEvent = 0;
  int newShopperEvent = 0;
  int newDesignEvent = 0;
  int newMarketEvent = 0;
  int newUnionEvent = 0;
  int newUnionScienceEvent = 0;
  int newUnionSkillEvent = 0;
  int newUnionBuildEvent = 0;
  int newUnionHelpEvent = 0;
  int newUnionTaskEvent = 0;
  int newUnionOperatingActivityEvent = 0;
  int newUnionGoldCastleEvent = 0;
  int activityBuffVersion = 0;
  std::string verStr;
  int ver1 = 0;
  int ver2 = 0;
  int ver3 = 0;
  int ver4 = 0;
  int ver5 = 0;
  int ver6 = 0;
  int ver7 = 0;
  int ver8 = 0;
  int ver9 = 0;
  int ver10 = 0;
  // The 32nd field, which takes "ab", the last key there is, so nothing more fits into this
  // response. Moved up to the other flags, it would shift the keys from activityBuffVersion on.
  int newSystemMsgEvent = 0;
};

// The script layer's own heartbeat.
struct Request_Heartbeat2 : HttpMsgRqstBase {
  static constexpr int wCmd = 10097;
  int heartbeat = 0;
  std::string unionId;
  int ver1 = 0;
  int unionFightPoint = 0;
  int dragonEndTime = 0;
};

struct Response_Heartbeat2 : HttpMsgRspdBase {
  static constexpr int wCmd = 10098;
  int heartbeat = 0;
  int newPointActivity2Event = 0;
  int newDragonActivityEvent = 0;
  int newUnionNoticeEvent = 0;
  // Is "j" here and "e" in the request.
  int ver1 = 0;
  int dragonEndTime = 0;
};

}  // namespace game
