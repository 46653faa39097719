#pragma once
#include "client/config/ConfigManager.h"

namespace game {

// What unlocks one element of a view, and how it looks until then.
struct UIUnLockConfig {
  int id = 0;
  int type = 0;  // 1 a tutorial step is done, 2 a player level, 3 a group of main-line tasks is passed
  int unlock_num = 0;
  int showtype = 0;  // 1 hidden, 2 grey, else only without effect
  std::string ui_prefab, ui_btn;
};

class UIUnLockConfigMrg : public TSingletonHotfix<UIUnLockConfigMrg>, public IConfigManager {
  SCRIPTED
 public:
  using Rows = std::vector<const UIUnLockConfig*>;

  static constexpr const char* CONFIG_NAME = "ui_unlock";
  void InitCSVConfig() override { table_.Load(CONFIG_NAME, &UIUnLockConfig::id); }
  void ReLoadCSVConfig() override { InitCSVConfig(); }
  virtual Rows unlockCfgList() const { return table_.All(); }
  virtual Rows getConfigsByUIName(const std::string& name) const;
  virtual bool HasBtnMatchedCfg(const std::string& name) const;
  // An element that no row names is always unlocked.
  virtual bool GetBtnInteractable(const std::string& name);
  virtual bool checkTerm(const UIUnLockConfig& cfg) const;
  virtual void setInteractableValue(const std::string& name, bool value) { btnInteractable[name] = value; }
  virtual bool havsKey(const std::string& name) const { return btnInteractable.count(name) > 0; }
  virtual void updateAll();

 private:
  Table<UIUnLockConfig> table_;
  std::map<std::string, bool> btnInteractable;  // the last answer for each element
};

}  // namespace game
