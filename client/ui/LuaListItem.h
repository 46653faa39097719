#pragma once
#include "client/ui/GUIIcon.h"
#include "client/ui/LuaBehaviour.h"
#include "engine/ui/Button.h"
#include "engine/ui/Scroll.h"
#include "engine/ui/Text.h"

namespace game {

// An item of a list, or another widget, whose behaviour is a script. Its functions, all optional: InitComp, SetData,
// ClearData, DataUpdate, update, onEnable, onDisable, onDestroy.
class LuaListItem : public LuaBehaviour, public ListItem {
  SCRIPTED
 public:
  std::string luaTextFileName;           // the key of its script; the same as luaTextAssetName
  int index = 0;                         // its place in the list
  std::function<void(int)> onitemclick;  // for scripts
  void onUpdateItem(int newIndex) override { index = newIndex; }

  virtual void SetData(const ScriptValue& data) { Call("SetData", data); }
  template <class T>
  void SetData(const T& data) {
    SetData(ScriptValue(data));
  }
  virtual void ClearData() { Call("ClearData"); }
  virtual void LuaDataUpdate(const std::string& data) { Call("DataUpdate", ScriptValue(data)); }

  // Widgets by the names that the layout gives them, or by those of their nodes.
  Node* GetObjByName(const std::string& name) override;
  Text* GetText(const std::string& name) override { return Widget<Text>(name); }
  GUIIcon* GetGUIIcon(const std::string& name) override { return Widget<GUIIcon>(name); }
  Image* GetImage(const std::string& name) override { return Widget<Image>(name); }
  Button* GetButton(const std::string& name) override { return Widget<Button>(name); }

  void Awake() override;
  void OnDestroy() override;

 private:
  template <class T>
  T* Widget(const std::string& name) {
    Node* node = GetObjByName(name);
    return node ? node->Get<T>() : nullptr;
  }
};

}  // namespace game
