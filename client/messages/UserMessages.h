/*
 * Carries the player's own data, name, looks, visits and rankings between client and server as
 * plain records with default values. A request is filled and sent, and its answer has the
 * request's `wCmd` plus one, as 10104 and 10105. Three responses are pushed and have no request
 * here: the data change, the common reward and the prosperity level. Larger groups of values, such
 * as `UserData` and `RoleDress`, are nested by value, so several answers share the same records.
 */
#pragma once
#include "client/messages/DesignRecords.h"
#include "client/messages/HeroRecords.h"
#include "client/messages/Message.h"
#include "client/messages/OneRewardItem.h"
#include "client/messages/PetRecords.h"
#include "client/messages/RoleDress.h"
#include "client/messages/StoreRecords.h"
#include "client/messages/UnionRecords.h"
#include "client/messages/UserRecords.h"

namespace game {

// One line of a ranking.
struct OneRankInfo {
  int rank = 0;
  std::string userId;
  std::string name;
  std::string unionName;
  int number = 0;
  RoleDress userDress;
  int gender = 0;
  // Together with `userId`, this is what `Request_User_SearchHeroInfo` takes, so a ranked line can
  // lead straight to the hero's details.
  std::string heroUid;
  std::vector<int> heroEquipList;
  int heroId = 0;
};

struct Request_User_Data : HttpMsgRqstBase {
  static constexpr int wCmd = 10104;
  // The request has no parameters; `none` is merely its placeholder, here and in the other
  // requests that have it.
  int none = 0;
};

struct Response_User_Data : HttpMsgRspdBase {
  static constexpr int wCmd = 10105;
  UserData userData;
  UserExtData userExtData;
  DesignData designData;
  UnionData unionData;
  FreeData freeData;
  VIPInfo vipData;
  OnePetInfo petInfo;
  int mainPetUid = 0;
};

// Pushed: one value of the player's data changed.
struct Response_User_DataChange : HttpMsgRspdBase {
  static constexpr int wCmd = 10106;
  int dataType = 0;
  // The amounts are 64 bits wide because `gold`, `exp` and `worth` are so in `UserData`. Storing
  // one in an `int` field such as `gem` narrows it.
  int64_t oldValue = 0;
  int64_t changeValue = 0;
  int64_t newValue = 0;
  int reason = 0;
};

struct Request_User_ChangeName : HttpMsgRqstBase {
  static constexpr int wCmd = 10107;
  std::string nickName;
};

struct Response_User_ChangeName : HttpMsgRspdBase {
  static constexpr int wCmd = 10108;
  // The answer brings the name but not `UserExtData::freeNameCount`, so the number of free renames
  // has to be updated from elsewhere.
  std::string nickName;
};

struct Request_User_DressList : HttpMsgRqstBase {
  static constexpr int wCmd = 10109;
  int none = 0;
};

struct Response_User_DressList : HttpMsgRspdBase {
  static constexpr int wCmd = 10110;
  std::vector<int> dressList;
};

struct Request_User_BuyDress : HttpMsgRqstBase {
  static constexpr int wCmd = 10111;
  std::vector<int> dressIdList;
};

struct Response_User_BuyDress : HttpMsgRspdBase {
  static constexpr int wCmd = 10112;
  // Keep the two lists apart: this one has the name of the list in the request, while `dressList`
  // has that of the list in `Response_User_DressList`.
  std::vector<int> dressIdList;
  std::vector<int> dressList;
};

// Changes the shopkeeper's look.
struct Request_User_Custom : HttpMsgRqstBase {
  static constexpr int wCmd = 10113;
  int gender = 0;
  RoleDress userDress;
};

struct Response_User_Custom : HttpMsgRspdBase {
  static constexpr int wCmd = 10114;
  int gender = 0;
  RoleDress userDress;
};

// Visits another player's shop.
struct Request_User_Detail : HttpMsgRqstBase {
  static constexpr int wCmd = 10115;
  std::string userId;
};

struct Response_User_Detail : HttpMsgRspdBase {
  static constexpr int wCmd = 10116;
  std::string userId;
  std::string unionId;
  UserData userData;
  // A visited player's union comes as the short `GuildData`, with name and level, not as the
  // `UnionData` of the player's own login data.
  GuildData guildData;
  ShopData shopData;
  FloorData floorData;
  WallData wallData;
  std::vector<OneFurniture> furnitureList;
  std::vector<OnePetInfo> petList;
};

// Pushed: items to show as received.
struct Response_User_CommonReward : HttpMsgRspdBase {
  static constexpr int wCmd = 10149;
  std::vector<OneRewardItem> rewardList;
};

struct Request_User_RankList : HttpMsgRqstBase {
  static constexpr int wCmd = 10159;
  int rankListType = 0;
};

struct Response_User_RankList : HttpMsgRspdBase {
  static constexpr int wCmd = 10160;
  std::vector<OneRankInfo> rankList;
  // The player's own line stands apart from `rankList`, so it can be shown without searching the
  // list.
  OneRankInfo userRank;
  int rankId = 0;
  // Repeats the field of the request, which lets a late answer be told from one for another
  // ranking.
  int rankListType = 0;
};

// Pushed: the new prosperity level.
struct Response_User_ProsperityLevelUp : HttpMsgRspdBase {
  static constexpr int wCmd = 10161;
  int level = 0;
};

struct Request_User_SearchHeroInfo : HttpMsgRqstBase {
  static constexpr int wCmd = 10170;
  std::string userId;
  std::string heroUid;
};

struct Response_User_SearchHeroInfo : HttpMsgRspdBase {
  static constexpr int wCmd = 10171;
  std::string userId;
  std::string name;
  HeroInfo heroInfo;
  std::vector<HeroTalentInfo> heroTalentList;
};

}  // namespace game
