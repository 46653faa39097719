// The way of a piece: it is begun, waited for, and taken out of its slot.
#include "server/Crafting.h"

#include "client/config/MakingRules.h"
#include "server/Bag.h"
#include "server/Chance.h"
#include "server/Customers.h"
#include "server/Deeds.h"
#include "server/Drawings.h"
#include "server/Now.h"
#include "server/Shop.h"
#include "server/Told.h"
#include "server/Workers.h"

namespace server {
namespace {

// What the stars of a drawing may do to a piece.
enum StarEffect { kNothing, kMaterialBack, kTwoPieces, kExtraordinary };

MakingSlot Dated(MakingSlot slot, int now) {
  // The client asks a little early; without a second left its clock would stand still.
  constexpr int kDone = 1;
  // With an end at 100, at 98 it is still being made with 2 seconds left, and at 99 it counts as
  // done. An empty slot has nothing left to wait for.
  int left = slot.equipDrawingId ? slot.endTime - now : 0;
  slot.makingState = !slot.equipDrawingId ? slot.kIdle : left > kDone ? slot.kMaking : slot.kDone;
  slot.remainTime = slot.makingState == slot.kMaking ? left : 0;
  return slot;
}

// Refuses when the player has no such slot.
auto& FindSlot(auto& player, int slotId) {
  // Serves both a player who may be changed and one who is only read; the reference it gives back
  // is constant in the same cases.
  auto* slot = FindIn(player.slots, slotId, &MakingSlot::slotId);
  Demand(slot, Refused::kNotYours);
  return *slot;
}

Response_Equip_MakingList ShowSlots(Turn& turn) {
  Response_Equip_MakingList reply;
  for (const MakingSlot& slot : turn.Me().slots) reply.makingList.push_back(Dated(slot, turn.now));
  return reply;
}

Response_Equip_Data ShowMaking(Turn& turn, const Request_Equip_Data&) {
  const Player& player = turn.Me();
  // Nothing can be made by people whom the client does not know.
  constexpr int kQuietly = 19;
  for (const WorkerInfo& worker : WorkersOf(player, turn.rules)) {
    Response_Hero_WorkerChange known;
    known.worker = worker;
    known.reason = kQuietly;
    turn.Push(known);
  }
  Response_Equip_Data reply;
  reply.equipList = DrawingsOf(player, turn.rules);
  reply.makingList = ShowSlots(turn).makingList;
  return reply;
}

// ---- The start

// Free pieces go first; then shelves are cleared.
void UseEquipment(Player& player, const needMaterialsInfo& need, const Rules& rules) {
  const EquipQualityConfig* wanted = rules.pieces.Find(need.needId);
  Demand(wanted, Refused::kServerFault, Concat("component ", need.needId));
  // The need is spread over the stacks in the order of the qualities: if 3 are wanted and the
  // stacks hold 2 and 5, they give 2 and 1.
  int left = need.needCount;
  for (int quality : QualitiesFor(wanted->quality)) {
    const EquipQualityConfig* row = rules.PieceOf(wanted->equip_id, quality);
    BagEquip* stack = row ? FindEquip(player, ToText(row->id)) : nullptr;
    if (!stack || left < 1) continue;
    int used = std::min(left, stack->count);
    stack->count -= used;
    left -= used;
    // Called after the count has gone down, as that shows whether pieces on shelves were used as
    // well.
    ClearShelves(player, *stack);
  }
  // Known only once the stacks have been lowered, so this leans on a refusal dropping what the
  // turn has changed.
  Demand(left < 1, Refused::kNoMoney);
}

void UseUp(Player& player, const MakingCosts& costs, const Rules& rules) {
  for (const needMaterialsInfo& need : costs.components) {
    // An id of zero or below marks an empty place in the list.
    if (need.needId <= 0) continue;
    if (need.type == need.kEquipment) UseEquipment(player, need, rules);
    if (need.type == need.kItem) TakeItems(player, need.needId, need.needCount);
  }
  for (const needMaterialsInfo& need : costs.materials) TakeItems(player, need.needId, need.needCount);
}

// All of them or none: whoever is refused asks for what there is.
Response_Equip_MakeStart Start(Turn& turn, const Request_Equip_MakeStart& request) {
  Player& player = turn.Change();
  turn.reason = EItemLogReason::EquipMaking;
  Response_Equip_MakeStart reply;
  // Later starts see what earlier ones have used, so materials cannot be spent twice. A slot named
  // twice is refused the second time, because it is busy by then.
  for (const MakeStartSlot& start : request.makeStartList) {
    MakingSlot& slot = FindSlot(player, start.slotId);
    const EquipDrawingsConfig* row = turn.rules.drawings.Find(start.equipDrawingId);
    EquipInfo drawing = ShowDrawing(player, start.equipDrawingId, turn.rules);
    Demand(row && drawing.equipState == drawing.kActive && CanMake(player, *row), Refused::kNotYours);
    Demand(!slot.equipDrawingId, Refused::kNotNow);
    // Paid before the slot is filled. The costs depend on how far he has come with the drawing, as
    // its milestones may change them.
    UseUp(player, CostsOf(*row, drawing.progressLevel), turn.rules);
    slot.equipDrawingId = row->id;
    slot.startTime = turn.now;  // the client began when it said so, and takes this from the answer
    slot.endTime = Later(slot.startTime, drawing.makeNeedTime);
    reply.makingList.push_back(Dated(slot, turn.now));
  }
  return reply;
}

// ---- On the way

Response_Equip_MakeRefresh Refresh(Turn& turn, const Request_Equip_MakeRefresh& request) {
  Response_Equip_MakeRefresh reply;
  reply.makingSlot = Dated(FindSlot(turn.Me(), request.slotId), turn.now);
  return reply;
}

Response_Equip_MakeFaster Finish(Turn& turn, const Request_Equip_MakeFaster& request) {
  MakingSlot& slot = FindSlot(turn.Change(), request.slotId);
  const EquipDrawingsConfig* row = turn.rules.drawings.Find(slot.equipDrawingId);
  Demand(row, Refused::kNotNow);
  // Zero if the piece is done already; then neither gems nor energy are taken and the slot is
  // answered as it is.
  int left = Dated(slot, turn.now).remainTime;
  turn.reason = EItemLogReason::EquipMakingFaster;
  if (left > 0 && request.useGem) {
    turn.Pay(0, turn.rules.Gems().ForWork(left));
  } else if (left > 0) {
    int& energy = turn.Change().data.energy;
    int price = EnergyToFinish(*row, left);
    Demand(energy >= price, Refused::kNoMoney);
    energy -= price;
  }
  // A piece that was done earlier keeps its own end, and one still being made ends now, which
  // Dated then shows as done.
  slot.endTime = std::min(slot.endTime, turn.now);
  Response_Equip_MakeFaster reply;
  reply.makingSlot = Dated(slot, turn.now);
  return reply;
}

// ---- The finished piece

const EquipQualityConfig& ChooseQuality(const EquipDrawingsConfig& drawing, int milestones,
                                        const Rules& rules) {
  auto rows = rules.pieces.Where([&](const EquipQualityConfig& row) { return row.equip_id == drawing.id; });
  Demand(!rows.empty(), Refused::kServerFault, Concat("no pieces of ", drawing.id));
  // Luck raises the weight of the better qualities and leaves quality 1 alone. The weights need
  // not make 100: with 80 and 20 and a luck of 2 they become 80 and 40, and the better piece comes
  // one time in three instead of one in five.
  float luck = LuckFactor(drawing, milestones);
  std::vector<float> weights;
  for (const EquipQualityConfig* row : rows)
    weights.push_back(float(row->probability_make) * (row->quality > 1 ? luck : 1));
  return *rows[size_t(Draw(weights))];
}

// At most one of them for a piece.
StarEffect ChooseStarEffect(const EquipDrawingsConfig& drawing, int stars) {
  // The place in the list of chances is the number of the effect, so the steps of the drawing and
  // StarEffect have to keep the same order. Two stars with 5 and 10 give 85, 5, 10: mostly
  // nothing, then material back, then two pieces. If the steps exceed 100, nothing gets no chance
  // at all.
  auto steps = drawing.GetStarUpProgressItemInfos();
  float rest = 100;
  std::vector<float> chances{0};
  for (int i = 0; i < std::min(stars, int(steps.size())); ++i) {
    chances.push_back(steps[size_t(i)].value);
    rest -= steps[size_t(i)].value;
  }
  chances[0] = std::max(0.0f, rest);
  return StarEffect(Draw(chances));
}

int FragmentsFor(int tier, int made, const Rules& rules) {
  // Fragments come with each full round: if the row says every 10, the 20th piece brings them and
  // the 21st does not. The test for zero has to stand before the division.
  const FragmentRow* row = rules.fragments.Find(tier);
  return row && row->every > 0 && made % row->every == 0 ? row->fragments : 0;
}

Response_Equip_MakeEnd Collect(Turn& turn, const Request_Equip_MakeEnd& request) {
  Response_Equip_MakeEnd reply;
  reply.makingSlot.slotId = request.slotId;
  // The checks read without changing the player, so being out of step or having a full bag costs
  // nothing and the piece stays in its slot.
  const Player& me = turn.Me();
  const MakingSlot* made = FindIn(me.slots, request.slotId, &MakingSlot::slotId);
  bool isKnown = made && FindDrawing(me, made->equipDrawingId);
  const EquipDrawingsConfig* row = isKnown ? turn.rules.drawings.Find(made->equipDrawingId) : nullptr;
  // The client thinks otherwise: it asks for what there is as soon as it knows which slot is meant.
  if (!row || Dated(*made, turn.now).makingState != MakingSlot::kDone || PiecesOf(me) >= me.data.bagLimit) {
    reply.errorCode = int(Refused::kOutOfStep);
    return reply;
  }
  Player& player = turn.Change();
  MakingSlot& slot = FindSlot(player, request.slotId);
  EquipInfo* drawing = FindDrawing(player, row->id);
  turn.reason = EItemLogReason::EquipMaking;
  const EquipQualityConfig* piece = &ChooseQuality(*row, drawing->progressLevel, turn.rules);
  StarEffect effect = ChooseStarEffect(*row, drawing->starLevel);
  // A piece that is extraordinary by itself cannot become so once more; the effect is lost, and
  // the client is told of none.
  if (effect == kExtraordinary && piece->IsExtraordinary()) effect = kNothing;
  if (effect == kExtraordinary) piece = turn.rules.pieces.Find(piece->extraordinary_equip_id);
  Demand(piece, Refused::kServerFault, "no such extraordinary piece");
  if (effect == kMaterialBack)
    for (const needMaterialsInfo& need : CostsOf(*row, drawing->progressLevel).materials)
      Give(player, need.needId, need.needCount, turn.rules);

  // The piece has to be in the bag before it can go on a shelf. With two pieces the bag may end up
  // one above its limit, which was asked about before the quality and the effect were drawn.
  GiveEquip(player, piece->id, effect == kTwoPieces ? 2 : 1, turn.now, turn.rules);
  const OneFurniture* shelf = Display(player, piece->id, turn.rules);
  if (shelf) turn.flown.emplace(shelf->furnitureUid, shelf->equipList.back().fieldId);
  // The client lets the piece fly to the shelf that was found, or into the basket when there was
  // none.
  reply.toStoreBasket = !shelf;
  // The count goes up first, then the new milestones replace the old ones, which the exchange
  // hands out. Comparing both tells the union once, with the piece that reaches the last
  // milestone, and not with those after it.
  int reached = std::exchange(drawing->progressLevel, MilestonesFor(*row, ++drawing->beenMake));
  if (reached < kMilestones && drawing->progressLevel >= kMilestones)
    TellUnion(turn, player, ESystemMsgType::UnionMakeMastered, {ToText(row->id)});
  drawing->lastMakeTime = turn.now;
  // Uses the count that includes this piece, as it was raised above.
  reply.rewardPiece = FragmentsFor(row->level, drawing->beenMake, turn.rules);
  player.data.drawing += reply.rewardPiece;
  TeachMakers(turn, *row, piece->artisan_exp);
  Did(player, Deed::kMake, row->id);
  Did(player, Deed::kMakeOfClass, row->sub_type);
  // A piece counts for its own quality and for those below it: one of quality 3 counts for 3, 2
  // and 1, so a goal of quality 2 is served by better pieces too.
  for (int quality = piece->PlainQuality(); quality > 0; --quality)
    Did(player, Deed::kMakeOfQuality, quality);
  // Everything but the number goes back to its first value, which makes the slot free for Start.
  slot = {.slotId = slot.slotId};
  LookAgain(player, turn.now, turn.rules);

  // Looked up at the end, so that the answer shows the stack as the steps above have left it, with
  // its place on a shelf.
  reply.bagEquip = *FindEquip(player, ToText(piece->id));
  reply.equipInfo = ShowDrawing(player, row->id, turn.rules);
  reply.makeExp = piece->artisan_exp;
  reply.starEffectType = effect;
  return reply;
}

// ---- One more slot

Response_Equip_BuySlot BuySlot(Turn& turn, const Request_Equip_BuySlot& request) {
  Player& player = turn.Change();
  // Slots are numbered from 1 without gaps and none is taken away here, so their number plus one
  // is free. BeginMaking lays the first two, and the third is the first that is paid for.
  int next = int(player.slots.size()) + 1;
  turn.reason = EItemLogReason::BuySlot;
  turn.PayPlace(FieldCostConfig::kMaking, next, request.useGem);
  Response_Equip_BuySlot reply;
  reply.makingSlot = player.slots.emplace_back(MakingSlot{.slotId = next});
  return reply;
}

const Commands kCommands{ShowMaking, Start, Refresh, Finish, Collect, BuySlot};
const Told kTold{ShowSlots, &Player::slots};

}  // namespace

void BeginMaking(Player& player, const Rules& rules) {
  constexpr int kIronBin = 18002;
  // Whoever has slots has been through this already, so calling it again changes nothing.
  if (!player.slots.empty()) return;
  for (int slotId : {1, 2}) player.slots.push_back({.slotId = slotId});
  for (int workerId : {101, 102}) Hire(player, workerId);
  // A bin that he has stays as it is; a second one is not put up.
  const OneFurniture* bin = FindIn(player.furniture, kIronBin, &OneFurniture::furnitureId);
  if (!bin) bin = &AddFurniture(player, kIronBin, rules);
  const ResourceBinUpgradeConfig* level = BinLevel(*bin, rules);
  Demand(level, Refused::kServerFault, "no first bin");
  int& iron = player.items[level->item_id];
  // Filled up to what the bin holds, but not lowered if he has more.
  iron = std::max(iron, level->store);
}

}  // namespace server
