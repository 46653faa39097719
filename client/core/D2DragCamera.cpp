/*
 * Moves and sizes the camera, by tweens when a scene or task leads it and by the touches that
 * LateUpdate reads. Place and size have a tween each, and a new one first stops the one before.
 * While isMoving is set, fingers are left out. The two zoom limits are stored for an upright
 * screen and scaled on reading, but the camera's size and the remembered sizes are kept scaled, so
 * init scales them once and OnSceneRotate again when the screen turns.
 */
#include "client/core/D2DragCamera.h"

#include "client/config/GameFacts.h"
#include "client/config/WorldPar.h"
#include "client/core/GameLayer.h"
#include "client/core/StaticConstants.h"
#include "engine/app/App.h"
#include "engine/base/Clock.h"
#include "engine/scene/Collider.h"
#include "engine/ui/Pointer.h"

namespace game {
namespace {

constexpr const char* kSceneZoom = "canmerDO_1";
// A finger's way is measured on a screen of this length, and the zoom in frames of this many seconds, so that
// every device feels alike.
constexpr float kScreenLength = 1920;
constexpr float kFrameSeconds = 1 / 60.0f;

// What a screen that lies on its side sees of the same width.
float Aspect() {
  Vec2 design = StaticConstants::designSceneSize;
  return gameFacts.isLandscape() ? design.x / design.y : 1;
}

// With a longer side of 2400 pixels, 100 pixels count as 80. The 1 prevents a division by zero.
Vec2 FingerWay(Vec2 pixels) {
  Vec2 screen = ScreenSize();
  return pixels * (kScreenLength / std::max({screen.x, screen.y, 1.0f}));
}

}  // namespace

void D2DragCamera::init() {
  camera = GetNode()->Get<Camera>();
  if (!camera) camera = Camera::Main();
  aspect_ = Aspect();
  for (float* size : {&camera->size, &currentDistance, &lastOrthographicSize}) *size *= aspect_;
  setCameraBloom();
}

// ---- Zoom

float D2DragCamera::minZoom() const { return _minZoom * Aspect(); }
float D2DragCamera::maxZoom() const { return _maxZoom * Aspect(); }

void D2DragCamera::setMaxZoom(float value) {
  // The same limit again must not discard the zoom that the player chose; a new one resets it to
  // the farthest.
  if (value == _maxZoom) return;
  _maxZoom = value;
  currentDistance = maxZoom();
}

void D2DragCamera::updateCameMaxZoom(int shoplevel, kCameraMoveType type) {
  // Passed on without Aspect(), because maxZoom() multiplies by it on reading.
  setMaxZoom(CameraMoveConfigManager::inst()->GetConfg(type, shoplevel)->zoom1 / 100);
}

// ---- To a place and back

void D2DragCamera::Place(const Vec3& pos) {
  GetNode()->SetWorldPosition({pos.x, pos.y, GetNode()->WorldPosition().z});
}

void D2DragCamera::SavePlace() {
  lastPosition = GetNode()->WorldPosition();
  lastOrthographicSize = camera->size;
}

void D2DragCamera::LookToPosition(const Vec3& pos, bool saveInitPos, float cameraOrthoSizeEndVal,
                                  const std::function<void()>& compHandler, bool canBreak, Ease ea) {
  // From one place to the next the way back stays.
  if (!saveInitPos && !IsWhereLed()) SavePlace();
  // With `saveInitPos` and no way back pending, ledTo_ stays empty and GoBack does nothing. If one
  // is pending, the new place replaces the old, so that GoBack still finds the camera where it was
  // led.
  if (!saveInitPos || ledTo_) ledTo_ = pos;
  setDOMoveTween(pos, 0.7f, ea, {});
  auto arrive = [this, compHandler] {
    isMoving = false;
    if (compHandler) compHandler();
  };
  if (cameraOrthoSizeEndVal == 0) return arrive();
  setCameraDOOrthoSizeTween(cameraOrthoSizeEndVal, camera->size / 10, ea, arrive);
  // Has to come after both tweens are started, since replacing a running one clears the flag in
  // StopMove.
  if (!canBreak) isMoving = true;
}

void D2DragCamera::LookToPosition(const Vec3& pos, const std::function<void()>& compHandler) {
  setDOMoveTween(pos, 1, Ease::kOutSine, [this, compHandler] {
    isMoving = false;
    if (compHandler) compHandler();
  });
  isMoving = true;
}

void D2DragCamera::LookAt(const Vec3& subject, kCameraMoveType occasion, int level, bool saveInitPos,
                          bool canBreak, Ease ease) {
  const CameraMoveConfig& row = *CameraMoveConfigManager::inst()->GetConfg(occasion, level);
  LookToPosition({subject.x + row.X_revise(), subject.y + row.Y_revise()}, saveInitPos,
                 row.zoom2 / 100 * Aspect(), {}, canBreak, ease);
}

bool D2DragCamera::IsWhereLed() const {
  constexpr float kNear = 0.3f;
  // A camera still on its way counts as being there. Otherwise it may be off by less than 0.3: led
  // to (10, 5) and standing at (10.2, 5.1), it is about 0.22 away and still goes back.
  if (!ledTo_ || selfDOMoveTweener.IsPlaying()) return ledTo_.has_value();
  Vec3 place = GetNode()->WorldPosition();
  return std::hypot(place.x - ledTo_->x, place.y - ledTo_->y) < kNear;
}

void D2DragCamera::GoBack() {
  if (IsWhereLed()) RestorePositionAndOrthgraphicSize();
  ledTo_.reset();
}

void D2DragCamera::RestorePositionAndOrthgraphicSize() {
  ledTo_.reset();
  // The way back leads to the player's own zoom, but no farther than the present limit.
  currentDistance = std::min(currentDistance, maxZoom());
  setDOMoveTween(lastPosition, 0.8f, Ease::kOutCirc, {});
  setCameraDOOrthoSizeTween(currentDistance, 0.8f, Ease::kOutCirc, [this] { isMoving = false; });
  isMoving = true;
}

void D2DragCamera::setCameraPositionAndSaveLastPos(const Vec3& pos) {
  Place(pos);
  // The depth in `pos` does not matter here, as the way back uses only x and y.
  lastPosition = pos;
}

void D2DragCamera::SetNpc(Node* who, bool saveInitPos, float size) {
  npc = who;
  if (saveInitPos) SavePlace();
  npcIsMoving = true;
  setCameraDOOrthoSizeTween(size, camera->size / 10, Ease::kOutQuad, {});
}

void D2DragCamera::RestoreOrthgraphicSize() {
  Place({-8, 7});
  setCameraDOOrthoSizeTween(maxZoom(), camera->size / 10, Ease::kOutQuad, {});
}

// ---- The single movements

// Whoever waited for its end does not wait any more.
void D2DragCamera::StopMove(Tween& tween) {
  // Only a running tween may release the fingers. One that has ended leaves the flag alone, since
  // the other tween may still need it.
  if (tween.IsPlaying()) isMoving = false;
  tween.Kill();
}

Tween D2DragCamera::setCameraDOOrthoSizeTween(float size, float time, Ease ease,
                                              const std::function<void()>& tweenCallback) {
  StopMove(cameraDOOrthoSizeTweener);
  // Only the near limit holds here; a led camera may see more than fingers can reach.
  cameraDOOrthoSizeTweener = Tween::Value(camera, camera->size, std::max(size, minZoom()), time,
                                          [this](float value) { camera->size = value; })
                                 .Ease(ease)
                                 .OnEnd(tweenCallback);
  return cameraDOOrthoSizeTweener;
}

void D2DragCamera::setDOMoveTween(const Vec3& pos, float time, Ease ease,
                                  const std::function<void()>& tweenCallback) {
  StopMove(selfDOMoveTweener);
  selfDOMoveTweener =
      Tween::MoveWorld(GetNode(), {pos.x, pos.y, kKeep}, time).Ease(ease).OnEnd(tweenCallback);
}

void D2DragCamera::clearCameraTweeners() {
  StopMove(cameraDOOrthoSizeTweener);
  StopMove(selfDOMoveTweener);
}

// ---- Scenes

bool D2DragCamera::CameraChangeSceneAnim(bool far2) {
  Tween::Kill(kSceneZoom);
  if (gameFacts.isCreatingRole()) {
    onsceneChange = false;
    return false;
  }
  // The shop is seen from a little farther than the player can go.
  float beyond = 0;
  switch (gameFacts.state()) {
    case kGameState::Shop:
      if (int level = gameFacts.shopLevel()) updateCameMaxZoom(level, kCameraMoveType::shopExtend);
      beyond = 2;
      break;
    case kGameState::Town:
      updateCameMaxZoom(0, kCameraMoveType::citySecene);
      break;
    case kGameState::Union:
      setMaxZoom(8);
      break;
    case kGameState::Ruins:
      setMaxZoom(5.5f);
      break;
    default:
      return false;
  }
  onsceneChange = true;
  // With a limit of 8, coming in starts at 10 and ends at 8, and going away ends at 10. This tween
  // is known by its id and not held in a member, so clearCameraTweeners does not stop it; Pan and
  // Zoom look at onsceneChange instead.
  if (!far2 && beyond > 0) camera->size = maxZoom() + beyond;
  Tween::Value(camera, camera->size, maxZoom() + (far2 ? beyond : 0), 0.8f,
               [this](float value) { camera->size = value; })
      .Ease(Ease::kOutQuad)
      .Id(kSceneZoom)
      .OnEnd(this, [this] { isMoving = npcIsMoving = onsceneChange = false; });
  return true;
}

// What the player was looking at stays where it is and as large as it was; a way that is under way ends at once.
void D2DragCamera::OnSceneRotate() {
  // The running tweens aim at sizes for the old aspect. They must end before the sizes are scaled,
  // or they would overwrite the result.
  Tween::Complete(kSceneZoom);
  for (Tween* way : {&selfDOMoveTweener, &cameraDOOrthoSizeTweener}) way->Complete();
  // Only the ratio of new to old is applied: from 1 to 1.5, a size of 6 becomes 9.
  float change = Aspect() / std::exchange(aspect_, Aspect());
  for (float* size : {&camera->size, &currentDistance, &lastOrthographicSize}) *size *= change;
}

// ---- Glow

void D2DragCamera::setCameraBloom() {
  if (!WorldParConfigManager::inst()->GetConfig(int(Par::Glow))) return;
  bool isOn = WorldPar(Par::Glow) == 1;
  SetVolumeBloomActive(isOn, false);
  if (isOn)
    SetVolumeBloomFloat(WorldPar(Par::GlowThreshold, 1.5f), WorldPar(Par::GlowIntensity, 10),
                        WorldPar(Par::GlowWidth));
}

void D2DragCamera::SetVolumeBloomFloat(float threshold, float intensity, float scatter) {
  Bloom& bloom = App::Glow();
  bloom.threshold = threshold;
  bloom.intensity = intensity;
  bloom.scatter = scatter;
}

void D2DragCamera::SetVolumeBloomActive(bool active, bool isCombat) {
  // A Glow of 1 is for outside fights and 2 for fights; a call that does not fit leaves the glow
  // as it is.
  if (beForcedFalse || (isCombat && WorldPar(Par::Glow) != 2)) return;
  App::Glow().on = active;
}

// ---- Fingers

void D2DragCamera::LateUpdate() {
  if (npcIsMoving) {
    npc ? Place(npc->WorldPosition()) : void(npcIsMoving = false);
    return;
  }
  auto& touches = Touches::Now();
  // Cleared in advance, so that a frame that returns early ends the pinch and the next one
  // measures from fresh finger positions.
  bool wasPinching = std::exchange(isPinching, false);
  // A press on a widget never reaches Pan, so the permission of an earlier press has to be
  // withdrawn here.
  if (touches.size() == 1 && touches[0].phase == TouchPhase::kBegan) touchDown = false;
  // Stands before the check of isMoving, so that hard bounds hold during a led movement too.
  if (CameraBounds::current && CameraBounds::current->isHard) ClampCamera();
  if (isMoving || !CameraBounds::current || (isSceneBusy && isSceneBusy())) return;
  if (!touches.empty() && Pointers::WidgetAt(touches[0].position)) return;
  if (dragEnabled && touches.size() == 1) Pan(touches[0]);
  // Runs without touches as well, which brings the camera inside after a led movement. What Zoom
  // changes below is clamped in the next frame.
  ClampCamera();
  // Newcomers learn to walk first.
  if (touches.size() < 2 || onsceneChange || !gameFacts.isGuideOver()) return;
  isPinching = true;
  if (!wasPinching) {
    lastpos1 = touches[0].position;
    lastpos2 = touches[1].position;
  }
  Zoom(touches[0], touches[1]);
}

void D2DragCamera::Pan(const Touch& touch) {
  Vec2 place = camera->ToWorld(touch.position).xy();
  // People are touched, not the ground below them.
  if (touch.phase == TouchPhase::kBegan) touchDown = Collider::At(place, 1 << kActorLayer).empty();
  if (touch.phase == TouchPhase::kEnded || touch.phase == TouchPhase::kCancelled) touchDown = false;
  if (touch.phase != TouchPhase::kMoved || !touchDown || onsceneChange) return;
  auto colliders = Collider::At(place);
  if (!colliders.empty() && TakesFinger(colliders[0]->GetNode())) return;
  float sideways = gameFacts.isLandscape() ? WorldPar(Par::LandscapeDrag, 1) : 1;
  // At size 8, a way of 80 moves the camera by 0.8. It is subtracted below, so the scene follows
  // the finger.
  Vec2 way = FingerWay(touch.movement) * (camera->size / 800);
  // A tween left running would pull the camera back from the finger.
  clearCameraTweeners();
  Place(GetNode()->WorldPosition() - Vec3{way.x * sideways, way.y});
}

void D2DragCamera::Zoom(const Touch& first, const Touch& second) {
  // The last positions stay as they are, so a way made by one finger alone counts once both move.
  if (first.phase != TouchPhase::kMoved || second.phase != TouchPhase::kMoved) return;
  Vec2 before = FingerWay(lastpos2 - lastpos1), now = FingerWay(second.position - first.position);
  // Fingers that part by 60 aim 1 closer, at a sensitivity of 1. With a damper of 2 a thirtieth of
  // that is taken per frame: from 8 to about 7.97.
  float target = camera->size - (now.Length() - before.Length()) * kFrameSeconds * wheelSensitivity;
  clearCameraTweeners();
  // The upper end is raised to minZoom() where needed, because std::clamp requires ordered limits.
  camera->size = std::clamp(Lerp(camera->size, target, std::min(1.0f, damper * kFrameSeconds)), minZoom(),
                            std::max(minZoom(), maxZoom()));
  currentDistance = camera->size;
  lastpos1 = first.position;
  lastpos2 = second.position;
}

void D2DragCamera::ClampCamera() {
  // The shop's animation shows more than the player may see, so soft bounds wait until it is over.
  if (onsceneChange && !CameraBounds::current->isHard) return;
  Vec3 low = camera->ToWorld({0, 0}), high = camera->ToWorld(camera->PixelSize());
  Vec3 from = CameraBounds::current->GetNode()->WorldPosition(), to = CameraBounds::current->pointa;
  // Too small a place stands in the middle.
  auto shift = [](float seenLow, float seenHigh, float least, float most) {
    // Seeing 0 to 12 of a place from 1 to 7 gives -2, and both then have their middle at 4.
    if (seenHigh - seenLow >= most - least) return (least + most - seenLow - seenHigh) / 2;
    // Seeing -2 to 8 of a place from 0 to 20 gives 2. Since the view is smaller than the place
    // here, at most one of the two terms is above zero.
    return std::max(0.0f, least - seenLow) - std::max(0.0f, seenHigh - most);
  };
  Place(GetNode()->WorldPosition() +
        Vec3{shift(low.x, high.x, from.x, to.x), shift(low.y, high.y, from.y, to.y)});
}

}  // namespace game
