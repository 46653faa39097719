#include "client/market/MarketSystem.h"

#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Tips.h"
#include "client/market/BoothViews.h"
#include "client/market/HallViews.h"
#include "client/market/MarketItemInfoUI.h"
#include "client/market/MarketUIView.h"
#include "client/market/PickViews.h"
#include "client/market/SubmitView.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"
#include "client/ui/WindowEvents.h"

namespace game {
namespace {

using Events = GameEventType::MarketCompEvent;

constexpr int kMaintenance = 203;

}  // namespace

void MarketSystem::AddListeners() {
  EventController* events = EventController::inst();
  auto on = [&](std::string_view event, auto listener) { events->AddListener(event, this, listener); };
  on(Events::SHOWUI_MARKETUI, [] { GUIManager::OpenView<MarketUIView>(); });
  on(Events::SHOWUI_MARKETINVENTORYUI, Opens(&MarketInventoryUIView::GetItemLists));
  on(Events::SHOWUI_MARKETBUYBOOTHUI, [] {
    GUIManager::OpenView<MarketBuyBoothUI>([](MarketBuyBoothUI* view) { view->Init(Market().boothNum); });
  });
  on(Events::SHOWUI_BOOTHCREATELISTUI, [] { GUIManager::OpenView<BoothCreateListUI>(); });
  on(Events::SHOWUI_MARKETITEMINFOUI, Opens(&MarketItemInfoUI::SetData));
  on(Events::SHOWUI_BOOTHITEMINFOUI, Opens(&BoothItemInfoUI::SetData));
  on(Events::SHOWUI_SOLDOUTBOOTHITEMAFFIRMUI, Opens(&SoldOutBoothItemAffirmUI::SetInfo));
  on(Events::SHOWUI_TOMARKETBYBAGUI, Opens(&ToMarketByBagUI::SetMarketItemType));
  on(Events::SHOWUI_SUBMITMARKETITEMUI, Opens(&SubmitMarketItemUI::SetData));
  on(Events::SHOWUI_MARKETTRADINGHALLUI, Opens(&MarketTradingHallUI::SetTradingHallType));
  on(Events::MARKETUI_MARKETHALLREFRESH, &MarketSystem::marketTradingHallRefresh);
  on(Events::MARKETUI_REQUIREDITEM, &MarketSystem::showMarketItemInfoUIByRequied);
  on(Events::MARKET_REDPOINT_HAVENEWBOOTHDATA, &MarketSystem::hasNewBoothDataChged);
  on(Events::MARKETBOOTH_REQUEST_DATA, &MarketSystem::requestMarketBoothData);
  on(Events::MARKETBOOTH_BUYFIELD, &MarketSystem::requestBuyMarketBooth);
  on(Events::MARKET_BOOTHITEMSUBMIT, &MarketSystem::request_submitBoothItem);
  on(Events::MARKET_BOOTHITEMRESUBMIT, &MarketSystem::request_reSubmitBoothItem);
  on(Events::MARKET_BOOTHITEMDEALWITH, &MarketSystem::request_DealWithBoothItem);
  on(Events::MARKET_BOOTHITEMSOLDOUT, &MarketSystem::request_soldOutBoothItem);
  on(Events::MARKET_MARKETITEM_REFRESH, &MarketSystem::request_marketItem);
  on(Events::MARKET_MARKETITEMLIST_REFRESH, &MarketSystem::request_marketItemList);
  on(Events::MARKET_MARKETITEM_DEALWITH, &MarketSystem::request_dealWithMarketItem);

  // Whoever waits for figures that got lost asks again.
  on(GameEventType::NETWORK_RELINK, [this] {
    if (GUIManager::Shown<MarketUIView>()) requestMarketBoothData();
    marketTradingHallRefresh();
    DealFailed();
  });

  OnReply(this, &MarketSystem::getBoothDataResp, [this] { asksForBooths_ = false; });
  OnReply(this, &MarketSystem::buyBoothResp, [] { ShowRefusal("交易失败 请重试"); });
  OnReply(this, &MarketSystem::getMarketItemResp);
  OnReply(this, &MarketSystem::getMarketItemListResp);
  OnReply(this, &MarketSystem::getDealMarketItemResp, [this] {
    TellRefusal(Refused::kServerFault);
    DealFailed();
  });
  for (int cmd : {Request_Market_ListedItems::wCmd, Request_Market_DealWith::wCmd,
                  Request_Market_OffShelf::wCmd, Request_Market_UpdatePut::wCmd})
    NetworkEvent::inst()->SetCallback(cmd, {}, Bind(this, [this](const auto&) { BoothsFailed(); }));

  User().onLogin.Add(this, [this] { requestMarketBoothData(); });
  Market().onRedPoint.Add(this, [] {
    Trigger(GameEventType::REFRESHMAINUIREDPOINT);
    Trigger(GameEventType::CityUIMediatorEvent::REFRESH_CITYUI_REDPOINT);
  });
}

// ---- Windows

void MarketSystem::showMarketItemInfoUIByRequied(int itemType, int equipOrItemId, int needNum, bool) {
  if (!HasLevel(Par::MarketLevel)) return;
  // It lies above what asked for it.
  if (uiWindow* details = GUIManager::GetWindowByViewId(ViewPrefabName::EquipInfoUI);
      details && details->isShowing)
    details->hide();
  GUIManager::OpenView<MarketItemInfoUI>(
      [=](MarketItemInfoUI* view) { view->SetRequiredData(itemType, equipOrItemId, needNum); });
}

void MarketSystem::marketTradingHallRefresh() {
  if (auto* hall = GUIManager::Shown<MarketTradingHallUI>()) hall->TimingRefreshMethod(true);
  if (auto* list = GUIManager::Shown<MarketInventoryUIView>()) list->TimingRefreshMethod(true);
}

// ---- Booths

void MarketSystem::requestMarketBoothData() {
  if (!gameFacts.isLoggedIn() || std::exchange(asksForBooths_, true)) return;
  Send(Request_Market_BoothData());
}

void MarketSystem::hasNewBoothDataChged() {
  if (GUIManager::Shown<MarketUIView>()) return requestMarketBoothData();
  if (!Market().redPointShow) Market().SetRedPoint(true);
}

void MarketSystem::getBoothDataResp(const Reply<Response_Market_BoothData>& reply) {
  bool isAsked = std::exchange(asksForBooths_, false);
  if (reply->errorCode) {
    TellRefusal(Refused(reply->errorCode));
    // The same message answers what the player does there; one that was asked for tells how things stand.
    if (!isAsked) requestMarketBoothData();
    return;
  }
  // The heartbeat tells of nothing that has been fetched.
  if (Market().SetBooths(*reply) && !GUIManager::Shown<MarketUIView>()) Market().SetRedPoint(true);
}

void MarketSystem::BoothsFailed() {
  ShowRefusal("交易失败 请重试");
  requestMarketBoothData();
}

void MarketSystem::requestBuyMarketBooth(int costType) {
  Request_Market_BoothCount request;
  request.money = costType;
  request.slot = Market().boothNum + 1;
  SendOnce(this, request);
}

void MarketSystem::buyBoothResp(const Reply<Response_Market_BoothCount>& reply) {
  if (reply->errorCode) return TellRefusal(Refused(reply->errorCode));
  Market().boothNum = reply->Count;
  GUIManager::HideView<MarketBuyBoothUI>();
  if (auto* market = GUIManager::Shown<MarketUIView>()) market->AddBoothNumCallBack(reply->Count);
}

void MarketSystem::request_submitBoothItem(const Request_submitBoothItemData& data) {
  GUIManager::HideView<BoothCreateListUI>();
  GUIManager::HideView<ToMarketByBagUI>();
  GUIManager::HideView<SubmitMarketItemUI>();
  GUIManager::HideView<BoothItemInfoUI>();
  FGUI::inst()->showGlobalMask(0.5f);
  Request_Market_ListedItems request;
  request.listedItems = {data.itemType,  data.itemId,    data.itemQuality, data.itemNum,
                         data.buyOrSell, data.moneyType, data.unitPrice,   data.timeIndex};
  SendOnce(this, request, Concat(data.itemType, ' ', data.itemId, ' ', data.itemQuality));
  LogGameEvent("Trade_Shangjia", "");
}

void MarketSystem::request_reSubmitBoothItem(int boothField) {
  GUIManager::HideView<BoothItemInfoUI>();
  SendOnce(this, Of(&Request_Market_UpdatePut::boothFileId, boothField), boothField);
}

void MarketSystem::request_DealWithBoothItem(int boothField) {
  SendOnce(this, Of(&Request_Market_DealWith::dealLocation, boothField), boothField);
}

void MarketSystem::request_soldOutBoothItem(int boothField) {
  GUIManager::HideView<SoldOutBoothItemAffirmUI>();
  GUIManager::HideView<BoothItemInfoUI>();
  SendOnce(this, Of(&Request_Market_OffShelf::offShelf, boothField), boothField);
}

// ---- What others offer and look for

void MarketSystem::request_marketItem(const Request_marketItemData& data) {
  Request_Market_OneItemRef request;
  request.buyOrSell = data.buyOrSell;
  request.itemType = data.itemType;
  request.itemId = data.itemId;
  request.itemQuality = data.itemQuality;
  Send(request);
}

// Each window drops what is about something else.
void MarketSystem::getMarketItemResp(const Reply<Response_Market_OneItemRef>& reply) {
  if (reply->errorCode) return;
  MarketItem item(reply->sellOneItem);
  if (auto* view = GUIManager::Shown<BoothItemInfoUI>()) view->timingRefreshCallBackMethod(item);
  if (auto* view = GUIManager::Shown<SubmitMarketItemUI>()) view->timingRefreshCallBackMethod(item);
  if (auto* view = GUIManager::Shown<MarketItemInfoUI>()) view->TakeFigures(item);
}

void MarketSystem::request_marketItemList(const Request_marketItemListData& data, bool) {
  Request_Market_OneItemList request;
  request.buyOrSell = data.buyOrSell;
  request.itemType = data.itemType;
  request.subTypesList = data.subTypes;
  request.levelsList = data.levels;
  request.qualityList = data.qualitys;
  request.findAllItem = data.isHot;
  Send(request);
}

void MarketSystem::getMarketItemListResp(const Reply<Response_Market_OneItemList>& reply) {
  bool isMaintenancing = reply->errorCode == kMaintenance;
  if (reply->errorCode && !isMaintenancing) return;
  std::vector<MarketItem> items;
  for (const SellOneItem& one : reply->sellOneItemList)
    if (MarketItem item(one); item.IsKnown()) items.push_back(item);
  MarketPage page{reply->buyOrSell, reply->itemType, reply->itemSort, reply->findAllItem == 1};
  if (auto* hall = GUIManager::Shown<MarketTradingHallUI>())
    hall->RefreshSuperList(page, items, isMaintenancing);
  if (auto* list = GUIManager::Shown<MarketInventoryUIView>())
    list->RefreshSuperList(page, items, isMaintenancing);
}

void MarketSystem::request_dealWithMarketItem(const Request_marketItemData& data, int moneyType,
                                              int costMoney) {
  Request_Market_BuyOrSellOne request;
  request.buyOrSell = data.buyOrSell;
  request.itemType = data.itemType;
  request.itemId = data.itemId;
  request.itemQuality = data.itemQuality;
  request.moneyType = moneyType;
  request.costMoney = costMoney;
  request.payload = Market().Payload;
  SendOnce(this, request);
}

void MarketSystem::getDealMarketItemResp(const Reply<Response_Market_BuyOrSellOne>& reply) {
  enum { kBought, kSold };
  if (reply->errorCode) {
    TellRefusal(Refused(reply->errorCode));
    return DealFailed();
  }
  if (reply->reason == 1) {
    bool isSold = reply->comeWhere == kSold;
    LogGameEvent(isSold ? "Trade_Soldout" : "Trade_Buy", "");
    ShowTip(isSold ? "出售成功" : "购买成功", {}, GUIHelper::GetColorByColorHex("FFD907"));
    const SellOneItem& item = reply->sellOneItem;
    Tell("Market_BuyOrSellOneSuccessed", reply->payload, item.itemType, item.itemId, item.itemQuality);
    Market().Payload.clear();  // whoever has to try again still buys for his hero
  }
  if (auto* view = GUIManager::Shown<MarketItemInfoUI>())
    view->refreshCallBackMethod(MarketItem(reply->sellOneItem), kMarketTradingHallType(reply->comeWhere),
                                reply->reason);
}

// Nothing has changed; the window asks for the figures of now.
void MarketSystem::DealFailed() {
  if (auto* view = GUIManager::Shown<MarketItemInfoUI>()) view->AskForFigures();
}

void MarketSystem::TellRefusal(Refused why) {
  switch (why) {
    case Refused::kNoRoom:
      return ShowRefusal("物品栏已满");
    case Refused::kNoMoney:
    case Refused::kLowLevel:
      return game::TellRefusal(why);
    default:
      return ShowRefusal("交易失败 请重试");
  }
}

}  // namespace game
