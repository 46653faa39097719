#pragma once
#include "client/Client.h"
#include "engine/scene/Node.h"
#include "engine/ui/Button.h"

namespace game {

// An arrow at the edge of the rectangle that it lies in, while its target is off the screen. A tap leads the camera there.
// Its layout is tasks/TargetArrow.
class FindTargetFormScenes : public Component {
  SCRIPTED
 public:
  Ref<Node> _RotBG;  // turns to the target; half of its width is kept from the edge
  bool isVisible = true;

  virtual void show(bool visible);
  // Looks anew where the target is.
  virtual void SetGuid();

  void Start() override;

 private:
  virtual bool IsWanted();
  virtual void OnTap();

  Ref<Node> _trangetTf;  // in the scene; the shop's counter unless somebody names another
  Ref<Button> _button;
};

// Where the way from the middle of a rectangle to a point outside leaves it.
Vec2 EdgeToward(const Rect& area, Vec2 point);

}  // namespace game
