/*
 * Fills three windows about achievements. The banner passes by on its own and then fires onRead,
 * which lets its owner go on to the next one. The special window sends the request for the reward
 * when its button is tapped, and triggers GO_ON when it is hidden. The third shows one achievement
 * beside a text from the caller.
 */
#include "client/goals/AcheivementDoneViews.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/ui/FGUI.h"
#include "client/ui/PassingSign.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

enum { kDoneSound = 112, kSpecialSound = 113 };

const AcheivementConfigData* RowOf(int achievement) {
  const AcheivementConfigData* row = AcheivementConfigManager::inst()->GetConfig(achievement);
  if (!row) LogError("没有成就id是", achievement, "的数据");
  return row;
}

}  // namespace

// ---- AcheivementDoneUIView

// The top bar may come back meanwhile.
void AcheivementDoneUIView::onShown() {
  constexpr int kAboveTheBar = 180;
  contentObject->Get<Canvas>()->SetOrder(kAboveTheBar);
}

void AcheivementDoneUIView::setData(int acheivementId) {
  PlaySound(kDoneSound);
  AcheivementDoneComp& pane = *contentPane;
  auto end = [this] {
    // Without this check a banner closed early would still fire onRead, and AcheivementSystem
    // would drop it instead of showing it again.
    if (!isShowing) return;  // closed before its time
    hide();
    onRead.Fire();
  };
  const AcheivementConfigData* row = RowOf(acheivementId);
  // An id without a row ends like one that was read, so that it does not hold up those queued
  // behind it.
  if (!row) return end();
  pane.bigNameText->text = LocalText(row->name);
  pane.pointText->text = ToText(row->reward_points);
  pane.icon->SetSprite(row->atlas, row->icon);
  PassingSign::Way way{
      .from = {-1000, kKeep}, .at = {0, kKeep}, .to = {1000, kKeep}, .slide = 0.5f, .stay = 1};
  if (FGUI::inst()->isLandscape) {  // from above, beside the player's head
    way.from = way.to = {kKeep, 200};
    way.at = {kKeep, -62};
  }
  pane.bgRect->GetOrAdd<PassingSign>()->Pass(way, end);
}

// ---- AcheivementSpecialDoneView

void AcheivementSpecialDoneView::onInit() {
  contentPane->specialReceiveBtn->clicked.Add(this, [this] {
    // The id is read at the tap, so this one listener serves whichever achievement was set last.
    Trigger(GameEventType::AcheivementEvent::REQUEST_ACHEIVEMENTAWARD, curAcheivementId);
    hide();
  });
}

void AcheivementSpecialDoneView::onHide() {
  // setSpecialData switches this on again as its last step, so the next opening does not show the
  // old reward while it is being filled.
  contentPane->specialObj->SetActive(false);
  Trigger(GameEventType::ReceiveEvent::GO_ON);
}

void AcheivementSpecialDoneView::setSpecialData(int acheivementId) {
  PlaySound(kSpecialSound);
  AcheivementSpecialDoneComp& pane = *contentPane;
  pane.uiAnim->Play("open");
  constexpr int kAboveAll = 9999;
  pane.pc1->SetOrder(kAboveAll);
  const AcheivementConfigData* row = RowOf(acheivementId);
  if (!row) return hide();
  curAcheivementId = acheivementId;
  rewardId = row->reward_type;
  count = row->reward_num;
  pane.specialNameText->text = LocalText(row->name);
  pane.specialNumText->text = LocalText(row->condition_des);
  const itemConfig* reward = ItemconfigManager::inst()->GetConfig(rewardId);
  if (!reward) return LogError("没有itemid是", rewardId, "的数据");
  pane.specialIcon->SetSprite(reward->atlas, reward->icon);
  pane.specialNNText->text = ToText(count);
  RebuildLayout(pane.rect);
  pane.specialObj->SetActive(true);
}

// ---- MsgBox_NeedAchievement

void MsgBox_NeedAchievement::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
}

void MsgBox_NeedAchievement::SetData(int achievementId, const std::string& content) {
  contentPane->acheivementItem->setData(AcheivementDataProxy::inst()->GetAcheivementDataById(achievementId));
  contentPane->contentTx->text = content;
}

}  // namespace game
