#include "client/purchases/GamePay.h"

#include "client/assets/ResPathUtility.h"
#include "client/config/SaveManager.h"
#include "client/messages/PayMessages.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/AccountDataProxy.h"

namespace game {

void GamePaySaveData::AddDate(const std::string& tokenkey, const std::string& json, const std::string& sign) {
  auto isSame = [&](const ProductOrderData& order) { return order.purchaseTokenKey == tokenkey; };
  if (tokenkey.empty() || json.empty() || std::ranges::any_of(dataList, isSame)) return;
  dataList.push_back({tokenkey, json, sign});
}

void GamePaySaveData::SetOrderState(const std::string& key, int state) {
  for (ProductOrderData& order : dataList)
    if (order.purchaseTokenKey == key) {
      order.purchaseState = state;
      return;
    }
}

Path GamePay::File() { return GameDataFolder() / ("gpay" + FileNameOf(AccountDataProxy::inst()->userId())); }

void GamePay::LoadOrderData() {
  orderData = std::make_shared<GamePaySaveData>();
  if (!SaveManager::Load(File(), *orderData)) SaveOrderData();
}

void GamePay::SaveOrderData() {
  if (orderData) SaveManager::Save(*orderData, File());
}

void GamePay::AddPurchaseOrderToCheckList(const std::string& _token, const std::string& _json,
                                          const std::string& _sign) {
  if (!orderData) return;
  orderData->AddDate(_token, _json, _sign);
  SaveOrderData();
}

static void AskForBalance(const std::string& purchase) {
  Request_Pay_Balance request;
  request.platform = PlatformManager::platform;
  request.purchase = purchase;
  Send(request);
}

void GamePay::checkPayBalance() { AskForBalance(""); }

void GamePay::checkorder() {
  StartRoutine(this, [](GamePay* self) -> Routine {
    auto orders = self->orderData;
    auto isOpen = [](const ProductOrderData& order) { return order.purchaseState == 0; };
    if (!orders || std::ranges::none_of(orders->dataList, isOpen)) co_return;
    co_await Seconds(0.5f);
    // One may be confirmed meanwhile; new ones wait for the next time.
    for (size_t i = 0, count = orders->dataList.size(); i < count; ++i) {
      if (!isOpen(orders->dataList[i])) continue;
      AskForBalance(orders->dataList[i].purchaseJson);
      co_await Seconds(1);
    }
    co_await Seconds(30);
    self->checkPayBalance();
  }(this));
}

}  // namespace game
