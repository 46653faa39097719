// What long goals bring him.
#include "career/Do.h"
#include "client/messages/AchievementMessages.h"
#include "server/Shop.h"

namespace career {

bool Shopkeeper::TakeAchievements() {
  constexpr int kEvery = 300;
  // A call takes at most one reward. The wait of 300 seconds begins when a look finds nothing left
  // to take, so rewards that are ready together need not wait for one another.
  if (Now() < nextGoal_ || Leaves("achievements")) return false;
  auto all = line_.Ask<Response_Achievement_Check>(Request_Achievement_Check());
  if (!all) return false;
  auto note = [&](const std::string& name, int place) {
    // The names of one day are strung together as " A 2, B"; a place of 0, as for the stages,
    // leaves the number out.
    std::string& taken = diary_.achievements[int(diary_.now.days) + 1];
    taken += (taken.empty() ? " " : ", ") + diary_.NameOf(name);
    if (place) taken += Concat(" ", place);
  };
  for (const OneAchievement& goal : all->achievementList) {
    if (goal.states != int(EAchievementState::Done)) continue;
    const AcheivementConfigData& row = *rules_.achievements.Find(goal.id);
    note(row.name, row.index);
    Request_Achievement_Reward request;
    request.achievementId = goal.id;
    return Do<Response_Achievement_Reward>("achievements", request, kTap);
  }
  for (const OneAchievementRoad& stage : all->achievementRoadList) {
    if (stage.achievementRoadState != int(EAchievementRoadRewardState::CanReward)) continue;
    note(rules_.road.Find(stage.achievementRoadId)->name, 0);
    Request_AchievementRoad_Reward request;
    request.achievementRoadId = stage.achievementRoadId;
    return Do<Response_AchievementRoad_Reward>("achievements", request, kTap);
  }
  nextGoal_ = Now() + kEvery;
  return false;
}

// The cheaper one first.
bool Shopkeeper::SpendGems() {
  if (!habits_.spendsGems) return false;
  // Null when there is no price for a further slot; then the larger shop is considered alone.
  auto* slot = rules_.PlacePrice(FieldCostConfig::kMaking, int(Me().slots.size()) + 1);
  auto* size = Leaves("larger shops") ? nullptr : rules_.shopSizes.Find(Me().shop.shopLevel + 1);
  // At the same price the slot is bought. When the shop is cheaper but busy or not yet affordable,
  // this returns without trying the slot, so the gems are saved for the shop.
  if (size && (!slot || size->diamond < slot->diamond)) {
    Request_Design_ShopUpgrade request;
    request.useGem = 1;
    return Me().shop.state == server::kIdle && size->diamond <= Me().data.gem &&
           Do<Response_Design_ShopUpgrade>("larger shop for gems", request, kPurchase);
  }
  if (!slot || slot->diamond > Me().data.gem) return false;
  Request_Equip_BuySlot request;
  request.useGem = 1;
  return Do<Response_Equip_BuySlot>("slot for gems", request, kPurchase);
}

}  // namespace career
