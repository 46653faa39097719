// The first lesson: how far a new player has come, what that brings him, and who comes into his shop meanwhile.
#include "server/Lesson.h"

#include "client/messages/DeveloperMessages.h"
#include "client/messages/GuideMessages.h"
#include "server/Bag.h"
#include "server/Customers.h"
#include "server/Deeds.h"
#include "server/Told.h"

namespace server {
namespace {

// The scenes in which he does something that lasts.
enum Scene { kMakesSwords = 11, kSellsOne = 12, kTakesFirst = 13, kSellsMore = 14 };
constexpr int kSword = 201021;
// What newcomers do is counted like the deeds of all, but tasks never ask for it.
constexpr Deed kFinishScene{1001}, kSeeGuide{1002}, kGetSword{1003};

bool IsDone(int scene, const Player& player) {
  switch (scene) {
    case kMakesSwords:
      return TimesDone(player, Deed::kMake) > 0 ||
             std::ranges::any_of(player.slots,
                                 [](const MakingSlot& slot) { return slot.equipDrawingId > 0; });
    case kSellsOne:
      return TimesDone(player, Deed::kSell) > 0;
    case kTakesFirst:
      return TimesDone(player, Deed::kMake) > 0;
    case kSellsMore:
      return player.data.level > 1;
    default:
      return false;
  }
}

auto PlaceOf(const GuideConfigData& step) { return std::pair(step.sort, step.index); }

// The last step of some scenes is a tap on the card that names them. Each brings its reward once, also to who skips it.
void PayFor(Turn& turn, const GuideConfigData& reached) {
  Player& player = turn.Change();
  for (const GuideTaskConfigData* task : turn.rules.guideTasks.All()) {
    bool isBehind = std::ranges::all_of(turn.rules.guide.All(), [&](const GuideConfigData* step) {
      return step->task_id != task->id || PlaceOf(*step) < PlaceOf(reached);
    });
    if (!isBehind || TimesDone(player, kFinishScene, task->id)) continue;
    Did(player, kFinishScene, task->id);
    Give(player, task->reward_type, task->reward_value, turn.rules);
  }
}

int Reach(Turn& turn, int step) {
  const GuideConfigData* row = turn.rules.guide.Find(step);
  Demand(row, Refused::kNotYours, "no such step");
  if (!IsLearning(turn.Me())) return kTutorialOver;
  Player& player = turn.Change();
  player.data.guideId = step;
  PayFor(turn, *row);
  constexpr int kFirstGuests = 3;
  if (step == kTutorialOver)
    for (int i = 0; i < kFirstGuests; ++i) BringCustomer(player, EShopperType::Buy, turn.now, turn.rules);
  else
    BringPupil(player, turn.now, turn.rules);
  return step;
}

Response_User_SetGuide SetGuide(Turn& turn, const Request_User_SetGuide& request) {
  Response_User_SetGuide reply;
  reply.guideId = Reach(turn, request.guideId);
  return reply;
}

Response_User_SkipGuide SkipGuide(Turn& turn, const Request_User_SkipGuide&) {
  Response_User_SkipGuide reply;
  reply.guideId = Reach(turn, kTutorialOver);
  return reply;
}

// ---- The short guides to what opens later: each is shown once

constexpr int kMostGuides = 100;

OneTriggerGuide Seen(int group) { return {.groupId = group, .groupFlag = 1}; }

// Whoever has asked more at the counter by himself needs no word about it.
bool KnowsWithoutIt(const Player& player, int group, const Rules& rules) {
  constexpr int kCanAskMore = 11;
  const GuideTriggerConditionConfigData* guide = rules.shortGuides.Find(group);
  return guide && guide->condition_type == kCanAskMore && TimesDone(player, Deed::kSurcharge);
}

Response_User_TriggerGuide ListSeen(Turn& turn, const Request_User_TriggerGuide&) {
  Response_User_TriggerGuide reply;
  bool needsNone = turn.game.House().givesCharacters;
  for (int group = 1; group <= kMostGuides; ++group)
    if (needsNone || TimesDone(turn.Me(), kSeeGuide, group) || KnowsWithoutIt(turn.Me(), group, turn.rules))
      reply.triggerGuideList.push_back(Seen(group));
  return reply;
}

// The first shelf that a finished piece lacked; 0 until then.
int FirstMissingShelf(const Player& player, const Rules& rules) {
  constexpr int kLacksShelf = 2;
  const GuideTriggerConditionConfigData* guide =
      rules.shortGuides.First([&](const GuideTriggerConditionConfigData& row) {
        return row.condition_type == kLacksShelf && TimesDone(player, kSeeGuide, row.id) > 0;
      });
  return guide ? guide->condition_value : 0;
}

Response_User_CheckTriggerGuide See(Turn& turn, const Request_User_CheckTriggerGuide& request) {
  Demand(request.groupId > 0 && request.groupId <= kMostGuides, Refused::kNotYours, "no such guide");
  if (!TimesDone(turn.Me(), kSeeGuide, request.groupId)) {
    Player& player = turn.Change();
    bool lackedNone = !FirstMissingShelf(player, turn.rules);
    Did(player, kSeeGuide, request.groupId);
    if (lackedNone && FirstMissingShelf(player, turn.rules)) ++player.freeUses.freeDesignBuyCount;
  }
  Response_User_CheckTriggerGuide reply;
  reply.triggerGuideData = Seen(request.groupId);
  return reply;
}

// Clients insist on each step until it is answered; only the end they ask for once. Whoever still learns goes on.
Response_User_SkipGuide ShowEnd(Turn& turn) {
  Response_User_SkipGuide news;
  news.guideId = turn.Me().data.guideId;
  return news;
}

const Commands kCommands{SetGuide, SkipGuide, ListSeen, See};
const Told kTold{{Request_Gm_Command::wCmd}, ShowEnd, IsLearning};

}  // namespace

bool IsPresent(int furnitureId, const Player& player, const Rules& rules) {
  return player.freeUses.freeDesignBuyCount > 0 && furnitureId == FirstMissingShelf(player, rules);
}

int NextLesson(const Player& player, const Rules& rules) {
  if (!IsLearning(player)) return kTutorialOver;
  const GuideConfigData* reached = rules.guide.Find(player.data.guideId);
  for (const GuideConfigData* step : rules.guide.All())
    if (step->index == 1 && (!reached || step->sort >= reached->sort) && !IsDone(step->sort, player))
      return step->id;
  return kTutorialOver;
}

void BringPupil(Player& player, int now, const Rules& rules) {
  const GuideConfigData* step = rules.guide.Find(player.data.guideId);
  if (!step || (step->sort != kSellsOne && step->sort != kSellsMore)) return;
  if (IsDone(step->sort, player)) return;
  const EquipQualityConfig& sword = *rules.pieces.Find(kSword);
  const BagEquip* swords = FindEquip(player, ToText(kSword));
  // Another one comes when a customer has bought the last. What he has used otherwise he has to make himself.
  bool hasSold = TimesDone(player, kGetSword) <= TimesDone(player, Deed::kSell, sword.equip_id);
  if ((!swords || swords->count < 1) && hasSold) {
    Did(player, kGetSword);
    GiveEquip(player, kSword, 1, now, rules);
  }
  bool isHere = std::ranges::any_of(player.customers, [](const Customer& customer) {
    return customer.shown.isGuide && customer.shown.shopperState != kShopperFinished;
  });
  // Whoever was sent away leaves the usual pause.
  if (!isHere && now - player.lastCustomerTime >= rules.customers.All()[0]->pause)
    BringCustomerFor(player, sword, now, rules);
}

}  // namespace server
