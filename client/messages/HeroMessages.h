/*
 * Carries what the client asks about heroes and what it hears back, from the full lists of
 * Response_Hero_Data to changes of a single hero. An answer holds whole records, a few plain
 * fields or nothing beyond the shared head. Requests do not write a 0 or an empty text, so
 * wherever 0 has a meaning, a missing field has the same one. Commands run in pairs, request
 * before answer, and the pushes 10538 and 10599 stand outside the pairs.
 */
#pragma once
#include "client/messages/HeroRecords.h"
#include "client/messages/Message.h"
#include "client/messages/WorkerMessages.h"

namespace game {

struct Request_Hero_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 10500;
  int none = 0;
};

struct Response_Hero_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 10501;
  int heroFieldLimit = 0;
  std::vector<HeroInfo> heroList;
  std::vector<WarriorInfo> warriorList;
  std::vector<WorkerInfo> workerList;
};

struct Request_Hero_FieldUnlock : HttpMsgRqstBase {
  static constexpr int wCmd = 10502;
  // With 0 the request holds just the sequence number and the command.
  int useGem = 0;
};

struct Response_Hero_FieldUnlock : HttpMsgRspdBase {
  static constexpr int wCmd = 10503;
  int heroFieldLimit = 0;
};

struct Request_Hero_BuyList : HttpMsgRqstBase {
  static constexpr int wCmd = 10504;
  int none = 0;
};

struct Response_Hero_BuyList : HttpMsgRspdBase {
  static constexpr int wCmd = 10505;
  int nextRefreshTime = 0;
  int refreshCostType = 0;
  int refreshCostValue = 0;
  std::vector<EnlistHeroInfo> enlistHeroList;
  // Stands behind the list, under "j", which leaves the keys "f" to "i" to the fields above.
  int recruitRefreshCount = 0;
};

struct Request_Hero_BuyListRefresh : HttpMsgRqstBase {
  static constexpr int wCmd = 10506;
  int refreshCostType = 0;
};

struct Response_Hero_BuyListRefresh : HttpMsgRspdBase {
  // Has no fields of its own: errorCode, timestamp and message are the whole answer, and the
  // refreshed list is not in it.
  static constexpr int wCmd = 10507;
};

struct Request_Hero_Buy : HttpMsgRqstBase {
  static constexpr int wCmd = 10508;
  // A recruit has no heroUid: EnlistHeroInfo carries a heroIndex instead, and the uid first
  // appears in newHero of the answer.
  int heroIndex = 0;
  int costType = 0;
};

struct Response_Hero_Buy : HttpMsgRspdBase {
  static constexpr int wCmd = 10509;
  HeroInfo newHero;
};

// Puts a piece on (`onOrOff` 0) or takes it off (1).
struct Request_Hero_Equip : HttpMsgRqstBase {
  static constexpr int wCmd = 10510;
  int heroUid = 0;
  int equipField = 0;
  // Putting on is 0 and so is not written. Beside the head numbers, "c":12,"d":3,"f":"88" puts
  // piece 88 into field 3 of hero 12; taking it off adds "e":1.
  int onOrOff = 0;
  std::string equipUid;
};

struct Response_Hero_Equip : HttpMsgRspdBase {
  static constexpr int wCmd = 10511;
  int heroUid = 0;
  int equipField = 0;
  int onOrOff = 0;
  // Its equipId is a number, while the request sends equipUid as a text.
  HeroEquip equip;
};

struct Request_Hero_WarriorRankUp : HttpMsgRqstBase {
  static constexpr int wCmd = 10512;
  int warriorId = 0;
};

struct Response_Hero_WarriorRankUp : HttpMsgRspdBase {
  static constexpr int wCmd = 10513;
  WarriorInfo warriorInfo;
};

struct Request_Hero_Setting : HttpMsgRqstBase {
  static constexpr int wCmd = 10514;
  int heroUid = 0;
  std::string nickName;
};

struct Response_Hero_Setting : HttpMsgRspdBase {
  static constexpr int wCmd = 10515;
  HeroInfo hero;
};

struct Request_Hero_Fire : HttpMsgRqstBase {
  static constexpr int wCmd = 10516;
  int heroUid = 0;
};

struct Response_Hero_Fire : HttpMsgRspdBase {
  static constexpr int wCmd = 10517;
  HeroInfo hero;
};

struct Request_Hero_Transfer : HttpMsgRqstBase {
  static constexpr int wCmd = 10518;
  int heroUid = 0;
  int targetHeroId = 0;
};

struct Response_Hero_Transfer : HttpMsgRspdBase {
  static constexpr int wCmd = 10519;
  HeroInfo hero;
};

struct Request_Hero_DataRefresh : HttpMsgRqstBase {
  static constexpr int wCmd = 10520;
  int heroUid = 0;
};

struct Response_Hero_DataRefresh : HttpMsgRspdBase {
  static constexpr int wCmd = 10521;
  HeroInfo hero;
};

// Ends the rest of one hero, or of all with `heroUid` 0.
struct Request_Hero_Recover : HttpMsgRqstBase {
  static constexpr int wCmd = 10522;
  // An id that was never set is 0 too and so asks for all heroes; fill it in whenever a single
  // hero is meant.
  int heroUid = 0;
  int costType = 0;
};

struct Response_Hero_Recover : HttpMsgRspdBase {
  static constexpr int wCmd = 10523;
};

struct Request_Hero_FixBrokenEquip : HttpMsgRqstBase {
  // kGems follows as 2, then kItem jumps to 25. These are not the numbers of EGoldOrGem, where
  // gold is 10001 and gems are 10002, so the two must not be mixed. Being a type and not a field,
  // the enum takes no key.
  enum Cost { kGold = 1, kGems, kItem = 25 };

  static constexpr int wCmd = 10524;
  int heroUid = 0;
  int costType = 0;
};

struct Response_Hero_FixBrokenEquip : HttpMsgRspdBase {
  static constexpr int wCmd = 10525;
  HeroInfo heroInfo;
};

struct Request_Hero_EquipAuto : HttpMsgRqstBase {
  static constexpr int wCmd = 10526;
  int heroUid = 0;
  // Each element travels as a record even when all in it is empty, so the list keeps its length.
  // The ids are texts here and numbers in the HeroEquip list of the answer.
  std::vector<HeroEquipAuto> equip;
};

struct Response_Hero_EquipAuto : HttpMsgRspdBase {
  static constexpr int wCmd = 10527;
  int heroUid = 0;
  std::vector<HeroEquip> equip;
};

struct Request_Hero_ExchangeList : HttpMsgRqstBase {
  static constexpr int wCmd = 10530;
  int none = 0;
};

struct Response_Hero_ExchangeList : HttpMsgRspdBase {
  static constexpr int wCmd = 10531;
  std::vector<ExchangeHeroInfo> exchangeHeroList;
};

struct Request_Hero_Exchange : HttpMsgRqstBase {
  static constexpr int wCmd = 10532;
  int id = 0;
};

struct Response_Hero_Exchange : HttpMsgRspdBase {
  static constexpr int wCmd = 10533;
  std::vector<ExchangeHeroInfo> exchangeHeroList;
};

struct Request_Hero_ChangeJob : HttpMsgRqstBase {
  static constexpr int wCmd = 10534;
  int heroUid = 0;
};

struct Response_Hero_ChangeJob : HttpMsgRspdBase {
  // Holds the shared head alone; the changed hero is not part of this answer.
  static constexpr int wCmd = 10535;
};

struct Request_Hero_TalentData : HttpMsgRqstBase {
  static constexpr int wCmd = 10536;
  int none = 0;
};

struct Response_Hero_TalentData : HttpMsgRspdBase {
  static constexpr int wCmd = 10537;
  std::vector<HeroTalentInfo> heroTalentList;
  std::vector<HeroTalentInfo> resetTalentList;
};

// Pushed.
struct Response_Hero_TalentChange : HttpMsgRspdBase {
  static constexpr int wCmd = 10538;
  int type = 0;
  HeroTalentInfo heroTalent;
};

struct Request_Hero_ResetTalent : HttpMsgRqstBase {
  static constexpr int wCmd = 10539;
  int heroUid = 0;
  // An empty text is not written and reaches the other side as a missing "d".
  std::string lockIndex;
};

struct Response_Hero_ResetTalent : HttpMsgRspdBase {
  static constexpr int wCmd = 10540;
  std::vector<HeroTalentInfo> heroTalentList;
  std::vector<HeroTalentInfo> resetTalentList;
};

struct Request_Hero_ReplaceTalent : HttpMsgRqstBase {
  static constexpr int wCmd = 10541;
  int heroUid = 0;
};

struct Response_Hero_ReplaceTalent : HttpMsgRspdBase {
  static constexpr int wCmd = 10542;
  std::vector<HeroTalentInfo> heroTalentList;
  std::vector<HeroTalentInfo> resetTalentList;
  // Comes last, so that the two lists keep "f" and "g", the keys they also have in the answers
  // 10537 and 10540.
  int fightPoint = 0;
};

// Pushed whenever heroes change.
struct Response_Hero_Change : HttpMsgRspdBase {
  static constexpr int wCmd = 10599;
  std::vector<HeroInfo> heroList;
};

struct Request_Hero_UseItem : HttpMsgRqstBase {
  static constexpr int wCmd = 11201;
  int itemId = 0;
  // HeroInfo has both a heroUid and a heroId. The requests above name an existing hero by heroUid,
  // this one and 11203 have a heroId.
  int heroId = 0;
};

struct Response_Hero_UseItem : HttpMsgRspdBase {
  static constexpr int wCmd = 11202;
  int itemUse = 0;
};

struct Request_Hero_UseHeroStatusItem : HttpMsgRqstBase {
  static constexpr int wCmd = 11203;
  int itemId = 0;
  int heroId = 0;
  int itemCount = 0;
};

struct Response_Hero_UseHeroStatusItem : HttpMsgRspdBase {
  static constexpr int wCmd = 11204;
  int itemUse = 0;
  HeroInfo heroInfo;
};

}  // namespace game
