/*
 * Declares the messages for expeditions. A slot holds one expedition and its remaining time, a
 * group holds level, experience and the state of its boss, and they are loaded separately: groups
 * by 11402, slots by 11410. An expedition starts with a slot, an expedition id and heroes, and
 * ends with 11406, whose reply brings slot, rewards, broken equipment, group and heroes. Requests
 * are even and each reply has the next odd number.
 */
#pragma once
#include "client/messages/CombatReport.h"
#include "client/messages/HeroRecords.h"
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"

namespace game {

// Idle is 0, so a zeroed slot reads as idle.
enum class kExploreSlotState { Idle, Exploring, Finish };
// Runs from 1 to 4, unlike its neighbours, so the default 0 of `bossExploreState` matches no name
// and a switch over it has to allow for that.
enum class EBossExploreState { EB_Idle = 1, EB_FightIng, EB_Wait, EB_Ready };
enum class EExploreGroupState { Locked, CanUnlock, Open };

// One slot for an expedition.
struct ExploreSlot {
  int slotId = 0;
  int exploreId = 0;
  int exploringRemainTime = 0;
  int exploreTotalTime = 0;
  // Kept as an int, so it needs a cast to compare with the enum. Take the right one: 2 is Finish
  // here but EB_FightIng for a boss.
  int exploreState = 0;  // kExploreSlotState
  int exploreType = 0;
  std::vector<int> heroInfoUIds;
  int useItemId = 0;
  int slotType = 0;
};

// One group of expeditions.
struct ExploreGroupData {
  int groupId = 0;
  int level = 0;
  int exp = 0;
  int bossExploreState = 0;  // EBossExploreState
  int bossRemainTime = 0;
  int groupState = 0;  // EExploreGroupState
  int slotType = 0;
};

struct Request_Explore_BuySlot : HttpMsgRqstBase {
  static constexpr int wCmd = 11400;
  int useGem = 0;
};

struct Response_Explore_BuySlot : HttpMsgRspdBase {
  static constexpr int wCmd = 11401;
  ExploreSlot exploreSlot;
};

struct Request_Explore_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 11402;
};

struct Response_Explore_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 11403;
  std::vector<ExploreGroupData> exploreGroupData;
};

struct Request_Explore_Start : HttpMsgRqstBase {
  static constexpr int wCmd = 11404;
  int exploreSlotId = 0;
  int exploreId = 0;
  int exploreType = 0;
  int useItemId = 0;
  // Heroes are sent by uid only; the reply returns full HeroInfo records.
  std::vector<int> heroInfoUIds;
};

struct Response_Explore_Start : HttpMsgRspdBase {
  static constexpr int wCmd = 11405;
  ExploreSlot exploreSlot;
  std::vector<HeroInfo> heroInfo;
};

struct Request_Explore_End : HttpMsgRqstBase {
  static constexpr int wCmd = 11406;
  int exploreSlotId = 0;
};

struct Response_Explore_End : HttpMsgRspdBase {
  static constexpr int wCmd = 11407;
  ExploreSlot exploreSlot;
  // Stands apart from the `exploreId` inside `exploreSlot`, so the two should not be mixed up when
  // showing the result.
  int exploreId = 0;
  int resultState = 0;
  std::vector<OneRewardItem> rewardList;
  std::vector<HeroBrokenEquip> brokeEquipList;
  int getMoney = 0;
  ExploreGroupData exploreGroupData;
  std::vector<HeroInfo> heroInfo;
  // Held by value, so it exists even if no fight was sent; with `waves` empty there is nothing to
  // replay.
  CombatReport combatReport;
};

struct Request_Explore_Unlock : HttpMsgRqstBase {
  static constexpr int wCmd = 11408;
  int group = 0;
  int useGem = 0;
};

struct Response_Explore_Unlock : HttpMsgRspdBase {
  static constexpr int wCmd = 11409;
  ExploreGroupData exploreGroupData;
};

struct Request_ExploreSlot_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 11410;
};

struct Response_ExploreSlot_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 11411;
  std::vector<ExploreSlot> exploreSlotList;
};

struct Request_Explore_Refresh : HttpMsgRqstBase {
  static constexpr int wCmd = 11412;
  int slotId = 0;
};

// One slot, whatever the name of the field says.
struct Response_Explore_Refresh : HttpMsgRspdBase {
  static constexpr int wCmd = 11413;
  ExploreSlot exploreSlotList;
};

struct Request_Explore_Immediately : HttpMsgRqstBase {
  static constexpr int wCmd = 11414;
  int slotId = 0;
};

struct Response_Explore_Immediately : HttpMsgRspdBase {
  static constexpr int wCmd = 11415;
  ExploreSlot exploreSlot;
};

struct Request_Explore_RewardVip : HttpMsgRqstBase {
  static constexpr int wCmd = 11416;
  int exploreSlotId = 0;
};

// Brings items alone, without slot or group, so neither can be updated from this reply.
struct Response_Explore_RewardVip : HttpMsgRspdBase {
  static constexpr int wCmd = 11417;
  std::vector<OneRewardItem> rewardList;
};

}  // namespace game
