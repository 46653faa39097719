#pragma once
#include "client/core/HotfixBridge.h"
#include "client/core/Logger.h"
#include "client/ui/uiWindow.h"

namespace game {

// How features open and close windows. The stack itself belongs to the scripts.
//   GUIManager::OpenView<BagUIView>([](BagUIView* bag) { bag->ShowTab(2); });
class GUIManager : public TSingletonHotfix<GUIManager> {
 public:
  // What the shop screen last asked the top bar to show.
  static inline TopPlayerShowType curLuaTopPlayerShowType = TopPlayerShowType::none;

  // The window comes back at once, the callback runs when it has been shown. Keeps fingers off for a moment.
  template <class T>
  static T* OpenView(const std::function<void(T*)>& opened = {}) {
    if (!opened) Logger::Debug("GUI 打开没有回调  ", InfoOf<T>()->name);
    MaskBeforeOpening(*InfoOf<T>());
    return dynamic_cast<T*>(HotfixBridge::inst()->OpenView(*InfoOf<T>(), [opened](Object* view) {
      if (opened) opened(dynamic_cast<T*>(view));
    }));
  }
  // Shows something else in a window that is open already, where it stands; opens it otherwise.
  template <class T>
  static void RefillView(const std::function<void(T*)>& fill) {
    if (!Showing<T>()) MaskBeforeOpening(*InfoOf<T>());
    HotfixBridge::inst()->RefillView(*InfoOf<T>(), [fill](Object* view) { fill(dynamic_cast<T*>(view)); });
  }
  // The one that the stack holds; `needNew` makes one where there is none.
  template <class T>
  static T* GetWindow(bool needNew = false) {
    return dynamic_cast<T*>(HotfixBridge::inst()->GetWindow(*InfoOf<T>(), needNew));
  }
  template <class T>
  static void HideView() {
    HotfixBridge::inst()->HideView(*InfoOf<T>());
  }
  template <class T>
  static bool Showing() {
    return HotfixBridge::inst()->Showing(*InfoOf<T>());
  }
  // The window when it is showing, else null: for news that only an open window wants.
  template <class T>
  static T* Shown() {
    return Showing<T>() ? GetWindow<T>() : nullptr;
  }

  static void showView(uiWindow* view, const std::function<void(uiWindow*)>& opened = {});
  static void closeView(const TypeInfo& view) { HotfixBridge::inst()->CloseView(view); }
  static uiWindow* GetWindowByViewId(const std::string& viewid);
  static bool GetViewIsShowingByViewID(const std::string& viewID);
  static uiWindow* CurrWindow();
  static std::string GetCurrWindowViewID() { return HotfixBridge::inst()->GetCurrWindowViewID(); }
  // That of the shop or of the town.
  static bool IsMainScreen(const std::string& viewId);
  // That of any place: windows and pop-ups lie on it, and no tap beside it closes it.
  static bool IsPlace(uiWindow& view);
  static std::vector<Ref<uiWindow>> allShowingView();
  static void BackMainView() { HotfixBridge::inst()->CallBackMainView(); }
  static void ClearAll() { HotfixBridge::inst()->CallClearAllView(); }
  // How long fingers rest between two windows, in seconds.
  static float PauseSeconds();
  // Where a window opens next: pop-ups would cover it.
  static void ClosePopUps();
  // All windows and pop-ups, but not the screen of the place.
  static void CloseAllUI();

 private:
  static void MaskBeforeOpening(const TypeInfo& view);
};

}  // namespace game
