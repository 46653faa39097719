#pragma once
#include "client/figures/DressUpBase.h"

namespace game {

// A dressed figure in the world. It can be shown in a window too.
class DressUpSystem : public DressUpBase {
  SCRIPTED
 public:
  // Whether it is drawn; its node stays active.
  virtual bool activeSelf() { return Skeleton() && Skeleton()->Enabled(); }
  virtual void SetActive(bool active);
  virtual void SetSortingAndOrderLayer(const std::string& sortingLayerName, int sortingOrder);
  // Stands it on a node of a window, `scale` times as large as such a node shows figures.
  virtual void SetUIPosition(Node* tf, const std::string& sortingLayerName, int sortingOrder, float scale);

  // Units of a window in one of the world.
  static constexpr float kInWindow = 80;
};

// A dressed figure that is a widget: drawn in the order of its window, never in the way of a finger.
class GraphicDressUpSystem : public DressUpBase {
  SCRIPTED
 public:
};

}  // namespace game
