// What is given to him besides: for tasks, by letter, each day, by the wheel and from boxes.
#include "career/Do.h"
#include "client/config/OfferRules.h"
#include "client/config/WorldPar.h"
#include "client/messages/ActivityMessages.h"
#include "client/messages/AdMessages.h"
#include "client/messages/DailyTaskMessages.h"
#include "client/messages/GuideMessages.h"
#include "client/messages/MailMessages.h"
#include "client/messages/PayMessages.h"
#include "client/messages/PrizeMessages.h"
#include "client/messages/RewardMessages.h"
#include "client/messages/TreasureBoxMessages.h"
#include "server/Till.h"

namespace career {

// Runs at most once in 300 seconds and returns false on each path, so Sit goes on to the next
// action in the same round. Leaving out "gifts" ends it after the tasks and the till.
bool Shopkeeper::TakePresents() {
  constexpr int kEvery = 300;
  if (Now() < nextPresent_) return false;
  nextPresent_ = Now() + kEvery;
  if (!Leaves("tasks")) FollowLine(), FollowDailyTasks();
  if (!Leaves("till")) VisitTill();
  if (Leaves("gifts")) return false;
  auto letters = line_.Ask<Response_Mail_List>(Request_Mail_List());
  // Claims only when the list shows a letter still unclaimed.
  if (letters && std::ranges::count(letters->mailList, int(EMailStatus::Unclaimed), &OneMail::mailStatus))
    Do<Response_Mail_Claimed>("letters", Request_Mail_Claimed(), kDeal, false);
  auto gifts = line_.Ask<Response_Activity_List>(Request_Activity_List());
  if (gifts && gifts->dailyGift.opening)
    Do<Response_Activity_DailyGiftReward>("gifts", Request_Activity_DailyGiftReward(), kTap);
  // The box is asked for only once the advert has been watched to its end.
  if (Watch(EAdType::DailyBox))
    Do<Response_User_DailyBoxReward>("gifts", Request_User_DailyBoxReward(), kTap);
  TurnWheel();
  OpenBoxes();
  return false;
}

// Looks at the current task of the main line alone, and only while its count is below the goal.
// With `of` 0 any condition will do; without a row for the task the answer is false.
bool Shopkeeper::IsAsked(MainTaskType type, int of) const {
  const TaskMainConfigData* task = rules_.mainTasks.Find(Me().mainTask.id);
  return task && task->task_type == int(type) && (!of || task->condition_id == of) &&
         Me().mainTask.reached < task->parameter_num;
}

// A claim can bring a task that is already done, so it asks again after each one. A refused claim
// must end the loop, or the same task would come round for ever.
void Shopkeeper::FollowLine() {
  for (;;) {
    auto line = line_.Ask<Response_User_MainTask>(Request_User_MainTask());
    if (!line || line->mainTaskFlag) return;
    // The same task is seen on many visits; comparing with the last entry keeps only the first
    // time, in seconds played.
    if (diary_.tasks.empty() || diary_.tasks.back().first != line->task.taskId)
      diary_.tasks.emplace_back(line->task.taskId, diary_.now.seconds);
    if (line->task.taskState != int(EMainTaskState::CanReward)) return;
    if (!Do<Response_User_MainTaskReward>("main line", Request_User_MainTaskReward(), kDeal)) return;
  }
}

void Shopkeeper::FollowDailyTasks() {
  auto day = line_.Ask<Response_DailyTask_Data>(Request_DailyTask_Data());
  if (!day) return;
  for (const OneDailyTask& task : day->taskList) {
    if (task.taskState != task.kDone) continue;
    Request_DailyTask_Reward claim;
    claim.taskId = task.taskId;
    Do<Response_DailyTask_Reward>("daily tasks", claim, kTap);
  }
  // `day` was fetched before the claims above, so the boxes show their state from before them. One
  // that those claims make ready waits for a later visit.
  for (const OneActiveReward& box : day->activeRewardList) {
    bool isForHim = IsBoxFor(*rules_.pointBoxes.Find(box.activeRewardId), server::RightsOf(Me(), rules_));
    if (box.activeRewardState != box.kClaimable || !isForHim) continue;
    Request_Active_Reward open;
    open.activeRewardId = box.activeRewardId;
    Do<Response_Active_Reward>("daily tasks", open, kTap);
  }
}

// Takes all that is there, as nobody pays anything for it.
void Shopkeeper::VisitTill() {
  constexpr int kDay = 24 * 3600;
  if (Now() < nextTill_) return;
  // The start of the next day in UTC: at 90,000 seconds this gives (1 + 1) * 86,400 = 172,800.
  nextTill_ = (Now() / kDay + 1) * kDay;
  for (const server::PackRow* pack : rules_.packs.All()) {
    Request_Pay_Order order;
    order.priceId = order.payActivityId = pack->id;
    order.payActivityType = pack->kind;
    auto taken = line_.Ask<Response_Pay_Order>(order);
    if (!taken) continue;  // not this week
    // The receipt names the order by the id from the reply, so the order has to be placed first.
    Request_Pay_Balance receipt;
    receipt.purchase = Concat("{\"OriginalJson\":\"", kPretended, taken->gameOrderId, "\"}");
    Do<Response_Pay_Balance>("till", receipt, kPurchase);
  }
}

// To its end; false when there is none left today.
bool Shopkeeper::Watch(EAdType kind) {
  auto counts = line_.Ask<Response_AD_UserData>(Request_AD_UserData());
  if (!counts) return false;
  // A kind that is not in the list counts as having none left.
  auto left = std::ranges::find(counts->adList, int(kind), &OneAdInfo::adType);
  if (left == counts->adList.end() || left->adDayRemain < 1) return false;
  Request_AD_Start order;
  order.adType = int(kind);
  auto advert = line_.Ask<Response_AD_Start>(order);
  if (!advert) return false;
  // The end must name the advert that the start handed out, as `adId` is known only from that
  // reply.
  Request_AD_End end;
  end.adType = advert->adType;
  end.adId = advert->adId;
  return Do<Response_AD_End>("adverts", end, kDeal + kTap);
}

void Shopkeeper::TurnWheel() {
  if (!rules_.IsOpen(Par::WheelLevel, Me().data.level)) return;
  line_.Ask<Response_Jackpot_Data>(Request_Jackpot_Data());
  auto turn = [&](EWheelPay way) {
    Request_User_Lottery once;
    once.money = int(way);
    return Do<Response_User_Lottery>("wheel", once, kDeal);
  };
  // Each turn here needs an advert watched just before it. The loop ends when no advert is left or
  // a turn fails.
  while (Watch(EAdType::Prize) && turn(EWheelPay::Advert)) {
  }
  // The result of the turn is tested too, since a refusal that left the tickets untouched would
  // otherwise repeat without end.
  while (Held(kWheelTicket) > 0 && turn(EWheelPay::Tickets)) {
  }
  // Asked afresh, because the turns above may have raised the total that decides about the stage
  // reward.
  auto wheel = line_.Ask<Response_Jackpot_Data>(Request_Jackpot_Data());
  if (!wheel || wheel->grandTotalNum < wheel->grandTotal.cumulativeTimes) return;
  Request_Cumulative_Reward stage;
  stage.rewardId = wheel->grandTotal.id;
  Do<Response_Cumulative_Reward>("wheel", stage, kTap, false);
}

// An opening needs both a box and a key, so five boxes with three keys give three requests. The
// counts come from one list and are not read again in between.
void Shopkeeper::OpenBoxes() {
  auto boxes = line_.Ask<Response_TreasureBox_Data>(Request_TreasureBox_Data());
  if (!boxes) return;
  for (const TreasureBox& box : boxes->treasureBox)
    for (int i = 0; i < std::min(box.boxCount, box.keyCount); ++i) {
      Request_TreasureBox_Open open;
      open.boxGroupId = box.boxGroupId;
      Do<Response_TreasureBox_Open>("boxes", open, kDeal, false);
    }
}

}  // namespace career
