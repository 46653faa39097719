/*
 * Carries news of the main task line to its bar and sends the player's requests to the server.
 * AddListeners ties event names to the handlers below, and ties the line's own signals to those
 * same events, so that a new or paid task reaches the bar by one path. A claim goes out with
 * requestMainlineReward and comes back through onPaid or onRefused. Handlers that write to the bar
 * drop their event when IsBarShown is false; nothing is kept for later.
 */
#include "client/tasks/MainlineTaskSystem.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/TouchInputEvent.h"
#include "client/steps/GoOperationManager.h"
#include "client/steps/GuideManager.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Rewards.h"
#include "client/ui/Sounds.h"
#include "client/ui/ViewPrefabName.h"
#include "client/ui/WindowEvents.h"

namespace game {
namespace {

using Tasks = GameEventType::MainlineTaskEvent;

constexpr int kDoneSound = 111;

MainLineDataProxy& Line() { return *MainLineDataProxy::inst(); }

// Maybe below other windows.
bool HasMainScreen() {
  return GUIManager::GetViewIsShowingByViewID(ViewPrefabName::MainUI) ||
         GUIManager::GetViewIsShowingByViewID(ViewPrefabName::CityUI);
}

}  // namespace

void MainlineTaskSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(Tasks::SHOWMAINLINEUI, this, &MainlineTaskSystem::showMainlineTaskUI);
  events->AddListener(Tasks::HIDEMAINLINEUI, this, &MainlineTaskSystem::hideMainlineTaskUI);
  events->AddListener(Tasks::REALHIDEPANEL, this, &MainlineTaskSystem::realHideUI);
  events->AddListener(Tasks::REFRESHTASKDATA, this, &MainlineTaskSystem::refreshTaskData);
  events->AddListener(Tasks::NEWTASKPLAYANIM, this, &MainlineTaskSystem::newTaskPlayAnim);
  events->AddListener(Tasks::CREATFLOATPREFAB, this, &MainlineTaskSystem::creatFloatPrefab);
  events->AddListener(Tasks::SHOWMAINLINEDIALOG, this, &MainlineTaskSystem::showMainLineDialog);
  events->AddListener(Tasks::SHOWMAINLINEINFOUI, this, &MainlineTaskSystem::showMainlineInfoUI);
  events->AddListener(Tasks::REQUESTMAINLINEDATA, this, &MainlineTaskSystem::requestMainlineTask);
  events->AddListener(Tasks::REQUESTMAINLINEREWARD, this, &MainlineTaskSystem::requestMainlineReward);
  events->AddListener(Tasks::SETTIMERRESET, this, &MainlineTaskSystem::setTimerReset);
  events->AddListener(Tasks::SETFINGTERACTIVE, this, &MainlineTaskSystem::setFingerActive);
  events->AddListener(Tasks::SETTARGETTRANSFORM, this, &MainlineTaskSystem::setTargetTrans);
  AddListeners_Steps();
  Line().onTask.Add(Stay(), [] { Trigger(Tasks::SHOWMAINLINEUI); });
  // A jump leads on to nothing then.
  auto endJump = [] {
    // A jump of another kind may be running when a main task is finished or paid, so the type is
    // checked and that jump is left alone.
    auto jump = GoOperationManager::inst()->CurData();
    if (jump && jump->type == K_Operation_DataType::MainLine) GoOperationManager::inst()->End();
  };
  Line().onDone.Add(Stay(), [endJump] {
    PlaySound(kDoneSound);
    endJump();
  });
  GoOperationManager::inst()->onEnd.Add(Stay(), [this] { EndStep(); });
  // ShowPaid comes before the last event, because gold and gems rise from the bar, which that
  // event empties or moves on to the next task.
  Line().onPaid.Add(Stay(), [this, endJump](const std::vector<OneRewardItem>& rewards) {
    endJump();
    ShowPaid(rewards);
    Trigger(Line().MainTaskIsAllOver() ? Tasks::HIDEMAINLINEUI : Tasks::NEWTASKPLAYANIM);
  });
  // Whatever became of the claim, the server knows which task it is now.
  Line().onRefused.Add(Stay(), [this] { requestMainlineTask(); });
  // Of changed user data, experience alone matters here, and that just while the current task is
  // of the kPlayerLevel kind. Both the task and its config may be null.
  User().onChange.Add(Stay(), [](const Response_User_DataChange& news) {
    auto task = Line().Data();
    if (EUserDataChangeType(news.dataType) == EUserDataChangeType::Exp && task && task->cfg &&
        task->cfg->task_type == int(MainTaskType::kPlayerLevel))
      Trigger(Tasks::REFRESHTASKDATA, true);
  });
  // Whoever answers news, or taps twice where once is enough, has not gone another way.
  TouchInputEvent::onPress.Add(Stay(), [this](Vec2) {
    // Settled at the press and read again at the release, so that one touch is judged the same at
    // both ends even if the news goes away in between.
    answersNews_ = isBelowNews_ || TouchInputEvent::isStray;
    if (!answersNews_) GoOperationManager::inst()->setFingerTimeReset(false);
  });
  TouchInputEvent::onRelease.Add(Stay(), [this](Vec2) {
    // The press sends false from anywhere, the release sends true just on a main screen, so a
    // touch that ends in another window leaves the timer as the press set it.
    if (!answersNews_ && GUIManager::IsMainScreen(GUIManager::GetCurrWindowViewID()))
      GoOperationManager::inst()->setFingerTimeReset(true);
  });
}

void MainlineTaskSystem::ReInitSystem() {
  BaseSystem::ReInitSystem();
  GoOperationManager::inst()->End();
}

// ---- The task

void MainlineTaskSystem::showMainlineTaskUI() {
  // At the end of the line it stays empty, but for its finger.
  if (!gameFacts.isGuideOver() || !HasMainScreen() || (!Line().HasTask() && !Line().MainTaskIsAllOver()))
    return;
  if (IsBarShown()) return mainlineTaskView->setTaskData(false);
  // The callback keeps the view for the other handlers; until a kept view is showing, IsBarShown
  // is false for them.
  GUIManager::OpenView<MainLineTaskView>([this](MainLineTaskView* view) { mainlineTaskView = view; });
}

// Speaks to the bar and leaves the view open; realHideUI hides the view itself.
void MainlineTaskSystem::hideMainlineTaskUI() {
  if (IsBarShown()) mainlineTaskView->hideTaskContent();
}

void MainlineTaskSystem::realHideUI() { GUIManager::HideView<MainLineTaskView>(); }

void MainlineTaskSystem::refreshTaskData(bool needPlayAnim) {
  kGameState state = gameFacts.state();
  // A refresh is dropped, not put off, during a triggered guide, after the last task, without a
  // bar, or in a state other than Shop and Town.
  if (GuideManager::inst()->isInTriggerGuide || Line().MainTaskIsAllOver() || !IsBarShown() ||
      (state != kGameState::Shop && state != kGameState::Town))
    return;
  mainlineTaskView->setTaskData(needPlayAnim);
}

void MainlineTaskSystem::newTaskPlayAnim() {
  if (Line().HasTask() && IsBarShown()) mainlineTaskView->newTaskPlayAnim();
}

void MainlineTaskSystem::creatFloatPrefab(int itemId, int64_t count) {
  if (Line().HasTask() && IsBarShown()) mainlineTaskView->setFloatPrefabPlay(itemId, count);
}

void MainlineTaskSystem::showMainLineDialog(const std::string& talkStr) {
  if (IsBarShown()) mainlineTaskView->setDialogData(talkStr);
}

void MainlineTaskSystem::showMainlineInfoUI(const std::shared_ptr<MainlineData>& data) {
  if (!Line().HasTask()) return;
  // The lambda holds its own share of the data, so the task stays alive until the view takes it.
  GUIManager::OpenView<MainLineTaskInfoView>([this, data](MainLineTaskInfoView* view) {
    mainlineTaskInfoView = view;
    view->setData(data);
  });
}

void MainlineTaskSystem::requestMainlineTask() { Send(Request_User_MainTask()); }

// The request names no task: a second tap would take the next one.
void MainlineTaskSystem::requestMainlineReward() { SendOnce(this, Request_User_MainTaskReward()); }

// Gold and gems rise from the bar. Other things have a window, in their turn when there is nothing else.
void MainlineTaskSystem::ShowPaid(const std::vector<OneRewardItem>& rewards) {
  std::vector<CommonRewardData> others;
  for (const OneRewardItem& reward : rewards) {
    if (reward.itemType == int(ItemType::Glod) || reward.itemType == int(ItemType::Gem))
      Trigger(Tasks::CREATFLOATPREFAB, reward.itemId, reward.count);
    else
      others.emplace_back(reward);
  }
  // With one reward the list holds it, or is empty if it was gold or gems. With gold and one other
  // item, the gold rises from the bar and the event below carries the other item alone.
  if (rewards.size() == 1) return AnnounceRewards(others);
  if (!others.empty()) Trigger(GameEventType::CommonEvent::COMMONREWARD_SETINFO, others);
}

// ---- The finger

void MainlineTaskSystem::setTimerReset(bool state) {
  if (IsBarShown()) mainlineTaskView->setTimerReset(state);
}

void MainlineTaskSystem::setFingerActive(bool fingerActive) {
  if (IsBarShown()) mainlineTaskView->setFingerActive(fingerActive);
}

// The last parameter has no name because the kind of finger changes nothing here.
void MainlineTaskSystem::setTargetTrans(Node* targetTrans, bool needSetPosImmediately, K_Operation_Finger) {
  if (IsBarShown()) mainlineTaskView->setTargetTransform(targetTrans, needSetPosImmediately);
}

}  // namespace game
