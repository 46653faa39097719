#pragma once
#include "client/market/MarketWidgets.h"
#include "client/ui/Buttons.h"
#include "client/ui/PopupView.h"

namespace game {

struct MarketItemInfoComp : Holder {
  Ref<Button> closeBtn, infoBtn, goldBtn, gemBtn;
  Ref<WarePicture> ware;
  Ref<Text> titleText, itemNameText, inventoryNumText, marketNumText, goldLowPriceText;
  Ref<Text> goldTip, gemTip, goldPriceText, gemPriceText, goldProcessingTip, gemProcessingTip;
  Ref<Node> goldCanClickObj, goldProcessingObj, gemCanClickObj, gemProcessingObj;
  Ref<Node> gemAffirmObj;
  Ref<Animator> uiAnimator;
};

// One thing on the market, to be bought or sold piece by piece.
class MarketItemInfoUI : public PopupView<MarketItemInfoComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "MarketItemInfoUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;
  void onHide() override;

  virtual void SetData(const MarketItem& item, kMarketTradingHallType hallType);
  // Somebody needs so many of it all in all; of equipment the id is that of a quality row.
  virtual void SetRequiredData(int itemType, int equipIdOrItemId, int needNum);
  // What it costs now. Figures of something else do not count.
  virtual void AskForFigures();
  virtual void TakeFigures(const MarketItem& item);
  // How a deal has ended, and what is left.
  virtual void refreshCallBackMethod(const MarketItem& marketItem, kMarketTradingHallType hallType,
                                     int reason);

 protected:
  bool ShowAgain() override;

 private:
  virtual void setInfo();
  virtual void onCloseBtnClick() { hide(); }
  virtual void onBtnClick(int moneyType, int costMoney);
  // Nothing keeps the player from that deal.
  virtual void onRefreshMethod(int moneyType, int costMoney);
  virtual void setBtnRefreshAni(bool isInDealing);
  // Tells why not.
  virtual bool CanDeal(int moneyType) const;
  // While the buttons wait.
  virtual void SayBusy(const std::string& text);

  MarketItem _item;
  kMarketTradingHallType _hallType{};
  std::optional<int> _needNum;  // somebody needs so many of it
  bool isWaiting_ = false;
  Tween askAgain_;
};

}  // namespace game
