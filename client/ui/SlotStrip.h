#pragma once
#include "client/core/StaticConstants.h"
#include "client/stores/ESlotAnimType.h"
#include "client/ui/Scrolls.h"
#include "engine/ui/LayoutFile.h"

namespace game {

// One slot on a strip.
class StripSlot : public Holder {
  SCRIPTED
 public:
  Ref<Node> animObj;  // what shrinks and fades in a pile
  int slotId = 0;
  int slotIndex = 0;  // among those that are seen
  int slotGroup = 0;  // its place on the strip, 0 to 3

  // The widget's own; made when it has none.
  virtual Button* getBtn() { return GetNode()->GetOrAdd<Button>(); }
  virtual void SetSelfBtnInteractable(bool interactable) { getBtn()->interactable = interactable; }
  // 0 within a pile, 1 in front.
  virtual void SetAnimProgress(float progress);

 private:
  friend class SlotStrip;
  Vec2 look_, lag_;  // see SlotStrip::calSingleSlotPos
  bool isNew_ = true;
};

// Shows slots in four places side by side. When there are more, the first and the last place hold piles, and a finger
// moves the slots from one pile to the other. After a while the strip goes back to its start by itself.
//   0 +x ... -x 3
class SlotStrip : public Holder {
  SCRIPTED
 public:
  static constexpr int kPlaces = StaticConstants::ShowSlotNum;
  using Counts = std::array<int, kPlaces>;

  Ref<Node> makeSlotListContent, makeSlotItemGO;  // where the slots lie, and the template of one
  Ref<OverrideScrollRect> slotSR;
  std::vector<Ref<Node>> makeSlotSigns;  // the places
  // How many slots the first pile holds after one has gone, from how many are left in each place. It differs from strip
  // to strip.
  NOT_REFLECTED std::function<int(const Counts& left)> closeGap;
  float entry = 0;                 // x from which new slots come
  Signal<ESlotAnimType> onRefill;  // its screen wants it to show what there is now

  // The widget of a slot; made at the first call.
  virtual StripSlot* GetSlot(int slotId);
  // What the owner has no more goes. `slotIds` are all of his, those that are not seen too.
  virtual void KeepOnly(const std::vector<int>& slotIds);
  // Lays out the slots whose nodes are active, by their slotIndex.
  virtual void updateSlotsPos(ESlotAnimType animType);
  virtual std::vector<StripSlot*> getCurWorkingSlots() const;
  // Brings all slots in anew.
  virtual void Enter();
  // Back to the start, unless a finger is on it.
  virtual void springbackMethod();
  virtual bool isOnDrag() const { return isOnDrag_; }

  // ---- For scripts
  virtual std::vector<StripSlot*> getWorkingSlotsByGroup(int group) const;

  void Awake() override;
  void OnDisable() override {
    isOnDrag_ = false;
    shift_ = 0;
  }

 private:
  virtual void onDrag(Vec2 delta);
  virtual void onEndDrag();
  virtual void HoldBack();
  // Where a slot lies and (as y) whether it is in front, 0 or 1, when the first pile holds `pile` slots.
  virtual Vec2 calSingleSlotPos(int slotIndex, int pile) const;
  // The same on the way to the next place.
  virtual Vec2 Wanted(const StripSlot& slot) const;
  virtual float Step() const;
  virtual int LargestPile() const;
  virtual void SetPile(int pile);
  virtual void Glide(float seconds);
  virtual void Sort();
  virtual void Place();

  std::map<int, Ref<StripSlot>> slots_;
  std::vector<Ref<StripSlot>> working_;
  int pile_ = 1;
  float shift_ = 0;   // how far a finger has moved them on the way to the next place
  float behind_ = 0;  // how much of the slots' lag is left, 1 to 0
  bool isOnDrag_ = false;
};

}  // namespace game
