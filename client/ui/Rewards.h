#pragma once
#include <optional>

#include "client/stores/AccessoryData.h"
#include "client/ui/CommonReward.h"

namespace game {

// What the player has just got: several things together in a window, one in its turn among the pop-ups. If that one is
// nothing new, such as a material, it only slides in at the edge (data/lua/News.lua): COMMONREWARD_SETINFO gives it a
// window all the same.
void AnnounceRewards(const std::vector<CommonRewardData>& rewards);

// The same where the player waits for none of it: several things wait for their turn as one.
void QueueRewards(const std::vector<CommonRewardData>& rewards);

// One thing, as User().DealWithAward has it shown. Money and what only raises a number shows itself where that number
// stands.
void AnnounceAward(const AccessoryData& reward);

// Money that the player sees now comes from there; else from what he has just tapped, or the middle of the screen.
void FlyFrom(const Node* picture, int itemId);
// The same for a place of the map.
void FlyFrom(const Vec3& place, int itemId);

// The place among the effects above all windows; empty for the middle of the screen. Whoever lets it fly forgets them
// when the frame is over.
std::function<Vec2()> FlightStartOf(int itemId);
void ForgetFlights();

}  // namespace game
