#pragma once
#include "client/config/UIUnLockConfig.h"
#include "client/core/BaseSystem.h"
#include "engine/scene/Node.h"

namespace game {

// Locks and unlocks the parts of windows by the table "ui_unlock": whenever one opens, with each new level, and when
// the tutorial ends.
class UIUnlockManager : public BaseSystem {
  SCRIPTED
 public:
  // Applies the table to a window that is seen.
  virtual void updateUILockState(const std::string& viewname);
  // What another one looks after itself.
  virtual bool btnIgnoreCheck(const std::string& viewName, const std::string& uiModuleName, Node* module);

  // Windows that look after themselves; scripts may add theirs.
  std::vector<std::string> ignoreViewNames{"WelfareUI", "MallUIView"};

 protected:
  void AddListeners() override;

 private:
  virtual void onViewShow(const std::string& viewname);
  virtual void onShopLevelUp();
  virtual void onGuideEnd();
  virtual void HideLockedInTopBar();
};

}  // namespace game
