/*
 * Links the worker events with the windows about workers and with the request to hire one. News of
 * a hiring or a new level comes from the store and is handed to AnnouncePopUp, while the windows
 * for it open on events of their own. A hiring starts as an event from the offer, goes out as a
 * request, and ends when changed worker data shows him as hired and the offer is hidden.
 */
#include "client/workers/WorkerSystem.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/platform/PlatformManager.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/workers/WorkerInfoView.h"
#include "client/workers/WorkerNewsViews.h"
#include "client/workers/WorkerRecruitUI.h"

namespace game {

using Workers = GameEventType::WorkerCompEvent;

// Wraps the worker's id as award news, so that it goes the way of the other announcements and does
// not open a window at once.
static void Announce(ReceiveInfoUIType type, int workerId) {
  auto news = std::make_shared<Award_AboutWorker>();
  news->type = type;
  news->workerId = workerId;
  AnnouncePopUp(news);
}

void WorkerSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(Workers::SHOWUI_WORKERINFOUI, this, &WorkerSystem::showWorkerInfoUI);
  events->AddListener(Workers::Worker_UnLock, this, &WorkerSystem::showWorkerUnlockUI);
  events->AddListener(Workers::Worker_LevelChange, this, &WorkerSystem::showWorkerUpUI);
  events->AddListener(Workers::Worker_ClickToRecruit, this, &WorkerSystem::clickWorkerRecruitHandler);
  events->AddListener(Workers::REQUEST_Worker_Recruit, this, &WorkerSystem::request_workerRecruit);
  events->AddListener(Workers::Worker_DataChg, this, &WorkerSystem::OnWorkerChange);
  // Every hiring is logged, but during the guide none is announced. New levels are announced
  // without that check.
  RoleDataProxy::inst()->onWorkerHired.Add(Stay(), [](int workerId) {
    LogGameEvent(Concat("Unlock_", workerId));
    if (gameFacts.isGuideOver()) Announce(ReceiveInfoUIType::UnlockWorker, workerId);
  });
  RoleDataProxy::inst()->onWorkerLevel.Add(
      Stay(), [](int workerId) { Announce(ReceiveInfoUIType::WorkerUp, workerId); });
}

void WorkerSystem::showWorkerInfoUI(const WorkerStore::Worker& workerData) {
  // The worker is captured by value, because the reference may be gone by the time the view is
  // ready.
  GUIManager::OpenView<WorkerInfoView>([workerData](WorkerInfoView* view) { view->Init(workerData); });
}

void WorkerSystem::showWorkerUnlockUI(int workerId) {
  GUIManager::OpenView<UnlockWorkerUI>([workerId](UnlockWorkerUI* view) { view->SetData(workerId); });
}

void WorkerSystem::showWorkerUpUI(int workerId) {
  GUIManager::OpenView<WorkerUpUI>([workerId](WorkerUpUI* view) { view->SetData(workerId); });
}

void WorkerSystem::clickWorkerRecruitHandler(int workerId, bool showNear,
                                             const std::function<void()>& callback) {
  auto worker = RoleDataProxy::inst()->GetWorker(workerId);
  // An unknown or already hired worker gets no offer, and the callback is not run then.
  if (!worker || worker->state == EWorkerState::Unlock) return;
  GUIManager::OpenView<WorkerRecruitUI>(
      [=](WorkerRecruitUI* view) { view->SetData(worker, showNear, callback); });
}

void WorkerSystem::request_workerRecruit(int workerId, int costType) {
  Request_Hero_WorkerUnlock request;
  request.workerId = workerId;
  // The cost type is the number of the ItemType that pays, gold or gems, as WorkerRecruitUI passes
  // it.
  request.unlockItemType = costType;
  SendOnce(this, request, workerId);
}

// Whoever has been hired needs no offer any more.
void WorkerSystem::OnWorkerChange() {
  // Without an open offer both pointers are null, so the test of the worker below also protects
  // the use of the offer. An offer for somebody not yet hired stays open and redraws itself.
  auto* offer = GUIManager::Shown<WorkerRecruitUI>();
  auto worker = offer ? RoleDataProxy::inst()->GetWorker(offer->ShownWorker()) : nullptr;
  if (worker && worker->state == EWorkerState::Unlock) offer->hide();
}

}  // namespace game
