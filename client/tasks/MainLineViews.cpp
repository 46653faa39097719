/*
 * Shows the player his current task: a strip with a progress ring, a pop-up with the rewards, and
 * goods that float upwards. Both views draw from the record that MainLineDataProxy holds and leave
 * it unchanged; setTaskData fetches it anew at each call. A tap on the strip sends an event, to
 * claim the reward or to ask for the pop-up, whose go button hides it and starts the jump through
 * GoOperationManager. The strip view also steers the finger and remembers words not yet read, so
 * that ShowAgain can bring both back after a disposal.
 */
#include "client/tasks/MainLineViews.h"

#include "client/config/ExploreConfig.h"
#include "client/config/GameFacts.h"
#include "client/config/ShopConfig.h"
#include "client/core/EffectManager.h"
#include "client/core/EventController.h"
#include "client/core/Logger.h"
#include "client/core/TimeUtils.h"
#include "client/localisation/LanguageManager.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/steps/GoOperationManager.h"
#include "client/stores/ExploreDataProxy.h"
#include "client/stores/UserDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/ViewPrefabName.h"

namespace game {
namespace {

using Tasks = GameEventType::MainlineTaskEvent;

constexpr Color kDoneColor{0.72f, 1, 0.54f, 1};

struct Progress {
  int64_t done = 0, total = 1;
  // The casts come before the division, since whole numbers would give 0 for everything short of
  // the goal. 30 of 120 gives 0.25, 150 of 120 is cut to 1, and a total of 0 or less counts as
  // full.
  float Share() const { return total > 0 ? std::clamp(float(done) / float(total), 0.0f, 1.0f) : 1; }
};

// Levels count by all the experience that they take.
Progress ProgressOf(const MainlineData& data) {
  if (data.cfg->task_type == int(MainTaskType::kPlayerLevel)) {
    // If GetExpVal gives 900 for his level and 1500 for the wanted one, 300 experience within the
    // level makes 1200 of 1500, a share of 0.8.
    auto* levels = ShopkeeperUpconfigManager::inst();
    const PlayerData& player = *User().playerData;
    return {levels->GetExpVal(int(player.level)) + player.CurrExp, levels->GetExpVal(data.limit)};
  }
  if (data.cfg->task_type == int(MainTaskType::kAreaLevel)) {
    int area = data.cfg->condition_id;
    auto* levels = ExploreInstanceLvConfigManager::inst();
    auto group = ExploreDataProxy::inst()->GetGroupDataByGroupId(area);
    // An area without a group record counts as level 1 with no experience.
    int64_t done = levels->GetExpByCurLevel(group ? group->groupData.level : 1, area) +
                   (group ? group->groupData.exp : 0);
    return {done, levels->GetExpByCurLevel(data.limit, area)};
  }
  return {data.param, data.limit};
}

// An answer may come, or the screen may turn, while the player designs his shop or deals with somebody.
bool IsAside() {
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  return (design && design->isDesigning()) || GUIManager::GetViewIsShowingByViewID(ViewPrefabName::ShopperUI);
}

}  // namespace

// ---- MainLinePrefabItem

void MainLinePrefabItem::setData(int itemId, int64_t count) {
  constexpr float kRise = 300, kRiseSeconds = 0.8f, kFadeSeconds = 0.35f;
  const itemConfig* row = ItemconfigManager::inst()->GetConfig(itemId);
  if (!row) {
    LogError("在item表中没有找到id是", itemId, "的数据");
    // The node destroys itself when its item is unknown, so the caller must not rely on it after
    // setData.
    return GetNode()->Destroy();
  }
  icon->SetSprite(row->atlas, row->icon);
  descText->text = LocalText("{0} x{1}", {LocalText(row->name), Grouped(count)});
  GetNode()->SetActive(true);
  // The rise starts from wherever the caller has put the node: from y -80 it goes to 220.
  float height = GetNode()->GetBox()->Position().y + kRise;
  Tween::MoveBox(GetNode(), {kKeep, height}, kRiseSeconds).OnEnd(this, [this] {
    Tween::Fade(icon->iconImage(), 0, kFadeSeconds);
    // Both fades take equally long, so the end of this one is enough to destroy the node.
    Tween::Fade(descText, 0, kFadeSeconds).OnEnd(this, [this] { GetNode()->Destroy(); });
  });
}

// ---- MainLineTaskView

void MainLineTaskView::onInit() {
  hideTaskContent();
  setFingerActive(false);
  // The template for setFloatPrefabPlay stays hidden; its copies switch themselves on in setData.
  contentPane->prefab->GetNode()->SetActive(false);
  contentPane->dialog->GetNode()->SetActive(false);
  contentPane->dialog->onEnd.Add(this, [this] {
    // Words that have been read must not come back in ShowAgain.
    said_.clear();
    contentPane->dialog->GetNode()->SetActive(false);
  });
  contentPane->taskBtn->clicked.Add(this, [this] { OnTap(); });
  // The strip is as high as its words.
  LanguageManager::inst()->ChangeLangeuageEvent.Add(contentPane, [this] {
    // setTaskData may switch a hidden strip on, so a hidden one is left alone until the next call.
    if (contentPane->contentCanvas->ActiveSelf()) setTaskData(false);
  });
}

void MainLineTaskView::onShown() {
  setTaskData(false);
  setTimerReset(true);
}

void MainLineTaskView::setTaskData(bool needPlayeAnim) {
  MainLineDataProxy* line = MainLineDataProxy::inst();
  if (!HasMainLine() || line->MainTaskIsAllOver()) return hideTaskContent();
  data = line->Data();
  // A missing record or config leaves the strip as it was, while the end of the main line hides
  // it.
  if (!data || !data->cfg) return;
  MainLineTaskComp& pane = *contentPane;
  pane.contentCanvas->SetActive(!IsAside());
  bool isDone = data->state != EMainTaskState::Idle;
  pane.taskText->text = LocalText(data->cfg->des);
  pane.taskText->color = isDone ? kDoneColor : Color();
  // Texts of more than two lines become smaller.
  constexpr float kHighest = 82, kEdge = 30;
  // A text 50 high gives a strip of 80; one of 120 is cut to 82 and gives 112.
  float height = std::min(pane.taskText->PreferredHeight(), kHighest) + kEdge;
  for (Node* back : {pane.bgRect.Get(), pane.bgLgRect.Get()})
    back->GetBox()->SetSize({pane.bgRect->GetBox()->Size().x, height});
  if (!isDone) pane.taskIcon->SetSprite(data->cfg->atlas, data->cfg->icon);
  pane.taskIcon->GetNode()->SetActive(!isDone);
  pane.bgIcon->SetSprite("mainline_atlas", isDone ? "zhuxian_jinduneirong2" : "zhuxian_jinduneirong1");
  for (Node* glow : {pane.gouImg.Get(), pane.bgLgIcon.Get(), pane.circleLgIcon.Get()})
    glow->SetActive(isDone);
  // A finished task fills the ring whatever its numbers say.
  FillRing(isDone ? 1 : ProgressOf(*data).Share(), needPlayeAnim);
}

void MainLineTaskView::FillRing(float share, bool animated) {
  constexpr float kSeconds = 0.5f;
  Image* ring = contentPane->taskSchedule;
  // An older fill that still runs would go on overwriting the new value.
  Tween::Kill(ring);
  if (!animated) {
    ring->fill = share;
    return;
  }
  Tween::Value(ring, ring->fill, share, kSeconds, [ring](float value) {
    ring->fill = value;
  }).OnEnd(this, [this] { playeEffect(); });
}

// A sparkle where the ring ends: on a diamond, clockwise from the top.
void MainLineTaskView::playeEffect() {
  constexpr int kSparkle = 3010;
  Image* ring = contentPane->taskSchedule;
  // Each quarter of the ring is one edge of the diamond. A fill of 0.625 gives 2.5, hence (-0.5,
  // -0.5), the middle of the lower left edge; with an Area().w of 130 the radius is 50 and the
  // sparkle lies 25 left of and 25 below the centre.
  float quarter = ring->fill * 4;
  Vec2 place = quarter <= 1   ? Vec2{quarter, 1 - quarter}
               : quarter <= 2 ? Vec2{2 - quarter, 1 - quarter}
               : quarter <= 3 ? Vec2{2 - quarter, quarter - 3}
                              : Vec2{quarter - 4, quarter - 3};
  float radius = ring->Area().w / 2 - 15;
  EffectManager::inst()->Spawn(kSparkle, {}, engine::Bind(ring, [ring, place, radius](GameEffect* effect) {
                                 Node* node = effect->GetNode();
                                 node->SetActive(true);
                                 node->SetParent(ring->GetNode()->Parent(), false);
                                 node->SetLayer(ring->GetNode()->Layer(), true);
                                 node->SetPosition(ring->GetNode()->Position() + Vec3(place * radius));
                               }));
}

void MainLineTaskView::newTaskPlayAnim() {
  constexpr float kOutside = -600, kSeconds = 0.8f;
  setTaskData(false);
  Node* content = contentPane->contentCanvas;
  // A slide that still runs is brought to its end before x is read; otherwise a place halfway in
  // would become the new resting place.
  Tween::Complete(content);
  float place = content->GetBox()->Position().x;
  Tween::MoveBox(content, {place, kKeep}, kSeconds).From(Vec2{kOutside, kKeep});
}

void MainLineTaskView::setTimerReset(bool state) {
  if (state) contentPane->finger->setTargetTrans(contentPane->taskBtn->GetNode(), false);
  contentPane->finger->setBoolState(state);
}

bool MainLineTaskView::IsLeading() {
  // After setTimerReset(true) the target is the task button, so this is false until another target
  // is set.
  return contentPane->finger->isUpdateRefreshFinger &&
         contentPane->finger->targetTrans != contentPane->taskBtn->GetNode();
}

void MainLineTaskView::setTargetTransform(Node* target, bool needSetPosImmediately) {
  contentPane->finger->setTargetTrans(target, needSetPosImmediately);
}

void MainLineTaskView::setDialogData(const std::string& talkStr) {
  if (!contentPane->dialog) return LogError("主线任务的对话组件是空的");
  // ShowAgain passes said_ itself, which this assignment leaves intact.
  said_ = talkStr;
  contentPane->dialog->setData(talkStr);
}

void MainLineTaskView::beforeDispose() {
  // This has to be read while the finger still has its target; ShowAgain uses the answer later.
  wasLeading_ = IsLeading();
  if (!contentObject->ActiveSelf()) said_.clear();  // to a player who has left
}

// What the finger showed has a new place, or has been made anew.
bool MainLineTaskView::ShowAgain() {
  if (!said_.empty()) setDialogData(said_);
  // The old target may be gone with its screen, so the operation looks for it again instead of
  // reusing the node.
  if (wasLeading_) GoOperationManager::inst()->RepeatOperation();
  return true;
}

void MainLineTaskView::setFloatPrefabPlay(int itemId, int64_t count) {
  Node* space = contentPane->prefabTrans;
  // Counted before the copy is added, with one child left out: 3 children and a height of 60 put
  // the new copy 120 lower.
  int rising = space->ChildCount() - 1;  // it begins below those
  Node* copy = contentPane->prefab->GetNode()->Copy(space);
  Box& box = *copy->GetBox();
  box.SetPosition(box.Position() - Vec2{0, box.Size().y * float(rising)});
  // This comes after the placing, because setData reckons the rise from the present position and
  // may destroy the copy.
  copy->Get<MainLinePrefabItem>()->setData(itemId, count);
}

void MainLineTaskView::OnTap() {
  if (!data || !data->cfg) return;
  constexpr const char* kStates[] = {"", "Idle", "CanReward", "Rewarded"};
  Logger::Debug("当前任务id是", data->cfg->id, "   他当前的状态是", kStates[int(data->state) & 3]);
  // Other states, a rewarded task included, open the pop-up.
  if (data->state == EMainTaskState::CanReward) return Trigger(Tasks::REQUESTMAINLINEREWARD);
  Trigger(Tasks::SHOWMAINLINEINFOUI, data);
}

// ---- MainLineRewardItem

void MainLineRewardItem::Awake() {
  // The data is read at the click, so the tip fits whatever setData stored last.
  selfBtn->clicked.Add(
      this, [this] { Trigger(GameEventType::CommonEvent::COMMONTIPS_SETINFO, data, selfBtn->GetNode()); });
}

void MainLineRewardItem::setData(const OneRewardItem& _data) {
  data = {_data.itemId, _data.count, _data.quality, _data.itemType};
  RewardLooks looks = LooksOf(data);
  icon->SetSprite(looks.atlas, looks.icon, looks.outline);
  nameText->text = ItemName(data);
  numText->text = Grouped(_data.count);
}

// ---- MainLineTaskInfoView

void MainLineTaskInfoView::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::all;
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
  contentPane->goBtn->clicked.Add(this, [this] {
    hide();
    // The task is asked for anew, as the current one may no longer be the one that the pop-up was
    // filled with.
    if (auto task = MainLineDataProxy::inst()->Data(); task && task->cfg)
      GoOperationManager::inst()->StartMainline(task->cfg->id);
  });
}

void MainLineTaskInfoView::setData(const std::shared_ptr<MainlineData>& mainLineData) {
  if (!mainLineData || !mainLineData->cfg) return;
  data = mainLineData;
  MainLineTaskInfoComp& pane = *contentPane;
  // What to do, and smaller how.
  std::string words = Replace(LocalText(data->cfg->des_2), "\\n", "\n");
  pane.descText->text = Concat(Replace(words, "\n", "\n<size=34>"), "</size>");
  constexpr float kLeast = 0.05f;
  bool isDone = data->state != EMainTaskState::Idle;
  Progress progress = isDone ? Progress{1, 1} : ProgressOf(*data);
  // The bar keeps a sliver at the start: at 0 of 20 it stands at 0.05 while the text still says
  // 0/20.
  pane.shceduleSlider->SetValue(std::max(progress.Share(), kLeast), true);
  pane.scheduleText->text =
      isDone ? LocalText("完成") : Concat(Grouped(progress.done), "/", Grouped(progress.total));
  // With 5 slots and 2 rewards the last 3 slots are hidden; rewards beyond the slots are not
  // shown.
  for (size_t i = 0; i < pane.allRewards.size(); ++i) {
    bool isUsed = i < data->rewards.size();
    pane.allRewards[i]->GetNode()->SetActive(isUsed);
    if (isUsed) pane.allRewards[i]->setData(data->rewards[i]);
  }
}

}  // namespace game
