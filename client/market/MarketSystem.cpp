/*
 * Connects the market's windows with the server. AddListeners binds events and replies to the
 * methods below: some events open or refresh windows, others are turned into network requests, and
 * replies go to the store behind Market() and to those windows that are shown at that moment.
 * Booth data follows a path of its own, where asksForBooths_ keeps a second question from going
 * out before the first is answered, and wasAsked_ and toldLater_ decide what the player is told.
 * The hall lists at the end are a separate cache, merged by ware.
 */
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
#include "client/ui/Limits.h"
#include "client/ui/ViewPrefabName.h"
#include "client/ui/WindowEvents.h"

namespace game {
namespace {

using Events = GameEventType::MarketCompEvent;

// The one error code with which a list reply still reaches the windows, so that they can say why
// they are empty.
constexpr int kMaintenance = 203;

}  // namespace

void MarketSystem::AddListeners() {
  EventController* events = EventController::inst();
  auto on = [&](std::string_view event, auto listener) { events->AddListener(event, this, listener); };
  on(Events::SHOWUI_MARKETUI, &MarketSystem::showMarketUI);
  on(Events::SHOWUI_MARKETINVENTORYUI, &MarketSystem::showMarketInventoryUI);
  on(Events::SHOWUI_MARKETBUYBOOTHUI, &MarketSystem::showMarketBuyBoothUI);
  on(Events::SHOWUI_BOOTHCREATELISTUI, &MarketSystem::showBoothCreateUI);
  on(Events::SHOWUI_MARKETITEMINFOUI, &MarketSystem::showMarketItemInfoUI);
  on(Events::SHOWUI_BOOTHITEMINFOUI, &MarketSystem::showBoothItemInfoUI);
  on(Events::BOOTHITEMINFOUI_TURNPAGE, &MarketSystem::setTurnPageBoothItemInfoUI);
  on(Events::SHOWUI_SOLDOUTBOOTHITEMAFFIRMUI, &MarketSystem::showSoldOutBoothItemAffirmUI);
  on(Events::SHOWUI_TOMARKETBYBAGUI, &MarketSystem::showToMarketByBagUI);
  on(Events::SHOWUI_SUBMITMARKETITEMUI, &MarketSystem::showSubmitMarketItemUI);
  on(Events::SHOWUI_MARKETTRADINGHALLUI, &MarketSystem::showMarketTradingHallUI);
  on(Events::MARKETUI_MARKETITEMCHANGED, &MarketSystem::marketItemHasChanged);
  on(Events::MARKETUI_MARKETITEMPASTTIME, &MarketSystem::marketItemPastTime);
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

  on(GameEventType::NETWORK_RELINK, &MarketSystem::AskAgain);

  // The flag must also fall when the request fails, or requestMarketBoothData would hold back each
  // later question.
  OnReply(this, &MarketSystem::TakeBooths, [this] { asksForBooths_ = false; });
  OnReply(this, &MarketSystem::buyBoothResp, [] { ShowRefusal("交易失败 请重试"); });
  OnReply(this, &MarketSystem::getMarketItemResp);
  OnReply(this, &MarketSystem::getMarketItemListResp);
  OnReply(this, &MarketSystem::getDealMarketItemResp, [this] {
    TellRefusal(Refused::kServerFault);
    DealFailed();
  });
  // These four actions on a booth get a callback for failure alone. Their success arrives as booth
  // data and goes through TakeBooths like any other booth reply.
  for (int cmd : {Request_Market_ListedItems::wCmd, Request_Market_DealWith::wCmd,
                  Request_Market_OffShelf::wCmd, Request_Market_UpdatePut::wCmd})
    NetworkEvent::inst()->SetCallback(cmd, {}, Bind(this, [this](const auto&) { BoothsFailed(); }));

  User().onLogin.Add(Stay(), [this] { requestMarketBoothData(); });
  // Both the main screen and the city screen draw the red point, so a change has to reach the two
  // of them.
  Market().onRedPoint.Add(Stay(), [] {
    Trigger(GameEventType::REFRESHMAINUIREDPOINT);
    Trigger(GameEventType::CityUIMediatorEvent::REFRESH_CITYUI_REDPOINT);
  });
}

// ---- Windows

void MarketSystem::showMarketUI() { _marketUI = GUIManager::OpenView<MarketUIView>(); }
// OpenWith is given no window type: the method pointer names it, and the arguments after it go to
// that method.
void MarketSystem::showMarketInventoryUI(const std::vector<int>& subTypes, int maxLevel, bool canChangeLevel,
                                         int fromType) {
  _marketInventoryUI =
      OpenWith(&MarketInventoryUIView::GetItemLists, subTypes, maxLevel, canChangeLevel, fromType);
}
void MarketSystem::showMarketBuyBoothUI() {
  GUIManager::OpenView<MarketBuyBoothUI>([](MarketBuyBoothUI* view) { view->Init(Market().boothNum); });
}
void MarketSystem::showBoothCreateUI() { GUIManager::OpenView<BoothCreateListUI>(); }
void MarketSystem::showMarketItemInfoUI(const MarketItem& item, kMarketTradingHallType hallType) {
  _marketItemInfoUI = OpenWith(&MarketItemInfoUI::SetData, item, hallType);
}
void MarketSystem::showBoothItemInfoUI(const std::shared_ptr<BoothItem>& boothItem) {
  if (boothItem) _boothItemInfoUI = OpenWith(&BoothItemInfoUI::SetData, boothItem);
}
void MarketSystem::showSoldOutBoothItemAffirmUI(const std::shared_ptr<BoothItem>& boothItem) {
  if (boothItem) _soldOutBoothItemAffirmUI = OpenWith(&SoldOutBoothItemAffirmUI::SetInfo, boothItem);
}
void MarketSystem::showToMarketByBagUI(kMarketItemType type) {
  OpenWith(&ToMarketByBagUI::SetMarketItemType, type);
}
void MarketSystem::showSubmitMarketItemUI(const ToSubmitMarketItemData& data) {
  _submitMarketItemUI = OpenWith(&SubmitMarketItemUI::SetData, data);
}
void MarketSystem::showMarketTradingHallUI(kMarketTradingHallType type) {
  _marketTradingHallUI = OpenWith(&MarketTradingHallUI::SetTradingHallType, type);
}

void MarketSystem::hideBoothItemInfoUI() { GUIManager::HideView<BoothItemInfoUI>(); }
void MarketSystem::hideSoldOutBoothItemAffirmUI() { GUIManager::HideView<SoldOutBoothItemAffirmUI>(); }
void MarketSystem::hideMarketBuyBoothUI() { GUIManager::HideView<MarketBuyBoothUI>(); }
void MarketSystem::hideBoothCreateUI() { GUIManager::HideView<BoothCreateListUI>(); }
void MarketSystem::hideToMarketByBagUI() { GUIManager::HideView<ToMarketByBagUI>(); }
void MarketSystem::hideSubmitMarketItemUI() { GUIManager::HideView<SubmitMarketItemUI>(); }

// Turns through the booths with an exchangeNum of 0 and wraps at both ends. With three of them,
// left from place 0 gives (0 + 2) % 3 = 2, and right from place 2 gives 0. Adding size - 1 instead
// of subtracting 1 keeps the unsigned index from running below zero. A single booth leads back to
// itself.
void MarketSystem::setTurnPageBoothItemInfoUI(bool isLeft, int boothField) {
  MarketDataProxy::Booths quiet;
  std::ranges::copy_if(Market().boothList, std::back_inserter(quiet),
                       [](auto& booth) { return booth->exchangeNum == 0; });
  // Also keeps the remainder below from dividing by zero.
  if (quiet.empty()) return;
  auto shown = std::ranges::find(quiet, boothField, [](auto& booth) { return booth->boothField; });
  // The booth on show may have left this selection; turning then starts from the first place.
  size_t place = shown == quiet.end() ? 0 : size_t(shown - quiet.begin());
  showBoothItemInfoUI(quiet[(place + (isLeft ? quiet.size() - 1 : 1)) % quiet.size()]);
}

// The question lies above the listing that it is about.
void MarketSystem::marketItemHasChanged(const std::shared_ptr<BoothItem>& boothItem) {
  if (auto* question = GUIManager::Shown<SoldOutBoothItemAffirmUI>()) question->NeedHide(boothItem);
  if (auto* listing = GUIManager::Shown<BoothItemInfoUI>()) listing->NeedHide(boothItem);
}
// Unlike a changed booth, one past its time does not close its listing, which is told to refresh
// instead. The question about it has to go in both cases.
void MarketSystem::marketItemPastTime(const std::shared_ptr<BoothItem>& boothItem) {
  if (auto* question = GUIManager::Shown<SoldOutBoothItemAffirmUI>()) question->NeedHide(boothItem);
  if (auto* listing = GUIManager::Shown<BoothItemInfoUI>()) listing->NeedRefresh(boothItem);
}

// Answers may have been lost with the connection, so whatever is on screen is asked for again.
// DealFailed serves here for its effect: an open item window asks for new figures, and their
// arrival frees buttons that were still waiting for a deal.
void MarketSystem::AskAgain() {
  if (GUIManager::Shown<MarketUIView>()) requestMarketBoothData();
  marketTradingHallRefresh();
  DealFailed();
}

void MarketSystem::showMarketItemInfoUIByRequied(int itemType, int equipOrItemId, int needNum, bool) {
  if (!HasLevel(Par::MarketLevel)) return;
  // The payload goes out with the next deal, so one left from a hero's list would travel with this
  // purchase.
  Market().Payload.clear();  // it is for no hero, though his list may lie below
  // It lies above what asked for it.
  if (uiWindow* details = GUIManager::GetWindowByViewId(ViewPrefabName::EquipInfoUI);
      details && details->isShowing)
    details->hide();
  _marketItemInfoUI = GUIManager::OpenView<MarketItemInfoUI>(
      [=](MarketItemInfoUI* view) { view->SetRequiredData(itemType, equipOrItemId, needNum); });
}

// Runs when the item window closes and after a reconnect. Passing true makes each list cover
// itself for a moment, as the player is waiting for it.
void MarketSystem::marketTradingHallRefresh() {
  if (auto* hall = GUIManager::Shown<MarketTradingHallUI>()) hall->TimingRefreshMethod(true);
  if (auto* list = GUIManager::Shown<MarketInventoryUIView>()) list->TimingRefreshMethod(true);
}

// ---- Booths

void MarketSystem::requestMarketBoothData() {
  // The order matters: before login the flag stays untouched, since no request goes out whose
  // reply could clear it. After that, exchange raises the flag and tells in one step whether it
  // was already up.
  if (!gameFacts.isLoggedIn() || std::exchange(asksForBooths_, true)) return;
  Send(Request_Market_BoothData());
}

void MarketSystem::hasNewBoothDataChged() {
  bool isSeen = GUIManager::Shown<MarketUIView>();
  // Acts only when the point is wrong. Seen and lit, it goes out; unseen and unlit, it lights up;
  // in the two other cases it already stands as it should.
  if (Market().redPointShow == isSeen) Market().SetRedPoint(!isSeen);
  if (isSeen) requestMarketBoothData();
}

void MarketSystem::TakeBooths(const Reply<Response_Market_BoothData>& reply) {
  // Has to be settled before the reply is handled, because getBoothDataResp reads wasAsked_ to
  // choose what follows an error.
  wasAsked_ = std::exchange(asksForBooths_, false);
  getBoothDataResp(reply);
}

void MarketSystem::getBoothDataResp(const Reply<Response_Market_BoothData>& reply) {
  if (reply->errorCode) {
    // An error to a question of our own ends here. Asking again would go round in circles for as
    // long as the server refuses.
    TellRefusal(Refused(reply->errorCode));
    // The same message answers what the player does there; one that was asked for tells how things stand.
    if (!wasAsked_) requestMarketBoothData();
    return;
  }
  // SetBooths below stands first in its condition because it stores the reply, and that must
  // happen whether or not the market is on screen.
  bool isSeen = GUIManager::Shown<MarketUIView>();
  // The heartbeat tells of nothing that has been fetched.
  if (Market().SetBooths(*reply) && !isSeen) Market().SetRedPoint(true);
  // A stall is empty though something was sold there: he reads why, once.
  if (isSeen && reply->paidLater > toldLater_) TellRefusal(Refused::kPaidTomorrow);
  // While the market is seen, this is the number already told: a second reply with 2 stays silent.
  // Unseen, it can only fall: from 2, a reply with 3 leaves 2, so the player is told at the next
  // look, and a reply with 0 resets it, so that even 1 is news again.
  toldLater_ = isSeen ? reply->paidLater : std::min(toldLater_, reply->paidLater);
}

// The failure brings no booth list with it, so the present one is fetched.
void MarketSystem::BoothsFailed() {
  ShowRefusal("交易失败 请重试");
  requestMarketBoothData();
}

void MarketSystem::requestBuyMarketBooth(int costType) {
  Request_Market_BoothCount request;
  request.money = costType;
  // The next booth after those owned: with 4 of them, slot 5 is asked for. The count changes only
  // when buyBoothResp has the server's answer.
  request.slot = Market().boothNum + 1;
  SendOnce(this, request);
}

void MarketSystem::buyBoothResp(const Reply<Response_Market_BoothCount>& reply) {
  // After a refusal the purchase window stays open and the count stays as it was.
  if (reply->errorCode) return TellRefusal(Refused(reply->errorCode));
  Market().boothNum = reply->Count;
  hideMarketBuyBoothUI();
  if (auto* market = GUIManager::Shown<MarketUIView>()) market->AddBoothNumCallBack(reply->Count);
}

// A listing can start from several windows, so all four that may be open on the way are closed,
// whichever it was.
void MarketSystem::request_submitBoothItem(const Request_submitBoothItemData& data) {
  hideBoothCreateUI();
  hideToMarketByBagUI();
  hideSubmitMarketItemUI();
  hideBoothItemInfoUI();
  FGUI::inst()->showGlobalMask(0.5f);
  Request_Market_ListedItems request;
  // Filled by position, so the order has to match the fields of the message. Swapping two numbers
  // here would still compile.
  request.listedItems = {data.itemType,  data.itemId,    data.itemQuality, data.itemNum,
                         data.buyOrSell, data.moneyType, data.unitPrice,   data.timeIndex};
  // The spaces keep wares apart whose numbers would run together: type 1 with id 12 and type 11
  // with id 2 give different keys.
  SendOnce(this, request, Concat(data.itemType, ' ', data.itemId, ' ', data.itemQuality));
  LogGameEvent("Trade_Shangjia", "");
}

void MarketSystem::request_reSubmitBoothItem(int boothField) {
  hideBoothItemInfoUI();
  SendOnce(this, Of(&Request_Market_UpdatePut::boothFileId, boothField), boothField);
}

// Closes no window, unlike resubmitting and taking down, which hide the listing before they send.
void MarketSystem::request_DealWithBoothItem(int boothField) {
  SendOnce(this, Of(&Request_Market_DealWith::dealLocation, boothField), boothField);
}

void MarketSystem::request_soldOutBoothItem(int boothField) {
  hideSoldOutBoothItemAffirmUI();
  hideBoothItemInfoUI();
  SendOnce(this, Of(&Request_Market_OffShelf::offShelf, boothField), boothField);
}

// ---- What others offer and look for

void MarketSystem::request_marketItem(const Request_marketItemData& data) {
  Request_Market_OneItemRef request;
  request.buyOrSell = data.buyOrSell;
  request.itemType = data.itemType;
  request.itemId = data.itemId;
  request.itemQuality = data.itemQuality;
  // The same question may go out repeatedly, as an item window without an answer asks again every
  // five seconds.
  Send(request);
}

// Each window drops what is about something else.
void MarketSystem::getMarketItemResp(const Reply<Response_Market_OneItemRef>& reply) {
  // Dropped without a word. An item window that still waits has its own timer and will ask again.
  if (reply->errorCode) return;
  MarketItem item(reply->sellOneItem);
  if (auto* view = GUIManager::Shown<BoothItemInfoUI>()) view->timingRefreshCallBackMethod(item);
  if (auto* view = GUIManager::Shown<SubmitMarketItemUI>()) view->timingRefreshCallBackMethod(item);
  if (auto* view = GUIManager::Shown<MarketItemInfoUI>()) view->TakeFigures(item);
}

// The unnamed flag says whether the player waits. It changes nothing in the request, as the lists
// put up their own cover.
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
  // Wares that the client's configuration does not know are left out, so the windows get no cell
  // that they could not draw.
  for (const SellOneItem& one : reply->sellOneItemList)
    if (MarketItem item(one); item.IsKnown()) items.push_back(item);
  // Built from what the reply names, not from the last request: the player may have moved to
  // another page since, and IsOn then turns the late answer away. Under maintenance there is no
  // page to compare, so that check is passed over.
  MarketPage page{reply->buyOrSell, reply->itemType, reply->itemSort, reply->findAllItem == 1};
  // Stands in the place of the item type for the hot page. It is not the kHot of the hall window,
  // which is 0.
  constexpr int kHot = 2;
  auto* hall = GUIManager::Shown<MarketTradingHallUI>();
  if (hall && (isMaintenancing || hall->IsOn(page)))
    hall->RefreshSuperList(page.side, page.isHot ? kHot : page.itemType, items, isMaintenancing);
  if (auto* list = GUIManager::Shown<MarketInventoryUIView>())
    list->RefreshSuperList(page.side, page.itemType, page.kinds, items, isMaintenancing);
}

void MarketSystem::request_dealWithMarketItem(const Request_marketItemData& data, int moneyType,
                                              int costMoney) {
  Request_Market_BuyOrSellOne request;
  request.buyOrSell = data.buyOrSell;
  request.itemType = data.itemType;
  request.itemId = data.itemId;
  request.itemQuality = data.itemQuality;
  request.moneyType = moneyType;
  // The price that the player saw when he tapped. If it has moved, the answer can say so through
  // MarketOutcome::OtherPrice.
  request.costMoney = costMoney;
  request.payload = Market().Payload;
  SendOnce(this, request, Concat(data.itemType, ' ', data.itemId, ' ', data.itemQuality));
}

// A deal can fail in two ways. With an errorCode there are no figures to use, so the window asks
// for them; with a reason other than Done the reply carries the ware, and the window shows both
// the new figures and the message.
void MarketSystem::getDealMarketItemResp(const Reply<Response_Market_BuyOrSellOne>& reply) {
  if (reply->errorCode) {
    TellRefusal(Refused(reply->errorCode));
    return DealFailed();
  }
  if (MarketOutcome(reply->reason) == MarketOutcome::Done) {
    auto tell = [](const char* count, const char* text) {
      LogGameEvent(count, "");
      ShowTip(text, {}, kNoticeColor);
    };
    // Side and payload are read from the reply, so a success is announced and passed on correctly
    // even if the window was closed or turned to something else meanwhile.
    if (reply->comeWhere == int(kMarketTradingHallType::selfSell)) tell("Trade_Soldout", "出售成功");
    if (reply->comeWhere == int(kMarketTradingHallType::selfBuy)) tell("Trade_Buy", "购买成功");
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

// ---- What scripts remember of the hall

static bool Has(const std::vector<int>& list, int number) { return std::ranges::count(list, number); }

// Materials come back unscreened. Equipment has to match all three lists, and an empty list
// matches nothing: without levels the result is empty, whereas in the list windows no choice means
// all.
MarketSystem::Items MarketSystem::getCurMarketItemList(int buyOrSell, int itemType,
                                                       const std::vector<int>& subTypes,
                                                       const std::vector<int>& levels,
                                                       const std::vector<int>& qualitys) {
  bool isBuying = buyOrSell == int(kMarketTradingHallType::selfBuy);
  if (itemType != kMarketEquipment) return isBuying ? buyHallMaterialList : sellHallMaterialList;
  Items found;
  for (const MarketItem& item : isBuying ? buyHallEquipList : sellHallEquipList)
    if (item.equipConfig && Has(subTypes, item.equipConfig->equipDrawingsConfig->sub_type) &&
        Has(qualitys, item.itemQuality) && Has(levels, item.Level()))
      found.push_back(item);
  return found;
}

void MarketSystem::updateMarketHallCache(const Items& marketItemList, int hallType, int itemType,
                                         const std::vector<int>& subTypes) {
  bool isBuying = hallType == int(kMarketTradingHallType::selfBuy);
  // A reply about materials replaces the whole list of its side. One about equipment covers only
  // the asked sub types, so it is merged and the other sub types stay.
  if (itemType != kMarketEquipment) {
    (isBuying ? buyHallMaterialList : sellHallMaterialList) = marketItemList;
    return;
  }
  Items& cache = isBuying ? buyHallEquipList : sellHallEquipList;
  // A copy, so that combineHallCache can change the cache while it still knows what was there
  // before.
  Items screened;
  for (const MarketItem& item : cache)
    if (item.equipConfig && Has(subTypes, item.equipConfig->equipDrawingsConfig->sub_type))
      screened.push_back(item);
  combineHallCache(cache, screened, marketItemList);
}

void MarketSystem::combineHallCache(Items& hallCacheList, const Items& screenedList,
                                    const Items& fromSeverList) {
  // One drawing in two qualities makes two entries, so the id alone would mix them up.
  auto keyOf = [](const MarketItem& item) { return std::pair(item.itemId, item.itemQuality); };
  std::set<std::pair<int, int>> known;
  for (const MarketItem& item : screenedList) known.insert(keyOf(item));
  for (const MarketItem& item : fromSeverList) {
    // Looked up anew for each ware, since adding or erasing makes earlier iterators invalid. If
    // the cache holds drawing 7 in quality 1, a reply with a marketNum of 5 overwrites that entry
    // and one with 0 erases it. Entries that the reply does not name are kept.
    auto old = known.contains(keyOf(item)) ? std::ranges::find(hallCacheList, keyOf(item), keyOf)
                                           : hallCacheList.end();
    if (old == hallCacheList.end())
      hallCacheList.push_back(item);
    else if (item.marketNum)
      *old = item;
    else
      hallCacheList.erase(old);
  }
}

void MarketSystem::TellRefusal(Refused why) {
  switch (why) {
    case Refused::kNoRoom:
      return ShowRefusal("物品栏已满");
    case Refused::kPaidTomorrow:
      return ShowRefusal("最近其他玩家付给您的已经够多了，改天再来！");
    case Refused::kNoMoney:
    case Refused::kLowLevel:
      // The qualifier is needed: without it the call would find this method again and never end.
      return game::TellRefusal(why);
    // Server codes are cast to Refused unchecked, so numbers without a case of their own end up
    // here too.
    default:
      return ShowRefusal("交易失败 请重试");
  }
}

}  // namespace game
