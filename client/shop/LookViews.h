/*
 * Declares the view for looking at another player's shop, which overrides LookView's showing and
 * going back.
 */
#pragma once
#include "client/ui/LookView.h"

namespace game {

// Another player's shop.
class VisitShopView : public LookView {
  SCRIPTED
 public:
  std::string viewID() override { return "VisitShopUI"; }
  void onShown() override;

 protected:
  void GoBack() override;
};

}  // namespace game
