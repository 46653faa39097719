#pragma once
#include "client/messages/RoleDress.h"

namespace game {

// The `guideId` of who has finished or skipped the tutorial.
constexpr int kTutorialOver = 99999;

// A user's main values.
struct UserData {
  std::string nickName;
  int gender = 0;
  RoleDress userDress;
  int64_t exp = 0;
  int level = 0;
  int64_t gold = 0;
  int gem = 0;
  int energy = 0;
  int energyLimit = 0;
  int drawing = 0;
  int64_t worth = 0;
  int64_t invest = 0;
  int prosperity = 0;
  int masterCount = 0;
  int bagLimit = 0;
  int pileLimit = 0;
  int guideId = 0;
  int unionCoin = 0;
  int unionHelpCount = 0;
  int unionTaskCrownCount = 0;
};

// What else only his own client has to know of a player, such as the renames that are still free.
struct UserExtData {
  int freeNameCount = 0;
};

// What may still be done for nothing.
struct FreeData {
  int freeDesignBuyCount = 0;
  int freeHeroBuyCount = 0;
  int freeEquipImproveCount = 0;
  int freeExploreImmediateCount = 0;
};

// The union of a visited player.
struct GuildData {
  std::string guildName;
  int guildLevel = 0;
};

}  // namespace game
