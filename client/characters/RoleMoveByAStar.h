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

// What moves somebody, and tells how that goes.
struct IRoleMove {
  virtual ~IRoleMove() = default;
  virtual void setOnStartHandler(const std::function<void()>& startHandler) = 0;
  virtual void setOnPosChangedHandler(const std::function<void(const Vec3&)>& posChgHandler) = 0;
  // From where to where, before each step.
  virtual void setOnStepCompleteHandler(const std::function<void(const Vec3&, const Vec3&)>& stepHandler) = 0;
  virtual void setOnMoveEndCompleteHandler(const std::function<void()>& endHandler) = 0;
  virtual bool isMoving() = 0;
};

// From cell to cell, at an even speed.
class RoleMoveByAStar : public Component, public IRoleMove {
  SCRIPTED
 public:
  void setOnStartHandler(const std::function<void()>& startHandler) override {
    onMoveStartHandler = startHandler;
  }
  void setOnPosChangedHandler(const std::function<void(const Vec3&)>& posChgHandler) override {
    onPosChangeHandler = posChgHandler;
  }
  void setOnStepCompleteHandler(const std::function<void(const Vec3&, const Vec3&)>& stepHandler) override {
    onMoveStepCompleteHandler = stepHandler;
  }
  void setOnMoveEndCompleteHandler(const std::function<void()>& endHandler) override {
    onMoveCompleteHandler = endHandler;
  }
  bool isMoving() override { return isMoveing; }

  // In walking order. With a way that is empty the step under way is the last one.
  virtual void moveTo(const std::vector<MapCell>& pathlist);
  // At once, where it stands; tells nobody.
  virtual void stopMove();
  // World units in a second, from the next step on.
  virtual float MoveSpeed() { return moveSpeed; }
  virtual void SetMoveSpeed(float speed);

  void Update() override;

 private:
  virtual void NextGrid();
  virtual void onPosChg(const Vec3& pos);

  std::function<void()> onMoveStartHandler, onMoveCompleteHandler;
  std::function<void(const Vec3&, const Vec3&)> onMoveStepCompleteHandler;
  std::function<void(const Vec3&)> onPosChangeHandler;
  NOT_REFLECTED std::deque<MapCell> pathNodeList;
  Vec3 curPos, nextPos;
  float movetime = 0, moveOnCellTime = 0;
  bool isMoveing = false;
  float moveSpeed = StaticConstants::moveSpeed;
};

}  // namespace game
