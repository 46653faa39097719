#pragma once
#include "client/market/MarketWidgets.h"
#include "client/ui/Buttons.h"
#include "client/ui/PopupView.h"
#include "engine/ui/InputField.h"

namespace game {

// A number between two buttons that change it, a little or much. Its layout is market/Amount.
class AmountField : public Holder {
  SCRIPTED
 public:
  Ref<Button> muchLessBtn, lessBtn, moreBtn, muchMoreBtn;
  Ref<InputField> input;
  std::function<void()> onChange;

  virtual int64_t Value() const { return value_; }
  virtual void SetValue(int64_t value);
  virtual void SetRange(int64_t least, int64_t most);
  virtual void SetSteps(int64_t small, int64_t large);

  void Awake() override;

 private:
  virtual void Read();

  int64_t value_ = 1, least_ = 1, most_ = 1, small_ = 1, large_ = 5;
};

struct SubmitMarketItemUIComp : Holder {
  Ref<Button> closeBtn, backBtn, nextBtn, moneyBtn;
  Ref<Text> nextTx, moneyTx, itemNameTx, typeTx;
  Ref<WarePicture> ware;
  Ref<GUIIcon> topBgIcon, arrowIcon;
  Ref<ToggleGroup> toggleGroup;
  Ref<Node> board;                     // below the tabs; in their place at the end
  std::vector<Ref<Text>> stepTexts;    // what was chosen in each step
  std::vector<Ref<Node>> toggleLinks;  // the pages: quantity, quality, price, time; what comes of it
  Ref<GUIIcon> tabMoneyIcon;           // beside the price
  // ---- Quantity
  Ref<AmountField> num;
  Ref<Text> numTipTx, marketNumTx;
  // ---- Quality
  Ref<ToggleGroup> qualityGroup;
  Ref<Toggle> superToggle;
  // ---- Price
  Ref<AmountField> price;
  Ref<Text> basicPriceTx, lowestPriceTx;
  std::vector<Ref<GUIIcon>> moneyIcons;
  // ---- Time
  Ref<Button> shorterBtn, longerBtn;
  Ref<Text> hoursTx, taxTx, timeTipTx, timePriceTx;
  Ref<GUIIcon> timeMoneyIcon;
  // ---- The end
  Ref<Node> qualityObj;  // of what is asked for
  Ref<Text> endNumTx, endQualityTx, endPriceTx, endTimeTx, endTotalTx, endTipTx;
  Ref<GUIIcon> endMoneyIcon;
  // What the tax does to the price of one piece.
  Ref<Button> tipsBtn, tipsMaskBtn;
  Ref<Node> tipsObj;
  Ref<Text> tipsTypeTx, tipsPriceTx, tipsTaxedTx;
  Ref<Animator> uiAnimator;
};

// A new listing, step by step.
class SubmitMarketItemUI : public PopupView<SubmitMarketItemUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "SubmitMarketItemUI"; }
  std::string sortingLayerName() override { return "window"; }
  void onInit() override;

  virtual void SetData(const ToSubmitMarketItemData& data);
  // What others ask for it. Figures of something else do not count.
  virtual void timingRefreshCallBackMethod(const MarketItem& marketItem);

 protected:
  bool ShowAgain() override;

 private:
  enum { kNum, kQuality, kPrice, kTime, kEnd };

  virtual std::vector<int> Steps() const;
  virtual void GoTo(int step);
  virtual void Go(bool isForward);
  virtual void ShowHeader();
  virtual void ShowPrices();
  virtual void ShowEnd();
  virtual void ShowChosen();
  virtual void SetTime(int index);
  virtual void SetMoney(int moneyType);
  virtual void SetWare(int quality);
  virtual void AskForFigures();
  virtual void Submit();
  virtual int64_t TaxedPrice() const;

  kMarketItemType _marketType{};
  MarketWare ware_;
  int step_ = kNum;
  int price_curMonetyType = kMarketGold, timeIndex = 0;
  int64_t num_ = 1, unitPrice_ = 0;
  double nextAsk_ = 0;
  MarketItem others_;
};

}  // namespace game
