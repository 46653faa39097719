#pragma once
#include "client/core/BaseSystem.h"
#include "client/menu/MenuUIView.h"
#include "client/menu/TopPlayerInfoView.h"
#include "client/menu/TopSubUIView.h"

namespace game {

// Stands between what happens in the shop and the windows that are always there, so that nobody holds those.
class GameShopUIMediator : public BaseSystem {
  SCRIPTED
 public:
  // ---- The main screen
  virtual void ShowMainUI();
  virtual void HideMainUI();
  virtual void MainUIShiftOut();
  virtual void MainUIShiftIn();
  virtual void updateEquipMakeSlots(ESlotAnimType animType);
  virtual void updateEquipMakeBtnState();
  virtual void ShelfChangeEquipSFX(const ShelfChange_Equip_SFX_Data& data);
  virtual void SetEquipFly(int slotId, const std::string& equipUid, int toStoreBasket);
  virtual void setGuideTarget();
  virtual void refreshMainUIRedPoint();
  virtual void refreshMainUIPayGiftBtns();
  virtual void refreshMainUIOnlineBtns();
  virtual void refreshRefugeBtn();
  virtual void setRefugeBtnState(bool state);
  virtual void refreshLuxuryBtn();
  // Its buttons made by scripts are named anew with each change of the language, for as long as it is there.
  virtual void refreshMainUIActivityBtnName(bool isAddEvent);
  virtual void refreshActivityBtnNameByLua();

  // ---- The bar above it
  virtual void ShowTopPlayerInfo();
  // What it shows for the window that is on top now.
  virtual void setTopBtnState(TopPlayerShowType type);
  virtual void showSubTop();
  virtual void updateResUI();
  virtual void OnResItemChange(int itemId);
  virtual void updateMoneyBoxData();
  virtual void PlayerExpChange(int64_t addexp);
  virtual void ChangeEnergyLimitNum();

  // ---- Its counters
  virtual void ChangeGoldNum(int64_t oldVal, int64_t newVal);
  virtual void ChangeGemNum(int64_t oldVal, int64_t newVal);
  virtual void ChangeEnergyNumIncrease(int64_t oldVal, int64_t newVal);
  virtual void ChangeEnergyNumReduce(int64_t oldVal, int64_t newVal);
  virtual void ChangeSelfUnionCoinNum(int64_t oldVal, int64_t newVal);
  virtual void ChangeUnionCoinNum(int64_t oldVal, int64_t newVal);
  virtual void ChangeActivityWorkerGameCoinNum(int64_t oldVal, int64_t newVal);

  // ---- What flies to them
  virtual void flyGold(int64_t changeNum, int64_t oldNum, int64_t newNum);
  virtual void flyGem(int64_t number);
  virtual void flyEnergy(int64_t changeNum, int64_t oldNum, int64_t newNum);
  virtual void flyUnionCoin(int64_t changeNum, int64_t oldNum, int64_t newNum);
  virtual void flyActivityWorkerGameCoin(int64_t changeNum, int64_t oldNum, int64_t newNum);

  // ---- For scripts: the windows as they were opened last
  Ref<MenuUIView> menuUIView;
  Ref<TopPlayerInfoView> topPlayerInfoView;
  Ref<TopSubUIView> subTopView;

 protected:
  void AddListeners() override;

 private:
  // The bar, also while it is hidden; null before it was made.
  virtual TopPlayerInfoView* Bar();

  std::vector<engine::ListenerId> renaming_;  // while the screen turns there are two of it
};

}  // namespace game
