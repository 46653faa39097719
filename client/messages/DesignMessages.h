/*
 * Declares the messages with which a player furnishes and extends the shop, built on the records
 * of DesignRecords.h. An item already owned is addressed by `designType` and `uid`, and its place
 * is given by `x`, `y` and `rotate`. Replies about the shop, floor and walls return the whole
 * record, while several item replies are empty and pushed messages carry the item records. A reply
 * has its request's number plus one, but pushes use up numbers too: requests are even up to 11146
 * and odd from 11149 on.
 */
#pragma once
#include "client/messages/DesignRecords.h"
#include "client/messages/Message.h"

namespace game {

struct Request_Design_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 11110;
  int none = 0;
};

// The basement is not among these records; Request_Design_BasementData loads it separately.
struct Response_Design_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 11111;
  ShopData shopData;
  FloorData floorData;
  WallData wallData;
  std::vector<OneFurniture> furnitureList;
};

struct Request_Design_ShopUpgrade : HttpMsgRqstBase {
  static constexpr int wCmd = 11112;
  // Stays 0 unless set, so gems have to be asked for explicitly.
  int useGem = 0;
};

struct Response_Design_ShopUpgrade : HttpMsgRspdBase {
  static constexpr int wCmd = 11113;
  ShopData shopData;
};

struct Request_Design_ShopRefresh : HttpMsgRqstBase {
  static constexpr int wCmd = 11114;
  int none = 0;
};

struct Response_Design_ShopRefresh : HttpMsgRspdBase {
  static constexpr int wCmd = 11115;
  ShopData shopData;
};

struct Request_Design_ShopFinish : HttpMsgRqstBase {
  static constexpr int wCmd = 11116;
  int none = 0;
};

struct Response_Design_ShopFinish : HttpMsgRspdBase {
  static constexpr int wCmd = 11117;
  ShopData shopData;
};

struct Request_Design_ShopImmediately : HttpMsgRqstBase {
  static constexpr int wCmd = 11118;
  int none = 0;
};

struct Response_Design_ShopImmediately : HttpMsgRspdBase {
  static constexpr int wCmd = 11119;
  ShopData shopData;
};

// Goes by `furnitureId`, the kind of item, because a new item has no uid yet that the client could
// send.
struct Request_Design_Buy : HttpMsgRqstBase {
  static constexpr int wCmd = 11120;
  int designType = 0;
  int furnitureId = 0;
  int x = 0;
  int y = 0;
  int rotate = 0;
};

// Repeats the kind and the place but gives no uid, so this reply alone is not enough to move or
// upgrade the new item.
struct Response_Design_Buy : HttpMsgRspdBase {
  static constexpr int wCmd = 11121;
  int furnitureId = 0;
  int x = 0;
  int y = 0;
  int rotate = 0;
};

struct Request_Design_Move : HttpMsgRqstBase {
  static constexpr int wCmd = 11122;
  int designType = 0;
  int uid = 0;
  int x = 0;
  int y = 0;
  int rotate = 0;
};

// Has no fields of its own, so the new place cannot be read from it; a caller that needs it here
// must remember what it sent.
struct Response_Design_Move : HttpMsgRspdBase {
  static constexpr int wCmd = 11123;
};

struct Request_Design_Upgrade : HttpMsgRqstBase {
  static constexpr int wCmd = 11124;
  int designType = 0;
  int uid = 0;
  int useGem = 0;
};

// Empty as well: the new level and the times of the upgrade are found in item records such as
// OneShelf or OneFurniture.
struct Response_Design_Upgrade : HttpMsgRspdBase {
  static constexpr int wCmd = 11125;
};

struct Request_Design_Refresh : HttpMsgRqstBase {
  static constexpr int wCmd = 11126;
  int designType = 0;
  int uid = 0;
};

struct Response_Design_Refresh : HttpMsgRspdBase {
  static constexpr int wCmd = 11127;
};

struct Request_Design_Finish : HttpMsgRqstBase {
  static constexpr int wCmd = 11128;
  int designType = 0;
  int uid = 0;
};

// Names the item, unlike the upgrade reply, so the receiver can find it without the request. The
// replies for finishing at once and for storing do the same.
struct Response_Design_Finish : HttpMsgRspdBase {
  static constexpr int wCmd = 11129;
  int designType = 0;
  int uid = 0;
};

struct Request_Design_Immediately : HttpMsgRqstBase {
  static constexpr int wCmd = 11130;
  int designType = 0;
  int uid = 0;
};

struct Response_Design_Immediately : HttpMsgRspdBase {
  static constexpr int wCmd = 11131;
  int designType = 0;
  int uid = 0;
};

struct Request_Design_InStore : HttpMsgRqstBase {
  static constexpr int wCmd = 11132;
  int designType = 0;
  int uid = 0;
};

struct Response_Design_InStore : HttpMsgRspdBase {
  static constexpr int wCmd = 11133;
  int designType = 0;
  int uid = 0;
};

// Lays the floor, and buys a style with it.
struct Request_Design_SetFloor : HttpMsgRqstBase {
  static constexpr int wCmd = 11134;
  // One request can buy one style at most, though each tile of `floorList` names a style of its
  // own.
  int buyFloorId = 0;
  std::vector<OneFloor> floorList;
};

struct Response_Design_SetFloor : HttpMsgRspdBase {
  static constexpr int wCmd = 11135;
  // Owned styles and laid tiles arrive together, so a purchase and its use can be applied in one
  // step.
  FloorData floorData;
};

// Papers the walls, and buys a style with it.
struct Request_Design_SetWall : HttpMsgRqstBase {
  static constexpr int wCmd = 11136;
  int buyWallId = 0;
  // A panel has an `index` besides `x` and `y`, which a floor tile lacks, so the two lists need
  // separate handling.
  std::vector<OneWall> wallList;
};

struct Response_Design_SetWall : HttpMsgRspdBase {
  static constexpr int wCmd = 11137;
  WallData wallData;
};

// Pushed.
struct Response_Design_CounterChange : HttpMsgRspdBase {
  static constexpr int wCmd = 11138;
  CounterData counterData;
};

// Pushed.
struct Response_Design_FloorChange : HttpMsgRspdBase {
  static constexpr int wCmd = 11139;
  FloorData floorData;
};

// Pushed.
struct Response_Design_StoreBasketChange : HttpMsgRspdBase {
  static constexpr int wCmd = 11140;
  OneStoreBasket storeBasket;
};

// Pushed.
struct Response_Design_ResBasketChange : HttpMsgRspdBase {
  static constexpr int wCmd = 11141;
  OneResBasket resBasket;
};

// Pushed.
struct Response_Design_ShelfChange : HttpMsgRspdBase {
  static constexpr int wCmd = 11142;
  OneShelf shelf;
};

// Pushed.
struct Response_Design_FurnitureChange : HttpMsgRspdBase {
  static constexpr int wCmd = 11143;
  // The general record, keyed by `furnitureUid`; the pushes above use records for one kind, with
  // keys such as `shelfUid` or `storeUid`.
  OneFurniture furniture;
};

// The slot is found by `shelfUid` and `fieldId` together. The shelf's uid is an int, but that of
// the equipment is a string.
struct Request_Design_OnShelf : HttpMsgRqstBase {
  static constexpr int wCmd = 11144;
  int designType = 0;
  int shelfUid = 0;
  int fieldId = 0;
  std::string equipUid;
};

struct Response_Design_OnShelf : HttpMsgRspdBase {
  static constexpr int wCmd = 11145;
};

struct Request_Design_OffShelf : HttpMsgRqstBase {
  static constexpr int wCmd = 11146;
  int designType = 0;
  int shelfUid = 0;
  int fieldId = 0;
  std::string equipUid;
};

struct Response_Design_OffShelf : HttpMsgRspdBase {
  static constexpr int wCmd = 11147;
};

// Pushed: equipment was put on a shelf (`onOrOff` 1) or taken off.
struct Response_Design_ShelfEquipChange : HttpMsgRspdBase {
  static constexpr int wCmd = 11148;
  int isAuto = 0;
  int shelfUid = 0;
  int furnitureId = 0;
  int onOrOff = 0;
  // Carries its own `fieldId`, so together with `shelfUid` it is enough to update one slot without
  // a full OneShelf.
  ShelfEquip shelfEquip;
  int isFromSlotOrBox = 0;
};

struct Request_Design_BasementData : HttpMsgRqstBase {
  static constexpr int wCmd = 11149;
  // A string here, while the requests without parameters at the top of the file declare an int;
  // mind the type when copying one from the other.
  std::string none;
};

struct Response_Design_BasementData : HttpMsgRspdBase {
  static constexpr int wCmd = 11150;
  BasementData basement;
};

struct Request_Design_BasementLevelUp : HttpMsgRqstBase {
  static constexpr int wCmd = 11151;
  int type = 0;
};

struct Response_Design_BasementLevelUp : HttpMsgRspdBase {
  static constexpr int wCmd = 11152;
  BasementData basement;
};

// Has the fields of Request_Design_Move and `moveFlag` besides. The reply repeats all six, so it
// can be applied without the request.
struct Request_Design_BasementMove : HttpMsgRqstBase {
  static constexpr int wCmd = 11153;
  int designType = 0;
  int uid = 0;
  int moveFlag = 0;
  int x = 0;
  int y = 0;
  int rotate = 0;
};

struct Response_Design_BasementMove : HttpMsgRspdBase {
  static constexpr int wCmd = 11154;
  int designType = 0;
  int uid = 0;
  int moveFlag = 0;
  int x = 0;
  int y = 0;
  int rotate = 0;
};

struct Request_Design_BasementLevelImmediately : HttpMsgRqstBase {
  static constexpr int wCmd = 11155;
  std::string none;
};

struct Response_Design_BasementLevelImmediately : HttpMsgRspdBase {
  static constexpr int wCmd = 11156;
  BasementData basement;
};

struct Request_Design_BasementLevelUpgraded : HttpMsgRqstBase {
  static constexpr int wCmd = 11157;
  std::string none;
};

// Like the other basement replies except that of the move, it returns a full BasementData, so
// level, state and times can be replaced together.
struct Response_Design_BasementLevelUpgraded : HttpMsgRspdBase {
  static constexpr int wCmd = 11158;
  BasementData basement;
};

}  // namespace game
