#include "client/shop/IndoorEnvironmentObjVisibleClr.h"

#include "client/shop/IndoorMap.h"
#include "engine/render/Renderer.h"

namespace game {

void IndoorEnvironmentObjVisibleClr::Start() {
  for (Node* child : GetNode()->Children()) {
    Vec3 place = child->WorldPosition();
    MapCell cell = MapUtils::WorldPosToCellPos(place);
    child->SetName(Concat(cell.x, ":", cell.y));
    ObjCellPosintList.emplace_back(child, cell);
    for (Renderer* renderer : child->GetAll<Renderer>(true))
      renderer->SetOrder(renderer->Order() + MapUtils::GetTileMapOrder(place.y, place.x, 1, 1));
  }
  UpdateObjVisible();  // the shop may stand already
}

void IndoorEnvironmentObjVisibleClr::setVisible(bool visible) {
  for (auto& other : otherGameObj)
    if (other) other->SetActive(visible);
  GetNode()->SetActive(visible);
}

void IndoorEnvironmentObjVisibleClr::UpdateObjVisible() {
  IndoorMap* map = IndoorMap::inst();
  if (!map || !map->mCurrIndoorMapData) return;
  CellRect shop = map->mCurrIndoorMapData->size.Moved(StaticConstants::IndoorOffsetX, 0);
  // With room for the building site before the shop.
  CellRect taken{shop.xMin - 1, shop.yMin - 7, shop.xMax, shop.yMax};
  for (auto& [thing, cell] : ObjCellPosintList) {
    if (!thing || !thing->ActiveSelf()) continue;
    if (CheckRect(taken, cell)) thing->SetActive(false);
    // What lies behind the shop's walls is hidden by them, the rest stands among the people of the street.
    bool isBehind = cell.x > shop.xMax || cell.y > shop.yMax;
    for (Renderer* renderer : thing->GetAll<Renderer>(true))
      renderer->SetSortingLayer(isBehind ? "Default" : "map_Actor");
  }
}

}  // namespace game
