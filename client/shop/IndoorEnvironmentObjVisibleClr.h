#pragma once
#include "client/core/Singleton.h"
#include "client/shop/MapUtils.h"

namespace game {

// Stands on the root of what surrounds the shop, and clears away what stands where the shop has grown.
class IndoorEnvironmentObjVisibleClr : public SingletonMono<IndoorEnvironmentObjVisibleClr> {
  SCRIPTED
 public:
  std::vector<Ref<Node>> otherGameObj;  // come and go with it

  virtual void setVisible(bool visible);
  // One thing after another.
  virtual void UpdateObjVisible();

  void Start() override;

 private:
  NOT_REFLECTED Routine ClearAway();

  std::vector<std::pair<Ref<Node>, MapCell>> ObjCellPosintList;
  RoutineId clearing_ = 0;
};

}  // namespace game
