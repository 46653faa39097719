#pragma once
#include "client/core/LoopEventcomp.h"
#include "client/shop/ShelfDisplay.h"
#include "client/ui/LuaListItem.h"
#include "client/ui/MainScreen.h"

namespace game {

struct mainUIComp : Holder {
  Ref<Node> bottomAniTf, leftAnimTf, rightAnimTf;

  // ---- Below
  Ref<Button> heroBtn, taskBtn, openBagBtn, btn_design, cityBtn;
  Ref<Text> heroIdleCount;
  Ref<Node> workerRedPoint, task_redPoint, city_redPoint;

  // ---- Making: what can begin, and what is under way
  Ref<Button> makeBtn;
  Ref<Node> addImg, RedDot;
  Ref<Text> idleSlotNumTx;
  Ref<SlotStrip> makeSlots;

  // ---- Beside
  Ref<Button> btn_Chat, btn_mall, btn_welfare, refugeBtn;
  Ref<Button> btn_landscape;              // shows the owner of a tablet where the screen is turned
  Ref<Button> bindingBtn, btn_totalRank;  // hidden until a script wants them
  Ref<Node> chatBtnRedPoint;
  Ref<Text> refugeTimeText;
  // Filled by scripts.
  Ref<LuaBehaviour> commonGiftParent_luaBehaviour, onlineReward_luaBehaviour;
  Ref<LuaListItem> luxuryItem;

  void Awake() override { Trigger(GameEventType::REFRESH_MAINUI_ACTIVITYNAME, true); }
  void OnDestroy() override { Trigger(GameEventType::REFRESH_MAINUI_ACTIVITYNAME, false); }
};

// The main screen of the shop: the way to everything else, what is being made, and what flies where.
class MenuUIView : public MainScreen<mainUIComp> {
  SCRIPTED
 public:
  std::string viewID() override { return "mainUI"; }
  void onInit() override;
  void onShown() override;
  void onHide() override;

  // ---- Making
  virtual void updateMakeSlots(ESlotAnimType animType);
  // How many slots are free.
  virtual void RefreshMakeBtnState();
  // Tells the tutorial where the first slot is in which something is made.
  virtual void setTarget();

  // ---- Equipment that flies; see MenuFlights.cpp
  // A piece that was taken leaves this slot: with `toStoreBasket` 1 into a storage box, else onto the shelf that
  // PlayEquipFly names next.
  virtual void SetEquipFly(int slot, const std::string& equipUid, int toStoreBasket);
  // Onto a shelf.
  virtual void PlayEquipFly(const ShelfChange_Equip_SFX_Data& data);

  // ---- What waits, and what is open
  virtual void RefreshRedPoint();
  virtual void RefreshChatRedPoint();
  virtual void UpdateBtnRedDot();
  virtual void RefreshUIUnlock();
  virtual void RefreshBtnActive();
  virtual void setBindingBtnActive();
  virtual void setWelfareBtnActive();
  virtual void OnTaskBtnClick();
  virtual void onHeroBtnClick();

  // ---- What scripts fill
  virtual void RefreshPayGiftBtns();
  virtual void RefreshOnlineRewardBtns();
  virtual void RefreshLuxuryItem();
  virtual void RefreshRefugeBtn();
  virtual void SetRefugeBtnState(bool state);
  virtual void showDirectPurchasePanel();
  virtual void showLookBackPanel();
  virtual void showVipOverduPanel();

  // ---- What helps the shop
  virtual void RefreshGlobalBuff();
  // Announces each buff for the whole shop once.
  virtual void showGlobalBuffPanel();
  virtual void UpdateUnoinBuffInfo();

  // ---- For scripts
  // Brings the panels in, and anew the slots out of the great button; or takes all out.
  virtual void showSystemBtn(bool slotRefresh);
  virtual void hideSystemBtn();
  // Of an explanation of the union's help; ends with the screen, and when that help changes.
  Ref<LoopEventcomp> buffDetailTimerComp;
  virtual void clearBuffDetailTimer();

 protected:
  Button* GreatButton() override { return contentPane->makeBtn; }
  SlotStrip* Slots() override { return contentPane->makeSlots; }
  bool HasGreatButton() override;
  void Refresh() override;

 private:
  virtual void WireButtons();
  virtual void onMakeBtnClick();
  // The point of the shop below a slot.
  virtual Vec3 GetStartPos(int slot);

  int slotId = 0;  // which the next piece for a shelf leaves
};

}  // namespace game
