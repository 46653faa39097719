#pragma once
#include <deque>

#include "client/core/MapUtils.h"
#include "engine/reflect/Type.h"
#include "engine/scene/Component.h"

namespace game {

// A person who walks about somewhere.
class RoleBase : public Component {
  SCRIPTED
 public:
  virtual void Init() {}
  void Awake() override { Init(); }
};

// Moves its node from cell to cell at an even speed, and tells how that goes.
class RoleMoveByAStar : public Component {
  SCRIPTED
 public:
  // In walking order. With a way that is empty the step under way is the last one.
  virtual void moveTo(const std::vector<MapCell>& pathlist);
  // At once, where it stands; tells nobody.
  virtual void stopMove();
  virtual bool isMoving() { return isMoveing; }
  // World units in a second, from the next step on.
  virtual float MoveSpeed() { return moveSpeed; }
  virtual void SetMoveSpeed(float speed);

  std::function<void()> onMoveStartHandler, onMoveCompleteHandler;
  // From where to where, before each step.
  std::function<void(const Vec3&, const Vec3&)> onMoveStepCompleteHandler;
  std::function<void(const Vec3&)> onPosChangeHandler;

  void Update() override;

 private:
  virtual void NextGrid();
  virtual void onPosChg(const Vec3& pos);

  NOT_REFLECTED std::deque<MapCell> pathNodeList;
  Vec3 curPos, nextPos;
  float movetime = 0, moveOnCellTime = 0;
  bool isMoveing = false;
  float moveSpeed = StaticConstants::moveSpeed;
};

}  // namespace game
