/*
 * Shows the day's tasks with the points they give, plays the claim of one, and switches between
 * this page and the union's. onInit wires the buttons and notes where the rows stand; onShown
 * takes over the points and opens the last tab again. ShowAllTaskItems fills rows, bar and boxes
 * at once, while ShowAllTaskItemsByAnim lets points fly one by one as Leave moves the rows.
 * _curActivePoint is the number on show and may lag behind the store's. Settle cuts all movement
 * short and needs a fresh fill after it if the panel stays.
 */
#include "client/tasks/TaskPanelView.h"

#include "client/config/StoreConfig.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/DoTweenUtil.h"
#include "client/ui/Sounds.h"

namespace game {

// From which one on players have a box more.
static int VipLevelOfBox() {
  // Tries levels upward from 1 and stops at the first one without a row, so a gap in the table
  // would end the search. Returns 0 when no level has both flags.
  for (int level = 1; const auto* row = VipLevelConfigManager::inst()->GetConfig(level); ++level)
    if (row->type_7 == 1 && row->type_8 == 1) return level;
  return 0;
}

void TaskPanelView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::selfUnionToken;
  TaskPanel& pane = *contentPane;
  activeTaskItems.clear();
  posList.clear();
  // posList belongs to places, not to rows: entry 0 is the top place whichever row stands there
  // later. It has to be read before any row moves.
  for (auto& row : pane.taskItems) posList.push_back(row->GetNode()->GetBox()->Position());
  for (Node* hidden : {pane.activeBoxItemPfb->GetNode(), pane.activeVfxPfb->GetNode(),
                       pane.livenessTipsObj.Get(), pane.vipTipsObj.Get()})
    hidden->SetActive(false);
  pane.toggleGroup->OnSelectedIndexValueChange = [this](int index) { onSelectedIndexValueChange(index); };
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  auto explains = [this](Button* open, Button* close, const Ref<Node>& tip) {
    open->clicked.Add(this, [tip] { tip->SetActive(true); });
    close->clicked.Add(this, [tip] { tip->SetActive(false); });
  };
  explains(pane.activeInfoBtn, pane.livenessTipsBgBtn, pane.livenessTipsObj);
  explains(pane.vipBtn, pane.vipTipsBgBtn, pane.vipTipsObj);
  // Days end at midnight of the server's clock.
  double midnight = (ServerNow() / TimeUtils::DAY_SECS + 1) * TimeUtils::DAY_SECS;
  DateTime here = TimeUtils::getDateTimeBySecs(midnight);
  pane.tipTxt->text = LocalText("点数每天{0}归零，没领的奖励也会消失。",
                                {Concat(here.hour, here.minute < 10 ? ":0" : ":", here.minute)});
  pane.vipTipTx->text = LocalText("从VIP {0}起，每天多一份奖励。", {Grouped(VipLevelOfBox())});
  WireUnionTask();
  pane.tipsTx->text = Replace(LocalText(pane.tipsTx->text), "\\n", "\n");
}

void TaskPanelView::onShown() {
  // The flag is kept in the user store and outlives the view. Left true, it would make the next
  // claim skip its animation.
  User().task_isUiAnimShow = false;  // one that ran has ended with the layout
  _curActivePoint = User().task_activePoint;
  MarkUnionTaskSeen();
  if (std::exchange(User().union_needRequest_Task, 0))
    Trigger(GameEventType::UnionEvent::UNION_REQUEST_TASKLIST);
  contentPane->toggleGroup->OnEnableMethod(_index);
}

void TaskPanelView::onHide() {
  Settle();
  for (Node* tip : {contentPane->livenessTipsObj.Get(), contentPane->vipTipsObj.Get()}) tip->SetActive(false);
}

void TaskPanelView::Settle() {
  taskVfxTimer.Kill();
  for (auto& point : vfxCtrls)
    if (point) {
      // Without its handler, a point that is cut off can't count itself as arrived and move the
      // bar.
      point->ClearEndHandler();
      point->GetNode()->Destroy();
    }
  vfxCtrls.clear();
  for (size_t i = 0; i < contentPane->taskItems.size(); ++i) {
    DailyTaskItem* row = contentPane->taskItems[i];
    Tween::Kill(row->GetNode());
    row->GetNode()->GetBox()->SetPosition(posList[i]);
    row->ClearData();
  }
}

bool TaskPanelView::ShowAgain() {
  ShowAllTaskItems();
  return true;
}

void TaskPanelView::onSelectedIndexValueChange(int index) {
  PlaySound(kTabSound);
  _index = index;
  auto& pages = contentPane->toggleLinkObjs;
  for (size_t i = 0; i < pages.size(); ++i) pages[i]->SetActive(int(i) == index);
  setState(index);
}

void TaskPanelView::setState(int index) {
  if (index == kUnionPage) unionTaskState();
  if (index == kDailyPage) dailyTaskState();
}

// ---- The day's tasks

void TaskPanelView::ShowAllTaskItems() {
  contentPane->vipBtn->GetNode()->SetActive(!User().playerData->isVip());
  refreshTaskDatas();
  refreshActiveSlider();
  refreshActiveTaskDatas();
}

void TaskPanelView::RefreshRedPoint() {
  contentPane->daliyRedPoint->SetActive(User().task_dailyNeedShowRedPoint());
  contentPane->unionTaskRedPoint->SetActive(User().task_unionTaskNeedShowRedPoint());
  User().MarkDailyTasksSeen();
}

void TaskPanelView::refreshTaskDatas() {
  RefreshRedPoint();
  auto tasks = User().taskList();
  auto& rows = contentPane->taskItems;
  for (size_t i = 0; i < rows.size(); ++i)
    i < tasks.size() ? rows[i]->ShowItemContent(tasks[i]) : rows[i]->ClearData();
  // With two tasks and a next time set, the third row shows the wait. With three tasks there is no
  // free place, and this step is skipped.
  if (tasks.size() < size_t(taskNumMax) && User().task_nextTime() > 0) rows[tasks.size()]->ShowTaskCooling();
}

// ---- The day's points

void TaskPanelView::refreshActiveSlider() {
  _curActivePoint = User().task_activePoint;
  contentPane->curActiveNumTx->text = ToText(_curActivePoint);
  Tween::Kill(contentPane->activeSlider);
  // The max keeps an end of 0 from dividing by zero; 30 points of 120 fill a quarter.
  contentPane->activeSlider->SetValue(float(_curActivePoint) / float(std::max(1, User().task_activePointEnd)),
                                      true);
}

void TaskPanelView::refreshActiveTaskDatas() {
  constexpr float kEdges = 60;
  Node* bar = contentPane->activeSlider->GetNode();
  float length = bar->GetBox()->Size().x - kEdges;
  auto boxes = User().activeBoxList();
  while (activeTaskItems.size() < boxes.size())
    activeTaskItems.push_back(
        contentPane->activeBoxItemPfb->GetNode()->Copy(bar)->Get<DailyTaskLivenessItem>());
  for (size_t i = 0; i < activeTaskItems.size(); ++i)
    i < boxes.size() ? activeTaskItems[i]->SetData(boxes[i], length) : activeTaskItems[i]->Clear();
}

// One more has arrived.
void TaskPanelView::refreshActiveSliderAnim() {
  constexpr float kSeconds = 0.1f;
  // A later claim measures its gain from the number on show, so points still in the air can be
  // counted twice; the cap keeps the number from passing the store's.
  _curActivePoint = std::min(_curActivePoint + 1, User().task_activePoint);
  contentPane->curActiveNumTx->text = ToText(_curActivePoint);
  Slider* bar = contentPane->activeSlider;
  // Points set out 0.05 seconds apart and a move of the bar takes 0.1, so the last move may be
  // unfinished; the new one starts from where the bar stands.
  Tween::Kill(bar);
  Tween::Value(bar, bar->Value(), float(_curActivePoint) / float(std::max(1, User().task_activePointEnd)),
               kSeconds, [bar](float value) { bar->SetValue(value, true); });
  if (_curActivePoint == User().task_activePoint) refreshActiveTaskDatas();
}

void TaskPanelView::ShowAllTaskItemsByAnim(int taskId) {
  constexpr float kBetween = 0.05f, kFlight = 1, kScale = 0.7f;
  auto& rows = contentPane->taskItems;
  auto claimed =
      std::ranges::find_if(rows, [=](auto& row) { return row->data && row->data->taskId == taskId; });
  if (claimed == rows.end()) return LogError("界面缓存没有这个任务 taskId :", taskId);
  if (std::exchange(User().task_isUiAnimShow, false)) {  // another one is still leaving
    Settle();
    return ShowAllTaskItems();
  }
  // From 40 shown to 60 in the store gives 20 flying points. With a gain below 1 there is nothing
  // to fly, and the page is just filled in.
  int gain = User().task_activePoint - _curActivePoint;
  if (gain < 1) return ShowAllTaskItems();
  User().task_isUiAnimShow = true;
  // Row, place and picture are copied because Leave reorders the rows and refills this one while
  // points may still be setting out.
  Ref<DailyTaskItem> row = *claimed;
  Vec3 from = row->rewardImg->GetNode()->WorldPosition();
  auto picture = row->rewardImg->iconImage()->sprite;
  taskVfxTimer.Kill();
  taskVfxTimer = DoTweenUtil::Timer(
      kBetween, gain, engine::Bind(contentPane, [this, from, picture] {
        auto* point =
            contentPane->activeVfxPfb->GetNode()->Copy(contentPane->dailyTaskVfxParent)->Get<FlyVfxCtrl>();
        vfxCtrls.push_back(point);
        point->GetNode()->SetActive(true);
        point->SetSprite(picture, true, kScale);
        point->SetTarget(from, contentPane->activeTargetTf->WorldPosition(), kFlight,
                         engine::Bind(contentPane, [this] { refreshActiveSliderAnim(); }));
      }));
  Leave(row);
}

// Those below it move up, and it waits at the end.
void TaskPanelView::Leave(const Ref<DailyTaskItem>& row) {
  constexpr float kDelay = 0.2f, kSeconds = 0.2f;
  row->Exit().Delay(kDelay).OnEnd(contentPane, [this, row] {
    User().task_isUiAnimShow = false;
    auto& rows = contentPane->taskItems;
    auto place = std::ranges::find(rows, row);
    if (place == rows.end()) return;
    // Rows A B C with B claimed become A C B; C glides up to the second place and B is put
    // straight into the last.
    std::rotate(place, place + 1, rows.end());
    int last = int(rows.size()) - 1;
    for (int i = 0; i < last; ++i) Tween::MoveBox(rows[size_t(i)]->GetNode(), getTaskItemEndPos(i), kSeconds);
    row->GetNode()->GetBox()->SetPosition(getTaskItemEndPos(last));
    refreshTaskDatas();
    // The buttons have just changed places, so the guards hold off a tap meant for the row that
    // stood there before.
    TapGuard::BeginAll(contentObject);
  });
}

}  // namespace game
