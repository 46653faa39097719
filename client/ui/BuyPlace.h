#pragma once
#include "client/config/ShopConfig.h"
#include "client/ui/Buttons.h"
#include "engine/ui/LayoutFile.h"

namespace game {

// Sells one more place for something: with gold from some level on, or at once with gems. Its layout is theme/BuyPlace.
class BuyPlace : public Holder {
 public:
  enum Pay { kGold, kGems };

  std::function<void(int pay)> onBuy;
  Ref<Text> countText, nextCountText, hintText;
  Ref<BuyButton> goldBtn, gemBtn;
  Ref<Node> arrow, next, offer, allBought;

  struct Price {
    int64_t gold = 0;
    int gems = 0, level = 0;
  };

  // `kind` is one of FieldCostConfig.
  void Show(int kind, int owned);
  // Without a price there is no further one.
  void Show(int owned, const std::optional<Price>& price);
  void Start() override;
};

}  // namespace game
