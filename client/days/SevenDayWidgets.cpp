/*
 * Fills the widgets of the seven-day goals from the data handed to them, and turns taps into
 * events or messages. A day goes to its tab and its chest; a goal goes to a row, which hands its
 * gifts to three cells. Tabs and rows read the current day and the pass flag from the shared store
 * SevenDays() while they are filled, so they need filling again after either changes. Tests such
 * as >= Rewarded lean on the order of the state enum.
 */
#include "client/days/SevenDayWidgets.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/StaticConstants.h"
#include "client/core/TimeUtils.h"
#include "client/steps/GoOperationManager.h"
#include "client/ui/GUIHelper.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

using Days = GameEventType::SevenDayGoalEvent;
using State = ESevenDayTaskState;

}  // namespace

void ShowGift(GUIIcon* icon, int itemType, int itemId) {
  RewardLooks looks = LooksOf({itemId, 1, 1, itemType});
  icon->SetSprite(looks.atlas, looks.icon, looks.outline);
}

std::string GiftCount(int count) {
  // Counts of 1, 0 or less come out as the infinity sign, so this cannot show a plain x1.
  return count >= 2 ? LocalText("x{0}", {AbbreviationUtility::AbbreviateNumber(count, 3)}) : "∞";
}

// ---- SevenDayToggleItem

void SevenDayToggleItem::setItemState(const std::shared_ptr<SevenDayGoalData>& day) {
  constexpr Vec2 kOpen{36, 6}, kBesideLock{16, 6};
  for (Node* mark : {gouObj.Get(), redPointObj.Get(), lockObj->GetNode()}) mark->SetActive(false);
  // A null day counts as locked, so the code after the early return can use day without a test.
  bool isLocked = !day || day->listState == State::NotUnlock;
  for (Text* label : {lableText_off.Get(), lableText_on.Get()})
    label->GetNode()->GetBox()->SetPosition(isLocked ? kBesideLock : kOpen);
  int number = day && day->cfg ? day->cfg->day : 0;
  if (isLocked) {
    // With curDay 3 the lock of day 4 is white and that of day 5 grey; a null day has number 0 and
    // is not taken for the next.
    bool isNext = number && number == SevenDays().curDay + 1;
    lockObj->GetNode()->SetActive(true);
    lockObj->color = GUIHelper::GetColorByColorHex(isNext ? "#FFFFFF" : "#7D7D7D");
    GUIHelper::SetUIGrayColor(offImg, isNext ? 1 : 0.5f);
    lableText_off->color = GUIHelper::GetColorByColorHex("#ABABAB");
    return;
  }
  GUIHelper::SetUIGrayColor(offImg, 1);
  lableText_off->color = {};
  bool hasPass = SevenDays().SevenDayFlag, hasCome = number <= SevenDays().curDay;
  // The first match wins. With the pass, a goal in Rewarded still has its pass gift to give, so it
  // earns the red point as CanReward does. The tick needs every goal at VIPRewarded and the day's
  // own reward taken.
  if (day->GetCountByState(State::CanReward) > 0 || (hasPass && day->GetCountByState(State::Rewarded) > 0))
    redPointObj->SetActive(hasCome);
  else if (day->GetCountByState(State::VIPRewarded) == int(day->sevenDayDic.size()) &&
           day->listState >= State::Rewarded)
    gouObj->SetActive(true);
  else if (day->listState == State::CanReward && hasPass)
    redPointObj->SetActive(hasCome);
}

// ---- SevenDayAwardItem

void SevenDayAwardItem::Awake() {
  selfBtn->clicked.Add(this, [this] {
    if (curData && curData->listState == State::CanReward)
      Trigger(Days::REQUEST_SEVENDAYLISTAWARD, curData->id);
  });
}

void SevenDayAwardItem::setData(const std::shared_ptr<SevenDayGoalData>& day) {
  if (!day || !day->cfg) return clearData();
  constexpr Vec2 kUsual{90, 90}, kLarge{110, 110};
  curData = day;
  bool waits = day->listState == State::CanReward, isTaken = day->listState >= State::Rewarded;
  gouObj->GetNode()->SetActive(isTaken);
  effectObj->SetActive(waits);
  stateText->GetNode()->SetActive(waits);
  numText->text = GiftCount(day->cfg->reward_number);
  numText->GetNode()->SetActive(!waits);
  ShowGift(icon, day->cfg->type, day->cfg->reward);
  iconRect->GetBox()->SetSize(waits ? kLarge : kUsual);
  GUIHelper::SetUIGray(icon->GetNode(), isTaken);
  icon->iconImage()->color =
      day->listState == State::NotUnlock ? GUIHelper::GetColorByColorHex("#7D7D7D") : Color();
  // A waiting chest that is filled again keeps the shake under way. isStart is set last, as
  // clearData resets it.
  if (!waits) clearData();
  isStart = waits;
}

// The shake turns this same node, so it is killed before the angles are reset; otherwise it could
// tilt the icon again.
void SevenDayAwardItem::clearData() {
  isStart = false;
  Tween::Kill(icon->GetNode());
  icon->GetNode()->SetAngles({});
}

void SevenDayAwardItem::Update() {
  constexpr float kPause = 5;
  constexpr int kSteps = 12;
  if (!isStart || (timer += Clock::Delta()) < kPause) return;
  timer = 0;
  maxCount = kSteps;
  PlayShakeAnim();
}

// Each swing starts the next from its end callback, smaller and to the other side: the count falls
// from 12 to 11, and 11 * 18 / 10 gives 19 in whole numbers, then 18, then 16. The twelfth turns
// to 0 and leaves the icon upright; the call after it stops at the first test.
void SevenDayAwardItem::PlayShakeAnim() {
  if (maxCount < 1) return;
  --maxCount;
  isAb = -isAb;
  Tween::Turn(icon->GetNode(), float(maxCount * isAb * 18 / 10), float(maxCount) * 0.1f / 20)
      .OnEnd(this, [this] { PlayShakeAnim(); });
}

// ---- SevenDayTaskAwardItem

void SevenDayTaskAwardItem::Awake() {
  selfBtn->clicked.Add(this, [this] {
    Trigger(GameEventType::CommonEvent::COMMONTIPS_SETINFO, commonData, selfBtn->GetNode());
  });
}

// ShowRewards passes isSevenPass as true for the third gift while the player lacks the pass, so it
// marks a gift still locked, not a pass that is held.
void SevenDayTaskAwardItem::setData(int itemType, int itemId, int itemCount, bool isGet, bool isSevenPass) {
  constexpr int kOnlyWithPass = 2;
  commonData = CommonRewardData(itemId, itemCount, 1, itemType);
  commonData.specialType = isSevenPass ? kOnlyWithPass : 0;
  gouImg->SetActive(isGet);
  grayImg->SetActive(isGet);
  if (isSevenPass) icon_kuang->SetSprite("sevenday_atlas", isGet ? "qiri_jianglidi2" : "fuli_haohuakuang");
  numText->text = ToText(itemCount);
  ShowGift(icon, itemType, itemId);
}

// ---- SevenDayTaskItem

void SevenDayTaskItem::Awake() {
  goBtn->clicked.Add(this, [this] {
    if (!data) return;
    // The id is copied first, so the jump does not depend on what the message does to this row.
    int goal = data->id;
    Tell("HideUI_WelfareUI");
    GoOperationManager::inst()->StartSevenDayTask(goal);
  });
  // Tested at the tap, not at the fill. A goal in Rewarded without the pass leads to the purchase
  // window and sends no request.
  auto needsPass = [this] { return data && data->state == State::Rewarded && !SevenDays().SevenDayFlag; };
  getBtn->clicked.Add(this, [this, needsPass] {
    if (data && !needsPass()) Trigger(Days::REQUEST_SEVENDAYAWARD, data->id);
  });
  vipBtn->clicked.Add(this, [this, needsPass] {
    if (data && needsPass()) Tell("ShowUI_SevenDayBuyPassUI");
  });
}

void SevenDayTaskItem::setData(const std::shared_ptr<SevenDayGoalSingle>& goal) {
  data = goal;
  parenTrans->SetActive(true);
  descText->text = tx_finish->text = SevenDays().setTaskDescByType(*data);
  auto number = [](int value) { return AbbreviationUtility::AbbreviateNumber(value, 2); };
  scheduleText->text = Concat(number(std::min(data->process, data->limit)), "/", number(data->limit));
  bool isOver = data->state == State::VIPRewarded, hasPass = SevenDays().SevenDayFlag;
  grayImg->SetActive(isOver);
  tx_finish->GetNode()->SetActive(isOver);
  obj_name->SetActive(!isOver);
  ShowRewards();

  // A goal of a later day, or one without a config row, has its button grey and dead but not
  // hidden.
  bool hasCome = data->cfg && data->cfg->day <= SevenDays().curDay;
  auto show = [&](Button* button, bool shown) {
    button->interactable = hasCome;
    GUIHelper::SetUIGray(button->GetNode(), !hasCome);
    button->GetNode()->SetActive(shown);
  };
  // The three conditions exclude one another and VIPRewarded meets none, so at most one button
  // shows.
  show(goBtn, data->state <= State::Doing);
  show(getBtn, data->state == State::CanReward || (data->state == State::Rewarded && hasPass));
  show(vipBtn, data->state == State::Rewarded && !hasPass);
}

void SevenDayTaskItem::ShowRewards() {
  if (!data->cfg) return;
  const SevenDayTaskConfigData& row = *data->cfg;
  bool hasPass = SevenDays().SevenDayFlag;
  // A -1 in type, item or count stands for no gift and hides the cell.
  auto show = [&](SevenDayTaskAwardItem* cell, int type, int item, int count, State taken, bool isLocked) {
    constexpr int kNone = -1;
    bool isThere = type != kNone && item != kNone && count != kNone;
    cell->GetNode()->SetActive(isThere);
    if (isThere) cell->setData(type, item, count, data->state >= taken, isLocked);
  };
  show(obj1, row.type_reward1, row.reward1, row.reward1_number, State::Rewarded, false);
  show(obj2, row.type_reward2, row.reward2, row.reward2_number, State::Rewarded, false);
  show(obj3, row.type_reward3, row.reward3, row.reward3_number, State::VIPRewarded, !hasPass);
  vipLockImg->SetActive(!hasPass);
}

}  // namespace game
