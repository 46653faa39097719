/*
 * Carries a purchase from the order to the delivered goods and keeps paid receipts until the
 * server confirms them. Pay asks for an order, OnResponsePayOrder hands it to the platform,
 * SdkPayCallback saves the receipt, and OnResponsePayBalance ends the purchase and announces the
 * goods. Two loops ask for confirmation: a short timer for the purchase under way, and HandIn for
 * what is still open in orderData. LoadOrderData has to run after a login, since it registers the
 * reply handlers and loads that account's list.
 */
#include "client/purchases/GamePay.h"

#include "client/assets/ResPathUtility.h"
#include "client/config/OfferRules.h"
#include "client/config/SaveManager.h"
#include "client/config/StoreConfig.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/messages/JsonText.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/AccountDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/Limits.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Rewards.h"
#include "engine/base/Find.h"

namespace game {
namespace {

// Values of the account's: the receipt that is to be confirmed.
constexpr const char *kOrder = "gameOrderId", *kProduct = "productId", *kReceipt = "OriginalJson",
                     *kSign = "productSign";

// Seconds for which a purchase asks by itself.
constexpr float kOwnChecks = 35;

std::string PurchaseText(const std::string& receipt, const std::string& sign) {
  std::string json = "{";
  for (auto& [name, value] : {std::pair(kReceipt, receipt), std::pair(kSign, sign)}) {
    if (json.size() > 1) json += ",";
    AppendJsonText(json, name);
    AppendJsonText(json += ":", value);
  }
  return json + "}";
}

}  // namespace

// ---- Purchases that wait for the server

void GamePaySaveData::AddDate(const std::string& tokenkey, const std::string& json, const std::string& sign) {
  auto isSame = [&](const ProductOrderData& order) { return order.purchaseTokenKey == tokenkey; };
  // There is one entry per key, so a receipt that is reported twice is listed once.
  if (tokenkey.empty() || json.empty() || std::ranges::any_of(dataList, isSame)) return;
  dataList.push_back({tokenkey, json, sign});
}

bool GamePaySaveData::SetOrderState(const std::string& key, int state) {
  auto order = std::ranges::find(dataList, key, &ProductOrderData::purchaseTokenKey);
  // exchange returns the earlier state: the first confirmation turns 0 into 1 and gives true, a
  // second finds 1 and gives false. A key that is not listed counts as a change.
  return order == dataList.end() || std::exchange(order->purchaseState, state) != state;
}

std::vector<ProductOrderData> GamePaySaveData::GetNeedCheckOrders() const {
  // These are copies because HandIn walks through them across waits, while dataList may grow.
  std::vector<ProductOrderData> open;
  std::ranges::copy_if(dataList, std::back_inserter(open), [](auto& order) { return !order.purchaseState; });
  return open;
}

static Path FileOf(const std::string& userId) { return GameDataFolder() / ("gpay" + FileNameOf(userId)); }
// The file follows whoever is logged in at the moment of the call, so Init and Save belong only to
// the current account's list.
static Path OwnFile() { return FileOf(AccountDataProxy::inst()->userId()); }

void GamePaySaveData::Init() {
  dataList.clear();
  Save();
}

void GamePaySaveData::Save() const { SaveManager::Save(*this, OwnFile()); }

// The till stood open while somebody else logged in: whoever ordered it finds his receipt at his next login.
static void KeepFor(const std::string& payer, const std::string& order, const std::string& receipt,
                    const std::string& sign) {
  // Works on the file alone, because orderData belongs to the player who is logged in now;
  // LoadOrderData picks the entry up when the payer returns.
  GamePaySaveData his;
  SaveManager::Load(FileOf(payer), his);
  his.AddDate(order, PurchaseText(receipt, sign), sign);
  SaveManager::Save(his, FileOf(payer));
}

void GamePay::LoadOrderData() {
  // What another player was about to buy stays with him.
  if (currCheckTimerId) GameTimer::inst()->RemoveTimer(std::exchange(currCheckTimerId, 0));
  CurrOrderId.clear();
  PayCallBack = {};
  OnReply(this, &GamePay::OnResponsePayOrder, [this] {
    TellRefusal(Refused::kServerFault);
    End(false);
  });
  OnReply(this, &GamePay::OnResponsePayBalance);
  // A new object rather than a cleared one: HandIn compares the pointer to notice that the account
  // was loaded anew, and stops.
  orderData = std::make_shared<GamePaySaveData>();
  if (!SaveManager::Load(OwnFile(), *orderData)) orderData->Init();
}

void GamePay::SaveOrderData() {
  if (orderData) orderData->Save();
}

void GamePay::AddPurchaseOrderToCheckList(const std::string& _token, const std::string& _json,
                                          const std::string& _sign) {
  Keep(_token, _json, _sign);
}

void GamePay::Keep(const std::string& token, const std::string& json, const std::string& sign) {
  if (!orderData) return;
  orderData->AddDate(token, json, sign);
  SaveOrderData();
}

// Between two logins nobody would answer.
static void AskForBalance(Request_Pay_Balance request) {
  request.platform = PlatformManager::platform;
  if (AccountDataProxy::inst()->isLogined) Send(request);
}

void GamePay::checkPayBalance() { AskForBalance({}); }
void GamePay::startCheckOrderList() { checkPayBalance(); }

void GamePay::checkorder() { HandIn(0.5f); }

// Answers get lost: it goes on, ever more rarely, until none is open any more. Those of another player wait until he
// comes again.
void GamePay::HandIn(float after) {
  StopRoutines(this);
  // The lambda captures nothing: a coroutine copies its parameters into its frame, while captures
  // would be gone with the temporary lambda after the first wait.
  StartRoutine(this, [](GamePay* self, float wait) -> Routine {
    constexpr float kShortest = 30, kLongest = 600;
    auto orders = self->orderData;
    co_await Seconds(wait);
    auto isMine = [=] { return orders && orders == self->orderData; };
    // The pause grows from 30 seconds to 60, 120, 240, 480 and then stays at 600. Each round waits
    // it twice, with a general question in between, so a single open purchase makes the first
    // round last 61 seconds.
    for (float pause = kShortest; isMine() && !orders->GetNeedCheckOrders().empty();
         pause = std::min(2 * pause, kLongest)) {
      for (const ProductOrderData& order : orders->GetNeedCheckOrders()) {
        // It may be confirmed meanwhile.
        auto open = orders->GetNeedCheckOrders();
        if (!isMine() || !FindIn(open, order.purchaseTokenKey, &ProductOrderData::purchaseTokenKey)) continue;
        AskForBalance(Of(&Request_Pay_Balance::purchase, order.purchaseJson));
        co_await Seconds(1);
      }
      co_await Seconds(pause);
      self->startCheckOrderList();
      co_await Seconds(pause);
    }
  }(this, after));
}

// ---- The way of one purchase

bool GamePay::Pay(int priceId, const std::string& productId, int payActivityType, int payActivityId,
                  const std::function<void(bool)>& callback) {
  // This restarts the wait of HandIn, which then asks nothing for 35 seconds.
  HandIn(kOwnChecks);  // earlier ones can wait
  currPayId = priceId;
  currProductId = productId;
  PayCallBack = callback;
  Request_Pay_Order request;
  request.platform = PlatformManager::platform;
  request.priceId = priceId;
  request.payActivityType = payActivityType;
  request.payActivityId = payActivityId;
  SendOnce(this, request, priceId);
  return true;
}

void GamePay::OnResponsePayOrder(const Reply<Response_Pay_Order>& reply) {
  if (Refused why{reply->errorCode}; why == kTillClosed) {
    Trigger(GameEventType::SHOWUI_OK_MSGBOX, LocalText("充值尚未开启，敬请期待！"), std::function<void()>());
    return End(false);
  } else if (reply->errorCode) {
    TellRefusal(why);
    return End(false);
  }
  CurrOrderId = reply->gameOrderId;
  // A mismatch is only logged; the order goes on with the server's product.
  if (currProductId != reply->productId)
    LogError("服务器下发购买商品", reply->productId, "与客户端商品", currProductId, "不符");
  std::string product =
      Concat(reply->productId, "&", reply->gameOrderId, "&", reply->productName, "&", reply->amount);
  // Remembered now, because another account may log in before the platform answers; finished
  // compares it with the user of that moment.
  std::string payer = AccountDataProxy::inst()->userId();
  auto finished = [self = Ref<GamePay>(this), payer](bool finish, const std::string& order,
                                                     const std::string& receipt, const std::string& sign,
                                                     const std::string& token) {
    if (self && AccountDataProxy::inst()->userId() == payer)
      return self->SdkPayCallback(finish, order, receipt, sign, token);
    if (finish) KeepFor(payer, order, receipt, sign);
    FGUI::inst()->HideGolbalAwaitMask();  // nobody waits for it now
  };
  PlatformManager::inst()->PayProduct(product, payer, CurrOrderId, true, finished);
  // The server is asked already while the till is open; once paid, SdkPayCallback starts the
  // checks afresh.
  startCheckGamePayOrde();
}

// From here on it is paid: whatever happens next, the receipt is there after the next start.
void GamePay::SdkPayCallback(bool finish, const std::string& productId, const std::string& OriginalJson,
                             const std::string& sign, const std::string&) {
  if (!finish) return End(false);
  // A login, or another order that was refused, may have ended it before it was paid.
  CurrOrderId = productId;
  // productId holds the order number here, as finished passes it in that place, so the list is
  // keyed by order. Saving comes before the questions: should the program end in between, the
  // entry is still open at the next login.
  Keep(productId, PurchaseText(OriginalJson, sign), sign);
  SaveManager* store = SaveManager::inst();
  store->SaveString(kOrder, CurrOrderId, true);
  store->SaveString(kProduct, productId, true);
  store->SaveString(kReceipt, OriginalJson, true);
  store->SaveString(kSign, sign, true);
  startCheckGamePayOrde();
  HandIn(kOwnChecks);
}

void GamePay::startCheckGamePayOrde() {
  constexpr int kTimes = 10;
  constexpr float kSeconds = 3;
  // One question now and ten more, 3 seconds apart, cover 30 seconds. For a paid purchase HandIn
  // takes over at 35, after the last of them.
  checkGameOrde();
  GameTimer::inst()->RemoveTimer(currCheckTimerId);
  currCheckTimerId = GameTimer::inst()->AddTimer(this, kSeconds, kTimes, [this] { checkGameOrde(); });
}

void GamePay::checkGameOrde() {
  SaveManager* store = SaveManager::inst();
  Request_Pay_Balance request;
  request.gameOrderId = CurrOrderId;
  request.productId = store->GetString(kProduct, true);
  request.purchase = PurchaseText(store->GetString(kReceipt, true), store->GetString(kSign, true));
  AskForBalance(request);
}

// It may be about an earlier purchase: the one under way goes on. A confirmation that comes again is no news.
void GamePay::OnResponsePayBalance(const Reply<Response_Pay_Balance>& reply) {
  // A timer id other than 0 stands for a purchase under way, whose mask must outlast replies about
  // earlier ones.
  if (!currCheckTimerId) FGUI::inst()->HideGolbalAwaitMask();
  if (reply->errorCode || reply->productId.empty()) return;
  bool isNews = true;
  if (orderData) {
    isNews = orderData->SetOrderState(reply->purchase, 1);
    SaveOrderData();
  }
  // Without a purchase under way CurrOrderId is empty and would match a reply with an empty order
  // number, so that case is ruled out first.
  if (!CurrOrderId.empty() && reply->gameOrderId == CurrOrderId) {
    FGUI::inst()->HideGolbalAwaitMask();
    End(true);
  }
  if (isNews) Announce(*reply);
}

void GamePay::Announce(const Response_Pay_Balance& goods) {
  Tell("HideUI_GameHintUI");
  auto bought = std::make_shared<Award_AboutBuyGoods>();
  bought->type = ReceiveInfoUIType::BuyGoodsComplete;
  bought->atlas = goods.pic1;
  bought->icon = goods.pic2;
  bought->tag = goods.tag;
  AnnouncePopUp(bought);
  QueueRewards(RewardsOf(goods.itemList));
}

// Whoever hears of it may begin the next one.
void GamePay::End(bool success) {
  auto callback = std::exchange(PayCallBack, {});
  // This comes before the callback, which may call Pay: clearing afterwards would wipe what the
  // new purchase has just set.
  clear();
  if (callback) callback(success);
}

void GamePay::clear() {
  // Only the purchase under way is forgotten. Entries in orderData stay, so HandIn still asks
  // about one that was paid but not confirmed.
  GameTimer::inst()->RemoveTimer(std::exchange(currCheckTimerId, 0));
  currPayId = -1;
  CurrOrderId.clear();
  for (const char* key : {kOrder, kReceipt, kSign}) SaveManager::inst()->DeleteKey(key, true);
}

void GamePay::addProductPriceList(const std::string& product, const std::string& price) {
  AllProductPriceList[product] = price;
}

std::string GamePay::GetProductPrice(const std::string& Productid) {
  // The price comes from the config table; AllProductPriceList is not consulted.
  return GamePayPricecConfigManager::inst()->GetMoneystr(Productid);
}

}  // namespace game
