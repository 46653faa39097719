/*
 * Turns treasure box events into windows, camera settings and server requests. AddListeners ties
 * each event to its handler, so other code only has to trigger them. An opening goes out through
 * requestOpenTreasureBox and comes back through the data proxy as onOpened or onRefused; success
 * takes one more event to reach showBoxCompleteUI. The box data stays in TreasureBoxDataProxy,
 * while this class remembers windows it opened.
 */
#include "client/prizes/TreasureBoxSystem.h"

#include "client/core/EventController.h"
#include "client/core/Tips.h"
#include "client/prizes/BoxInfoViews.h"
#include "client/prizes/BoxRewardView.h"
#include "client/prizes/OpenBoxView.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "engine/animation/Tween.h"
#include "engine/render/Camera.h"

namespace game {

using BoxEvents = GameEventType::TreasureBoxEvent;

void TreasureBoxSystem::AddListeners() {
  EventController* events = EventController::inst();
  // The arguments given to Trigger must fit the parameters of the method named beside the event:
  // BOXCOMPLETE_SHOWUI, for one, carries the prizes first and then the item id.
  auto on = [&](std::string_view event, auto listener) { events->AddListener(event, this, listener); };
  on(BoxEvents::OPENBOX_SHOWUI, &TreasureBoxSystem::showOpenBoxUI);
  on(BoxEvents::OPENBOX_HIDEUI, &TreasureBoxSystem::hideOpenBoxUI);
  on(BoxEvents::BOXINFO_SHOWUI, &TreasureBoxSystem::showBoxInfoUI);
  on(BoxEvents::BOXINFO_HIDEUI, &TreasureBoxSystem::hideBoxInfoUI);
  on(BoxEvents::BOXCOMPLETE_SHOWUI, &TreasureBoxSystem::showBoxCompleteUI);
  on(BoxEvents::BOXCOMPLETE_HIDEUI, &TreasureBoxSystem::hideBoxCompleteUI);
  on(BoxEvents::OPENTBOXUINOTPARA, &TreasureBoxSystem::showBoxUI);
  on(BoxEvents::SETTBOXCAMERA, &TreasureBoxSystem::setCameraOrth);
  on(BoxEvents::SETTBOXCAMERAREVERT, &TreasureBoxSystem::setCameraRevert);
  on(BoxEvents::REQUEST_TREASUREBOXDATA, &TreasureBoxSystem::requestTreasureBoxData);
  on(BoxEvents::REQUEST_OPENTREASUREBOX, &TreasureBoxSystem::requestOpenTreasureBox);
  on(GameEventType::ExploreEvent::EXPLOREUSEITEM_SHOWUI, &TreasureBoxSystem::ShowBoxes);
  on(GameEventType::NETWORK_RELINK, &TreasureBoxSystem::OnRelink);
  TreasureBoxDataProxy::inst()->onOpened.Add(Stay(),
                                             [](const std::vector<OneRewardItem>& prizes, int boxItemId) {
                                               Trigger(BoxEvents::BOXCOMPLETE_SHOWUI, prizes, boxItemId);
                                             });
  TreasureBoxDataProxy::inst()->onRefused.Add(Stay(), [this] {
    ShowRefusal("宝箱没有打开，请重试");
    requestTreasureBoxData();  // it may be open already
  });
}

// An answer that got lost may have opened a box.
void TreasureBoxSystem::OnRelink() {
  // While boxIsInit is false, a new connection asks for nothing.
  if (TreasureBoxDataProxy::inst()->boxIsInit) requestTreasureBoxData();
}

// ---- Windows

void TreasureBoxSystem::showBoxUI() {
  _openBoxView = GUIManager::OpenView<OpenTreasureBoxUIView>(
      [](OpenTreasureBoxUIView* view) { view->OpenTreasureBoxPanel(); });
}

void TreasureBoxSystem::showOpenBoxUI(int boxId) {
  _openBoxView = GUIManager::OpenView<OpenTreasureBoxUIView>(
      [boxId](OpenTreasureBoxUIView* view) { view->setData(boxId); });
}

void TreasureBoxSystem::hideOpenBoxUI() { GUIManager::HideView<OpenTreasureBoxUIView>(); }

void TreasureBoxSystem::showBoxInfoUI(kTreasureBoxInfoType type, int boxId) {
  _boxInfoView = GUIManager::OpenView<TreasureBoxInfoUIView>(
      [=](TreasureBoxInfoUIView* view) { view->setData(type, boxId); });
}

void TreasureBoxSystem::hideBoxInfoUI() { GUIManager::HideView<TreasureBoxInfoUIView>(); }

void TreasureBoxSystem::showBoxCompleteUI(const std::vector<OneRewardItem>& items, int boxItemId) {
  // The lambda copies the list, so it does not depend on how long the event's arguments live. The
  // order changes on the way: the event has the id last, setData takes it first.
  _boxCompleteView = GUIManager::OpenView<TreasureBoxCompleteView>(
      [=](TreasureBoxCompleteView* view) { view->setData(boxItemId, items); });
}

void TreasureBoxSystem::hideBoxCompleteUI() { GUIManager::HideView<TreasureBoxCompleteView>(); }

void TreasureBoxSystem::ShowBoxes(int kind) {
  // The event also comes with other kinds, which are ignored here.
  if (kind == SelectTreasureBoxView::kBoxes)
    GUIManager::OpenView<SelectTreasureBoxView>([](SelectTreasureBoxView* view) { view->ShowBoxes(); });
}

// ---- The camera

void TreasureBoxSystem::setCameraOrth() {
  Camera* camera = Camera::Main();
  if (!camera) return;
  // Size belongs to the camera, position and angles to its node, so both are stopped. A tween left
  // alive would overwrite the values set below.
  Tween::Kill(camera);  // it may still move towards a box
  Tween::Kill(camera->GetNode());
  // TBoxManager triggers this again whenever the screen turns, so the size is chosen anew: 3.7 for
  // landscape, 9.53 for upright.
  camera->size = FGUI::inst()->isLandscape ? 3.7f : 9.53f;
  camera->GetNode()->SetPosition({0.34f, 12.8f, 0});
  camera->GetNode()->SetAngles({9.944f, -0.369f, -0.146f});
}

void TreasureBoxSystem::setCameraRevert() {
  // Only the angles go back to zero; size and position stay as setCameraOrth set them.
  if (Camera* camera = Camera::Main()) camera->GetNode()->SetAngles({});
}

// ---- The server

void TreasureBoxSystem::requestTreasureBoxData() { Send(Request_TreasureBox_Data()); }

void TreasureBoxSystem::requestOpenTreasureBox(int boxGroupId, int useGem) {
  // Set before the request leaves, so the flag already holds when the answer comes.
  TreasureBoxDataProxy::inst()->isOpening = true;
  Request_TreasureBox_Open request;
  request.boxGroupId = boxGroupId;
  request.useGem = useGem;
  SendOnce(this, request);
}

}  // namespace game
