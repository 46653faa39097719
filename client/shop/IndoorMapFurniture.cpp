// The furniture that stands in the shop, and the piece that the player moves.
#include "client/core/D2DragCamera.h"
#include "client/core/EventController.h"
#include "client/core/HotfixBridge.h"
#include "client/shop/BuildingSite.h"
#include "client/shop/Furniture.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/IndoorMapEditSys.h"
#include "client/steps/GuideManager.h"
#include "client/stores/GuideDataProxy.h"
#include "client/stores/ShopDataProxy.h"

namespace game {
namespace {

using Design = GameEventType::ShopDesignEvent;

// ReadSpot converts to indoor cells, so `cell` is not in the map cells of the text it came from.
struct Spot {
  MapCell cell;
  int dir = 0;
};

// "x|y" or "x|y|direction", in map cells; from tables.
std::optional<Spot> ReadSpot(const std::string& text) {
  std::vector<int> numbers;
  for (std::string_view part : Split(text, '|')) {
    auto number = ToNumber<int>(Trim(part));
    // One part that is no number spoils the whole text: "12|x" gives no spot, just as "12" alone
    // does.
    if (!number) return std::nullopt;
    numbers.push_back(*number);
  }
  if (numbers.size() < 2) return std::nullopt;
  // "12|8|1" gives map cell (12, 8) as an indoor cell with direction 1; "12|8" gives the same cell
  // with direction 0. Further numbers are ignored.
  return Spot{MapUtils::MapCellPosToIndoorCellpos({numbers[0], numbers[1], 0}),
              numbers.size() > 2 ? numbers[2] : 0};
}

// Where the tutorial wants a piece to stand.
std::optional<Spot> GuideSpot() {
  const GuideInfo& guide = GuideDataProxy::inst()->CurInfo();
  if (!guide.isAllOver && guide.m_curCfg) return ReadSpot(guide.m_curCfg->conditon_param_4);
  return std::nullopt;
}

// Where a short guide of the scripts wants the next one.
std::optional<Spot> TriggerGuideSpot() {
  GuideManager* guide = GuideManager::inst();
  // Reading empties the offset, so it serves for one piece only. Outside a short guide it is left
  // untouched.
  return guide->isInTriggerGuide ? ReadSpot(std::exchange(guide->triggerFurnOffset, {})) : std::nullopt;
}

bool IsOutdoor(kTileGroupType type) { return type == kTileGroupType::OutdoorFurniture; }

}  // namespace

// ---- Looking up

Furniture* IndoorMap::GetFunitures(int uid) const {
  auto found = indoorFurnitures.find(uid);
  return found == indoorFurnitures.end() ? nullptr : found->second.Get();
}

bool IndoorMap::GetFurnituresByUid(int uid, Ref<Furniture>& furniture) const {
  furniture = GetFunitures(uid);
  return bool(furniture);
}

std::vector<Furniture*> IndoorMap::IndoorFunituresList() const {
  // A list of its own, so that callers do not iterate over indoorFurnitures itself, whose entries
  // come and go.
  std::vector<Furniture*> list;
  for (auto& [uid, furniture] : indoorFurnitures)
    if (furniture) list.push_back(furniture);
  return list;
}

Furniture* IndoorMap::CurrSelectEntity() const { return currSelectEntity; }

bool IndoorMap::isFurnitureOccupyDrag() const { return currSelectEntity && currSelectEntity->OccupyDrag; }

void IndoorMap::SetFurnituresVisible(bool visible) {
  for (Furniture* furniture : IndoorFunituresList()) furniture->SetVisible(visible);
}

void IndoorMap::ShowPethouseFeedTips() {
  for (Furniture* furniture : IndoorFunituresList()) furniture->ShowPethouseFeedTips();
}

void IndoorMap::HidePethouseFeedTips() {
  for (Furniture* furniture : IndoorFunituresList()) furniture->HidePethouseFeedTips();
}

// ---- Coming and going

Furniture* IndoorMap::NewFurnitureGO(int uid, int id, int dir, const MapCell& cell, bool isCreatFurniture) {
  Node* node = BuildScene("shop/Furniture", indoorFlootNode);
  auto* furniture = node->Get<Furniture>();
  // The fields are filled in and the piece is registered before create() runs, so that it starts
  // with its identity and place known.
  furniture->uid = uid;
  furniture->id = id;
  furniture->dir = dir;
  furniture->cellpos = cell;
  furniture->isCreatFurniture = isCreatFurniture;
  // Would replace another piece under the same uid without removing it. The callers therefore look
  // the uid up or clear it first.
  indoorFurnitures[uid] = furniture;
  furniture->create();
  return furniture;
}

void IndoorMap::LookAt(const MapCell& cell, bool indoor, bool saveInitPos) {
  D2DragCamera* camera = D2DragCamera::inst();
  if (!camera) return;
  // Indoor pieces keep their place in indoor cells and need converting; outdoor ones are in map
  // cells already.
  Vec3 place = MapUtils::CellPosToWorldPos(indoor ? MapUtils::IndoorCellposToMapCellPos(cell) : cell);
  float zoom = camera->isMoving ? 0 : camera->camera->size;  // one that is under way goes on
  camera->LookToPosition(place, saveInitPos, zoom, {}, false, Ease::kOutSine);
}

void IndoorMap::AddFurnituresToMap(const IndoorData::Item& item, bool select, bool isCreatFurniture,
                                   bool isInit) {
  bool indoor = !IsOutdoor(item->type);
  MapCell cell{item->x, item->y, 0};
  // A selected piece comes out of the store, so its recorded cell is not used: it goes where the
  // tutorial wants it or else to a free cell near the view.
  if (select) {
    auto spot = GuideSpot();
    cell = spot ? spot->cell : FindFreeCell(item->sizeX, item->sizeY, indoor);
  }
  if (!GetFunitures(item->uid)) {
    constexpr CellRect kOutdoors{0, 0, StaticConstants::OutDoorMaxX, StaticConstants::OutDoorMaxY};
    // While the shop is loaded, an outdoor piece recorded beyond the outdoor area is sent to the
    // store and not built.
    if (!indoor && isInit && !kOutdoors.Contains(cell.x, cell.y)) {
      if (IndoorMapEditSys::inst()) IndoorMapEditSys::inst()->storeItem(item->uid, int(item->type));
      return;
    }
    NewFurnitureGO(item->uid, item->id, item->dir, cell, isCreatFurniture);
  }
  if (!select) return;
  if (Furniture* furniture = GetFunitures(item->uid)) furniture->OnSelected();
  OnFurnituresSelect(item->uid);
  LookAt(cell, indoor, true);
}

void IndoorMap::AddNewFurnituresToMap(int id, bool select) {
  const FurnitureConfig* row = FurnitureConfigManager::inst()->getConfig(id);
  if (!row) return;
  // All unbought pieces share tempItemUid, so the former one has to go before the next is made.
  RemoveFurnituresOnMap(tempItemUid);
  bool indoor = !IsOutdoor(kTileGroupType(row->type_1));
  auto spot = GuideSpot();
  if (!spot) {
    spot = TriggerGuideSpot();
    // The tutorial's spot is taken as it is, but one from a script must fit the piece. Failing
    // that, a free cell is searched and the direction is 0.
    if (!spot || !CheckFurnituresOccGrid(row, spot->cell.x, spot->cell.y, spot->dir))
      spot = Spot{FindFreeCell(row->width, row->height, indoor)};
  }
  Furniture* furniture = NewFurnitureGO(tempItemUid, id, spot->dir, spot->cell, true);
  if (select) {
    furniture->OnSelected();
    OnFurnituresSelect(tempItemUid);
    // Works only on the selected piece, so it follows the selection. FindFreeCell may hand back a
    // taken cell in a full shop, and this is what shows the player whether he can apply.
    ChangeFurniturePosint(tempItemUid, furniture->cellpos, furniture->dir);
  }
  LookAt(spot->cell, indoor, false);
}

void IndoorMap::RemoveFurnituresOnMap(int uid) {
  // The entry leaves the map first but still holds the piece, which lives until RemoveSelf is done
  // while lookups no longer find it.
  auto furniture = indoorFurnitures.extract(uid);
  if (!furniture || !furniture.mapped()) return;
  if (currSelectEntity == furniture.mapped()) currSelectEntity = nullptr;
  furniture.mapped()->RemoveSelf();
}

void IndoorMap::ClearNewFurniture(int furnitureId) {
  // Searched by table id, because a piece that waits for the server has only a provisional uid.
  auto piece = std::ranges::find_if(bought_, [&](auto& p) { return p && p->id == furnitureId; });
  if (piece == bought_.end()) return;
  (*piece)->RemoveSelf();
  bought_.erase(piece);
}

void IndoorMap::UpdateFurniture(int uid, bool changemodel) {
  auto item = ShopDataProxy::inst()->GetFuriture(uid);
  if (!mCurrIndoorMapData || !item) return;
  // Stored comes before all else, so a stored piece is neither updated nor built again.
  if (item->IsStored()) return RemoveFurnituresOnMap(uid);
  if (Furniture* furniture = GetFunitures(uid)) return furniture->updateData(item, changemodel);
  // What the player has placed and paid becomes the piece that the server made of it.
  std::erase_if(bought_, [](auto& piece) { return !piece; });
  // Empty references have just been dropped, so each can be read. Of two equal pieces the one
  // bought first is taken, as bought_ keeps the order of purchase.
  auto piece = std::ranges::find_if(bought_, [&](auto& p) { return p->id == item->id; });
  if (piece == bought_.end()) return AddFurnituresToMap(item, false, false, false);
  Ref<Furniture> mine = *piece;
  bought_.erase(piece);
  // Footprints are filed by uid, so the cells must be given back under the provisional one before
  // it is replaced. Afterwards nothing would find them, and they would stay taken.
  SetIndoorGridFlags(mine->uid, 0, 0, 0, 0);
  mine->uid = uid;
  indoorFurnitures[uid] = mine;
  mine->ResetShelfData();
  mine->ReSetPos();
}

// ---- The selected piece

void IndoorMap::OnFurnituresSelect(int uid) {
  if (currSelectEntity && currSelectEntity->uid == uid) return;
  if (currSelectEntity) currSelectEntity->UnSelected();
  currSelectEntity = GetFunitures(uid);
}

void IndoorMap::OnFurnituresUnSelect() {
  // The selection is emptied first, while this reference keeps the piece alive for the rest of the
  // method.
  Ref<Furniture> selected = std::exchange(currSelectEntity, nullptr);
  if (!selected) return;
  auto item = ShopDataProxy::inst()->GetFuriture(selected->uid);
  // Only a piece that the data has as placed may stay. One that is unknown there or still stored
  // was merely being tried out, and goes.
  item && !item->IsStored() ? selected->UnSelected() : RemoveFurnituresOnMap(selected->uid);
}

void IndoorMap::KeepBoughtFurniture() {
  Ref<Furniture> selected = std::exchange(currSelectEntity, nullptr);
  if (!selected) return;
  // Frees tempItemUid for the next purchase. The piece itself is not removed, since bought_ holds
  // it from now on.
  indoorFurnitures.erase(selected->uid);
  selected->UnSelected();
  selected->SetColliderVisible(false);
  bought_.push_back(selected);
  // Nothing else takes its place meanwhile.
  selected->uid = --lastBoughtUid_;
  // The last cell is included: a piece at (4, 6) of size 2 by 3 ends at (5, 8). Take is called
  // directly because SetIndoorGridFlags needs an entry in the shop data, and this uid has none.
  // Counting the uid down gives each waiting piece its own footprint.
  MapCell first = selected->cellpos, last = first + selected->currSize - MapCell{1, 1, 0};
  Take(selected->uid, {selected->type, {first.x, first.y, last.x, last.y}, selected->dir});
}

bool IndoorMap::CanChangeSelectEntity() const {
  // With nothing selected there is nothing to lose, so the answer is yes.
  if (!currSelectEntity) return true;
  auto item = ShopDataProxy::inst()->GetFuriture(currSelectEntity->uid);
  return item && !item->IsStored();
}

void IndoorMap::ChangeFurniturePosint(int uid, const MapCell& cell, int dir) {
  if (!currSelectEntity || currSelectEntity->uid != uid) return;
  // The result is kept in the member because ChangeFurnitureDir decides by it after this call.
  furnitureHandleResults = CheckFurnituresOccGrid(currSelectEntity->currFurniture, cell.x, cell.y, dir);
  currSelectEntity->changeState(furnitureHandleResults);
  Tell("ShopDesignUI_Furniture_CANAPPLY", furnitureHandleResults);
}

void IndoorMap::ChangeFurnitureDir() {
  if (!currSelectEntity) return;
  Furniture& piece = *currSelectEntity;
  piece.Rotate();
  ChangeFurniturePosint(piece.uid, piece.cellpos, piece.dir);
  // A piece should be in the air exactly when it does not fit, so equal values mean the wrong
  // state. Standing (false) and turned onto taken cells (false) picks it up; held (true) and now
  // fitting (true) puts it down.
  if (piece.isPickUp == furnitureHandleResults) piece.PickUP(!furnitureHandleResults);
  auto item = ShopDataProxy::inst()->GetFuriture(piece.uid);
  // A placed piece is saved with the turn itself. An unbought one or one from the store waits
  // until the player applies.
  if (furnitureHandleResults && item && !item->IsStored()) saveCurrentFurniture();
}

void IndoorMap::saveCurrentFurniture() {
  if (!currSelectEntity) return;
  const Furniture& piece = *currSelectEntity;
  // IndoorMapEditSys::MoveRotate receives this and passes the place on to the shop data.
  Trigger(Design::Furniture_Move_Rotate, piece.uid, piece.cellpos.x, piece.cellpos.y, piece.dir);
}

}  // namespace game
