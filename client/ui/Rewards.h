#pragma once
#include "client/ui/CommonReward.h"

namespace game {

// What the player has just got, in its turn among the pop-ups: several things together in one.
void AnnounceRewards(const std::vector<CommonRewardData>& rewards);

// The same where the player waits for none of it: several things wait for their turn as one.
void QueueRewards(const std::vector<CommonRewardData>& rewards);

// One thing. Money and what only raises a number shows itself where that number stands.
void DealWithAward(const CommonRewardData& reward);

}  // namespace game
