#include "client/guide/GuideSystem.h"

#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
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
  auto parts = Split(text, '|');
  auto number = [&](size_t i) { return i < parts.size() ? ToNumber<int>(parts[i]).value_or(0) : 0; };
  return {number(0), number(1), 0};
}

RoleDirectionType Facing(const std::string& text) {
  return CellOf(text).x ? RoleDirectionType::Right : RoleDirectionType::Left;
}

}  // namespace

void GuideSystem::AddListeners() {
  EventController* events = EventController::inst();
  auto on = [&](std::string_view event, auto act) { events->AddListener(event, this, act); };
  on(Events::SHOWGUIDEUI,
     [this](K_Guide_UI type) { OnView([=](GuideView& view) { view.Guide_OnUIOpen(type); }); });
  on(Events::HIDEGUIDEUI,
     [this](K_Guide_UI type) { IfShown([=](GuideView& view) { view.Guide_OnUIHide(type); }); });
  on(Events::REALHIDEGUIDEUI, [] { GUIManager::HideView<GuideView>(); });
  on(Events::HIDEALLSUBPANEL, [this] { IfShown([](GuideView& view) { view.hideAllSubPanel(); }); });
  on(Events::SETFINGERPOS, [this](Node* target, int size, bool needSetParent) {
    OnView([=, target = Ref<Node>(target)](GuideView& view) {
      if (target) view.setFingerPos(target, size, needSetParent);
    });
  });
  on(Events::SETPROMPTPOS, [this](Node* target, bool active) {
    IfShown([=](GuideView& view) { view.setPromptPos(target, active); });
  });
  on(Events::FINGERACTIVEFALSE, [this] { IfShown([](GuideView& view) { view.setFingerFalse(); }); });
  on(Events::WAITPREMASK,
     [this](bool isOn) { OnView([=](GuideView& view) { view.contentPane->gMask->setPreMask(isOn); }); });
  on(Events::SETNETWORKMASK,
     [this](bool isOn) { OnView([=](GuideView& view) { view.setNetworkMask(isOn); }); });
  on(Events::REFRESHTASK,
     [this] { IfShown([](GuideView& view) { view.contentPane->gTask->refreshTaskData(); }); });
  on(Events::SETGNEWTASK,
     [this](bool isOk) { OnView([=](GuideView& view) { view.contentPane->gNewTask->showGNewTask(isOk); }); });
  on(Events::SETSLOTTARGET,
     [this](Node* slot) { IfShown([=](GuideView& view) { view.contentPane->gMask->setSlotTarget(slot); }); });
  on(Events::SETTRIGGERMASK,
     [this](const std::string& panel, const std::string& button, bool needWait, bool isStrong) {
       OnView([=](GuideView& view) { view.setTriggerMask(panel, button, needWait, isStrong); });
     });
  on(Events::SETTRIGGERDIALOG, [this](int speaker, int side, const std::string& text) {
    OnView([=](GuideView& view) { view.contentPane->gFullDialog->Say(speaker, side, text, true); });
  });
  on(Events::NPCCREAT, [this] { npcCreat(); });
  on(Events::SETNPCMOVE, [this] { setNpcMove(); });
  on(Events::NPCSTATE, [this] { pointAtNpc(); });
  on(Events::NPCLEAVE, [this] { npcLeave(); });
  on(Events::REQUEST_SETGUIDE, [this](int id) { requestSetGuide(id); });
  on(Events::REQUEST_SKIPGUIDE, [this] { requestSkipGuide(); });
  on(GameEventType::NETWORK_RELINK, [this] { reSendGuideId(); });
  on(GuideNews::kOver, [this] { CleanUp(); });
  GuideDataProxy::inst()->onLastStep.Add(this, [] { Trigger(Events::REALHIDEGUIDEUI); });
  GuideManager::inst()->shieldShop = [this](bool isOn) { shieldShop(isOn); };
}

void GuideSystem::ReInitSystem() {
  BaseSystem::ReInitSystem();
  asking_.reset();
  walk_.reset();
  DestroyAllNpc();
  GuideManager::inst()->RemoveAllTime();
}

void GuideSystem::OnView(const std::function<void(GuideView&)>& act) {
  if (GuideView* view = GUIManager::Shown<GuideView>()) return act(*view);
  GUIManager::OpenView<GuideView>([act](GuideView* view) { act(*view); });
}

void GuideSystem::IfShown(const std::function<void(GuideView&)>& act) {
  if (GuideView* view = GUIManager::Shown<GuideView>()) act(*view);
}

void GuideSystem::shieldShop(bool isOn) {
  IndoorMap* map = IndoorMap::inst();
  if (map && map->indoorMask) map->indoorMask->SetActive(isOn);
}

// ---- The server

void GuideSystem::requestSetGuide(int guideId) {
  GuideManager::inst()->isLoop = true;
  asking_ = std::make_unique<Object>();
  StartRoutine(asking_.get(), [](Object* owner, int step) -> Routine {
    constexpr float kFirst = 3, kThen = 1;
    // A new request each time: to a copy of one that was refused the server gives the same answer.
    auto ask = [=] { SendOnce(owner, Of(&Request_User_SetGuide::guideId, step)); };
    ask();
    co_await Seconds(kFirst);
    while (GuideManager::inst()->isLoop) {
      ask();
      co_await Seconds(kThen);
    }
  }(asking_.get(), guideId));
}

void GuideSystem::requestSkipGuide() { SendOnce(this, Request_User_SkipGuide()); }

void GuideSystem::reSendGuideId() {
  if (const GuideConfigData* step = Current()) requestSetGuide(step->id);
}

void GuideSystem::CleanUp() {
  asking_.reset();
  walk_.reset();
  Trigger(Events::HIDEALLSUBPANEL);
  Trigger(Events::REALHIDEGUIDEUI);
  shieldShop(false);
  for (auto& [id, friendly] : std::exchange(npc, {}))
    if (friendly && IndoorMap::inst())
      friendly->Leave(IndoorMap::inst()->FindPath(friendly->currCellPos, CellOf("-3|-9")));
  curNpc = lastNpc = nullptr;
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->RestoreOrthgraphicSize();
  Trigger(GameEventType::IndoorRole_CanLockWorkerCompEvent::CHECK_CANLOCKWORKER);
}

// ---- People

NpcController* GuideSystem::GetNpcById(int npcId) {
  auto found = npc.find(npcId);
  return found == npc.end() ? nullptr : found->second.Get();
}

void GuideSystem::DestroyAllNpc() {
  for (auto& [id, friendly] : std::exchange(npc, {}))
    if (friendly) friendly->GetNode()->Destroy();
}

void GuideSystem::npcCreat() {
  const GuideConfigData* step = Current();
  IndoorMap* map = IndoorMap::inst();
  if (!step || !map) return;
  if (std::exchange(GuideManager::inst()->isInit, false)) Trigger(Events::WAITPREMASK, false);
  Tell("Guide_SetShopkeeperObjActive", true);
  if (GetNpcById(step->character_id)) {
    GuideDataProxy::inst()->CurInfo().isCreatFinish = true;
    return GuideManager::inst()->GuideManager_OnCheckGuide(K_Guide_End::CreatNpcFinish, 0);
  }
  if (!step->conditon_param_4.empty()) {
    MapCell cell = CellOf(step->conditon_param_4);
    Tell("GuideSystem_CreateShopkeeper", cell.x, cell.y, Facing(step->conditon_param_3));
  }
  const ArtisanNPCConfigData* row = ArtisanNPCConfigManager::inst()->GetConfig(step->character_id);
  auto* friendly = BuildScene("shop/Friend", map->storyRoleRoot)->Get<NpcController>();
  friendly->npcId = step->character_id;
  npc[friendly->npcId] = friendly;
  if (curNpc) lastNpc = curNpc;
  curNpc = friendly;
  friendly->setData(row ? row->model : 1, CellOf(step->conditon_param_1), step->conditon_param_5 != "0",
                    Facing(step->conditon_param_2));
}

void GuideSystem::setNpcMove() {
  constexpr float kNear = 4.5f;
  const GuideConfigData* step = Current();
  IndoorMap* map = IndoorMap::inst();
  // Whoever is not there has arrived.
  if (!step || !map || !curNpc) return Arrived();
  curNpc->move(map->FindPath(curNpc->currCellPos, CellOf(step->conditon_param_3)));
  // By himself he goes where he likes, and nobody waits for him.
  bool withKeeper = CellOf(step->conditon_param_2).x == 1;
  if (withKeeper) Tell("Guide_SetShopkeeperMove", CellOf(step->conditon_param_4));
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->SetNpc(curNpc->GetNode(), false, kNear);
  walk_ = std::make_unique<Object>();
  StartRoutine(walk_.get(), [](GuideSystem* self, bool withKeeper) -> Routine {
    constexpr float kPause = 0.5f;
    do co_await Seconds(kPause);
    while (self->curNpc &&
           (self->curNpc->isMoving() || (withKeeper && HotfixBridge::inst()->GetShopkeeperIsMoving())));
    self->Arrived();
  }(this, withKeeper));
}

void GuideSystem::Arrived() {
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->npcIsMoving = false;
  if (curNpc) {
    curNpc->ShowPrompt();
    curNpc->ChangeRoleDirection(RoleDirectionType::Right);
  }
  GuideDataProxy::inst()->CurInfo().isArriveTarget = true;
  GuideManager::inst()->GuideManager_OnCheckGuide(K_Guide_End::MoveToTarget, 0);
}

void GuideSystem::pointAtNpc() {
  if (!curNpc) return GuideManager::inst()->Clicked();
  OnView([head = Ref<Node>(curNpc->Attacher()->mouseListener->GetNode())](GuideView& view) {
    if (head) view.contentPane->gMask->showGMaskNpc(head);
  });
}

void GuideSystem::npcLeave() {
  NpcController* leaving = lastNpc ? lastNpc : curNpc;
  if (!leaving || !IndoorMap::inst()) return;
  npc.erase(leaving->npcId);
  (lastNpc ? lastNpc : curNpc) = nullptr;
  leaving->Leave(IndoorMap::inst()->FindPath(leaving->currCellPos, CellOf("-3|-9")));
}

}  // namespace game
