#pragma once
#include "client/core/BaseSystem.h"
#include "client/example/ExampleView.h"

namespace game {

// The system hears events and replies, asks the server and opens windows.
class ExampleSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void ShowExamplePanel() {
    if (!panelView) panelView = New<ExampleView>();
    panelView->show();  // others open theirs by GUIManager::OpenView<ExampleView>()
  }

  Ref<ExampleView> panelView;

 protected:
  // EventController::inst()->AddListener(GameEventType::SHOWUI_EXAMPLE, this, &ExampleSystem::ShowExamplePanel);
  void AddListeners() override {}
  void RemoveListeners() override { BaseSystem::RemoveListeners(); }
};

}  // namespace game
