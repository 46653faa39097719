/*
 * Carries furniture upgrades between windows, server and map. AddListeners ties events to methods
 * that send requests, and the replies come back to OnStarted, OnFinished and OnImmediately, which
 * show a refusal or the finish window. The reply to a start is matched with the uid and cost type
 * kept by SaveUpgradeData, so these must be stored before it arrives. Before a finish is
 * requested, FurnitureCanUpgradeFinish checks on the map that the next level's piece fits.
 */
#include "client/furniture/FurnitureUpgradeSystem.h"

#include "client/config/GameFacts.h"
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Tips.h"
#include "client/furniture/FurnitureUpgradeViews.h"
#include "client/platform/PlatformManager.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Limits.h"
#include "client/ui/Sounds.h"

namespace game {
namespace {

using Events = GameEventType;

// The result may be empty for an unknown uid, so callers test it or hand it to
// ShowUpgradeFinishPanel, which does.
IndoorData::Item Find(int uid) { return ShopDataProxy::inst()->GetFuriture(uid); }

}  // namespace

// Counters and trunks are looked up by level alone, shelves and bins by their kind too. An item
// without a config counts as kind 0, and a type without upgrades gives null.
const BaseUpgradeConfig* FurnitureUpgradeSystem::LevelOf(const ShopDesignItem& item, int level) {
  auto* rows = FurnitureUpgradeConfigManager::inst();
  int kind = item.config ? item.config->type_2 : 0;
  switch (item.type) {
    case kTileGroupType::Counter:
      return rows->GetCounterUpgradeConfig(level);
    case kTileGroupType::Shelf:
      return rows->GetShelfUpgradeConfig(kind, level);
    case kTileGroupType::Trunk:
      return rows->GetTrunkUpgradeConfig(level);
    case kTileGroupType::ResourceBin:
      return rows->GetResourceBinUpgradeConfig(kind, level);
    default:
      LogError("未能找到对应类别");
      return nullptr;
  }
}

void FurnitureUpgradeSystem::AddListeners() {
  auto* events = EventController::inst();
  auto on = [&](std::string_view event, auto operation) { events->AddListener(event, this, operation); };
  using My = FurnitureUpgradeSystem;
  using Upgrade = Events::FurnitureUpgradeEvent;
  on(Events::ShopDesignEvent::Furniture_Upgrading, &My::Furniture_Refresh);
  on(Events::ShopDesignEvent::Furniture_Upgrading_Finish, &My::furnitureUpgradeFinish);
  on(Events::RefreshUI_Furniture_ShelfContent, &My::RefreshShelfContent);
  on(Events::SHOWUI_UPGRADEPANEL, &My::ShowUpgradePanel);
  on(Upgrade::SHOPUPGRADE_UPGRADEFRUITURE, &My::PostFrunitureUpgrade);
  on(Upgrade::SHOPUPGRADE_UPGRADEFRUITURE_Immediately, &My::PostFrunitureUpgrade_Immediately);
  on(Events::SHOWUI_SHELFUPGRADINGUI, &My::ShowUpgradingPanel);
  on(Events::SHOWUI_SHELFUPGRADEFINISHUI, &My::ShowUpgradeFinishPanel);
  on(Upgrade::SHOWMSGBOX, &My::ShowOtherUpgradingMSGBOX);
  on(Upgrade::SHOPUPGRADE_SAVEDATA, &My::SaveUpgradeData);
  // The one reply registered with an extra handler, which tells the player that the upgrade has
  // failed.
  OnReply(this, &FurnitureUpgradeSystem::OnStarted,
          [] { Trigger(Events::SHOWUI_MSGBOX, LocalText("家具升级失败！")); });
  OnReply(this, &FurnitureUpgradeSystem::OnFinished);
  OnReply(this, &FurnitureUpgradeSystem::OnImmediately);
}

void FurnitureUpgradeSystem::SaveUpgradeData(int uid, int cost) {
  // OnStarted reads both values when the reply comes. A second call before that replaces them.
  funrUid = uid;
  costType = cost;
}

void FurnitureUpgradeSystem::PostFrunitureUpgrade(int designType, int uid, int useGem) {
  Request_Design_Upgrade request;
  request.designType = designType;
  request.uid = uid;
  request.useGem = useGem;
  SendOnce(this, request, uid);
}

void FurnitureUpgradeSystem::PostFrunitureUpgrade_Immediately(int designType, int uid) {
  Request_Design_Immediately request;
  request.designType = designType;
  request.uid = uid;
  SendOnce(this, request, uid);
}

void FurnitureUpgradeSystem::Furniture_Refresh(int uid) {
  auto item = Find(uid);
  if (!item) return;
  Request_Design_Refresh request;
  request.designType = int(item->type);
  request.uid = uid;
  Send(request);
}

void FurnitureUpgradeSystem::furnitureUpgradeFinish(int uid) {
  auto item = Find(uid);
  // The space is checked before sending, so an upgrade that does not fit stays unfinished and can
  // be completed after the piece was moved.
  if (!item || !FurnitureCanUpgradeFinish(uid)) return;
  Request_Design_Finish request;
  request.designType = int(item->type);
  request.uid = uid;
  SendOnce(this, request, uid);
}

// Not a plain question: if the next size does not fit, it also leads the player into editing and
// shows a tip.
bool FurnitureUpgradeSystem::FurnitureCanUpgradeFinish(int furnitureUid) {
  auto item = Find(furnitureUid);
  IndoorMap* map = IndoorMap::inst();
  if (!item || !map) return false;
  if (!IsWorking(item->type)) {
    LogError("检查家具升级空间是否足够 未能找到对应类别");
    return false;
  }
  const BaseUpgradeConfig* next = LevelOf(*item, item->level + 1);
  if (!next) return false;
  // The same furniture id means the same footprint, so neither the map nor the piece itself is
  // needed.
  if (next->furniture_id == item->id) return true;
  Ref<Furniture> furniture = map->GetFunitures(furnitureUid);
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(next->furniture_id);
  if (!furniture || !row) return false;
  // It does not stand in its own way. A selected piece has left its cells already, unless it is seen in a window.
  MapCell cell = furniture->cellpos;
  bool hasCells = map->GetIndoorGridFlags(cell.x, cell.y) != 0;
  // The marks are lifted just for the check and put back before either result returns. The next
  // size is tried at the present cell and direction, so it passes without moving the piece.
  if (hasCells) map->SetIndoorGridFlags(furnitureUid, cell.x, cell.y, furniture->dir, 0);
  bool fits = map->CheckFurnituresOccGrid(row, cell.x, cell.y, furniture->dir);
  if (hasCells) map->SetIndoorGridFlags(furnitureUid, cell.x, cell.y, furniture->dir, 1);
  if (fits) return true;

  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (design && design->currEntityUid() != furnitureUid) Trigger(Events::MainlineTaskEvent::HIDEMAINLINEUI);
  // The piece is selected if nothing else is. Another selected piece keeps its selection, though
  // the edit mode below is still asked for with this uid.
  if (design && design->currEntityUid() < 0) {
    Trigger(Events::ShopDesignEvent::PICK_ITEM, furnitureUid);
    furniture->OnSelected();
  }
  if (design && design->shopDesignMode != DesignMode::FurnitureEdit)
    Trigger(Events::ShopDesignEvent::EDITMODE_CHANGE, DesignMode::FurnitureEdit, furnitureUid);
  ShowTip("空间不足以升级", {}, kNoticeColor);
  return false;
}

void FurnitureUpgradeSystem::OnStarted(const Reply<Response_Design_Upgrade>& reply) {
  constexpr int kUpgradeSound = 24;
  // Not when the player looks at another piece by now.
  auto* view = GUIManager::Shown<FurnitureUpgradeView>();
  // Closes the upgrade window on a refusal too, because this comes before the error check. If no
  // such window is shown, the message is sent all the same.
  if (!view || view->IsAbout(funrUid)) Tell("HideUI_FurnitureUpgradePanel");
  if (reply->errorCode) return TellRefusal(Refused(reply->errorCode));
  PlaySound(kUpgradeSound);
  LogGameEvent("Jiaju_Upgrade");
  // With cost type 1 the finish window follows the start directly, with no separate finish
  // request.
  if (costType == 1) ShowUpgradeFinishPanel(Find(funrUid));
}

void FurnitureUpgradeSystem::OnFinished(const Reply<Response_Design_Finish>& reply) {
  if (reply->errorCode) return TellRefusal(Refused(reply->errorCode));
  // Uses the uid of the reply and not the stored one, which may belong to an upgrade started
  // since.
  ShowUpgradeFinishPanel(Find(reply->uid));
  // Reached on success alone, so after a refusal the camera stays where it is.
  if (D2DragCamera* camera = D2DragCamera::inst()) camera->GoBack();
}

void FurnitureUpgradeSystem::OnImmediately(const Reply<Response_Design_Immediately>& reply) {
  reply->errorCode ? TellRefusal(Refused(reply->errorCode)) : ShowUpgradeFinishPanel(Find(reply->uid));
}

// ---- Windows

void FurnitureUpgradeSystem::ShowUpgradePanel(const IndoorData::Item& item) {
  Tell("ShowUI_FurnitureUpgradePanel", item);
}

void FurnitureUpgradeSystem::RefreshShelfContent(const IndoorData::Item& shelf) {
  Tell("FurnitureUpgradePanel_RefreshShelfGridItem", shelf);
}

void FurnitureUpgradeSystem::ShowUpgradingPanel(const IndoorData::Item& item) {
  // The item is captured by value, so the view's setup does not depend on the caller's reference.
  upgradingPanelView = GUIManager::OpenView<FurnitureUpgradingView>(
      [item](FurnitureUpgradingView* view) { view->SetData(item); });
}

void FurnitureUpgradeSystem::ShowOtherUpgradingMSGBOX(const IndoorData::Item& busy) {
  msgBoxView = GUIManager::OpenView<MsgBox_FurnitureUpgradeView>(
      [busy](MsgBox_FurnitureUpgradeView* view) { view->SetData(busy); });
}

void FurnitureUpgradeSystem::ShowUpgradeFinishPanel(const IndoorData::Item& item) {
  // An item that is no longer found opens no window, which is why the reply handlers can pass on
  // what Find gives them.
  if (item) Tell("ShowUI_FurnitureUpgradeFinishView", item);
}

}  // namespace game
