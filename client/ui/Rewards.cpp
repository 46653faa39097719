/*
 * Sends rewards to the pop-ups and remembers where flying money starts. Several rewards go out
 * together, a single one goes through AnnounceOne, and an empty list does nothing. FlyFrom stores
 * a start in flightStarts under the item's id, and FlightStartOf hands out copies of it until
 * ForgetFlights empties the map.
 */
#include "client/ui/Rewards.h"

#include "client/core/EventController.h"
#include "client/core/TouchInputEvent.h"
#include "client/ui/FGUI.h"
#include "client/ui/PopUIInfo.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "engine/base/Clock.h"
#include "engine/render/Camera.h"
#include "engine/ui/Widget.h"

namespace game {

static std::map<int, std::function<Vec2()>> flightStarts;

void FlyFrom(const Node* picture, int itemId) {
  auto place = ScreenToLocal(FGUI::inst()->vfxPlanel, LocalToScreen(picture, {}));
  // The point is worked out now and copied, so the picture may go afterwards. If it cannot be
  // converted, an earlier entry for this item stays.
  if (place) flightStarts[itemId] = [at = *place] { return at; };
}

// The camera may move meanwhile.
void FlyFrom(const Vec3& place, int itemId) {
  // Each copy that FlightStartOf returns keeps its own `last`. It answers while there is no camera
  // or no projection, and is zero until one succeeds.
  flightStarts[itemId] = [place, last = Vec2()]() mutable {
    Camera* camera = Camera::Main();
    if (!camera) return last;
    auto now = ScreenToLocal(FGUI::inst()->vfxPlanel, camera->ToScreen(place));
    return last = now.value_or(last);
  };
}

std::function<Vec2()> FlightStartOf(int itemId) {
  constexpr double kJust = 3;  // seconds, with the server's answer
  auto found = flightStarts.find(itemId);
  if (found != flightStarts.end()) return found->second;
  // Without a stored start a tap counts for three seconds: one 2 seconds old is used, one 4
  // seconds old gives an empty function.
  if (Clock::RealNow() - TouchInputEvent::pressTime > kJust) return {};
  auto place = ScreenToLocal(FGUI::inst()->vfxPlanel, TouchInputEvent::pressPlace);
  if (!place) return {};
  return [at = *place] { return at; };
}

void ForgetFlights() { flightStarts.clear(); }

static void AnnounceOne(const CommonRewardData& reward) {
  bool isEquip = reward.itemType == CommonRewardData::kEquip;
  // Equipment ids and item ids travel in separate arguments, and the one that does not apply is 0.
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

void AnnounceAward(const AccessoryData& reward) {
  switch (reward.type) {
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
          std::make_shared<queueItem>(ReceiveInfoUIType::ActivateDrawing, "", reward.config->effect, 0, 1));
    default:
      return AnnounceOne(reward);
  }
}

}  // namespace game
