#pragma once
#include "client/core/MapUtils.h"
#include "client/core/Singleton.h"

namespace game {

// Stands on the root of what surrounds the shop, and clears away what stands where the shop has grown.
class IndoorEnvironmentObjVisibleClr : public SingletonMono<IndoorEnvironmentObjVisibleClr> {
  SCRIPTED
 public:
  std::vector<Ref<Node>> otherGameObj;  // come and go with it

  virtual void setVisible(bool visible);
  virtual void UpdateObjVisible();
  // Whether the cell lies there, be it in the last column or row.
  virtual bool CheckRect(const CellRect& rect, const MapCell& point) const {
    return rect.Contains(point.x, point.y);
  }

  void Start() override;

 private:
  std::vector<std::pair<Ref<Node>, MapCell>> ObjCellPosintList;
};

}  // namespace game
