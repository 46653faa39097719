/*
 * Describes the bag: its full content on request, single counts as they change, and the requests
 * to delete and to lock. Items are known by a number and stacks of equipment by a string, which is
 * why both kinds of id appear. Response_Bag_Data is the only one here with the limits.
 */
#pragma once
#include "client/messages/Message.h"

namespace game {

// One stack of equipment in the bag. A drawing is an EquipInfo.
struct BagEquip {
  std::string equipUid;
  int equipId = 0;
  int count = 0;
  int getTime = 0;
  int isLock = 0;
  int onShelfCount = 0;
};

// The count of one item.
struct BagResource {
  int itemId = 0;
  int count = 0;
  int rarity = 0;
};

// The cap of one item.
struct ResourceLimit {
  int itemId = 0;
  int limitCount = 0;
};

struct Request_Bag_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 10150;
  int none = 0;
};

struct Response_Bag_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 10151;
  int bagLimit = 0;
  std::vector<ResourceLimit> resourceLimitList;
  std::vector<BagResource> bagResourceList;
  std::vector<BagEquip> bagEquipList;
};

// Pushed.
struct Response_Bag_ResourceChange : HttpMsgRspdBase {
  static constexpr int wCmd = 10152;
  // One item for each message, so several changes come as several messages.
  BagResource resource;
};

struct Request_Bag_Del : HttpMsgRqstBase {
  static constexpr int wCmd = 10153;
  int delType = 0;
  int itemId = 0;
  std::string equipUid;
  int delCount = 0;
};

// Has no fields of its own, so what was deleted must be known from the request.
struct Response_Bag_Del : HttpMsgRspdBase {
  static constexpr int wCmd = 10154;
};

struct Request_Bag_LockEquip : HttpMsgRqstBase {
  static constexpr int wCmd = 10155;
  std::string equipUid;
  int lockOrUnlock = 0;
};

struct Response_Bag_LockEquip : HttpMsgRspdBase {
  static constexpr int wCmd = 10156;
};

}  // namespace game
