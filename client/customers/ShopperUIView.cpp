// The deal window, as far as all customers share it.
#include "client/customers/ShopperUIView.h"

#include "client/config/CustomerRules.h"
#include "client/config/FurnitureUpgradeConfig.h"
#include "client/config/GlobalBuffType.h"
#include "client/core/D2DragCamera.h"
#include "client/core/GameTimer.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Sounds.h"
#include "engine/render/Camera.h"

namespace game {

using Events = GameEventType::ShopperEvent;
using Tasks = GameEventType::MainlineTaskEvent;

void SetUsable(Button* button, bool isUsable) {
  constexpr float grayProgress = 0.66f;
  // The button's own greying is switched off because the shade is set by hand two lines below: 1
  // when usable, 0.66 when not.
  button->greyWhenOff = false;
  button->interactable = isUsable;
  GUIHelper::SetUIGrayColor(button->GetNode(), isUsable ? 1 : grayProgress, 1, true);
}

std::shared_ptr<ShopperData> ShopperUIView::Shown() const {
  return currShopperUId ? ShopperDataProxy::inst()->GetShopperData(currShopperUId) : nullptr;
}

// The place is worked out anew on each call, so the sign follows both the customer and a moving
// camera. A point 1.85 above the figure's position is projected to the screen and from there into
// the parent's local space. Where that conversion yields nothing, the sign keeps its last
// position.
void ServedSign::LateUpdate() {
  constexpr float kHead = 1.85f;
  ShopperDataProxy* customers = ShopperDataProxy::inst();
  IShopperFigure* figure = customers->findFigure(customers->served());
  Camera* camera = Camera::Main();
  if (!figure || !camera) return;
  GetNode()->Child(0)->SetActive(!figure->isTalking());  // it would lie on his words
  if (auto place =
          ScreenToLocal(GetNode()->Parent(), camera->ToScreen(figure->GetPosition() + Vec3{0, kHead})))
    GetNode()->SetPosition(Vec3(*place));
}

// ---- Coming and going

void ShopperUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noSetting;
  scroller_ = SimpleScroller<SuggestListItem>(contentPane->suggestItemList, 3, 16);
  scroller_.setItemRenderer([this](int index, SuggestListItem* cell) { listitemRenderer(index, cell); });
  Connect();
  // Hands the data store a function instead of a number, so whoever asks gets the present answer.
  // It gives 0 while the window is hidden, even if an id is still set. ServedSign finds its figure
  // through it.
  ShopperDataProxy::inst()->served = engine::Bind(this, [this] { return isShowing ? currShopperUId : 0; });
  contentPane->tip_infoTip->GetNode()->SetActive(false);
}

void ShopperUIView::DoShowAnimation() {
  ViewBase::DoShowAnimation();
  SlideIn();
}

// Each button is put 800 to one side of its home and moved back, so one at x = 100 on the left
// starts at -700. A slide still running has to be completed first: otherwise a place halfway would
// be read as home and the button would come to rest there.
void ShopperUIView::SlideIn() {
  constexpr float kWay = 800, kTime = 0.2f, kLater = 0.1f;
  auto slide = [&](const Ref<Button>& button, float from, float delay) {
    Node* node = button->GetNode();
    Tween::Complete(node);
    Vec2 home = node->GetBox()->Position();
    node->GetBox()->SetPosition(home + Vec2{from, 0});
    Tween::MoveBox(node, home, kTime).Delay(delay).Ease(Ease::kOutBack);
  };
  ShopperDealUIComp& pane = *contentPane;
  slide(pane.SuggestBtn, -kWay, 0);
  slide(pane.chatBtn, -kWay, 0);
  slide(pane.refuseBtn, -kWay, kLater);
  slide(pane.cancelBtn, -kWay, kLater);
  slide(pane.discountBtn, kWay, 0);
  slide(pane.doubleBtn, kWay, 0);
  slide(pane.checkoutBtn, kWay, kLater);
  slide(pane.stockBtn, kWay, kLater);
}

void ShopperUIView::onShown() {
  constexpr int kOpenSound = 29;
  constexpr float kLookAgain = 30, kRest = 0.3f;
  ViewBase::onShown();
  ShopperDataProxy::inst()->isDealing = true;
  PlaySound(kOpenSound);
  Trigger(GameEventType::MAINUI_SHIFTOUT);
  Trigger(Tasks::HIDEMAINLINEUI);
  Tell("HideUI_GuideTask");
  // Who hesitates is reminded of what there is to do.
  GameTimer::inst()->RemoveTimer(timeuid);
  // The old timer is removed first, so showing the window again does not leave two of them pulsing
  // the button. Its id is kept for onHide.
  timeuid = GameTimer::inst()->AddTimer(this, kLookAgain, 0, [this] {
    Node* button = contentPane->checkoutBtn->GetNode();
    Tween::Complete(button);
    Tween::Scale(button, 1.08f, 0.15f).OnEnd(button, [button] { Tween::Scale(button, 1, 0.15f); });
  });
  // The mask lasts as long as the slowest buttons take to arrive: 0.1 of delay plus 0.2 of
  // movement.
  FGUI::inst()->showGlobalMask(kRest);
}

void ShopperUIView::onHide() {
  ViewBase::onHide();
  ShopperDataProxy::inst()->isDealing = isShowing = false;
  GameTimer::inst()->RemoveTimer(std::exchange(timeuid, 0));
  clearCountdownTimer();
  priceTxTween.Kill();
  // Has to come before the id is cleared below, because the event names the customer who is being
  // left.
  if (currShopperUId) Trigger(Events::SHOPPER_StopBargaining, currShopperUId);
  Trigger(GameEventType::MAINUI_SHIFTIN);
  Trigger(Tasks::SETTIMERRESET, true);
  Trigger(Tasks::REFRESHTASKDATA, false);
  Tell("ShowUI_GuideTask");
  // With the id back at 0, setRoleAction takes the next customer for a new one, even if the same
  // person is opened again, and his price appears without counting up from the old number.
  currparse = currShopperUId = 0;
  currOnShelfEquips.clear();
  currSuggestEquipItemUId.clear();
  contentPane->tip_infoTip->GetNode()->SetActive(false);
  contentPane->tip_awardTip->GetNode()->SetActive(false);
  HideSuggestList();
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->RestorePositionAndOrthgraphicSize();
  Trigger(Events::SHOPPER_SHOWALLANIM);
}

// ---- A customer

void ShopperUIView::SetShopperData(int shopperuid) {
  // The list and the countdown belong to the previous display, so they go even if the check below
  // fails. After the check the order matters: the id is compared before setRoleAction overwrites
  // it, and resetUIState hides the optional parts before the later setters fill in theirs.
  HideSuggestList();
  clearCountdownTimer();
  if (!checkError(shopperuid)) return;
  auto record = ShopperDataProxy::inst()->GetShopperData(shopperuid);
  // What was explained is what the last one wanted.
  Node* explained = contentPane->tip_infoTip->GetNode();
  if (shopperuid != currShopperUId)
    for (Node* tip : {explained, contentPane->tip_awardTip->GetNode()}) tip->SetActive(false);
  resetUIState(*record);
  PlaceCheckout(!IsTaking(record->data.shopperType));
  setRoleAction(shopperuid);
  setEnergyInfo(*record);
  setBubbleIcon(*record);
  setShopperInfo(*record);
  setrefuseInfo(*record);
  if (explained->ActiveSelf()) showTipInfo();  // he may want something else by now
}

void ShopperUIView::SetShopperDataWithAnim(int shopperuid, bool notSetScale) {
  if (Node* tip = contentPane->shopperHeadTip) {
    auto* look = tip->GetOrAdd<CanvasGroup>();
    // A fade from the last change may still be running. It is stopped and the bubble made opaque,
    // so that the copy taken below does not start half transparent.
    Tween::Kill(look);
    look->SetAlpha(1);
    if (!notSetScale) {
      // The old words shrink away.
      constexpr float kSize = 0.65f;
      Node* old = tip->Copy(tip->Parent());
      // The copy sits beside the original under the same parent, so the layout has to ignore it or
      // it would push its neighbours aside.
      old->GetOrAdd<LayoutElement>()->ignored = true;
      old->SetScale(kSize);
      Tween::Scale(old, 0, 0.3f).OnEnd(old, [old] { old->Destroy(); });
    }
    look->SetAlpha(0);
    Tween::Fade(look, 1, notSetScale ? 0.8f : 0.5f).Delay(notSetScale ? 0 : 0.05f);
  }
  // Comes after the copy was made, so the copy still carries the old words while the real bubble
  // fades in with the new ones.
  SetShopperData(shopperuid);
}

void ShopperUIView::UpdateInfo(int shopperuid) {
  if (shopperuid == currShopperUId) SetShopperData(shopperuid);
}

// Redraws just the parts that setShopperInfo and setrefuseInfo fill. Unlike SetShopperData it does
// not begin by closing the suggestions and stopping the countdown, and it announces no new
// bargaining.
void ShopperUIView::UpdateInfo() {
  auto record = Shown();
  if (!record) return;
  setShopperInfo(*record);
  setrefuseInfo(*record);
}

bool ShopperUIView::checkError(int shopperuid) {
  if (!ShopperDataProxy::inst()->GetShopperData(shopperuid)) {
    LogError("shopperuid error, the shopperuid is : ", shopperuid);
    return false;
  }
  IShopperFigure* figure = ShopperDataProxy::inst()->findFigure(shopperuid);
  // A customer on his way out still has a record and a figure, so his state is tested separately.
  // Clearing the id makes Shown() return null. A customer with a record but no figure is refused
  // too, without a log entry.
  if (figure && figure->GetCurState() == MachineShopperState::leave) {
    currShopperUId = 0;
    LogError("此顾客已经离开，仍然打开了shopperUI");
    return false;
  }
  return figure != nullptr;
}

void ShopperUIView::resetUIState(const ShopperData& sData) {
  ShopperDealUIComp& pane = *contentPane;
  for (Node* node : {pane.SuggestBtnTF.Get(), pane.batch_itemNameTx->GetNode(), pane.highPriceIcon.Get(),
                     pane.batch_awardIcon->GetNode()->Parent(), pane.batch_awardPriceTx->GetNode()->Parent(),
                     pane.countdownObj.Get(), pane.topNpcObj.Get(), pane.highPriceIconObj.Get(),
                     pane.discountsPriceObj.Get()})
    node->SetActive(false);
  pane.equipNameTx->GetNode()->SetActive(true);
  // The arrows need somebody to turn to: with one id in the list, or with a special customer, both
  // stay hidden.
  bool hasOthers =
      IsCommon(sData.data.shopperType) && ShopperDataProxy::inst()->GetShopperIdList().size() > 1;
  pane.lastShopperBtn->GetNode()->SetActive(hasOthers);
  pane.nextShopperBtn->GetNode()->SetActive(hasOthers);
}

void ShopperUIView::setRoleAction(int shopperuid) {
  IShopperFigure* figure = ShopperDataProxy::inst()->findFigure(shopperuid);
  if (!figure) return;
  // The former id is kept for the comparisons below; it is 0 when the window had nobody. The guard
  // for reading time on the two deciding buttons is therefore renewed when the player goes from
  // one customer straight to another, but not on opening.
  int before = std::exchange(currShopperUId, shopperuid);
  if (before != shopperuid) TapGuard::Renew(contentPane);
  if (before && before != shopperuid)
    for (Button* end : {contentPane->checkoutBtn.Get(), contentPane->refuseBtn.Get()})
      TapGuard::Renew(end, TapGuard::kToRead);
  Tell("FACETOSHOPPER", figure->GetPosition());
  Trigger(Events::SHOPPER_Bargaining, shopperuid);
  if (before != shopperuid) Trigger(Events::SHOPPER_StopBargaining, before);
  Trigger(Events::SHOPPER_SETREFUSEUID, shopperuid);
  // The flag tells setGoldInfo whether the same customer is still shown; a changed price is
  // counted up or down just for him.
  setGoldInfo(shopperuid, before == shopperuid);
}

// ---- The price

void ShopperUIView::setGoldInfo(int shopperuid, bool isNotChanged) {
  ShopperDealUIComp& pane = *contentPane;
  auto record = ShopperDataProxy::inst()->GetShopperData(shopperuid);
  if (!record) return;
  const OneShopper& shopper = record->data;
  // A count still running would go on writing its numbers over the new price. As it may be stopped
  // before its end, the scale that its end would have restored is reset here too.
  priceTxTween.Kill();
  pane.TipBgAnimator->SetScale(1);
  // For a seller the two flags change sides: hasDisCount gives the green "54F942" and hasDouble
  // the red "FF586C". For the others hasDouble is the green one.
  bool isSeller = record->Is(EShopperType::Sell);
  bool hasChanged = shopper.hasDisCount || shopper.hasDouble;
  bool isHigher = isSeller ? shopper.hasDisCount : shopper.hasDouble;
  if (shopper.price < 1) {
    pane.equipPriceTx->text = LocalText("免费");
    pane.equipPriceTx->color = {0, 1, 0, 1};
  } else {
    pane.equipPriceTx->color =
        GUIHelper::GetColorByColorHex(hasChanged ? isHigher ? "54F942" : "FF586C"
                                      : record->Is(EShopperType::HighPriceBuy) ? "FFFFFF"
                                                                               : "FFD200");
    // Keeps currparse equal to the number on display at each step. If a count from 100 to 200 is
    // cut off at 150 and the price becomes 300, the next count starts at 150 and nothing jumps.
    auto show = [this](int64_t number) {
      currparse = int(number);
      contentPane->equipPriceTx->text = Grouped(number);
    };
    if (isNotChanged && shopper.price != currparse) {
      TapGuard::Renew(contentPane);
      constexpr float kJump = 1.12f;
      pane.TipBgAnimator->SetScale(kJump);
      priceTxTween = Tween::Count(this, currparse, shopper.price, 0.6f, show).Ease(Ease::kInQuad);
      priceTxTween.OnEnd(this, [this] { contentPane->TipBgAnimator->SetScale(1); });
    } else {
      show(shopper.price);
    }
  }
  pane.targetCountTx->text = shopper.targetCount > 1 ? LocalText("x{0}", {ToText(shopper.targetCount)}) : "";
  // At most one sign is lit, since the plain one needs an unchanged price and the other two a
  // changed one. A warrior or a HighPriceBuy customer with an unchanged price has none of the
  // three.
  bool isPlain = !hasChanged && !record->Is(EShopperType::Warrior) && !record->Is(EShopperType::HighPriceBuy);
  pane.goldState[0]->SetActive(isPlain);
  // Who pays a multiple has a sign of his own.
  bool isMarked = hasChanged && IsCommon(shopper.shopperType);
  pane.goldState[1]->SetActive(isMarked && isHigher);
  pane.goldState[2]->SetActive(isMarked && !isHigher);
}

void ShopperUIView::setEnergyInfo(const ShopperData& sData) {
  auto counter = ShopDataProxy::inst()->GetCounter();
  // Without a counter, or without a config row for its level, the counter's share is 0 and the
  // deal is still worked out from the customer and the global buff.
  const auto* level = counter ? CounterUpgradeConfigManager::inst()->getConfig(counter->level) : nullptr;
  int energy = EnergyOfDeal(sData.data, level ? level->energy : 0,
                            priceFacts.globalBuff(int(GlobalBuffType::sell_energyUp)));
  contentPane->checkoutTLText->text = Concat("+", energy);
}

void ShopperUIView::setBubbleIcon(const ShopperData& sData) {
  bool isTaking = IsTaking(sData.data.shopperType);
  constexpr const char* kAtlas = "ShopperUI_atlas";
  // Bubble and arrow are separate sprites that form one shape, so both follow the same condition.
  contentPane->tipBgImage->SetSprite(kAtlas, isTaking ? "goumai_duihuakuang" : "goumai_duihuakuangh");
  contentPane->tipBgArrowIcon->SetSprite(kAtlas, isTaking ? "goumai_duihuakuang1" : "goumai_duihuakuangh1");
}

void ShopperUIView::PlaceCheckout(bool isPurchase) {
  // The swap undoes itself: with the button at A and the other node at B, one call puts the button
  // at B, and a second would bring it back to A. Hence nothing happens unless the kind of deal has
  // really changed.
  if (std::exchange(contentPane->isPurchase, isPurchase) == isPurchase) return;
  Node* button = contentPane->checkoutBtn->GetNode();
  // Brings the button to the end of a running slide, so that the position read next is its home
  // and not a point on the way.
  Tween::Complete(button);
  Box &here = *button->GetBox(), &there = *contentPane->otherPlace->GetBox();
  Vec2 place = here.Position();
  here.SetPosition(there.Position());
  there.SetPosition(place);
  contentPane->otherPlace->SetActive(isPurchase);
  // While the window is still closed no slide is needed here, as DoShowAnimation starts one on
  // opening.
  if (isShowing) SlideIn();
}

void ShopperUIView::setShopperInfo(const ShopperData& sData) {
  IsCommon(sData.data.shopperType) ? setCommonShopperInfo(sData) : setSpecialShopperInfo(sData);
}

}  // namespace game
