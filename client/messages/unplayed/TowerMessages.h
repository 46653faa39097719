/*
 * Declares the messages of the tower: its entries and their rewards, the expeditions into it from
 * start to end, and the equipment tasks. An answer has its request's number plus one, from 12500
 * and 12501 on; the push 12514 stands alone and moves the last pair to 12515 and 12516. The
 * expeditions use the same ExploreSlot and HeroInfo records as other parts of the client, so a
 * change to those reaches these messages too.
 */
#pragma once
#include "client/messages/CombatReport.h"
#include "client/messages/ExploreMessages.h"
#include "client/messages/HeroRecords.h"
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"

namespace game {

// Counts from 1, so CanReward is 2 and Rewarded 3. The int fields of the records below start at 0,
// which is none of these values.
enum class ETowerExploreRewardState { Idle = 1, CanReward, Rewarded };
enum class ETowerExploreBuffType { Attack = 1, Defence, Hp };

// One entry of the tower.
struct OneTowerInfo {
  int id = 0;
  int rank = 0;
  int index = 0;
  int rewardState = 0;
  int vipRewardState = 0;
  int exploreId = 0;
  std::string name;
  OneRewardItem reward;
};

// Two equipment tasks of the tower.
struct OneTowerTaskInfo {
  // Both tasks lie side by side in numbered fields and not in a list, so what is changed for one
  // has to be changed for the other by hand.
  int index = 0;
  int equipId1 = 0;
  int equipId1Count = 0;
  int equip1Price = 0;
  int equip1Exp = 0;
  int buffType1 = 0;
  int buffParam1 = 0;
  int state1 = 0;
  OneRewardItem reward1;
  int equipId2 = 0;
  int equipId2Count = 0;
  int equip2Price = 0;
  int equip2Exp = 0;
  int buffType2 = 0;
  int buffParam2 = 0;
  int state2 = 0;
  OneRewardItem reward2;
};

struct Request_Tower_Info : HttpMsgRqstBase {
  static constexpr int wCmd = 12500;
  int none = 0;
};

struct Response_Tower_Info : HttpMsgRspdBase {
  static constexpr int wCmd = 12501;
  int userStartFlag = 0;
  int userRank = 0;
  int userIndex = 0;
  std::vector<OneTowerInfo> towerList;
  int remainTime = 0;
  int version = 0;
};

struct Request_Tower_ExploreStart : HttpMsgRqstBase {
  static constexpr int wCmd = 12502;
  int exploreSlotId = 0;
  int exploreId = 0;
  int exploreType = 0;
  int useItemId = 0;
  // One text for all heroes, whereas the answer brings them as a vector of HeroInfo.
  std::string heroInfoUIds;
};

struct Response_Tower_ExploreStart : HttpMsgRspdBase {
  static constexpr int wCmd = 12503;
  ExploreSlot exploreSlot;
  std::vector<HeroInfo> heroInfo;
};

struct Request_Tower_ExploreEnd : HttpMsgRqstBase {
  static constexpr int wCmd = 12504;
  int exploreSlotId = 0;
};

struct Response_Tower_ExploreEnd : HttpMsgRspdBase {
  static constexpr int wCmd = 12505;
  // The slot comes back at the start, at the end and when an expedition is finished at once, so
  // each of these answers can refresh it.
  ExploreSlot exploreSlot;
  int exploreId = 0;
  int resultState = 0;
  std::vector<OneRewardItem> rewardList;
  std::vector<HeroBrokenEquip> brokeEquipList;
  int getMoney = 0;
  std::vector<HeroInfo> heroInfo;
  CombatReport combatReport;
};

struct Request_Tower_ExploreImmediately : HttpMsgRqstBase {
  static constexpr int wCmd = 12506;
  // Called slotId here, but exploreSlotId in the requests for start and end.
  int slotId = 0;
};

struct Response_Tower_ExploreImmediately : HttpMsgRspdBase {
  static constexpr int wCmd = 12507;
  ExploreSlot exploreSlot;
};

struct Request_Tower_Reward : HttpMsgRqstBase {
  static constexpr int wCmd = 12508;
  int id = 0;
  int vipFlag = 0;
};

struct Response_Tower_Reward : HttpMsgRspdBase {
  static constexpr int wCmd = 12509;
  // A list of entries even though one reward was asked for; the item itself stands in `reward`.
  std::vector<OneTowerInfo> towerList;
  OneRewardItem reward;
};

struct Request_Tower_ListInfo : HttpMsgRqstBase {
  static constexpr int wCmd = 12510;
  int none = 0;
};

struct Response_Tower_ListInfo : HttpMsgRspdBase {
  static constexpr int wCmd = 12511;
  std::vector<OneTowerTaskInfo> buffList;
};

struct Request_Tower_ListTask : HttpMsgRqstBase {
  static constexpr int wCmd = 12512;
  int id = 0;
  int vipFlag = 0;
};

struct Response_Tower_ListTask : HttpMsgRspdBase {
  static constexpr int wCmd = 12513;
  std::vector<OneTowerTaskInfo> buffList;
  OneRewardItem reward;
};

// Pushed.
struct Response_Tower_ListTaskChange : HttpMsgRspdBase {
  static constexpr int wCmd = 12514;
  // One record only, unlike the buffList of the answers 12511, 12513 and 12516.
  OneTowerTaskInfo data;
};

struct Request_Tower_EquipTask : HttpMsgRqstBase {
  static constexpr int wCmd = 12515;
  int id = 0;
  int vipFlag = 0;
};

struct Response_Tower_EquipTask : HttpMsgRspdBase {
  // Has the same fields as the answer 12513; only wCmd tells them apart.
  static constexpr int wCmd = 12516;
  std::vector<OneTowerTaskInfo> buffList;
  OneRewardItem reward;
};

}  // namespace game
