/*
 * Plays the scene around a treasure box: the dragon flies, the chosen model jumps into place, and
 * later its lid opens. setBox picks curBox and curAnim, and Arrive shows the model once the flight
 * has run for a moment; playOpenAnim and playAnim do nothing without both. The steps are timed by
 * clip length, so callers go on in their callbacks. Update watches the orientation and asks for a
 * new camera through an event.
 */
#include "client/prizes/TBoxManager.h"

#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/ui/FGUI.h"
#include "client/ui/Sounds.h"
#include "engine/input/Keyboard.h"

namespace game {

enum { kLidSound = 101, kJumpSound };

void TBoxManager::init() {
  for (auto& box : boxes) box->SetActive(false);
  CloseEffect();
  // To look at the dragon while it is drawn.
  Keyboard::OnKey().Add(this, [this](Key, const std::string& name) {
    if (name == "B") sceneAnim->Play("fly", false);
    if (name == "C") sceneAnim->Play("idle", false);
  });
}

void TBoxManager::Update() {
  bool isLandscape = FGUI::inst()->isLandscape;
  // wasLandscape_ starts empty and equals neither value, so the first frame fits the screen
  // whichever way it is held.
  if (wasLandscape_ == isLandscape) return;
  wasLandscape_ = isLandscape;
  FitScreen(isLandscape);
}

void TBoxManager::FitScreen(bool isLandscape) {
  stage->SetPosition(isLandscape ? stagePlaceL : stagePlace);
  stage->SetScale(isLandscape ? stageScaleL : stageScale);
  hoard->SetActive(!isLandscape);
  Trigger(GameEventType::TreasureBoxEvent::SETTBOXCAMERA);
}

void TBoxManager::Fly(bool andStays) {
  auto flight = sceneAnim->Play("fly", false);
  if (flight && andStays) flight->completed.Add(this, [this] { sceneAnim->Play("idle"); });
}

void TBoxManager::setBox(int index, const Callback& completeHandler) {
  if (timerId > 0) GameTimer::inst()->RemoveTimer(std::exchange(timerId, 0));
  if (curBox) curBox->SetActive(false);
  // An index outside the list leaves no model; Arrive then skips the jump but still calls the
  // handler.
  curBox = index >= 0 && index < int(boxes.size()) ? boxes[size_t(index)].Get() : nullptr;
  curAnim = curBox ? curBox->Get<Animator>() : nullptr;
  Fly(true);
  constexpr float kUntilItFalls = 0.3f;
  GameTimer::inst()->AddTimer(this, kUntilItFalls, 1, [this, completeHandler] { Arrive(completeHandler); });
}

void TBoxManager::Arrive(const Callback& completeHandler) {
  auto done = [this, completeHandler] {
    timerId = 0;
    if (completeHandler) completeHandler();
  };
  if (!HasModel()) return done();
  curBox->SetActive(true);
  curAnim->Play("jump", 0);
  PlaySound(kJumpSound);
  timerId = GameTimer::inst()->AddTimer(this, curAnim->ClipLength("jump"), 1, done);
}

void TBoxManager::setCurFalse() {
  if (curBox) curBox->SetActive(false);
  // This is enough to make HasModel false; curBox still points at the hidden node.
  curAnim = nullptr;
}

void TBoxManager::playOpenAnim(const Callback& animCompHandler, const Callback& moveCameraHandler) {
  constexpr float kCameraMoves = 0.7f;
  // Without a model neither handler is called, unlike in setBox. With a clip of 2 seconds the
  // camera handler comes at 1.4 and the effect at 2.
  if (!HasModel()) return;
  curAnim->Play("open", 0);
  PlaySound(kLidSound);
  float length = curAnim->ClipLength("open");
  GameTimer* timer = GameTimer::inst();
  if (moveCameraHandler) timer->AddTimer(this, length * kCameraMoves, 1, moveCameraHandler);
  timer->AddTimer(this, length, 1, [this, animCompHandler] {
    openBoxEffect->SetActive(true);
    if (animCompHandler) animCompHandler();
  });
}

void TBoxManager::playAnim(const std::string& animName, const Callback& animCompHandler) {
  if (!HasModel()) return;
  curAnim->Play(animName, 0);
  if (animCompHandler) GameTimer::inst()->AddTimer(this, curAnim->ClipLength(animName), 1, animCompHandler);
}

}  // namespace game
