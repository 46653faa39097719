/*
 * Shows one ware of the market and lets the player trade it. SetData fills the window with known
 * figures, while SetRequiredData builds the ware from an id and has AskForFigures fetch them. A
 * tap passes CanDeal, locks the buttons and goes out as an event; the answer returns through
 * refreshCallBackMethod, which draws the new figures before it tells the outcome. Each wait starts
 * and ends in setBtnRefreshAni, which also stops the timer that repeats a question.
 */
#include "client/market/MarketItemInfoUI.h"

#include "client/config/MarketRules.h"
#include "client/core/EventController.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Limits.h"

namespace game {

using Events = GameEventType::MarketCompEvent;
using Side = kMarketTradingHallType;

void MarketItemInfoUI::onInit() {
  isShowResPanel = true;
  MarketItemInfoComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { onCloseBtnClick(); });
  pane.infoBtn->clicked.Add(this, [this] { ShowWare(_item); });
  pane.goldBtn->clicked.Add(this, [this] { onBtnClick(kMarketGold, _item.goldPrice); });
  pane.gemBtn->clicked.Add(this, [this] {
    if (Agreed(contentPane->gemAffirmObj)) onBtnClick(kMarketGems, _item.gemPrice);
  });
}

void MarketItemInfoUI::onHide() {
  PopupView::onHide();
  // A need belongs to one opening. Left in place, it would change when a window opened later
  // through SetData closes after a deal.
  _needNum.reset();
  Trigger(Events::MARKETUI_MARKETHALLREFRESH);
}

bool MarketItemInfoUI::ShowAgain() {
  setInfo();
  setBtnRefreshAni(isWaiting_);
  return true;
}

void MarketItemInfoUI::SetData(const MarketItem& item, Side hallType) {
  // Has to compare before _item is overwritten. A gold price going from 100 to 120 renews the
  // guard, as the buttons then stand for another deal; a change of stock alone does not.
  bool isSame = !isWaiting_ && _item.IsSame(item) && _hallType == hallType &&
                _item.goldPrice == item.goldPrice && _item.gemPrice == item.gemPrice;
  if (!isSame) TapGuard::Renew(contentPane);
  _item = item;
  _hallType = hallType;
  setInfo();
  setBtnRefreshAni(false);
}

void MarketItemInfoUI::SetRequiredData(int itemType, int equipIdOrItemId, int needNum) {
  MarketItem item;
  item.itemType = itemType;
  item.itemId = equipIdOrItemId;
  item.itemQuality = 0;
  if (itemType == kMarketEquipment) {
    const EquipConfig* piece = EquipConfigManager::inst()->GetEquipInfoConfig(equipIdOrItemId);
    if (!piece) return hide();
    // The market knows equipment by drawing and quality, so the id of the quality row is split
    // into these two.
    item.itemId = piece->equipDrawingId;
    item.itemQuality = piece->equipQualityConfig->quality;
  }
  static_cast<MarketWare&>(item) = MarketWare(itemType, item.itemId, item.itemQuality);
  if (!item.IsKnown()) return hide();
  _needNum = needNum;
  // Ends any wait and writes the price texts, so the lines below and AskForFigures have to follow
  // it.
  SetData(item, Side::selfBuy);
  // What the market knows of it comes with the figures.
  contentPane->goldLowPriceText->text = "0";
  contentPane->ware->levelObj->SetActive(item.IsEquip());
  AskForFigures();
}

void MarketItemInfoUI::AskForFigures() {
  constexpr float kPatience = 5;
  SayBusy("正在获取......");
  // Kills the timer of the last question, so it has to come before the new one is set. An
  // unanswered question is repeated after five seconds, until SetData ends the wait or the window
  // no longer shows.
  setBtnRefreshAni(true);
  Trigger(Events::MARKET_MARKETITEM_REFRESH, Request_marketItemData(_hallType, _item));
  // The answer may get lost.
  askAgain_ = Tween::Wait(contentPane, kPatience).OnEnd(this, [this] {
    if (isShowing) AskForFigures();
  });
}

void MarketItemInfoUI::TakeFigures(const MarketItem& item) {
  if (_item.IsSame(item)) SetData(item, _hallType);
}

void MarketItemInfoUI::setInfo() {
  MarketItemInfoComp& pane = *contentPane;
  bool isBuy = _hallType == Side::selfBuy;
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  pane.titleText->text = LocalText(isBuy ? "通过市场购买" : "通过物品栏满足");
  pane.goldTip->text = LocalText(isBuy ? "新币价格" : "新币收入");
  pane.gemTip->text = LocalText(isBuy ? "金条价格" : "金条收入");
  for (Button* button : {pane.goldBtn.Get(), pane.gemBtn.Get()})
    button->GetNode()->Get<Image>()->SetSprite(isBuy ? kPayingFace : kEarningFace);
  pane.ware->Show(_item);
  pane.itemNameText->text = _item.Name();
  pane.inventoryNumText->text = Grouped(_item.Held());
  pane.marketNumText->text = CountOnMarket(_item.marketNum);
  pane.goldLowPriceText->text = Grouped(_item.UsualPrice());
  pane.goldPriceText->text = MarketPrice(_item.goldPrice);
  pane.gemPriceText->text = MarketPrice(_item.gemPrice);
  // Only a warning: with 90 gold against a price of 100 the button still takes the tap, and
  // CanDeal refuses.
  pane.goldPriceText->color = isBuy && player.gold < _item.goldPrice ? kTooDearColor : Color();
}

void MarketItemInfoUI::SayBusy(const std::string& text) {
  for (Text* tip : {contentPane->goldProcessingTip.Get(), contentPane->gemProcessingTip.Get()})
    tip->text = LocalText(text);
}

// Reads the prices in _item, so that must be set first. A price of 0 keeps its button dead even
// when nothing is awaited.
void MarketItemInfoUI::setBtnRefreshAni(bool isInDealing) {
  isWaiting_ = isInDealing;
  askAgain_.Kill();
  MarketItemInfoComp& pane = *contentPane;
  pane.gemAffirmObj->SetActive(false);
  for (Node* node : {pane.goldCanClickObj.Get(), pane.gemCanClickObj.Get()}) node->SetActive(!isInDealing);
  for (Node* node : {pane.goldProcessingObj.Get(), pane.gemProcessingObj.Get()}) node->SetActive(isInDealing);
  pane.goldBtn->interactable = !isInDealing && _item.goldPrice > 0;
  pane.gemBtn->interactable = !isInDealing && _item.gemPrice > 0;
}

bool MarketItemInfoUI::CanDeal(int moneyType) const {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  ItemBagProxy* bag = ItemBagProxy::inst();
  if (_hallType == Side::selfBuy) {
    // Without an itemConfig the ware counts against the equipment bag: a limit of 100 with 100
    // held leaves 0, and the purchase is refused.
    int64_t room = _item.itemConfig ? RoomFor(*_item.itemConfig, _item.Held(), player.pileLimit)
                                    : bag->bagCountLimit() - bag->GetEquipInventory();
    if (room < 1) return ShowTip("物品栏已满", {}, kNoticeColor), false;
    if (moneyType == kMarketGems && !HasMoney(StaticConstants::gemID, _item.gemPrice)) return false;
    if (moneyType == kMarketGold && player.gold < _item.goldPrice) return ShowRefusal("新币不足"), false;
  } else {
    auto stack = _item.IsEquip() ? bag->GetEquipItem(_item.itemId, _item.itemQuality) : nullptr;
    if (_item.Held() < 1 || (stack && stack->isLock)) {
      ShowTip(LocalText("您没有满足要求的物品，\\n或是它在您的物品栏中已被标记为锁定。"), {}, kRefusalColor);
      return false;
    }
  }
  return moneyType == kMarketGold || MayUseGems();
}

void MarketItemInfoUI::onBtnClick(int moneyType, int costMoney) {
  if (!CanDeal(moneyType)) return;
  SayBusy("正在处理......");
  onRefreshMethod(moneyType, costMoney);
}

void MarketItemInfoUI::onRefreshMethod(int moneyType, int costMoney) {
  // Sets no timer, so a deal is not repeated by itself. A failed one leads to AskForFigures, whose
  // answer frees the buttons.
  setBtnRefreshAni(true);
  Trigger(Events::MARKET_MARKETITEM_DEALWITH, Request_marketItemData(_hallType, _item), moneyType, costMoney);
}

void MarketItemInfoUI::refreshCallBackMethod(const MarketItem& marketItem, Side hallType, int reason) {
  if (!_item.IsSame(marketItem)) return;
  SetData(marketItem, hallType);
  switch (MarketOutcome(reason)) {
    // With 3 needed, equipment closes the window once 3 are held; a needed material leaves it open
    // whatever is held. Without a need it closes when the market has none left.
    case MarketOutcome::Done:
      // Who needs a material may want more of it.
      if (_needNum ? _item.IsEquip() && _item.Held() >= *_needNum : _item.marketNum < 1) hide();
      return;
    case MarketOutcome::Own:
      return ShowRefusal(hallType == Side::selfBuy ? "您无法购买自己的报价！" : "您无法满足自己的请求！");
    case MarketOutcome::Gone:
      return ShowRefusal("无法找到这笔交易的列表。请刷新后重试");
    case MarketOutcome::OtherPrice:
      return ShowRefusal("价格已发生变动，请重试");
    default:
      return ShowRefusal("交易失败 请重试");
  }
}

}  // namespace game
