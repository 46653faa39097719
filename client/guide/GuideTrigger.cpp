/*
 * Keeps a hand on a target that may move, and draws a mask with one opening over a node. The hand
 * is placed anew in LateUpdate. Draw and Hit both take the opening from Hole, so the gap that is
 * seen and the gap that lets touches through are the same rectangle.
 */
#include "client/guide/GuideTrigger.h"

#include "client/ui/GameMsgTipSystem.h"
#include "client/ui/GUIManager.h"
#include "client/ui/MiddleIn.h"
#include "engine/assets/Sprites.h"
#include "engine/graphics/SpriteQuads.h"

namespace game {

void GuideTriggerFinger::ShowFinger(Node* targetTrans, const std::string& offset) {
  target = targetTrans;
  targetOffset = offset;
  LateUpdate();
}

void GuideTriggerFinger::HideFinger() {
  target = nullptr;
  fingerRect->SetActive(false);
}

void GuideTriggerFinger::LateUpdate() {
  // Asks whether a target was given, not whether it still exists: one that has gone must get as
  // far as the line that hides the hand.
  if (!target.WasSet()) return;
  // A question that lies above all windows is the player's own.
  bool isSeen = target && target->IsActive() && !GUIManager::Showing<MsgBoxUIView>();
  fingerRect->SetActive(isSeen);
  if (!isSeen) return;
  auto parts = Split(targetOffset, '|');
  auto number = [&](size_t i) { return i < parts.size() ? ToNumber<float>(parts[i]).value_or(0) : 0; };
  PointAt(fingerRect, target, MiddleIn(fingerRect->Parent(), target) + Vec2{number(0), number(1)}, number(2));
}

// ---- GuideTriggerMask

void GuideTriggerMask::ShowGMask(Node* target) {
  inner_trans = target;
  GetNode()->SetActive(true);
  CalcBounds();
  if (preMask) preMask->SetActive(false);
}

void GuideTriggerMask::CalcBounds() {
  if (inner_trans) first_ = TouchedIn(GetNode(), inner_trans);
}

void GuideTriggerMask::ShowFinger(Node* target, const std::string& offset) {
  if (finger) finger->ShowFinger(target, offset);
}

void GuideTriggerMask::HideFinger() {
  if (finger) finger->HideFinger();
}

Rect GuideTriggerMask::Hole() const {
  if (!inner_trans) return {};
  // first_ is measured in CalcBounds, so a fixed hole follows later moves only if that is called
  // again.
  return realtimeRefresh ? TouchedIn(GetNode(), inner_trans) : first_;
}

bool GuideTriggerMask::Hit(Vec2 point) const { return !Hole().Contains(point); }

void GuideTriggerMask::Draw(const DrawContext& context, const Brush& brush) {
  Rect all = Area(), hole = Hole();
  const Affine toScreen = context.toScreen * GetNode()->ToWorld();
  if (inner_trans)  // its corners are round, as buttons are
    AddSliced(context.list, brush, {FindSprite("ui/hole").get(), toScreen, hole});
  else
    hole = {all.x, all.y, 0, 0};
  auto fill = [&](float left, float bottom, float right, float top) {
    if (right > left && top > bottom)
      AddStretched(
          context.list, brush,
          {.toScreen = toScreen, .area = {left, bottom, right - left, top - bottom}, .material = {}});
  };
  float right = all.x + all.w, top = all.y + all.h, holeRight = hole.x + hole.w, holeTop = hole.y + hole.h;
  // Four strips that do not overlap, so nothing is darkened twice. In a 100 by 60 area with a hole
  // at 30, 20 sized 40 by 10, they span x 0 to 30 and 70 to 100 at full height, then y 0 to 20 and
  // 30 to 60 between them.
  fill(all.x, all.y, hole.x, top);
  fill(holeRight, all.y, right, top);
  fill(hole.x, all.y, holeRight, hole.y);
  fill(hole.x, holeTop, holeRight, top);
}

}  // namespace game
