// What he makes, and when.
#include "career/Do.h"
#include "client/config/MakingRules.h"
#include "server/Bag.h"
#include "server/Drawings.h"
#include "server/Workers.h"

namespace career {

// Takes one finished piece per call and returns true even when the server refuses it, so Sit
// starts its round again from the top. With a full bag nothing is asked.
bool Shopkeeper::Collect() {
  if (server::PiecesOf(Me()) >= Me().data.bagLimit) return false;
  for (const MakingSlot& slot : Me().slots) {
    if (!slot.equipDrawingId || slot.endTime > Now()) continue;
    Request_Equip_MakeEnd request;
    request.slotId = slot.slotId;
    diary_.now.made += Do<Response_Equip_MakeEnd>("making", request, kTap);
    return true;
  }
  return false;
}

// Counts pieces of all qualities together, as each quality has an id of its own but shares the
// drawing in `equip_id`.
int Shopkeeper::InStock(int drawingId) const {
  int count = 0;
  for (const BagEquip& stack : Me().equips)
    if (const EquipQualityConfig* piece = rules_.pieces.Find(stack.equipId))
      if (piece->equip_id == drawingId) count += stack.count;
  return count;
}

// Does not stop at the first gap, so that with `isNoted` each item that falls short is counted in
// the diary. Pieces of equipment that are lacking only make the result false.
bool Shopkeeper::HasAll(const EquipDrawingsConfig& drawing, const EquipInfo& known, bool isNoted) {
  MakingCosts costs = CostsOf(drawing, known.progressLevel);
  bool hasAll = true;
  auto need = [&](int itemId, int count) {
    if (Spare(itemId) >= count) return;
    hasAll = false;
    if (isNoted) ++diary_.now.missing[itemId];
  };
  for (const needMaterialsInfo& material : costs.materials) need(material.needId, material.needCount);
  for (const needMaterialsInfo& part : costs.components) {
    if (part.needId > 0 && part.type == part.kItem) need(part.needId, part.needCount);
    if (part.needId <= 0 || part.type != part.kEquipment) continue;
    const EquipQualityConfig* wanted = rules_.pieces.Find(part.needId);
    // Any piece of the same drawing counts if its quality is among those that QualitiesFor gives
    // for the wanted one. If the wanted piece is unknown, the count stays 0.
    int count = 0;
    std::vector<int> qualities = QualitiesFor(wanted ? wanted->quality : 0);
    for (const BagEquip& stack : Me().equips) {
      const EquipQualityConfig* piece = rules_.pieces.Find(stack.equipId);
      if (wanted && piece && piece->equip_id == wanted->equip_id &&
          std::ranges::count(qualities, piece->quality))
        count += stack.count;
    }
    hasAll = hasAll && count >= part.needCount;
  }
  return hasAll;
}

// Gives worth per second, or 0 for what cannot be made now. A piece priced 300 that takes 60
// seconds scores 5 before the factors below. Gaps are noted only with `secondsAway` 0, when he is
// there to feel them.
double Shopkeeper::Appeal(const EquipInfo& known, int secondsAway) {
  const EquipDrawingsConfig& drawing = *rules_.drawings.Find(known.equipDrawingId);
  const EquipQualityConfig* piece = rules_.PieceOf(drawing.id, 1);
  if (known.equipState != known.kActive || !piece) return 0;
  if (!server::CanMake(Me(), drawing) || !HasAll(drawing, known, !secondsAway)) return 0;
  // Taste gives a drawing a fixed worth from 1 to 13, whatever its price: id 5 gives 39595 % 13 =
  // 10, so 11.
  double value = habits_.choosesByTaste ? 1 + drawing.id * 7919 % 13 : piece->price_gold;
  auto isNew = [&](const EquipDrawingsConfig& other) {
    return TaughtBy(other) == drawing.id && !server::FindDrawing(Me(), other.id);
  };
  if (const EquipDrawingsConfig* other = rules_.drawings.First(isNew))
    value *= IsAsked(MainTaskType::kLearnDrawing, other->id) ? 20 : 2;
  if (known.progressLevel < 5) value *= Lacks(SevenDayTaskType::kMasterDrawing, drawing.id) ? 20 : 1.3;
  if (IsAsked(MainTaskType::kMake, drawing.id)) value *= 20;
  if (IsAsked(MainTaskType::kMasterDrawing)) value *= 1 + known.beenMake;
  // Only when no quality of it is in stock; two customers waiting for it make it 25 times as dear.
  for (const server::Customer& customer : Me().customers)
    if (customer.shown.shopperState == kShopperAtCounter && customer.shown.targetEquipId == piece->id &&
        !InStock(drawing.id))
      value *= 5;
  // Three in stock halve the worth and six leave a third, so he varies what he makes.
  value /= 1 + InStock(drawing.id) / 3.0;
  // What is done before he returns costs him the whole absence, so price then counts for more than
  // speed. The 1 prevents a division by zero.
  return value / std::max({1, known.makeNeedTime, secondsAway});
}

// Fills the first free slot, the one whose drawing id is 0, with the drawing of highest appeal. On
// a tie the earlier one stays, and an appeal of 0 is never chosen.
bool Shopkeeper::Make(int secondsAway) {
  auto slot = std::ranges::find(Me().slots, 0, &MakingSlot::equipDrawingId);
  if (slot == Me().slots.end()) return false;
  int best = 0;
  double most = 0;
  for (const EquipInfo& known : server::DrawingsOf(Me(), rules_)) {
    double appeal = Appeal(known, secondsAway);
    if (appeal <= most) continue;
    most = appeal;
    best = known.equipDrawingId;
  }
  if (!best) return false;
  Request_Equip_MakeStart request;
  request.makeStartList.push_back({slot->slotId, best, Now()});
  return Do<Response_Equip_MakeStart>("start", request, kTap);
}

}  // namespace career
