#include "client/market/BoothViews.h"

#include "client/config/MarketConfig.h"
#include "client/core/EventController.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::MarketCompEvent;

std::shared_ptr<BoothItem> FindBooth(int boothField) {
  for (auto& booth : Market().boothList)
    if (booth->boothField == boothField) return booth;
  return nullptr;
}

}  // namespace

// ---- BoothItemInfoUI

void BoothItemInfoUI::onInit() {
  isShowResPanel = true;
  BoothItemInfoUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  auto on = [this](Button* button, const std::function<void()>& act) {
    button->clicked.Add(this, [this, act] {
      if (_item) act();
    });
  };
  on(pane.infoBtn, [this] { ShowWare(*_item); });
  on(pane.cancelBtn, [this] { Trigger(Events::SHOWUI_SOLDOUTBOOTHITEMAFFIRMUI, _item); });
  on(pane.reSubmitBtn, [this] { Trigger(Events::MARKET_BOOTHITEMRESUBMIT, _item->boothField); });
  for (auto [button, isLeft] : {std::pair(pane.leftBtn, true), {pane.rightBtn, false}})
    on(button, [this, isLeft] { Trigger(Events::BOOTHITEMINFOUI_TURNPAGE, isLeft, _item->boothField); });
  Market().onBooths.Add(&pane, [this] { Follow(); });
}

void BoothItemInfoUI::Follow() {
  if (!isShowing || !_item) return;
  auto now = FindBooth(_item->boothField);
  if (!now || !now->IsSame(*_item)) return hide();
  _item = now;
}

void BoothItemInfoUI::NeedHide(const std::shared_ptr<BoothItem>& item) {
  if (_item && item->boothField == _item->boothField) hide();
}

void BoothItemInfoUI::NeedRefresh(const std::shared_ptr<BoothItem>& item) {
  if (_item && item->boothField == _item->boothField && !contentPane->reSubmitBtn->GetNode()->ActiveSelf())
    SetData(item);
}

bool BoothItemInfoUI::ShowAgain() {
  if (_item) SetData(_item);
  return _item != nullptr;
}

void BoothItemInfoUI::SetData(const std::shared_ptr<BoothItem>& boothItem) {
  _item = boothItem;
  BoothItemInfoUIComp& pane = *contentPane;
  bool isOffer = _item->IsOffer(), isOver = !_item->remainTime();
  for (Button* button : {pane.leftBtn.Get(), pane.rightBtn.Get()})
    button->GetNode()->SetActive(Market().boothList.size() != 1);
  pane.ware->Show(*_item);
  for (GUIIcon* icon : {pane.unitMoneyIcon.Get(), pane.lowestMoneyIcon.Get()})
    ShowMoney(icon, _item->moneyType);
  pane.topBgIcon->SetSprite("market_atlas_newAdd", isOffer ? "shichang_banner2" : "shichang_banner1");
  pane.typeTx->text = LocalText(isOffer ? "报价" : "请求");
  pane.typeTx->color = GUIHelper::GetColorByColorHex(isOffer ? "#78f452" : "#37e7fd");
  ShowDirection(pane.arrowIcon, isOffer);
  pane.nameTx->text = _item->Name();
  pane.nameTx->color = NameColor(*_item);
  pane.numTx->text = ToText(_item->remainNum);
  pane.priceTx->text = Grouped(_item->unitPrice);
  pane.inventoryNumTx->text = Grouped(_item->Held());
  pane.marketNumTx->text = pane.lowestPriceTx->text = "";
  pane.continueTimeTx->text = ListingHours(_item->timeIndex);
  pane.reSubmitBtn->GetNode()->SetActive(isOver);
  pane.countDownObj->SetActive(!isOver);
  isOver ? pane.countdown->Stop() : pane.countdown->CountTo(_item->end.Time());
  // Of an offer it wants to know those of others, of a request those too.
  Trigger(Events::MARKET_MARKETITEM_REFRESH,
          Request_marketItemData(SideOf(kMarketItemType(_item->marketType)), *_item));
}

void BoothItemInfoUI::timingRefreshCallBackMethod(const MarketItem& marketItem) {
  if (!_item || !_item->IsSame(marketItem)) return;
  contentPane->marketNumTx->text = CountOnMarket(marketItem.marketNum);
  contentPane->lowestPriceTx->text = MarketPrice(marketItem, _item->moneyType);
}

// ---- BoothCreateListUI

void BoothCreateListUI::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  for (auto [button, kind] : {std::pair(contentPane->sellBtn, kMarketItemType::selfSell),
                              {contentPane->buyBtn, kMarketItemType::selfBuy},
                              {contentPane->unionBtn, kMarketItemType::UnionBuy}})
    button->clicked.Add(this, [kind] { Trigger(Events::SHOWUI_TOMARKETBYBAGUI, kind); });
}

// Who is in no union has nobody to ask for.
void BoothCreateListUI::onShown() {
  contentPane->unionBtn->GetNode()->SetActive(User().playerData->hasUnion());
}

// ---- MarketBuyBoothUI

void MarketBuyBoothUI::onInit() {
  using Money = Request_Market_BoothCount;
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->place->onBuy = [](int pay) {
    Trigger(Events::MARKETBOOTH_BUYFIELD, int(pay == BuyPlace::kGold ? Money::kGold : Money::kGems));
  };
}

void MarketBuyBoothUI::onShown() { PlaySound(kOpenSound); }
void MarketBuyBoothUI::onHide() { PlaySound(kTabSound); }

void MarketBuyBoothUI::Init(int boothNum) {
  const BoothDataConfig* row = MarketBoothConfigManger::inst()->GetConfig(boothNum + 1);
  if (row)
    contentPane->place->Show(boothNum,
                             BuyPlace::Price{row->coin_demand, row->diamond_demand, row->level_demand});
  else
    contentPane->place->Show(boothNum, std::nullopt);
}

// ---- SoldOutBoothItemAffirmUI

void SoldOutBoothItemAffirmUI::onInit() {
  isShowResPanel = true;
  for (Button* button : {contentPane->closeBtn.Get(), contentPane->cancelBtn.Get()})
    button->clicked.Add(this, [this] { hide(); });
  contentPane->affirmBtn->clicked.Add(this, [this] {
    if (_item) Trigger(Events::MARKET_BOOTHITEMSOLDOUT, _item->boothField);
  });
}

void SoldOutBoothItemAffirmUI::NeedHide(const std::shared_ptr<BoothItem>& item) {
  if (_item && item->boothField == _item->boothField) hide();
}

void SoldOutBoothItemAffirmUI::SetInfo(const std::shared_ptr<BoothItem>& boothItem) {
  _item = boothItem;
  contentPane->msgTip->text =
      LocalText(_item->IsOffer() ? "您确定要取消交易吗？\\n（您的物品会被退回）"
                                 : "您确定要取消交易吗？\\n（您的新币或金条会被退回）");
}

}  // namespace game
