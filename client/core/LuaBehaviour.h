#pragma once
#include "client/Client.h"
#include "engine/scene/Node.h"
#include "engine/script/Script.h"

namespace game {

// A component whose behaviour is a script: its functions awake, start, update, onEnable, onDisable and
// ondestroy are called, and `self` is the component.
class LuaBehaviour : public Component {
  SCRIPTED
 public:
  struct ViewInjection {
    std::string name;
    Ref<Node> gameObject;
  };

  std::string luaTextAssetName;  // the script's key
  std::vector<ViewInjection> injections;

  // Gives it a script when it has none yet.
  virtual void setluaTxt(const std::string& name);
  virtual Node* GetObjByName(const std::string& name);

  void Awake() override { setluaTxt(luaTextAssetName); }
  void Start() override { Call("start"); }
  void Update() override { Call("update"); }
  void OnEnable() override { Call("onEnable"); }
  void OnDisable() override { Call("onDisable"); }
  void OnDestroy() override;

 protected:
  template <class... Values>
  void Call(const std::string& function, const Values&... values) {
    mScriptEnv.Get(function)(values...);
  }

 private:
  ScriptValue mScriptEnv;
};

// Calls a script each frame. An error in it is logged and keeps nobody else from his turn.
class LuaUpdateMono : public Component {
  SCRIPTED
 public:
  virtual void SetUpdateHandler(const std::function<void()>& handler) { updateHandler = handler; }
  void Update() override {
    if (updateHandler) updateHandler();
  }

 private:
  std::function<void()> updateHandler;
};

}  // namespace game
