/*
 * Moves a node along a queue of cells, one straight step at a time. A new way fills the queue and
 * sets the first step up, each frame places the node between the two ends of the step, and an
 * empty queue at the end of a step reports the arrival.
 */
#include "client/characters/RoleMoveByAStar.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Node.h"

namespace game {

void RoleMoveByAStar::moveTo(const std::vector<MapCell>& pathlist) {
  pathNodeList.assign(pathlist.begin(), pathlist.end());
  if (pathNodeList.empty()) return;
  if (onMoveStartHandler) onMoveStartHandler();
  NextGrid();
}

void RoleMoveByAStar::stopMove() {
  pathNodeList.clear();
  isMoveing = false;
}

void RoleMoveByAStar::SetMoveSpeed(float speed) {
  if (speed <= 0) return LogError("将要设置寻路速度小于0？");
  moveSpeed = speed;
}

void RoleMoveByAStar::NextGrid() {
  if (!IsRunning()) return;
  isMoveing = !pathNodeList.empty();
  if (!isMoveing) {
    if (onMoveCompleteHandler) onMoveCompleteHandler();
    return;
  }
  movetime = 0;
  // Starts from where the node really is, so a new way given in mid-step causes no jump.
  curPos = GetNode()->WorldPosition();
  nextPos = MapUtils::CellPosToCenterPos(pathNodeList.front());
  pathNodeList.pop_front();
  // A step of 3 units at speed 2 takes 1.5 seconds.
  moveOnCellTime = (nextPos - curPos).Length() / moveSpeed;
  if (onMoveStepCompleteHandler) onMoveStepCompleteHandler(curPos, nextPos);
}

void RoleMoveByAStar::Update() {
  if (!isMoveing) return;
  constexpr float kThere = 0.01f;
  movetime += Clock::Delta();
  if (movetime < moveOnCellTime && (nextPos - GetNode()->WorldPosition()).Length() >= kThere)
    return onPosChg(curPos + (nextPos - curPos) * (movetime / moveOnCellTime));
  onPosChg(nextPos);
  // Whoever heard of the place may have stopped the walk.
  if (isMoveing) NextGrid();
}

void RoleMoveByAStar::onPosChg(const Vec3& pos) {
  GetNode()->SetWorldPosition(pos);
  if (onPosChangeHandler) onPosChangeHandler(pos);
}

}  // namespace game
