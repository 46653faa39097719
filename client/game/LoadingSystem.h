#pragma once
#include "client/core/BaseSystem.h"
#include "client/core/EventController.h"
#include "client/ui/LoadingView.h"

namespace game {

// The loading screen comes and goes with these operations, which scripts fill.
class LoadingSystem : public BaseSystem {
  SCRIPTED
 public:
  virtual void onShowUI() {}
  virtual void onHideUI() {}
  virtual void onLoadProgress(int) {}

  Ref<LoadingView> mLoadingView;

 protected:
  void AddListeners() override {
    EventController::inst()->AddListener(GameEventType::SHOWUI_LOADINGUI, this, &LoadingSystem::onShowUI);
    EventController::inst()->AddListener(GameEventType::HIDEUI_LOADINGUI, this, &LoadingSystem::onHideUI);
  }
};

}  // namespace game
