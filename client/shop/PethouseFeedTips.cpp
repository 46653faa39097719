/*
 * Turns a tap on the tip into an event that leads to the pet's house, and sorts the tip by a
 * Canvas that is added when first needed.
 */
#include "client/shop/PethouseFeedTips.h"

#include "client/core/EventController.h"
#include "client/stores/ShopDataProxy.h"
#include "engine/render/Scope.h"

namespace game {

void PethouseFeedTips::Start() {
  petFeedListener->OnClick = Bind(this, [this](Vec2) { onPetFeedBtnClick(); });
}

void PethouseFeedTips::setSortingLayer(const std::string& layer) {
  petFeedListener->GetNode()->GetOrAdd<Canvas>()->SetLayer(layer);
}

void PethouseFeedTips::setSortingOrder(int order) {
  petFeedListener->GetNode()->GetOrAdd<Canvas>()->SetOrder(order);
}

void PethouseFeedTips::onPetFeedBtnClick() {
  // Without furniture for FUid in the store, the tap does nothing.
  if (auto house = ShopDataProxy::inst()->GetFuriture(FUid))
    Trigger(GameEventType::ShopDesignEvent::LOOKPETHOUSE, house);
}

}  // namespace game
