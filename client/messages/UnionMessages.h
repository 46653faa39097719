/*
 * Lets players find, found, join, run and leave unions. Two views of a union travel here:
 * UnionDetailData with its members, and UnionData, the player's own union in short. Founding,
 * entering and leaving are answered with the short one; impeaching, throwing out, changing
 * settings and changing jobs with the full one, so the member list can be redrawn at once. The log
 * comes both as a push and on request. Command numbers run in pairs of request and reply, but the
 * push 10970 stands alone, so requests are even before it and odd after it.
 */
#pragma once
#include "client/messages/Message.h"
#include "client/messages/PetRecords.h"
#include "client/messages/RoleDress.h"
#include "client/messages/StoreRecords.h"
#include "client/messages/UnionRecords.h"
#include "client/messages/UserRecords.h"

namespace game {

// The higher, the more he may do.
enum class EUnionJob { Common, Manager, President = 8 };

// Whom a union takes in.
enum class EUnionEnter { Public, Personal };

// What a line of the union's log tells.
enum class EUnionMessageType {
  // Counts from 1 up to 7 for Impeach, so a unionMsgType left at 0 is none of these.
  EnterUnion = 1,
  ChangeJobToMember,
  ChangeJobToManager,
  ChangeJobToPresident,
  LeaveUnion,
  UnionKickOut,
  Impeach
};

// One member.
struct UnionMember {
  std::string userId;
  std::string nickName;
  int gender = 0;
  // An EUnionJob as a plain int: 0, 1 or 8. Nothing is defined between 1 and 8, so compare with
  // the enumerators and do not count upwards.
  int memberJob = 0;
  // 64 bits wide, like invest and enterInvest; copying one into an int can cut it off.
  int64_t worth = 0;
  int64_t invest = 0;
  int level = 0;
  RoleDress roleDress;
};

// One union in full.
struct UnionDetailData {
  std::string unionId;
  std::string unionName;
  int unionLevel = 0;
  std::string presidentUserId;
  std::string presidentNickName;
  // An EUnionEnter as an int. The default 0 is Public, so a record that was never filled looks
  // like an open union.
  int enterSetting = 0;
  // Refused::kUnionLevel answers a player whose level is too low, Refused::kUnionInvest one who
  // has invested too little.
  int enterLevel = 0;
  int memberNumLimit = 0;
  // There is no separate member count in this struct; the size of the list is what compares with
  // memberNumLimit.
  std::vector<UnionMember> memberList;
  int64_t enterInvest = 0;
};

// One line of the union search.
struct UnionSimpleData {
  std::string unionId;
  std::string unionName;
  int unionLevel = 0;
  std::string presidentUserId;
  std::string presidentNickName;
  // A count in place of the member list. The search line lacks enterInvest as well, so that
  // condition shows only in UnionDetailData.
  int memberNum = 0;
  int memberNumLimit = 0;
  int enterSetting = 0;
  int enterLevel = 0;
};

// One line of the player search.
struct UnionMemberData {
  // The union's name is all that is known of it here; there is no union id to go on with.
  std::string unionName;
  UnionMember unionMember;
};

// One line of the union's log.
struct UnionMsgData {
  int unionMsgType = 0;
  // An int, while the other records and requests here hold the union's id as a string, so
  // comparing them takes a conversion.
  int unionId = 0;
  int eventTime = 0;
  std::string userId;
  std::string nickName;
  std::string optionUserId;
  int gender = 0;
  int level = 0;
  RoleDress userDress;
  int memberJob = 0;
};

struct Request_Union_KickOutMessage : HttpMsgRqstBase {
  static constexpr int wCmd = 10932;
  int none = 0;
};

struct Response_Union_KickOutMessage : HttpMsgRspdBase {
  static constexpr int wCmd = 10933;
  int showFlag = 0;
};

struct Request_Union_Impeach : HttpMsgRqstBase {
  static constexpr int wCmd = 10934;
  std::string userId;
};

struct Response_Union_Impeach : HttpMsgRspdBase {
  static constexpr int wCmd = 10935;
  std::string userId;
  UnionDetailData unionDetailData;
};

struct Request_Union_Notice : HttpMsgRqstBase {
  static constexpr int wCmd = 10936;
  int none = 0;
};

struct Response_Union_Notice : HttpMsgRspdBase {
  static constexpr int wCmd = 10937;
  std::string unionNotice;
};

struct Request_Union_SetNotice : HttpMsgRqstBase {
  static constexpr int wCmd = 10938;
  std::string unionNotice;
};

struct Response_Union_SetNotice : HttpMsgRspdBase {
  static constexpr int wCmd = 10939;
  // The text comes back with the reply, so it can be shown without a Request_Union_Notice.
  std::string unionNotice;
};

struct Request_Union_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 10950;
  std::string unionId;
};

struct Response_Union_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 10951;
  UnionDetailData unionDetailData;
};

struct Request_Union_List : HttpMsgRqstBase {
  static constexpr int wCmd = 10952;
  std::string searchName;
};

struct Response_Union_List : HttpMsgRspdBase {
  static constexpr int wCmd = 10953;
  std::vector<UnionSimpleData> unionList;
};

struct Request_Union_Create : HttpMsgRqstBase {
  static constexpr int wCmd = 10954;
  std::string unionName;
  int enterSetting = 0;
  int enterLevel = 0;
  int useGem = 0;
  int64_t enterInvest = 0;
};

struct Response_Union_Create : HttpMsgRspdBase {
  static constexpr int wCmd = 10955;
  // Only the short view; the members have to be fetched with Request_Union_Data.
  UnionData unionData;
};

struct Request_Union_Enter : HttpMsgRqstBase {
  static constexpr int wCmd = 10956;
  std::string unionId;
};

struct Response_Union_Enter : HttpMsgRspdBase {
  static constexpr int wCmd = 10957;
  std::string unionId;
  UnionData unionData;
};

struct Request_Union_Leave : HttpMsgRqstBase {
  static constexpr int wCmd = 10958;
  int none = 0;
};

struct Response_Union_Leave : HttpMsgRspdBase {
  static constexpr int wCmd = 10959;
  // Its memberJob cannot tell whether he is in a union, since 0 is both the default and
  // EUnionJob::Common.
  UnionData unionData;
};

struct Request_Union_UserData : HttpMsgRqstBase {
  static constexpr int wCmd = 10960;
  // Searches by name and may find several players; Request_Union_SearchUserData takes a userId and
  // gets one.
  std::string searchName;
};

struct Response_Union_UserData : HttpMsgRspdBase {
  static constexpr int wCmd = 10961;
  std::vector<UnionMemberData> unionMemberList;
};

struct Request_Union_KickOut : HttpMsgRqstBase {
  static constexpr int wCmd = 10962;
  std::string targetId;
};

struct Response_Union_KickOut : HttpMsgRspdBase {
  static constexpr int wCmd = 10963;
  UnionDetailData unionDetailData;
};

struct Request_Union_SetInfo : HttpMsgRqstBase {
  static constexpr int wCmd = 10964;
  int enterSetting = 0;
  int enterLevel = 0;
  std::string unionName;
  int64_t enterInvest = 0;
};

struct Response_Union_SetInfo : HttpMsgRspdBase {
  static constexpr int wCmd = 10965;
  UnionDetailData unionDetailData;
};

struct Request_Union_SetUserRole : HttpMsgRqstBase {
  static constexpr int wCmd = 10966;
  std::string targetId;
  // An EUnionJob as an int. Left at its default it asks for Common.
  int unionJob = 0;
};

struct Response_Union_SetUserRole : HttpMsgRspdBase {
  static constexpr int wCmd = 10967;
  UnionDetailData unionDetailData;
  std::string userId;
};

struct Request_Union_SearchUserData : HttpMsgRqstBase {
  static constexpr int wCmd = 10968;
  std::string userId;
};

struct Response_Union_SearchUserData : HttpMsgRspdBase {
  static constexpr int wCmd = 10969;
  std::string userId;
  UserData userData;
  UnionData unionData;
  int lastActiveTime = 0;
  OnePetInfo petInfo;
  VIPInfo vipData;
};

// Pushed.
struct Response_Union_MessageInfo : HttpMsgRspdBase {
  static constexpr int wCmd = 10970;
  std::vector<UnionMsgData> unionMsgList;
  // One number for the whole batch, as UnionMsgData has none of its own. The refresh request has a
  // field of the same name, and its reply has the same two fields as this push, so one handler can
  // serve both.
  int unionMsgUid = 0;
};

struct Request_Union_MessageInfoRefresh : HttpMsgRqstBase {
  static constexpr int wCmd = 10971;
  int unionMsgUid = 0;
};

struct Response_Union_MessageInfoRefresh : HttpMsgRspdBase {
  static constexpr int wCmd = 10972;
  std::vector<UnionMsgData> unionMsgList;
  int unionMsgUid = 0;
};

}  // namespace game
