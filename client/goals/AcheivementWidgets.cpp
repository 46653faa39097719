/*
 * Fills the two widgets of the achievement window, a row of the list and a stage of the road. Each
 * keeps the record it was last given and answers a tap by raising an event with that record's id
 * or its rewards; nothing is granted here. A row is filled by setData, which ends in setState, or
 * is given over to a script by ShowScript. A stage takes its config row through setData and its
 * state through refreshData, and its button acts on the state of the last refresh.
 */
#include "client/goals/AcheivementWidgets.h"

#include "client/config/GameFacts.h"
#include "client/config/WorkerConfig.h"
#include "client/core/EventController.h"
#include "client/core/TimeUtils.h"
#include "client/ui/CommonReward.h"
#include "client/ui/GUIHelper.h"

namespace game {
namespace {

using State = EAchievementState;

// In the worker group condition_type is a worker's id and his name is the condition; other groups
// have a text of their own. An unknown worker gives an empty string.
std::string ConditionOf(const AcheivementData& goal) {
  if (goal.group != int(EAchievementType::UnlockWorker)) return LocalText(goal.condition_des);
  const WorkerConfig* worker = WorkerConfigManager::inst()->GetConfig(goal.condition_type);
  return worker ? LocalText(worker->name) : "";
}

}  // namespace

// ---- AcheivementItem

void AcheivementItem::Awake() {
  selfBtn->clicked.Add(this, [this] {
    if (data && data->state == State::Done)
      Trigger(GameEventType::AcheivementEvent::REQUEST_ACHEIVEMENTAWARD, data->id);
  });
}

void AcheivementItem::ShowScript(int row) {
  // Without a record the tap handler and setState do nothing while a script has the row.
  data = nullptr;
  c_obj->SetActive(false);
  lua_obj->SetActive(true);
  if (auto* content = lua_obj->Get<LuaListItem>()) content->SetData(row);
}

void AcheivementItem::setData(const std::shared_ptr<AcheivementData>& shown) {
  if (!shown) return;
  data = shown;
  c_obj->SetActive(true);
  lua_obj->SetActive(false);
  icon->SetSprite(data->atlas, data->icon);
  pointNumText->text = ToText(data->rewardPoints);
  nameText->text = LocalText(data->name);
  descText->text = LocalText(data->desc, {ConditionOf(*data)});
  slider->maximum = float(data->limit);
  slider->SetValue(float(data->process), true);

  auto shorten = [](int64_t number, int decimals) {
    return AbbreviationUtility::AbbreviateNumber(double(number), decimals);
  };
  // 11,000 of 12,000 are not "1万/1万".
  int decimals = shorten(data->limit, 0) == shorten(data->limit, 2) ? 0 : 2;
  // The limit decides for both numbers, so that the two sides of the slash are written with the
  // same precision.
  auto brief = [&](int64_t number) { return shorten(number, decimals); };
  // For this group the limit is not printed: the target reads 1, and the left number comes from
  // the state.
  bool isAllOrNothing = data->group == int(EAchievementType::Furniture3Level);
  std::string target = isAllOrNothing ? "1" : brief(data->limit);
  std::string reached = isAllOrNothing ? data->state == State::Done ? "1" : "0" : brief(data->process);
  // Progress may run past the limit: with 15 of 10 the left side repeats the target.
  scheduleText->text = (data->process > data->limit ? target : reached) + "/" + target;

  // A row filled a second time would otherwise keep the icon of its former goal.
  data->itemCfg ? awardIcon->SetSprite(data->itemCfg->atlas, data->itemCfg->icon) : awardIcon->clear();
  awardNumText->text = ToText(data->rewardNum);
  // Comes last, because a taken award replaces the description written above.
  setState();
}

void AcheivementItem::setState() {
  if (!data) return;
  // The rewarded branch below changes these three, so they are put back first for a row that is
  // filled again.
  gouImg->SetActive(false);
  awardNumText->GetNode()->SetActive(true);
  selfBtn->GetNode()->SetActive(true);
  bool isDone = data->state == State::Done, isRewarded = data->state == State::Rewarded;
  if (data->state == State::NotDoable) return;
  grayImg->SetActive(isRewarded);
  canGetImg->SetActive(isDone);
  slider->GetNode()->SetActive(data->state == State::Doing);
  if (!isDone) normalImg->SetActive(true);
  if (isRewarded) {
    awardNumText->GetNode()->SetActive(false);
    gouImg->SetActive(true);
    selfBtn->GetNode()->SetActive(false);
    descText->text = LocalText("完成");
    return;
  }
  // Only what can be taken looks like a button.
  GUIHelper::SetUIGray(selfBtn->GetNode(), false);
  selfBtn->GetNode()->Get<Image>()->SetEnabled(isDone);
  collectTxt->SetEnabled(isDone);
  Box& box = *selfBtn->GetNode()->GetBox();
  box.SetPosition({box.Position().x, isDone ? 0.0f : -95.0f});
}

// ---- AcheivementAwardItem

void AcheivementAwardItem::Awake() {
  for (Button* button : {selfBtn.Get(), canAwardBtn.Get()})
    button->clicked.Add(this, [this] { onButtonClick(); });
}

// Sets no state: roadState is still that of the former stage until refreshData runs.
void AcheivementAwardItem::setData(const AcheivementRoadConfigData* row) {
  data = row;
  numText->text = ToText(row->need_point);
}

void AcheivementAwardItem::refreshData() {
  auto stage = data ? AcheivementDataProxy::inst()->GetAcheivementRoadDataById(data->id) : nullptr;
  if (!stage) return;
  // The numbers of both enums have to agree: 0 is None, 1 CanReward, 2 Rewarded.
  roadState = K_Acheivement_AwardState(stage->state);
  bool canTake = roadState == K_Acheivement_AwardState::CanReward;
  bool isTaken = roadState == K_Acheivement_AwardState::Rewarded;
  selfBtn->GetNode()->SetActive(!canTake);
  canAwardBtn->GetNode()->SetActive(canTake);
  gouObj->SetActive(isTaken);
  selfBtn->GetNode()->Get<Image>()->color = isTaken ? GUIHelper::GetColorByColorHex("#999999") : Color();
}

void AcheivementAwardItem::onButtonClick() {
  if (!data) return;
  if (roadState == K_Acheivement_AwardState::CanReward)
    return Trigger(GameEventType::AcheivementEvent::REQUEST_ACHEIVEMENTROADAWARD, data->id);
  std::vector<CommonRewardData> rewards;
  // The reward's "type" is passed as the id and the item's as the type. An id of -1 marks an empty
  // slot, so 5 and -1 list one reward.
  for (auto [id, count, type] : {std::tuple(data->reward1_type, data->reward1_num, data->item1_type),
                                 std::tuple(data->reward2_type, data->reward2_num, data->item2_type)})
    if (id != -1) rewards.emplace_back(id, count, 1, type);
  Trigger(GameEventType::CommonEvent::COMMONMORETIPS_SETINFO, rewards, selfBtn->GetNode());
}

}  // namespace game
