/*
 * Builds one piece of furniture in a visited shop, for show only. `create` finds its row, takes
 * the size from there and loads the model; placing, sorting, the shelf's goods and the pet wait
 * for `OnLoaded`. The fields must be filled before `create`, because that callback reads them.
 */
#include "client/shop/VisitShopEntity.h"

#include "client/config/FurnitureUpgradeConfig.h"
#include "client/config/LookConfig.h"
#include "client/figures/CharacterManager.h"
#include "client/shop/IndoorMap.h"
#include "client/shop/MapFigure.h"

namespace game {

void VisitShopEntity::create() {
  if (!FindConfig()) return;
  currSize = {currFurniture->width, currFurniture->height, 0};
  // A turned piece swaps its sides: one of 2 by 1 cells covers 1 by 2.
  if (dir) std::swap(currSize.x, currSize.y);
  if (currFurniture->prefabnew.empty()) return;
  // Bins are full.
  LoadModel(currFurniture->prefabnew + (type == kTileGroupType::ResourceBin ? "_03" : ""), GetNode(),
            [this](Node* model) { OnLoaded(model); });
}

void VisitShopEntity::OnLoaded(Node* model) {
  furnitureGO = model;
  model->SetScale({dir ? -1.0f : 1.0f, 1, 1});
  SetCellPosInt(cellpos);
  // Before the sorting, which takes another path as soon as `shelfDisplay` is set.
  if (type == kTileGroupType::Shelf) ResetShelfData();
  UpdateSortingLayer();
  auto* picture = model->Find("picture")->Get<SpriteRenderer>();
  // After the sorting as well, since the lights are put one above the order that the picture has
  // just got.
  for (Renderer* light : AddLight(model)) light->SetOrder(picture->Order() + 1);
  if (petInfo) CreatPet();
}

void VisitShopEntity::SetCellPosInt(const MapCell& cell) {
  cellpos = cell;
  // What hangs on a wall has moved with it when the shop grew.
  IndoorMap* map = IndoorMap::inst();
  // The coordinate across the wall is replaced by the shop's present edge, the one along it stays.
  // With yMax 11, an unturned piece stored at {4, 9} hangs at {4, 11}.
  if (type == kTileGroupType::WallFurniture && map && map->mCurrIndoorMapData) {
    const CellRect& shop = map->mCurrIndoorMapData->size;
    (dir ? cellpos.x : cellpos.y) = dir ? shop.xMax : shop.yMax;
  }
  bool isOutdoor = type == kTileGroupType::OutdoorFurniture;
  actorPosCrl->SetPosition(isOutdoor ? cellpos : MapUtils::IndoorCellposToMapCellPos(cellpos));
}

void VisitShopEntity::ResetShelfData() {
  shelfDisplay = furnitureGO->Get<ShelfDisplay>();
  const auto* row = ShelfUpgradeConfigManager::inst()->getConfigByType(currFurniture->type_2, fLV);
  // Without a row the shelf stays empty, but `shelfDisplay` is kept and still gets its sorting.
  if (!shelfDisplay || !row) return;
  shelfDisplay->ResetShelfUpgradeCfg(row);
  shelfDisplay->RefreshDisPlay(equipList);
}

void VisitShopEntity::UpdateSortingLayer() {
  if (shelfDisplay) {
    shelfDisplay->SetSortingLayer("map_Actor");
    return shelfDisplay->SetSortingOrder(currSize.x, currSize.y, -1);
  }
  bool liesFlat = type == kTileGroupType::Carpet || type == kTileGroupType::WallFurniture;
  for (Node* child : furnitureGO->Children()) {
    auto* renderer = child->Get<SpriteRenderer>();
    if (!renderer) continue;
    Vec3 place = child->WorldPosition();
    renderer->SetSortingLayer(liesFlat ? "map_floor" : "map_Actor");
    renderer->SetOrder(MapUtils::GetTileMapOrder(place.y, place.x, currSize.x, currSize.y));
  }
}

void VisitShopEntity::CreatPet() {
  const PetConfig* pet = PetConfigManager::inst()->GetConfig(petInfo->petId);
  if (!pet) return;
  CharacterManager::inst()->GetCharacterByModel<DressUpSystem>(
      pet->model, CharacterManager::characterScale, true, Bind(this, [this](DressUpSystem* figure) {
        figure->GetNode()->SetName("petHouse_pet");
        figure->GetNode()->SetParent(GetNode(), false);
        PutOnMap(figure, MapUtils::IndoorCellposToMapCellPos(cellpos), RoleDirectionType::Left);
        PlayPet(figure);
      }));
}

}  // namespace game
