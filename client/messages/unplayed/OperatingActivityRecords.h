#pragma once
#include "client/messages/OneRewardItem.h"
#include "client/messages/RoleDress.h"

namespace game {

// One kind of equipment that the activity asks for.
struct OneOperatingActivityInfo {
  int rowId = 0;
  int index = 0;
  int id = 0;
  int type = 0;
  int remainTime = 0;
};

// One offer of the coin exchange.
struct OneOperatingActivityExchangeInfo {
  int index = 0;
  int itemId = 0;
  int itemType = 0;
  int cost = 0;
  int state = 0;
};

// One reward of a tier.
struct OneOperatingActivityRewardData {
  int id = 0;
  OneRewardItem item;
  int state = 0;
  int vipFlag = 0;
};

// The rewards that open at a number of points.
struct OneOperatingActivityRewardInfo {
  int groupId = 0;
  std::vector<OneOperatingActivityRewardData> rewardList;
  int needPoint = 0;
  int userNeedPoint = 0;
};

// One text of an activity in every language.
struct OneOperatingActivityStringData {
  int type = 0;
  std::string CN;
  std::string EN;
  std::string TW;
  std::string Lang1;
  std::string Lang2;
  std::string Lang3;
  std::string Lang4;
  std::string Lang5;
  std::string Lang6;
};

// One line of an activity's union ranking.
struct OneOperatingActivityUnionRankInfo {
  int rank = 0;
  std::string userId;
  std::string name;
  int gender = 0;
  RoleDress userDress;
  int point = 0;
};

}  // namespace game
