#pragma once
#include "client/messages/PayMessages.h"
#include "client/net/NetworkEvent.h"
#include "engine/base/Files.h"

namespace game {

// A purchase that the game server may not have confirmed yet.
struct ProductOrderData {
  std::string purchaseTokenKey;
  SECRET std::string purchaseJson;
  SECRET std::string purchaseSign;
  int purchaseState = 0;  // 1: confirmed
};

// All purchases of one account, the oldest first; none is ever removed.
struct GamePaySaveData {
  std::vector<ProductOrderData> dataList;

  // Nothing for an empty token or purchase, or a token that is there already.
  void AddDate(const std::string& tokenkey, const std::string& json, const std::string& sign);
  // False when it was in that state before.
  bool SetOrderState(const std::string& key, int state);
  // Those that are not confirmed.
  std::vector<ProductOrderData> GetNeedCheckOrders() const;
  // Empty, and written to the file of who has logged in.
  void Init();
  void Save() const;
};

// The way of a purchase: the game server takes the order, the platform the payment, and the server confirms it. What
// was paid is kept through the end of the program until then, and asked for again.
class GamePay : public TSingletonHotfix<GamePay> {
  SCRIPTED
 public:
  // Null before the first login.
  std::shared_ptr<GamePaySaveData> orderData;

  // What it wants to know stands in the offer's PayProduct. Calls back with true once the goods are there, with false
  // when nobody takes the order.
  virtual bool Pay(int priceId, const std::string& productId, int payActivityType, int payActivityId,
                   const std::function<void(bool)>& callback);
  // "--" for an unknown product.
  virtual std::string GetProductPrice(const std::string& Productid);

  // After a login: the purchases of that account.
  virtual void LoadOrderData();
  virtual void SaveOrderData();
  virtual void AddPurchaseOrderToCheckList(const std::string& _token, const std::string& _json,
                                           const std::string& _sign);
  // Asks about one unconfirmed purchase a second, again and again until all are confirmed.
  virtual void checkorder();
  virtual void startCheckOrderList();
  virtual void checkPayBalance();

  // ---- For scripts: prices that they know
  std::map<std::string, std::string> AllProductPriceList;
  virtual void addProductPriceList(const std::string& product, const std::string& price);
  virtual void FindAllProductPriceList(const std::string& /*pricesid*/) {}

 private:
  // Scripts do not see the receipts that pass here.
  NOT_REFLECTED void Keep(const std::string& token, const std::string& json, const std::string& sign);
  virtual void HandIn(float after);
  virtual void OnResponsePayOrder(const Reply<Response_Pay_Order>& reply);
  virtual void SdkPayCallback(bool finish, const std::string& productId, const std::string& OriginalJson,
                              const std::string& sign, const std::string& purchasetoken);
  virtual void startCheckGamePayOrde();
  virtual void checkGameOrde();
  virtual void OnResponsePayBalance(const Reply<Response_Pay_Balance>& reply);
  virtual void Announce(const Response_Pay_Balance& goods);
  virtual void End(bool success);
  virtual void clear();

  // ---- The purchase under way
  int currPayId = -1;  // its price; -1 for none
  std::string currProductId, CurrOrderId;
  std::function<void(bool)> PayCallBack;
  int currCheckTimerId = 0;
};

}  // namespace game
