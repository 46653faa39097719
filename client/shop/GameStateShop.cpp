/*
 * Runs the entering and leaving of the shop scene, for the player's own shop and for a visited
 * one. AskForData sends out the data requests, onLoaded creates the two shop systems if need be
 * and enters them, and onLeaving exits them and resets what the stay may have changed. A visit
 * goes through VisitShopSystem instead.
 */
#include "client/shop/GameStateShop.h"

#include "client/core/EventController.h"
#include "client/shop/VisitShopSystem.h"
#include "client/stores/CityDataProxy.h"
#include "client/stores/PetDataProxy.h"

namespace game {

using Events = GameEventType;

void GameStateShop::AskForData() {
  TriggerAll({Events::BagEvent::BAG_GET_DATA, Events::EquipEvent::EQUIP_UPDATEINFO,
              Events::MoneyBoxEvent::MONEYBOX_REQUEST_DATA, Events::RoleEvent::REQUEST_ROLEDATA,
              Events::RoleEvent::REQUEST_RECRUITLIST, Events::ExploreEvent::REQUEST_EXPLOREGROUPDATA,
              Events::ExploreEvent::REQUEST_EXPLORESLOTDATA, Events::ActivityEvent::REQUEST_DAILYGIFTLIST});
  if (!CityDataProxy::inst()->cityIsInit) TriggerAll({Events::CityBuildingEvent::CITYBUILDING_GET_DATA});
  TriggerAll({Events::EmailEvent::EMAIL_REQUEST_DATA, Events::AcheivementEvent::REQUEST_ACHEIVEMENTCHECK});
}

void GameStateShop::onLoaded() {
  // Both systems are kept after onLeaving, so coming back enters the same objects again.
  if (!design) design.reset(New<IndoorMapEditSys>());
  if (!shop) shop.reset(New<OwnShopSystem>());
  design->OnEnter();
  shop->OnEnter();
}

void GameStateShop::onLeaving() {
  // Exits in the reverse order of entry; isEnter keeps OnExit from running on a system that is not
  // entered.
  if (shop && shop->isEnter) shop->OnExit();
  if (design && design->isEnter) design->OnExit();
  if (design) design->shopDesignMode = DesignMode::normal;  // he may have been at it
  PetDataProxy::inst()->isLookingAtHouse = false;
  TriggerAll({Events::HIDEUI_SHOPSCENE});
  Trigger(Events::SHOW_FurnitureNumLimit, false);
}

void GameStateVisitShop::onLoaded() {
  VisitShopSystem::ShowShop();
  TriggerAll({Events::SHOWUI_SHOWTOPINFOUI});
}

}  // namespace game
