/*
 * Describes how an advert is started, ended and counted. The start's answer gives an adId, and the
 * request at the end has a field for it beside the type. The counters per type come only with
 * Response_AD_UserData.
 */
#pragma once
#include "client/messages/Message.h"

namespace game {

// The counters of one kind of advert.
struct OneAdInfo {
  int adType = 0;
  int adCount = 0;  // watched, and nothing had for it yet
  int adTotalCount = 0;
  int adDayRemain = 0;
  int vipCount = 0;
  int vipTotalCount = 0;
  int vipDayRemain = 0;
};

struct Request_AD_Start : HttpMsgRqstBase {
  static constexpr int wCmd = 12300;
  int adType = 0;
};

struct Response_AD_Start : HttpMsgRspdBase {
  static constexpr int wCmd = 12301;
  int adType = 0;
  std::string adId;
};

struct Request_AD_End : HttpMsgRqstBase {
  static constexpr int wCmd = 12302;
  int adType = 0;
  std::string adId;
  std::string option1;
  std::string option2;
  std::string option3;
  std::string option4;
  std::string option5;
};

// Tells the type alone; whoever needs the new counters has to ask for the user data.
struct Response_AD_End : HttpMsgRspdBase {
  static constexpr int wCmd = 12303;
  int adType = 0;
};

struct Request_AD_UserData : HttpMsgRqstBase {
  static constexpr int wCmd = 12304;
  int none = 0;
};

struct Response_AD_UserData : HttpMsgRspdBase {
  static constexpr int wCmd = 12305;
  int adLevel = 0;
  std::vector<OneAdInfo> adList;
};

}  // namespace game
