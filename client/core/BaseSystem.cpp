/*
 * Brackets the time in which a system is entered: listeners come first on the way in, and leaving
 * drops them together with the object behind Stay().
 */
#include "client/core/BaseSystem.h"

#include "client/core/EventController.h"

namespace game {

void BaseSystem::OnMade() { ApplyHotfix(TypeOfObject(this)); }

void BaseSystem::OnEnter() {
  AddListeners();
  isEnter = true;
  OnInit();
}

void BaseSystem::OnExit() {
  RemoveListeners();
  isEnter = false;
}

void BaseSystem::RemoveListeners() {
  EventController::inst()->RemoveListeners(this);
  stay_ = nullptr;
}

Object* BaseSystem::Stay() {
  if (!stay_) stay_ = std::make_unique<Object>();
  return stay_.get();
}

}  // namespace game
