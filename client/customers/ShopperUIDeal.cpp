// What the player does in the deal window.
#include "client/config/MakingRules.h"
#include "client/core/D2DragCamera.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/customers/ShopperUIView.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {

using Events = GameEventType::ShopperEvent;

// What he wants or offers; null for nobody, and for things that are no equipment.
static const EquipQualityConfig* PieceFor(const std::shared_ptr<ShopperData>& record) {
  return record ? EquipConfigManager::inst()->GetEquipQualityConfig(record->data.targetEquipId) : nullptr;
}

// Wires the buttons of the pane to this window. The handlers look up currShopperUId or Shown()
// when pressed, not now, so they need no rewiring when another customer is shown. A button may
// have two handlers: the arrows play a sound and tell the flow, and the chat button spins and
// tells it.
void ShopperUIView::Connect() {
  ShopperDealUIComp& pane = *contentPane;
  auto on = [this](const Ref<Button>& button, std::function<void()> act) {
    button->clicked.Add(this, std::move(act));
  };
  // Tells the flow of customers about the one who is shown.
  auto tell = [&](const Ref<Button>& button, std::string_view event) {
    // The handler keeps a view of the event's name, not a copy of its text, so the name must live
    // as long as the button's handlers do. The constants passed here fit that.
    on(button, [this, event] {
      if (currShopperUId) Trigger(event, currShopperUId);
    });
  };
  constexpr int kTurnSound = 12;
  for (auto& button : {pane.lastShopperBtn, pane.nextShopperBtn}) on(button, [] { PlaySound(kTurnSound); });
  tell(pane.lastShopperBtn, Events::SHOPPER_CHANGE_LAST);
  tell(pane.nextShopperBtn, Events::SHOPPER_CHANGE_NEXT);
  on(pane.discountBtn, [this] {
    const PlayerData& me = *UserDataProxy::inst()->playerData;
    if (!currShopperUId) return;
    // A discount brings energy, which is lost on a player who is full. At 100 of 100 the press
    // stops with a notice unless Agreed lets it through; at 99 of 100 it goes straight on.
    if (me.energy >= me.energyLimit && !Agreed(contentPane->fullSure)) {
      contentPane->discountTLImage->SetActive(false);
      return ShowTip("能量已满，这次不会再增加", {}, kNoticeColor);
    }
    Trigger(Events::SHOPPER_START_DISCOUNT, currShopperUId);
  });
  tell(pane.doubleBtn, Events::SHOPPER_START_DOUBLE);
  on(pane.cancelBtn,
     [this] { Trigger(Events::SHOPPER_CANCEL, currShopperUId); });  // also when he has just gone
  on(pane.chatBtn, [this] {
    Node* button = contentPane->chatBtn->GetNode();
    contentPane->chatTLImage->SetActive(false);
    // Finishing a spin that still runs keeps two from turning the button at once. 1800 degrees are
    // five whole turns, so the button ends as it began, and the angles are then set back to zero.
    Tween::Complete(button);
    Tween::Spin(button, Vec3{1800, 0, 0}, 0.5f).Ease(Ease::kOutCirc).OnEnd(button, [button] {
      button->SetAngles({});
    });
  });
  tell(pane.chatBtn, Events::SHOPPER_START_CHAT);
  on(pane.refuseBtn, [this] { Refuse(); });
  on(pane.checkoutBtn, [this] { onCheckoutBtnClick(); });
  on(pane.stockBtn, [this] {
    auto record = Shown();
    // A null piece covers both nobody being shown and a target that is no equipment. When it is
    // not null, the record exists too, so it can be read below.
    if (const EquipQualityConfig* piece = PieceFor(record))
      Trigger(GameEventType::EquipEvent::EQUIP_Required, piece->equip_id, piece->quality,
              record->data.targetCount, record->Is(EShopperType::Warrior));
  });
  on(pane.bgBtn, [this] {
    // While a guide is running, a press beside the window must not close it.
    if (!GuideDataProxy::inst()->CurInfo().Running()) hide();
  });

  on(pane.SuggestBtn, [this] { OnSuggestItemClick(currSuggestEquipItemUId); });
  on(pane.OtherSuggestBtn, [this] {
    // With a single fitting piece the list would only repeat what is on the suggest button.
    if (currOnShelfEquips.size() > 1) showSuggestList();
  });
  on(pane.closeSuggestInventoryBtn, [this] {
    Animator* animator = contentPane->uiAnimator;
    contentPane->suggestBgImg->SetActive(false);
    animator->Play("hide");
    // The list may be switched off only after the clip has played, or the closing would not be
    // seen. The wait hangs on the animator, so Tween::Kill on it also drops this step.
    Tween::Wait(animator, animator->ClipLength("common_popUpUI_hide")).OnEnd(this, [this] {
      HideSuggestList();
    });
  });

  on(pane.headTipBtn, [this] { showTipInfo(); });
  on(pane.batch_awardBtn, [this] { onBatchAwardBtnClick(); });
  for (auto& tip : {pane.tip_infoTip, pane.tip_awardTip})
    on(tip, [tip] { tip->GetNode()->SetActive(false); });
}

// ---- Sending him away

void ShopperUIView::setrefuseInfo(const ShopperData& sData) {
  ShopperDealUIComp& pane = *contentPane;
  bool isOpen = IsUnlocked(pane.refuseBtn);
  pane.refuseBtn->GetNode()->SetActive(isOpen);
  if (isOpen) {
    // The cost can be negative, and then refusing brings energy. A value of 5 shows -5 and needs 5
    // energy, while -5 shows +5 and needs none. At zero the mark is hidden.
    int energy = sData.data.energy;
    pane.refuseTLImage->SetActive(energy != 0);
    pane.refuseTLText->text = Concat(energy < 0 ? "+" : "-", std::abs(energy));
    SetUsable(pane.refuseBtn, UserDataProxy::inst()->playerData->energy >= energy);
  }
  pane.cancelBtn->GetNode()->SetActive(IsUnlocked(pane.cancelBtn));
}

void ShopperUIView::Refuse() {
  // Kept in a local so that the bubble, the figure and the refusal concern the same customer, even
  // if a listener changes who is shown. A customer without a figure is refused all the same.
  int uid = currShopperUId;
  auto record = Shown();
  if (!record) return;
  Trigger(Events::SHOPPER_HIDEBUBBLE, uid);
  if (IShopperFigure* figure = ShopperDataProxy::inst()->findFigure(uid)) figure->ByRefuseBehavior();
  Trigger(Events::SHOPPER_REFUSE, uid, false);
}

// ---- The deal

PieceWarnings ShopperUIView::GetWarnings(const OneShopper& shopper) {
  // Collects the pieces in the bag that this deal would touch and that the player may not want to
  // part with. Kinds other than Buy and Warrior give no warnings.
  PieceWarnings warnings;
  ItemBagProxy* bag = ItemBagProxy::inst();
  if (shopper.shopperType == int(EShopperType::Buy)) {
    constexpr int kUsual = 2;
    if (auto stack = bag->GetEquipItem(shopper.targetEquipId))
      AddWarnings(warnings, *stack, stack->quality > kUsual);
    return warnings;
  }
  const EquipQualityConfig* wanted = EquipConfigManager::inst()->GetEquipQualityConfig(shopper.targetEquipId);
  if (shopper.shopperType != int(EShopperType::Warrior) || !wanted) return warnings;
  // Walks through the stacks in the order of QualitiesFor until the wanted count is covered, so
  // that stacks the deal does not reach cause no warning. For 5 wanted and stacks of 3 and 4, left
  // goes 5, 2, -2, and later qualities are not looked up.
  int left = shopper.targetCount;
  for (int quality : QualitiesFor(wanted->quality)) {
    auto stack = left > 0 ? bag->GetEquipItem(wanted->equip_id, quality) : nullptr;
    if (!stack || stack->count < 1) continue;
    // A piece counts as special here if it is better than what the warrior asked for, or super.
    AddWarnings(warnings, *stack, quality > wanted->quality || IsSuper(quality));
    left -= stack->count;
  }
  return warnings;
}

// Without warnings the deal goes through at once. Otherwise it is handed on as a callback together
// with the warnings, and nothing is sent until that callback runs.
void ShopperUIView::onCheckoutBtnClick() {
  auto record = Shown();
  if (!record) return;
  int uid = currShopperUId;
  auto warnings = GetWarnings(record->data);
  if (warnings.empty()) return CheckOut(uid);
  // Somebody else may be shown when the player has answered.
  std::function<void()> agreed = engine::Bind(this, [this, uid] { CheckOut(uid); });
  Tell("UseAdvancedOrLockEquipTipsEvent.UseAdvancedOrLockEquipFromCS", warnings, agreed);
}

// Takes the uid as a parameter because it may run long after the press, when the window shows
// somebody else. The figure may be gone by then, hence the check.
void ShopperUIView::CheckOut(int shopperuid) {
  if (IShopperFigure* figure = ShopperDataProxy::inst()->findFigure(shopperuid)) figure->HidePopupCheckout();
  Trigger(Events::SHOPPER_CHECKOUT, shopperuid);
  Trigger(Events::SHOPPER_HIDEBUBBLE, shopperuid);
}

void ShopperUIView::showTipInfo() {
  ShopperDealUIComp& pane = *contentPane;
  auto record = Shown();
  const EquipConfig* piece =
      record ? EquipConfigManager::inst()->GetEquipInfoConfig(record->data.targetEquipId) : nullptr;
  // The tip is closed when there is no piece, so that it does not stay open with the texts of an
  // earlier one.
  pane.tip_infoTip->GetNode()->SetActive(piece);
  if (!piece) return;
  const EquipDrawingsConfig& drawing = *piece->equipDrawingsConfig;
  pane.tip_nameTx->text = piece->quality_name();
  pane.tip_nameTx->color = QualityColor(piece->equipQualityConfig->quality);
  ShowKind(pane.tip_typeicon, drawing.sub_type);
  pane.tip_levelTx->text = LocalText("{0}阶", {Grouped(drawing.level)});
  pane.tip_disTx->text = LocalText(drawing.desc);
  // Counted when the tip is opened; the number does not follow later changes of the bag.
  pane.tip_countTx->text = ToText(ItemBagProxy::inst()->getEquipNumber(record->data.targetEquipId));
}

}  // namespace game
