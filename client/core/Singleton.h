#pragma once
#include "client/Client.h"
#include "engine/reflect/Type.h"
#include "engine/scene/Component.h"
#include "engine/scene/World.h"

namespace game {

// Lets scripts replace operations of the class before it is used; see LuaManager::HotfixRaw.
void ApplyHotfix(const TypeInfo* type);

// A plain class with one instance, made on first use.
template <class T>
class TSingleton : public Object {
 public:
  static T* inst() {
    if (!m_instance) {
      m_instance = New<T>();
      static_cast<TSingleton*>(m_instance)->init();
    }
    return m_instance;
  }
  static T* Instance() { return T::inst(); }  // for scripts
  TSingleton() = default;
  TSingleton(const TSingleton&) = delete;
  // The next inst() makes a new instance. This one's callbacks end now; it goes with the next frame.
  virtual void Release() {
    if (m_instance == this) m_instance = nullptr;
    EndLife();
    World::Post([this] { delete this; });
  }

 protected:
  // Once after creation. May use inst().
  virtual void init() {}

  static inline T* m_instance = nullptr;
};

// The same for stores, table managers and the like: scripts may replace its operations before init runs.
template <class T>
class TSingletonHotfix : public TSingleton<T> {
 public:
  static T* inst() {
    using Base = TSingletonHotfix;
    if (!Base::m_instance) {
      T* made = Base::m_instance = New<T>();
      ApplyHotfix(InfoOf<T>());
      static_cast<Base*>(made)->init();
      static_cast<Base*>(made)->isInit = true;
    }
    return Base::m_instance;
  }

  bool isInit = false;
};

// A component of which a scene holds one; it registers itself when it wakes.
template <class T>
class SingletonMono : public Component {
 public:
  // Null before it wakes and after its node is gone.
  static T* inst() { return instance; }

  // A second one ends the first and does not take its place.
  void Awake() override {
    if (instance) {
      instance->Destroy();
      return;
    }
    instance = static_cast<T*>(this);
    init();
    ApplyHotfix(InfoOf<T>());
  }

 protected:
  virtual void init() {}

 private:
  static inline Ref<T> instance;
};

}  // namespace game
