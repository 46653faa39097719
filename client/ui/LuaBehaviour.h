#pragma once
#include "client/ui/GUIIcon.h"
#include "engine/animation/Animator.h"
#include "engine/base/Uncopied.h"
#include "engine/reflect/Property.h"
#include "engine/script/Script.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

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

  std::string luaTextAsset;      // a script that stands in the layout itself, and comes before ...
  std::string luaTextAssetName;  // ... the one with this key
  std::vector<ViewInjection> injections;
  Ref<Animator> uiAnimator;

  // Gives it a script when it has none yet.
  virtual void setluaTxt(const std::string& name);
  virtual Node* GetObjByName(const std::string& name);
  // What such an object carries; null when it has none.
  virtual Text* GetText(const std::string& name) { return Part<Text>(name); }
  virtual GUIIcon* GetGUIIcon(const std::string& name) { return Part<GUIIcon>(name); }
  virtual Image* GetImage(const std::string& name) { return Part<Image>(name); }
  virtual Button* GetButton(const std::string& name) { return Part<Button>(name); }
  // What its script has defined.
  PROPERTY virtual ScriptValue mScriptEnv() const { return *environment_; }

  void Awake() override;
  void Start() override { Call("start"); }
  void Update() override { Call("update"); }
  void OnEnable() override { Call("onEnable"); }
  void OnDisable() override { Call("onDisable"); }
  void OnDestroy() override;

 protected:
  template <class... Values>
  void Call(const std::string& function, const Values&... values) {
    environment_->Get(function)(values...);
  }

 private:
  virtual void Run(const std::string& text, const std::string& name);
  template <class T>
  T* Part(const std::string& name) {
    Node* node = GetObjByName(name);
    return node ? node->Get<T>() : nullptr;
  }

  Uncopied<ScriptValue> environment_;
};

// A component whose behaviour is a table `mLuaName` of the script: its functions Awake, Start, OnEnable, OnDisable and
// OnDestroy are called. The script finds the widgets in `self`.
class UILuaBehaviour : public Component {
  SCRIPTED
 public:
  std::string mLuaName, mLuaPath;
  std::vector<Ref<Text>> texts;
  std::vector<Ref<Button>> buttons;
  std::vector<Ref<Image>> images;
  std::vector<Ref<Node>> gos;
  Ref<Animator> uiAnimator;

  void Awake() override;
  void Start() override { Call("Start"); }
  void OnEnable() override { Call("OnEnable"); }
  void OnDisable() override { Call("OnDisable"); }
  void OnDestroy() override;

 private:
  virtual void Call(const std::string& function) { mBehaviourHandler.Get(function)(mBehaviourHandler); }

  ScriptValue mScriptEnv, mBehaviourHandler;
};

// Loads a module when it wakes.
class QSLuaBehaviour : public Component {
  SCRIPTED
 public:
  std::string m_luaName, m_luaPath;
  std::vector<Ref<Text>> m_texts;
  std::vector<Ref<Button>> m_btns;
  std::vector<Ref<Image>> m_imgs;
  std::vector<Ref<Node>> m_gos;

  void Awake() override { Script::Require(m_luaPath); }
};

// Calls the functions of a table that a script hands over: awake, start, update, onEnable, onDisable and ondestroy. All
// components of this kind share the latest table, until one of them is destroyed.
class LuaComponent : public Component {
  SCRIPTED
 public:
  static void Add(Node* go, const ScriptValue& table);

  void Start() override { Call("start"); }
  void Update() override { Call("update"); }
  void OnEnable() override { Call("onEnable"); }
  void OnDisable() override { Call("onDisable"); }
  void OnDestroy() override;

 private:
  static void Call(const std::string& function) { scriptEnv.Get(function)(); }

  static inline ScriptValue scriptEnv;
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

// The same at other moments of a frame.
class UpdateAttacher : public Component {
  SCRIPTED
 public:
  virtual void setUpdateCallback(const std::function<void()>& callback) { mUpdateCallback = callback; }

 protected:
  virtual void CallBack() {
    if (mUpdateCallback) mUpdateCallback();
  }

 private:
  std::function<void()> mUpdateCallback;
};

class MonoUpdateAttacher : public UpdateAttacher {
  SCRIPTED
 public:
  void Update() override { CallBack(); }
};

// After the updates of all others.
class MonoLateUpdateAttacher : public UpdateAttacher {
  SCRIPTED
 public:
  void LateUpdate() override { CallBack(); }
};

class MonoFixedUpdateAttacher : public UpdateAttacher {
  SCRIPTED
 public:
  void FixedUpdate() override { CallBack(); }
};

// Its node stays when scenes change.
class DontDestroyMono : public Component {
  SCRIPTED
 public:
  void Awake() override { GetNode()->KeepAcrossScenes(); }
};

}  // namespace game
