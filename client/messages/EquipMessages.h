/*
 * Declares the messages for making equipment: the drawings, the slots in which pieces are made and
 * the finished pieces. The client reports a start with MakeStart, can refresh or hasten a slot by
 * its id, and closes it with MakeEnd, whose reply has slot, piece and drawing together. Pushes
 * bring changes to one drawing, one stack or the whole slot list. A reply has its request's number
 * plus one; the star-up pair, 11205 and 11206, lies outside the 103xx range of the rest.
 */
#pragma once
#include "client/messages/BagMessages.h"
#include "client/messages/Message.h"

namespace game {

// One drawing of the player. A piece in the bag is a BagEquip.
struct EquipInfo {
  // Counting starts at 1, so the default 0 of `equipState` is neither of these; test for kUnlocked
  // itself rather than for "not active".
  enum State { kUnlocked = 1, kActive };  // it costs fragments before it can be made

  int equipDrawingId = 0;
  int equipState = 0;
  int beenMake = 0;
  int progressLevel = 0;
  int lastMakeTime = 0;
  int activateTime = 0;
  int unlockTime = 0;
  int isFavorite = 0;
  int makeNeedTime = 0;
  int starLevel = 0;
  int rateRewardState = 0;
};

// One making slot.
struct MakingSlot {
  // Counting starts at 0 here, so a zeroed slot reads as idle.
  enum State { kIdle, kMaking, kDone };

  int slotId = 0;
  int equipDrawingId = 0;
  int startTime = 0;
  int endTime = 0;
  int remainTime = 0;
  int makingState = 0;
};

// A making that the client has started.
struct MakeStartSlot {
  int slotId = 0;
  int equipDrawingId = 0;
  // The client sends no end time; that comes back in the MakingSlot list of the reply.
  int startTime = 0;
};

// Pushed: a stack of equipment changed.
struct Response_Equip_BagEquipChange : HttpMsgRspdBase {
  static constexpr int wCmd = 10300;
  BagEquip bagEquip;
};

// Pushed: a drawing changed.
struct Response_Equip_EquipInfoChange : HttpMsgRspdBase {
  static constexpr int wCmd = 10301;
  EquipInfo equipInfo;
  int quiet = 0;
};

struct Request_Equip_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 10302;
  int none = 0;
};

struct Response_Equip_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 10303;
  std::vector<EquipInfo> equipList;
  std::vector<MakingSlot> makingList;
};

// Reports the makings that were started.
struct Request_Equip_MakeStart : HttpMsgRqstBase {
  static constexpr int wCmd = 10304;
  // A list, so several started slots can be reported in one request.
  std::vector<MakeStartSlot> makeStartList;
};

struct Response_Equip_MakeStart : HttpMsgRspdBase {
  static constexpr int wCmd = 10305;
  std::vector<MakingSlot> makingList;
};

struct Request_Equip_MakeRefresh : HttpMsgRqstBase {
  static constexpr int wCmd = 10306;
  int slotId = 0;
};

struct Response_Equip_MakeRefresh : HttpMsgRspdBase {
  static constexpr int wCmd = 10307;
  MakingSlot makingSlot;
};

struct Request_Equip_MakeEnd : HttpMsgRqstBase {
  static constexpr int wCmd = 10308;
  int slotId = 0;
};

struct Response_Equip_MakeEnd : HttpMsgRspdBase {
  static constexpr int wCmd = 10309;
  MakingSlot makingSlot;
  BagEquip bagEquip;
  int rewardPiece = 0;
  EquipInfo equipInfo;
  int makeExp = 0;
  int toStoreBasket = 0;
  int starEffectType = 0;
};

struct Request_Equip_MakeFaster : HttpMsgRqstBase {
  static constexpr int wCmd = 10310;
  int slotId = 0;
  int useGem = 0;
};

struct Response_Equip_MakeFaster : HttpMsgRspdBase {
  static constexpr int wCmd = 10311;
  MakingSlot makingSlot;
};

struct Request_Equip_BuySlot : HttpMsgRqstBase {
  static constexpr int wCmd = 10312;
  int useGem = 0;
};

struct Response_Equip_BuySlot : HttpMsgRspdBase {
  static constexpr int wCmd = 10313;
  MakingSlot makingSlot;
};

// Raises the quality of a new piece.
struct Request_Equip_MakeImprove : HttpMsgRqstBase {
  static constexpr int wCmd = 10314;
  // Names the finished piece by its string uid, not the drawing it was made from, which has an int
  // id.
  std::string equipUid;
};

struct Response_Equip_MakeImprove : HttpMsgRspdBase {
  static constexpr int wCmd = 10315;
  BagEquip bagEquip;
};

struct Request_Equip_Activate : HttpMsgRqstBase {
  static constexpr int wCmd = 10316;
  int equipDrawingId = 0;
};

struct Response_Equip_Activate : HttpMsgRspdBase {
  static constexpr int wCmd = 10317;
  EquipInfo equipInfo;
};

struct Request_Equip_FavoriteEquip : HttpMsgRqstBase {
  static constexpr int wCmd = 10318;
  int equipDrawingId = 0;
  int favorite = 0;
};

// Returns nothing about the drawing, so the new mark has to come from the request or from a later
// EquipInfo.
struct Response_Equip_FavoriteEquip : HttpMsgRspdBase {
  static constexpr int wCmd = 10319;
};

// Pushed: all making slots.
struct Response_Equip_MakingList : HttpMsgRspdBase {
  static constexpr int wCmd = 10320;
  std::vector<MakingSlot> makingList;
};

// Uses a star-up item on a drawing.
struct Request_Hero_UseEquipItem : HttpMsgRqstBase {
  static constexpr int wCmd = 11205;
  int equipId = 0;
};

// Gives a star count instead of a full EquipInfo, so the receiver has to look up the drawing by
// `equipDrawingId` and update it itself.
struct Response_Hero_UseEquipItem : HttpMsgRspdBase {
  static constexpr int wCmd = 11206;
  int itemUse = 0;
  int equipDrawingId = 0;
  int starCount = 0;
};

}  // namespace game
