#pragma once
#include "client/crafting/CraftingWidgets.h"
#include "client/stores/ProductionDataProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/Pager.h"
#include "client/ui/PopupView.h"
#include "client/ui/ViewParts.h"

namespace game {

struct UnionResourceConfig;

// Ways to have a material at once: all that finds room for gems, or a part of that from the union.
struct RefillComp : Holder {
  Ref<LackResSlider> slider;
  Ref<Node> full;  // in place of all offers
  Ref<BuyButton> gemBuyButton;
  Ref<Text> replenishCountTx;
  Ref<Button> unionBuyButton;
  Ref<Text> unionReplenishCountTx, unionBuyCoinTx, remainCountTx;
  Ref<CountdownText> unionBuyCountdownTx;

  // False without a bin for it.
  bool Show(int itemId);
  // What has been asked for is on its way: no more of it until that is seen.
  void SetBusy(bool isBusy);
  void Awake() override;

 private:
  // Null shows none.
  void ShowUnionOffer(const UnionResourceConfig* offer, ResourceProduction& production);
  void BuyFromUnion();
  void Buy(std::string_view event, int command);
  int itemId_ = 0, lackCount_ = 0, gemPrice_ = 0, unionPrice_ = 0;
};

struct ResourceBuyProductionUIComp : Holder {
  Ref<Button> closeButton;
  Ref<GUIIcon> icon;
  Ref<Text> nameTx, currInventoryTx;
  Ref<RefillComp> refill;
  Ref<Animator> uiAnimator;
};

// Fills up one material.
class ResourceBuyProductionUI : public PopupView<ResourceBuyProductionUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "ResourceBuyProductionUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  virtual void setItem(int itemId);
  virtual void RefreshResProduction(int itemId);

 private:
  int itemId = 0;
};

struct LackResUIComp : Holder {
  Ref<Button> closeButton, leftBtn, rightBtn;
  Ref<GUIIcon> icon;
  Ref<Text> titleNumTx, nameTx, currInventoryTx, willDoTx;
  Ref<Text> lackResTips_1;  // that a material grows by itself
  Ref<RefillComp> refill;
  // What else helps; never more than two at a time.
  Ref<Button> makeButton, marketButton, putResBoxButton, ectypalButton;
  Ref<GUIIcon> ectypalBtnIcon;
  Ref<Text> ectypalBtnText;
  Ref<Animator> uiAnimator;
};

// What a making lacks, one thing after the other, and how to get it.
class LackResUIView : public PopupView<LackResUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "LackResUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

  virtual void setData(const std::vector<needMaterialsInfo>& lackResItems);
  virtual void RefreshResProduction(int itemId);
  virtual void CheckAgain();

 private:
  virtual void See(int id);
  virtual void setItem();
  virtual void ShowWayToFind(const needMaterialsInfo& need);
  virtual void setBtnRefreshAni(bool isBusy) { contentPane->refill->SetBusy(isBusy); }
  virtual void Make();
  virtual void GoToMarket();
  virtual void GoExploring();

  Pager<int> pager_;
  std::vector<needMaterialsInfo> _lackResItems;
  size_t place_ = 0;
};

}  // namespace game
