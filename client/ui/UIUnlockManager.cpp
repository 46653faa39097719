/*
 * Looks up a window's rows in the unlock table and enables, hides or greys the matching nodes. A
 * window that shows, a shop level-up and the end of the tutorial lead to updateUILockState, the
 * latter two for the windows showing at that moment. The top bar is treated along with any window
 * that has rows, and there locked parts are only hidden.
 */
#include "client/ui/UIUnlockManager.h"

#include "client/core/EventController.h"
#include "client/core/Logger.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIHelper.h"
#include "client/ui/GUIManager.h"
#include "client/ui/ViewPrefabName.h"

namespace game {

using Unlock = GameEventType::UIUnlock;

void UIUnlockManager::AddListeners() {
  EventController* events = EventController::inst();
  events->AddListener(Unlock::VIEW_ONSHOW, this, &UIUnlockManager::onViewShow);
  events->AddListener(Unlock::SHOP_ONLVUP, this, &UIUnlockManager::onShopLevelUp);
  events->AddListener(Unlock::GUIDE_END, this, &UIUnlockManager::onGuideEnd);
}

void UIUnlockManager::onViewShow(const std::string& viewname) {
  if (std::ranges::count(ignoreViewNames, viewname)) return;
  updateUILockState(viewname);
  Logger::Debug("打开界面------------", GUIManager::GetCurrWindowViewID());
}

void UIUnlockManager::onShopLevelUp() {
  for (auto& view : GUIManager::allShowingView())
    if (view) updateUILockState(view->viewID());
  UIUnLockConfigMrg::inst()->updateAll();
}

void UIUnlockManager::onGuideEnd() { onShopLevelUp(); }

// What unlocks there is shown by the bar itself.
void UIUnlockManager::HideLockedInTopBar() {
  auto* table = UIUnLockConfigMrg::inst();
  auto rows = table->getConfigsByUIName(ViewPrefabName::TopPlayerInfoPanel);
  Node* bar = FGUI::inst()->uiRootTF->Find(ViewPrefabName::TopPlayerInfoPanel);
  for (const UIUnLockConfig* row : rows)
    if (Node* module = bar ? bar->Find(row->ui_btn) : nullptr; module && !table->checkTerm(*row))
      module->SetActive(false);
  if (!rows.empty()) table->setInteractableValue("Top", true);
}

void UIUnlockManager::updateUILockState(const std::string& viewname) {
  auto* table = UIUnLockConfigMrg::inst();
  auto rows = table->getConfigsByUIName(viewname);
  if (rows.empty()) return;
  HideLockedInTopBar();
  Node* view = FGUI::inst()->uiRootTF->Find(viewname);
  // HideLockedInTopBar has just dealt with the bar's own rows, so they do not go through the loop
  // below.
  if (!view || viewname == ViewPrefabName::TopPlayerInfoPanel) return;
  for (const UIUnLockConfig* row : rows) {
    Node* module = view->Find(row->ui_btn);
    if (!module) continue;
    bool isOpen = table->checkTerm(*row);
    // Noted before btnIgnoreCheck, so the table gets the state even of a module whose controls and
    // looks are left alone.
    table->setInteractableValue(module->Name(), isOpen);
    if (btnIgnoreCheck(viewname, row->ui_btn, module)) continue;
    auto use = [&](Control* control) {
      control->interactable = isOpen;
      control->greyWhenOff = isOpen;  // until then the table says how it looks
    };
    for (Toggle* toggle : module->GetAll<Toggle>()) {
      use(toggle);
      break;
    }
    for (Button* button : module->GetAll<Button>(true)) {
      use(button);
      break;
    }
    // With 1 a locked module is hidden and an open one shown; with 2 an active one stays and is
    // grey only while locked.
    if (row->showtype == 1) module->SetActive(isOpen);
    if (row->showtype == 2 && module->ActiveSelf()) GUIHelper::SetUIGray(module, !isOpen);
  }
}

bool UIUnlockManager::btnIgnoreCheck(const std::string& viewName, const std::string& uiModuleName,
                                     Node* module) {
  // In ShopDesignUI only an inactive module is passed over, as showtype 1 would otherwise make it
  // appear once it is open.
  return (viewName == ViewPrefabName::ShopDesignUI && !module->ActiveSelf()) ||
         viewName == ViewPrefabName::ShopperUI ||
         (viewName == ViewPrefabName::MainUI && (uiModuleName == "btn_welfare" || uiModuleName == "cityBtn"));
}

}  // namespace game
