// The goals of his first seven days: he takes what they bring, and does what they ask for.
#include "career/Do.h"
#include "client/messages/RubbishMessages.h"
#include "client/messages/SevenDayMessages.h"

namespace career {

using State = ESevenDayTaskState;

// He knows what tomorrow asks for.
int Shopkeeper::Lacks(SevenDayTaskType type, int of) const {
  // Answers from the goals that FollowDays fetched last, without asking the server. A goal with
  // limit 5 and param 3 gives 2; with of at 0 the first parameter does not matter.
  for (const OneDayTask& goal : goals_) {
    const SevenDayTaskConfigData& row = *rules_.sevenDayGoals.Find(goal.id);
    if (row.type == int(type) && row.day <= today_ + 1 && goal.param < goal.limit &&
        (!of || row.parameter_1[0] == of))
      return goal.limit - goal.param;
  }
  return 0;
}

bool Shopkeeper::FollowDays() {
  constexpr int kEvery = 60;
  if (Now() < nextGoals_ || Leaves("seven days")) return false;
  // Set before the request, so that a failed one also waits 60 seconds for the next try.
  nextGoals_ = Now() + kEvery;
  auto days = line_.Ask<Response_Activity_SevenDayCheck>(Request_Activity_SevenDayCheck());
  if (!days) return false;
  goals_.clear();
  today_ = days->nowDay;
  for (const SevenDayTask& day : days->sevenDayList) {
    for (const OneDayTask& goal : day.taskList) {
      goals_.push_back(goal);
      // The goals come anew with each fetch, but emplace keeps the first day on which one was seen
      // complete. Days count from 1 here.
      if (goal.param >= goal.limit) diary_.goals.emplace(goal.id, int(diary_.now.days) + 1);
      if (State(goal.state) != State::CanReward) continue;
      Request_Activity_SevenDayReward request;
      request.sevenDayTaskId = goal.id;
      Do<Response_Activity_SevenDayReward>("seven days", request, kTap);
    }
    if (State(day.taskListState) != State::CanReward) continue;
    Request_Activity_SevenDayListReward request;
    request.sevenDayListId = day.taskListId;
    Do<Response_Activity_SevenDayListReward>("seven days", request, kTap);
  }
  return false;
}

// Only when somebody asks for it.
bool Shopkeeper::PickUp() {
  if (!Lacks(SevenDayTaskType::kStreetFinds)) return false;
  // A refresh may bring new finds, so the list is looked at after it, and an empty one ends the
  // attempt.
  if (Me().nextRubbishTime <= Now()) line_.Ask<Response_Rubbish_Refresh>(Request_Rubbish_Refresh());
  if (Me().rubbish.empty()) return false;
  Request_Rubbish_Claimed request;
  request.rubbishId = Me().rubbish.front().rubbishId;
  return Do<Response_Rubbish_Claimed>("street", request, kTap, false);
}

}  // namespace career
