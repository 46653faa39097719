/*
 * Keeps the drawings that the server has told of and the slots in which equipment is made.
 * updateEquipInfo joins a record with its config row into an EquipData, and also fills
 * NotUnlockEquipList with the drawings that coming milestones will open. A slot counts down after
 * StartWork, with update reporting the time left; at the end it raises an event for news of
 * itself, a further StartWork can bring the done state, and EndMake makes it idle again. Clear
 * drops the drawings and stops the slots.
 */
#include "client/stores/EquipDataProxy.h"

#include "client/config/GameFacts.h"
#include "client/config/MakingRules.h"
#include "client/config/SaveManager.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Logger.h"
#include "engine/base/Settings.h"

namespace game {
namespace {

using ProductionEvents = GameEventType::ProductionEvent;

template <class Fits>
EquipDataProxy::Drawings Where(const EquipDataProxy::Drawings& all, Fits fits) {
  EquipDataProxy::Drawings found;
  std::ranges::copy_if(all, std::back_inserter(found), [&](auto& one) { return fits(*one); });
  return found;
}

}  // namespace

// ---- EquipData

void EquipData::UpdateMackAddition(const EquipInfo& info, const EquipDrawingsConfig& row) {
  equipDrawingId = info.equipDrawingId;
  equipState = info.equipState;
  beenMake = info.beenMake;
  progressLevel = info.progressLevel;
  starLevel = info.starLevel;
  lastMakeTime = info.lastMakeTime;
  unlockTime = info.unlockTime;
  activateTime = info.activateTime;
  favorite = info.isFavorite;
  makeTime = info.makeNeedTime;
  level = row.level;
  mainType = row.type;
  subType = row.sub_type;
  if (auto* plain = EquipConfigManager::inst()->GetEquipQualityConfig(equipDrawingId, 1)) {
    sellPrice = plain->price_gold;
    buyPrice = plain->auction_price;
  }
  MakingCosts costs = CostsOf(row, progressLevel);
  needRes = std::move(costs.materials);
  specialRes_1 = costs.components[0];
  specialRes_2 = costs.components[1];
  sellAddition = SellFactor(row, progressLevel);

  progresInfoList = row.GetProgressItemInfos();
  int steps = int(progresInfoList.size());
  // The steps hold running totals, and the bar shows only the part since the last one reached.
  // With totals of 10, 30 and 60, progressLevel 1 and 18 made, reached is 10, so the bar stands at
  // 8 of 20.
  int reached = progressLevel > 0 && progressLevel < steps ? progresInfoList[progressLevel - 1].exp : 0;
  barMaxValue = progresInfoList[reached ? progressLevel : 0].exp - reached;
  currBarValue = beenMake - reached;
}

static std::string NewsKey(const EquipData& drawing) { return Concat("isn", drawing.equipDrawingId); }

bool EquipData::isNewActivate() const { return !beenMake && !SaveManager::inst()->HasKey(NewsKey(*this)); }
void EquipData::SetisNewActivate(bool isNews) const { SaveManager::inst()->SaveInt(NewsKey(*this), isNews); }

// ---- EquipMakerSlot

void EquipMakerSlot::StartWork(int drawingId, double countdown, double total, int state) {
  // Compared before makeState is overwritten below, so the signal fires just when a slot in the
  // shop goes from making to done, and not when the done state is told again.
  if (state == MakingSlot::kDone && makeState == MakingSlot::kMaking && IsInShop())
    EquipDataProxy::inst()->onReady.Fire();
  // The old timer has to go before a new one is stored in timerId, or its id would be lost and
  // nothing could stop it.
  CancelWork();
  equipDrawingId = drawingId;
  makeState = state;
  totalTime = total;
  end.Set(countdown);
  if (state == MakingSlot::kMaking) {
    timerId = GameTimer::inst()->AddTimer(this, 1, 0, [this] { update(); });
    // The end of the countdown does not make the slot done by itself: makeState stays as it is
    // until StartWork is called with another state.
    end.Then([this] {
      Logger::Debug("id为", slotId, "的槽位已就绪      装备", equipDrawingId, "制造完成");
      Trigger(ProductionEvents::EQUIP_PRODUCTIONLIST_UPDATE, slotId);
    });
  }
  Trigger(ProductionEvents::PRODUCTIONLIST_STATE_Change);
}

void EquipMakerSlot::update() {
  // The last tick removes the timer but still calls coolTimeChange below, so the listener hears
  // that the time is up. Zeroing timerId keeps a later CancelWork from using an old id.
  if (currTime() <= 0) GameTimer::inst()->RemoveTimer(std::exchange(timerId, 0));
  if (coolTimeChange) coolTimeChange(equipDrawingId, float(currTime()));
}

void EquipMakerSlot::CancelWork() {
  GameTimer::inst()->RemoveTimer(std::exchange(timerId, 0));
  end.Set(end.Left());
}

void EquipMakerSlot::EndMake() {
  CancelWork();
  end.Clear();
  equipDrawingId = 0;
  makeState = MakingSlot::kIdle;
  totalTime = 0;
}

// ---- EquipDataProxy

void EquipDataProxy::Init() {
  gameFacts.isDrawingActive = [](int drawingId) {
    // Looked up at each call, so the answer follows the current list. An unknown drawing counts as
    // inactive, and in drawingSteps as having reached nothing.
    auto drawing = inst()->GetEquipData(drawingId);
    return drawing && drawing->IsActive();
  };
  gameFacts.drawingSteps = [](int drawingId) {
    auto drawing = inst()->GetEquipData(drawingId);
    return drawing ? std::pair(drawing->progressLevel, drawing->starLevel) : std::pair(0, 0);
  };
}

void EquipDataProxy::Clear() {
  EquipDataList.clear();
  NotUnlockEquipList.clear();
  NewEquip.clear();
  lackResIsShowing = false;
  ClearMakeSlots();
}

// ---- Drawings

EquipDataProxy::Drawing EquipDataProxy::GetEquipData(int equipDrawingId) const {
  auto found = std::ranges::find(EquipDataList, equipDrawingId, &EquipData::equipDrawingId);
  return found == EquipDataList.end() ? nullptr : *found;
}

EquipDataProxy::Drawings EquipDataProxy::GetEquipDatas(int type) const {
  if (type == 0) return EquipDataList;
  // The last tab shows two main types.
  return Where(EquipDataList, [&](const EquipData& one) { return std::min(one.mainType, 3) == type; });
}

EquipDataProxy::Drawings EquipDataProxy::GetEquipDatasBySubTypes(const std::vector<int>& subTypes,
                                                                 int eqiupLevel) const {
  return Where(EquipDataList, [&](const EquipData& one) {
    return one.level >= eqiupLevel && std::ranges::count(subTypes, one.subType);
  });
}

EquipDataProxy::Drawings EquipDataProxy::GetFavoriteEquipDatas() const {
  return Where(EquipDataList, [](const EquipData& one) { return one.favorite == 1; });
}

EquipDataProxy::Drawings EquipDataProxy::GetActivity_WorkerGameAddRateEquipDatas() const {
  return Where(EquipDataList, [](const EquipData& one) {
    return HotfixBridge::inst()->GetActivity_WorkerGameEquipCanAddRateByDrawingId(one.equipDrawingId);
  });
}

// Sorts EquipDataList itself and not just the copy it returns, so the other queries give this
// order afterwards too.
EquipDataProxy::Drawings EquipDataProxy::GetCompareEquipDatas() {
  // Of those that were last made at the same time the finest come first, in a lasting order.
  std::ranges::sort(EquipDataList, std::greater(), [](const Drawing& one) {
    // The id is negated because the sort is descending: of the ids 5 and 9, 5 comes first.
    return std::tuple(one->lastMakeTime, one->level, -one->equipDrawingId);
  });
  return EquipDataList;
}

std::vector<int> EquipDataProxy::GetNotUnLockEquips(int type) const {
  std::vector<int> ids;
  std::ranges::copy_if(NotUnlockEquipList, std::back_inserter(ids),
                       [&](int id) { return compare(id, type); });
  if (!ids.empty()) return ids;
  // Many kinds begin on a higher tier than the first.
  auto rows = EquipConfigManager::inst()->GetEquipConfigsByTypes({type});
  if (rows.empty()) return ids;
  // Reached when no drawing on the waiting list has this type. With rows on levels 3, 3 and 5 just
  // the two of level 3 are offered, less those already known.
  int lowest = (*std::ranges::min_element(rows, {}, &EquipDrawingsConfig::level))->level;
  for (const EquipDrawingsConfig* row : rows)
    if (row->level == lowest && !GetEquipData(row->id)) ids.push_back(row->id);
  return ids;
}

EquipDataProxy::Drawings EquipDataProxy::GetEquipsByWorkerId(int workerId) const {
  Drawings found;
  // Keeps one entry for each of the worker's rows, null where the drawing is not in the list, so
  // callers must check.
  for (const EquipDrawingsConfig* row : EquipConfigManager::inst()->GetEquipsByWorkerId(workerId))
    found.push_back(GetEquipData(row->id));
  return found;
}

bool EquipDataProxy::compare(int equipDrawingId, int subtype) const {
  const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(equipDrawingId);
  return row && row->sub_type == subtype;
}

void EquipDataProxy::updateEquipInfo(const EquipInfo& info, bool isnew) {
  int id = info.equipDrawingId;
  const auto* row = EquipConfigManager::inst()->GetEquipDrawingsCfg(id);
  if (!row) return;
  Drawing drawing = GetEquipData(id);
  if (!std::ranges::count(EquipDataList, row->sub_type, &EquipData::subType)) ++equipSubTypeCount;
  if (!drawing) drawing = EquipDataList.emplace_back(std::make_shared<EquipData>());
  if (isnew) drawing->isNew = true;
  drawing->UpdateMackAddition(info, *row);

  if (info.equipState) std::erase(NotUnlockEquipList, id);
  // Looks only at milestones that are not reached yet: with progressLevel 2 of 5 steps, at the
  // indexes 2 to 4. A negative level is raised to 0, as it would turn into a huge size_t.
  for (size_t i = size_t(std::max(info.progressLevel, 0)); i < drawing->progresInfoList.size(); ++i) {
    const progressItemInfo& step = drawing->progresInfoList[i];
    if (step.type != int(MilestoneReward::kUnlocksDrawing) || GetEquipData(step.reward_id) ||
        std::ranges::count(NotUnlockEquipList, step.reward_id))
      continue;
    const auto* unlocked = EquipConfigManager::inst()->GetEquipDrawingsCfg(step.reward_id);
    // Both rows must agree: the step names the drawing to open, and that drawing names this one as
    // its condition. Otherwise the mismatch is logged and nothing is listed.
    if (unlocked && unlocked->unlock_val_01 == id)
      NotUnlockEquipList.push_back(step.reward_id);
    else
      LogError(unlocked ? unlocked->name : "", "所需解锁装备",
               unlocked ? ToText(unlocked->unlock_val_01) : "", "与装备", id, "所能解锁装备id不匹配");
  }
}

// Only tells whether the id is in NewEquip; nothing is removed.
bool EquipDataProxy::RemoveNewDrawing(int drawingid) const { return std::ranges::count(NewEquip, drawingid); }

// ---- Slots

EquipDataProxy::Slot EquipDataProxy::GetMakeSlotByIndex(int index) const {
  // Goes by position, which MaskeSlotsSort changes. To find the same slot again later, use its
  // slotId with GetMakeSlot.
  return index >= 0 && index < mskeSlotCount() ? equipSlotList[size_t(index)] : nullptr;
}

EquipDataProxy::Slot EquipDataProxy::GetMakeSlot(int slotid) const {
  auto found = std::ranges::find(equipSlotList, slotid, &EquipMakerSlot::slotId);
  return found == equipSlotList.end() ? nullptr : *found;
}

int EquipDataProxy::GetIdleEquipMakeSlot(int ignoreid) const {
  for (const Slot& slot : equipSlotList)
    if (slot->makeState == MakingSlot::kIdle && slot->slotId != ignoreid) return slot->slotId;
  return -1;
}

int EquipDataProxy::GetIdleEquipMakeSlotNum() const {
  return int(std::ranges::count(equipSlotList, int(MakingSlot::kIdle), &EquipMakerSlot::makeState));
}

std::vector<int> EquipDataProxy::GetAllWorkEquipMakeSlot() const {
  std::vector<int> ids;
  for (const Slot& slot : equipSlotList)
    if (slot->makeState != MakingSlot::kIdle) ids.push_back(slot->slotId);
  return ids;
}

EquipDataProxy::Slot EquipDataProxy::AddMakeSlot(int slotid) {
  // Nothing checks whether the id is taken, and GetMakeSlot returns the first match, so an id
  // should be added only once.
  Slot slot = equipSlotList.emplace_back(Make<EquipMakerSlot>());
  slot->slotId = slotid;
  return slot;
}

void EquipDataProxy::MaskeSlotsSort() {
  // Higher states come first, and slots that are making something are ordered by their end, the
  // earliest first. The others get 0 there, so the stable sort leaves equal states in their old
  // order.
  std::ranges::stable_sort(equipSlotList, {}, [](const Slot& slot) {
    return std::pair(-slot->makeState, slot->makeState == MakingSlot::kMaking ? slot->end.Time() : 0);
  });
}

void EquipDataProxy::ClearMakeSlots() {
  for (const Slot& slot : equipSlotList) slot->CancelWork();  // who still holds it must not ask
  equipSlotList.clear();
}

}  // namespace game
