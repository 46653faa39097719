#include "client/market/HallViews.h"

#include "client/config/MarketConfig.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/TimeUtils.h"
#include "client/ui/GUIHelper.h"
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
  itemNameTx->color = NameColor(item);
  marketNumText->text = CountOnMarket(item.marketNum);
  goldNumText->text = AbbreviationUtility::AbbreviateNumber(item.goldPrice, 2);
  gemNumText->text = AbbreviationUtility::AbbreviateNumber(item.gemPrice, 2);
  goldObj->SetActive(item.goldPrice > 0);
  gemObj->SetActive(item.gemPrice > 0);
  int64_t held = std::max<int64_t>(0, item.Held());
  inventoryNumText->text = Grouped(held);
  ShowDirection(typeIcon, side == Side::selfBuy);
  grayMask->SetActive(side == Side::selfSell && held < 1);
}

void WornPiece::Show(const MarketItem& item) {
  abrasionText->text = BreakChance(item.itemQuality);
  ShowStats(allProperty, *item.equipConfig);
}

// ---- MarketTradingHallUI

void MarketTradingHallUI::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  MarketTradingHallUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.bigToggleGroup->chosen.Add(this, [this](int index) { typeSelectedChange(index); });
  pane.levelScreen->onApply = pane.qualityScreen->onApply = [this] { TimingRefreshMethod(true); };
  pane.kinds->onChange = [this] {
    hasAllKinds_ = contentPane->kinds->Chosen().size() > 1;
    TimingRefreshMethod(!hasAllKinds_);
  };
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
  ShowDirection(pane.titleTypeIcon, isBuying);
  pane.title_1->color = GUIHelper::GetColorByColorHex(isBuying ? "#78f452" : "#37e7fd");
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
  int tab = _bigType;
  bool hadAllKinds = hasAllKinds_;
  SetTradingHallType(tradingHallType);
  if (hadAllKinds) {
    contentPane->bigToggleGroup->Select(tab);
    contentPane->kinds->allTypeToggle->SetOn(true);
  }
  return true;
}

void MarketTradingHallUI::typeSelectedChange(int index) {
  PlaySound(kTabSound);
  _bigType = index;
  hasAllKinds_ = false;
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
    cell->goldNumText->text = Grouped(item.goldPrice);
    cell->gemNumText->text = Grouped(item.gemPrice);
    if (item.goldPrice > 0) cell->gemObj->SetActive(false);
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

}  // namespace game
