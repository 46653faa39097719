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

void BaseSystem::RemoveListeners() { EventController::inst()->RemoveListeners(this); }

}  // namespace game
