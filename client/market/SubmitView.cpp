/*
 * Walks the player through a market listing, a sale or a request: quantity, quality where it
 * applies, price, duration and a closing summary. SetData() resets the draft and ShowAgain() fills
 * the window from it; after that the tabs and buttons move between steps through GoTo(), which
 * redraws what depends on the step. The two AmountFields clamp what is entered and report through
 * onChange, which copies the value into num_ or unitPrice_. Market figures are asked for by event
 * and come in through timingRefreshCallBackMethod(). The listing is sent only when Go(true) is
 * called on the last step.
 */
#include "client/market/SubmitView.h"

#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::MarketCompEvent;

}  // namespace

// ---- AmountField

void AmountField::Awake() {
  // step refers to the member itself, so the buttons, wired once here, follow later calls of
  // SetSteps(). A copy would leave them at the initial 1 and 5.
  auto change = [this](Button* button, int sign, const int64_t& step) {
    button->repeatAfter = 0.4f;
    button->clicked.Add(this, [this, sign, &step] {
      PlaySound(kAmountSound);
      SetValue(value_ + sign * step);
      if (onChange) onChange();
    });
  };
  change(muchLessBtn, -1, large_);
  change(lessBtn, -1, small_);
  change(moreBtn, 1, small_);
  change(muchMoreBtn, 1, large_);
  input->ended.Add(this, [this](const std::string&) { Read(); });
}

// Rewrites the input as well, so an entry out of range jumps to the nearest bound: with a range of
// 1 to 20, 50 becomes 20. It does not call onChange; code that sets a value has to read Value()
// back, as SetMoney() does.
void AmountField::SetValue(int64_t value) {
  value_ = std::clamp(value, least_, most_);
  input->SetValue(Grouped(value_));
}

void AmountField::SetRange(int64_t least, int64_t most) {
  least_ = least;
  // std::clamp is undefined when the upper bound lies below the lower one. SetRange(1, 0), as for
  // a sale with none held, gives a range of 1 to 1.
  most_ = std::max(least, most);
  SetValue(value_);
}

// A step of 0 would leave a button without effect and a negative one would turn it round, so both
// are raised to at least 1.
void AmountField::SetSteps(int64_t small, int64_t large) {
  small_ = std::max<int64_t>(1, small);
  large_ = std::max<int64_t>(1, large);
}

// Whatever is not a number is the least one.
void AmountField::Read() {
  constexpr size_t kDigits = 10;
  std::string digits = Ungrouped(input->Value());
  // Ten digits at most, 9,999,999,999, fit easily into int64_t, so a long entry cannot overflow
  // before it is clamped. The 0 that stands for no number is raised by the clamp.
  SetValue(ToNumber<int64_t>(digits.substr(0, kDigits)).value_or(0));
  if (onChange) onChange();
}

// ---- SubmitMarketItemUI

void SubmitMarketItemUI::onInit() {
  isShowResPanel = true;
  SubmitMarketItemUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.backBtn->clicked.Add(this, [this] { Go(false); });
  pane.nextBtn->clicked.Add(this, [this] { Go(true); });
  pane.toggleGroup->chosen.Add(this, [this](int step) {
    PlaySound(kTabSound);
    GoTo(step);
  });
  pane.num->onChange = [this] { num_ = contentPane->num->Value(); };
  pane.price->onChange = [this] { unitPrice_ = contentPane->price->Value(); };
  pane.qualityGroup->chosen.Add(this, [this](int index) {
    // Toggles count from 0, plain qualities from 1, and super ones lie SuperEquipBaseQuality
    // higher. The third toggle means 3, or 3 plus that base while superToggle is on.
    SetWare(index + 1 + (contentPane->superToggle->IsOn() ? StaticConstants::SuperEquipBaseQuality : 0));
  });
  pane.superToggle->changed.Add(this, [this](bool isOn) {
    SetWare(PlainQuality(ware_.itemQuality) + (isOn ? StaticConstants::SuperEquipBaseQuality : 0));
  });
  pane.moneyBtn->clicked.Add(this, [this] {
    // Going back to gold is always possible; only the change to gems asks MayUseGems().
    if (price_curMonetyType == kMarketGems || MayUseGems())
      SetMoney(price_curMonetyType == kMarketGems ? kMarketGold : kMarketGems);
  });
  for (auto [button, isShown] : {std::pair(pane.tipsBtn, true), {pane.tipsMaskBtn, false}})
    button->clicked.Add(this, [this, isShown] { contentPane->tipsObj->SetActive(isShown); });
  for (auto [button, step] : {std::pair(pane.shorterBtn, -1), {pane.longerBtn, 1}})
    button->clicked.Add(this, [this, step] {
      PlaySound(kAmountSound);
      SetTime(timeIndex + step);
    });
}

void SubmitMarketItemUI::SetTime(int index) {
  // At either end the buttons do nothing more: shorter at index 0 asks for -1 and gets 0.
  timeIndex = std::clamp(index, 0, StaticConstants::time_times.size() - 1);
  ShowEnd();
}

// The order here is the order of Go(). Quality is a step only for equipment that is asked for; a
// sale goes from kNum straight to kPrice.
std::vector<int> SubmitMarketItemUI::Steps() const {
  bool hasQuality = ware_.IsEquip() && _marketType != kMarketItemType::selfSell;
  return hasQuality ? std::vector<int>{kNum, kQuality, kPrice, kTime, kEnd}
                    : std::vector<int>{kNum, kPrice, kTime, kEnd};
}

void SubmitMarketItemUI::SetData(const ToSubmitMarketItemData& data) {
  _marketType = data.marketType;
  ware_ = MarketWare(data.itemType, data.itemId, data.itemQuality);
  if (!ware_.IsKnown()) return hide();
  price_curMonetyType = kMarketGold;
  unitPrice_ = ware_.UsualPrice();
  num_ = 1;
  timeIndex = 0;
  step_ = kNum;
  others_ = {};
  // Lets the first AskForFigures() through at once, even if another ware was asked for a moment
  // ago.
  nextAsk_ = 0;
  ShowAgain();
}

bool SubmitMarketItemUI::ShowAgain() {
  SubmitMarketItemUIComp& pane = *contentPane;
  MarketDataProxy* market = MarketDataProxy::inst();
  bool isSale = _marketType == kMarketItemType::selfSell;
  int64_t limit = ware_.IsEquip() ? market->GetSubmitEquipLimit(_marketType)
                                  : market->GetSubmittMaterialLimit(_marketType);
  // A sale is bounded by what the player holds as well as by the market's limit: with a limit of
  // 50 and 12 held, the most is 12.
  pane.num->SetRange(1, isSale ? std::min(limit, ware_.Held()) : limit);
  pane.num->SetSteps(1, 5);
  pane.num->SetValue(num_);
  num_ = pane.num->Value();  // he may have fewer by now
  pane.numTipTx->text =
      isSale ? LocalText("物品栏中：") + Grouped(ware_.Held()) : LocalText("上限：") + Grouped(limit);
  bool isSuper = ware_.IsSuper();
  pane.superToggle->SetOn(isSuper, true);
  // SetMoney() puts the usual price into unitPrice_, so the player's own price is kept aside and
  // put back afterwards.
  int64_t price = unitPrice_;
  SetMoney(price_curMonetyType);
  pane.price->SetValue(unitPrice_ = price);
  ShowHeader();
  GoTo(step_);
  return true;
}

void SubmitMarketItemUI::ShowHeader() {
  SubmitMarketItemUIComp& pane = *contentPane;
  bool isSale = _marketType == kMarketItemType::selfSell;
  pane.ware->Show(ware_);
  pane.itemNameTx->text = ware_.Name();
  pane.itemNameTx->color = NameColor(ware_);
  pane.typeTx->text = LocalText(isSale ? "报价" : "请求");
  pane.typeTx->color = GUIHelper::GetColorByColorHex(isSale ? "#78f452" : "#3eeeff");
  ShowDirection(pane.arrowIcon, isSale);
  pane.topBgIcon->SetSprite("market_atlas_newAdd", isSale ? "shichang_banner2" : "shichang_banner1");
}

void SubmitMarketItemUI::SetWare(int quality) {
  // SetMoney() below resets the price to the usual one. Without this return, choosing the current
  // quality again would discard the price the player entered.
  if (quality == ware_.itemQuality) return;
  ware_ = MarketWare(ware_.itemType, ware_.itemId, quality);
  // The figures belong to the former quality. Clearing nextAsk_ too makes the price page ask anew
  // without waiting out the interval.
  others_ = {};
  nextAsk_ = 0;
  ShowHeader();
  SetMoney(price_curMonetyType);
}

void SubmitMarketItemUI::GoTo(int step) {
  step_ = step;
  SubmitMarketItemUIComp& pane = *contentPane;
  pane.tipsObj->SetActive(false);
  std::vector<int> steps = Steps();
  for (int i = 0; i <= kEnd; ++i) {
    pane.toggleLinks[size_t(i)]->SetActive(i == step);
    // There are five pages but only four tabs: the end has a page and no toggle or text of its
    // own.
    if (i == kEnd) break;
    bool isStep = std::ranges::count(steps, i);
    pane.toggleGroup->Toggles()[size_t(i)]->GetNode()->SetActive(isStep);
    pane.stepTexts[size_t(i)]->GetNode()->SetActive(isStep);
  }
  constexpr float kButtons = 150, kStage = 396, kTabs = 96;
  pane.toggleGroup->GetNode()->SetActive(step != kEnd);
  // The last argument is 396 at the end and 396 + 96 = 492 on other steps, which leaves room for
  // the row of tabs.
  pane.board->GetBox()->Fill(0, kButtons, 0, step == kEnd ? kStage : kStage + kTabs);
  pane.stepTexts[0]->GetNode()->Parent()->SetActive(step != kEnd);
  if (step != kEnd) pane.toggleGroup->Select(step, true);
  // Their toggles wake with the page.
  if (step == kQuality) pane.qualityGroup->Select(PlainQuality(ware_.itemQuality) - 1, true);
  pane.nextTx->text = LocalText(step == kEnd ? "确认" : "下一步");
  // The button that led here now submits, so its guard is renewed before it can be tapped again.
  if (step == kEnd) TapGuard::Renew(pane.nextBtn);
  if (step == kNum || step == kPrice) AskForFigures();
  ShowChosen();
  ShowEnd();
}

void SubmitMarketItemUI::Go(bool isForward) {
  std::vector<int> steps = Steps();
  // step_ has to be one of Steps(), since the neighbours are taken from this iterator unchecked.
  // The two returns below cover the ends: forward from kEnd submits, back from the first step
  // closes the window.
  auto place = std::ranges::find(steps, step_);
  if (isForward && step_ == kEnd) return Submit();
  if (!isForward && place == steps.begin()) return hide();
  PlaySound(kTabSound);
  GoTo(isForward ? *(place + 1) : *(place - 1));
}

// On each tab, once the player has been there.
void SubmitMarketItemUI::ShowChosen() {
  const std::string chosen[] = {ToText(num_), LocalText(StaticConstants::qualityNames.Of(ware_.itemQuality)),
                                AbbreviationUtility::AbbreviateNumber(double(unitPrice_), 2),
                                ListingHours(timeIndex)};
  // On kPrice, index 2, texts 0 and 1 are filled and the rest show a dash. As step_ is at most
  // kEnd, index 4, chosen is not read beyond its fourth entry.
  for (int i = 0; i < int(contentPane->stepTexts.size()); ++i)
    contentPane->stepTexts[size_t(i)]->text = i < step_ ? chosen[i] : "-";
  contentPane->stepTexts[kQuality]->color = QualityColor(step_ > kQuality ? ware_.itemQuality : 1);
}

// ---- Prices

void SubmitMarketItemUI::AskForFigures() {
  constexpr double kSeconds = 5;
  double now = GameTimer::inst()->serverNow();
  // Moving between the quantity and price pages asks at most once in five seconds for the same
  // ware: after a request at 100, a visit at 103 shows the figures already in others_, and one at
  // 105 asks again.
  if (now < nextAsk_) return ShowPrices();
  nextAsk_ = now + kSeconds;
  Trigger(Events::MARKET_MARKETITEM_REFRESH, Request_marketItemData(SideOf(_marketType), ware_));
  ShowPrices();
}

void SubmitMarketItemUI::timingRefreshCallBackMethod(const MarketItem& marketItem) {
  // A reply may arrive after SetWare() has changed the quality; taking it would show the prices of
  // the former one.
  if (!ware_.IsSame(marketItem)) return;
  others_ = marketItem;
  ShowPrices();
}

void SubmitMarketItemUI::ShowPrices() {
  SubmitMarketItemUIComp& pane = *contentPane;
  pane.marketNumTx->text = CountOnMarket(others_.marketNum);
  pane.basicPriceTx->text =
      price_curMonetyType == kMarketGems ? LocalText("不适用") : MarketPrice(ware_.UsualPrice());
  pane.lowestPriceTx->text = MarketPrice(others_, price_curMonetyType);
}

// Sets up the price field for a currency and starts it at the usual price, dropping what was
// entered. The bounds for gold follow from the usual price, those for gems from a cap in the
// ware's configuration, or 0 if it has none.
void SubmitMarketItemUI::SetMoney(int moneyType) {
  price_curMonetyType = moneyType;
  bool isGold = moneyType == kMarketGold;
  int64_t usual = ware_.UsualPrice(moneyType);
  int mostGems = ware_.equipConfig
                     ? EquipConfigManager::inst()->GetEquipSubmitGemMax(ware_.itemId, ware_.itemQuality)
                 : ware_.itemConfig ? ware_.itemConfig->amount_cap
                                    : 0;
  MarketPrices prices = isGold ? PricesInGold(usual) : PricesInGems(mostGems);
  AmountField& field = *contentPane->price;
  // For gold the steps are a twentieth and a half of the usual price, rounded up: 250 gives 13 and
  // 125. The range has to be set before the value, or the new price would be clamped to the bounds
  // of the other currency.
  field.SetSteps(isGold ? (usual + 19) / 20 : 1, isGold ? (usual + 1) / 2 : 5);
  field.SetRange(prices.least, prices.most);
  field.SetValue(usual);
  // Read back because the usual price may have been clamped.
  unitPrice_ = field.Value();
  contentPane->moneyTx->text = LocalText(isGold ? "金条" : "新币");
  for (auto& icon : contentPane->moneyIcons) ShowMoney(icon, moneyType);
  for (GUIIcon* icon :
       {contentPane->endMoneyIcon.Get(), contentPane->timeMoneyIcon.Get(), contentPane->tabMoneyIcon.Get()})
    ShowMoney(icon, moneyType);
  ShowPrices();
}

// ---- The end

int64_t SubmitMarketItemUI::TaxedPrice() const {
  return AfterTax(_marketType, price_curMonetyType, timeIndex, unitPrice_);
}

// Fills the time page, the tax tip and the summary together. The onChange handlers only store
// their numbers, so a new quantity or price shows up here with the next GoTo() or SetTime().
void SubmitMarketItemUI::ShowEnd() {
  SubmitMarketItemUIComp& pane = *contentPane;
  bool isSale = _marketType == kMarketItemType::selfSell;
  // Rounding removes the floating-point remainder: 0.07 * 100 is slightly more than 7 in double.
  pane.taxTx->text =
      Percent(std::round(StaticConstants::time_taxRates[price_curMonetyType][timeIndex] * 100));
  pane.endNumTx->text = Grouped(num_);
  pane.endPriceTx->text = Grouped(TaxedPrice());
  pane.qualityObj->SetActive(!isSale);
  pane.endQualityTx->text = LocalText(StaticConstants::qualityNames.Of(ware_.itemQuality));
  pane.endQualityTx->color = QualityColor(ware_.itemQuality);
  pane.endTimeTx->text = pane.hoursTx->text = ListingHours(timeIndex);
  pane.endTipTx->text = pane.timeTipTx->text = LocalText(isSale ? "您将收到：" : "您将支付：");
  pane.timePriceTx->text = Grouped(TaxedPrice());
  pane.tipsTypeTx->text = LocalText(isSale ? "您将获得（每个）" : "您支付（每个）");
  pane.tipsPriceTx->text = Grouped(unitPrice_);
  pane.tipsTaxedTx->text = Grouped(TaxedPrice());
  // Tax is applied to one piece and then multiplied: 3 pieces at 95 after tax make 285.
  pane.endTotalTx->text = Grouped(num_ * TaxedPrice());
}

void SubmitMarketItemUI::Submit() {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  bool isGold = price_curMonetyType == kMarketGold;
  // Only a request costs the player the total, so a sale skips this check. The total compared is
  // the one after tax, as shown in the summary.
  if (_marketType != kMarketItemType::selfSell && (isGold ? player.gold : player.gem) < num_ * TaxedPrice())
    return ShowRefusal(isGold ? "新币不足！" : "金条不足！");
  Request_submitBoothItemData data;
  data.itemType = ware_.itemType;
  data.itemId = ware_.itemId;
  data.itemQuality = ware_.itemQuality;
  data.itemNum = int(num_);
  data.buyOrSell = int(_marketType);
  data.moneyType = price_curMonetyType;
  // The price before tax goes out, with the time and currency that determine the rate beside it.
  data.unitPrice = int(unitPrice_);
  data.timeIndex = timeIndex;
  Trigger(Events::MARKET_BOOTHITEMSUBMIT, data);
}

}  // namespace game
