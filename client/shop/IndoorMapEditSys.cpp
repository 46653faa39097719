#include "client/shop/IndoorMapEditSys.h"

#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/GameLayer.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/furniture/Furniture.h"
#include "client/player/AccountDataProxy.h"
#include "client/player/UserDataProxy.h"
#include "client/shop/FurniturePaperUnlockUI.h"
#include "client/shop/IndoorEnvironmentObjVisibleClr.h"
#include "client/shop/IndoorMap.h"
#include "client/tasks/GuideDataProxy.h"
#include "client/tasks/GuideManager.h"
#include "client/ui/FGUI.h"
#include "client/ui/GUIManager.h"
#include "client/ui/Tips.h"

namespace game {
namespace {

using Design = GameEventType::ShopDesignEvent;

constexpr int kNone = -1, kNew = IndoorMap::tempItemUid;

UserDataProxy& User() { return *UserDataProxy::inst(); }

}  // namespace

void IndoorMapEditSys::AddListeners() {
  auto* events = EventController::inst();
  auto on = [&](std::string_view event, auto operation) { events->AddListener(event, this, operation); };
  using My = IndoorMapEditSys;
  on(Design::ServerData_Ready, &My::serverdataReady);
  on(GameEventType::Map2dEvent::IndoorInitEnd, &My::IndoorMapInitEnd);
  on(GameEventType::TOUCHEVENT_OnPointBlank, &My::OnPointBlank);
  on(GameEventType::TOUCHEVENT_OnPointClick, &My::OnPointClick);
  on(Design::CameraMove_CheckExtendUpOrFurnitureUpEnd, &My::CameraMove_CheckExtendUpOrFurnitureUpEnd);
  on(GameEventType::ExtensionEvent::EXTENSION_CALLTAO_SHOPUPGRADE, &My::onShopUpdate);
  on(GameEventType::ExtensionEvent::EXTENSION_SHOPREFRESH, &My::shopUpgradeRefresh);

  on(Design::EDITMODE_CHANGE, &My::DesignModeChange);
  on(Design::Set_DesignChangedFlag, [this] { Flag_designChanged = Flag_designChanged || isDesigning(); });
  on(Design::Edit_Wall_Move, &My::EditWallMove);
  on(Design::PICK_ITEM, &My::PickItem);
  on(Design::ROTATE_ITEM, &My::RotateItem);
  on(Design::Store_Result, &My::StoreResult);
  on(Design::Furniture_Move_Rotate, &My::MoveRotate);
  on(Design::Create_Furniture, &My::CreateFurniture);
  on(Design::Furniture_Data_Update, &My::DataUpdate);
  on(Design::Apply, &My::OnDesignApply);
  on(Design::LOOKPETHOUSE, &My::lookPetHouse);
  on(Design::EXITPETHOUSE, &My::exitLookPetHouse);
  on(GameEventType::FurnitureDisplayEvent::ResBoxDisPlay_ReShow, &My::ReShowBins);
}

void IndoorMapEditSys::OnInit() {
  indoorLoaded = false;
  // Whatever the player was doing when he left the shop is over.
  shopDesignMode = DesignMode::normal;
  _currSelectFunritureUid = kNone;
  isClickFunriture = Flag_designChanged = false;
  isRoleVisible = true;
  User().requestLayout();
}

// ---- The scene

bool IndoorMapEditSys::isSelfShop() const {
  IndoorMap* map = IndoorMap::inst();
  return map && map->currUserId == AccountDataProxy::inst()->userId();
}

void IndoorMapEditSys::serverdataReady() {
  IndoorMap* map = IndoorMap::inst();
  if (!map || std::exchange(indoorLoaded, true)) return;
  map->CreateIndoorRoom(AccountDataProxy::inst()->userId(), User().shopData, false);
}

void IndoorMapEditSys::IndoorMapInitEnd(const std::string&) {
  if (!isSelfShop()) return;
  Trigger(GameEventType::ShopperEvent::SHOPPER_GETSHOPPERLIST);
  PrepareGuide();
  Trigger(GameEventType::PetCompEvent::PETDATA_GETEND);
  Trigger(GameEventType::StreetDropEvent::PASSBY_INITCREATE);
  Trigger(GameEventType::IndoorRole_CanLockWorkerCompEvent::CHECK_CANLOCKWORKER);
  Tell("SPAWNSHOPKEEPER");
  // They belong to this shop: nothing of it happens once the player has left.
  IndoorMap* map = IndoorMap::inst();
  GameTimer::inst()->AddTimer(map, 0.3f, 1, [] {
    if (auto* scenery = IndoorEnvironmentObjVisibleClr::inst()) scenery->setVisible(true);
    Trigger(GameEventType::SHOWUI_SHOWTOPINFOUI);
    Trigger(GameEventType::SHOWUI_SHOPSCENE);
    Tell("RefreshShowUI_GuideTask");
    GameTimer::inst()->AddTimer(IndoorMap::inst(), 1, 1, [] {
      if (IndoorMapEditSys::inst()) IndoorMapEditSys::inst()->StartGuide();
    });
  });
  GameTimer::inst()->AddTimer(map, 1, 1,
                              [] { Tell("EventSystem_AddEvent", "Design_Levelup_Event", "", 2, 5); });
}

// Keeps the player from tapping before a step that lets him tap one thing only.
void IndoorMapEditSys::PrepareGuide() {
  enum { kRestrictClick = 3, kArrive = 7, kTipsAndRestrictClick = 24 };
  const GuideInfo& guide = GuideDataProxy::inst()->CurInfo();
  int type = !guide.isAllOver && guide.m_curCfg ? guide.m_curCfg->guide_type : 0;
  if (type != kRestrictClick && type != kArrive && type != kTipsAndRestrictClick) return;
  if (type == kArrive) GuideManager::inst()->isInit = true;
  if (GuideManager::inst()->waitStart) Trigger(GameEventType::GuideEvent::WAITPREMASK, true);
}

// The tutorial goes on where the player left it. A new player sees the street before his shop first.
void IndoorMapEditSys::StartGuide() {
  const GuideInfo& guide = GuideDataProxy::inst()->CurInfo();
  if (!std::exchange(GuideManager::inst()->waitStart, false) || guide.isAllOver || !guide.m_curCfg) return;
  auto begin = [step = guide.m_curCfg->id] {
    if (Node* mask = IndoorMap::inst()->indoorMask) mask->SetActive(true);
    Trigger(GameEventType::GuideEvent::REQUEST_SETGUIDE, step);
  };
  auto* account = AccountDataProxy::inst();
  bool comesFromStreet = account->IsCreatingRole();
  if (!comesFromStreet) begin();
  if (!account->needCreatRole) return;
  FGUI::inst()->BlackMaskAnimation({},
                                   Bind(IndoorMap::inst(),
                                        [=, this] {
                                          if (comesFromStreet) {
                                            begin();
                                            ComeFromStreet();
                                          }
                                          account->needCreatRole = false;
                                        }),
                                   0, 1.6f);
}

void IndoorMapEditSys::ComeFromStreet() {
  D2DragCamera* camera = D2DragCamera::inst();
  if (!camera) return;
  Vec3 street = FGUI::inst()->isLandscape ? Vec3{-8.9f, 7.5f, 0} : Vec3{-14, 9.8f, 0};
  camera->setDOMoveTween(street, 4, Ease::kOutQuad, [camera] {
    camera->setCameraPositionAndSaveLastPos({-10, 6.75f, 0});
    camera->camera->size = 4.5f;
    camera->updateCameMaxZoom(User().shopData->shopLevel, kCameraMoveType::shopExtend);
  });
}

void IndoorMapEditSys::onShopUpdate() {
  User().requestFloor();
  User().requestWall();
  if (IndoorMap* map = IndoorMap::inst()) map->ShopUpdataRefreshFloor();
  if (auto* scenery = IndoorEnvironmentObjVisibleClr::inst()) scenery->UpdateObjVisible();
}

void IndoorMapEditSys::shopUpgradeRefresh() { Send(Request_Design_ShopRefresh()); }
void IndoorMapEditSys::shopUpgradeFinish() { Send(Request_Design_ShopFinish()); }

void IndoorMapEditSys::CameraMove_CheckExtendUpOrFurnitureUpEnd() {
  IndoorMap* map = IndoorMap::inst();
  D2DragCamera* camera = D2DragCamera::inst();
  bool isFree = GUIManager::GetCurrWindowViewID() == ViewPrefabName::MainUI &&
                GuideDataProxy::inst()->CurInfo().isAllOver;
  if (!map || !camera || !User().shopData || !isFree) return;
  Node* target = nullptr;
  const CameraMoveConfig* row = nullptr;
  if (User().shopData->currentState == kItemState::Upgraded) {
    if (map->extension) target = map->extension->GetNode();
    row = CameraMoveConfigManager::inst()->GetConfg(kCameraMoveType::shopExtend, User().shopData->shopLevel);
  } else if (auto item = User().GetFuriture(User().GetCurrentUpgradefurniture());
             item && item->state == kItemState::Upgraded) {
    if (Furniture* furniture = map->GetFunitures(item->uid)) target = furniture->GetNode();
    row = CameraMoveConfigManager::inst()->GetConfg(kCameraMoveType::furnitureUp, 0);
  }
  if (!target) return;
  Vec2 design = StaticConstants::designSceneSize;
  float size = row->zoom2 / 100 * (FGUI::inst()->isLandscape ? design.x / design.y : 1);
  Vec3 place = target->WorldPosition();
  camera->LookToPosition({place.x + row->X_revise(), place.y + row->Y_revise()}, true, size, {}, true,
                         Ease::kOutSine);
}

// ---- Modes

void IndoorMapEditSys::DesignModeChange(DesignMode mode, int parameter) {
  bool wasPainting = shopDesignMode == DesignMode::FloorEdit || shopDesignMode == DesignMode::WallEdit;
  if (wasPainting) LeavePainting();
  shopDesignMode = mode;
  IndoorMap* map = IndoorMap::inst();
  if (!map) return;
  switch (mode) {
    case DesignMode::normal:
      ExitDesigning();
      Tell("HideUI_ShopDesignUI");
      if (std::exchange(Flag_designChanged, false)) onDesignChanged.Fire();
      map->SetFurnituresVisible(true);
      break;
    case DesignMode::modeSelection:
    case DesignMode::FurnitureEdit:
      map->MapGridLineVisible(true);
      HideRole();
      if (mode == DesignMode::modeSelection) Release();
      Tell("ShopDesignUI_Refresh");
      break;
    case DesignMode::FloorEdit:
      EnterPainting();
      floorEditer = BuildScene("shop/FloorPlane", map->indoorFlootNode)->Get<FloorEditer>();
      floorEditer->Begin(parameter);
      if (D2DragCamera* camera = D2DragCamera::inst())
        camera->LookToPosition(
            MapUtils::CellPosToWorldPos({floorEditer->size.xMin, floorEditer->size.yMin, 0}), true,
            camera->maxZoom(), {}, false, Ease::kOutSine);
      break;
    case DesignMode::WallEdit:
      EnterPainting();
      wallEditer = BuildScene("shop/WallPlane", map->indoorFlootNode)->Get<WallEditer>();
      wallEditer->Begin(parameter);
      break;
    default:
      break;
  }
  using Tasks = GameEventType::MainlineTaskEvent;
  if (isDesigning()) {
    Trigger(Tasks::HIDEMAINLINEUI);
    Tell("HideUI_GuideTask");
  } else {
    Trigger(Tasks::SETTIMERRESET, true);
    Trigger(Tasks::REFRESHTASKDATA, false);
    Tell("ShowUI_GuideTask");
  }
  Trigger(GameEventType::SHOW_FurnitureNumLimit, isDesigning());
}

void IndoorMapEditSys::EnterPainting() {
  IndoorMap* map = IndoorMap::inst();
  map->MapGridLineVisible(true);
  HideRole();
  Release();
  map->SetFurnituresVisible(false);
  if (D2DragCamera* camera = D2DragCamera::inst())
    camera->setCameraPositionAndSaveLastPos(camera->GetNode()->WorldPosition());
}

void IndoorMapEditSys::LeavePainting() {
  if (D2DragCamera* camera = D2DragCamera::inst()) {
    if (User().shopData) camera->updateCameMaxZoom(User().shopData->shopLevel, kCameraMoveType::shopExtend);
    camera->RestorePositionAndOrthgraphicSize();
  }
  if (floorEditer) floorEditer->GetNode()->Destroy();
  if (wallEditer) wallEditer->GetNode()->Destroy();
  floorEditer = nullptr;
  wallEditer = nullptr;
  if (IndoorMap* map = IndoorMap::inst()) map->SetFurnituresVisible(true);
}

void IndoorMapEditSys::ExitDesigning() {
  if (IndoorMap* map = IndoorMap::inst()) map->MapGridLineVisible(false);
  ShowRole();
  Release();
}

void IndoorMapEditSys::Release() {
  if (IndoorMap* map = IndoorMap::inst()) map->OnFurnituresUnSelect();
  _currSelectFunritureUid = kNone;
}

void IndoorMapEditSys::SetRolesVisible(bool visible) {
  if (visible == isRoleVisible) return;
  isRoleVisible = visible;
  Tell("SETVISIBLE", visible);
  IndoorMap* map = IndoorMap::inst();
  if (!map) return;
  for (auto& root : {map->actorRoot, map->petRoot, map->workerCanLockRoot})
    if (root) root->SetActive(visible);
}

void IndoorMapEditSys::OnPointBlank() {
  IndoorMap* map = IndoorMap::inst();
  if (shopDesignMode == DesignMode::FurnitureEdit && map) {
    Furniture* piece = map->CurrSelectEntity();
    if (currEntityUid() != kNew && map->CanChangeSelectEntity() && !(piece && piece->isPickUp))
      Trigger(Design::EDITMODE_CHANGE, DesignMode::modeSelection, kNew);
  } else if (shopDesignMode == DesignMode::normal && currEntityUid() > 0) {
    Trigger(Design::EDITMODE_CHANGE, DesignMode::normal, kNew);
  }
}

void IndoorMapEditSys::OnPointClick(int layer) {
  if (currEntityUid() > 0 && shopDesignMode == DesignMode::normal && layer != kFurnitureLayer) OnPointBlank();
}

// ---- Furniture

void IndoorMapEditSys::PickItem(int uid) {
  IndoorMap* map = IndoorMap::inst();
  if (map) map->OnFurnituresSelect(uid);
  isClickFunriture = true;
  Furniture* piece = map ? map->CurrSelectEntity() : nullptr;
  _currSelectFunritureUid = piece ? piece->uid : kNone;
  Tell("ShopDesignUI_Refresh");
}

void IndoorMapEditSys::RotateItem() {
  if (shopDesignMode == DesignMode::FurnitureEdit && IndoorMap::inst())
    IndoorMap::inst()->ChangeFurnitureDir();
  if (shopDesignMode == DesignMode::WallEdit && wallEditer) wallEditer->wallEditerRotate();
}

void IndoorMapEditSys::EditWallMove(bool next) {
  if (wallEditer) wallEditer->EditWallMove(next);
}

void IndoorMapEditSys::storeItem(int uid, int type) {
  Request_Design_InStore request;
  request.designType = type;
  request.uid = uid;
  Send(request);
}

void IndoorMapEditSys::StoreResult(int uid, int) {
  if (IndoorMap* map = IndoorMap::inst()) map->RemoveFurnituresOnMap(uid);
  if (uid != currEntityUid()) return;
  Release();
  isClickFunriture = false;
  DesignModeChange(DesignMode::modeSelection, kNew);
}

void IndoorMapEditSys::MoveRotate(int uid, int x, int y, int dir) { User().setFurniturePos(uid, x, y, dir); }

void IndoorMapEditSys::CreateFurniture(const FurnitureEntry& entry) {
  IndoorMap* map = IndoorMap::inst();
  if (!map) return;
  Release();
  auto stored = User().GetFuriture(entry->uid);
  _currSelectFunritureUid = stored ? entry->uid : kNew;
  stored ? map->AddFurnituresToMap(stored, true, true, false) : map->AddNewFurnituresToMap(entry->id, true);
  if (isDesigning()) shopDesignMode = DesignMode::FurnitureEdit;
}

void IndoorMapEditSys::DataUpdate(int uid, bool changed) {
  if (IndoorMap* map = IndoorMap::inst()) map->UpdateFurniture(uid, changed);
}

void IndoorMapEditSys::ReShowBins() {
  IndoorMap* map = IndoorMap::inst();
  for (Furniture* furniture : map ? map->IndoorFunituresList() : std::vector<Furniture*>())
    furniture->OnResItemCountChange();
}

// ---- What the player has chosen

void IndoorMapEditSys::OnDesignApply(bool all) {
  IndoorMap* map = IndoorMap::inst();
  if (!map) return;
  if (shopDesignMode == DesignMode::FloorEdit) return ApplyFloor(all);
  if (shopDesignMode == DesignMode::WallEdit) return ApplyWall(all);
  Furniture* piece = map->CurrSelectEntity();
  if (shopDesignMode != DesignMode::FurnitureEdit || !piece) return;
  if (currEntityUid() != kNew) return map->saveCurrentFurniture();
  User().buyItem(piece->id, piece->type, piece->cellpos.x, piece->cellpos.y, piece->dir);
  map->KeepBoughtFurniture();
  _currSelectFunritureUid = kNone;
}

void IndoorMapEditSys::ApplyFloor(bool all) {
  if (!floorEditer || !User().shopData) return;
  CellRect shop = User().GetIndoorSize();
  CellRect rect = all ? shop : floorEditer->size.Moved(-StaticConstants::IndoorOffsetX, 0);
  int id = floorEditer->floorId;
  if (User().shopData->hasFloor(id)) return User().setFloor(rect, id, false);
  BuyPaper(id, [rect, id] {
    User().setFloor(rect, id, true);
    Trigger(Design::EDITMODE_CHANGE, DesignMode::modeSelection, kNew);
  });
}

void IndoorMapEditSys::ApplyWall(bool all) {
  if (!wallEditer || !User().shopData) return;
  int start = all ? 0 : wallEditer->FirstIndex();
  int count = all ? int(User().shopData->wallPaperList.size()) : wallEditer->run.count;
  int id = wallEditer->wallPaperId;
  if (User().shopData->hasWall(id)) return User().SetWall(start, count, id, false);
  BuyPaper(id, [=] { User().SetWall(start, count, id, true); });
}

void IndoorMapEditSys::BuyPaper(int furnitureId, const std::function<void()>& pay) {
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(furnitureId);
  if (!row) return;
  if (int(User().playerData->level) < row->unlock_lv) return ShowRefusal("等级不够");
  GUIManager::OpenView<FurniturePaperUnlockUI>(
      [this, row, pay](FurniturePaperUnlockUI* view) { view->setbuyInfo(row->id, CanPay(*row), pay); });
}

bool IndoorMapEditSys::CanPay(const FurnitureConfig& row) const {
  if (GuideManager::inst()->isInTriggerGuide) return true;
  const PlayerData& player = *User().playerData;
  bool forGold = row.cost_type == 1;
  if (forGold ? player.gold >= row.cost_num || player.designFreeCount > 0 : player.gem >= row.cost_num)
    return true;
  ShowRefusal(forGold ? "新币不足" : "金条不够");
  return false;
}

}  // namespace game
