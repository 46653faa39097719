/*
 * Runs one piece of furniture on the shop map, from loading its picture to dragging, turning,
 * sorting and showing its upgrade. create claims the place first, and OnLoaded then sets up what
 * needs the model: renderers, cobwebs, light, touch outline and shelf display. cellpos, dir and
 * currSize describe the footprint, and the map's cell flags have to follow them, except that a
 * selected piece leaves its cells free. A drag goes through MouseDown, Drag and MouseUp, with
 * Results telling whether the place is accepted. HideGrid sends a lifted or misplaced piece back
 * to its stored place.
 */
#include "client/furniture/Furniture.h"

#include "client/config/GameFacts.h"
#include "client/core/EventController.h"
#include "client/core/GameLayer.h"
#include "client/core/GameTimer.h"
#include "client/core/HotfixBridge.h"
#include "client/core/ManagerBinder.h"
#include "client/player/UserDataProxy.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/tasks/GuideDataProxy.h"
#include "client/ui/GUIHelper.h"
#include "engine/assets/Assets.h"
#include "engine/render/Camera.h"
#include "engine/scene/Collider.h"
#include "engine/ui/LayoutFile.h"

namespace game {
namespace {

using Design = GameEventType::ShopDesignEvent;

// Outdoors too: all that stands on the map is sorted together.
constexpr const char* kStandingLayer = "map_Actor";
constexpr const char* kFloorLayer = "map_floor";
constexpr const char* kLiftedLayer = "Actors_PickUp";
// A carpet at rest is ordered below its own grid, a lifted one above it, so these three numbers
// must keep their sequence.
constexpr int kCarpetOrder = 10001, kCarpetGridOrder = 10002, kLiftedCarpetOrder = 10005;

// The pieces that a new player has to clean, each with the last group of the tutorial's steps before that.
constexpr std::pair<int, int> kDirtyPieces[] = {{60001, 1}, {70001, 2}, {90001, 10}};

// A finger can touch all that stands on the footprint up to the top of the picture.
std::vector<Vec2> Outline(int width, int height, float top) {
  // The corners are those of the unturned footprint, because the collider sits on the model, which
  // setDir mirrors as a whole. A picture that ends below the back corner adds no height, so the
  // outline never gets smaller than the footprint.
  auto corner = [](int x, int y) { return MapUtils::CellPosToWorldPos({x, y, 0}).xy(); };
  Vec2 right = corner(width, 0), left = corner(0, height), back = corner(width, height);
  Vec2 up{0, std::max(top - back.y, 0.0f)};
  return {{}, right, right + up, back + up, left + up, left};
}

bool IsVisiting() { return ManagerBinder::inst()->mGameState == kGameState::VisitShop; }

bool IsGuideRunning() { return !GuideDataProxy::inst()->CurInfo().isAllOver; }

MapCell CellUnder(Vec2 screen) {
  Camera* camera = Camera::Main();
  // Without a main camera the result is a default cell, so callers need no check of their own.
  return camera ? MapUtils::WorldPosToCellPos(camera->ToWorld(screen)) : MapCell();
}

}  // namespace

// ---- Cobwebs

void SpiderWeb::setSpiderClear(int which) {
  // Webs count from 1, and a number past the end means the last one: with 3 webs, 5 hides the
  // third. Numbers below 1 do nothing.
  if (spiders.empty() || which < 1) return;
  if (Node* web = spiders[std::min(size_t(which), spiders.size()) - 1]) web->SetActive(false);
}

void SpiderWeb::Show(bool visible) {
  for (auto& web : spiders)
    if (web) web->SetActive(visible);
}

// ---- Coming and going

void Furniture::Awake() { actorPosCrl = GetNode()->GetOrAdd<ActorPosCrl>(); }

bool Furniture::IsNew() const { return uid == IndoorMap::tempItemUid; }

void Furniture::MarkCells(bool taken) {
  if (IndoorMap* map = IndoorMap::inst()) map->SetIndoorGridFlags(uid, cellpos.x, cellpos.y, dir, taken);
}

// After a change of model the map is told of the place first. If Results is false by then, the
// piece reports itself as picked and leaves its cells unmarked.
void Furniture::TakePlace() {
  IndoorMap* map = IndoorMap::inst();
  if (changemodel_ && map) {
    MarkCells(false);
    map->ChangeFurniturePosint(uid, cellpos, dir);
    if (!Results) return Trigger(Design::PICK_ITEM, uid);
  }
  // A selected piece leaves its cells free, so that it does not stand in its own way.
  if (!isSelected) MarkCells(true);
}

// The type must be known before setDir, which places the piece by wall and shop limits, and the
// final cell before TakePlace marks it. Without a config row just the id has changed.
bool Furniture::SetFurnitureId(int fid) {
  id = fid;
  if (!FindConfig()) return false;
  type = kTileGroupType(currFurniture->type_1);
  isWallDeco = type == kTileGroupType::WallFurniture;
  isIndoor = type != kTileGroupType::OutdoorFurniture;
  setDir(dir);
  TakePlace();
  return true;
}

void Furniture::create() {
  // A row without a picture still holds its place on the map but gets no model.
  if (!SetFurnitureId(id) || currFurniture->prefabnew.empty()) return;
  std::string picture = currFurniture->prefabnew;
  // A bin starts with the picture of stage 0. OnResItemCountChange swaps in the one that fits the
  // stock once the model is there.
  if (type == kTileGroupType::ResourceBin) picture += "_00";
  LoadModel(picture, furnitureGOParent, [this](Node* model) { OnLoaded(model); });
}

void Furniture::OnLoaded(Node* model) {
  if (furnitureGO) furnitureGO->DestroyNow();
  furnitureGO = model;
  model->SetPosition({0, 0, type == kTileGroupType::Carpet ? 0.5f : 0});
  // Both lists point into the old model, so they are emptied before anything can sort or colour
  // through them.
  renderObjs.clear();
  subRenderObjs.clear();
  // Direct children with a sprite are collected in order. The first one counts as the main
  // picture: outline, cobwebs, finger order and bin stages are taken from it.
  for (Node* child : model->Children())
    if (auto* renderer = child->Get<SpriteRenderer>()) renderObjs.push_back(renderer);
  HangCobwebs();
  AddLight();
  // The first setDir ran before this model was there, so the mirroring has to be applied once
  // more.
  setDir(dir);

  ListenTo(model);
  if (!renderObjs.empty())
    model->GetOrAdd<Collider>()->polygon =
        Outline(currFurniture->width, currFurniture->height, renderObjs[0]->Area().Top());

  ResetShelfData();
  // No stage equals -1, so the next call cannot take the new model's picture for one that is
  // already right.
  resBoxStage = -1;
  OnResItemCountChange();
  UpdatePickUpSortingLayer();
  updateSortingOrder();
  // Moves the picture's centre to x = 0 in a window: a centre at 0.4 gives an offset of -0.4,
  // which SetUIPosition negates for a turned piece.
  if (!renderObjs.empty()) toUIOffset = {-renderObjs[0]->Area().Center().x, 0};
  GameTimer::inst()->AddTimer(this, 0.05f, 1, [this] { needSelected(); });
  // After a change of model the piece may still hang in a window or at an old place. ReSetPos
  // waits for this moment because it needs the new renderers.
  if (changemodel_ && needReSetPos) ReSetPos();
}

void Furniture::HangCobwebs() {
  const GuideInfo& guide = GuideDataProxy::inst()->CurInfo();
  // The piece is matched by uid, and the named group still counts as dirty: 70001 has webs up to
  // group 2 and none from group 3 on.
  bool isDirty = std::ranges::any_of(
      kDirtyPieces, [&](auto& piece) { return piece.first == uid && guide.m_curGroup <= piece.second; });
  if (!isDirty || !guide.m_curCfg || guide.isAllOver || renderObjs.empty()) return;
  auto* webs = BuildScene("shop/Cobwebs", furnitureGO)->Get<SpiderWeb>();
  // The scene has their places as parts of the picture.
  Rect picture = renderObjs[0]->Area();
  for (auto& web : webs->spiders) {
    Vec3 part = web->Position();
    // A part is a fraction of the picture's area. With a left edge at -1 and a width of 2, a part
    // of 0.5 lands at x = 0.
    web->SetPosition({picture.x + part.x * picture.w, picture.y + part.y * picture.h});
    for (Renderer* renderer : web->GetAll<Renderer>(true)) subRenderObjs.push_back(renderer);
  }
  GuideDataProxy::inst()->spiders.push_back(webs);
}

void Furniture::AddLight() {
  std::string light = currFurniture->prefabnew + "_light";
  if (!HasLayout(light)) return;
  // The light goes with the cobwebs into the list that updateSortingOrder keeps one step in front
  // of the main picture.
  for (Renderer* renderer : BuildScene(light, furnitureGO)->GetAll<Renderer>(true))
    subRenderObjs.push_back(renderer);
}

void Furniture::needSelected() {
  IndoorMap* map = IndoorMap::inst();
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (!map || !furnitureGO) return;
  // A piece whose model was swapped while it was selected gets its grid back here, and the map
  // hears of its place again.
  if (design && design->currEntityUid() == uid) {
    isSelected = true;
    ShowGrid();
    map->ChangeFurniturePosint(uid, cellpos, dir);
  }
  // The flag is cleared even if the map's results are off, so the growing effect plays at most
  // once for a new piece.
  if (!std::exchange(isCreatFurniture, false) || !map->furnitureHandleResults) return;
  // A turned piece has a negative x scale, which the effect must end on, or the piece would face
  // the other way.
  float side = furnitureGO->Scale().x > 0 ? 1 : -1;
  furnitureGO->SetScale({0, 0, 1});
  Tween::Scale(furnitureGO, Vec3{side, 1, 1}, 0.45f).Ease(Ease::kOutBack);
}

void Furniture::updateData(const IndoorData::Item& data, bool changemodel) {
  if (!data) return;
  changemodel_ = changemodel;
  if (changemodel) {
    // Tells OnLoaded to put the piece back on the map when the new model arrives. Without a new
    // model just the place and the upgrade bubble are refreshed.
    needReSetPos = true;
    id = data->id;
    return create();
  }
  if (!isPickUp) ResetState();  // a lifted piece stays with the finger
  updateUpgradePop(data);
}

void Furniture::RemoveSelf() {
  // A lifted piece leaves the marks at its present cell alone, since that is merely where the
  // finger has carried it.
  if (!isPickUp) MarkCells(false);
  GetNode()->DestroyAfter(0.1f);
}

// ---- Place

void Furniture::setDir(int direction) {
  // Each direction other than 0 counts as 1. Turning swaps the footprint, so 3 by 1 becomes 1 by
  // 3, while the model is mirrored and not rotated.
  dir = direction == 0 ? 0 : 1;
  currSize = {currFurniture->width, currFurniture->height, 0};
  if (dir) std::swap(currSize.x, currSize.y);
  if (selectedGrid) selectedGrid->ChangeSize(currSize.x, currSize.y);
  if (furnitureGO) furnitureGO->SetScale({dir ? -1.0f : 1.0f, 1, 1});
  if (PopUIRoot) PopUIRoot->SetPosition(GetMiddlePos());
  // The swapped size may reach past the shop's edge, so the same cell goes through the limits
  // again.
  SetCellPosInt(cellpos);
}

int Furniture::Rotate() {
  setDir(dir == 0 ? 1 : 0);
  updateSortingOrder();
  return dir;
}

// The size taken as a cell is the footprint's back corner, as in Outline, and half the way there
// is its middle.
Vec3 Furniture::GetMiddlePos() const { return MapUtils::CellPosToWorldPos(currSize) * 0.5f; }

void Furniture::SetCellPosInt(const MapCell& cell) {
  MapCell to = cell;
  if (isIndoor) {
    CellRect shop = UserDataProxy::inst()->GetIndoorSize();
    // What hangs on a wall stays on it.
    if (type == kTileGroupType::WallFurniture) (dir ? to.x : to.y) = dir ? shop.xMax : shop.yMax;
    // The last cell of the footprint may touch the edge: with xMax 10 and size 3 the highest x is
    // 8. A size of 0 counts as one cell, so a flat wall piece keeps its pinned place. If the piece
    // is larger than the shop, the lower limit wins.
    to.x = std::max(std::min(to.x, shop.xMax - std::max(currSize.x, 1) + 1), shop.xMin);
    to.y = std::max(std::min(to.y, shop.yMax - std::max(currSize.y, 1) + 1), shop.yMin);
  }
  cellpos = to;
  // Indoor cells are counted within the shop and must be converted, while outdoor ones are used as
  // they are.
  if (actorPosCrl) actorPosCrl->SetPosition(isIndoor ? MapUtils::IndoorCellposToMapCellPos(to) : to);
}

void Furniture::ResetState() {
  auto data = UserDataProxy::inst()->GetFuriture(uid);
  if (!data || !currFurniture) return;
  // MarkCells reads cellpos and dir, so the old cells must be freed before the stored values
  // replace both. A selected piece holds no cells and skips both steps.
  if (!isSelected) MarkCells(false);
  UpdatePickUpSortingLayer();
  cellpos = {data->x, data->y, 0};
  setDir(data->dir);
  if (!isSelected) MarkCells(true);
  updateSortingOrder();
}

void Furniture::SetVisible(bool visible) { GetNode()->SetActive(visible); }

void Furniture::UpdatePickUpSortingLayer() {
  // Lying flat comes before being lifted: such a piece stays in the floor layer even on the
  // finger, and a carpet shows the lift by its order alone.
  std::string layer(LiesFlat() ? kFloorLayer : isPickUp ? kLiftedLayer : kStandingLayer);
  int last = renderObjs.empty() || !renderObjs.back() ? 0 : renderObjs.back()->Order();
  for (auto& renderer : renderObjs) {
    renderer->SetSortingLayer(layer);
    if (type == kTileGroupType::Carpet) renderer->SetOrder(isPickUp ? kLiftedCarpetOrder : kCarpetOrder);
  }
  if (selectedGrid)
    type == kTileGroupType::Carpet ? selectedGrid->Setorder(kFloorLayer, kCarpetGridOrder)
                                   : selectedGrid->Setorder(kStandingLayer, isPickUp ? last + 10 : 1);
  if (shelfDisplay && type != kTileGroupType::Carpet) shelfDisplay->SetSortingLayer(layer);
  OrderForFingers();
}

// Of two pieces below a finger it takes the one in front, and a lifted one before all others.
void Furniture::OrderForFingers() {
  constexpr int kLifted = 1000000;
  auto* collider = furnitureGO ? furnitureGO->Get<Collider>() : nullptr;
  // The collider copies the main picture's order, so this has to run after each change of it. An
  // order of 500 becomes 1000500 while lifted.
  if (collider && !renderObjs.empty()) collider->order = renderObjs[0]->Order() + (isPickUp ? kLifted : 0);
}

// Sorts by world position and footprint, so it must run after the piece has moved or turned. A
// carpet has a fixed order and leaves early, without touching cobwebs, light or bubble.
void Furniture::updateSortingOrder() {
  if (renderObjs.empty() || !renderObjs[0]) return;
  auto order = [&](const Renderer& renderer) {
    Vec3 place = renderer.GetNode()->WorldPosition();
    return MapUtils::GetTileMapOrder(place.y, place.x, currSize.x, currSize.y);
  };
  if (type == kTileGroupType::Carpet)
    return renderObjs[0]->SetOrder(isPickUp ? kLiftedCarpetOrder : kCarpetOrder);
  if (shelfDisplay)
    shelfDisplay->SetSortingOrder(currSize.x, currSize.y, -1);
  else
    for (auto& renderer : renderObjs) renderer->SetOrder(order(*renderer));
  // These come after the main picture because they take its new order plus one.
  for (auto& web : subRenderObjs)
    if (web) web->SetOrder(renderObjs[0]->Order() + 1);
  OrderForFingers();
  // The bubble computes its order from the same place, so it is refreshed with each sorting.
  updateUpgradePop(UserDataProxy::inst()->GetFuriture(uid));
}

// ---- In a window, and back to the map

void Furniture::SetUIPosition(Node* parent, const std::string& sortingLayer, int sortingOrder, int height) {
  // Puts the piece down first if it was lifted, because the steps below override the parent, scale
  // and sorting that this leaves behind.
  HideGrid();
  SetColliderVisible(false);
  if (upgradeAttacher) upgradeAttacher->GetNode()->SetActive(false);
  GetNode()->SetParent(parent, false);
  GetNode()->SetLayer(parent->Layer(), true);
  GetNode()->SetPosition({});
  // Higher pieces are shown smaller to fit: height 3 gives a scale of 145.
  GetNode()->SetScale(float(160 - 5 * height));
  if (furnitureGO) {
    Tween::Kill(furnitureGO);  // it may just be put down
    furnitureGO->SetPosition({dir ? -toUIOffset.x : toUIOffset.x, toUIOffset.y});
  }
  for (auto& renderer : renderObjs) {
    renderer->SetSortingLayer(sortingLayer);
    renderer->SetOrder(sortingOrder);
  }
  if (!shelfDisplay) return;
  shelfDisplay->SetSortingLayer(sortingLayer);
  shelfDisplay->SetSortingOrder(currSize.x, currSize.y, sortingOrder);
}

void Furniture::ReSetPos() {
  IndoorMap* map = IndoorMap::inst();
  // While a model is changing, the piece stays where it is until updateData has asked for the
  // return.
  if (!map || (changemodel_ && !needReSetPos)) return;
  changemodel_ = needReSetPos = false;
  // From here on the parent, layer, scale and offset set by SetUIPosition are undone, before
  // ResetState places the piece by its stored cell.
  GetNode()->SetParent(map->indoorFlootNode, false);
  GetNode()->SetLayer(kFurnitureLayer, true);
  GetNode()->SetScale(1);
  if (furnitureGO) furnitureGO->SetPosition({0, 0, type == kTileGroupType::Carpet ? 0.5f : 0});
  ResetState();
  updateSortingOrder();
  SetColliderVisible(true);
  if (!isSelected) return HideGrid();
  ShowGrid();
  map->ChangeFurniturePosint(uid, cellpos, dir);
}

// ---- Selecting and moving it

void Furniture::SelectInsteadOfOther() {
  IndoorMap* map = IndoorMap::inst();
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  // With nothing selected, or with this piece selected already, there is nothing to replace. The
  // other piece is released first, so that its cells are taken again before this one is checked.
  if (!map || !design || design->currEntityUid() == -1 || design->currEntityUid() == uid) return;
  if (Furniture* other = map->GetFunitures(design->currEntityUid())) other->UnSelected();
  Trigger(Design::PICK_ITEM, uid);
  OnSelected();
}

void Furniture::ShowGrid() {
  // From now on the cells are free, and HideGrid is the counterpart that takes them again.
  MarkCells(false);
  if (selectedGrid) selectedGrid->ShowGrid(currSize.x, currSize.y);
  UpdatePickUpSortingLayer();
  updateSortingOrder();
}

void Furniture::HideGrid() {
  if (selectedGrid) selectedGrid->HideGrid();
  auto data = UserDataProxy::inst()->GetFuriture(uid);
  // A piece that has gone to storage leaves the map here, before its cells could be marked again.
  // A new piece is exempt, as its uid is the map's temporary one.
  if (!IsNew() && data && data->IsStored()) {
    if (IndoorMap* map = IndoorMap::inst()) map->RemoveFurnituresOnMap(uid);
    return;
  }
  // A piece that is still lifted, or stands where it may not, returns to its stored place. Results
  // becomes true again because that place was accepted before.
  if (isPickUp || !Results) {
    ResetState();
    PickUP(false);
    Results = true;
  }
  MarkCells(true);
}

void Furniture::MouseClick(Vec2) {
  IndoorMap* map = IndoorMap::inst();
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (IsVisiting() || !map || !design) return;
  auto data = UserDataProxy::inst()->GetFuriture(uid);
  // A click on a finished upgrade asks for its completion, whether or not a design is going on. It
  // takes over the selection just if another piece has it.
  if (data && data->state == kItemState::Upgraded) {
    SelectInsteadOfOther();
    return Trigger(Design::Furniture_Upgrading_Finish, uid);
  }
  if (LiesFlat()) {
    // They are in the way of fingers otherwise.
    if (!design->isDesigning() || design->currEntityUid() == IndoorMap::tempItemUid) return;
  } else {
    bool isLookedAt = type == kTileGroupType::PetHouse && design->shopDesignMode == DesignMode::LookPetHouse;
    // A standing piece cannot be selected during the tutorial, and a pet house not while it is
    // being looked at.
    if (isLookedAt || !map->CanChangeSelectEntity() || IsGuideRunning()) return;
    Tell("HideUI_GuideTask");
    Trigger(GameEventType::MainlineTaskEvent::HIDEMAINLINEUI);
  }
  Trigger(Design::PICK_ITEM, uid);
  OnSelected();
}

void Furniture::MouseDown(Vec2 mousepos) {
  IndoorMapEditSys* design = IndoorMapEditSys::inst();
  if (IsVisiting() || !IndoorMap::inst() || !design) return;
  // Lifting takes a piece that was selected before, so a first touch cannot drag it away by
  // accident.
  if (isSelected && design->isDesigning()) {
    OccupyDrag = true;
    if (!isPickUp) PickUP(true);
  }
  // Keeps the distance between piece and finger, so that it does not jump. For a piece at 10, 10
  // and a finger at 8, 9 it is 2, 1, which Drag adds to each new finger cell.
  offsetMousePos = MapUtils::IndoorCellposToMapCellPos(cellpos) - CellUnder(mousepos);
}

void Furniture::Drag(Vec2, Vec2 now) {
  IndoorMap* map = IndoorMap::inst();
  if (IsVisiting() || !isPickUp || !map) return;
  // One cell further back, so that the finger does not hide it.
  MapCell to = MapUtils::MapCellPosToIndoorCellpos(CellUnder(now) + offsetMousePos) + MapCell{1, 1, 0};
  MapCell before = cellpos;
  SetCellPosInt({to.x, to.y, cellpos.z});
  // Compared after the limits were applied, so a finger that moves on outside the shop causes no
  // further checks.
  if (cellpos == before) return;
  map->ChangeFurniturePosint(uid, cellpos, dir);
  updateSortingOrder();
}

void Furniture::changeState(bool results) {
  Results = results;
  if (selectedGrid) selectedGrid->GridIsRed(!results);
  // A piece at rest rises when its place is refused. One on the finger stays up whatever the
  // result, until MouseUp.
  if (!isPickUp) PickUP(!results);
}

void Furniture::MouseUp(Vec2) {
  if (IsVisiting() || !isSelected || !isPickUp) return;
  OccupyDrag = false;
  // On a refused place the piece stays lifted and nothing is reported, so the player can drag on
  // or HideGrid can send it back.
  if (!Results) return;
  Trigger(Design::Furniture_Move_Rotate, uid, cellpos.x, cellpos.y, dir);
  PickUP(false);
}

void Furniture::PickUP(bool lift) {
  constexpr float kHeight = 0.2f;
  isPickUp = lift;
  if (furnitureGO) {
    Tween::Kill(furnitureGO);
    // The stopped tween may have been the growing effect, which would leave the piece at part of
    // its size.
    furnitureGO->SetScale({dir ? -1.0f : 1.0f, 1, 1});
    Tween::Move(furnitureGO, {kKeep, lift ? kHeight : 0, kKeep}, 0.3f).OnEnd(this, [this] {
      // Both directions end here, but a piece that is still lifted keeps its sorting until it is
      // put down.
      if (!isPickUp) updateSortingOrder();
    });
  }
  Vec3 place = GetNode()->Position();
  GetNode()->SetPosition({place.x, place.y, lift ? -kHeight : 0});
  UpdatePickUpSortingLayer();
}

// ---- What it shows

void Furniture::updateUpgradePop(const IndoorData::Item& data) {
  if (!data) return;
  bool isUpgrading = data->state == kItemState::Upgrading || data->state == kItemState::Upgraded;
  UpdateUpgradeAnim(isUpgrading);
  if (!isUpgrading) {
    // The bubble is built at the first upgrade and then just hidden, so a piece that had none has
    // nothing to hide.
    if (!upgradeAttacher) return;
    upgradeAttacher->setFinished();
    upgradeAttacher->GetNode()->SetActive(false);
    return;
  }
  if (!upgradeAttacher) {
    upgradeAttacher = BuildLayout("shop/UpgradeBubble", PopUIRoot)->Get<UpgradeAttacher>();
    upgradeAttacher->GetNode()->SetLayer(GetNode()->Layer(), true);
  }
  upgradeAttacher->GetNode()->SetActive(true);
  upgradeAttacher->FUid = uid;
  Vec3 place = GetNode()->WorldPosition();
  upgradeAttacher->setSortingLayer(std::string(isPickUp ? kLiftedLayer : kStandingLayer));
  upgradeAttacher->setSortingOrder(MapUtils::GetTileMapOrder(place.y, place.x, currSize.x, currSize.y) + 5,
                                   false);
  double left = data->entityState.leftTime();
  // Time that has run out shows as finished even if the stored state still says upgrading.
  if (left <= 0 || data->state == kItemState::Upgraded)
    upgradeAttacher->setFinished();
  else
    upgradeAttacher->setTime(data->entityState.stateTime(), left);
}

void Furniture::UpdateUpgradeAnim(bool running) {
  // Sorting calls this again and again, so an unchanged state must leave, or the colour tween
  // would start over each time.
  if (LiesFlat() || running == isUpgrading_) return;
  isUpgrading_ = running;
  if (UpgradeVfx && !renderObjs.empty()) {
    UpgradeVfx->SetActive(running);
    if (running) {
      UpgradeVfx->SetPosition(PopUIRoot->Position());
      SetSorting(UpgradeVfx, kStandingLayer, renderObjs[0]->Order() + 1);
    }
  }
  for (auto& renderer : renderObjs) {
    Tween::Kill(renderer);
    // The colour is reset both ways: it ends the tint when the upgrade stops, and gives the tween
    // a plain colour to start from.
    renderer->color = {};
    if (running)
      Tween::Recolor(renderer, GUIHelper::GetColorByColorHex("9BFB9E"), 1.5f)
          .Ease(Ease::kInQuad)
          .Loops(-1, true);
  }
}

void Furniture::ResetShelfData() {
  if (type != kTileGroupType::Shelf || !furnitureGO) return;
  shelfDisplay = furnitureGO->Get<ShelfDisplay>();
  auto data = UserDataProxy::inst()->GetFuriture(uid);
  // A new piece has no stored shelf to show, so it keeps its display without binding data to it.
  if (IsNew() || !data || !shelfDisplay) return;
  const ShelfUpgradeConfig* row =
      ShelfUpgradeConfigManager::inst()->getConfigByType(currFurniture->type_2, data->level);
  Trigger(GameEventType::FurnitureDisplayEvent::ShelfDisplay_ReBind, uid, shelfDisplay, row);
}

void Furniture::OnResItemCountChange() {
  if (type != kTileGroupType::ResourceBin || renderObjs.empty()) return;
  const auto* row = ResourceBinUpgradeConfigManager::inst()->getConfigByType(currFurniture->type_2, 1);
  auto stock = row ? gameFacts.stock(row->item_id) : std::nullopt;
  if (!stock) return;
  auto [count, limit] = *stock;
  // Empty is 0, full is 3, and the half divides the rest: with a limit of 10, 1 to 5 give 1 and 6
  // to 9 give 2. Full is tested before half, so 1 of 1 counts as full.
  int stage = count <= 0 ? 0 : count == limit ? 3 : count <= limit / 2 ? 1 : 2;
  if (stage == resBoxStage) return;
  resBoxStage = stage;
  Assets::Load<Sprite>(Concat(currFurniture->prefabnew, "_0", stage))
      .WhenDone(this, [this, stage, model = furnitureGO](const AssetHandle& handle) {
        // While the picture loads, the stock may have changed or the model may have been replaced.
        // A late picture is dropped then, as renderObjs belongs to another model or a newer stage
        // is wanted.
        if (stage != resBoxStage || !model || model != furnitureGO || !handle.Succeeded()) return;
        renderObjs[0]->sprite = handle.Get<Sprite>();
      });
}

void Furniture::EquipFlyOnAnim() {
  if (!furnitureGOParent) return;
  Tween::Kill(furnitureGOParent);
  // Back to full size first, so that quick repeats do not add up. The parent is scaled because the
  // model's own scale holds the mirroring.
  furnitureGOParent->SetScale(1);
  Tween::Scale(furnitureGOParent, Vec3{1.08f, 0.9f, 1}, 0.08f).Loops(2, true);
}

// ---- Map cells beside it

std::vector<MapCell> Furniture::GetFreePos() const {
  std::vector<MapCell> cells;
  IndoorMap* map = IndoorMap::inst();
  if (!map) return cells;
  CellRect shop = UserDataProxy::inst()->GetIndoorSize();
  int w = currSize.x, h = currSize.y;
  auto add = [&](int i, int j) {
    cells.push_back(MapUtils::IndoorCellposToMapCellPos({cellpos.x + i, cellpos.y + j, 0}));
  };
  auto addFree = [&](int i, int j) {
    if (!map->IsObstacleGrid(cellpos.x + i, cellpos.y + j)) add(i, j);
  };
  // A pet house offers the four places one footprint away, checked against the shop's area but not
  // for obstacles. A counter of 2 by 1 offers up to 4 cells in its first row, and the second row
  // is tried if all of those are blocked.
  if (type == kTileGroupType::PetHouse) {
    for (auto [i, j] : {std::pair{0, h}, {w, 0}, {0, -h}, {-w, 0}})
      if (shop.Contains(cellpos.x + i, cellpos.y + j)) add(i, j);
  } else if (type == kTileGroupType::Counter) {
    // Customers stand before it, else in the second row.
    for (int row = 1; row <= 2 && cells.empty(); ++row)
      for (int i = -row; i < w; ++i)
        for (int j = -row; j < h; ++j)
          if (i == -row || j == -row) addFree(i, j);
  } else {
    // The ring includes the corners: a piece of 2 by 1 has 10 cells around it, of which the
    // blocked ones are left out.
    for (int i = -1; i <= w; ++i)
      for (int j = -1; j <= h; ++j)
        if (i < 0 || j < 0 || i == w || j == h) addFree(i, j);
  }
  return cells;
}

std::vector<MapCell> Furniture::GetShopKeeperPos() const {
  constexpr int kWideLevel = 5;
  std::vector<MapCell> cells;
  IndoorMap* map = IndoorMap::inst();
  auto data = UserDataProxy::inst()->GetFuriture(uid);
  if (type != kTileGroupType::Counter || !map) return cells;
  std::vector<MapCell> offsets{
      {int(StaticConstants::shopKeeperPoint.x), int(StaticConstants::shopKeeperPoint.y), 0}};
  // Up to this level there is a second place to stand. Without stored data just the first offset
  // is tried.
  if (data && data->level <= kWideLevel) offsets.push_back({0, 1, 0});
  for (MapCell offset : offsets) {
    // Offsets are meant for the unturned counter, so they turn with it as currSize does.
    if (dir) std::swap(offset.x, offset.y);
    MapCell cell = cellpos + offset;
    int value = map->GetIndoorGridFlags(cell.x, cell.y);
    // Free cells and the counter's own are marked for the shopkeeper, so this changes the map
    // although the method is const. A cell that has the mark already is accepted, which lets
    // repeated calls give the same places.
    if (value == 0 || value == int(kTileGroupType::Counter))
      map->SetGridFlags(true, cell.x, cell.y, kShopkeeperMark, kShopkeeperMark);
    else if (value != kShopkeeperMark)
      continue;
    cells.push_back(MapUtils::IndoorCellposToMapCellPos(cell));
  }
  return cells;
}

}  // namespace game
