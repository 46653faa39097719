#pragma once
#include "client/Client.h"
#include "engine/base/Object.h"
#include "engine/reflect/Type.h"

namespace game {

// Base of every feature system: reacts to events and replies while it is entered, sends requests, opens
// views.
class BaseSystem : public Object {
  SCRIPTED
 public:
  BaseSystem() = default;
  BaseSystem(const BaseSystem&) = delete;
  // Adds the listeners, then OnInit. Does not look whether the system is entered already.
  virtual void OnEnter();
  virtual void OnExit();
  // Each frame while entered.
  virtual void OnUpdate() {}
  virtual void ReInitSystem() {}
  // Scripts may replace operations of the system before it is used.
  NOT_REFLECTED void OnMade();

  bool isEnter = false;

 protected:
  virtual void AddListeners() {}
  // Removes every listener that this system has on the event bus, and ends what hangs on Stay().
  virtual void RemoveListeners();
  // On every entry, after the listeners are added.
  virtual void OnInit() {}
  // Owns what the system hears from stores while it is entered: store.onX.Add(Stay(), ...).
  NOT_REFLECTED Object* Stay();

 private:
  std::unique_ptr<Object> stay_;
};

}  // namespace game
