#pragma once
#include "client/core/BaseSystem.h"
#include "client/menu/SettingPanelView.h"

namespace game {

// Opens the settings, on their first page or where the account is bound to a platform's.
class SettingSystem : public BaseSystem {
  SCRIPTED
 public:
  Ref<SettingPanelView> panelView;  // for scripts: the one that was opened last

  virtual void ShowSettingPanel();
  virtual void ShowSettingBinding();

 protected:
  void AddListeners() override;
};

}  // namespace game
