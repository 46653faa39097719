/*
 * Fills the panel's second page from the player's own union task in the user store, and sends his
 * choices on as events. WireUnionTask ties the buttons once; unionTaskState draws either the task
 * or the reason why there is none. RefreshUnionTaskMess is the way in for news: it compares the
 * task's number and state with seenUnionTask_ and turns the panel to this page when they differ.
 */
#include "client/config/WorldPar.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/UserDataProxy.h"
#include "client/tasks/TaskPanelView.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Limits.h"

// The second page of the task panel: the union's task that the player has taken.
namespace game {
namespace {

using Events = GameEventType::UnionEvent;

// The pair (0, 0) stands for no task. Number and state are compared together, so the same task
// counts as changed once its state moves.
std::pair<int, int> OwnTask() {
  auto own = User().selfUnionTask();
  return own ? std::pair(own->data.taskUid, own->data.state) : std::pair(0, 0);
}

constexpr const char* kLater = "店主升到{0}级加入联盟解锁悬赏任务";
std::vector<std::string> OpensAt() { return {Grouped(int(WorldPar(Par::UnionLevel)))}; }

}  // namespace

void TaskPanelView::WireUnionTask() {
  TaskPanel& pane = *contentPane;
  for (Button* button : {pane.renownBtn.Get(), pane.toRenownBtn.Get()})
    button->clicked.Add(this, [this] { onRenownBtnClick(); });
  pane.unionTaskCancelBtn->clicked.Add(this, [this] { onUnionTaskCancelBtnClick(); });
  pane.unionTaskAwardBtn->clicked.Add(this, [this] { onUnionTaskAwardBtnClick(); });
  pane.unionTaskGemBtn->onBuy = [this] { onUnionTaskGemBtnClick(); };
}

void TaskPanelView::onUnionTaskCancelBtnClick() { GiveUpUnionTask(); }
void TaskPanelView::onUnionTaskAwardBtnClick() {
  // The task is looked up at the click, not kept from the drawing, since it may have ended
  // meanwhile; then nothing is sent.
  if (auto own = User().selfUnionTask()) Trigger(Events::UNION_REQUEST_REWARDUNIONTASK, own->data.taskUid);
}
// He has been asked.
void TaskPanelView::onUnionTaskGemBtnClick() {
  if (auto own = User().selfUnionTask()) Trigger(Events::UNION_REQUEST_GEMREWARDUNIONTASK, own->data.taskUid);
}

void TaskPanelView::MarkUnionTaskSeen() { seenUnionTask_ = OwnTask(); }

void TaskPanelView::unionTaskState() {
  TaskPanel& pane = *contentPane;
  MarkUnionTaskSeen();
  auto own = User().selfUnionTask();
  bool isShown = own && own->config;
  pane.haveObj->SetActive(isShown);
  pane.notHaveObj->SetActive(!isShown);
  if (!isShown) {
    bool isOpen = User().playerData->hasUnion() || IsOpen(Par::UnionLevel);
    pane.noUnionTaskTx->text =
        isOpen ? LocalText("您还没有接受联盟任务。悬赏栏里有活儿，也有报酬。") : LocalText(kLater, OpensAt());
    GUIHelper::SetUIGray(pane.renownBtn->GetNode(), !isOpen);
    return pane.unionTaskCountDownTx->Stop();
  }

  if (const ArtisanNPCConfigData* giver = own->npcConfig) {
    pane.headIcon->SetSprite(StaticConstants::roleHeadIconAtlasName, giver->icon);
    pane.npcNameTx->text = LocalText(giver->name);
    pane.talkTx->text = LocalText(giver->union_task_desc);
  }
  const OneUnionTaskData& data = own->data;
  pane.unionTask->Show(*own);
  pane.unionTaskSlider->SetValue(float(data.process) / float(std::max(1, data.limit)), true);
  pane.unionTaskSliderTx->text = Concat(Grouped(data.process), "/", Grouped(data.limit));
  pane.unionTaskCountDownTx->CountTo(own->end.Time());
  // Prices lie in a row by difficulty: difficulty 1 reads the parameter UnionTaskGems itself,
  // difficulty 3 the one two places on.
  pane.unionTaskGemBtn->SetPrice(StaticConstants::gemID,
                                 int64_t(WorldPar(Par::UnionTaskGems + (own->config->difficulty - 1))));
  bool isFinished = data.state == OneUnionTaskData::kFinished;
  pane.unionTaskAwardBtn->GetNode()->SetActive(isFinished);
  pane.unionDoingStateObj->SetActive(!isFinished);
  pane.unionTaskGemBtn->GetNode()->SetActive(!isFinished);
}

void TaskPanelView::RefreshUnionTaskMess() {
  RefreshRedPoint();
  // The same task in a new state turns the panel to its page. A task that is gone differs too, but
  // there is nothing to turn to, so an open page is redrawn and the loss is noted as seen.
  if (OwnTask() != seenUnionTask_ && User().selfUnionTask())
    return contentPane->toggleGroup->OnEnableMethod(kUnionPage);
  if (_index == kUnionPage) unionTaskState();
  MarkUnionTaskSeen();
}

void TaskPanelView::onRenownBtnClick() {
  const PlayerData& player = *User().playerData;
  if (player.hasUnion()) {
    if (HasLevel(Par::UnionTasksLevel)) Tell("ShowUI_UnionTaskUIView");
    return;
  }
  // Without a union the level comes first: while it is too low the tip names the level needed, and
  // after that it says to join one.
  if (!IsOpen(Par::UnionLevel)) return ShowTip(kLater, OpensAt());
  ShowTip("请先加入一个联盟");
}

}  // namespace game
