/*
 * Turns touch and shop design events into changes of the design mode, the chosen piece and the
 * painting editors. DesignModeChange is the centre: it closes what the former mode had open,
 * stores the new mode and then sets up the map, the people and the panels for it. A piece is
 * chosen by PickItem or CreateFurniture, and OnDesignApply then saves or buys it. The chosen uid
 * here and the selected entity in IndoorMap describe the same choice, so Release clears both
 * together. Pieces leave the map only through Release or once StoreResult reports them stored,
 * apart from updates that IndoorMap handles itself.
 */
#include "client/shop/IndoorMapEditSys.h"

#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/GameLayer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Tips.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/steps/GuideManager.h"
#include "client/stores/ShopDataProxy.h"
#include "client/stores/UserDataProxy.h"

namespace game {
namespace {

using Design = GameEventType::ShopDesignEvent;

constexpr int kNone = -1, kNew = IndoorMap::tempItemUid;

}  // namespace

void IndoorMapEditSys::AddListeners() {
  auto* events = EventController::inst();
  auto on = [&](std::string_view event, auto operation) { events->AddListener(event, this, operation); };
  using My = IndoorMapEditSys;
  on(GameEventType::TOUCHEVENT_OnPointBlank, &My::OnPointBlank);
  on(GameEventType::TOUCHEVENT_OnPointClick, &My::OnPointClick);
  on(Design::EDITMODE_CHANGE, &My::DesignModeChange);
  on(Design::Set_DesignChangedFlag, &My::DesignChanged);
  on(Design::Edit_Wall_Move, &My::EditWallMove);
  on(Design::Edit_Floor_Scale, &My::EditFloorScale);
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
  AddListeners_Shopkeeper();
}

void IndoorMapEditSys::OnInit() {
  // Whatever the player was doing when he left the shop is over.
  shopDesignMode = DesignMode::normal;
  _currSelectFunritureUid = kNone;
  isClickFunriture = Flag_designChanged = false;
  // Set directly and not through ShowRole, so neither SETVISIBLE nor onPeopleShown goes out at
  // this point.
  isRoleVisible = true;
}

// ---- Modes

void IndoorMapEditSys::DesignModeChange(DesignMode mode, int parameter) {
  // Has to run before the new mode is stored, because it reads shopDesignMode to see whether
  // painting is being left. The other way round, entering FloorEdit would at once count as leaving
  // it.
  ShowWholeShop();
  shopDesignMode = mode;
  IndoorMap* map = IndoorMap::inst();
  if (!map) return;
  switch (mode) {
    case DesignMode::normal:
      ExitDesigning();
      Tell("HideUI_ShopDesignUI");
      // The mode is already normal here, so DesignChanged takes its firing branch and does not set
      // the flag again. Changes collected during the design thus lead to one onShopChanged.
      if (std::exchange(Flag_designChanged, false)) DesignChanged();
      map->SetFurnituresVisible(true);
      break;
    case DesignMode::modeSelection:
    case DesignMode::FurnitureEdit:
      map->MapGridLineVisible(true);
      map->HidePethouseFeedTips();
      HideRole();
      // FurnitureEdit keeps the selection, since that piece is the one being edited.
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
  // Every mode but normal counts as designing, so LookPetHouse hides the task panels too although
  // the switch has no case for it.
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

void IndoorMapEditSys::ShowWholeShop() {
  exitLookPetHouse();
  bool isPainting = shopDesignMode == DesignMode::FloorEdit || shopDesignMode == DesignMode::WallEdit;
  if (isPainting) LeavePainting();
}

// Needs a map: DesignModeChange has returned before this call when there is none. LeavePainting
// undoes what is done to the furniture, the grid colours and the camera.
void IndoorMapEditSys::EnterPainting() {
  IndoorMap* map = IndoorMap::inst();
  map->MapGridLineVisible(true);
  HideRole();
  Release();
  map->SetFurnituresVisible(false);
  map->ShowTaken(false);  // it would colour the floor that he chooses
  // Saves the view before DesignModeChange moves the camera to the floor, so that LeavePainting
  // can return to it.
  if (D2DragCamera* camera = D2DragCamera::inst())
    camera->setCameraPositionAndSaveLastPos(camera->GetNode()->WorldPosition());
}

void IndoorMapEditSys::LeavePainting() {
  if (D2DragCamera* camera = D2DragCamera::inst()) {
    if (Shop().shopData) camera->updateCameMaxZoom(Shop().shopData->shopLevel, kCameraMoveType::shopExtend);
    camera->RestorePositionAndOrthgraphicSize();
  }
  if (floorEditer) floorEditer->GetNode()->Destroy();
  if (wallEditer) wallEditer->GetNode()->Destroy();
  // Other methods take a set editor as the sign that painting goes on. OnDesignApply would
  // otherwise keep sending its calls to an editor whose node is destroyed.
  floorEditer = nullptr;
  wallEditer = nullptr;
  if (IndoorMap* map = IndoorMap::inst()) {
    map->SetFurnituresVisible(true);
    map->ShowTaken(true);
  }
}

bool IndoorMapEditSys::isSelfShop() const { return IndoorMap::inst() && IndoorMap::inst()->isSelfe; }

void IndoorMapEditSys::ExitDesigning() {
  if (IndoorMap* map = IndoorMap::inst()) map->MapGridLineVisible(false);
  ShowRole();
  Release();
}

// Unselecting also takes the piece off the map when the shop data does not have it placed, so an
// unbought piece disappears here.
void IndoorMapEditSys::Release() {
  if (IndoorMap* map = IndoorMap::inst()) map->OnFurnituresUnSelect();
  _currSelectFunritureUid = kNone;
}

void IndoorMapEditSys::SetRolesVisible(bool visible) {
  // Going from modeSelection to FurnitureEdit calls HideRole twice, but listeners hear of it once.
  if (visible == isRoleVisible) return;
  isRoleVisible = visible;
  Tell("SETVISIBLE", visible);
  onPeopleShown.Fire(visible);
}

// The server may also agree to a move when the design is over.
void IndoorMapEditSys::DesignChanged() {
  if (isDesigning())
    Flag_designChanged = true;
  else if (IndoorMap::inst() && IndoorMap::inst()->isInit)
    onShopChanged.Fire();
}

void IndoorMapEditSys::OnPointBlank() {
  IndoorMap* map = IndoorMap::inst();
  if (shopDesignMode == DesignMode::FurnitureEdit && map) {
    Furniture* piece = map->CurrSelectEntity();
    // A touch on blank ground ends the editing only for a piece that may be let go. One that is
    // unbought, still in the store or picked up stays selected, as Release would remove it or
    // leave it in the air.
    if (currEntityUid() != kNew && map->CanChangeSelectEntity() && !(piece && piece->isPickUp))
      Trigger(Design::EDITMODE_CHANGE, DesignMode::modeSelection, kNew);
  } else if (shopDesignMode == DesignMode::normal && currEntityUid() > 0) {
    // Entering normal again while in normal is meant: it runs ExitDesigning, which drops the
    // selection.
    Trigger(Design::EDITMODE_CHANGE, DesignMode::normal, kNew);
  }
}

void IndoorMapEditSys::OnPointClick(int layer) {
  // The mode is tested here as well, so a click on another layer never ends FurnitureEdit; only
  // the blank touch itself can do that.
  if (currEntityUid() > 0 && shopDesignMode == DesignMode::normal && layer != kFurnitureLayer) OnPointBlank();
}

// ---- Furniture

void IndoorMapEditSys::PickItem(int uid) {
  IndoorMap* map = IndoorMap::inst();
  if (map) map->OnFurnituresSelect(uid);
  isClickFunriture = true;
  Furniture* piece = map ? map->CurrSelectEntity() : nullptr;
  // Read back from the map's selection and not copied from the argument, because the uid may have
  // no piece on the map.
  _currSelectFunritureUid = piece ? piece->uid : kNew;
  Tell("ShopDesignUI_Refresh");
}

bool IndoorMapEditSys::IsLeaving() const {
  // The uid is part of the question, so a request that waits for some other piece does not block
  // the chosen one.
  return NetworkEvent::inst()->IsWaiting(Request_Design_InStore::wCmd, ToText(currEntityUid()));
}

void IndoorMapEditSys::RotateItem() {
  // ChangeFurnitureDir saves a placed piece at once when it fits, so a piece on its way into the
  // store has to be held back before the turn.
  if (shopDesignMode == DesignMode::FurnitureEdit && IndoorMap::inst() && !IsLeaving())
    IndoorMap::inst()->ChangeFurnitureDir();
  if (shopDesignMode == DesignMode::WallEdit && wallEditer) wallEditer->wallEditerRotate();
}

void IndoorMapEditSys::EditWallMove(bool next) {
  if (wallEditer) wallEditer->EditWallMove(next);
}

void IndoorMapEditSys::storeItem(int uid, int type) {
  // IsLeaving knows only about the chosen piece, hence the comparison of uids before it.
  if (uid == currEntityUid() && IsLeaving()) return ShowTip("正在处理......");
  Request_Design_InStore request;
  request.designType = type;
  request.uid = uid;
  SendOnce(this, request, uid);
}

void IndoorMapEditSys::StoreResult(int uid, int type) {
  if (type == int(kTileGroupType::PetHouse)) storePetHouseByPetSetting = false;
  // Removing the piece also clears the map's selection if it was the selected one, so the Release
  // below finds nothing left to unselect.
  if (IndoorMap* map = IndoorMap::inst()) map->RemoveFurnituresOnMap(uid);
  // If piece 12 is stored while the player holds 15, only 12 goes; his mode and his choice stay.
  if (uid != currEntityUid()) return;
  Release();
  isClickFunriture = false;
  DesignModeChange(DesignMode::modeSelection, kNew);
}

void IndoorMapEditSys::MoveRotate(int uid, int x, int y, int dir) { Shop().setFurniturePos(uid, x, y, dir); }

void IndoorMapEditSys::CreateFurniture(const FurnitureEntry& entry) {
  IndoorMap* map = IndoorMap::inst();
  if (!map) return;
  ShowWholeShop();  // the house of a new pet may come while he looks at another one, or paints
  // Must come before the new uid is set, since it resets the choice to none.
  Release();
  auto stored = Shop().GetFuriture(entry->uid);
  _currSelectFunritureUid = stored ? entry->uid : kNew;
  // A piece that the shop data knows is placed under its own uid; otherwise the entry's id names a
  // table row, and a new piece is made under the temporary uid.
  stored ? map->AddFurnituresToMap(stored, true, true, false) : map->AddNewFurnituresToMap(entry->id, true);
  // ShowWholeShop has closed the editors but left the mode as it was, so this also moves FloorEdit
  // and WallEdit on to FurnitureEdit. In normal mode the piece is placed without starting a
  // design.
  if (isDesigning()) shopDesignMode = DesignMode::FurnitureEdit;
}

void IndoorMapEditSys::DataUpdate(int uid, bool changed) {
  if (IndoorMap* map = IndoorMap::inst()) map->UpdateFurniture(uid, changed);
  Trigger(GameEventType::SHOW_FurnitureNumLimit, isDesigning());
}

void IndoorMapEditSys::ReShowBins() {
  IndoorMap* map = IndoorMap::inst();
  for (Furniture* furniture : map ? map->IndoorFunituresList() : std::vector<Furniture*>())
    furniture->OnResItemCountChange();
}

// ---- What the player has chosen

bool IndoorMapEditSys::buyCheck(int costType, int64_t needGold, int64_t needGem, int) const {
  // During a short guide the purchase passes whatever the player owns.
  if (GuideManager::inst()->isInTriggerGuide) return true;
  const PlayerData& player = *User().playerData;
  bool isForGold = costType == FurnitureConfig::kGold,
       canPay = isForGold ? player.gold >= needGold : player.gem >= needGem;
  if (!canPay) ShowRefusal(isForGold ? "新币不足" : "金条不够");
  return canPay;
}

void IndoorMapEditSys::OnDesignApply(bool all) {
  IndoorMap* map = IndoorMap::inst();
  if (!map) return;
  // An open editor comes first: while painting, no piece is selected and the choice belongs to the
  // floor or wall.
  if (floorEditer) return floorEditer->Apply(all);
  if (wallEditer) return wallEditer->Apply(all);
  Furniture* piece = map->CurrSelectEntity();
  if (shopDesignMode != DesignMode::FurnitureEdit || !piece) return;
  if (IsLeaving()) return;
  // A piece with a uid of its own is already owned, so only its place and direction are sent.
  if (currEntityUid() != kNew) return map->saveCurrentFurniture();
  Shop().buyItem(piece->id, piece->type, piece->cellpos.x, piece->cellpos.y, piece->dir);
  // The piece stays in view while the purchase is under way, and UpdateFurniture later gives it
  // its real uid. As it is no longer selected, a second Apply finds no piece and buys nothing.
  map->KeepBoughtFurniture();
  _currSelectFunritureUid = kNone;
}

}  // namespace game
