/*
 * Turns two events into the settings window, opened after GUIManager has been told to close all
 * other UI; for the binding event a callback takes the view straight to its binding page. The
 * latest view stays in panelView.
 */
#include "client/menu/SettingSystem.h"

#include "client/core/EventController.h"
#include "client/ui/GUIManager.h"

namespace game {

void SettingSystem::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(GameEventType::SHOWUI_SETTINGPANEL, this, &SettingSystem::ShowSettingPanel);
  events->AddListener(GameEventType::SHOWUI_SETTINGBINDING, this, &SettingSystem::ShowSettingBinding);
}

void SettingSystem::ShowSettingPanel() {
  GUIManager::CloseAllUI();
  panelView = GUIManager::OpenView<SettingPanelView>();
}

void SettingSystem::ShowSettingBinding() {
  GUIManager::CloseAllUI();
  panelView = GUIManager::OpenView<SettingPanelView>([](SettingPanelView* view) { view->SetBindingPanel(); });
}

}  // namespace game
