// What he does for his union, and what he has from it.
#include "career/Do.h"
#include "client/config/WorldPar.h"
#include "client/messages/ResourceMessages.h"
#include "client/messages/UnionAidMessages.h"
#include "client/messages/UnionTaskMessages.h"
#include "server/Materials.h"
#include "server/Shop.h"

namespace career {

// The best that takes him.
bool Shopkeeper::JoinUnion() {
  // Takes the first entry, so the choice rests on the order in which the list arrives.
  auto found = line_.Ask<Response_Union_List>(Request_Union_List());
  Pass(kLook);
  if (!found || found->unionList.empty()) return false;
  Request_Union_Enter enter;
  enter.unionId = found->unionList[0].unionId;
  return Do<Response_Union_Enter>("union", enter, kTap);
}

bool Shopkeeper::HelpUnion() {
  constexpr int kEvery = 600;
  int level = Me().data.level;
  if (Leaves("union") || Now() < nextUnion_ || !rules_.IsOpen(Par::UnionLevel, level)) return false;
  // Moved on before any request, so a refusal also waits ten minutes. After joining, the first
  // help is given on the next round.
  nextUnion_ = Now() + kEvery;
  if (Me().membership.unionId.empty()) return JoinUnion();
  auto pleas = line_.Ask<Response_Union_MemberHelpList>(Request_Union_MemberHelpList());
  if (!pleas) return false;
  for (const OneFurniture& piece : Me().furniture) {
    Request_Union_SetHelp ask;
    ask.furnitureUid = piece.furnitureUid;
    if (piece.state == server::kBusy && !pleas->furnitureFlag) Do<Response_Union_SetHelp>("union", ask, kTap);
  }
  // True if somebody else has a plea on which he is not yet among the helpers. Without this check
  // he would send a request with nothing to do.
  bool isNeeded = std::ranges::any_of(pleas->helpList, [&](const OneHelpData& plea) {
    return plea.userId != userId_ &&
           !std::ranges::count(plea.memberList, userId_, &OneUnionMemberHelpData::userId);
  });
  Request_Union_HelpMember help;
  // One request answers all the pleas together.
  help.helpAll = 1;
  if (isNeeded) Do<Response_Union_HelpMember>("union", help, kTap, false);
  if (rules_.IsOpen(Par::UnionTasksLevel, level)) DoUnionTasks();
  BuyFromUnion();
  return true;
}

// One after the other; what he does all day counts for most of them.
void Shopkeeper::DoUnionTasks() {
  // Holds one task at a time: an unfinished one ends the visit, a finished one must be claimed
  // before another is begun, and a refused claim stops him too.
  auto board = line_.Ask<Response_Union_TaskList>(Request_Union_TaskList());
  if (!board) return;
  auto mine = std::ranges::find(board->taskList, userId_, &OneUnionTaskData::userId);
  if (mine != board->taskList.end()) {
    if (mine->state != mine->kFinished) return;
    Request_Union_RewardUnionTask claim;
    claim.taskId = mine->taskUid;
    if (!Do<Response_Union_RewardUnionTask>("union", claim, kTap)) return;
  }
  // Still searches the list fetched before the claim. That does no harm, as the claimed task
  // stands there as finished and not as open.
  auto open = std::ranges::find(board->taskList, int(OneUnionTaskData::kOpen), &OneUnionTaskData::state);
  if (open == board->taskList.end()) return;
  Request_Union_StartUnionTask start;
  start.taskId = open->taskUid;
  Do<Response_Union_StartUnionTask>("union", start, kTap, false);
}

// What he is shortest of.
void Shopkeeper::BuyFromUnion() {
  const OneProduction* scarcest = nullptr;
  // Only what is less than half full counts. Of 30 out of 100 and 20 out of 50 the first wins,
  // with 0.3 against 0.4.
  double least = 0.5;
  // Kept in a variable because scarcest points into it until the request is filled in.
  std::vector<OneProduction> materials = server::MaterialsOf(Me(), Now(), rules_);
  for (const OneProduction& material : materials) {
    const UnionResourceConfig* offer = rules_.unionOffers.Find(material.itemId);
    // The maximum avoids a division by zero; materials without a limit are dropped by the next
    // test.
    double share = double(material.count) / std::max(1, material.countLimit);
    if (!offer || !material.countLimit || material.dailyBuyLimit < 1 || offer->price > Me().data.unionCoin ||
        share >= least)
      continue;
    least = share;
    scarcest = &material;
  }
  if (!scarcest) return;
  Request_Resource_BuyProductionDaily buy;
  buy.itemId = scarcest->itemId;
  Do<Response_Resource_BuyProductionDaily>("union", buy, kTap);
}

}  // namespace career
