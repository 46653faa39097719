/*
 * Shows one making with its remaining time and the prices for ending it early, and offers further
 * making slots for sale. showInfo fixes the slot, its drawing and its total time, then setState
 * picks the running or the finished look. While the making runs, a timer calls Tick, which reads
 * the slot anew and returns to setState once it is done. Taking the piece and speeding it up are
 * sent as events with the slot id; the window itself changes no slot. A mediator opens and hides
 * the slot shop on events.
 */
#include "client/crafting/MakingViews.h"

#include "client/config/GemPrices.h"
#include "client/config/MakingRules.h"
#include "client/config/ShopConfig.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {

using Production = GameEventType::ProductionEvent;

enum { kTakeSound = 42 };

// ---- One making

void EquipMakingView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::all;
  EquipMakingComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.lingquBtn->clicked.Add(this, [this] {
    PlaySound(kTakeSound);
    Trigger(Production::EQUIP_PRODUCTIONLIST_MAKED, slotid);
  });
  pane.tiliBtn->clicked.Add(this, [this] { FinishForEnergy(); });
  pane.gemBtn->onBuy = [this] { Trigger(Production::EQUIP_PRODUCTIONLIST_Faster, slotid, 1); };
}

void EquipMakingView::onShown() { PlaySound(kOpenSound); }

void EquipMakingView::onHide() {
  PlaySound(kTabSound);
  // The id becomes 0 as the timer is removed, so a later setState cannot remove the same id a
  // second time.
  GameTimer::inst()->RemoveTimer(std::exchange(coolTimerId, 0));
  equipDrawingscfg = nullptr;
}

void EquipMakingView::showInfo(const EquipDataProxy::Slot& slot) {
  if (!slot) return;
  slotid = slot->slotId;
  equipDrawingscfg = EquipConfigManager::inst()->GetEquipDrawingsCfg(slot->equipDrawingId);
  EquipMakingComp& pane = *contentPane;
  pane.itemNameTx->text = equipDrawingscfg ? LocalText(equipDrawingscfg->name) : "";
  pane.itemIcon->GetNode()->SetActive(equipDrawingscfg);
  if (equipDrawingscfg) pane.itemIcon->SetSpriteURL(equipDrawingscfg->big_icon);
  // Has to be set before setState, whose first Tick already needs maxtime for the bar.
  maxtime = int(slot->totalTime);
  setState(slotid, slot->makeState);
}

void EquipMakingView::setState(int soltid, int state) {
  if (soltid != slotid) return;
  if (state == MakingSlot::kIdle) return hide();
  EquipMakingComp& pane = *contentPane;
  isDone_ = state == MakingSlot::kDone;
  pane.headTx->text = LocalText(isDone_ ? "制作完成" : "正在制作中...");
  pane.making->SetActive(!isDone_);
  pane.done->SetActive(isDone_);
  // Rays that are still off mean that the finished look is new; a repeated kDone therefore does
  // not make the icon pop in again.
  if (isDone_ && !pane.rays->ActiveSelf()) DoTweenUtil::PopIn(pane.itemIcon->GetNode(), 0);
  pane.rays->SetActive(isDone_);
  GameTimer::inst()->RemoveTimer(std::exchange(coolTimerId, 0));
  if (isDone_) return;
  // The server may say that it still takes a moment.
  coolTimerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { Tick(); });
  // Fills time, bar and prices at once instead of at the first timer call. The timer id must be
  // stored before this: if Tick finds the making finished, it calls setState again, and that
  // removes the timer.
  Tick();
}

// The slot counts; what the server corrects there is seen here too.
void EquipMakingView::Tick() {
  auto slot = EquipDataProxy::inst()->GetMakeSlot(slotid);
  if (!slot || slot->makeState == MakingSlot::kIdle) return hide();
  currCoolTime = slot->currTime();
  if (currCoolTime < 1 || slot->makeState == MakingSlot::kDone) return setState(slotid, MakingSlot::kDone);
  EquipMakingComp& pane = *contentPane;
  pane.coolTimeText->text = TimeUtils::timeSpanStrip(currCoolTime, true);
  // With 200 in all and 50 left, done is 1 - 50/200 = 0.75. The tween then moves the bar on to
  // 0.755, one further step of 1/200, so it glides between ticks instead of jumping. A total of 0
  // counts as full.
  float done = maxtime > 0 ? 1 - float(currCoolTime) / float(maxtime) : 1;
  Tween::Kill(pane.coolTimeBar);
  Tween::Value(pane.coolTimeBar, done, done + 1 / float(std::max(1, maxtime)), 1,
               [bar = pane.coolTimeBar](float fill) { bar->fill = fill; })
      .Ease(Ease::kLinear);
  int energy = getUpSpeedEnergy();
  pane.needTiliTx->text = Grouped(energy);
  pane.needTiliTx->color = UserDataProxy::inst()->playerData->energy < energy ? kTooDearColor : Color();
  pane.gemBtn->SetPrice(StaticConstants::gemID,
                        DiamondCountUtils::GetExploreOrMakeEquipUpgradeDiamonds(currCoolTime));
}

int EquipMakingView::getUpSpeedEnergy() const {
  return equipDrawingscfg ? EnergyToFinish(*equipDrawingscfg, currCoolTime) : 0;
}

void EquipMakingView::FinishForEnergy() {
  // The price comes from currCoolTime as the last Tick left it, so it is the one on display.
  if (!isDone_ && HasMoney(StaticConstants::energyID, getUpSpeedEnergy()))
    Trigger(Production::EQUIP_PRODUCTIONLIST_Faster, slotid, 0);
}

// ---- One more slot

void BuyMakingSlotView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  BuyMakingSlotComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.place->onBuy = [](int pay) { Trigger(Production::UIHandle_BuyMakeSlot, pay); };
  pane.openMakeListBtn->clicked.Add(this, [this] {
    hide();
    Trigger(GameEventType::SHOWUI_EQUIPLIST);
  });
}

void BuyMakingSlotView::onShown() {
  contentPane->place->Show(FieldCostConfig::kMaking, EquipDataProxy::inst()->mskeSlotCount());
}

void BuyMakingSlotUIMediator::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::SHOWUI_BuyMakingSlot, this, &BuyMakingSlotUIMediator::openUI);
  events->AddListener(GameEventType::HIDEUI_BuyMakingSlot, this, &BuyMakingSlotUIMediator::closeUI);
}

void BuyMakingSlotUIMediator::openUI() { buyMakingSlotView = GUIManager::OpenView<BuyMakingSlotView>(); }
void BuyMakingSlotUIMediator::closeUI() { GUIManager::HideView<BuyMakingSlotView>(); }

}  // namespace game
