/*
 * Shows two windows about gaining a drawing and has the server activate it. The fragment window
 * compares the balance with the cost and triggers EQUIP_UNLOCKEQUIP; the mediator hears that,
 * checks again, sends the request and announces the outcome when the reply comes. The worker
 * window sends no request itself: it pages through the people still needed and leads on to their
 * details or their recruitment.
 */
#include "client/crafting/UnlockViews.h"

#include "client/config/GuideConfig.h"
#include "client/config/WorkerConfig.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Logger.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/crafting/CraftingWidgets.h"
#include "client/stores/EquipDataProxy.h"
#include "client/stores/RoleDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"
#include "client/ui/ReceiveAwardUIMediator.h"
#include "client/ui/Sounds.h"
#include "client/ui/WindowEvents.h"

namespace game {
namespace {

using Equips = GameEventType::EquipEvent;

const EquipDrawingsConfig* Drawing(int id) { return EquipConfigManager::inst()->GetEquipDrawingsCfg(id); }
int64_t Fragments() { return UserDataProxy::inst()->playerData->drawing; }

}  // namespace

// ---- For fragments

void UnLockDrawingUIView::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->unLockBtn->clicked.Add(this, [this] { UnLockEquip(); });
}

void UnLockDrawingUIView::onShown() { PlaySound(kOpenSound); }
void UnLockDrawingUIView::onHide() { PlaySound(kTabSound); }

void UnLockDrawingUIView::showInfo(int drawingId) {
  // Kept for UnLockEquip, which looks the row up again by this id when the button is clicked.
  currEquipId = drawingId;
  const EquipDrawingsConfig* row = Drawing(drawingId);
  if (!row) return;
  UnLockDrawingComp& pane = *contentPane;
  pane.equipIcon->SetSpriteURL(row->big_icon);
  pane.equipNameTx->text = LocalText(row->name);
  ShowKind(pane.equipSubTypeIcon, row->sub_type);
  ShowMakers(pane.makers, *row, true);
  int64_t owned = Fragments();
  // Having exactly the cost is enough: 30 owned at a cost of 30 leaves 0 and no warning. With 20
  // owned the remainder is -10, the warning shows and the button turns grey.
  bool isShort = owned < row->activate_drawing;
  pane.currDrawingCountTx->text = Grouped(owned);
  pane.needDrawingCountTx->text = Concat("-", Grouped(row->activate_drawing));
  pane.needDrawingCountBtnTx->text = Grouped(row->activate_drawing);
  pane.remainDrawindCountTx->text = Grouped(owned - row->activate_drawing);
  pane.lackOfDrawCountObj->SetActive(isShort);
  GUIHelper::SetUIGrayColor(pane.unLockBtn->GetNode(), isShort ? 0.6f : 1, 1, true);
}

void UnLockDrawingUIView::UnLockEquip() {
  const EquipDrawingsConfig* row = Drawing(currEquipId);
  if (!row) return;
  // The balance is read anew at the click, as it may differ from what showInfo drew. When it falls
  // short the window stays open, because hide() comes after a triggered unlock.
  if (Fragments() < row->activate_drawing) return Tell("ShowUI_GameHintUI", helpConfig::kNoFragments);
  Trigger(Equips::EQUIP_UNLOCKEQUIP, currEquipId);
  hide();
}

// ---- By people

void UnLockDrawingByWorkerUIView::onInit() {
  UnLockDrawingByWorkerUIComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  // The first callback finds the neighbour of an id in workers, the second shows whom the pager
  // has chosen.
  pager_.Use(
      pane.leftBtn, pane.rightBtn, [this](int id, int step) { return NextOf(workers, id, step); },
      [this](int id) { See(id); });
  pane.equipDesBtn->clicked.Add(
      this, [this] { Trigger(GameEventType::SHOWUI_EQUIPINFOUIBYDRAWINGID, _equipDrawingId); });
  pane.workerInfoBtn->clicked.Add(this, [this] { GoToWorker(); });
}

void UnLockDrawingByWorkerUIView::GoToWorker() {
  using Workers = GameEventType::WorkerCompEvent;
  // Copied before hide(), so that the steps after it don't depend on the state of a closed window.
  int id = workerId_;
  hide();
  if (HasWorker(id)) return Trigger(Workers::SHOWUI_WORKERINFOUI, RoleDataProxy::inst()->GetWorker(id));
  Trigger(Workers::Worker_ClickToRecruit, id, false, std::function<void()>());
}

void UnLockDrawingByWorkerUIView::showInfo(const EquipDrawingsConfig* drawing) {
  if (!drawing) return hide();
  _equipDrawingId = drawing->id;
  contentPane->equipIcon->SetSpriteURL(drawing->big_icon);
  workers.clear();
  Maker teacher = TeacherOf(*drawing);
  // Must be set before See runs, which writes this level into the tip.
  teacherLevel_ = teacher.level;
  // Keeps makers who are not hired yet, and the teacher even when hired, since he may still lack
  // the level. With makers 1, 2 and 3, teacher 1, and 1 and 2 hired, the list becomes 1, 3. Makers
  // without a config row are dropped, because See could show nothing for them.
  for (const Maker& maker : MakersOf(*drawing))
    if (WorkerConfigManager::inst()->GetConfig(maker.workerId) &&
        (maker.workerId == teacher.workerId || !HasWorker(maker.workerId)))
      workers.push_back(maker.workerId);
  // With nobody left to name, the window closes instead of standing empty.
  workers.empty() ? hide() : See(workers[0]);
}

void UnLockDrawingByWorkerUIView::See(int workerId) {
  const WorkerConfig* row = WorkerConfigManager::inst()->GetConfig(workerId);
  if (!row) return;
  const WorkerConfig& worker = *row;
  workerId_ = workerId;
  // Needed for the first person too, whom showInfo picks without the pager.
  pager_.Seen(workerId);
  bool isHired = HasWorker(worker.id);
  // showInfo takes a hired person into the list just when he is the teacher, which is why
  // teacherLevel_ fits the first text.
  contentPane->workerInfoTip->text =
      isHired ? LocalText("需{0}达到{1}级", {LocalText(worker.name), Grouped(teacherLevel_)})
              : LocalText("你必须招募{0}，方可解锁此图纸", {LocalText(worker.name)});
  contentPane->workerInfoTx->text = LocalText(isHired ? "详情" : "招募");
  contentPane->workerIcon->SetSprite(StaticConstants::roleHeadIconAtlasName, worker.icon);
}

// ---- Who opens them

void UnLockEquipUIMediator::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::SHOWUI_UNLOCKDRAWINGUI, this, &UnLockEquipUIMediator::showLockDrawingUI);
  events->AddListener(GameEventType::SHOWUI_UNLOCKDRAWINGBYWORKERUI, this,
                      &UnLockEquipUIMediator::showLockDrawingByWorkerUI);
  events->AddListener(Equips::EQUIP_UNLOCKEQUIP, this, &UnLockEquipUIMediator::UnLockEquipHandle);
  OnReply(this, &UnLockEquipUIMediator::OnEquipActivateResp);
}

void UnLockEquipUIMediator::showLockDrawingUI(int drawingId) {
  unLockDrawingUIView = OpenWith(&UnLockDrawingUIView::showInfo, drawingId);
}

void UnLockEquipUIMediator::showLockDrawingByWorkerUI(const EquipDrawingsConfig* drawing) {
  unLockDrawingByWorkerUIView = OpenWith(&UnLockDrawingByWorkerUIView::showInfo, drawing);
}

// Reached by event, so it can't rely on the window's check and compares the fragments itself. A
// shortage ends in a message box and nothing is sent.
void UnLockEquipUIMediator::UnLockEquipHandle(int drawingId) {
  const EquipDrawingsConfig* row = Drawing(drawingId);
  if (!row) return;
  if (Fragments() < row->activate_drawing)
    return Trigger(GameEventType::SHOWUI_MSGBOX, LocalText("解锁图纸需要碎片不足"));
  SendOnce(this, Of(&Request_Equip_Activate::equipDrawingId, drawingId), drawingId);
}

void UnLockEquipUIMediator::OnEquipActivateResp(const Reply<Response_Equip_Activate>& reply) {
  int id = reply->equipInfo.equipDrawingId;
  if (reply->errorCode) {
    TellRefusal(Refused(reply->errorCode));
  } else {
    Logger::Debug("图纸", id, "激活成功");
    AnnouncePopUp(std::make_shared<queueItem>(ReceiveInfoUIType::ActivateDrawing, "", id, 0, 1));
  }
  // Goes out after a refusal as well as after a success, so listeners refresh in both cases.
  Trigger(Equips::EQUIP_SHOWREFRESH);
}

}  // namespace game
