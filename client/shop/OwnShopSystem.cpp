/*
 * Takes the player from a requested layout to a running shop. OnInit asks for the layout,
 * serverdataReady builds the room once, and IndoorMapInitEnd then triggers the shoppers, pets and
 * main windows and starts the tutorial by timers. PrepareGuide and StartGuide share GuideManager's
 * waitStart: the first masks the screen while it is set, the second clears it and begins the step.
 * The remaining methods deal with the shop's growth: they request it, refresh the room after it
 * and turn the camera to what has just been built.
 */
#include "client/shop/OwnShopSystem.h"

#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Logger.h"
#include "client/core/StaticConstants.h"
#include "client/core/Tips.h"
#include "client/net/NetworkEvent.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorEnvironmentObjVisibleClr.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/steps/GuideManager.h"
#include "client/stores/AccountDataProxy.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ShopDataProxy.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "client/ui/ViewPrefabName.h"
#include "engine/render/Camera.h"

namespace game {

void OwnShopSystem::AddListeners() {
  auto* events = EventController::inst();
  auto on = [&](std::string_view event, auto operation) { events->AddListener(event, this, operation); };
  using My = OwnShopSystem;
  using Design = GameEventType::ShopDesignEvent;
  on(Design::ServerData_Ready, &My::serverdataReady);
  on(GameEventType::Map2dEvent::IndoorInitEnd, &My::IndoorMapInitEnd);
  on(Design::CameraMove_CheckExtendUpOrFurnitureUpEnd, &My::CameraMove_CheckExtendUpOrFurnitureUpEnd);
  on(GameEventType::ExtensionEvent::EXTENSION_CALLTAO_SHOPUPGRADE, &My::onShopUpdate);
  on(GameEventType::ExtensionEvent::EXTENSION_SHOPREFRESH, &My::shopUpgradeRefresh);
}

void OwnShopSystem::OnInit() {
  indoorLoaded = false;
  // A refusal only matters while the room is still missing; once indoorLoaded is set, the loading
  // window must not cover a shop in use.
  Shop().onShopRefused.Add(Stay(), [this] {
    if (indoorLoaded) return;
    FGUI::inst()->showLoading();  // above the shutters
    FGUI::inst()->updateProgressText(LocalText("服务器没有回应，请稍候…"));
  });
  Shop().requestLayout();
}

void OwnShopSystem::serverdataReady() {
  IndoorMap* map = IndoorMap::inst();
  // The map is tested before the exchange, so data that arrive without a map leave the flag clear
  // and a later event can still build. After that the flag turns repeated events away, and the
  // room is created once.
  if (!map || std::exchange(indoorLoaded, true)) return;
  FGUI::inst()->hideLoading();
  map->CreateIndoorRoom(AccountDataProxy::inst()->userId(), Shop().shopData, false);
}

void OwnShopSystem::IndoorMapInitEnd(const std::string&) {
  IndoorMap* map = IndoorMap::inst();
  // Other rooms can end their setup too; what follows is for the player's own shop only.
  if (!IndoorMapEditSys::inst() || !IndoorMapEditSys::inst()->isSelfShop()) return;
  Trigger(GameEventType::ShopperEvent::SHOPPER_GETSHOPPERLIST);
  PrepareGuide();
  Trigger(GameEventType::PetCompEvent::PETDATA_GETEND);
  Trigger(GameEventType::StreetDropEvent::PASSBY_INITCREATE);
  Trigger(GameEventType::IndoorRole_CanLockWorkerCompEvent::CHECK_CANLOCKWORKER);
  Tell("SPAWNSHOPKEEPER");
  // They belong to this shop: nothing of it happens once the player has left.
  GameTimer::inst()->AddTimer(map, 0.3f, 1, [] {
    if (auto* scenery = IndoorEnvironmentObjVisibleClr::inst()) scenery->setVisible(true);
    Trigger(GameEventType::SHOWUI_SHOWTOPINFOUI);
    Trigger(GameEventType::SHOWUI_SHOPSCENE);
    Tell("RefreshShowUI_GuideTask");
    // Counts from the end of the outer timer, so the tutorial starts about 1.3 seconds after the
    // room is ready, when the windows have already been asked for.
    GameTimer::inst()->AddTimer(IndoorMap::inst(), 1, 1, [] {
      if (OwnShopSystem::inst()) OwnShopSystem::inst()->StartGuide();
    });
  });
  GameTimer::inst()->AddTimer(map, 1, 1,
                              [] { Tell("EventSystem_AddEvent", "Design_Levelup_Event", "", 2, 5); });
}

// Keeps the player from tapping before a step that lets him tap one thing only.
void OwnShopSystem::PrepareGuide() {
  const GuideConfigData* step = GuideDataProxy::inst()->CurInfo().Running();
  bool isArrival = step && step->Is(K_Guide_Type::NPCCreat);
  // An arrival step is masked even if it does not restrict clicks; any other step only if it does.
  if (!step || !(isArrival || step->RestrictsClicks())) return;
  if (isArrival) GuideManager::inst()->isInit = true;
  if (GuideManager::inst()->waitStart) Trigger(GameEventType::GuideEvent::WAITPREMASK, true);
}

static void LookThroughDoor(D2DragCamera* camera) {
  // Running camera moves are ended first, or one of them could pull the camera away from the
  // position set next.
  camera->clearCameraTweeners();
  camera->setCameraPositionAndSaveLastPos({-10, 6.75f, 0});
  camera->camera->size = 4.5f;
  camera->updateCameMaxZoom(Shop().shopData->shopLevel, kCameraMoveType::shopExtend);
}

// The tutorial goes on where the player left it. A new player sees the street before his shop first.
void OwnShopSystem::StartGuide() {
  const GuideInfo& guide = GuideDataProxy::inst()->CurInfo();
  auto* account = AccountDataProxy::inst();
  auto settle = [account] { account->needCreatRole = false, account->awakeNeedCreatRole = 0; };
  if (guide.isAllOver) {  // he skips it, maybe while he still sees the street
    if (D2DragCamera* camera = D2DragCamera::inst(); camera && account->IsCreatingRole())
      LookThroughDoor(camera);
    settle();
  }
  // The exchange stands first so that the wait ends on every call, even when the tutorial is over
  // or has no step. A second call therefore stops here and cannot begin the step twice.
  if (!std::exchange(GuideManager::inst()->waitStart, false) || guide.isAllOver || !guide.m_curCfg) return;
  // The step's id is copied now, because after a ride begin runs seconds later and the store's
  // current step may have changed by then.
  auto begin = [step = guide.m_curCfg->id] {
    if (Node* mask = IndoorMap::inst()->indoorMask) mask->SetActive(true);
    Trigger(GameEventType::GuideEvent::REQUEST_SETGUIDE, step);
  };
  bool comesFromStreet = account->IsCreatingRole();
  if (!comesFromStreet) begin();
  // Three cases: with neither flag the step has begun and nothing more is needed; with
  // needCreatRole alone it has begun and the black mask still plays to settle the flags; coming
  // from the street, begin is held back until the ride ends.
  if (!account->needCreatRole && !comesFromStreet) return;
  FGUI::inst()->BlackMaskAnimation({},
                                   Bind(IndoorMap::inst(),
                                        [=, this] {
                                          if (comesFromStreet) ComeFromStreet(begin);
                                          settle();
                                        }),
                                   0, 1.6f);
}

// Whoever drags the picture or turns the screen ends the ride, and the tutorial begins all the same.
void OwnShopSystem::ComeFromStreet(const std::function<void()>& arrived) {
  // The timer and not the tween reports the arrival: the tween has an empty callback, so a ride
  // that is broken off still leads to arrived after four seconds. Without a camera there is no
  // ride and arrived runs at once.
  constexpr float kSeconds = 4;
  D2DragCamera* camera = D2DragCamera::inst();
  if (!camera) return arrived();
  Vec3 street = FGUI::inst()->isLandscape ? Vec3{-8.9f, 7.5f, 0} : Vec3{-14, 9.8f, 0};
  camera->setDOMoveTween(street, kSeconds, Ease::kOutQuad, {});
  GameTimer::inst()->AddTimer(camera, kSeconds, 1, [=] {
    LookThroughDoor(camera);
    arrived();
  });
}

void OwnShopSystem::onShopUpdate() {
  // The zoom limit depends on the shop's level, so it is set again whenever the shop has grown.
  if (D2DragCamera* camera = D2DragCamera::inst(); camera && Shop().shopData)
    camera->updateCameMaxZoom(Shop().shopData->shopLevel, kCameraMoveType::shopExtend);
  Shop().requestFloor();
  Shop().requestWall();
  Logger::Debug("店铺扩建刷新：");
  if (IndoorMap* map = IndoorMap::inst()) map->ShopUpdataRefreshFloor();
  if (auto* scenery = IndoorEnvironmentObjVisibleClr::inst()) scenery->UpdateObjVisible();
}

void OwnShopSystem::shopUpgradeRefresh() { Send(Request_Design_ShopRefresh()); }
void OwnShopSystem::shopUpgradeFinish() { SendOnce(this, Request_Design_ShopFinish()); }

void OwnShopSystem::Expand() {
  const IndoorData& shop = *Shop().shopData;
  // The state decides: Upgraded sends the finishing request, Upgrading opens the panel of the
  // running extension, Idle offers a new one, and any other state does nothing.
  if (shop.currentState == kItemState::Upgraded) return shopUpgradeFinish();
  if (shop.currentState == kItemState::Upgrading) return Trigger(GameEventType::SHOWUI_EXTENDINGPANEL);
  if (shop.currentState != kItemState::Idle) return;
  shop.shopLevel >= StaticConstants::shopMap_MaxLevel ? ShowRefusal("已达到最大面积不可扩建")
                                                      : Trigger(GameEventType::SHOWUI_EXTENSIONPANEL);
}

// Where no button of the main screen lies: nobody wants the shop to move below his finger for what he sees.
static bool IsInSight(Node& target) {
  Camera* camera = Camera::Main();
  if (!camera) return false;
  Vec2 screen = ScreenSize(), at = camera->ToScreen(target.WorldPosition());
  // On a screen of 1000 by 2000, x must lie between 150 and 850 and y between 400 and 1700.
  // Without a main camera the target counts as out of sight.
  return at.x > 0.15f * screen.x && at.x < 0.85f * screen.x && at.y > 0.2f * screen.y &&
         at.y < 0.85f * screen.y;
}

void OwnShopSystem::CameraMove_CheckExtendUpOrFurnitureUpEnd() {
  IndoorMap* map = IndoorMap::inst();
  D2DragCamera* camera = D2DragCamera::inst();
  // The camera moves by itself only when the main screen is the current window and the tutorial is
  // over, so it disturbs neither another window nor a guided step.
  bool isFree = GUIManager::GetCurrWindowViewID() == ViewPrefabName::MainUI &&
                GuideDataProxy::inst()->CurInfo().isAllOver;
  if (!map || !camera || !Shop().shopData || !isFree) return;
  // The server says it a moment later than the clock.
  auto isBuilt = [](kItemState state, const IndoorData::ShopEntityState& time) {
    // While Upgrading, a leftTime of 0.5 already counts as built, but 1 does not.
    return state == kItemState::Upgraded || (state == kItemState::Upgrading && time.leftTime() < 1);
  };
  Node* target = nullptr;
  auto occasion = kCameraMoveType::shopExtend;
  // The shop's extension goes before furniture: once it is built, the furniture is not looked at
  // in this call, even if the map holds no extension to show.
  if (isBuilt(Shop().shopData->currentState, Shop().shopData->extension)) {
    if (map->extension) target = map->extension->GetNode();
  } else if (auto item = Shop().GetFuriture(Shop().GetCurrentUpgradefurniture());
             item && isBuilt(item->state, item->entityState)) {
    if (Furniture* furniture = map->GetFunitures(item->uid)) target = furniture->GetNode();
    occasion = kCameraMoveType::furnitureUp;
  }
  if (target && !IsInSight(*target))
    camera->LookAt(target->WorldPosition(), occasion, Shop().shopData->shopLevel, false, true,
                   Ease::kOutSine);
}

}  // namespace game
