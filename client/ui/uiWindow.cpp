#include "client/ui/uiWindow.h"

#include "client/config/GameSettingManager.h"
#include "client/core/AudioManager.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/localisation/SetTextByLanguageType.h"
#include "client/net/NetworkEvent.h"
#include "client/ui/Buttons.h"
#include "client/ui/Choices.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "client/ui/LuaBehaviour.h"
#include "client/ui/ViewParts.h"
#include "engine/base/Log.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Scroll.h"

namespace game {

// A window that lies on its side keeps this much free on the left and on the right.
static constexpr float kLandscapeEdge = 25;

uiWindow::~uiWindow() {
  if (contentObject) contentObject->Destroy();
}

// The class is whole only after its construction, and a window may be hidden again before it is there.
void uiWindow::init() {
  World::Post(engine::Bind(this, [this] { Load(); }));
}

std::string uiWindow::LayoutAddress() {
  std::string address = viewID();
  return FGUI::inst()->isLandscape && HasLayout(address + "L") ? address + "L" : address;
}

void uiWindow::Load() {
  if (contentObject) return;
  address_ = LayoutAddress();
  if (HasLayout(address_)) contentObject = BuildLayout(address_, FGUI::inst()->uiHideRootTF, false);
  if (contentObject) return Bind();
  LogError("The layout ", address_, " cannot be read");
  // It covers nothing then, and tries again when it opens next.
  isInit = true;
  hide();
}

void uiWindow::Bind() {
  if (!BindHolder(contentObject))
    return LogError("The layout of ", viewID(), " has no holder of its widgets");
  ApplyHotfix(TypeOfObject(this));
  contentObject->SetName(viewID());
  PutBelow(FGUI::inst()->uiHideRootTF);
  _uiCanvas = contentObject->GetOrAdd<Canvas>();
  luaBehaviour = contentObject->Get<LuaBehaviour>();
  contentObject->GetOrAdd<SetTextByLanguageType>();
  isShowing = false;
  Guarded(viewID(), [this] { onInit(); });
  isInit = true;
  if (Node* cover = contentObject->Find("CoverBG")) {
    CoverBGBtn = cover->GetOrAdd<Button>();
    CoverBGBtn->shrinks = CoverBGBtn->greyWhenOff = CoverBGBtn->interactable = false;
    CoverBGBtn->clicked.Add(this, [this] { hide(); });
  }
  if (needOpen) MgrShowView(onShowCallBack);
}

void uiWindow::PutBelow(Node* root) {
  contentObject->SetParent(root, false);
  Fit();
}

void uiWindow::Fit() {
  Box& box = contentObject->MakeBox();
  box.SetAnchors({0, 0}, {1, 1});
  float edge = FGUI::inst()->isLandscape ? kLandscapeEdge : 0;
  box.Fill(edge, 0, edge, 0);
}

std::string uiWindow::sortingLayerName() { return _uiCanvas ? _uiCanvas->Layer() : "normal"; }

void uiWindow::setRenderSorting(const std::string& sortingName, int order) {
  _uiCanvas->SetLayer(sortingName);
  _uiCanvas->SetOrder(order);
  SetSorting(contentObject, sortingName, order);
}

void uiWindow::MgrShowView(const std::function<void(uiWindow*)>& onshow) {
  if (CoverBGBtn) CoverBGBtn->interactable = false;
  onShowCallBack = onshow;
  // It waited while the screen was turned.
  if (contentObject && address_ != LayoutAddress()) {
    isCache = false;
    isLeaving ? HideView() : Dispose();
    onShowCallBack = onshow;
  }
  if (!isInit || !contentObject) {
    needOpen = true;
    if (isInit) init();
    return;
  }
  Appear();
  Guarded(viewID(), [this] { GameSettingManager::inst()->needShowUIAnim() ? DoShowAnimation() : onShown(); });
  auto callback = std::exchange(onShowCallBack, {});
  HideView();  // it had nothing to show and closed itself, whatever moves it in by now
  if (!isShowing) return;
  if (callback) Guarded(viewID(), [&] { callback(this); });
  TellShown();
}

void uiWindow::Appear() {
  needOpen = isLeaving = false;
  contentObject->GetOrAdd<CanvasGroup>()->SetInteractable(true);
  if (!isShowing) {
    PutBelow(FGUI::inst()->uiRootTF);
    contentObject->SetScale(1);
  }
  contentObject->SetActive(true);  // also one that another window covers
  if (_uiCanvas->Layer() == "Default") _uiCanvas->SetLayer(sortingLayerName());
  std::string layer = sortingLayerName();
  setRenderSorting(layer == "normal" ? _uiCanvas->Layer() : layer, int(UIorder));
  isShowing = true;
  if (CoverBGBtn) CoverBGBtn->interactable = true;
}

void uiWindow::TellShown() {
  Trigger(GameEventType::UIUnlock::VIEW_ONSHOW, viewID());
  Tell("View_OnShow", viewID());
}

void uiWindow::MgrTurn(const std::function<void(uiWindow*)>& fill) {
  if (!isShowing || !contentObject || isLeaving) return;  // the next show finds the right layout
  if (address_ == LayoutAddress()) {
    Fit();
    for (UIBatch* background : contentObject->GetAll<UIBatch>()) background->OnEnable();
    return;
  }
  bool isCovered = !contentObject->ActiveSelf();
  Choices choices;
  choices.Note(contentObject);
  Dispose();
  Load();
  if (!contentObject) return;
  // Nothing has happened that would sound.
  AudioManager* audio = AudioManager::inst();
  bool wasSilent = audio && std::exchange(audio->isPause, true);
  Appear();
  Guarded(viewID(), [&] {
    onShown();
    if (!ShowAgain() && fill) fill(this);
    if (contentObject) choices.Restore(contentObject);
  });
  if (audio) audio->isPause = wasSilent;
  if (!isShowing || !contentObject) return;
  if (isCovered) contentObject->SetActive(false);
  TellShown();
}

void uiWindow::MgrHideview(bool cache) {
  needOpen = false;
  isCache = cache;
  isLeaving = isShowing;
  if (isShowing && _uiCanvas) {
    // Another tap on its way out must not buy something again.
    contentObject->GetOrAdd<CanvasGroup>()->SetInteractable(false);
    GameSettingManager::inst()->needShowUIAnim() ? DoHideAnimation() : HideView();
  } else if (!cache) {
    DestroySelf();
  }
}

// A movement out that was overtaken by a new show ends without effect.
void uiWindow::HideView() {
  if (!std::exchange(isLeaving, false)) return;
  Guarded(viewID(), [this] { onHide(); });
  NetworkEvent::inst()->StopWaiting(this);
  isShowing = false;
  if (!contentObject) return;
  // What has only told something has kept no finger from anything.
  if (!contentObject->GetAll<Button>(true).empty()) TapGuard::BeginAll(FGUI::inst()->uiRootTF);
  if (!keepsPlace())
    for (ScrollView* list : contentObject->GetAll<ScrollView>(true)) list->SetPosition({0, 1});
  contentObject->SetActive(false);
  isCache ? PutBelow(FGUI::inst()->uiHideRootTF) : DestroySelf();
}

void uiWindow::Dispose() {
  isShowing = isLeaving = needOpen = false;
  onShowCallBack = {};
  if (!contentObject) return;
  beforeDispose();
  contentObject->Destroy();
  contentObject = nullptr;
}

void uiWindow::shiftOut() {
  if (contentObject) contentObject->SetActive(false);
}

void uiWindow::shiftIn() {
  Tell("View_OnShow", viewID());
  if (contentObject) contentObject->SetActive(true);
}

void uiWindow::show() {
  LogError("正在使用旧的方式打开界面：", viewID());
  uiWindow* window = GUIManager::GetWindowByViewId(viewID());
  window ? GUIManager::showView(window) : LogError("请使用GUIManger打开界面");
}

void uiWindow::hide() { HotfixBridge::inst()->CloseView(*TypeOfObject(this)); }

}  // namespace game
