/*
 * Fills the rows, boxes and pop-ups of the daily tasks from the data that the user store holds,
 * and turns taps into events. Data flows one way: a caller hands over a task or box, the widget
 * keeps the shared pointer and draws it, and a tap sends the id from that pointer onward instead
 * of changing the data. Handlers therefore check the pointer first, since a row that is cooling
 * down or cleared has none. Limits such as the refreshes left or the VIP state are read from the
 * store at the moment of drawing or tapping, so a widget must be filled again to show a change.
 */
#include "client/tasks/DailyTaskWidgets.h"

#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/TimeUtils.h"
#include "client/core/Tips.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/CommonReward.h"
#include "client/ui/GUIHelper.h"

namespace game {
namespace {

using DayEvents = GameEventType::TaskEvent;
using Box = OneActiveReward;

const itemConfig* ItemOf(int id) { return ItemconfigManager::inst()->GetConfig(id); }

}  // namespace

// ---- DailyTaskItem

void DailyTaskItem::Awake() {
  refreshBtn->clicked.Add(this, [this] {
    if (data) Trigger(GameEventType::SHOWUI_MSGBOXCOM_TASK, data->taskId);
  });
  getAwardBtn->clicked.Add(this, [this] {
    // While the store says that a task animation is running, a claim is refused with a hint, and
    // no reward request is triggered.
    if (User().task_isUiAnimShow) return ShowRefusal("您点的太快了，稍微等一下");
    if (data) Trigger(DayEvents::TASK_REWARD_DATALIST, data->taskId);
  });
}

void DailyTaskItem::ShowLook(Node* look) {
  // Exactly the part that equals look becomes active, so the three states can't overlap, whatever
  // was shown before.
  for (Node* one : {unfinishedComp.Get(), finishedComp.Get(), countDownComp.Get()})
    one->SetActive(one == look);
  // The reward picture is shared by the unfinished and finished looks and has no meaning during
  // the wait, so its parent goes with them.
  rewardImg->GetNode()->Parent()->SetActive(look != countDownComp);
}

void DailyTaskItem::ShowItemContent(const std::shared_ptr<TaskData>& shown) {
  // Null leaves the row as it was; ClearData is the way to empty it.
  if (!shown) return;
  GetNode()->SetActive(true);
  data = shown;
  if (const itemConfig* reward = ItemOf(data->rewardId)) rewardImg->SetSprite(reward->atlas, reward->icon);
  diamondCountTxt->text = "+" + Grouped(data->reward_number);
  // Gray at 0 refreshes. The tap handler does not look at this number; the message box it leads to
  // shows the countdown instead of the question.
  GUIHelper::SetUIGray(refreshBtn->GetNode(), !User().task_refreshNumber);
  bool isDone = data->taskState == OneDailyTask::kDone;
  ShowLook(isDone ? finishedComp : unfinishedComp);
  (isDone ? finishGoodsIcon : goodsImg)->SetSprite(data->atlas, data->icon);
  (isDone ? finishedTaskNameTxt : unFinishedTaskNameTxt)->text = User().GetTaskName(*data, false);
  // A goal of 0 or less counts as reached, which also avoids the division: 3 of 12 gives 0.25, 3
  // of 0 gives 1.
  float share = data->parameter_2 > 0 ? float(data->parameter_1) / float(data->parameter_2) : 1;
  (isDone ? finished_progressBar : unfinished_progressBar)->SetValue(share, true);
  (isDone ? finished_progressTxt : unfinished_progressTxt)->text =
      Concat(Grouped(data->parameter_1), "/", Grouped(data->parameter_2));
}

void DailyTaskItem::ShowTaskCooling() {
  // Has to come first: it drops the old task, so that both buttons do nothing during the wait, but
  // it also hides the row and stops the countdown, which the next lines bring back.
  ClearData();
  GetNode()->SetActive(true);
  ShowLook(countDownComp);
  remainingCoolingTxt->CountTo(User().task_nextEnd.Time());
}

void DailyTaskItem::ClearData() {
  data = nullptr;
  remainingCoolingTxt->Stop();
  GetNode()->SetActive(false);
}

Tween DailyTaskItem::Exit() {
  constexpr float kOutside = 1600, kSeconds = 0.2f;
  return Tween::MoveBox(GetNode(), {kOutside, kKeep}, kSeconds);
}

// ---- NoobTaskItemComp

void NoobTaskItemComp::ShowItemContent(const std::shared_ptr<TaskData>& shown) {
  if (!shown) return;
  data = shown;
  // The new data is kept even for a done task; just the ring is left alone.
  if (data->taskState == OneDailyTask::kDone) return;
  int wanted = data->parameter_2;
  // Capped at a full ring: 3 of 4 gives 0.75 and 5 of 4 gives 1. Unlike in the daily row, a goal
  // of 0 leaves the ring empty.
  progressCircle->fill = wanted > 0 ? std::min(1.0f, float(data->parameter_1) / float(wanted)) : 0;
}

// ---- DailyTaskLivenessItem

void DailyTaskLivenessItem::Awake() {
  boxBtn->clicked.Add(this, [this] { onButtonClick(); });
}

void DailyTaskLivenessItem::Clear() {
  _data = nullptr;
  GetNode()->SetActive(false);
}

void DailyTaskLivenessItem::SetData(const std::shared_ptr<ActiveRewardBoxData>& data, float sliderLength) {
  if (!data) return Clear();
  _data = data;
  // A box the user may not open is hidden, yet _data is already stored.
  if (!data->config || !User().MayOpen(*data->config)) return GetNode()->SetActive(false);
  bool isForVips = data->config->vip_on;
  img_Vip->SetActive(isForVips);
  if (const itemConfig* reward = ItemOf(data->config->reward1_id)) {
    icon->SetSprite(reward->atlas, reward->icon);
    tx_num->text = LocalText("x{0}", {ToText(data->config->reward1_num)});
  }
  bool canOpen = data->state == Box::kClaimable;
  alreadyGetObj->SetActive(data->state == Box::kClaimed);
  canGetVFXObj->SetActive(canOpen);
  // The order of the cases matters: a claimable box gets the claim background even if it is for
  // VIPs, and the VIP look applies in the other states.
  bg_icon->SetSprite("task_atlas", canOpen     ? "renwu_lvselingqu"
                                   : isForVips ? "zhuejiemian_buffzhuti"
                                               : "zhuejiemian_gongnengdi2");
  constexpr Vec2 kSize{111.3f, 110.6f}, kLarge{136.8f, 133.6f};
  bg_icon->GetNode()->GetBox()->SetSize(canOpen ? kLarge : kSize);
  GUIHelper::SetUIGrayColor(bg_icon->GetNode(), data->state == Box::kClaimed ? 0.5f : 1, 1, true);
  needPointText->text = ToText(data->config->need_point);
  // The box stands on the bar in proportion to its points: 60 of 120 on a bar of length 500 lands
  // at 250. The lower bound of 1 keeps an end of 0 from dividing by zero.
  float share = float(data->config->need_point) / float(std::max(1, User().task_activePointEnd));
  GetNode()->GetBox()->SetPosition({share * sliderLength, 0});
  GetNode()->SetActive(true);
}

void DailyTaskLivenessItem::onButtonClick() {
  if (!_data || !_data->config) return;
  if (_data->state == Box::kClaimable) {
    // Asked again at the tap, because the right to open the box may have ended since SetData drew
    // it. In that case the player gets the reason and the box disappears.
    if (User().MayOpen(*_data->config))
      return Trigger(DayEvents::TASK_GETLIVENESSBOXAWARD, _data->active_task_id);
    ShowRefusal("你的VIP已过期或等级不足，无法领取");
    return GetNode()->SetActive(false);
  }
  // A closed box previews its first reward as a tip. For a claimed one reward stays null, and the
  // tap has no effect.
  const itemConfig* reward = _data->state == Box::kClosed ? ItemOf(_data->config->reward1_id) : nullptr;
  if (reward)
    Trigger(GameEventType::CommonEvent::COMMONTIPS_SETINFO,
            CommonRewardData(reward->id, _data->config->reward1_num, reward->property, reward->type),
            icon->GetNode());
}

// ---- DailyTaskBoxAwardDesPanel

void DailyTaskBoxAwardDesPanel::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::ignore;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->randomAwardBtn->clicked.Add(this, [this] { onRandomAwardBtnClick(); });
  contentPane->randomAwardBgBtn->clicked.Add(this, [this] { onRandomAwardBgBtnClick(); });
}

void DailyTaskBoxAwardDesPanel::onRandomAwardBtnClick() { ShowRandomAwards(true); }
void DailyTaskBoxAwardDesPanel::onRandomAwardBgBtnClick() { ShowRandomAwards(false); }

void DailyTaskBoxAwardDesPanel::ShowRandomAwards(bool isShown) {
  // The background button is active just while the list is, so a tap on it closes the list.
  contentPane->randomAwardBgBtn->GetNode()->SetActive(isShown);
  contentPane->ramdomAwardShowObj->SetActive(isShown);
}

void DailyTaskBoxAwardDesPanel::SetData(Node* boxTf, int activeTaskId) {
  DailyTaskBoxAwardDesPanelComp& pane = *contentPane;
  if (boxTf) GUIHelper::PlaceBeside(pane.boxDesTf, pane.boxBgTf, boxTf);
  auto box = User().GetActiveRewardBoxData(activeTaskId);
  if (!box || !box->config) return;
  auto show = [](int item, int count, GUIIcon* icon, Text* number, Text* name) {
    const itemConfig* row = ItemOf(item);
    // An unknown item leaves the icon and both texts as they were.
    if (!row) return;
    icon->SetSprite(row->atlas, row->icon);
    number->text = LocalText("X{0}", {ToText(count)});
    name->text = LocalText(row->name);
  };
  const ActiveTaskConfig& row = *box->config;
  show(row.reward1_id, row.reward1_num, pane.awardIcon_1, pane.tx_awardCount_1, pane.tx_awardName_1);
  show(row.reward2_id, row.reward2_num, pane.awardIcon_2, pane.tx_awardCount_2, pane.tx_awardName_2);

  std::string chances;
  // One line per award with a known item, with the chance rounded to whole percents: 0.125 becomes
  // 13. The line break goes before a line, not after it, so the text has none at its end.
  for (const ActiveRewardData& award : box->randomAwards)
    if (award.itemConfig)
      chances +=
          Concat(chances.empty() ? "" : "\n", LocalText(award.itemConfig->name), " ",
                 LocalText("X{0}", {ToText(award.num)}), "  ", Percent(std::round(award.probability * 100)));
  pane.ramdomAwardShowTx->text = chances;
  // Without random awards there is nothing to unfold, so the button goes too. The list starts
  // folded on each filling, even if it was open for the box before.
  pane.randomAwardBtn->GetNode()->SetActive(!chances.empty());
  ShowRandomAwards(false);
}

// ---- TaskMsgBoxView

void TaskMsgBoxView::onInit() {
  contentPane->waitTxt->pattern = "刷新机会用尽，下次倒计时：{0}";
  contentPane->refresh_OK_Btn->clicked.Add(this, [this] {
    // task_id is the one from the latest setComMsgText, so a refilled box replaces the task it
    // shows now.
    Trigger(DayEvents::TASK_REPLACE_DATALIST, task_id);
    hide();
  });
  for (Button* button :
       {contentPane->closeBtn.Get(), contentPane->refresh_CANCEL_Btn.Get(), contentPane->cd_OK_Btn.Get()})
    button->clicked.Add(this, [this] { hide(); });
}

void TaskMsgBoxView::setComMsgText(int id) {
  task_id = id;
  int left = User().task_refreshNumber;
  MsgBox_TaskComp& pane = *contentPane;
  // For a whole number, left > 0 and left < 1 exclude each other, so one state is shown and the
  // other hidden. IsWaiting reads its answer from cdStateObj, so this switch also decides whether
  // CoolTimeDown refills the box.
  pane.refreshStateObj->SetActive(left > 0);
  pane.cdStateObj->SetActive(left < 1);
  pane.infoNameTxt->text = LocalText("重置任务");
  pane.msgTxt->GetNode()->SetActive(left > 0);
  pane.waitTxt->GetNode()->SetActive(left < 1);
  // Stopped in both cases, since a box that goes from waiting to asking would otherwise keep its
  // old countdown running.
  pane.waitTxt->Stop();
  if (left < 1) return pane.waitTxt->CountTo(User().task_refreshEnd.Time());
  pane.msgTxt->text = LocalText("您还有{0}次刷新机会，确定要刷新当前的这个任务吗？", {Grouped(left)});
}

}  // namespace game
