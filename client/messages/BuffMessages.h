/*
 * Declares the records and messages that carry buffs to the client, in two families: global buffs
 * numbered 117xx and timed ones numbered 129xx. A reply has the number after its request, as 11714
 * follows 11713, while a pushed message has no request of its own. Both families can deliver a
 * whole list or a single entry, so code that receives them must tell the two apart.
 */
#pragma once
#include "client/messages/Message.h"

namespace game {

// One timed buff.
struct TimelinessBuff {
  int buffUid = 0;
  int buffId = 0;
  int buffType = 0;
  int buffParam = 0;
  int startTime = 0;
  int endTime = 0;
  int buffState = 0;
  int activityTime = 0;
  int buffSource = 0;
  int sourceParam1 = 0;
  int sourceParam2 = 0;
};

// The texts of a timed buff in one language.
struct TimelinessBuffText {
  int lang = 0;
  std::string buffTitle;
  std::string buffTitle1;
  std::string buffTitle2;
  std::string buffText;
  std::string buffConform;
  std::string buffHerald;
};

// The texts of a global buff in one language.
struct ActivityBuffText {
  int lang = 0;
  std::string buffTitle;
  std::string buffTitle1;
  std::string buffTitle2;
  std::string buffText;
  std::string buffConform;
  std::string buffHerald;
};

// One global buff.
struct ActivityBuff {
  int buffId = 0;
  int buffType = 0;
  int buffParam = 0;
  int startTime = 0;
  int endTime = 0;
  int buffState = 0;
  int activityTime = 0;
  // A global buff brings its texts along, one entry per language, to be picked by `lang`; a
  // TimelinessBuff has no such list.
  std::vector<ActivityBuffText> textList;
};

// Pushed.
struct Response_Activity_Buff_Info : HttpMsgRspdBase {
  static constexpr int wCmd = 11712;
  std::vector<ActivityBuff> activityBuffList;
  int uid = 0;
};

struct Request_Activity_Buff_Refresh : HttpMsgRqstBase {
  static constexpr int wCmd = 11713;
  int uid = 0;
};

struct Response_Activity_Buff_Refresh : HttpMsgRspdBase {
  static constexpr int wCmd = 11714;
  std::vector<ActivityBuff> activityBuffList;
  int uid = 0;
};

// Names one buff and gets one record back, unlike the refresh above, which goes by `uid` and
// returns a list.
struct Request_Activity_Buff_Update : HttpMsgRqstBase {
  static constexpr int wCmd = 11715;
  int buffId = 0;
};

struct Response_Activity_Buff_Update : HttpMsgRspdBase {
  static constexpr int wCmd = 11716;
  ActivityBuff activityBuff;
  int uid = 0;
};

struct Request_TimelinessBuff_BuffList : HttpMsgRqstBase {
  static constexpr int wCmd = 12901;
  int none = 0;
};

struct Response_TimelinessBuff_BuffList : HttpMsgRspdBase {
  static constexpr int wCmd = 12902;
  std::vector<TimelinessBuff> buffList;
};

// Pushed.
struct Response_TimelinessBuff_BuffRefresh : HttpMsgRspdBase {
  static constexpr int wCmd = 12903;
  TimelinessBuff refreshBuff;
};

}  // namespace game
