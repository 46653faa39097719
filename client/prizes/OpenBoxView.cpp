/*
 * Runs the screen on which the player looks through his treasure boxes and opens them with a key
 * or with gems. setData chooses a box, locks the opening buttons and has TBoxManager bring it; the
 * callback unlocks them through setBtnState. buyBtnClick locks them again and sends the request,
 * and a refusal or newly filled data sets them afresh. isComing_ stands for a box on its way,
 * isBack_ for a screen that has faded out, and the store's isOpening blocks both another choice
 * and another opening.
 */
#include "client/prizes/OpenBoxView.h"

#include "client/config/ItemConfig.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/prizes/BoxInfoViews.h"
#include "client/prizes/TBoxManager.h"
#include "client/prizes/TreasureBoxSystem.h"
#include "client/stores/GuideDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"
#include "engine/render/Scope.h"

namespace game {
namespace {

using BoxEvents = GameEventType::TreasureBoxEvent;

// The scene counts its boxes from zero, so box 50003 is number 2 there.
constexpr int kFirstBox = 50001;
// The value itself goes out with the request, so the order counts: 0 is the key, 1 the gems.
enum WayToPay { kKey, kGems };

TreasureBoxDataProxy& BoxStore() { return *TreasureBoxDataProxy::inst(); }

void ShowItem(GUIIcon* icon, int itemId) {
  if (const itemConfig* row = ItemconfigManager::inst()->GetConfig(itemId))
    icon->SetSprite(row->atlas, row->icon);
}

}  // namespace

void OpenTreasureBoxUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::noRoleAndSettingAndEnergy;
  OpenTreasureBoxUICom& pane = *contentPane;
  // Remembered before ShowWhetherBoxes can move the icon to the middle for want of boxes.
  iconPlace_ = pane.boxIcon->GetNode()->GetBox()->Position();
  auto wire = [this](Button* button, auto action) { button->clicked.Add(this, action); };
  wire(pane.useByKeyBtn, [this] { buyBtnClick(kKey); });
  pane.useByGemBtn->onBuy = [this] { buyBtnClick(kGems); };
  wire(pane.leftBtn, [this] { setData(BoxStore().GetLastBox(data)); });
  wire(pane.rightBtn, [this] { setData(BoxStore().GetNextBox(data)); });
  auto tell = [this](kTreasureBoxInfoType what) {
    if (data) Trigger(BoxEvents::BOXINFO_SHOWUI, what, data->boxItemId);
  };
  wire(pane.chanceBtn, [tell] { tell(kTreasureBoxInfoType::Chance); });
  wire(pane.infoBtn, [tell] { tell(kTreasureBoxInfoType::Exclusive); });
  wire(pane.selectBoxBtn, [] {
    Trigger(GameEventType::ExploreEvent::EXPLOREUSEITEM_SHOWUI, int(SelectTreasureBoxView::kBoxes));
  });
  wire(pane.cityBtn, [this] { Leave(); });
  BoxStore().onRefused.Add(contentPane, [this] {
    TapGuard::Renew(contentPane);
    setBtnState();
  });
  BoxStore().onFilled.Add(contentPane, [this] {
    if (isShowing) ShowAgain();
  });
}

void OpenTreasureBoxUIView::onShown() {
  leavesTo_ = {};
  CanvasGroup* all = contentObject->GetOrAdd<CanvasGroup>();
  // Set at once, without the fade of StandBack.
  all->SetInteractable(!isBack_);
  all->SetAlpha(isBack_ ? 0 : 1);
}

void OpenTreasureBoxUIView::onHide() {
  // Ends the endless timer of the tip. BlinkTip starts a new one with the next box.
  tween.Kill();
  isBack_ = false;
}

void OpenTreasureBoxUIView::shiftIn() {
  ViewBase::shiftIn();
  OpenTreasureBoxPanel();
}

// The scene has not changed: the box stays where it is.
bool OpenTreasureBoxUIView::ShowAgain() {
  if (isBack_) return true;  // prizes come out of it; what is left shows once they have been taken
  // Past this check data is set, which Fill relies on.
  if (!data || !BoxStore().hasBox())
    return OpenTreasureBoxPanel(), true;  // there were none until now, or are none
  ShowWhetherBoxes();
  Fill();
  // New data may come while the box is still on its way; then the buttons stay locked until the
  // callback of setData.
  isComing_ ? Lock() : setBtnState();
  return true;
}

void OpenTreasureBoxUIView::StandBack(bool isBack) {
  isBack_ = isBack;
  CanvasGroup* all = contentObject->GetOrAdd<CanvasGroup>();
  all->SetInteractable(!isBack);
  // A fade still under way is stopped, so that the last call decides how the screen ends up. Taps
  // are switched above without waiting for the fade.
  Tween::Kill(all);
  Tween::Fade(all, isBack ? 0 : 1, 0.25f);
}

// ---- What is shown

void OpenTreasureBoxUIView::ShowWhetherBoxes() {
  OpenTreasureBoxUICom& pane = *contentPane;
  bool has = BoxStore().hasBox();
  for (Button* button : {pane.chanceBtn.Get(), pane.leftBtn.Get(), pane.rightBtn.Get(), pane.infoBtn.Get(),
                         pane.useByKeyBtn.Get()})
    button->GetNode()->SetActive(has);
  // Gems also need the guide to be finished; the key button does not.
  pane.useByGemBtn->GetNode()->SetActive(has && GuideDataProxy::inst()->CurInfo().isAllOver);
  pane.boxNumObj->SetActive(has);
  pane.hasBoxObj->SetEnabled(has);
  pane.hasBoxObj->color = GUIHelper::GetColorByColorHex(has ? "#FFFFFF" : "#7E7E7E");
  pane.noBoxTipsObj->SetEnabled(!has);
  pane.selectBoxText->text = LocalText(has ? "选择宝箱" : "没有宝箱");
  pane.boxIcon->GetNode()->GetBox()->SetPosition({has ? iconPlace_.x : 0, iconPlace_.y});
  if (has) return;
  pane.boxNameText->text = "";
  pane.boxIcon->SetSprite("tbox_atlas", "zhuejiemian_baoxiang");
}

// Chooses the box to show: a new one goes first and is taken from the store, so it is preferred
// once. Then comes the one seen last, if some are left of it, and otherwise the first that
// GetNextBox finds without a starting point.
void OpenTreasureBoxUIView::OpenTreasureBoxPanel() {
  ShowWhetherBoxes();
  if (!BoxStore().hasBox()) {
    if (TBoxManager::inst()) TBoxManager::inst()->setCurFalse();
    return;
  }
  if (int next = std::exchange(BoxStore().newBoxGroupId, 0)) return setData(next);
  auto last = data ? BoxStore().GetDataByBoxId(data->boxItemId) : nullptr;  // another player may have seen it
  setData(last && last->count > 0 ? last->boxItemId : BoxStore().GetNextBox(nullptr));
}

void OpenTreasureBoxUIView::setData(int boxId) {
  // -1 stands for no box. While one is being opened, the choice stays as it is.
  if (boxId == -1 || BoxStore().isOpening) return;
  Lock();
  auto box = BoxStore().GetDataByBoxId(boxId);
  if (!box) return;
  data = box;
  Fill();
  // Must be set before the box is sent for: without a TBoxManager the callback runs at once, and
  // setting it afterwards would leave it true.
  isComing_ = true;
  auto lies = engine::Bind(this, [this] {
    isComing_ = false;
    setBtnState();
  });
  TBoxManager::inst() ? TBoxManager::inst()->setBox(boxId - kFirstBox, lies) : lies();
  BlinkTip();
}

void OpenTreasureBoxUIView::Fill() {
  OpenTreasureBoxUICom& pane = *contentPane;
  for (Node* button : {pane.useByKeyBtn->GetNode(), pane.useByGemBtn->GetNode()})
    GUIHelper::SetUIGray(button, data->count <= 0);
  ShowItem(pane.boxIcon, data->boxItemId);
  ShowItem(pane.keyIcon, data->keyId);
  if (const itemConfig* row = ItemconfigManager::inst()->GetConfig(data->boxItemId))
    pane.boxNameText->text = LocalText(row->name);
  pane.keyNumText->text = Concat(data->keyCount, "/1");
  pane.keyNumText->color = data->keyCount >= 1 ? Color() : kTooDearColor;
  pane.useByGemBtn->SetPrice(StaticConstants::gemID, data->costGem);
  pane.unlockNumText->text = Concat(data->GetUnlockItemCount(), "/", data->items().size());
  pane.curBoxNumText->text = ToText(data->count);
}

void OpenTreasureBoxUIView::Lock() {
  TapGuard::Renew(contentPane);
  contentPane->useByKeyBtn->interactable = contentPane->useByGemBtn->button->interactable = false;
}

void OpenTreasureBoxUIView::setBtnState() {
  // The callback of a box may come when there is no pane.
  if (!contentPane) return;
  // Keys and gems are not looked at here. The button can be pressed without them, and buyBtnClick
  // then tells what is lacking.
  bool canOpen = data && data->count > 0 && !BoxStore().isOpening;
  contentPane->useByKeyBtn->interactable = contentPane->useByGemBtn->button->interactable = canOpen;
}

// Seen for two seconds, gone for two.
void OpenTreasureBoxUIView::BlinkTip() {
  // Runs for every box chosen; one timer is enough, and a second would upset the rhythm.
  if (tween.IsPlaying()) return;
  constexpr float kSeconds = 2;
  tween = DoTweenUtil::Timer(
      kSeconds, -1, engine::Bind(this, [this] {
        Node* tip = contentPane ? contentPane->tipsObj.Get() : nullptr;
        if (!tip) return;
        Tween::Kill(tip);
        // Read before the tip is switched on, which would make it look seen each time. It has to
        // be on to shrink as well as to grow.
        bool isSeen = tip->ActiveSelf();
        tip->SetActive(true);
        if (!isSeen) return void(Tween::Scale(tip, 1, 0.5f).From(0.0).Ease(Ease::kOutBack));
        // Switched off after it has shrunk, which tells the next round to let it grow.
        Tween::Scale(tip, 0, 0.5f).Ease(Ease::kInBack).OnEnd(tip, [tip] { tip->SetActive(false); });
      }));
}

// ---- What the player does

void OpenTreasureBoxUIView::buyBtnClick(int costType) {
  if (!data || isComing_ || BoxStore().isOpening) return;
  if (costType == kGems && !HasMoney(StaticConstants::gemID, data->costGem)) return;
  if (costType == kKey && data->keyCount <= 0) return ShowRefusal("您没有适合此宝箱的钥匙");
  FGUI::inst()->showGlobalMask(0.5f);
  // Locked before the request goes out, so a second press cannot send another. onRefused and
  // onFilled lead back to setBtnState.
  Lock();
  Trigger(BoxEvents::REQUEST_OPENTREASUREBOX, data->boxId, costType);
}

void OpenTreasureBoxUIView::Leave() {
  // The exchange changes the flag, so the goal is chosen once and kept until the screen is shown
  // anew. If the flag was false, the first press gives Shop, and a second one still gives Shop
  // although the flag is now true.
  if (leavesTo_ == kGameState{})
    leavesTo_ = std::exchange(BoxStore().isBackToTown, true) ? kGameState::Town : kGameState::Shop;
  HotfixBridge::inst()->ChangeState({leavesTo_, true});
}

}  // namespace game
