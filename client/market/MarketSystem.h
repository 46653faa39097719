#pragma once
#include "client/core/BaseSystem.h"
#include "client/messages/Refused.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/MarketDataProxy.h"

namespace game {

class BoothItemInfoUI;
class MarketInventoryUIView;
class MarketItemInfoUI;
class MarketTradingHallUI;
class MarketUIView;
class SoldOutBoothItemAffirmUI;
class SubmitMarketItemUI;

// Opens the windows of the market, asks the server for them and hands them its answers.
class MarketSystem : public BaseSystem {
  SCRIPTED
 public:
  // For scripts: the windows that were opened last.
  Ref<MarketUIView> _marketUI;
  Ref<MarketInventoryUIView> _marketInventoryUI;
  Ref<BoothItemInfoUI> _boothItemInfoUI;
  Ref<SoldOutBoothItemAffirmUI> _soldOutBoothItemAffirmUI;
  Ref<SubmitMarketItemUI> _submitMarketItemUI;
  Ref<MarketTradingHallUI> _marketTradingHallUI;
  Ref<MarketItemInfoUI> _marketItemInfoUI;

  // Somebody lacks something: the market sells it, from the player's level on at which it opens.
  virtual void showMarketItemInfoUIByRequied(int itemType, int equipOrItemId, int needNum, bool allQuality);

  // ---- Windows
  virtual void showMarketUI();
  virtual void showMarketInventoryUI(const std::vector<int>& subTypes, int maxLevel, bool canChangeLevel,
                                     int fromType);
  virtual void showMarketBuyBoothUI();
  virtual void showBoothCreateUI();
  virtual void showMarketItemInfoUI(const MarketItem& item, kMarketTradingHallType hallType);
  virtual void showBoothItemInfoUI(const std::shared_ptr<BoothItem>& boothItem);
  // To the booth before or after that one; those in which something waits are left out.
  virtual void setTurnPageBoothItemInfoUI(bool isLeft, int boothField);
  virtual void showSoldOutBoothItemAffirmUI(const std::shared_ptr<BoothItem>& boothItem);
  virtual void showToMarketByBagUI(kMarketItemType type);
  virtual void showSubmitMarketItemUI(const ToSubmitMarketItemData& data);
  virtual void showMarketTradingHallUI(kMarketTradingHallType type);
  virtual void hideBoothItemInfoUI();
  virtual void hideSoldOutBoothItemAffirmUI();
  virtual void hideMarketBuyBoothUI();
  virtual void hideBoothCreateUI();
  virtual void hideToMarketByBagUI();
  virtual void hideSubmitMarketItemUI();
  virtual void marketTradingHallRefresh();

  // ---- A stall is drawn in which something waits, or whose time is over
  virtual void marketItemHasChanged(const std::shared_ptr<BoothItem>& boothItem);
  virtual void marketItemPastTime(const std::shared_ptr<BoothItem>& boothItem);

  void ReInitSystem() override {
    asksForBooths_ = false;
    toldLater_ = 0;
  }

  // ---- For scripts: what they remember of the trading hall
  using Items = std::vector<MarketItem>;
  Items buyHallEquipList, buyHallMaterialList, sellHallEquipList, sellHallMaterialList;

  virtual Items getCurMarketItemList(int buyOrSell, int itemType, const std::vector<int>& subTypes,
                                     const std::vector<int>& levels, const std::vector<int>& qualitys);
  virtual void updateMarketHallCache(const Items& marketItemList, int hallType, int itemType,
                                     const std::vector<int>& subTypes);
  // The newer figures of a page; what has none left is dropped if it was among the `screenedList` of that page.
  virtual void combineHallCache(Items& hallCacheList, const Items& screenedList, const Items& fromSeverList);

 protected:
  void AddListeners() override;

 private:
  // ---- Requests
  virtual void requestMarketBoothData();
  virtual void requestBuyMarketBooth(int costType);
  virtual void request_submitBoothItem(const Request_submitBoothItemData& data);
  virtual void request_reSubmitBoothItem(int boothField);
  virtual void request_DealWithBoothItem(int boothField);
  virtual void request_soldOutBoothItem(int boothField);
  virtual void request_marketItem(const Request_marketItemData& data);
  virtual void request_marketItemList(const Request_marketItemListData& data, bool toSever);
  virtual void request_dealWithMarketItem(const Request_marketItemData& data, int moneyType, int costMoney);

  // ---- Answers
  NOT_REFLECTED void TakeBooths(const Reply<Response_Market_BoothData>& reply);
  virtual void getBoothDataResp(const Reply<Response_Market_BoothData>& reply);
  virtual void buyBoothResp(const Reply<Response_Market_BoothCount>& reply);
  virtual void getMarketItemResp(const Reply<Response_Market_OneItemRef>& reply);
  virtual void getMarketItemListResp(const Reply<Response_Market_OneItemList>& reply);
  virtual void getDealMarketItemResp(const Reply<Response_Market_BuyOrSellOne>& reply);
  virtual void BoothsFailed();
  virtual void DealFailed();

  virtual void hasNewBoothDataChged();
  // Whoever waits for figures that got lost asks again.
  virtual void AskAgain();
  static void TellRefusal(Refused why);

  bool asksForBooths_ = false, wasAsked_ = false;
  int toldLater_ = 0;  // of how many sales he knows that their money comes on another day
};

}  // namespace game
