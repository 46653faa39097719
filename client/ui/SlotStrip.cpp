/*
 * Lays slots out over four places, with piles in the outer two when there are more. The whole
 * layout follows from pile_, the number of slots in the first pile, and shift_, the part of a step
 * dragged beyond it. The owner gets slots from GetSlot, activates and numbers them, then calls
 * updateSlotsPos, which fills working_ for the other methods. SetPile settles indices, groups and
 * drawing order; Glide and Place then move the nodes.
 */
#include "client/ui/SlotStrip.h"

#include "client/config/GameSettingManager.h"
#include "engine/animation/Tween.h"
#include "engine/render/Scope.h"

namespace game {

static constexpr float kPileStep = StaticConstants::SlotOffset;
static constexpr float kGlide = 0.2f, kComeIn = 0.3f, kTurn = 0.15f;  // seconds
static constexpr float kTilt = 30;

void StripSlot::SetAnimProgress(float progress) {
  animObj->SetScale(Lerp(0.7f, 1, progress));
  animObj->GetOrAdd<CanvasGroup>()->SetAlpha(Lerp(0.5f, 1, progress));
}

void SlotStrip::Awake() {
  makeSlotItemGO->SetActive(false);
  // Up to kPlaces slots all lie in front, so there is nothing to drag.
  slotSR->onBeginDragHandle.Add(this, [this](Vec2) { isOnDrag_ = working_.size() > kPlaces; });
  slotSR->onDragHandle.Add(this, [this](Vec2 delta) { onDrag(delta); });
  slotSR->onEndDragHandle.Add(this, [this](Vec2) { onEndDrag(); });
}

// ---- Which slots

StripSlot* SlotStrip::GetSlot(int slotId) {
  Ref<StripSlot>& slot = slots_[slotId];
  if (slot) return slot;
  Node* node = makeSlotItemGO->Copy(makeSlotListContent);
  node->SetName(ToText(slotId));
  slot = node->Get<StripSlot>();
  slot->slotId = slotId;
  return slot;
}

void SlotStrip::KeepOnly(const std::vector<int>& slotIds) {
  std::erase_if(slots_, [&](auto& entry) {
    if (std::ranges::count(slotIds, entry.first)) return false;
    // working_ still lists the destroyed slots until the next updateSlotsPos, which is why Place
    // skips empty entries.
    if (entry.second) entry.second->GetNode()->DestroyNow();
    return true;
  });
}

std::vector<StripSlot*> SlotStrip::getCurWorkingSlots() const {
  std::vector<StripSlot*> working;
  for (auto& [id, slot] : slots_)
    if (slot && slot->GetNode()->ActiveSelf()) working.push_back(slot);
  std::ranges::sort(working, {}, &StripSlot::slotIndex);
  return working;
}

std::vector<StripSlot*> SlotStrip::getWorkingSlotsByGroup(int group) const {
  auto working = getCurWorkingSlots();
  std::erase_if(working, [group](StripSlot* slot) { return slot->slotGroup != group; });
  return working;
}

void SlotStrip::updateSlotsPos(ESlotAnimType animType) {
  std::vector<StripSlot*> working = getCurWorkingSlots();
  // Compared before working_ is replaced, as it still holds the previous layout.
  bool hasLess = working.size() < working_.size();
  working_.assign(working.begin(), working.end());
  for (auto& [id, slot] : slots_)
    if (!slot->GetNode()->ActiveSelf()) slot->isNew_ = true;
  int pile = pile_;
  if (animType == ESlotAnimType::Normal) {
    pile = 1;
  } else if (animType == ESlotAnimType::MakeEnd && hasLess && closeGap) {
    Counts left{};
    // slotGroup still dates from the last SetPile. If the slot in place 1 goes from groups
    // 0,0,1,2,3,3, closeGap gets {2,0,1,2}.
    for (auto& slot : working_) ++left[slot->slotGroup];
    pile = closeGap(left);
  }
  SetPile(pile);
  Glide(kGlide);
}

void SlotStrip::Enter() {
  for (auto& slot : working_) {
    slot->isNew_ = true;
    Tween::Kill(slot->GetNode());
    // The delay lets the slots arrive before they swing upright.
    Tween::Turn(slot->GetNode(), 0, kTurn).From(Vec3{0, 0, kTilt}).Delay(kComeIn);
  }
  SetPile(1);
  Glide(kComeIn);
}

// ---- Where they lie

int SlotStrip::LargestPile() const { return std::max(1, int(working_.size()) - kPlaces + 1); }
float SlotStrip::Step() const { return makeSlotSigns[1]->Position().x - makeSlotSigns[2]->Position().x; }

Vec2 SlotStrip::calSingleSlotPos(int slotIndex, int pile) const {
  // With pile 2 and six slots, slot 0 gets first = 1 and lies one kPileStep outside place 0, slots
  // 1 to 4 take places 0 to 3, and slot 5 gets last = 1, one step outside place 3.
  int first = pile - 1 - slotIndex, last = slotIndex - pile - 2;  // how deep in a pile
  if (first > 0) return {makeSlotSigns[0]->Position().x + kPileStep * float(first), 0};
  if (last > 0) return {makeSlotSigns[3]->Position().x - kPileStep * float(last), 0};
  return {makeSlotSigns[-first]->Position().x, 1};
}

void SlotStrip::SetPile(int pile) {
  pile_ = std::clamp(pile, 1, LargestPile());
  HoldBack();
  for (size_t i = 0; i < working_.size(); ++i) {
    StripSlot& slot = *working_[i];
    slot.slotIndex = int(i);
    slot.slotGroup = std::clamp(int(i) - pile_ + 1, 0, kPlaces - 1);
    slot.SetSelfBtnInteractable(calSingleSlotPos(slot.slotIndex, pile_).y > 0);
  }
  Sort();
}

Vec2 SlotStrip::Wanted(const StripSlot& slot) const {
  // The neighbouring layout on the side of the drag. At a full step the blend equals that layout,
  // so raising pile_ and taking a step off shift_ causes no jump.
  int next = pile_ + (shift_ > 0) - (shift_ < 0);
  return Lerp(calSingleSlotPos(slot.slotIndex, pile_), calSingleSlotPos(slot.slotIndex, next),
              std::abs(shift_) / Step());
}

// To their places, from wherever they are now.
void SlotStrip::Glide(float seconds) {
  // The lag is the distance from the target to where the slot is seen now. Place adds it times
  // behind_, so at 1 nothing jumps and at 0 the slot has arrived, even if a drag moves the target
  // meanwhile.
  for (auto& slot : working_)
    slot->lag_ = (std::exchange(slot->isNew_, false) ? Vec2{entry, 1} : slot->look_) - Wanted(*slot);
  bool glides = GameSettingManager::inst()->needShowUIAnim();
  behind_ = glides ? 1 : 0;
  Place();
  Tween::Kill(this);
  if (!glides) return;
  Tween::Value(this, 1, 0, seconds, [this](float behind) {
    behind_ = behind;
    Place();
  });
}

// The top of each pile covers the rest of it; nothing covers the third place.
void SlotStrip::Sort() {
  // With six slots and pile 2 this is 3, and the nodes end up in the order 0, 1, 2, 5, 4, 3, the
  // last on top.
  size_t last = size_t(pile_) + 1;  // the one in the third place
  for (size_t i = 0; i < working_.size() && i < last; ++i) working_[i]->GetNode()->MoveToLast();
  for (size_t i = working_.size(); i > last; --i) working_[i - 1]->GetNode()->MoveToLast();
}

void SlotStrip::Place() {
  for (auto& slot : working_) {
    if (!slot) continue;
    slot->look_ = Wanted(*slot) + slot->lag_ * behind_;
    Node* node = slot->GetNode();
    node->SetPosition({slot->look_.x, node->Position().y, 0});
    slot->SetAnimProgress(slot->look_.y);
  }
}

// ---- Fingers

// To the right the first pile grows.
void SlotStrip::onDrag(Vec2 delta) {
  if (!isOnDrag_) return;
  shift_ += delta.x;
  // Whole steps go into pile_ and the rest stays in shift_. The cast cuts toward zero: with a step
  // of 100, 250 gives 2 and 50, and -130 gives -1 and -30.
  int places = int(shift_ / Step());
  shift_ -= float(places) * Step();
  places ? SetPile(pile_ + places) : HoldBack();
  Place();
}

// Neither pile gives its last slot away.
void SlotStrip::HoldBack() {
  if (shift_ > 0 ? pile_ == LargestPile() : pile_ == 1) shift_ = 0;
}

void SlotStrip::onEndDrag() {
  if (!std::exchange(isOnDrag_, false)) return;
  int pile = pile_ + int(std::round(shift_ / Step()));
  // Cleared after rounding to the nearest place, so that Glide aims at resting places; look_ still
  // holds where the finger left the slots.
  shift_ = 0;
  SetPile(pile);
  Glide(kGlide);
}

void SlotStrip::springbackMethod() {
  // Runs through the same handlers as a finger and so sets isOnDrag_, which keeps a second call
  // from restarting it.
  if (!isOnDrag_ && pile_ > 1) slotSR->SetSpringback(false, pile_ - 1);
}

}  // namespace game
