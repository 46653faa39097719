/*
 * Carries a piece of furniture from its table row to a model on the map, and through selecting,
 * dragging and putting down. SetFurnitureId has to find the row before anything is sized; create
 * then loads the model, and OnLoaded rebuilds what depends on it. The finger methods work on
 * cellpos, dir, isSelected, isPickUp and Results, and ask IndoorMap about a new place. The record
 * in ShopDataProxy is what ResetState returns to, so a move that is not accepted leaves no trace.
 */
#include "client/shop/Furniture.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/Tips.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/stores/ShopDataProxy.h"
#include "engine/render/Camera.h"
#include "engine/scene/Collider.h"

namespace game {
namespace {

using Design = GameEventType::ShopDesignEvent;

// A finger can touch all that stands on the footprint up to the top of the picture.
std::vector<Vec2> Outline(int width, int height, float top) {
  auto corner = [](int x, int y) { return MapUtils::CellPosToWorldPos({x, y, 0}).xy(); };
  Vec2 right = corner(width, 0), left = corner(0, height), back = corner(width, height);
  // The sides are raised by what the picture shows above the back corner: with that corner at 1
  // and the top at 1.5, by 0.5. A picture that ends lower adds nothing, and the footprint alone
  // remains.
  Vec2 up{0, std::max(top - back.y, 0.0f)};
  return {{}, right, right + up, back + up, left + up, left};
}

bool IsVisiting() { return gameFacts.state() == kGameState::VisitShop; }

}  // namespace

// ---- Coming and going

void Furniture::Awake() { actorPosCrl = GetNode()->GetOrAdd<ActorPosCrl>(); }

bool Furniture::IsNew() const { return uid == IndoorMap::tempItemUid; }

// Works with cellpos and dir as they are now, so cells have to be freed before either changes;
// afterwards the old ones could no longer be found.
void Furniture::MarkCells(bool taken) {
  if (IndoorMap* map = IndoorMap::inst()) map->SetIndoorGridFlags(uid, cellpos.x, cellpos.y, dir, taken);
}

void Furniture::TakePlace() {
  IndoorMap* map = IndoorMap::inst();
  if (changemodel_ && map) {
    // Its own marks go first, so that the new model is not refused because of itself. Results is
    // read only after the map has been told the place.
    MarkCells(false);
    map->ChangeFurniturePosint(uid, cellpos, dir);
    if (!Results) return Trigger(Design::PICK_ITEM, uid);
  }
  // A selected piece leaves its cells free, so that it does not stand in its own way.
  if (!isSelected) MarkCells(true);
}

void Furniture::SetFurnitureId(int fid) {
  id = fid;
  if (!FindConfig()) return;
  // type and isIndoor must be set before setDir, which ends in SetCellPosInt and its choice of
  // limits.
  type = kTileGroupType(currFurniture->type_1);
  isWallDeco = type == kTileGroupType::WallFurniture;
  isIndoor = type != kTileGroupType::OutdoorFurniture;
  setDir(dir);
  TakePlace();
}

void Furniture::create() {
  SetFurnitureId(id);
  if (!currFurniture || currFurniture->prefabnew.empty()) return;
  std::string picture = currFurniture->prefabnew;
  // A bin starts with the picture of stage 0; OnResItemCountChange puts the right one in once the
  // model is there.
  if (type == kTileGroupType::ResourceBin) picture += "_00";
  LoadModel(picture, furnitureGOParent, [this](Node* model) { OnLoaded(model); });
}

void Furniture::OnLoaded(Node* model) {
  // This also clears isUpgrading_. Were it still true, updateUpgradePop would take the glow as
  // running and leave the new renderers without it.
  UpdateUpgradeAnim(false);  // a new model does not glow yet
  if (furnitureGO) furnitureGO->DestroyNow();
  furnitureGO = model;
  model->SetPosition({0, 0, type == kTileGroupType::Carpet ? 0.5f : 0});
  renderObjs.clear();
  subRenderObjs.clear();
  for (Node* child : model->Children())
    if (auto* renderer = child->Get<SpriteRenderer>()) renderObjs.push_back(renderer);
  // Needs the new furnitureGO and its renderers, and has to follow the clearing of subRenderObjs,
  // to which it adds.
  HangCobwebs();
  for (Renderer* light : AddLight(model)) subRenderObjs.push_back(light);
  setDir(dir);

  ListenTo(model);
  if (!renderObjs.empty())
    model->GetOrAdd<Collider>()->polygon =
        Outline(currFurniture->width, currFurniture->height, renderObjs[0]->Area().Top());

  ResetShelfData();
  UpdatePethouseFeedTips();
  // Forgets the old stage, since the new model shows stage 0 again and an unchanged stage would
  // load nothing.
  resBoxStage = -1;
  OnResItemCountChange();
  UpdatePickUpSortingLayer();
  updateSortingOrder();
  if (!renderObjs.empty()) toUIOffset = {-renderObjs[0]->Area().Center().x, 0};
  GameTimer::inst()->AddTimer(this, 0.05f, 1, [this] { needSelected(); });
  // The model came while the piece is in a window, so it is fitted in there again. The copy is
  // needed because the call assigns toWindow_ anew while it runs.
  if (auto toWindow = toWindow_) {
    changemodel_ = needReSetPos = false;
    toWindow();
  } else if (changemodel_ && needReSetPos) {
    ReSetPos();
  }
}

void Furniture::needSelected() {
  IndoorMap* map = IndoorMap::inst();
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (!map || !furnitureGO || toWindow_) return;
  if (design && design->currEntityUid() == uid) {
    isSelected = true;
    ShowGrid();
    map->ChangeFurniturePosint(uid, cellpos, dir);
  }
  // The flag is used up here, so the piece pops up once. While it is in a window the return above
  // keeps the flag.
  if (!std::exchange(isCreatFurniture, false) || !map->furnitureHandleResults) return;
  // The sign is the direction of the model and has to be read before the scale becomes zero.
  float side = furnitureGO->Scale().x > 0 ? 1 : -1;
  furnitureGO->SetScale({0, 0, 1});
  Tween::Scale(furnitureGO, Vec3{side, 1, 1}, 0.45f).Ease(Ease::kOutBack);
}

void Furniture::updateData(const IndoorData::Item& data, bool changemodel) {
  if (!data) return;
  changemodel_ = changemodel;
  if (changemodel) {
    // Tells OnLoaded to put the piece back in its recorded place once the new model is there.
    needReSetPos = true;
    id = data->id;
    return create();
  }
  ResetShelfData();
  if (toWindow_) return;        // ReSetPos shows what is new
  if (!isPickUp) ResetState();  // a lifted piece stays with the finger
  updateUpgradePop(data);
}

void Furniture::RemoveSelf() {
  // A lifted piece has its cells free already, and those at cellpos may belong to another one.
  if (!isPickUp) MarkCells(false);
  GetNode()->DestroyAfter(0.1f);
}

// ---- Place

void Furniture::setDir(int direction) {
  dir = direction == 0 ? 0 : 1;
  currSize = {currFurniture->width, currFurniture->height, 0};
  // A piece of 3 by 2 cells covers 2 by 3 when turned; the model itself is only mirrored.
  // currFurniture must be set here.
  if (dir) std::swap(currSize.x, currSize.y);
  if (selectedGrid) selectedGrid->ChangeSize(currSize.x, currSize.y);
  if (furnitureGO) furnitureGO->SetScale({dir ? -1.0f : 1.0f, 1, 1});
  if (PopUIRoot) PopUIRoot->SetPosition(GetMiddlePos());
  // The turned footprint may reach over the edge, so the same cell goes through the limits again.
  SetCellPosInt(cellpos);
}

// Neither asks the map nor marks cells, so the piece's cells should be free while it turns.
int Furniture::Rotate() {
  setDir(dir == 0 ? 1 : 0);
  updateSortingOrder();
  return dir;
}

Vec3 Furniture::GetMiddlePos() const { return MapUtils::CellPosToWorldPos(currSize) * 0.5f; }

void Furniture::SetCellPosInt(const MapCell& cell) {
  MapCell to = cell;
  if (isIndoor) {
    CellRect shop = ShopDataProxy::inst()->GetIndoorSize();
    // What hangs on a wall stays on it.
    if (type == kTileGroupType::WallFurniture) (dir ? to.x : to.y) = dir ? shop.xMax : shop.yMax;
    // Here xMax is itself the last column: with xMax 10, a piece 3 wide gets no further than 8 and
    // covers 8 to 10. A size of 0 counts as 1, or a flat piece would end up at 11. If the piece is
    // wider than the shop, xMin wins.
    to.x = std::max(std::min(to.x, shop.xMax - std::max(currSize.x, 1) + 1), shop.xMin);
    to.y = std::max(std::min(to.y, shop.yMax - std::max(currSize.y, 1) + 1), shop.yMin);
  }
  cellpos = to;
  // In a window only the cell is noted; ReSetPos moves the node later.
  if (actorPosCrl && !toWindow_)
    actorPosCrl->SetPosition(isIndoor ? MapUtils::IndoorCellposToMapCellPos(to) : to);
}

void Furniture::ResetState() {
  auto data = ShopDataProxy::inst()->GetFuriture(uid);
  if (!data || !currFurniture) return;
  // Freed with the old cell and direction, marked again below with the recorded ones.
  if (!isSelected) MarkCells(false);
  UpdatePickUpSortingLayer();
  cellpos = {data->x, data->y, 0};
  setDir(data->dir);
  if (!isSelected) MarkCells(true);
  updateSortingOrder();
}

void Furniture::SetVisible(bool visible) {
  GetNode()->SetActive(visible);
  visible ? ShowPethouseFeedTips() : HidePethouseFeedTips();
}

// ---- Selecting and moving it

void Furniture::SelectInsteadOfOther() {
  IndoorMap* map = IndoorMap::inst();
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (!map || !design || design->currEntityUid() == -1 || design->currEntityUid() == uid) return;
  if (Furniture* other = map->GetFunitures(design->currEntityUid())) other->UnSelected();
  Trigger(Design::PICK_ITEM, uid);
  OnSelected();
}

void Furniture::ShowGrid() {
  MarkCells(false);
  if (selectedGrid) {
    selectedGrid->ShowGrid(currSize.x, currSize.y);
    selectedGrid->GridIsRed(!Results);
  }
  UpdatePickUpSortingLayer();
  updateSortingOrder();
}

void Furniture::HideGrid() {
  if (selectedGrid) selectedGrid->HideGrid();
  auto data = ShopDataProxy::inst()->GetFuriture(uid);
  // Still in the store by its record, so the player has not confirmed it: it leaves the map and
  // marks no cells.
  if (!IsNew() && data && data->IsStored()) {
    if (IndoorMap* map = IndoorMap::inst()) map->RemoveFurnituresOnMap(uid);
    return;
  }
  if (isPickUp || !Results) {
    ResetState();
    PickUP(false);
    Results = true;
  }
  // Needed even after ResetState, which leaves the cells alone while the piece still counts as
  // selected.
  MarkCells(true);
}

bool Furniture::IsUnder(Vec2 finger) const {
  auto* collider = furnitureGO ? furnitureGO->Get<Collider>() : nullptr;
  Camera* camera = Camera::Main();
  return collider && camera && collider->Contains(camera->ToWorld(finger).xy());
}

// The caller has checked that the map exists. For a wall piece the answer is null, which also ends
// the handing on in MouseClick.
Furniture* Furniture::PictureBehind(Vec2 finger) const {
  if (isWallDeco) return nullptr;
  for (Furniture* piece : IndoorMap::inst()->IndoorFunituresList())
    if (piece->isWallDeco && piece->IsUnder(finger)) return piece;
  return nullptr;
}

void Furniture::MouseClick(Vec2 at) {
  IndoorMap* map = IndoorMap::inst();
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (IsVisiting() || !map || !design || !map->CanChangeSelectEntity()) return;
  if (Furniture* picture = isSelected && design->isDesigning() ? PictureBehind(at) : nullptr)
    return picture->MouseClick(at);
  auto data = ShopDataProxy::inst()->GetFuriture(uid);
  // Comes before the checks for flat pieces and the guide, so a finished upgrade can be taken in
  // spite of them.
  if (data && data->state == kItemState::Upgraded) {
    SelectInsteadOfOther();
    return Trigger(Design::Furniture_Upgrading_Finish, uid);
  }
  if (LiesFlat()) {
    // They are in the way of fingers otherwise.
    if (!design->isDesigning()) return;
  } else {
    bool isLookedAt = type == kTileGroupType::PetHouse && design->shopDesignMode == DesignMode::LookPetHouse;
    if (isLookedAt || !gameFacts.isGuideOver()) return;
    Tell("HideUI_GuideTask");
    Trigger(GameEventType::MainlineTaskEvent::HIDEMAINLINEUI);
  }
  Trigger(Design::PICK_ITEM, uid);
  OnSelected();
}

void Furniture::MouseDown(Vec2 mousepos) {
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (IsVisiting() || !IndoorMap::inst() || !design) return;
  Furniture* chosen = design->isDesigning() ? IndoorMap::inst()->CurrSelectEntity() : nullptr;
  if (chosen && chosen != this && chosen->IsUnder(mousepos)) {
    // Remembered so that Drag and MouseUp reach the same piece, even when the finger leaves its
    // picture.
    behind_ = chosen;
    return chosen->MouseDown(mousepos);
  }
  if (isSelected && design->isDesigning()) {
    OccupyDrag = true;
    if (!isPickUp) PickUP(true);
  }
  // Keeps the distance between piece and finger, so it does not jump below the finger. With the
  // piece at (12, 8) and the finger at (13, 9) this is (-1, -1).
  offsetMousePos = MapUtils::IndoorCellposToMapCellPos(cellpos) - MapUtils::CellUnder(mousepos);
}

void Furniture::Drag(Vec2 last, Vec2 now) {
  if (behind_) return behind_->Drag(last, now);
  IndoorMap* map = IndoorMap::inst();
  if (IsVisiting() || !isPickUp || !map) return;
  // One cell further back, so that the finger does not hide it.
  MapCell to =
      MapUtils::MapCellPosToIndoorCellpos(MapUtils::CellUnder(now) + offsetMousePos) + MapCell{1, 1, 0};
  MapCell before = cellpos;
  SetCellPosInt({to.x, to.y, cellpos.z});
  // Many drag events stay within one cell or are held back by the limits; the map is asked only
  // after a real change.
  if (cellpos == before) return;
  map->ChangeFurniturePosint(uid, cellpos, dir);
  updateSortingOrder();
}

void Furniture::changeState(bool results) {
  Results = results;
  if (selectedGrid) selectedGrid->GridIsRed(!results);
  // A piece that is down gets lifted when its place is bad. One already lifted stays with the
  // finger until MouseUp.
  if (!isPickUp) PickUP(!results);
}

void Furniture::MouseUp(Vec2 mousepos) {
  if (Ref<Furniture> chosen = std::exchange(behind_, nullptr)) return chosen->MouseUp(mousepos);
  OccupyDrag = false;
  if (IsVisiting() || !isSelected || !isPickUp) return;
  if (!Results) {
    // Both ends belong to the rectangle: from 4 with a width of 3 it goes to 6. On a bad place the
    // piece stays lifted, so the player can drag on.
    CellRect cells{cellpos.x, cellpos.y, cellpos.x + currSize.x - 1, cellpos.y + currSize.y - 1};
    if (!isIndoor && !IndoorMap::IsPlaceOutdoors(cells)) ShowRefusal("请放在店铺旁边的人行道上");
    return;
  }
  // One from the store is still in it until the player confirms.
  auto data = ShopDataProxy::inst()->GetFuriture(uid);
  if (data && !data->IsStored()) Trigger(Design::Furniture_Move_Rotate, uid, cellpos.x, cellpos.y, dir);
  PickUP(false);
}

void Furniture::PickUP(bool lift) {
  constexpr float kHeight = 0.2f;
  isPickUp = lift;
  if (furnitureGO) {
    // A pop-up or an earlier move may still run; its scale is set to full size, or it would stay
    // as small as it was when stopped.
    Tween::Kill(furnitureGO);
    furnitureGO->SetScale({dir ? -1.0f : 1.0f, 1, 1});
    Tween::Move(furnitureGO, {kKeep, lift ? kHeight : 0, kKeep}, 0.3f).OnEnd(this, [this] {
      // The order comes from the world position, which is final only when the model is down again.
      if (!isPickUp) updateSortingOrder();
    });
  }
  Vec3 place = GetNode()->Position();
  GetNode()->SetPosition({place.x, place.y, lift ? -kHeight : 0});
  UpdatePickUpSortingLayer();
}

}  // namespace game
