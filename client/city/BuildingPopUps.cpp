/*
 * Fills two popups about a town building: one tells what a locked building waits for and leads
 * there, the other announces a new level. Each SetData hides its popup if the building has no
 * config, and otherwise writes the texts and the picture. For a locked building it also ties the
 * jump button to one of the link methods, which trigger events or change the game state.
 */
#include "client/city/BuildingPopUps.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/TimeUtils.h"
#include "client/stores/RoleDataProxy.h"
#include "client/ui/Sounds.h"

namespace game {

using Workers = GameEventType::WorkerCompEvent;
using UnlockType = kCityBuildingUnlockType;

// ---- Locked

void CityBuildingLockDetailUI::onInit() {
  contentPane->closeBtn->clicked.Add(this, [this] { hide(); });
}

void CityBuildingLockDetailUI::SetData(const CityBuildingData& data) {
  if (!data.config) {
    hide();
    return LogError("没有该建筑数据");
  }
  CityBuildingLockDetailUIComp& pane = *contentPane;
  pane.buidlingNameTx->text = LocalText(data.config->name);
  pane.buidlingDexTx->text = LocalText(data.config->introduction_dec);
  pane.buidlingIcon->Show(data);
  // Each SetData adds an action, so the old ones must go first; otherwise one click would also
  // follow an earlier building's link.
  pane.jumpBtn->clicked.Clear();
  // The button says "back" instead of "go" when the shop's level is awaited and the player is in
  // the shop already.
  bool isThere = data.WaitsFor(UnlockType::ShopLv) && IsInShop();
  pane.jumpTx->text = LocalText(isThere ? "返回" : "前往");
  auto leads = [&](const std::string& text, const std::function<void()>& action) {
    pane.jumpDexTx->text = text;
    pane.jumpBtn->clicked.Add(this, action);
  };
  // What this id names depends on unlock_type: a building for BuildingLv, a worker for
  // NeedOneWorker. ShopLv uses the value alone.
  int id = data.config->unlock_id;
  std::string value = ToText(data.config->unlock_val);
  switch (UnlockType(data.config->unlock_type)) {
    case UnlockType::BuildingLv: {
      const BuildingConfig* other = BuildingConfigManager::inst()->GetConfig(id);
      return leads(LocalText("需要{0}等级达到{1}级", {other ? LocalText(other->name) : "", value}),
                   [this, id] { clickLinkCityBuilding(id); });
    }
    case UnlockType::ShopLv:
      return leads(LocalText("店主等级达到{0}级", {value}), [this] { gotoShop(); });
    case UnlockType::NeedOneWorker: {
      const WorkerConfig* worker = WorkerConfigManager::inst()->GetConfig(id);
      return leads(LocalText("需要{0}等级达到{1}级", {worker ? LocalText(worker->name) : "", value}),
                   [this, id] { clickLinkWorker(id); });
    }
    default:
      // No action is added here, so after the Clear above the jump button does nothing.
      pane.jumpDexTx->text = "";
  }
}

void CityBuildingLockDetailUI::clickLinkCityBuilding(int buildingId) {
  Trigger(GameEventType::CityBuildingEvent::BUILDING_ONCLICK, buildingId);
}

void CityBuildingLockDetailUI::clickLinkWorker(int workerId) {
  auto worker = RoleDataProxy::inst()->GetWorker(workerId);
  if (!worker) return;
  // In any state but these two the click has no effect.
  if (worker->state == EWorkerState::CanUnlock)
    Trigger(Workers::Worker_ClickToRecruit, workerId, false, std::function<void()>());
  if (worker->state == EWorkerState::Unlock) Trigger(Workers::SHOWUI_WORKERINFOUI, worker);
}

void CityBuildingLockDetailUI::gotoShop() {
  hide();
  if (gameFacts.state() != kGameState::Shop)
    HotfixBridge::inst()->ChangeState({.state = kGameState::Shop, .loading = true});
}

// ---- Risen

void CityBuildingUpFinishUI::onInit() {
  isShowResPanel = true;
  topResPanelType = TopPlayerShowType::selfUnionToken;
  contentPane->continueBtn->clicked.Add(this, [this] { hide(); });
}

void CityBuildingUpFinishUI::onShown() { PlaySound(kLevelSound); }

void CityBuildingUpFinishUI::SetData(const CityBuildingData& data) {
  if (!data.config) return hide();
  contentPane->upgradeTips->text =
      LocalText("{0}升级到了等级{1}！", {LocalText(data.config->name), Grouped(data.level)});
  contentPane->buildingIcon->Show(data);
  contentPane->gain->ShowLast(data);
}

}  // namespace game
