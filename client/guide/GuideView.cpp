/*
 * Sends each kind of guide display to its panel and keeps the finger and the floating sign in step
 * with them. Guide_OnUIOpen and Guide_OnUIHide are the two switches; the full-size cards also move
 * the main screen's controls out and back in. hideAllSubPanel is the common reset, run when the
 * view is set up and when it hides.
 */
#include "client/guide/GuideView.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/ui/GUIManager.h"
#include "client/ui/MiddleIn.h"
#include "client/ui/ViewPrefabName.h"

namespace game {
namespace {

using Kind = K_Guide_UI;

void ShiftMain(bool isIn) { Trigger(isIn ? GameEventType::MAINUI_SHIFTIN : GameEventType::MAINUI_SHIFTOUT); }

// Not while another window has the player's eyes.
void ClearMain() {
  std::string top = GUIManager::GetCurrWindowViewID();
  // No window at all counts as the main screen. Hiding a card shifts the controls in without this
  // test, even if they were not shifted out here.
  if (top.empty() || top == ViewPrefabName::MainUI) ShiftMain(false);
}

// Builds the "x|y|angle" text that GuideTriggerFinger takes apart. With "40|10" and direction 3
// the hand sits 40 across and 10 up, turned by -90; in landscape the 40 becomes 15.
std::string FingerOffset() {
  constexpr float kTurns[] = {0, 180, 0, -90, 90}, kLying = 25;
  const GuideConfigData* step = GuideDataProxy::inst()->CurInfo().Running();
  if (!step) return "";
  size_t direction = size_t(step->arrow_direction);
  // A negative direction turns into a huge size_t, so one comparison catches both ends and gives
  // 0.
  float turn = direction < std::size(kTurns) ? kTurns[direction] : 0;
  auto parts = Split(step->guide_btn_dev, '|');
  // Makes both indexes below valid however many parts the text has.
  parts.resize(2);
  float across = ToNumber<float>(parts[0]).value_or(0) - (gameFacts.isLandscape() ? kLying : 0);
  return Concat(across, "|", parts[1].empty() ? "0" : parts[1], "|", turn);
}

}  // namespace

void GuideComp::Update() {
  skipPlace->SetActive(GuideDataProxy::inst()->CurInfo().Running() && IsMainScreenFree());
}

void GuideComp::LateUpdate() {
  constexpr float kAbove = 280, kAboveHand = 450, kAcross = 90;
  // Comes before the early return, so that clearing prompted also hides the sign.
  promptObj->SetActive(prompted && prompted->IsActive());
  if (!prompted) return;
  Node* hand = fingerTrans->fingerRect;  // at the lower edge it points from above
  // The remainder brings the angle into -180 to 180 first: 350 becomes -10 and 270 becomes -90. A
  // hand lying sideways at exactly 90 therefore does not count, while one at 180 lifts the sign
  // from 280 to 450.
  bool isBelowHand = hand->IsActive() && std::abs(std::remainder(hand->Angles().z, 360)) > kAcross;
  promptObj->SetPosition(
      Vec3(MiddleIn(promptObj->Parent(), prompted) + Vec2{0, isBelowHand ? kAboveHand : kAbove}));
}

void GuideView::onInit() {
  hideAllSubPanel();
  // Needs its own call, as hideAllSubPanel leaves the network mask alone.
  setNetworkMask(false);
  contentPane->skipBtn->clicked.Add(this, [] { Trigger(GameEventType::GuideEvent::REQUEST_SKIPGUIDE); });
}

void GuideView::Guide_OnUIOpen(Kind uiType) {
  GuideComp& pane = *contentPane;
  switch (uiType) {
    case Kind::GMaskTips:
      pane.gTips->showGTips();
      [[fallthrough]];
    case Kind::GMask:
      return pane.gMask->showGMask();
    case Kind::GWhiteMask:
      return pane.gMask->showGWhiteMask();
    case Kind::GDialog:
      ClearMain();
      return pane.gFullDialog->showFullDialog();
    case Kind::GTips:
      return pane.gTips->showGTips();
    case Kind::GTask:
      return pane.gTask->showGTask();
    case Kind::GUnlockNewFurniture:
      ClearMain();
      return pane.gUnlockFurniture->showGUnlockFurniture();
    case Kind::GUnlockWorker:
      ClearMain();
      pane.gMask->setPreMask(false);
      return pane.gUnlockWorker->showGUnlockWorker();
    case Kind::GShopperMask:
      return pane.gMask->showGMaskShopper();
    case Kind::GFinger:
      // Shows the hand without giving it a target. If none is set, LateUpdate leaves it where it
      // is; otherwise LateUpdate decides again whether it is seen.
      return pane.fingerTrans->fingerRect->SetActive(true);
    default:
      return;
  }
}

void GuideView::Guide_OnUIHide(Kind uiType) {
  GuideComp& pane = *contentPane;
  switch (uiType) {
    case Kind::GMaskTips:
      pane.gTips->hideGTips();
      [[fallthrough]];
    case Kind::GMask:
    case Kind::GWhiteMask:
    case Kind::GShopperMask:
      // The finger and the sign belong to whatever the mask points at, so all four mask kinds take
      // them away too.
      setFingerFalse();
      setPromptPos(nullptr, false);
      return pane.gMask->hideGMask();
    case Kind::GDialog:
      ShiftMain(true);
      return pane.gFullDialog->hideFullDialog();
    case Kind::GTips:
      return pane.gTips->hideGTips();
    case Kind::GTask:
      return pane.gTask->hideGTask();
    case Kind::GUnlockNewFurniture:
      ShiftMain(true);
      return pane.gUnlockFurniture->hideGUnlockFurniture();
    case Kind::GUnlockWorker:
      ShiftMain(true);
      return pane.gUnlockWorker->hideGUnlockWorker();
    case Kind::GFinger:
      return setFingerFalse();
    case Kind::GNewTask:
      Trigger(GameEventType::UIUnlock::VIEW_ONSHOW, ViewPrefabName::MainUI);
      return pane.gNewTask->hideGNewTask();
    default:
      return;
  }
}

void GuideView::setFingerPos(Node* btnTrans, int, bool) {
  // The offset comes from the running step; the size and parent arguments have no effect here.
  contentPane->fingerTrans->ShowFinger(btnTrans, FingerOffset());
  EndFingerTimer();
}

void GuideView::setFingerFalse() {
  contentPane->fingerTrans->HideFinger();
  // The flag is cleared along with the clone, so a second call does not destroy it again. A clone
  // without the flag is left alone.
  if (fingerClone && std::exchange(needSetParent, false)) fingerClone->Destroy();
}

void GuideView::EndFingerTimer() {
  // 0 means no timer. The id is cleared as it is read, so repeated calls remove it once.
  if (int timer = std::exchange(fingerTimerId, 0)) GameTimer::inst()->RemoveTimer(timer);
}

void GuideView::onHide() {
  EndFingerTimer();
  hideAllSubPanel();
}

void GuideView::setPromptPos(Node* btnTrans, bool isActive) {
  contentPane->prompted = isActive ? btnTrans : nullptr;
  // Run at once, so the sign appears or goes with this call and not a frame later.
  contentPane->LateUpdate();
}

void GuideView::hideAllSubPanel() {
  GuideComp& pane = *contentPane;
  setFingerFalse();
  setPromptPos(nullptr, false);
  pane.gFullDialog->hideFullDialog();
  pane.gTask->hideGTask();
  pane.gTips->hideGTips();
  pane.gNewTask->hideGNewTask();
  pane.gMask->hideGMask();
  pane.gMask->setPreMask(false);
  pane.gUnlockFurniture->hideGUnlockFurniture();
  pane.gUnlockWorker->hideGUnlockWorker();
}

}  // namespace game
