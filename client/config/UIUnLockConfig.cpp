/*
 * Decides from table rows whether a button of the interface is unlocked, and keeps the latest
 * answers in `btnInteractable`.
 */
#include "client/config/UIUnLockConfig.h"

#include "client/config/GameFacts.h"

namespace game {

UIUnLockConfigMrg::Rows UIUnLockConfigMrg::getConfigsByUIName(const std::string& name) const {
  return table_.Where([&](auto& row) { return row.ui_prefab == name; });
}

bool UIUnLockConfigMrg::HasBtnMatchedCfg(const std::string& name) const {
  return table_.First([&](auto& row) { return row.ui_btn == name; });
}

// A button without a row is free to use and leaves no entry; otherwise the fresh answer is stored
// and returned.
bool UIUnLockConfigMrg::GetBtnInteractable(const std::string& name) {
  const UIUnLockConfig* row = table_.First([&](auto& row) { return row.ui_btn == name; });
  return !row || (btnInteractable[name] = checkTerm(*row));
}

bool UIUnLockConfigMrg::checkTerm(const UIUnLockConfig& cfg) const {
  switch (cfg.type) {
    case 1:
      return gameFacts.isGuideStepDone(cfg.unlock_num);
    case 2:
      return gameFacts.playerLevel() >= cfg.unlock_num;
    // The group itself must be passed: with `unlock_num` 5 the button opens at group 6.
    case 3:
      return cfg.unlock_num < gameFacts.mainTaskGroup();
    // An unknown type stays locked.
    default:
      return false;
  }
}

void UIUnLockConfigMrg::updateAll() {
  for (const UIUnLockConfig* row : table_.All()) btnInteractable[row->ui_btn] = checkTerm(*row);
}

}  // namespace game
