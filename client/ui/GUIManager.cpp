/*
 * Passes window requests on to HotfixBridge and turns the objects it returns into uiWindow
 * pointers, null for other kinds. Queries and closing functions work on what the bridge reports at
 * that moment, as no list of windows is kept here. The closing functions choose by sorting layer,
 * and IsPlace marks the screens that CloseAllUI leaves open.
 */
#include "client/ui/GUIManager.h"

#include "client/config/WorldPar.h"
#include "client/stores/GuideDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/ViewPrefabName.h"

namespace game {

void GUIManager::MaskBeforeOpening(const TypeInfo& view) {
  // A tip keeps nobody from anything.
  if (std::string_view(view.name) != "GameTextTipView") FGUI::inst()->showGlobalMask(PauseSeconds());
}

float GUIManager::PauseSeconds() {
  // The parameter is divided by 1000 to give seconds; until isAllOver is set, the pause is a fixed
  // half second.
  return GuideDataProxy::inst()->CurInfo().isAllOver ? WorldPar(Par::WindowPause, 100) / 1000 : 0.5f;
}

void GUIManager::showView(uiWindow* view, const std::function<void(uiWindow*)>& opened) {
  HotfixBridge::inst()->ShowView(view, [opened](Object* shown) {
    if (opened) opened(dynamic_cast<uiWindow*>(shown));
  });
}

uiWindow* GUIManager::GetWindowByViewId(const std::string& viewid) {
  return dynamic_cast<uiWindow*>(HotfixBridge::inst()->GetWindowByViewId(viewid));
}
bool GUIManager::GetViewIsShowingByViewID(const std::string& viewID) {
  return HotfixBridge::inst()->GetViewIsShowingByViewID(viewID);
}
bool GUIManager::IsMainScreen(const std::string& viewId) {
  return viewId == ViewPrefabName::MainUI || viewId == ViewPrefabName::CityUI;
}
uiWindow* GUIManager::CurrWindow() { return dynamic_cast<uiWindow*>(HotfixBridge::inst()->GetCurrWindow()); }

std::vector<Ref<uiWindow>> GUIManager::allShowingView() {
  std::vector<Ref<uiWindow>> views;
  for (auto& object : HotfixBridge::inst()->AllShowingView())
    if (auto* view = dynamic_cast<uiWindow*>(object.Get())) views.push_back(view);
  return views;
}

void GUIManager::ClosePopUps() {
  for (auto& view : allShowingView())
    if (view && view->sortingLayerName() == "popup") view->hide();
}

bool GUIManager::IsPlace(uiWindow& view) {
  return view.sortingLayerName() == "window" && view.showType() == ShowType::stays && !view.CoverBGBtn;
}

void GUIManager::CloseAllUI() {
  for (auto& view : allShowingView()) {
    // The list was taken beforehand, so hiding one window may already have closed or ended a later
    // one.
    if (!view || !view->isShowing) continue;
    std::string layer = view->sortingLayerName();
    if ((layer == "popup" || layer == "window") && !IsPlace(*view)) view->hide();
  }
}

}  // namespace game
