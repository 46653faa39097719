// The money box: it fills beside what the shop earns, and can be emptied a few times a day.
#include "server/MoneyBox.h"

#include "client/config/WorldPar.h"
#include "client/messages/OfferKinds.h"
#include "client/messages/PiggyBankMessages.h"
#include "server/Bag.h"
#include "server/Drawings.h"
#include "server/Now.h"
#include "server/Till.h"
#include "server/Told.h"
#include "server/Workers.h"

namespace server {
namespace {

// As much as the dearest piece that he can make is worth.
int64_t TargetFor(const Player& player, const Rules& rules) {
  // Stays 0 if he can make nothing; such a box takes in nothing and does not count as full.
  int64_t dearest = 0;
  for (const EquipInfo& drawing : player.drawings) {
    const EquipDrawingsConfig* row = rules.drawings.Find(drawing.equipDrawingId);
    const EquipQualityConfig* piece = rules.PieceOf(drawing.equipDrawingId, 1);
    if (row && piece && drawing.equipState == drawing.kActive && CanMake(player, *row))
      dearest = std::max<int64_t>(dearest, piece->price_gold);
  }
  return dearest;
}

const MoneyBoxRow& RowOf(const Rules& rules) { return *rules.moneyBox.All().front(); }
// Without the first condition an empty box with target 0 would be full.
bool IsFull(const MoneyBox& box) { return box.target > 0 && box.stored >= box.target; }
// With 3 stages the box is over at stage 4, after the third emptying.
bool IsOver(const MoneyBox& box, const Rules& rules) { return box.stage > RowOf(rules).stages; }

// Each day begins with the first stage. What was laid in stays there, and a full one full.
MoneyBox BoxOf(const Player& player, int now, const Rules& rules) {
  // Works on a copy: the new day is kept only if the caller writes the box back. Until then each
  // call works it out again.
  MoneyBox box = player.moneyBox;
  // Below the level he gets an empty box, whose stage 0 tells the others that it is closed.
  if (!rules.IsOpen(Par::MoneyBoxLevel, player.data.level)) return {};
  // Sets today's number and compares the old one in one step; a box of today is returned as it is.
  if (std::exchange(box.day, DayOf(now)) == DayOf(now)) return box;
  box.stage = 1;
  // A full box keeps its target, as a higher one for a dearer piece would make it unfilled again.
  if (!IsFull(box)) box.target = TargetFor(player, rules);
  return box;
}

PiggyBankData Show(const Player& player, int now, const Rules& rules) {
  MoneyBox box = BoxOf(player, now, rules);
  // Closed by level and over for today are shown alike, as not started.
  bool isOpen = box.stage > 0 && !IsOver(box, rules);
  PiggyBankData shown;
  shown.currOrderIndex = isOpen ? box.stage : 1;
  shown.piggyBankState = int(!isOpen       ? EPiggyBankState::hasNotStarted
                             : IsFull(box) ? EPiggyBankState::Pending
                                           : EPiggyBankState::Processing);
  shown.stateCoolTime = box.stage && !IsFull(box) ? UntilMidnight(now) : 0;
  shown.targetGoldCount = Tellable(box.target);
  shown.hasBeenStored = isOpen ? Tellable(box.stored) : 0;
  shown.startMinLevel = int(rules.Parameter(Par::MoneyBoxLevel));
  return shown;
}

Response_PiggyBank_BaseData ShowBox(Turn& turn, const Request_PiggyBank_ClickData&) {
  Response_PiggyBank_BaseData reply;
  reply.piggyBankData = Show(turn.Me(), turn.now, turn.rules);
  return reply;
}

Response_PiggyBank_Props Empty(Turn& turn, const Request_PiggyBank_Props&) {
  constexpr int kGold = StaticConstants::glodID;
  Player& player = turn.Change();
  MoneyBox box = BoxOf(player, turn.now, turn.rules);
  Demand(IsFull(box) && !IsOver(box, turn.rules), Refused::kNotNow, "it is not full");
  const VipLevelConfigData* card = RightsOf(player, turn.rules);
  // The target is paid out, with the card's percentage on top: 2000 with 10 percent give 2200.
  // Without a card nothing is added.
  int64_t gold = box.target + box.target * (card ? card->Of(K_Vip_Type::PiggyRewardAdd) : 0) / 100;
  turn.reason = EItemLogReason::PiggyBank;
  Give(player, kGold, gold, turn.rules);
  ++box.stage;
  box.stored = 0;
  // The next target is reckoned anew, so it follows the drawings he has learned meanwhile.
  box.target = TargetFor(player, turn.rules);
  player.moneyBox = box;
  Response_PiggyBank_Props reply;
  reply.piggyBankData = Show(player, turn.now, turn.rules);
  reply.rewardId = kGold;
  reply.rewardNum = Tellable(gold);
  return reply;
}

const Commands kCommands{ShowBox, Empty};
const Told kTold{ShowBox, &Player::moneyBox};

}  // namespace

void LayIn(Player& player, int64_t gold, int now, const Rules& rules) {
  // Small earnings count too: 2 percent of 30 would round down to 0, so 1 is laid in.
  if (gold > 0) Save(player, std::max<int64_t>(1, gold * RowOf(rules).share / 100), now, rules);
}

// Takes the gold whole, while LayIn passes on just a share.
void Save(Player& player, int64_t gold, int now, const Rules& rules) {
  MoneyBox box = BoxOf(player, now, rules);
  if (!box.stage || IsOver(box, rules) || IsFull(box)) return;
  // What goes beyond the target is lost: 1990 and 30 make 2000 if that is the target.
  box.stored = std::min(box.target, box.stored + gold);
  player.moneyBox = box;
}

}  // namespace server
