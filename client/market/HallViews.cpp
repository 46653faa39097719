#include "client/market/HallViews.h"

#include "client/config/MarketConfig.h"
#include "client/config/WorldParConfig.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType::MarketCompEvent;
using Sort = EmarketItemSortType;
using Side = kMarketTradingHallType;

const std::vector<Sort> kTradedOrders{Sort::ValueDescending, Sort::ValueAscending, Sort::Near, Sort::Num};

}  // namespace

// ---- AuctionItem

void AuctionItem::Awake() {
  selfBtn->clicked.Add(this, [this] {
    if (onClickHandler) onClickHandler(item_);
  });
}

void AuctionItem::SetData(const MarketItem& item, Side side) {
  item_ = item;
  ware->Show(item);
  itemNameTx->text = item.Name();
  itemNameTx->color = GUIHelper::GetColorByColorHex(
      StaticConstants::qualityTxtColor.Of(item.IsEquip() ? item.itemQuality : 1));
  marketNumText->text = Concat("x", CountOnMarket(item.marketNum));
  goldNumText->text = AbbreviationUtility::AbbreviateNumber(item.goldPrice, 2);
  gemNumText->text = AbbreviationUtility::AbbreviateNumber(item.gemPrice, 2);
  goldObj->SetActive(item.goldPrice > 0);
  gemObj->SetActive(item.gemPrice > 0);
  int64_t held = item.Held();
  inventoryNumText->text = Grouped(held);
  heldObj->SetActive(held > 0);
  grayMask->SetActive(side == Side::selfSell && !held);
}

void WornPiece::Show(const MarketItem& item) {
  abrasionText->text = Concat(float(RoleDataProxy::inst()->GetEquipDamagerVal(item.itemQuality)) / 100, "%");
  ShowStats(allProperty, *item.equipConfig);
}

// ---- MarketTradingHallUI

void MarketTradingHallUI::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  MarketTradingHallUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.bigToggleGroup->chosen.Add(this, [this](int index) { typeSelectedChange(index); });
  pane.kinds->onChange = pane.levelScreen->onApply =
      pane.qualityScreen->onApply = [this] { TimingRefreshMethod(true); };
  pane.sort->onChange = [this] { ShowList(); };
  cells_ = SimpleScroller<AuctionItem>(pane.superList, 0);
  cells_.setItemRenderer([this](int index, AuctionItem* cell) {
    cell->onClickHandler = [this](const MarketItem& item) {
      Trigger(Events::SHOWUI_MARKETITEMINFOUI, item, tradingHallType);
    };
    cell->SetData(curMarketList[size_t(index)], tradingHallType);
  });
}

void MarketTradingHallUI::onHide() {
  MarketListView::onHide();
  GameTimer::inst()->RemoveTimer(std::exchange(refreshTimer, 0));
}

void MarketTradingHallUI::SetTradingHallType(Side type) {
  constexpr float kRefreshSeconds = 5;
  tradingHallType = type;
  MarketTradingHallUIComp& pane = *contentPane;
  bool isBuying = type == Side::selfBuy;
  pane.title_1->text = LocalText(isBuying ? "购买物品" : "卖出物品");
  pane.title_2->text = LocalText(isBuying ? "最近报价" : "最近请求");
  pane.topBgIcon->SetSprite("market_atlas_newAdd", isBuying ? "shichang_dinglv" : "shichang_dinglan");
  pane.levelScreen->Reset(MarketEquipLvManager::inst()->GetCurMarketLevel(), &levels_);
  pane.qualityScreen->Reset(kMarketQualities, &qualities_);
  pane.bigToggleGroup->Select(kHot, true);
  typeSelectedChange(kHot);
  GameTimer::inst()->RemoveTimer(refreshTimer);
  refreshTimer =
      GameTimer::inst()->AddTimer(this, kRefreshSeconds, 0, [this] { TimingRefreshMethod(false); });
}

bool MarketTradingHallUI::ShowAgain() {
  SetTradingHallType(tradingHallType);
  return true;
}

void MarketTradingHallUI::typeSelectedChange(int index) {
  PlaySound(kTabSound);
  _bigType = index;
  bool isThings = index == kThings, isEquip = index != kHot && !isThings;
  MarketTradingHallUIComp& pane = *contentPane;
  pane.kinds->Show(isEquip ? MarketKinds::Of(index - kWeapons) : std::vector<int>(), false, pane.superList);
  for (ScreenPanel* screen : {pane.levelScreen.Get(), pane.qualityScreen.Get()})
    screen->GetNode()->SetActive(isEquip);
  pane.sort->Show(isThings ? kTradedOrders : kAllOrders, &curSortType[int(tradingHallType)][isThings]);
  TimingRefreshMethod(true);
}

Request_marketItemListData MarketTradingHallUI::Wanted() const {
  Request_marketItemListData wanted;
  wanted.buyOrSell = int(tradingHallType);
  wanted.isHot = _bigType == kHot;
  if (_bigType == kThings) {
    wanted.itemType = kMarketItem;
    wanted.subTypes = {int(ItemType::TaskMaterial), int(ItemType::Box)};
    return wanted;
  }
  wanted.subTypes = _bigType == kHot ? MarketKinds::All() : contentPane->kinds->Chosen();
  if (_bigType == kHot) return wanted;
  wanted.levels = contentPane->levelScreen->Result();
  wanted.qualitys = contentPane->qualityScreen->WithSuper();
  return wanted;
}

// ---- MarketInventoryUIView

void MarketInventoryUIView::onInit() {
  isShowResPanel = true;
  MarketListComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.levelScreen->onApply = pane.qualityScreen->onApply = [this] { TimingRefreshMethod(true); };
  pane.sort->onChange = [this] {
    ShowList();
    cells_.setItemByIndex(0);
  };
  cells_ = SimpleScroller<AuctionItem>(pane.superList, 0);
  cells_.setItemRenderer([this](int index, AuctionItem* cell) {
    cell->onClickHandler = [](const MarketItem& item) {
      Trigger(Events::SHOWUI_MARKETITEMINFOUI, item, Side::selfBuy);
    };
    const MarketItem& item = curMarketList[size_t(index)];
    cell->SetData(item, Side::selfBuy);
    Node* worn = cell->GetNode()->Find("worn");
    worn->SetActive(mMarketInventoryFromType == byHeroWearEquip && item.equipConfig);
    if (worn->ActiveSelf()) worn->Get<WornPiece>()->Show(item);
  });
}

void MarketInventoryUIView::GetItemLists(const std::vector<int>& typeidArray, int maxLevel,
                                         bool canChangeLevel, int fromType) {
  mTypeidArray = typeidArray;
  mMarketInventoryFromType = fromType;
  MarketListComp& pane = *contentPane;
  pane.levelScreen->GetNode()->SetActive(canChangeLevel);
  pane.levelScreen->Reset(maxLevel, &levels_);
  pane.qualityScreen->Reset(kMarketQualities, &qualities_);
  pane.sort->Show(kAllOrders, &sortPlace_);
  TimingRefreshMethod(true);
}

Request_marketItemListData MarketInventoryUIView::Wanted() const {
  Request_marketItemListData wanted;
  wanted.subTypes = mTypeidArray;
  wanted.levels = contentPane->levelScreen->Result();
  wanted.qualitys = contentPane->qualityScreen->WithSuper();
  return wanted;
}

// ---- MarketItemInfoUI

void MarketItemInfoUI::onInit() {
  isShowResPanel = true;
  MarketItemInfoComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.infoBtn->clicked.Add(this, [this] { ShowWare(_item); });
  pane.goldBtn->clicked.Add(this, [this] { onBtnClick(kMarketGold, _item.goldPrice); });
  pane.gemBtn->clicked.Add(this, [this] {
    Node* asking = contentPane->gemAffirmObj;
    if (asking->IsActive()) return onBtnClick(kMarketGems, _item.gemPrice);
    asking->SetActive(true);
    contentPane->gemTip->text = LocalText("确定");
  });
}

void MarketItemInfoUI::onHide() {
  PopupView::onHide();
  _needNum = 0;
  Trigger(Events::MARKETUI_MARKETHALLREFRESH);
}

bool MarketItemInfoUI::ShowAgain() {
  setInfo();
  setBtnRefreshAni(isWaiting_);
  return true;
}

void MarketItemInfoUI::SetData(const MarketItem& item, Side hallType) {
  _item = item;
  _hallType = hallType;
  setInfo();
  setBtnRefreshAni(false);
}

void MarketItemInfoUI::SetRequiredData(int itemType, int equipIdOrItemId, int needNum) {
  MarketItem item;
  item.itemType = itemType;
  item.itemId = equipIdOrItemId;
  if (itemType == kMarketEquipment) {
    const EquipConfig* piece = EquipConfigManager::inst()->GetEquipInfoConfig(equipIdOrItemId);
    if (!piece) return hide();
    item.itemId = piece->equipDrawingId;
    item.itemQuality = piece->equipQualityConfig->quality;
  }
  static_cast<MarketWare&>(item) = MarketWare(itemType, item.itemId, item.itemQuality);
  if (!item.IsKnown()) return hide();
  _needNum = needNum;
  SetData(item, Side::selfBuy);
  AskForFigures();
}

void MarketItemInfoUI::AskForFigures() {
  constexpr float kPatience = 5;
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
  pane.gemAffirmObj->SetActive(false);
  pane.ware->Show(_item);
  pane.itemNameText->text = _item.Name();
  pane.inventoryNumText->text = Grouped(_item.Held());
  pane.marketNumText->text = CountOnMarket(_item.marketNum);
  pane.goldLowPriceText->text = Grouped(_item.UsualPrice());
  pane.goldPriceText->text = MarketPrice(_item.goldPrice);
  pane.gemPriceText->text = MarketPrice(_item.gemPrice);
  pane.goldPriceText->color = isBuy && player.gold < _item.goldPrice ? kTooDearColor : Color();
}

void MarketItemInfoUI::setBtnRefreshAni(bool isInDealing) {
  isWaiting_ = isInDealing;
  askAgain_.Kill();
  MarketItemInfoComp& pane = *contentPane;
  for (Node* node : {pane.goldCanClickObj.Get(), pane.gemCanClickObj.Get()}) node->SetActive(!isInDealing);
  for (Node* node : {pane.goldProcessingObj.Get(), pane.gemProcessingObj.Get()}) node->SetActive(isInDealing);
  pane.goldBtn->interactable = !isInDealing && _item.goldPrice > 0;
  pane.gemBtn->interactable = !isInDealing && _item.gemPrice > 0;
}

bool MarketItemInfoUI::CanDeal(int moneyType) const {
  const PlayerData& player = *UserDataProxy::inst()->playerData;
  ItemBagProxy* bag = ItemBagProxy::inst();
  if (_hallType == Side::selfBuy) {
    int64_t room = _item.itemConfig ? RoomFor(*_item.itemConfig, _item.Held(), player.pileLimit)
                                    : bag->bagCountLimit() - bag->GetEquipInventory();
    if (room < 1) return ShowRefusal("物品栏已满"), false;
    if (moneyType == kMarketGems && !HasMoney(StaticConstants::gemID, _item.gemPrice)) return false;
    if (moneyType == kMarketGold && player.gold < _item.goldPrice) return ShowRefusal("新币不足"), false;
  } else {
    auto stack = _item.IsEquip() ? bag->GetEquipItem(_item.itemId, _item.itemQuality) : nullptr;
    if (_item.Held() < 1 || (stack && stack->isLock)) {
      ShowTip(LocalText("您没有满足要求的物品，") + "\n" + LocalText("或是它在您的物品栏中已被标记为锁定。"),
              {}, kRefusalColor);
      return false;
    }
  }
  return moneyType == kMarketGold || MayUseGems();
}

void MarketItemInfoUI::onBtnClick(int moneyType, int costMoney) {
  if (!CanDeal(moneyType)) return;
  setBtnRefreshAni(true);
  Trigger(Events::MARKET_MARKETITEM_DEALWITH, Request_marketItemData(_hallType, _item), moneyType, costMoney);
}

void MarketItemInfoUI::refreshCallBackMethod(const MarketItem& marketItem, Side hallType, int reason) {
  enum { kDone = 1, kOtherPrice = -1, kGone = -2, kOwn = -3 };
  if (!_item.IsSame(marketItem)) return;
  SetData(marketItem, hallType);
  switch (reason) {
    case kDone:
      // Who needs a material may want more of it.
      if (_needNum ? _item.IsEquip() && _item.Held() >= _needNum : _item.marketNum < 1) hide();
      return;
    case kOwn:
      return ShowRefusal(hallType == Side::selfBuy ? "您无法购买自己的报价！" : "您无法满足自己的请求！");
    case kGone:
      return ShowRefusal("无法找到这笔交易的列表。请刷新后重试");
    case kOtherPrice:
      return ShowRefusal("价格已发生变动，请重试");
    default:
      return ShowRefusal("交易失败 请重试");
  }
}

}  // namespace game
