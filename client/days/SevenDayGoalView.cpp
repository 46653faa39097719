/*
 * Shows the seven days as tabs, with the goals of the chosen day as rows and the day's own prize
 * beside them. A change of tab runs typeSelectedChange, which fetches the day and either refuses
 * it or passes it to ShowDay, and that fills the rows and the prize. curData, curIndex and tasks
 * hold what is on display and are shared by these steps. Fresh data enters through RefreshData,
 * which draws the same tab again.
 */
#include "client/days/SevenDayGoalView.h"

#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using State = ESevenDayTaskState;

}  // namespace

void SevenDayGoalView::onInit() {
  isShowResPanel = false;
  SevenDayGoalComp& pane = *contentPane;
  pane.group->OnSelectedIndexValueChange = [this](int index) { typeSelectedChange(index); };
  for (size_t i = 0; i < pane.toggleItems.size(); ++i)
    for (Text* label : {pane.toggleItems[i]->lableText_off.Get(), pane.toggleItems[i]->lableText_on.Get()})
      label->text = LocalText("第{0}天", {Grouped(i + 1)});
  rows_ = SimpleScroller<SevenDayTaskItem>(pane.scrollView, 1);
  rows_.setItemRenderer([this](int index, SevenDayTaskItem* row) { listitemRenderer(index, row); });
  pane.closeBtn->clicked.Add(this, [this] { hide(); });
  pane.rewardTrans->clicked.Add(this, [this] { TakeReward(); });
  pane.rewardBtn->clicked.Add(this, [this] {
    // The tip shows commonData, which setCurDateData fills for the day on display. Once the prize
    // is taken the tap does nothing.
    if (curData && curData->listState != State::Rewarded)
      Trigger(GameEventType::CommonEvent::COMMONTIPS_SETINFO, commonData, contentPane->tipsTrans.Get());
  });
}

void SevenDayGoalView::onShown() {
  constexpr int kFirstOfLateDays = 3;
  // Before the first answer curDay is 0 and counts as day 1, so the first tab is chosen. From day
  // 3 on the row of tabs is scrolled to its other end: day 2 gives 0, day 3 gives 1.
  int today = std::max(1, SevenDays().curDay);
  setDayToggleData();
  contentPane->group->OnEnableMethod(today - 1);
  contentPane->toggleRect->SetPosition({today >= kFirstOfLateDays ? 1.0f : 0.0f, 1});
}

void SevenDayGoalView::RefreshData() {
  // Until data has come the window stands on a makeshift first tab. The first answer therefore
  // starts over with today's tab, while later ones keep the tab that the player chose.
  if (!curData && SevenDays().curDay) return onShown();  // the first answer
  setDayToggleData();
  typeSelectedChange(contentPane->group->selectedIndex());
}

void SevenDayGoalView::JumpTarget(int targetId) {
  const SevenDayTaskConfigData* goal = SevenDayTaskConfigManger::inst()->GetConfig(targetId);
  if (!goal) return;
  // Days count from 1 and tabs from 0, so a goal of day 4 selects tab 3. The search below relies
  // on the tab change having refilled tasks; if the goal is not among them, the list is not
  // scrolled.
  contentPane->group->SetselectedIndex(goal->day - 1);
  auto place = std::ranges::find(tasks, targetId, [](auto& task) { return task->id; });
  if (place != tasks.end()) rows_.setItemByIndex(int(place - tasks.begin()));
}

void SevenDayGoalView::setDayToggleData() {
  auto& tabs = contentPane->toggleItems;
  for (size_t i = 0; i < tabs.size(); ++i) {
    auto day = SevenDays().sevenDayDic.find(int(i) + 1);
    tabs[i]->setItemState(day == SevenDays().sevenDayDic.end() ? nullptr : day->second);
  }
}

// The day after today can be looked at before it has come.
void SevenDayGoalView::typeSelectedChange(int index) {
  PlaySound(kTabSound);
  // Set before the day is known to be open. When a locked day is refused, going back to curIndex
  // runs the tab change again, and that brings the former day's data back.
  curData = SevenDays().curDay ? SevenDays().GetDataByDayIndex(index + 1) : nullptr;
  int today = SevenDays().curDay;
  // On day 2 the tab of day 3 may be opened though it is locked, while day 4 is refused.
  if (curData && curData->listState == State::NotUnlock && index + 1 != today + 1) {
    ShowRefusal("第{0}天解锁", {Grouped(index + 1)});
    // Where no other day is open there is nowhere to go back to.
    if (curIndex != index) return contentPane->group->SetselectedIndex(curIndex);
  }
  ShowDay(index);
}

void SevenDayGoalView::ShowDay(int index) {
  // Compared before curIndex is overwritten. The list returns to the top for another day, but a
  // refresh of the same day leaves it where the player had scrolled.
  bool isAnother = curIndex != index;
  curIndex = index;
  // Has to be replaced before the count is set, because listitemRenderer looks its rows up in
  // tasks by index.
  tasks = curData ? curData->sevenDayList() : std::vector<std::shared_ptr<SevenDayGoalSingle>>();
  SetListItemTotalCount(int(tasks.size()));
  if (isAnother) rows_.setItemByIndex(0);
  setCurDateData();
}

void SevenDayGoalView::SetListItemTotalCount(int count) {
  listItemCount = std::max(0, count);
  rows_.setCount(listItemCount);
}

void SevenDayGoalView::listitemRenderer(int index, SevenDayTaskItem* row) {
  row->onUpdateItem(index);
  row->setData(tasks.at(size_t(index)));
}

void SevenDayGoalView::setCurDateData() {
  SevenDayGoalComp& pane = *contentPane;
  const SevenDayAwardConfigData* row = curData ? curData->cfg : nullptr;
  for (Node* part : {pane.rewardBtn->GetNode(), pane.rewardTrans->GetNode()}) part->SetActive(row != nullptr);
  if (!row) {  // before the first answer
    pane.nameText->text = LocalText("正在加载......");
    for (Text* text : {pane.listDescText.Get(), pane.descText.Get(), pane.promptText.Get()}) text->text = "";
    return;
  }
  // The comparison for a taken prize relies on the order of the enum: whatever follows Rewarded
  // counts as taken as well.
  State state = curData->listState;
  // Also once all days are over: whoever takes the last reward still looks at them.
  bool isLocked = state == State::NotUnlock, waits = state == State::CanReward,
       isTaken = state >= State::Rewarded;
  commonData = CommonRewardData(row->reward, row->reward_number, 1, row->type);
  pane.nameText->text = LocalText(row->title);
  pane.listDescText->text = LocalText(row->slogan);
  pane.rewardNumText->text = GiftCount(row->reward_number);
  ShowGift(pane.rewardIcon, row->type, row->reward);
  pane.tuzhiImg->SetActive(row->type == CommonRewardData::kDrawingItem);
  pane.lockImg->SetActive(isLocked);
  pane.gouImg->SetActive(isTaken);
  pane.effectObj->SetActive(waits);
  GUIHelper::SetUIGray(pane.rewardBtn->GetNode(), isLocked || isTaken);

  // While goals are still open the button is visible but grey. A tap then reaches TakeReward,
  // which explains what is missing.
  pane.rewardTrans->GetNode()->SetActive(waits || state == State::Doing);
  GUIHelper::SetUIGray(pane.rewardTrans->GetNode(), state == State::Doing);
  pane.btnIcon->SetSprite("__common_1", waits ? "icon_lvse" : "icon_huise");
  pane.rewardBtnText->text = LocalText(isTaken ? "已领取" : "领取");
  pane.promptText->GetNode()->SetActive(isLocked || isTaken);
  pane.promptText->text = LocalText(isLocked ? "未开启" : "已领取");
  pane.promptText->color = GUIHelper::GetColorByColorHex(isLocked ? "#ffffff" : "#7deb60");

  // Goals in either rewarded state count as done: two Rewarded and one VIPRewarded out of five
  // read 3/5.
  int done = curData->GetCountByState(State::Rewarded) + curData->GetCountByState(State::VIPRewarded);
  pane.descText->text = isLocked
                            ? LocalText("未解锁")
                            : Concat(LocalText("今日试炼已完成 "), done, "/", curData->sevenDayDic.size());
  pane.descText->color = GUIHelper::GetColorByColorHex(isLocked ? "#ff3e3e" : "#ffffff");
}

void SevenDayGoalView::TakeReward() {
  if (!curData) return;
  // Takes in each state up to Doing in the enum's order. A prize already taken passes both tests
  // and nothing is sent.
  if (curData->listState <= State::Doing) return ShowRefusal("成功获取当日所有奖励可领取大奖");
  if (curData->listState == State::CanReward)
    Trigger(GameEventType::SevenDayGoalEvent::REQUEST_SEVENDAYLISTAWARD, curData->id);
}

}  // namespace game
