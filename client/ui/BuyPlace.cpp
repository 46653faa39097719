#include "client/ui/BuyPlace.h"

#include "client/core/StaticConstants.h"

namespace game {

void BuyPlace::Start() {
  goldBtn->onBuy = [this] { onBuy(kGold); };
  gemBtn->onBuy = [this] { onBuy(kGems); };
}

void BuyPlace::Show(int kind, int owned) {
  const FieldCostConfig* price = FieldConfigManager::inst()->GetFieldConfig(kind, owned + 1);
  for (auto& part : {arrow, next, offer}) part->SetActive(price);
  allBought->SetActive(!price);
  countText->text = ToText(owned);
  nextCountText->text = ToText(owned + 1);
  if (!price) return;
  goldBtn->SetPrice(StaticConstants::glodID, price->money);
  goldBtn->SetLevel(price->level);
  gemBtn->SetPrice(StaticConstants::gemID, price->diamond);
}

}  // namespace game
