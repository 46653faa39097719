#pragma once
#include "client/core/BaseSystem.h"
#include "client/customers/ShopperUIView.h"
#include "client/shop/ShelfDisplay.h"
#include "client/stores/ShopperDataProxy.h"

namespace game {

// Lets customers come while the player is in his shop, asks the server for what he does at the counter, and leads from one
// customer to the next.
class ShopperSystem : public BaseSystem {
  SCRIPTED
 public:
  void ReInitSystem() override;

  // For scripts: the deal window that was opened last; null once the system has closed it.
  Ref<ShopperUIView> shopperUIView;

  // ---- The counter
  virtual void OpenShopperBuyUI(int uid);
  virtual void CancelUI(int uid);
  virtual void closeUI();
  // He has been served or sent away: the window goes on to the next one who waits.
  virtual void sellChangeShopper(int uid);
  virtual void refuseChangeShopper(int uid) { sellChangeShopper(uid); }
  // He is done with, of whatever kind he is.
  virtual void GoOnFrom(int uid);
  virtual void LastShopper(int uid) { Turn(uid, false); }
  virtual void NextShopper(int uid) { Turn(uid, true); }

 protected:
  void AddListeners() override;
  void OnInit() override;
  void RemoveListeners() override;

 private:
  // Once a second. The base has an OnUpdate for each frame.
  virtual void Tick();
  virtual void StartTicking();

  // ---- What is asked of the server
  virtual void GetShopperData();
  virtual void UpdateShopper();
  virtual void ShopperChat(int uid);
  virtual void ShopperDiscount(int uid);
  virtual void ShopperDouble(int uid);
  virtual void ShopperCheckout(int uid);
  virtual void ShopperRefuse(int uid, bool isAuto);
  virtual void ShopperTargetChange(int uid, const std::string& equipUid);
  // He has looked around and wants to wait at the counter, for that piece.
  virtual void ShopperConfirm(int uid, const std::string& equipUid, int equipId);
  virtual void shopperLookOrnamental(int shopperUid, int furnitureUid, int petUid);

  // ---- What has changed
  virtual void onShopperDataGetEnd();
  virtual void setRefuseShopperUid(int uid) { curId = uid; }
  virtual void OnShopperStateChange(int uid);
  virtual void UpdateShopperDataOnEnergyChanged() { RefreshWindow(); }

  // ---- Its answers
  virtual void OnShopperChatResp(const Reply<Response_Shopper_Chat>& reply);
  virtual void OnShopperDiscountResp(const Reply<Response_Shopper_Discount>& reply);
  virtual void OnShopperDoubleResp(const Reply<Response_Shopper_Double>& reply);
  virtual void OnShopperCheckoutResp(const Reply<Response_Shopper_Checkout>& reply);
  virtual void OnShopperQueueResp(const Reply<Response_Shopper_Queue>& reply);
  virtual void onShopperRecommend(const Reply<Response_Shopper_Recommend>& reply);
  // What these two do comes as a change of the list.
  virtual void OnShopperComingResp(const Reply<Response_Shopper_Coming>&) {}
  virtual void OnShopperRefuseResp(const Reply<Response_Shopper_Refuse>&) {}
  // The customer goes with what he has got, and the player sees what he has.
  virtual void FinishDeal(const Response_Shopper_Checkout& deal);
  virtual void showCheckOutAwardUI(const std::vector<OneRewardItem>& rewards);
  // Refusals do not say whom they are about: it is the one who was asked about first.
  virtual void DealFailed(const std::string& why);
  virtual void DoubleFailed();
  virtual void RefreshWindow();

  // ---- From one customer to the next
  // The place in the list of the next one who still waits; the same when there is nobody else.
  virtual int CheckChangeShopperStateIsQueue(bool isAdd, const std::vector<int>& ids, int curIndex);
  virtual void Turn(int uid, bool isNext);
  virtual void LookAt(int uid, Ease ease);

  // What a customer takes from a shelf flies to him.
  virtual void FlyToShopper(const ShelfChange_Equip_SFX_Data& data);

  static constexpr int requestDistance = 3;  // seconds between two polls, one more in fact
  int timerId = 0;
  float currtime = 0;
  bool mDataReady = false;
  int curId = 0;                    // whom the window shows
  int talkedTo_ = 0;                // who has yet to say how he liked it
  std::deque<int> deals, doubles_;  // whose answers are on their way
  // By customer: what follows when the piece has reached him.
  std::map<int, std::function<void()>> shelfEquipToShopperHandlers;
};

}  // namespace game
