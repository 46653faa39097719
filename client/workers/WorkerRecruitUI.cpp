/*
 * Offers one worker for hire, for gold, for gems or by some other way that his config row names.
 * SetData keeps the worker and the callback, and setBottomInfo draws prices, buttons and the
 * reason for a lock, again after each change of worker data while the window shows. The money
 * buttons end in recruitWorker, which checks what the player has and triggers the request;
 * WorkerSystem sends it and closes this window once the worker is hired. The other button only
 * leads to the place where he can be got.
 */
#include "client/workers/WorkerRecruitUI.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/ItemBagProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"

namespace game {
namespace {

using Workers = GameEventType::WorkerCompEvent;

Color RedUnless(bool enough) { return enough ? Color() : GUIHelper::GetColorByColorHex("FF0000"); }

}  // namespace

void WorkerRecruitUI::onInit() {
  isShowResPanel = true;
  WorkerRecruitUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  WorkerStore* workers = RoleDataProxy::inst();
  pager_.Use(
      pane.leftPageBtn, pane.rightPageBtn,
      [this, workers](int id, int step) { return showNear_ ? workers->NextWorker(id, step) : id; },
      [this, workers](int id) { SetData(workers->GetWorker(id), true, _callback); },
      [this](bool isLeft) { turnPage(isLeft); });
  pane.goldBtn->clicked.Add(this, [this] { recruitWorker(int(ItemType::Glod)); });
  pane.otherBtn->clicked.Add(this, [this] { onOtherBtnClick(); });
  pane.gemBtn->onBuy = [this] { recruitWorker(int(ItemType::Gem)); };
  // Whoever could not be hired yet may be ready by now.
  EventController::inst()->AddListener(Workers::Worker_DataChg, &pane, [this] {
    if (isShowing && _data) setBottomInfo();
  });
}

void WorkerRecruitUI::onHide() {
  // The member is emptied before the call, so the callback runs once even if it hides this window
  // again, and one that it sets anew is not wiped out.
  if (auto callback = std::exchange(_callback, {})) callback();
}

void WorkerRecruitUI::SetData(const WorkerStore::Worker& data, bool showNear,
                              const std::function<void()>& callback) {
  // Stored before the check, so that the caller still hears of the closing when there is no worker
  // to show.
  _callback = callback;
  if (!data || !data->config) return hide();
  // Compared before _data changes; drawing the same worker again does not renew the guard.
  if (_data != data) TapGuard::Renew(contentPane);
  _data = data;
  // The arrows lead through workers who can be hired, so they are of use only if this one can be
  // hired too.
  showNear_ = showNear && data->state == EWorkerState::CanUnlock;
  const WorkerConfig& row = *data->config;
  WorkerRecruitUIComp& pane = *contentPane;
  pane.person->Show(row);
  pane.contentText->text = LocalText(row.desc);
  pane.unlockItems->Show(row.equipment_id, [](int drawingId) {
    Trigger(GameEventType::SHOWUI_EQUIPINFOUIBYDRAWINGID, drawingId);
  });
  pager_.Seen(data->id);
  setBottomInfo();
}

bool WorkerRecruitUI::ShowAgain() {
  SetData(_data, showNear_, _callback);
  return true;
}

void WorkerRecruitUI::setBottomInfo() {
  const WorkerConfig& row = *_data->config;
  WorkerRecruitUIComp& pane = *contentPane;
  bool isOldEnough = gameFacts.playerLevel() >= row.level;
  pane.needLvTx->text = ToText(row.level);
  pane.needLvTx->color = RedUnless(isOldEnough);
  pane.notArriveLv->SetActive(!isOldEnough);
  pane.arriveLv->GetNode()->SetActive(isOldEnough);
  pane.goldCostTx->text = Grouped(row.cost_money);
  pane.goldCostTx->color = RedUnless(UserDataProxy::inst()->playerData->gold >= row.cost_money);
  pane.gemBtn->SetPrice(StaticConstants::gemID, row.cost_diamond);
  // A hired worker keeps the buttons as they were, since WorkerSystem hides the window for him on
  // the same event.
  if (_data->state == EWorkerState::Unlock) return;

  // Three cases: he can be hired for money, which shows gold, gems and the word between them; he
  // can be hired another way, which shows the other button; or he cannot be hired yet, which shows
  // only the reason.
  bool canHire = _data->state == EWorkerState::CanUnlock, isForMoney = row.IsForMoney();
  for (Node* part : {pane.goldBtn->GetNode(), pane.gemBtn->GetNode(), pane.orTx.Get()})
    part->SetActive(canHire && isForMoney);
  pane.otherBtn->GetNode()->SetActive(canHire && !isForMoney);
  pane.otherBtnTx->text = LocalText(row.lock_des);
  pane.lockedTx->GetNode()->SetActive(!canHire);
  pane.lockedTx->text = WhyLocked(row);
}

void WorkerRecruitUI::recruitWorker(int costType) {
  const WorkerConfig& row = *_data->config;
  // Only gold asks for the shopkeeper's level. At level 5, a worker who needs level 8 is refused
  // for gold, but can still be had for gems.
  if (costType == int(ItemType::Glod)) {
    if (gameFacts.playerLevel() < row.level) return ShowRefusal("店主等级不足");
    if (!HasMoney(StaticConstants::glodID, row.cost_money)) return;
  }
  // When gems are short, nothing is requested and the button's question is put away.
  if (costType == int(ItemType::Gem) && !HasMoney(StaticConstants::gemID, row.cost_diamond))
    return contentPane->gemBtn->asking->SetActive(false);
  // The window stays open here; it goes only when the data says that he is hired.
  Trigger(Workers::REQUEST_Worker_Recruit, _data->id, costType);
}

void WorkerRecruitUI::onOtherBtnClick() {
  const WorkerConfig& row = *_data->config;
  // Which place opens depends on how the worker is got; only the seven days ask for a level first.
  switch (row.get_type) {
    case WorkerConfig::kFromWheel:
      return Open(GameEventType::LotteryEvent::LOTTERY_SHOWVIEW);
    case WorkerConfig::kFromSevenDays:
      if (HasLevel(Par::SevenDaysLevel)) Open(GameEventType::SevenDayGoalEvent::SHOWUI_SEVENDAYUI);
      return;
    case WorkerConfig::kElsewhere:
      return ShowTip(row.lock_des);
    case WorkerConfig::kFromPack:
      return Tell("CSCallLua_ShowGiftDeatilUI", row.sale_id);
  }
}

}  // namespace game
