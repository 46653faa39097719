#pragma once
#include "client/Client.h"
#include "engine/ui/Widget.h"

namespace game {

// A hand that stays on something, in a window or in the world, however that moves.
class GuideTriggerFinger : public Component {
  SCRIPTED
 public:
  Ref<Node> fingerRect;  // the hand; its layout is theme/Finger
  Ref<Node> target;
  std::string targetOffset;  // "x|y|angle"; what is missing is 0

  virtual void ShowFinger(Node* targetTrans, const std::string& offset);
  virtual void HideFinger();
  void LateUpdate() override;
};

// Darkens the screen but for a hole over one thing, and lets fingers through only there.
class GuideTriggerMask : public Widget {
  SCRIPTED
 public:
  Ref<Node> inner_trans;  // the thing; without one there is no hole
  Ref<GuideTriggerFinger> finger;
  Ref<Node> preMask;            // keeps fingers off while there is nothing to touch yet
  bool realtimeRefresh = true;  // else the hole stays where the thing was at first

  virtual void ShowGMask(Node* target);
  virtual void CalcBounds();
  virtual void ShowFinger(Node* target, const std::string& offset);
  virtual void HideFinger();

  NOT_REFLECTED void Draw(const DrawContext& context, const Brush& brush) override;
  bool Hit(Vec2 point) const override;

 protected:
  // In its own space.
  virtual Rect Hole() const;

 private:
  Rect first_;
};

}  // namespace game
