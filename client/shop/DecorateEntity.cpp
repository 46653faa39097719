/*
 * Builds a piece of scenery from its row in the furniture table. Start leads to create, which
 * finds the row and asks for the picture; OnLoaded then puts the model in place, connects its
 * touches, mirrors it and sorts it.
 */
#include "client/shop/DecorateEntity.h"

namespace game {

void DecorateEntity::create() {
  if (!FindConfig("装饰")) return;
  LoadModel(currFurniture->prefabnew, GetNode(), [this](Node* model) { OnLoaded(model); });
}

void DecorateEntity::OnLoaded(Node* model) {
  // The old model stays until its successor has arrived, so nothing is missing while that loads.
  if (decorateGo) decorateGo->DestroyNow();
  decorateGo = model;
  ListenTo(model);
  // Must come before updateSortingOrder, which reads the currSize set here: a turned piece of 2 by
  // 1 sorts as 1 by 2.
  setDir(dir);
  renderObjs.clear();
  for (Node* child : model->Children())
    if (auto* renderer = child->Get<SpriteRenderer>()) renderObjs.push_back(renderer);
  updateSortingOrder();
}

void DecorateEntity::setDir(int direction) {
  dir = direction;
  if (!currFurniture) return;
  currSize = {currFurniture->width, currFurniture->height, 0};
  if (dir) std::swap(currSize.x, currSize.y);
  if (decorateGo) decorateGo->SetScale({dir ? -1.0f : 1.0f, 1, 1});
}

void DecorateEntity::updateSortingOrder() {
  if (!currFurniture) return;
  auto kind = kTileGroupType(currFurniture->type_1);
  bool isOnWall = kind == kTileGroupType::WallFurniture;
  if (!isOnWall && kind != kTileGroupType::Furniture) return;
  for (auto& renderer : renderObjs) {
    if (isOnWall) renderer->SetSortingLayer("map_floor");
    Vec3 place = renderer->GetNode()->WorldPosition();
    renderer->SetOrder(MapUtils::GetTileMapOrder(place.y, place.x, currSize.x, currSize.y));
  }
}

}  // namespace game
