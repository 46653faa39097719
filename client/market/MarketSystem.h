#pragma once
#include "client/core/BaseSystem.h"
#include "client/messages/Refused.h"
#include "client/net/NetworkEvent.h"
#include "client/stores/MarketDataProxy.h"

namespace game {

// Opens the windows of the market, asks the server for them and hands them its answers.
class MarketSystem : public BaseSystem {
  SCRIPTED
 public:
  // Somebody lacks something: the market sells it, from the player's level on at which it opens.
  virtual void showMarketItemInfoUIByRequied(int itemType, int equipOrItemId, int needNum, bool allQuality);

  void ReInitSystem() override { asksForBooths_ = false; }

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
  virtual void getBoothDataResp(const Reply<Response_Market_BoothData>& reply);
  virtual void buyBoothResp(const Reply<Response_Market_BoothCount>& reply);
  virtual void getMarketItemResp(const Reply<Response_Market_OneItemRef>& reply);
  virtual void getMarketItemListResp(const Reply<Response_Market_OneItemList>& reply);
  virtual void getDealMarketItemResp(const Reply<Response_Market_BuyOrSellOne>& reply);
  virtual void BoothsFailed();
  virtual void DealFailed();

  virtual void hasNewBoothDataChged();
  virtual void marketTradingHallRefresh();
  static void TellRefusal(Refused why);

  bool asksForBooths_ = false;
};

}  // namespace game
