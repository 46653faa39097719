/*
 * Fills two windows of news, one for a worker who has been hired and one for a worker's new level.
 * Both get a worker id, look up what they need and hide again if it is not there. GO_ON is sent
 * from onHide and not by the button, so it does not depend on how the window was closed.
 */
#include "client/workers/WorkerNewsViews.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/TimeUtils.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/Sounds.h"
#include "client/workers/WorkerText.h"

namespace game {

void UnlockWorkerUI::onInit() {
  contentPane->continueBtn->clicked.Add(this, [this] { hide(); });
}

void UnlockWorkerUI::onHide() { Trigger(GameEventType::ReceiveEvent::GO_ON); }

void UnlockWorkerUI::SetData(int workerId) {
  // The config row is enough here; the worker's own state is not asked for.
  const WorkerConfig* row = WorkerConfigManager::inst()->GetConfig(workerId);
  if (!row) return hide();
  PlaySound(kRewardListSound);
  contentPane->person->Show(*row);
  contentPane->contentText->text = LocalText(row->desc);
  contentPane->unlockItems->Show(row->equipment_id, [](int drawingId) {
    // The list is empty because only ids are known here; WorkerInfoView passes the worker's
    // drawings in the same place.
    Trigger(GameEventType::SHOWUI_EQUIPINFOUI, drawingId, EquipDataProxy::Drawings());
  });
}

void WorkerUpUI::onInit() {
  contentPane->continueBtn->clicked.Add(this, [this] { hide(); });
}

void WorkerUpUI::onHide() { Trigger(GameEventType::ReceiveEvent::GO_ON); }

void WorkerUpUI::SetData(int workerId) {
  // Level and speeds belong to the worker and not to his row, so this one comes from the store.
  auto worker = RoleDataProxy::inst()->GetWorker(workerId);
  if (!worker || !worker->config) return hide();
  PlaySound(kRewardListSound);
  WorkerUpComp& pane = *contentPane;
  pane.person->Show(*worker->config);
  pane.lvTipText->text = LocalText("恭喜，员工已经达到等级{0}！", {Grouped(worker->level)});
  pane.lvText->text = ToText(worker->level);
  pane.lastSpeedTx->text = SpeedText(worker->lastSpeed());
  pane.curSpeedTx->text = SpeedText(worker->addSpeed);
}

}  // namespace game
