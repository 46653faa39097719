/*
 * Declares the city's building records and three exchanges about them: reading the buildings,
 * investing in one and reading its ranking. Requests have odd numbers and each reply the even
 * number after it.
 */
#pragma once
#include "client/messages/Message.h"

namespace game {

// One building of the city.
struct BuildData {
  int buildId = 0;
  int buildState = 0;
  int buildLevel = 0;
  int buildCostCount = 0;
  int oneSelfCostCount = 0;
  int currentCostCount = 0;
  int stateRemainTime = 0;
};

// One line of a building's investment ranking.
struct BuildTopList {
  std::string name;
  int investNum = 0;
};

struct Request_City_BuildData : HttpMsgRqstBase {
  static constexpr int wCmd = 11301;
};

struct Response_City_BuildData : HttpMsgRspdBase {
  static constexpr int wCmd = 11302;
  std::vector<BuildData> buildData;
};

// Invests in a building; the answer is Response_City_BuildDataChanged.
struct Request_City_BuildCost : HttpMsgRqstBase {
  // Values for `costMoneyType`, which is a plain int: kGold is 0 and kGems is 1, so a request that
  // leaves the field alone offers gold.
  enum Money { kGold, kGems };

  static constexpr int wCmd = 11303;
  int buildId = 0;
  int costMoneyType = 0;
  int buildCostCount = 0;
};

struct Response_City_BuildDataChanged : HttpMsgRspdBase {
  static constexpr int wCmd = 11304;
  BuildData buildData;
};

struct Request_City_BuildingRankData : HttpMsgRqstBase {
  static constexpr int wCmd = 11305;
  int buildId = 0;
};

struct Response_City_BuildingRankData : HttpMsgRspdBase {
  static constexpr int wCmd = 11306;
  std::vector<BuildTopList> buildTopList;
};

}  // namespace game
