#include "client/guide/GuideView.h"

#include "client/core/EventController.h"
#include "client/ui/GUIManager.h"
#include "client/ui/MiddleIn.h"

namespace game {
namespace {

using Kind = K_Guide_UI;

void ShiftMain(bool isIn) { Trigger(isIn ? GameEventType::MAINUI_SHIFTIN : GameEventType::MAINUI_SHIFTOUT); }

// Not while another window has the player's eyes.
void ClearMain() {
  std::string top = GUIManager::GetCurrWindowViewID();
  if (top.empty() || top == ViewPrefabName::MainUI) ShiftMain(false);
}

std::string FingerOffset() {
  constexpr float kTurns[] = {0, 180, 0, -90, 90};
  const GuideConfigData* step = GuideDataProxy::inst()->CurInfo().Running();
  if (!step) return "";
  size_t direction = size_t(step->arrow_direction);
  float turn = direction < std::size(kTurns) ? kTurns[direction] : 0;
  return Concat(step->guide_btn_dev.empty() ? "0|0" : step->guide_btn_dev, "|", turn);
}

}  // namespace

void GuideComp::Update() {
  skipPlace->SetActive(GuideDataProxy::inst()->CurInfo().Running() && IsMainScreenFree());
}

void GuideView::onInit() {
  hideAllSubPanel();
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
      setFingerFalse();
      pane.promptObj->SetActive(false);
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
  contentPane->fingerTrans->ShowFinger(btnTrans, FingerOffset());
}

void GuideView::setFingerFalse() { contentPane->fingerTrans->HideFinger(); }

void GuideView::setPromptPos(Node* btnTrans, bool isActive) {
  constexpr float kAbove = 280;
  Node* prompt = contentPane->promptObj;
  prompt->SetActive(isActive && btnTrans);
  if (prompt->ActiveSelf()) prompt->SetPosition(Vec3(MiddleIn(prompt->Parent(), btnTrans) + Vec2{0, kAbove}));
}

void GuideView::hideAllSubPanel() {
  GuideComp& pane = *contentPane;
  setFingerFalse();
  pane.promptObj->SetActive(false);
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
