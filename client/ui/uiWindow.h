#pragma once
#include "client/core/Singleton.h"
#include "engine/render/Scope.h"
#include "engine/script/Script.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutFile.h"

namespace game {

// What the top bar shows above a window.
enum class TopPlayerShowType {
  none,
  all,
  noSetting,
  noSettingAndEnergy,
  rotaryTable,
  noEnergy,
  noRoleAndSettingAndEnergy,
  selfUnionToken,
  lottery,
  roleExchange,
  activity_workerGame,
  luxury,
  noSettingAndCantClickGem,
  ignore = 99
};

class LuaBehaviour;

// How a window lies among the others.
enum class ShowType {
  stays,   // beside or above them, and there still when they go for the main screen
  beside,  // beside or above them
  covers,  // hides those below it
  list     // hides them too: where the player looks through what he has, or could have
};

// A window: a layout that comes and goes, and what it does. Scripts keep the stack of windows; they make a window
// by its class, give it its order and ask it to show and hide. Most windows derive from ViewBase.
//   loading -> parked (below the hide root) <-> showing; disposed ones load their layout again
class uiWindow : public Object {
  SCRIPTED
 public:
  uiWindow() = default;
  uiWindow(const uiWindow&) = delete;

  // ---- What a window says of itself
  virtual ShowType showType() { return ShowType::covers; }
  virtual std::string viewID() { return ""; }
  // "window", "popup", "popup_2" or "top"; "normal" leaves the layout's own.
  virtual std::string sortingLayerName();
  // When it opens again, its lists are where the player left them, not at their start.
  virtual bool keepsPlace() { return false; }
  // Once for each new layout, before it is first seen.
  virtual void onInit() {}
  virtual void onShown() {}
  virtual void onHide() {}
  virtual void ViewUpdate() {}
  virtual void DefineTextFont() {}

  // ---- Asked by the scripts' window stack
  virtual void MgrShowView(const std::function<void(uiWindow*)>& onshow);
  // With `isCache` the layout waits for the next time.
  virtual void MgrHideview(bool isCache);
  // Another window covers it, and goes again.
  virtual void shiftOut();
  virtual void shiftIn();
  // The screen was turned. A layout that serves both ways stays, with all that goes on in it. Otherwise the other one
  // takes its place: ShowAgain or `fill` fills it, and the player finds his tab, his place in a list and what he wrote.
  virtual void MgrTurn(const std::function<void(uiWindow*)>& fill);
  virtual void DestroySelf() { Dispose(); }

  // Closes the window; what a close button does.
  virtual void hide();
  // The old way to open one: shows what the stack holds under the same id. Use GUIManager.
  virtual void show();
  virtual Node* GetRootTf() { return contentObject; }
  virtual void OnMade() { init(); }
  ~uiWindow() override;

  uint32_t UIorder = 0;
  ScriptValue viewType;  // its class, as scripts hold it
  bool isShowing = false, isInit = false, isCache = false;
  bool isShowResPanel = false;
  TopPlayerShowType topResPanelType = TopPlayerShowType::noSettingAndEnergy;
  float windowAnimTime = 0;
  Ref<Button> CoverBGBtn;  // behind the window; closes it
  Ref<Node> contentObject;
  Ref<LuaBehaviour> luaBehaviour;  // a script on the layout's root

 protected:
  // Begins the movement in; calls onShown.
  virtual void DoShowAnimation() { onShown(); }
  // Begins the movement out, which must end with HideView.
  virtual void DoHideAnimation() { HideView(); }
  virtual void HideView();
  // Gives back what the window has borrowed.
  virtual void beforeDispose() {}
  // Shows in a new layout what the window was showing, from its own fields. False: who opened it fills it again. For
  // windows in which one thing leads to the next.
  virtual bool ShowAgain() { return false; }
  // The layout's widgets; false when it lacks the holder.
  virtual bool BindHolder(Node* root) { return root != nullptr; }
  virtual void setRenderSorting(const std::string& sortingName, int order);

 private:
  virtual void init();
  virtual std::string LayoutAddress();
  virtual void Load();
  virtual void Bind();
  virtual void Dispose();
  virtual void PutBelow(Node* root);
  virtual void Fit();
  virtual void Appear();
  virtual void TellShown();

  Ref<Canvas> _uiCanvas;
  std::string address_;  // of the layout that it has
  bool needOpen = false, isLeaving = false;
  std::function<void(uiWindow*)> onShowCallBack;
};

// A window whose widgets lie in the holder T on the root of its layout.
template <class T>
class ViewBase : public uiWindow {
  SCRIPTED
 public:
  Ref<T> contentPane;

 protected:
  bool BindHolder(Node* root) override {
    contentPane = root->Get<T>();
    return contentPane;
  }
};

}  // namespace game
