#pragma once
#include "client/core/BaseSystem.h"
#include "client/wardrobe/WardrobeViews.h"

namespace game {

// Opens the windows in which the shopkeeper dresses.
class WardrobeSystem : public BaseSystem {
  SCRIPTED
 public:
  // For scripts: the windows that were opened last.
  Ref<ShopkeeperPanelView> _shopkeeperPanel;
  Ref<ShopkeeperSubUIView> _subView;
  Ref<ShopkeeperSingleBuyView> _singleBuyView;

  virtual void InitRoleClothe();
  virtual void ShowShopkeeperPanelView();
  virtual void HideShopkeeperPanelView();
  virtual void setSpBtnState(bool state);
  // The list has closed.
  virtual void judgeShopkeeperDress(bool judge);
  virtual void showSubShopkeeperUI(PanelType type);
  virtual void showSingleBuyUI(const std::shared_ptr<RoleSubTypeData>& piece);
  virtual void hideSingleBuyUI();
  virtual void BuyDressComplete();
  virtual void showPromptUI();
  virtual void hidePromptUI();

 protected:
  void AddListeners() override;
};

}  // namespace game
