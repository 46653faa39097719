#pragma once
#include "client/Client.h"
#include "engine/base/Object.h"
#include "engine/reflect/Type.h"

namespace game {

// Base of every feature system: reacts to events and replies while it is entered, sends requests, opens
// views.
class BaseSystem : public Object {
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
  void OnMade();

  bool isEnter = false;

 protected:
  virtual void AddListeners() {}
  // Removes every listener that this system has on the event bus.
  virtual void RemoveListeners();
  // On every entry, after the listeners are added.
  virtual void OnInit() {}
};

}  // namespace game
