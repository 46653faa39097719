#pragma once
#include "client/core/Singleton.h"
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
  void SetOrderState(const std::string& key, int state);
};

// Keeps unconfirmed purchases through the end of the program and asks for them again.
class GamePay : public TSingletonHotfix<GamePay> {
  SCRIPTED
 public:
  // Null before the first login.
  std::shared_ptr<GamePaySaveData> orderData;

  // After a login: the purchases of that account.
  virtual void LoadOrderData();
  virtual void SaveOrderData();
  virtual void AddPurchaseOrderToCheckList(const std::string& _token, const std::string& _json,
                                           const std::string& _sign);
  // Asks about one unconfirmed purchase a second, and in the end about the account.
  virtual void checkorder();
  virtual void checkPayBalance();

 private:
  virtual Path File();
};

}  // namespace game
