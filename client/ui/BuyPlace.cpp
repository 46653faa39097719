/*
 * Fills in the offer of the next place, from a config row or a given price, and passes a press of
 * either buy button to onBuy with its way to pay.
 */
#include "client/ui/BuyPlace.h"

#include "client/core/StaticConstants.h"

namespace game {

void BuyPlace::Start() {
  goldBtn->onBuy = [this] { onBuy(kGold); };
  gemBtn->onBuy = [this] { onBuy(kGems); };
}

void BuyPlace::Show(int kind, int owned) {
  // With 3 owned this asks for row 4; no row means no price, so the offer is hidden and allBought
  // shown.
  const FieldCostConfig* row = FieldConfigManager::inst()->GetFieldConfig(kind, owned + 1);
  Show(owned, row ? std::optional(Price{row->money, row->diamond, row->level}) : std::nullopt);
}

void BuyPlace::Show(int owned, const std::optional<Price>& price) {
  for (auto& part : {arrow, next, offer}) part->SetActive(price.has_value());
  allBought->SetActive(!price);
  countText->text = ToText(owned);
  nextCountText->text = ToText(owned + 1);
  if (!price) return;
  goldBtn->SetPrice(StaticConstants::glodID, price->gold);
  goldBtn->SetLevel(price->level);
  gemBtn->SetPrice(StaticConstants::gemID, price->gems);
}

}  // namespace game
