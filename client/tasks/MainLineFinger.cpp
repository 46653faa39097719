/*
 * Places a pointing finger on a node or at a world position, and keeps it on a node that moves.
 * setTargetTrans stores the target and, if asked, setFingerPos shows the finger at once; from then
 * on LateUpdate corrects its place while isUpdateRefreshFinger is set. Separately, Update counts
 * time in the shop and town states after setBoolState(true), and Remind then points at the stored
 * target. The step data of GoOperationManager supplies the offset and angle, and its
 * isInitOperation flag decides whether the finger flies in.
 */
#include "client/tasks/MainLineFinger.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/steps/GoOperationManager.h"
#include "client/steps/GuideManager.h"
#include "client/ui/GUIManager.h"
#include "client/ui/MiddleIn.h"
#include "engine/base/Clock.h"

namespace game {
namespace {

// The button of the task itself, and the one that begins a jump.
bool BeginsJump(const Node* target) { return target->Name() == "taskBtn" || target->Name() == "goBtn"; }

bool IsOnMainScreen() { return GUIManager::IsMainScreen(GUIManager::GetCurrWindowViewID()); }

struct Offset {
  Vec2 place;
  float angle = 0;
};

// As the step has it: "x|y|angle".
Offset OffsetOfStep() {
  auto jump = GoOperationManager::inst()->CurData();
  if (!jump || jump->offset.empty()) return {};
  std::vector<std::string_view> parts = Split(jump->offset, '|');
  // Pads missing parts and cuts surplus ones, so the three reads below stay in range. "10|20|90"
  // gives the place (10, 20) and the angle 90; in landscape x becomes -15.
  parts.resize(3);
  auto number = [&](size_t i) { return ToNumber<float>(parts[i]).value_or(0); };
  constexpr float kLying = 25;
  return {{number(0) - (gameFacts.isLandscape() ? kLying : 0), number(1)}, number(2)};
}

}  // namespace

bool HasMainLine() { return WorldPar(Par::HasMainLine, 1) != 0; }

void MainLineTaskFinger::Start() {
  fingerTime = WorldPar(Par::TaskFingerPause, 15);
  targetLevel = WorldPar(Par::TaskFingerLevel, 6);
}

void MainLineTaskFinger::setBoolState(bool curState) {
  isStart = curState;
  if (curState) time = 0;
}

void MainLineTaskFinger::setFingerState(bool isAlive) {
  fingerRect->SetActive(isAlive);
  // A hidden finger must also stop following, or LateUpdate would activate it again.
  if (!isAlive) isUpdateRefreshFinger = false;
}

void MainLineTaskFinger::setTargetTrans(Node* target, bool needSetPosImmediately) {
  targetTrans = target;
  if (needSetPosImmediately && target) setFingerPos(target);
}

void MainLineTaskFinger::setFingerPos(Node* target) {
  setFingerState(true);
  isUpdateRefreshFinger = true;
  flight_.Kill();
  GoOperationManager* jump = GoOperationManager::inst();
  if (BeginsJump(target) || jump->isInitOperation) return MoveTo(PlaceOf(target));
  // Once in a jump it comes from the middle of the screen, to wherever its target is by then.
  constexpr float kFlight = 0.5f;
  // Set before the flight begins, so that later targets of the same jump are taken directly by the
  // branch above.
  jump->isInitOperation = true;
  fingerRect->SetPosition({});
  flight_ = Tween::Value(fingerRect, 0, 1, kFlight, [this](float way) {
    // The target's place is worked out anew on each step and scaled by the progress: halfway to
    // (200, -100) the finger is at (100, -50). If the target is gone, the step is skipped.
    if (targetTrans) MoveTo(PlaceOf(targetTrans) * way);
  });
}

void MainLineTaskFinger::setTargetTrans(const Vec3& position, bool needSetPosImmediately) {
  if (needSetPosImmediately) setFingerPos(position);
}

void MainLineTaskFinger::setFingerPos(const Vec3& position) {
  // Drops the old node, so that Remind can't send the finger back to it.
  targetTrans = nullptr;
  isUpdateRefreshFinger = true;
  flight_.Kill();
  fingerRect->SetActive(IsOnMainScreen());
  fingerRect->SetWorldPosition({position.x, position.y, 0});
  fingerRect->SetAngles({0, 0, OffsetOfStep().angle});
}

Vec2 MainLineTaskFinger::PlaceOf(const Node* target) {
  return MiddleIn(fingerRect->Parent(), target) + OffsetOfStep().place;
}

void MainLineTaskFinger::MoveTo(Vec2 place) { PointAt(fingerRect, targetTrans, place, OffsetOfStep().angle); }

// The task's own button counts on the main screens only.
bool MainLineTaskFinger::IsWanted(const Node* target) {
  return target->IsActive() && (target->Name() != "taskBtn" || IsOnMainScreen());
}

void MainLineTaskFinger::Update() {
  kGameState state = gameFacts.state();
  if (state == kGameState::Shop || state == kGameState::Town) Remind();
}

void MainLineTaskFinger::Remind() {
  // The level has to be below the limit: with 6, a player of level 5 is reminded and one of level
  // 6 is not.
  if (!isStart || float(gameFacts.playerLevel()) >= targetLevel || !HasMainLine()) return;
  time += Clock::Delta();
  if (time < fingerTime) return;
  // Reset before the checks below, so a reminder that doesn't suit the moment is tried again after
  // a whole further pause, not on the next frame.
  time = 0;
  auto jump = GoOperationManager::inst()->CurData();
  if (!targetTrans || !IsOnMainScreen() || GuideManager::inst()->isInTriggerGuide) return;
  if (jump && jump->type != K_Operation_DataType::MainLine) return;
  setFingerPos(targetTrans);
  // One reminder per start: counting resumes after the next setBoolState(true).
  isStart = false;
}

// Windows slide, people move, cameras turn.
void MainLineTaskFinger::LateUpdate() {
  if (!isUpdateRefreshFinger || !targetTrans.WasSet()) return;
  // A target that was set but no longer exists hides the finger and ends the following.
  if (!targetTrans) return setFingerState(false);
  fingerRect->SetActive(IsWanted(targetTrans));
  // During a flight the tween moves the finger; placing it here too would make it jump to its
  // goal.
  if (!flight_.IsPlaying()) MoveTo(PlaceOf(targetTrans));
}

}  // namespace game
