#include "client/ui/Rewards.h"

#include "client/core/EventController.h"
#include "client/ui/PopUIInfo.h"
#include "client/ui/ReceiveAwardUIMediator.h"

namespace game {

static void AnnounceOne(const CommonRewardData& reward) {
  bool isEquip = reward.itemType == CommonRewardData::kEquip;
  AnnouncePopUp(std::make_shared<queueItem>(ReceiveInfoUIType::GetItem, "", isEquip ? reward.rewardId : 0,
                                            isEquip ? 0 : reward.rewardId, reward.count));
}

void AnnounceRewards(const std::vector<CommonRewardData>& rewards) {
  if (rewards.size() > 1) return Trigger(GameEventType::CommonEvent::COMMONREWARD_SETINFO, rewards);
  if (!rewards.empty()) AnnounceOne(rewards[0]);
}

void QueueRewards(const std::vector<CommonRewardData>& rewards) {
  if (rewards.size() > 1) return AnnouncePopUp(std::make_shared<Award_AboutCommon>(rewards));
  if (!rewards.empty()) AnnounceOne(rewards[0]);
}

void DealWithAward(const CommonRewardData& reward) {
  const itemConfig* row = ItemconfigManager::inst()->GetConfig(reward.rewardId);
  switch (ItemType(row ? row->type : 0)) {
    case ItemType::Glod:
    case ItemType::Energy:
    case ItemType::Active:
    case ItemType::UnionCoin_self:
    case ItemType::UnionCoin_union:
    case ItemType::UnionRenown:
    case ItemType::MakeSlotNum:
    case ItemType::ExploreSlotNum:
    case ItemType::ShopSizeNum:
    case ItemType::HeroSlotNum:
    case ItemType::MarketSlotNum:
      return;
    case ItemType::EquipmentDrawing:
      return AnnouncePopUp(
          std::make_shared<queueItem>(ReceiveInfoUIType::ActivateDrawing, "", row->effect, 0, 1));
    default:
      return AnnounceOne(reward);
  }
}

}  // namespace game
