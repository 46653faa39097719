#include "client/shop/IndoorEnvironmentObjVisibleClr.h"

#include "client/player/UserDataProxy.h"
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
}

void IndoorEnvironmentObjVisibleClr::setVisible(bool visible) {
  for (auto& other : otherGameObj)
    if (other) other->SetActive(visible);
  GetNode()->SetActive(visible);
}

void IndoorEnvironmentObjVisibleClr::UpdateObjVisible() {
  if (!engine::IsRunning(clearing_)) clearing_ = Run(ClearAway());
}

Routine IndoorEnvironmentObjVisibleClr::ClearAway() {
  co_await NextFrame();
  // What lies behind the shop's walls is hidden by them, the rest stands among the people of the street.
  CellRect shop = UserDataProxy::inst()->GetIndoorSize().Moved(StaticConstants::IndoorOffsetX, 0);
  for (auto& [thing, cell] : ObjCellPosintList)
    for (Renderer* renderer : thing ? thing->GetAll<Renderer>(true) : std::vector<Renderer*>())
      renderer->SetSortingLayer(cell.x > shop.xMax || cell.y > shop.yMax ? "Default" : "map_Actor");
  for (size_t i = 0; i < ObjCellPosintList.size(); ++i) {
    auto& [thing, cell] = ObjCellPosintList[i];
    if (!thing || !thing->ActiveSelf()) continue;
    // With room for the building site before the shop.
    if (CellRect{shop.xMin - 1, shop.yMin - 7, shop.xMax, shop.yMax}.Contains(cell.x, cell.y))
      thing->SetActive(false);
    co_await NextFrame();
  }
}

}  // namespace game
