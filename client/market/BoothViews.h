#pragma once
#include "client/market/MarketWidgets.h"
#include "client/ui/BuyPlace.h"
#include "client/ui/PopupView.h"
#include "client/ui/ViewParts.h"

namespace game {

struct BoothItemInfoUIComp : Holder {
  Ref<Button> closeBtn, infoBtn, cancelBtn, reSubmitBtn, leftBtn, rightBtn;
  Ref<WarePicture> ware;
  Ref<GUIIcon> unitMoneyIcon, lowestMoneyIcon, topBgIcon, arrowIcon;
  Ref<Text> nameTx, typeTx, numTx, priceTx, inventoryNumTx, marketNumTx, lowestPriceTx, continueTimeTx,
      countDownTx;
  Ref<CountdownText> countdown;
  Ref<Node> countDownObj;
  Ref<Animator> uiAnimator;
};

// One of the player's listings in which nothing waits.
class BoothItemInfoUI : public PopupView<BoothItemInfoUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "BoothItemInfoUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  virtual void SetData(const std::shared_ptr<BoothItem>& boothItem);
  // Something waits at that booth now, or its time is over.
  virtual void NeedHide(const std::shared_ptr<BoothItem>& item);
  virtual void NeedRefresh(const std::shared_ptr<BoothItem>& item);
  // What others ask for the same.
  virtual void timingRefreshCallBackMethod(const MarketItem& marketItem);

 protected:
  bool ShowAgain() override;

 private:
  // The server has told of the booths anew.
  virtual void Follow();
  std::shared_ptr<BoothItem> _item;
};

struct BoothCreateListUIComp : Holder {
  Ref<Button> closeBtn, sellBtn, buyBtn, unionBtn;
  Ref<Animator> uiAnimator;
};

// What a free booth is for.
class BoothCreateListUI : public PopupView<BoothCreateListUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "BoothCreateListUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
};

struct MarketBuyBoothUIComp : Holder {
  Ref<Button> closeBtn;
  Ref<BuyPlace> place;
  Ref<Animator> uiAnimator;
};

// One more booth.
class MarketBuyBoothUI : public PopupView<MarketBuyBoothUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MarketBuyBoothUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;
  virtual void Init(int boothNum);
};

struct SoldOutBoothItemAffirmUIComp : Holder {
  Ref<Button> closeBtn, cancelBtn, affirmBtn;
  Ref<Text> msgTip;
  Ref<Animator> uiAnimator;
};

// Whether a listing is really to be taken back.
class SoldOutBoothItemAffirmUI : public PopupView<SoldOutBoothItemAffirmUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "SoldOutBoothItemAffirmUI"; }
  std::string sortingLayerName() override { return "popup"; }
  void onInit() override;
  virtual void SetInfo(const std::shared_ptr<BoothItem>& boothItem);
  // That booth has nothing to take back any more.
  virtual void NeedHide(const std::shared_ptr<BoothItem>& item);

 private:
  std::shared_ptr<BoothItem> _item;
};

}  // namespace game
