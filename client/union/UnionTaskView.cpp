/*
 * Runs the union's task board and its page of renown. Rows are drawn out of tasks_, which Refresh
 * takes from the store, and out of ranks_, which ShowRenown is handed. A tap to take or claim a
 * task changes nothing here: it sends an event with the task's uid, and the row changes when it is
 * filled again.
 */
#include "client/union/UnionTaskView.h"

#include "client/config/PeopleNames.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/Buttons.h"
#include "client/ui/CommonSystem.h"
#include "client/ui/Sounds.h"
#include "engine/text/TextTags.h"

namespace game {

using Events = GameEventType::UnionEvent;

// ---- Rows

void UnionTaskItem::Awake() {
  // The handlers are bound once and look at _data only when tapped, so a row that has gone over to
  // another task acts on the one it shows.
  takeBtn->clicked.Add(this, [this] { Take(); });
  claimBtn->clicked.Add(this,
                        [this] { Trigger(Events::UNION_REQUEST_REWARDUNIONTASK, _data->data.taskUid); });
  cancelBtn->clicked.Add(this, [] { GiveUpUnionTask(); });
}

void UnionTaskItem::Take() {
  // The button is only tinted grey in this case, so a tap still gets here and he hears the reason.
  if (User().selfUnionTask()) return ShowRefusal("先完成手头的任务");
  Trigger(Events::UNION_REQUEST_STARTUNIONTASK, _data->data.taskUid);
}

void UnionTaskItem::SetData(const std::shared_ptr<UnionTaskData>& task) {
  // Only when the row goes over to another task; filling it again with the same one leaves the
  // guard as it is. At the first filling there is nothing to compare with.
  if (_data && _data->data.taskUid != task->data.taskUid) TapGuard::Renew(this);
  _data = task;
  const OneUnionTaskData& data = task->data;
  bool isOpen = data.state == OneUnionTaskData::kOpen, isFinished = data.state == OneUnionTaskData::kFinished;
  // An open task is nobody's, whatever userId it carries. His own finished task gives isOpen false
  // and isOwn true: the claim button shows, while take, cancel, head and name are hidden. Somebody
  // else's task shows head and name and no button.
  bool isOwn = !isOpen && data.userId == User().playerData->userUid;
  face->Show(*task);
  takeBtn->GetNode()->SetActive(isOpen);
  takeBtn->GetNode()->GetOrAdd<Tint>()->SetGrey(User().selfUnionTask() != nullptr);
  claimBtn->GetNode()->SetActive(isOwn && isFinished);
  cancelBtn->GetNode()->SetActive(isOwn && !isFinished);
  head->GetNode()->SetActive(!isOpen && !isOwn);
  nameTx->GetNode()->SetActive(!isOpen && !isOwn);
  busyObj->SetActive(!isOpen);
  // What follows is only for a task that somebody has taken. The clock must still be stopped, or
  // it would run on for the task this row showed before.
  if (isOpen) return countdown->Stop();
  head->Show(data.gender, data.userDress);
  nameTx->text = NameOf(data.userId, data.name);
  // 30 of 120 gives 0.25; in whole numbers it would be 0. A limit of 0 is divided by as 1.
  progress->SetValue(float(data.process) / float(std::max(1, data.limit)), true);
  progressTx->text = Concat(Grouped(data.process), "/", Grouped(data.limit));
  countdown->CountTo(task->end.Time());
}

void UnionRenownItem::SetData(const OneUnionRankData& data, int rank) {
  rankBg->color = *ReadColor(data.userId == gameFacts.userId() ? "#9fd06a" : "#e9cf9e80");
  place->Show(rank);
  head->Show(data.gender, data.userDress);
  nameTx->text = NameOf(data.userId, data.name);
  numberTx->text = Grouped(data.point);
}

// ---- UnionTaskUIView

void UnionTaskUIView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::selfUnionToken;
  UnionTaskComp& pane = *contentPane;
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.renownBtn->clicked.Add(this, [this] { ExplainRenown(); });
  pane.toggleGroup->chosen.Add(this, [this](int page) {
    PlaySound(kTabSound);
    ShowPage(page);
  });
  taskRows_ = SimpleScroller<UnionTaskItem>(pane.taskList, 0);
  taskRows_.setItemRenderer([this](int index, UnionTaskItem* row) { row->SetData(tasks_[size_t(index)]); });
  renownRows_ = SimpleScroller<UnionRenownItem>(pane.renownList, 0, 6);
  // The ranking is shown in the order it came in: index 0 is place 1.
  renownRows_.setItemRenderer(
      [this](int index, UnionRenownItem* row) { row->SetData(ranks_[size_t(index)], index + 1); });
  User().onUnionDetail.Add(&pane, [this] { AskForRanks(); });  // one of them may have left
}

void UnionTaskUIView::onShown() {
  // Settles what hasNewTaskData put off while the window was closed. The list is asked for even if
  // nothing was marked.
  User().union_needRequest_Task = 0;
  Trigger(Events::UNION_REQUEST_TASKLIST);
  // Draws what the store holds now, without waiting for the answer to the question above.
  ShowAgain();
}

// Whoever comes for a task the next time finds them, from the first one on, also when he has looked at the renown.
void UnionTaskUIView::onHide() { page_ = kTasks; }

bool UnionTaskUIView::ShowAgain() {
  Refresh();
  contentPane->toggleGroup->Select(page_, true);
  ShowPage(page_);
  return true;
}

void UnionTaskUIView::ShowPage(int page) {
  page_ = page;
  // One page is on at a time; a number without a page would switch them all off.
  for (size_t i = 0; i < contentPane->pages.size(); ++i) contentPane->pages[i]->SetActive(int(i) == page);
  ShowRanks();
  AskForRanks();
}

void UnionTaskUIView::AskForRanks() {
  // The test stands here so that callers need not know which page is open. A ranking nobody looks
  // at is not asked for; ShowPage comes by here when he turns to it.
  if (isShowing && page_ == kRenown) Trigger(Events::UNION_REQUEST_TASKRANKLIST);
}

void UnionTaskUIView::Refresh() {
  UnionTaskComp& pane = *contentPane;
  tasks_ = User().UnionTaskList();
  // The list has to be replaced before the count is set, since the rows index into it and a count
  // ahead of it would reach past its end.
  taskRows_.setCount(int(tasks_.size()));
  int points = User().unionTaskPoint;
  // Keeps the new points and compares the old ones: from 40 to 55 the ranking is asked for, at 55
  // again it is not.
  if (std::exchange(points_, points) != points) AskForRanks();
  // Null when no further level is configured: the bar is then full and the points stand alone.
  // Otherwise 150 points of 200 give 0.75 and "150 / 200".
  const auto* next = UnionTaskPopularityConfigManager::inst()->GetConfig(User().unionTaskLevel + 1);
  pane.levelTx->text = ToText(User().unionTaskLevel);
  pane.renown->SetValue(next ? float(points) / float(std::max(1, next->need_point_num)) : 1, true);
  pane.renownTx->text =
      next ? Concat(Grouped(points), " / ", Grouped(next->need_point_num)) : Grouped(points);
  pane.boardCountdown->CountTo(ServerNow() + User().unionTaskRefreshTime());
}

void UnionTaskUIView::ExplainRenown() {
  // The level reached counts here, not the next one as for the bar. Without an entry for it the
  // text names 0.
  const auto* level = UnionTaskPopularityConfigManager::inst()->GetConfig(User().unionTaskLevel);
  CommonTipsView::Explain(LocalText("本周的声望"),
                          LocalText("下周一，这周的声望会给联盟带来{0}联盟资金，用于研究。",
                                    {Grouped(level ? level->reward_point_num : 0)}),
                          contentPane->renownBtn->GetNode(), [] { Tell("ShowUI_UnionWealUIView"); });
}

void UnionTaskUIView::ShowRenown(const std::vector<OneUnionRankData>& list) {
  // Kept whichever page is open, so that ShowPage can draw the last known ranking before a new one
  // arrives.
  ranks_ = list;
  ShowRanks();
}

void UnionTaskUIView::ShowRanks() {
  constexpr size_t kFew = 4;
  renownRows_.setCount(int(ranks_.size()));
  // The cup shows beside up to four rows, also with none, and goes away with the fifth.
  contentPane->cup->SetActive(ranks_.size() <= kFew);
}

}  // namespace game
