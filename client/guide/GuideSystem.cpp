/*
 * Carries guide events out on three fronts: the guide view, the server, and the story figures who
 * walk through the shop. AddListeners ties the events to the methods. Calls on the view go through
 * OnView, which opens it if need be, or IfShown, which leaves a closed one closed. The figure
 * methods read cells and directions from the running step's text parameters and report the end of
 * their work through GuideManager_OnCheckGuide. GuideManager's curNpc and lastNpc link creating,
 * walking and leaving, while asking_ and walk_ hold the request loop and the walking loop until
 * they are replaced or reset.
 */
#include "client/guide/GuideSystem.h"

#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/shop/IndoorMap.h"
#include "client/stores/GuideNews.h"
#include "client/ui/GUIManager.h"

namespace game {
namespace {

using Events = GameEventType::GuideEvent;

const GuideConfigData* Current() { return GuideDataProxy::inst()->CurInfo().Running(); }

// "x|y".
MapCell CellOf(const std::string& text) {
  // "11|23" gives {11, 23, 0}. A part that is missing or no number counts as 0, so "7" gives {7,
  // 0, 0}.
  auto parts = Split(text, '|');
  auto number = [&](size_t i) { return i < parts.size() ? ToNumber<int>(parts[i]).value_or(0) : 0; };
  return {number(0), number(1), 0};
}

// Reads the first number alone: 0 or unreadable text faces left, anything else faces right.
RoleDirectionType Facing(const std::string& text) {
  return CellOf(text).x ? RoleDirectionType::Right : RoleDirectionType::Left;
}

NpcController* Npc(Node* figure) { return figure ? figure->Get<NpcController>() : nullptr; }
NpcController* CurNpc() { return Npc(GuideManager::inst()->curNpc); }
NpcController* LastNpc() { return Npc(GuideManager::inst()->lastNpc); }

}  // namespace

void GuideSystem::AddListeners() {
  EventController* events = EventController::inst();
  auto on = [&](std::string_view event, auto operation) { events->AddListener(event, this, operation); };
  on(Events::SHOWGUIDEUI, &GuideSystem::showGuideByType);
  on(Events::HIDEGUIDEUI, &GuideSystem::hideGuideByType);
  on(Events::REALHIDEGUIDEUI, &GuideSystem::realHideGuide);
  on(Events::SETFINGERPOS, &GuideSystem::setFingerPos);
  on(Events::SETPROMPTPOS, &GuideSystem::setPromptPos);
  on(Events::NPCCREAT, &GuideSystem::npcCreat);
  on(Events::NPCSTATE, &GuideSystem::pointAtNpc);
  on(Events::FINGERACTIVEFALSE, &GuideSystem::fingerActiveFalse);
  on(Events::SETTARGET, &GuideSystem::setTarget);
  on(Events::SETNPCMOVE, &GuideSystem::setNpcMove);
  on(Events::NPCLEAVE, &GuideSystem::npcLeave);
  on(Events::SETTRIGGERMASKTARGET, &GuideSystem::setTriggerMaskTarget);
  on(Events::WAITPREMASK, &GuideSystem::showPreMask);
  on(Events::SETNETWORKMASK, &GuideSystem::setNetworkMask);
  on(Events::REFRESHTASK, &GuideSystem::refreshTask);
  on(Events::SETGNEWTASK, &GuideSystem::setGNewTask);
  on(Events::SETSLOTTARGET, &GuideSystem::setSlotTarget);
  on(Events::SETTRIGGERMASK, &GuideSystem::setTriggerMask);
  on(Events::SETTRIGGERDIALOG, &GuideSystem::setTriggerDialog);
  on(Events::HIDEALLSUBPANEL, &GuideSystem::hideAllSubPanel);
  on(Events::REQUEST_SETGUIDE, &GuideSystem::requestSetGuide);
  on(Events::REQUEST_SKIPGUIDE, &GuideSystem::requestSkipGuide);
  on(Events::HIDESKIPBTN, &GuideSystem::hideSkipBtn);
  on(GameEventType::NETWORK_RELINK, &GuideSystem::reSendGuideId);
  on(GuideNews::kOver, &GuideSystem::CleanUp);
  GuideDataProxy::inst()->onLastStep.Add(Stay(), [] { Trigger(Events::REALHIDEGUIDEUI); });
  GuideDataProxy::inst()->onNothingToSkip.Add(Stay(), [] { Trigger(Events::HIDESKIPBTN); });
  GuideManager::inst()->shieldShop = [this](bool isOn) { shieldShop(isOn); };
}

void GuideSystem::ReInitSystem() {
  BaseSystem::ReInitSystem();
  asking_.reset();
  walk_.reset();
  GuideDataProxy::inst()->DestroyAllNpc();
  GuideManager::inst()->RemoveAllTime();
}

void GuideSystem::OnView(const std::function<void(GuideView&)>& act) {
  // With the view up, act runs before this returns; otherwise it goes into the callback as a copy,
  // so callers must capture by value or Ref, not by reference.
  if (GuideView* view = GUIManager::Shown<GuideView>()) return act(*view);
  _guideView = GUIManager::OpenView<GuideView>([act](GuideView* view) { act(*view); });
}

void GuideSystem::IfShown(const std::function<void(GuideView&)>& act) {
  if (GuideView* view = GUIManager::Shown<GuideView>()) act(*view);
}

// ---- What its view shows

void GuideSystem::showGuideByType(K_Guide_UI type) {
  OnView([=](GuideView& view) { view.Guide_OnUIOpen(type); });
}
void GuideSystem::hideGuideByType(K_Guide_UI type) {
  IfShown([=](GuideView& view) { view.Guide_OnUIHide(type); });
}
void GuideSystem::realHideGuide() { GUIManager::HideView<GuideView>(); }
void GuideSystem::hideAllSubPanel() {
  IfShown([](GuideView& view) { view.hideAllSubPanel(); });
}

void GuideSystem::setFingerPos(Node* btnTrans, int size, bool needSetParent) {
  // The view may still have to open, and the node can be gone by then; the Ref lets the callback
  // notice that and leave the finger alone.
  OnView([=, target = Ref<Node>(btnTrans)](GuideView& view) {
    if (target) view.setFingerPos(target, size, needSetParent);
  });
}
void GuideSystem::setPromptPos(Node* btnTrans, bool active) {
  auto set = [=, target = Ref<Node>(btnTrans)](GuideView& view) { view.setPromptPos(target, active); };
  // Taking the sign away must not open a closed view, so the two directions use different helpers.
  active ? OnView(set) : IfShown(set);
}
void GuideSystem::fingerActiveFalse() {
  IfShown([](GuideView& view) { view.setFingerFalse(); });
}

void GuideSystem::showPreMask(bool activeState) {
  OnView([=](GuideView& view) { view.setPreMask(activeState); });
}
void GuideSystem::setNetworkMask(bool isActive) {
  OnView([=](GuideView& view) { view.setNetworkMask(isActive); });
}
void GuideSystem::setSlotTarget(Node* target) {
  // A plain pointer is enough here, because IfShown runs the call at once or not at all.
  IfShown([=](GuideView& view) { view.setSlotTarget(target); });
}
void GuideSystem::setTriggerMask(const std::string& panelName, const std::string& btnName, bool needWait,
                                 bool isStrong) {
  OnView([=](GuideView& view) { view.setTriggerMask(panelName, btnName, needWait, isStrong); });
}
void GuideSystem::setTriggerMaskTarget(Node* trans) {
  OnView([target = Ref<Node>(trans)](GuideView& view) { view.setTriggerMaskTarget(target); });
}
void GuideSystem::setTriggerDialog(int speaker, int side, const std::string& text) {
  OnView([=](GuideView& view) { view.contentPane->gFullDialog->Say(speaker, side, text, true); });
}
void GuideSystem::hideSkipBtn() {
  IfShown([](GuideView& view) { view.setSkipBtnNotActive(); });
}

void GuideSystem::refreshTask() {
  OnView([](GuideView& view) { view.refreshTaskData(); });
}
void GuideSystem::setGNewTask(bool isOk) {
  OnView([=](GuideView& view) { view.setNewTask(isOk); });
}

void GuideSystem::shieldShop(bool isOn) {
  IndoorMap* map = IndoorMap::inst();
  if (map && map->indoorMask) map->indoorMask->SetActive(isOn);
}

// ---- The server

void GuideSystem::requestSetGuide(int guideId) {
  // Must be set before the routine starts, since its loop runs only while this is true. Requests
  // go out at 0, 3, 4, 5 seconds and so on until isLoop is cleared.
  GuideManager::inst()->isLoop = true;
  asking_ = std::make_unique<Object>();
  // The values are passed as parameters, not captured: a coroutine keeps its parameters in its own
  // frame, while captures would die with the temporary lambda at the first wait.
  StartRoutine(asking_.get(), [](GuideSystem* self, int step) -> Routine {
    constexpr float kFirst = 3, kThen = 1;
    auto ask = [=] { self->requestGuideData(step); };
    ask();
    co_await Seconds(kFirst);
    while (GuideManager::inst()->isLoop) {
      ask();
      co_await Seconds(kThen);
    }
  }(this, guideId));
}

// A new one each time: to a copy of one that was refused the server gives the same answer.
void GuideSystem::requestGuideData(int guideId) {
  SendOnce(asking_.get(), Of(&Request_User_SetGuide::guideId, guideId));
}

void GuideSystem::requestSkipGuide() { SendOnce(this, Request_User_SkipGuide()); }

void GuideSystem::reSendGuideId() {
  // After a reconnect the running step is asked for afresh, with the long first wait again; with
  // no step running nothing is sent.
  if (const GuideConfigData* step = Current()) requestSetGuide(step->id);
}

void GuideSystem::CleanUp() {
  asking_.reset();
  walk_.reset();
  // The panels go first: once the view is closed, IfShown would no longer reach them.
  Trigger(Events::HIDEALLSUBPANEL);
  Trigger(Events::REALHIDEGUIDEUI);
  shieldShop(false);
  // The map is emptied before anyone is sent off, so the loop walks its own copy and changes to
  // npc during Leave cannot disturb it. Without a shop there is no path, and the figures are
  // merely forgotten.
  for (auto& [id, friendly] : std::exchange(GuideDataProxy::inst()->npc, {}))
    if (friendly && IndoorMap::inst())
      friendly->Leave(IndoorMap::inst()->FindPath(friendly->currCellPos, CellOf("-3|-9")));
  GuideManager::inst()->curNpc = GuideManager::inst()->lastNpc = nullptr;
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->RestoreOrthgraphicSize();
  Trigger(GameEventType::IndoorRole_CanLockWorkerCompEvent::CHECK_CANLOCKWORKER);
}

// ---- People

NpcController* GuideDataProxy::GetNpcById(int npcId) {
  auto found = npc.find(npcId);
  return found == npc.end() ? nullptr : found->second.Get();
}

// An id that is already taken keeps its first figure; try_emplace does not replace it.
void GuideDataProxy::AddNpc(NpcController* npcC) { npc.try_emplace(npcC->npcId, npcC); }
void GuideDataProxy::RemoveNpc(int npcId) { npc.erase(npcId); }

void GuideDataProxy::DestroyAllNpc() {
  for (auto& [id, friendly] : std::exchange(npc, {}))
    if (friendly) friendly->GetNode()->Destroy();
}

void GuideSystem::npcCreat() {
  const GuideConfigData* step = Current();
  if (!step) return;
  if (!IndoorMap::inst()) {  // the shop is still to come
    constexpr float kPause = 1.2f;
    // Tries again every 1.2 seconds until the shop exists. The step's id is compared because
    // another step may be running by then, and this timer must not create a figure for it.
    GameTimer::inst()->AddTimer(this, kPause, 1, [this, id = step->id] {
      if (Current() && Current()->id == id) npcCreat();
    });
    return;
  }
  // The exchange lets the first figure lift the pre-mask and keeps later ones from doing it again.
  if (std::exchange(GuideManager::inst()->isInit, false)) Trigger(Events::WAITPREMASK, false);
  Tell("Guide_SetShopkeeperObjActive", true);
  // A figure left from an earlier step is used again: the step is reported as finished at once,
  // and curNpc stays as it was.
  if (auto* lesson = GuideDataProxy::inst(); lesson->GetNpcById(step->character_id)) {
    lesson->CurInfo().isCreatFinish = true;
    return GuideManager::inst()->GuideManager_OnCheckGuide(K_Guide_End::CreatNpcFinish, 0);
  }
  // The shopkeeper is optional: parameter 4 is his cell and parameter 3 his direction.
  if (!step->conditon_param_4.empty()) {
    MapCell cell = CellOf(step->conditon_param_4);
    Tell("GuideSystem_CreateShopkeeper", cell.x, cell.y, Facing(step->conditon_param_3));
  }
  // The new figure takes its cell from parameter 1 and its direction from parameter 2. Only an
  // exact "0" in parameter 5 turns the prompt off.
  creat(ArtisanNPCConfigManager::inst()->GetConfig(step->character_id), CellOf(step->conditon_param_1),
        step->conditon_param_5 != "0", Facing(step->conditon_param_2));
}

void GuideSystem::creat(const ArtisanNPCConfigData* curWorker, const MapCell& creatPos, bool needShowPrompt,
                        RoleDirectionType dir) {
  const GuideConfigData* step = Current();
  IndoorMap* map = IndoorMap::inst();
  if (!map) return;
  auto* friendly = map->CreateIndoorStoryRole()->Get<NpcController>();
  // Has to come before AddNpc, which uses the id as its key. Without a worker's entry the step's
  // character_id stands in, so GetNpcById still finds the figure.
  friendly->npcId = curWorker ? curWorker->id : step ? step->character_id : 0;
  GuideDataProxy::inst()->AddNpc(friendly);
  auto* steps = GuideManager::inst();
  // Whoever was current moves back one place. After A and then B are created, lastNpc is A, the
  // one who makes room or leaves. With no current figure, lastNpc keeps its value.
  if (steps->curNpc) steps->lastNpc = steps->curNpc;
  steps->curNpc = friendly->GetNode();
  friendly->setData(curWorker ? curWorker->model : 1, creatPos, needShowPrompt, dir);
}

void GuideSystem::setNpcMove() {
  const GuideConfigData* step = Current();
  IndoorMap* map = IndoorMap::inst();
  // Whoever is not there has arrived.
  if (!step || !map || !CurNpc()) return Arrived();
  // Parameter 3 is where the figure goes; parameter 2 starting with 1 sends the shopkeeper along
  // to the cell in parameter 4.
  CurNpc()->move(map->FindPath(CurNpc()->currCellPos, CellOf(step->conditon_param_3)));
  // By himself he goes where he likes, and nobody waits for him.
  bool withKeeper = CellOf(step->conditon_param_2).x == 1;
  if (withKeeper) Tell("Guide_SetShopkeeperMove", CellOf(step->conditon_param_4));
  // The one who was there before makes room, and the shopkeeper goes to his place.
  constexpr int kMakesRoom = 403;
  bool makesRoom = step->id == kMakesRoom;
  if (makesRoom) Tell("Guide_SetShopkeeperMove", map->GetCounterOperationPos());
  if (makesRoom && LastNpc()) LastNpc()->move(map->FindPath(LastNpc()->currCellPos, CellOf("11|23")));
  cameraZoomInNpc(CurNpc()->GetNode());
  // A new owner for each walk: replacing the old one drops the object on which an earlier loop was
  // started.
  walk_ = std::make_unique<Object>();
  StartRoutine(walk_.get(), [](GuideSystem* self, bool withKeeper, bool makesRoom) -> Routine {
    constexpr float kPause = 0.5f;
    // Starts as true so that at least one pause passes before anybody is taken to have arrived,
    // even if the figure does not report moving yet.
    bool keeperWalks = true;
    while (CurNpc() && (CurNpc()->isMoving() || keeperWalks)) {
      co_await Seconds(kPause);
      // Without a shopkeeper to wait for, this is false after the first pause. If he stops at 0.8
      // seconds and the figure at 1.7, the checks at 0.5, 1 and 1.5 go on and the one at 2 ends
      // the loop.
      keeperWalks = withKeeper && HotfixBridge::inst()->GetShopkeeperIsMoving();
      // The two are turned only once both stand still, and again on later rounds while the current
      // figure is still walking.
      if (!makesRoom || keeperWalks || !LastNpc() || LastNpc()->isMoving()) continue;
      Tell("Guide_SetShopkeeperDirection", RoleDirectionType::Left);
      LastNpc()->ChangeRoleDirection(RoleDirectionType::Left);
    }
    // Also reached when the figure disappears on the way, so the step does not wait for somebody
    // who is gone.
    self->Arrived();
  }(this, withKeeper || makesRoom, makesRoom));
}

void GuideSystem::cameraZoomInNpc(Node* npcObj) {
  constexpr float kPause = 0.3f, kNear = 4.5f;
  // The camera, the figure and the step are all looked up after the delay, as each may be gone by
  // then.
  GameTimer::inst()->AddTimer(this, kPause, 1, [friendly = Ref<Node>(npcObj)] {
    D2DragCamera* camera = D2DragCamera::inst();
    if (camera && friendly && Current()) camera->SetNpc(friendly, false, kNear);
  });
}

void GuideSystem::Arrived() {
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->npcIsMoving = false;
  if (CurNpc()) CurNpc()->ShowPrompt();
  // They look at each other.
  constexpr int kWelcome = 105, kReunion = 902;
  const GuideConfigData* step = Current();
  if (step && (step->id == kWelcome || step->id == kReunion)) {
    Tell("Guide_SetShopkeeperDirection", RoleDirectionType::Left);
    if (CurNpc()) CurNpc()->ChangeRoleDirection(RoleDirectionType::Right);
  }
  // The flag is set before the check is asked for, as with isCreatFinish, so a check that reads it
  // finds it true.
  GuideDataProxy::inst()->CurInfo().isArriveTarget = true;
  GuideManager::inst()->GuideManager_OnCheckGuide(K_Guide_End::MoveToTarget, 0);
}

void GuideSystem::pointAtNpc() {
  // With nobody to tap, the tap counts as done; otherwise the step would wait for a sign that is
  // not there.
  if (!CurNpc()) return GuideManager::inst()->Clicked();
  OnView([head = Ref<Node>(CurNpc()->Attacher()->mouseListener->GetNode())](GuideView& view) {
    if (head) view.contentPane->gMask->showGMaskNpc(head);
  });
}

void GuideSystem::npcLeave() {
  NpcController* leaving = LastNpc();
  if (!leaving || !IndoorMap::inst()) return;
  // He is taken out of the map and out of lastNpc before he walks off, so CleanUp does not send
  // him away a second time. Without a shop nothing changes and he remains lastNpc.
  GuideDataProxy::inst()->RemoveNpc(leaving->npcId);
  GuideManager::inst()->lastNpc = nullptr;
  leaving->Leave(IndoorMap::inst()->FindPath(leaving->currCellPos, CellOf("-3|-9")));
}

}  // namespace game
